// The results of the last flash of a stream: single values are in HDB_STWKWK, compositions in the stream work
// areas.
//
// There are two areas in the pool. Word 1 of HDB_STWKWK locates the reals and word 2 the integers, although the
// host calls the first area SIWORK and the second SRWORK. A word of XST_STWORK is the position of an array in its
// area, counted from 1.
#pragma once

#include "host/pool.h"
#include "host/streams/properties.h"
#include "host/streams/xst.h"

namespace tower {

inline List<Int> streamWorkInts(StreamWork place) {
    return poolInts(HDB_STWKWK[StreamWorkInt::Integers] + XST_STWORK[place]);
}
inline List<Real> streamWorkReals(StreamWork place) {
    return poolReals(HDB_STWKWK[StreamWorkInt::Reals] + XST_STWORK[place]);
}

/// Returns the block's error code for the status of a flash: 0 success, -1 failure, -2 a failure that ends the
/// block. Call this function and the next inside the property bracket of the flash.
inline Int flashError(Int status) {
    if (VLQ_FLSTAT(3, status) == 1) return -2;
    const Int answer = VLQ_FLSTAT(0, status);
    return answer == 0 || answer == 3 ? 0 : -1;
}
/// Whether a flash has failed. A doubtful result doesn't count as a failure.
inline bool flashFailed(Int status) {
    return VLQ_FLSTAT(0, status) == 1;
}

/// The data of a stream class for a flash. The vectors are in the stream work area, so only one object at a time
/// is valid.
struct Substreams {
    Int count;
    List<Int> vectors1 = streamWorkInts(StreamWork::SubstreamVectors), vectors2 = vectors1.from(count + 1);

    explicit Substreams(Int streamClass) : count(XST_NPHASE(streamClass)) {
        XST_STRVEC(streamClass, count, vectors1.data(), vectors2.data());
    }
};

/// The host's scratch stream, on which a copy of a stream is flashed. Create it once for all streams of a step.
struct ScratchStream {
    Int streamClass;
    Int vector = 0;  // a pool word

    explicit ScratchStream(Int ofClass) : streamClass(ofClass) {
        Int scratchClass = 0;
        XST_SDUMMY(streamClass, vector, scratchClass);
    }
    void copy(const StreamPlace& stream) const { XST_APSCPY(stream.streamClass, stream.vector, vector); }
};

/// The flashed components by the host's numbers; the fractions of the phases have the same order.
struct FlashedPhases {
    Int components = HDB_STWKWK[StreamWorkInt::FlashComponents];
    List<Int> list = streamWorkInts(StreamWork::FlashComponents);
    List<Real> liquid = streamWorkReals(StreamWork::FlashLiquid);
    List<Real> hydrocarbon = streamWorkReals(StreamWork::FlashHydrocarbon);
    List<Real> vapour = streamWorkReals(StreamWork::FlashVapour);
};

}  // namespace tower
