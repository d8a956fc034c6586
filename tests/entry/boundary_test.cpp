// The library as a real host would meet it: on a devhost that minds what it is given (devhost/host/strict.h), and
// with input that passes the check although it points outside the tower.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "block/status.h"
#include "block/words/costing.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/host/pool.h"
#include "devhost/host/streams.h"
#include "devhost/host/strict.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/results.h"
#include "devhost/tower/tower.h"
#include "host/engine/eqx.h"
#include "host/hydraulics/szr.h"
#include "host/pool.h"
#include "tests/sequential/prepared_tower.h"

namespace {

using namespace tower;
using devhost::Tower;
using devhost::TowerInput;
namespace calls = devhost::calls;
using Texts = std::vector<std::string>;

struct Boundary : testing::Test {
    devhost::Library library;

    static Texts messages() {
        Texts texts;
        for (const auto& message : devhost::messages::all())
            texts.push_back(message.routine + " " + std::to_string(message.number));
        return texts;
    }
};

TEST_F(Boundary, EveryVariantRunsWithItsFeedsFlashed) {
    for (const auto& variant : devhost::crudeTowerVariants()) {
        SCOPED_TRACE(variant.name);
        Tower tower(devhost::crudeTower(variant.name));
        tower.call.options[12] = 0;  // hydraulics
        HDB_GLOBAL[Global::CostingWanted] = tower.integer(CostedCondenser) = 1;
        HDB_GLOBAL[Global::CalculationMode] = Calculation::FullWithEntropy;
        tower.run(library);
        EXPECT_EQ(tower.status(), BlockStatus::Converged);
        EXPECT_EQ(messages(), variant.name == "thermal" ? Texts{"EQXCFG 27"} : Texts{});  // on how steam enters
        EXPECT_EQ(devhost::strict::complaints(), Texts{});
        EXPECT_EQ(devhost::strict::openBrackets(), 0);
        EXPECT_LT(devhost::balance(tower).components, 1e-6);
        EXPECT_LT(devhost::balance(tower).enthalpy, 1e-6);
        EXPECT_EQ(calls::count("XST_SDUMMY"), 1);
        EXPECT_GT(tower.reals(FeedFlashVapourFraction)[tower.inlet("CRUDE")], 0.1);
        // The host works a density out only when it is asked in the right way.
        EXPECT_NEAR(devhost::streams::read(tower.stream("RESIDUE")).density, 940, 60);
        const auto record = calls::last("QSU_PEQPT4").arguments;
        EXPECT_GT(record.at(4), record.at(5)) << "the liquid is heavier than its vapour";
    }
}

TEST_F(Boundary, InputThatPointsOutsideEndsWithAMessage) {
    const struct {
        const char* name;
        void (*describe)(TowerInput&);
        void (*spoil)(Tower&);
        Texts messages;
    } cases[] = {
        {"heat outlet on stage 0",
         [](TowerInput& t) { t.heatProducts = {{.id = "Q", .stage = 1}}; },
         [](Tower& t) { t.ints(ProductStage)[t.outlet("Q")] = 0; },
         {"UDL14A 6", "UD14II 4"}},
        {"heat outlet far above",
         [](TowerInput& t) { t.heatProducts = {{.id = "Q", .stage = 1}}; },
         [](Tower& t) { t.ints(ProductStage)[t.outlet("Q")] = -1000000; },
         {"UDL14A 6", "UD14II 4"}},
        {"component that the flowsheet doesn't have",
         [](TowerInput& t) {
             t.specifications = {{.type = "MOLE-FRAC",
                                  .value = 0.1,
                                  .streams = {"NAPHTHA"},
                                  .components = {"NC5"},
                                  .vary = {.type = "MOLE-D"}}};
         },
         [](Tower& t) { t.view().numbers(SpecComponents, 1).list[1] = 1000000000; },
         {"UDL14D 11", "UDL14D 19", "UD14II 4"}},
        {"split feed on a negative stage",
         [](TowerInput& t) {
             t = devhost::crudeTower("vapour-above");
             t.condenser = Condenser::PartialBoth, t.vapourFraction.mole = 0.01;
             t.products.push_back({.id = "GAS", .stage = 1, .phase = devhost::StreamPhase::Vapour});
         },
         [](Tower& t) { t.ints(FeedStage)[t.inlet("CRUDE")] = -1000; },
         {"UDL14A 10", "UD14II 4"}},
        {"furnace feed far below the column",
         [](TowerInput&) {},
         [](Tower& t) { t.ints(FeedStage)[t.inlet("CRUDE")] = 1000000000; },
         {"UDL14A 10", "UD14II 4"}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        TowerInput input = devhost::defaultCrudeTower();
        c.describe(input);
        Tower tower(input);
        c.spoil(tower);
        tower.check(library);
        tower.calculate(library);
        EXPECT_EQ(tower.status(), BlockStatus::NotInitialised);
        EXPECT_EQ(messages(), c.messages);
    }
}

/// Ranges with a pressure drop may complete what the given pressures leave open, so the host is asked anyway.
TEST_F(Boundary, PressureDropsAreSpreadAfterAFailedProfile) {
    Tower tower(devhost::defaultCrudeTower());
    tower.check(library);
    tower.integer(PressureEntries) = 0;
    tower.integer(PressureDropSegments) = 1;
    tower.integer(PressureDropKind) = 3;
    tower.calculate(library);
    EXPECT_EQ(calls::last("CU_NCPDRP").arguments, (std::vector<Real>{1, 3, -1}));
    EXPECT_EQ(messages(), (Texts{"UDL14A 1", "UD14II 4"}));
}

/// Many of these arrays only a real host's solver uses; two of them in one place would overwrite each other.
TEST_F(Boundary, EveryWorkArrayOfTheSolverHasAPlaceOfItsOwn) {
    PreparedTower tower(devhost::defaultCrudeTower());
    constexpr Int first = 1'000'000'000, apart = 1000;  // beyond every count and pointer that the blocks hold
    for (Int k = 1; k <= 243; ++k) tower.block.host.locations[k - 1] = first + k * apart;
    openHostBlocks(tower.block);
    placeArrays(tower.block);
    std::vector<Int> places, shared;
    const auto collect = [&](const auto&... blocks) {
        (std::ranges::copy(blocks.words, std::back_inserter(places)), ...);
    };
    collect(CU_NTCM11, CU_NTCM17, CU_NTCM18, CU_NTCM19, CU_NTCM20, CU_NTCM21, CU_NTCM22, CU_NTCM23, CU_NTCM24,
            CU_NTCM26, CU_NTCM27, CU_NTCM28, CU_NTCOL1, NTCL_NTCM16, CU_NCSZR, CU_NCQUEN, CU_CRDSTR, CU_NCFMNV);
    std::ranges::sort(places);
    for (std::size_t i = 1; i < places.size(); ++i)
        if (places[i] == places[i - 1] && places[i] > first && given(places[i]))
            shared.push_back((places[i] - first) / apart);
    EXPECT_EQ(shared, std::vector<Int>{156}) << "two words of the free water name the same array";
}

TEST_F(Boundary, ReportPassRestoresOnlyTheGateWords) {
    Tower tower(devhost::defaultCrudeTower());
    tower.run(library);
    tower.call.status[4] = BlockStatus::EfficiencyIgnored;
    constexpr auto ofGate = ErrorWord(54), ofHost = ErrorWord(8);
    HDB_ERRTWO[ofGate] = 17;
    tower.report(library);
    EXPECT_EQ(HDB_ERRTWO[ofGate], 17);
    EXPECT_EQ(HDB_ERRTWO[ofHost], 1);
}

}  // namespace
