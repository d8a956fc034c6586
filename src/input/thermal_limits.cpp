// Reports input that can't be combined with thermal efficiencies. They need the in-block Newton solve, which
// supports less than the column solver.
#include "block/pressure_update.h"
#include "block/products.h"
#include "block/vary_list.h"
#include "block/words/efficiencies.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "input/check.h"

namespace tower {
namespace {

// Decides first whether thermal efficiencies are in effect; if not, nothing is checked. Otherwise
// it goes through a table that pairs a message with a test of the input, and issues the message of
// each test that is true. The tests are independent and read the input without changing it, so
// several messages can come from one run. A test stops at the first entry that breaks its limit,
// so a message appears once however many entries do so.
constexpr Message texts[] = {
    {6, InputError,
     "GIVEN DESIGN-SPEC TYPE IS NOT SUPPORTED\n"
     "WHEN SPECIFYING THERMAL EFFICIENCY."},
    {7, InputError,
     "GIVEN VARY-TYPE IS NOT SUPPORTED\n"
     "WHEN SPECIFYING THERMAL EFFICIENCY."},
    {10, InputError,
     "\"PHASE=TL\" OR \"PHASE=TV\" IS NOT ALLOWED IN \"PSEUDO-STREAM\"\n"
     "SENTENCE WHEN SPECIFYING THERMAL EFFICIENCY."},
    {11, InputError,
     "\"PHASE=TL\" OR \"PHASE=TV\" IS NOT ALLOWED IN \"STR-PSEUDO-STREAM\"\n"
     "SENTENCE WHEN SPECIFYING THERMAL EFFICIENCY."},
    {13, InputError,
     "\"P-UPDATE=YES\" IS NOT ALLOWED WHEN SPECIFYING THERMAL\n"
     "EFFICIENCY FOR PACKING OR USER TRAY RATING."},
    {14, InputError,
     "\"L2-STAGES\" SENTENCE IS NOT ALLOWED\n"
     "WHEN SPECIFYING THERMAL EFFICIENCY."},
    {15, InputError,
     "\"STR-L2-STAGE\" SENTENCE IS NOT ALLOWED\n"
     "WHEN SPECIFYING THERMAL EFFICIENCY."},
    {16, InputError,
     "\"PROP-SECTION\" SENTENCE IS NOT ALLOWED\n"
     "WHEN SPECIFYING THERMAL EFFICIENCY."},
    {17, InputError,
     "\"STR-PROP-SEC\" SENTENCE IS NOT ALLOWED\n"
     "WHEN SPECIFYING THERMAL EFFICIENCY."},
};
constinit const Messages messages("ZUD14D", Messages::Level::Input, texts);

// Entries for stages take effect only with a nonzero efficiency type, while entries for ranges
// count whatever that word holds. With type 0, one stage entry gives false, but adding one range
// entry gives true. If Newton isn't allowed, the entries don't matter.
bool thermalEfficiencies(const BlockInput& tower) {
    if (tower.integer(NewtonAllowed) == 0) return false;
    const bool stages = tower.count(ThermalStageEntries) > 0 || tower.count(StripperThermalStageEntries) > 0;
    const bool ranges = tower.count(ThermalSectionEntries) > 0 || tower.count(StripperThermalSectionEntries) > 0;
    return (stages && tower.integer(ThermalEfficiencyType) != 0) || ranges;
}

/// Whether the test is true for any of the entries, which are numbered from 1.
template <class Test>
bool any(Int entries, Test test) {
    // With no entries the loop doesn't run and the answer is false, so an absent sentence exceeds
    // no limit.
    for (Int entry = 1; entry <= entries; ++entry)
        if (test(entry)) return true;
    return false;
}

bool specificationWithoutType(const InputCheck& check) {
    // A missing type code exceeds the limit; a code that is given passes here whatever its value.
    return any(check.tower.count(DesignSpecs), [&](Int k) { return !given(check.tower.ints(SpecType)[k]); });
}

bool unsupportedVary(const InputCheck& check) {
    const VaryList varies(check.tower);
    return any(varies.count, [&](Int k) { return !DSPCVOK(varies.codes[k]); });
}

bool showsTotalFlow(const InputCheck& check) {
    return any(check.tower.count(PseudoEntries), [&](Int k) {
        // Entries without a stage are ignored, whatever their phase.
        return given(check.tower.ints(PseudoStage)[k]) && !EQXINTFD(check.tower.ints(PseudoPhase)[k]);
    });
}

bool showsTotalFlowOfStripper(const InputCheck& check) {
    // The items of all strippers are read as one run of numbers: 3 items and 2 strippers give
    // entries 1 to 6.
    return any(check.tower.count(StripperStreamItems) * check.strippers, [&](Int k) {
        // The mode is tested first, so stage and phase matter only for items that name a stage.
        return check.tower.ints(StripperStreamMode)[k] == StripperStream::GivenStage &&
               given(check.tower.ints(StripperStreamStage)[k]) &&
               !EQXINTFD(check.tower.ints(StripperStreamPhase)[k]);
    });
}

// The word is a template argument rather than a parameter, so each sentence gets a plain function
// with the signature that Limit needs.
template <IntWord entries>
bool sentenceGiven(const InputCheck& check) {
    return check.tower.count(entries) > 0;
}

struct Limit {
    Int message;
    // A plain function pointer: a lambda in the table must not capture anything, or it won't
    // convert.
    bool (*exceeded)(const InputCheck&);
};
// The order of the rows is the order of the messages, and each number must have a text above.
constexpr Limit limits[] = {
    {6, specificationWithoutType},
    {7, unsupportedVary},
    {10, showsTotalFlow},
    {11, showsTotalFlowOfStripper},
    {13, [](const InputCheck& check) { return updatesSectionPressures(check.tower); }},
    {14, sentenceGiven<SecondLiquidRanges>},
    {15, sentenceGiven<StripperSecondLiquidRanges>},
    {16, sentenceGiven<PropertySections>},
    {17, sentenceGiven<StripperPropertySections>},
};

}  // namespace

void ZUD14D(InputCheck& check) {
    if (!thermalEfficiencies(check.tower)) return;
    // Doesn't stop at the first limit: a specification without a type and a property section give
    // 6 and then 16.
    for (const Limit& limit : limits)
        if (limit.exceeded(check)) messages.issue(limit.message);
}

}  // namespace tower
