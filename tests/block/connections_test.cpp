// A tower's connections, the streams that its outlets show, and the specification of its furnace.
#include "block/connections.h"

#include <gtest/gtest.h>

#include "block/furnace.h"
#include "block/outlet_kinds.h"
#include "block/words/strippers.h"
#include "host/ku.h"
#include "sequential/steps.h"
#include "tests/block/small_block.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

// Entries in each connection list; the full table of refinery() needs ten.
constexpr Int room = 12;

/// A column of 20 stages with two strippers. The lists of the connection table still have the values of another
/// tower.
SmallBlock refinery() {
    // The sections have 20, 4 and 3 stages. The 77 stands in the place of the furnace section,
    // where CRDSETUP() must not take it for a stage count.
    SmallBlock block({20, 4, 3, 77}, 2);
    // Fills the lists with 77, so that an entry which CRDSETUP() fails to set shows up in the
    // comparison.
    const auto old = [&](auto... lists) { (block.put(lists, std::vector<Int>(room, 77)), ...); };
    old(FromSection, FromStage, ToSection, ToStage, ConnectionHeatInlet, ConnectionHeatOutlet, ConnectionPhase,
        ConnectionStripper);
    const auto oldReals = [&](auto... lists) { (block.put(lists, std::vector<Real>(room, 77)), ...); };
    oldReals(ConnectionMoleFlow, ConnectionGivenMassFlow, ConnectionGivenVolumeFlow, ConnectionDuty,
             ConnectionGivenTemperature, ConnectionGivenChange);
    block.work(ConnectionKinds, std::vector<Int>(room));
    // Two words per outlet, for its kind and its number.
    block.work(OutletKind, std::vector<Int>(2 * room));

    const Real _ = missingReal();
    const Int none = missingInt();
    // One pumparound from stage 8 to stage 6, with its mass flow and duty given and the rest
    // missing.
    block.integer(Pumparounds) = block.integer(PumparoundEntries) = 1;
    block.put(PumparoundDrawStage, {8});
    block.put(PumparoundReturnStage, {6});
    block.put(PumparoundMoleFlow, {_});
    block.put(PumparoundMassFlow, {5});
    block.put(PumparoundVolumeFlow, {_});
    block.put(PumparoundDuty, {-1e6});
    block.put(PumparoundTemperature, {_});
    block.put(PumparoundTemperatureChange, {_});
    block.put(PumparoundHeatInlet, {none});
    block.put(PumparoundHeatOutlet, {none});

    block.integer(StripperEntries) = 2;
    block.put(StripperStages, {4, 3});
    block.put(StripperDrawStage, {9, 13});
    block.put(StripperReturnStage, {8, 12});
    // The first stripper returns no bottoms to the column; the second returns them to stage 15. So
    // just one StripperBottoms row is expected.
    block.put(StripperBottomsReturnStage, {none, 15});
    // The first stripper's value is missing, and the second's is the number of the list itself. A
    // test can thus tell from which list a connection took its value.
    for (RealList list : {StripperDrawMoleFlow, StripperDrawMassFlow, StripperDrawVolumeFlow,
                          StripperReturnMoleFlow, StripperReturnMassFlow, StripperReturnVolumeFlow,
                          StripperReturnDuty, StripperReturnTemperature, StripperReturnTemperatureChange})
        block.put(list, {_, static_cast<Real>(list)});
    block.put(StripperReturnHeatInlet, {none, none});
    block.put(StripperReturnHeatOutlet, {none, none});

    block.integer(FurnaceType) = Furnace::OwnStageWithBypass;
    block.real(FurnaceDuty) = 1e7;
    // Two feeds, on stages 20 and 18. The second has convention 3, and the tests expect that one
    // to be the furnace's feed.
    materialFeedCount() = 2;
    block.put(FeedStage, {20, 18});
    block.put(FeedConvention, {2, 3});

    block.integer(StripperFeedItems) = 1;
    block.put(StripperFeedStage, {10});
    // One item has a value per stripper. The flow stands in the second place, so the feed goes to
    // the second stripper, which is section 3.
    block.put(StripperFeedMoleFlow, {_, 3});
    block.put(StripperFeedMassFlow, {_, _});
    block.put(StripperFeedVolumeFlow, {_, _});
    return block;
}

