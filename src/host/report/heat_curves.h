// The host's library of heating and cooling curves, and the stream routines that assemble an exchanger's stream
// for it.
#pragma once

#include "host/types.h"

namespace tower {
/// HTC_PASTHC: the entries of the latest pumparound curve and stripper curve; 0 before the first.
enum class CurrentCurve { OfPumparound = 1, OfStripper = 2 };
enum class FlashDefault { Tolerance = 1 };
}  // namespace tower

extern "C" {
extern HOST_SYMBOL tower::DataBlock<tower::CurrentCurve, Int, 2> HTC_PASTHC;
extern HOST_SYMBOL tower::DataBlock<tower::FlashDefault, Real, 1> XPU_FLASHD;

HOST_SYMBOL void HDB_COPY(const Int* from, Int* to, const Int& words);

// A stream's vector is given by its pool word.
/// Sets the flows of a vector to 0, so that other flows can be added.
HOST_SYMBOL void XST_SMISS(const Int& streamClass, const Int& vector);
/// Mixes streams adiabatically into a vector. The arguments from `workStart` to `work` are for work space.
HOST_SYMBOL void XST_SMIX(const Int& count, const Int* streams, const Int& streamClass, const Int& vector,
                          const Int& workStart, Int* workList, const Int& workLength, Int* work, Int* status);
/// Returns the molar mass of the stream.
HOST_SYMBOL Real XST_SAVEMW(const Int& vector);

/// Calculates a curve and reports it. `stream` is in the inlet state of the exchanger. The items are the curve's
/// input, named by their distance from its first word (block/heat_curves.h).
/// Assumed: the blank id is packed like the block's id, and `pumparound` is missing for other curves.
HOST_SYMBOL void HTC_HCVINT(
    const Int& number, const Int* blockId, const Int& item1, const Int& item2, const Real& item3, const Int& item4,
    const Int& realCount, const Real* realList, const Int& intCount, const Int* intList, const Int& item7,
    const Real& item8, const Int& item16, const Int& item9, const Int& item10, const Int& item19,
    const Int& item14, const Int& item17, const Int& item18, const Int& item11, const Int& item12,
    const Int& item13, const Int& item15, Real* stream, const Int& streamClass, const Int& substreams,
    const Int* vectors1, const Int* vectors2, const Int* propertyOptions, const Int& phaseCode,
    const Int& onePhase, const Int& iterationLimit, const Real& tolerance, const Int& level,
    const Int& propertyLevel, const Real& outletTemperature, const Real& outletPressure,
    const Real& outletVapourFraction, const Real& duty, const Int& kind, Int& error, Int* intWork, Real* realWork,
    const Int& restart, Int* INT, Real* REAL, const Int* outletList, Int& word48, Int& word49, const Int& section,
    const Int& pumparound, const Int& numberAgain, const Int* blankId, const Int& zero);
}
