// Copies options of the equation-oriented run from the obsolete sentences "OPEN-OPTIONS" and "THERM-OPTION" to the
// record that the run reads.
#include <algorithm>

#include "block/words/model.h"
#include "host/pool.h"
#include "input/check.h"

namespace tower {
namespace {

constexpr Message texts[] = {
    {92, Warning,
     "OPEN-OPTIONS SENTENCE WILL NO LONGER BE SUPPORTED.\n"
     "USE THE EO-OPTIONS SENTENCE INSTEAD."},
    {93, Warning,
     "THERM-OPTION SENTENCE WILL NO LONGER BE SUPPORTED.\n"
     "USE THE EO-OPTIONS SENTENCE INSTEAD."},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

/// Returns the pool position of the block's options for the equation-oriented run. Creates the record if the block
/// has none; returns 0 if the pool is full.
Int equationOptions(Int block) {
    constexpr Int handleWord = 40, recordWords = 52;
    Int& handle = poolInt(HDB_LOCATI(block) + handleWord);
    if (handle != 0) return HDB_LOCATI(handle);

    Int made = 0, location = 0, unused1 = 0, unused2 = 0;
    HDB_ALLOCM(recordWords, 0, made, location, unused1, unused2);
    if (made == 0) return 0;
    handle = made;
    const Int pair1 = HDB_GLOBAL[Global::PairWord1], pair2 = HDB_GLOBAL[Global::PairWord2], none = missingInt();
    const Int start[] = {pair1, pair2, none,  none,  none, none, none, none, none,
                         none,  none,  pair1, pair2, none, none, none, 0};
    std::ranges::copy(start, &poolInt(location));
    return location;
}

}  // namespace

void keepObsoleteOptions(InputCheck& check) {
    const BlockInput& tower = check.tower;
    const bool open = tower.anyGiven(ObsoleteOption1, ObsoleteOption2, ObsoleteOption3, ObsoleteOption4);
    const bool thermal = tower.anyGiven(ObsoleteThermal1, ObsoleteThermal2);
    if (open) check.report(messages, 92);
    if (thermal) check.report(messages, 93);
    if (!open && !thermal) return;

    const Int options = equationOptions(check.host.handle);
    if (options == 0) return;
    constexpr Int firstObsolete = 3;  // the first of six successive words
    Int place = options + firstObsolete;
    for (const IntWord word :
         {ObsoleteOption3, ObsoleteOption4, ObsoleteOption2, ObsoleteOption1, ObsoleteThermal1, ObsoleteThermal2})
        poolInt(place++) = tower.integer(word);
}

}  // namespace tower
