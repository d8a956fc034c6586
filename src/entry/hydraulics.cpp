#include "entry/hydraulics.h"

#include <algorithm>
#include <initializer_list>

#include "block/phase_properties.h"
#include "block/report_options.h"
#include "block/sizing_demand.h"
#include "block/words/report.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "block/words/targeting.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "host/hydraulics/targeting.h"
#include "host/ku.h"
#include "host/streams/xst.h"
#include "sequential/steps.h"

namespace tower {
namespace {

/// The addresses of the lists and arrays that the host's routines need.
struct Addresses {
    const ColumnBlock& tower;

    /// Returns null for a list that the host hasn't created. It creates only the lists for the results that it
    /// needs.
    Real* real(Int start) const { return isPlace(start) ? tower.realsAt(start).data() : nullptr; }
    Real* list(RealList pointer) const { return real(tower.INT()[pointer]); }
    Int* list(IntList pointer) const {
        const Int start = tower.INT()[pointer];
        return isPlace(start) ? tower.intsAt(start).data() : nullptr;
    }
    bool laidOut(std::initializer_list<RealList> pointers) const {
        return std::ranges::all_of(pointers, [&](RealList pointer) { return list(pointer) != nullptr; });
    }
    /// Returns the results list whose position is in word k of CU_NCSZR.
    Real* result(Int k) const { return real(CU_NCSZR[Ncszr(k)]); }
    /// Returns the array whose position is in this word of CU_NTCM28: a result of the feed flashes, or the
    /// targeting matrix.
    Real* feeds(Ntcm28 word) const { return tower.rworkAt(CU_NTCM28[word]).data(); }
    Int* feedStages(Ntcm28 word) const { return tower.iworkAt(CU_NTCM28[word]).data(); }
    Int* iwork(Int start) const { return tower.iworkAt(start).data(); }

  private:
    static bool isPlace(Int start) { return start >= 1 && given(start); }
};

/// Calls the host's routine for hydraulics or for targeting. Both start with the same arguments, which describe
/// the solved column; `others` are the remaining arguments.
template <class Routine, class... Others>
void callOnSolvedColumn(const ColumnBlock& tower, Routine* routine, Others&&... others) {
    const Addresses at{tower};
    Int unused = 0;
    routine(CU_NTCM10[Ntcm10::Sections], tower.totalStages, connectionCount(), tower.columnComponents,
            CU_NTCM10.words, tower.ints(SectionStages).data(), tower.componentList().data(),
            tower.ints(StageOptions).data(), &simulationLevel(), &KU_NTCOL6[Ntcol6::PropertyLevel],
            &KU_NTCOL6[Ntcol6::PropertyOption],
            // profiles and side draws
            at.list(StageTemperature), at.list(StagePressure), at.list(StageLiquid), at.list(StageVapour),
            tower.rwork(LiquidDraw).data(), tower.rwork(VapourDraw).data(), at.list(LiquidFraction),
            at.list(VapourFraction),
            // feeds
            at.feedStages(Ntcm28::LiquidStage), at.feedStages(Ntcm28::VapourStage), tower.rwork(FeedFlow).data(),
            at.feeds(Ntcm28::VapourFraction), at.feeds(Ntcm28::LiquidEnthalpy), at.feeds(Ntcm28::VapourEnthalpy),
            at.feeds(Ntcm28::LiquidComposition), at.feeds(Ntcm28::VapourComposition),
            // the top stage: subcooling and decanted water
            at.list(SubcooledTemperature), at.list(SubcoolingDuty), at.list(TopLiquidFraction), unused,
            tower.status(StatusWord::FreeWater), CU_NTCM14[Ntcm14::WaterComponent],
            CU_NTCM12[Ntcm12::WaterToProduct], CU_NTCM12[Ntcm12::WaterToReflux], CU_NTCM12[Ntcm12::WaterExtra],
            CU_NTCOL2[Ntcol2::FlashIterations], CU_NTCOL3[Ntcol3::FlashTolerance],
            // connections
            at.iwork(CU_NTCM11[Ntcm11::SourceStage]), at.list(ToSection), at.list(ToStage),
            at.list(ConnectionPhase), at.list(ConnectionFlow), at.list(ConnectionReturnVapour),
            at.list(ConnectionReturnTemperature), at.list(ConnectionDrawPressure),
            at.list(ConnectionLiquidFraction), at.list(ConnectionVapourFraction), others...);
}

/// Work space for four compositions, and for a stream vector with the words after it.
struct Scratch {
    Real *x1, *x2, *x3, *x4, *stream, *behind;

