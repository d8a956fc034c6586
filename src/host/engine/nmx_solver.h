// The host's solver for sparse nonlinear systems, and the host's data during a long solve: lines for the terminal,
// and the name of the block that the user has stopped.
//
// The solver doesn't call other routines: it returns with a request, and the caller evaluates it and calls again
// (reverse communication).
#pragma once

#include "host/hdb.h"

namespace tower {

/// The last argument of NMX_NSOLVE.
/// Assumed: the differences between -1, -2 and -3, and between -4, -5 and -7.
namespace SolverRequest {
enum : Int {
    Converged = 0,
    Begin = 1,      // from the caller only
    Residuals = 2,  // 2 to 5
    Jacobian = 6,   // 6 and above; only 6 with the quasi-Newton method
    LastWithRows = 7,
    IterationLimit = -1,
    NoProgress = -2,
    NotConverged = -3,
    Singular = -4,
    BadStructure = -5,
    NoSpace = -6,
    BadPivot = -7,
};
}

/// Assumed: the meaning of the second value.
namespace SolverMethod {
enum : Int { Newton = 1, QuasiNewton = 2 };
}

/// NMX_SPOPT2: the options of the solver's linear algebra. Missing options have the solver's defaults.
enum class SparseOption { First = 1, Switch7 = 7, Switch10 = 10, WordsPerInteger = 11, WordsPerReal = 12 };
enum class StoppedBlock { Id1 = 3, Id2 = 4 };

constexpr std::size_t terminalLineLength = 80;

}  // namespace tower

extern "C" {
extern HOST_SYMBOL tower::DataBlock<tower::SparseOption, Int, 12> NMX_SPOPT2;
extern HOST_SYMBOL tower::DataBlock<tower::StoppedBlock, Int, 4> HDB_MAXWRK;
extern HOST_SYMBOL char HDB_MAXWRT[1600];  // the terminal's buffer: 20 lines
HOST_SYMBOL void HDB_WRTTRM(const Int& lines);

/// Solves `size` equations for the same number of variables. Rows and columns of the nonzeros count from 1. The
/// solver updates `iteration` and `error`, the norm of the residuals; `work` has 7 words for each variable.
/// Assumed: the meaning of arguments 9, 29, 31 and 37. Arguments whose name is a number are unknown.
HOST_SYMBOL void NMX_NSOLVE(const Int& size, const Int& nonzeros, Int& a3, Int& a4, Int& a5, Real* x,
                            Real* upperBounds, Real* lowerBounds, Real* stepLimits, Real* variableWork,
                            Real* residuals, Int* rows, Int* columns, Real* values, Int& a15, Int& a16, Int& a17,
                            Int& a18, Int& a19, Int& a20, Int& a21, Real* rowScales, Real* columnScales,
                            Real* updateWork, Real* work, Real* sameWork, Real* factors, Real* sameFactors,
                            const Real& tolerance, const Real& a30, const Real& looseTolerance, const Real& a32,
                            Real& error, Real& a34, const Real& missingReal, const Int& factorWords,
                            const Int& iterationLimit, Int& a38, Int& a39, Int& iteration, Int& a41, Int& a42,
                            Int& a43, const Int& a44, const Int& a45, const Int& a46, const Int& a47,
                            const Int& method, const Int& a49, const Int& a50, const Int& a51, const Int& a52,
                            const Int& historyUnit, const Int& a54, Int& request);
}
