// The host's output: numbered units to which text is written one line at a time. Use write() of
// host/text/records.h.
#pragma once

#include "host/types.h"

/// Assumed: the host adds this routine; it writes the text as one record to the unit.
extern "C" HOST_SYMBOL void REC_WRITE(const Int& unit, const char* text, std::size_t length);
