// The stages of a section in a table, and the numbers that the table shows for them.
#pragma once

#include <vector>

#include "host/types.h"

namespace tower {

struct ReportedStages {
    Int first;      // global number of the section's top stage
    Int inSection;  // all stages of the section
    Int direction;  // of the numbering: 1 from the top, -1 from the bottom. Rows always run from the top
    std::vector<Int> list = {};  // global numbers, ascending

    Int rows() const { return static_cast<Int>(list.size()); }
    /// Returns the global number of the stage in a row; rows count from 1.
    Int global(Int row) const { return list[row - 1]; }
    Int fromTop(Int row) const { return global(row) - first + 1; }
    Int number(Int row) const { return direction < 0 ? inSection + 1 - fromTop(row) : fromTop(row); }
};

}  // namespace tower
