/*
 * Builds the input of one crude tower from a table of boiling cuts and derives further towers from
 * it. The cuts give both the feed's composition and the product flows: distillate, kerosene and
 * diesel are sums over boiling ranges, so a change in the table moves them together. A variant is
 * a function that edits a freshly built default tower in place. These edits rely on its layout,
 * with the crude as the first feed and the diesel stripper as the second stripper, so that order
 * must stay.
 */
#include "devhost/tower/crude_tower.h"

#include <algorithm>
#include <stdexcept>

namespace devhost {

namespace {

constexpr double bar = 1e5, megawatt = 1e6;
constexpr double crudeVolume = 0.184;  // m3/s, 100 000 barrels a day
constexpr int feedStage = 24;

struct Cut {
    Component component;
    double volume;  // share of the crude's standard liquid volume

    double moles() const {  // kmol/s
        return volume * crudeVolume * component.gravity * waterDensity / component.molarMass;
    }
};

// The shares add up to 1, so if one changes, another must make up for it, or the feed no longer
// amounts to crudeVolume. The order here becomes that of the tower's components and of the feed's
// fractions.
std::vector<Cut> crude() {
    return {
        {water(), 0.0005},
        {lightEnd("C2"), 0.0005},
        {lightEnd("C3"), 0.004},
        {lightEnd("NC4"), 0.012},
        {lightEnd("NC5"), 0.023},
        {petroleumFraction("PC345", 345, 0.690), 0.060},
        {petroleumFraction("PC385", 385, 0.735), 0.080},
        {petroleumFraction("PC425", 425, 0.770), 0.080},
        {petroleumFraction("PC465", 465, 0.798), 0.075},
        {petroleumFraction("PC505", 505, 0.822), 0.075},
        {petroleumFraction("PC545", 545, 0.845), 0.080},
        {petroleumFraction("PC590", 590, 0.868), 0.090},
        {petroleumFraction("PC645", 645, 0.895), 0.110},
        {petroleumFraction("PC720", 720, 0.930), 0.130},
        {petroleumFraction("PC850", 850, 1.000), 0.180},
    };
}

/// Returns the crude's hydrocarbon flow that boils in this range, in kmol/s.
double between(double from, double to) {
    double sum = 0;
    // The range includes its lower end but not its upper one, so adjoining ranges count no cut
    // twice: 440 to 520 takes PC465 and PC505, and 520 to 600 takes PC545 and PC590.
    for (const Cut& cut : crude())
        if (!cut.component.isWater() && cut.component.boilingPoint >= from && cut.component.boilingPoint < to)
            sum += cut.moles();
    return sum;
}

Feed steam(std::string id, double kilograms, int stage = 0) {
    constexpr double molarMass = 18.015;
    return {.id = std::move(id),
            .total = kilograms / molarMass,
            .temperature = 530,
            .pressure = 4 * bar,
            .stage = stage};
}

// Index 1 is the stripper that specifications and efficiencies call number 2, because they count
// from 1.
Stripper& diesel(TowerInput& t) {
    return t.strippers[1];
}

}  // namespace

TowerInput defaultCrudeTower() {
    TowerInput t;
    Feed crudeFeed{
        .id = "CRUDE", .temperature = 500, .pressure = 5 * bar, .stage = feedStage, .place = FeedPlace::Furnace};
    // The total must be complete before the next loop divides by it, or the fractions would not
    // add up to 1.
    for (const Cut& cut : crude()) crudeFeed.total += cut.moles();
    for (const Cut& cut : crude()) {
        t.components.push_back(cut.component);
        crudeFeed.fractions.push_back(cut.moles() / crudeFeed.total);
    }
    t.feeds = {crudeFeed, steam("MAINSTM", 2.4, 28), steam("KEROSTM", 0.35), steam("DIESSTM", 0.45)};

    t.stages = 28;
    t.condenser = tower::Condenser::Total;
    t.pressures = {{1, 1.5 * bar}, {2, 1.6 * bar}, {28, 2.0 * bar}};
    t.freeWater = true;
    // No other quantity is given for the main column: the missing reboiler counts as the second
    // one, with duty 0.
    t.distillate = {.mole = between(0, 440)};
    t.products = {{.id = "NAPHTHA", .stage = 1},
                  {.id = "SOURWAT", .stage = 1, .phase = StreamPhase::FreeWater},
                  {.id = "RESIDUE", .stage = 28}};

    t.furnace = {.type = tower::Furnace::Heater, .temperature = 635};
    t.strippers = {{.id = "KEROSTR",
                    .product = "KEROSENE",
                    .stages = 4,
                    .drawStage = 10,
                    .returnStage = 9,
                    .bottoms = {.mole = between(440, 520)},
                    .steam = "KEROSTM"},
                   {.id = "DIESSTR",
                    .product = "DIESEL",
                    .stages = 4,
                    .drawStage = 17,
                    .returnStage = 16,
                    .bottoms = {.mole = between(520, 600)},
                    .steam = "DIESSTM"}};
    t.pumparounds = {
        {.id = "TOPPA", .drawStage = 10, .returnStage = 8, .flow = {.mole = 0.50}, .duty = -20 * megawatt},
        {.id = "MIDPA", .drawStage = 17, .returnStage = 15, .flow = {.mole = 0.45}, .duty = -20 * megawatt}};
    return t;
}

const std::vector<TowerVariant>& crudeTowerVariants() {
    static const std::vector<TowerVariant> variants = {
        {"crude", "the tower without changes", [](TowerInput&) {}},
        {"subcooled", "the condensate leaves 18 K below its boiling point",
         [](TowerInput& t) {
             // Degrees of subcooling and a decant exclude each other, so the condensate's temperature is given.
             t.condenser = tower::Condenser::Subcooled;
             t.condenserTemperature = 310;
         }},
        {"vapour-above", "the crude is already hot, and its vapour enters above the feed stage",
         [](TowerInput& t) {
             // Without a furnace the feed can't keep FeedPlace::Furnace. Its stage stays 24, so
             // its vapour enters stage 23 and its liquid stage 24.
             t.furnace = {};
             t.feeds[0].temperature = 640;
             t.feeds[0].pressure = 2.2 * bar;
             t.feeds[0].place = FeedPlace::VapourAbove;
         }},
        {"furnace", "the furnace is a separate section, specified by its overflash",
         [](TowerInput& t) {
             // This replaces the whole struct, so the 635 K are gone and the overflash of 0.03 *
             // 0.184 = 0.0055 m3/s is the one specification left.
             t.furnace = {.type = tower::Furnace::OwnStage,
                          .overflash = {.volume = 0.03 * crudeVolume},
                          .pressure = 2.1 * bar};
             // Less vapour rises from a separate furnace, so the pumparounds must leave some of its heat for the
             // reflux.
             for (Pumparound& pumparound : t.pumparounds) pumparound.duty = -12 * megawatt;
         }},
        {"reboiler", "the diesel stripper has a reboiler instead of steam",
         [](TowerInput& t) {
             diesel(t).steam.clear();
             diesel(t).reboilerDuty = 2 * megawatt;
             // No stripper names this steam any more, and with stage 0 it has no place in the main
             // column either.
             std::erase_if(t.feeds, [](const Feed& feed) { return feed.id == "DIESSTM"; });
         }},
        {"cut-points", "the products are cut by their distillation curves: a 95 % point and a gap",
         [](TowerInput& t) {
             // Both varied flows have values in the default tower, as a varied quantity must. With
             // the naphtha's 95 % point at 430 K, a gap of 3 K puts the kerosene's 5 % point at
             // 433 K.
             t.specifications = {
                 {.type = "D86T", .value = 430, .streams = {"NAPHTHA"}, .percent = 95, .vary = {.type = "MOLE-D"}},
                 {.type = "D86-GAP",
                  .value = 3,
                  .streams = {"KEROSENE"},
                  .baseStreams = {"NAPHTHA"},
                  .vary = {.type = "MOLE-B", .stripper = 1}}};
         }},
        {"hydraulics",
         "trays and a packed bed are sized and rated; with --report also targeting and heating curves",
         [](TowerInput& t) {
             using namespace tower;
             // Stages 2 to 20 appear twice: without a diameter they are sized, with 8.0 m they are
             // rated.
             t.trays = {{.from = 2, .to = 20, .type = TrayType::Flexi, .passes = 2},
                        {.from = 2, .to = 20, .passes = 2, .diameter = 8.0, .spacing = 0.61},
                        {.from = 25, .to = 28, .type = TrayType::BubbleCaps, .passes = 2, .diameter = 4.5},
                        {.stripper = 1, .from = 1, .to = 4, .type = TrayType::Flexi, .diameter = 1.8},
                        {.stripper = 2, .from = 1, .to = 4}};
             // The wash zone: generic Pall rings of metal, 50 mm.
             t.packings = {
                 {.from = 21, .to = 23, .type = 15, .height = 2.4, .vendor = 6, .material = 2, .size = 119}};
             t.report.targeting = t.report.hydraulicAnalysis = true;
             t.report.curves = {{Exchanger::Condenser}, {Exchanger::Pumparound, 1}, {Exchanger::Pumparound, 2}};
         }},
        {"thermal", "liquid and vapour differ in temperature on the pumparounds' trays and in the diesel stripper",
         [](TowerInput& t) {
             // The entries hold from, to and value, and the last one also the stripper's number.
             // Stages 8 to 10 and 15 to 17 reach from a pumparound's return stage to its draw
             // stage.
             t.thermalEfficiencies = {{8, 10, 0.7}, {15, 17, 0.7}, {1, 3, 0.7, 2}};
             t.homotopySteps = 2;
         }},
    };
    return variants;
}

TowerInput taller(TowerInput t, int times) {
    // Stages 0 to 2 stay: 0 means no stage, and 1 and 2 are the condenser and the top tray. With
    // times = 2, stage 3 becomes 6, the feed stage 24 becomes 48 and the bottom stage 28 becomes
    // 56.
    const auto stretch = [&](int& stage) { stage = stage <= 2 ? stage : stage * times; };
    stretch(t.stages);
    for (Feed& feed : t.feeds) stretch(feed.stage);
    for (Product& product : t.products) stretch(product.stage);
    for (StageValue& pressure : t.pressures) stretch(pressure.stage);
    for (Pumparound& p : t.pumparounds) {
        stretch(p.drawStage);
        stretch(p.returnStage);
    }
    for (Stripper& s : t.strippers) {
        stretch(s.stages);
        stretch(s.drawStage);
        stretch(s.returnStage);
    }
    return t;
}

TowerInput crudeTower(const std::string& name) {
    for (const TowerVariant& variant : crudeTowerVariants())
        if (variant.name == name) {
            TowerInput t = defaultCrudeTower();
            variant.change(t);
            return t;
        }
    throw std::invalid_argument("unknown variant " + name);
}

}  // namespace devhost
