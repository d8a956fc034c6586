// The names of trays, valves, packings and their methods, by the codes of the input. A code that has none gives an
// empty name.
#pragma once

#include <string_view>

#include "host/types.h"

namespace tower::hydraulics {

std::string_view TRYTYP(Int trayType);
/// Ballast and float-valve trays have their own flooding method, whatever the input says.
std::string_view FLDMTH(Int trayType, Int method);
std::string_view VLVTYP(Int valveType);
std::string_view VLVMAT(Int material);
std::string_view DCEDGE(Int edge);

// The names of packings and of their sizes are parts of long lists: a code behind the last of its range reads on.
std::string_view PCKTYP(Int packingType);
std::string_view PCKSIZ(Int size);
std::string_view PCKMAT(Int material);
std::string_view PCKVND(Int vendor);
std::string_view PCKMTH(Int method);

}  // namespace tower::hydraulics
