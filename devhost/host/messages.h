// What the tower told its engineer: numbered messages and the block status.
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
/// A message of the host itself.
void add(const Message&);
/// Shows messages and block status on standard output, too, as they come.
HOST_SYMBOL void echo(bool toStdout);

}  // namespace messages

struct BlockStatus {
    enum Kind { None, Good, Warning, Error } kind = None;
    Int code = 0;      // as the host's status routine got it
    std::string text;  // as the library or the host words it
};
/// The latest one; None before the first.
HOST_SYMBOL const BlockStatus& blockStatus();
/// The host overrules what the block said of itself.
void failBlock(Int code, const std::string& text);
/// One line for the user, for example "ERROR: COLUMN DRIES UP".
HOST_SYMBOL std::string blockStatusText();

}  // namespace devhost
