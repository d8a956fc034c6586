// What a process engineer wants to see of a tower, on standard output.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "devhost/tower/crude_tower.h"
#include "devhost/tower/description.h"

namespace devhost {

/// The words behind an example's name: options start with a dash, another word names a variant.
struct HOST_SYMBOL CommandLine {
    CommandLine() = default;
    /// Ends the program at a word that it can't act on, with exit status 1.
    CommandLine(int argc, char** argv, const std::vector<TowerVariant>& variants = {});

    std::string variant;
    bool report = false;                  // the block's report instead of the short tables
    bool summary = false;                 // the tables of the results browser instead, or after the report
    bool equations = false;               // then go on to the equation-oriented model
    std::optional<Int> diagnostics = {};  // level up to which the library's diagnostic lines are printed
};

/// Loads the library, checks and calculates the tower and prints messages, stages, streams, duties and how well
/// the whole block closes. Answers the exit status of a program: 0 only for a converged tower whose balances close
/// to 1e-6, and whose summary records and equation-oriented model are sound if they are asked for.
HOST_SYMBOL int runAndPrint(const TowerInput&, const CommandLine& = {});

}  // namespace devhost
