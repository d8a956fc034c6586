// The host's unit-operation utilities: the request block, the block status and its messages, balances, stream
// scaling.
#pragma once

#include "host/types.h"

namespace tower {

/// KU_STEXTR: the host's requests to the equation-oriented model; logical words.
enum class Request {
    EquationMode = 1,
    EquationModeCopy = 2,
    Configure = 3,
    Build = 4,
    SequentialSolve = 5,
    Initialise = 6,  // configures and builds as well
    BuildAfterReset = 7,
    Residuals = 8,
    Jacobian = 9,
    CopyBack = 10,
    Build2 = 11,
};

/// KU_NTCOL6: levels and the error code that the steps of a calculation share.
enum class Ntcol6 {
    SimulationLevel = 1,  // diagnostic levels of this block
    PropertyLevel = 2,
    Error = 3,  // 0, or a negative error code
    PropertyOption = 4,
    InfeasibleReason = 6,  // selects the text if specifications can't be met
    Warning = 8,           // a negative warning status of a run that otherwise succeeded
};

}  // namespace tower

extern "C" {
extern HOST_SYMBOL tower::DataBlock<tower::Request, Int, 11> KU_STEXTR;
extern HOST_SYMBOL tower::DataBlock<tower::Ntcol6, Int, 8> KU_NTCOL6;

/// Returns options of the equation-oriented model. Output 2 is 1 if ".BLK." is in the model's names, 3 and 4 are
/// the equation-oriented option and the run flag, 7 may replace an option of the model; the library doesn't use
/// the others.
HOST_SYMBOL void KU_GETEOO(const Int& block, Int& out1, Int& out2, Int& equationOption, Int& runFlag, Int& out5,
                           Int& out6, Int& out7, Int& out8, Int& out9, Int& out10, Int& out11);

/// Finds the message for a block status. `texts` has rows of 17 words: the length of the text in words, then the
/// text; `codes` distinguishes errors and warnings.
/// Assumed: `out1` is one word, here and in KU_EOERR, without a text after it.
HOST_SYMBOL void KU_STAT01(const Int& status, const Int* texts, const Int* codes, const Int& rows, const Int& flag,
                           Int& out1, Int& out2);
HOST_SYMBOL void KU_EOERR(const Int& error, Int& out1, Int& out2, const Int& flag);

/// Calculates the balance of the block. May change the block status in `status`.
HOST_SYMBOL void KU_BALMAS(const Int& block, const Int& inlets, const Int* inletList, const Int& outlets,
                           const Int* outletList, const Int& blockWord, Int* status, const Int& mode);
/// Stores with a product how the host can repeat its flash. Assumed: the work array is SRWORK from its start.
HOST_SYMBOL void KU_GFLSKD(const Int& outlet, const Int& flashKind, const Int& phaseCode,
                           const Int& iterationLimit, const Real& tolerance, Int* work);
HOST_SYMBOL void KU_SMULT(const Int& inlet, const Real& factor);

/// Sorts pairs of stage and value by stage (order 1: ascending). `count` is then the number of pairs that remain.
HOST_SYMBOL void KU_RIDSRT(const Int& order, Int& count, Int* stages, Real* values);

/// Runs a user routine of the host. Called through HDB_DOCALL when a converged block continues in the host's
/// equation-oriented run.
HOST_SYMBOL void KU_USER3RT();

HOST_SYMBOL void KNFBLK_CHK_BALMAS(const Int& block, const Int& zero);
HOST_SYMBOL void JBBLK_GET_METH_INFO(const Int& block, const char* method, Int& out, char* text,
                                     std::size_t methodLength, std::size_t textLength);
HOST_SYMBOL void Q3I2S(const Int& words, const Int* packed, char* text, std::size_t textLength);
HOST_SYMBOL void Q3_INITKFP();
HOST_SYMBOL void OPX_SETOPTFIL(const Int& used, const char* prefix, std::size_t prefixLength);
HOST_SYMBOL void UTL_TOWR_STUTRQ(const Int& block, const Int& intLength, Int* INT, const Int& realLength,
                                 Real* REAL, const Int& blockWord, Int* status, const Int& messageIndex,
                                 const Int& sections);
HOST_SYMBOL void UTL_TOWR_SETUP(const Int& block, const Int& intLength, Int* INT);
}

namespace tower {

inline Int& simulationLevel() {
    return KU_NTCOL6[Ntcol6::SimulationLevel];
}
/// 0, or the negative error code of this calculation.
inline Int& calculationError() {
    return KU_NTCOL6[Ntcol6::Error];
}

}  // namespace tower
