/*
 * Reads labels and ids from the host's integer pool or the block's input and unpacks them to texts
 * of fixed width. Functions for parts that may lack a name return nothing or blanks, and the Owner
 * functions replace a missing label with a number or a fixed text.
 */
#include "block/names.h"

#include "block/words/strippers.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "host/streams/xst.h"

namespace tower {
namespace {

// A word holds four characters: 12 for a label, 8 for an id.
constexpr Int labelWords = 3, streamIdWords = 2;

// The variant must match the kind of name, because it selects the message text. "MAIN COLUMN" also
// gets ByNumber.
Owner named(Int id, Field otherwise) {
    if (const auto text = label(id)) return {*text, ByLabel};
    return {std::move(otherwise), ByNumber};
}

std::optional<std::string> idIn(const BlockInput& tower, IntWord present, IntList ids, Int number, Int count) {
    if (tower.count(present) < 1 || number < 1 || number > count) return std::nullopt;
    // Each id takes two words, so the id of number 3 starts at word 5. A missing first word means
    // that this item has no id.
    const auto id = tower.ints(ids).from(2 * number - 1);
    if (id[1] == missingInt()) return std::nullopt;
    return unpackText(id.data(), 2);
}

}  // namespace

std::optional<std::string> label(Int id) {
    const Int location = given(id) ? HDB_LOCATI(id) : 0;
    if (location < 1) return std::nullopt;
    return unpackText(&poolInt(location), labelWords);
}

std::string streamName(Int stream) {
    return unpackText(&poolInt(StreamPlace(stream).descriptor + StreamRecord::Id), streamIdWords);
}

std::string portName(Int stream) {
    return unpackText(&poolInt(recordOf(stream) + StreamRecord::Id), streamIdWords);
}

std::string portName(const ColumnBlock& tower, Int position) {
    const auto& host = tower.host;
    if (position < 1 || position > host.inlets + host.outlets) return std::string(8, ' ');
    // Positions count from 1, but the host's lists from 0. With two inlets, position 3 is
    // outletList[0].
    return portName(position <= host.inlets ? host.inletList[position - 1]
                                            : host.outletList[position - host.inlets - 1]);
}

std::string componentName(Int component) {
    if (component < 1 || component > hostComponentCount()) return std::string(8, ' ');
    // Two words per id: component 1 starts 1 word after the offset, component 2 starts 3 words
    // after it.
    return unpackText(&poolInt(HDB_IPOFF4[ComponentNames::Ids] + 2 * component - 1), 2);
}

std::optional<std::string> stripperId(const BlockInput& tower, Int number) {
    return idIn(tower, StrippersHaveIds, StripperIds, number, tower.count(Strippers));
}

std::optional<std::string> pumparoundId(const BlockInput& tower, Int number) {
    return idIn(tower, PumparoundsHaveIds, PumparoundIds, number, tower.count(Pumparounds));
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
