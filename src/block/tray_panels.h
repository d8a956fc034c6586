// Rated trays with one to four passes: the input of each panel (A to D) and downcomer, and the code for the place
// of a result.
#pragma once

#include <array>

#include "block/sized_section.h"
#include "host/hydraulics/szr.h"

namespace tower {

template <class Value>
using ByPanel = std::array<Value, trayPanels>;

/// Returns the weir heights in the input. Without a value, panel D follows C.
ByPanel<Real> weirsOfPanels(const SizedSection& trays);

// These functions return an attribute of the side, the centre and the off-centre downcomer, from three lists that
// start with `side`. A tray with three passes has no centre downcomer: an off-centre value, if given, takes the
// second position.
/// For clearances, and for the downcomers' heights above their slope. The fourth value equals the third.
ByPanel<Real> heightsOfDowncomers(const SizedSection& trays, RealList side);
/// For widths. The fourth value is missing.
ByPanel<Real> widthsOfDowncomers(const SizedSection& trays, RealList side);

/// Returns the values of a pair list, followed by `absent`.
ByPanel<Int> byPanel(const SizedSection& trays, IntList pairs, Int absent);

struct TrayPlace {
    Int stage;
    char panel;  // 'A' to 'D'
    bool operator==(const TrayPlace&) const = default;
};
/// Decodes the host's place of a result: the stage for panel A, the stage plus the number of stages for C, and the
/// negatives of these two for B and D.
TrayPlace locateOnTrays(Int code, Int passes, Int stages);

}  // namespace tower
