// What the tests of a model's shape ask of a built model.
#pragma once

#include <string>
#include <vector>

#include "devhost/engine/structure.h"
#include "tests/eo/towers.h"

namespace tower::test {

/// What the host has found wrong with the pattern, and what the flags and the design specifications have told the
/// engineer, the lines of a message joined by '|'.
inline std::vector<std::string> objections() {
    std::vector<std::string> all;
    for (const auto& message : devhost::messages::all()) {
        if (message.routine != "EQXSPEC" && message.routine != "EQXDSPC") continue;
        std::string& text = all.emplace_back(message.routine + " " + std::to_string(message.number));
        for (const std::string& line : message.lines) text += "|" + line;
    }
    const auto& complaints = devhost::structure::complaints();
    all.insert(all.end(), complaints.begin(), complaints.end());
    return all;
}

inline Int fixedVariables(const devhost::EquationRun& host) {
    Int fixed = 0;
    for (Int v = 1; v <= host.variables(); ++v) fixed += host.fixed()[v];
    return fixed;
}

}  // namespace tower::test
