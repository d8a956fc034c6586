// The results of the host's hydraulic calculation for each stage and each material feed: the single lists of the
// families StageHydraulics, ExtendedHydraulics and FeedHydraulics. Three more are in targeting.h.
//
// The load of a stage is the liquid that leaves it and the vapour that enters it. The extended results are for the
// other two streams, and include the molar masses of all four. Volumes are actual volumes. Assumed: the stream and
// phase of each list; the units are certain.
#pragma once

#include "block/words/sizing.h"
#include "block/words/targeting.h"

namespace tower {

constexpr RealList VapourToTemperature = StageHydraulics;
constexpr RealList LiquidVolumeLoad{477};
constexpr RealList VapourVolumeLoad{478};
constexpr RealList LiquidFromDensity{479};
constexpr RealList VapourToDensity{480};
constexpr RealList LiquidFromViscosity{481};
constexpr RealList VapourToViscosity{482};
constexpr RealList LiquidFromTension{483};
constexpr RealList FlowParameter{484};
constexpr RealList ReducedVapourLoad{485};

constexpr RealList VapourFromMass = ExtendedHydraulics;
constexpr RealList VapourFromVolume{2060};
constexpr RealList LiquidToMass{2061};
constexpr RealList LiquidToVolume{2062};
constexpr RealList VapourFromDensity{2063};
constexpr RealList LiquidToDensity{2064};
constexpr RealList VapourFromViscosity{2065};
constexpr RealList LiquidToViscosity{2066};
constexpr RealList LiquidToTension{2067};
constexpr RealList LiquidFromMolarMass{2068};
constexpr RealList VapourFromMolarMass{2069};
constexpr RealList LiquidToMolarMass{2070};
constexpr RealList VapourToMolarMass{2071};

constexpr RealList FedVapourMoles = FeedHydraulics;
constexpr RealList FedVapourMass{2078};
constexpr RealList FedVapourVolume{2079};
constexpr RealList FedLiquidMoles{2080};
constexpr RealList FedLiquidMass{2081};
constexpr RealList FedLiquidVolume{2082};
constexpr RealList FedVapourMolarMass{2083};
constexpr RealList FedLiquidMolarMass{2084};
constexpr RealList FedVapourDensity{2085};
constexpr RealList FedLiquidDensity{2086};
constexpr RealList FedVapourViscosity{2087};
constexpr RealList FedLiquidViscosity{2088};
constexpr RealList FedLiquidTension{2089};
constexpr RealList FedTemperature{2090};
constexpr RealList FedPressure{2091};

}  // namespace tower
