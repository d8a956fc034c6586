// Ends the calculation of a block in a set-up step.
#pragma once

#include "host/ku.h"
#include "host/messages.h"

namespace tower {

/// The error code for all faults in the input.
constexpr Int blockBypassed = -1;

/// Issues a message, stores the error code in KU_NTCOL6 (Ntcol6::Error), and returns it.
inline Int bypass(const Messages& messages, Int number, std::initializer_list<Field> fields = {},
                  Int variant = 0) {
    calculationError() = blockBypassed;
    messages.issue(number, fields, variant);
    return blockBypassed;
}

}  // namespace tower
