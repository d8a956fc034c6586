// Prints a tower's results for a process engineer on standard output.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "devhost/tower/crude_tower.h"
#include "devhost/tower/description.h"

namespace devhost {

/// The arguments of an example: options start with a dash, `--diagnostics` is followed by its level, and any other
/// word is a variant.
struct HOST_SYMBOL CommandLine {
    CommandLine() = default;
    /// Ends the program with exit status 1 if an argument is wrong.
    CommandLine(int argc, char** argv, const std::vector<TowerVariant>& variants = {});

    std::string variant;
    bool report = false;                  // the block's report instead of the short tables
    bool summary = false;                 // the tables of the results browser instead, or after the report
    bool equations = false;               // also solve the equation-oriented model
    std::optional<Int> diagnostics = {};  // level up to which the library's diagnostic lines are printed
};

/// Loads the library, checks and calculates the tower, and prints messages, stages, streams, duties and the errors
/// of the block's balances. Returns the exit status for a program: 0 only for a converged tower whose balances
/// close to 1e-6, and whose summary records and equation-oriented model are correct if they are requested.
HOST_SYMBOL int runAndPrint(const TowerInput&, const CommandLine& = {});

}  // namespace devhost
