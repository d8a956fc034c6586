// Finds input that the equation-oriented model doesn't support. For such a tower, the host perturbs the sequential
// block instead, and a message informs the engineer.
#include <string>

#include "block/pressure_update.h"
#include "block/words/strippers.h"
#include "entry/steps.h"
#include "host/engine/model_setup.h"
#include "host/guard.h"
#include "host/messages.h"
#include "host/pool.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

// Ends every message of the table below. Each text there closes with a line break, so this part
// starts on a line of its own.
constexpr std::string_view fallback =
    "USING PERTURBATION LAYER. THIS MAY BE TIME CONSUMING\n"
    "FOR TOWERS WITH MANY FEEDS AND/OR COMPONENTS.";

// One row per feature: test, returned code, message number and text. The lambdas capture nothing,
// so they convert to function pointers and the table can be constexpr.
constexpr struct {
    bool (*found)(const BlockInput&);
    Int result, number;
    std::string_view text;
} unsupported[] = {
    {[](const BlockInput& tower) { return tower.count(SecondLiquidRanges) > 0; }, -1, 1010,
     "SECOND LIQUID STAGES GIVEN IN \"L2-STAGES\" SENTENCE ARE NOT\n"
     "SUPPORTED BY EQUATION-ORIENTED FORMULATION OF TOWERMOD.\n"},
    {[](const BlockInput& tower) { return tower.count(StripperSecondLiquidRanges) > 0; }, -2, 1020,
     "STRIPPER SECOND LIQUID STAGES GIVEN IN \"STR-L2-STAGES\" SENTENCE ARE\n"
     "NOT SUPPORTED BY EQUATION-ORIENTED FORMULATION OF TOWERMOD.\n"},
    {updatesSectionPressures, -3, 1030,
     "\"P-UPDATE=YES\" FOR PACKING OR USER TRAY RATING NOT\n"
     "SUPPORTED BY EQUATION-ORIENTED FORMULATION OF TOWERMOD.\n"},
};

constexpr Messages messages("TWEOCK", Messages::Level::Input, {});

/// Returns 0 or the negative code of the last unsupported feature.
Int TWEOCK(const Int& block, Int* status, const BlockInput& tower) {
    // Any setting but 1, 2 or 3 leaves the severity at Bypassed.
    Int setting = 0, result = 0;
    KNFBLK_INQ_PERTURB(block, setting);
    Severity severity = Bypassed;
    if (setting == 1) severity = Information;
    if (setting == 2) severity = Warning;
    if (setting == 3) severity = InputError;
    // The loop doesn't stop at the first match, so the engineer gets a message for each feature.
    // With both second liquid stages and P-UPDATE, messages 1010 and 1030 are issued and the
    // result is -3.
    for (const auto& feature : unsupported) {
        if (!feature.found(tower)) continue;
        result = feature.result;
        // StatusWord counts from 1, but `status` is a plain pointer.
        status[static_cast<Int>(StatusWord::ModelMissing) - 1] = True;
        messages.issue({feature.number, severity, std::string(feature.text).append(fallback)}, {});
    }
    return result;
}

}  // namespace

// A code below 0 sends the run to CopyBack instead of the next step.
Next checkForEquations(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    return TWEOCK(tower.host.handle, tower.host.status, tower) < 0 ? Next::CopyBack : Next::InOrder;
}

}  // namespace tower

using namespace tower;

// Runs the same check for a caller that has only the block's number: the positions found here lead
// to the status vector and the integer input in the pool.
void TOWRUTL_CHK_INP(Int* block, Int* result) {
    guarded(
        "TWEOCK",
        [&] {
            Int status = 0, ints = 0, other[20] = {};
            // Only `status` and `ints` are used later; `other` takes the remaining results.
            KNFBLK_LOCATB(*block, other[0], status, other[1], other[2], other[3], other[4], other[5], other[6],
                          other[7], ints, other[8], other[9], other[10], other[11], other[12], other[13],
                          other[14], other[15], other[16], other[17], other[18], other[19]);
            HDB_LOCATM(*block, other[0], other[1], other[2]);
            *result = TWEOCK(*block, &poolInt(status), BlockInput(&poolInt(ints), nullptr));
        },
        [&] { *result = -1; });  // only the message about an unsupported feature allocates memory
}
