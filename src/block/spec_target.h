// The specified and the calculated value of a design specification, for report and results browser.
#pragma once

#include "block/column_block.h"
#include "host/report/report_units.h"

namespace tower {

/// In report units; flows and duties are multiplied by the report factor.
struct SpecTarget {
    Converted specified, calculated;
};

SpecTarget specTarget(const BlockInput& tower, Int specification);

}  // namespace tower
