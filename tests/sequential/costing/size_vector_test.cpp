// The column as equipment, in the records that the host's costing reads.
#include <gtest/gtest.h>

#include <numeric>

#include "block/section_lists.h"
#include "block/words/costing.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/host/output_units.h"
#include "devhost/tower/equation_run.h"
#include "host/ku.h"
#include "sequential/costing/column_segments.h"
#include "sequential/costing/sizing_sections.h"
#include "sequential/steps.h"
#include "tests/block/small_block.h"
#include "tests/common.h"
#include "tests/host_arguments.h"
#include "tests/towers.h"

namespace tower {
namespace {

TEST(SizeVector, SegmentsStartWhereTheEngineerSaysWithinTheBody) {
    struct Case {
        std::vector<Int> given;
        Int first, last;
        std::vector<Int> starts;
    };
    // `first` and `last` bound the body. Starts outside it are dropped, the rest are sorted
    // without duplicates, and `first` is added if it is absent: 20, 1, 10 within 2 to 29 gives 2,
    // 10, 20. An empty body, 2 to 1, has no segments at all.
    const Case cases[] = {
        {{}, 2, 29, {2}},  {{20, 1, 10}, 2, 29, {2, 10, 20}},  // stage 1 is the condenser
        {{1}, 1, 30, {1}}, {{35, 40, 5, 5}, 1, 30, {1, 5}},
        {{2}, 2, 1, {}},  // a condenser and a reboiler, nothing between
    };
    for (const Case& c : cases) EXPECT_EQ(segmentStarts(c.given, c.first, c.last), c.starts);
}

/// A column of 30 stages with these tray sections, whose ids are 7, 8, ...
struct SizedColumn {
    SmallBlock block{{30}};
    // Filled with -7, which marks words that nobody has written. Several tests check that a record
    // still has it.
    std::vector<Real> records = std::vector<Real>(maxSizingSections * segmentRecord, -7);

