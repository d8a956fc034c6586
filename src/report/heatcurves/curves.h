// Heating and cooling curves. For each one the stream through its exchanger is put together from the solved column
// (exchanger_stream.h) and flashed twice: to the state in which it leaves, and from there back to that in which it
// enters. The host calculates the points in between and reports them.
#pragma once

#include "block/column_block.h"

namespace tower {

/// What the curves need of a block; the host may ask for them outside a run. The compositions have their stored
/// form, by the host's component numbers.
struct CurveCall {
    BlockInput tower;
    const Int* inletList;
    Int materialOutlets;
    const Int* outletList;
    const Int* stageOptions;
    const Int* id;
    Int* statusWords;
    Int components;  // of the column
    const Int* locations;
    bool waterOnStages;
    Int &hostWord1, &hostWord2;  // handed on

    Int& status(StatusWord word) const { return statusWords[static_cast<Int>(word) - 1]; }
    /// The work areas are those that HDB_WORK places.
    Int* iworkAt(Int start) const;
    Int* iwork(IntWork array) const { return iworkAt(locations[array - 1]); }
    Real* rwork(RealWork array) const;
};

/// Whatever becomes of them, the block's status stays as it is.
void UDL14H(const CurveCall& call);

/// The same in a report pass. It comes last, when the compositions have their stored form again and no bracket of
/// property calls is open.
void heatingCurves(const ColumnBlock& tower);

}  // namespace tower
