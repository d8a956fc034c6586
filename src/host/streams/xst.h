// The host's stream library: a reference identifies a stream, its values are in vectors in the pool.
#pragma once

#include "host/pool.h"

namespace tower {

/// XST_STWORK: positions in the stream work areas (host/streams/flash.h).
enum class StreamWork {
    // Among the reals.
    MixedComposition = 15,
    FlashLiquid = 16,
    FlashHydrocarbon = 17,  // Assumed: its meaning
    FlashVapour = 19,
    RetainedReals = 25,  // internal data of a flash
    // Among the integers.
    FlashComponents = 26,
    SubstreamVectors = 29,
    RetainedIntegers = 30,
};

/// MSVEC: a material stream vector has the flow of each host component, then these words.
enum class StreamWord : Int {
    TotalFlow = 1,
    Temperature = 2,
    Pressure = 3,
    Enthalpy = 4,  // per kg
    VapourFraction = 5,
    LiquidFraction = 6,
    Entropy = 7,  // per kg
    Density = 8,  // mass
    MolarMass = 9
};
constexpr Int streamTail = 9;

constexpr std::size_t outletGroupWords = 20;

}  // namespace tower

extern "C" {
extern HOST_SYMBOL tower::DataBlock<tower::StreamWork, Int, 30> XST_STWORK;

/// Returns a stream's descriptor, its vector (pool words) and its stream class.
HOST_SYMBOL void XST_LOCATS(const Int& stream, Int& descriptor, Int& vector, Int& streamClass, Int& out);
HOST_SYMBOL Int XST_NPHASE(const Int& streamClass);
HOST_SYMBOL Int XST_LPHASE(const Int& streamClass, const Int& substream);
/// Sets all outlet streams to missing.
HOST_SYMBOL void XST_SMISSO(const Int& outlets, const Int* outletList);
/// Returns the components in the feeds: their number and the host's component numbers.
/// Assumed: the list of the arguments.
HOST_SYMBOL void XST_SCPACK(const Int& feeds, const Int* feedList, Int& components, Int* componentList);
/// Creates the scratch stream of a class; `vector` is a pool word. One call is enough for all streams of a step.
HOST_SYMBOL void XST_SDUMMY(const Int& streamClass, Int& vector, Int& scratchClass);
HOST_SYMBOL void XST_STRVEC(const Int& streamClass, const Int& substreams, Int* vectors1, Int* vectors2);
/// Copies a stream's vector; both are given by their pool words.
HOST_SYMBOL void XST_APSCPY(const Int& streamClass, const Int& from, const Int& to);

/// Stores the host's record of the stage that a product leaves. The mixed composition is in the stream work area.
/// Assumed: the order is liquid, vapour, and each of the four properties is an array of both.
HOST_SYMBOL void QSU_PEQPT4(const Int& outlet, const Real& temperature, const Real& pressure,
                            const Real& vapourFraction, const Real* liquid, const Real* vapour,
                            const Real* enthalpies, const Real* entropies, const Real* volumes,
                            const Real* molarMasses, const Real* mixed);
HOST_SYMBOL void QSU_PEQNEQ(const Int& one, const Int& outlet, const Int& zero, const Int& one2);
/// Groups outlets that leave the same stage, each with its phase code (code 7), or registers a single pseudo
/// stream (code 1). With code 7 both lists have at least outletGroupWords words, and the words after the count are
/// missing.
HOST_SYMBOL void QSU_PEQST1(const Int& code, const Int& two, const Int* phases, const Int& freeWater, Int& status,
                            const Int& count, const Int* outlets);
}

namespace tower {

/// Returns a word after the flows in a material stream's vector, which is given by its address or by its pool
/// word.
template <class Value>
Value& streamWord(Value* vector, StreamWord word) {
    return vector[hostComponentCount() + static_cast<Int>(word) - 1];
}
inline Real& streamWord(Int vector, StreamWord word) {
    return streamWord(&poolReal(vector), word);
}

/// The location of a stream: pool words of its descriptor and its vector, and its stream class.
struct StreamPlace {
    Int descriptor = 0, vector = 0, streamClass = 0;

    explicit StreamPlace(Int stream) {
        Int unused = 0;
        XST_LOCATS(stream, descriptor, vector, streamClass, unused);
    }
};

}  // namespace tower
