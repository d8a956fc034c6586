// The work arrays of the equation-oriented model, behind the location table like those of block/work_arrays.h. The
// host lays them out and reads the model there. N variables, M equations, NZ nonzeros, C column components, S
// stages.
//
// The distance from an array to its neighbour is its capacity, so X, the residuals and the nonzeros' rows must
// each lie directly before the array with the next number.
#pragma once

#include "block/work_arrays.h"

namespace tower::work {

constexpr RealWork NewtonWork{181};     // N: the host's Newton solver works in it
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
constexpr IntWork FixedFlags{193};  // N: 1 where the variable is fixed
constexpr IntWork PhysicalTypes{194};
constexpr RealWork UnitScales{195};  // N

constexpr RealWork LiquidFractions{196};  // C x S, the component running fastest
constexpr RealWork VapourFractions{197};
constexpr RealWork PropertyResults[] = {RealWork{198}, RealWork{199}, RealWork{200},
                                        RealWork{201}, RealWork{202}, RealWork{203}};  // outputs of OPX_THERMO
constexpr RealWork WaterDraws{206};
constexpr IntWork DutyStages{214};
constexpr RealWork EfficiencyStreamFractions{221};  // C x S
constexpr RealWork HeldValues{222};                 // N: where the in-block Newton solve holds a fixed variable
constexpr RealWork Duties{223};       // beside DutyStages; the strippers' stand behind the main column's
constexpr RealWork MolarMasses{224};  // C
constexpr RealWork SpecificGravities{225};
constexpr RealWork BoilingPoints{226};
constexpr IntWork BoilingOrder{227};

constexpr Int nameWords = 8;

}  // namespace tower::work
