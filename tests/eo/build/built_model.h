// Helpers for tests of a built model's shape.
#pragma once

#include <string>
#include <vector>

#include "devhost/engine/structure.h"
#include "tests/eo/towers.h"

namespace tower::test {

/// Returns the host's complaints about the pattern, and the messages about fixed variables and design
/// specifications. The lines of a message are joined by '|'.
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
