// A description of each index array: which items it has an element for, and its labels in the listings.
#pragma once

#include <array>
#include <string_view>

#include "eo/index/arrays.h"

namespace tower {

enum class IndexItem {
    Once,
    Feed,
    VapourDraw,
    LiquidDraw,
    WaterDraw,
    Pressure,
    Heater,
    Cooler,
    StageEfficiency,
    ComponentEfficiency,
    ThermalEfficiency,
    Stage,
    RatedSection,
    RatedTray,
    RatedTrayAndOne,
};

template <class Array>
struct IndexArray {
    Array array;
    IndexItem item;
    std::string_view label;                // in the listing of the layout; empty: not listed there
    std::string_view numberLabel = label;  // in the listings of the numbers
};

/// In the order of the index block. That is the order of the words, except that coolers come before heaters, a
/// stage's total vapour before its total liquid and the water fraction before the vapour pressure.
extern const std::array<IndexArray<VariableArray>, variableArrays> variableTable;
extern const std::array<IndexArray<RowArray>, rowArrays> rowTable;

inline const auto& tableOf(VariableArray) {
    return variableTable;
}
inline const auto& tableOf(RowArray) {
    return rowTable;
}

}  // namespace tower
