// The words of column targeting and of the hydraulic analysis: the choice of key components, and the results. A
// calculation stores the hydraulics and the vapour's maximum, a report pass the other results. More results of the
// calculation are in report.h.
//
// Assumed: that the host's key selection takes its three reals as tolerances, and the meanings of EnthalpyDeficit,
// CarnotFactor, ActualEnthalpyProfile and FloodingApproach. The library only passes and converts them.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord KeyMethod{69};             // of the main column, see KeyChoice
constexpr IntWord StripperKeyEntries{2001};  // entries of the grids 1997 to 2000
constexpr IntWord KeyEntries{2034};          // entries of the lists 2030 to 2033
constexpr IntWord KeyOption{2040};
constexpr IntWord KeyCandidates{2041};  // components of the list 2042

// Lists of integers.
constexpr IntList StripperKeyMethod{132};
constexpr IntList StripperKeyFrom{1997};  // keys in the input: a range of stages, and pair lists of the
constexpr IntList StripperKeyTo{1998};    // two groups of components
constexpr IntList StripperFirstKeys{1999};
constexpr IntList StripperSecondKeys{2000};
constexpr IntList KeyFrom{2030};  // the same for the main column
constexpr IntList KeyTo{2031};
constexpr IntList FirstKeys{2032};
constexpr IntList SecondKeys{2033};
constexpr IntList KeyCandidate{2042};
constexpr IntList StripperKeyOption{2046};
constexpr IntList StripperKeyCandidates{2047};  // a pair list; the pointer may be 0
constexpr IntList KeyText1{2054};               // per stage and component: kind of key, in 4, 4 and 1 characters
constexpr IntList KeyText2{2055};
constexpr IntList KeyText3{2056};

// Lists of reals, by global stage unless they belong to strippers.
constexpr RealList VapourToStage{474};  // the vapour that enters a stage, molar; one of StageHydraulics
constexpr RealList LiquidMassLoad{475};
constexpr RealList VapourMassLoad{476};
constexpr RealList VapourVolumeToStage{487};  // as standard liquid volume
constexpr RealList EnthalpyDeficit{2004};
constexpr RealList MinimumLiquid{2005};  // ideal minimum and hydraulic maximum flows: molar, mass, volume
constexpr RealList MinimumVapour{2006};
constexpr RealList MinimumVapourMass{2007};
constexpr RealList MinimumVapourVolume{2008};
constexpr RealList FloodingApproach{2010};
constexpr RealList MaximumVapour{2011};
constexpr RealList MaximumVapourMass{2012};
constexpr RealList MaximumVapourVolume{2013};
constexpr RealList MinimumLiquidMass{2014};
constexpr RealList MinimumLiquidVolume{2015};
constexpr RealList MaximumLiquid{2017};
constexpr RealList MaximumLiquidMass{2018};
constexpr RealList MaximumLiquidVolume{2019};
constexpr RealList ExergyLoss{2020};
constexpr RealList CarnotFactor{2021};
constexpr RealList ActualEnthalpyProfile{2022};
constexpr RealList StripperKeyTolerance1{2044};  // per stripper, like the single reals below
constexpr RealList StripperKeyTolerance2{2045};
constexpr RealList StripperKeyTolerance3{2048};
constexpr RealList StripperAmbientTemperature{2049};
constexpr RealList ExtendedHydraulics{2059};  // 2059 to 2071: thirteen more hydraulic results by stage
constexpr RealList FeedHydraulics{2077};      // 2077 to 2091: fifteen by material feed

// Single reals.
constexpr RealWord KeyTolerance1{194};  // the host's key selection defines the use of these
constexpr RealWord KeyTolerance2{195};
constexpr RealWord KeyTolerance3{196};
constexpr RealWord AmbientTemperature{197};  // the reference of exergy

/// KeyMethod: how the key components of each stage are found.
namespace KeyChoice {
enum : Int { BySplitFractions = 1, Given = 3 };
}

}  // namespace tower
