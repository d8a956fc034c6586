// A data sheet gives the same tower with each solution method: the sequential run, the host's simultaneous solve
// from a disturbed start, and the in-block Newton solve.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <ostream>
#include <string>
#include <vector>

#include "block/products.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/host/calls.h"
#include "devhost/host/streams.h"
#include "devhost/tower/results.h"
#include "devhost/tower/simultaneous.h"
#include "tests/common.h"
#include "tests/eo/towers.h"
#include "tests/whole_tower/data_sheets.h"
#include "towermod/towermod.h"

namespace tower::test {
namespace {

using namespace devhost;
using T = TowerInput;

// Relative tolerance for all comparisons between methods. A temperature of 400 may differ by
// 0.004.
constexpr Real same = 1e-5;
const auto plain = plainColumn, steam = steamColumn;

// A data sheet with an optional step that writes to the block directly. The sequential run and the
// Newton solve both start through run(), so both see the same written values.
struct Case : whole_tower::DataSheet {
    /// Writes values to the block that can't be entered in a data sheet.
    using Entry = void (*)(Tower&);
    // Takes over an ordinary data sheet, for which enter stays null. The suite of data sheets at
    // the end of the file is built this way.
    Case(const DataSheet& sheet) : DataSheet(sheet) {}
    // Both changes are plain function pointers, so a lambda given here can't capture anything.
    Case(const char* called, T (*base)(), void (*changed)(T&), Entry entered = nullptr)
        : DataSheet{called, base, changed}, enter(entered) {}

    void run(Tower& block) const {
        // Must come before the run, which would otherwise calculate the tower without these
        // values.
        if (enter) enter(block);
        block.run(library());
    }
    // GoogleTest finds this function through the argument's type and prints the name instead of
    // the object's bytes.
    friend void PrintTo(const Case& c, std::ostream* out) { *out << c.name; }

