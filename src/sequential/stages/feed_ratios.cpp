// Feeds whose flow is given as a ratio to a product, as is usual for stripping steam.
#include "block/words/strippers.h"
#include "sequential/stages/parts.h"

namespace tower {

namespace {

/// Ratios are given per barrel of product.
constexpr Real barrel = 0.15898728370666504;  // m3

}  // namespace

void setFeedRatios(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const auto mark = tower.iworkAt(CU_NCFMNV[Ncfmnv::FeedMark]), word7 = tower.iworkAt(CU_NCFMNV[Ncfmnv::Word7]);
    const auto factor = tower.rworkAt(CU_NCFMNV[Ncfmnv::BasisFactor]),
               ratio = tower.rworkAt(CU_NCFMNV[Ncfmnv::Ratio]);
    Int feedsWithRatio = 0;
    for (Int feed = 1; feed <= materialFeedCount(); ++feed) {
        mark[feed] = word7[feed] = 0;
        factor[feed] = 1;
        ratio[feed] = missingReal();
        const auto hold = [&](Real value) {
            ++feedsWithRatio;
            mark[feed] = 1;
            ratio[feed] = value / barrel;
        };
        if (tower.integer(FeedRatioFeed) == feed && tower.given(FeedRatio)) hold(tower.real(FeedRatio));
        for (Int s = 1; s <= tower.count(Strippers); ++s) {
            const Real given = tower.reals(StripperFeedRatio)[s];
            if (tower.ints(StripperSteamInlet)[s] != feed || !tower::given(given)) continue;
            hold(given);
        }
    }
    CU_NCFMNV[Ncfmnv::ChangedFeeds] = CU_NCFMNV[Ncfmnv::FeedsWithRatio] = feedsWithRatio;
    CU_NCFMNV[Ncfmnv::RecordLength] = tower.columnComponents + 2;
}

}  // namespace tower
