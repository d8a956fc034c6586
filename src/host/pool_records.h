// The host's records in the pool that the library reads by itself: a block's, a stream's, the run's. Those of
// property sets stand in streams/property_set.h.
//
// Word w of a record is the pool word w behind its location, and so are the vectors at their offsets. The lists
// that a word names by their handle start at their own location.
#pragma once

#include "host/pool.h"

namespace tower {

namespace BlockRecord {
enum Word : Int {
    Description = 2,
    IdOffset = 7,
    IntegersOffset = 13,
    InletCount = 16,
    InletsOffset = 17,  // of the references of their streams
    OutletCount = 18,
    OutletsOffset = 19,
    InletsInSecondTable = 21,  // the heat streams, which come last
    OutletsInSecondTable = 22,
    MessageBuffer = 36,
};
}

namespace StreamRecord {
enum : Int { Id = 5 /* two words */ };
}

/// The record of the whole run. These words hold the handles of further records.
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
/// Assumed: both count from the record's location, as those of a block do.
namespace RunReportRecord {
enum : Int { ComponentBasis = 1, PropertyTables = 3 };
}

inline Int globalRecordWord(Int word) {
    return poolInt(HDB_LOCATI(GlobalRecord::handle) + word);
}

}  // namespace tower
