// The host's flash library (VLQ_), property routines (TDX_) and property utilities (XPU_).
//
// Compositions are mole fractions over a list of host component numbers. HDB_PPENT opens a bracket of property
// calls, HDB_PPEXT closes it.
#pragma once

#include "host/types.h"

namespace tower::Wanted {
inline constexpr Int No = 0, Yes = 1;
}

namespace tower {

/// The given quantities of VLQ_FLASH. VLQ_XFLASH has only the first two, with the molar enthalpy instead of the
/// duty.
namespace FlashKind {
enum : Int { PressureAndDuty = 1, TemperatureAndPressure = 2, PressureAndVapourFraction = 3 };
}
/// The phase code of a flash.
namespace FlashPhases {
enum : Int { One = 1, Two = 2, WithFreeWater = 10 /* is added */ };
}

}  // namespace tower

extern "C" {
/// Flashes a stream vector in place; `first` and `second` are the quantities that its FlashKind names. Only
/// VLQ_FLSTAT can interpret the status. The results are in HDB_STWKWK.
HOST_SYMBOL void VLQ_FLASH(Real* stream, const Int& substreams, const Int* vectors1, const Int* vectors2,
                           const Int* propertyOptions, const Int& kind, const Int& phaseCode, const Int& one,
                           const Int& iterationLimit, const Real& tolerance, const Real& first, const Real& second,
                           const Real& temperatureEstimate, const Int& level, const Int& propertyLevel,
                           const Int& zero, const Int& caller, Real* retainedReals, Int* retainedIntegers,
                           Int& status);
/// Interprets the status of a flash, inside the bracket of the flash. Mode 3 returns 1 after a failure that ends
/// the block. Mode 0 returns 0 or 3 after a successful flash and 1 after a failed one. See host/streams/flash.h.
HOST_SYMBOL Int VLQ_FLSTAT(const Int& mode, const Int& status);
/// Queues an item of a message: kind 0 a text (character count, then four characters a word), kind -1 an integer.
HOST_SYMBOL void VLQ_FLSMSG(const Int& kind, const Int* item, Int& scratch);
HOST_SYMBOL void VLQ_FLSERR(const char* routine, const Int& site1, const Int& site2, const Int* ntcol6,
                            std::size_t length);
/// Calculates the dew temperature (kind 1) or bubble temperature (kind 2). `temperature` must contain an estimate.
/// Assumed: the compositions are liquid and vapour, and the last argument is a status.
HOST_SYMBOL void VLQ_WFLASH(const Int& kind, Real& temperature, const Real& pressure, const Int& components,
                            const Int* list, Real* liquid, Real* vapour, const Int& water,
                            const Int& iterationLimit, const Real& tolerance, Int& status);
/// Flashes a composition; mode 1: pressure and molar enthalpy, 2: temperature and pressure. Estimates may be
/// missing.
/// Assumed: the mode is the first argument; the work arrays (11 n + 36 and (n + 8)^2 words) are reals and may be
/// anywhere.
HOST_SYMBOL void VLQ_XFLASH(const Int& mode, const Int& components, const Int* list, const Real* feed,
                            Real* liquid, Real* vapour, Real* work1, Real* work2, const Int& iterationLimit,
                            const Real& tolerance, const Int& water, const Real& pressure, const Real& enthalpy,
                            Real& temperature, Real& vapourFraction, Real& hydrocarbonFraction, const Int& level,
                            Int& status);

// Molar enthalpy and volume of a phase.
#define TDX_PHASE_CALL(NAME)                                                                                           \
    HOST_SYMBOL void NAME(const Real& temperature, const Real& pressure, const Real* fractions, const Int& components,  \
                          const Int* list, const Int* propertyOptions, const Int& propertyLevel
TDX_PHASE_CALL(TDX_ENTHL), const Int& option, const Int& one, Real& value, Real& derivative, Int& status);
TDX_PHASE_CALL(TDX_ENTHV), const Int& option, const Int& one, Real& value, Real& derivative, Int& status);
TDX_PHASE_CALL(TDX_VOLL), const Int& one, Real& value, Real& derivative, Int& status);
TDX_PHASE_CALL(TDX_VOLV), const Int& one, Real& value, Real& derivative, Int& status);
#undef TDX_PHASE_CALL

/// Calculates the K-values of a liquid and a vapour. Assumed: there is a derivative for each component.
HOST_SYMBOL void TDX_KVL(const Real& temperature, const Real& pressure, const Real* liquid, const Real* vapour,
                         const Int& components, const Int* list, const Int* propertyOptions,
                         const Int& propertyLevel, const Int& one, Real* values, Real* derivatives, Int& status);

/// Calculates several properties of a phase. The flags request fugacity coefficients, enthalpy, entropy, free
/// energy and volume, each by 1 or 0 (tower::Wanted); they aren't logical words.
/// Assumed: `dFugacity` has one derivative for each component, here and in TDX_LMTHMY.
HOST_SYMBOL void TDX_VMTHRM(const Real& temperature, const Real& pressure, const Real* vapour,
                            const Int& components, const Int* list, const Int* propertyOptions,
                            const Int& propertyLevel, const Int& option, const Int& wantFugacity,
                            const Int& wantEnthalpy, const Int& wantEntropy, const Int& wantFreeEnergy,
                            const Int& wantVolume, Real* fugacity, Real& enthalpy, Real& entropy, Real& freeEnergy,
                            Real& volume, Real* dFugacity, Real& dEnthalpy, Real& dEntropy, Real& dFreeEnergy,
                            Real& dVolume, Int& status);
HOST_SYMBOL void TDX_LMTHMY(const Real& temperature, const Real& pressure, const Real* liquid, const Real* vapour,
                            const Int& components, const Int* list, const Int* propertyOptions,
                            const Int& propertyLevel, const Int& option, const Int& wantFugacity,
                            const Int& wantEnthalpy, const Int& wantEntropy, const Int& wantFreeEnergy,
                            const Int& wantVolume, Real* fugacity, Real& enthalpy, Real& entropy, Real& freeEnergy,
                            Real& volume, Real* dFugacity, Real& dEnthalpy, Real& dEntropy, Real& dFreeEnergy,
                            Real& dVolume, Int& status);

/// Returns the average molar mass or the molar standard liquid volume of a composition, or the position of water
/// in a list (0: none).
HOST_SYMBOL Real XPU_AVEMW(const Int& components, const Int* list, const Real* fractions);
HOST_SYMBOL Real XPU_AVEVL(const Int& components, const Int* list, const Real* fractions);
HOST_SYMBOL Int XPU_IDXH2O(const Int* list, const Int& components);

/// Calculates the assay properties of the oil fractions in the block's feeds.
HOST_SYMBOL void ASY_ASPROP(const Int& inlets, const Int& outlets, const Int& heatInlets, const Int& heatOutlets,
                            const Int* inletList, const Int* outletList, Int* outletVectors, Real* scratch,
                            const Int& calculationMode);
}
