// One edit of a valid tower, and the messages that the engineer should read.
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <variant>
#include <vector>

#include "devhost/host/messages.h"
#include "devhost/host/pool.h"
#include "devhost/library.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/tower.h"
#include "tests/common.h"

namespace verdicts {

using devhost::Tower;
using devhost::TowerInput;

/// An edit of the data sheet, or of the block's words if the data sheet has no entry for the change.
using Edit = std::variant<void (*)(TowerInput&), void (*)(Tower&)>;

struct Finding {
    std::string routine;
    Int number;
    bool operator==(const Finding&) const = default;
    friend void PrintTo(const Finding& f, std::ostream* out) { *out << f.routine << ' ' << f.number; }
};

struct Verdict {
    const char* name;
    Edit edit;
    std::vector<Finding> findings;  // all messages in order; none for a valid tower
};

/// Returns the messages about the edited crude tower. The check must free all its blocks of the pool.
inline std::vector<devhost::messages::Message> check(const Edit& edit) {
    TowerInput input = devhost::defaultCrudeTower();
    if (const auto* sheet = std::get_if<0>(&edit)) (*sheet)(input);
    Tower tower(input);
    if (const auto* words = std::get_if<1>(&edit)) (*words)(tower);

    const Int blocks = devhost::pool::heldBlocks();
    devhost::messages::clear();
    tower.check(library());
    EXPECT_EQ(devhost::pool::heldBlocks(), blocks);
    EXPECT_EQ(devhost::pool::errors(), std::vector<std::string>{});
    return devhost::messages::all();
}

inline void expect(const std::vector<Verdict>& rows) {
    for (const Verdict& row : rows) {
        SCOPED_TRACE(row.name);
        std::vector<Finding> findings;
        for (const auto& message : check(row.edit)) findings.push_back({message.routine, message.number});
        EXPECT_EQ(findings, row.findings);
    }
}

/// Returns the text of the only message about an edit, with lines separated by '\n'.
inline std::string text(const Edit& edit) {
    const auto messages = check(edit);
    if (messages.size() != 1) return std::to_string(messages.size()) + " messages";
    std::string text;
    for (const std::string& line : messages[0].lines) text += (text.empty() ? "" : "\n") + line;
    return text;
}

}  // namespace verdicts
