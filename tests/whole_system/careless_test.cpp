// A valid tower gets a few careless entries. If the input check accepts them, the tower goes through calculation,
// model, Newton solve, report and summary. It may fail, but then it must report the failure.
#include <gtest/gtest.h>

#include <sstream>

#include "block/design_specs.h"
#include "block/varies.h"
#include "devhost/tower/input_reader.h"
#include "devhost/vectors/describe.h"
#include "tests/eo/transfer/cases.h"
#include "tests/input/entered_words.h"
#include "tests/whole_system/watched_tower.h"

namespace whole_system {
namespace {

using namespace tower;
using namespace devhost;

/// Makes random entries. Their stages and streams exist, but nothing fits together, so the host's reader may
/// refuse them. Braces fix the order in which arguments use the dice.
struct Engineer {
    // The entries change this tower in place, and the helpers below read its current lists. An
    // entry can therefore refer to streams and strippers that earlier entries added.
    TowerInput& t;
    Dice& dice;

    int count(const auto& list) const { return static_cast<int>(list.size()); }
    // 0 stands for the main column and strippers count from 1. Without strippers the result is 0
    // either way, so stagesOf() never indexes an empty list.
    int stripper() { return dice.oneIn(2) ? 0 : dice.between(0, count(t.strippers)); }
    int pumparound() { return dice.between(0, count(t.pumparounds)); }
    int stagesOf(int stripper) const {
        return stripper == 0 ? t.stages : t.strippers.begin()[stripper - 1].stages;
    }
    int stage(int stripper = 0) {
        // The two end stages get extra weight.
        return dice.oneIn(4) ? dice.oneOf({1, stagesOf(stripper)}) : dice.between(1, stagesOf(stripper));
    }
    StageRange range() {
        // The section comes first, because its number of stages limits both ends. The last stage
        // is drawn from the first one upwards, so that a range does not run backwards.
        const int of = stripper(), from = stage(of);
        return {from, dice.between(from, stagesOf(of)), of};
    }
    std::string id() { return "X" + std::to_string(dice.below(100000)); }
    std::string outlet() {
        // One index runs over the products and then over the strippers' products. With three
        // products and two strippers, 3 is the product of the first stripper.
        const int k = dice.below(t.products.size() + t.strippers.size());
        return k < count(t.products) ? t.products.begin()[k].id
                                     : t.strippers.begin()[k - count(t.products)].product;
    }
    std::vector<std::string> some(std::string (Engineer::*one)()) {
        std::vector<std::string> ids;
        // One list in five is empty, three in five have one name and one in five has two, which
        // may be the same name twice.
        for (int left = dice.oneOf({0, 1, 1, 1, 2}); left > 0; --left) ids.push_back((this->*one)());
        return ids;
    }
    std::string component() { return dice.oneOf(t.components).id; }
    StreamPhase phase() { return StreamPhase(dice.oneOf({0, 0, 0, 1, 1, 2, 3})); }

