// The defaults that the check completes in tray sections.
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "tests/input/verdicts.h"

namespace {

using namespace tower;
using namespace verdicts;

// A deck goes to the nearest standard gauge. 0.0030 lies 0.00036 above 0.0026416 but 0.00040 below
// 0.0034036, so it becomes 0.0026416, while 0.0032 goes up to 0.0034036. The engineer is told in
// the rows that end at 0.00635, not in those that end at a thinner gauge.
TEST(TrayDefaults, DecksAreMadeOfStandardGauges) {
    const struct {
        Real given, used;
        bool told;
    } decks[] = {{0.0012, 0.0018796, false}, {0.0026416, 0.0026416, false}, {0.0030, 0.0026416, false},
                 {0.0032, 0.0034036, false}, {0.0050, 0.00635, true},       {0.01, 0.00635, true}};
    for (const auto& deck : decks) {
        SCOPED_TRACE(deck.given);
        Tower tower(devhost::defaultCrudeTower());
        tower.integer(TrayRatings) = 1;
        tower.ints(TrayRatingId)[1] = 7;
        tower.reals(TrayRatingDeckThickness)[1] = deck.given;
        // The message of the 0.0050 row would otherwise be counted again in the row for 0.01.
        devhost::messages::clear();
        tower.check(library());
        EXPECT_DOUBLE_EQ(tower.reals(TrayRatingDeckThickness)[1], deck.used);
        EXPECT_EQ(devhost::messages::all().size(), deck.told ? 1u : 0u);
    }
    EXPECT_EQ(text([](Tower& t) {
                  t.integer(TrayRatings) = 1;
                  t.ints(TrayRatingId)[1] = 7;
                  t.reals(TrayRatingDeckThickness)[1] = 0.005;
              }),
              "SPECIFIED DECK-THICK (  0.500E-02<M>) FOR TRAY-RATE SECTION   7\n"
              "IS NOT VALID. DECK-THICK (  0.635E-02<M>) IS USED.");
    // A thickness that was never entered is reported as well: its field stays blank, and the deck
    // gets 0.00635.
    EXPECT_EQ(text([](Tower& t) {
                  t.integer(TrayRatings) = 1;
                  t.ints(TrayRatingId)[1] = 7;
              }),
              "SPECIFIED DECK-THICK (           <M>) FOR TRAY-RATE SECTION   7\n"
              "IS NOT VALID. DECK-THICK (  0.635E-02<M>) IS USED.");
}

TEST(TrayDefaults, TraysHaveTheUsualValves) {
    constexpr Int flexi = 4, usualOfFlexi = 3;
    Tower tower(devhost::defaultCrudeTower());
    tower.integer(TrayRatings) = 5;
    for (Int section = 1; section <= 5; ++section) {
        tower.ints(TrayRatingType)[section] = flexi;
        // Each section has two entries in this list, so the first entry of section 3 is 2 * 3 - 1
        // = 5.
        tower.ints(TrayRatingValves)[2 * section - 1] = 0;
        tower.reals(TrayRatingDeckThickness)[section] = 0.0018796;
    }
    tower.ints(TrayRatingValveType)[2] = 6;
    tower.reals(TrayRatingValveDensity)[2] = 120;
    tower.ints(TrayRatingValves)[5] = 2;  // section 3 has valve counts for two panels
    tower.ints(TrayRatingType)[4] = TrayType::Ballast;
    tower.ints(TrayRatingType)[5] = TrayType::FloatValve;
    tower.check(library());
    EXPECT_EQ(tower.ints(TrayRatingValveType)[1], usualOfFlexi);
    EXPECT_EQ(tower.ints(TrayRatingValveType)[2], 6);
    EXPECT_EQ(tower.ints(TrayRatingValveType)[4], 1);   // V-1
    EXPECT_EQ(tower.ints(TrayRatingValveType)[5], 10);  // BDP
    EXPECT_DOUBLE_EQ(tower.reals(TrayRatingValveDensity)[1], 139.92743);
    EXPECT_DOUBLE_EQ(tower.reals(TrayRatingValveDensity)[2], 120);
    // A section with a valve count gets no default density, because the count already tells how
    // many valves there are.
    EXPECT_FALSE(given(tower.reals(TrayRatingValveDensity)[3]));

    // What is complete stays as it is.
    const std::vector<Int> complete = tower.words();
    // A second check must find nothing left to fill in, so defaults may not depend on whether they
    // were completed before.
    tower.check(library());
    EXPECT_TRUE(tower.words() == complete);
}

}  // namespace
