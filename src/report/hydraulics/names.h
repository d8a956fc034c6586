// The names of trays, valves, packings and their methods, by the codes of the input. An unknown code gives an
// empty name.
#pragma once

#include <string_view>

#include "host/types.h"

namespace tower::hydraulics {

std::string_view TRYTYP(Int trayType);
/// Returns the name of a flooding method. Ballast and float-valve trays always have the same one, whatever
/// `method` is.
std::string_view FLDMTH(Int trayType, Int method);
std::string_view VLVTYP(Int valveType);
std::string_view VLVMAT(Int material);
std::string_view DCEDGE(Int edge);

// The names of packings and of their sizes are in long lists, so an unknown code may return the name of another
// code.
std::string_view PCKTYP(Int packingType);
std::string_view PCKSIZ(Int size);
std::string_view PCKMAT(Int material);
std::string_view PCKVND(Int vendor);
std::string_view PCKMTH(Int method);

}  // namespace tower::hydraulics
