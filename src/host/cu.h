// The host's column library: the data blocks that the column solver and the library share, and the solver's
// routines.
//
// Many words contain the 1-based start of an array in one of the block's vectors. The comment of such a word shows
// the vector: [R] RWORK, [I] IWORK, [real] REAL, [int] INT. Read the arrays through the view of the block, for
// example `tower.rwork(CU_NTCM17[Ntcm17::LiquidSideFlow])[stage]`.
//
// Basis codes are always 1 mass, 2 mole, 3 standard liquid volume. A negative basis code means that the quantity
// is varied.
#pragma once

#include "host/types.h"

namespace tower {

enum class Ntcm10 {  // counts
    MaterialFeeds = 1,
    HeatInlets = 2,
    MaterialProducts = 3,
    IntLength = 4,
    RealLength = 5,
    BlockCount = 6,
    Sections = 7,
    Connections = 8,
    FedStages = 9,
    Varies = 10,
    DesignSpecs = 11,
};

/// Assumed: the array at SourceStage contains the stage that each connection leaves, because CU_HPMCAL and
/// CU_CTGCAL receive it directly before ToSection and ToStage, where each connection returns. The host may also
/// expect the connections' lists and pointers in the arrays at words 49 and 50. The library leaves these
/// unwritten, and fills only ConnectionSource and ArrivalPointer (block/work_arrays.h).
enum class Ntcm11 {  // feeds, design specifications, manipulated variables, results of connections
    FeedFlow = 1,    // [R] molar flow per feed
    Word2 = 2,
    VaryCode = 3,                      // [int]
    SpecValue = 4,                     // [real]
    SpecScale = 5,                     // [real]
    SpecWeightGiven = 6,               // [real]
    SpecPhase = 7,                     // [int]
    SpecBasis = 8,                     // [int]
    SpecStage = 9,                     // [I]
    SpecComponents = 10,               // [I] table by specifications: count, then positions
    SpecStreams = 11,                  // [I] table: count, -, -, then stage, phase, qualifier of each stream
    SpecBase = 12,                     // [I] table: count or stage, kind, component count, then triples
    VaryValue = 14,                    // [real]
    VaryLowerBound = 15,               // [real]
    VaryUpperBound = 16,               // [real]
    RestoredVary = 17,                 // [R]
    SpecWeight = 18,                   // [R]
    VaryStep = 22,                     // [R]
    VarySection = 32,                  // [I]
    VaryItem = 33,                     // [I]
    HeatInletDuty = 42,                // [R]
    SpecType = 43,                     // [int]
    ColumnSpecCode = 44,               // [int]
    StageDutyFlag = 47,                // [I] -1: the stage's duty is varied, -2: the heater of a pumparound that
                                       // returns there
    SourceStage = 48,                  // [I] per connection: its global draw stage
    ConnectionFlow = 51,               // [real]
    VaryPumparound = 52,               // [int]
    ConnectionClass = 53,              // [int]
    ConnectionPhase = 54,              // [int]
    ConnectionSpec = 55,               // [int]
    ConnectionDuty = 56,               // [real]
    ConnectionReturnTemperature = 57,  // [real]
    ConnectionGivenChange = 58,        // [real]
    PropertyRecords = 60,              // [I] 16 words per specification
    BoundaryStreams = 61,              // [R] feed parts that bypass the stages: vapour per section, then liquid
    SpecResult = 62,                   // [real]
    SpecBasePhase = 63,                // [int]
    ToSection = 64,                    // [int]
    ToStage = 65,                      // [int]
    ConnectionDrawPressure = 66,       // [real]
    ConnectionReturnVapour = 67,       // [real]
    ConnectionLiquid = 68,             // [real] composition rows
    ConnectionVapour = 69,             // [real]
    ConnectionGivenDuty = 70,          // [real]
    SubcooledTemperature = 71,         // [real]
    SubcoolingDuty = 72,               // [real]
    SpecFactor = 73,                   // [real]
};

/// The decant on the top stage: molar flows of free water. No other word includes them: for stage 1, StageLiquid
/// and LiquidDraw are only the hydrocarbon liquid with its dissolved water, and HydrocarbonShare is 0 or 1. So
///     flow into the top stage = vapour + StageLiquid + WaterToReflux + WaterToProduct,
/// for each component, with TopLiquidFraction as the composition of the liquid if it is subcooled.
enum class Ntcm12 {
    WaterToReflux = 5,   // flows to stage 2
    WaterToProduct = 6,  // leaves the block
    WaterRefluxRatio = 7,
    WaterDissolved = 18,  // the part of these two that separates only on subcooling: at the temperature of the
                          // stage, it is still dissolved in the hydrocarbon liquid. 0 without subcooling
    WaterExtra = 19,      // additional water in a pseudo stream that shows the reflux, usually 0
};

enum class Ntcm13 { DecantOnTop = 1, FreeWaterPresent = 2, StageFreeWater = 3, WaterDrawnBelowTop = 4 };
enum class Ntcm14 { WaterPosition = 1, WaterComponent = 2 };

enum class Ntcm17 {            // specified flows and their basis codes
    Bottoms = 1,               // [R] per section
    Reflux = 2,                // [R] per section, L1
    LiquidSideFlow = 3,        // [R] liquid side product per stage; negative: an estimate
    VapourSideFlow = 4,        // [R] the same for vapour
    StageLiquid = 5,           // [R] liquid leaving the stage
    StageVapour = 6,           // [R]
    ConnectionFlow = 7,        // [R]
    BottomsBasis = 8,          // [I] 8 to 14: the basis codes of these flows, in the same order
    RefluxBasis = 9,           // [I]
    LiquidSideBasis = 10,      // [I]
    VapourSideBasis = 11,      // [I]
    StageLiquidBasis = 12,     // [I]
    StageVapourBasis = 13,     // [I]
    ConnectionBasis = 14,      // [I]
    VapourFractionBasis = 15,  // not an array: the basis code of RDV (negative: T1 is varied)
    RefluxRatioBasis = 16,     // not an array: the basis code of R
    Distillate = 17,           // [R] per section
    DistillateBasis = 18,      // [I] per section
};

enum class Ntcm18 {  // connections whose flow is varied
    VariedConnections = 1,
    LiquidCount = 2,  // [I] per stage: varied liquid streams that leave it
    LiquidStart = 3,  // [I]
    LiquidList = 4,   // [I]
    VapourCount = 5,  // [I]
    VapourStart = 6,  // [I]
    VapourList = 7,   // [I]
    VariedList = 8,   // [I] connection numbers
};

enum class Ntcm19 {
    SubcoolingUnknowns = 1,
    SubcooledTemperature = 2,  // [R]
    DegreesSubcooled = 3,      // [R]
    SubcoolingDuty = 4,        // [R]
    SubcoolingFlag = 5,        // [I]
};

enum class Ntcm20 {
    HeaterEntries = 1,
    HeaterValue = 2,  // [R]
    HeaterWord4 = 4,
    HeaterWord5 = 5,
    HeaterWord6 = 6,
    HeaterWord7 = 7,
    HeaterWord8 = 8,  // 4 to 8: [I]
};
enum class Ntcm21 { ScaledLiquid = 1 /* [R] */, ScaledVapour = 2 /* [R] */ };

enum class Ntcm22 {        // the furnace stage, and sections where a pumparound replaces the condenser
    StageTemperature = 3,  // [R] given temperature of a stage, otherwise missing
    TemperatureGiven = 4,  // 1: the furnace temperature is specified and not varied, else 0
    Word5 = 5,
    FurnaceBelowTop = 6,
    FurnaceOnTop = 7,
    TopReturn = 8,  // [I] per section
};

enum class Ntcm23 {  // efficiencies
    Vaporization = 1,
    Efficiency = 2,  // [R] by component and stage; the component index changes fastest
    StageFlag = 3,   // [I] 1 if an efficiency of the stage isn't 1; in the main column, any thermal one counts
    Murphree = 4,
    NewtonSolve = 5,  // the calculation includes an in-block Newton solve
    ThermalInEquationMode = 6,
    StageFlagKept = 7,  // [I]
};

enum class Ntcm24 { Word2 = 2, Word3 = 3 };
enum class Ntcm25 {
    FixedTopVapour = 1,
    DistillateGiven = 2,
    RefluxRatioGiven = 3,
    RefluxGiven = 4,
    TopLiquidGiven = 5,
    TopFixed = 6
};
enum class Ntcm26 {
    Word1 = 1,
    Word2 = 2,
    Word3 = 3,
    Word4 = 4,
    FlowPlace = 5,  // [I] stage of a flow index, negative for a side product
};
enum class Ntcm27 {
    Word1 = 1,
    Word2 = 2,
    Word3 = 3,
    Word4 = 4,
    DutyVaryKind = 5,  // [I] per connection
    HeaterVary = 6,    // [I] per connection
    VanishingFlow = 7,
    HeaterFlows = 8
};

enum class Ntcm28 {      // results of the feed flashes, per feed
    LiquidStage = 1,     // [I] stage of the feed's liquid, 0: none
    VapourStage = 2,     // [I]
    VapourFraction = 3,  // [R]
    Word4 = 4,
    LiquidEnthalpy = 5,     // [R]
    VapourEnthalpy = 6,     // [R]
    LiquidComposition = 7,  // [R] column components per feed
    VapourComposition = 8,  // [R]
    TargetingMatrix = 9,    // [R] result of the hydraulics: composition of the vapour to each stage
    Word10 = 10,
    Word11 = 11,
    Word12 = 12,
    Temperature = 13,  // [R]
    Pressure = 14,     // [R]
    Word15 = 15,
    Word16 = 16,
    Word17 = 17,
    FlashFeeds = 18,  // 1: hydraulics or targeting need flashes of all feeds
};

enum class NtcmIl { Word1 = 1, Word2 = 2 };

enum class Ntcol1 {  // sizes of the solver's arrays
    Unknowns1 = 1,
    Unknowns2 = 2,
    Size3 = 3,
    Size4 = 4,
    Size6 = 6,
    Size7 = 7,
    Size8 = 8,
    Iterations = 10,
    Scratch = 11,       // [R] scratch area of every step
    OutletVector = 12,  // [I] pool word of each outlet's stream vector
};

enum class Ntcol2 {  // integer options of the solver, from INT(4) on
    IterationLimit = 1,
    InsideLoopOption = 3,
    FreeWaterOption = 4,
    FlashIterations = 5,
    Word6 = 6,
    StartProfile = 7,  // 2: every stage has a liquid and a vapour estimate
    FlashRecordOption = 8,
    Word15 = 15,
    Word16 = 16,
    SpecMethod = 17,
    SpecOption = 19,
    FirstUnset = 22,
    Word30 = 30,
    HomotopySteps = 31,
};
enum class Ntcol3 { ColumnTolerance = 1, FlashTolerance = 8, Word15 = 15 };
enum class Ntcol5 { FreshStart = 1 };
enum class Ntcol7 {
    DutyScale = 3,
    DistillateVapour = 7,  // RDV
    RefluxRatio = 8,
    TopTemperature = 9,  // T1
    TotalFeed = 10
};

enum class Ncszr {  // sizing and rating
    PackingSizings = 1,
    PackingRatings = 2,
    TraySizings = 3,
    TrayRatings = 4,
    Word5 = 5,  // [I] 5 to 7
    Word6 = 6,
    Word7 = 7,
    Hydraulics = 8,       // [real] 8 to 20: the thirteen hydraulic results by stage
    Error = 21,           // negative after an error
    InletStage = 51,      // [int]
    FeedConvention = 52,  // [int]
    InletSection = 53,    // [int]
};

/// Free water on stages below the top. StageLiquid and LiquidFraction include all liquid of such a stage;
/// HydrocarbonShare is the fraction of hydrocarbon liquid in it (0 or 1: there is no free water). A water draw
/// takes all free water of its stage; on other stages the water flows on with the liquid.
enum class Ncquen {
    DrawItem = 1,                 // [int] per stage
    HydrocarbonShare = 2,         // [real] per stage
    ItemStored = 3,               // [real]
    ItemFlow = 4,                 // [real] only the host uses it
    ItemComposition = 5,          // [real] column components per item
    ItemHydrocarbonEnthalpy = 6,  // [R] per item
    ItemWaterEnthalpy = 7,        // [R]
    Items = 12,
    Mode = 14,
    HydrocarbonFraction = 18,  // [real] composition of the hydrocarbon liquid
    StageMark = 19,            // [I]
};

enum class Crdstr {
    PackingSizings = 1,
    PackingRatings = 2,
    TraySizings = 3,
    TrayRatings = 4,
    Word5 = 5,
    Word6 = 6
};
enum class Ncfmnv {
    ChangedFeeds = 1,  // feeds whose flow follows from a ratio or is varied
    FeedsWithRatio = 2,
    RecordLength = 3,
    FeedMark = 4,     // [I]
    BasisFactor = 5,  // [R]
    Ratio = 6,        // [R]
    Word7 = 7,        // [I]
};
/// Errors of the last solution. Above 1 the solution hasn't converged and can't start the next run.
enum class Ncrerr { NewtonError = 1, Word2 = 2 };
constexpr Real notConvergedError = 2;
enum class Crude2 { FeedStage = 1, Feed = 2, BypassConnection = 3 };
enum class Crudex { Type = 1, PrimarySpec = 2, OverflashBasis = 3 };
enum class Crudey { Temperature = 1, Pressure = 2, Duty = 3, Overflash = 4 };
/// The result codes of the column solver CU_UDL09M.
namespace SolverCode {
enum : Int {
    Solved = 0,
    CannotStart = -1,
    IterationsUsedUp = -3,
    Dry = -4,
    Singular = -5,
    Diverging = -6,
    NoStartFlows = -7,
    NegativeBottoms = -8,
    NoVapourFraction = -9,
    VaryAtBound = -10,
    Infeasible = -11,
    ComponentBalance = -12,
    SpecificationLoop = -13,
    PropertyFailed = -14,
    OutOfTime = -98,
    NoTimeLeft = -99,
    Interrupted = -9998,
};
}

enum class OneWord { Word = 1 };  // for blocks with at most one named word

}  // namespace tower

