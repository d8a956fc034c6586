// Values and steps of the manipulated variables.
//
// Each variable represents a quantity of the column. If the variable keeps its value of the last run, the quantity
// gets it, within the variable's bounds and physical limits. Otherwise the variable gets the specified value of
// the quantity.
#include <algorithm>
#include <cmath>
#include <limits>

#include "block/flows.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "sequential/bypass.h"
#include "sequential/specifications/varies.h"

namespace tower {

namespace {

constexpr Message table[] = {
    {2, Bypassed, "REFLUX RATIO NOT VALID MANIPULATED VARIABLE FOR SIDE COLUMNS."},
};
constinit const Messages messages("MVARMF", Messages::Level::Block, table);

/// The place of a manipulated variable in the column.
struct VaryPlace {
    Int section;
    Int item;  // a global stage or a feed
    Int pumparound;
};

/// Returns the column quantity that a manipulated variable represents.
Real& quantityOf(const ColumnBlock& tower, VaryKind kind, const VaryPlace& place) {
    const auto flow = [&](SpecifiedFlows::Home flows, Int i) -> Real& {
        return SpecifiedFlows(tower, flows).value[i];
    };
    switch (kind) {
        case VaryKind::LiquidProduct:
            return flow(SpecifiedFlows::liquidProduct, place.item);
        case VaryKind::VapourProduct:
            return flow(SpecifiedFlows::vapourProduct, place.item);
        case VaryKind::Distillate:
            return flow(SpecifiedFlows::distillate, place.section);
        case VaryKind::Reflux:
            return flow(SpecifiedFlows::reflux, place.section);
        case VaryKind::Bottoms:
            return place.section == 1 ? flow(SpecifiedFlows::bottoms, 1)
                                      : flow(SpecifiedFlows::stageLiquid, place.item);
        case VaryKind::RefluxRatio:
            return CU_NTCOL7[Ntcol7::RefluxRatio];
        case VaryKind::Runback:
            return flow(SpecifiedFlows::stageLiquid, place.item);
        case VaryKind::PumparoundFlow:
            return flow(SpecifiedFlows::connection, place.pumparound);
        case VaryKind::PumparoundDuty:
            return tower.reals(ConnectionDuty)[place.pumparound];
        case VaryKind::PumparoundTemperature:
            return tower.reals(ConnectionGivenTemperature)[place.pumparound];
        case VaryKind::PumparoundChange:
            return tower.reals(ConnectionGivenChange)[place.pumparound];
        case VaryKind::FurnaceTemperature:
            return tower.reals(StageTemperature)[place.item];
        case VaryKind::TopTemperature:
            return CU_NTCOL7[Ntcol7::TopTemperature];
        case VaryKind::FeedFlow:
            return tower.rwork(FeedFlow)[place.item];
        case VaryKind::FurnaceDuty:
        case VaryKind::StageDuty:
        case VaryKind::CondenserDuty:
        case VaryKind::ReboilerDuty:
            break;
    }
    return tower.rwork(StageHeat)[place.item];
}

/// A number plus a share of the total feed.
struct Limit {
    Real fixed;
    Real perFeed = 0;
    Real value() const { return fixed + perFeed * CU_NTCOL7[Ntcol7::TotalFeed]; }
};

/// The step by which the solver changes a variable to find its effect: a share of its value, but at least `least`.
struct Step {
    Real share;
    Limit least = {0};
    Real atZero = 0;  // the step for a value of 0, if `least` is 0

