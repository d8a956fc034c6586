// The words that determine the contents of the report: profiles, heating curves, column targeting.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord ProfileEntries{211};   // profiles that the report shows
constexpr IntWord IncludedTrays{215};    // stage ranges that are listed for the main column's profiles
constexpr IntWord CondenserCurves{236};  // requested heating and cooling curves
constexpr IntWord ReboilerCurves{258};
constexpr IntWord PumparoundCurves{280};
constexpr IntWord ProfilePlots{302};        // not 0: each section's profiles are plotted
constexpr IntWord MixingWork{370};          // with MixingList, the work space for mixing streams: start in IWORK
constexpr IntWord DefaultStageChoice{541};  // without profile entries, see StageChoice
constexpr IntWord StripperCurves{869};
constexpr IntWord StripperIncludedTrays{1163};

// Lists of integers.
constexpr IntList ProfilePropertySets{198};    // 198 to 210 per profile entry; a pair list of handles
constexpr IntList ProfileStages{199};          // see StageChoice
constexpr IntList ProfileForm{200};            // see ProfileLayout
constexpr IntList ProfileNumbering{201};       // 1: stages count from the bottom
constexpr IntList ProfilePropertyTable{204};   // 0: off, 1: on, otherwise the run's option applies
constexpr IntList ProfileComponentBasis{208};  // the same; the first entry applies to all
constexpr IntList ProfileSummary{210};  // not 0: the summary has the properties at the level Summary::Ports, too
constexpr IntList IncludedFrom{212};
constexpr IntList IncludedTo{213};
/// 216 to 235: heating curves; the three other sentences have the same layout.
constexpr IntList CondenserCurve{216};
constexpr IntList ReboilerCurve{237};
constexpr IntList PumparoundCurveNumber{259};
constexpr IntList PumparoundCurve{260};
constexpr IntList MixingList{371};
constexpr IntList StripperCurveNumber{848};
constexpr IntList StripperCurve{849};
constexpr IntList StripperIncludedNumber{1160};
constexpr IntList StripperIncludedFrom{1161};
constexpr IntList StripperIncludedTo{1162};

// Lists of reals.
constexpr RealList TargetLiquid{2409};  // column targeting's results by stage, for the report
constexpr RealList TargetVapour{2410};
constexpr RealList TargetDuty{2411};            // the stages' duties, without pumparounds
constexpr RealList TargetVapourEnthalpy{2412};  // molar: for the target flows, then for the actual flows
constexpr RealList TargetLiquidEnthalpy{2413};
constexpr RealList ActualVapourEnthalpy{2414};
constexpr RealList ActualLiquidEnthalpy{2415};
constexpr RealList TargetVapourEntropy{2416};
constexpr RealList TargetLiquidEntropy{2417};
constexpr RealList ActualVapourEntropy{2418};
constexpr RealList ActualLiquidEntropy{2419};
constexpr RealList TargetLiquidFraction{2431};
constexpr RealList TargetVapourFraction{2432};

/// ProfileStages: the stages that a profile shows. Significant stages are at and next to feeds, products, duties
/// and extreme flows.
namespace StageChoice {
enum : Int { Significant = 0, Listed = 1, All = 2 };
}

/// ProfileForm: the form of a profile.
namespace ProfileLayout {
enum : Int { Tables = 0, ByStage = 1, Both = 2 };
}

}  // namespace tower
