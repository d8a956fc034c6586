// The efficiencies of a section. Each value in the input is an entry, and each entry one variable of the model.
// Their order is defined only here; the tables by stage, the start values and the values that the Newton solve
// holds follow it.
#pragma once

#include <vector>

#include "eo/section.h"

namespace tower {

enum class EfficiencyOf { Stage, Component, Thermal };

struct EfficiencyEntry {
    Real value;
    Int first, last;  // its range of stages within the section; the same stage for a single one
    Int component;    // position; 0: all components
    Int thermalCode;  // only for a range of thermal efficiencies, else 0
    Int inputOrder;   // if ranges overlap, the later one applies
};

struct EfficiencyEntries {
    /// Whether the entries are for ranges of stages. If a section has ranges, they replace its values for single
    /// stages.
    bool ranges = false;
    /// Entry n, which is variable n of its kind, has the index n - 1.
    std::vector<EfficiencyEntry> list;
};

/// Returns the ThermalCode for a type in the input.
constexpr Int thermalCodeOf(Int type) {
    return type == 1 ? ThermalCode::Vapour : ThermalCode::Liquid;
}

/// Reads the entries of one kind. The section's stages and components must be set before.
EfficiencyEntries efficiencyEntries(const ColumnSection& section, EfficiencyOf kind);

}  // namespace tower
