// Numbered messages: what the process engineer reads.
//
// Each routine has one table of its messages. A text is written as it will be read, lines separated by '\n' (and printed
// indented, except those that begin with '\r'), its fields in
// braces ({I3}, {A8}, {G12.5}; see host/records.h). The host's gate decides only whether the text is printed; what a
// routine does after a message never depends on the answer.
#pragma once

#include <initializer_list>
#include <span>
#include <string_view>

#include "host/records.h"

namespace tower {

/// How bad it is; the codes are the host's.
enum Severity : Int { Terminal = 0, Bypassed = 1, InputError = 2, Warning = 3, Information = 4 };

struct Message {
    Int number;
    Severity severity;
    std::string_view text;
    Int variant = 0;  // tells texts apart that share a number
};

class Messages {
  public:
    /// Which diagnostic level the gate is asked with: the running block's, or that of the input checks.
    enum class Level { Block, Input };

    constexpr Messages(std::string_view routine, Level level, std::span<const Message> table)
        : routine_(routine), level_(level), table_(table) {}

    const Message& find(Int number, Int variant = 0) const;
    void issue(Int number, std::initializer_list<Field> fields = {}, Int variant = 0) const;
    void issue(const Message& message, std::span<const Field> fields) const;

  private:
    std::string_view routine_;
    Level level_;
    std::span<const Message> table_;
};

}  // namespace tower
