// The host's record runtime: numbered units that take text one line at a time. Use write() of host/text/records.h.
#pragma once

#include "host/types.h"

extern "C" HOST_SYMBOL void REC_WRITE(const Int& unit, const char* text, std::size_t length);
