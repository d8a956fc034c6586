// Compares the closed-form counts and the start indices with the index, which numbers the same items one by one,
// and with the declared pattern.
#include <gtest/gtest.h>

#include <random>

#include "devhost/engine/structure.h"
#include "eo/build/structure.h"
#include "eo/config/steps.h"
#include "eo/index/index.h"
#include "tests/eo/towers.h"

namespace {

using namespace tower;
using namespace tower::test;

// Compares one section with a freshly built index. The totals must match, and so must the start
// numbers that configuration stored in the feed and draw records. A wrong start shifts the numbers
// of whatever follows, so both are checked.
void expectCountsAgreeWithIndex(const ColumnSection& section) {
    SCOPED_TRACE(section.number());
    const SectionIndex index(section);
    EXPECT_EQ(section.size().own.variables, index.variableCount());
    EXPECT_EQ(section.size().own.equations, index.rowCount());
    for (Int f = 1; f <= section.feeds().count(); ++f) EXPECT_EQ(section.feeds()[f].start, index(IXFD_M, f));
    for (Int d = 1; d <= section.vapourDraws().count(); ++d)
        EXPECT_EQ(section.vapourDraws()[d].start, index(IXVD_W, d));
    // A liquid draw carries two starts, one for the draw itself and one for its outlet. The outlet
    // is compared even for a draw without one, so the stored number must then equal what the index
    // returns for an absent item.
    for (Int d = 1; d <= section.liquidDraws().count(); ++d) {
        EXPECT_EQ(section.liquidDraws()[d].start, index(IXLD_W, d));
        EXPECT_EQ(section.liquidDraws()[d].outletStart, index(IXLDX_M, d));
    }
}

TEST(ModelSizes, CountsAgreeWithTheIndex) {
    for (const ModelCase& c : modelCases()) {
        SCOPED_TRACE(c.name);
        ModelledTower t(c);
        ASSERT_TRUE(t.host.configure());
        const Model model(t.block);
        // Section 0 is the main column and the strippers follow from 1, so the bound is inclusive.
        for (Int k = 0; k <= model.strippers(); ++k) expectCountsAgreeWithIndex(model.section(k));
        EXPECT_EQ(model.activeSpecifications(), std::ssize(t.tower.input().specifications));
        // The specifications are numbered behind the sections, so their offset plus their own size
        // must give the total.
        EXPECT_EQ(model.total(), model.specificationOffset() += model.size().specifications);
    }
}

/// Rewrites a configured main column with records that no data sheet gives: any stream or efficiency on any stage,
/// combined draws without partners, the furnace on the top stage, free water on any stage.
class Generator {
  public:
    Generator(const Model& of, unsigned seed) : model(of), random(seed) {}

    // The order matters: stage() needs the number of stages, streams() looks at the furnace, and
    // efficiencies() asks for the vapour feeds and free-water stages that streams() has set.
    // EQXCFGEX and EQXSECSZ come last because they work on the finished records.
    void generate() {
        const Int components = s.components();
        EQXCFGIN(model, s);
        for (Int c = 1; c <= components; ++c) s.componentList()[c] = c;
        s.stages() = pick(2, 8);
        s.word(configuration::CondenserFlags) = pick(0, 1);
        s.options()[ModelOption::StandardVolumes] = pick(0, 1);
        s.options()[ModelOption::WaterFugacity] = pick(0, 1);
        // The first component in the liquid is 1 or 2 and the last in the vapour is at least 3, so
        // components 2 and 3 are in both phases. This needs a tower with at least three
        // components, or the second range is empty.
        s.thermo()[Thermo::FirstInLiquid] = pick(1, 2);
        s.thermo()[Thermo::LastInVapour] = pick(3, components);
        s.word(configuration::DryStageMethods) = s.word(configuration::WetStageMethods) = solubilityMethod;
        if (const Int type = pick(0, 3)) s.furnace() = {type, stage(), 0, {}};
        streams();
        stages();
        efficiencies();
        EQXCFGEX(model, s);
        EQXSECSZ(model, s);
    }

  private:
    // Both ends are included: pick(2, 8) has a span of 7, so the remainder is 0 to 6 and the
    // result 2 to 8. A range with `to` just below `from` would divide by zero.
    Int pick(Int from, Int to) { return from + static_cast<Int>(random() % static_cast<unsigned>(to - from + 1)); }
    bool sometimes() { return pick(1, 3) == 1; }
    Int stage() { return pick(1, s.stages()); }

