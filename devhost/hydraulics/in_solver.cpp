#include "devhost/hydraulics/in_solver.h"

#include <span>
#include <vector>

#include "block/words/hydraulic_loads.h"
#include "devhost/hydraulics/loads.h"
#include "devhost/hydraulics/sizing.h"
#include "host/hydraulics/szr.h"

namespace devhost {
namespace {

using namespace tower;

/// The block flashes its connections only after the solve, so here each arrives as it was drawn.
struct Returns {
    std::vector<Int> stage;
    std::vector<Real> vapourShare, temperature, fractions;

    Returns(const SolverArrays& a, const ColumnProblem& problem) {
        for (const ColumnStream& stream :
             std::span(problem.streams).first(static_cast<std::size_t>(a.connections))) {
            const bool vapour = stream.phase == Phase::Vapour;
            stage.push_back(stream.to + 1);
            vapourShare.push_back(vapour ? 1 : 0);
            temperature.push_back(a.temperature[stream.from + 1]);
            for (Int c = 1; c <= a.components; ++c)
                fractions.push_back((vapour ? a.vapourFraction : a.liquidFraction)(stream.from + 1, c));
        }
    }
};

LoadLists loadLists(const SolverArrays& a) {
    const auto list = [&](RealList word) { return a.block.reals(word).data(); };
    return {.liquidFrom = {list(LiquidMassLoad), list(LiquidVolumeLoad), list(LiquidFromDensity),
                           list(LiquidFromViscosity), list(LiquidFromMolarMass), list(LiquidFromTension)},
            .liquidTo = {list(LiquidToMass), list(LiquidToVolume), list(LiquidToDensity), list(LiquidToViscosity),
                         list(LiquidToMolarMass), list(LiquidToTension)},
            .vapourFrom = {list(VapourFromMass), list(VapourFromVolume), list(VapourFromDensity),
                           list(VapourFromViscosity), list(VapourFromMolarMass)},
            .vapourTo = {list(VapourMassLoad), list(VapourVolumeLoad), list(VapourToDensity),
                         list(VapourToViscosity), list(VapourToMolarMass)},
            .fedLiquid = {list(FedLiquidMass), list(FedLiquidVolume), list(FedLiquidDensity),
                          list(FedLiquidViscosity), list(FedLiquidMolarMass), list(FedLiquidTension)},
            .fedVapour = {list(FedVapourMass), list(FedVapourVolume), list(FedVapourDensity),
                          list(FedVapourViscosity), list(FedVapourMolarMass)},
            .vapourToTemperature = list(VapourToTemperature),
            .vapourToMoles = list(VapourToStage),
            .vapourToFractions = a.rwork(CU_NTCM28[Ntcm28::TargetingMatrix]).data(),
            .flowParameter = list(FlowParameter),
            .reducedVapour = list(ReducedVapourLoad),
            .fedLiquidMoles = list(FedLiquidMoles),
            .fedVapourMoles = list(FedVapourMoles),
            .fedTemperature = list(FedTemperature),
            .fedPressure = list(FedPressure)};
}

}  // namespace

void sizeInSolver(const SolverArrays& a, const ColumnProblem& problem, const ColumnSolution& solution) {
    const Returns returns(a, problem);
    const auto ofFeeds = [&](Ntcm28 word) { return a.rwork(CU_NTCM28[word]).data(); };
    const auto feedStage = [&](Ntcm28 word) { return a.iwork(CU_NTCM28[word]).data(); };
    const LoadLists loads = loadLists(a);
    findLoads(
        {.sectionStages = {a.sectionStages, static_cast<std::size_t>(a.sections)},
         .components = a.components,
         .componentList = a.componentList,
         .temperature = a.temperature.data(),
         .pressure = a.pressure.data(),
         .feeds = CU_NTCM10[Ntcm10::MaterialFeeds],
         .feedFlow = a.rwork(CU_NTCM11[Ntcm11::FeedFlow]).data(),
         .feedVapourShare = ofFeeds(Ntcm28::VapourFraction),
         .feedTemperature = ofFeeds(Ntcm28::Temperature),
         .feedPressure = ofFeeds(Ntcm28::Pressure),
         .returnStage = returns.stage,
         .returnFlow = solution.streamFlow.data(),
         .returnVapourShare = returns.vapourShare.data(),
         .returnTemperature = returns.temperature.data(),
         .liquid = {a.liquid.data(), a.liquidDraw.data(), &a.liquidFraction(1, 1), feedStage(Ntcm28::LiquidStage),
                    ofFeeds(Ntcm28::LiquidComposition), returns.fractions.data()},
         .vapour = {a.vapour.data(), a.vapourDraw.data(), &a.vapourFraction(1, 1), feedStage(Ntcm28::VapourStage),
                    ofFeeds(Ntcm28::VapourComposition), returns.fractions.data()}},
        loads);
    if (SZR_TPERR[SizingError::VapourDensity] != 0) return;
    const StreamLists &liquid = loads.liquidFrom, &vapour = loads.vapourTo;
    CU_NCSZR[Ncszr::Error] = sizeAndRate(a.block, a.stages,
                                         {liquid.mass, vapour.mass, liquid.volume, liquid.density, vapour.density,
                                          liquid.surfaceTension, loads.flowParameter, loads.reducedVapour});
}

}  // namespace devhost
