// Shared by many tests: the library as a host loads it, its messages, and checks of a run's outcome.
#pragma once

#include <gtest/gtest.h>

#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "devhost/column/host_solver.h"
#include "devhost/host/messages.h"
#include "devhost/host/strict.h"
#include "devhost/library.h"
#include "devhost/tower/results.h"

constexpr double bar = 1e5, megawatt = 1e6;

/// Returns the library, which the first call loads.
inline const devhost::Library& library() {
    static const devhost::Library loaded;
    return loaded;
}

/// Returns the numbers of a routine's messages in order, or of all messages.
inline std::vector<Int> messageNumbers(std::string_view routine = {}) {
    std::vector<Int> numbers;
    for (const auto& message : devhost::messages::all())
        if (routine.empty() || message.routine == routine) numbers.push_back(message.number);
    return numbers;
}

/// Returns the routine and number of each message, for example "UDL14A 6".
inline std::vector<std::string> messageNames() {
    std::vector<std::string> names;
    for (const auto& message : devhost::messages::all())
        names.push_back(message.routine + " " + std::to_string(message.number));
    return names;
}

/// Returns the text of all messages, and why the column solver failed.
inline std::string messageText() {
    std::string text = devhost::whyNotSolved().empty() ? "" : "\ncolumn solver: " + devhost::whyNotSolved();
    for (const auto& message : devhost::messages::all()) {
        text += "\n" + message.routine + " " + std::to_string(message.number) + ":";
        for (const std::string& line : message.lines) text += "\n    " + line;
    }
    return text;
}

/// The place of a helper's call, for the output of a failure. Helpers take it as their last argument.
using Caller = std::source_location;

/// Adds the caller's place to the failures of a helper, as long as the trace exists.
inline testing::ScopedTrace traceOf(const Caller& caller, const std::string& what) {
    return {caller.file_name(), static_cast<int>(caller.line()), what};
}

/// Whether the tower's last call converged. The failure shows the block status and all messages.
inline testing::AssertionResult solved(const devhost::Tower& tower) {
    if (tower.status() == 0) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "status " << tower.status() << ", " << devhost::blockStatusText()
                                       << messageText();
}

/// Expects a converged tower with closed balances that has used the host correctly.
inline void expectSolved(const devhost::Tower& tower, Caller caller = Caller::current()) {
    const auto trace = traceOf(caller, "solved tower");
    ASSERT_TRUE(solved(tower));
    EXPECT_LT(devhost::balance(tower).components, 1e-8);
    EXPECT_LT(devhost::balance(tower).enthalpy, 1e-7);
    EXPECT_EQ(devhost::strict::complaints(), std::vector<std::string>{});
}