extern "C" {
#define CU_BLOCK(NAME, WORDS, TYPE, LENGTH) extern HOST_SYMBOL tower::DataBlock<tower::WORDS, TYPE, LENGTH> NAME
CU_BLOCK(CU_NTCM10, Ntcm10, Int, 11);
CU_BLOCK(CU_NTCM11, Ntcm11, Int, 73);
CU_BLOCK(CU_NTCM12, Ntcm12, Real, 19);
CU_BLOCK(CU_NTCM13, Ntcm13, Int, 4);
CU_BLOCK(CU_NTCM14, Ntcm14, Int, 2);
CU_BLOCK(CU_NTCM17, Ntcm17, Int, 20);
CU_BLOCK(CU_NTCM18, Ntcm18, Int, 8);
CU_BLOCK(CU_NTCM19, Ntcm19, Int, 5);
CU_BLOCK(CU_NTCM20, Ntcm20, Int, 8);
CU_BLOCK(CU_NTCM21, Ntcm21, Int, 2);
CU_BLOCK(CU_NTCM22, Ntcm22, Int, 8);
CU_BLOCK(CU_NTCM23, Ntcm23, Int, 7);
CU_BLOCK(CU_NTCM24, Ntcm24, Int, 3);
CU_BLOCK(CU_NTCM25, Ntcm25, Int, 6);
CU_BLOCK(CU_NTCM26, Ntcm26, Int, 5);
CU_BLOCK(CU_NTCM27, Ntcm27, Int, 8);
CU_BLOCK(CU_NTCM28, Ntcm28, Int, 18);
CU_BLOCK(CU_NTCMIL, NtcmIl, Int, 2);
CU_BLOCK(CU_NTCMPP, OneWord, Int, 1);  // the library only uses its address
CU_BLOCK(CU_NTCOL1, Ntcol1, Int, 12);
CU_BLOCK(CU_NTCOL2, Ntcol2, Int, 31);
CU_BLOCK(CU_NTCOL3, Ntcol3, Real, 31);
CU_BLOCK(CU_NTCOL5, Ntcol5, Int, 1);
CU_BLOCK(CU_NTCOL7, Ntcol7, Real, 10);
CU_BLOCK(CU_NCSZR, Ncszr, Int, 53);
CU_BLOCK(CU_NCQUEN, Ncquen, Int, 19);
CU_BLOCK(CU_CRDSTR, Crdstr, Int, 6);
CU_BLOCK(CU_NCFMNV, Ncfmnv, Int, 7);
CU_BLOCK(CU_NCRERR, Ncrerr, Real, 2);
CU_BLOCK(CU_NCCRDR, OneWord, Int, 1);
CU_BLOCK(CU_LHYDRA, OneWord, Int, 1);
CU_BLOCK(CU_CRUDE2, Crude2, Int, 3);
CU_BLOCK(CU_CRUDEX, Crudex, Int, 3);
CU_BLOCK(CU_CRUDEY, Crudey, Real, 4);
#undef CU_BLOCK

/// Reorders stored results in place: mode 1 from the column's component list to the host's component numbers, mode
/// 0 back. Composition arrays contain stage i of component c at i + (c - 1) * stages.
HOST_SYMBOL void CU_NCPACK(const Int& stages, const Int& columnComponents, const Int& components, const Int* list,
                           Real* work, Real* X, Real* Y, const Int& mode);
/// The same as CU_NCPACK for one composition array.
HOST_SYMBOL void CU_NCPACQ(const Int& stages, const Int& columnComponents, const Int& components, const Int* list,
                           Real* work, Real* X, const Int& mode);
/// The same as CU_NCPACK for the composition of the top liquid.
HOST_SYMBOL void CU_NCPAC2(const Int& columnComponents, const Int& components, const Int* list, Real* top,
                           Real* work, const Int& mode);
/// The same as CU_NCPACK for the rows of the free-water draws.
/// Assumed: the arguments are the same as for CU_NCPACQ, with the rows instead of the stages.
HOST_SYMBOL void CU_NCPAC3(const Int& rows, const Int& columnComponents, const Int& components, const Int* list,
                           Real* work, Real* compositions, const Int& mode);
/// The same as CU_NCPACK, with separate arrays XT and YT by stage for the host's component numbers.
HOST_SYMBOL void CU_NCRPAC(const Int& stages, const Int& columnComponents, const Int& components, const Int* list,
                           Real* XT, Real* YT, Real* X, Real* Y, const Int& mode);
/// Assumed: no arguments.
HOST_SYMBOL void CU_KRVSLD();
HOST_SYMBOL void CU_SPPSET(const Int* outletList, Int* ntcmpp);

/// Fills the missing values of a stage profile, which have the marker for missing reals.
/// Assumed: the work area is one real for each stage.
HOST_SYMBOL void CU_NCPROF(const Int& sections, const Int& stages, const Int* sectionStages, Real* profile,
                           Real* work);

// Diagnostic prints of stage vectors and arrays; `number` selects the heading.
HOST_SYMBOL void CU_LPRINT(const char* routine, const Int* vector, const Int& stages, const Int& number,
                           std::size_t length);
HOST_SYMBOL void CU_IPRINT(const char* routine, const Int* vector, const Int& stages, const Int& number,
                           std::size_t length);
HOST_SYMBOL void CU_VPRINT(const char* routine, const Real* vector, const Int& stages, const Int& number,
                           std::size_t length);
HOST_SYMBOL void CU_ASFPRT(const char* routine, const Real* array, const Int& stages, const Int& components,
                           const Int& number, std::size_t length);

/// Finds the k-th connection of a class (1 whole liquid, 2 whole vapour, 3 part of the liquid, 4 part of the
/// vapour) that returns to a stage: its draw stage and its fraction of the draw stream (its flow divided by the
/// total draw there; 1 for a whole stream). The host changes `stage` and `occurrence`, so pass copies. The counts
/// are per stage, one array for each class.
/// Assumed: the six arrays between counts and outputs. The four pointer vectors are consecutive, and so are the
/// four lists, as UDL14C writes them.
HOST_SYMBOL void CU_GETPA(const Int& connections, const Int& stages, const Int& connectionClass, Int& stage,
                          Int& occurrence, const Int* wholeLiquidCounts, const Int* wholeVapourCounts,
                          const Int* liquidCounts, const Int* vapourCounts, const Int* pointerTable,
                          const Int* lists, const Int* sourceStages, const Real* connectionFlow,
                          const Real* liquidDraw, const Real* vapourDraw, Int& drawStage, Real& fraction,
                          Int& connection);

/// Adapts the global stage and the phase of a product reference to the free-water draws.
/// Assumed: its results. devhost only records the call.
HOST_SYMBOL void CU_PHSADJ(const Int& stageFreeWater, const Int& stages, Int& stage, const Int* drawItems,
                           Int& phase);
/// Checks the efficiencies against packing. `ignored` is true if the pressure update makes the host ignore them.
HOST_SYMBOL void CU_EFFPCK(const Int& three, const Int& zero, const Int& stages, const Int& components,
                           const Int* INT, const Int* sectionStages, Real* efficiency, const Real& missing,
                           Int& ignored, const Int* ntcol6, const Int& word2229);
/// Applies given pressure drops to ranges of stages, first in the main column, then in the strippers. The host may
/// change the pressures. `result` contains PRESPROF's result before the call, and an error code or 0 after it.
HOST_SYMBOL void CU_NCPDRP(const Int* firstStages, const Int* lastStages, const Real* drops, const Int& ranges,
                           const Int* stripperFirst, const Int* stripperLast, const Real* stripperDrops,
                           const Int& stripperRanges, const Int& dropKind, const Int& strippers,
                           const Int& sections, const Int& stages, const Int* sectionStages, Real* pressure,
                           const Int* stripperDropKinds, const Int* stripperReturns, const Int* givenStages,
                           const Real* givenPressures, const Int& givenCount, Int* returnStageRecord, Int& result);
/// Analyses the stage flow specifications and sets the numbers of the solver's unknowns (CU_NTCOL1).
/// Assumed: every call sets Unknowns1 anew; the library then adds to it. devhost only records the call.
HOST_SYMBOL void CU_ILANAX(const Int& sections, const Int& connections, const Int& stages,
                           const Int* sectionStages, const Real* stageLiquid, const Real* stageVapour,
                           const Int* sourceStages, const Int* connectionPhase, const Int* connectionClass,
                           const Real* liquidSideFlow, const Real* vapourSideFlow, Int* ntcm26Word1,
                           Int* ntcm26Word2, Int* ntcm27Word4, const Real& distillateVapour, Int* ntcol1);
/// Checks the condenser against the design specifications; may add unknowns to CU_NTCOL1.
/// Assumed: its results. devhost only records the call.
HOST_SYMBOL void CU_CHKT1(const Int& two, const Int& two2, const Int& decantOnTop, const Int& stageFreeWater,
                          const Int& designSpecs, const Int* specTypes, const Int* specStrippers,
                          const Int* specStages, const Real& topTemperature, const Real* subcooledTemperature,
                          const Real& distillateVapour, Int& ntcmilWord1, Int& ntcmilWord2, Int* ntcol1);
/// Sets a new molar flow of a feed, and adjusts the feed arrays of the stages and the total feed.
HOST_SYMBOL void CU_FFINNC(const Int& components, const Int& stages, const Int* feedMark, const Int& feed,
                           const Real& molarFlow, Real& totalFeed, Real* stageFeedFlow, Real* stageFeedEnthalpy,
                           Real* fedStageComponents, const Int* liquidStage, const Int* vapourStage,
                           const Real* vapourFraction, const Real* liquidEnthalpy, const Real* vapourEnthalpy,
                           const Real* liquidComposition, const Real* vapourComposition, Real* feedFlow,
                           const Int* feedSection, Real* boundaryStreams, const Int& boundaryLength);

/// Describes a costing segment of the column in words 2 to 22 of its record. Flows, temperatures, pressures and
/// compositions are for its controlling stage (largest vapour load), its first and its last stage. On a stage
/// without free water, the hydrocarbon composition is that of its liquid.
HOST_SYMBOL void CU_UDLSIZ(
    const Int& segment, const Int& feeds, const Real& temperature, const Real& pressure,
    const Real* liquidFraction, const Real* vapourFraction, const Int& components, const Int* componentList,
    const Int* stageOptions, const Int& propertyLevel, Real* record /* 11: its words 2 to 22 */,
    const Real& liquid, const Real& vapour, const Int& valueA, const Int& valueB, const Int& firstStage,
    const Int& lastStage, const Real& firstTemperature, const Real& firstPressure, const Real* firstLiquidFraction,
    const Real* firstVapourFraction, const Real& lastTemperature, const Real& lastPressure,
    const Real* lastLiquidFraction, const Real* lastVapourFraction, const Int& level, const Int* blockId,
    Real* scratch, const Real* hydrocarbon, const Real* water, const Real* firstHydrocarbon,
    const Real* firstWater, const Real* lastHydrocarbon, const Real* lastWater, const Int& phaseCode,
    const Real& hydrocarbonLiquid, const Real& freeWater, const Int& anyFreeWater, const Int* ntcm14,
    const Real& decantToReflux, const Real& decantToProduct, const Int& controllingStage /* within its section */,
    const Real& highestTemperature, const Real& highestPressure, const Int& stages, const Real& firstLiquid,
    const Real& firstVapour, const Real& lastLiquid, const Real& lastVapour, const Int& unsetInteger,
    const Real& unset1 /* 51 to 59 */, const Real& unset2, const Real& unset3, const Real& unset4,
    const Real& unset5, const Real& unset6, const Real& unset7, const Real& unset8, const Real& unset9,
    const Int* controllingOptions, const Int& zero1, const Int& zero2);

/// Solves the column. The result code is in KU_NTCOL6[Ntcol6::Error]; block/work_arrays.h names the work arrays.
/// Assumed: the order of the 81 arguments. devhost shares this declaration, so it can't reveal a wrong order.
HOST_SYMBOL void CU_UDL09M(
    const Int& sections, const Int& stages, const Int& components, const Int& fedStages, const Int& connections,
    const Int* componentList, const Int* propertyOptions, Real* RWORK, Int* IWORK, Real* REAL, Int* INT,
    Int* feedMark /* 12: IWORK at LOC(1) */, Int* connectionSource /* LOC(2) */, const Int* sectionStages,
    Int* pointerTable /* LOC(4) */, Real* liquidGoingOn /* 16 to 23: RWORK at LOC(5) to LOC(12) */,
    Real* vapourGoingOn, Real* liquidDraw, Real* vapourDraw, Real* feedEnthalpy, Real* feedFlow,
    Real* fedStageComponents, Real* feedComponents, Real* pressure,
    Real* stageDuty /* 25 to 31: LOC(13) to LOC(19) */, Real* liquidEnthalpy, Real* vapourEnthalpy,
    Real* liquidFractions, Real* vapourFractions, Real* loc18, Real* loc19, Real* liquid, Real* vapour,
    Real* temperature, Real* loc20, Real* loc21, Real* liquidFraction, Real* vapourFraction,
    Real* loc22 /* 39 to 55: LOC(22) to LOC(38) */, Real* loc23, Real* loc24, Real* loc25, Real* loc26,
    Real* loc27, Real* loc28, Real* loc29, Real* loc30, Real* loc31, Real* loc32, Real* loc33, Real* loc34,
    Real* loc35, Real* loc36, Real* loc37, Real* loc38, Real* loc39, Real* loc40, Real* loc41,
    Int* stageFlags /* LOC(43) */, Real* loc42, Real* topDuty, Real* bottomDuty, Real* topLiquidFraction,
    Int& configurationChange, const Int* stageOptions, Int* loc147, Int* STATUS, Real* loc151, Real* SIWORK,
    Int* freeWaterMark /* LOC(162) */, const Int* blockId, const Int* blockCount,
    Real* loc165 /* 73 to 78: LOC(165) to LOC(170) */, Real* loc166, Real* loc167, Real* loc168, Real* loc169,
    Real* loc170, Real* loc180, Real& work, const Int& sizedAfterwards);

/// The arguments for the solved column, which hydraulics and column targeting share.
#define CU_COLUMN_CALL(NAME)                                                                                          \
    HOST_SYMBOL void NAME(                                                                                              \
        const Int& sections, const Int& stages, const Int& connections, const Int& components, const Int* counts,       \
        const Int* sectionStages, const Int* componentList, const Int* stageOptions, const Int* levels,                 \
        const Int* propertyLevel, const Int* propertyOption, Real* temperature, Real* pressure, Real* liquid,           \
        Real* vapour, Real* liquidDraw, Real* vapourDraw, Real* liquidFraction, Real* vapourFraction,                   \
        Int* feedLiquidStage, Int* feedVapourStage, Real* feedFlow, Real* feedVapourFraction,                           \
        Real* feedLiquidEnthalpy, Real* feedVapourEnthalpy, Real* feedLiquid, Real* feedVapour,                         \
        Real* subcooledTemperature, Real* subcoolingDuty, Real* topLiquidFraction, Int& word31, const Int& freeWater,   \
        const Int& waterComponent, const Real& waterToProduct, const Real& waterToReflux, const Real& waterExtra,       \
        const Int& flashIterations, const Real& flashTolerance, Int* sourceStage, Int* toSection, Int* toStage,         \
        Int* connectionPhase, Real* connectionFlow, Real* returnVapour, Real* returnTemperature, Real* drawPressure,    \
        Real* connectionLiquid, Real* connectionVapour
/// Calculates the hydraulics of every stage. The results are in the lists that CU_NCSZR locates, an error is in
/// its word Error.
/// Assumed: the order of the 112 arguments, as for CU_UDL09M; argument 111 is the integer list of the feed
/// conventions, not the reals at the same offset.
CU_COLUMN_CALL(CU_HPMCAL), Real* hydraulics1 /* 49, 50: CU_NCSZR 8, 9 */, Real* hydraulics2, Real* targetingMatrix,
    Real* hydraulics3 /* 52 to 62: CU_NCSZR 10 to 20 */, Real* hydraulics4, Real* hydraulics5, Real* hydraulics6,
    Real* hydraulics7, Real* hydraulics8, Real* hydraulics9, Real* hydraulics10, Real* hydraulics11, Real* hydraulics12,
    Real* hydraulics13, Real* scratchStream /* 63 to 68 */, Real* scratchBehind, Real* scratch1, Real* scratch2,
    Real* scratch3, Real* scratch4, const Int& stageFreeWater, Real* hydrocarbonShare, Real* hydrocarbonFraction,
    Real* feedWord11 /* 72 to 79: CU_NTCM28 */, Real* feedWord12, Real* feedWord10, Real* feedWord15,
    Real* feedTemperature, Real* feedPressure, Real* feedWord16, Real* feedWord17,
    Real* list26 /* 80 to 112: CU_NCSZR */, Real* list28, Real* list27, Real* list29, Real* list30, Real* list31,
    Real* list32, Real* list33, Real* list34, Real* list22, Real* list23, Real* list24, Real* list25, Real* list35,
    Real* list36, Real* list37, Real* list38, Real* list39, Real* list40, Real* list41, Real* list42, Real* list43,
    Real* list44, Real* list45, Real* list46, Real* list47, Real* list48, Real* list49, Real* list50, Int& word109,
    const Int* inletStage, const Int* feedConvention, const Int* inletSection);
/// Calculates the column targeting. The results are stored in the REAL lists that are arguments, for the report.
CU_COLUMN_CALL(CU_CTGCAL), Real* target2410, Real* target2432, Real* scratchStream /* 51 to 56 */, Real* scratchBehind,
    Real* scratch1, Real* scratch2, Real* scratch3, Real* scratch4, const Int& stageFreeWater, Real* hydrocarbonShare,
    Real* hydrocarbonFraction, Real* target2409, Real* target2431, Real* target2412, Real* target2413,
    Real* feedTemperature, Real* feedPressure, Real* target2416, Real* target2417, Real* target2414, Real* target2415,
    Real* target2418, Real* target2419);
#undef CU_COLUMN_CALL
}

namespace tower {

inline Int& materialFeedCount() {
    return CU_NTCM10[Ntcm10::MaterialFeeds];
}
inline Int& materialProductCount() {
    return CU_NTCM10[Ntcm10::MaterialProducts];
}
inline Int& heatInletCount() {
    return CU_NTCM10[Ntcm10::HeatInlets];
}
inline Int& connectionCount() {
    return CU_NTCM10[Ntcm10::Connections];
}

}  // namespace tower
