// The three character tables that exist while a model is built: names of variables and equations, and the flags
// that say which variables are solved. What outlasts the build are the packed names and the fixed marks.
#pragma once

#include <string>
#include <string_view>

#include "eo/model.h"

namespace tower {

/// Specification flags.
constexpr char Solved = 'B', Fixed = 'N';

/// Variables and equations go by their numbers in the whole model. The build driver owns the characters.
struct ModelTexts {
    static constexpr Int nameLength = 65;
    List<char> variableNames, equationNames, flags;

    /// With their blanks.
    std::string_view variableName(Int variable) const { return slot(variableNames, variable); }
    std::string_view equationName(Int equation) const { return slot(equationNames, equation); }

    /// Stores a whole name, cut or filled with blanks, and packs it for the host.
    void nameVariable(const Model& model, Int variable, std::string_view name) const;
    void nameEquation(const Model& model, Int equation, std::string_view name) const;

    /// Sets the flag together with the fixed mark.
    void flag(const Model& model, Int variable, char value) const {
        flags[variable] = value;
        model.fixed()[variable] = value == Fixed ? 1 : 0;
    }

  private:
    static std::string_view slot(List<char> names, Int number) {
        return {&names[nameLength * (number - 1) + 1], nameLength};
    }
};

/// What every name of the model starts with: "B1." or "B1.BLK.".
std::string blockPrefix(const Model& model);

/// No bounds, no limit to its step, no scaling.
void setDefaultLimits(const Model& model, Int variable);

}  // namespace tower
