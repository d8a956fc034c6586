// Numbered messages to the engineer.
//
// A table contains the messages of a routine. The input check has a table for each subject. The lines of a text
// are separated by '\n', and its fields are in braces ({I3}, {A8}, {G12.5}; see host/text/records.h). Lines are
// printed indented, unless they begin with '\r'. The host decides whether a text is printed, and the routine
// continues in the same way if it isn't.
#pragma once

#include <initializer_list>
#include <span>
#include <string_view>

#include "host/text/records.h"

namespace tower {

/// The severity of a message, with the host's codes.
enum Severity : Int { Terminal = 0, Bypassed = 1, InputError = 2, Warning = 3, Information = 4 };

struct Message {
    Int number;
    Severity severity;
    std::string_view text;
    Int variant = 0;  // distinguishes texts with the same number
};

class Messages {
  public:
    /// The diagnostic level that decides whether a text is printed: of the running block, or of the input checks.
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
