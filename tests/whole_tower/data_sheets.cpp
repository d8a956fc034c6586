/*
 * Builds the table of towers that the parameterised tests run on. A row pairs a function that
 * returns a complete base tower with a function that changes it, and nothing is built until a test
 * asks the row for its input. The fixture then solves the tower once before the test body starts.
 * Changes either add entries or clear a base entry and give another in its place, so that the
 * tower keeps as many specifications as it has unknowns. Streams, stages and components are
 * referred to by name or position in the base towers, so a change there reaches many rows.
 */
#include "tests/whole_tower/data_sheets.h"

#include "devhost/tower/crude_tower.h"
#include "tests/common.h"
#include "tests/towers.h"

namespace whole_tower {

using namespace towers;
using namespace tower;

namespace {

/// The feed enters stage 6 of 12. It contains no water, the second component.
TowerInput splitter() {
    TowerInput t = depropaniser(12);
    // Components and fractions are parallel lists, so both get their new item at the same
    // position. With only one of the two insertions, the fractions from there on would belong to
    // the wrong components.
    t.components.insert(t.components.begin() + 1, water());
    t.feeds[0].fractions.insert(t.feeds[0].fractions.begin() + 1, 0);
    return t;
}

/// The splitter with enough water to have free water on every stage above the feed.
TowerInput wetSplitter() {
    TowerInput t = splitter();
    // One fraction for each of the six components, with water second at 0.05; they add up to 1.
    t.feeds[0].fractions = {0.02, 0.05, 0.30, 0.18, 0.30, 0.15};
    // The assignment replaces the whole flow, so no value on another basis stays beside the new
    // one.
    t.distillate = {.mole = 0.03};
    t.freeWater = true;
    t.products.push_back({.id = "DECANT", .stage = 1, .phase = StreamPhase::FreeWater});
    return t;
}

/// The crude unit with strippers of unequal length.
TowerInput crude() {
    TowerInput t = defaultCrudeTower();
    // Unequal lengths matter for tables that reserve the same number of rows for each stripper: a
    // wrong row length would go unnoticed if both had as many stages.
    t.strippers[0].stages = 3;
    return t;
}

// Changes the condenser to one with both a vapour and a liquid product, and adds the vapour
// product. The caller must also fix the split between the two, by a vapour fraction or by the
// condenser's temperature.
void addGas(TowerInput& t) {
    t.condenser = Condenser::PartialBoth;
    t.products.push_back({.id = "GAS", .stage = 1, .phase = StreamPhase::Vapour});
}

// Takes a stripper's steam away, both the feed and the reference to it. The index counts from 0,
// unlike the stripper numbers in the sheets, which count from 1.
void dropSteam(TowerInput& t, std::size_t stripper) {
    // The feed is found by the name that the stripper holds, so it must be erased before that name
    // is cleared.
    std::erase_if(t.feeds, [&](const Feed& feed) { return feed.id == t.strippers[stripper].steam; });
    t.strippers[stripper].steam.clear();
}

/// The column has little vapour, so the pumparounds must leave some of its heat for the reflux.
void heatBy(TowerInput& t, const FurnaceInput& furnace) {
    t.furnace = furnace;
    for (Pumparound& pumparound : t.pumparounds) pumparound.duty = -12 * megawatt;
}

}  // namespace

// The table is a local static, built at the first call, so it doesn't depend on the order in which
// files initialise their globals. Its rows hold plain function pointers, which is why the lambdas
// can't capture anything.
const std::vector<DataSheet>& dataSheets() {
    static const std::vector<DataSheet> sheets = {
        // the ends of the main column, its side products and pressures
        {"ByMoles", splitter,
         [](TowerInput& t) {
             addGas(t);
             t.vapourFraction = {.mole = 0.25};
             // One side product lies above the feed on stage 6 and the other below it, one for
             // each phase.
             t.products.push_back({.id = "LIQUID", .stage = 4, .flow = {.mole = 0.005}});
             t.products.push_back(
                 {.id = "VAPOUR", .stage = 9, .phase = StreamPhase::Vapour, .flow = {.mole = 0.01}});
             // These show the flows on the same two stages that have side products, so a pseudo
             // stream that wrongly included the draw would differ from the flow that goes on to
             // the next stage.
             t.pseudoStreams = {{.id = "RUNS", .stage = 4},
                                {.id = "RISES", .stage = 9, .phase = StreamPhase::Vapour}};
         }},
        {"ByMass", splitter,
         [](TowerInput& t) {
             addGas(t);
             t.vapourFraction = {.mass = 0.3};
             // Distillate and reflux ratio are replaced as a whole by mass values. The sheet is
             // still fixed by the same two quantities, just on another basis.
             t.distillate = {.mass = 1.6};
             t.refluxRatio = {.mass = 2.5};
             t.products.push_back({.id = "LIQUID", .stage = 4, .flow = {.mass = 0.3}});
             t.products.push_back(
                 {.id = "VAPOUR", .stage = 9, .phase = StreamPhase::Vapour, .flow = {.mass = 0.5}});
             // One given pressure and a drop for the column, in contrast to the next sheet, which
             // gives two pressures and a drop per stage.
             t.pressures = {{1, 16 * bar}};
             t.pressureDrop = 0.4 * bar;
         }},
        {"ByVolume", splitter,
         [](TowerInput& t) {
             addGas(t);
             t.vapourFraction = {.volume = 0.4};
             t.distillate = {.volume = 0.003};
             t.refluxRatio = {.volume = 3.5};
             t.products.push_back({.id = "LIQUID", .stage = 4, .flow = {.volume = 5e-4}});
             t.products.push_back(
                 {.id = "VAPOUR", .stage = 9, .phase = StreamPhase::Vapour, .flow = {.volume = 8e-4}});
             t.pressures = {{1, 16 * bar}, {2, 16.3 * bar}};
             t.stagePressureDrop = 0.02 * bar;
         }},
        {"RefluxByMolesBottomsByMass", splitter,
         [](TowerInput& t) {
             // Clears both operating specifications in one chained assignment, since reflux and
             // bottoms take their place. If one stayed, the tower would have a specification too
             // many.
             t.distillate = t.refluxRatio = {};
             t.reflux = {.mole = 0.1};
             t.bottoms = {.mass = 4};
             t.condenser = Condenser::Subcooled;
             // Subcooling adds a duty that is stored apart from the condenser's own, so this sheet
             // also exercises that term in the heat balance of stage 1.
             t.degreesSubcooled = 8;
         }},
        {"RefluxByMassBottomsByVolume", splitter,
         [](TowerInput& t) {
             t.distillate = t.refluxRatio = {};
             t.reflux = {.mass = 5};
             t.bottoms = {.volume = 0.007};
             t.condenser = Condenser::PartialVapour;
             // The first product leaves at the top, so its phase must follow the condenser, which
             // now gives vapour.
             t.products[0].phase = StreamPhase::Vapour;
             // The two ranges leave out stage 6 between them, and also the stages at both ends.
             t.efficiencies = {{2, 5, 0.7}, {7, 11, 0.5}};
             t.murphree = true;
         }},
        {"RefluxByVolumeBottomsByMoles", splitter,
         [](TowerInput& t) {
             t.distillate = t.refluxRatio = {};
             t.reflux = {.volume = 0.01};
             t.bottoms = {.mole = 0.06};
             addGas(t);
             // Here the condenser has a given vapour fraction and a given temperature together.
             // The next sheet gives the temperature without the fraction.
             t.vapourFraction = {.mole = 0.5};
             t.condenserTemperature = 328;
             t.efficiencies = {{3, 8, 0.9}};
         }},
        {"CondenserByItsTemperatureAlone", splitter,
         [](TowerInput& t) {
             addGas(t);
             t.distillate = {.mole = 0.04};
             t.condenserTemperature = 328;
         }},
        {"BothDutiesAndARunbackFromTheBottom", splitter,
         [](TowerInput& t) {
             t.distillate = t.refluxRatio = {};
             // The two duties stand in for distillate and reflux ratio, so no flow at the ends of
             // the column is given.
             t.condenserDuty = -2 * megawatt;
             t.reboilerDuty = 2.5 * megawatt;
             // A runback fixes the liquid that leaves a stage, which is one more equation. To make
             // room for it, the duty of stage 8 becomes an unknown.
             t.runbacks = {{.stage = 12, .flow = {.mole = 0.063}, .dutyStage = 8}};
         }},
        {"CondenserDutyAndHeaters", splitter,
         [](TowerInput& t) {
             t.refluxRatio = {};
             // The duty replaces just the reflux ratio; the distillate of the base tower stays as
             // the second specification.
             t.condenserDuty = -2 * megawatt;
             t.heaters = {{4, -0.2 * megawatt}, {9, 0.1 * megawatt}};
             t.heatFeeds = {{.id = "QIN", .duty = 0.15 * megawatt, .stage = 9}};
             // Four heat products for four situations: condenser, cooler, a stage with both a
             // heater and a heat feed, and reboiler. The cooler on stage 4 gets no heat from a
             // stream and has a duty of -0.2 MW, so QCOOL is 0 - (-0.2) = 0.2 MW.
             t.heatProducts = {{"QCOND", 1}, {"QCOOL", 4}, {"QNET", 9}, {"QREB", 12}};
         }},
        {"ReboilerDutyAndSplitFeeds", splitter,
         [](TowerInput& t) {
             t.refluxRatio = {};
             t.reboilerDuty = 2 * megawatt;
             t.pressures = {{1, 16 * bar}};
             t.feeds[0].temperature = 365;
             // The feed flashes between two stages: its vapour goes to stage 5, and its liquid to
             // stage 6.
             t.feeds[0].place = FeedPlace::VapourAbove;
             // Stage 13 is one past the last of the 12 stages, so the vapour enters stage 12 and
             // the liquid goes to the bottom product. This must stay the last feed, because the
             // tests look at the last one to find out whether a feed enters below the column.
             t.feeds.push_back({.id = "BELOW",
                                .total = 0.02,
                                .fractions = {0, 0, 0.1, 0.2, 0.3, 0.4},
                                .temperature = 395,
                                .pressure = 16.5 * bar,
                                .stage = 13,
                                .place = FeedPlace::VapourAbove});
         }},
        {"TopFeedAndPressureDropsByStage", splitter,
         [](TowerInput& t) {
             t.condenser = Condenser::TopFeed;
             t.products[0].phase = StreamPhase::Vapour;
             // Without a condenser there is no reflux ratio to give, and the distillate is the one
             // specification left. The cold feed on stage 1 serves as reflux.
             t.refluxRatio = {};
             t.distillate = {.mole = 0.06};
             t.feeds.push_back({.id = "REFLUX",
                                .total = 0.04,
                                .fractions = {0, 0, 0.9, 0.1, 0, 0},
                                .temperature = 310,
                                .pressure = 17 * bar,
                                .stage = 1});
             t.pressures = {{1, 16 * bar}};
             // Stages 6 and 7 are in neither range, so the sheet also covers a gap between ranges.
             t.drops = {.ranges = {{1, 5, 0.01 * bar}, {8, 12, 0.03 * bar}}, .perStage = true};
         }},

        // efficiencies
        {"EfficienciesOfSingleStages", crude,
         [](TowerInput& t) {
             // Entered out of order. Only the second stripper has ranges.
             t.efficiencies = {{20, 0, 0.9},    {6, 0, 1.0},    {12, 0, 0.96}, {3, 0, 0.85, 1},
                               {1, 0, 0.95, 1}, {1, 4, 0.9, 2}, {2, 2, 0.8, 2}};
         }},
        {"EfficienciesOfComponents", splitter,
         [](TowerInput& t) {
             // An efficiency lists first stage, last stage, value, stripper and component. A last
             // stage of 0 means a single stage, and stripper 0 is the main column. The two entries
             // for NC4 are out of order on purpose, and one value is above 1.
             t.efficiencies = {{9, 0, 0.8, 0, "NC4"}, {3, 0, 1.1, 0, "NC4"}, {5, 0, 0.9, 0, "C3"}};
         }},
        {"RangesOfComponentsThatOverlap", splitter,
         [](TowerInput& t) {
             t.murphree = true;
             // For NC4 the second range lies inside the first. For C3 the ranges share stages 6
             // and 7, and the one entered later starts earlier.
             t.efficiencies = {
                 {2, 11, 0.8, 0, "NC4"}, {4, 5, 0.6, 0, "NC4"}, {6, 9, 0.9, 0, "C3"}, {3, 7, 0.7, 0, "C3"}};
         }},
        {"EfficienciesOfAStrippersComponents", crude,
         [](TowerInput& t) {
             // The names are taken by position from the list of the crude tower, so an insertion
             // into that list would select other components here.
             const std::string light = t.components[6].id, heavy = t.components[8].id;
             t.efficiencies = {{1, 0, 0.9, 1, light}, {3, 0, 0.8, 1, light}, {2, 3, 0.85, 2, heavy}};
         }},

        // water
        {"FreeWaterOnARange", wetSplitter,
         [](TowerInput& t) {
             // Limits the free water to the stages down to the feed's. A sheet with such a limit
             // is also exempt from the flash of its outlets in derived_test.cpp.
             t.freeWaterStages = {{1, 6}};
         }},
        {"WaterDrawnFromAStage", wetSplitter,
         [](TowerInput& t) { t.products.push_back({.id = "DRAW", .stage = 4, .phase = StreamPhase::FreeWater}); }},

        // strippers and pumparounds
        {"PseudoStreams", crude,
         [](TowerInput& t) {
             t.condenser = Condenser::Subcooled;
             t.condenserTemperature = 310;
             // Only the second stripper returns part of its bottoms. So BOTTOM2 shows the cooled
             // return, while BOTTOM1 shows the liquid as it leaves the stripper.
             t.strippers[1].bottomsReturn = {.stage = 20, .flow = {.mole = 0.01}, .temperatureChange = -40};
             // Stages of a stripper count from its own top: RISES1 is on stage 3, the bottom of
             // the first stripper. Strippers and pumparounds are numbered from 1.
             t.pseudoStreams = {{.id = "FEED1", .what = PseudoStream::StripperFeed, .stripper = 1},
                                {.id = "VAPOUR2", .what = PseudoStream::StripperVapour, .stripper = 2},
                                {.id = "BOTTOM1", .what = PseudoStream::StripperBottoms, .stripper = 1},
                                {.id = "BOTTOM2", .what = PseudoStream::StripperBottoms, .stripper = 2},
                                {.id = "RUNS2", .stage = 2, .stripper = 2},
                                {.id = "RISES1", .stage = 3, .stripper = 1, .phase = StreamPhase::Vapour},
                                {.id = "DRAW2", .what = PseudoStream::PumparoundDraw, .pumparound = 2},
                                {.id = "RETURN1", .what = PseudoStream::PumparoundReturn, .pumparound = 1}};
         }},
        {"StrippersByMass", crude,
         [](TowerInput& t) {
             // A stripper is fixed by its bottoms or by its draw, so the bottoms must go when the
             // draw is given.
             t.strippers[0].bottoms = {};
             t.strippers[0].draw = {.mass = 25};
             t.strippers[0].topPressure = 1.8 * bar;
             t.strippers[0].pressureDrop = 0.05 * bar;
             t.strippers[1].bottoms = {.mass = 25};
             t.strippers[1].bottomsReturn = {.stage = 20, .flow = {.mass = 2}, .temperature = 450};
             t.pumparounds[0].flow = {.mass = 80};
             // A pumparound needs two of flow, duty and temperature. Flow and temperature are
             // given here, so the duty becomes a result.
             t.pumparounds[1].duty = {};
             t.pumparounds[1].temperature = 470;
         }},
        {"StrippersByVolume", crude,
         [](TowerInput& t) {
             t.strippers[0].bottoms = {};
             t.strippers[0].draw = {.volume = 0.03};
             t.strippers[1].bottoms = {.volume = 0.03};
             t.strippers[1].stagePressureDrop = 0.01 * bar;
             // The third way to state the heat of a bottoms return, after a temperature change and
             // a temperature in the two sheets above.
             t.strippers[1].bottomsReturn = {.stage = 20, .flow = {.volume = 0.003}, .duty = -0.3 * megawatt};
             t.strippers[1].steamRatio = 3;
             // With the flow cleared, the duty of the base tower and the change of 70 degrees
             // determine how much must circulate.
             t.pumparounds[0].flow = {};
             t.pumparounds[0].temperatureChange = -70;
             t.pumparounds[1].flow = {.volume = 0.12};
         }},
        {"FurtherFeedsOfStrippers", crude,
         [](TowerInput& t) {
             // Two further feeds on different bases for one stripper, and one on the third basis
             // for the other.
             t.strippers[0].furtherFeeds = {{11, {.mole = 0.01}}, {12, {.mass = 1}}};
             t.strippers[1].furtherFeeds = {{18, {.volume = 0.002}}};
         }},
        {"PumparoundHeatedToATemperature", splitter,
         [](TowerInput& t) {
             t.pumparounds = {
                 {.id = "HOT", .drawStage = 9, .returnStage = 8, .flow = {.mole = 0.01}, .temperature = 372}};
         }},
        {"PumparoundHeatedUntilItBoils", splitter,
         [](TowerInput& t) {
             // The duty of 1e5 W goes into a flow of 0.02, which is 5e6 J for each unit of moles.
             // That is enough to return it partly as vapour, so the vapour fraction of the return
             // is tested with a value other than 0 or 1.
             t.pumparounds = {
                 {.id = "HOT", .drawStage = 9, .returnStage = 8, .flow = {.mole = 0.02}, .duty = 1e5}};
         }},
        {"PumparoundFromTheBottom", splitter,
         [](TowerInput& t) {
             t.pumparounds = {
                 {.id = "SLURRY", .drawStage = 12, .returnStage = 10, .flow = {.mole = 0.2}, .duty = -2e5}};
         }},
        {"HeatStreamsOfStrippersAndPumparounds", crude,
         [](TowerInput& t) {
             // Both strippers lose their steam and are heated by a reboiler instead: the first
             // through a heat stream, the second by a given duty.
             dropSteam(t, 0);
             dropSteam(t, 1);
             // These heat feeds name no stage. A stripper or pumparound claims them by name below,
             // and their duty replaces the one entered there.
             t.heatFeeds = {{.id = "QHOT", .duty = 1.5 * megawatt}, {.id = "QCOLD", .duty = -18 * megawatt}};
             t.heatProducts = {{"QREB"}, {"QTOPPA"}};
             t.strippers[0].heatFeed = "QHOT";
             t.strippers[0].bottoms = {};
             t.strippers[0].draw = {.mole = 0.17};
             t.strippers[1].reboilerDuty = 2 * megawatt;
             t.strippers[1].heatProduct = "QREB";
             t.pumparounds[0].heatProduct = "QTOPPA";
             t.pumparounds[1].duty = {};
             t.pumparounds[1].heatFeed = "QCOLD";
         }},
        {"PumparoundByDutyAndTemperature", crude,
         [](TowerInput& t) {
             // Duty and temperature are given, so the flow is the unknown of this pumparound.
             t.pumparounds[1].flow = {};
             t.pumparounds[1].temperature = 470;
             t.strippers[0].topPressure = 1.8 * bar;
         }},
        {"WholeLiquidThroughACooler", splitter,
         [](TowerInput& t) {
             // No flow is entered, because the draw is all the liquid that stage 3 has.
             t.pumparounds = {
                 {.id = "PA", .drawStage = 3, .returnStage = 4, .wholeLiquid = true, .duty = -0.2 * megawatt}};
         }},
        {"PressureDropsByRange", crude,
         [](TowerInput& t) {
             t.pressures = {{1, 1.4 * bar}};
             // The ranges below cover stages 2 to 28 without a gap or an overlap, so the drops
             // that the base tower may have for the whole column are cleared first.
             t.pressureDrop = t.stagePressureDrop = {};
             t.drops = {.ranges = {{2, 2, 0.3 * bar}, {3, 20, 0.2 * bar}, {21, 28, 0.15 * bar}}};
             t.strippers[0].drops = {.ranges = {{1, 3, 0.04 * bar}}};
             t.strippers[1].drops = {.ranges = {{2, 2, 0.01 * bar}, {3, 4, 0.02 * bar}}, .perStage = true};
         }},
        {"RunbackByMolesFreesAPumparound", crude,
         [](TowerInput& t) {
             // The pumparound has neither flow nor duty, just a temperature change, so one of its
             // values is still missing. The runback from its draw stage supplies that equation;
             // its number 2 is the index 1 here.
             t.pumparounds[1] = {.id = "MIDPA", .drawStage = 17, .returnStage = 15, .temperatureChange = -70};
             t.runbacks = {{.stage = 17, .flow = {.mole = 0.52}, .pumparound = 2}};
         }},
        {"RunbackByMassFreesADuty", crude,
         [](TowerInput& t) { t.runbacks = {{.stage = 17, .flow = {.mass = 130}, .dutyStage = 20}}; }},
        {"RunbackByVolume", crude,
         [](TowerInput& t) { t.runbacks = {{.stage = 17, .flow = {.volume = 0.15}, .dutyStage = 20}}; }},

        // the furnace
        {"FurnaceByDuty", crude,
         [](TowerInput& t) { t.furnace = {.type = Furnace::Heater, .duty = 80 * megawatt}; }},
        {"FurnaceStageByTemperature", crude,
         [](TowerInput& t) {
             t.furnace = {.type = Furnace::OwnStage, .temperature = 630, .pressure = 2.1 * bar};
         }},
        {"FurnaceOnTheBottomStageByDuty", crude,
         [](TowerInput& t) {
             // Moves the feed to the last stage, so that the furnace acts at the very bottom of
             // the column. The two sheets after this one do the same with other furnace entries.
             t.feeds[0].stage = 28;
             t.furnace = {.type = Furnace::Heater, .duty = 80 * megawatt};
         }},
        {"FurnaceOnTheBottomStageByTemperature", crude, [](TowerInput& t) { t.feeds[0].stage = 28; }},
        {"FurnaceStageBesideTheBottom", crude,
         [](TowerInput& t) {
             t.feeds[0].stage = 28;
             t.furnace = {.type = Furnace::OwnStage, .temperature = 630, .pressure = 2.1 * bar};
         }},
        {"FurnaceStageBesideAReboiler", splitter,
         [](TowerInput& t) {
             t.feeds[0].stage = 12;
             // With this place the feed enters at the furnace's stage, which is an extra one here,
             // beside stage 12 with its reboiler.
             t.feeds[0].place = FeedPlace::Furnace;
             t.furnace = {.type = Furnace::OwnStage, .temperature = 362, .pressure = 16.6 * bar};
         }},
        {"FurnaceOnTheStageOfAReboiler", splitter,
         [](TowerInput& t) {
             t.feeds[0].stage = 12;
             t.feeds[0].place = FeedPlace::Furnace;
             // The heater works on the reboiler's own stage, so two sources of heat share one
             // stage and the summaries must attribute them correctly.
             t.furnace = {.type = Furnace::Heater, .duty = 0.5 * megawatt};
         }},
        {"FurnaceBesideAGivenReboilerDuty", splitter,
         [](TowerInput& t) {
             t.feeds[0].stage = 12;
             t.feeds[0].place = FeedPlace::Furnace;
             t.furnace = {.type = Furnace::Heater, .duty = 0.5 * megawatt};
             // The reboiler's duty is now given, so the reflux ratio has to become a result.
             t.refluxRatio = {};
             t.reboilerDuty = 2 * megawatt;
         }},
        {"FurnaceStageByDuty", crude,
         [](TowerInput& t) {
             t.furnace = {.type = Furnace::OwnStage, .duty = 80 * megawatt, .pressure = 2.1 * bar};
         }},
        {"OverflashByMoles", vacuumTower, [](TowerInput&) {}},
        {"OverflashByMass", vacuumTower, [](TowerInput& t) { t.furnace.overflash = {.mass = 3.5}; }},
        {"OverflashByVolume", vacuumTower, [](TowerInput& t) { t.furnace.overflash = {.volume = 0.004}; }},
        {"OverflashShareByMoles", vacuumTower,
         [](TowerInput& t) { t.furnace = {.type = Furnace::Heater, .overflashShare = {.mole = 0.04}}; }},
        {"OverflashShareByMass", crude,
         [](TowerInput& t) {
             // A furnace gets one of temperature, duty, overflash or share of overflash. In this
             // sheet and the next two, its heat follows from the overflash.
             heatBy(t, {.type = Furnace::OwnStage, .overflashShare = {.mass = 0.04}, .pressure = 2.1 * bar});
         }},
        {"BypassShareByVolume", crude,
         [](TowerInput& t) {
             heatBy(
                 t,
                 {.type = Furnace::OwnStageWithBypass, .overflashShare = {.volume = 0.04}, .pressure = 2.1 * bar});
         }},
        {"BypassByMass", crude,
         [](TowerInput& t) {
             heatBy(t, {.type = Furnace::OwnStageWithBypass, .overflash = {.mass = 6}, .pressure = 2.1 * bar});
         }},

        // design specifications
        {"FractionAndRecovery", splitter,
         [](TowerInput& t) {
             // A specification states a target and names the entry to vary for it. Two targets
             // need two different entries, here the reflux ratio and the distillate flow.
             t.specifications = {{.type = "MASS-FRAC",
                                  .value = 0.05,
                                  .streams = {"PROPANE"},
                                  .components = {"IC4", "NC4"},
                                  .vary = {.type = "MOLE-RR"}},
                                 {.type = "STDVOL-RECOV",
                                  .value = 0.9,
                                  .streams = {"PROPANE"},
                                  .components = {"C2", "C3"},
                                  .vary = {.type = "MOLE-D"}}};
         }},
        {"RatioOfTwoStages", splitter,
         [](TowerInput& t) {
             // No components are listed, so this compares whole flows: the liquid of stage 3 with
             // the vapour of stage 9.
             t.specifications = {{.type = "MASS-RATIO",
                                  .value = 0.85,
                                  .stage = 3,
                                  .baseStage = 9,
                                  .phase = StreamPhase::Liquid,
                                  .basePhase = StreamPhase::Vapour,
                                  .vary = {.type = "MOLE-RR"}}};
         }},
        {"RatioToAFeedAndFlowOfAProduct", splitter,
         [](TowerInput& t) {
             t.specifications = {
                 {.type = "STDVOL-RATIO",
                  .value = 1.2,
                  .stage = 4,
                  .baseStreams = {"FEED"},
                  .phase = StreamPhase::Vapour,
                  .vary = {.type = "MOLE-RR"}},
                 {.type = "MASS-FLOW", .value = 4, .streams = {"BUTANES"}, .vary = {.type = "MOLE-D"}}};
         }},
        {"RatioOfComponentsToAProduct", splitter,
         [](TowerInput& t) {
             // Top and bottom of the ratio differ in everything: IC4 in the liquid of stage 8 over
             // NC4 in the product BUTANES.
             t.specifications = {{.type = "MOLE-RATIO",
                                  .value = 2,
                                  .stage = 8,
                                  .baseStreams = {"BUTANES"},
                                  .components = {"IC4"},
                                  .baseComponents = {"NC4"},
                                  .phase = StreamPhase::Liquid,
                                  .vary = {.type = "MOLE-RR"}}};
         }},
        {"OverflashSpecification", crude,
         [](TowerInput& t) {
             t.specifications = {{.type = "MASS-OVFL", .value = 0.3, .vary = {.type = "FURN-TEMP"}}};
         }},
        {"DutyOfACooler", splitter,
         [](TowerInput& t) {
             // The runback turns the duty of stage 4 into a result. The specification below can
             // then aim at -0.3 MW for it by varying the reflux ratio.
             t.runbacks = {{.stage = 4, .flow = {.mole = 0.12}, .dutyStage = 4}};
             t.specifications = {
                 {.type = "DUTY", .value = -0.3 * megawatt, .stage = 4, .vary = {.type = "MOLE-RR"}}};
         }},
        {"CutPointGapAndGravity", crude,
         [](TowerInput& t) {
             // Three targets, with one entry to vary for each. The gap is negative because the
             // boiling ranges overlap: the light end of DIESEL boils below the heavy end of
             // KEROSENE.
             t.specifications = {
                 {.type = "APISTD", .value = 66, .streams = {"NAPHTHA"}, .vary = {.type = "MOLE-D"}},
                 {.type = "TBP-GAP",
                  .value = -34.5,
                  .streams = {"DIESEL"},
                  .baseStreams = {"KEROSENE"},
                  .vary = {.type = "MOLE-B", .stripper = 1}},
                 {.type = "D86WT",
                  .value = 600,
                  .streams = {"DIESEL"},
                  .percent = 90,
                  .vary = {.type = "MOLE-B", .stripper = 2}}};
         }},
        {"PropertySets", splitter,
         [](TowerInput& t) {
             t.condenser = Condenser::Subcooled;
             t.degreesSubcooled = 5;
             // The first specification is a difference, the temperature of the vapour on stage 9
             // less that of PROPANE. In a property, the first list has the names with their phases
             // and the second the components.
             t.specifications = {{.type = "PROP-DIFF",
                                  .value = 53.3,
                                  .stage = 9,
                                  .baseStreams = {"PROPANE"},
                                  .property = {{{{"TEMP", PropertySet::Vapour}}}},
                                  .baseProperty = {{{{"TEMP"}}}},
                                  .vary = {.type = "MOLE-RR"}},
                                 {.type = "PROP",
                                  .value = 0.023,
                                  .streams = {"BUTANES"},
                                  .property = {{{{"MOLEFRAC", PropertySet::Liquid}}, {"C3"}}},
                                  .vary = {.type = "MOLE-D"}}};
         }},
        {"TemperatureAndDutyInTheCrudeUnit", crude,
         [](TowerInput& t) {
             // Stage 2 counts within stripper 2. The second target is the condenser's duty: what
             // the first pumparound removes no longer reaches the condenser, so its duty can steer
             // the other.
             t.specifications = {{.type = "TEMP",
                                  .value = 550,
                                  .stage = 2,
                                  .stripper = 2,
                                  .vary = {.type = "MOLE-B", .stripper = 2}},
                                 {.type = "DUTY",
                                  .value = -50 * megawatt,
                                  .stage = 1,
                                  .vary = {.type = "PA-DUTY", .pumparound = 1}}};
         }},
    };
    return sheets;
}

// Solves the tower that the fixture built from its row. A failed assertion here is fatal, so a
// test body doesn't run on an unsolved tower.
void EveryTower::SetUp() {
    // One library serves all the tests of the fixture, and is created when the first of them
    // starts.
    static const Library library;
    block.run(library);
    ASSERT_TRUE(solved(block));
}

// The sheet's name becomes part of the test's name, so it must be unique and consist of letters,
// digits or underscores, as GoogleTest demands.
INSTANTIATE_TEST_SUITE_P(DataSheets, EveryTower, testing::ValuesIn(dataSheets()),
                         [](const auto& tested) { return std::string(tested.param.name); });

}  // namespace whole_tower
