// The names of the words in the block's integer vector INT and real vector REAL.
//
// A header word of INT is a count, a code or a result (IntWord); every other word of INT in use is a pointer, the
// 1-based start of a list inside INT (IntList) or inside REAL (RealList). REAL starts with scalars (RealWord) and
// holds the lists behind them. The type of a name tells what the word is, so that `tower.reals(StageTemperature)`
// can't be mistaken for a scalar. Each word has one name, in number order; add a name when code needs a word.
//
// "Stage lists" run over the global stages (sections.h), "stripper grids" hold entry m of stripper s at (m - 1) *
// strippers + s.
#pragma once

#include "host/types.h"

namespace tower {

/// Counts, codes and single results in INT.
enum IntWord : Int {
    Stages = 1,           // stages of the main column
    Pumparounds = 2,      // pumparounds of the input
    Strippers = 3,        // side strippers
    MaxOutsideLoops = 4,  // 4 to 24 are the column solver's integer options, in its own order
    InsideLoopOption = 6,
    FlashIterations = 8,
    SizingOption = 9,  // 1: the host sizes or rates the column
    FlashRecordOption = 11,
    PressureUpdate = 18,  // 1: stage pressures follow the calculated pressure drop
    SolverOption17 = 20,
    SolverOption18 = 21,
    Algorithm = 22,  // 1: the standard algorithm; chooses the hint when the column diverges
    MaxInsideLoops = 23,
    MaxSegments = 24,            // the most costing segments that one column section may have
    StripperStageTotal = 25,     // of all strippers together, as the engineer entered it
    FullChecks = 27,             // 0 switches the input checks of this block off
    DampingOption = 29,          // chooses the defaults of two solver tolerances
    EfficiencyKind = 30,         // 0 vaporization, 1 Murphree
    ThermalEfficiencyType = 31,  // 0 none, 1 vapour, 2 liquid
    SolverOption30 = 33,
    HomotopySteps = 34,
    NewtonAllowed = 36,     // not 0: thermal efficiencies are reached by the in-block Newton solve
    PackingData = 37,       // an option of the host's packing library
    FurnaceType = 48,       // see Furnace
    FurnaceHeatInlet = 49,  // inlet and outlet numbers of the furnace's heat streams
    FurnaceHeatOutlet = 50,
    OutletEntries = 61,      // entries of the product lists 56 to 60
    PressureEntries = 64,    // entries of the given pressures 62, 63
    ColumnLabel = 65,        // pool id of the main column's 12-character label
    CondenserType = 66,      // see Condenser
    ReboilerType = 67,       // 1 reboiler, 0 or less none; -1: bottom stage heated by a feed
    FeedRatioFeed = 68,      // the feed that FeedRatio belongs to
    PumparoundEntries = 92,  // entries of the pumparound lists 79 to 90
    TemperatureEstimates = 95,
    LiquidEstimates = 98,
    VapourEstimates = 101,
    StripperEntries = 133,  // entries of the stripper lists 104 to 131
    StripperTemperatureEstimates = 137,
    StripperLiquidEstimates = 141,
    StripperVapourEstimates = 145,
    Varies = 156,           // separate manipulated variables, lists 146 to 154
    DesignSpecs = 189,      // design specifications, lists 157 to 183; each may carry its own vary
    DecantComputed = 191,   // 1: free water was decanted on the top stage
    WaterPosition = 192,    // water's place in the column's component list, 0 without water
    ProfileEntries = 211,   // profiles that the report shows
    IncludedTrays = 215,    // stage ranges listed for them in the main column, and in the strippers
    CondenserCurves = 236,  // heating and cooling curves that are asked for
    ReboilerCurves = 258,
    PumparoundCurves = 280,
    ReportOptions = 303,      // 303 to 326: print levels and options of the sizing library
    StripperFeedItems = 334,  // entries of the stripper feeds 328 to 331
    PseudoEntries = 344,      // entries of the pseudo streams 336, 337
    ColumnComponents = 361,   // components that the feeds bring
    StoredSections = 424,     // 424 to 432: what the stored solution belongs to
    StoredStages = 425,
    StoredConnections = 426,
    StoredVaries = 427,
    StoredInlets = 428,
    StoredHeatInlets = 429,
    StoredProducts = 430,
    StoredHeatOutlets = 431,
    StoredAlgorithm = 432,
    InputChanged = 434,  // 1 after an input check without error, 0 once a run has seen it
    FurnaceReported = 435,
    FurnaceStageReported = 436,
    FurnaceTypeReported = 437,
    StageLimit = 501,      // the host laid the lists out for so many stages
    Runbacks = 528,        // liquid flows given between stages, lists 522 to 527
    PackingSizings = 574,  // sizing and rating sections of the main column
    PackingRatings = 604,
    TraySizings = 661,
    TrayRatings = 708,
    SizingSections = 818,  // sizing sections that describe the main column to costing
    SizeDataEntries = 819,
    CostedCondenser = 821,  // 1: the top stage is a condenser to costing
    CostedReboiler = 822,   // 1: the bottom stage is a reboiler to costing
    SegmentValuesB = 823,
    SegmentValuesA = 825,
    SizingSectionKind = 827,   // 827 to 830, kinds of up to four sizing sections
    SizingSectionId = 831,     // 831 to 834, their ids
    StageWaterReported = 839,  // 1: stages carry free water
    StageWaterCount = 840,
    SecondLiquidRanges = 847,  // stage ranges with a second liquid in the main column, lists 845, 846
    StripperCurves = 869,
    StripperPackingSizingWidth = 870,  // strippers in a row of the sentence's table
    StripperPackingSizings = 902,      // sizing and rating sections of the side strippers
    StripperPackingRatingWidth = 903,
    StripperPackingRatings = 932,
    StripperTraySizings = 980,
    StripperTrayRatingWidth = 981,
    StripperTrayRatings = 1027,
    StripperSecondLiquidRanges = 1130,
    StripperPropertySections = 1159,  // stage ranges with property options of their own
    StripperIncludedTrays = 1163,
    StripperPressureEntries = 1183,  // entries of the shared stages 1181 and the grid 1182
    PropertySections = 1191,         // the same of the main column
    StripperStreamItems = 1201,
    PumparoundStreams = 1207,
    StripperPackingSizingItems = 1208,  // entries of the lists that the input check makes of the stripper tables
    StripperPackingRatingItems = 1237,
    StripperTraySizingItems = 1264,
    StripperTrayRatingItems = 1292,
    StripperTrayRatingItems2 = 1339,  // the same count for the report
    ComponentEfficiencyEntries = 1361,
    StripperComponentEfficiencyEntries = 1366,
    StageEfficiencyEntries = 1369,
    StripperStageEfficiencyEntries = 1373,
    StrippersHaveIds = 1393,
    PumparoundsHaveIds = 1395,
    HydraulicsOption = 1490,
    SizingOrder1 = 1491,
    SizingOrder2 = 1492,
    NewtonMethod = 1495,  // 3 or 4
    SizingError1 = 1515,  // 1515 to 1517: what sizing and rating reported
    SizingError2 = 1516,
    SizingError3 = 1517,
    ModelVariables = 1520,  // the equation-oriented model's size
    ModelEquations = 1521,
    ModelNonzeros = 1522,
    EquationMode = 1530,      // not 0: the host asks for the equation-oriented model
    EquationRequests = 1531,  // 1531 to 1539: what it asks for
    ThermalStageEntries = 1547,
    ObsoleteOption1 = 1548,  // values of two sentences that the equation-oriented options have replaced
    ObsoleteOption2 = 1549,
    ObsoleteOption3 = 1550,
    HandOffMark = 1551,  // see HandOff
    ObsoleteOption4 = 1552,
    InletPortWords = 1727,  // words of a record in the port tables of the equation-oriented model
    OutletPortWords = 1731,
    InletPortWords2 = 1735,  // ports of the second tables are the last ones of the block
    OutletPortWords2 = 1739,
    ObsoleteThermal1 = 1744,
    ObsoleteThermal2 = 1745,
    CheckedPair1 = 1750,  // the block's copy of two host words that the input check compares
    CheckedPair2 = 1751,
    PressureDropSegments = 1800,
    StripperPressureDropSegments = 1878,
    PressureDropKind = 1879,  // of the main column's pressure drops: 3 over a segment, otherwise per stage
    SectionComponentEfficiencyEntries = 1905,
    StripperSectionComponentEfficiencyEntries = 1912,
    SectionEfficiencyEntries = 1917,
    StripperSectionEfficiencyEntries = 1923,
    StripperThermalStageEntries = 1927,
    ThermalSectionEntries = 1933,
    StripperThermalSectionEntries = 1940,
    HeaterUtilityOffsets = 2145,  // where a utility's model variables start: usual, in mode 6, second variable
    StageHeaterUtilities = 2148,
    PumparoundUtilityOffsets = 2151,
    PumparoundUtilities = 2154,
    StripperUtilityOffsets = 2158,
    StripperUtilities = 2161,
    PackingEfficiencyOption = 2229,
    HeaterEntries = 2445,
};

/// Lists of integers inside INT.
enum IntList : Int {
    FeedStage = 52,       // per inlet: stage in the main column, missing when it enters a stripper
    FeedConvention = 53,  // per inlet, see FeedEntry
    ProductStage = 56,    // per outlet: stage in the main column
    ProductPhase = 57,    // per outlet, see Phase (sequential/products.h)
    PressureStage = 62,
    PumparoundLabel = 78,
    PumparoundDrawStage = 79,
    PumparoundReturnStage = 80,
    PumparoundKind = 81,  // see PumparoundDraw
    PumparoundHeatInlet = 88,
    PumparoundHeatOutlet = 89,
    TemperatureEstimateStage = 93,
    LiquidEstimateStage = 96,
    VapourEstimateStage = 99,
    StripperLabel = 103,
    StripperStages = 104,
    StripperDrawStage = 105,    // main-column stage whose liquid feeds the stripper
    StripperReturnStage = 106,  // main-column stage that takes the stripper's vapour
    StripperBottomsOutlet = 107,
    StripperSteamInlet = 111,
    StripperBottomsReturnStage = 113,
    StripperHeatInlet = 120,
    StripperHeatOutlet = 121,
    StripperReturnHeatInlet = 122,
    StripperReturnHeatOutlet = 123,
    StripperTemperatureEstimateStage = 135,
    StripperLiquidEstimateStage = 139,
    StripperVapourEstimateStage = 143,
    VaryId = 146,  // separate varies
    VaryCode = 147,
    VaryStripper = 151,
    VaryStage = 152,
    VaryPumparound = 153,
    VaryFeed = 154,
    SpecId = 157,  // design specifications
    SpecType = 158,
    SpecStripper = 162,
    SpecStage = 163,
    SpecBaseStage = 164,
    SpecStreams = 165,  // pair lists: count and start of the ids
    SpecBaseStreams = 166,
    SpecComponents = 167,
    SpecBaseComponents = 168,
    SpecPhase = 169,
    SpecBasePhase = 170,
    SpecPropertySet = 171,
    SpecPropertySet2 = 172,
    SpecBasis = 174,
    SpecBaseStripper = 175,
    SpecHeatStream = 176,
    SpecBaseHeatStream = 177,
    SpecVaryCode = 178,  // the vary that a specification carries itself
    SpecVaryStripper = 179,
    SpecVaryStage = 180,
    SpecVaryPumparound = 181,
    SpecQualifier = 182,
    SpecVaryFeed = 183,
    ProfileStages = 199,   // per profile entry: 1 shows the listed stages only
    CondenserCurve = 216,  // 216 to 235: heating curves; the three other sentences have the same layout
    ReboilerCurve = 237,
    PumparoundCurveNumber = 259,
    PumparoundCurve = 260,
    StripperFeedStage = 328,
    PseudoStage = 336,  // per outlet: the stage that a pseudo stream shows
    PseudoPhase = 337,
    ColumnSpecCode = 363,  // per section: which two column specifications hold (column_specs.h)
    SectionStages = 389,   // per section: main column, strippers, furnace
    StoredSectionStages = 400,
    StoredVaryCode = 445,  // identities of the varies whose values are stored
    StoredVaryStripper = 446,
    StoredVaryStage = 447,
    StoredVaryPumparound = 449,
    InletSection = 452,  // per inlet: column section and stage it enters
    InletStage = 453,
    OutletSection = 456,  // per outlet: column section, stage and phase it leaves
    OutletStage = 457,
    OutletPhase = 458,
    StoredFromSection = 461,  // connections of the stored solution
    StoredFromStage = 462,
    StoredToSection = 463,
    StoredToStage = 464,
    StoredConnectionPhase = 465,
    StageOptions = 495,  // 6 words per global stage: the property option set
    FromSection = 503,   // connections between stages (sequential/connections.h)
    FromStage = 504,
    ToSection = 505,
    ToStage = 506,
    ConnectionClass = 507,
    ConnectionHeatInlet = 510,
    ConnectionHeatOutlet = 511,
    ConnectionPhase = 515,  // 1 vapour, otherwise liquid
    ConnectionSpec = 516,
    ConnectionStripper = 519,
    RunbackStage = 522,
    RunbackPumparound = 526,  // the pumparound whose flow the runback frees
    RunbackMarkStage = 527,
    PackingSizingId = 543,  // main-column sections of this kind: id, first and last stage
    PackingSizingStart = 544,
    PackingSizingEnd = 545,
    PackingSizingType = 546,
    PackingSizingVendor = 547,
    PackingSizingMaterial = 548,
    PackingSizingSize = 549,
    PackingSizingCapacityMethod = 560,
    PackingSizingMethod = 566,
    PackingSizingPressureUpdate = 567,  // 1: stage pressures follow the pressure drop of this section
    PackingRatingId = 575,
    PackingRatingStart = 576,
    PackingRatingEnd = 577,
    PackingRatingType = 578,
    PackingRatingVendor = 579,
    PackingRatingMaterial = 580,
    PackingRatingSize = 581,
    PackingRatingCapacityMethod = 589,
    PackingRatingMethod = 596,
    PackingRatingPressureUpdate = 597,
    TraySizingId = 635,
    TraySizingStart = 636,
    TraySizingEnd = 637,
    TraySizingType = 638,
    TraySizingPasses = 639,
    TraySizingValveType = 650,
    TraySizingFlooding = 656,
    TrayRatingId = 662,
    TrayRatingStart = 663,
    TrayRatingEnd = 664,
    TrayRatingType = 665,
    TrayRatingPasses = 666,
    TrayRatingPressureUpdate = 687,
    TrayRatingCaps = 688,    // pairs, as the valves 693
    TrayRatingValves = 693,  // pairs: number of panels with values, the values
    TrayRatingValveType = 694,
    TrayRatingValveMaterial = 696,
    TrayRatingDowncomerEdges = 698,  // pairs
    TrayRatingRows = 702,            // pairs: rows of caps
    TrayRatingFlooding = 704,        // flooding method
    WaterDrawItem = 776,             // per stage: number of its free-water draw, 0 none
    SizeDataStage = 820,
    SegmentValueB = 824,
    SegmentValueA = 826,
    ComponentList = 837,  // the host's number of each column component
    SecondLiquidFrom = 845,
    SecondLiquidTo = 846,
    StripperCurveNumber = 848,
    StripperCurve = 849,
    // The strippers' sections as they were entered: the ids of the rows, then a table for each attribute.
    StripperPackingSizingRow = 871,
    StripperPackingSizingUpdateTable = 895,
    StripperPackingRatingRow = 904,
    StripperPackingRatingUpdateTable = 926,
    StripperTraySizingRow = 955,
    StripperTrayRatingRow = 982,
    StripperTrayRatingUpdateTable = 1007,
    StripperTrayRatingFloodingTable = 1024,
    StripperSecondLiquidFrom = 1128,
    StripperSecondLiquidTo = 1129,
    StripperPropertySectionStart = 1151,  // by row; end and options are stripper grids
    StripperPropertySectionEnd = 1152,
    StripperPropertySectionOptions = 1153,  // 1153 to 1157
    StripperSizingSections = 1165,          // per stripper, the counterparts of 818 to 834
    StripperSizeData = 1166,
    StripperCostedCondenser = 1167,
    StripperCostedReboiler = 1168,
    StripperSegmentValuesB = 1169,
    StripperSegmentValuesA = 1170,
    StripperSizingSectionKind = 1171,  // 1171 to 1174
    StripperSizingSectionId = 1175,    // 1175 to 1178
    StripperPressureStage = 1181,
    PropertySectionStart = 1184,
    PropertySectionEnd = 1185,
    PropertySectionOptions = 1186,  // 1186 to 1190: a stage's options but for the third word
    StripperStreamOutlet = 1193,
    StripperStreamMode = 1194,
    StripperStreamStage = 1195,
    StripperStreamPhase = 1197,
    PumparoundStreamNumber = 1202,
    PumparoundStreamOutlet = 1203,
    PumparoundStreamCode = 1204,  // -1: taken at the draw, otherwise at the return
    // The lists that the input check makes of the tables: the section's stripper, then as for the main column.
    StripperPackingSizingNumber = 1209,
    StripperPackingSizingId = 1210,
    StripperPackingSizingStart = 1211,
    StripperPackingSizingEnd = 1212,
    StripperPackingRatingNumber = 1238,
    StripperPackingRatingId = 1239,
    StripperPackingRatingStart = 1240,
    StripperPackingRatingEnd = 1241,
    StripperTraySizingNumber = 1265,
    StripperTraySizingId = 1266,
    StripperTraySizingStart = 1267,
    StripperTraySizingEnd = 1268,
    StripperTrayRatingNumber = 1293,
    StripperTrayRatingId = 1294,
    StripperTrayRatingStart = 1295,
    StripperTrayRatingEnd = 1296,
    ComponentEfficiencyComponent = 1359,
    StripperComponentEfficiencyStage = 1363,
    StageEfficiencyStage = 1367,
    StripperStageEfficiencyStage = 1371,
    StripperIds = 1394,  // two words each
    PumparoundIds = 1396,
    ThermalStage = 1545,
    InletPorts = 1729,  // records of ports: first and last model variable
    OutletPorts = 1733,
    InletPorts2 = 1737,
    OutletPorts2 = 1741,
    FeedPhaseMark = 1760,     // per inlet, for the equation-oriented model
    PressureDropFrom = 1797,  // ranges of the main column with a pressure drop
    PressureDropTo = 1798,
    StageThermalType = 1837,
    StripperPressureDropFrom = 1875,
    StripperPressureDropTo = 1876,
    StripperPressureDropKind = 1890,  // per stripper
    SectionComponentEfficiencyFrom = 1902,
    SectionComponentEfficiencyTo = 1903,
    StripperSectionComponentEfficiencyFrom = 1909,
    StripperSectionComponentEfficiencyTo = 1910,
    SectionEfficiencyFrom = 1914,
    SectionEfficiencyTo = 1915,
    StripperSectionEfficiencyFrom = 1920,
    StripperSectionEfficiencyTo = 1921,
    StripperThermalStage = 1925,
    ThermalSectionFrom = 1929,
    ThermalSectionTo = 1930,
    ThermalSectionType = 1931,
    StripperThermalSectionFrom = 1936,
    StripperThermalSectionTo = 1937,
    StripperThermalSectionType = 1938,
    HeaterUtilityStage = 2143,
    PumparoundUtilityNumber = 2149,
    StripperUtilityNumber = 2155,
    StripperPressureSource = 2233,  // per stripper: the main-column stage that lent it its pressure
    HeaterStage = 2436,
};

/// Lists of reals inside REAL.
enum RealList : Int {
    ProductVolumeFlow = 58,  // per outlet: given flows by the three bases
    ProductMoleFlow = 59,
    ProductMassFlow = 60,
    GivenPressure = 63,
    PumparoundVolumeFlow = 82,
    PumparoundMoleFlow = 83,
    PumparoundMassFlow = 84,
    PumparoundDuty = 85,
    PumparoundTemperature = 86,  // return temperature
    PumparoundCooling = 87,      // temperature change
    TemperatureEstimate = 94,
    LiquidEstimate = 97,
    VapourEstimate = 100,
    StripperBottomsVolumeFlow = 108,
    StripperBottomsMoleFlow = 109,
    StripperBottomsMassFlow = 110,
    StripperDuty = 112,  // reboiler duty
    StripperReturnVolumeFlow = 114,
    StripperReturnMoleFlow = 115,
    StripperReturnMassFlow = 116,
    StripperReturnDuty = 117,
    StripperReturnTemperature = 118,
    StripperReturnCooling = 119,  // temperature change
    StripperPressureDrop = 124,
    StripperStagePressureDrop = 125,
    StripperDrawVolumeFlow = 128,
    StripperDrawMoleFlow = 129,
    StripperDrawMassFlow = 130,
    StripperFeedRatio = 131,
    StripperTemperatureEstimate = 136,
    StripperLiquidEstimate = 140,
    StripperVapourEstimate = 144,
    SpecValue = 159,
    SpecScale = 160,
    SpecWeight = 161,
    SpecFactor = 173,
    VaryLower = 184,
    VaryUpper = 185,
    VaryStep = 186,
    StripperFeedMoleFlow = 329,
    StripperFeedMassFlow = 330,
    StripperFeedVolumeFlow = 331,
    PseudoMoleFlow = 338,
    PseudoMassFlow = 339,
    StageTemperature = 346,  // the stored solution, by global stage
    StagePressure = 347,
    StageLiquid = 348,  // total liquid leaving the stage, draws included
    StageVapour = 349,
    StageDuty = 350,
    StageHydrocarbonLiquid = 351,
    StageFreeWater = 352,
    LiquidFraction = 356,  // mole fractions: stage i, component c at i + (c - 1) * stages
    VapourFraction = 357,
    HydrocarbonFraction = 358,
    TopDuty = 364,  // per section: the given top and bottom duties
    BottomDuty = 365,
    VaryValue = 368,           // what the varies hold: start values, then the solution, kept for the next run
    ConnectionMassFlow = 374,  // results per connection
    ConnectionVolumeFlow = 375,
    ConnectionDrawPressure = 376,
    ConnectionReturnVapour = 377,
    ConnectionFlow = 378,
    ConnectionDutyResult = 379,
    ConnectionReturnTemperature = 380,
    ConnectionTemperatureChange = 381,
    ConnectionReturnEnthalpy = 382,
    ConnectionBubbleTemperature = 383,
    RefluxRatioUsed = 410,
    BoilupRatioUsed = 411,
    CondenserDuty = 412,  // per section results
    ReboilerDuty = 413,
    SubcooledTemperature = 414,
    SubcoolingDuty = 415,
    DistillateVapourFraction = 416,
    LiquidByHostComponent = 421,  // the stored compositions, stage by stage, all of the host's components
    VapourByHostComponent = 422,
    ConnectionLiquidFraction = 469,  // column components per connection
    ConnectionVapourFraction = 470,
    StageHydraulics = 473,  // 473 to 485: thirteen hydraulic results by stage
    LiquidSideDraw = 491,
    VapourSideDraw = 492,
    ConnectionMoleFlow = 508,  // given values of the connections
    ConnectionDuty = 509,
    ConnectionGivenTemperature = 512,
    ConnectionGivenChange = 513,
    ConnectionGivenMassFlow = 517,
    ConnectionGivenVolumeFlow = 518,
    RunbackMoleFlow = 523,
    RunbackMassFlow = 524,
    RunbackVolumeFlow = 525,
    TopLiquidFraction = 533,            // composition of the (subcooled) liquid of the top stage
    PackingSizingCharacteristic = 550,  // 550 to 552
    PackingSizingOverdesign = 554,
    PackingSizingGivenHeight = 555,
    PackingSizingHetp = 556,
    PackingSizingApproach = 557,  // to the maximum capacity
    PackingSizingPressureDrop = 558,
    PackingSizingPressureDropPerHeight = 559,
    PackingSizingSheetThickness = 568,
    PackingSizingParameter = 569,       // 569 to 571
    PackingRatingCharacteristic = 582,  // 582 to 584
    PackingRatingOverdesign = 586,
    PackingRatingGivenHeight = 587,
    PackingRatingHetp = 588,
    PackingRatingDiameter = 590,
    PackingRatingSheetThickness = 598,
    PackingRatingParameter = 599,  // 599 to 601
    PackingSizingDiameter = 606,
    PackingSizingHeight = 610,
    PackingRatingHeight = 618,
    TraySizingSpacing = 640,
    TrayRatingSpacing = 667,
    TrayRatingDiameter = 668,
    TrayRatingOverdesign = 670,
    TrayRatingWeirHeight = 671,  // 671 to 674: of panels A to D
    TrayRatingClearance = 675,   // of the side, centre and off-centre downcomers, as the next three
    TrayRatingTopWidth = 678,
    TrayRatingBottomWidth = 681,
    TrayRatingDowncomerHeight = 684,
    TrayRatingCapSpacing = 689,
    TrayRatingCapDiameter = 690,
    TrayRatingValveThickness = 695,
    TrayRatingValveLift = 699,
    TrayRatingValveDensity = 701,
    TrayRatingOffCentreToWall = 705,
    TrayRatingDeckThickness = 706,
    TraySizingDiameter = 710,
    StagePressureStart = 773,
    HydrocarbonShare = 777,  // per stage: hydrocarbon fraction of the total liquid
    WaterDrawStored = 781,   // per free-water draw, by component
    WaterDrawFlow = 784,
    WaterDrawComposition = 785,
    StripperPackingRatingHeight = 937,
    StripperTraySizingDiameter = 1029,
    ColumnTemperature = 1132,  // main-column profiles for the report
    ColumnPressure = 1133,
    ColumnLiquid = 1134,
    ColumnVapour = 1135,
    ColumnDuty = 1136,
    ColumnHydrocarbonLiquid = 1137,
    ColumnFreeWater = 1138,
    StripperTemperature = 1142,  // stripper grids of the same
    StripperPressure = 1143,
    StripperLiquid = 1144,
    StripperVapour = 1145,
    StripperStageDuty = 1146,
    StripperHydrocarbonLiquid = 1147,
    StripperFreeWater = 1148,
    StripperGivenPressure = 1182,
    StripperPackingSizingHetp = 1223,
    StripperPackingRatingHetp = 1252,
    StripperPackingRatingDiameter = 1254,
    StripperTraySizingSpacing = 1271,
    StripperTrayRatingSpacing = 1299,
    StripperTrayRatingDiameter = 1300,
    ColumnLiquidComposition = 1342,  // by the host's component numbers
    ColumnVapourComposition = 1343,
    ColumnHydrocarbonComposition = 1344,
    StripperLiquidComposition = 1349,
    StripperVapourComposition = 1350,
    StripperHydrocarbonComposition = 1351,
    FurnaceLiquidComposition = 1354,
    FurnaceVapourComposition = 1355,
    FurnaceHydrocarbonComposition = 1356,
    ComponentEfficiency = 1360,
    StripperComponentEfficiency = 1365,
    StageEfficiency = 1368,
    StripperStageEfficiency = 1372,
    StripperHydraulics = 1376,  // 1376 to 1388: the hydraulic results as stripper grids
    StripperPackingSizingParameter = 1438,
    StripperPackingRatingParameter = 1446,
    StripperPackingSizingDiameter = 1454,
    StripperPackingSizingHeight = 1458,
    ThermalStageEfficiency = 1546,
    PressureDropValue = 1799,
    DistillateMoles = 1802,  // 1802 to 1823: section summaries (sequential/results/section_summary.h)
    TopPressure = 1820,
    SecondPressure = 1821,
    StagePressureDropResult = 1822,
    SectionPressureDropResult = 1823,
    StoredStageComposition = 1834,
    StageThermalEfficiency = 1838,
    StageVapourFlow = 1840,  // 1840 to 1844: flows and temperatures of the phases that leave a stage
    StageVapourTemperature = 1841,
    StageLiquidTemperature = 1843,
    StageEquilibriumFlow = 1844,
    ColumnVapourTemperature = 1847,
    ColumnLiquidTemperature = 1848,
    StripperPressureDropValue = 1877,
    SectionComponentEfficiency = 1904,
    StripperSectionComponentEfficiency = 1911,
    SectionEfficiency = 1916,
    StripperSectionEfficiency = 1922,
    StripperThermalStageEfficiency = 1926,
    ThermalSectionEfficiency = 1932,
    StripperThermalSectionEfficiency = 1939,
    FeedFlashLiquid = 1943,  // stored feed flashes, one row of host components per feed
    FeedFlashVapour = 1944,
    FeedFlashWater = 1945,
    FeedFlashHydrocarbon = 1946,
    FeedFlashLiquidEnthalpy = 1950,
    FeedFlashVapourEnthalpy = 1951,
    FeedFlashTemperature = 1952,
    FeedFlashPressure = 1953,
    FeedFlashVapourFraction = 1954,
    FeedFlashHydrocarbonShare = 1955,  // of the liquid
    FeedFlashHydrocarbonEnthalpy = 1956,
    FeedFlashWaterEnthalpy = 1957,
    TargetLiquid = 2409,  // column targeting's results by stage, for the report
    TargetVapour = 2410,
    TargetEnthalpy1 = 2412,  // 2412 to 2415
    TargetEnthalpy2 = 2413,
    TargetEnthalpy3 = 2414,
    TargetEnthalpy4 = 2415,
    TargetEntropy1 = 2416,  // 2416 to 2419
    TargetEntropy2 = 2417,
    TargetEntropy3 = 2418,
    TargetEntropy4 = 2419,
    TargetLiquidFraction = 2431,
    TargetVapourFraction = 2432,
    HeaterDuty = 2437,
};

/// Single reals in REAL.
enum RealWord : Int {
    OutsideTolerance = 1,  // 1 to 31 are the column solver's real options, in its own order
    SolverReal6 = 6,
    FlashTolerance = 8,
    SolverReal16 = 16,
    SolverReal17 = 17,
    SolverReal22 = 22,
    SolverReal28 = 28,
    SolverReal29 = 29,
    StageWaterMode = 30,  // how the solver treats free water on the stages
    SolverReal31 = 31,    // OutsideTolerance unless it is given
    StorageFactor = 32,   // of the in-block Newton solve
    FurnaceDuty = 39,     // W, positive when heating
    FurnaceTemperature = 40,
    FurnacePressure = 41,
    OverflashVolumeShare = 42,  // overflash as a share of the furnace feed, by three bases ...
    OverflashMassShare = 43,
    OverflashMoleShare = 44,
    OverflashVolumeFlow = 45,  // ... and as the liquid flow of the stage above the feed
    OverflashMassFlow = 46,
    OverflashMoleFlow = 47,
    FurnaceDutyEstimate = 48,
    FurnaceTemperatureEstimate = 49,
    CondenserTemperature = 50,  // T1
    DistillateVolumeFlow = 51,  // the column specifications D, B, L1 and R by three bases
    DistillateMoleFlow = 52,
    DistillateMassFlow = 53,
    BottomsVolumeFlow = 54,
    BottomsMoleFlow = 55,
    BottomsMassFlow = 56,
    RefluxVolumeFlow = 57,
    RefluxMoleFlow = 58,
    RefluxMassFlow = 59,
    RefluxVolumeRatio = 60,
    RefluxMoleRatio = 61,
    RefluxMassRatio = 62,
    TopDutyGiven = 63,
    BottomDutyGiven = 64,
    ColumnPressureDrop = 65,
    StagePressureDrop = 66,
    WaterOption = 67,
    VapourFractionEstimate = 68,  // of the distillate
    DegreesSubcooled = 69,
    VapourMoleFraction = 70,  // RDV by three bases
    VapourMassFraction = 71,
    VapourVolumeFraction = 72,
    CondenserDutyGiven = 73,
    ReboilerDutyGiven = 74,
    FeedRatio = 76,
    DecantToProduct = 84,  // 84 to 87: water decanted on the top stage, kept for a results-only pass
    DecantToReflux = 85,
    DecantDissolved = 86,
    DecantExtra = 87,
    FurnaceStageTemperature = 98,  // 98 to 104: results of the furnace stage
    FurnaceStagePressure = 99,
    FurnaceStageLiquid = 100,
    FurnaceStageVapour = 101,
    FurnaceStageDuty = 102,
    FurnaceStageHydrocarbon = 103,
    FurnaceStageWater = 104,
};

/// FurnaceType: how the feed furnace is modelled.
namespace Furnace {
enum : Int { None = 0, Heater = 1, OwnStage = 2, OwnStageWithBypass = 3 };
}

/// CondenserType: what stands at the top of the main column.
namespace Condenser {
enum : Int { TopFeed = -1, None = 0, Total = 1, PartialVapour = 2, Subcooled = 3, PartialBoth = 4 };
}

/// FeedConvention: how a feed enters the column.
namespace FeedEntry {
enum : Int {
    VapourAbove = 1,  // its vapour enters the stage above, its liquid the given stage
    OnStage = 2,
    IntoFurnace = 3,
    VapourOnStage = 5,  // all vapour, or all liquid: only the equation-oriented model makes the difference
    LiquidOnStage = 6,
};
}

/// PumparoundKind: what a pumparound takes of its draw stage; any other value: a part of the liquid.
namespace PumparoundDraw {
enum : Int { WholeLiquid = 2 };
}

/// StripperStreamMode: what an outlet shows of a stripper.
namespace StripperStream {
enum : Int { TopVapour = 1, TopLiquid = 2, GivenStage = 3, BottomLiquid = 4 };
}

/// What the trays of a sized or rated section are.
namespace TrayType {
enum : Int { BubbleCaps = 1, Sieve = 2, Ballast = 3, Flexi = 4, FloatValve = 5 };
}

/// Flooding methods that the checks tell apart: the user's own, and B960 and B960-1, which are made for Flexi
/// trays.
namespace Flooding {
enum : Int { Glitsch = 4, User = 5, B960 = 6, B960_1 = 7 };
}

/// HandOffMark: what the next call of the block entry is to do.
namespace HandOff {
enum : Int { Done = 1, Due = 1001 };
}

}  // namespace tower
