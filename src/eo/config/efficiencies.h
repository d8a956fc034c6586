// The efficiencies of a section. Each value that the engineer gave is an entry, and each entry one variable of the
// model. They are enumerated here and nowhere else: the tables by stage, the start values and the values that the
// Newton solve holds all follow this order.
#pragma once

#include <vector>

#include "eo/section.h"

namespace tower {

enum class EfficiencyOf { Stage, Component, Thermal };

struct EfficiencyEntry {
    Real value;
    Int first, last;  // its stage twice, or its range within the section's stages
    Int component;    // position; 0 unless it is a component's
    Int thermalCode;  // of a thermal range
    Int inputOrder;   // where ranges overlap, the later one holds
};

struct EfficiencyEntries {
    /// Ranges of stages. Where the section has any, they replace its values for single stages.
    bool ranges = false;
    /// Entry n, which is variable n of its kind, stands at n - 1.
    std::vector<EfficiencyEntry> list;
};

/// Of a type in the input.
constexpr Int thermalCodeOf(Int type) {
    return type == 1 ? ThermalCode::Vapour : ThermalCode::Liquid;
}

/// Needs the section's stages and components.
EfficiencyEntries efficiencyEntries(const ColumnSection& section, EfficiencyOf kind);

}  // namespace tower