    Entry enter = nullptr;
};

// The cast carries the number of a Phase into the data sheet's own type unchanged, as it does for
// TotalVapour below.
constexpr auto hydrocarbon = StreamPhase::HydrocarbonLiquid,
               allHydrocarbon = static_cast<StreamPhase>(Phase::TotalFirstLiquid);
const PropertySet molarMass{{{"MW"}}};

// Both sources heat stage 6, with 2.5e6 in total. The model must still keep them apart, because
// the variable on the stream's port is expected to hold 2e6 alone.
void heatStreamAndHeater(T& t) {
    t.heatFeeds = {{.id = "HEAT", .duty = 2e6, .stage = 6}};
    t.heaters = {{6, 5e5}};
}
// The heat stream has no stage; the pumparound refers to it by name. The pumparound keeps the duty
// it was given, so a case in which the stream alone should count must clear it. The returned
// reference is valid until the list of pumparounds grows.
Pumparound& pumparoundWithHeatInlet(T& t) {
    t.heatFeeds = {{.id = "COLD", .duty = -4e5}};
    addPumparound(t).heatFeed = "COLD";
    return t.pumparounds[0];
}
// Moves the feed LOWER to stage 7 in the block only, while the data sheet still names the stage of
// the first feed. The sheet must contain a feed with that name.
void secondFurnaceFeedLower(Tower& block) {
    block.ints(FeedStage)[block.inlet("LOWER")] = 7;
}
// Words in the block count strippers from 1, the input's vector from 0, so both indices mean the
// same stripper.
void pressureOnStrippersLastStage(Tower& block) {
    block.ints(StripperPressureStage)[1] = block.input().strippers[0].stages;
}
void secondFurnaceFeed(T& t) {
    t.feeds.push_back(t.feeds[0]);
    t.feeds.back().id = "LOWER";
    t.feeds.back().total = 0.05;
    t.feeds.back().temperature = 475;
    t.feeds.back().stage = 7;
}
// Replaces the whole furnace, so settings made earlier are lost. An empty flow or share means that
// it isn't given.
void overflash(T& t, Flow flow, Flow share) {
    t.furnace = {.type = Furnace::Heater, .overflash = flow, .overflashShare = share};
}

/// Valid input that the model could easily interpret differently from the sequential run.
const std::vector<Case> unusualInput = {
    {"PropertyOfAStageForAllPhases", plain,
     [](T& t) {
         // No phase is named, so the molar mass is that of everything on the stage, not of its
         // liquid or vapour alone.
         t.specifications = {
             {.type = "PROP", .value = 100, .stage = 4, .property = molarMass, .vary = {.type = "MOLE-D"}}};
     }},
    {"PropertyOfABaseStageForAllPhases", plain,
     [](T& t) {
         t.specifications = {{.type = "PROP-DIFF",
                              .value = 20,
                              .baseStage = 4,
                              .streams = {"BOTTOM"},
                              .property = molarMass,
                              .baseProperty = molarMass,
                              .vary = {.type = "MOLE-D"}}};
     }},
    {"PurityOfAVapourDrawnInTotal", steam,
     [](T& t) {
         // The fractions still add up to 1: 0.05 + 0.2 + 3 * 0.25.
         t.feeds[0].fractions = {0.05, 0.2, 0.25, 0.25, 0.25};
         t.products.push_back({"ALL", 7, static_cast<StreamPhase>(Phase::TotalVapour), {.mole = 0.1}});
         t.specifications = {{.type = "MOLE-FRAC",
                              .value = 0.04,
                              .streams = {"ALL"},
                              .components = {"NC5"},
                              .vary = {.type = "FURN-TEMP"}}};
     }},

    {"HydrocarbonSideProduct", steam,
     [](T& t) {
         t.products.push_back({"OIL", 3, hydrocarbon, {.mole = 0.05}});
     }},
    {"HydrocarbonDrawnInTotal", steam,
     [](T& t) {
         t.products.push_back({"OIL", 5, allHydrocarbon, {.mole = 0.05}});
     }},
    {"HydrocarbonDistillate", steam, [](T& t) { t.products[0].phase = hydrocarbon; }},
    {"HydrocarbonDistillateInTotal", steam, [](T& t) { t.products[0].phase = allHydrocarbon; }},

    {"FirstPressureBelowTheTop", plain,
     [](T& t) {
         // Nothing is given for stages 1 and 2, so both methods have to arrive at the same
         // pressures above the first given one.
         t.pressures = {{3, 2e5}, {8, 2.5e5}};
     }},
    {"StrippersPressureOnItsLastStage", plain,
     [](T& t) {
         addStripper(t).topPressure = 2.1e5;
         t.strippers[0].pressureDrop = 8e3;
     },
     pressureOnStrippersLastStage},
    {"ShortStrippersPressureOnItsLastStage", plain,
     [](T& t) {
         addStripper(t).topPressure = 2.1e5;
         t.strippers[0].pressureDrop = 8e3;
         // With two stages the last stage directly follows the first, so there is no stage between
         // them.
         t.strippers[0].stages = 2;
     },
     pressureOnStrippersLastStage},

    // An efficiency without a value doesn't count.
    {"StageEfficiencyWithoutAValue", plain,
     [](T& t) {
         // The second entry, 0.5 on stage 4, loses its value in the block below. Stages 2 and 6
         // keep theirs, so a model that still counted the entry would give another tower.
         t.efficiencies = {{2, 0, 0.9}, {4, 0, 0.5}, {6, 0, 0.8}};
     },
     [](Tower& block) { block.reals(StageEfficiency)[2] = missingReal(); }},
    {"RangeEfficiencyWithoutAValue", plain,
     [](T& t) {
         // The first range loses its value, which leaves 0.8 on stages 5 to 7 as the only
         // efficiency.
         t.efficiencies = {{2, 4, 0.9}, {5, 7, 0.8}};
     },
     [](Tower& block) { block.reals(SectionEfficiency)[1] = missingReal(); }},

    {"TwoHeatersOnAStage", plain,
     [](T& t) {
         // The heaters add up to 1.5e6. A model that took only one of them would heat the stage
         // with 2e6 or cool it with 5e5.
         t.heaters = {{6, 2e6}, {6, -5e5}};
     }},
    {"TwoHeatersAndAHeatOutlet", plain,
     [](T& t) {
         t.heaters = {{3, -2e6}, {3, -5e5}};
         t.heatProducts = {{"COOL", 3}};
     }},
    {"HeaterBesideAHeatStream", plain, heatStreamAndHeater},
    {"VariedHeaterBesideAHeatStream", plain,
     [](T& t) {
         heatStreamAndHeater(t);
         // The specification varies the heater's duty on stage 6. The stream on the same stage
         // must stay at 2e6, which the check of the ports confirms.
         t.specifications = {{.type = "MOLE-FLOW",
                              .value = 0.6,
                              .stage = 7,
                              .phase = StreamPhase::Vapour,
                              .vary = {.type = "DUTY", .stage = 6}}};
     }},
    {"HeaterBesideAVariedFurnaceDuty", steam,
     [](T& t) {
         // The furnace duty is only a start, because the specification varies it until stage 7
         // reaches 465. The heater's 1e6 must remain a separate, constant duty.
         t.furnace = {.type = Furnace::Heater, .duty = 4.5e7};
         t.heaters = {{6, 1e6}};
         t.specifications = {{.type = "TEMP", .value = 465, .stage = 7, .vary = {.type = "FURN-DUTY"}}};
     }},
    {"RunbackBesideAHeatStream", plain,
     [](T& t) {
         t.heatFeeds = {{.id = "HEAT", .duty = 1e6, .stage = 3}};
         // The runback's flow determines the duty of stage 3, where the heat stream also enters.
         // The calculated duty must therefore make up for the stream's 1e6.
         t.runbacks = {{.stage = 3, .flow = {.mole = 0.55}, .dutyStage = 3}};
     }},
    {"DutyOfAStageWithAHeatStream", plain,
     [](T& t) {
         t.heatFeeds = {{.id = "HEAT", .duty = 1e6, .stage = 3}};
         t.runbacks = {{.stage = 3, .flow = {.mole = 0.55}, .dutyStage = 3}};
         // If the specified duty included the stream, the rest of the stage would need -2e6,
         // otherwise -1e6. The two readings give different towers, so the methods must agree on
         // one.
         t.specifications = {{.type = "DUTY", .value = -1e6, .stage = 3, .vary = {.type = "MOLE-RR"}}};
     }},

    {"HeatInletGivesAPumparoundsDuty", plain, [](T& t) { pumparoundWithHeatInlet(t).duty = {}; }},
    {"HeatInletBesideAGivenDuty", plain, [](T& t) { pumparoundWithHeatInlet(t); }},
    {"HeatInletBesideFlowAndTemperature", plain,
     [](T& t) {
         // Flow and temperature already determine the duty, so the heat stream named by the
         // pumparound no longer does.
         pumparoundWithHeatInlet(t).duty = {};
         t.pumparounds[0].temperature = 350;
     }},
    {"HeatInletBesideFlowAndChange", plain,
     [](T& t) {
         pumparoundWithHeatInlet(t).duty = {};
         t.pumparounds[0].temperatureChange = -30;
     }},

    {"BottomsReturnBoilsByItsDuty", plain,
     [](T& t) { addStripper(t).bottomsReturn = {.stage = 4, .flow = {.mole = 0.03}, .duty = 9e5}; }},
    {"BottomsReturnBoilsByItsTemperature", plain,
     [](T& t) { addStripper(t).bottomsReturn = {.stage = 4, .flow = {.mole = 0.03}, .temperatureChange = 20}; }},

    {"FurnaceFeedsOnTwoStages", steam,
     [](T& t) {
         secondFurnaceFeed(t);
         // The data sheet puts both feeds on one stage; the entry below separates them just before
         // the run.
         t.feeds.back().stage = t.feeds[0].stage;
     },
     secondFurnaceFeedLower},
    {"FurnaceStageWithFeedsForTwoStages", steam,
     [](T& t) {
         secondFurnaceFeed(t);
         t.furnace.type = Furnace::OwnStage;
         t.furnace.pressure = 2.3e5;
     }},
    {"OverflashFlowBesideAShareOnItsBasis", steam, [](T& t) { overflash(t, {.mole = 0.1}, {.mole = 0.1}); }},
    {"OverflashFlowBesideAnotherShare", steam, [](T& t) { overflash(t, {.mole = 0.2}, {.mass = 0.1}); }},
    {"OverflashShareByMolesAndMass", steam, [](T& t) { overflash(t, {}, {.mole = 0.2, .mass = 0.1}); }},
    {"OverflashShareByMassAndVolume", steam, [](T& t) { overflash(t, {}, {.mass = 0.2, .volume = 0.1}); }},
    {"PumparoundByMolesAndMass", plain, [](T& t) { addPumparound(t).flow.mass = 40; }},
    {"PumparoundByMassAndVolume", plain, [](T& t) { addPumparound(t).flow = {.mass = 20, .volume = 0.06}; }},
};

void subcool(T& t) {
    t.condenser = Condenser::Subcooled;
    t.degreesSubcooled = 20;
}
void drawBothPhases(T& t) {
    t.products.push_back({.id = "LIQUID", .stage = 3, .flow = {.mole = 0.05}});
    t.products.push_back({.id = "VAPOUR", .stage = 7, .phase = StreamPhase::Vapour, .flow = {.mole = 0.05}});
}
// Draws from the condenser's stage. The flow is set by the draw instead of the stripper's bottoms,
// so the amount taken from stage 1 is known beforehand.
Stripper& stripTheTop(T& t) {
    Stripper& s = addStripper(t);
    s.drawStage = 1;
    s.bottoms = {};
    s.draw = {.mole = 0.1};
    return s;
}
// Gives stages 2 to the given one a Murphree efficiency of 0.6. Stage 1 is left out.
void murphreeDownTo(T& t, int stage) {
    t.murphree = true;
    t.efficiencies = {{2, stage, 0.6}};
}
const Vary byReflux{.type = "MOLE-RR"};

/// Input that the host's column solver must interpret in the same way as the model.
const std::vector<Case> solverConventions = {
    // A specified stage flow is the flow to the next stage, without draws.
    {"LiquidOfTheTopStage", plain,
     [](T& t) { t.specifications = {{.type = "MOLE-FLOW", .value = 0.9, .stage = 1, .vary = byReflux}}; }},
    {"VapourByMassBesideADraw", plain,
     [](T& t) {
         drawBothPhases(t);
         t.specifications = {
             {.type = "MASS-FLOW", .value = 90, .stage = 7, .phase = StreamPhase::Vapour, .vary = byReflux}};
     }},
    {"RatioOfStagesWithDraws", plain,
     [](T& t) {
         // Both stages of the ratio have a draw, so counting a draw on either side would change
         // the result.
         drawBothPhases(t);
         t.specifications = {{.type = "MOLE-RATIO",
                              .value = 0.65,
                              .stage = 3,
                              .baseStage = 7,
                              .phase = StreamPhase::Liquid,
                              .basePhase = StreamPhase::Vapour,
                              .vary = byReflux}};
     }},
    {"LiquidOfAStripperWithAReturn", plain,
     [](T& t) {
         addStripper(t).bottomsReturn = {.stage = 4, .flow = {.mole = 0.03}, .duty = -1e5};
         t.specifications = {{.type = "MOLE-FLOW",
                              .value = 0.1,
                              .stage = 3,
                              .stripper = 1,
                              .vary = {.type = "MOLE-B", .stripper = 1}}};
     }},
    {"LiquidThatRunsOnToTheFurnace", steam,
     [](T& t) {
         t.furnace = {.type = Furnace::OwnStageWithBypass, .overflash = {.mole = 0.2}, .pressure = 2.3e5};
         t.specifications = {{.type = "MOLE-RATIO",
                              .value = 0.45,
                              .stage = 5,
                              .baseStreams = {"TOP"},
                              .vary = {.type = "MOLE-D"}}};
     }},

    // The condenser's duty includes the subcooling.
    {"SubcooledByAGivenDuty", plain,
     [](T& t) {
         subcool(t);
         // The reflux ratio is cleared because the condenser's duty takes its place. Giving both
         // would be one condition too many.
         t.refluxRatio = {};
         t.condenserDuty = -25e6;
     }},
    {"SubcooledByAVariedDuty", plain,
     [](T& t) {
         t.condenser = Condenser::Subcooled;
         // Here the condenser's temperature is given instead of the degrees of subcooling, and the
         // duty is only the start of the varied value.
         t.condenserTemperature = 320;
         t.refluxRatio = {};
         t.condenserDuty = -25e6;
         t.specifications = {{.type = "MOLE-FLOW", .value = 0.7, .stage = 2, .vary = {.type = "Q-COND"}}};
     }},
    {"SubcooledByASpecifiedDuty", plain,
     [](T& t) {
         subcool(t);
         t.specifications = {{.type = "DUTY", .value = -25e6, .stage = 1, .vary = byReflux}};
     }},

    // Draws from the top stage count as distillate, except for the overflash.
    {"StripperOnTheTopStage", plain, [](T& t) { stripTheTop(t); }},
    {"StripperOnTheTopStageByMass", plain,
     [](T& t) {
         // The stripper's draw is in moles, but the distillate, reflux ratio and vapour fraction
         // are by mass. Counting the draw as distillate therefore requires the molar mass of the
         // liquid on stage 1.
         stripTheTop(t);
         t.condenser = Condenser::PartialBoth;
         t.vapourFraction = {.mass = 0.3};
         t.products.push_back({.id = "GAS", .stage = 1, .phase = StreamPhase::Vapour});
         t.distillate = {.mass = 22};
         t.refluxRatio = {.mass = 2};
     }},
    {"StripperBesideAVapourDistillate", plain,
     [](T& t) {
         stripTheTop(t);
         t.condenser = Condenser::PartialVapour;
         t.products[0].phase = StreamPhase::Vapour;
     }},
    {"FurtherFeedFromAVariedDistillate", plain,
     [](T& t) {
         addStripper(t).furtherFeeds = {{1, {.mole = 0.02}}};
         t.specifications = {{.type = "MOLE-FLOW", .value = 0.25, .streams = {"TOP"}, .vary = {.type = "MOLE-D"}}};
     }},
    {"OverflashFromTheTopStage", steam,
     [](T& t) {
         // With the feed on stage 2, the liquid that runs to the furnace comes from stage 1.
         t.feeds[0].stage = 2;
         t.furnace = {.type = Furnace::OwnStageWithBypass, .overflash = {.mole = 0.1}, .pressure = 2.3e5};
     }},

    // A recovery counts the whole feed, also the liquid that touches no stage.
    {"RecoveryFromAFeedBelowTheBottom", plain,
     [](T& t) {
         // Borrows only the change of another case and applies it to this sheet, so the
         // specification is added on top.
         modelCase("feed liquid past the bottom").change(t);
         t.specifications = {{.type = "MOLE-RECOV",
                              .value = 0.9,
                              .streams = {"TOP"},
                              .components = {"NC5"},
                              .vary = {.type = "MOLE-D"}}};
     }},

    // The boiling part of a return counts as vapour that enters the tray.
    {"MurphreeOverABoilingPumparound", plain,
     [](T& t) {
         murphreeDownTo(t, 7);
         addPumparound(t).duty = 3e6;
     }},
    {"MurphreeOverAPumparoundByTemperature", plain,
     [](T& t) {
         murphreeDownTo(t, 7);
         addPumparound(t).duty = {};
         t.pumparounds[0].temperatureChange = 25;
     }},
    {"MurphreeOverACooledPumparound", plain,
     [](T& t) {
         murphreeDownTo(t, 7);
         addPumparound(t).duty = {};
         // Cooling by just 0.01 is close to the border between a return that boils and one that
         // doesn't.
         t.pumparounds[0].temperatureChange = -0.01;
     }},
    {"MurphreeLeavesTheReboilerAlone", plain,
     [](T& t) {
         murphreeDownTo(t, 8);
         // The pumparound returns with much heat to stage 8, which the range of efficiencies also
         // includes. The name states the expectation: the reboiler isn't affected by it.
         t.pumparounds = {{.id = "PA", .drawStage = 7, .returnStage = 8, .flow = {.mole = 0.5}, .duty = 8e6}};
     }},
    {"MurphreeOverAStrippersBoilingReturn", plain,
     [](T& t) {
         murphreeDownTo(t, 7);
         addStripper(t).bottomsReturn = {.stage = 4, .flow = {.mole = 0.05}, .duty = 6e5};
     }},
};

/// Data sheets whose model can't be built or differs from the sequential run (see README.md).
const std::map<std::string, const char*> exceptions = {
    {"FreeWaterOnARange", "free water on a range of stages leaves no model"},
    {"WaterDrawnFromAStage", "the model keeps no free water on a stage that doesn't draw it"},
    {"PseudoStreams", "a subcooled condenser with a decanter comes back at the reflux's temperature"},
};

/// The results of a calculated tower. They remain valid when the host restarts with the next tower.
class Solution {
  public:
    // Copies all values out of the block, because copying back the model's solution overwrites
    // them in the same tower.
    explicit Solution(Tower& tower) : outlets_(tower), balance_(balance(tower)) {
        const Int stages = tower.view().totalStages;
        for (Int stage = 1; stage <= stages; ++stage) {
            states_["temperature " + std::to_string(stage)] = tower.reals(StageTemperature)[stage];
            states_["pressure " + std::to_string(stage)] = tower.reals(StagePressure)[stage];
        }
        for (Int n = 1; n <= std::ssize(tower.input().specifications); ++n)
            states_["vary " + std::to_string(n)] = tower.reals(VaryValue)[n];
        for (const TowerDuty& duty : duties(tower)) {
            // Duties with the same name are added, so how a method divides a duty between entries
            // doesn't matter.
            duties_[duty.name] += duty.watts;
            largestDuty_ = std::max(largestDuty_, std::abs(duty.watts));
        }
    }

