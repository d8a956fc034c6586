// Property options by stage.
#include "block/words/strippers.h"
#include "devhost/host/host.h"
#include "tests/input/verdicts.h"

namespace {

using namespace tower;
using namespace verdicts;

using Options = std::vector<Int>;

/// Returns the six options of a stage. For a stage beyond the list, returns the words that follow the list.
Options optionsOf(const Tower& tower, Int globalStage) {
    const std::vector<Int> words = tower.words();
    // Word numbers and locations count from 1 but the vector from 0, hence both subtractions of 1.
    // The word StageOptions holds the location of the list. Stage 3, for example, reads the six
    // words from offset 12 of the list.
    const auto first = words.begin() + words[StageOptions - 1] - 1 + 6 * (globalStage - 1);
    return {first, first + 6};
}

/// Adds a section that gives only the first option. The third then becomes 0, and the others remain the block's.
void columnSection(const Tower& tower, Int start, Int end, Int option) {
    // The count goes up first and its new value is the row, as the lists count from 1.
    const Int row = ++tower.integer(PropertySections);
    tower.ints(PropertySectionStart)[row] = start;
    tower.ints(PropertySectionEnd)[row] = end;
    tower.ints(PropertySectionOptions)[row] = option;
}

void stripperSection(const Tower& tower, Int stripper, Int start, Int end, Int option) {
    const Int row = ++tower.integer(StripperPropertySections);
    // A row has one start for all strippers, but an end and an option for each. With two
    // strippers, row 2 of stripper 1 is entry (2 - 1) * 2 + 1 = 3. The entries of other strippers
    // in the new row are not written here.
    const Int entry = (row - 1) * tower.integer(Strippers) + stripper;
    tower.ints(StripperPropertySectionStart)[row] = start;
    tower.ints(StripperPropertySectionEnd)[entry] = end;
    tower.ints(StripperPropertySectionOptions)[entry] = option;
}

// The furnace is the last stage, after the 28 stages of the column and two strippers of 4.
TEST(PropertySections, HoldByGlobalStage) {
    Tower tower(devhost::crudeTower("furnace"));
    const Options ofBlock = tower.call.propertyOptions = {11, 12, 13, 14, 15, 16};
    // Stage 5 lies in the first two sections and takes 22 from the later one, whose missing end
    // means its start alone. The sections from 0 and -7 don't change stages 1 and 2, and the one
    // without an option leaves 27 and 28 to the block. Stage 4 of stripper 1 is global stage 28 +
    // 4 = 32.
    columnSection(tower, 3, 5, 21);
    columnSection(tower, 5, missingInt(), 22);
    columnSection(tower, 0, 2, 23);
    columnSection(tower, -7, 2, 23);
    columnSection(tower, 27, 28, missingInt());
    stripperSection(tower, 1, 4, 4, 31);
    stripperSection(tower, 2, 1, 4, 32);
    devhost::messages::clear();
    tower.check(library());
    EXPECT_EQ(devhost::messages::all().size(), 0u);

    const auto section = [](Int first) { return Options{first, 12, 0, 14, 15, 16}; };
    for (Int stage = 1; stage <= 37; ++stage) {
        const Options expected = stage == 3 || stage == 4     ? section(21)
                                 : stage == 5                 ? section(22)
                                 : stage == 32                ? section(31)
                                 : stage >= 33 && stage <= 36 ? section(32)
                                                              : ofBlock;
        EXPECT_EQ(optionsOf(tower, stage), expected) << "stage " << stage;
    }
}

const std::vector<Verdict> mistakes = {
    {"a section that starts below the column",
     [](Tower& t) { columnSection(t, 29, 30, 2); },
     {{"ZUD14P", 1}, {"ZUD14P", 2}}},
    {"a section that ends below the column", [](Tower& t) { columnSection(t, 20, 30, 2); }, {{"ZUD14P", 2}}},
    {"true components in one section only",
     [](Tower& t) {
         columnSection(t, 20, 22, 2);
         // The lists of the options follow each other, so + 2 is the list of the third, and [1] is
         // the row just added.
         t.ints(static_cast<IntList>(PropertySectionOptions + 2))[1] = 1;
     },
     {{"ZUD14P", 3}}},
    {"a section that ends below its stripper", [](Tower& t) { stripperSection(t, 2, 2, 5, 2); }, {{"ZUD14P", 5}}},
};
TEST(PropertySections, TellWhatIsWrong) {
    expect(mistakes);
}

TEST(PropertySections, EndWhereTheColumnEnds) {
    Tower tower(devhost::defaultCrudeTower());
    columnSection(tower, 27, 99, 2);
    // This section starts below the four stages of stripper 1, so stages 29 to 32 keep option 1.
    stripperSection(tower, 1, 99, 99, 3);
    tower.check(library());
    EXPECT_EQ(tower.ints(PropertySectionEnd)[1], 28);
    EXPECT_EQ(optionsOf(tower, 28)[0], 2);
    for (Int stage = 29; stage <= 36; ++stage) EXPECT_EQ(optionsOf(tower, stage)[0], 1) << "stage " << stage;

    const std::vector<Int> complete = tower.words();
    tower.check(library());
    EXPECT_TRUE(tower.words() == complete);
}

// The driver refuses to run such a column, but the check completes its input before.
TEST(PropertySections, StayWithinTheListsOfTheHost) {
    Tower tower(devhost::defaultCrudeTower());
    // Stage 38 lies behind the list. Its words are kept before the check, since a loop up to all
    // 40 stages would overwrite them.
    const Options following = optionsOf(tower, 38);
    tower.integer(Stages) = 40;
    tower.check(library());
    EXPECT_EQ(optionsOf(tower, 38), following);
}

// All stages get the block's options, even if the stage limit is missing or doesn't include the strippers.
TEST(PropertySections, HoldWhereTheHostCountsFewerStages) {
    const struct { Int room, strippers; } limits[] = {{0, 8}, {missingInt(), 8}, {28, missingInt()}};
    for (const auto& limit : limits) {
        Tower tower(devhost::defaultCrudeTower());
        tower.integer(StageLimit) = limit.room;
        tower.integer(StripperStageTotal) = limit.strippers;
        tower.call.propertyOptions = {11, 12, 13, 14, 15, 16};
        tower.check(library());
        EXPECT_EQ(optionsOf(tower, 36), tower.call.propertyOptions) << limit.room;
    }
}

TEST(PropertySections, AreCheckedBeyondTheStageLimit) {
    Tower tower(devhost::defaultCrudeTower());
    tower.integer(StageLimit) = 20;
    tower.call.propertyOptions = {11, 12, 13, 14, 15, 16};
    const Options untouched = optionsOf(tower, 21);
    // The end of 40 lies below the column of 28 stages and brings message 2. The section still
    // holds for stages up to the limit, 20, while stage 21 keeps what it had before the check.
    columnSection(tower, 19, 40, 21);
    devhost::messages::clear();
    tower.check(library());
    ASSERT_EQ(devhost::messages::all().size(), 1u);
    EXPECT_EQ(devhost::messages::all()[0].number, 2);
    EXPECT_EQ(optionsOf(tower, 18), tower.call.propertyOptions);
    EXPECT_EQ(optionsOf(tower, 20)[0], 21);
    EXPECT_EQ(optionsOf(tower, 21), untouched);
}

}  // namespace
