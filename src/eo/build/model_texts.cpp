/*
 * Stores each name twice: as characters in the build's table, and packed into the words that the
 * host reads. Also supplies the common prefix of names and a variable's default limits.
 */
#include "eo/build/model_texts.h"

#include <algorithm>
#include <cstring>

#include "block/furnace.h"
#include "eo/build/name_pieces.h"
#include "host/engine/model_names.h"
#include "host/text/packed.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

void store(std::string_view name, List<char> names, Int number, Real* packed) {
    constexpr std::size_t length = ModelTexts::nameLength;
    // Slots are counted from 1, so name 2 starts at character 65 * 1 + 1 = 66.
    char* slot = &names[ModelTexts::nameLength * (number - 1) + 1];
    std::ranges::copy(padded(name, length), slot);
    // Blanks all the words first, so that any the packing leaves alone read as blanks.
    std::memset(packed, ' ', work::nameWords * sizeof(Real));
    constexpr Int wordsAsked = 5;
    SCV_STR2R8(slot, packed, wordsAsked, length);
}

}  // namespace

void ModelTexts::nameVariable(const Model& model, Int variable, std::string_view name) const {
    store(name, variableNames, variable, model.variableName(variable));
}

void ModelTexts::nameEquation(const Model& model, Int equation, std::string_view name) const {
    store(name, equationNames, equation, model.equationName(equation));
}

std::string blockPrefix(const Model& model) {
    return prefixOf(usedText(model.name), TOWR_CRUDE1[Crude1::BlockInNames] == 1);
}

void setDefaultLimits(const Model& model, Int variable) {
    model.lowerBounds()[variable] = -1e20;
    model.upperBounds()[variable] = 1e20;
    // Equals the distance between the bounds, 1e20 - (-1e20).
    model.stepLimits()[variable] = 2e20;
    model.unitScales()[variable] = 1;
}

}  // namespace tower
