// The names in messages: labels of columns and pumparounds, ids of streams.
#include "host/pool.h"
#include "host/xst.h"
#include "input/check.h"

namespace tower {
namespace {

constexpr Int labelWords = 3, streamIdOffset = 5, streamIdWords = 2;

// Falls back to the given name or number if the label is missing or its pool location is below 1.
// The variant picks the message text: stripper 2 without a label gives {2, ByNumber}, which fits a
// text with {I2}.
Owner named(Int label, Field otherwise) {
    const Int location = given(label) ? HDB_LOCATI(label) : 0;
    if (location < 1) return {std::move(otherwise), ByNumber};
    return {unpackText(&poolInt(location), labelWords), ByLabel};
}

Field streamId(Int stream) {
    return unpackText(&poolInt(StreamPlace(stream).descriptor + streamIdOffset), streamIdWords);
}

}  // namespace

Owner InputCheck::mainColumn() const {
    return named(tower.integer(ColumnLabel), "MAIN COLUMN");
}

Owner InputCheck::stripper(Int number) const {
    return named(tower.ints(StripperLabel)[number], number);
}

Owner InputCheck::pumparound(Int number) const {
    return named(tower.ints(PumparoundLabel)[number], number);
}

// Inlets and outlets count from 1, the host's lists from 0.
Field InputCheck::inletId(Int number) const {
    return streamId(host.inletList[number - 1]);
}

Field InputCheck::outletId(Int number) const {
    return streamId(host.outletList[number - 1]);
}

}  // namespace tower
