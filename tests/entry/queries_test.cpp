// The host's queries about the crude unit, which has two strippers and two pumparounds.
#include <gtest/gtest.h>

#include "block/words/model.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/tower.h"
#include "host/pool.h"
#include "towermod/towermod.h"

namespace {

using namespace tower;

// Calls the library's query routines by address, the way a host does, and compares their answers
// with values that the tests first write into the tower's tables. Most tests use the fixture,
// which gtest creates afresh for each of them, so what one test writes doesn't reach the next. The
// helpers preset their answers to -1, so an output that a routine leaves alone can be told from
// one that it sets.
struct Queries : testing::Test {
    devhost::Tower crude{devhost::defaultCrudeTower()};

    // An id takes two words of four letters each: "MIDPA" becomes "MIDP" and "A", so it shares its
    // first word with "MIDPUMP".
    std::array<Int, 2> id(const char* text) { return packed<2>(text); }

    struct Heat {
        Real duty = -1, inlet = -1, outlet = -1;
        bool operator==(const Heat&) const = default;
    };
    // For a utility that isn't found, the duty keeps its -1 while both temperatures come back as
    // missing. One variable stands in for several arguments at once, so its value after the call
    // means nothing.
    Heat heat(Int kind, Int stage, const char* name = "") {
        Heat answer;
        Int unused = 0, out = 0, status = 0;
        auto key = id(name);
        TOWRUTL_UTL_DUTITO(&unused, &kind, &stage, key.data(), &unused, &unused, crude.call.ints, &unused,
                           crude.call.reals, &answer.duty, &answer.inlet, &answer.outlet, &unused, &unused,
                           &unused, &unused, &out, &status);
        return answer;
    }

