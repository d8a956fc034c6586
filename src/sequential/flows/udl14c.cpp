// Set-up step C: converts the products and connections of the input to the flows, draws and sizes of the column
// solver.
//
// connection_specs.h handles the connections, side_products.h the draws of products, solver_sizes.h the array
// sizes. Step A has already cleared the stage arrays and set the specified stage flows.
#include <cmath>

#include "block/requests.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "sequential/bypass.h"
#include "sequential/flows/connection_specs.h"
#include "sequential/flows/messages.h"
#include "sequential/flows/side_products.h"
#include "sequential/flows/solver_sizes.h"
#include "sequential/steps.h"

namespace tower {

namespace {

constexpr Message table[] = {
    {2, Warning, "FLOWRATE ENTERED FOR TOP OR BOTTOM PRODUCT IN PRODUCTS SKW IS IGNORED."},
    {3, Bypassed,
     "VALUES OF L-SPEC OR V-SPEC SPECIFICATIONS MAY NOT BE ZERO FOR\n"
     "STAGES WITH NO PRODUCT OR INTERCONNECTING STREAM OF THE SAME PHASE."},
    {7, Bypassed,
     "CONDITION SPECIFIED FOR CONNECTING STREAM {I2} IS INVALID;\n"
     "FLOWRATE MUST BE SPECIFIED OR FIXED THROUGH HEATER SPECIFICATION (DUTY,T)\n"
     "OR (DUTY,DT), OR VARIED IN A L-SPEC, V-SPEC OR FLOW-RATIO SENTENCE."},
};

/// Gives each heater its given duty or 0 as its result, because the solver starts from the heaters' results.
void startHeaters(const ColumnBlock& tower) {
    if (wantsEquations()) return;
    // The in-block Newton solve starts from the heaters of the stored solution.
    if (isTrue(CU_NTCM23[Ntcm23::NewtonSolve]) && !tower.freshStart) return;
    for (Int i = 1; i <= connectionCount(); ++i) {
        const Real duty = tower.reals(ConnectionDuty)[i], temperature = tower.reals(ConnectionGivenTemperature)[i];
        tower.reals(ConnectionDutyResult)[i] = orZero(duty);
        if (given(temperature)) tower.reals(ConnectionReturnTemperature)[i] = temperature;
    }
}

void completeStageHeat(const ColumnBlock& tower) {
    const auto sections = tower.sections();
    const auto heat = tower.rwork(StageHeat), feeds = tower.rwork(FeedEnthalpy);
    for (Int k = 1; k <= sections.count(); ++k)
        for (const Int end : {sections.first(k), sections.last(k)})
            if (!given(heat[end])) heat[end] = 0;
    Real sum = 0;
    for (Int stage = 1; stage <= tower.totalStages; ++stage) sum += feeds[stage] + heat[stage];
    CU_NTCOL7[Ntcol7::DutyScale] = std::abs(sum);
}

/// Whether a stage has a specified liquid or vapour flow of 0, although that phase isn't drawn.
bool driesUp(const ColumnBlock& tower) {
    const auto liquid = tower.rworkAt(CU_NTCM17[Ntcm17::StageLiquid]);
    const auto vapour = tower.rworkAt(CU_NTCM17[Ntcm17::StageVapour]);
    const auto liquidDrawn = tower.iwork(StageFlags), vapourDrawn = liquidDrawn.from(tower.totalStages + 1);
    for (Int stage = 1; stage <= tower.totalStages; ++stage) {
        if (liquid[stage] < zeroTolerance() && !isTrue(liquidDrawn[stage])) return true;
        if (vapour[stage] < zeroTolerance() && !isTrue(vapourDrawn[stage])) return true;
    }
    return false;
}

void printArrays(const ColumnBlock& tower) {
    constexpr std::string_view routine = "UDL14C";
    const Int level = SZR_NTCOL4[SizingPrint::StepLevel], stages = tower.totalStages;
    if (!given(level) || level < 8) return;
    if (level >= 10) {
        const auto flags = tower.iwork(StageFlags);
        Int number = 0;
        for (const Int* vector : {tower.iwork(FeedMark).data(), flags.data(), flags.from(stages + 1).data()})
            CU_LPRINT(routine.data(), vector, stages, ++number, routine.size());
        for (Int arrival = Arrival::WholeLiquid; arrival <= Arrival::Vapour; ++arrival)
            CU_IPRINT(routine.data(), &tower.arrivals()(1, arrival), stages, arrival, routine.size());
    }
    const struct {
        List<Real> vector;
        Int number;
    } vectors[] = {{tower.reals(StageTemperature), 1},
                   {tower.reals(StagePressure), 2},
                   {tower.rwork(LiquidDraw), 6},
                   {tower.rwork(VapourDraw), 7},
                   {tower.rwork(StageHeat), 5}};
    for (const auto& [vector, number] : vectors)
        CU_VPRINT(routine.data(), vector.data(), stages, number, routine.size());
    CU_ASFPRT(routine.data(), tower.reals(LiquidFraction).data(), stages, tower.columnComponents, 1,
              routine.size());
    CU_ASFPRT(routine.data(), tower.reals(VapourFraction).data(), stages, tower.columnComponents, 2,
              routine.size());
}

}  // namespace

constinit const Messages setupCMessages("UDL14C", Messages::Level::Block, table);

Int UDL14C(const ColumnBlock& tower) {
    if (const Int undetermined = specifyConnections(tower)) return bypass(setupCMessages, 7, {undetermined});
    listConnections(tower);
    startHeaters(tower);
    specifyProducts(tower);
    completeStageHeat(tower);
    specifySubcooling(tower);
    sizeSolver(tower);
    listVariedConnections(tower);
    if (driesUp(tower)) return bypass(setupCMessages, 3);
    printArrays(tower);
    return 0;
}

}  // namespace tower
