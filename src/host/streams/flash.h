// What the last flash of a stream found: its numbers stand in HDB_STWKWK, its compositions in the stream work
// areas.
//
// There are two areas in the pool. The reals lie behind word 1 of HDB_STWKWK and the integers behind word 2,
// although the host calls the first SIWORK and the second SRWORK. Word w of XST_STWORK places an array in one of
// them: it starts w words behind.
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

/// The block's error code for the status of a flash: 0 good, -1 failed, -2 failed so that the block ends. Like
/// the next one it belongs inside the property bracket of the flash.
inline Int flashError(Int status) {
    if (VLQ_FLSTAT(3, status) == 1) return -2;
    const Int answer = VLQ_FLSTAT(0, status);
    return answer == 0 || answer == 3 ? 0 : -1;
}
/// Where a doubtful result is still of use.
inline bool flashFailed(Int status) {
    return VLQ_FLSTAT(0, status) == 1;
}

/// What a flash must know of a stream class. The vectors stand in the stream work area, so one at a time.
struct Substreams {
    Int count;
    List<Int> vectors1 = streamWorkInts(StreamWork::SubstreamVectors), vectors2 = vectors1.from(count + 1);

    explicit Substreams(Int streamClass) : count(XST_NPHASE(streamClass)) {
        XST_STRVEC(streamClass, count, vectors1.data(), vectors2.data());
    }
};

/// The host's scratch stream, on which a copy of a stream is flashed. Make it once for all streams of a step.
struct ScratchStream {
    Int streamClass;
    Int vector = 0;  // a pool word

    explicit ScratchStream(Int ofClass) : streamClass(ofClass) {
        Int scratchClass = 0;
        XST_SDUMMY(streamClass, vector, scratchClass);
    }
    void copy(const StreamPlace& stream) const { XST_APSCPY(stream.streamClass, stream.vector, vector); }
};

/// The flashed components by the host's numbers; the fractions of the phases stand in the same order.
struct FlashedPhases {
    Int components = HDB_STWKWK[StreamWorkInt::FlashComponents];
    List<Int> list = streamWorkInts(StreamWork::FlashComponents);
    List<Real> liquid = streamWorkReals(StreamWork::FlashLiquid);
    List<Real> hydrocarbon = streamWorkReals(StreamWork::FlashHydrocarbon);
    List<Real> vapour = streamWorkReals(StreamWork::FlashVapour);
};

}  // namespace tower
