// The host's column solver: how it is called and what its answers mean for the block.
#include <algorithm>
#include <string>
#include <tuple>
#include <utility>

#include "block/design_specs.h"
#include "entry/driver_messages.h"
#include "entry/hydraulics.h"
#include "entry/not_built.h"
#include "entry/steps.h"
#include "entry/vanished_flow.h"
#include "host/cu.h"
#include "host/szr.h"

namespace tower {
namespace {

enum class Outlets { Kept, Missing };

/// What follows when stages have thermal efficiencies: the in-block Newton solve starts from whatever the solver
/// left, but for these answers.
enum class Newton { Follows, GivenUp };

struct SolverOutcome {
    Int code;
    Int status;
    Int message;  // 0 none
    Outlets outlets;
    Next next;
    Newton newton = Newton::Follows;
};

// clang-format off
constexpr SolverOutcome outcomes[] = {
    // code  status                               message outlets         then           Newton solve
    {-9998,  BlockStatus::Interrupted,            0,      Outlets::Kept,    Next::Results, Newton::GivenUp},
    {  -99,  BlockStatus::NoTimeLeft,             5,      Outlets::Kept,    Next::Results, Newton::GivenUp},
    {  -98,  BlockStatus::NoTimeLeft,             5,      Outlets::Kept,    Next::Results, Newton::GivenUp},
    {   -1,  BlockStatus::NotInitialised,         6,      Outlets::Missing, Next::Store,   Newton::GivenUp},
    {   -3,  BlockStatus::NotConverged,           7,      Outlets::Kept,    Next::Results},
    {   -4,  BlockStatus::ColumnDry,              8,      Outlets::Kept,    Next::Results},
    {   -5,  BlockStatus::SpecificationsInvalid,  9,      Outlets::Kept,    Next::Store,   Newton::GivenUp},
    {   -6,  BlockStatus::Diverged,               10,     Outlets::Kept,    Next::Store},
    {   -7,  BlockStatus::NotInitialised,         11,     Outlets::Missing, Next::Store},
    {   -8,  BlockStatus::NotInitialised,         12,     Outlets::Missing, Next::Store},
    {   -9,  BlockStatus::VapourFractionNotFound, 13,     Outlets::Kept,    Next::Results},
    {  -10,  BlockStatus::VaryAtBound,            0,      Outlets::Kept,    Next::Results},
    {  -11,  BlockStatus::SpecificationsInvalid,  15,     Outlets::Missing, Next::Results},
    {  -12,  BlockStatus::ComponentBalance,       16,     Outlets::Kept,    Next::Results},
    {  -13,  BlockStatus::NotConverged,           17,     Outlets::Kept,    Next::Checks},
    {  -14,  BlockStatus::PropertySpecification,  7,      Outlets::Kept,    Next::Results},
};
// clang-format on

/// The solver doesn't say which property specification failed, so the engineer gets the numbers of all of them.
std::string propertySpecifications(const ColumnBlock& tower) {
    std::string numbers;
    int named = 0;
    for (Int spec = 1; spec <= tower.count(DesignSpecs) && named < 10; ++spec) {
        const SpecKind kind = designSpecType(tower.ints(SpecType)[spec]).kind;
        if (kind != SpecKind::Property && kind != SpecKind::Assay && kind != SpecKind::Gap) continue;
        numbers += record("I4", {spec});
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

/// Consecutive work arrays of the location table; most of them are the solver's own.
template <Int first, Int last = first>
auto reals(const ColumnBlock& tower) {
    return [&tower]<Int... k>(std::integer_sequence<Int, k...>) {
        return std::make_tuple(tower.rworkAt(tower.location(first + k)).data()...);
    }
    (std::make_integer_sequence<Int, last - first + 1>{});
}

void callSolver(ColumnBlock& tower) {
    const auto list = [&](RealList pointer) { return tower.reals(pointer).data(); };
    const auto integers = [&](Int k) { return tower.iworkAt(tower.location(k)).data(); };
    const Int sizing = logical(wantsSizing(tower));
    Real work = 0;
    std::apply(
        CU_UDL09M,
        std::tuple_cat(
            std::make_tuple(std::cref(CU_NTCM10[Ntcm10::Sections]), std::cref(tower.totalStages),
                            std::cref(tower.columnComponents), std::cref(CU_NTCM10[Ntcm10::FedStages]),
                            std::cref(CU_NTCM10[Ntcm10::Connections]), tower.componentList().data(),
                            tower.host.propertyOptions, tower.RWORK(), tower.IWORK(), tower.host.reals,
                            tower.host.ints, integers(FeedMark), integers(ConnectionSource),
                            tower.ints(SectionStages).data(), integers(ArrivalPointer)),
            reals<LiquidGoingOn, FeedComponents>(tower), std::tuple(list(StagePressure)),
            reals<StageHeat, StagePreset2>(tower),
            std::tuple(list(StageLiquid), list(StageVapour), list(StageTemperature)),
            reals<TemperatureCopy, StoredDuty>(tower), std::tuple(list(LiquidFraction), list(VapourFraction)),
            reals<FeedFractions, 41>(tower), std::tuple(integers(StageFlags)), reals<42>(tower),
            std::make_tuple(list(TopDuty), list(BottomDuty), list(TopLiquidFraction),
                            std::ref(tower.configurationChange), tower.ints(StageOptions).data(), integers(147),
                            tower.host.status),
            reals<151>(tower),
            std::tuple(tower.SIWORK(), integers(FreeWaterMark), tower.host.id, tower.host.blockCount),
            reals<165, 170>(tower), reals<180>(tower), std::make_tuple(std::ref(work), std::cref(sizing))));
    NMX_MA28BK();
    NMX_MA30BK();
}

/// Vapour and liquid of an equilibrium stage have one temperature.
void copyTemperatures(const ColumnBlock& tower) {
    const auto temperature = tower.reals(StageTemperature);
    for (const RealList copy : {StageVapourTemperature, StageLiquidTemperature})
        std::copy_n(temperature.data(), tower.totalStages, tower.reals(copy).data());
}

}  // namespace

Next solveColumn(BlockRun& run) {
    ColumnBlock& tower = run.tower;
    if (wantsEquations()) return Next::InOrder;
    const bool newton = isTrue(CU_NTCM23[Ntcm23::NewtonSolve]);
    // The Newton solve can start from the last solution as well as from the solver's.
    if (newton && !tower.freshStart && !tower.inputChanged) return Next::InOrder;

    callSolver(tower);
    run.result = tower.status(StatusWord::Status);
    if (run.result == BlockStatus::Running) run.result = BlockStatus::Converged;
    if (!newton) copyTemperatures(tower);

    Int& code = KU_NTCOL6[Ntcol6::Error];
    const auto outcome = std::find_if(std::begin(outcomes), std::end(outcomes),
                                      [&](const SolverOutcome& row) { return row.code == code; });
    if (newton && (outcome == std::end(outcomes) || outcome->newton == Newton::Follows)) {
        code = 0;
        return Next::InOrder;
    }
    if (outcome == std::end(outcomes)) {
        // A code that we don't know is still no solution.
        if (code < 0 && run.result == BlockStatus::Converged) run.fail(BlockStatus::NotConverged);
        return Next::InOrder;
    }
    run.fail(outcome->status);
    tell(tower, *outcome);
    if (outcome->outlets == Outlets::Missing) setOutletsMissing(tower);
    return outcome->next;
}

Next finishEquations(BlockRun& run) {
    if (wantsEquations()) return answerEquationRequest(run);
    if (isTrue(CU_NTCM23[Ntcm23::NewtonSolve])) return solveByNewton(run);
    return Next::InOrder;
}

}  // namespace tower
