// How a set-up step ends the calculation of its block.
#pragma once

#include "host/ku.h"
#include "host/messages.h"

namespace tower {

/// The error code that every faulty input ends with.
constexpr Int blockBypassed = -1;

/// Leaves the code where the column solver and the driver look for it, tells the engineer why, and answers the
/// code.
inline Int bypass(const Messages& messages, Int number, std::initializer_list<Field> fields = {},
                  Int variant = 0) {
    KU_NTCOL6[Ntcol6::Error] = blockBypassed;
    messages.issue(number, fields, variant);
    return blockBypassed;
}

}  // namespace tower
