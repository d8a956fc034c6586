// Marks the specified flow or duty that a manipulated variable changes. The solver uses the given value of a
// marked quantity only as a start.
#include "block/connections.h"
#include "block/feeds.h"
#include "block/flows.h"
#include "block/furnace.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "host/streams/properties.h"
#include "sequential/bypass.h"
#include "sequential/specifications/messages.h"
#include "sequential/specifications/varies.h"
#include "sequential/varied_heaters.h"

namespace tower {

namespace {

/// Makes the solver vary a flow, ratio or fraction: the basis code of a varied quantity is negative.
void freeBasis(Int& basis) {
    // The size of the code still tells the basis, and only the sign is the mark. A second call for
    // the same quantity would turn the sign back and undo it.
    basis = -basis;
}

// The range check comes first because the feed number is then used as an index. A feed without a
// stage still counts if steamedStripper finds a stripper for it.
bool entersColumn(const ColumnBlock& tower, Int feed) {
    if (feed < 1 || feed > materialFeedCount()) return false;
    return given(tower.ints(FeedStage)[feed]) || steamedStripper(tower, feed) != 0;
}

/// Returns the mass or the standard volume of one mole of a feed.
Real perMole(const ColumnBlock& tower, Int feed, Basis basis) {
    // The fractions of all feeds lie one after another, counted from 1. With 5 components, feed 3
    // starts at word (3 - 1) * 5 + 1 = 11.
    const Int n = tower.columnComponents;
    const auto average = basis == Basis::Mass ? &XPU_AVEMW : &XPU_AVEVL;
    return average(n, tower.componentList().data(), &tower.rwork(FeedFractions)[(feed - 1) * n + 1]);
}

/// One manipulated variable. The functions that mark its quantity return 0 or the error code.
class Vary {
  public:
    // Binds section and item to this variable's words in the solver's arrays, so assigning to them
    // writes straight into the block. MVARMF later reads both words to find the quantity.
    Vary(const ColumnBlock& block, const VaryList& varies, Int number)
        : tower(block),
          type(varies.type(number)),
          id(varies.ids[number]),
          stripper(varies.strippers[number]),
          stage(varies.stages[number]),
          pumparound(varies.pumparounds[number]),
          feed(varies.feeds[number]),
          section(block.iworkAt(CU_NTCM11[Ntcm11::VarySection])[number]),
          item(block.iworkAt(CU_NTCM11[Ntcm11::VaryItem])[number]) {
        // These defaults stand for the kinds that set neither word, such as the distillate or a
        // pumparound flow. MVARMF uses section 1 as the index of the distillate and reflux, and
        // accepts a reflux ratio only there.
        section = 1;
        item = 0;
    }

    // The method is const but still changes the block, since section and item are references and
    // the marks go through the tower's arrays.
    Int free() const {
        switch (type.kind) {
            case VaryKind::LiquidProduct:
            case VaryKind::VapourProduct:
            case VaryKind::Runback:
            case VaryKind::StageDuty:
                return freeAtStage();
            case VaryKind::Distillate:
            case VaryKind::Reflux:
            case VaryKind::RefluxRatio:
            case VaryKind::CondenserDuty:
                return freeAtTop();
            case VaryKind::Bottoms:
            case VaryKind::ReboilerDuty:
                return freeAtBottom();
            case VaryKind::PumparoundFlow:
            case VaryKind::PumparoundDuty:
            case VaryKind::PumparoundTemperature:
            case VaryKind::PumparoundChange:
                return freePumparound();
            case VaryKind::FurnaceDuty:
            case VaryKind::FurnaceTemperature:
                return freeFurnace();
            case VaryKind::TopTemperature:
                item = 1;
                freeBasis(CU_NTCM17[Ntcm17::VapourFractionBasis]);
                return 0;
            case VaryKind::FeedFlow:
                return freeFeed();
        }
        return 0;
    }

  private:
    Int reportMissing(MissingKeyword keyword) const { return bypass(setupDMessages, 3, {id}, keyword); }
    Int reportUnspecified() const {
        const auto name = columnSpecNames[static_cast<std::size_t>(type.columnSpec)];
        return bypass(setupDMessages, 7, {Field::packed(name, 1), id});
    }
    // A top or bottom quantity can be varied only if the column specifications of its section
    // already use it, because the mark turns a given value into a start value.
    bool isSpecifiedOf(Int columnSection) const {
        return specifies(tower.ints(ColumnSpecCode)[columnSection], type.columnSpec);
    }

    // The index i depends on the flow: a stage for side products and stage liquid, a connection
    // for pumparounds, and 1 for the column's distillate, reflux and bottoms.
    void freeFlow(SpecifiedFlows::Home flows, Int i) const { freeBasis(SpecifiedFlows(tower, flows).basis[i]); }
    // Reads item as the stage, so item must be set before the call.
    void freeDutyOfItem() const { tower.iwork(DutyFlag)[item] = VariedDuty::OfStage; }

    Int freeAtStage() const {
        if (stage < 1 || stage > tower.totalStages) return reportMissing(MissingStage);
        item = stage;
        if (type.kind == VaryKind::LiquidProduct) freeFlow(SpecifiedFlows::liquidProduct, stage);
        if (type.kind == VaryKind::VapourProduct) freeFlow(SpecifiedFlows::vapourProduct, stage);
        if (type.kind == VaryKind::Runback) freeFlow(SpecifiedFlows::stageLiquid, stage);
        if (type.kind == VaryKind::StageDuty) freeDutyOfItem();
        return 0;
    }

