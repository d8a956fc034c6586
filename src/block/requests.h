// The host's requests in this call: a calculation, a report, or the equation-oriented model.
#pragma once

#include "host/hdb.h"
#include "host/ku.h"

namespace tower {

inline bool requested(Request request) {
    return isTrue(KU_STEXTR[request]);
}
inline bool equationMode() {
    return requested(Request::EquationMode);
}
/// Whether the host needs the equation-oriented model, and not the column solver's solution.
inline bool wantsEquations() {
    return equationMode() && !requested(Request::SequentialSolve);
}
/// Whether the host requests a copy-back. A request for residuals overrides it.
inline bool wantsCopyBack() {
    return requested(Request::CopyBack) && !requested(Request::Residuals);
}

/// Returns the kind of calculation in this pass, see Calculation.
inline Int calculationMode() {
    return HDB_GLOBAL[Global::CalculationMode];
}
inline bool resultsOnly() {
    return calculationMode() == Calculation::ResultsOnly;
}
inline bool reporting() {
    return HDB_RPTGLB[ReportInt::ReportPass] != 0;
}

}  // namespace tower
