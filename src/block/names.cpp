#include "block/names.h"

#include "block/words/strippers.h"
#include "host/pool.h"
#include "host/xst.h"

namespace tower {
namespace {

constexpr Int labelWords = 3, streamIdOffset = 5, streamIdWords = 2;

Owner named(Int id, Field otherwise) {
    if (const auto text = label(id)) return {*text, ByLabel};
    return {std::move(otherwise), ByNumber};
}

}  // namespace

std::optional<std::string> label(Int id) {
    const Int location = given(id) ? HDB_LOCATI(id) : 0;
    if (location < 1) return std::nullopt;
    return unpackText(&poolInt(location), labelWords);
}

std::string streamName(Int stream) {
    return unpackText(&poolInt(StreamPlace(stream).descriptor + streamIdOffset), streamIdWords);
}

Owner mainColumnName(const BlockInput& tower) {
    return named(tower.integer(ColumnLabel), "MAIN COLUMN");
}

Owner stripperName(const BlockInput& tower, Int number) {
    return named(tower.ints(StripperLabel)[number], number);
}

Owner pumparoundName(const BlockInput& tower, Int number) {
    return named(tower.ints(PumparoundLabel)[number], number);
}

}  // namespace tower
