// Issues the message of a failed flash: the host's flash library collects the parts of the sentence, and prints it
// with its data about the flash.
#pragma once

#include <initializer_list>
#include <string_view>
#include <variant>

#include "host/types.h"

namespace tower {

/// `site1` and `site2` identify the flash in the routine.
void flashMessage(std::string_view routine, Int site1, Int site2,
                  std::initializer_list<std::variant<std::string_view, Int>> sentence);

}  // namespace tower
