// The host's record of a property set, which reports and design specifications read.
#pragma once

#include "host/pool.h"

namespace tower {

/// Words of the record, counted from its location. The words marked * contain the handle of a list with an entry
/// for each value.
namespace PropertySetWord {
enum : Int {
    Id = 2,  // two words
    Values = 4,
    Names = 5,              // *
    Types = 6,              // *
    Units = 14,             // *
    Components = 15,        // *
    Phases = 16,            // * 1 vapour, 2 liquid
    FirstQualifiers = 17,   // * reals
    SecondQualifiers = 18,  // * reals
    ForVapour = 20,
    ForLiquid = 21,
    Kinds = 24,  // * last digit 1: by component
};
}

/// Returns one of these lists, for the property set whose record is at this location.
inline List<Int> propertySetInts(Int record, Int word) {
    return poolInts(HDB_LOCATI(poolInt(record + word)));
}
inline List<Real> propertySetReals(Int record, Int word) {
    return poolReals(HDB_LOCATR(poolInt(record + word)));
}

}  // namespace tower