    explicit Scratch(const ColumnBlock& tower) {
        const Int components = tower.columnComponents;
        x1 = tower.rwork(ScratchReals).data();
        x2 = x1 + components;
        x3 = x2 + components;
        x4 = x3 + components;
        stream = x4 + components;
        behind = stream + hostComponentCount() + streamTail;
    }
};

void stageHydraulics(const ColumnBlock& tower) {
    const Addresses at{tower};
    const Scratch scratch(tower);
    const auto result = [&](Int k) { return at.result(k); };
    Int unused = 0;
    callOnSolvedColumn(tower, CU_HPMCAL, result(8), result(9), at.feeds(Ntcm28::TargetingMatrix), result(10),
                       result(11), result(12), result(13), result(14), result(15), result(16), result(17),
                       result(18), result(19), result(20), scratch.stream, scratch.behind, scratch.x1, scratch.x2,
                       scratch.x3, scratch.x4, CU_NTCM13[Ntcm13::StageFreeWater], at.list(HydrocarbonShare),
                       at.list(HydrocarbonFraction), at.feeds(Ntcm28::Word11), at.feeds(Ntcm28::Word12),
                       at.feeds(Ntcm28::Word10), at.feeds(Ntcm28::Word15), at.feeds(Ntcm28::Temperature),
                       at.feeds(Ntcm28::Pressure), at.feeds(Ntcm28::Word16), at.feeds(Ntcm28::Word17), result(26),
                       result(28), result(27), result(29), result(30), result(31), result(32), result(33),
                       result(34), result(22), result(23), result(24), result(25), result(35), result(36),
                       result(37), result(38), result(39), result(40), result(41), result(42), result(43),
                       result(44), result(45), result(46), result(47), result(48), result(49), result(50), unused,
                       at.list(InletStage), at.list(FeedConvention), at.list(InletSection));
}

void columnTargeting(const ColumnBlock& tower) {
    const Addresses at{tower};
    const Scratch scratch(tower);
    callOnSolvedColumn(tower, CU_CTGCAL, at.list(TargetVapour), at.list(TargetVapourFraction), scratch.stream,
                       scratch.behind, scratch.x1, scratch.x2, scratch.x3, scratch.x4,
                       CU_NTCM13[Ntcm13::StageFreeWater], at.list(HydrocarbonShare), at.list(HydrocarbonFraction),
                       at.list(TargetLiquid), at.list(TargetLiquidFraction), at.list(TargetVapourEnthalpy),
                       at.list(TargetLiquidEnthalpy), at.feeds(Ntcm28::Temperature), at.feeds(Ntcm28::Pressure),
                       at.list(TargetVapourEntropy), at.list(TargetLiquidEntropy), at.list(ActualVapourEnthalpy),
                       at.list(ActualLiquidEnthalpy), at.list(ActualVapourEntropy), at.list(ActualLiquidEntropy));
}

void sizeAndRate(const ColumnBlock& tower) {
    const Addresses at{tower};
    // Sizing needs the molar masses of the liquid and the vapour on each stage.
    const auto liquidMasses = tower.rwork(ScratchReals);
    const auto vapourMasses = liquidMasses.from(tower.totalStages + 1);
    for (Int stage = 1; stage <= tower.totalStages; ++stage) {
        const Phases phases = Phases::ofStage(tower, stage);
        liquidMasses[stage] = phases.molarMass(fractionsOn(tower, LiquidFraction, stage));
        vapourMasses[stage] = phases.molarMass(fractionsOn(tower, VapourFraction, stage));
    }
    const auto result = [&](Int k) { return at.result(k); };
    SZR_SZRATP(CU_NTCM10[Ntcm10::Sections], tower.totalStages, tower.ints(SectionStages).data(),
               at.list(StagePressure), result(10), result(11), result(12), result(13), result(14), result(15),
               result(16), result(17), result(18), result(19), result(20), tower.rwork(StageHeat).data(),
               tower.host.intLength, tower.host.ints, tower.host.realLength, tower.host.reals,
               at.iwork(CU_NCSZR[Ncszr::Word7]), 0, &simulationLevel(), CU_NCSZR[Ncszr::Error], 0,
               at.iwork(CU_NCSZR[Ncszr::Word5]), at.iwork(CU_NCSZR[Ncszr::Word6]),
               at.iwork(CU_CRDSTR[Crdstr::Word5]), at.iwork(CU_CRDSTR[Crdstr::Word6]), liquidMasses.data(),
               vapourMasses.data());
}

}  // namespace

bool sizesAfterSolve(const BlockInput& tower) {
    return sizingWanted(tower) && !pressuresFollowSizing(tower);
}

bool wantsHydraulics(const ColumnBlock& tower) {
    return reportOption(tower, ReportOption::NoTargeting) != 1 ||
           reportOption(tower, ReportOption::NoHydraulicAnalysis) != 1;
}

void calculateHydraulics(const ColumnBlock& tower) {
    stageHydraulics(tower);
    columnTargeting(tower);
    SZRRELAY(tower);
    if (SZR_TPERR[SizingError::VapourDensity] == 0) sizeAndRate(tower);
}

void findVapourLimits(const ColumnBlock& tower) {
    // Volumes don't depend on the report's options, because the host may change these without a new calculation.
    constexpr Int volumeOnly = 0, withVolumes = True;
    const Addresses at{tower};
    const bool hasVolumes = at.laidOut({VapourToStage, VapourVolumeToStage});
    const bool hasLimits = at.laidOut({FloodingApproach, VapourMassLoad, MaximumVapour, MaximumVapourMass});
    const Int withLimitVolumes = logical(at.laidOut({MaximumVapourVolume}));
    const Sections sections = tower.sections();
    const Int components = tower.columnComponents;
    const Int* const componentList = tower.componentList().data();
    for (Int section = 1; section <= sections.strippers() + 1; ++section) {
        const Int stages = sections.stages(section), above = sections.offset(section);
        const auto part = [&](RealList list) { return at.laidOut({list}) ? at.list(list) + above : nullptr; };
        const Real* const arriving = at.feeds(Ntcm28::TargetingMatrix) + above * components;
        if (hasVolumes)
            TGT_VMINCV(stages, components, componentList, arriving, part(VapourToStage), volumeOnly,
                       part(VapourVolumeToStage), withVolumes, part(VapourVolumeToStage));
        if (hasLimits && isRated(tower, section))
            SZR_VFLOOD(stages, components, componentList, part(FloodingApproach), part(VapourMassLoad), arriving,
                       part(MaximumVapour), part(MaximumVapourMass), withLimitVolumes, part(MaximumVapourVolume));
    }
}

}  // namespace tower
