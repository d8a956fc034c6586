// The names of a tower's parts: labels of columns and pumparounds, ids of streams.
#pragma once

#include <optional>
#include <string>

#include "block/column_block.h"
#include "host/text/records.h"

namespace tower {

/// Returns the 12 characters of the label with this handle; nothing if there is no label.
std::optional<std::string> label(Int id);

/// Returns the 8 characters of a stream's id.
std::string streamName(Int stream);

/// Returns the same 8 characters, but finds the stream with HDB_LOCATM instead of XST_LOCATS.
std::string portName(Int stream);
/// Returns the id of the stream at a position among the ports: first all inlets, then all outlets. The text is
/// blank if there is no such port.
std::string portName(const ColumnBlock& tower, Int position);
/// Returns the 8 characters of a component's id, by its number in the flowsheet.
std::string componentName(Int component);
/// Returns the 8 characters of a stripper's or pumparound's id; nothing if it has no id or doesn't exist.
std::optional<std::string> stripperId(const BlockInput& tower, Int number);
std::optional<std::string> pumparoundId(const BlockInput& tower, Int number);

/// Messages name a column, stripper or pumparound by its label, or by its number if it has no label. The two texts
/// differ in quotes and blanks, so message tables contain both, and these variants select one.
enum Naming : Int { ByNumber = 0, ByLabel = 1 };
struct Owner {
    Field name;
    Int variant;
};

Owner mainColumnName(const BlockInput& tower);  // "MAIN COLUMN" without a label
Owner stripperName(const BlockInput& tower, Int number);
Owner pumparoundName(const BlockInput& tower, Int number);

}  // namespace tower
