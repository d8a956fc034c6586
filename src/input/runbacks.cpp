// A runback specifies the liquid flow of a stage, and the flow of a pumparound or the duty of a stage is varied to
// meet it. A pumparound without flow and duty usually needs a runback, and two runbacks can't vary the same
// pumparound.
#include "block/words/strippers.h"
#include "input/check.h"

namespace tower {
namespace {

// Numbers 59 and 60 each have two texts, one with the pumparound's number and one with its label;
// the variant passed with the number picks between them.
constexpr Message texts[] = {
    {56, Warning,
     "RUNBACK SENTENCE WITH \"STAGE={I4}\" VARIES THE\n"
     "FLOWRATE SPECIFIED IN A \"PUMPAROUND\" SENTENCE.\n"
     "THE PUMPAROUND SPECIFICATION IS IGNORED."},
    {57, Bypassed,
     "PA OR Q-STAGE IS NOT SPECIFIED IN RUNBACK SENTENCE FOR \n"
     "STAGE={I4}"},
    {58, Bypassed, "FLOW RATE IS NOT SPECIFIED IN RUNBACK FOR STAGE=\"{I4}\"."},
    {59, Bypassed,
     "FOR PUMPAROUND \"PA-{I2}\", FLOW RATE IS NOT SPECIFIED IN \n"
     "\"PUMPAROUND\" SENTENCE OR FIXED BY A \"RUNBACK\" SPECIFICATION.",
     ByNumber},
    {59, Bypassed,
     "FOR PUMPAROUND \"{A12}\", FLOW RATE IS NOT SPECIFIED IN \n"
     "\"PUMPAROUND\" SENTENCE OR FIXED BY A \"RUNBACK\" SPECIFICATION.",
     ByLabel},
    {60, Bypassed,
     "FLOWRATE FOR \"PA-{I2}\" IS USED MORE THAN ONCE AS A VARIABLE\n"
     "IN \"RUNBACK\" SENTENCE.",
     ByNumber},
    {60, Bypassed,
     "FLOWRATE FOR \"{A12}\" IS USED MORE THAN ONCE AS A VARIABLE\n"
     "IN \"RUNBACK\" SENTENCES.",
     ByLabel},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

}  // namespace

void checkRunbacks(InputCheck& check) {
    const BlockInput& tower = check.tower;
    const Int pumparounds = tower.count(Pumparounds);
    // Has one place more than there are pumparounds, so that their numbers index it directly;
    // place 0 stays unused.
    std::vector<Int> runbacksOf(pumparounds + 1);  // by pumparound, from 1

    for (Int runback = 1; runback <= tower.count(Runbacks); ++runback) {
        const Int stage = tower.ints(RunbackStage)[runback], pumparound = tower.ints(RunbackPumparound)[runback];
        // Guards the count below and the lookup of the pumparound's own flows. A given number out
        // of range is not counted, yet still sets `frees`.
        const bool known = pumparound >= 1 && pumparound <= pumparounds;
        if (known) ++runbacksOf[pumparound];

        const bool frees = given(pumparound) || tower.given(RunbackDutyStage, runback);
        // A runback gets at most one of 58, 57 and 56. One with neither a flow nor anything to
        // vary passes without a message.
        if (!tower.anyGiven({RunbackMoleFlow, RunbackMassFlow, RunbackVolumeFlow}, runback)) {
            if (frees) check.report(messages, 58, {stage});
        } else if (!frees) {
            check.report(messages, 57, {stage});
        } else if (known &&
                   tower.anyGiven({PumparoundVolumeFlow, PumparoundMoleFlow, PumparoundMassFlow}, pumparound)) {
            check.report(messages, 56, {stage});
        }
    }

    const auto report = [&](Int number, Int pumparound) {
        const Owner owner = check.pumparound(pumparound);
        check.report(messages, number, {owner.name}, owner.variant);
    };
    // Has to follow the loop above, which completes the counts. A runback without a flow counts
    // too, so its pumparound isn't also reported with 59.
    for (const Int pumparound : check.openPumparounds)
        if (runbacksOf[pumparound] == 0) report(59, pumparound);
    // If runbacks 1 and 3 both name pumparound 2, runbacksOf[2] is 2 and message 60 comes once,
    // not once for each runback.
    for (Int pumparound = 1; pumparound <= pumparounds; ++pumparound)
        if (runbacksOf[pumparound] > 1) report(60, pumparound);
}

}  // namespace tower