    void expectClosed() const {
        EXPECT_LT(balance_.components, same);
        EXPECT_LT(balance_.enthalpy, same);
    }

    // Takes the other solution by value, because it adds missing duties to it. Temperatures,
    // pressures and varied values are compared relative to their own size.
    void expectLike(Solution other) {
        expectClosed();
        EXPECT_LT(outlets_.differenceTo(other.outlets_), same);
        for (const auto& [name, value] : other.states_)
            EXPECT_NEAR(states_[name], value, same * std::abs(value)) << name;
        // A duty that only one solution reports counts as 0 in the other. Here it is added to the
        // other; the lookup by name in the next loop does the same for this one.
        for (const auto& [name, duty] : duties_) other.duties_.try_emplace(name, 0);
        // All duties are compared on the scale of the largest, because a small one can be the
        // difference of large numbers. With a largest duty of 2e7 each may differ by 200.
        for (const auto& [name, duty] : other.duties_)
            EXPECT_NEAR(duties_[name], duty, same * other.largestDuty_) << name;
    }

  private:
    Outlets outlets_;
    BlockBalance balance_;
    std::map<std::string, Real> states_, duties_;
    // Starts at 1 so that the tolerance isn't 0 for a tower without duties.
    Real largestDuty_ = 1;
};

/// A host connects a stream to the variable of its port. A stream that doesn't determine a pumparound's duty has
/// no variable.
void expectHeatInletsOnTheirPorts(Tower& tower, const EquationRun& model) {
    // Checks each heat stream at the solved model, before its solution is copied back. The call
    // returns the first position of the port's variable, or 0 if it has none.
    for (const HeatFeed& heat : tower.input().heatFeeds) {
        Int port = tower.inlet(heat.id), first = 0, last = 0;
        TOWRUTL_SIN_VLOC(&tower.call.block, &port, &first, &last);
        const auto& pumparounds = tower.input().pumparounds;
        const auto heated = std::ranges::find(pumparounds, heat.id, &Pumparound::heatFeed);
        // A calculated duty that isn't the stream's own shows that flow and temperature determined
        // it. In that case the port must have no variable. The results count pumparounds from 1.
        if (heated != pumparounds.end() &&
            tower.reals(ConnectionDutyResult)[heated - pumparounds.begin() + 1] != heat.duty) {
            EXPECT_EQ(first, 0) << heat.id;
            continue;
        }
        // The position must be in range before it is used as an index; a failure here ends only
        // this function, not the calling test.
        ASSERT_TRUE(first >= 1 && first <= model.variables()) << heat.id;
        EXPECT_NEAR(model.x()[first], heat.duty, same * std::abs(heat.duty)) << heat.id;
        // The stream gives the duty, so the solver may not change the variable.
        EXPECT_EQ(model.fixed()[first], 1) << heat.id;
    }
}

class SolutionMethods : public testing::TestWithParam<Case> {};

TEST_P(SolutionMethods, GiveTheSameTower) {
    // A copy, because the Newton solve below needs the same input with one change.
    T input = GetParam().input();
    Tower tower(input);
    GetParam().run(tower);
    ASSERT_TRUE(solved(tower));
    const Solution sequential(tower);
    sequential.expectClosed();
    // The skip comes after the sequential run, so an exception must still converge and close its
    // balances.
    if (const auto exception = exceptions.find(GetParam().name); exception != exceptions.end())
        GTEST_SKIP() << exception->second;

    // A failed ASSERT returns only from this lambda, so the Newton solve is still tried when the
    // simultaneous solve fails. The model also ends here, before the next tower is built.
    [&] {
        SCOPED_TRACE("by the host's equation-oriented solver");
        EquationRun model(tower, library());
        ASSERT_TRUE(model.initialise() && model.status() == 0) << messageText();
        // Without a disturbance the model would start at the solution, and a solver that did
        // nothing would pass.
        disturb(model, 0.002);
        ASSERT_TRUE(solveModel(model).converged) << messageText();
        expectHeatInletsOnTheirPorts(tower, model);
        ASSERT_TRUE(model.copyBack() && model.status() == 0) << messageText();
        // The model's solution now stands in the tower's own block, so it is read in the same way
        // as the sequential results.
        Solution(tower).expectLike(sequential);
    }();

    SCOPED_TRACE("by the Newton solve");
    const int tray = input.stages - 1;
    // An efficiency that isn't exactly 1 on the lowest tray brings in the Newton solve. It falls
    // short by 1e-7, a hundredth of the tolerance, so the tower should remain the same.
    input.thermalEfficiencies = {{tray, tray, 0.9999999}};
    Tower thermal(input);
    GetParam().run(thermal);
    ASSERT_TRUE(solved(thermal));
    // Shows that the solver was really called; otherwise the comparison could pass without testing
    // the Newton solve.
    ASSERT_GT(calls::count("NMX_NSOLVE"), 0);
    Solution(thermal).expectLike(sequential);
}

// GoogleTest accepts only letters, digits and underscores in these names, and they must be unique
// within a suite. The same names are the keys of the exceptions.
const auto byName = [](const auto& tested) { return std::string(tested.param.name); };
INSTANTIATE_TEST_SUITE_P(UnusualInput, SolutionMethods, testing::ValuesIn(unusualInput), byName);
INSTANTIATE_TEST_SUITE_P(SolverConventions, SolutionMethods, testing::ValuesIn(solverConventions), byName);
// The conversion to Case gives each sheet an empty entry step. Begin and end come from two calls,
// so dataSheets() must return the same container both times.
INSTANTIATE_TEST_SUITE_P(DataSheets, SolutionMethods,
                         testing::ValuesIn(std::vector<Case>(whole_tower::dataSheets().begin(),
                                                             whole_tower::dataSheets().end())),
                         byName);

}  // namespace
}  // namespace tower::test
