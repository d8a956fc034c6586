// The names of a tower's parts in report lines. Most lines have two layouts: one for a part with an id, and one
// for a part that appears by its number or as "MAIN COLUMN".
#pragma once

#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "block/column_block.h"
#include "report/page.h"

namespace tower {

struct NamedLine {
    Layout plain, withId;
};

struct Name {
    static Name ofMainColumn(const BlockInput& tower);
    static Name ofStripper(const BlockInput& tower, Int number);
    static Name ofPumparound(const BlockInput& tower, Int number);

    /// Prints the line in the layout for this name, which goes between the fields `before` and `after`.
    void print(const NamedLine& line, std::initializer_list<Field> before = {},
               std::initializer_list<Field> after = {}) const;

    std::optional<std::string> id;  // 12 characters for the main column, 8 for other parts
    std::optional<Int> number;      // empty for the main column
};

inline constexpr NamedLine mainColumnBanner = {
    "(/,3X,29('*'),/,3X,'******* MAIN COLUMN ',': *******',/,3X,29('*'),/)",
    "(/,3X,29('*'),/,3X,'******* ',3A4,': *******',/,3X,29('*'),/)"};
inline constexpr Layout stripperIdBanner = "(/,3X,25('*'),/,3X,'******* ',2A4,': *******',/,3X,25('*'),/)";

/// Returns the keyword of a code, counted from 0; blank for a code outside the table.
inline std::string_view keywordOf(std::span<const std::string_view> keywords, Int code) {
    return code >= 0 && code < std::ssize(keywords) ? keywords[code] : "";
}

}  // namespace tower
