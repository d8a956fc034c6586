// What the last flash of a stream found: its numbers stand in HDB_STWKWK, its compositions in the stream work
// area.
//
// The work area has an integer and a real part in the pool. Word w of XST_STWORK places an array in one of them:
// its first word is the pool word HDB_STWKWK[Integers] + w or HDB_STWKWK[Reals] + w.
#pragma once

#include "host/pool.h"
#include "host/xst.h"

namespace tower {

inline List<Int> streamWorkInts(StreamWork place) {
    return poolInts(HDB_STWKWK[StreamWorkInt::Integers] + XST_STWORK[place]);
}
inline List<Real> streamWorkReals(StreamWork place) {
    return poolReals(HDB_STWKWK[StreamWorkInt::Reals] + XST_STWORK[place]);
}

/// The flashed components by the host's numbers; the fractions of the phases stand in the same order.
struct FlashedPhases {
    Int components = HDB_STWKWK[StreamWorkInt::FlashComponents];
    List<Int> list = streamWorkInts(StreamWork::FlashComponents);
    List<Real> liquid = streamWorkReals(StreamWork::FlashLiquid);
    List<Real> hydrocarbon = streamWorkReals(StreamWork::FlashHydrocarbon);
    List<Real> vapour = streamWorkReals(StreamWork::FlashVapour);
};

}  // namespace tower
