// The host's routines for the names of a model (ids of streams and components, text functions), and for the duty
// of a heat stream.
#include "host/engine/model_names.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "block/model_arrays.h"
#include "devhost/host/answers.h"
#include "devhost/host/host.h"
#include "devhost/host/ports.h"
#include "devhost/host/streams.h"
#include "devhost/host/text.h"
#include "host/engine/utility_names.h"

namespace devhost {

namespace {

// The ports of one block at a time, in the order in which ports::connect got them. Until its first
// call, the block is 0 and both lists are empty.
struct Connected {
    Int block = 0;
    std::vector<Int> inlets, outlets;
} connected;

void checkBlock(Int block) {
    if (block != connected.block) throw std::invalid_argument("the flowsheet has no such block");
}

}  // namespace

// Replaces the block and both lists together, so checkBlock no longer accepts a block that was
// connected earlier.
void ports::connect(Int block, const std::vector<Int>& inlets, const std::vector<Int>& outlets) {
    connected = {block, inlets, outlets};
}

}  // namespace devhost

using namespace devhost;

void KNFBLK_INQ_EOFORM(const Int& block, Int& form) {
    checkBlock(block);
    form = answers().namesAfterStreams ? 1 : 0;
}

void KNFBLK_INQ_STRMNAME(const Int& block, const Int& direction, const Int& port, const Int& kind, char* name,
                         std::size_t nameLength) {
    checkBlock(block);
    Int number = 0;
    // Ports are numbered from 1 within their kind: && stops before ++number at a stream of the
    // other kind. With the inlets material, heat, material, port 2 of kind 1 is the third inlet.
    for (const Int stream : direction == 1 ? connected.inlets : connected.outlets)
        if (streams::isMaterial(stream) == (kind == 1) && ++number == port)
            return fillText(streams::id(stream), name, nameLength);
    throw std::out_of_range("the block has no port " + std::to_string(port) + " of this kind");
}

// Here the inlet's number counts material and heat streams together, unlike the port in
// KNFBLK_INQ_STRMNAME. at() throws for a number outside the list, 0 included.
void CU_GETQHS(const Int&, const Int& inlet, Real& duty, Int& status) {
    const Int stream = connected.inlets.at(inlet - 1);
    if (streams::isMaterial(stream)) throw std::invalid_argument(streams::id(stream) + " is no heat stream");
    duty = streams::duty(stream);
    status = 0;
}

void OPX_COMPABBR(const Int& components, const Int* list, char* names, Int& errors, std::size_t nameLength) {
    for (Int c = 0; c < components; ++c, names += nameLength) {
        // An unknown component gets an empty name, so that the later names keep their places.
        // Errors add to the caller's count, which isn't reset here.
        const bool known = list[c] >= 1 && list[c] <= model().size();
        fillText(known ? model()[static_cast<int>(list[c] - 1)].id : "", names, nameLength);
        if (!known) ++errors;
    }
}

void OPX_BAR2DASH(char* text, std::size_t length) {
    std::replace(text, text + length, '_', '-');
}

void OPX_BLNK2BAR(char* text, std::size_t length) {
    // Stops after the last character that isn't a blank, so the padding stays blank: "A B  "
    // becomes "A_B  ".
    std::replace(text, text + OPX_STRLEN(text, length), ' ', '_');
}

void OPX_UPPER(char* result, std::size_t resultLength, const char* text, std::size_t length) {
    std::string upper(text, length);
    // The cast is needed because toupper is undefined for negative values other than EOF, which a
    // plain char can have.
    for (char& c : upper) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
    fillText(upper, result, resultLength);
}

Int OPX_STRLEN(const char* text, std::size_t length) {
    while (length > 0 && text[length - 1] == ' ') --length;
    return static_cast<Int>(length);
}

/// Packs a name. devhost finds variables by their names, so a long name may use its whole entry, not only the
/// given words.
void SCV_STR2R8(const char* text, Real* packed, const Int& words, std::size_t length) {
    const std::string name = trimmed({text, length});
    // For 2 words of 8 bytes, at least 16 bytes are filled. A name of 20 characters takes 20 if an
    // entry is that long, so the caller's array must have room for more than its words.
    const std::size_t least = words * sizeof(Real);
    constexpr std::size_t entry = tower::work::nameWords * sizeof(Real);
    fillText(name, reinterpret_cast<char*>(packed), std::max(least, std::min(name.size(), entry)));
}

void SCV_STR2I4(const char* text, Int* packed, const Int& words, std::size_t length) {
    packText({text, length}, packed, words);
}

void SCV_I42STR(const Int* packed, const Int& words, char* text, std::size_t length) {
    fillText(unpackTrimmed(packed, words), text, length);
}

void UTL_BLOCKEON(const Int&, const Int& result, const Int*, const Int*, const Int* id1, const Int*, const Int*,
                  char* name, const char* blockId, Real&, Int*, std::size_t nameLength,
                  std::size_t blockIdLength) {
    using namespace devhost;
    // Block B1, result 2 and the id CW give B1.UTILITY_2_CW.
    fillText(
        trimmed({blockId, blockIdLength}) + ".UTILITY_" + std::to_string(result) + "_" + unpackTrimmed(id1, 2),
        name, nameLength);
}
