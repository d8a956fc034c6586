// Measures flows, duties, temperatures and properties in a column, and collects its solution.
#include <algorithm>
#include <cmath>

#include "devhost/column/equations.h"

namespace devhost {

// Returns the factor that turns a molar flow of component `c` into a flow in the given basis.
// Moles need no conversion, so that case leaves the switch for the 1 below.
double ColumnEquations::weight(int c, Basis basis) const {
    switch (basis) {
        case Basis::Mass:
            return problem_.model[c].molarMass;
        case Basis::LiquidVolume:
            return problem_.model.liquidVolume(c);
        case Basis::Mole:
            break;
    }
    return 1;
}

/// Returns a property of the flows; NaN for an unknown name, or for an oil property of flows without oil. Newton's
/// method can't converge to such a state.
Expression ColumnEquations::propertyOf(const Measure& m, int stage, Phase phase, const Expression& share,
                                       const std::vector<Expression>& flows) const {
    // Liquid is measured at the temperature at which it leaves, which may differ from the stage's
    // own temperature, an unknown. Both carry slopes.
    const Expression T = phase == Phase::Liquid ? leavingTemperature(stage) : variable(temperature(stage));
    // `share` enters the total flow alone. The amounts in `state` stay those of the whole phase,
    // in scaled units, so `toAmounts` applies to them directly, whereas `toFlow` refers to the
    // unscaled flow.
    const Expression flow = share * sum(flows) * flowScale_;
    StreamState state{T.value, stageAt(stage).pressure, flow.value};
    for (const Expression& one : flows)
        (phase == Phase::Liquid ? state.liquid : state.vapour).push_back(one.value);
    const auto property = streamProperty(problem_.model, m.property, state);
    if (!property) return std::nan("");
    Expression result = property->value;
    // `chain(0, ...)` adds slopes without touching the value. With a `toTemperature` of 0.2, the
    // property keeps its value and gains 0.2 times each slope of T.
    result += T.chain(0, property->toTemperature) + flow.chain(0, property->toFlow);
    for (std::size_t c = 0; c < flows.size(); ++c) result += flows[c].chain(0, property->toAmounts[c]);
    return result * m.sign;
}

/// Returns a flow divided by the total feed or a duty divided by its scale. Temperatures and properties aren't
/// scaled.
Expression ColumnEquations::measure(const Measure& m) {
    const auto weighed = [&](const std::vector<Expression>& flows) {
        Expression total;
        // An empty component list stands for all components; the loop after this one then has
        // nothing to add.
        if (m.components.empty())
            for (int c = 0; c < components(); ++c) total.add(flows[index(c)], weight(c, m.basis));
        for (const int c : m.components) total.add(flows[index(c)], weight(c, m.basis));
        return total;
    };
    // Without a property name the result is the share of the weighed flow, otherwise the property
    // of that flow.
    const auto part = [&](int stage, Phase phase, const Expression& share, const std::vector<Expression>& flows) {
        return m.property.name.empty() ? share * weighed(flows) : propertyOf(m, stage, phase, share, flows);
    };
    switch (m.what) {
        case Measure::StreamFlow: {
            const ColumnStream& stream = streamAt(m.which);
            const Leaving& from = leaving(stream.from);
            return part(stream.from, stream.phase, shareOf(m.which),
                        stream.phase == Phase::Liquid ? from.liquid : from.vapour);
        }
        case Measure::RunningOn:
            return part(m.which, Phase::Liquid, leaving(m.which).liquidRest, leaving(m.which).liquid);
        case Measure::RisingOn:
            return part(m.which, Phase::Vapour, leaving(m.which).vapourRest, leaving(m.which).vapour);
        case Measure::LiquidLeaving:
            return part(m.which, Phase::Liquid, 1.0, leaving(m.which).hydrocarbonLiquid);
        case Measure::VapourLeaving:
            return part(m.which, Phase::Vapour, 1.0, leaving(m.which).vapour);
        case Measure::FeedFlow: {
            // A source may occur in several feeds, and in both lists, so their flows are added up
            // before the common factor of the source is applied.
            std::vector<Expression> flows(index(components()));
            for (const auto* feeds : {&problem_.feeds, &problem_.passing})
                for (const ColumnFeed& f : *feeds)
                    if (f.source == m.which)
                        for (int c = 0; c < components(); ++c) flows[index(c)] += f.flows[index(c)] / flowScale_;
            return weighed(flows) * factorOf(m.which);
        }
        case Measure::Temperature:
            return variable(temperature(m.which));
        case Measure::StageDuty:
            // A negative index means that the duty isn't an unknown. The stage must then have a
            // given duty, which becomes a constant without slopes.
            return stageDuty(m.which) >= 0 ? variable(stageDuty(m.which))
                                           : Expression(*stageAt(m.which).duty / dutyScale_);
        case Measure::StreamDuty:
            return dutyOf(m.which);
        case Measure::StreamTemperature:
            return temperatureAfterHeater(m.which);
        case Measure::StreamHeating: {
            const int from = streamAt(m.which).from;
            return temperatureAfterHeater(m.which) - (streamAt(m.which).phase == Phase::Liquid
                                                          ? leavingTemperature(from).value
                                                          : unknowns[index(temperature(from))]);
        }
    }
    return 0.0;
}

namespace {

bool isTemperature(const Measure& m) {
    return m.what == Measure::Temperature || m.what == Measure::StreamTemperature ||
           m.what == Measure::StreamHeating;
}
// Tells which measures `measure` returns in their own units. `value` and `change` must not
// multiply these by a scale.
bool isUnscaled(const Measure& m) {
    return isTemperature(m) || !m.property.name.empty();
}
bool isDuty(const Measure& m) {
    return m.what == Measure::StageDuty || m.what == Measure::StreamDuty;
}

}  // namespace

// Returns an expression that is 0 when the condition is met, scaled so that different kinds of
// conditions have comparable sizes. `of` must not be empty: its first measure selects the form of
// the equation, and the order of the tests below matters, since each form relies on the earlier
// ones having returned.
Expression ColumnEquations::residual(const Condition& condition) {
    const Measure& first = condition.of.front();
    if (first.what == Measure::StreamTemperature || first.what == Measure::StreamHeating) {
        const int j = first.which, from = streamAt(j).from;
        // T is the required temperature after the heater. For a required heating of 30 and a
        // liquid that leaves at 350, it is 380, and it keeps the slopes of the leaving
        // temperature.
        Expression T = condition.value;
        if (first.what == Measure::StreamHeating)
            T += streamAt(j).phase == Phase::Liquid ? leavingTemperature(from) : variable(temperature(from));
        // The condition is written as a heat balance: the stream's heat plus the heater's duty
        // must equal its heat at T. The temperature that the present duty gives isn't needed.
        return heatOf(j) + dutyOf(j) - heatAfterHeater(j, T);
    }
    Expression of, per;
    double weightOf = 0;
    for (const Measure& m : condition.of) {
        of += measure(m);
        // The middle component stands for a typical weight. Dividing by it brings a mass or volume
        // flow back to about the size of a molar one.
        weightOf = std::max(weightOf, m.basis == Basis::Mole ? 1 : weight(components() / 2, m.basis));
    }
    for (const Measure& m : condition.per) per += measure(m);
    // Scale by the first property, since the difference of two may be 0.
    if (!first.property.name.empty() && condition.per.empty())
        return (of - condition.value) * (1 / std::abs(measure(first).value));
    // A temperature that is off by 5 degrees gives a residual of 0.05, closer in size to the
    // scaled flows.
    if (isTemperature(first)) {
        if (condition.per.empty()) return 0.01 * (of - condition.value);
        return 0.01 * (of - condition.value * per);
    }
    if (condition.per.empty()) {
        // `measure` has already divided by this scale, so the required value must be divided too.
        // With a scale of 100, a required flow of 20 and a present one of 25 give 0.25 - 0.2 =
        // 0.05 for moles.
        const double scale = isDuty(first) ? dutyScale_ : flowScale_;
        return (of - condition.value / scale).chain((of.value - condition.value / scale) / weightOf, 1 / weightOf);
    }
    // Compare the ratio with its value. The equation of = value * per would also hold if both flows had vanished.
    // The logarithm makes small ratios as accurate as large ones.
    if (condition.value > 0 && of.value > 0 && per.value > 0)
        return log(of) - log(per) - std::log(condition.value);
    // This form serves values or flows that are 0 or negative, which have no logarithm. The limits
    // keep `size` above 0. For a value of -0.5, `per` = 0.2 and `of` = -0.08, the size is 0.1 and
    // the residual 0.02 / 0.1 = 0.2. `size` is a plain number, so the slopes treat it as constant.
    const double size = std::clamp(std::abs(condition.value), 1e-6, 1e6) * std::max(std::abs(per.value), 1e-9);
    return (of - condition.value * per).chain((of.value - condition.value * per.value) / size, 1 / size);
}

// Undoes the scaling of `measure`, and drops the slopes.
double ColumnEquations::value(const Measure& m) {
    const double scaled = measure(m).value;
    return isUnscaled(m) ? scaled : scaled * (isDuty(m) ? dutyScale_ : flowScale_);
}

// Sums the unscaled measures before dividing, and returns 0 for a ratio whose denominator is 0.
double ColumnEquations::value(const Condition& condition) {
    double of = 0, per = 0;
    for (const Measure& m : condition.of) of += value(m);
    for (const Measure& m : condition.per) per += value(m);
    if (condition.per.empty()) return of;
    return per != 0 ? of / per : 0;
}

// Estimates to first order how much the condition's value changes, unscaled, when the unknowns
// move by `step`, which is indexed by the numbers of the unknowns.
double ColumnEquations::change(const Condition& condition, const Eigen::VectorXd& step) {
    const auto along = [&](const std::vector<Measure>& measures) {
        double total = 0;
        // An unknown may occur several times among the slopes. Adding every entry gives its full
        // effect, so the entries needn't be merged.
        for (const Measure& m : measures)
            for (const auto& [number, slope] : measure(m).slopes)
                total += slope * step[number] * (isUnscaled(m) ? 1 : isDuty(m) ? dutyScale_ : flowScale_);
        return total;
    };
    if (condition.per.empty()) return along(condition.of);
    double per = 0;
    for (const Measure& m : condition.per) per += value(m);
    // This is the quotient rule. With `of` = 6 and `per` = 3 the ratio is 2; changes of 0.6 and
    // 0.15 give (0.6 - 2 * 0.15) / 3 = 0.1.
    return per != 0 ? (along(condition.of) - value(condition) * along(condition.per)) / per : 0;
}

// Collects the state at the present unknowns in unscaled units. `evaluate` comes first, so that
// the flows read below belong to these unknowns.
ColumnSolution ColumnEquations::solution() {
    ColumnSolution s;
    evaluate();
    const int water = problem_.model.water();
    for (int i = 0; i < stages(); ++i) {
        const Leaving& out = leaving(i);
        s.pressure.push_back(stageAt(i).pressure);
        s.temperature.push_back(unknowns[index(temperature(i))]);
        s.liquidTemperature.push_back(leavingTemperature(i).value);
        s.liquid.push_back(out.liquidTotal.value * flowScale_);
        s.vapour.push_back(out.vapourTotal.value * flowScale_);
        s.subcoolingDuty.push_back(dutyScale_ * out.subcooling.value);
        // The subcooling duty is reported separately and taken out here: a total of -100 with -20
        // for subcooling leaves -80. It must already have been appended, because `back()` reads
        // this stage's entry.
        s.duty.push_back(value(Measure{Measure::StageDuty, i}) - s.subcoolingDuty.back());
        // The unknown for free water is a ratio to the water in the stage's liquid: a ratio of 2
        // and a scaled water flow of 0.01 give 0.02. It is read just for stages that allow free
        // water.
        const double free =
            stageAt(i).freeWater ? unknowns[index(freeWater(i))] * unknowns[index(liquid(i, water))] : 0;
        s.freeWater.push_back(free * flowScale_);
        s.decantedWater.push_back(out.decantedWater.value * flowScale_);
        s.x.emplace_back();
        s.y.emplace_back();
        // Without vapour, y is the composition with which the stage would start to boil.
        const double boiling = sum(out.equilibrium).value;
        for (int c = 0; c < components(); ++c) {
            s.x.back().push_back(out.hydrocarbonLiquid[index(c)].value / out.liquidTotal.value);
            // The test also prevents a division by a vapour flow of 0. Dividing by `boiling` makes
            // the fractions add up to 1: equilibrium values of 0.3 and 0.5 become 0.375 and 0.625.
            s.y.back().push_back(out.vapourTotal.value > 0 ? out.vapour[index(c)].value / out.vapourTotal.value
                                                           : out.equilibrium[index(c)].value / boiling);
        }
    }
    for (int j = 0; j < static_cast<int>(problem_.streams.size()); ++j) {
        s.streamFlow.push_back(value(Measure{Measure::StreamFlow, j}));
        s.streamDuty.push_back(value(Measure{Measure::StreamDuty, j}));
    }
    // The factors follow the order of `freeFeeds`, so an entry's position isn't the number of its
    // source.
    for (const int source : problem_.freeFeeds) s.feedFactor.push_back(factorOf(source).value);
    return s;
}

}  // namespace devhost
