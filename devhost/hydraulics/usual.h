// The host's default values for trays and packing.
#pragma once

namespace devhost::usual {

constexpr double spacing = 0.6096, leastDiameter = 0.3048;     // m
constexpr double trayApproach = 0.8, packingApproach = 0.62;   // to flood, for a sized section
constexpr double leastDowncomerArea = 0.1, openArea = 0.12;    // fractions of the column's and the active area
constexpr double holeDiameter = 0.0127, skirtHeight = 0.0254;  // m

}  // namespace devhost::usual
