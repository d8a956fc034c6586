// What the tests of all rooms share: the library as a host loads it, and the messages that it has issued.
#pragma once

#include <string_view>
#include <vector>

#include "devhost/host/messages.h"
#include "devhost/library.h"

/// Loaded once for all tests.
inline const devhost::Library& library() {
    static const devhost::Library loaded;
    return loaded;
}

/// The numbers of a routine's messages, in the order in which they came.
inline std::vector<Int> messagesOf(std::string_view routine) {
    std::vector<Int> numbers;
    for (const auto& message : devhost::messages::all())
        if (message.routine == routine) numbers.push_back(message.number);
    return numbers;
}
