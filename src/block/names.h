// What the parts of a tower are called: labels of columns and pumparounds, ids of streams.
#pragma once

#include <optional>
#include <string>

#include "block/column_block.h"
#include "host/text/records.h"

namespace tower {

/// The 12 characters of the label with this pool id; nothing where none was given.
std::optional<std::string> label(Int id);

/// The 8 characters of a stream's id.
std::string streamName(Int stream);

/// The same by way of the stream's record, as report and summary find it.
std::string portName(Int stream);
/// The same by its place among the ports, which count through: inlets, then outlets. Blank for no port.
std::string portName(const ColumnBlock& tower, Int position);
/// The 8 characters of a component's id, by its number in the flowsheet.
std::string componentName(Int component);
/// The 8 characters of the id of a stripper or pumparound; nothing where they have none, or there is no such one.
std::optional<std::string> stripperId(const BlockInput& tower, Int number);
std::optional<std::string> pumparoundId(const BlockInput& tower, Int number);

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
