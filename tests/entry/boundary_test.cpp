// The library in conditions like those of a real host: devhost checks the arguments that it receives
// (devhost/host/strict.h), and some input passes the check although it refers to places outside the tower.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "block/status.h"
#include "block/words/costing.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/messages.h"
#include "devhost/host/pool.h"
#include "devhost/host/streams.h"
#include "devhost/host/strict.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/results.h"
#include "devhost/tower/tower.h"
#include "host/engine/eqx.h"
#include "host/hydraulics/szr.h"
#include "host/ku.h"
#include "host/pool.h"
#include "tests/common.h"
#include "tests/host_arguments.h"
#include "tests/sequential/prepared_tower.h"

namespace {

using namespace tower;
using devhost::Tower;
using devhost::TowerInput;
namespace calls = devhost::calls;
using Texts = std::vector<std::string>;

struct Boundary : testing::Test {
    devhost::Library library;
};

// Goes through the variants with costing, hydraulics and targeting switched on, so that one run
// also makes the host calls that a plain solve leaves out. Besides the result, it looks at what
// the strict host noted: complaints about arguments, and brackets that were opened but not closed.
TEST_F(Boundary, EveryVariantRunsWithItsFeedsFlashed) {
    for (const auto& variant : devhost::crudeTowerVariants()) {
        SCOPED_TRACE(variant.name);
        Tower tower(devhost::crudeTower(variant.name));
        tower.call.options[12] = 0;  // with hydraulics and targeting
        // Costing needs both words: the host's global request and the block's own one.
        HDB_GLOBAL[Global::CostingWanted] = tower.integer(CostedCondenser) = 1;
        HDB_GLOBAL[Global::CalculationMode] = Calculation::FullWithEntropy;
        tower.run(library);
        EXPECT_TRUE(solved(tower));
        EXPECT_EQ(messageNames(),
                  variant.name == "thermal" ? Texts{"EQXCFG 27"} : Texts{});  // reports how the steam enters
        EXPECT_EQ(devhost::strict::complaints(), Texts{});
        EXPECT_EQ(devhost::strict::openBrackets(), 0);
        // A run can end with a good status and still lose material, so the products are weighed
        // against the feeds as well.
        EXPECT_LT(devhost::balance(tower).components, 1e-6);
        EXPECT_LT(devhost::balance(tower).enthalpy, 1e-6);
        EXPECT_EQ(calls::count("XST_SDUMMY"), 1);
        // More than a tenth of the crude is vapour only if the feed was really flashed; the list
        // is indexed by the inlet's number, not by its position in the input.
        EXPECT_GT(tower.reals(FeedFlashVapourFraction)[tower.inlet("CRUDE")], 0.1);
        // The host calculates a density only if the call requests it correctly.
        EXPECT_NEAR(devhost::streams::read(tower.stream("RESIDUE")).density, 940, 60);
        const auto record = calls::last("QSU_PEQPT4").arguments;
        EXPECT_GT(record.at(4), record.at(5)) << "the liquid is heavier than its vapour";
    }
}

// Each case first describes a valid tower and then overwrites one word of the finished block, so
// the bad number reaches the library as a host would deliver it. The run has to end with messages
// and the status NotInitialised instead of following the number.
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
             // The specification exists only to give the block a list of components; the spoiler
             // then replaces the first entry of that list by a number far beyond the components.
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
             // This assignment replaces the whole description, so it has to come before the
             // changes to the condenser and the products, which would otherwise be lost.
             t = devhost::crudeTower("vapour-above");
             t.condenser = Condenser::PartialBoth;
             t.vapourFraction.mole = 0.01;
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
        // The result of the check is ignored on purpose of the case: the calculation is called on
        // the spoiled block anyway and has to refuse it by itself.
        tower.check(library);
        tower.calculate(library);
        EXPECT_EQ(tower.status(), BlockStatus::NotInitialised);
        EXPECT_EQ(messageNames(), c.messages);
    }
}

