// The character tables that exist only during the build: names of variables and equations, and flags for solved
// and fixed variables. The packed names and `model.fixed()` remain in the host's work arrays.
#pragma once

#include <string>
#include <string_view>

#include "eo/model.h"

namespace tower {

/// Specification flags.
constexpr char Solved = 'B', Fixed = 'N';

/// Variables and equations have their numbers in the whole model. EQXBLD owns the characters.
struct ModelTexts {
    static constexpr Int nameLength = 65;
    List<char> variableNames, equationNames, flags;

    /// Returns a name with its trailing blanks.
    std::string_view variableName(Int variable) const { return slot(variableNames, variable); }
    std::string_view equationName(Int equation) const { return slot(equationNames, equation); }

    /// Stores a name, cut or padded with blanks, and packs it for the host.
    void nameVariable(const Model& model, Int variable, std::string_view name) const;
    void nameEquation(const Model& model, Int equation, std::string_view name) const;

    /// Sets the flag and `model.fixed()`.
    void flag(const Model& model, Int variable, char value) const {
        flags[variable] = value;
        model.fixed()[variable] = value == Fixed ? 1 : 0;
    }

  private:
    static std::string_view slot(List<char> names, Int number) {
        return {&names[nameLength * (number - 1) + 1], nameLength};
    }
};

/// Returns the start of every name in the model: "B1." or "B1.BLK.".
std::string blockPrefix(const Model& model);

/// Gives a variable very wide bounds, a very large step limit and the scale 1.
void setDefaultLimits(const Model& model, Int variable);

}  // namespace tower
