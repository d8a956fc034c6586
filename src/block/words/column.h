// The words of the main column: stages, feeds, products, furnace, column specifications, options of the solver.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord Stages{1};            // stages of the main column
constexpr IntWord Strippers{3};         // side strippers
constexpr IntWord MaxOutsideLoops{4};   // 4 to 24 are the column solver's integer options, in its order
constexpr IntWord InsideIterations{5};  // of one outside loop
constexpr IntWord InsideLoopOption{6};
constexpr IntWord FlashIterations{8};
constexpr IntWord FlashRecordOption{11};
constexpr IntWord SpecMethodOption{20};
constexpr IntWord SolverOption18{21};
constexpr IntWord Algorithm{22};  // 1: the standard algorithm; selects the hint if the column diverges
constexpr IntWord MaxInsideLoops{23};
constexpr IntWord FullChecks{27};     // 0 switches the input checks of this block off
constexpr IntWord DampingOption{29};  // selects the defaults of DampingFactor and DampingTolerance
constexpr IntWord SolverOption30{33};
constexpr IntWord HomotopySteps{34};
constexpr IntWord NewtonAllowed{36};     // not 0: thermal efficiencies cause an in-block Newton solve
constexpr IntWord FurnaceType{48};       // see Furnace
constexpr IntWord FurnaceHeatInlet{49};  // inlet and outlet numbers of the furnace's heat streams
constexpr IntWord FurnaceHeatOutlet{50};
constexpr IntWord InletEntries{54};        // entries of the feed lists 52 and 53
constexpr IntWord ProductRateEntries{55};  // the count of the lists 56 to 60 for the equation-oriented model
constexpr IntWord OutletEntries{61};       // entries of the product lists 56 to 60
constexpr IntWord PressureEntries{64};     // entries of the given pressures 62, 63
constexpr IntWord ColumnLabel{65};         // handle of the main column's 12-character label
constexpr IntWord CondenserType{66};       // see Condenser
constexpr IntWord ReboilerType{67};        // 1: reboiler; 0 or less: none; -1: bottom stage heated by a feed
constexpr IntWord FeedRatioFeed{68};       // the feed that FeedRatio belongs to
constexpr IntWord TemperatureEstimates{95};
constexpr IntWord LiquidEstimates{98};
constexpr IntWord VapourEstimates{101};
constexpr IntWord DecantComputed{191};      // 1: free water was decanted on the top stage
constexpr IntWord WaterPosition{192};       // position of water in the column's component list, 0 without water
constexpr IntWord PseudoEntries{344};       // entries of the pseudo streams 336, 337
constexpr IntWord ColumnComponents{361};    // components in the feeds
constexpr IntWord InputChanged{434};        // 1: an input check has completed the input since the last call
constexpr IntWord StageLimit{501};          // the host's lists have space for this number of stages
constexpr IntWord SecondLiquidRanges{847};  // stage ranges with a second liquid in the main column, lists 845, 846
constexpr IntWord PropertySections{1191};   // stage ranges of the main column with separate property options
constexpr IntWord NewtonMethod{1495};       // 3: Newton, 4: quasi-Newton
constexpr IntWord PressureDropSegments{1800};
constexpr IntWord PressureDropKind{1879};  // of the main column, see DropOver
constexpr IntWord HeaterEntries{2445};

// Lists of integers.
constexpr IntList FeedStage{52};       // per inlet: stage in the main column, missing if it enters a stripper
constexpr IntList FeedConvention{53};  // per inlet, see FeedEntry
constexpr IntList ProductStage{56};    // per outlet: stage in the main column
constexpr IntList ProductPhase{57};    // per outlet, see Phase (block/products.h)
constexpr IntList PressureStage{62};
constexpr IntList TemperatureEstimateStage{93};
constexpr IntList LiquidEstimateStage{96};
constexpr IntList VapourEstimateStage{99};
constexpr IntList PseudoStage{336};  // per outlet: the stage that a pseudo stream shows
constexpr IntList PseudoPhase{337};
constexpr IntList ColumnSpecCode{363};  // per section: code of its pair of column specifications (column_specs.h)
constexpr IntList SectionStages{389};   // per section: main column, strippers, furnace
constexpr IntList StageOptions{495};    // 6 words per global stage: the property option set
constexpr IntList WaterDrawItem{776};   // per stage: number of its free-water draw, 0 none
constexpr IntList ComponentList{837};   // the host's number of each column component
constexpr IntList SecondLiquidFrom{845};
constexpr IntList SecondLiquidTo{846};
constexpr IntList PropertySectionStart{1184};
constexpr IntList PropertySectionEnd{1185};
constexpr IntList PropertySectionOptions{1186};  // 1186 to 1190: a stage's options except the third word
constexpr IntList PressureDropId{1796};
constexpr IntList PressureDropFrom{1797};  // ranges of the main column with a pressure drop
constexpr IntList PressureDropTo{1798};
constexpr IntList HeaterStage{2436};
constexpr IntList HeaterIdentifier{2438};  // Assumed: the results browser's identifier of each heater

