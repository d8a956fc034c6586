// The index as the engineer who asks for diagnostics sees it. The listings name no section: they follow each other
// as the sections are numbered.
#pragma once

#include <string_view>

#include "eo/index/index.h"

namespace tower {

/// The diagnostic levels from which they are written.
constexpr Int listNumbersFrom = 20, listLayoutFrom = 30;

/// Where each array starts in the pool, from the exported blocks.
void listLayout(Int unit, Int variableWords, Int rowWords);

/// What the arrays hold, item by item.
void listVariables(Int unit, const ColumnSection& section, const SectionIndex& index);
void listRows(Int unit, const ColumnSection& section, const SectionIndex& index);

/// A title between two rules, with an empty line before and after.
void listBanner(Int unit, std::string_view title);

}  // namespace tower
