// Options of the report, and those of the equation-oriented run that are still given in sentences of old.
#include "host/pool.h"
#include "input/check.h"

namespace tower {
namespace {

constexpr Message texts[] = {
    {82, InputError,
     "REQUIRED SKW IS MISSING; NO INCL-TRAYS OR\n"
     "STR-INCL-TRA QUALIFIER SPECIFIED"},
    {92, Warning,
     "OPEN-OPTIONS SENTENCE WILL NO LONGER BE SUPPORTED.\n"
     "USE THE EO-OPTIONS SENTENCE INSTEAD."},
    {93, Warning,
     "THERM-OPTION SENTENCE WILL NO LONGER BE SUPPORTED.\n"
     "USE THE EO-OPTIONS SENTENCE INSTEAD."},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

constexpr Int optionsWord = 40;  // of the block's pool record: handle of its equation-oriented options

/// The options of the equation-oriented run, made when the block has none; 0 when the pool has no room for them.
Int equationOptions(Int block) {
    Int& handle = poolInt(HDB_LOCATI(block) + optionsWord);
    if (handle != 0) return HDB_LOCATI(handle);

    constexpr Int words = 52;
    Int made = 0, location = 0, unused1 = 0, unused2 = 0;
    HDB_ALLOCM(words, 0, made, location, unused1, unused2);
    if (made == 0) return 0;
    handle = made;
    for (const Int pair : {0, 11}) {
        poolInt(location + pair) = HDB_GLOBAL[Global::PairWord1];
        poolInt(location + pair + 1) = HDB_GLOBAL[Global::PairWord2];
    }
    for (const Int open : {2, 9, 10, 13, 14, 15}) poolInt(location + open) = missingInt();
    poolInt(location + 16) = 0;
    return location;
}

}  // namespace

void checkProfiles(InputCheck& check) {
    const BlockInput& tower = check.tower;
    constexpr Int listedStages = 1;
    const bool stagesListed = tower.integer(IncludedTrays) >= 1 || tower.integer(StripperIncludedTrays) >= 1;
    for (Int profile = 1; profile <= tower.count(ProfileEntries); ++profile)
        if (tower.ints(ProfileStages)[profile] == listedStages && !stagesListed) {
            check.report(messages, 82);
            check.failed = true;  // though the message alone would not bypass a block
        }
}

void keepObsoleteOptions(InputCheck& check) {
    const BlockInput& tower = check.tower;
    const auto any = [&](auto... words) { return (tower.given(words) || ...); };
    const bool open = any(ObsoleteOption1, ObsoleteOption2, ObsoleteOption3, ObsoleteOption4);
    const bool thermal = any(ObsoleteThermal1, ObsoleteThermal2);
    if (open) check.report(messages, 92);
    if (thermal) check.report(messages, 93);
    if (!open && !thermal) return;

    const Int options = equationOptions(check.host.handle);
    if (options == 0) return;
    Int place = options + 3;
    for (const IntWord word :
         {ObsoleteOption3, ObsoleteOption4, ObsoleteOption2, ObsoleteOption1, ObsoleteThermal1, ObsoleteThermal2})
        poolInt(place++) = tower.integer(word);
}

}  // namespace tower
