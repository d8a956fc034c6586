// The words of design specifications and of manipulated variables.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord Varies{156};       // separate manipulated variables, lists 146 to 154
constexpr IntWord DesignSpecs{189};  // lists 157 to 183; each specification may have a manipulated variable

// Lists of integers.
constexpr IntList VaryId{146};  // separate manipulated variables
constexpr IntList VaryCode{147};
constexpr IntList VaryStripper{151};
constexpr IntList VaryStage{152};
constexpr IntList VaryPumparound{153};
constexpr IntList VaryFeed{154};
constexpr IntList SpecId{157};  // design specifications
constexpr IntList SpecType{158};
constexpr IntList SpecStripper{162};
constexpr IntList SpecStage{163};
constexpr IntList SpecBaseStage{164};
constexpr IntList SpecStreams{165};  // pair lists: count and start of the numbers
constexpr IntList SpecBaseStreams{166};
constexpr IntList SpecComponents{167};
constexpr IntList SpecBaseComponents{168};
constexpr IntList SpecPhase{169};
constexpr IntList SpecBasePhase{170};
constexpr IntList SpecPropertySet{171};
constexpr IntList SpecBasePropertySet{172};
constexpr IntList SpecBasis{174};
constexpr IntList SpecBaseStripper{175};
constexpr IntList SpecHeatStream{176};
constexpr IntList SpecBaseHeatStream{177};
constexpr IntList SpecVaryCode{178};  // the manipulated variable in a specification's entry
constexpr IntList SpecVaryStripper{179};
constexpr IntList SpecVaryStage{180};
constexpr IntList SpecVaryPumparound{181};
constexpr IntList SpecQualifier{182};
constexpr IntList SpecVaryFeed{183};

// Lists of reals.
constexpr RealList SpecValue{159};
constexpr RealList SpecScale{160};
constexpr RealList SpecWeight{161};
constexpr RealList SpecFactor{173};
constexpr RealList VaryLower{184};
constexpr RealList VaryUpper{185};
constexpr RealList VaryStep{186};
constexpr RealList VaryValue{368};   // manipulated variables: start values, then results, kept for the next run
constexpr RealList SpecResult{386};  // the calculated value of the specified quantity

}  // namespace tower
