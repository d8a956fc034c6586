// The checks of design specifications, heating curves and thermal efficiencies.
#include "block/words/specifications.h"

#include "block/pressure_update.h"
#include "block/products.h"
#include "block/words/efficiencies.h"
#include "block/words/report.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "devhost/host/calls.h"
#include "tests/block/small_block.h"
#include "tests/input/verdicts.h"

namespace {

using namespace tower;
using namespace verdicts;

/// Adds a specification whose manipulated variable is the distillate.
void specify(TowerInput& t, devhost::DesignSpec specification) {
    // The specification is a copy, so the caller's value stays as it was, but a manipulated
    // variable that a row sets itself is overwritten here. Rows can therefore leave it out and get
    // messages only about the specification.
    specification.vary = {.type = "MOLE-D"};
    t.specifications.push_back(specification);
}

using devhost::StreamPhase;

// The findings of a row are compared in order and in full, so an additional message fails a row
// just as a lacking one does. Rows with an empty list guard against checks that are too strict.
const std::vector<Verdict> specifications = {
    {"purity of a product",
     [](TowerInput& t) {
         specify(t, {.type = "MASS-FRAC", .value = 0.95, .streams = {"NAPHTHA"}, .components = {"PC385"}});
     },
     {}},
    {"all or nothing is still a purity",
     [](TowerInput& t) {
         // Both ends of the range from 0 to 1 are allowed. This adds two specifications to one
         // tower, and neither may give a message.
         for (const double value : {0.0, 1.0})
             specify(t, {.type = "MOLE-FRAC", .value = value, .stage = 5, .components = {"PC385"}});
     },
     {}},
    {"purity in percent",
     [](TowerInput& t) {
         // Apart from the value, this is the first row's specification, so message 5 can only come
         // from 95 being outside the range of a fraction.
         specify(t, {.type = "MASS-FRAC", .value = 95, .streams = {"NAPHTHA"}, .components = {"PC385"}});
     },
     {{"ZUDL14S", 5}}},
    {"purity of nothing, nowhere",
     [](TowerInput& t) { specify(t, {.type = "MOLE-FRAC", .value = 0.95}); },
     {{"ZUDL14S", 6}, {"ZUDL14S", 23}}},
    {"recovery without a product",
     [](TowerInput& t) { specify(t, {.type = "MOLE-RECOV", .value = 0.9, .components = {"PC465"}}); },
     {{"ZUDL14S", 9}}},
    {"flow without a place",
     [](TowerInput& t) { specify(t, {.type = "STDVOL-FLOW", .value = 0.01}); },
     {{"ZUDL14S", 10}}},
    {"flow of the decanted water",
     [](TowerInput& t) {
         // NAPHTHA is an ordinary product and passes. The single message 3 belongs to SOURWAT,
         // which shows that the streams of a list are judged one by one.
         specify(t, {.type = "MOLE-FLOW", .value = 0.1, .streams = {"NAPHTHA", "SOURWAT"}});
     },
     {{"ZUDL14S", 3}}},
    {"flows of streams that show free water",
     [](TowerInput& t) {
         // The phase decides, not the kind of stream: WET and STRIPPED show free water, one in the
         // column and one in a stripper, and each gives a message 3. DRY is on the same stage as
         // WET but passes.
         t.pseudoStreams = {{.id = "WET", .stage = 2, .phase = StreamPhase::FreeWater},
                            {.id = "DRY", .stage = 2},
                            {.id = "STRIPPED", .stage = 2, .stripper = 1, .phase = StreamPhase::FreeWater}};
         specify(t, {.type = "MOLE-FLOW", .value = 0.1, .streams = {"WET", "DRY", "STRIPPED"}});
     },
     {{"ZUDL14S", 3}, {"ZUDL14S", 3}}},
    {"ratio to the decanted water, asked for as a phase and as a stream",
     [](TowerInput& t) {
         // The base asks for water in two ways at once, and each way has its own message, so
         // finding one must not end the check of the other.
         specify(t, {.type = "MOLE-RATIO",
                     .value = 2,
                     .stage = 5,
                     .baseStreams = {"SOURWAT"},
                     .basePhase = StreamPhase::FreeWater});
     },
     {{"ZUDL14S", 2}, {"ZUDL14S", 4}}},
    {"ratio to a stage whose stripper is left open",
     [](TowerInput& t) {
         // The specification itself names a stripper, but that doesn't carry over to the base: a
         // base stage needs its own base stripper. The next row leaves out the other half of the
         // pair and gets the same message. With neither half the ratio is valid, as the row for
         // the column's feeds shows.
         specify(t, {.type = "MASS-RATIO", .value = 2, .stage = 2, .stripper = 1, .baseStage = 4});
     },
     {{"ZUDL14S", 11}}},
    {"ratio to a stripper whose stage is left open",
     [](TowerInput& t) { specify(t, {.type = "MASS-RATIO", .value = 2, .stage = 5, .baseStripper = 1}); },
     {{"ZUDL14S", 11}}},
    {"ratio to the column's feeds",
     [](TowerInput& t) { specify(t, {.type = "MASS-RATIO", .value = 0.1, .stage = 2, .stripper = 1}); },
     {}},
    {"duty ratio without any place",
     [](TowerInput& t) { specify(t, {.type = "DUTY-RATIO", .value = 2}); },
     {{"ZUDL14S", 7}, {"ZUDL14S", 8}}},
    {"difference of properties without properties or base",
     [](TowerInput& t) { specify(t, {.type = "PROP-DIFF", .value = 2, .stage = 5}); },
     {{"ZUDL14S", 13}, {"ZUDL14S", 15}, {"ZUDL14S", 16}}},
    {"temperature without a stage",
     [](TowerInput& t) { specify(t, {.type = "TEMP", .value = 400}); },
     {{"ZUDL14S", 12}}},
    {"overflash in percent",
     [](TowerInput& t) { specify(t, {.type = "STDVOL-OVFL", .value = 3}); },
     {{"ZUDL14S", 17}}},
    {"distillation point without its percentage",
     [](TowerInput& t) { specify(t, {.type = "D86T", .value = 450, .streams = {"KEROSENE"}}); },
     {{"ZUDL14S", 19}}},
    {"flash point without a product",
     [](TowerInput& t) { specify(t, {.type = "FLASH POINT", .value = 320}); },
     {{"ZUDL14S", 20}}},
    {"gap between one product and nothing",
     [](TowerInput& t) { specify(t, {.type = "D86-GAP", .value = 5, .streams = {"KEROSENE"}}); },
     {{"ZUDL14S", 22}}},
};
TEST(Specifications, TellWhatTheyLack) {
    expect(specifications);
}

TEST(Specifications, NameTheWaterStream) {
    // The text helper returns a count instead of a text unless there is exactly one message. The
    // blank after SOURWAT is part of the expected text.
    EXPECT_EQ(text([](TowerInput& t) { specify(t, {.type = "MOLE-FLOW", .value = 0.1, .streams = {"SOURWAT"}}); }),
              "\"STREAMS=SOURWAT \" ENTERED IN SPEC SENTENCE FOR \"SPEC-NO=   1\"\n"
              "IS NOT ALLOWED;  SPECIFICATIONS MAY NOT BE GIVEN FOR FREE WATER STREAM.");
}

// The host needs to know which section a curve belongs to, and how many stages that has.
TEST(HeatingCurves, AreCheckedWithTheirSection) {
    TowerInput input = devhost::defaultCrudeTower();
    // Six stages set this stripper apart from the column, so the stage count in the host's
    // arguments shows which section was looked up. The input counts strippers from 0, so this is
    // stripper 2 of the block.
    input.strippers[1].stages = 6;
    Tower tower(input);
    // Checks the tower with one curve of a single kind and returns the kind, the owner's number
    // and the stage count that the host received. The count of curves goes back to 0 afterwards;
    // otherwise the next check would pass several curves to the host, and the last call might be
    // about the wrong one.
    const auto checked = [&](IntWord curves) {
        tower.integer(curves) = 1;
        tower.check(library());
        tower.integer(curves) = 0;
        const auto arguments = devhost::calls::last("VCK_ZUHCRV").arguments;
        return std::vector<Real>{arguments[0], arguments[2], arguments[3]};
    };
    tower.ints(PumparoundCurveNumber)[1] = 2;
    tower.ints(StripperCurveNumber)[1] = 2;
    // The column is section 1, so stripper 2 is section 3.
    EXPECT_EQ(checked(StripperCurves), (std::vector<Real>{20, 3, 6}));
    EXPECT_EQ(checked(ReboilerCurves), (std::vector<Real>{18, 1, 28}));
    // A pumparound is passed by its own number and has no stages of its own, so the host gets its
    // initial integer in place of a stage count.
    EXPECT_EQ(checked(PumparoundCurves),
              (std::vector<Real>{19, 2, static_cast<Real>(HDB_INITV[InitialInt::Integer])}));
}

// The host gets copies of the curve's items, but the block's curve option itself.
TEST(HeatingCurves, AreCheckedWithTheirItems) {
    Tower tower(devhost::defaultCrudeTower());
    tower.integer(CondenserCurves) = 1;
    std::vector<Real> expected;
    // Each list's first item gets the list's own word number as its value, so two swapped
    // arguments can't go unnoticed. The order is that of the host's arguments, which isn't
    // ascending: 232 comes before 225.
    for (const Int word : {216, 218, 219, 220, 232, 225, 226, 235}) {
        expected.push_back(static_cast<Real>(word));
        if (word == 219)
            tower.reals(static_cast<RealList>(word))[1] = expected.back();
        else
            tower.ints(static_cast<IntList>(word))[1] = word;
    }
    // The last argument is compared by address, because a copy of the option with an equal value
    // would not do.
    expected.push_back(static_cast<Real>(reinterpret_cast<std::uintptr_t>(&tower.call.status[2])));
    tower.check(library());
    const auto& arguments = devhost::calls::last("VCK_ZUHCRV").arguments;
    // The first four arguments tell whose curve it is and are left to the test above. Comparing up
    // to the end also catches an argument too many.
    EXPECT_EQ(std::vector<Real>(arguments.begin() + 4, arguments.end()), expected);
}

// The least that turns on the thermal efficiency checks. The row with nothing else shows that
// these two words alone give no message, so the findings of other rows come from what they add.
void thermal(const Tower& t) {
    t.integer(NewtonAllowed) = 1;
    t.integer(ThermalSectionEntries) = 1;
}

// Writes the specification straight into the block's words and leaves out what is varied. The rows
// add that, either in the specification's own words or as a separate entry with the same number 1.
void specifyTemperature(const Tower& t) {
    t.integer(DesignSpecs) = 1;
    t.ints(SpecId)[1] = 1;
    t.ints(SpecType)[1] = 18;
    t.ints(SpecStage)[1] = 5;
}

const std::vector<Verdict> thermalLimits = {
    {"nothing else", [](Tower& t) { thermal(t); }, {}},
    {"all liquid of a stripper's stage is shown",
     [](TowerInput& t) {
         t.thermalEfficiencies = {{2, 5, 0.8}};
         t.pseudoStreams = {
             {.id = "ALL", .stage = 2, .stripper = 2, .phase = static_cast<StreamPhase>(Phase::TotalLiquid)}};
     },
     {{"ZUD14D", 11}}},
    {"property sections of column and strippers",
     [](Tower& t) {
         thermal(t);
         // Column and strippers have separate counts and separate messages, so one assignment to
         // both must give two findings.
         t.integer(PropertySections) = t.integer(StripperPropertySections) = 1;
     },
     {{"ZUD14D", 16}, {"ZUD14D", 17}}},
    {"a feed's flow is varied",
     [](Tower& t) {
         thermal(t);
         specifyTemperature(t);
         t.ints(SpecVaryCode)[1] = 34;
         t.ints(SpecVaryFeed)[1] = 1;
     },
     {{"ZUD14D", 7}}},
    {"the distillate is varied, and entered on its own",
     [](Tower& t) {
         thermal(t);
         specifyTemperature(t);
         t.integer(Varies) = 1;
         t.ints(VaryId)[1] = 1;
         t.ints(VaryCode)[1] = 7;
     },
     {}},
    {"a stream shows all of a stage's vapour",
     [](Tower& t) {
         thermal(t);
         // An existing product is turned into a stream that shows a stage, so the row needs no
         // additional outlet.
         const Int residue = t.outlet("RESIDUE");
         t.ints(PseudoStage)[residue] = 5;
         t.ints(PseudoPhase)[residue] = 5;
     },
     {{"ZUD14D", 10}}},
};
TEST(ThermalEfficiencies, ExcludeWhatTheirSolveCantDo) {
    expect(thermalLimits);
}

// Trays count only if they are rated by the user's own method.
TEST(PressureUpdate, IsFoundInEveryRowOfTheStrippers) {
    constexpr Int yes = 1, users = 5, fair = 1;
    // Two ratings with a width of 3 give tables of 2 * 3 = 6 entries.
    SmallBlock block({20, 4, 4, 4}, 3);
    block.integer(PressureUpdate) = 1;
    block.integer(StripperTrayRatings) = 2;
    block.integer(StripperTrayRatingWidth) = 3;
    // Entries 2 and 6 ask for an update, but both are rated by another method at first. Entry 1
    // has the user's method and a missing answer, which must not count as yes. Only when entry 6
    // changes to the user's method does the answer turn true, so the search has to reach the last
    // entry.
    block.put(StripperTrayRatingUpdateTable, {missingInt(), yes, 0, 0, 0, yes});
    block.put(StripperTrayRatingFloodingTable, {users, fair, users, users, users, fair});
    EXPECT_FALSE(updatesSectionPressures(block.view()));
    block.put(StripperTrayRatingFloodingTable, {users, fair, users, users, users, users});
    EXPECT_TRUE(updatesSectionPressures(block.view()));
    // The block's own switch overrides the tables, which still hold a match here.
    block.integer(PressureUpdate) = 0;
    EXPECT_FALSE(updatesSectionPressures(block.view()));
}

}  // namespace
