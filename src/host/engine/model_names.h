// Host routines for the names in an equation-oriented model (their form, the streams and components in them, and
// how they are packed), and for the duty of a heat stream.
#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>

#include "host/types.h"

extern "C" {
/// Returns the form of the names. 1: they contain the block's streams, pumparounds and strippers.
HOST_SYMBOL void KNFBLK_INQ_EOFORM(const Int& block, Int& form);
/// Returns the id of the stream on a port. `direction`: 1 inlet, -1 outlet; `kind`: 1 material, 2 heat; the ports
/// of each kind count from 1.
HOST_SYMBOL void KNFBLK_INQ_STRMNAME(const Int& block, const Int& direction, const Int& port, const Int& kind,
                                     char* name, std::size_t nameLength);

/// Returns short names of components, 12 characters each; `nameLength` is the length of one name. A failure
/// increases `errors`.
HOST_SYMBOL void OPX_COMPABBR(const Int& components, const Int* list, char* names, Int& errors,
                              std::size_t nameLength);
/// Changes a text in place: '_' to '-', or a blank within the text to '_'.
HOST_SYMBOL void OPX_BAR2DASH(char* text, std::size_t length);
HOST_SYMBOL void OPX_BLNK2BAR(char* text, std::size_t length);
/// Converts a text to upper case; the result has 80 characters.
/// Assumed: the result and its length are the first arguments.
HOST_SYMBOL void OPX_UPPER(char* result, std::size_t resultLength, const char* text, std::size_t length);
/// Returns the length of a text without the blanks at its end.
HOST_SYMBOL Int OPX_STRLEN(const char* text, std::size_t length);

/// Packs a name of the model into its entry of eight real words, which the caller has filled with blanks. A host
/// may use any part of the entry: the library reads only its first 40 characters, for the listings of the in-block
/// Newton solve.
/// Assumed: a real word contains eight characters, and at least `words` of them are written.
HOST_SYMBOL void SCV_STR2R8(const char* text, Real* packed, const Int& words, std::size_t length);
/// Packs a text into `words` integer words (four characters each), or unpacks it.
/// Assumed: the arguments of SCV_I42STR are the packed words, their number and the text.
HOST_SYMBOL void SCV_STR2I4(const char* text, Int* packed, const Int& words, std::size_t length);
HOST_SYMBOL void SCV_I42STR(const Int* packed, const Int& words, char* text, std::size_t length);

/// Returns the duty of the heat stream on an inlet of the running block, counted over all inlets; `one` is 1.
HOST_SYMBOL void CU_GETQHS(const Int& one, const Int& inlet, Real& duty, Int& status);
}

namespace tower {

inline std::string usedText(std::string_view text) {
    const Int used = std::max<Int>(OPX_STRLEN(text.data(), text.size()), 0);
    return std::string(text.substr(0, used));
}

inline Real heatStreamDuty(Int inlet) {
    Real duty = 0;
    Int status = 0;
    CU_GETQHS(1, inlet, duty, status);
    return duty;
}

}  // namespace tower
