/*
 * Runs the sizing and rating on a column solution and turns the calculated pressure drops into
 * stage pressures. sizeInSolver finds the states of the returning connections, scales the free
 * feeds, and lets findLoads write the loads into the block's own lists before it calls
 * sizeAndRate. ratedPressures reads the drops from the block, so it belongs after a successful
 * sizeInSolver. It returns new pressures and leaves those of the problem as they are.
 */
#include "devhost/hydraulics/in_solver.h"

#include <vector>

#include "block/packings.h"
#include "block/words/hydraulic_loads.h"
#include "block/words/strippers.h"
#include "devhost/hydraulics/loads.h"
#include "devhost/hydraulics/sizing.h"
#include "host/hydraulics/szr.h"

namespace devhost {
namespace {

using namespace tower;

/// Returns the states of the connections at their return stages, since the block flashes them only after the
/// solve. Without a heater or cooler, a connection arrives as it was drawn.
Arrivals returnsOf(const SolverArrays& a, const ColumnProblem& problem, const ColumnSolution& s) {
    Arrivals returns;
    for (std::size_t j = 0; j < static_cast<std::size_t>(a.connections); ++j) {
        const ColumnStream& stream = problem.streams[j];
        const bool vapour = stream.phase == Phase::Vapour;
        const double T = (vapour ? s.temperature : s.liquidTemperature)[index(stream.from)];
        std::vector<double> z;
        // Starts with the duty per kmol, to which the loop adds the enthalpy of the drawn phase. A
        // duty of 2e6 W on 0.1 kmol/s gives 2e7 J/kmol. Without flow the duty is left out, which
        // avoids a division by 0.
        double enthalpy = s.streamFlow[j] > 0 ? s.streamDuty[j] / s.streamFlow[j] : 0;
        for (int c = 0; c < problem.model.size(); ++c) {
            z.push_back((vapour ? a.vapourFraction : a.liquidFraction)(stream.from + 1, c + 1));
            enthalpy +=
                z.back() * (vapour ? problem.model.vapourEnthalpy(c, T) : problem.model.liquidEnthalpy(c, T));
        }
        // A stream with a negative target stage uses the pressure of its source.
        const double P = s.pressure[index(stream.to >= 0 ? stream.to : stream.from)];
        const FlashResult asDrawn{.T = T, .P = P, .vapourFraction = vapour ? 1.0 : 0.0, .x = z, .y = z};
        returns.add(s.streamDuty[j] == 0 ? asDrawn : flashPH(problem.model, z, P, enthalpy, FreeWater::No));
    }
    return returns;
}

// Points the results at lists in the block and the work array, so findLoads fills them in place.
// LiquidMassLoad belongs to the liquid that leaves a stage, but VapourMassLoad to the vapour that
// arrives at it. The vapour lists have no entry for surface tension, which makes describe skip it.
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

bool sizeInSolver(const SolverArrays& a, const ColumnProblem& problem, const ColumnSolution& solution) {
    const Arrivals returns = returnsOf(a, problem, solution);
    const Real* const givenFlow = a.rwork(CU_NTCM11[Ntcm11::FeedFlow]).data();
    // The factors are applied to a copy, since the arrays keep the feeds' flows as given. A given
    // flow of 0.2 with a factor of 1.5 counts as 0.3.
    std::vector<Real> feedFlow(givenFlow, givenFlow + materialFeedCount());
    for (std::size_t k = 0; k < problem.freeFeeds.size(); ++k)
        feedFlow[index(problem.freeFeeds[k])] *= solution.feedFactor[k];
    std::vector<Int> returnStage;
    // Stages count from 0 in the problem and from 1 here. A target of -1 becomes 0, which matches
    // no stage.
    for (std::size_t j = 0; j < returns.temperature.size(); ++j) returnStage.push_back(problem.streams[j].to + 1);
    const auto ofFeeds = [&](Ntcm28 word) { return a.rwork(CU_NTCM28[word]).data(); };
    const auto feedStage = [&](Ntcm28 word) { return a.iwork(CU_NTCM28[word]).data(); };
    const LoadLists loads = loadLists(a);
    findLoads(
        {.sectionStages = {a.sectionStages, static_cast<std::size_t>(a.sections)},
         .components = a.components,
         .componentList = a.componentList,
         .temperature = a.temperature.data(),
         .pressure = a.pressure.data(),
         .feeds = materialFeedCount(),
         .feedFlow = feedFlow.data(),
         .feedVapourShare = ofFeeds(Ntcm28::VapourFraction),
         .feedTemperature = ofFeeds(Ntcm28::Temperature),
         .feedPressure = ofFeeds(Ntcm28::Pressure),
         .returnStage = returnStage,
         .returnFlow = solution.streamFlow.data(),
         .returnVapourShare = returns.vapourShare.data(),
         .returnTemperature = returns.temperature.data(),
         .liquid = {a.liquid.data(), a.liquidDraw.data(), &a.liquidFraction(1, 1), feedStage(Ntcm28::LiquidStage),
                    ofFeeds(Ntcm28::LiquidComposition), ofFeeds(Ntcm28::LiquidEnthalpy), returns.liquid.data()},
         .vapour = {a.vapour.data(), a.vapourDraw.data(), &a.vapourFraction(1, 1), feedStage(Ntcm28::VapourStage),
                    ofFeeds(Ntcm28::VapourComposition), ofFeeds(Ntcm28::VapourEnthalpy), returns.vapour.data()}},
        loads);
    // findLoads sets this word when the vapour isn't lighter than the liquid on some stage; the
    // sizing is then skipped.
    if (SZR_TPERR[SizingError::VapourDensity] != 0) return false;
    const StreamLists &liquid = loads.liquidFrom, &vapour = loads.vapourTo;
    // Pairs the liquid that leaves a stage with the vapour that arrives at it, the two flows that
    // pass each other below the stage.
    CU_NCSZR[Ncszr::Error] = sizeAndRate(a.block, a.stages,
                                         {liquid.mass, vapour.mass, liquid.volume, liquid.density, vapour.density,
                                          liquid.surfaceTension, loads.flowParameter, loads.reducedVapour});
    return CU_NCSZR[Ncszr::Error] >= 0;
}

std::vector<double> ratedPressures(const SolverArrays& a, const ColumnProblem& problem) {
    std::vector<double> pressures;
    for (const ColumnStage& stage : problem.stages) pressures.push_back(stage.pressure);
    const auto asGiven = [&](Int stage) { return problem.stages[stage - 1].pressure; };
    // A view of the vector that counts from 1, so writing to it changes the pressures that are
    // returned.
    const List<Real> P(pressures.data(), a.stages);

    std::vector<Real> drops(pressures.size(), missingReal());
    const List<Real> drop(drops.data(), a.stages);
    const auto take = [&](const SectionList* lists, RealList profile) {
        for (const Kind kind : {OfMainColumn, OfStrippers})
            forEachSection(a.block, lists[kind], [&](const SizedSection& part) {
                if (!part.updatesPressure() || !part.withinColumn()) return;
                // The part has its own stage numbers: with an offset of 10, its stage 2 is stage
                // 12 here.
                for (Int k = part.start(); k <= part.end(); ++k)
                    drop[part.offset() + k] = part.profile(profile)[k];
            });
    };
    for (const PackingWords& words : {sizedPacking, ratedPacking}) take(words.lists, words.stageDrop);
    take(traysRated, panelProfile(0, PanelProfile::Drop));

    constexpr Int keepBottom = 2;
    for (Int section = 1; section <= a.sections; ++section) {
        // Section 2 is stripper 1. The sections must be done in this order, since a stripper reads
        // the final pressure of its main-column stage in P[lender].
        const Int top = a.firstStage(section), bottom = a.lastStage(section), stripper = section - 1;
        // Works down from the top, whose pressure is still the given one. With 100000 Pa given
        // above 100700 Pa, a drop of 500 gives 100500 Pa below, and a missing drop keeps the
        // difference of 700.
        for (Int i = top; i < bottom; ++i)
            P[i + 1] = P[i] + (given(drop[i]) ? drop[i] : asGiven(i + 1) - asGiven(i));
        // Moves the whole section so that its bottom has the given pressure again: 101400 Pa given
        // and 101000 Pa found shift it by 400 Pa.
        Real shift = a.block.integer(PressureKept) == keepBottom ? asGiven(bottom) - P[bottom] : 0;
        // A stripper without a given pressure has the pressure of a main-column stage, and follows its change.
        if (stripper >= 1 && stripper <= a.block.count(Strippers))
            if (const Int lender = a.block.ints(StripperPressureSource)[stripper]; given(lender) && lender >= 1)
                shift = P[lender] - asGiven(lender);
        for (Int i = top; i <= bottom; ++i) P[i] += shift;
    }
    return pressures;
}

}  // namespace devhost
