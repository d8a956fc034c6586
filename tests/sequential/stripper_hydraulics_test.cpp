// The strippers' hydraulic results, copied from the stage lists to stripper grids for the host.
#include <gtest/gtest.h>

#include "block/words/sizing.h"
#include "sequential/steps.h"
#include "tests/block/small_block.h"

namespace tower {
namespace {

TEST(StripperHydraulics, AreSortedByStripperAndStage) {
    SmallBlock block({10, 3, 2}, 2);
    std::vector<Real> stages;
    for (Int i = 1; i <= 15; ++i) stages.push_back(static_cast<Real>(i));
    for (Int k = 0; k < 13; ++k) {
        block.put(static_cast<RealList>(StageHydraulics + k), stages);
        block.put(static_cast<RealList>(StripperHydraulics + k), std::vector<Real>(6, -1));
    }
    const ColumnBlock tower = block.view();
    SZRRELAY(tower);
    const auto last = tower.reals(static_cast<RealList>(StripperHydraulics + 12));
    // The second stripper has only two stages.
    EXPECT_EQ(std::vector<Real>(last.data(), last.data() + 6), (std::vector<Real>{11, 14, 12, 15, 13, -1}));
}

}  // namespace
}  // namespace tower
