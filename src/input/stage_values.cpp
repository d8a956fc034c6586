// Checks pressures and flow estimates of single stages: the main column needs a pressure, and a value for a
// stripper must be on a stage that the stripper has.
#include "block/words/strippers.h"
#include "input/check.h"

namespace tower {
namespace {

// Reports a main column without pressure entries, then goes through three kinds of stripper
// entries and reports values given for stages above the stripper's stage count. One table row per
// kind holds the words to read and the message to send, so a single triple loop serves pressures,
// vapour estimates and liquid estimates. The owner returned for a stripper supplies both its name
// and the variant that selects between the numbered and the labelled text.
constexpr Message texts[] = {
    {62, Bypassed,
     "PRESSURE SPECIFICATION MUST BE SUPPLIED FOR MAIN COLUMN IN \"P-SPEC\"\n"
     "SENTENCES; NO \"P-SPEC\" SENTENCE IS SUPPLIED."},
    {65, Bypassed,
     "STAGE NO. SUPPLIED IN \"STR-P-SPEC\" SENTENCE \" STRIPPER-{I2}\" \"STAGE={I4}\"\n"
     "IS OUT OF RANGE FOR GIVEN COLUMN.",
     ByNumber},
    {65, Bypassed,
     "STAGE NO. SUPPLIED IN \"STR-P-SPEC\" SENTENCE \"{A12}\" \"STAGE={I4}\"\n"
     "IS OUT OF RANGE FOR GIVEN COLUMN.",
     ByLabel},
    {72, Bypassed,
     "VAPOR FLOW ESTIMATE IS SUPPLIED FOR \" STRIPPER-{I2}\"  \"STAGE={I4}\";\n"
     "STAGE NO. IS OUT OF RANGE FOR GIVEN COLUMN.",
     ByNumber},
    {72, Bypassed,
     "VAPOR FLOW ESTIMATE IS SUPPLIED FOR \"{A12}\"  \"STAGE={I4}\";\n"
     "STAGE NO. IS OUT OF RANGE FOR GIVEN COLUMN.",
     ByLabel},
    {74, Bypassed,
     "LIQUID FLOW ESTIMATE IS SUPPLIED FOR \"STRIPPER-\"{I2}  \"STAGE={I4}\";\n"
     "STAGE NO. IS OUT OF RANGE FOR GIVEN COLUMN.",
     ByNumber},
    {74, Bypassed,
     "LIQUID FLOW ESTIMATE IS SUPPLIED FOR \"{A12}\"  \"STAGE={I4}\";\n"
     "STAGE NO. IS OUT OF RANGE FOR GIVEN COLUMN.",
     ByLabel},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

/// An entry has one stage number for all strippers, and a value for each stripper.
constexpr struct {
    IntWord entries;
    IntList stage;
    RealList value;
    // Must match a number in texts that has both a ByNumber and a ByLabel variant, as the owner
    // decides which is used.
    Int message;
} stripperValues[] = {
    {StripperPressureEntries, StripperPressureStage, StripperGivenPressure, 65},
    {StripperVapourEstimates, StripperVapourEstimateStage, StripperVapourEstimate, 72},
    {StripperLiquidEstimates, StripperLiquidEstimateStage, StripperLiquidEstimate, 74},
};

}  // namespace

void checkStageValues(InputCheck& check) {
    const BlockInput& tower = check.tower;
    if (tower.integer(PressureEntries) == 0) check.report(messages, 62);

    for (const auto& [entries, stages, values, message] : stripperValues)
        for (Int k = 1; k <= tower.count(entries); ++k)
            for (Int s = 1; s <= check.strippers; ++s) {
                // The stage belongs to the entry, so strippers of different heights share it. With
                // stage 6, a value for a stripper of 4 stages is reported, and one for a stripper
                // of 8 stages passes.
                const Int stage = tower.ints(stages)[k];
                // Without this test, a short stripper would be reported for an entry that is meant
                // for another stripper.
                if (!given(tower.stripperGrid(values)(s, k))) continue;
                if (stage <= tower.ints(StripperStages)[s]) continue;
                const Owner owner = check.stripper(s);
                // The name fills the first placeholder of the text and the stage the second, so
                // this order must follow the texts.
                check.report(messages, message, {owner.name, stage}, owner.variant);
            }
}

}  // namespace tower
