/*
 * Tells the solver which quantity a vary may change, one vary per call. The solver's lists first
 * get a default section, item and step; then the kind of the vary decides what is checked and how
 * the quantity is released. Flows and ratios are freed by a negative basis code, duties by a flag
 * on a stage, feed flows by a mark and a conversion factor. Each kind is checked before anything
 * is freed, so a rejected vary releases nothing, though its section, item and step may already be
 * written.
 */
#include "host/properties.h"
#include "sequential/bypass.h"
#include "sequential/connections.h"
#include "sequential/flows.h"
#include "sequential/setup_d/messages.h"
#include "sequential/setup_d/vary_list.h"

namespace tower {

namespace {

/// A negative basis code tells the solver that the flow is free.
void freeFlow(Int& basis) {
    // This flips the sign rather than setting it: 3 becomes -3, and a second call would make it 3
    // again. An entry must therefore be freed only once, and it needs a code other than 0.
    basis = -basis;
}
void freeFlow(const ColumnBlock& tower, SpecifiedFlows::Home flows, Int i) {
    freeFlow(SpecifiedFlows(tower, flows).basis[i]);
}

/// What a stage duty flag tells the solver.
enum StageDuty : Int { HeaterVaried = -1, PumparoundVaried = -2 };

/// How a pumparound's heater is varied.
enum PumparoundVary : Int { Duty = 1, Temperature = 2, Change = 3 };

// A feed enters either at a stage of its own or as the steam of a stripper. The range is tested
// first because the number is used as an index.
bool entersColumn(const ColumnBlock& tower, Int feed) {
    if (feed < 1 || feed > CU_NTCM10[Ntcm10::MaterialFeeds]) return false;
    if (given(tower.ints(FeedStage)[feed])) return true;
    for (Int stripper = 1; stripper <= tower.count(Strippers); ++stripper)
        if (tower.ints(StripperSteamInlet)[stripper] == feed) return true;
    return false;
}

/// What one mole of the feed is by mass or standard volume. Its whole composition serves feeds that weren't
/// flashed, too.
Real perMole(const ColumnBlock& tower, Int feed, Basis basis) {
    const Int n = tower.columnComponents;
    // Mass takes the average molecular weight and any other basis the average volume, so a molar
    // basis must not come here; freeFeed sees to that.
    const auto average = basis == Basis::Mass ? &XPU_AVEMW : &XPU_AVEVL;
    // The compositions of the feeds follow one another, n entries each, counted from 1: with 5
    // components feed 3 starts at entry 11.
    return average(n, tower.componentList().data(), &tower.rwork(FeedFractions)[(feed - 1) * n + 1]);
}

void freeFeed(const ColumnBlock& tower, Int feed, Basis basis) {
    // A freed feed uses the same mark and counter as a feed with a ratio, so the count goes on
    // from what setFeedRatios left.
    ++CU_NCFMNV[Ncfmnv::RatioFeeds];
    tower.iworkAt(CU_NCFMNV[Ncfmnv::FeedMark])[feed] = 1;
    if (CU_NTCOL2[Ntcol2::SpecOption] == 2) ++CU_NTCOL1[Ntcol1::Unknowns1];
    // On a molar basis the factor isn't touched and keeps the 1 that setFeedRatios gave it.
    if (basis != Basis::Mole) tower.rworkAt(CU_NCFMNV[Ncfmnv::BasisFactor])[feed] = perMole(tower, feed, basis);
}

// The comparison relies on the order of the ConnectionGiven codes: DutyAndTemperature and whatever
// follows it must stand for connections with both duty and return condition given.
void freePumparound(const ColumnBlock& tower, Int pumparound, PumparoundVary kind) {
    // Where duty and return condition are both given, the heater fixes the flow, and the solver varies it as such.
    if (kind == Duty && tower.ints(ConnectionSpec)[pumparound] >= ConnectionGiven::DutyAndTemperature) {
        tower.iworkAt(CU_NTCM27[Ntcm27::HeaterVary])[pumparound] = 1;
        return;
    }
    tower.iworkAt(CU_NTCM27[Ntcm27::DutyVaryKind])[pumparound] = kind;
    // The flag goes to the stage that the pumparound returns to, since its heat enters the column
    // there. Its value differs from that of a varied stage heater, so the two can be told apart.
    tower.iwork(DutyFlag)[tower.ints(ToStage)[pumparound]] = PumparoundVaried;
}

}  // namespace

// Returns 0, or the code from bypass if the vary lacks a valid target or its quantity isn't
// specified.
Int freeVary(ColumnBlock& tower, const VaryList& varies, Int i) {
    const auto type = varies.type(i);
    const auto sections = tower.sections();
    const auto dutyFlags = tower.iwork(DutyFlag);
    // Both are references into the solver's lists, so every assignment to them below is seen by
    // the solver.
    Int& sectionOfVary = tower.iworkAt(CU_NTCM11[Ntcm11::VarySection])[i];
    Int& item = tower.iworkAt(CU_NTCM11[Ntcm11::VaryItem])[i];
    // These defaults stand for the kinds that set nothing else: distillate, reflux, reflux ratio
    // and the pumparound kinds keep section 1 and item 0.
    sectionOfVary = 1;
    item = 0;
    // The engineer's step holds where MVARMF doesn't follow and find its own.
    tower.rworkAt(CU_NTCM11[Ntcm11::VaryStep])[i] = tower.reals(VaryStep)[i];
    const Int stage = varies.stages[i], pumparound = varies.pumparounds[i], feed = varies.feeds[i];

    const auto missing = [&](MissingKeyword keyword) {
        return bypass(setupDMessages, 3, {varies.ids[i]}, keyword);
    };
    // Stages are global here, across all sections. The test must come before a stage is used as an
    // index into the flow or duty lists.
    const auto stageMissing = [&] { return stage < 1 || stage > tower.totalStages; };
    // A column quantity can be varied only if it is one of the section's specifications; otherwise
    // the solver calculates it and there is no fixed value to free.
    const auto specifiedOf = [&](Int section) {
        return specifies(tower.ints(ColumnSpecCode)[section], type.columnSpec);
    };
    const auto notSpecified = [&] {
        const auto name = columnSpecNames[static_cast<std::size_t>(type.columnSpec)];
        return bypass(setupDMessages, 7, {Field::packed(name, 1), varies.ids[i]});
    };

    switch (type.kind) {
        case VaryKind::LiquidProduct:
        case VaryKind::VapourProduct:
            if (stageMissing()) return missing(MissingStage);
            item = stage;
            freeFlow(tower,
                     type.kind == VaryKind::LiquidProduct ? SpecifiedFlows::liquidProduct
                                                          : SpecifiedFlows::vapourProduct,
                     stage);
            return 0;

        case VaryKind::Runback:
            if (stageMissing()) return missing(MissingStage);
            item = stage;
            freeFlow(tower, SpecifiedFlows::stageLiquid, stage);
            return 0;

        case VaryKind::StageDuty:
            if (stageMissing()) return missing(MissingStage);
            item = stage;
            dutyFlags[stage] = HeaterVaried;
            return 0;

        case VaryKind::Distillate:
        case VaryKind::Reflux:
        case VaryKind::RefluxRatio:
        case VaryKind::CondenserDuty:
            // These four belong to the main column, so only the specifications of section 1 are
            // consulted.
            if (!specifiedOf(1)) return notSpecified();
            if (type.kind == VaryKind::Distillate) freeFlow(tower, SpecifiedFlows::distillate, 1);
            if (type.kind == VaryKind::Reflux) freeFlow(tower, SpecifiedFlows::reflux, 1);
            if (type.kind == VaryKind::RefluxRatio) freeFlow(CU_NTCM17[Ntcm17::RefluxRatioBasis]);
            if (type.kind == VaryKind::CondenserDuty) {
                // The condenser is stage 1, and its duty is freed like that of any stage heater.
                item = 1;
                dutyFlags[1] = HeaterVaried;
            }
            return 0;

        case VaryKind::Bottoms:
        case VaryKind::ReboilerDuty: {
            const Int section = sections.ofStripper(varies.strippers[i]);
            if (section == 0) return missing(MissingStream);
            // A stripper's bottoms are the liquid flow of its last stage, not a column specification.
            const bool asStageFlow = type.kind == VaryKind::Bottoms && section > 1;
            // The bottoms of a stripper skip this test because they aren't among the column
            // specifications. For section 3 the liquid flow of that section's last stage is freed
            // below; for section 1 it is the bottoms entry.
            if (!asStageFlow && !specifiedOf(section)) return notSpecified();
            sectionOfVary = section;
            item = sections.last(section);
            if (type.kind == VaryKind::ReboilerDuty)
                dutyFlags[item] = HeaterVaried;
            else if (asStageFlow)
                freeFlow(tower, SpecifiedFlows::stageLiquid, item);
            else
                freeFlow(tower, SpecifiedFlows::bottoms, 1);
            return 0;
        }

        case VaryKind::PumparoundFlow:
        case VaryKind::PumparoundDuty:
        case VaryKind::PumparoundTemperature:
        case VaryKind::PumparoundChange:
            if (pumparound < 1 || pumparound > CU_NTCM10[Ntcm10::Connections]) return missing(MissingPumparound);
            if (type.kind == VaryKind::PumparoundFlow) freeFlow(tower, SpecifiedFlows::connection, pumparound);
            if (type.kind == VaryKind::PumparoundDuty) freePumparound(tower, pumparound, Duty);
            if (type.kind == VaryKind::PumparoundTemperature) freePumparound(tower, pumparound, Temperature);
            if (type.kind == VaryKind::PumparoundChange) freePumparound(tower, pumparound, Change);
            return 0;

        case VaryKind::FurnaceDuty:
        case VaryKind::FurnaceTemperature:
            // A furnace with a stage of its own has the last stage of all; otherwise its duty
            // belongs to the stage that its feed enters.
            item = tower.furnaceHasStage() ? tower.totalStages : CU_CRUDE2[Crude2::FeedStage];
            if (item < 1) return missing(MissingStage);
            dutyFlags[item] = HeaterVaried;
            // For both kinds the duty is what gets freed. A temperature vary also clears the
            // solver's sign that the temperature is given, so that it isn't held while the duty
            // varies.
            if (type.kind == VaryKind::FurnaceTemperature) CU_NTCM22[Ntcm22::TemperatureGiven] = 0;
            return 0;

        case VaryKind::TopTemperature:
            item = 1;
            // The top temperature has no basis code of its own here; the vapour fraction's is
            // freed in its place.
            freeFlow(CU_NTCM17[Ntcm17::VapourFractionBasis]);
            return 0;

        case VaryKind::FeedFlow:
            // This also guards the indexing in freeFeed, which doesn't check the feed number
            // itself.
            if (!entersColumn(tower, feed)) return missing(MissingStream);
            item = feed;
            freeFeed(tower, feed, type.basis);
            return 0;
    }
    // Every case above returns, so only a kind without a case gets here, and nothing has been
    // freed for it.
    return 0;
}

}  // namespace tower
