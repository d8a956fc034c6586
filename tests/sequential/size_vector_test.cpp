/*
 * Checks how a column is divided for sizing: where its segments start, and which tray sections
 * reach the records that TPSIZE writes. SizedColumn fills a block of 30 stages with one tray
 * section per given range, run() sizes it, and word() reads the result back. The records start out
 * as -7, so a test can tell a record that was left alone from one that was written. A test that
 * breaks the input does so between construction and run().
 */
#include "sequential/size_vector.h"

#include <gtest/gtest.h>

#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "sequential/sizing_sections.h"
#include "sequential/steps.h"
#include "tests/sequential/small_block.h"

namespace tower {
namespace {

// The first stage of the body is a start even if it isn't given. Given stages are sorted, repeated
// ones are merged and those outside first to last are dropped: {35, 40, 5, 5} in 1 to 30 leaves
// {1, 5}. If last is before first, the list is empty.
TEST(SizeVector, SegmentsStartWhereTheEngineerSaysWithinTheBody) {
    struct Case {
        std::vector<Int> given;
        Int first, last;
        std::vector<Int> starts;
    };
    const Case cases[] = {
        {{}, 2, 29, {2}},  {{20, 1, 10}, 2, 29, {2, 10, 20}},  // stage 1 is the condenser
        {{1}, 1, 30, {1}}, {{35, 40, 5, 5}, 1, 30, {1, 5}},
        {{2}, 2, 1, {}},  // a condenser and a reboiler, nothing between
    };
    for (const Case& c : cases) EXPECT_EQ(segmentStarts(c.given, c.first, c.last), c.starts);
}

/// Tray sections 7, 8, ... of a column, one after the other.
struct SizedColumn {
    SmallBlock block{{30}};
    std::vector<Real> records = std::vector<Real>(maxSizingSections * segmentRecord, -7);

    SizedColumn(std::vector<std::pair<Int, Int>> ranges) {
        const Int n = static_cast<Int>(ranges.size());
        std::vector<Int> ids, starts, ends;
        std::vector<Real> temperature, diameter;
        for (Int k = 0; k < n; ++k) {
            block.integer(static_cast<IntWord>(SizingSectionKind + k)) = 4;
            block.integer(static_cast<IntWord>(SizingSectionId + k)) = 7 + k;
            ids.push_back(7 + k);
            starts.push_back(ranges[static_cast<std::size_t>(k)].first);
            ends.push_back(ranges[static_cast<std::size_t>(k)].second);
            // Diameters and temperatures carry their index, so a result names its origin: 102 is
            // the third range given, 319 is stage 19.
            diameter.push_back(static_cast<Real>(100 + k));
        }
        for (Int i = 1; i <= 30; ++i) temperature.push_back(static_cast<Real>(300 + i));
        block.integer(SizingSections) = block.integer(TraySizings) = n;
        block.put(TraySizingId, ids);
        block.put(TraySizingStart, starts);
        block.put(TraySizingEnd, ends);
        block.put(TraySizingDiameter, diameter);
        block.put(TraySizingSpacing, diameter);
        block.put(StageTemperature, temperature);
        block.put(StagePressure, temperature);
        CU_NTCM10[Ntcm10::MaterialFeeds] = 3;
        block.put(InletSection, {1, 2, 1});
        block.put(InletStage, {15, 15, 30});
    }
    void run() {
        const ColumnBlock tower = block.view();
        TPSIZE(tower, 1, sizingSections(tower, 1), {records.data(), static_cast<Int>(records.size())});
    }
    // Both numbers count from 1, so word(2, 1) is at index segmentRecord.
    Real word(Int record, Int word) const {
        return records[static_cast<std::size_t>((record - 1) * segmentRecord + word - 1)];
    }
};

TEST(SizeVector, SizingSectionsAreListedFromTheTop) {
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

// After stages 1 to 9 the next stage is 10, so 10 to 30 joins and the next becomes 31. Section 8
// starts on 11 and no longer fits, which leaves two records.
TEST(SizeVector, ASectionBehindAGapIsLeftOut) {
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
    // The tray sections are numbered from 7, so 1 finds no match.
    column.block.integer(SizingSectionId) = 1;
    column.run();
    ASSERT_EQ(devhost::messages::all().size(), 1u);
    EXPECT_EQ(devhost::messages::all()[0].lines[0],
              "SPECIFIED SIZING/RATING SECTION (           1) NOT FOUND      IN TRAY-SIZE");
    EXPECT_EQ(column.word(1, 1), -7);
}

}  // namespace
}  // namespace tower