    // Gives each range an entry of kind 4, sized trays, and a matching entry in the list of tray
    // sizings. Range k, counted from 0, gets the id 7 + k and the diameter 100 + k, so a record
    // shows which range it came from.
    SizedColumn(std::vector<std::pair<Int, Int>> ranges) {
        const Int n = static_cast<Int>(ranges.size());
        std::vector<Int> ids, starts, ends;
        std::vector<Real> temperature, diameter;
        for (Int k = 0; k < n; ++k) {
            block.integer(static_cast<IntWord>(SizingSectionKind + k)) = 4;
            block.integer(static_cast<IntWord>(SizingSectionId + k)) = 7 + k;
            ids.push_back(7 + k);
            starts.push_back(ranges[k].first);
            ends.push_back(ranges[k].second);
            diameter.push_back(static_cast<Real>(100 + k));
        }
        // Stage i has 300 + i, so a temperature in a record names its stage.
        for (Int i = 1; i <= 30; ++i) temperature.push_back(static_cast<Real>(300 + i));
        block.integer(SizingSections) = block.integer(TraySizings) = n;
        block.put(TraySizingId, ids);
        block.put(TraySizingStart, starts);
        block.put(TraySizingEnd, ends);
        block.put(TraySizingDiameter, diameter);
        block.put(TraySizingSpacing, diameter);
        block.put(StageTemperature, temperature);
        block.put(StagePressure, temperature);
        // The second inlet enters section 2, a stripper, and has the same stage number as the
        // first, so that counting by stage alone would give one feed too many.
        materialFeedCount() = 3;
        block.put(InletSection, {1, 2, 1});
        block.put(InletStage, {15, 15, 30});
    }
    void run() {
        const ColumnBlock tower = block.view();
        TPSIZE(tower, 1, sizingSections(tower, 1), {records.data(), static_cast<Int>(records.size())});
    }
    Real word(Int record, Int word) const { return records[(record - 1) * segmentRecord + word - 1]; }
};

TEST(SizeVector, SizingSectionsAreListedFromTheTop) {
    // The ranges are given from the bottom up, so they have to be sorted. The range 1 to 9 comes
    // last and has the diameter 102, yet becomes record 1, hence 103 - r below.
    SizedColumn column({{20, 30}, {10, 19}, {1, 9}});
    column.run();
    EXPECT_TRUE(devhost::messages::all().empty());
    for (Int r = 1; r <= 3; ++r) {
        EXPECT_EQ(column.word(r, 2), -r);
        EXPECT_EQ(column.word(r, 18), 103 - r) << "diameter";
    }
    EXPECT_EQ(column.word(2, 8), 319) << "highest temperature";
    EXPECT_EQ(column.word(2, 9), 1) << "the other feed on stage 15 belongs to a stripper";
    EXPECT_EQ(column.word(3, 22), 11);
}

TEST(SizeVector, ASizedSectionBringsItsGeometry) {
    const Real none = -7;
    const struct {
        Int kind;
        const SectionList& sections;
        std::vector<RealList> geometry;
        std::vector<Real> words;  // diameter, height of a theoretical plate, packed height, tray spacing
    } cases[] = {
        {1,
         packingsRated[OfMainColumn],
         {PackingRatingDiameter, PackingRatingHetp, PackingRatingHeight},
         {1, 2, 3, none}},
        {2,
         packingsSized[OfMainColumn],
         {PackingSizingDiameter, PackingSizingHetp, PackingSizingHeight},
         {1, 2, 3, none}},
        {3, traysRated[OfMainColumn], {TrayRatingDiameter, TrayRatingSpacing}, {1, none, none, 2}},
        {4, traysSized[OfMainColumn], {TraySizingDiameter, TraySizingSpacing}, {1, none, none, 2}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.kind);
        // The constructor describes a sized tray section with id 7. Its kind is then changed, and
        // the same id is entered in the list for that kind. The geometry gets 1, 2, 3 in the order
        // of the case.
        SizedColumn column({{1, 30}});
        column.block.integer(static_cast<IntWord>(SizingSectionKind)) = c.kind;
        column.block.integer(c.sections.entries) = 1;
        column.block.put(c.sections.id, {7});
        column.block.put(c.sections.start, {1});
        column.block.put(c.sections.end, {30});
        Real value = 0;
        for (const RealList list : c.geometry) column.block.put(list, {++value});
        column.run();
        // These are words 18 to 21 of the first record. For trays the plate height and the packed
        // height stay at -7, for packings the tray spacing does. With braces instead of round
        // brackets the vector would hold the two pointers.
        EXPECT_EQ(std::vector(&column.records[17], &column.records[21]), c.words);
    }
}

TEST(SizeVector, AnOverlappingSectionIsLeftOut) {
    // Sorted by start, the sections are 1 to 9, 10 to 30 and 11 to 19, with ids 7, 9 and 8. After
    // stage 30 the next start must be 31, so section 8, which starts on 11, is refused.
    SizedColumn column({{1, 9}, {11, 19}, {10, 30}});
    column.run();
    ASSERT_EQ(devhost::messages::all().size(), 1u);
    const auto& message = devhost::messages::all()[0];
    EXPECT_EQ(message.number, 3);
    EXPECT_EQ(message.lines,
              (std::vector<std::string>{"START STAGE FOR \"TRAY-SIZE   \" SECTION #\"           8\"",
                                        "(          11) DOES NOT LINE UP WITH NEXT STAGE IN TOWER",
                                        "(          31).  SECTION IGNORED."}));
    EXPECT_EQ(column.word(2, 22), 21);
    EXPECT_EQ(column.word(3, 1), -7);
}

TEST(SizeVector, AnUnknownSizingSectionStopsThemAll) {
    SizedColumn column({{1, 30}});
    // The only tray sizing has id 7, so id 1 isn't found, and the first record stays unwritten.
    column.block.integer(SizingSectionId) = 1;
    column.run();
    ASSERT_EQ(devhost::messages::all().size(), 1u);
    EXPECT_EQ(devhost::messages::all()[0].lines[0],
              "SPECIFIED SIZING/RATING SECTION (           1) NOT FOUND      IN TRAY-SIZE");
    EXPECT_EQ(column.word(1, 1), -7);
}

/// Six stages with pentane and some water, including a condenser and a reboiler.
struct PentaneColumn {
    static constexpr Int stages = 6;
    SmallBlock block;
    const devhost::Component pentane = devhost::lightEnd("NC5"), water = devhost::water();

