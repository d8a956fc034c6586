// The host's records in the pool that the library reads directly: for a block, a stream and the run. The records
// of property sets are in streams/property_set.h.
//
// Word w of a record is the pool word at its location + w. The offset of a vector is also counted from the
// record's location. Lists that a word refers to by a handle have a separate location.
#pragma once

#include "host/pool.h"

namespace tower {

namespace BlockRecord {
enum Word : Int {
    Description = 2,
    IdOffset = 7,
    IntegersOffset = 13,
    InletCount = 16,
    InletsOffset = 17,  // of the references to their streams
    OutletCount = 18,
    OutletsOffset = 19,
    HeatInletCount = 21,  // heat streams are the last inlets and outlets
    HeatOutletCount = 22,
    MessageBuffer = 36,
};
}

namespace StreamRecord {
enum : Int { Id = 5 /* two words */ };
}

/// The record of the whole run. These words are the handles of other records.
namespace GlobalRecord {
constexpr Int handle = 2;
enum : Int {
    HenrySets = 37,  // their count, then name (two words) and number of each
    RunName = 98,
    ReportOptions = 166,
    PropertyScalers = 185,
};
}  // namespace GlobalRecord
namespace RunNameRecord {
enum : Int { NameOffset = 5 };
}
/// Assumed: both words count from the record's location, as in a block's record.
namespace RunReportRecord {
enum : Int { ComponentBasis = 1, PropertyTables = 3 };
}

inline Int globalRecordWord(Int word) {
    return poolInt(HDB_LOCATI(GlobalRecord::handle) + word);
}

}  // namespace tower
