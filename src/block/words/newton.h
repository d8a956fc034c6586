// The words that only the in-block Newton solve reads.
#pragma once

#include "block/words/kinds.h"

namespace tower {

constexpr IntWord NewtonOption1{1493};  // passed to the host's solver
constexpr IntWord NewtonOption2{1494};
constexpr IntWord NewtonListings{1851};       // missing: none
constexpr IntWord NewtonListedUpTo{1852};     // the last iteration with complete lists of variables and residuals
constexpr IntWord NewtonLargestDetail{1853};  // largest residuals: 1 alone, 2 with variables, 3 with derivatives

}  // namespace tower