/// Ranges with a pressure drop may complete an incomplete profile, so the host's routine is called anyway.
TEST_F(Boundary, PressureDropsAreSpreadAfterAFailedProfile) {
    // The tower is checked while its profile is still complete. Only then are the pressure entries
    // removed and one range with a pressure drop entered, so the calculation is the first to meet
    // the incomplete profile. The recorded 1 and 3 are the two values set here, and the messages
    // show that the run still fails afterwards.
    Tower tower(devhost::defaultCrudeTower());
    tower.check(library);
    tower.integer(PressureEntries) = 0;
    tower.integer(PressureDropSegments) = 1;
    tower.integer(PressureDropKind) = 3;
    tower.calculate(library);
    EXPECT_EQ(calls::last("CU_NCPDRP").arguments, (std::vector<Real>{1, 3, -1}));
    EXPECT_EQ(messageNames(), (Texts{"UDL14A 1", "UD14II 4"}));
}

/// Many of these arrays are used only by a real host's solver. Two arrays in one place would overwrite each other.
TEST_F(Boundary, EveryWorkArrayOfTheSolverHasAPlaceOfItsOwn) {
    // Gives each of the 243 locations a start that can be recognised, lets the library fill the
    // host's blocks, and then looks for a start that occurs in two words.
    PreparedTower tower(devhost::defaultCrudeTower());
    // Location 156, for example, starts at 1'000'156'000. The largest start, 1'000'243'000, still
    // fits into a 32-bit integer.
    constexpr Int first = 1'000'000'000, apart = 1000;  // larger than every count and pointer in the blocks
    for (Int k = 1; k <= 243; ++k) tower.block.host.locations[k - 1] = first + k * apart;
    openHostBlocks(tower.block);
    placeArrays(tower.block);
    std::vector<Int> places, shared;
    const auto collect = [&](const auto&... blocks) {
        (std::ranges::copy(blocks.words, std::back_inserter(places)), ...);
    };
    collect(CU_NTCM11, CU_NTCM17, CU_NTCM18, CU_NTCM19, CU_NTCM20, CU_NTCM21, CU_NTCM22, CU_NTCM23, CU_NTCM24,
            CU_NTCM26, CU_NTCM27, CU_NTCM28, CU_NTCOL1, NTCL_NTCM16, CU_NCSZR, CU_NCQUEN, CU_CRDSTR, CU_NCFMNV);
    // Sorting brings equal starts next to each other, so comparing neighbours is enough. Words up
    // to `first` are ordinary counts and pointers, which may repeat, and a missing value is no
    // place at all. Dividing the distance from `first` by `apart` gives the location back: 156'000
    // / 1000 = 156.
    std::ranges::sort(places);
    for (std::size_t i = 1; i < places.size(); ++i)
        if (places[i] == places[i - 1] && places[i] > first && given(places[i]))
            shared.push_back((places[i] - first) / apart);
    EXPECT_EQ(shared, std::vector<Int>{156}) << "two words of the free water name the same array";
}

/// Finds a tower's arrays as the host does, by number, without the library's names.
struct ByNumber {
    // Only a reference is kept, so the tower has to outlive this object.
    const devhost::BlockCall& call;

    // The first two words of HDB_WORK are the bases of the real and the integer work area, and a
    // location holds a start relative to them. The base is read at each call, not stored.
    static Int* iworkAt(Int start) { return &poolInt(HDB_WORK.words[1] + start); }
    static Real* rworkAt(Int start) { return &poolReal(HDB_WORK.words[0] + start); }
    // Locations are numbered from 1, and `at` throws for a number outside the list instead of
    // reading a neighbour.
    Int* iwork(std::size_t location) const { return iworkAt(call.locations.at(location - 1)); }
    Real* rwork(std::size_t location) const { return rworkAt(call.locations.at(location - 1)); }
    // A pointer is the number, from 1, of an integer word that holds the start of a list, also
    // counted from 1. If that word holds 101, the list begins at ints[100]. The starts of the real
    // lists are integer words too, which is why reals() also reads call.ints.
    Int* ints(Int pointer) const { return call.ints + call.ints[pointer - 1] - 1; }
    Real* reals(Int pointer) const { return call.reals + call.ints[pointer - 1] - 1; }
};

/// 28 stages and two strippers of four, with trays to be sized.
TowerInput sizedCrudeTower() {
    TowerInput input = devhost::defaultCrudeTower();
    input.trays = {{.from = 3, .to = 6}};
    return input;
}