    /// Returns mostly values near the usual one.
    double about(double usual) {
        // Four in five values stay within 10 % of the usual one. The others are zero, of opposite
        // sign, tiny or huge: 400 can become 360 or 440, but also 0, -400, 0.0004, 12000 or 4e8.
        return usual * (dice.oneIn(5) ? dice.oneOf({0.0, -1.0, 1e-6, 30.0, 1e6}) : dice.oneOf({0.9, 1.0, 1.1}));
    }
    std::optional<double> maybe(double usual, int oneIn = 2) {
        // An empty result leaves the entry out. A larger oneIn makes the entry rarer.
        return dice.oneIn(oneIn) ? std::optional(about(usual)) : std::nullopt;
    }
    Flow flow(double share) {
        const double moles = about(share * t.feeds[0].total);
        // Sets just one basis. The factors keep the three alternatives at a comparable size: 0.01
        // in moles corresponds to 1 in mass and 0.0013 in volume.
        return dice.oneOf({Flow{.mole = moles}, Flow{.mass = 100 * moles}, Flow{.volume = 0.13 * moles}});
    }
    // Grows with the first feed, so that it suits small and large towers. Either sign can occur,
    // and callers that need a positive duty take the absolute value.
    double duty() { return t.feeds[0].total * 3e5 * dice.oneOf({-1, 1}); }
    std::string heatStream(bool in) {
        if (!dice.oneIn(5)) return "";
        // Adds the stream to the tower before returning its name, so that the caller's reference
        // points to an existing stream. The empty name means no heat stream.
        return in ? t.heatFeeds.emplace_back(HeatFeed{id(), about(duty())}).id
                  : t.heatProducts.emplace_back(HeatProduct{id()}).id;
    }
    PropertySet properties(int most) {
        PropertySet set{{}, some(&Engineer::component)};
        for (int left = dice.between(1, most); left > 0; --left)
            set.properties.push_back(
                {dice.oneOf({"TEMP", "MOLEFLOW", "MW", "RHO", "MU", "MOLEFRAC", "TBPT", "D86T"}),
                 dice.oneOf({PropertySet::Vapour, PropertySet::Liquid, PropertySet::Total}), about(50)});
        return set;
    }

