// The parts of ZUDL14S (specification_checks.cpp).
#pragma once

#include "input/check.h"

namespace tower {

void checkSpecifications(const InputCheck&);
/// The host checks the curves itself. It is told which section a curve belongs to.
void checkHeatingCurves(const InputCheck&);

}  // namespace tower
