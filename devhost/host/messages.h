// The messages of a tower to its engineer: numbered messages and the block status.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost {

namespace messages {

struct Message {
    std::string routine;
    Int severity = 0;
    Int number = 0;
    std::vector<std::string> lines;  // without the margin of six blanks and the blanks at their ends
};

HOST_SYMBOL const std::vector<Message>& all();
HOST_SYMBOL void clear();
/// Adds a message of the host itself.
void add(const Message&);
/// Sets whether messages and block status are also printed on standard output, as they come.
HOST_SYMBOL void echo(bool toStdout);

}  // namespace messages

struct BlockStatus {
    enum Kind { None, Good, Warning, Error } kind = None;
    Int code = 0;      // as passed to the host's status routine
    std::string text;  // from the library's table or the host
};
/// Returns the latest status. Its kind is None before the first.
HOST_SYMBOL const BlockStatus& blockStatus();
/// Replaces the block's status with an error.
void failBlock(Int code, const std::string& text);
/// Returns one line for the user, for example "ERROR: COLUMN DRIES UP".
HOST_SYMBOL std::string blockStatusText();

}  // namespace devhost