    void specification() {
        const DesignSpecType& type =
            dice.oneIn(2) ? designSpecTypes.begin()[dice.below(22)] : dice.oneOf(designSpecTypes);
        const bool hot = type.reportType == PhysicalType::Temperature;
        DesignSpec s{std::string(type.keyword), about(hot ? 400 : type.keyword == "DUTY" ? duty() : 0.5)};
        // The inner assignment sets the stripper before the stage is drawn, so that the stage
        // exists in that section. The base stage below is drawn in the same way.
        if (dice.oneIn(2)) s.stage = stage(s.stripper = stripper());
        // A specification without a stage gets outlets instead, and one in eight gets both. As
        // some() can return an empty list, neither may be present.
        if (s.stage == 0 || dice.oneIn(8)) s.streams = some(&Engineer::outlet);
        if (dice.oneIn(3)) s.baseStage = stage(s.baseStripper = stripper());
        if (dice.oneIn(3))
            s.baseStreams = dice.oneIn(3) ? std::vector{dice.oneOf(t.feeds).id} : some(&Engineer::outlet);
        s.components = some(&Engineer::component);
        if (dice.oneIn(4)) s.baseComponents = some(&Engineer::component);
        if (dice.oneIn(2)) s.phase = phase();
        if (dice.oneIn(4)) s.basePhase = phase();
        s.scale = maybe(1, 8);
        s.weight = maybe(1, 8);
        if (type.kind == SpecKind::CurvePoint || type.kind == SpecKind::Assay) s.percent = about(50);
        if (type.kind == SpecKind::Property) s.property = properties(1);
        if (type.kind == SpecKind::Property && dice.oneIn(2)) s.baseProperty = properties(1);
        // Half of the specifications vary the distillate or the reflux ratio, whatever they
        // specify. The fields below are filled for every vary type, including those that the type
        // may not use.
        s.vary.type = dice.oneIn(2) ? dice.oneOf({"MOLE-D", "MOLE-RR"}) : dice.oneOf(varyTypes).keyword;
        if (dice.oneIn(2)) s.vary.stripper = stripper();
        s.vary.stage = stage(s.vary.stripper);
        s.vary.pumparound = pumparound();
        s.vary.feed = dice.oneOf(t.feeds).id;
        // The limits are drawn independently and may contradict each other: 0.1 times 30 gives a
        // lower limit of 3, while the upper one can be 2.7.
        s.vary.lower = maybe(0.1, 8);
        s.vary.upper = maybe(3, 8);
        s.vary.step = maybe(0.1, 8);
        t.specifications.push_back(s);
    }
    /// Changes a specification that the tower could meet, so that it may still converge.
    void specificationChanged() {
        if (t.specifications.empty()) return specification();
        DesignSpec& s = dice.oneOf(t.specifications);
        if (dice.oneIn(3)) s.vary.type = dice.oneOf(varyTypes).keyword;
        if (dice.oneIn(3)) s.components = some(&Engineer::component);
        if (dice.oneIn(3)) s.phase = phase();
        if (dice.oneIn(3)) s.streams = some(&Engineer::outlet);
        // Starts from the value already there, so in most cases the target moves by at most 10 %.
        s.value = about(s.value);
    }
    EfficiencyRange efficiencyRange() {
        const StageRange r = range();
        // One range in three has 0 instead of a last stage.
        return {r.from, dice.oneIn(3) ? 0 : r.to, about(0.85), r.stripper};
    }
    void efficiency() {
        t.efficiencies.push_back(efficiencyRange());
        if (dice.oneIn(3)) t.efficiencies.back().component = component();
        t.murphree = dice.oneIn(2);
    }
    void thermalEfficiency() {
        t.thermalEfficiencies.push_back(efficiencyRange());
        // Phase and homotopy steps belong to the whole tower, so a second thermal efficiency
        // replaces those of the first.
        t.thermalPhase = dice.oneOf({ThermalPhase::Vapour, ThermalPhase::Liquid});
        t.homotopySteps = dice.oneOf({-1, 0, 1, 1, 2});
    }
    void trays() {
        const StageRange r = range();
        TraySection s{r.stripper, r.from,    r.to, dice.between(1, 5), dice.oneOf({1, 1, 2, 3, 4}),
                      maybe(5),   maybe(0.6)};
        // Asks for the pressure update only if a diameter was drawn. Without one, the dice are not
        // used here.
        s.updatesPressure = s.diameter && dice.oneIn(2);
        if (dice.oneIn(4)) s.flooding = dice.between(1, 7);
        s.floodApproach = maybe(0.8, 4);
        s.foaming = about(0.9);
        s.peakFactor = about(1);
        if (dice.oneIn(4)) {
            s.weirHeights = {about(0.05)};
            s.clearances = {about(0.03)};
        }
        if (dice.oneIn(4)) {
            s.topWidths = {about(0.6)};
            s.capsOrValves = {dice.oneOf({0, 500})};
        }
        s.valveMaterial = dice.between(1, 2);
        s.valveThickness = 0.0015189;
        s.valveLift = maybe(0.008);
        t.trays.push_back(s);
    }
    void packing() {
        const StageRange r = range();
        t.packings.push_back(
            {r.stripper, r.from, r.to, dice.oneOf({1, 1, 2, 30, 101}), maybe(3), maybe(5), maybe(0.5, 4)});
        t.packings.back().floodApproach = maybe(0.7, 4);
    }
    void curve() {
        // The exchanger is drawn without regard to what the tower has, so a curve may be requested
        // for one that is absent.
        t.report.curves.push_back(
            {Exchanger(dice.between(17, 20)), dice.oneOf({1, 1, 1, 2}), dice.oneOf({0, 1, 3})});
    }
    void reportOptions() {
        ReportSheet& r = t.report;
        // Each of the 13 options is inverted with a chance of one in four, so about three change.
        // The tower's own settings decide whether that switches them on or off.
        for (bool* option : {&r.componentBalance, &r.input, &r.results, &r.stageProfiles, &r.compositions,
                             &r.enthalpies, &r.massFlows, &r.volumeFlows, &r.plots, &r.targeting,
                             &r.hydraulicAnalysis, &r.extendedHydraulics, &r.allStages})
            if (dice.oneIn(4)) *option = !*option;
    }
    void profile() {
        t.report.profiles.push_back({dice.below(3), dice.below(3), dice.oneIn(2)});
        if (dice.oneIn(2)) t.report.profiles.back().properties = {properties(3)};
        if (dice.oneIn(2)) t.report.listedStages.push_back(range());
    }
    void newPumparound() {
        // The draw and return stages are independent, so the liquid may return above, below or on
        // the stage it comes from.
        Pumparound p{id(), stage(), stage(), flow(0.05), dice.oneIn(10)};
        if (dice.oneIn(2))
            p.duty = about(duty());
        else if (dice.oneIn(2))
            p.temperature = about(370);
        else
            p.temperatureChange = about(-20);
        if (dice.oneIn(6)) {
            // Takes the flow away and enters a duty. A temperature or temperature change drawn
            // above remains beside it. A duty drawn above is replaced and then stands alone.
            p.flow = {};
            p.duty = about(duty());
        }
        p.heatFeed = heatStream(true);
        p.heatProduct = heatStream(false);
        t.pumparounds.push_back(p);
    }
    void newStripper() {
        Stripper s{id(), id(), dice.between(1, 3), stage(), stage()};
        (dice.oneIn(3) ? s.draw : s.bottoms) = flow(0.03);
        if (t.freeWater && dice.oneIn(2)) {
            // The steam must be a feed of the tower, so it is added there and the stripper keeps
            // its name. Only towers with free water get steam; the others get a reboiler duty.
            s.steam = t.feeds.emplace_back(Feed{id(), std::abs(about(0.005 * t.feeds[0].total)), {}, 530, 4e5}).id;
            s.steamRatio = maybe(3, 4);
        } else {
            s.reboilerDuty = about(std::abs(duty()) / 2);
        }
        s.heatFeed = heatStream(true);
        s.heatProduct = heatStream(false);
        if (dice.oneIn(4)) s.bottomsReturn = {stage(), flow(0.005), maybe(duty() / 20), maybe(400, 4)};
        if (dice.oneIn(4)) s.furtherFeeds = {{stage(), flow(0.005)}};
        s.topPressure = maybe(2e5, 4);
        s.pressureDrop = maybe(1e3, 4);
        s.stagePressureDrop = maybe(500, 6);
        t.strippers.push_back(s);
    }
    void product() {
        t.products.push_back({id(), stage(), phase()});
        if (!dice.oneIn(5)) t.products.back().flow = flow(0.02);
    }
    void feed() {
        // A copy, so the new feed keeps the composition, temperature and pressure of an existing
        // one, which stays unchanged.
        Feed more = dice.oneOf(t.feeds);
        more.id = id();
        more.total = std::abs(about(0.05 * more.total));
        more.stage = stage();
        more.place = FeedPlace(dice.between(1, 3));
        // Can lead to one stage below the bottom: in a tower of 12 stages, stage 12 becomes 13.
        if (more.place == FeedPlace::VapourAbove && dice.oneIn(3)) ++more.stage;
        t.feeds.push_back(more);
    }
    void pseudoStream() {
        const int of = stripper();
        t.pseudoStreams.push_back({id(), PseudoStream::What(dice.below(6)), stage(of), of, pumparound(), phase()});
    }
    void heat() {
        if (dice.oneIn(2)) t.heaters.push_back({stage(), about(duty())});
        if (dice.oneIn(3)) t.heatFeeds.push_back({id(), about(duty()), stage()});
        if (dice.oneIn(3)) t.heatProducts.push_back({id(), stage()});
    }
    void runback() { t.runbacks.push_back({stage(), flow(0.4), pumparound(), dice.oneIn(2) ? stage() : 0}); }
    void top() {
        t.condenser = dice.between(-1, 4);
        t.condenserTemperature = maybe(320, 3);
        t.degreesSubcooled = maybe(10, 3);
        t.vapourFraction = {maybe(0.2, 3)};
        // A condenser with both distillates needs a vapour product on stage 1 besides the liquid
        // one. With vapour distillate alone, the first product changes its phase instead.
        if (t.condenser == Condenser::PartialBoth) t.products.push_back({id(), 1, StreamPhase::Vapour});
        if (t.condenser == Condenser::PartialVapour) t.products[0].phase = StreamPhase::Vapour;
    }
    void furnace() {
        t.furnace = {dice.below(4), maybe(100 * std::abs(duty()), 4), maybe(480)};
        // Neither duty nor temperature is drawn in three of eight cases. The overflash then takes
        // their place, so that the furnace has a specification.
        if (!t.furnace.duty && !t.furnace.temperature) t.furnace.overflash = flow(0.1);
        t.furnace.pressure = about(2.4e5);
        t.feeds[0].place = FeedPlace::Furnace;
    }
    void pressure() {
        if (dice.oneIn(2)) return t.pressures.push_back({stage(), about(t.pressures[0].value)});
        const StageRange r = range();
        // In the main column, pressure drops replace the profile: only the first pressure stays,
        // as their starting point. A stripper's drops go to its own list and leave the column's
        // pressures alone.
        if (r.stripper == 0) t.pressures.resize(1);
        (r.stripper == 0 ? t.drops : t.strippers.begin()[r.stripper - 1].drops)
            .ranges.push_back({r.from, r.to, about(2e3)});
    }
    // Each line decides for itself, so in about 18 % of cases nothing changes. Such an entry still
    // counts as accepted in carelessInput().
    void miscellany() {
        if (dice.oneIn(3)) t.temperatureEstimates.push_back({stage(), about(400)});
        if (dice.oneIn(4)) t.liquidEstimates.push_back({stage(), about(t.feeds[0].total)});
        if (dice.oneIn(4)) t.propertySections.push_back({range(), "OTHER"});
        if (dice.oneIn(4)) t.freeWaterStages.push_back({1, stage()});
        if (dice.oneIn(4)) t.freeWater = !t.freeWater;
        if (dice.oneIn(6)) t.iterations = dice.between(0, 2);
    }
};

// Specifications are listed twice to double their chance, to 2 of 21.
constexpr std::pair<const char*, void (Engineer::*)()> entries[] = {
    {"specification", &Engineer::specification},
    {"specification", &Engineer::specification},
    {"specification changed", &Engineer::specificationChanged},
    {"efficiency", &Engineer::efficiency},
    {"thermal efficiency", &Engineer::thermalEfficiency},
    {"trays", &Engineer::trays},
    {"packing", &Engineer::packing},
    {"curve", &Engineer::curve},
    {"report options", &Engineer::reportOptions},
    {"profile", &Engineer::profile},
    {"pumparound", &Engineer::newPumparound},
    {"stripper", &Engineer::newStripper},
    {"product", &Engineer::product},
    {"feed", &Engineer::feed},
    {"pseudo stream", &Engineer::pseudoStream},
    {"heat", &Engineer::heat},
    {"runback", &Engineer::runback},
    {"top", &Engineer::top},
    {"furnace", &Engineer::furnace},
    {"pressure", &Engineer::pressure},
    {"miscellany", &Engineer::miscellany},
};

// Tries the input on a temporary tower. The reader's refusals come first, because the tower is
// built from input that the reader must take. Exceptions other than invalid_argument pass through
// and fail the test.
bool passes(const TowerInput& t) {
    if (!refusals(t).empty()) return false;
    try {
        WatchedTower tower(t);
        tower.take(Call::Check);
        return tower.accepted();
    } catch (const std::invalid_argument&) {
        return false;  // the host's reader refuses it
    }
}

/// Replaces or removes entries in the block's vectors, as a host with a less strict reader could do.
void mistype(WatchedTower& tower, Dice dice, std::ostream& story) {
    // Changes only words that were entered and returns the number of changes, 1 or 0. The loop
    // below subtracts it, so a draw that hits a missing word is repeated.
    const auto change = [&](auto& word, auto value, Int number) {
        if (!given(word)) return 0;
        story << "word " << number << ": " << word << " to " << value << std::endl;
        word = value;
        return 1;
    };
    for (int left = dice.between(1, 2); left > 0;) {
        // All candidates are drawn in each turn, though only one is used. Stages + 1 is the first
        // stage that does not exist.
        const Int code = dice.oneOf<Int>({missingInt(), 0, -1, 1, 2, 3, 4, 5, tower.integer(Stages) + 1, 1000});
        const Real value = dice.oneOf({missingReal(), 0.0, -1.0, 1e-3, 1.0, 400.0, 1e6, 1e30});
        const IntList numbers = dice.oneOf(entered::numbers);
        const RealList listed = dice.oneOf(entered::listedValues);
        const IntWord option = dice.oneOf(entered::codes);
        const RealWord quantity = dice.oneOf(entered::values);
        const int which = dice.below(10);
        // Of ten draws, five change a whole number in a list, three a real number in a list, one
        // an option and one a single quantity. Index 1 is a list's first entry.
        left -= which < 5   ? change(tower.ints(numbers)[1], code, numbers)
                : which < 8 ? change(tower.reals(listed)[1], value, listed)
                : which < 9 ? change(tower.integer(option), code, option)
                            : change(tower.real(quantity), value, quantity);
    }
    // The block no longer agrees with the input from which the tower was built.
    tower.dutiesAsEntered = false;
}

}  // namespace

TowerInput carelessInput(unsigned seed, std::ostream& story) {
    Dice dice(seed);
    TowerInput t;
    // The check for 0 stages starts the loop with the empty tower. Larger towers are drawn again,
    // so the last tower named in the story is the one used.
    while (t.stages == 0 || t.stages > 14 || t.components.size() > 8) {
        const test::ModelCase& c = dice.oneOf(test::transferCases());
        t = c.input();
        story << "tower: " << c.name << std::endl;
    }
    // Precedes the entries, so that miscellany() can still lower it to between 0 and 2.
    t.iterations = 20;
    // Only accepted entries reduce the number wanted. After 12 tries the tower is used with fewer
    // entries, perhaps with none.
    for (int wanted = dice.between(1, 4), tries = 12; wanted > 0 && tries > 0; --tries) {
        // Works on a copy, so a refused entry leaves nothing behind, such as a steam feed without
        // its stripper. Accepted entries accumulate, and passes() judges them together.
        TowerInput changed = t;
        Engineer engineer{changed, dice};
        const auto& [name, enter] = dice.oneOf(entries);
        (engineer.*enter)();
        if (!passes(changed)) continue;
        story << "with " << name << std::endl;
        t = changed;
        --wanted;
    }
    return t;
}

Faults carelessTower(unsigned seed, std::ostream& story) {
    WatchedTower tower(carelessInput(seed, story));
    // Every third seed, six of the 18 in the test, also gets changes in the block itself. They
    // come before the first call, so that the input check sees them.
    if (seed % 3 == 0) mistype(tower, Dice(seed), story);
    using enum Call;
    // The order matters: the check decides whether the others run, reports and queries follow the
    // calculation, and the model's report follows its copy back.
    for (const Call call :
         {Check, Calculate, Report, Queries, Initialise, Residuals, Jacobian, CopyBack, ReportOfModel}) {
        if (call != Check && !tower.accepted()) break;
        // Written out before the call, so that a story sent to a terminal or file still names the
        // call if the program dies in it.
        story << nameOf(call) << std::flush;
        tower.take(call);
        story << " (" << tower.status() << ")" << std::endl;
    }
    return tower.faults;
}

namespace {

// A refused block or a failed calculation is no failure of this test; only recorded faults are.
// The seed determines the tower, its entries and the mistyped words, so a failure can be repeated
// from the message.
TEST(CarelessInput, CausesNoFault) {
    for (unsigned seed = 1; seed <= 18; ++seed) {
        std::ostringstream story;
        EXPECT_EQ(carelessTower(seed, story), Faults{}) << "seed " << seed << "\n" << story.str();
    }
}

}  // namespace
}  // namespace whole_system
