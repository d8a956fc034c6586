// The streams that join two stages of the tower without leaving it: pumparounds, what side strippers take and give
// back, and the traffic between the column and its furnace.
//
// All of them stand in one table of connections, rebuilt at every call. A report finds each group by its place in
// it:
//
//   pumparounds                          main column, draw stage -> return stage
//   per stripper: draw                   main column -> top of the stripper
//                 vapour return          top of the stripper -> main column
//                 bottoms return, if any bottom of the stripper -> main column
//   furnace vapour and liquid            furnace stage -> above the feed stage, on the feed stage
//   furnace bypass                       liquid above the feed stage -> furnace stage
//   further stripper feeds               main column -> top of a stripper
//
// The fields are lists of the block (FromSection to ConnectionStripper in block/words/), the types a work array
// (ColumnBlock::connectionTypes), the count is CU_NTCM10[Ntcm10::Connections]. sequential/flows/ decides what
// is specified about each connection and how it arrives at the solver; sequential/results/returns.cpp finds what
// it brings back.
#pragma once

#include <initializer_list>
#include <vector>

#include "block/column_block.h"
#include "block/words/results.h"
#include "block/words/strippers.h"

namespace tower {

/// What a connection is: entries of ColumnBlock::connectionTypes().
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
    Placeholder = 9,  // the solver wants at least one connection
};
}

/// How a connection arrives at the solver: entries of the list ConnectionClass, columns of
/// ColumnBlock::arrivals().
namespace Arrival {
enum : Int {
    WholeLiquid = 1,  // all that leaves the bottom of a section
    WholeVapour = 2,  // all that leaves the top of a section
    Liquid = 3,       // part of a stage's liquid
    Vapour = 4,
};
}

/// What is known about a connection: entries of the list ConnectionSpec.
namespace ConnectionGiven {
enum : Int {
    Nothing = 0,
    Flow = 1,                // the flow (given, implied or varied), and the duty or no heater
    FlowAndTemperature = 2,  // the return temperature fixes the duty
    FlowAndChange = 3,
    DutyAndTemperature = 4,  // both together fix the flow
    DutyAndChange = 5,
};
}

/// A heat stream gives a connection's heater its duty only where the heater isn't determined without it. The
/// arguments tell what else is given.
constexpr bool needsDutyOfInlet(bool duty, bool flow, bool temperature, bool change) {
    return !duty && flow + temperature + change <= 1;
}
bool inletGivesPumparoundDuty(const BlockInput& tower, Int pumparound);

/// What a connection is known by, and where the stored solution keeps the same of its own.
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

/// Joins pumparounds, stripper draws and returns, stripper feeds and furnace streams into one table of
/// connections, and tells what kind of stream leaves through each outlet (outlet_kinds.h).
void CRDSETUP(ColumnBlock& tower);

/// Places in the table of connections.
using Connections = std::vector<Int>;
/// Kind after kind; a section other than 0 must be one of their ends.
Connections connectionsOf(const ColumnBlock& tower, std::initializer_list<Int> kinds, Int section = 0);
/// In the order in which results show them: what feeds the stripper, then what it returns.
Connections connectionsOfStripper(const ColumnBlock& tower, Int stripper);
Connections connectionsOfFurnace(const ColumnBlock& tower);

/// The connection of a kind that joins the main column with a stripper, whichever way it runs; 0 for none.
Int stripperConnection(const ColumnBlock& tower, Int kind, Int stripper);

}  // namespace tower