// The watch compares the arguments at the moment of the call. Together the groups below cover the
// positions 1 to 81 without a gap, so two exchanged arrays can't go unnoticed.
TEST_F(Boundary, HandsTheColumnSolverEachArrayInItsPlace) {
    Tower tower(sizedCrudeTower());
    const devhost::BlockCall& call = tower.call;
    const ByNumber at{call};
    const calls::Watch solver("CU_UDL09M", [&](HostArguments arguments) {
        // Runs of real work arrays have consecutive locations and consecutive positions: (16, 5,
        // 12) means that the arguments 16 to 23 are the locations 5 to 12. Integer arrays such as
        // location 43 interrupt a run and are listed singly.
        const auto workArrays = [&](Int first, std::size_t from, std::size_t to) {
            for (std::size_t location = from; location <= to; ++location)
                arguments.are(first++, {at.rwork(location)});
        };
        // Sections, stages, components, fed stages, connections.
        arguments.equal<Int>(1, {3, 36, std::ssize(tower.input().components), 4, 6});
        // The 3 sections are the column and its two strippers, and their stages add up to 28 + 4 +
        // 4 = 36.
        arguments.are(
            6, {at.ints(837), call.propertyOptions.data(), at.rworkAt(1), at.iworkAt(1), call.reals, call.ints});
        arguments.are(12, {at.iwork(1), at.iwork(2), at.ints(389), at.iwork(4)});
        workArrays(16, 5, 12);
        arguments.are(24, {at.reals(347)});
        workArrays(25, 13, 19);
        arguments.are(32, {at.reals(348), at.reals(349), at.reals(346), at.rwork(20), at.rwork(21)});
        arguments.are(37, {at.reals(356), at.reals(357)});
        workArrays(39, 22, 41);
        arguments.are(59, {at.iwork(43), at.rwork(42), at.reals(364), at.reals(365), at.reals(533)});
        arguments.equal<Int>(64, {0});
        arguments.are(65, {at.ints(495), at.iwork(147), call.status.data(), at.rwork(151)});
        arguments.are(69, {&poolReal(HDB_STWKWK[StreamWorkInt(1)] + 1), at.iwork(162), call.id.data(),
                           call.blockCount.data()});
        workArrays(73, 165, 170);
        workArrays(79, 180, 180);
        arguments.isScratch(80);
        arguments.equal<Int>(81, {-1});
    });
    tower.run(library);
    // Without this line the test would also pass if the solver were never called, because then no
    // argument would be compared.
    EXPECT_EQ(solver.seen(), 1);
}

// Checks the places of the arrays and also the contents of the one that the library has to
// calculate itself, the molar masses on each stage.
TEST_F(Boundary, HandsSizingEachArrayAndMolarMassInItsPlace) {
    Tower tower(sizedCrudeTower());
    const devhost::BlockCall& call = tower.call;
    const ByNumber at{call};
    constexpr Int stages = 36;
    const calls::Watch sizing("SZR_SZRATP", [&](HostArguments arguments) {
        arguments.equal<Int>(1, {3, stages});
        arguments.are(3, {at.ints(389), at.reals(347)});
        // The eleven lists 475 to 485 become the arguments 5 to 15.
        for (Int k = 0; k <= 10; ++k) arguments.are(5 + k, {at.reals(475 + k)});
        arguments.equal<Int>(17, {call.intLength});
        arguments.equal<Int>(19, {call.realLength});
        arguments.are(16, {at.rwork(13)});
        arguments.are(18, {call.ints});
        arguments.are(20, {call.reals, at.iwork(150)});
        arguments.equal<Int>(22, {0});
        arguments.equal<Int>(25, {0});
        arguments.are(23, {KU_NTCOL6.words, &CU_NCSZR.words[21 - 1]});
        arguments.are(26, {at.iwork(148), at.iwork(149), at.iwork(163), at.iwork(164)});
        // One work array holds two sets of 36 masses, the second directly behind the first. They
        // belong to the fractions in the lists 356 and 357.
        const Real* const masses = at.rwork(49);
        arguments.are(30, {masses, masses + stages});
        for (const auto& [fractions, handed] :
             {std::pair{at.reals(356), masses}, {at.reals(357), masses + stages}})
            for (Int i = 0; i < stages; ++i) {
                // The fractions are stored component by component, with all 36 stages of one
                // component together. Stage 2 of the third component is therefore at 1 + 2 * 36 =
                // 73. The mass is the sum of fraction times molar mass.
                Real mass = 0;
                for (int c = 0; c < devhost::model().size(); ++c)
                    mass += fractions[i + c * stages] * devhost::model()[c].molarMass;
                EXPECT_NEAR(handed[i], mass, 1e-9) << "stage " << i + 1;
            }
    });
    tower.run(library);
    EXPECT_EQ(sizing.seen(), 1);
}

