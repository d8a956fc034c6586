/*
 * Lists the streams that connect stages and answers questions about their flow and enthalpy by
 * stage. The constructor builds the list once: after a solve it asks the host about each arrival
 * at each stage, and in a results-only pass it works from the stored flows. The queries then scan
 * that list and compute flows and heats on demand from the column, which is held by reference and
 * must outlive the object.
 */
#include "sequential/results/solved_connections.h"

#include <algorithm>

#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/cu.h"

namespace tower {
namespace {

constexpr Int kinds[] = {Arrival::WholeLiquid, Arrival::WholeVapour, Arrival::Liquid, Arrival::Vapour};

/// Returns the connections after a solve: the host returns the share of a draw that each connection takes.
std::vector<SolvedConnection> afterSolve(const SolvedColumn& column) {
    const ColumnBlock& tower = column.tower;
    const Int connections = connectionCount();
    const auto sources = tower.iwork(ConnectionSource);
    // Entry (1, kind) is where that kind's counts begin, so its address hands the host the list
    // from stage 1 on.
    const auto counts = [&](Int kind) { return &tower.arrivals()(1, kind); };
    std::vector<SolvedConnection> found;
    for (Int stage = 1; stage <= column.stages; ++stage)
        for (const Int kind : kinds)
            for (Int occurrence = 1; occurrence <= tower.arrivals()(stage, kind); ++occurrence) {
                SolvedConnection a{0, 0, stage, kind, 0};
                // Copies go to the host, so the loop counters can't be changed through the call's
                // arguments.
                Int askedStage = stage, askedOccurrence = occurrence;
                CU_GETPA(connections, column.stages, kind, askedStage, askedOccurrence,
                         counts(Arrival::WholeLiquid), counts(Arrival::WholeVapour), counts(Arrival::Liquid),
                         counts(Arrival::Vapour), tower.iwork(ArrivalPointer).data(),
                         sources.from(connections + 1).data(), sources.data(), tower.reals(ConnectionFlow).data(),
                         column.liquidDraw.data(), column.vapourDraw.data(), a.from, a.share, a.connection);
                // The number stays at its initial 0 if the host names no connection. Such an entry
                // is dropped because heat() uses the number as an index.
                if (a.connection > 0) found.push_back(a);
            }
    return found;
}

/// Returns the connections in a results-only pass. The solver's tables are lost then, so the shares follow from
/// the stored flows.
std::vector<SolvedConnection> fromStoredFlows(const SolvedColumn& column) {
    const ColumnBlock& tower = column.tower;
    std::vector<SolvedConnection> found;
    for (Int p = 1; p <= connectionCount(); ++p) {
        // The share starts at 1 and keeps that value for the two whole-flow kinds, which take what
        // the draws leave.
        SolvedConnection a{p, column.sections.global(tower.ints(FromSection)[p], tower.ints(FromStage)[p]),
                           column.sections.global(tower.ints(ToSection)[p], tower.ints(ToStage)[p]),
                           tower.ints(ConnectionClass)[p], 1};
        const Real drawn = a.kind == Arrival::Liquid   ? column.liquidDraw[a.from]
                           : a.kind == Arrival::Vapour ? column.vapourDraw[a.from]
                                                       : 0;
        // A stored flow of 30 from a draw of 120 gives 0.25, and flow() turns this back into 30.
        // The test avoids dividing by a draw of zero.
        if (drawn > zeroTolerance()) a.share = tower.reals(ConnectionFlow)[p] / drawn;
        found.push_back(a);
    }
    return found;
}

}  // namespace

SolvedConnections::SolvedConnections(const SolvedColumn& column)
    : column_(column), all_(column.resultsOnly ? fromStoredFlows(column) : afterSolve(column)) {}

// The share counts only for partial draws; the whole-flow kinds use the remaining flow of the
// source stage instead.
Real SolvedConnections::flow(const SolvedConnection& a) const {
    switch (a.kind) {
        case Arrival::WholeLiquid:
            return column_.liquidRest(a.from);
        case Arrival::WholeVapour:
            return column_.vapourRest(a.from);
        case Arrival::Liquid:
            return a.share * column_.liquidDraw[a.from];
        default:
            return a.share * column_.vapourDraw[a.from];
    }
}

// The stream carries the enthalpy of the stage it comes from, not of the one it enters. The
// heater's duty is added on top, whatever the flow.
Real SolvedConnections::heat(const SolvedConnection& a) const {
    const bool vapour = a.kind == Arrival::WholeVapour || a.kind == Arrival::Vapour;
    const Real enthalpy = vapour ? column_.vapourEnthalpy[a.from] : column_.liquidLeavingEnthalpy(a.from);
    return flow(a) * enthalpy + column_.tower.reals(ConnectionDutyResult)[a.connection];
}

Real SolvedConnections::heatTo(Int stage) const {
    Real sum = 0;
    for (const SolvedConnection& a : all_)
        if (a.to == stage) sum += heat(a);
    return sum;
}

// Kinds are matched exactly, so a connection that takes the whole remaining liquid doesn't count
// in a sum for Arrival::Liquid.
Real SolvedConnections::drawnFrom(Int stage, Int kind) const {
    Real sum = 0;
    for (const SolvedConnection& a : all_)
        if (a.from == stage && a.kind == kind) sum += flow(a);
    return sum;
}

bool SolvedConnections::takeRest(Int stage, Int kind) const {
    return std::ranges::any_of(all_, [&](const SolvedConnection& a) { return a.from == stage && a.kind == kind; });
}

}  // namespace tower
