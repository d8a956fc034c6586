// Heating and cooling curves. The stream through each exchanger is assembled from the solved column
// (exchanger_stream.h) and flashed twice: to its outlet state, and from there back to its inlet state. The host
// calculates the points in between and reports them.
#pragma once

#include "block/column_block.h"

namespace tower {

/// The data of a block for its curves, which the host may also request outside a run. Compositions are in their
/// stored form, by the host's component numbers.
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
    Int &hostWord1, &hostWord2;  // passed to the host

    Int& status(StatusWord word) const { return statusWords[static_cast<Int>(word) - 1]; }
    /// Returns a work array in the areas at HDB_WORK.
    Int* iworkAt(Int start) const;
    Int* iwork(IntWork array) const { return iworkAt(locations[array - 1]); }
    Real* rwork(RealWork array) const;
};

/// Calculates all curves. Restores the block's status, even after a failure.
void UDL14H(const CurveCall& call);

/// Calculates the curves in a report pass, as its last part: the compositions must be in their stored form again,
/// and no PropertyCalls object may exist.
void heatingCurves(const ColumnBlock& tower);

}  // namespace tower
