// The words of side strippers, pumparounds and runbacks, and of the table of connections that they form.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord Pumparounds{2};          // pumparounds of the input
constexpr IntWord StripperStageTotal{25};  // total for all strippers, from the input
constexpr IntWord PumparoundEntries{92};   // entries of the pumparound lists 79 to 90
constexpr IntWord StripperEntries{133};    // entries of the stripper lists 104 to 131
constexpr IntWord StripperTemperatureEstimates{137};
constexpr IntWord StripperLiquidEstimates{141};
constexpr IntWord StripperVapourEstimates{145};
constexpr IntWord StripperFeedItems{334};  // entries of the stripper feeds 328 to 331
constexpr IntWord Runbacks{528};           // liquid flows given between stages, lists 522 to 527
constexpr IntWord StripperSecondLiquidRanges{1130};
constexpr IntWord StripperPropertySections{1159};  // stage ranges with separate property options
constexpr IntWord StripperPressureWidth{1180};     // strippers in a row of the grid 1182
constexpr IntWord StripperPressureEntries{1183};   // entries of the shared stages 1181 and the grid 1182
constexpr IntWord StripperStreamItems{1201};
constexpr IntWord PumparoundStreams{1207};
constexpr IntWord StrippersHaveIds{1393};
constexpr IntWord PumparoundsHaveIds{1395};
constexpr IntWord StripperPressureDropWidth{1873};
constexpr IntWord StripperPressureDropSegments{1878};

// Lists of integers.
constexpr IntList PumparoundNumber{77};
constexpr IntList PumparoundLabel{78};
constexpr IntList PumparoundDrawStage{79};
constexpr IntList PumparoundReturnStage{80};
constexpr IntList PumparoundKind{81};  // see PumparoundDraw
constexpr IntList PumparoundHeatInlet{88};
constexpr IntList PumparoundHeatOutlet{89};
constexpr IntList PumparoundIdentifier{90};  // like HeaterIdentifier
constexpr IntList StripperNumber{102};
constexpr IntList StripperLabel{103};
constexpr IntList StripperStages{104};
constexpr IntList StripperDrawStage{105};    // main-column stage whose liquid feeds the stripper
constexpr IntList StripperReturnStage{106};  // main-column stage that receives the stripper's vapour
constexpr IntList StripperBottomsOutlet{107};
constexpr IntList StripperSteamInlet{111};
constexpr IntList StripperBottomsReturnStage{113};
constexpr IntList StripperHeatInlet{120};
constexpr IntList StripperHeatOutlet{121};
constexpr IntList StripperReturnHeatInlet{122};
constexpr IntList StripperReturnHeatOutlet{123};
constexpr IntList StripperIdentifier{126};  // like HeaterIdentifier
constexpr IntList StripperTemperatureEstimateStage{135};
constexpr IntList StripperLiquidEstimateStage{139};
constexpr IntList StripperVapourEstimateStage{143};
constexpr IntList StripperFeedStage{328};
constexpr IntList FromSection{503};  // connections between stages (block/connections.h)
constexpr IntList FromStage{504};
constexpr IntList ToSection{505};
constexpr IntList ToStage{506};
constexpr IntList ConnectionClass{507};
constexpr IntList ConnectionHeatInlet{510};
constexpr IntList ConnectionHeatOutlet{511};
constexpr IntList ConnectionPhase{515};  // 1 vapour, otherwise liquid
constexpr IntList ConnectionSpec{516};
constexpr IntList ConnectionStripper{519};
constexpr IntList RunbackStage{522};
constexpr IntList RunbackPumparound{526};  // the pumparound whose flow is varied for the runback
constexpr IntList RunbackDutyStage{527};   // the stage whose duty is varied for the runback
constexpr IntList StripperSecondLiquidFrom{1128};
constexpr IntList StripperSecondLiquidTo{1129};
constexpr IntList StripperPropertySectionStart{1151};  // by row; end and options are stripper grids
constexpr IntList StripperPropertySectionEnd{1152};
constexpr IntList StripperPropertySectionOptions{1153};  // 1153 to 1157
constexpr IntList StripperPressureStage{1181};
constexpr IntList StripperStreamOutlet{1193};
constexpr IntList StripperStreamMode{1194};
constexpr IntList StripperStreamStage{1195};
constexpr IntList StripperStreamPhase{1197};
constexpr IntList StripperStreamState{1198};  // of the returned liquid: 1 or missing: after its exchanger
constexpr IntList PumparoundStreamNumber{1202};
constexpr IntList PumparoundStreamOutlet{1203};
constexpr IntList PumparoundStreamCode{1204};  // -1: taken at the draw, otherwise at the return
constexpr IntList StripperIds{1394};           // two words each
constexpr IntList PumparoundIds{1396};
constexpr IntList StripperPressureDropId{1874};
constexpr IntList StripperPressureDropFrom{1875};
constexpr IntList StripperPressureDropTo{1876};
constexpr IntList StripperPressureDropKind{1890};  // per stripper
constexpr IntList StripperPressureSource{2233};    // per stripper: main-column stage that supplied its pressure

