// The state of the host's equation-oriented engine.
#pragma once

#include <cstddef>

#include "host/types.h"

/// Returns a number of the engine. "STD" and "ERR": its two output units; "ITER": the current iteration of its
/// solver, from 1.
extern "C" HOST_SYMBOL Int OPX_INT(const char* keyword, std::size_t length);
