/*
 * Cuts the reason for a broken-off call into lines of the host's fixed message buffer, and prints
 * them unless the host suppresses the message.
 */
#include "host/guard.h"

#include <algorithm>

#include "host/hdb.h"
#include "host/messages.h"

namespace tower {

void tellBrokenOff(std::string_view routine, std::string_view reason) noexcept {
    constexpr Int number = 9999;  // no routine uses this number for another message
    constexpr std::size_t width = messageLineLength - messageIndent;
    if (HDB_IRRCHK(routine.data(), Bypassed, number, HDB_GLOBAL[Global::MessageLevel], missingInt(), 0, 0, 2,
                   routine.size()) == 0)
        return;
    std::size_t lines = 0;
    for (std::string_view text :
         {std::string_view("THIS CALL OF THE BLOCK WAS BROKEN OFF AND HAS NO RESULTS:"), reason})
        for (; !text.empty() && lines < messageLines; text.remove_prefix(std::min(width, text.size()))) {
            char* const line = HDB_ERROUT + lines++ * messageLineLength;
            // The copy neither pads nor terminates, so without these blanks older text could
            // remain.
            std::fill_n(line, messageLineLength, ' ');
            text.copy(line + messageIndent, width);
        }
    HDB_ERRPRT(static_cast<Int>(lines));
}

}  // namespace tower
