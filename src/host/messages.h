// Numbered messages: what the process engineer reads.
//
// Each routine has one table of its messages. A text is written as it will be read: lines are separated by '\n',
// fields stand in braces ({I3}, {A8}, {G12.5}; see host/text/records.h). Lines are printed indented, unless they
// begin with '\r'. The host decides whether a text is printed; what a routine does after a message never depends
// on that.
#pragma once

#include <initializer_list>
#include <span>
#include <string_view>

#include "host/text/records.h"

namespace tower {

/// The host's codes.
enum Severity : Int { Terminal = 0, Bypassed = 1, InputError = 2, Warning = 3, Information = 4 };

struct Message {
    Int number;
    Severity severity;
    std::string_view text;
    Int variant = 0;  // tells texts apart that share a number
};

class Messages {
  public:
    /// Whose diagnostic level decides whether a text is printed: the running block's, or that of the input checks.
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
