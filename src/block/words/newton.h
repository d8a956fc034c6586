// The words that only the in-block Newton solve reads.
#pragma once

#include "block/words/kinds.h"

namespace tower {

constexpr IntWord NewtonOption1{1493};  // handed on to the host's solver
constexpr IntWord NewtonOption2{1494};
constexpr IntWord NewtonListings{1851};       // missing: none
constexpr IntWord NewtonListedUpTo{1852};     // the last iteration whose variables and residuals are listed whole
constexpr IntWord NewtonLargestDetail{1853};  // the largest residuals: 1 they, 2 their variables, 3 derivatives

}  // namespace tower