TEST_F(Boundary, HydraulicsAndTargetingLearnWhereTheConnectionsLeave) {
    // Two pumparounds; each stripper's draw, and the vapour of its top stage.
    const std::vector<Real> sources{10, 17, 10, 28 + 1, 17, 28 + 4 + 1};
    for (const bool resultsOnly : {false, true}) {
        SCOPED_TRACE(resultsOnly ? "results only" : "with the solve");
        Tower tower(devhost::defaultCrudeTower());
        Int* const array = ByNumber{tower.call}.iwork(75);
        const auto inArray = [&] { return std::vector<Real>(array, array + 6); };
        if (resultsOnly) {
            tower.run(library);
            HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
        }
        // Stale values show that the array is filled again in this run, also when only results are
        // rebuilt. It has six entries; the seventh word catches a write past its end.
        std::fill_n(array, 7, -7);  // another block has used the work area
        Int &atWord49 = *ByNumber{tower.call}.iwork(76), &atWord50 = *ByNumber{tower.call}.iwork(77);
        atWord49 = atWord50 = -7;
        // The watch begins after the preparatory run, so in the second pass it counts only the run
        // that rebuilds results and has to stay at 0.
        const calls::Watch solver("CU_UDL09M", [&](calls::Places) { EXPECT_EQ(inArray(), sources); });
        tower.call.options[12] = 0;
        tower.run(library);
        EXPECT_EQ(solver.seen(), resultsOnly ? 0 : 1);
        // The host finds the array through this word, so it has to hold the location as well.
        EXPECT_EQ(CU_NTCM11.words[48 - 1], tower.call.locations[75 - 1]);
        EXPECT_EQ(inArray(), sources);
        for (const Int unwritten : {array[6], atWord49, atWord50}) EXPECT_EQ(unwritten, -7);
        if (resultsOnly) continue;  // without new hydraulics
        for (const char* routine : {"CU_HPMCAL", "CU_CTGCAL"}) EXPECT_EQ(calls::last(routine).arguments, sources);
    }
}

/// The contents of this array are an assumption, so the library passes a host solver's values on unchanged.
TEST_F(Boundary, TheSourceStagesStayAsTheSolverLeavesThem) {
    Tower tower(sizedCrudeTower());
    const calls::Watch solver("CU_UDL09M",
                              [&](calls::Places) { std::fill_n(ByNumber{tower.call}.iwork(75), 6, 5); });
    tower.run(library);
    // The library itself would have written 10, 17, 29 and 33, so six fives can only come from the
    // watch.
    EXPECT_EQ(calls::last("CU_HPMCAL").arguments, std::vector<Real>(6, 5));
}

TEST_F(Boundary, ReportPassRestoresOnlyTheMessageBufferWords) {
    Tower tower(devhost::defaultCrudeTower());
    tower.run(library);
    tower.call.status[4] = BlockStatus::EfficiencyIgnored;
    constexpr auto ofBuffer = ErrorWord(54), ofHost = ErrorWord(8);
    // Any value that the report wouldn't write itself will do; finding it again shows that the
    // word was put back. The other word keeps what the report pass set.
    HDB_ERRTWO[ofBuffer] = 17;
    tower.report(library);
    EXPECT_EQ(HDB_ERRTWO[ofBuffer], 17);
    EXPECT_EQ(HDB_ERRTWO[ofHost], 1);
}

}  // namespace
