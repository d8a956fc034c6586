// A rated tray of one to four passes: what of its input belongs to which panel (A to D) and downcomer, and how a
// result names the place where it was found.
#pragma once

#include <array>

#include "block/sized_section.h"
#include "host/hydraulics/szr.h"

namespace tower {

template <class Value>
using ByPanel = std::array<Value, trayPanels>;

/// As entered; panel D follows C unless it has its own.
ByPanel<Real> weirsOfPanels(const SizedSection& trays);

// An attribute of the side, the centre and the off-centre downcomer, by the first of its three lists. A tray of
// three passes has no centre downcomer: the off-centre one, where it is given, stands in its place.
/// Clearances and heights above the slope: the fourth is the third again.
ByPanel<Real> heightsOfDowncomers(const SizedSection& trays, RealList side);
/// The fourth is missing.
ByPanel<Real> widthsOfDowncomers(const SizedSection& trays, RealList side);

/// The values of a pair list, and `absent` behind them.
ByPanel<Int> byPanel(const SizedSection& trays, IntList pairs, Int absent);

struct TrayPlace {
    Int stage;
    char panel;  // 'A' to 'D'
    bool operator==(const TrayPlace&) const = default;
};
/// The host codes panel A as the stage and B as its negative; C and D likewise, behind all `stages` of the column.
TrayPlace locateOnTrays(Int code, Int passes, Int stages);

}  // namespace tower