    Int freeAtTop() const {
        if (!isSpecifiedOf(1)) return reportUnspecified();
        if (type.kind == VaryKind::Distillate) freeFlow(SpecifiedFlows::distillate, 1);
        if (type.kind == VaryKind::Reflux) freeFlow(SpecifiedFlows::reflux, 1);
        if (type.kind == VaryKind::RefluxRatio) freeBasis(CU_NTCM17[Ntcm17::RefluxRatioBasis]);
        if (type.kind == VaryKind::CondenserDuty) {
            item = 1;
            freeDutyOfItem();
        }
        return 0;
    }

    Int freeAtBottom() const {
        // Section 1 is the main column and higher numbers are strippers. A result of 0 means that
        // no section matches the stripper in the input.
        const Int ofStripper = tower.sections().ofStripper(stripper);
        if (ofStripper == 0) return reportMissing(MissingStream);
        // A stripper's bottoms are the liquid flow of its last stage, not a column specification.
        const bool asStageFlow = type.kind == VaryKind::Bottoms && ofStripper > 1;
        if (!asStageFlow && !isSpecifiedOf(ofStripper)) return reportUnspecified();
        section = ofStripper;
        // Uses the section just stored, so the order of these two lines matters. MVARMF needs both
        // words: the section to tell column bottoms from stripper bottoms, the item to find the
        // stage.
        item = tower.sections().last(section);
        if (type.kind == VaryKind::ReboilerDuty)
            freeDutyOfItem();
        else if (asStageFlow)
            freeFlow(SpecifiedFlows::stageLiquid, item);
        else
            freeFlow(SpecifiedFlows::bottoms, 1);
        return 0;
    }

    Int freePumparound() const {
        // The number indexes the connection arrays below. Item stays 0 here because MVARMF takes
        // the pumparound number from the input list instead.
        if (pumparound < 1 || pumparound > connectionCount()) return reportMissing(MissingPumparound);
        if (type.kind == VaryKind::PumparoundFlow) freeFlow(SpecifiedFlows::connection, pumparound);
        if (type.kind == VaryKind::PumparoundDuty) freeHeater(VariedHeater::Duty);
        if (type.kind == VaryKind::PumparoundTemperature) freeHeater(VariedHeater::Temperature);
        if (type.kind == VaryKind::PumparoundChange) freeHeater(VariedHeater::Change);
        return 0;
    }

    void freeHeater(VariedHeater varied) const {
        // If duty and return condition are both given, they determine the flow. A varied duty then has a different
        // mark.
        const bool fixesFlow = tower.ints(ConnectionSpec)[pumparound] >= ConnectionGiven::DutyAndTemperature;
        // Returns before the ordinary marks are set, so the duty flag of the return stage stays as
        // it was. A varied temperature or change takes the ordinary path even when the flow is
        // fixed.
        if (varied == VariedHeater::Duty && fixesFlow) {
            tower.iworkAt(CU_NTCM27[Ntcm27::HeaterVary])[pumparound] = 1;
            return;
        }
        tower.iworkAt(CU_NTCM27[Ntcm27::DutyVaryKind])[pumparound] = static_cast<Int>(varied);
        tower.iwork(DutyFlag)[tower.ints(ToStage)[pumparound]] = VariedDuty::OfPumparound;
    }

    Int freeFurnace() const {
        // Item is written before the check, so it holds a number below 1 when no furnace stage is
        // found and the error is returned.
        item = furnaceStage(tower);
        if (item < 1) return reportMissing(MissingStage);
        freeDutyOfItem();
        // A varied outlet temperature must not count as given any more. The stage's duty is freed
        // in both cases, since the duty follows from the temperature.
        if (type.kind == VaryKind::FurnaceTemperature) CU_NTCM22[Ntcm22::TemperatureGiven] = 0;
        return 0;
    }

    Int freeFeed() const {
        // Checked before any counter or mark changes, so a rejected feed leaves the feed words
        // untouched.
        if (!entersColumn(tower, feed)) return reportMissing(MissingStream);
        item = feed;
        ++CU_NCFMNV[Ncfmnv::ChangedFeeds];
        tower.iworkAt(CU_NCFMNV[Ncfmnv::FeedMark])[feed] = 1;
        if (CU_NTCOL2[Ntcol2::SpecOption] == 2) ++CU_NTCOL1[Ntcol1::Unknowns1];
        // MVARMF multiplies the molar flow by this factor to get the variable's value and divides
        // by it to get back. At 18 mass units per mole, a flow of 100 becomes a value of 1800. For
        // a molar basis the word is left as it was.
        if (type.basis != Basis::Mole)
            tower.rworkAt(CU_NCFMNV[Ncfmnv::BasisFactor])[feed] = perMole(tower, feed, type.basis);
        return 0;
    }

    const ColumnBlock& tower;
    const VaryType type;
    // From the input:
    const Int id, stripper, stage, pumparound, feed;
    // For the solver:
    Int &section, &item;
};

}  // namespace

// Must run before MVARMF, which relies on the section, item and feed factor stored here. The index
// i counts from 1. The step is stored even if marking then fails.
Int freeVary(const ColumnBlock& tower, const VaryList& varies, Int i) {
    // The step in the input applies if MVARMF isn't called next to replace it.
    tower.rworkAt(CU_NTCM11[Ntcm11::VaryStep])[i] = tower.reals(VaryStep)[i];
    return Vary(tower, varies, i).free();
}

}  // namespace tower
