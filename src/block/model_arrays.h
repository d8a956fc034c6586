// The work arrays of the equation-oriented model, whose starts are in the location table like those in
// block/work_arrays.h. The host arranges them and reads the model there. N variables, M equations, NZ nonzeros, C
// column components, S stages.
//
// The distance from an array to the next one is its capacity, so X, the residuals and the nonzeros' rows must each
// be directly before the array with the next number.
#pragma once

#include "block/work_arrays.h"

namespace tower::work {

constexpr RealWork NewtonWork{181};     // N: work array of the host's Newton solver
constexpr RealWork Variables{182};      // N: X
constexpr RealWork LowerBounds{183};    // N
constexpr RealWork UpperBounds{184};    // N
constexpr RealWork StepLimits{185};     // N
constexpr RealWork VariableNames{186};  // 8 words each, eight characters to a word
constexpr RealWork Residuals{187};      // M; N in the in-block Newton solve
constexpr RealWork EquationNames{188};
constexpr IntWork NonzeroRows{190};  // NZ
constexpr IntWork NonzeroColumns{191};
constexpr RealWork JacobianValues{192};
constexpr IntWork FixedFlags{193};  // N: 1 if the variable is fixed
constexpr IntWork PhysicalTypes{194};
constexpr RealWork UnitScales{195};  // N

constexpr RealWork LiquidFractions{196};  // C x S, the component index changes fastest
constexpr RealWork VapourFractions{197};
constexpr RealWork PropertyResults[] = {RealWork{198}, RealWork{199}, RealWork{200},
                                        RealWork{201}, RealWork{202}, RealWork{203}};  // outputs of OPX_THERMO
constexpr RealWork WaterDraws{206};
constexpr IntWork DutyStages{214};
constexpr RealWork EfficiencyStreamFractions{221};  // C x S
constexpr RealWork HeldValues{222};   // N: the values of fixed variables in the in-block Newton solve
constexpr RealWork Duties{223};       // for DutyStages; the strippers' duties follow the main column's
constexpr RealWork MolarMasses{224};  // C
constexpr RealWork SpecificGravities{225};
constexpr RealWork BoilingPoints{226};
constexpr IntWork BoilingOrder{227};

constexpr Int nameWords = 8;

}  // namespace tower::work
