#include "devhost/column/write_column.h"

#include <algorithm>

#include "block/varies.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/hdb.h"

namespace devhost {

using namespace tower;

namespace {

std::size_t at(Int i) {
    return i - 1;
}

/// Writes the draws from the liquid and the vapour of each stage. A stream that takes the rest isn't a draw.
void writeDraws(const SolverArrays& a, const ColumnReading& r, const ColumnSolution& s) {
    a.liquidDraw.fill(a.stages, 0);
    a.vapourDraw.fill(a.stages, 0);
    for (std::size_t j = 0; j < r.problem.streams.size(); ++j) {
        const ColumnStream& stream = r.problem.streams[j];
        if (!stream.rest)
            (stream.phase == Phase::Liquid ? a.liquidDraw : a.vapourDraw)[stream.from + 1] += s.streamFlow[j];
    }
    for (Int i = 1; i <= a.stages; ++i) {
        a.liquidGoingOn[i] = a.liquid[i] > 0 ? 1 - a.liquidDraw[i] / a.liquid[i] : 1;
        a.vapourGoingOn[i] = a.vapour[i] > 0 ? 1 - a.vapourDraw[i] / a.vapour[i] : 1;
    }
}

/// Writes the stages. The free water of the top stage's decanter is separate; on other stages free water is part
/// of the liquid.
void writeStages(const SolverArrays& a, const ColumnReading& r, const ColumnSolution& s) {
    const bool waterOnStages = isTrue(CU_NTCM13[Ntcm13::StageFreeWater]);
    const int water = r.problem.model.water();
    const auto items = a.block.ints(WaterDrawItem);
    for (Int i = 1; i <= a.stages; ++i) {
        const double hydrocarbon = s.liquid[at(i)], free = i == 1 ? 0 : s.freeWater[at(i)],
                     all = hydrocarbon + free;
        a.pressure[i] = s.pressure[at(i)];
        a.temperature[i] = s.temperature[at(i)];
        a.liquid[i] = all;
        a.vapour[i] = s.vapour[at(i)];
        a.stageDuty[i] = s.duty[at(i)];
        for (Int c = 1; c <= a.components; ++c) {
            const double x = s.x[at(i)][at(c)];
            a.liquidFraction(i, c) =
                (x * hydrocarbon + (at(c) == static_cast<std::size_t>(water) ? free : 0)) / all;
            a.vapourFraction(i, c) = s.y[at(i)][at(c)];
        }
        if (!waterOnStages) continue;
        a.block.reals(HydrocarbonShare)[i] = hydrocarbon / all;
        if (const Int item = items[i]; item > 0)
            for (Int c = 1; c <= a.components; ++c)
                a.block.reals(WaterDrawComposition)[(item - 1) * a.components + c] = s.x[at(i)][at(c)];
    }

    // The solubility of water doesn't depend on temperature here, so subcooling separates no water.
    for (Int c = 1; c <= a.components; ++c) a.topLiquidFraction[c] = s.x[0][at(c)];
    CU_NTCM12[Ntcm12::WaterToProduct] = s.decantedWater[0];
    CU_NTCM12[Ntcm12::WaterToReflux] = s.freeWater[0] - s.decantedWater[0];
    CU_NTCM12[Ntcm12::WaterDissolved] = CU_NTCM12[Ntcm12::WaterExtra] = 0;
    CU_NTCM13[Ntcm13::FreeWaterPresent] =
        logical(isTrue(CU_NTCM13[Ntcm13::DecantOnTop]) && s.decantedWater[0] > 0);
}

void writeConnections(const SolverArrays& a, const ColumnSolution& s) {
    for (Int i = 1; i <= a.connections; ++i) {
        a.block.reals(ConnectionFlow)[i] = s.streamFlow[at(i)];
        a.block.reals(ConnectionDutyResult)[i] = s.streamDuty[at(i)];
    }
}

/// Returns the value that was reached, in the terms of its specification: the solver uses a density for a gravity,
/// and the opposite sign for the duty of a heat stream.
Real asSpecified(const DesignSpecType& type, Real specified, Real target, Real reached) {
    if (type.model.group != SpecGroup::Gravity) return specified * target < 0 ? -reached : reached;
    const Real gravity = reached / waterDensity;
    return type.keyword == "APISTD" ? 141.5 / gravity - 131.5 : gravity;
}

/// Multiplies the flow of a feed, and everything that depends on it in the feed arrays.
void changeFeed(const SolverArrays& a, Int feed, double factor) {
    const auto reals = [&](Int start) { return a.rwork(start).data(); };
    const auto ints = [&](Int start) { return a.iwork(start).data(); };
    Real* const flows = reals(CU_NTCM11[Ntcm11::FeedFlow]);
    CU_FFINNC(a.components, a.stages, a.feedMark.data(), feed, factor * flows[feed - 1],
              CU_NTCOL7[Ntcol7::TotalFeed], a.stageFeedFlow.data(), a.feedEnthalpy.data(), a.feedRows.data(),
              ints(CU_NTCM28[Ntcm28::LiquidStage]), ints(CU_NTCM28[Ntcm28::VapourStage]),
              reals(CU_NTCM28[Ntcm28::VapourFraction]), reals(CU_NTCM28[Ntcm28::LiquidEnthalpy]),
              reals(CU_NTCM28[Ntcm28::VapourEnthalpy]), reals(CU_NTCM28[Ntcm28::LiquidComposition]),
              reals(CU_NTCM28[Ntcm28::VapourComposition]), flows, ints(CU_NCFMNV[Ncfmnv::Word7]),
              reals(CU_NTCM11[Ntcm11::BoundaryStreams]), CU_NCFMNV[Ncfmnv::RecordLength]);
}

}  // namespace

void writeVaries(const SolverArrays& a, const ColumnReading& r, const ColumnSolution& s) {
    for (std::size_t f = 0; f < r.problem.freeFeeds.size(); ++f)
        changeFeed(a, r.problem.freeFeeds[f] + 1, s.feedFactor[f]);
    for (std::size_t k = 0; k < r.problem.specifications.size(); ++k) {
        const Int i = static_cast<Int>(k) + 1;
        const Real value = s.variedValue[k];
        a.block.realsAt(CU_NTCM11[Ntcm11::VaryValue])[i] = value;
        a.block.realsAt(CU_NTCM11[Ntcm11::SpecResult])[i] =
            asSpecified(designSpecType(a.block.intsAt(CU_NTCM11[Ntcm11::SpecType])[i]),
                        a.block.realsAt(CU_NTCM11[Ntcm11::SpecValue])[i], r.problem.specifications[k].target.value,
                        s.specificationValue[k]);
        const VaryKind kind = varyType(a.block.intsAt(CU_NTCM11[Ntcm11::VaryCode])[i]).kind;
        const Int connection = a.block.intsAt(CU_NTCM11[Ntcm11::VaryPumparound])[i];
        if (kind == VaryKind::PumparoundTemperature)
            a.block.reals(ConnectionReturnTemperature)[connection] = value;
        if (kind == VaryKind::PumparoundChange) a.block.reals(ConnectionGivenChange)[connection] = value;
    }
}

void writeColumn(const SolverArrays& a, const ColumnReading& r, const ColumnSolution& s) {
    writeStages(a, r, s);
    writeDraws(a, r, s);
    writeConnections(a, s);
}

}  // namespace devhost
