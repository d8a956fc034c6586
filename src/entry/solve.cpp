// Calls the host's column solver, and converts its result codes to the status of the block.
#include <algorithm>
#include <string>
#include <utility>

#include "block/design_specs.h"
#include "block/furnace.h"
#include "block/sizing_demand.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "entry/driver_messages.h"
#include "entry/equations.h"
#include "entry/hydraulics.h"
#include "entry/steps.h"
#include "entry/vanished_flow.h"
#include "eo/build/scales.h"
#include "eo/newton/start.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "sequential/steps.h"

namespace tower {
namespace {

enum class Outlets { Kept, Missing };

/// Whether the in-block Newton solve of a tower with thermal efficiencies starts from these results of the solver.
enum class Newton { Follows, GivenUp };

struct SolverOutcome {
    Int code;
    Int status;
    Int message;  // 0 none
    Outlets outlets;
    Next next;
    Newton newton = Newton::Follows;
};

using enum Outlets;

// clang-format off
constexpr SolverOutcome outcomes[] = {
    // code                         status                          message  outlets  then           Newton solve
    {SolverCode::Interrupted,       BlockStatus::Interrupted,            0,  Kept,    Next::Results, Newton::GivenUp},
    {SolverCode::NoTimeLeft,        BlockStatus::NoTimeLeft,             5,  Kept,    Next::Results, Newton::GivenUp},
    {SolverCode::OutOfTime,         BlockStatus::NoTimeLeft,             5,  Kept,    Next::Results, Newton::GivenUp},
    {SolverCode::CannotStart,       BlockStatus::NotInitialised,         6,  Missing, Next::Store,   Newton::GivenUp},
    {SolverCode::IterationsUsedUp,  BlockStatus::NotConverged,           7,  Kept,    Next::Results},
    {SolverCode::Dry,               BlockStatus::ColumnDry,              8,  Kept,    Next::Results},
    {SolverCode::Singular,          BlockStatus::SpecificationsInvalid,  9,  Kept,    Next::Store,   Newton::GivenUp},
    {SolverCode::Diverging,         BlockStatus::Diverged,               10, Kept,    Next::Store},
    {SolverCode::NoStartFlows,      BlockStatus::NotInitialised,         11, Missing, Next::Store},
    {SolverCode::NegativeBottoms,   BlockStatus::NotInitialised,         12, Missing, Next::Store},
    {SolverCode::NoVapourFraction,  BlockStatus::VapourFractionNotFound, 13, Kept,    Next::Results},
    {SolverCode::VaryAtBound,       BlockStatus::VaryAtBound,            0,  Kept,    Next::Results},
    {SolverCode::Infeasible,        BlockStatus::SpecificationsInvalid,  15, Missing, Next::Results},
    {SolverCode::ComponentBalance,  BlockStatus::ComponentBalance,       16, Kept,    Next::Results},
    {SolverCode::SpecificationLoop, BlockStatus::NotConverged,           17, Kept,    Next::Checks},
    {SolverCode::PropertyFailed,    BlockStatus::PropertySpecification,  7,  Kept,    Next::Results},
};
// clang-format on

/// Returns the entered numbers of the property specifications for a message: the solver doesn't report which of
/// them failed.
std::string propertySpecifications(const ColumnBlock& tower) {
    std::string numbers;
    int named = 0;
    for (Int spec = 1; spec <= tower.count(DesignSpecs) && named < 10; ++spec) {
        constexpr SpecKind ofProperties[] = {SpecKind::Property, SpecKind::CurvePoint, SpecKind::Assay,
                                             SpecKind::Gap};
        if (!std::ranges::count(ofProperties, designSpecType(tower.ints(SpecType)[spec]).kind)) continue;
        numbers += record("I4", {tower.ints(SpecId)[spec]});
        ++named;
    }
    return numbers;
}

void tell(const ColumnBlock& tower, const SolverOutcome& outcome) {
    switch (outcome.message) {
        case 0:
            return;
        case 7: {
            const Int iterations = CU_NTCOL1[Ntcol1::Iterations];
            if (outcome.status == BlockStatus::PropertySpecification)
                return driverMessages.issue(7, {propertySpecifications(tower)},
                                            variant(NotConverged::PropertySpecifications));
            if (iterations == CU_NTCOL2[Ntcol2::IterationLimit])
                return driverMessages.issue(7, {iterations}, variant(NotConverged::InIterations));
            return driverMessages.issue(7, {}, variant(NotConverged::WithinTolerance));
        }
        case 8: {
            const VanishedFlow flow = vanishedFlow(tower);
            return driverMessages.issue(8, {flow.first, flow.second}, variant(flow.what));
        }
        case 10:
            return driverMessages.issue(
                10, {}, variant(tower.integer(Algorithm) == 1 ? Diverging::DryStages : Diverging::Infeasible));
        case 15:
            return driverMessages.issue(
                15, {},
                variant(KU_NTCOL6[Ntcol6::InfeasibleReason] == 0 ? Infeasible::Specifications
                                                                 : Infeasible::NotChanging));
        default:
            return driverMessages.issue(outcome.message);
    }
}

void callSolver(ColumnBlock& tower) {
    const auto list = [&](RealList pointer) { return tower.reals(pointer).data(); };
    const auto ints = [&](IntWork array) { return tower.iwork(array).data(); };
    const auto reals = [&](RealWork array) { return tower.rwork(array).data(); };
    /// Arrays that only the solver uses, by their numbers in the location table.
    const auto own = [&](Int k) { return tower.rworkAt(tower.location(k)).data(); };
    const Int sizedAfterwards = logical(sizesAfterSolve(tower));
    Real unused = 0;
    CU_UDL09M(CU_NTCM10[Ntcm10::Sections], tower.totalStages, tower.columnComponents, CU_NTCM10[Ntcm10::FedStages],
              connectionCount(), tower.componentList().data(), tower.host.propertyOptions, tower.RWORK(),
              tower.IWORK(), tower.host.reals, tower.host.ints, ints(FeedMark), ints(ConnectionSource),
              tower.ints(SectionStages).data(), ints(ArrivalPointer), reals(LiquidGoingOn), reals(VapourGoingOn),
              reals(LiquidDraw), reals(VapourDraw), reals(FeedEnthalpy), reals(StageFeedFlow),
              reals(FedStageComponents), reals(FeedComponents), list(StagePressure), reals(StageHeat),
              reals(LiquidEnthalpy), reals(VapourEnthalpy), reals(SolverLiquidFractions),
              reals(SolverVapourFractions), reals(StagePreset1), reals(StagePreset2), list(StageLiquid),
              list(StageVapour), list(StageTemperature), reals(TemperatureCopy), reals(StoredDuty),
              list(LiquidFraction), list(VapourFraction), reals(FeedFractions), own(23), own(24), own(25), own(26),
              own(27), own(28), own(29), own(30), own(31), own(32), own(33), own(34), own(35), own(36), own(37),
              own(38), own(39), own(40), own(41), ints(StageFlags), own(42), list(TopDuty), list(BottomDuty),
              list(TopLiquidFraction), tower.configurationChange, tower.ints(StageOptions).data(),
              tower.iworkAt(tower.location(147)).data(), tower.host.status, own(151), tower.SIWORK(),
              ints(FreeWaterMark), tower.host.id, tower.host.blockCount, own(165), own(166), own(167), own(168),
              own(169), own(170), own(180), unused, sizedAfterwards);
    NMX_MA28BK();
    NMX_MA30BK();
}

/// Copies the flows and temperatures of the phases that leave the stages. On an equilibrium stage, both phases
/// have the same temperature.
void copyPhases(const ColumnBlock& tower) {
    constexpr std::pair<RealList, RealList> copies[] = {{StageTemperature, StageVapourTemperature},
                                                        {StageTemperature, StageLiquidTemperature},
                                                        {StageVapour, StageVapourFlow},
                                                        {StageLiquid, StageLiquidFlow}};
    for (const auto& [from, to] : copies) copy(tower.reals(from), tower.reals(to), tower.totalStages);
}

/// Drops the equilibrium streams of an earlier in-block Newton solve, which aren't part of the column solver's
/// solution.
void dropEquilibriumStreams(const ColumnBlock& tower) {
    const Int* const types = tower.ints(StageThermalType).data();
    // Without thermal efficiencies the list isn't used, and the host may not have created it.
    if (std::any_of(types, types + tower.totalStages, [](Int type) { return type != ThermalCode::None; }))
        tower.reals(StageEquilibriumFlow).fill(tower.totalStages, missingReal());
}

/// Whether the Newton solve can start from the last solution, without the column solver. The model has no equation
/// for a steam ratio or for an overflash given as a flow, so these need the column solver's values.
bool goesOnFromLastSolution(const ColumnBlock& tower) {
    const bool leftToSolver = CU_NCFMNV[Ncfmnv::FeedsWithRatio] > 0 ||
                              tower.anyGiven(OverflashVolumeFlow, OverflashMassFlow, OverflashMoleFlow);
    // The column solver's solution sets the scales. They are missing if there was no Newton solve since new input
    // or the last solve for the model.
    const Real scale = newtonScale(tower, Scale::Enthalpy);
    return !tower.freshStart && !tower.inputChanged && !leftToSolver && given(scale) && scale > 0;
}

}  // namespace

Next solveColumn(BlockRun& run) {
    ColumnBlock& tower = run.tower;
    if (wantsEquations()) return Next::InOrder;
    const bool newton = isTrue(CU_NTCM23[Ntcm23::NewtonSolve]);
    if (newton && goesOnFromLastSolution(tower)) return Next::InOrder;

    callSolver(tower);
    run.solverRan = true;
    // This solution for the model ignores thermal efficiencies, so the next Newton solve can't go on from it.
    if (equationMode()) newtonScale(tower, Scale::Enthalpy) = missingReal();
    run.solverFoundLoads = pressuresFollowSizing(tower);
    run.result = tower.status(StatusWord::Status);
    if (run.result == BlockStatus::Running) run.result = BlockStatus::Converged;
    copyPhases(tower);
    dropEquilibriumStreams(tower);
    takeFurnaceFromSolver(tower);  // a model may start from this solution before the results steps run

    Int& code = calculationError();
    const auto outcome =
        std::ranges::find_if(outcomes, [&](const SolverOutcome& row) { return row.code == code; });
    if (newton && (outcome == std::end(outcomes) || outcome->newton == Newton::Follows)) {
        code = 0;
        scaleFeeds(tower);  // the model reads its feeds from the host's streams
        NWTSCAL(tower);
        takeSolverSolution(tower);
        run.newtonStartsFromSolver = true;
        return Next::InOrder;
    }
    if (outcome == std::end(outcomes)) {
        // An unknown negative code also means that there is no solution.
        if (code < 0 && run.result == BlockStatus::Converged) run.fail(BlockStatus::NotConverged);
        return Next::InOrder;
    }
    run.fail(outcome->status);
    tell(tower, *outcome);
    if (outcome->outlets == Outlets::Missing) setOutletsMissing(tower);
    return outcome->next;
}

/// Handles cases that the column solver can't solve: requests for the equation-oriented model, and thermal
/// efficiencies.
Next solveEquations(BlockRun& run) {
    if (wantsEquations()) {
        const Next next = answerEquationRequest(run);
        if (!run.copiedBack) run.stored->restore();
        // The next call expects the stored compositions in the host's order, even if this one skips the results.
        if (next == Next::Exit) storeSolution(run);
        return next;
    }
    if (isTrue(CU_NTCM23[Ntcm23::NewtonSolve])) return solveByNewton(run);
    return Next::InOrder;
}

}  // namespace tower
