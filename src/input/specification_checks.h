// The parts of ZUDL14S (specification_checks.cpp).
#pragma once

#include "input/check.h"

namespace tower {

void checkSpecifications(const InputCheck&);
/// Passes each curve and its section to the host, which checks the curve.
void checkHeatingCurves(const InputCheck&);

}  // namespace tower