    /// Some of the stages may belong to strippers.
    explicit PentaneColumn(const std::vector<Int>& sections = {stages})
        : block(sections, std::ssize(sections) - 1) {
        devhost::useComponents({pentane, water});
        // Puts one value on all stages of several lists. The type of the value sets the type of
        // the vector, so an integer list needs an Int, such as Int{0} below.
        const auto each = [&](auto value, auto... lists) { (block.put(lists, std::vector(stages, value)), ...); };
        each(330.0, StageTemperature, StageLiquidTemperature, StageVapourTemperature);
        each(2e5, StagePressure);
        each(0.5, StageLiquid, StageHydrocarbonLiquid, StageVapour);
        each(0.1, LiquidSideDraw, StageFreeWater);
        each(missingReal(), StageDuty);
        each(0.8, HydrocarbonShare);
        each(Int{0}, WaterDrawItem);
        // Each stage has six options, numbered through: stage s has 6(s - 1) + 1 to 6s, so stage 5
        // has 25 to 30. An option seen in a call thus tells its stage.
        std::vector<Int> options(6 * stages);
        std::iota(options.begin(), options.end(), 1);
        block.put(StageOptions, options);
        block.put(ComponentList, {1, 2});
        for (RealList list : {LiquidFraction, VapourFraction, HydrocarbonFraction}) {
            std::vector<Real> x(2 * stages, 0.9);
            std::fill(x.begin() + stages, x.end(), 0.1);
            block.put(list, x);
        }
        block.integer(MaxSegments) = 2;
        block.integer(CostedCondenser) = block.integer(CostedReboiler) = 1;
        block.integer(SizingSections) = missingInt();
        CU_NTCM14[Ntcm14::WaterPosition] = 2;
    }

