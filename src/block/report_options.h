// The engineer's options for the report on this block: the words of the host's report option record.
#pragma once

#include "block/column_block.h"

namespace tower {

/// "1" or "above 0" after an option is the value that selects it.
enum class ReportOption : Int {
    TotalBalance = 2,  // these two are the mode of a second balance table
    ComponentBalance = 3,
    InputData = 4,
    Results = 5,
    NewPage = 6,  // before the block's heading
    Profiles = 7,
    NoCompositions = 8,        // 1
    Hydraulics = 9,            // above 0
    Enthalpies = 10,           // above 0
    MassFlows = 11,            // 1
    VolumeFlows = 12,          // 1
    NoTargeting = 13,          // 1
    NoHydraulicAnalysis = 14,  // 1
    BasicHydraulics = 15,      // 0: the extended hydraulic results, including the feeds
};

inline Int reportOption(const ColumnBlock& tower, ReportOption word) {
    return tower.host.options[static_cast<Int>(word) - 1];
}

}  // namespace tower