    std::array<Int, 2> offsets(Int kind, Int stage, const char* name = "", Int mode = 1) {
        std::array<Int, 2> answer{-1, -1};
        Int unused = 0;
        auto key = id(name);
        TOWRUTL_UTL_OFFSETS(&kind, &stage, key.data(), &unused, &answer[0], &answer[1], &mode, &unused,
                            crude.call.ints);
        return answer;
    }
};

TEST(Locations, AreSixHoweverManyTheHostAsksFor) {
    // Six locations are written even for a count of 0. A count of 8 pads the list with zeros up to
    // the eighth entry, and the ninth must stay -1 in both cases.
    for (Int count : {0, 8}) {
        std::vector<Int> list(9, -1);
        TOWR_CRDLOC(&count, list.data());
        const Int rest = count == 0 ? -1 : 0;
        EXPECT_EQ(list, (std::vector<Int>{120, 1520, 1530, 837, 182, 361, rest, rest, -1}));
    }
}

TEST_F(Queries, UtilitiesKnowTheirDutyAndTemperatures) {
    crude.check(devhost::Library());
    const Int stages = crude.integer(Stages);
    for (Int s = 1; s <= stages; ++s) {
        crude.reals(ColumnTemperature)[s] = 300.0 + static_cast<Real>(s);
        crude.reals(ColumnDuty)[s] = static_cast<Real>(s);
    }
    // Stage numbers run on from the column's 28 stages into the two strippers with four stages
    // each, hence the 8. Stripper 2 has stages 33 to 36.
    for (Int s = 1; s <= stages + 8; ++s) crude.reals(StageTemperature)[s] = 500.0 + static_cast<Real>(s);
    crude.reals(CondenserDuty)[1] = -7;
    crude.reals(ReboilerDuty)[1] = 8;
    crude.reals(ConnectionDutyResult)[2] = -20;
    crude.reals(ConnectionReturnTemperature)[2] = 350;
    crude.reals(StripperDuty)[2] = 3;
    // The pumparound's number differs from its position among the utilities.
    crude.integer(PumparoundUtilities) = 1;
    // Entry 1 refers to pumparound 2, MIDPA. TOPPA isn't in the list and so has no heat to report.
    crude.ints(PumparoundUtilityNumber)[1] = 2;
    crude.integer(StripperUtilities) = 1;
    crude.ints(StripperUtilityNumber)[1] = 2;

    const Real missing = missingReal();
    EXPECT_EQ(heat(1, 5), (Heat{5, 305, 305}));
    EXPECT_EQ(heat(1, stages + 1), (Heat{-1, missing, missing}));
    // MIDPA draws from stage 17, so its inlet is 300 + 17 = 317. The outlet is the connection's
    // return temperature.
    EXPECT_EQ(heat(2, 0, "MIDPA"), (Heat{-20, 317, 350}));
    EXPECT_EQ(heat(2, 0, "TOPPA"), (Heat{-1, missing, missing}));
    // These are the last two stages of stripper 2: 500 + 35 and 500 + 36.
    EXPECT_EQ(heat(3, 0, "DIESSTR"), (Heat{3, 535, 536}));
    // The condenser cools from stage 2 to stage 1, and the reboiler heats from stage 27 to stage
    // 28.
    EXPECT_EQ(heat(4, 0), (Heat{-7, 302, 301}));
    EXPECT_EQ(heat(5, 0), (Heat{8, 327, 328}));

    // Fills three words in a row, beginning at the named one. Mode 1 answers with the first and
    // third, mode 6 with the second and third.
    std::copy_n(std::array<Int, 3>{1000, 2000, 3000}.begin(), 3, &crude.integer(PumparoundUtilityOffsets));
    using Offsets = std::array<Int, 2>;
    EXPECT_EQ(offsets(2, 0, "MIDPA"), (Offsets{1000, 3000}));
    EXPECT_EQ(offsets(2, 0, "MIDPA", 6), (Offsets{2000, 3000}));
    EXPECT_EQ(offsets(2, 0, "MIDPUMP"), (Offsets{-1, -1}));  // only the first four letters agree
    EXPECT_EQ(offsets(1, 5), (Offsets{-1, -1}));
    EXPECT_EQ(offsets(4, 0, "", 6), (Offsets{200, 201}));
}

TEST_F(Queries, PortsOfTheSecondTableAreTheLastOnes) {
    const struct {
        decltype(&TOWRUTL_SIN_VLOC) ask;
        Int ports, inSecondTable;  // the latter a word of the block's record
        struct {
            IntWord length;
            IntList records;
        } first, second;
    } sides[] = {
        {TOWRUTL_SIN_VLOC,
         crude.call.inlets,
         21,
         {InletPortWords, InletPorts},
         {HeatInletPortWords, HeatInletPorts}},
        {TOWRUTL_SOUT_VLOC,
         crude.call.outlets,
         22,
         {OutletPortWords, OutletPorts},
         {HeatOutletPortWords, HeatOutletPorts}},
    };
    Int record = 0, unused = 0;
    HDB_LOCATM(crude.call.block, record, unused, unused);
    for (const auto& side : sides) {
        SCOPED_TRACE(side.inSecondTable);
        // Each port has two words, so port 2 owns words 3 and 4 of the first table.
        crude.integer(side.first.length) = crude.integer(side.second.length) = 2;
        for (Int word = 1; word <= 4; ++word) {
            crude.ints(side.first.records)[word] = 10 + word;
            crude.ints(side.second.records)[word] = 90 + word;
        }
        // One port now belongs to the second table. Port numbers continue from the first table
        // into the second, so the last port gets words 1 and 2 there, which are 91 and 92.
        poolInt(record + side.inSecondTable) = 1;

        const auto variables = [&](Int port) {
            std::array<Int, 2> answer{-1, -1};
            side.ask(&crude.call.block, &port, &answer[0], &answer[1]);
            return answer;
        };
        using Words = std::array<Int, 2>;
        EXPECT_EQ(variables(2), (Words{13, 14}));
        EXPECT_EQ(variables(side.ports), (Words{91, 92}));
        // Numbers just outside the range, above and below, must give zeros instead of a
        // neighbouring word.
        EXPECT_EQ(variables(side.ports + 1), (Words{0, 0}));
        EXPECT_EQ(variables(0), (Words{0, 0}));
        for (const Int word : {3, 4}) crude.ints(side.first.records)[word] = missingInt();
        EXPECT_EQ(variables(2), (Words{0, 0})) << "a port without variables";
    }
}

TEST_F(Queries, StreamsKnowWhomTheyBelongTo) {
    crude.integer(PumparoundStreams) = 1;
    crude.ints(PumparoundStreamOutlet)[1] = crude.outlet("KEROSENE");
    crude.ints(PumparoundStreamNumber)[1] = 2;
    crude.ints(PumparoundStreamCode)[1] = -1;
    crude.ints(StripperHeatOutlet)[2] = crude.outlet("DIESEL");

    Int* const streams = crude.call.outletList.data();
    std::array<Int, 2> owner{};
    Int draw = 0, back = 0, code = 0;
    TOWR_GET_ST_PUMP(crude.call.ints, streams, id("KEROSENE").data(), owner.data(), &draw, &back, &code);
    EXPECT_EQ(owner, id("MIDPA"));
    EXPECT_EQ(draw, 17);
    EXPECT_EQ(back, 15);
    EXPECT_EQ(code, -1);
    // "KEROBASE" and "KEROSENE" agree in their first word, so both words must be compared. The
    // owner still holds MIDPA from the call before, so the blank shows that it was overwritten.
    TOWR_GET_ST_PUMP(crude.call.ints, streams, id("KEROBASE").data(), owner.data(), &draw, &back, &code);
    EXPECT_EQ(owner[0], packWord(""));

    TOWR_GET_HEAT_STRIP(crude.call.ints, streams, id("DIESEL").data(), owner.data());
    EXPECT_EQ(owner, id("DIESSTR"));
}

}  // namespace
