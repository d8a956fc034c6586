// The connections: streams between two stages of the tower. They are pumparounds, the feeds and returns of side
// strippers, and the streams between the column and its furnace.
//
// All connections are in one table, which is rebuilt at every call. Its order matters: a pumparound and its
// connection have the same number, and further stripper feeds are last.
//
//   pumparounds                          main column, draw stage -> return stage
//   per stripper: draw                   main column -> top of the stripper
//                 vapour return          top of the stripper -> main column
//                 bottoms return         bottom of the stripper -> main column, if given
//   furnace vapour and liquid            furnace stage -> above the feed stage, on the feed stage
//   furnace bypass                       liquid above the feed stage -> furnace stage
//   further stripper feeds               main column -> top of a stripper
//
// The fields are lists of the block (FromSection to ConnectionStripper in block/words/), the kinds a work array
// (ColumnBlock::connectionKinds), the count is connectionCount(). sequential/flows/ determines the specifications
// of each connection and its class for the solver; sequential/results/returns.cpp calculates the returning
// streams.
#pragma once

#include <initializer_list>
#include <vector>

#include "block/column_block.h"
#include "block/words/results.h"
#include "block/words/strippers.h"

namespace tower {

/// The kind of a connection: entries of ColumnBlock::connectionKinds().
namespace ConnectionKind {
enum : Int {
    Pumparound = 1,
    StripperDraw = 2,
    StripperVapour = 3,
    StripperBottoms = 4,
    FurnaceVapour = 5,
    FurnaceLiquid = 6,
    FurnaceBypass = 7,
    StripperFeed = 8,
    Placeholder = 9,  // the solver needs at least one connection
};
}

/// The column solver's classes of connections: entries of the list ConnectionClass, columns of
/// ColumnBlock::arrivals().
namespace Arrival {
enum : Int {
    WholeLiquid = 1,  // all liquid that leaves the bottom of a section
    WholeVapour = 2,  // all vapour that leaves the top of a section
    Liquid = 3,       // any other liquid
    Vapour = 4,
};
}

/// The known quantities of a connection: entries of the list ConnectionSpec.
namespace ConnectionGiven {
enum : Int {
    Nothing = 0,
    Flow = 1,                // the flow (given, implied or varied), and the duty or no heater
    FlowAndTemperature = 2,  // the return temperature determines the duty
    FlowAndChange = 3,
    DutyAndTemperature = 4,  // both together determine the flow
    DutyAndChange = 5,
};
}

/// Whether a connection's heater takes its duty from a heat stream. It doesn't if the heater is determined without
/// it. The arguments show what else is given.
constexpr bool needsDutyOfInlet(bool duty, bool flow, bool temperature, bool change) {
    return !duty && flow + temperature + change <= 1;
}
bool inletGivesPumparoundDuty(const BlockInput& tower, Int pumparound);

/// A word that identifies a connection, and the corresponding word of the stored solution.
struct ConnectionEnd {
    IntList now, stored;
};
inline constexpr ConnectionEnd connectionEnds[] = {
    {FromSection, StoredFromSection},
    {FromStage, StoredFromStage},
    {ToSection, StoredToSection},
    {ToStage, StoredToStage},
    {ConnectionPhase, StoredConnectionPhase},
};

/// Collects pumparounds, stripper draws and returns, stripper feeds and furnace streams in the table of
/// connections, and determines the kind of every outlet (outlet_kinds.h).
void CRDSETUP(const ColumnBlock& tower);

/// Returns the number of connections, without a placeholder.
Int realConnections(const ColumnBlock& tower);

/// Positions in the table of connections.
using Connections = std::vector<Int>;
/// Returns connections in the order of `kinds`. If `section` isn't 0, one of their ends must be in it.
Connections connectionsOf(const ColumnBlock& tower, std::initializer_list<Int> kinds, Int section = 0);
/// Returns the connections in the order of the results: first the stripper's feeds, then its returns.
Connections connectionsOfStripper(const ColumnBlock& tower, Int stripper);
Connections connectionsOfFurnace(const ColumnBlock& tower);

/// Returns the connection of this kind between the main column and a stripper, in either direction; 0 if there is
/// none.
Int stripperConnection(const ColumnBlock& tower, Int kind, Int stripper);

}  // namespace tower
