// What the parts of a tower are called: labels of columns and pumparounds, ids of streams.
#pragma once

#include <optional>
#include <string>

#include "block/column_block.h"
#include "host/records.h"

namespace tower {

/// The 12 characters of the label with this pool id; nothing where none was given.
std::optional<std::string> label(Int id);

/// The 8 characters of a stream's id.
std::string streamName(Int stream);

/// Messages name a column, stripper or pumparound by its label, or by its number when it has none. The two texts
/// differ in quotes and blanks, so message tables hold both, told apart by these variants.
enum Naming : Int { ByNumber = 0, ByLabel = 1 };
struct Owner {
    Field name;
    Int variant;
};

Owner mainColumnName(const BlockInput& tower);  // "MAIN COLUMN" without a label
Owner stripperName(const BlockInput& tower, Int number);
Owner pumparoundName(const BlockInput& tower, Int number);

}  // namespace tower
