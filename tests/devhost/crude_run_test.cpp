// The crude unit in the loaded library: its balances, from the host's streams and the duties that the library
// returns; its design specifications; its restart from the stored solution.
#include <gtest/gtest.h>

#include <cmath>

#include "block/words/results.h"
#include "devhost/host/messages.h"
#include "devhost/host/pool.h"
#include "devhost/host/streams.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/results.h"
#include "devhost/tower/tower.h"
#include "host/cu.h"
#include "tests/common.h"

namespace devhost {
namespace {

// Runs whole crude towers through the library and checks what comes back through the host: block
// status, messages, pool, streams and result lists. The parameterised test runs each variant of
// the tower once. The other tests run one tower with design specifications, or run the same Tower
// object twice, so that the second run finds the solution that the first one stored in the block.
class CrudeRun : public testing::TestWithParam<std::string> {};

TEST_P(CrudeRun, ClosesItsBalances) {
    const Library library;
    Tower tower(crudeTower(GetParam()));
    // Counted after the tower is built and before the run, so that the difference is only what the
    // run keeps.
    const Int held = pool::heldBlocks();
    tower.run(library);

    EXPECT_TRUE(solved(tower));
    // The in-block Newton solve builds a model, which reports how it treats the steam and keeps two blocks of the
    // pool.
    const bool newton = !tower.input().thermalEfficiencies.empty();
    EXPECT_EQ(messages::all().size(), newton ? 1u : 0u) << messageText();
    // Stops here without products, because the balance below is computed from them.
    ASSERT_TRUE(hasProducts(tower));
    const BlockBalance closure = balance(tower);
    EXPECT_LT(closure.components, 1e-6);
    EXPECT_LT(closure.enthalpy, 1e-6);
    EXPECT_EQ(pool::heldBlocks(), held + (newton ? 2 : 0));
    EXPECT_TRUE(pool::errors().empty()) << pool::errors().front();
}

INSTANTIATE_TEST_SUITE_P(Variants, CrudeRun, testing::ValuesIn([] {
                             std::vector<std::string> names;
                             for (const TowerVariant& variant : crudeTowerVariants())
                                 names.push_back(variant.name);
                             return names;
                         }()),
                         [](const auto& test) {
                             std::string name = test.param;
                             // GoogleTest allows only letters, digits and underscores in these
                             // names, so a name such as cut-points becomes cutpoints.
                             std::erase(name, '-');
                             return name;
                         });

TEST(CrudeSpecifications, MeetTheirTargetsOrSayWhyNot) {
    const Library library;
    TowerInput input = defaultCrudeTower();
    input.specifications = {
        {.type = "TEMP", .value = 485, .stage = 10, .vary = {.type = "MOLE-D", .lower = 0.2, .upper = 0.5}},
        {.type = "DUTY", .value = -50e6, .stage = 1, .vary = {.type = "PA-DUTY", .pumparound = 1}}};
    {
        Tower tower(input);
        tower.run(library);
        EXPECT_TRUE(solved(tower));
        // These lists count from 1, so element 10 is the stage 10 of the specification.
        EXPECT_NEAR(tower.reals(tower::StageTemperature)[10], 485, 0.01);
        EXPECT_NEAR(tower.reals(tower::CondenserDuty)[1], -50e6, 1e3);
        EXPECT_LT(balance(tower).enthalpy, 1e-6);
    }
    input.specifications.resize(1);
    // Below the distillate flow that 485 K needs. The run therefore ends at the bound, with 0.35
    // of naphtha and a status that says so.
    input.specifications[0].vary.upper = 0.35;
    Tower tower(input);
    tower.run(library);
    constexpr Int varyAtBound = -8;
    EXPECT_EQ(tower.status(), varyAtBound);
    EXPECT_NEAR(streams::read(tower.stream("NAPHTHA")).total, 0.35, 1e-6);
}

/// The column has two stages fewer, so the feed, the steam and the residue move up.
TEST(CrudeRestart, CarriesTheSolutionToFewerStages) {
    const Library library;
    Tower tower(defaultCrudeTower());
    tower.run(library);
    // Must be read before the next run, which overwrites the count.
    const Int fresh = CU_NTCOL1[tower::Ntcol1::Iterations];

    // Edits the block in place, which keeps the stored solution. The stage numbers below must
    // change along with the number of stages, as the old ones would lie beyond the new bottom
    // stage 26 or at the wrong height.
    tower.integer(tower::Stages) = 26;
    tower.ints(tower::FeedStage)[tower.inlet("CRUDE")] = 22;
    tower.ints(tower::FeedStage)[tower.inlet("MAINSTM")] = 26;
    tower.ints(tower::ProductStage)[tower.outlet("RESIDUE")] = 26;
    tower.ints(tower::PressureStage)[3] = 26;
    tower.run(library);
    EXPECT_TRUE(solved(tower));
    EXPECT_LT(CU_NTCOL1[tower::Ntcol1::Iterations], fresh);
    EXPECT_LT(balance(tower).enthalpy, 1e-6);
}

TEST(CrudeRestart, ReachesTheSameTowerFaster) {
    const Library library;
    Tower tower(defaultCrudeTower());
    tower.run(library);
    const Int fresh = CU_NTCOL1[tower::Ntcol1::Iterations];
    const auto naphtha = streams::read(tower.stream("NAPHTHA"));

    tower.run(library);
    EXPECT_TRUE(solved(tower));
    // Fewer iterations show that the second run used the stored solution; the enthalpy below shows
    // that it reached the same result.
    EXPECT_LT(CU_NTCOL1[tower::Ntcol1::Iterations], fresh);
    EXPECT_NEAR(streams::read(tower.stream("NAPHTHA")).enthalpy, naphtha.enthalpy,
                1e-6 * std::abs(naphtha.enthalpy));
}

}  // namespace
}  // namespace devhost