// Lists of reals.
constexpr RealList ProductVolumeFlow{58};  // per outlet: given flows on the three bases
constexpr RealList ProductMoleFlow{59};
constexpr RealList ProductMassFlow{60};
constexpr RealList GivenPressure{63};
constexpr RealList TemperatureEstimate{94};
constexpr RealList LiquidEstimate{97};
constexpr RealList VapourEstimate{100};
constexpr RealList PseudoMoleFlow{338};
constexpr RealList PseudoMassFlow{339};
constexpr RealList TopDuty{364};  // per section: the given top and bottom duties
constexpr RealList BottomDuty{365};
constexpr RealList StagePressureStart{773};
constexpr RealList PressureDropValue{1799};
constexpr RealList HeaterDuty{2437};

// Single reals.
constexpr RealWord OutsideTolerance{1};  // 1 to 31 are the column solver's real options, in its order
constexpr RealWord DampingFactor{6};     // Assumed: its meaning; the default depends on DampingOption
constexpr RealWord FlashTolerance{8};
constexpr RealWord SolverReal16{16};
constexpr RealWord SolverReal17{17};
constexpr RealWord DampingTolerance{22};  // Assumed: its meaning; tighter with severe damping
constexpr RealWord SolverReal28{28};
constexpr RealWord SolverReal29{29};
constexpr RealWord StageWaterMode{30};  // how the solver treats free water on the stages
constexpr RealWord SolverReal31{31};    // OutsideTolerance unless it is given
constexpr RealWord StorageFactor{32};   // of the in-block Newton solve
constexpr RealWord FurnaceDuty{39};     // W, positive when heating
constexpr RealWord FurnaceTemperature{40};
constexpr RealWord FurnacePressure{41};
constexpr RealWord OverflashVolumeShare{42};  // overflash as a fraction of the furnace feed, on three bases
constexpr RealWord OverflashMassShare{43};
constexpr RealWord OverflashMoleShare{44};
constexpr RealWord OverflashVolumeFlow{45};  // overflash as the liquid flow of the stage above the feed
constexpr RealWord OverflashMassFlow{46};
constexpr RealWord OverflashMoleFlow{47};
constexpr RealWord FurnaceDutyEstimate{48};
constexpr RealWord FurnaceTemperatureEstimate{49};
constexpr RealWord CondenserTemperature{50};  // T1
constexpr RealWord DistillateVolumeFlow{51};  // the column specifications D, B, L1 and R on three bases
constexpr RealWord DistillateMoleFlow{52};
constexpr RealWord DistillateMassFlow{53};
constexpr RealWord BottomsVolumeFlow{54};
constexpr RealWord BottomsMoleFlow{55};
constexpr RealWord BottomsMassFlow{56};
constexpr RealWord RefluxVolumeFlow{57};
constexpr RealWord RefluxMoleFlow{58};
constexpr RealWord RefluxMassFlow{59};
constexpr RealWord RefluxVolumeRatio{60};
constexpr RealWord RefluxMoleRatio{61};
constexpr RealWord RefluxMassRatio{62};
constexpr RealWord TopDutyGiven{63};
constexpr RealWord BottomDutyGiven{64};
constexpr RealWord ColumnPressureDrop{65};
constexpr RealWord StagePressureDrop{66};
constexpr RealWord WaterRefluxRatio{67};
constexpr RealWord VapourFractionEstimate{68};  // of the distillate
constexpr RealWord DegreesSubcooled{69};
constexpr RealWord VapourMoleFraction{70};  // RDV on three bases
constexpr RealWord VapourMassFraction{71};
constexpr RealWord VapourVolumeFraction{72};
constexpr RealWord CondenserDutyGiven{73};
constexpr RealWord ReboilerDutyGiven{74};
constexpr RealWord FeedRatio{76};

/// FurnaceType: how the feed furnace is modelled.
namespace Furnace {
enum : Int { None = 0, Heater = 1, OwnStage = 2, OwnStageWithBypass = 3 };
}

/// CondenserType: the kind of condenser at the top of the main column.
namespace Condenser {
enum : Int { TopFeed = -1, None = 0, Total = 1, PartialVapour = 2, Subcooled = 3, PartialBoth = 4 };
}

/// FeedConvention: how a feed enters the column.
namespace FeedEntry {
enum : Int {
    VapourAbove = 1,  // its vapour enters the stage above, its liquid the given stage
    OnStage = 2,
    IntoFurnace = 3,
    VapourOnStage = 5,  // all vapour, or all liquid: only the equation-oriented model distinguishes them
    LiquidOnStage = 6,
};
}

/// The stages that a pressure drop applies to. Main column and strippers have different codes for a whole range.
namespace DropOver {
enum : Int { Stage = 1, StripperSegment = 2, Segment = 3 };
}

}  // namespace tower