    Real of(Real value) const {
        if (atZero > 0 && std::abs(value) <= zeroTolerance()) return atZero;
        return std::max(share * std::abs(value), least.value());
    }
};

struct VaryRule {
    VaryKind kind;
    Limit lower;
    Limit upper;
    Step step;
};

constexpr Limit none = {std::numeric_limits<Real>::infinity()}, noneBelow = {-none.fixed};
constexpr Limit zero = {0}, trace = {0, 1e-8};  // for flows that must not vanish
constexpr Limit coldest = {10}, hottest = {5000};
constexpr Step ofFlow = {1e-3, {0, 1e-4}}, ofRatio = {1e-3, {1e-4}}, ofDuty = {1e-3, {0}, 1e6}, ofFeed = {1e-3};
constexpr Step tenthOfDegree = {0, {0.1}};

constexpr VaryRule rules[] = {
    {VaryKind::LiquidProduct, zero, none, ofFlow},
    {VaryKind::VapourProduct, zero, none, ofFlow},
    {VaryKind::Distillate, trace, none, ofFlow},
    {VaryKind::Reflux, trace, none, ofFlow},
    {VaryKind::Bottoms, trace, none, ofFlow},
    {VaryKind::RefluxRatio, {1e-8}, none, ofRatio},
    {VaryKind::Runback, trace, none, ofFlow},
    {VaryKind::PumparoundFlow, trace, none, ofFlow},
    {VaryKind::PumparoundDuty, noneBelow, none, ofDuty},
    {VaryKind::PumparoundTemperature, coldest, hottest, tenthOfDegree},
    {VaryKind::PumparoundChange, noneBelow, none, tenthOfDegree},
    {VaryKind::FurnaceDuty, noneBelow, none, ofDuty},
    {VaryKind::FurnaceTemperature, coldest, hottest, tenthOfDegree},
    {VaryKind::TopTemperature, coldest, hottest, tenthOfDegree},
    {VaryKind::StageDuty, noneBelow, none, ofDuty},
    {VaryKind::CondenserDuty, noneBelow, none, ofDuty},
    {VaryKind::ReboilerDuty, noneBelow, none, ofDuty},
    {VaryKind::FeedFlow, noneBelow, none, ofFeed},
};

const VaryRule& ruleOf(VaryKind kind) {
    return *std::ranges::find_if(rules, [&](const VaryRule& rule) { return rule.kind == kind; });
}

/// Restores the values of the last run. Variables are matched by type, stripper, stage, and pumparound or feed.
/// Each stored value is used once.
void restoreValues(const ColumnBlock& tower, const VaryList& varies, List<Real> values) {
    const Int stored = tower.count(StoredVaries);
    const auto restored = tower.rworkAt(CU_NTCM11[Ntcm11::RestoredVary]);
    for (Int i = 1; i <= varies.count; ++i)
        for (Int j = 1; j <= stored; ++j) {
            Int& code = tower.ints(StoredVaryCode)[j];
            if (!given(code) || code != varies.codes[i] ||
                tower.ints(StoredVaryStripper)[j] != varies.strippers[i] ||
                tower.ints(StoredVaryStage)[j] != varies.stages[i] ||
                tower.ints(StoredVaryPumparound)[j] != variedStream(tower, varies, i))
                continue;
            restored[i] = values[j];
            code = missingInt();
            break;
        }
    for (Int i = 1; i <= varies.count; ++i) {
        const Real value = restored[i], lower = tower.reals(VaryLower)[i], upper = tower.reals(VaryUpper)[i];
        if (!given(value) || !given(lower) || !given(upper) || (lower <= value && value <= upper)) {
            values[i] = value;
        } else {
            values[i] = missingReal();
            restored[i] = -missingReal();
        }
    }
}

/// Sets a column quantity to the value of its manipulated variable.
void apply(const ColumnBlock& tower, VaryKind kind, const VaryPlace& place, Real value) {
    if (kind == VaryKind::Bottoms) return;  // the solver reads the bottoms flow from the variable
    const bool product = kind == VaryKind::LiquidProduct || kind == VaryKind::VapourProduct;
    quantityOf(tower, kind, place) = product && !(value >= zeroTolerance()) ? 0 : value;
    if (kind != VaryKind::Runback) return;
    // The liquid of a section's last stage is its bottoms.
    const auto sections = tower.sections();
    for (Int k = 1; k <= sections.count(); ++k)
        if (sections.last(k) == place.item) SpecifiedFlows(tower, SpecifiedFlows::bottoms).value[k] = value;
}

/// Sets the flow of a feed. The host updates the arrays of the feed's stages.
void applyFeed(const ColumnBlock& tower, Int feed, Real molarFlow) {
    const auto rworkAt = [&](Ntcm28 word) { return tower.rworkAt(CU_NTCM28[word]).data(); };
    const auto iworkAt = [&](Ntcm28 word) { return tower.iworkAt(CU_NTCM28[word]).data(); };
    CU_FFINNC(tower.columnComponents, tower.totalStages, tower.iwork(FeedMark).data(), feed, molarFlow,
              CU_NTCOL7[Ntcol7::TotalFeed], tower.rwork(StageFeedFlow).data(), tower.rwork(FeedEnthalpy).data(),
              tower.rwork(FedStageComponents).data(), iworkAt(Ntcm28::LiquidStage), iworkAt(Ntcm28::VapourStage),
              rworkAt(Ntcm28::VapourFraction), rworkAt(Ntcm28::LiquidEnthalpy), rworkAt(Ntcm28::VapourEnthalpy),
              rworkAt(Ntcm28::LiquidComposition), rworkAt(Ntcm28::VapourComposition), tower.rwork(FeedFlow).data(),
              tower.iworkAt(CU_NCFMNV[Ncfmnv::Word7]).data(),
              tower.rworkAt(CU_NTCM11[Ntcm11::BoundaryStreams]).data(), CU_NCFMNV[Ncfmnv::RecordLength]);
}

}  // namespace

Int MVARMF(const ColumnBlock& tower, const VaryList& varies) {
    const auto values = tower.reals(VaryValue);
    const auto steps = tower.rworkAt(CU_NTCM11[Ntcm11::VaryStep]);
    tower.rworkAt(CU_NTCM11[Ntcm11::RestoredVary]).fill(varies.count, missingReal());
    if (!tower.freshStart) restoreValues(tower, varies, values);

    for (Int i = 1; i <= varies.count; ++i) {
        const auto& rule = ruleOf(varies.type(i).kind);
        const VaryPlace place = {tower.iworkAt(CU_NTCM11[Ntcm11::VarySection])[i],
                                 tower.iworkAt(CU_NTCM11[Ntcm11::VaryItem])[i], varies.pumparounds[i]};
        const bool ratio = rule.kind == VaryKind::RefluxRatio, feed = rule.kind == VaryKind::FeedFlow;
        if (ratio && place.section != 1) return bypass(messages, 2);

        // The column has molar feed flows, whatever the basis of the variable.
        const Real perMole = feed ? tower.rworkAt(CU_NCFMNV[Ncfmnv::BasisFactor])[place.item] : 1;
        const bool hasValue = !tower.freshStart && given(values[i]);
        if (!hasValue) values[i] = quantityOf(tower, rule.kind, place) * perMole;
        // The solver divides by the reflux ratio, so even a specified ratio is kept above 0.
        if (hasValue || ratio) {
            const Real lower = tower.reals(VaryLower)[i], upper = tower.reals(VaryUpper)[i];
            values[i] = std::min(values[i], std::min(upper, rule.upper.value()));
            values[i] = std::max(values[i], std::max(given(lower) ? lower : -missingReal(), rule.lower.value()));
            if (!feed)
                apply(tower, rule.kind, place, values[i]);
            else if (perMole > 0)
                applyFeed(tower, place.item, values[i] / perMole);
        }
        steps[i] = rule.step.of(values[i]);
    }
    return 0;
}

}  // namespace tower