struct Row {
    Int kind, fromSection, fromStage, toSection, toStage, vapour;
    bool operator==(const Row&) const = default;
};

// Reads the finished table back as rows, so that a whole table is compared at once. The lists
// count from 1.
std::vector<Row> connections(const ColumnBlock& tower) {
    std::vector<Row> rows;
    for (Int i = 1; i <= connectionCount(); ++i)
        rows.push_back({tower.connectionKinds()[i], tower.ints(FromSection)[i], tower.ints(FromStage)[i],
                        tower.ints(ToSection)[i], tower.ints(ToStage)[i], tower.ints(ConnectionPhase)[i]});
    return rows;
}

TEST(Connections, StandInTheOrderThatReportsCountOn) {
    SmallBlock block = refinery();
    ColumnBlock tower = block.view();
    CRDSETUP(tower);
    namespace Kind = ConnectionKind;
    // The pumparound comes first, then each stripper's draw, vapour and bottoms, then the
    // furnace's three rows, then the stripper feed. The furnace is section 4, after the column and
    // two strippers. With its feed on stage 18, its liquid goes to stage 18, its vapour to stage
    // 17 above, and the bypass comes from 17.
    const std::vector<Row> expected = {
        {Kind::Pumparound, 1, 8, 1, 6, 0},      {Kind::StripperDraw, 1, 9, 2, 1, 0},
        {Kind::StripperVapour, 2, 1, 1, 8, 1},  {Kind::StripperDraw, 1, 13, 3, 1, 0},
        {Kind::StripperVapour, 3, 1, 1, 12, 1}, {Kind::StripperBottoms, 3, 3, 1, 15, 0},
        {Kind::FurnaceVapour, 4, 1, 1, 17, 1},  {Kind::FurnaceLiquid, 4, 1, 1, 18, 0},
        {Kind::FurnaceBypass, 1, 17, 4, 1, 0},  {Kind::StripperFeed, 1, 10, 3, 1, 0},
    };
    EXPECT_EQ(connections(tower), expected);
    EXPECT_EQ(CU_CRUDE2[Crude2::FeedStage], 18);
    EXPECT_EQ(CU_CRUDE2[Crude2::Feed], 2);
    // The position of the FurnaceBypass row in the table above.
    EXPECT_EQ(CU_CRUDE2[Crude2::BypassConnection], 9);
    // The furnace adds one stage, whatever count its section had before.
    EXPECT_EQ(tower.sections().total(), 20 + 4 + 3 + 1);

    EXPECT_EQ(tower.reals(ConnectionGivenMassFlow)[1], 5);
    // Row 4 is the draw of the second stripper, whose values are the list numbers.
    EXPECT_EQ(tower.reals(ConnectionGivenMassFlow)[4], StripperDrawMassFlow);
    // Row 6 is the bottoms return of the same stripper, so the StripperReturn lists describe this
    // connection.
    EXPECT_EQ(tower.reals(ConnectionGivenChange)[6], StripperReturnTemperatureChange);
    EXPECT_EQ(tower.reals(ConnectionMoleFlow)[10], 3);
    // A stripper feed has no duty, so the old 77 must be replaced by a missing value.
    EXPECT_FALSE(given(tower.reals(ConnectionDuty)[10])) << "an older tower's duty";
    EXPECT_EQ(tower.ints(ConnectionStripper)[1], 0) << "an older tower's stripper";
}

TEST(Connections, AFurnaceNeedsMoreThanAPressureAndAFeed) {
    SmallBlock block = refinery();
    // FurnaceType is still set, but the duty is gone and no feed has convention 3 any more. The
    // three furnace rows and the furnace's stage must vanish: 10 - 3 = 7 connections.
    block.real(FurnaceDuty) = missingReal();
    block.real(FurnacePressure) = 2e5;
    block.put(FeedConvention, {2, 2});
    ColumnBlock tower = block.view();
    // A stale stage must be reset to 0 even though this tower has no furnace to set it.
    CU_CRUDE2[Crude2::FeedStage] = 18;  // from the previous block
    CRDSETUP(tower);
    EXPECT_EQ(connectionCount(), 7);
    EXPECT_EQ(tower.sections().total(), 20 + 4 + 3);
    EXPECT_EQ(CU_CRUDE2[Crude2::FeedStage], 0);
    EXPECT_EQ(CU_CRUDE2[Crude2::BypassConnection], 0);
}

