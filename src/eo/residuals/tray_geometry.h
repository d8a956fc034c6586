// The geometry of a rated section's trays for the host's rating routine: a value for each panel.
#pragma once

#include <array>

#include "block/sized_section.h"
#include "eo/section.h"
#include "host/hydraulics/szr_rating.h"

namespace tower {

struct TrayGeometry {
    TrayGeometry(const ColumnSection& section, const RatedSectionRecord& rated);

    const SizedSection input;  // for the values that hold for the whole tray
    std::array<Real, trayPanels> weirHeights, clearances, topWidths, bottomWidths, downcomerHeights;
    std::array<Int, trayPanels> downcomerEdges, valves, caps, capRows;
    Real sectionValue1 = 0.85, sectionValue2 = 0.5;
};

}  // namespace tower
