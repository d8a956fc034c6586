// TOWR_ZUDL14, which the host calls to check a block's input, and the order of the steps.
#include "input/check.h"

#include "block/status.h"
#include "block/words/model.h"
#include "host/guard.h"
#include "host/input_check.h"
#include "host/ku.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

// Message 94 has the severity Bypassed, so reporting it sets `failed` and the block's input isn't
// completed.
constexpr Message texts[] = {
    {94, Bypassed, "\"TOWERMOD\" DOES NOT HANDLE DIRTY WATER."},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

// Runs every step even after a fault: no step's outcome is tested here, and `failed` is read only
// after the last one. The steps pass results to each other through `check`. For example,
// checkRunbacks relies on `openPumparounds`, so a step that fills this list must stay ahead of it.
void runChecks(InputCheck& check) {
    const BlockInput& tower = check.tower;
    checkCondenser(check);
    checkFeeds(check);
    checkProducts(check);
    checkColumnSpecifications(check);
    checkStrippers(check);
    checkFurnace(check);
    checkPumparounds(check);
    checkConnections(check);
    checkRunbacks(check);
    checkStageValues(check);
    checkVaries(check);
    ZUDL14S(check);  // design specifications, heating curves, plots
    ZSARFL(check);   // lists of the strippers' trays and packings
    ZSARCK(check);   // trays and packings
    checkProfiles(check);
    if (check.equationRun) keepObsoleteOptions(check);
    // A difference in either of the two words is enough to call the host's routine.
    if (tower.integer(CheckedPair1) != HDB_GLOBAL[Global::PairWord1] ||
        tower.integer(CheckedPair2) != HDB_GLOBAL[Global::PairWord2])
        VCK_CHKNZC(&tower.integer(CheckedPair1), check.host.handle);
    ZUD14D(check);  // input that can't be combined with thermal efficiencies
    markFreeWater(check);
    UTL_TOWR_SETUP(check.host.handle, check.host.intLength, tower.INT().data());  // the host's set-up
}

void checkAndComplete(const InputArguments& arguments, const BlockInput& input) {
    InputCheck check(arguments, input);
    Int equationRun = 0;
    // The result must be stored before runChecks and writeDefaults, because both read
    // `equationRun`.
    CHECK_EQXSQSIM_F(equationRun);
    check.equationRun = equationRun != 0;
    check.full = HDB_ERRTWO[ErrorWord::InputCheckPass] == 1;

    // This test stands outside runChecks, so it applies in every pass. The full checks still
    // follow it, and the other faults are reported too.
    if (check.freeWaterMode() == Water::Dirty) check.report(messages, 94);
    if (check.full && check.tower.integer(FullChecks) != 0) runChecks(check);
    if (check.failed) return;

    writeDefaults(check);
    ZUD14P(check);  // property options by stage, trays
    // With a second liquid, the outlets of a stage don't share one two-phase equilibrium.
    if (check.tower.count(SecondLiquidRanges) == 0) groupOutlets(check);
}

}  // namespace

// The two arguments come first because the counts are calculated from them. With 5 inlets, 2 of
// them heat, `materialInlets` is 3, and inlets 4 and 5 are the heat streams. `host` holds
// references and pointers to the host's arguments, so an InputCheck must not outlive the call.
InputCheck::InputCheck(const InputArguments& arguments, const BlockInput& input)
    : host(arguments),
      tower(input),
      materialInlets(host.inlets - host.heatInlets),
      materialOutlets(host.outlets - host.heatOutlets),
      strippers(tower.count(Strippers)),
      sections(tower.sectionCount()) {}

// The variant selects between texts that share a number. `failed` is only ever set here, so a
// later warning can't undo an earlier fault.
void InputCheck::report(const Messages& table, Int number, std::initializer_list<Field> fields, Int variant) {
    const Message& message = table.find(number, variant);
    table.issue(message, std::span(fields.begin(), fields.size()));
    if (message.severity == Bypassed) failed = true;
}

}  // namespace tower

using namespace tower;

void TOWR_ZUDL14(Int* block, Int*, Int* status, Int*, Int*, Int*, Int* propertyOptions, Int*, Int*, Int* intLength,
                 Int* ints, Int* realLength, Real* reals, Int* inlets, Int* inletList, Int* outlets,
                 Int* outletList, Int* heatInlets, Int* heatOutlets) {
    constexpr Int inputCheckOption = 4;
    HDB_BNDOPT(inputCheckOption);

    const InputArguments arguments{*block,    status,   propertyOptions, *intLength,  *inlets,
                                   inletList, *outlets, outletList,      *heatInlets, *heatOutlets};
    // Status words count from 1, hence the subtraction. The reference is taken outside the guarded
    // work because the second function needs it to mark the block as not initialised.
    Int& shown = status[static_cast<Int>(StatusWord::Status) - 1];
    guarded(
        "ZUDL14",
        [&] {
            checkAndComplete(arguments, {ints, reals, *intLength, *realLength});
        },
        [&] { shown = BlockStatus::NotInitialised; });
}
