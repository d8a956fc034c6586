#include "entry/kept_model.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <string_view>

#include "block/words/strippers.h"
#include "host/engine/eqx.h"
#include "host/pool.h"

namespace tower {
namespace {

using namespace configuration;

struct PersistentBlock {
    IntWord handle, location;
    Int wordsBesideNonzeros;

    Int words(const Model& model) const { return model.total().nonzeros + wordsBesideNonzeros; }
    bool exists(const BlockInput& tower) const { return tower.given(handle) && tower.integer(handle) != 0; }

    bool locate(const Model& model) const {
        const Int& id = model.tower.integer(handle);
        if (!exists(model.tower) || HDB_LENTHI(id) < words(model)) return false;
        model.tower.integer(location) = HDB_LOCATI(id);
        return true;
    }

    bool provide(const Model& model) const {
        if (locate(model)) return true;
        const BlockInput& tower = model.tower;
        if (exists(tower)) HDB_ATFREE(tower.integer(handle));
        HDB_SIMBEAD(1);
        HDB_ALLOCI(words(model), tower.integer(handle), tower.integer(location));
        HDB_SIMBEAD(0);
        return exists(tower);
    }
};
constexpr PersistentBlock groups{GroupBlockHandle, GroupBlockLocation, 1},
    rowStarts{RowStartHandle, RowStartLocation, 0};

struct KeptArray {
    void* words;
    Int count;
};

/// Returns the arrays that a build writes. The variables belong to the host and aren't included.
auto builtArrays(const Model& model) {
    const auto [N, M, NZ] = model.total();
    return std::to_array<KeptArray>({
        {model.rows().data(), NZ},
        {model.columns().data(), NZ},
        {model.fixed().data(), N},
        {model.physicalTypes().data(), N},
        {model.lowerBounds().data(), N},
        {model.upperBounds().data(), N},
        {model.stepLimits().data(), N},
        {model.unitScales().data(), N},
        {model.heldValues().data(), N},
        {model.variableName(1), work::nameWords * N},
        {model.equationName(1), work::nameWords * M},
    });
}

/// Returns the size of the stored model. The arrays follow it without gaps.
Counts& keptSize(Int block) {
    return recordsAt<Counts>(poolInts(block), 0, 1)[1];
}

enum class Direction { Keep, Restore };
void copyArrays(const Model& model, Int block, Direction direction) {
    Int* kept = &poolInt(block + wordsOf<Counts>);
    for (const auto& [words, count] : builtArrays(model)) {
        const auto bytes = count * sizeof(Int);
        if (direction == Direction::Keep)
            std::memcpy(kept, words, bytes);
        else
            std::memcpy(words, kept, bytes);
        kept += count;
    }
}

}  // namespace

bool provideGroupBlocks(const Model& model) {
    return groups.provide(model) && rowStarts.provide(model);
}

bool locateGroupBlocks(const Model& model) {
    return groups.locate(model) && rowStarts.locate(model) && model.groupCount() > 0;
}

void keepModel(const Model& model) {
    Int words = wordsOf<Counts>;
    for (const KeptArray& array : builtArrays(model)) words += array.count;
    const Int block = model.tower.integer(KeptModel) = EQX_IMALLOC(words);
    if (block == 0) return;
    keptSize(block) = model.total();
    copyArrays(model, block, Direction::Keep);
}

bool restoreKeptModel(const Model& model) {
    const Int block = model.tower.count(KeptModel);
    if (block != 0 && keptSize(block) == model.total()) {
        copyArrays(model, block, Direction::Restore);
        return true;
    }
    dropKeptModel(model.tower);
    return false;
}

void dropKeptModel(const BlockInput& tower) {
    if (tower.count(KeptModel) != 0) EQX_IFREE(tower.integer(KeptModel));
    tower.integer(KeptModel) = 0;
}

void requireRecheck(const BlockInput& tower) {
    dropKeptModel(tower);
    tower.integer(KeptModel) = missingInt();
}

bool needsRecheck(const BlockInput& tower) {
    return !tower.given(KeptModel);
}

Shape shapeOf(const Model& model) {
    const ColumnBlock& tower = model.tower;
    // Requests change switches in ThermoTable and OptionTable, and the flag for dissolved water. Of these, only
    // the ranges of components belong to the shape.
    struct Range {
        Int first, count;
    };
    const Int sections = tower.count(Strippers) + 1;
    const auto wordsOfTable = [&](const WordTable& table) {
        return Range{tower.INT()[table.start], tower.count(table.words) * sections};
    };
    std::array<Range, 4> leftOut = {Range{ConfigureCount, 1}, wordsOfTable(ThermoTable), wordsOfTable(OptionTable),
                                    Range{tower.INT()[WaterDissolvesFlags], sections}};
    std::ranges::sort(leftOut, {}, &Range::first);

    Shape shape;
    Int next = 1;
    const auto addUpTo = [&](Int end) {
        const auto bytes = static_cast<std::size_t>(end - next) * sizeof(Int);
        const std::string_view part(reinterpret_cast<const char*>(tower.host.ints + next - 1), bytes);
        shape.push_back(std::hash<std::string_view>{}(part));
    };
    for (const Range& range : leftOut) {
        addUpTo(range.first);
        next = range.first + range.count;
    }
    addUpTo(tower.host.intLength + 1);
    for (const auto word :
         {Thermo::FirstDependent, Thermo::LastDependent, Thermo::FirstInLiquid, Thermo::LastInVapour})
        shape.push_back(static_cast<std::size_t>(model.main().thermo()[word]));
    return shape;
}

void forgetBuild(const Model& model) {
    dropKeptModel(model.tower);
    if (groups.exists(model.tower)) poolInt(HDB_LOCATI(model.tower.integer(groups.handle))) = 0;
}

}  // namespace tower
