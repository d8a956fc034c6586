// The messages for the block status, in the host's format.
#include "block/status.h"

#include <array>
#include <string_view>

#include "host/hdb.h"
#include "host/ku.h"
#include "host/pool.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

enum class Kind : Int { Error = 1, Warning = -1 };

struct StatusText {
    Kind kind;
    std::string_view text;
};

/// Row k is the message of status -k. Stored runs contain the texts, so their spelling and their lengths must not
/// change.
constexpr StatusText statusTexts[] = {
    {Kind::Warning, "ZERO FEED TO BLOCK"},
    {Kind::Error, "INITIALIZATION CALCULATIONS FAILED"},
    {Kind::Error, "BLOCK DID NOT CONVERGE IN MAXIMUM ITERATIONS"},
    {Kind::Error, "COLUMN DRIES UP"},
    {Kind::Error, "INVALID COLUMN SPECIFICATIONS"},
    {Kind::Error, "CALCULATION DIVERGED.  BLOCK EXECUTION IS STOPPED"},
    {Kind::Error, "RDV ITERATION FAILED TO CONVERGE; FINAL RESULTS PRINTED.        "},
    {Kind::Error, "FAILED TO SATISFY DESIGN SPEC;  MANIPULATED VARIABLE(S) AT BOUND"},
    {Kind::Error, "FINAL VALUE OF ONE OR MORE MANIP VARIABLE IS OUTSIDE ITS BOUNDS."},
    {Kind::Error, "COMPONENT MASS BALANCE CALCULATIONS FAILED TO CONVERGE."},
    {Kind::Error, "ERROR IN PACKING SIZING/RATING CALCULATIONS."},
    {Kind::Error, "ERROR IN TRAY SIZING AND RATING CALCULATIONS."},
    {Kind::Error, "PRESSURE UPDATING CALCULATIONS FAILED TO CONVERGE."},
    {Kind::Error, "BLOCK CALCULATIONS TERMINATED DUE TO PROPERTY SPEC ERRORS."},
    {Kind::Error, "COLUMN FEEDS CONTAIN ONLY ONE COMPONENT."},
    {Kind::Warning, "VAP DENSITY GREATER THAN LIQ DENSITY.SZRAT CALCULATIONS SKIPPED."},
    {Kind::Warning, "CORRELATION LIMIT(S) VIOLATED FOR KOCH TRAY RATING CALCULATIONS."},
    {Kind::Error, "CONVERGENCE FAILED FOR SOME KOCH TRAY SIZING SECTION(S)."},
    {Kind::Error, "INSUFFICIENTSPACE FOR LU DECOMPOSITION, INCREASE STOR-FACTOR."},
    {Kind::Error, "SINGULARITY OR IMPROPER STRUCTURE OF JACOBIAN ENCOUNTERED."},
    {Kind::Error, "EQUATION ORIENTED SIMULATION COMPLETED WITH ERRORS."},
    {Kind::Warning, "EQUATION ORIENTED SIMULATION COMPLETED WITH WARNINGS."},
    {Kind::Warning, "INCOMPLETE OR INCONSISTENT KEY SPECS. APPROXIMATIONS ARE USED."},
    {Kind::Warning, "INCONSISTENT KEY SPECS. TARGETING SKIPPED FOR SOME/ALL COLUMNS."},
    {Kind::Error, "SUBCOOLED TEMP SPEC GREATER THAN BUBBLE POINT TEMP."},
    {Kind::Warning, "EFFICIENCY FOR PACKING RATING/SIZING WITH P-UPDATE=YES IGNORED."},
    {Kind::Error, "THE SOLUTION IS INVALID DUE TO NEGATIVE FLOWS ON SOME STAGES."},
};

constexpr Int rows = 30;  // the last three are free
constexpr Int textWords = 16;

/// The table of status texts in the host's format: for each row, the length of the text in words and the text,
/// with four characters per word.
struct HostTable {
    std::array<Int, rows*(1 + textWords)> texts{};
    std::array<Int, rows> codes{};

    HostTable() {
        Int row = 0;
        for (const auto& [kind, text] : statusTexts) {
            Int* words = &texts[row * (1 + textWords)];
            words[0] = (static_cast<Int>(text.size()) + 3) / 4;
            packText(text, words + 1, textWords);
            codes[row] = static_cast<Int>(kind) * (row + 1);
            ++row;
        }
    }
};

/// Errors of the equation-oriented model have the range -1001 to -1099.
constexpr Int equationErrors = -1000;

}  // namespace
}  // namespace tower

using namespace tower;

void TOWR_EUDL14(Int* status, Int* out1, Int* out2, Int* flag) {
    static const HostTable table;

    if (*status < equationErrors && *status >= equationErrors - 99) {
        KU_EOERR(*status - equationErrors, *out1, *out2, *flag);
        return;
    }
    // The host has separate texts for a run that didn't end and for a run that ran out of time.
    const Int code = *status == BlockStatus::Running      ? -missingInt()
                     : *status == BlockStatus::NoTimeLeft ? BlockStatus::Running
                                                          : *status;
    KU_STAT01(code, table.texts.data(), table.codes.data(), rows, *flag, *out1, *out2);
}
