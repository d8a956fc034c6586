// Water in the tower: which component it is and which stages may hold it as a liquid of its own. Also the feeds
// whose flow follows from a ratio to a product, which is how stripping steam is usually given.
#include <algorithm>

#include "host/properties.h"
#include "sequential/setup_a/setup_a.h"

namespace tower {

namespace {

/// Ratios are given per barrel of product.
constexpr Real barrel = 0.15898728370666504;  // m3

// Cuts the range to the section before marking: 18 to 25 in a section of 20 stages marks 18 to 20.
// A range that is empty after this marks nothing, and overlapping ranges do no harm.
void markWater(const SetupA& setup, Int section, Int from, Int to) {
    from = std::max<Int>(from, 1);
    to = std::min(to, setup.sections.stages(section));
    for (Int stage = from; stage <= to; ++stage)
        setup.tower.iwork(FreeWaterMark)[setup.sections.global(section, stage)] = 1;
}

}  // namespace

// Clears the marks and factors of every material feed before entering the given ratios. freeFeed
// later adds to the same marks and to the RatioFeeds count, so this reset has to come before it.
void setFeedRatios(SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const auto mark = tower.iworkAt(CU_NCFMNV[Ncfmnv::FeedMark]), word7 = tower.iworkAt(CU_NCFMNV[Ncfmnv::Word7]);
    const auto factor = tower.rworkAt(CU_NCFMNV[Ncfmnv::BasisFactor]),
               ratio = tower.rworkAt(CU_NCFMNV[Ncfmnv::Ratio]);
    Int feedsWithRatio = 0;
    for (Int feed = 1; feed <= CU_NTCM10[Ntcm10::MaterialFeeds]; ++feed) {
        mark[feed] = word7[feed] = 0;
        factor[feed] = 1;
        ratio[feed] = missingReal();
        const auto hold = [&](Real value) {
            ++feedsWithRatio;
            mark[feed] = 1;
            // Dividing by the barrel's volume turns the ratio into one per cubic metre: 10 per
            // barrel becomes about 62.9.
            ratio[feed] = value / barrel;
        };
        if (tower.integer(FeedRatioFeed) == feed && tower.given(FeedRatio)) hold(tower.real(FeedRatio));
        for (Int s = 1; s <= tower.count(Strippers); ++s) {
            const Real given = tower.reals(StripperFeedRatio)[s];
            // The qualified name is needed because the local value given hides the function of
            // that name.
            if (tower.ints(StripperSteamInlet)[s] != feed || !tower::given(given)) continue;
            hold(given);
        }
    }
    CU_NCFMNV[Ncfmnv::RatioFeeds] = CU_NCFMNV[Ncfmnv::RatioFeeds2] = feedsWithRatio;
    CU_NCFMNV[Ncfmnv::RecordLength] = tower.columnComponents + 2;
}

// Free water needs both water among the components and the block's option for it. The position is
// stored in the block as well as in the solver's words, because restoreDecant fills the latter
// from it in a results-only pass.
void findWater(SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const Int position = XPU_IDXH2O(tower.componentList().data(), tower.columnComponents);
    const bool freeWater = position > 0 && tower.freeWater();
    tower.integer(WaterPosition) = position;
    CU_NTCM14[Ntcm14::WaterPosition] = position;
    // Position 0 means that water isn't in the list, which counts from 1.
    CU_NTCM14[Ntcm14::WaterComponent] = position > 0 ? tower.componentList()[position] : 0;
    CU_NTCM13[Ntcm13::DecantOnTop] = logical(freeWater);
    CU_NTCM13[Ntcm13::FreeWaterPresent] = CU_NTCM13[Ntcm13::StageFreeWater2] = False;
    if (position > 0) CU_NTCM12[Ntcm12::WaterOption] = tower.real(WaterOption);

    const Int ranges = tower.count(SecondLiquidRanges), stripperRanges = tower.count(StripperSecondLiquidRanges);
    CU_NTCM13[Ntcm13::StageFreeWater] = logical(freeWater && ranges + stripperRanges > 0);
    // The solver's flags are already set at this point; only the stage marks depend on free water.
    if (!freeWater) return;
    for (Int i = 1; i <= ranges; ++i)
        markWater(setup, 1, tower.ints(SecondLiquidFrom)[i], tower.ints(SecondLiquidTo)[i]);
    const Int strippers = tower.count(Strippers);
    for (Int i = 1; i <= stripperRanges; ++i) {
        for (Int s = 1; s <= strippers; ++s) {
            // The ranges are stored with all strippers of range 1 first, then those of range 2.
            // With 3 strippers, range 2 of stripper 1 is entry 4.
            const Int q = (i - 1) * strippers + s;
            markWater(setup, s + 1, tower.ints(StripperSecondLiquidFrom)[q],
                      tower.ints(StripperSecondLiquidTo)[q]);
        }
    }
}

}  // namespace tower
