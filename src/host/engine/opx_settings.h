// What the host's equation-oriented engine tells of its own state.
#pragma once

#include <cstddef>

#include "host/types.h"

/// "STD" and "ERR": its two output units; "ITER": the iteration that its solver is in, from 1.
extern "C" HOST_SYMBOL Int OPX_INT(const char* keyword, std::size_t length);
