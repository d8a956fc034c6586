#include "eo/derivatives/forward.h"

#include <cstdio>
#include <stdexcept>

#include "host/text/records.h"

namespace tower {

Forward::Forward(const Pass& pass) : pass_(pass) {
    if (pass.directions <= maxDirections) return;
    // The plans of passes.h never have so many directions, which would write beyond the end of every Number.
    std::puts(listRecord({"Parameter g_p_ is greater than g_pmax_"}).c_str());
    throw std::length_error("A PASS HAS TOO MANY DERIVATIVE DIRECTIONS.");
}

}  // namespace tower
