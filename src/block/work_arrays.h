// The names of the work arrays in the location table LOC.
//
// LOC(k) is the 1-based start of work array k in IWORK (IntWork) or RWORK (RealWork). The set-up steps fill the
// arrays, the column solver reads them and stores its results there, and the results steps read those. This list
// has the arrays that the library and the solver exchange directly, and a few others. model_arrays.h has the
// arrays of the equation-oriented model; the starts of most others are in host blocks (host/cu.h). S is the total
// number of stages, N the number of connections, C the number of column components.
//
// Assumed: the numbers of these arrays, which follow from the order of the column solver's arguments:
// ConnectionSource, ArrivalPointer, StageFlags, StageFeedFlow to FeedComponents, LiquidEnthalpy to FeedFractions.
//
// Assumed: the host's arrays are at least as long as the comments here, in model_arrays.h and in host/cu.h say.
// The library writes to them without a check, even in a Debug build.
#pragma once

#include "host/types.h"

namespace tower {

/// Arrays inside IWORK.
enum IntWork : Int {
    FeedMark = 1,  // S words: -1 no feed, 0 feed; then the count table (4 S): connections that arrive on each
                   // stage, class by class
    ConnectionSource = 2,  // N words: global source stage; then the connection lists (4 N), class by class
    ArrivalPointer = 4,    // 4 S words: start of a stage's connections in the list of their class
    StageFlags = 43,       // 3 S words: liquid draw, vapour draw (logical), then the StageKind
    InletVector = 44,      // pool word of each inlet's stream vector
    OutletVector = 48,
    DutyFlag = 74,           // S words, see Ntcm11::StageDutyFlag
    CurveIntegers = 99,      // for the host's heating curves, with CurveReals
    CurveSubstreams1 = 102,  // the two substream vectors of their stream
    CurveSubstreams2 = 103,
    FreeWaterMark = 162,       // S words: 1 if a stage may have free water
    OutletKind = 172,          // two words per outlet: kind and number (block/outlet_kinds.h)
    ConnectionKinds = 173,     // one word per connection
    OutletKindReported = 174,  // the same two arrays for a report pass
    ConnectionKindsReported = 175,
};

/// Arrays inside RWORK.
enum RealWork : Int {
    LiquidGoingOn = 5,  // S words: the fraction of a stage's liquid that isn't drawn
    VapourGoingOn = 6,
    LiquidDraw = 7,      // S words: liquid drawn from the stage by products and connections, without free water
                         // and without the liquid that leaves the bottom of a section
    VapourDraw = 8,      // the same for vapour, without the vapour that leaves the top of a section
    FeedEnthalpy = 9,    // S words: enthalpy flow entering with the feeds; the solver updates it if it varies the
                         // flow of a feed
    StageFeedFlow = 10,  // S words
    FedStageComponents = 11,  // C words per fed stage, in stage order: component flows
    FeedComponents = 12,      // C words per stage: component flows entering with the feeds
    StageHeat = 13,  // S words: heat added to the stage, W. The solver stores its results here, including the duty
                     // of a furnace whose temperature is given. Heaters of connections and the subcooling of the
                     // top liquid aren't included
    LiquidEnthalpy = 14,  // S words: molar enthalpies
    VapourEnthalpy = 15,
    SolverLiquidFractions = 16,  // S x host components each, cleared for the solver. Assumed: their contents
    SolverVapourFractions = 17,
    StagePreset1 = 18,  // S words each, preset to missing
    StagePreset2 = 19,
    TemperatureCopy = 20,  // S words: the start temperatures of a run
    StoredDuty = 21,       // S words: stage duties of the stored solution
    FeedFractions = 22,    // C words per feed
    FeedFlow = 45,         // per feed, molar
    HeatInletDuty = 47,
    ScratchReals = 49,  // 2 S words for the library; host routines also use this array
    CurveReals = 100,
    SectionVapourFraction = 152,  // per section: the distillate's molar vapour fraction (RDV), or missing
    FeedTemperature = 241,        // per feed
    FeedPressure = 242,
};

/// How the heat of a stage is determined: entries of the third part of StageFlags (ColumnBlock::stageKinds).
namespace StageKind {
enum : Int {
    HeatGiven = 0,                // StageHeat applies
    KeepsLiquid = 1,              // varied to meet a liquid flow in Ntcm17::StageLiquid, on this or another stage
    KeepsTemperature = 2,         // varied to meet Ntcm22::StageTemperature; StageHeat is an estimate at most
    KeepsTemperatureOnwards = 3,  // the same, starting from a stored solution or an estimated liquid flow
};
}

}  // namespace tower
