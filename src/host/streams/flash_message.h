// How a step tells the engineer that a flash failed: the host's flash library queues the pieces of the sentence
// and prints it with what it knows about the flash.
#pragma once

#include <initializer_list>
#include <string_view>
#include <variant>

#include "host/types.h"

namespace tower {

/// The two sites tell the host which flash of the routine it was.
void flashMessage(std::string_view routine, Int site1, Int site2,
                  std::initializer_list<std::variant<std::string_view, Int>> sentence);

}  // namespace tower
