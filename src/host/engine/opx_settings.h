// The state of the host's equation-oriented engine.
#pragma once

#include <cstddef>

#include "host/types.h"

/// "STD" and "ERR": the engine's two output units; "ITER": the current iteration of its solver, from 1.
extern "C" HOST_SYMBOL Int OPX_INT(const char* keyword, std::size_t length);