// Lists of reals.
constexpr RealList PumparoundVolumeFlow{82};
constexpr RealList PumparoundMoleFlow{83};
constexpr RealList PumparoundMassFlow{84};
constexpr RealList PumparoundDuty{85};
constexpr RealList PumparoundTemperature{86};        // return temperature
constexpr RealList PumparoundTemperatureChange{87};  // return minus draw temperature
constexpr RealList StripperBottomsVolumeFlow{108};
constexpr RealList StripperBottomsMoleFlow{109};
constexpr RealList StripperBottomsMassFlow{110};
constexpr RealList StripperDuty{112};  // reboiler duty
constexpr RealList StripperReturnVolumeFlow{114};
constexpr RealList StripperReturnMoleFlow{115};
constexpr RealList StripperReturnMassFlow{116};
constexpr RealList StripperReturnDuty{117};
constexpr RealList StripperReturnTemperature{118};
constexpr RealList StripperReturnTemperatureChange{119};  // return minus draw temperature
constexpr RealList StripperPressureDrop{124};
constexpr RealList StripperStagePressureDrop{125};
constexpr RealList StripperDrawVolumeFlow{128};
constexpr RealList StripperDrawMoleFlow{129};
constexpr RealList StripperDrawMassFlow{130};
constexpr RealList StripperFeedRatio{131};
constexpr RealList StripperTemperatureEstimate{136};
constexpr RealList StripperLiquidEstimate{140};
constexpr RealList StripperVapourEstimate{144};
constexpr RealList StripperFeedMoleFlow{329};
constexpr RealList StripperFeedMassFlow{330};
constexpr RealList StripperFeedVolumeFlow{331};
constexpr RealList ConnectionMoleFlow{508};  // given values of the connections
constexpr RealList ConnectionDuty{509};
constexpr RealList ConnectionGivenTemperature{512};
constexpr RealList ConnectionGivenChange{513};
constexpr RealList ConnectionGivenMassFlow{517};
constexpr RealList ConnectionGivenVolumeFlow{518};
constexpr RealList RunbackMoleFlow{523};
constexpr RealList RunbackMassFlow{524};
constexpr RealList RunbackVolumeFlow{525};
constexpr RealList StripperGivenPressure{1182};
constexpr RealList StripperPressureDropValue{1877};

/// PumparoundKind: the liquid that a pumparound takes from its draw stage. Any other value means a part of it.
namespace PumparoundDraw {
enum : Int { WholeLiquid = 2 };
}

/// StripperStreamMode: the stream of a stripper that a pseudo stream shows.
namespace StripperStream {
enum : Int { TopVapour = 1, TopLiquid = 2, GivenStage = 3, BottomLiquid = 4 };
}

}  // namespace tower
