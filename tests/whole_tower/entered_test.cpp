// The results satisfy every quantity that a data sheet enters, on the entered basis.
#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <optional>

#include "block/words/specifications.h"
#include "devhost/thermo/oil.h"
#include "tests/whole_tower/data_sheets.h"
#include "tests/whole_tower/solved_tower.h"

namespace whole_tower {
namespace {

// A blank entry passes unchecked, so callers can hand over optional fields without testing them
// first, though the found value is computed either way. The caller is a default argument,
// evaluated where the call stands, and is passed on to expectSame.
void expectHolds(const std::optional<double>& entered, double found, const std::string& what,
                 Caller caller = Caller::current()) {
    if (entered) expectSame(found, *entered, what, 0, caller);
}

/// Compares a flow, or with `per` the ratio of two flows.
void expectHolds(const Flow& entered, const Flows& found, const std::string& what,
                 const std::optional<Flows>& per = {}, Caller caller = Caller::current()) {
    // Both flows of a ratio are taken on the same basis, so a reflux ratio entered by mass is
    // compared with mass over mass. All three bases are computed, but only the entered ones are
    // compared.
    const auto by = [&](By basis) { return amount(found, basis) / (per ? amount(*per, basis) : 1); };
    // The caller is passed on explicitly, since the default would name this helper instead of the
    // check that called it.
    expectHolds(entered.mole, by(By::Mole), what + " by moles", caller);
    expectHolds(entered.mass, by(By::Mass), what + " by mass", caller);
    expectHolds(entered.volume, by(By::Volume), what + " by volume", caller);
}

/// Replaces the entered values of manipulated variables, which are only starts, by the values of the solution.
TowerInput withVariedValues(const SolvedTower& t) {
    TowerInput sheet = t.sheet;
    // The solved values are read from index 1 in the order of the specifications. The number must
    // therefore advance for each specification, even for one whose vary is unknown.
    Int number = 0;
    for (const DesignSpec& spec : t.sheet.specifications) {
        const Vary& vary = spec.vary;
        const double value = t.block.reals(VaryValue)[++number];
        // Each branch writes only the field that the vary controls, on a mole basis for flows and
        // ratios. Stripper and pumparound numbers count from 1, hence the subtraction, and at()
        // throws for a number outside the list. A new kind of vary needs its own branch here, or
        // the test fails.
        if (vary.type == "MOLE-D")
            sheet.distillate.mole = value;
        else if (vary.type == "MOLE-RR")
            sheet.refluxRatio.mole = value;
        else if (vary.type == "MOLE-B")
            sheet.strippers.at(static_cast<std::size_t>(vary.stripper) - 1).bottoms.mole = value;
        else if (vary.type == "PA-DUTY")
            sheet.pumparounds.at(static_cast<std::size_t>(vary.pumparound) - 1).duty = value;
        else if (vary.type == "FURN-TEMP")
            sheet.furnace.temperature = value;
        else
            ADD_FAILURE() << "this test doesn't know the vary " << vary.type;
    }
    return sheet;
}

/// Checks the section that starts with stage `top`.
void expectDrops(const SolvedTower& t, const PressureDrops& drops, int top, int last) {
    if (drops.ranges.empty()) return;
    double all = 0;
    for (const auto& [from, to, drop] : drops.ranges) {
        // A range covers the steps that lead into its stages, so it begins at the stage above.
        // Nothing lies above stage 1, so there it begins at stage 1 itself: a range from 1 to 5
        // has four steps, a range from 6 to 10 has five.
        const int above = std::max(from - 1, 1);
        // Reduces both ways of entering to a drop over the whole range. Over stages 1 to 5, 0.1
        // per stage and 0.4 in all both give 0.4, and each step must then show 0.4 / 4 = 0.1.
        const double whole = drops.perStage ? drop * (to - above) : drop;
        for (int stage = above + 1; stage <= to; ++stage)
            expectSame(t.pressure(top + stage - 1) - t.pressure(top + stage - 2), whole / (to - above),
                       "pressure drop of stage " + std::to_string(stage));
        all += whole;
    }
    // The ranges together must account for the entire drop of the section, so a step that no range
    // covers has to be without a drop.
    expectSame(t.pressure(last) - t.pressure(top), all, "all pressure drops");
}

// Takes the sheet apart from the solved tower because the sheet passed in already carries the
// solved values of the varied quantities. Liquid and vapour are chosen by the flag of goingOn and
// products, where true means vapour.
void expectMainColumn(const SolvedTower& t, const TowerInput& sheet) {
    const Flows reflux = t.goingOn(1, false);
    expectHolds(sheet.distillate, t.distillate(), "distillate");
    expectHolds(sheet.bottoms, t.products(sheet.stages, false), "bottoms");
    expectHolds(sheet.reflux, reflux, "reflux");
    expectHolds(sheet.refluxRatio, reflux, "reflux ratio", t.distillate());
    if (!sheet.condenserTemperature)  // with one, this is only an estimate
        expectHolds(sheet.vapourFraction, t.products(1, true), "vapour fraction", t.distillate());
    // The condenser temperature is read from the first listed product, so that list must not be
    // empty and its order matters. Subcooling is how far this product lies below stage 1: 350 on
    // the stage and 340 in the product give 10.
    const double top = t.state(sheet.products[0].id).T;
    expectHolds(sheet.condenserTemperature, top, "condenser temperature");
    expectHolds(sheet.degreesSubcooled, t.temperature(1) - top, "subcooling");
    for (const Product& product : sheet.products) expectHolds(product.flow, t.stream(product.id), product.id);
    // Liquid from the last stage has no stage below to go on to, so there the runback is compared
    // with the liquid product.
    for (const Runback& runback : sheet.runbacks)
        expectHolds(
            runback.flow,
            runback.stage == sheet.stages ? t.products(sheet.stages, false) : t.goingOn(runback.stage, false),
            "runback");

    for (const auto& [stage, pressure] : sheet.pressures) expectSame(t.pressure(stage), pressure, "pressure");
    // The last entered pressure is the starting point for the drops, so at least one pressure must
    // be entered. With pressures at stages 1 and 2, the total drop runs from stage 2 to the
    // bottom, and the drop of a stage is taken from stage 3 to stage 4.
    const int from = sheet.pressures.back().stage;
    expectHolds(sheet.pressureDrop, t.pressure(sheet.stages) - t.pressure(from), "pressure drop");
    if (sheet.stagePressureDrop)
        expectSame(t.pressure(from + 2) - t.pressure(from + 1), *sheet.stagePressureDrop,
                   "pressure drop of a stage");
    expectDrops(t, sheet.drops, 1, sheet.stages);
}

/// Checks a pumparound or a bottoms return.
void expectReturn(const SolvedTower& t, const Connection& connection, const auto& entered,
                  const std::string& what) {
    expectHolds(entered.flow, t.flows(connection), what);
    expectHolds(entered.duty, t.duty(connection), what + " duty");
    expectHolds(entered.temperature, t.returned(connection).T, what + " temperature");
    // The change is the returned temperature minus that of the draw stage, so cooling from 500 to
    // 450 counts as -50.
    expectHolds(entered.temperatureChange, t.returned(connection).T - t.temperature(connection.from),
                what + " change");
}

// Strippers are sections 1, 2 and so on in the order of the sheet, and section 0 is the main
// column. Connections are looked up by the tower's own stage numbers, so a stripper's stages must
// first be converted with first and last.
void expectStrippersAndPumparounds(const SolvedTower& t, const TowerInput& sheet) {
    constexpr double barrel = 0.158987295;  // m3
    int section = 0;
    for (const Stripper& s : sheet.strippers) {
        // The section advances in the first declarator, which is complete before the second one
        // reads it, so both ends belong to the same stripper.
        const int top = t.first(++section), bottom = t.last(section);
        expectHolds(s.draw, t.flows(t.connection(s.drawStage, top)), s.id + " draw");
        expectHolds(s.bottoms, t.stream(s.product), s.id + " bottoms");
        for (const auto& [stage, flow] : s.furtherFeeds)
            expectHolds(flow, t.flows(t.connection(stage, top)), s.id + " further feed");
        // The entered ratio is steam mass per barrel of bottoms, while the flows give it per cubic
        // metre: 10 per m3 becomes 10 * 0.158987295, about 1.59.
        if (s.steamRatio)
            expectSame(t.state(s.steam).massFlow() / amount(t.stream(s.product), By::Volume) * barrel,
                       *s.steamRatio, s.id + " steam ratio");
        // Without an entered top pressure, the stripper must have the pressure of the stage to
        // which its vapour returns.
        expectSame(t.pressure(top), s.topPressure.value_or(t.pressure(s.returnStage)), s.id + " pressure");
        expectHolds(s.pressureDrop, t.pressure(bottom) - t.pressure(top), s.id + " pressure drop");
        expectHolds(s.stagePressureDrop, t.pressure(top + 1) - t.pressure(top), s.id + " drop of a stage");
        expectDrops(t, s.drops, top, bottom);
        if (s.bottomsReturn)
            expectReturn(t, t.connection(bottom, s.bottomsReturn->stage), *s.bottomsReturn, s.id + " return");
    }
    for (const Pumparound& p : sheet.pumparounds) {
        const Connection& connection = t.connection(p.drawStage, p.returnStage);
        expectReturn(t, connection, p, p.id);
        // If the pumparound draws the whole liquid, no liquid may go on from the draw stage.
        if (p.wholeLiquid) expectSame(t.goingOn(p.drawStage, false), t.none(), p.id + " takes all");
        if (!p.heatFeed.empty()) expectSame(t.duty(connection), t.heat(p.heatFeed), p.id + " heat stream");
    }
}

// The overflash is checked both as a flow and as a share of the furnace feed, on whichever basis
// was entered. The pressure is left out for a plain heater.
void expectFurnace(const SolvedTower& t, const FurnaceInput& furnace) {
    if (furnace.type == Furnace::None) return;
    expectHolds(furnace.temperature, t.temperature(t.furnaceStage()), "furnace temperature");
    expectHolds(furnace.overflash, t.overflash(), "overflash");
    expectHolds(furnace.overflashShare, t.overflash(), "overflash share", t.furnaceFeed());
    if (furnace.type != Furnace::Heater) expectHolds(furnace.pressure, t.pressure(t.stages()), "furnace pressure");
}

/// The duty of a stage is the sum of the entered duties, unless the tower calculates it.
void expectDuties(const SolvedTower& t, const TowerInput& sheet) {
    std::map<int, double> fed;
    // Several heaters may sit on one stage. A stage not yet in the map starts at zero, so the
    // duties simply add up.
    for (const auto& [stage, duty] : sheet.heaters) fed[stage] += duty;
    std::map<std::string, double> streamDuty;
    // The assignment on the right comes first: it keeps the duty under the stream's name for the
    // strippers below, and the same value is then added to the stage.
    for (const HeatFeed& heat : sheet.heatFeeds) fed[heat.stage] += streamDuty[heat.id] = heat.duty;
    // A stripper's reboiler duty and its heat stream both act on its last stage. A stream name
    // without an entered duty contributes zero.
    int section = 0;
    for (const Stripper& s : sheet.strippers)
        fed[t.last(++section)] += s.reboilerDuty.value_or(0) + streamDuty[s.heatFeed];

    // A stage listed here takes its duty from this map instead of from the sums above. A listed
    // stage with an empty value is one whose duty the tower calculates, and it goes unchecked.
    std::map<int, std::optional<double>> equipment;
    if (sheet.condenser > Condenser::None) equipment[1] = sheet.condenserDuty;
    if (sheet.reboiler) equipment[sheet.stages] = sheet.reboilerDuty;
    if (sheet.furnace.type != Furnace::None) {
        // Both branches give an optional, and a duty of 0.0 counts as present. A reboiler of 2 and
        // a furnace of 5 on one stage must give 7, but if either duty is blank, the sum is unknown
        // and stays unchecked. The reboiler must therefore be entered in the map before this step.
        const auto reboiler =
            equipment.contains(t.furnaceStage()) ? sheet.reboilerDuty : 0.0;  // on the same stage
        equipment[t.furnaceStage()] =
            reboiler && sheet.furnace.duty ? std::optional(*reboiler + *sheet.furnace.duty) : std::nullopt;
    }
    // This comes last so that it overrides a duty entered above for the same stage: the runback
    // fixes the flow, and the duty follows from it.
    for (const Runback& runback : sheet.runbacks) equipment[runback.dutyStage] = std::nullopt;
    // A stage in neither map gets zero from the lookup, so a stage without any heating or cooling
    // is checked to have no duty.
    for (int stage = 1; stage <= t.stages(); ++stage)
        expectHolds(equipment.contains(stage) ? equipment[stage] : fed[stage], t.duty(stage),
                    "duty of stage " + std::to_string(stage));
}

/// Interpolates between single stages. Of several ranges, the last one applies.
double enteredEfficiency(const TowerInput& sheet, int section, int stage, const std::string& component) {
    std::map<int, double> points;
    double ofRange = 1;
    for (const EfficiencyRange& e : sheet.efficiencies) {
        // Section 0 means the main column, and an entry without a component applies to all of
        // them.
        if (e.stripper != section || !(e.component.empty() || e.component == component)) continue;
        // An end stage of 0 marks a value for a single stage. Such an entry can never match the
        // range test below, because stages count from 1.
        if (e.to == 0) points[e.from] = e.value;
        if (stage >= e.from && stage <= e.to) ofRange = e.value;
    }
    // Values for single stages take precedence: as soon as there is one, the ranges are ignored
    // for the whole section.
    if (points.empty()) return ofRange;
    // Finds the first point at or after the stage. With 0.6 at stage 4 and 0.8 at stage 8, stage 5
    // gives 0.6 + 0.2 * 1/4 = 0.65, and stage 8 gives exactly 0.8. Before the first point and
    // after the last one, the nearest value holds.
    const auto below = points.lower_bound(stage);
    if (below == points.begin()) return below->second;
    const auto [from, value] = *std::prev(below);
    if (below == points.end()) return value;
    return std::lerp(value, below->second, static_cast<double>(stage - from) / (below->first - from));
}

/// Checks all hydrocarbons but traces. On a wet stage, only the hydrocarbon liquid counts.
void expectEfficiencies(const SolvedTower& t, const TowerInput& sheet, int section, int stage, bool wet) {
    // The stage counts within its section, but the solved profiles are indexed by stage of the
    // whole tower.
    const int at = t.first(section) + stage - 1;
    const Flows x = t.fractions(wet ? HydrocarbonFraction : LiquidFraction, at),
                y = t.fractions(VapourFraction, at);
    for (int component = 0; component < model().size(); ++component) {
        const auto c = static_cast<std::size_t>(component);
        const std::string& id = model()[component].id;
        if (id == water().id || y[c] < 1e-6) continue;
        const double efficiency = enteredEfficiency(sheet, section, stage, id);
        const double equilibrium = model().kValue(component, t.temperature(at), t.pressure(at)) * x[c];
        // One formula serves both definitions. With y = 0.3, equilibrium 0.4 and 0.2 in the vapour
        // from below, the Murphree efficiency is 0.1 / 0.2 = 0.5; with zero for the vapour below,
        // the ratio is 0.3 / 0.4 = 0.75. At an efficiency of 1 both demand equilibrium, so the
        // stage below need not be read.
        const double below = sheet.murphree && efficiency != 1 ? t.fractions(VapourFraction, at + 1)[c] : 0;
        expectSame((y[c] - below) / (equilibrium - below), efficiency,
                   "efficiency of " + id + " on stage " + std::to_string(at));
    }
}

// Stage 1 of the main column is left out, while strippers are checked from their first stage and
// count as dry throughout.
void expectEfficienciesAndWater(const SolvedTower& t, const TowerInput& sheet) {
    for (int stage = 2; stage <= sheet.stages; ++stage) {
        bool wet = std::ranges::any_of(sheet.freeWaterStages,
                                       [&](auto range) { return stage >= range.first && stage <= range.second; });
        // A free water product makes its own stage and those above it wet: drawn from stage 3, it
        // requires free water on stages 2 and 3.
        for (const Product& p : sheet.products)
            wet = wet || (p.phase == StreamPhase::FreeWater && stage <= p.stage);
        EXPECT_EQ(orZero(t.block.reals(StageFreeWater)[stage]) > 0, wet) << "free water on stage " << stage;
        expectEfficiencies(t, sheet, 0, stage, wet);
    }
    int section = 0;
    for (const Stripper& stripper : sheet.strippers) {
        ++section;
        for (int stage = 1; stage <= stripper.stages; ++stage) expectEfficiencies(t, sheet, section, stage, false);
    }
}

/// Returns a property of the named product, or else of a stage.
double propertyOf(const SolvedTower& t, const PropertySet& set, const std::vector<std::string>& ids, int stage) {
    const PropertySet::Property& property = set.properties.at(0);
    if (property.name == "TEMP") return ids.empty() ? t.temperature(stage) : t.state(ids[0]).T;
    EXPECT_EQ(property.name, "MOLEFRAC");
    const Flows flows = t.stream(ids.at(0));
    // The position in the sheet's component list serves as index into the flows, so both must have
    // the same order.
    const auto component = std::ranges::find(t.sheet.components, set.components.at(0), &Component::id);
    return std::begin(flows)[component - t.sheet.components.begin()] / amount(flows);
}

// Recomputes the specified quantity from the solved flows and temperatures. The type's prefix
// selects the basis and its ending the kind of quotient, so the exact names and special endings
// are handled before the general ones.
double measured(const SolvedTower& t, const DesignSpec& spec) {
    const By by = spec.type.starts_with("MASS") ? By::Mass : spec.type.starts_with("STD") ? By::Volume : By::Mole;
    // The flows are taken by value, so that other components can be zeroed without touching the
    // caller's. An empty list keeps the whole flow.
    const auto part = [&](Flows flows, const std::vector<std::string>& components) {
        for (int c = 0; c < model().size() && !components.empty(); ++c)
            if (std::ranges::count(components, model()[c].id) == 0) flows[static_cast<std::size_t>(c)] = 0;
        return amount(flows, by);
    };
    // Named streams are added up. Without any, the flow leaving the stage is used, and an unset
    // phase counts as liquid.
    const auto at = [&](const std::vector<std::string>& ids, int stage, std::optional<StreamPhase> phase) {
        Flows sum = ids.empty() ? t.leaving(stage, phase == StreamPhase::Vapour) : t.none();
        for (const std::string& id : ids) sum += t.stream(id);
        return sum;
    };
    const int stage = t.first(spec.stripper) + spec.stage - 1;
    if (spec.type == "TEMP") return t.temperature(stage);
    if (spec.type == "DUTY") return t.duty(stage);
    if (spec.type.ends_with("OVFL")) return amount(t.overflash(), by) / amount(t.furnaceFeed(), by);

    if (spec.type == "PROP") return propertyOf(t, *spec.property, spec.streams, stage);
    if (spec.type == "PROP-DIFF")
        return propertyOf(t, *spec.property, spec.streams, stage) -
               propertyOf(t, *spec.baseProperty, spec.baseStreams, spec.baseStage);

    const Flows flows = at(spec.streams, stage, spec.phase);
    const auto curve = [](const char* name, double percent, const Flows& of) {
        return oilProperty(model(), name, percent, listed(of)).value().value;
    };
    if (spec.type == "D86WT") return curve("D86TWT", *spec.percent, flows);
    // The gap is the 5 % point of this cut minus the 95 % point of the base stream: 450 and 440
    // give 10, and overlapping cuts give a negative value.
    if (spec.type == "TBP-GAP") return curve("TBPT", 5, flows) - curve("TBPT", 95, t.stream(spec.baseStreams[0]));
    if (spec.type == "APISTD") {
        Flows dry = flows;
        dry[static_cast<std::size_t>(model().water())] = 0;
        // API gravity is 141.5 / SG - 131.5, with water removed beforehand and the density
        // relative to water turned upside down within the product. A relative density of 0.85
        // gives about 35.
        return 141.5 * waterDensity * amount(dry, By::Volume) / amount(dry, By::Mass) - 131.5;
    }
    const double found = part(flows, spec.components);
    // A fraction divides by the base components of the same flow, or by all of it if none are
    // named. A recovery divides by the same components in the first feed, and a ratio by a flow at
    // another place. Otherwise the flow itself is the result.
    if (spec.type.ends_with("FRAC")) return found / part(flows, spec.baseComponents);
    if (spec.type.ends_with("RECOV")) return found / part(t.stream(t.sheet.feeds[0].id), spec.components);
    if (spec.type.ends_with("RATIO"))
        return found / part(at(spec.baseStreams, t.first(spec.baseStripper) + spec.baseStage - 1, spec.basePhase),
                            spec.baseComponents);
    return found;
}

TEST_P(EveryTower, HoldsWhatWasEntered) {
    const SolvedTower t(block);
    // The substitution must precede the checks, or the starting guesses would be compared with the
    // solution. It leaves the targets of the specifications unchanged, so these are still checked
    // as entered.
    const TowerInput sheet = withVariedValues(t);
    expectMainColumn(t, sheet);
    expectStrippersAndPumparounds(t, sheet);
    expectFurnace(t, sheet.furnace);
    expectDuties(t, sheet);
    expectEfficienciesAndWater(t, sheet);
    for (const DesignSpec& spec : sheet.specifications) expectSame(measured(t, spec), spec.value, spec.type);
}

}  // namespace
}  // namespace whole_tower
