// Trays and packings of the crude tower: the tables of its strippers become lists, and each mistake gets its
// message.
#include "block/words/sizing.h"

#include <algorithm>
#include <iterator>

#include "block/words/efficiencies.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/vectors/describe_sections.h"
#include "host/pool.h"
#include "tests/input/verdicts.h"

namespace {

using namespace tower;
using namespace verdicts;
using devhost::PackedSection;
using devhost::TraySection;

constexpr double wide = 6;  // m

// The diameter decides where a section lands: with one it becomes an entry of the rating words,
// without one an entry of the sizing words. The cases below rely on this when they change entry 1
// of either kind afterwards.
void add(Tower& t, const TraySection& trays) {
    devhost::addSection(t.view(), trays);
}
void add(Tower& t, const PackedSection& packing) {
    devhost::addSection(t.view(), packing);
}
/// Adds trays in the middle of the column, as the first entry of their sentence. They are valid, but rated Ballast
/// and FloatValve trays lack the data of their valves.
void rate(Tower& t, Int type, int passes = 1) {
    add(t, TraySection{.from = 3, .to = 20, .type = type, .passes = passes, .diameter = wide});
}
void size(Tower& t, Int type = TrayType::Sieve) {
    add(t, TraySection{.from = 3, .to = 20, .type = type});
}

// Order and repeats are kept, so {71, 71} stands for the same message twice.
std::vector<Finding> trays(std::initializer_list<Int> numbers) {
    std::vector<Finding> findings;
    for (const Int number : numbers) findings.push_back({"ZTSARP", number});
    return findings;
}
std::vector<Finding> packings(std::initializer_list<Int> numbers) {
    std::vector<Finding> findings;
    for (const Int number : numbers) findings.push_back({"ZPSARP", number});
    return findings;
}

// Stripper 0 is the column itself. Each of the three gets sized and rated trays and a sized and a
// rated packing, all on stages 2 to 3, which exist even in a stripper of four stages.
TowerInput sizedTower() {
    TowerInput t = devhost::defaultCrudeTower();
    for (int stripper = 0; stripper <= 2; ++stripper) {
        t.trays.push_back({.stripper = stripper, .from = 2, .to = 3});
        t.trays.push_back({.stripper = stripper, .from = 2, .to = 3, .type = TrayType::Flexi, .diameter = wide});
        t.packings.push_back({.stripper = stripper, .from = 2, .to = 3, .type = 1, .height = 2});
        t.packings.push_back({.stripper = stripper, .from = 2, .to = 3, .type = 1, .height = 2, .diameter = wide});
    }
    return t;
}

TEST(SizingChecks, SectionsOfColumnAndStrippersPassAndStayAsTheyAre) {
    Tower t(sizedTower());
    t.check(library());
    EXPECT_TRUE(devhost::messages::all().empty());
    // Column and two strippers have two packings each, and the host's checker is called once for
    // each of these 3 * 2 = 6.
    EXPECT_EQ(devhost::calls::count("CU_CHKPACK"), 6);
    // The input names no flooding method, so the check sets the usual ones.
    EXPECT_EQ(t.ints(TraySizingFlooding)[1], Flooding::Glitsch);
    // The first rated trays are Flexi, so their usual method differs from that of the sized trays
    // above, which name no type.
    EXPECT_EQ(t.ints(TrayRatingFlooding)[1], Flooding::B960_1);

    // The first check has turned tables into lists and set defaults. The second must accept its
    // own result and change no word of it.
    const std::vector<Int> complete = t.words();
    t.check(library());
    EXPECT_TRUE(t.words() == complete);
}

TEST(SizingChecks, TablesOfTheStrippersBecomeLists) {
    // Successive tables and the lists that they fill: the first of each, and their number.
    struct {
        // Word 872 goes to 1211, 873 to 1212 and so on, up to 872 + 24 = 896, which goes to 1235.
        Int table, list, words;
    } const runs[] = {{872, 1211, 25}, {897, 1438, 4},  {905, 1240, 23},
                      {928, 1446, 4},  {956, 1267, 21}, {983, 1295, 44}};
    // These tables hold two integers for each section, the next ones a single integer. A table in
    // neither list holds reals.
    constexpr Int pairs[] = {1008, 1013, 1018, 1022};
    constexpr Int integers[] = {872, 873, 874, 875, 876, 877, 888, 894, 895,  900,  905,  906,
                                907, 908, 909, 910, 918, 925, 926, 931, 956,  957,  958,  959,
                                966, 970, 972, 976, 983, 984, 985, 986, 1007, 1014, 1016, 1024};
    const auto in = [](const auto& list, Int word) { return std::ranges::count(list, word) > 0; };

    Tower t(devhost::defaultCrudeTower());
    const BlockInput block = t.view();
    const auto ints = [&](Int word) { return block.ints(static_cast<IntList>(word)); };
    const auto reals = [&](Int word) { return block.reals(static_cast<RealList>(word)); };
    // Two rows for two strippers make four possible sections in each of the four kinds of table.
    for (const IntWord rows :
         {StripperPackingSizings, StripperPackingRatings, StripperTraySizings, StripperTrayRatings})
        t.integer(rows) = 2;
    // Four sections with up to two values each need the eight entries. Each word is filled both as
    // integers and as reals, so this loop needn't know its kind. The value tells its origin: entry
    // 3 of word 872 is 872003 as an integer and 872003.5 as a real.
    for (const auto& run : runs)
        for (Int word = run.table; word < run.table + run.words; ++word)
            for (Int k = 1; k <= 8; ++k) {
                ints(word)[k] = 1000 * word + k;
                reals(word)[k] = 1000 * static_cast<Real>(word) + static_cast<Real>(k) + 0.5;
            }
    // The kerosene stripper has only a section of the second row, the diesel stripper has one of each.
    for (const Int row : {871, 904, 955, 982}) {
        // The starts belong to the rows: 7 for the first and 9 for the second, whichever the
        // stripper. The word after them holds the ends, and a missing end means that the stripper
        // has no section in that row. This has to follow the loop above, which also fills the
        // ends.
        ints(row)[1] = 7;
        ints(row)[2] = 9;
        ints(row + 1)[1] = missingInt();
    }
    t.check(library());

    // The table runs through the strippers within each row. Without its first entry, three
    // sections remain: row 1 of stripper 2, then row 2 of strippers 1 and 2. That gives strippers
    // 2, 1, 2 with starts 7, 9, 9, and the list of starts is the word after that of the strippers.
    for (const Int list : {1209, 1238, 1265, 1293}) {
        EXPECT_EQ(std::vector<Int>(&ints(list)[1], &ints(list)[4]), (std::vector<Int>{2, 1, 2}));
        EXPECT_EQ(std::vector<Int>(&ints(list + 1)[1], &ints(list + 1)[4]), (std::vector<Int>{7, 9, 9}));
    }
    for (const auto& run : runs)
        for (Int w = 0; w < run.words; ++w) {
            // Adds the number of the list's word to a failure, which the expected values alone
            // would not show.
            SCOPED_TRACE(run.list + w);
            const Int table = run.table + w, list = run.list + w;
            for (Int entry = 1; entry <= 3; ++entry) {
                if (in(pairs, table)) {
                    // The skipped section takes the first two values with it. For word 1008, the
                    // first pair of the list is therefore entries 3 and 4 of the table, 1008003
                    // and 1008004.
                    EXPECT_EQ(ints(list)[2 * entry - 1], 1000 * table + 2 * entry + 1);
                    EXPECT_EQ(ints(list)[2 * entry], 1000 * table + 2 * entry + 2);
                } else if (in(integers, table)) {
                    // The lists close the gap of the skipped section, so entry 1 comes from entry
                    // 2 of the table: 872002 for word 872.
                    EXPECT_EQ(ints(list)[entry], 1000 * table + entry + 1);
                } else {
                    // The 1.5 is 1 for the skipped section and the 0.5 that marks reals. Halves
                    // are exact in binary, which allows a comparison without tolerance.
                    EXPECT_EQ(reals(list)[entry],
                              1000 * static_cast<Real>(table) + static_cast<Real>(entry) + 1.5);
                }
            }
        }
}

TEST(SizingChecks, MistakesWithTrays) {
    // Each case names a mistake, changes a tower and lists the messages that the check must give.
    // An empty list means that the input has to pass, which guards against checks that are too
    // strict.
    expect({
        {"to be sized below the column", [](Tower& t) { add(t, TraySection{.from = 29, .to = 30}); },
         trays({3, 4})},
        {"to be sized upwards", [](Tower& t) { add(t, TraySection{.from = 20, .to = 3}); }, trays({5})},
        {"no end",
         [](Tower& t) {
             size(t);
             t.ints(TraySizingEnd)[1] = missingInt();
         },
         trays({4})},
        {"the condenser among the trays",
         [](Tower& t) {
             // The section starts at stage 1. With a duty given for the top and no distillate
             // flow, that stage counts as the condenser, which can't have trays.
             add(t, TraySection{.from = 1, .to = 20});
             t.real(DistillateMoleFlow) = missingReal();
             t.real(TopDutyGiven) = -1e6;
         },
         trays({1})},
        {"a condenser duty of 0 replaces the duty of the top stage",
         [](Tower& t) {
             add(t, TraySection{.from = 1, .to = 20});
             t.real(DistillateMoleFlow) = missingReal();
             t.real(TopDutyGiven) = -1e6;
             // A duty of 0 counts as given, unlike a missing one. It alone makes the difference
             // from the case above, and the trays may then start at stage 1.
             t.real(CondenserDutyGiven) = 0;
         },
         {}},
        {"four passes", [](Tower& t) { add(t, TraySection{.from = 3, .to = 20, .passes = 4}); }, {}},
        {"five passes", [](Tower& t) { add(t, TraySection{.from = 3, .to = 20, .passes = 5}); }, trays({6})},
        {"sieve trays by a method for Flexi trays",
         [](Tower& t) {
             // Methods and tray types must match in both directions: this mismatch brings message
             // 8, and the reverse one in the next case brings 7.
             size(t);
             t.ints(TraySizingFlooding)[1] = Flooding::B960;
         },
         trays({8})},
        {"Flexi trays by Glitsch",
         [](Tower& t) {
             size(t, TrayType::Flexi);
             t.ints(TraySizingFlooding)[1] = Flooding::Glitsch;
         },
         trays({7})},

        {"rated below the stripper",
         [](Tower& t) { add(t, TraySection{.stripper = 2, .from = 1, .to = 9, .diameter = 2}); }, trays({11})},
        {"no tray type", [](Tower& t) { rate(t, missingInt()); }, trays({12})},
        {"ballast trays without deck and valves; only then is a deck assumed",
         [](Tower& t) {
             rate(t, TrayType::Ballast);
             // Messages 35 and 36 are those of any Ballast trays from rate(), as a case below
             // shows. Removing the thickness adds 31 and the 930 of the assumed deck.
             t.reals(TrayRatingDeckThickness)[1] = missingReal();
         },
         {{"ZTSARP", 31}, {"ZTSARP", 35}, {"ZTSARP", 36}, {"ZUD14P", 930}}},
        {"no diameter",
         [](Tower& t) {
             rate(t, TrayType::Sieve);
             t.reals(TrayRatingDiameter)[1] = missingReal();
         },
         trays({14})},
        {"ballast trays without their valves", [](Tower& t) { rate(t, TrayType::Ballast); }, trays({35, 36})},
        {"ballast trays with a valve code below the first",
         [](Tower& t) {
             rate(t, TrayType::Ballast);
             // A code of 0 gets the same messages as no valve type at all.
             t.ints(TrayRatingValveType)[1] = 0;
         },
         trays({35, 36})},
        {"a Flexi valve on a sieve passes",
         [](Tower& t) {
             rate(t, TrayType::Sieve);
             // The valve type of sieve trays is not compared with their type. On the Flexi trays
             // of the next case, a code that doesn't fit brings message 33.
             t.ints(TrayRatingValveType)[1] = 3;
         },
         {}},
        {"a ballast valve on Flexi trays",
         [](Tower& t) {
             rate(t, TrayType::Flexi);
             t.ints(TrayRatingValveType)[1] = 1;
         },
         trays({33})},
        {"S valves by B960",
         [](Tower& t) {
             rate(t, TrayType::Flexi);
             // Valve code 12 is accepted for Flexi trays as such. The message is about its
             // combination with this flooding method.
             t.ints(TrayRatingValveType)[1] = 12;
             t.ints(TrayRatingFlooding)[1] = Flooding::B960;
         },
         trays({69})},
        {"Flexi trays by another maker's method",
         [](Tower& t) {
             rate(t, TrayType::Flexi);
             t.ints(TrayRatingFlooding)[1] = Flooding::Glitsch;
         },
         trays({67})},
        {"rated sieve trays by a method for Flexi trays",
         [](Tower& t) {
             rate(t, TrayType::Sieve);
             t.ints(TrayRatingFlooding)[1] = Flooding::B960;
         },
         trays({68})},
        {"valves by number and by density",
         [](Tower& t) {
             rate(t, TrayType::Flexi);
             t.ints(TrayRatingValves)[1] = 1;
             t.reals(TrayRatingValveDensity)[1] = 120;
         },
         trays({45})},
        {"more caps than panels",
         [](Tower& t) {
             rate(t, TrayType::Sieve, 2);
             // Two passes have two panels, so the highest number of entries is 2. A case with
             // exactly 2 passes further down.
             t.ints(TrayRatingCaps)[1] = 3;
         },
         trays({42})},

        {"pressures follow one section only",
         [](Tower& t) {
             rate(t, TrayType::Sieve);
             // The section asks for the update while the block does not, and one section can't do
             // so alone.
             t.ints(TrayRatingPressureUpdate)[1] = 1;
         },
         trays({40})},
        {"pressures follow trays with an overdesign",
         [](Tower& t) {
             t.integer(PressureUpdate) = 1;
             rate(t, TrayType::Sieve);
             t.reals(TrayRatingOverdesign)[1] = 1.1;
             // With no choice of its own, the section follows the block's PressureUpdate. The
             // overdesign of 1.1 then brings message 39, while the 1 in the next case doesn't.
             t.ints(TrayRatingPressureUpdate)[1] = missingInt();
         },
         trays({39})},
        {"pressures follow two sections with one end",
         [](Tower& t) {
             t.integer(PressureUpdate) = 1;
             rate(t, TrayType::Sieve);
             // This section starts at 10 and the other at 3, but both end at stage 20. The shared
             // end is the mistake, as sections that overlap with different ends pass in the
             // packing cases.
             add(t, TraySection{.from = 10, .to = 20, .diameter = wide});
             t.reals(TrayRatingOverdesign)[1] = t.reals(TrayRatingOverdesign)[2] = 1;
             t.ints(TrayRatingPressureUpdate).fill(2, missingInt());
             t.ints(TrayRatingCaps)[1] = 3;  // no longer checked
         },
         trays({41})},
    });
}

TEST(SizingChecks, MistakesWithPanelsAndDowncomers) {
    expect({
        {"a weir for the second of one panel",
         [](Tower& t) {
             rate(t, TrayType::Sieve);
             t.reals(TrayRatingWeirHeight)[1] = 0.05;
             // The number added to a word chooses the panel or downcomer, and the index chooses
             // the section. One pass has one panel, so the height in the first list is accepted
             // and that in the second is not.
             t.reals(static_cast<RealList>(TrayRatingWeirHeight + 1))[1] = 0.05;
         },
         trays({15})},
        {"one pass has only a side downcomer",
         [](Tower& t) {
             rate(t, TrayType::Sieve);
             // The lists of the downcomers run in the order side, centre, off-centre: + 0, + 1 and
             // + 2. One pass may fill only the first of them.
             t.reals(static_cast<RealList>(TrayRatingClearance + 1))[1] = 0.05;
         },
         trays({18})},
        {"two passes have no off-centre downcomer",
         [](Tower& t) {
             rate(t, TrayType::Sieve, 2);
             // Two passes have side and centre downcomers. Each off-centre measure gets its own
             // message: 19 for the clearance and 46 for the distance to the wall.
             t.reals(static_cast<RealList>(TrayRatingClearance + 2))[1] = 0.05;
             t.reals(TrayRatingOffCentreToWall)[1] = 0.2 * wide;
         },
         trays({19, 46})},
        {"three passes have no centre downcomer",
         [](Tower& t) {
             rate(t, TrayType::Sieve, 3);
             t.reals(static_cast<RealList>(TrayRatingClearance + 1))[1] = 0.05;
         },
         trays({52})},
        {"three passes with a centre and an off-centre downcomer",
         [](Tower& t) {
             rate(t, TrayType::Sieve, 3);
             for (const RealList list :
                  {TrayRatingClearance, TrayRatingTopWidth, TrayRatingBottomWidth, TrayRatingDowncomerHeight})
                 for (const Int downcomer : {1, 2}) t.reals(static_cast<RealList>(list + downcomer))[1] = 0.05;
         },
         trays({52, 21, 53, 24, 54, 27, 55, 30})},
        {"side downcomers as wide as the column",
         [](Tower& t) {
             rate(t, TrayType::Sieve);
             // This is 3 m, so two such widths would take up the whole diameter of 6 m.
             t.reals(TrayRatingTopWidth)[1] = wide / 2;
         },
         trays({48})},
        {"off-centre downcomers beyond the centre",
         [](Tower& t) {
             rate(t, TrayType::Sieve, 3);
             // At 2.76 m from the wall the downcomer is still short of the centre at 3 m, but
             // already too far for three passes.
             t.reals(TrayRatingOffCentreToWall)[1] = 0.46 * wide;
         },
         trays({47})},
        {"off-centre downcomers in the side downcomers",
         [](Tower& t) {
             rate(t, TrayType::Sieve, 4);
             t.reals(TrayRatingOffCentreToWall)[1] = 0.05 * wide;
         },
         trays({49})},
        {"off-centre downcomers that touch the wider bottom of the side downcomers",
         [](Tower& t) {
             rate(t, TrayType::Sieve, 4);
             // Both are 1.2 m. Equality already counts as an overlap, and it is the bottom width
             // that matters here, as the case sets no top width.
             t.reals(TrayRatingOffCentreToWall)[1] = t.reals(TrayRatingBottomWidth)[1] = 0.2 * wide;
         },
         trays({49})},
        {"caps without a diameter have the host's usual one",
         [](Tower& t) {
             rate(t, TrayType::BubbleCaps, 2);
             t.reals(TrayRatingCapDiameter)[1] = missingReal();
         },
         {}},
        {"too narrow for caps",
         [](Tower& t) {
             rate(t, TrayType::BubbleCaps, 2);
             // The simulated host now answers that no cap fits. Two passes bring the message
             // twice, once for each panel.
             devhost::answers().bubbleCaps = 0;
         },
         trays({71, 71})},
        {"caps and their rows with one entry for each pass",
         [](Tower& t) {
             rate(t, TrayType::BubbleCaps, 2);
             t.ints(TrayRatingCaps)[1] = t.ints(TrayRatingRows)[1] = 2;
         },
         {}},
        {"caps are not counted on faulty trays",
         [](Tower& t) {
             rate(t, TrayType::BubbleCaps, 2);
             t.ints(TrayRatingRows)[1] = 3;
             // With this answer the count would bring message 71, as above. Only 43 comes, for 3
             // rows on two panels, so the count is skipped after a mistake.
             devhost::answers().bubbleCaps = 0;
         },
         trays({43})},
    });
}

TEST(SizingChecks, MistakesWithPackings) {
    expect({
        {"below the column", [](Tower& t) { add(t, PackedSection{.from = 29, .to = 99}); }, packings({17, 18})},
        {"rated below the stripper",
         [](Tower& t) { add(t, PackedSection{.stripper = 1, .from = 2, .to = 5, .diameter = 2}); },
         packings({68})},
        {"sections that share stages but no end",
         [](Tower& t) {
             // Both packings follow the block's pressure update and share stages 5 to 8. They end
             // at 8 and 10, and only a common end would be a mistake.
             t.integer(PressureUpdate) = 1;
             add(t, PackedSection{.from = 3, .to = 8});
             add(t, PackedSection{.from = 5, .to = 10});
         },
         {}},
        {"pressures follow packing and trays of the same end",
         [](Tower& t) {
             t.integer(PressureUpdate) = 1;
             add(t, PackedSection{.from = 3, .to = 8});
             add(t, PackedSection{.from = 3, .to = 9, .diameter = wide});
             add(t, TraySection{.from = 5, .to = 9, .diameter = wide});
             // Without an overdesign, the trays don't bring message 39 in addition. The sized
             // packing ends at 8, while the rated packing and the trays both end at 9.
             t.reals(TrayRatingOverdesign)[1] = 1;
             for (const IntList own :
                  {PackingSizingPressureUpdate, PackingRatingPressureUpdate, TrayRatingPressureUpdate})
                 t.ints(own)[1] = missingInt();
         },
         packings({11, 62})},
        {"pressures follow packing whose efficiency is given",
         [](Tower& t) {
             add(t, PackedSection{.from = 3, .to = 8});
             t.ints(PackingSizingPressureUpdate)[1] = 1;
             t.integer(StageEfficiencyEntries) = 1;
             // Stage 5 lies within the section from 3 to 8, whose pressures are to follow the
             // packing. One efficiency inside it is enough for the message.
             t.ints(StageEfficiencyStage)[1] = 5;
             t.reals(StageEfficiency)[1] = 0.7;
         },
         packings({81})},
    });
}

TEST(SizingChecks, TheHostsCheckerGetsThePackingAsItWasEntered) {
    Tower t(devhost::defaultCrudeTower());
    add(t, PackedSection{.from = 3, .to = 8, .diameter = wide});
    std::vector<Real> expected;
    // Each code and measure gets the number of its own word as its value. An argument that is
    // swapped or taken from another word thus shows at once. The six codes come first and the five
    // measures after them, in the order of the checker's arguments.
    for (const IntList code : {PackingRatingType, PackingRatingMaterial, PackingRatingVendor, PackingRatingSize,
                               PackingRatingMethod, PackingRatingDropMethod})
        expected.push_back(static_cast<Real>(t.ints(code)[1] = code));
    for (const RealList measure : {PackingRatingSheetThickness, PackingRatingGivenHeight, PackingRatingHetp,
                                   PackingRatingOverdesign, PackingRatingDiameter})
        expected.push_back(t.reals(measure)[1] = static_cast<Real>(measure));
    t.check(library());
    const auto& arguments = devhost::calls::last("CU_CHKPACK").arguments;
    // The last two arguments are the targets of a sizing, which the next test covers.
    EXPECT_EQ(std::vector<Real>(arguments.begin(), arguments.end() - 2), expected);
}

/// Only a sized packing has these targets: the location of its approach to the capacity, and its pressure drop.
TEST(SizingChecks, TheHostsCheckerGetsTheTargetsOfTheLatestSizing) {
    const auto targets = [](Tower& t) {
        t.check(library());
        const auto& arguments = devhost::calls::last("CU_CHKPACK").arguments;
        return std::vector<Real>(arguments.end() - 2, arguments.end());
    };
    TowerInput input = devhost::defaultCrudeTower();
    input.packings = {{.from = 12, .to = 20, .diameter = wide}};
    {
        // The inner block destroys this tower before the next one is made, so the two don't exist
        // at the same time.
        Tower sized(input);
        add(sized, PackedSection{.from = 3, .to = 8});
        sized.reals(PackingSizingPressureDrop)[1] = 700;
        // The approach is passed as a location, the stored start of its list less 1, but the
        // pressure drop as the value 700 itself.
        EXPECT_EQ(targets(sized),
                  (std::vector<Real>{static_cast<Real>(sized.view().INT()[PackingSizingApproach] - 1), 700}));
    }
    // Another tower's targets don't remain.
    Tower rated(input);
    EXPECT_EQ(targets(rated), (std::vector<Real>{0, missingReal()}));
}

TEST(SizingChecks, MessagesNameTheSection) {
    EXPECT_EQ(text([](Tower& t) { add(t, PackedSection{.stripper = 1, .from = 2, .to = 5}); }),
              "SPECIFIED ENDING STAGE NUMBER IS GREATER THAN THE NUMBER OF STAGES\n"
              "IN THE COLUMN.  ERROR ENCOUNTERED IN \"STR-PACK-SIZE\"\n"
              "SECTION ( 1) OF STRIPPER-1.");
    EXPECT_EQ(text([](Tower& t) {
                  rate(t, TrayType::Flexi);
                  // The text shows the section's id, not its place in the list. An id of 100
                  // doesn't fit the field of two characters, which Fortran then fills with
                  // asterisks.
                  t.ints(TrayRatingId)[1] = 100;
                  t.ints(TrayRatingValveType)[1] = 1;
              }),
              "\"VALVE-TYPE=V-1  IS NOT ALLOWED FOR FLEXI TRAYS.\n"
              "ERROR ENCOUNTERED IN \"TRAY-RATE\" SECTION (**) OF MAIN COLUMN.");
    // A message about trays shows the label with all its twelve characters, one about a packing shows it without
    // blanks.
    static constexpr auto label = [](Tower& t) {
        // Three words of four characters hold the twelve of a label, and packText gets the same
        // length. The location counts from 1 and HDB_PLEX from 0. The block keeps the handle of
        // the label, not its location.
        const auto name = devhost::pool::allocate(3);
        packText("ATMOS", HDB_PLEX + name.location - 1, 3);
        t.integer(ColumnLabel) = name.handle;
    };
    EXPECT_EQ(text([](Tower& t) {
                  // The lambda label is static, so this one can call it without a capture.
                  label(t);
                  add(t, TraySection{.from = 20, .to = 3});
              }),
              "ENDING STAGE NUMBER FOR A SECTION MAY NOT BE LESS THAN\n"
              "THE STARTING STAGE NUMBER.  ERROR ENCOUNTERD IN \"TRAY-SIZE\"\n"
              "SECTION ( 1) OF ATMOS       .");
    EXPECT_EQ(text([](Tower& t) {
                  label(t);
                  // In a packing section an end of 99 is a mistake like any other end below the
                  // column.
                  add(t, PackedSection{.from = 3, .to = 99, .diameter = wide});
              }),
              "SPECIFIED ENDING STAGE NUMBER IS GREATER THAN THE NUMBER OF STAGES\n"
              "IN THE COLUMN.  ERROR ENCOUNTERED IN \"PACK-RATE\"\n"
              "SECTION ( 1) OF ATMOS.");
}

}  // namespace
