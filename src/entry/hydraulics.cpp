#include "entry/hydraulics.h"

#include <algorithm>
#include <functional>
#include <tuple>
#include <vector>

#include "host/cu.h"
#include "host/ku.h"
#include "host/properties.h"
#include "host/szr.h"
#include "host/xst.h"
#include "sequential/steps.h"

namespace tower {
namespace {

using std::cref;
using std::ref;

/// Arrays and lists that host blocks place. The host lays the lists out when it wants their results; a list that
/// it left out has no address.
struct Placed {
    const ColumnBlock& tower;

    static bool isPlace(Int start) { return start >= 1 && given(start); }

    template <class Block, class Word>
    Real* rwork(const Block& block, Word word) const {
        return tower.rworkAt(block[word]).data();
    }
    template <class Block, class Word>
    Int* iwork(const Block& block, Word word) const {
        return tower.iworkAt(block[word]).data();
    }
    template <class Block, class Word>
    Real* reals(const Block& block, Word word) const {
        return isPlace(block[word]) ? tower.realsAt(block[word]).data() : nullptr;
    }
    template <class Block, class Word>
    Int* ints(const Block& block, Word word) const {
        return isPlace(block[word]) ? tower.intsAt(block[word]).data() : nullptr;
    }
    Real* list(RealList pointer) const {
        return isPlace(tower.INT()[pointer]) ? tower.reals(pointer).data() : nullptr;
    }
    /// Words of CU_NCSZR.
    Real* sizing(Int word) const { return reals(CU_NCSZR, Ncszr(word)); }
    Real* feeds(Ntcm28 word) const { return rwork(CU_NTCM28, word); }
};

/// The first arguments of hydraulics and targeting: the column as it was solved.
auto solvedColumn(const ColumnBlock& tower, Int& scratchWord) {
    const Placed at{tower};
    return std::make_tuple(
        cref(CU_NTCM10[Ntcm10::Sections]), cref(tower.totalStages), cref(CU_NTCM10[Ntcm10::Connections]),
        cref(tower.columnComponents), CU_NTCM10.words, tower.ints(SectionStages).data(),
        tower.componentList().data(), tower.ints(StageOptions).data(), &KU_NTCOL6[Ntcol6::SimulationLevel],
        &KU_NTCOL6[Ntcol6::PropertyLevel], &KU_NTCOL6[Ntcol6::PropertyOption],
        // profiles and side draws
        at.list(StageTemperature), at.list(StagePressure), at.list(StageLiquid), at.list(StageVapour),
        tower.rwork(LiquidDraw).data(), tower.rwork(VapourDraw).data(), at.list(LiquidFraction),
        at.list(VapourFraction),
        // feeds
        at.iwork(CU_NTCM28, Ntcm28::LiquidStage), at.iwork(CU_NTCM28, Ntcm28::VapourStage),
        at.rwork(CU_NTCM11, Ntcm11::FeedFlow), at.feeds(Ntcm28::VapourFraction), at.feeds(Ntcm28::LiquidEnthalpy),
        at.feeds(Ntcm28::VapourEnthalpy), at.feeds(Ntcm28::LiquidComposition), at.feeds(Ntcm28::VapourComposition),
        // the top stage: subcooling and decanted water
        at.list(SubcooledTemperature), at.list(SubcoolingDuty), at.list(TopLiquidFraction), ref(scratchWord),
        cref(tower.status(StatusWord::FreeWater)), cref(CU_NTCM14[Ntcm14::WaterComponent]),
        cref(CU_NTCM12[Ntcm12::WaterToProduct]), cref(CU_NTCM12[Ntcm12::WaterToReflux]),
        cref(CU_NTCM12[Ntcm12::WaterExtra]), cref(CU_NTCOL2[Ntcol2::FlashIterations]),
        cref(CU_NTCOL3[Ntcol3::FlashTolerance]),
        // connections
        at.iwork(CU_NTCM11, Ntcm11(48)), at.ints(CU_NTCM11, Ntcm11::ToSection),
        at.ints(CU_NTCM11, Ntcm11::ToStage), at.ints(CU_NTCM11, Ntcm11::ConnectionPhase),
        at.reals(CU_NTCM11, Ntcm11::ConnectionFlow), at.reals(CU_NTCM11, Ntcm11(67)),
        at.reals(CU_NTCM11, Ntcm11::ConnectionReturnTemperature), at.reals(CU_NTCM11, Ntcm11(66)),
        at.reals(CU_NTCM11, Ntcm11::ConnectionLiquid), at.reals(CU_NTCM11, Ntcm11::ConnectionVapour));
}

/// Four compositions, and behind them a stream vector.
auto scratch(const ColumnBlock& tower) {
    const Int components = tower.columnComponents;
    Real* const first = tower.rworkAt(CU_NTCOL1[Ntcol1::Scratch]).data();
    Real* const stream = first + 4 * components;
    return std::make_tuple(stream, stream + HDB_NCOMP[ComponentCount::Components] + streamTail, first,
                           first + components, first + 2 * components, first + 3 * components);
}

auto freeWaterStages(const ColumnBlock& tower) {
    const Placed at{tower};
    return std::make_tuple(cref(CU_NTCM13[Ntcm13::StageFreeWater]), at.reals(CU_NCQUEN, Ncquen::HydrocarbonShare),
                           at.reals(CU_NCQUEN, Ncquen::HydrocarbonFraction));
}

/// Consecutive lists that CU_NCSZR places.
template <Int first, Int last>
auto sizingLists(const ColumnBlock& tower) {
    return [&tower]<Int... k>(std::integer_sequence<Int, k...>) {
        return std::make_tuple(Placed{tower}.sizing(first + k)...);
    }
    (std::make_integer_sequence<Int, last - first + 1>{});
}

void stageHydraulics(const ColumnBlock& tower) {
    const Placed at{tower};
    Int word31 = 0, word109 = 0;
    std::apply(
        CU_HPMCAL,
        std::tuple_cat(
            solvedColumn(tower, word31), sizingLists<8, 9>(tower), std::tuple(at.feeds(Ntcm28::Word9)),
            sizingLists<10, 20>(tower), scratch(tower), freeWaterStages(tower),
            std::tuple(at.feeds(Ntcm28::Word11), at.feeds(Ntcm28::Word12), at.feeds(Ntcm28::Word10),
                       at.feeds(Ntcm28::Word15), at.feeds(Ntcm28::Temperature), at.feeds(Ntcm28::Pressure),
                       at.feeds(Ntcm28::Word16), at.feeds(Ntcm28::Word17)),
            std::tuple(at.sizing(26), at.sizing(28), at.sizing(27)), sizingLists<29, 34>(tower),
            sizingLists<22, 25>(tower), sizingLists<35, 50>(tower),
            // The feed conventions are integers, as the stages and sections beside them.
            std::make_tuple(ref(word109), at.ints(CU_NCSZR, Ncszr::InletStage),
                            at.ints(CU_NCSZR, Ncszr::FeedConvention), at.ints(CU_NCSZR, Ncszr::InletSection))));
}

void columnTargeting(const ColumnBlock& tower) {
    const Placed at{tower};
    Int word31 = 0;
    std::apply(CU_CTGCAL,
               std::tuple_cat(
                   solvedColumn(tower, word31), std::tuple(at.list(TargetVapour), at.list(TargetVapourFraction)),
                   scratch(tower), freeWaterStages(tower),
                   std::tuple(at.list(TargetLiquid), at.list(TargetLiquidFraction), at.list(TargetEnthalpy1),
                              at.list(TargetEnthalpy2), at.feeds(Ntcm28::Temperature), at.feeds(Ntcm28::Pressure),
                              at.list(TargetEntropy1), at.list(TargetEntropy2), at.list(TargetEnthalpy3),
                              at.list(TargetEnthalpy4), at.list(TargetEntropy3), at.list(TargetEntropy4))));
}

/// Sizing wants the molar masses of what flows on each stage.
void molarMasses(const ColumnBlock& tower, RealList profile, List<Real> masses) {
    const auto composition = tower.composition(profile);
    std::vector<Real> fractions(static_cast<std::size_t>(tower.columnComponents));
    for (Int stage = 1; stage <= tower.totalStages; ++stage) {
        for (Int c = 1; c <= tower.columnComponents; ++c)
            fractions[static_cast<std::size_t>(c) - 1] = composition(stage, c);
        masses[stage] = XPU_AVEMW(tower.columnComponents, tower.componentList().data(), fractions.data());
    }
}

void sizeAndRate(const ColumnBlock& tower) {
    const Placed at{tower};
    const auto liquidMasses = tower.rworkAt(CU_NTCOL1[Ntcol1::Scratch]);
    const auto vapourMasses = liquidMasses.from(tower.totalStages + 1);
    molarMasses(tower, LiquidFraction, liquidMasses);
    molarMasses(tower, VapourFraction, vapourMasses);
    const Int zero = 0;
    std::apply(SZR_SZRATP,
               std::tuple_cat(
                   std::make_tuple(cref(CU_NTCM10[Ntcm10::Sections]), cref(tower.totalStages),
                                   tower.ints(SectionStages).data(), at.list(StagePressure)),
                   sizingLists<10, 20>(tower),
                   std::make_tuple(tower.rwork(StageHeat).data(), cref(tower.host.intLength), tower.host.ints,
                                   cref(tower.host.realLength), tower.host.reals, at.iwork(CU_NCSZR, Ncszr::Word7),
                                   cref(zero), &KU_NTCOL6[Ntcol6::SimulationLevel], ref(CU_NCSZR[Ncszr::Error]),
                                   cref(zero), at.iwork(CU_NCSZR, Ncszr::Word5), at.iwork(CU_NCSZR, Ncszr::Word6),
                                   at.iwork(CU_CRDSTR, Crdstr::Word5), at.iwork(CU_CRDSTR, Crdstr::Word6),
                                   liquidMasses.data(), vapourMasses.data())));
}

}  // namespace

bool wantsSizing(const BlockInput& tower) {
    const auto any = [&](std::initializer_list<IntWord> counts) {
        return std::any_of(counts.begin(), counts.end(), [&](IntWord word) { return tower.count(word) > 0; });
    };
    const bool packings = any({PackingSizings, PackingRatings, StripperPackingSizings, StripperPackingRatings});
    const bool ratedTrays = any({TrayRatings, StripperTrayRatings});
    const bool sizedTrays = any({TraySizings, StripperTraySizings});
    if (tower.integer(PressureUpdate) == 1 && (packings || ratedTrays)) return false;
    return tower.integer(SizingOption) == 1 || packings || ratedTrays || sizedTrays;
}

bool wantsHydraulics(const ColumnBlock& tower) {
    return tower.host.options[12] != 1 || tower.host.options[13] != 1;
}

void calculateHydraulics(ColumnBlock& tower) {
    stageHydraulics(tower);
    columnTargeting(tower);
    SZRRELAY(tower);
    if (SZR_TPERR[SizingError::VapourDensity] == 0) sizeAndRate(tower);
}

}  // namespace tower
