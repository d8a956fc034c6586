// If a profile of the report shows only listed stages, the input must list some.
#include "block/words/report.h"
#include "input/check.h"

namespace tower {
namespace {

constexpr Message texts[] = {
    {82, InputError,
     "REQUIRED SKW IS MISSING; NO INCL-TRAYS OR\n"
     "STR-INCL-TRA QUALIFIER SPECIFIED"},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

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

}  // namespace tower
