// Places the index arrays in a block of the host's pool: first those of the variables, then those of the rows.
#include <algorithm>
#include <new>

#include "eo/index/index.h"
#include "eo/index/listings.h"
#include "eo/index/table.h"
#include "host/engine/eqx.h"
#include "host/pool.h"
#include "towermod/towermod.h"

// Sizes one block in the host's pool, places the index arrays in it and exports where they start.
// EQXIDXALC() adds up the lengths that the two tables ask for, allocates and zeroes the block, and
// has place() go through the same tables again. The starts go both to these exported data blocks,
// as pool indices, and to the arrays of the index itself. The layout listing reads the exported
// blocks, so it must come after both place() calls.
int64_t TOWR_EQXIDX[1] = {};
int64_t TOWR_EQXXIDX[tower::variableArrays] = {};
int64_t TOWR_EQXRIDX[tower::rowArrays] = {};

namespace tower {

namespace {

Int length(IndexItem item, const ItemCounts& counts) {
    switch (item) {
        case IndexItem::Once:
            return 1;
        case IndexItem::Feed:
            return counts.feeds;
        case IndexItem::VapourDraw:
            return counts.vapourDraws;
        case IndexItem::LiquidDraw:
            return counts.liquidDraws;
        case IndexItem::WaterDraw:
            return counts.waterDraws;
        case IndexItem::Pressure:
            return counts.pressures;
        case IndexItem::Heater:
            return counts.heaters;
        case IndexItem::Cooler:
            return counts.coolers;
        case IndexItem::StageEfficiency:
            return counts.stageEfficiencies;
        case IndexItem::ComponentEfficiency:
            return counts.componentEfficiencies;
        case IndexItem::ThermalEfficiency:
            return counts.thermalEfficiencies;
        case IndexItem::Stage:
            return counts.stages;
        case IndexItem::RatedSection:
            return counts.ratedSections;
        case IndexItem::RatedTray:
            return counts.ratedTrays;
        case IndexItem::RatedTrayAndOne:
            return counts.ratedTrays + 1;
    }
    return 0;
}

Int words(const auto& table, const ItemCounts& counts) {
    Int sum = 0;
    for (const auto& entry : table) sum += length(entry.item, counts);
    return sum;
}

// Places the arrays back to back, in table order. With start 100 and three feeds, an array per
// feed takes words 100 to 102 and the next one starts at 103. An array of length 0 gets the same
// start as its successor.
void place(const auto& table, const ItemCounts& counts, Int start, Int* exported, auto& arrays) {
    for (const auto& entry : table) {
        const Int elements = length(entry.item, counts);
        // Array values count from 1, the exported block from 0.
        exported[entry.array - 1] = start;
        arrays[entry.array] = poolInts(start, elements);
        start += elements;
    }
}

}  // namespace

void SectionIndex::EQXIDXALC(Int level, Int unit) {
    const Int spareWords = 2 * counts_.liquidDraws;  // at the end of the block, not in an array
    const Int variableWords = words(variableTable, counts_);
    const Int rowWords = words(rowTable, counts_) + spareWords;
    const Int start = EQX_IMALLOC(variableWords + rowWords);
    // Nothing is recorded before this check, so a failed allocation leaves block_ and the exported
    // blocks as they were.
    if (start < 1) throw std::bad_alloc();
    TOWR_EQXIDX[0] = block_.start = start;
    // Numbering starts at 1, so a 0 that stays marks an item without a number.
    std::fill_n(&poolInt(start), variableWords + rowWords, 0);

    place(variableTable, counts_, start, TOWR_EQXXIDX, variables_);
    place(rowTable, counts_, start + variableWords, TOWR_EQXRIDX, rows_);
    if (level >= listLayoutFrom) listLayout(unit, variableWords, rowWords);
}

/// Frees the index block. The exported data blocks keep their old contents.
void SectionIndex::Block::EQXIDXFRE() {
    if (start != 0) EQX_IFREE(start);
}

}  // namespace tower
