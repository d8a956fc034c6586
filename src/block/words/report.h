// The words that say what the report shows: profiles, heating curves, column targeting.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord ProfileEntries{211};   // profiles that the report shows
constexpr IntWord IncludedTrays{215};    // stage ranges listed for them in the main column, and in the strippers
constexpr IntWord CondenserCurves{236};  // heating and cooling curves that are asked for
constexpr IntWord ReboilerCurves{258};
constexpr IntWord PumparoundCurves{280};
constexpr IntWord StripperCurves{869};
constexpr IntWord StripperIncludedTrays{1163};

// Lists of integers.
constexpr IntList ProfileStages{199};  // per profile entry: 1 shows the listed stages only
constexpr IntList CondenserCurve{
    216};  // 216 to 235: heating curves; the three other sentences have the same layout
constexpr IntList ReboilerCurve{237};
constexpr IntList PumparoundCurveNumber{259};
constexpr IntList PumparoundCurve{260};
constexpr IntList StripperCurveNumber{848};
constexpr IntList StripperCurve{849};

// Lists of reals.
constexpr RealList TargetLiquid{2409};  // column targeting's results by stage, for the report
constexpr RealList TargetVapour{2410};
constexpr RealList TargetEnthalpy1{2412};  // 2412 to 2415
constexpr RealList TargetEnthalpy2{2413};
constexpr RealList TargetEnthalpy3{2414};
constexpr RealList TargetEnthalpy4{2415};
constexpr RealList TargetEntropy1{2416};  // 2416 to 2419
constexpr RealList TargetEntropy2{2417};
constexpr RealList TargetEntropy3{2418};
constexpr RealList TargetEntropy4{2419};
constexpr RealList TargetLiquidFraction{2431};
constexpr RealList TargetVapourFraction{2432};

}  // namespace tower
