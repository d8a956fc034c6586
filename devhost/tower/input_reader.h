// Finds the errors that a host's input reader refuses before it calls a block. The library's check relies on this,
// and doesn't find most of them.
#pragma once

#include <string>
#include <vector>

#include "devhost/tower/description.h"

namespace devhost {

/// Returns one sentence for each wrong entry, with the reason; none for a correct data sheet.
HOST_SYMBOL std::vector<std::string> refusals(const TowerInput&);

}  // namespace devhost
