// The output units of the equation-oriented engine. devhost/host/output_units.h returns their lines.
#pragma once

#include "host/types.h"

namespace devhost::engine {

constexpr Int standardUnit = 61, errorUnit = 62;

}  // namespace devhost::engine
