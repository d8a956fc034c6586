// The copy-back of the whole tower: its sections, its decant, and its design specifications.
#include "eo/transfer/copy_back.h"

#include <algorithm>

#include "block/furnace.h"
#include "block/status.h"
#include "block/varies.h"
#include "block/vary_list.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "eo/transfer/listings.h"
#include "eo/transfer/transfer.h"
#include "host/cu.h"
#include "host/ku.h"
#include "host/messages.h"
#include "host/streams/xst.h"

namespace tower::transfer {
namespace {

constexpr std::string_view outOfRange =
    "DESIGN-SPEC VALUE OUT OF RANGE.\n"
    "SPEC NUMBER {I4}\n"
    "SPEC = {G11.4} LIMIT = {G11.4}\n"
    "RESET TO LIMIT VALUE.";
constexpr Message table[] = {{1, Bypassed, outOfRange}, {2, Bypassed, outOfRange}};
constexpr Messages messages("EQX2SQ", Messages::Level::Block, table);

/// Stores the decanted water. The model draws all free water from the condenser, so the reflux has none.
void keepDecant(const Model& model) {
    const ColumnBlock& tower = model.tower;
    tower.real(DecantToReflux) = tower.real(DecantDissolved) = 0;
    CU_NTCM12[Ntcm12::WaterToProduct] = orZero(tower.real(DecantToProduct));
    CU_NTCM12[Ntcm12::WaterToReflux] = CU_NTCM12[Ntcm12::WaterDissolved] = 0;
    if (model.main().water() != 0) CU_NTCM13[Ntcm13::DecantOnTop] = CU_NTCM13[Ntcm13::FreeWaterPresent] = True;
}

/// Adds the free water to the liquid below the top stage, as the results count it, and stores the share of
/// hydrocarbons in this liquid.
void joinFreeWater(const Model& model) {
    const ColumnBlock& tower = model.tower;
    const SectionSolution s(model, model.main());
    if (isTrue(CU_NTCM13[Ntcm13::StageFreeWater])) tower.reals(HydrocarbonShare).fill(tower.totalStages, 1.0);
    for (Int stage = 2; stage <= s.section.stages(); ++stage) {
        if (!s.section.freeWaterStage(stage) || !(s.freeWater[stage] > zeroTolerance())) continue;
        const Int item = tower.ints(WaterDrawItem)[stage], components = s.section.components();
        if (item == 0) {  // the results have no water draw on the bottom stage: no product would contain it
            if (calculationError() == 0) calculationError() = BlockStatus::ComponentBalance;
            continue;
        }
        const Real all = s.liquid.total[stage] + s.freeWater[stage], share = s.liquid.total[stage] / all;
        const List<Real> x = s.profiles.x[stage];
        copy(x, tower.reals(WaterDrawComposition).from((item - 1) * components + 1), components);
        for (Int c = 1; c <= components; ++c) x[c] *= share;
        x[s.section.water()] += 1 - share;
        tower.reals(HydrocarbonShare)[stage] = share;
        s.liquid.set(stage, all);
        s.liquid.goingOn[stage] = 1 - s.liquid.drawn[stage] / all;
    }
}

/// Raises a negative amount to 0 and lowers a share above 1 to 1, with a message.
Real limitToRange(const ModelSpec& spec, Real value) {
    const DesignSpecType type = spec.type();
    if (type.basis == Basis::None) return value;
    const bool share =
        type.kind == SpecKind::Fraction || type.kind == SpecKind::Recovery || type.kind == SpecKind::Overflash;
    if (!(value < 0 || (share && value > 1))) return value;
    const Real limit = value < 0 ? 0 : 1;
    messages.issue(value < 0 ? 2 : 1, {spec.number(), value, limit});
    return limit;
}

/// Stores the solved values as targets, so that a sequential run finds them again. Duties are positive when
/// heating.
void EQX2SQ(const Model& model, const std::vector<Int>& heatRemoved) {
    const ColumnBlock& tower = model.tower;
    const List<Real> x = model.x();
    for (Int n = 1; n <= model.specifications(); ++n) {
        const ModelSpec spec = model.specification(n);
        if (!spec.active()) continue;
        tower.reals(SpecResult)[n] = limitToRange(spec, x[spec.variable()]);
        // The Newton solve is part of a sequential run: the engineer's targets remain, even if it has missed them.
        if (!model.newtonSolve()) tower.reals(SpecValue)[n] = tower.reals(SpecResult)[n];
        const Int vary = spec.vary();
        if (vary < 1) continue;
        Real& value = tower.reals(VaryValue)[n] = std::ranges::count(heatRemoved, vary) > 0 ? -x[vary] : x[vary];
        // A sequential run varies the whole duty of a stage, including its other heaters and heat streams.
        const VaryList varies(tower);
        const VaryKind kind = varyType(spec.varyCode()).kind;
        const List<Real> heat = tower.rwork(StageHeat);
        if (kind == VaryKind::StageDuty)
            value = heat[model.stageOffset(BlockInput::count(varies.strippers[n])) + varies.stages[n]];
        if (kind == VaryKind::FurnaceDuty) value = heat[furnaceStage(tower)];
    }
}

/// Copies the flows of the feeds from outside, which may differ from the column solver's last flows. The results
/// scale the stream of a varied feed to the copied flow, and the next run starts with this flow. If the solution
/// is refused, the streams keep their present flows.
void copyFeedFlows(const Model& model) {
    const ColumnBlock& tower = model.tower;
    const List<Real> flows = tower.rwork(FeedFlow);
    const bool accepted = calculationError() == 0;
    for (Int k = 0; k <= model.strippers(); ++k) {
        const ColumnSection section = model.section(k);
        const Variables x(model, section);
        for (Int i = 1; i <= section.feeds().count(); ++i)
            if (const Int inlet = section.feeds()[i].inlet; inlet != 0)
                flows[inlet] =
                    accepted ? x(IXFD_M, i) : streamWord(tower.iwork(InletVector)[inlet], StreamWord::TotalFlow);
    }
    if (!accepted) return;
    const VaryList varies(tower);
    const List<Real> perMole = tower.rworkAt(CU_NCFMNV[Ncfmnv::BasisFactor]);
    for (Int n = 1; n <= model.specifications(); ++n)
        if (const Int feed = varies.feeds[n]; varies.type(n).kind == VaryKind::FeedFlow)
            tower.reals(VaryValue)[n] = flows[feed] * perMole[feed];
}

/// Copies the solution of all sections and specifications. Returns whether a section has rated trays.
bool EQXBACK(const Model& model) {
    if (listsTransfer(model.main())) listBeginOfCopyBack(model);
    std::vector<Int> heatRemoved;
    bool ratesTrays = false;
    for (Int k = 0; k <= model.strippers(); ++k) {
        for (const Int variable : EQX2SQ1(model, model.section(k))) heatRemoved.push_back(variable);
        ratesTrays = ratesTrays || model.section(k).ratedSections().count() > 0;
    }
    keepDecant(model);
    joinFreeWater(model);
    EQX2SQ(model, heatRemoved);
    if (listsTransfer(model.main())) listEndOfCopyBack(model);
    return ratesTrays;
}

}  // namespace
}  // namespace tower::transfer

namespace tower {

CopiedBack copySolutionBack(const Model& model) {
    using namespace transfer;
    // All blocks share the work arrays, and the copy doesn't write the equilibrium stream of every stage.
    loadCompositions(model.tower, CompositionsOf::ThisCall);
    const bool ratesTrays = EQXBACK(model);
    storeCompositions(model.tower);
    copyFeedFlows(model);
    return {calculationError(), ratesTrays};
}

}  // namespace tower
