// What the host knows of the names in an equation-oriented model: their form, the streams and components that they
// mention, and how they are handed over.
#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>

#include "host/types.h"

extern "C" {
/// `form` 1: the block's variables are to be named after its streams, pumparounds and strippers.
HOST_SYMBOL void KNFBLK_INQ_EOFORM(const Int& block, Int& form);
/// The id of the stream on a port. `direction`: 1 inlet, -1 outlet; `kind`: 1 material, 2 heat; each kind counts
/// its ports from 1.
HOST_SYMBOL void KNFBLK_INQ_STRMNAME(const Int& block, const Int& direction, const Int& port, const Int& kind,
                                     char* name, std::size_t nameLength);

/// Short names of components, 12 characters each; `nameLength` is that of one. A failure raises `errors`.
HOST_SYMBOL void OPX_COMPABBR(const Int& components, const Int* list, char* names, Int& errors,
                              std::size_t nameLength);
/// In place: '_' becomes '-'; a blank within the text becomes '_'.
HOST_SYMBOL void OPX_BAR2DASH(char* text, std::size_t length);
HOST_SYMBOL void OPX_BLNK2BAR(char* text, std::size_t length);
/// A function whose result is a text of 80 characters.
/// Assumed: the place of the result and its length go first.
HOST_SYMBOL void OPX_UPPER(char* result, std::size_t resultLength, const char* text, std::size_t length);
/// The length without the blanks at the end.
HOST_SYMBOL Int OPX_STRLEN(const char* text, std::size_t length);

/// A name of the model into its entry of eight real words, which the caller has blanked. How much of the entry a
/// host uses is its own affair: the tower never reads a packed name.
/// Assumed: a real word takes eight characters, and `words` of them are written at least.
HOST_SYMBOL void SCV_STR2R8(const char* text, Real* packed, const Int& words, std::size_t length);
/// A text into so many integer words (four characters each), and back.
/// Assumed: SCV_I42STR has the words, their number, then the text.
HOST_SYMBOL void SCV_STR2I4(const char* text, Int* packed, const Int& words, std::size_t length);
HOST_SYMBOL void SCV_I42STR(const Int* packed, const Int& words, char* text, std::size_t length);

/// The duty of the heat stream on an inlet of the running block, counted over all inlets; `one` is 1.
HOST_SYMBOL void CU_GETQHS(const Int& one, const Int& inlet, Real& duty, Int& status);
}

namespace tower {

inline std::string usedText(std::string_view text) {
    const Int used = std::max<Int>(OPX_STRLEN(text.data(), text.size()), 0);
    return std::string(text.substr(0, static_cast<std::size_t>(used)));
}

inline Real heatStreamDuty(Int inlet) {
    Real duty = 0;
    Int status = 0;
    CU_GETQHS(1, inlet, duty, status);
    return duty;
}

}  // namespace tower