    void streams() {
        for (Int n = pick(1, 3); n > 0; --n) {
            FeedRecord feed = blankFeed();
            // One more than the number of stages means below the bottom. With 5 stages, an entry
            // at 6 is recorded on stage 5 and its vapour goes to stage 5; an entry at 1 sends its
            // vapour to 0, above the top.
            const Int entered = pick(1, s.stages() + 1);
            feed.type = FeedRecord::External;
            feed.stage = std::min(entered, s.stages());
            feed.flash = pick(-1, 1);
            feed.convention = feed.enteredConvention = FeedEntry::VapourAbove;
            // If there is a furnace, feeds enter it, except the first of three, which keeps an
            // ordinary entry beside it.
            if (s.furnace().type != Furnace::None && n < 3) feed.enteredConvention = FeedEntry::IntoFurnace;
            // A furnace of type Heater leaves the feed its flash and its stages; only the entered
            // convention tells of the furnace.
            if (feed.enteredConvention == FeedEntry::IntoFurnace && s.furnace().type != Furnace::Heater) {
                feed.convention = FeedEntry::IntoFurnace;
                feed.flash = FlashCode::IntoFurnace;
            } else {
                if (feed.flash != FlashCode::Liquid) feed.vapourStage = entered - 1;
                if (feed.flash != FlashCode::Vapour) feed.liquidStage = entered;
            }
            s.feeds().append(feed);
        }
        for (Int n = pick(0, 2); n > 0; --n) s.vapourDraws().append(drawFrom(stage()));
        for (Int n = pick(0, 3); n > 0; --n) s.liquidDraws().append(drawFrom(stage()));
        for (Int n = pick(0, 2); n > 0; --n) s.waterDraws().append({stage(), 1, 0, 0, {}});
        if (s.waterDraws().count() > 0) s.water() = s.firstInLiquid();
        // liquidProductOn() returns the number of the draw, or 0 if the stage has none, so it has
        // to be tested before it is used as an item.
        if (s.freeWaterStage(1) && s.liquidProductOn(1) != 0) s.liquidDraws()[s.liquidProductOn(1)].mixCode = -1;
        if (sometimes()) {
            PumparoundRecord pumparound{};
            pumparound.number = 1;
            pumparound.drawStage = stage();
            pumparound.returnStage = stage();
            pumparound.returnPhase = pick(-1, 0);
            s.pumparounds().append(pumparound);
        }
    }

    void stages() {
        RatedSectionRecord rated{};
        // The ends are picked independently, so the section may be reversed.
        rated.first = stage();
        rated.last = stage();
        rated.updatesPressure = 1;
        rated.method = pick(4, 5);
        if (sometimes()) s.ratedSections().append(rated);
        for (Int j = 1; j <= s.stages(); ++j) {
            if (sometimes()) s.heaters().append(j);
            if (sometimes() && s.coolers().count() < 3) s.coolers().append(j);
            // A rated section from 2 to 4 gives stages 2 to 5 a pressure: its own stages and the
            // one below its last.
            const bool besideRated = s.ratedSections().count() > 0 && j >= rated.first && j <= rated.last + 1;
            if (j == 1 || j == s.stages() || besideRated || sometimes()) s.pressureStages().append(j);
        }
    }

    void efficiencies() {
        s.stageEfficiencies() = s.componentEfficiencies() = s.thermalEfficiencies() = 2;
        const auto record = [&](Int kind) {
            return EfficiencyRecord{kind, kind == 0 ? 0 : pick(0, 1) * 9, 0, 1, 0};
        };
        for (Int j = 1; j <= s.stages(); ++j) {
            // Kind 2 is offered only where vapour enters, from the stage below or with a feed. The
            // last stage without a vapour feed gets kind 0 or 1.
            const bool vapourEnters = j < s.stages() || s.vapourFeedsOf(j).any();
            const Int kind = pick(0, vapourEnters ? 2 : 1);
            const bool byComponent = kind != 0 && sometimes();
            // Kinds 1 and 2 become 3 and 4 when they are given by component; each component then
            // has that kind or 0.
            s.stageEfficiencyTable()[j] = record(byComponent ? kind + 2 : kind);
            for (Int c = 1; byComponent && c <= s.components(); ++c)
                s.componentEfficiencyTable(c)[j] = record(kind * pick(0, 1));
            if (!s.freeWaterStage(j)) s.thermalEfficiencyTable()[j] = record(pick(0, 2));
        }
    }

    const Model& model;
    // Initialised from `model`, which must therefore be declared before it.
    const ColumnSection s = model.main();
    std::mt19937 random;
};

// One configured tower serves all seeds. The loop ends at the first failure, so the trace names
// the seed that reproduces it.
TEST(ModelSizes, CountsAgreeWithTheIndexAndPatternInGeneratedSections) {
    ModelledTower t("thermal vapour");
    ASSERT_TRUE(t.host.configure());
    const Model model(t.block);
    for (unsigned seed = 1; seed <= 500 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Generator(model, seed).generate();
        ASSERT_EQ(model.error, 0);
        expectCountsAgreeWithIndex(model.main());
        EQXSTRC(model, model.main(), SectionIndex(model.main()));
        // Comparing with an empty list makes a failure print the complaints themselves.
        EXPECT_EQ(devhost::structure::complaints(), std::vector<std::string>{});
    }
}

}  // namespace
