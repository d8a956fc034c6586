// For any input, the check ends and stays inside the host's vectors. The sanitizer build finds an access outside
// them.
#include <random>

#include "tests/input/entered_words.h"
#include "tests/input/verdicts.h"

namespace {

using namespace tower;
using namespace tower::entered;
using namespace verdicts;

/// A tower with entries in many sentences, so that most checks have something to read.
TowerInput towerWithManySentences() {
    TowerInput t = devhost::defaultCrudeTower();
    t.products.push_back({.id = "SHOWN"});
    t.heatFeeds = {{.id = "QIN", .duty = 1e6, .stage = 20}};
    t.heaters = {{20, 1e6}};
    t.runbacks = {{.stage = 17, .flow = {.mole = 0.4}, .pumparound = 2},
                  {.stage = 20, .flow = {.mole = 0.3}, .dutyStage = 20}};
    t.specifications = {{.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "MOLE-D"}},
                        {.type = "TBPT",
                         .value = 500,
                         .streams = {"DIESEL"},
                         .percent = 95,
                         .vary = {.type = "MOLE-B", .stripper = 2}}};
    t.strippers[1].bottomsReturn = {.stage = 20, .flow = {.mole = 0.1}, .temperature = 400};
    t.strippers[1].topPressure = 1.8e5;
    t.trays = {{.from = 2, .to = 9},
               {.from = 10, .to = 20, .diameter = 6},
               {.stripper = 1, .from = 1, .to = 4, .diameter = 2}};
    t.packings = {{.from = 21, .to = 23, .type = 1}, {.from = 25, .to = 27, .type = 1, .diameter = 6}};
    return t;
}

/// Adds an entry to several further sentences. Random values then replace the entries.
void addFurtherSentences(Tower& t) {
    for (const IntWord entries :
         {PumparoundStreams, StripperStreamItems, PropertySections, StripperPropertySections, StripperFeedItems,
          StripperVapourEstimates, StripperLiquidEstimates, ProfileEntries})
        t.integer(entries) = 1;
    t.ints(PumparoundStreamOutlet)[1] = t.ints(StripperStreamOutlet)[1] = t.outlet("SHOWN");
    t.ints(PropertySectionOptions)[1] = t.ints(StripperPropertySectionOptions)[1] = 1;
}

TEST(InputCheck, SurvivesCarelessInput) {
    TowerInput input = towerWithManySentences();
    input.furnace.type = Furnace::OwnStage;  // for lists with space for a furnace stage, which a mistake may add
    Tower tower(input);
    tower.integer(FurnaceType) = Furnace::Heater;
    addFurtherSentences(tower);
    const std::vector<Int> good = tower.words();
    const Int blocks = devhost::pool::heldBlocks();
    const auto specifiedStreams = tower.view().numbers(SpecStreams, 2);

    std::mt19937 random(4);
    const auto one = [&](const auto& list) { return list[random() % std::size(list)]; };
    const Int integers[] = {missingInt(), 0, -1, 1, 2, 3, 4, 5, 11, 28, 29, 1000, -1000, 1'000'000'000};
    const Real quantities[] = {missingReal(), 0, -1, 1e-3, 0.5, 1, 400, 1e6, 1e30};
    constexpr int towers = 2000, mostMistakes = 12;
    for (int i = 0; i < towers; ++i) {
        tower.restore(good);
        for (auto mistakes = 1 + random() % mostMistakes; mistakes > 0; --mistakes) {
            const Int entry = 1 + static_cast<Int>(random() % 2);
            tower.ints(one(numbers))[entry] = one(integers);
            tower.reals(one(listedValues))[entry] = one(quantities);
            if (random() % 4 == 0) tower.integer(one(codes)) = one(integers);
            if (random() % 4 == 0) tower.real(one(values)) = one(quantities);
            if (random() % 4 == 0) specifiedStreams.list[1] = one(integers);
        }
        if (i % 4 == 0) tower.check(library(), false);  // some hosts have the input completed first
        tower.check(library());
    }
    EXPECT_EQ(devhost::pool::heldBlocks(), blocks);
    EXPECT_EQ(devhost::pool::errors(), std::vector<std::string>{});
}

}  // namespace