    /// Runs UDL14Q and returns a record of a region.
    std::vector<Real> record(SizeVector::Region region, Int record) {
        // Two segments of 22 words and the space for the other equipment: 44 + 24 + 8 + 54 = 130
        // words, the size that the listing prints.
        block.results.assign(22 * 2 + 4 * 6 + 8 + 9 * stages, -7);
        ColumnBlock tower = block.view(2);
        UDL14Q(tower);
        SizeVector vector({block.results.data(), static_cast<Int>(block.results.size())}, 2, 1, stages, 0);
        const auto words = vector.records(region, record);
        return {words.data(), words.data() + words.length()};
    }
    Real hydrocarbonMass() const { return 0.9 * pentane.molarMass + 0.1 * water.molarMass; }
};

TEST(SizeVector, PumpsAndVesselsHandleTheMassThatFlows) {
    enum Water { Dry, Decanted, OnStages, DrawnFromStages, NoneOnStages };
    struct Case {
        Water water;
        Real pumped, held;            // kmol/s of wet hydrocarbon
        Real pumpedWater, heldWater;  // kmol/s of pure water
    };
    // A pump moves 0.4, the stage's liquid of 0.5 less the side draw of 0.1, while a vessel holds
    // the whole 0.5. Decanting adds 0.02 of water to the reflux pump and 0.02 + 0.03 to the
    // vessel. With a hydrocarbon share of 0.8 on the stages, one fifth of either flow is water. A
    // share of 0 counts as no split.
    const Case cases[] = {
        {Dry, 0.4, 0.5, 0, 0},
        {Decanted, 0.4, 0.5, 0.02, 0.05},
        {OnStages, 0.8 * 0.4, 0.8 * 0.5, 0.2 * 0.4, 0.2 * 0.5},
        {DrawnFromStages, 0.4, 0.8 * 0.5, 0, 0.2 * 0.5},
        {NoneOnStages, 0.4, 0.5, 0, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.water);
        PentaneColumn column;
        column.block.integer(StageWaterReported) = c.water >= OnStages;
        if (c.water == DrawnFromStages) column.block.put(WaterDrawItem, {1, 0, 0, 0, 0, 0});
        if (c.water == NoneOnStages) column.block.put(HydrocarbonShare, std::vector<Real>(6));
        if (c.water == Decanted) {
            column.block.status(StatusWord::FreeWater) = 1;
            column.block.real(DecantToReflux) = 0.02;
            column.block.real(DecantToProduct) = 0.03;
        }
        const Real oil = column.hydrocarbonMass(), water = column.water.molarMass;
        const auto pump = column.record(SizeVector::RefluxPumps, 1);
        EXPECT_NEAR(pump[4] * pump[5], c.pumped * oil + c.pumpedWater * water, 1e-9);
        const auto vessel = column.record(SizeVector::Accumulators, 1);
        EXPECT_NEAR(vessel[3] * vessel[5], 0.5 * oil, 1e-9);
        EXPECT_NEAR(vessel[4] * vessel[6], c.held * oil + c.heldWater * water, 1e-9);
        if (c.heldWater == 0) continue;
        // Water on the stages takes the options of its own stage: 4 stages with 6 options each
        // come before stage 5, so its fifth and sixth are 29 and 30. Decanted water has 5 and 6.
        const Real before = c.water == Decanted ? 0 : 6 * 4;  // the last pump draws from stage 5
        EXPECT_EQ(devhost::calls::last("TDX_VOLL").arguments, (std::vector<Real>{before + 5, before + 6}))
            << "options of free water";
    }
}

TEST(SizeVector, TraysLieBetweenCondenserAndReboiler) {
    PentaneColumn column;
    // The largest vapour flows, 9, are on the condenser and the reboiler, outside the segment.
    // Within stages 2 to 5 the largest is 3, on stage 4, which therefore controls.
    column.block.put(StageVapour, {9, 1, 1, 3, 2, 9});
    // Stages 1 and 6 have duties too, but those belong to the condenser and the reboiler, so only
    // stage 3 gives a record.
    column.block.put(StageDuty, {-1e6, missingReal(), -5e3, missingReal(), missingReal(), 1e6});
    column.block.put(StageTemperature, {300, 310, 320, 330, 340, 350});
    const auto segment = column.record(SizeVector::Segments, 1);
    EXPECT_EQ(devhost::calls::last("CU_UDLSIZ").arguments, (std::vector<Real>{1, 2, 5, 0}));
    EXPECT_EQ(segment[4], 3) << "vapour of the controlling stage";
    const auto cooler = column.record(SizeVector::StageHeaters, 1);
    EXPECT_EQ(cooler[1], 3);
    EXPECT_EQ(cooler[4], 330) << "a cooler's vapour comes from below";
    EXPECT_EQ(column.record(SizeVector::StageHeaters, 2)[0], -7);

    // With 0 sizing sections the column has no segment. A missing number, as above, doesn't exclude segments.
    column.block.integer(SizingSections) = 0;
    EXPECT_EQ(column.record(SizeVector::Segments, 1)[0], -7);
}

TEST(SizeVector, ASegmentCountsWhatArrivesOnItAndTheWaterOfTheTop) {
    PentaneColumn column;
    // Without a costed condenser and reboiler the segment covers all stages, 1 to 6.
    column.block.integer(CostedCondenser) = column.block.integer(CostedReboiler) = 0;
    column.block.status(StatusWord::FreeWater) = 1;
    column.block.real(DecantToReflux) = 0.02;
    column.block.real(DecantToProduct) = 0.03;
    materialFeedCount() = 3;
    column.block.put(InletSection, {1, 2, 1});
    // The inlet on stage 7 still counts for the segment that ends on stage 6, and the one in
    // section 2 doesn't, which makes two.
    column.block.put(InletStage, {3, 3, 7});  // the last feed is below the bottom
    const devhost::calls::Watch sizing("CU_UDLSIZ", [](devhost::calls::Places places) {
        EXPECT_EQ(*static_cast<const Int*>(places[38 - 1]), 1) << "there is free water";
    });
    const auto segment = column.record(SizeVector::Segments, 1);
    EXPECT_EQ(devhost::calls::last("CU_UDLSIZ").arguments, (std::vector<Real>{1, 1, 6, 2}));
    // The stage's own 0.5 and the decanted 0.02 and 0.03.
    EXPECT_DOUBLE_EQ(segment[3], 0.55) << "liquid of the controlling stage";
}

/// All lists and stages have different values. The segment has stages 2 to 5, and stage 4 has the largest load.
TEST(SizeVector, HandsTheHostEachValueOfASegmentInItsPlace) {
    // The list number plus eighths of the stage, so each value tells its list and stage and is
    // exact in binary: list 346 on stage 4 gives 346.5. With six stages the fraction stays below
    // 1, and no two lists meet.
    const auto value = [](Int list, Int stage) { return Real(list) + Real(stage) / 8; };
    // The water fraction differs for each list and stage in the same way, and pentane has the
    // rest: list 356 on stage 4 gives 12/256 of water.
    const auto fractions = [](Int list, Int stage) {
        const Real water = Real(8 * (list - 355) + stage) / 256;
        return std::vector{1 - water, water};
    };
    for (const bool stripper : {false, true}) {
        SCOPED_TRACE(stripper ? "a stripper below one stage" : "the main column, with free water on its stages");
        // With sections of 1 and 5 stages the stripper has stages 2 to 6. Its costed reboiler
        // takes stage 6, so its segment is 2 to 5, the same as that of the main column without its
        // two ends.
        PentaneColumn column(stripper ? std::vector<Int>{1, 5} : std::vector<Int>{6});
        SmallBlock& block = column.block;
        devhost::useComponents({column.pentane, column.water, devhost::lightEnd("NC4")});  // NC4 isn't fed
        for (const Int list : {346, 347, 348, 351, 352, 1841, 1843}) {
            std::vector<Real> values;
            for (Int i = 1; i <= 6; ++i) values.push_back(value(list, i));
            block.put(RealList(list), values);
        }
        block.put(RealList(349), {9, 1.5, 1, 3, 2, 9});
        for (const Int list : {356, 357, 358}) {
            std::vector<Real> values;
            for (const std::size_t c : {0u, 1u})
                for (Int i = 1; i <= 6; ++i) values.push_back(fractions(list, i)[c]);
            block.put(RealList(list), values);
        }
        block.real(RealWord(84)) = 84;
        block.real(RealWord(85)) = 85;
        materialFeedCount() = 7;
        block.put(InletSection, std::vector<Int>(7, stripper ? 2 : 1));
        block.put(InletStage, std::vector<Int>(7, 3));
        block.put(IntList(824), {824});
        block.put(IntList(826), {826});
        if (stripper) {
            block.integer(SizingSections) = block.integer(CostedCondenser) = block.integer(CostedReboiler) = 0;
            block.put(StripperSizingSections, {missingInt()});
            block.put(StripperSizeData, {0, 1});
            block.put(StripperCostedCondenser, {0});
            block.put(StripperCostedReboiler, {1});
            // IntWord(824) holds the place where IntList(824) starts, so the stripper is pointed
            // to the same list as the main column, and the expected values are the same.
            block.put(IntList(1169), {1, block.integer(IntWord(824))});
            block.put(IntList(1170), {1, block.integer(IntWord(826))});
        } else {
            block.integer(IntWord(823)) = block.integer(IntWord(825)) = block.integer(IntWord(839)) = 1;
        }
        // Distinct values, so that the arguments filled from these shared words can be recognised.
        // They have to be set before the step runs.
        KU_NTCOL6.words[0] = -1;
        KU_NTCOL6.words[1] = -2;
        HDB_INITV[InitialReal(1)] = -51;
        HDB_INITV[InitialInt(2)] = -50;

        const ColumnBlock tower = block.view(2);
        if (stripper) {  // its hottest phase is a vapour; the hotter stage above is the main column's
            tower.reals(RealList(1841))[6] = 1900;
            tower.reals(RealList(1841))[1] = tower.reals(RealList(347))[1] = 2000;
        }
        // The checks run during the call, when the arguments are in place. `equal` covers
        // consecutive arguments, one for each value: 12 and 13 have 348.5 and 3.
        const devhost::calls::Watch sizing("CU_UDLSIZ", [&](HostArguments arguments) {
            // Three stages are described by the same four arguments: the controlling one from
            // argument 3, the top from 18 and the bottom from 22.
            for (const auto& [first, stage] : {std::pair{3, 4}, {18, 2}, {22, 5}}) {
                arguments.equal<Real>(first, {value(346, stage), value(347, stage)});
                arguments.hold<Real>(first + 2, {fractions(356, stage), fractions(357, stage)});
            }
            arguments.equal<Int>(1, {1, 7});
            arguments.equal<Int>(7, {2});
            arguments.hold<Int>(8, {{1, 2}, {19, 20, 21, 22, 23, 24}, {-2}});
            arguments.are(11, {&block.results[1]});
            arguments.equal<Real>(12, {value(348, 4), 3});
            arguments.equal<Int>(14, {826, 824, 2, 5});
            arguments.equal<Int>(26, {-1});
            arguments.are(27, {tower.host.id});
            arguments.isScratch(28);
            // The main column passes its wet hydrocarbon and pure water, {0, 1}, for each of the
            // three stages. The stripper has no such water here and passes scratch space.
            for (const auto& [first, stage] : {std::pair{29, 4}, {31, 2}, {33, 5}})
                if (stripper) {
                    arguments.isScratch(first);
                    arguments.isScratch(first + 1);
                } else
                    arguments.hold<Real>(first, {fractions(358, stage), {0, 1}});
            arguments.equal<Int>(35, {stripper ? 1 : 3});
            arguments.equal<Real>(36, {value(351, 4), value(352, 4)});
            arguments.equal<Int>(38, {stripper ? 0 : 1});
            arguments.are(39, {CU_NTCM14.words});
            arguments.equal<Real>(40, {stripper ? 0.0 : 85, stripper ? 0.0 : 84});
            // Counted from the top of the section: stage 4 is the third of a stripper that starts
            // on stage 2.
            arguments.equal<Int>(42, {stripper ? 3 : 4});
            arguments.equal<Real>(43, {stripper ? 1900 : value(1843, 6), value(347, 6)});
            arguments.equal<Int>(45, {4});
            arguments.equal<Real>(46, {value(348, 2), 1.5, value(348, 5), 2});
            arguments.equal<Int>(50, {-50});
            for (Int k = 51; k <= 59; ++k) arguments.equal<Real>(k, {-51});
            arguments.hold<Int>(60, {{19, 20, 21, 22, 23, 24}, {0}, {0}});
        });
        column.record(SizeVector::Segments, 1);
        // The checks above are inside the call, so without this the test would pass if the call
        // never happened.
        EXPECT_EQ(sizing.seen(), 1);
    }
}

TEST(SizeVector, IsListedFromLevelFiveOn) {
    PentaneColumn column;
    column.block.put(StageDuty, {-1e6, missingReal(), -5e3, missingReal(), missingReal(), 1e6});
    // Sets the level, runs the step and returns what is on the history unit. Level 4 must leave it
    // empty, so the lines read for level 5 are from the second run only.
    const auto listing = [&](Int level) {
        simulationLevel() = level;
        column.record(SizeVector::Segments, 1);
        return devhost::unitLines(HDB_GLOBAL[Global::HistoryUnit]);
    };
    EXPECT_TRUE(listing(4).empty());
    const auto lines = listing(5);
    ASSERT_EQ(lines.size(), 2u + 8 + 4 + 5 + 1) << "title, headings, one segment, the ends' equipment, one cooler";
    EXPECT_EQ(lines[1], "       SIZE VECTOR FOLLOWS : SIZE =  130");
    EXPECT_EQ(lines[17], "      ** INTERSTAGED HEATERS **");
    EXPECT_EQ(lines[18].substr(6, 24), "  1.0000      3.0000    ") << "section and stage";
}

/// The host may have reserved less space than the column needs.
TEST(SizeVector, NothingIsWrittenBehindItsEnd) {
    // The array has 28 words, but the vector is told of 25. The three spare words behind its end
    // show any write there.
    std::vector<Real> words(22 + 6, -7);
    SizeVector vector({words.data(), 22 + 3}, 1, 1, 6, 0);
    vector.records(SizeVector::Condensers, 1).fill(6, 1);
    vector.records(SizeVector::Segments, 2).fill(22, 1);
    EXPECT_EQ(words, std::vector<Real>(22 + 6, -7));
}

TEST(SizeVector, TooManySegmentsAreCutWithAWarning) {
    PentaneColumn column;
    // The starts 3, 4 and 5 and the top of the body, 2, make four segments, but MaxSegments is 2.
    // The second then reaches from 3 to the end at 5, and the warning counts the 2 left out.
    column.block.integer(SizeDataEntries) = 3;
    column.block.put(SizeDataStage, {3, 4, 5});
    column.record(SizeVector::Segments, 1);
    EXPECT_EQ(devhost::calls::last("CU_UDLSIZ").arguments, (std::vector<Real>{2, 3, 5, 0}));
    ASSERT_EQ(devhost::messages::all().size(), 1u);
    EXPECT_EQ(devhost::messages::all()[0].lines.back(), "EXTRA DATA IGNORED =      2");
}

/// A solved tower with its size vector.
struct CostedTower : devhost::Tower {
    // The words for costing have to be set before the run, which fills the size vector.
    explicit CostedTower(const devhost::TowerInput& input) : Tower(input) {
        integer(CostedCondenser) = integer(CostedReboiler) = 1;
        integer(SizingSections) = missingInt();
        HDB_GLOBAL[Global::CostingWanted] = 1;
        run(library());
        EXPECT_TRUE(solved(*this));
    }
    /// Returns the given duties in the records of a region.
    std::vector<Real> duties(SizeVector::Region region, Int records) {
        SizeVector vector({call.results.data(), call.resultsLength}, integer(MaxSegments), 1, integer(Stages),
                          records);
        std::vector<Real> found;
        for (Int r = 1; r <= records; ++r)
            if (const Real duty = vector.records(region, r)[9]; given(duty)) found.push_back(duty);
        return found;
    }
};

TEST(SizeVector, HasNoStreamThatOnlyTheSolverNeeds) {
    CostedTower tower(towers::depropaniser());
    EXPECT_EQ(devhost::calls::last("CU_UDLSIZ").arguments, (std::vector<Real>{1, 2, 23, 1})) << "one feed";
    EXPECT_EQ(tower.duties(SizeVector::ConnectionHeaters, 1), std::vector<Real>{});
}

TEST(SizeVector, HasACoolerOnceThatAPumparoundSharesWithItsReturnStage) {
    devhost::TowerInput t = towers::depropaniser();
    // The first has no duty, so the cooler of stage 6 becomes its heater with -1e5 and is gone
    // from the stage heaters. The second has its own duty of -5e4, so the cooler of stage 15 stays
    // a stage heater.
    t.pumparounds = {{.id = "SHARED", .drawStage = 8, .returnStage = 6, .flow = {.mole = 0.02}},
                     {.id = "SEPARATE", .drawStage = 17, .returnStage = 15, .flow = {.mole = 0.02}, .duty = -5e4}};
    t.heaters = {{6, -1e5}, {15, -2e5}};
    CostedTower tower(t);
    EXPECT_EQ(tower.duties(SizeVector::ConnectionHeaters, 2), (std::vector<Real>{-1e5, -5e4}));
    EXPECT_EQ(tower.duties(SizeVector::StageHeaters, 2), std::vector<Real>{-2e5});
}

/// A pumparound with a flow runs through the cooler of its return stage, unless it has a heat stream or a varied
/// duty. Only a run's set-up reads the heat stream's duty, and it marks varied duties in a list that all towers
/// share.
TEST(SizeVector, HasTheSameHeatersInEveryCallAfterARun) {
    devhost::TowerInput heated = towers::depropaniser();
    heated.pumparounds = {{.id = "PA", .drawStage = 8, .returnStage = 6, .flow = {.mole = 0.02}},
                          {.id = "PA2", .drawStage = 17, .returnStage = 15, .flow = {.mole = 0.02}, .duty = -5e4}};
    heated.heaters = {{6, -1e5}};
    devhost::TowerInput shared = heated, varied = heated;
    heated.pumparounds[0].heatFeed = "HEAT";
    heated.heatFeeds = {{"HEAT", -3e5}};
    const auto temperature = [](int stage, double value, const char* type, int pumparound) {
        return devhost::DesignSpec{
            .type = "TEMP", .value = value, .stage = stage, .vary = {.type = type, .pumparound = pumparound}};
    };
    shared.specifications = {temperature(7, 328.43, "MOLE-PA-FLOW", 1), temperature(16, 369.34, "PA-DUTY", 2)};
    // The first pumparound now has a duty, which the specification varies, so the cooler of stage
    // 6 isn't taken as its own.
    varied.pumparounds[0].duty = -5e4;
    varied.specifications = {temperature(7, 328.2, "PA-DUTY", 1)};
    for (const auto* input : {&heated, &shared, &varied}) {
        SCOPED_TRACE(input == &heated ? "heated" : input == &shared ? "shared" : "varied");
        CostedTower tower(*input);
        tower.reals(PumparoundDuty)[1] = missingReal();  // the varied duty is now known from the solution
        tower.calculate(library());
        const auto stage = tower.duties(SizeVector::StageHeaters, 2),
                   connections = tower.duties(SizeVector::ConnectionHeaters, 2);
        // Only in `shared` does the pumparound run through the cooler of stage 6, which then has
        // no record among the stage heaters.
        EXPECT_EQ(stage, input == &shared ? std::vector<Real>{} : std::vector<Real>{-1e5});
        EXPECT_EQ(connections.size(), 2);
        const auto expectSame = [&](const char* call) {
            EXPECT_EQ(tower.duties(SizeVector::StageHeaters, 2), stage) << call;
            EXPECT_EQ(tower.duties(SizeVector::ConnectionHeaters, 2), connections) << call;
        };

        // The other tower varies different duties, so its run changes the marks in the shared
        // list. The heaters of the first tower must not depend on them.
        devhost::Tower other(input == &varied ? shared : varied, devhost::Flowsheet::Running);
        other.run(library());
        HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
        tower.calculate(library());
        expectSame("results-only pass");
        if (input != &heated) continue;  // the model needs a duty
        HDB_GLOBAL[Global::CalculationMode] = Calculation::Full;
        devhost::EquationRun model(tower, library());
        // The residuals need an initialised model, and the && skips them if that fails.
        ASSERT_TRUE(model.initialise() && model.residuals());
        expectSame("request for residuals");
    }
}

}  // namespace
}  // namespace tower
