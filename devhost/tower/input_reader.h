// What a host's input reader refuses before a block ever sees it. The library's check relies on that: it lets
// these mistakes pass.
#pragma once

#include <string>
#include <vector>

#include "devhost/tower/description.h"

namespace devhost {

/// One sentence for each entry that can't be meant as it stands: which one, and why. None for a good data sheet.
HOST_SYMBOL std::vector<std::string> refusals(const TowerInput&);

}  // namespace devhost