TEST(Connections, OnlyTheSequentialSolverNeedsOneInAPlainColumn) {
    SmallBlock block = refinery();
    // Zero counts must be enough to drop the connections, as the lists behind them still hold
    // their entries.
    for (IntWord word : {Pumparounds, Strippers, FurnaceType, StripperFeedItems}) block.integer(word) = 0;
    ColumnBlock tower = block.view();
    CRDSETUP(tower);
    // The placeholder leads from the last stage, 20, to the one above it.
    EXPECT_EQ(connections(tower), (std::vector<Row>{{ConnectionKind::Placeholder, 1, 20, 1, 19, 0}}));
    // Runs the setup again on the same block, so the count must fall from 1 to 0.
    KU_STEXTR[Request::EquationMode] = True;
    CRDSETUP(tower);
    EXPECT_EQ(connectionCount(), 0);
}

TEST(Connections, OutletsTellWhatTheyShow) {
    SmallBlock block = refinery();
    const Int none = missingInt();
    block.outlets = 6;
    block.put(PseudoStage, {none, 5, none, none, none, none});
    block.integer(PumparoundStreams) = 1;
    block.put(PumparoundStreamOutlet, {3});
    block.put(PumparoundStreamNumber, {1});
    block.integer(StripperStreamItems) = 3;
    block.put(StripperStreamOutlet, {4, 5, 6});
    // Each item has one mode and one stage per stripper. Outlet 4 has mode 4 for the second
    // stripper, outlet 5 has no mode but stage 2 for the first, and outlet 6 has modes for both.
    block.put(StripperStreamMode, {none, 4, none, none, 1, 2});
    block.put(StripperStreamStage, {none, none, 2, none, none, none});
    ColumnBlock tower = block.view();
    CRDSETUP(tower);
    // Mode 4 gives kind 6 and mode 1 gives kind 3, while a stage alone gives kind 5. For outlet 6
    // the first stripper wins, so its number is 1. Outlet 1 shows nothing special and stays {0,
    // 0}.
    const Outlet expected[] = {{0, 0}, {1, 0}, {2, 1}, {6, 2}, {5, 1}, {3, 1}};
    for (Int j = 1; j <= 6; ++j) {
        EXPECT_EQ(outletKind(tower, j).kind, expected[j - 1].kind) << "outlet " << j;
        EXPECT_EQ(outletKind(tower, j).number, expected[j - 1].number) << "outlet " << j;
    }
}

TEST(Connections, TheFurnaceSpecificationIsTheFirstThatIsGiven) {
    struct Case {
        std::vector<RealWord> words;
        Int primary, basis;
        RealWord flow;
    };
    // Duty comes before temperature, and temperature before overflash. The second case still
    // records the basis of its overflash although temperature is primary. In the third the volume
    // flow wins over both shares. A pressure alone is no specification.
    const Case cases[] = {
        {{FurnaceDuty, FurnaceTemperature}, 1, 0, {}},
        {{FurnaceTemperature, OverflashMassShare}, 2, 1, OverflashMassShare},
        {{OverflashVolumeShare, OverflashVolumeFlow, OverflashMoleShare}, 3, 3, OverflashVolumeFlow},
        {{OverflashMoleShare}, 3, 2, OverflashMoleShare},
        {{FurnacePressure}, 0, 0, {}},
    };
    for (const Case& c : cases) {
        SmallBlock block({5});
        // Each word gets its own number as its value, so the overflash result shows which word was
        // used.
        for (RealWord word : c.words) block.real(word) = word;
        CRDSPCF(block.view());
        EXPECT_EQ(TOWR_CRUDE1[0], logical(c.primary != 0));
        EXPECT_EQ(CU_CRUDEX[Crudex::PrimarySpec], c.primary);
        EXPECT_EQ(CU_CRUDEX[Crudex::OverflashBasis], c.basis);
        EXPECT_EQ(CU_CRUDEY[Crudey::Overflash], c.basis == 0 ? missingReal() : static_cast<Real>(c.flow));
    }
}

}  // namespace
}  // namespace tower
