// Returns the name of the model variable that contains a result (eo/build/names/results.h).
#include <algorithm>
#include <string>
#include <string_view>

#include "eo/build/name_pieces.h"
#include "eo/build/names/results.h"
#include "host/engine/model_names.h"
#include "host/engine/utility_names.h"
#include "host/guard.h"
#include "host/pool.h"
#include "towermod/towermod.h"

using namespace tower;

// Writes ofUtility and sign only where they apply, so on the other paths both keep the values that
// the caller passed in.
void TOWR_TOWERMOD_SETEON(Int* nameForm, Int* block, Int* form, Int* variable, Int* /*unused5*/, Int* id1,
                          Int* id2, Int* id3, Int* /*unused9*/, Int* /*unused10*/, char* name, char* blockId,
                          Real* sign, Int* utilityOption, Int* ofUtility, std::size_t nameLength,
                          std::size_t blockIdLength) {
    // Blanks come before the check of the form, so every early return leaves a blank name and not
    // old text.
    std::fill_n(name, nameLength, ' ');
    if (*nameForm < NameForm::AfterStreams || *nameForm > NameForm::PlainWithPhase) return;
    const auto giveName = [&] {
        const std::string formKeyword = usedText(unpackText(form, 3)), keyword = usedText(unpackText(variable, 3));
        // A nonzero utility number hands the whole request on, with the packed words and not the
        // unpacked keywords.
        if (const Int utility = utilityResult(formKeyword, keyword)) {
            *ofUtility = True;
            return UTL_BLOCKEON(*block, utility, form, variable, id1, id2, id3, name, blockId, *sign,
                                utilityOption, nameLength, blockIdLength);
        }
        const ResultName result =
            resultName(formKeyword, keyword, {*nameForm, HDB_LOCATI(*block), {id1, id2, id3}});
        if (result.tail.empty()) return;
        // The id has a length and no terminator. It is cut at its first blank, so "T1      " gives
        // "T1", while an id of eight characters without a blank stays whole.
        const std::string_view id(blockId, std::min<std::size_t>(blockIdLength, 8));
        const std::string whole =
            prefixOf(id.substr(0, id.find(' ')), *nameForm == NameForm::AfterStreams) + result.tail;
        // Copies at most nameLength characters and adds no terminator; a shorter name keeps the
        // blanks behind it.
        whole.copy(name, nameLength);
        if (result.negated) *sign = -1;
    };
    guarded("SETEON", giveName, [] {});  // the name stays blank
}
