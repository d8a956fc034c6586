// Diagnostic listings of the index. They don't name the section, but have the order of the sections.
#pragma once

#include <string_view>

#include "eo/index/index.h"

namespace tower {

/// The lowest diagnostic levels that write the listings.
constexpr Int listNumbersFrom = 20, listLayoutFrom = 30;

/// Lists where the arrays start in the pool, from the exported data blocks.
void listLayout(Int unit, Int variableWords, Int rowWords);

/// Lists the numbers in the arrays, item by item.
void listVariables(Int unit, const ColumnSection& section, const SectionIndex& index);
void listRows(Int unit, const ColumnSection& section, const SectionIndex& index);

/// Writes a title between two rules, with an empty line before and after.
void listBanner(Int unit, std::string_view title);

}  // namespace tower
