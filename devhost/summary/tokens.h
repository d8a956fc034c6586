// The items of the summary stream as tokens for its reader. Separate tokens open and close lists, however the
// lists were written, and joined pieces are one text.
#pragma once

#include <string>
#include <variant>
#include <vector>

#include "devhost/report/report.h"

namespace devhost::summary {

struct Token {
    enum Kind { Open, Close, End, Header, Value, Units, Stage, Phase, NoMore };
    Kind kind;
    std::variant<Int, Real, std::string> value = {};
    bool quoted = false;  // a text that may contain anything, even a parenthesis
    report::TableHeader header = {};
};

/// Returns the tokens of the items. Throws std::runtime_error for an item without meaning.
std::vector<Token> tokensOf(const std::vector<report::Item>& items);

std::string shown(const std::variant<Int, Real, std::string>& value);

}  // namespace devhost::summary
