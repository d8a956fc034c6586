// Report lines with one value each, so that a group of lines can be written as a table.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "report/page.h"

namespace tower {

/// Whether the report factor applies.
enum Scaling : bool { AsItIs = false, Scaled = true };

struct ValueLine {
    Layout layout;
    Real value;  // in internal units
    Int type;    // physical
    Scaling scaling = AsItIs;
    std::optional<Layout> ifZero = {};  // printed instead of a value of exactly 0
};

inline void print(const ValueLine& line) {
    const Real value = line.scaling == Scaled ? scaled(line.value) : line.value;
    if (line.ifZero && value == 0)
        print(*line.ifZero);
    else
        printValue(line.layout, line.type, value);
}

/// Returns the lines whose values are given.
inline std::vector<ValueLine> givenLines(std::vector<ValueLine> lines) {
    std::erase_if(lines, [](const ValueLine& line) { return !given(line.value); });
    return lines;
}

inline void printAll(std::span<const ValueLine> lines) {
    for (const ValueLine& line : lines) print(line);
}

// Lines for both input and results.
inline constexpr Layout noCondenserLine = "(3X,' NO CONDENSER')", noReboilerLine = "(3X,' NO REBOILER')";
inline constexpr Layout reboilerDutyLine = "(3X,' REBOILER DUTY                ',2X,2A4,9X,5A4)";
inline constexpr Layout dutyLine = "(3X,' DUTY                         ',2X,2A4,9X,5A4)";
inline constexpr Layout temperatureLine = "(3X,' TEMPERATURE                  ',2X,2A4,9X,5A4)";

}  // namespace tower
