// What a design specification asked for and what it got, as report and results browser show it.
#pragma once

#include "block/column_block.h"
#include "host/report/report_units.h"

namespace tower {

/// In report units, flows and duties times the report factor.
struct SpecTarget {
    Converted specified, calculated;
};

SpecTarget specTarget(const BlockInput& tower, Int specification);

}  // namespace tower
