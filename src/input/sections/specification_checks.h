// The checks of "SPEC" and heating-curve sentences, see zudl14s.cpp.
#pragma once

#include "input/check.h"

namespace tower {

void checkSpecifications(const InputCheck&);
/// The host judges these; the tower tells it which section a curve belongs to.
void checkHeatingCurves(const InputCheck&);

}  // namespace tower
