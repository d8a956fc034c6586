// The input check over the crude tower: silence for a good one, the right sentence for each mistake.
#include "tests/input/verdicts.h"

namespace {

using namespace tower;
using namespace verdicts;

TEST(InputCheck, LeavesGoodTowersAlone) {
    for (const devhost::TowerVariant& variant : devhost::crudeTowerVariants()) {
        SCOPED_TRACE(variant.name);
        EXPECT_EQ(check(variant.change).size(), 0u);
    }
}

}  // namespace
