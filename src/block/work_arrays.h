// The names of the work arrays behind the location table LOC.
//
// LOC(k) is the 1-based start of work array k inside IWORK (IntWork) or RWORK (RealWork). The set-up steps fill
// the arrays, the column solver reads them and leaves its results there, the results steps read those. Arrays that
// a host block locates are reached through that block (host/cu.h); here stand those that the library and the
// solver exchange directly. S is the total of the stages, N the number of connections, C the number of column
// components.
//
// Assumed: the places of these arrays, which follow from the order of the column solver's arguments:
// ConnectionSource, ArrivalPointer, StageFlags, StageFeedFlow to FeedComponents, LiquidEnthalpy to FeedFractions.
#pragma once

#include "host/types.h"

namespace tower {

/// Arrays inside IWORK.
enum IntWork : Int {
    FeedMark = 1,  // S words: -1 no feed, 0 feed; behind them the count table (4 S): connections that arrive on
                   // each stage, class by class
    ConnectionSource = 2,  // N words: global source stage; behind them the connection lists (4 N), class by class
    ArrivalPointer = 4,    // 4 S words: where a stage's connections start in the list of their class
    StageFlags = 43,       // 3 S words: liquid draw, vapour draw (logical), then the StageKind
    InletVector = 44,      // pool word of each inlet's stream vector
    OutletVector = 48,
    DutyFlag = 74,           // S words, see Ntcm11::StageDutyFlag
    CurveIntegers = 99,      // for the host's heating curves, with CurveReals
    CurveSubstreams1 = 102,  // the two substream vectors of their stream
    CurveSubstreams2 = 103,
    FreeWaterMark = 162,       // S words: 1 where a stage may hold free water
    OutletKind = 172,          // two words per outlet: kind and number (block/outlet_kinds.h)
    ConnectionType = 173,      // one word per connection
    OutletKindReported = 174,  // the same two in a report pass
    ConnectionTypeReported = 175,
};

/// Arrays inside RWORK.
enum RealWork : Int {
    LiquidGoingOn = 5,  // S words: the share of a stage's liquid that goes on inside the column
    VapourGoingOn = 6,
    LiquidDraw = 7,      // S words: liquid drawn from the stage, by products and connections; not what remains at
                         // the bottom of a section, and no free water
    VapourDraw = 8,      // the same; not what remains at the top of a section
    FeedEnthalpy = 9,    // S words: enthalpy flow entering with the feeds; the solver keeps it in step with a feed
                         // whose flow it varies
    StageFeedFlow = 10,  // S words
    FeedComposition = 11,  // C words per fed stage, in stage order
    FeedComponents = 12,   // C words per stage: component flows entering with the feeds
    StageHeat = 13,  // S words: heat added to the stage, W. The solver leaves what it found: also the duty of a
                     // furnace whose temperature is given. Heaters of connections don't count here, nor does
                     // the subcooling of the top liquid
    LiquidEnthalpy = 14,  // S words: molar enthalpies
    VapourEnthalpy = 15,
    SolverLiquidFractions = 16,  // S x host components each, cleared for the solver. Assumed: what they hold
    SolverVapourFractions = 17,
    StagePreset1 = 18,  // S words each, preset to missing
    StagePreset2 = 19,
    TemperatureCopy = 20,  // S words: the temperatures a run starts from
    StoredDuty = 21,       // S words: stage duties of the stored solution
    FeedFractions = 22,    // C words per feed
    FeedFlow = 45,         // per feed, molar
    HeatInletDuty = 47,
    ScratchReals = 49,
    CurveReals = 100,
    SectionVapourFraction = 152,  // per section: RDV of the main column first
    FeedTemperature = 241,        // per feed
    FeedPressure = 242,
};

/// What the heat of a stage is for: entries of the third part of StageFlags (ColumnBlock::stageKinds).
namespace StageKind {
enum : Int {
    HeatGiven = 0,         // StageHeat holds
    KeepsLiquid = 1,       // free, so that a liquid flow given in Ntcm17::StageLiquid holds, here or elsewhere
    KeepsTemperature = 2,  // free, so that Ntcm22::StageTemperature holds; StageHeat is an estimate at most
    KeepsTemperatureOnwards = 3,  // the same, starting from a stored solution
};
}

}  // namespace tower
