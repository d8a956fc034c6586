// Host routines for the input check: whether the run is equation-oriented, and whether the input for packing,
// heating curves and plots is valid. The host reports errors itself. The routines for trays are in
// hydraulics/szr.h.
#pragma once

#include "host/types.h"

extern "C" {
HOST_SYMBOL void CHECK_EQXSQSIM_F(Int& equationOrientedRun);
HOST_SYMBOL void VCK_CHKNZC(const Int* pair, const Int& block);

/// Checks one heating-curve sentence; `sentence` is its keyword in three words, for example "COND-HCURVE". The
/// host may change arguments that aren't const, so pass copies.
HOST_SYMBOL void VCK_ZUHCRV(Int& word1, Int& word2, Real& word3, Int& word4, Int& listLength, const Real* list,
                            Int& word7, Int& word8, Int& word9, Int& word10, Int& two, Int& curveKind,
                            const Int& option, const Int* sentence, const Int& missing, Int& item, Int& stages);
HOST_SYMBOL void VCK_ZUPLOT(const Int* INT, const Int& intLength, const Int& word302, const Int& word282,
                            const Int& three, const Int& word281, const Int& word292, const Int* words,
                            const Int& zero, const Int& two);

/// Checks one packed section, sized (mode 1) or rated (2). An offset is the position before the first element of a
/// list.
HOST_SYMBOL void CU_CHKPACK(const Int& mode, const Int& entry, const Int& section, const char* sentence,
                            const char* owner, const Int* INT, const Real* REAL, const Int& typeOffset,
                            const Int& materialOffset, const Int& vendorOffset, const Int& sizeOffset,
                            const Int& approachOffset, const Int& updateDefault, const Int& updatesPressure,
                            const Int& topHasDuty, const Int& bottomHasDuty, const Int& method,
                            const Int& capacityMethod, const Real& pressureDrop, const Real& pressureDropPerHeight,
                            const Real& sheetThickness, const Real& packedHeight, const Real& hetp,
                            const Real& overdesign, const Real& constant1, const Real& constant2,
                            const Real& constant3, const Real& parameter1, const Real& parameter2,
                            const Real& parameter3, const Real& diameter, const Int& word37,
                            std::size_t sentenceLength, std::size_t ownerLength);
}
