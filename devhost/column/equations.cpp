// The flows that leave each stage, and the equations that connect the stages.
#include "devhost/column/equations.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "devhost/thermo/flash.h"

namespace devhost {

namespace {

// Heats throughout this class are divided by this value and their flows by flowScale_, which gives
// them the unit dutyScale_. The flashes take unscaled molar enthalpies, so their callers multiply
// by it again.
constexpr double typicalLatentHeat = 3e7;  // J/kmol, only for scaling

/// Returns a property at temperature T as an expression of T.
template <class Property>
Expression ofTemperature(const Expression& T, Property property) {
    // Evaluating the property on a Dual gives its value and its derivative at T together. The
    // chain rule then passes the derivative on to the unknowns that T depends on.
    const Dual p = property(Dual::variable(T.value));
    return T.chain(p.value, p.slope);
}

}  // namespace

std::string ColumnEquations::contradiction(const ColumnProblem& p) {
    const int stages = static_cast<int>(p.stages.size());
    const auto onColumn = [&](int stage) { return stage >= 0 && stage < stages; };
    // The sections must cover the stages exactly, because the constructor derives the top and
    // bottom stages from them and uses these as indices.
    if (std::accumulate(p.sections.begin(), p.sections.end(), 0) != stages || stages == 0)
        return "The sections don't add up to the stages.";
    if (std::ranges::any_of(p.sections, [](int n) { return n < 1; })) return "A section has no stage.";
    for (const ColumnStage& s : p.stages) {
        // The negated comparison also rejects NaN, which `s.pressure <= 0` would let through. The
        // checks of the flows below do the same.
        if (!(s.pressure > 0) || !std::isfinite(s.pressure)) return "A stage has no pressure.";
        if (!s.efficiency.empty() && static_cast<int>(s.efficiency.size()) != p.model.size())
            return "A stage needs one efficiency per component.";
    }
    double fed = 0;
    for (const ColumnFeed& f : p.feeds) {
        if (!onColumn(f.stage)) return "A feed has no stage.";
        if (static_cast<int>(f.flows.size()) != p.model.size()) return "A feed needs one flow per component.";
        for (const double flow : f.flows) {
            // A component may be absent from a feed, so zero is valid here. The check after the
            // loop requires that the feeds together bring something.
            if (!(flow >= 0) || !std::isfinite(flow)) return "A feed has a negative flow.";
            fed += flow;
        }
        if (!std::isfinite(f.enthalpy)) return "A feed has no enthalpy.";
    }
    if (!(fed > 0)) return "The column has no feed.";
    // A negative destination means that the stream leaves the column, so it isn't an error.
    for (const ColumnStream& s : p.streams)
        if (!onColumn(s.from) || (s.to >= 0 && !onColumn(s.to))) return "A stream has an unknown stage.";
    for (const DesignSpecification& s : p.specifications)
        if (s.varied < 0 || s.varied >= static_cast<int>(p.conditions.size()))
            return "A design specification has no manipulated variable.";
    return "";
}

// The equations keep a reference to the problem, which must outlive them. The order of the steps
// matters: the feed flashes divide by flowScale_, and numberUnknowns() asks isMurphree(), which
// reads bottom_, streamsInto_ and the flashed feeds.
ColumnEquations::ColumnEquations(const ColumnProblem& problem)
    : conditions(problem.conditions), problem_(problem) {
    const int n = stages();
    top_.assign(index(n), 0);
    bottom_.assign(index(n), 0);
    for (int k = 0; k < static_cast<int>(problem.sections.size()); ++k) {
        top_[index(problem.firstStage(k))] = 1;
        bottom_[index(problem.lastStage(k))] = 1;
    }
    streamsInto_.resize(index(n));
    for (std::size_t j = 0; j < problem.streams.size(); ++j)
        if (problem.streams[j].to >= 0) streamsInto_[index(problem.streams[j].to)].push_back(static_cast<int>(j));

    flowScale_ = 0;
    for (const ColumnFeed& f : problem.feeds) flowScale_ += std::accumulate(f.flows.begin(), f.flows.end(), 0.0);
    // Flows are divided by this scale, so a problem without any feed still gets a usable divisor.
    if (!(flowScale_ > 0)) flowScale_ = 1;
    dutyScale_ = flowScale_ * typicalLatentHeat;

    flashFeedsOfMurphreeStages();
    numberUnknowns();
    wet.assign(index(n), false);
    leaving_.resize(index(n));
}

// Numbers the unknowns stage by stage, then those of the streams, the stage duties and the free
// feeds. With 3 components, a first stage with possible free water and a Murphree efficiency has
// its liquid flows at 0 to 2, the ratio at 3, the temperature at 4, free water at 5, vapour flows
// at 6 to 8 and the vapour gain at 9. The next stage starts at 10. The accessors in the header
// rely on this layout.
void ColumnEquations::numberUnknowns() {
    for (int i = 0; i < stages(); ++i) {
        stageStart_.push_back(size_);
        size_ += components() + 2 + (stageAt(i).freeWater ? 1 : 0);
        // No vapour leaves a total condenser, so its vapour has no flows as unknowns.
        const bool murphree = isMurphree(i) && !(i == 0 && problem_.condensesAll());
        murphreeStart_.push_back(murphree ? size_ : -1);
        if (murphree) size_ += components() + 1;
    }
    for (const ColumnStream& s : problem_.streams) {
        // A stream that takes the rest gets no unknown, because its share follows from the other
        // draws. A given duty needs none either.
        share_.push_back(s.rest ? -1 : size_++);
        streamDuty_.push_back(s.duty ? -1 : size_++);
        // A free duty could become positive during the solution, so it counts as possible boiling.
        // The test asks for the vapour of the destination, which may be any stage, so it has to
        // wait until all stages have their numbers.
        const bool mayBoil =
            s.phase == Phase::Liquid && (!s.duty || *s.duty > 0) && s.to >= 0 && vapour(s.to, 0) >= 0;
        boiledStart_.push_back(mayBoil ? size_ : -1);
        if (mayBoil) size_ += components();
    }
    for (const ColumnStage& s : problem_.stages) stageDuty_.push_back(s.duty ? -1 : size_++);
    feedFactor_ = size_;
    size_ += static_cast<int>(problem_.freeFeeds.size());

    unknowns.assign(index(size_), 0);
    // A factor of 1 means the given flow, so free feeds start from the description.
    for (std::size_t f = 0; f < problem_.freeFeeds.size(); ++f) unknowns[index(feedFactor_) + f] = 1;
    rows_.resize(index(size_));
    // Places count the flows of one component down the column and are the same for all components.
    // If only the second of three stages has vapour unknowns, the places are liquid 0, liquid 1,
    // vapour 2 and liquid 3. balanceOf() lists the flows in the same order and uses the places as
    // matrix columns, so change both together. The remaining -1 marks unknowns that aren't
    // component flows.
    place_.assign(index(size_), -1);
    for (int c = 0; c < components(); ++c)
        for (int i = 0, place = 0; i < stages(); ++i) {
            place_[index(liquid(i, c))] = place++;
            if (vapour(i, c) >= 0) place_[index(vapour(i, c))] = place++;
        }
}

void ColumnEquations::flashFeedsOfMurphreeStages() {
    feedVapour_.clear();
    for (const ColumnFeed& f : problem_.feeds) {
        // Every feed gets an entry, even if it stays empty, so that the indices match those of the
        // problem's feeds. An empty entry means that no vapour enters with the feed.
        std::vector<double>& vapour = feedVapour_.emplace_back();
        const double flow = std::accumulate(f.flows.begin(), f.flows.end(), 0.0);
        if (!stageAt(f.stage).murphree || !(flow > 0)) continue;
        const FlashResult state = flashPH(problem_.model, f.flows, stageAt(f.stage).pressure, f.enthalpy / flow);
        if (!(state.vapourFraction > 0)) continue;
        // For example, a feed of 50 that is 0.4 vapour with y = 0.5 brings 10 of the component, or
        // 0.1 if the total feed is 100.
        for (const double y : state.y) vapour.push_back(flow * state.vapourFraction * y / flowScale_);
    }
}

/// Whether the stage has a Murphree efficiency. Without entering vapour, as in most reboilers, it has no meaning.
bool ColumnEquations::isMurphree(int i) const {
    return stageAt(i).murphree && !stageAt(i).efficiency.empty() && vapourEnters(i);
}

bool ColumnEquations::vapourEnters(int i) const {
    for (std::size_t f = 0; f < feedVapour_.size(); ++f)
        if (problem_.feeds[f].stage == i && !feedVapour_[f].empty()) return true;
    // Above the bottom of a section, vapour comes from the stage below. At the bottom, it takes a
    // vapour stream or a partly vaporised feed; a heated liquid return doesn't count.
    return !isBottom(i) ||
           std::ranges::any_of(streamsInto_[index(i)], [&](int j) { return streamAt(j).phase == Phase::Vapour; });
}

// Counts the unknowns that have no balance or equilibrium equation of their own. Each needs one
// condition, which otherRows() writes into its row.
int ColumnEquations::freeQuantities() const {
    const auto given = [](int number) { return number >= 0; };
    return static_cast<int>(std::ranges::count_if(share_, given) + std::ranges::count_if(streamDuty_, given) +
                            std::ranges::count_if(stageDuty_, given)) +
           static_cast<int>(problem_.freeFeeds.size());
}

/// Calculates the component flows that leave a stage, and the shares of liquid and vapour that remain after its
/// draws.
void ColumnEquations::splitFlows(int i) {
    // Reads only the unknowns of this stage, so the stages can be split in any order. Methods that
    // look at neighbours or streams need all stages to be split first.
    Leaving& out = leaving(i);
    const ColumnStage& stage = stageAt(i);
    const int water = problem_.model.water();
    const Expression S = variable(ratio(i)), T = variable(temperature(i));
    // The reset also returns the remaining shares to 1. Without it, the draws would be subtracted
    // again in each evaluation.
    out = Leaving{};
    for (int c = 0; c < components(); ++c) {
        const Expression all = variable(liquid(i, c));
        out.hydrocarbonLiquid.push_back(all);
        out.liquid.push_back(all);
        // The unknown is the free part of the stage's water. With 0.2 water, a free part of 0.75
        // and 0.8 decanted, 0.05 stays dissolved, 0.12 leaves the column and 0.03 runs down.
        // Without a decanter, `liquid` keeps all 0.2, so the free water moves with the
        // hydrocarbons.
        if (c == water && stage.freeWater) {
            const Expression free = variable(freeWater(i)) * all;
            out.hydrocarbonLiquid.back() -= free;
            if (stage.decanted > 0) {
                // Below the bottom stage of a section there is no stage to receive reflux water,
                // so all free water is decanted.
                const double leaves = isBottom(i) ? 1 : stage.decanted;
                out.liquid.back() -= free;
                out.decantedWater = leaves * free;
                out.refluxWater = (1 - leaves) * free;
            }
        }
        Expression K = ofTemperature(T, [&](auto t) { return problem_.model.kValue(c, t, stage.pressure); });
        if (!stage.efficiency.empty() && !stage.murphree) K = stage.efficiency[index(c)] * K;
        // These are K times flows, not mole fractions. Their sum equals the liquid total when the
        // liquid boils, so multiplying by the ratio S gives the vapour flows, and S is total
        // vapour over total liquid.
        out.equilibrium.push_back(K * out.hydrocarbonLiquid.back());
        out.vapour.push_back(vapour(i, c) >= 0 ? variable(vapour(i, c)) : S * out.equilibrium.back());
    }
    // Two liquid draws with shares 0.3 and 0.2 leave 0.5 for the stage below or for a stream that
    // takes the rest. That stream is skipped here because its share is this result.
    for (std::size_t j = 0; j < problem_.streams.size(); ++j)
        if (problem_.streams[j].from == i && !problem_.streams[j].rest)
            (problem_.streams[j].phase == Phase::Liquid ? out.liquidRest : out.vapourRest) -=
                variable(share(static_cast<int>(j)));
}

Expression ColumnEquations::leavingTemperature(int i) const {
    const ColumnStage& stage = stageAt(i);
    // A fixed temperature has no slopes, so the leaving heat then doesn't respond to the stage's
    // temperature. It takes precedence over a temperature difference.
    if (stage.subcooledTo) return *stage.subcooledTo;
    return variable(temperature(i)) - stage.subcooledBy.value_or(0.0);
}

Expression ColumnEquations::liquidHeatAt(const std::vector<Expression>& flows, const Expression& T) const {
    Expression heat;
    for (int c = 0; c < components(); ++c)
        heat += flows[index(c)] *
                ofTemperature(T, [&](auto t) { return problem_.model.liquidEnthalpy(c, t) / typicalLatentHeat; });
    return heat;
}

// Needs the result of splitFlows() for the same stage, and completes it with totals and heats.
void ColumnEquations::heatFlows(int i) {
    Leaving& out = leaving(i);
    const Expression T = variable(temperature(i));
    out.liquidTotal = sum(out.hydrocarbonLiquid);
    out.vapourTotal = sum(out.vapour);
    std::vector<Expression> standing = out.liquid;
    if (stageAt(i).freeWater) {
        const int water = problem_.model.water();
        // Puts back the water that splitFlows() took out for the decanter, because it still stands
        // on the stage. Without a decanter both terms are zero and `liquid` already contains it.
        standing[index(water)] += out.decantedWater + out.refluxWater;
        const Expression perMole = ofTemperature(leavingTemperature(i), [&](auto t) {
            return problem_.model.liquidEnthalpy(water, t) / typicalLatentHeat;
        });
        out.decantedHeat = out.decantedWater * perMole;
        out.refluxWaterHeat = out.refluxWater * perMole;
    }
    out.stageHeat = liquidHeatAt(standing, T);
    const bool subcooled = stageAt(i).subcooledTo || stageAt(i).subcooledBy;
    // The second calculation is skipped where the same liquid leaves at the stage's temperature.
    out.liquidHeat =
        subcooled || stageAt(i).freeWater ? liquidHeatAt(out.liquid, leavingTemperature(i)) : out.stageHeat;
    // Negative when the liquid is cooled. Added to the stage heat, it gives the heat of all
    // leaving liquid, which is what the heat balance subtracts.
    if (subcooled) out.subcooling = out.liquidHeat + out.decantedHeat + out.refluxWaterHeat - out.stageHeat;
    for (int c = 0; c < components(); ++c)
        out.vapourHeat += out.vapour[index(c)] * ofTemperature(T, [&](auto t) {
                              return problem_.model.vapourEnthalpy(c, t) / typicalLatentHeat;
                          });
}

Expression ColumnEquations::shareOf(int j) {
    return streamAt(j).rest ? restOf(streamAt(j).from, streamAt(j).phase) : variable(share(j));
}

Expression ColumnEquations::dutyOf(int j) const {
    // With a total feed of 100, dutyScale_ is 3e9, so a given duty of 6e8 becomes 0.2.
    return streamDuty(j) >= 0 ? variable(streamDuty(j)) : Expression(*streamAt(j).duty / dutyScale_);
}

/// Returns the enthalpy with which the stream leaves its stage.
Expression ColumnEquations::heatOf(int j) {
    const Leaving& out = leaving(streamAt(j).from);
    return shareOf(j) * (streamAt(j).phase == Phase::Liquid ? out.liquidHeat : out.vapourHeat);
}

/// Returns the enthalpy of the stream at temperature T after its heater, at the pressure of the stage that it
/// leaves. The slopes are exact for a liquid that doesn't boil. Otherwise they leave out the effect of the
/// composition on the phase split, which costs only an iteration or two.
Expression ColumnEquations::heatAfterHeater(int j, const Expression& T) {
    const ColumnStream& stream = streamAt(j);
    const std::vector<Expression>& flows =
        stream.phase == Phase::Liquid ? leaving(stream.from).liquid : leaving(stream.from).vapour;
    std::vector<double> z;
    for (const Expression& f : flows) z.push_back(f.value);
    const double P = stageAt(stream.from).pressure;
    const FlashResult state = flashTP(problem_.model, z, T.value, P);
    if (state.vapourFraction <= 0) return shareOf(j) * liquidHeatAt(flows, T);
    constexpr double step = 0.01;
    // A forward difference at constant composition, which includes the heat of further
    // vaporisation.
    const double rise = (flashTP(problem_.model, z, T.value + step, P).enthalpy - state.enthalpy) / step;
    const double total = std::accumulate(z.begin(), z.end(), 0.0);
    Expression heat;
    for (int c = 0; c < components(); ++c) {
        // The part of this component that is vapour. With 0.2 in a total of 1, a vapour fraction
        // of 0.5 and y = 0.3, it is 0.75. An absent component would divide by zero.
        const double inVapour =
            z[index(c)] > 0 ? state.vapourFraction * state.y[index(c)] * total / z[index(c)] : 0;
        heat.add(flows[index(c)],
                 (problem_.model.liquidEnthalpy(c, T.value) + inVapour * problem_.model.latentHeat(c, T.value)) /
                     typicalLatentHeat);
    }
    // The value at T is already in the sum, so this term has value 0 and adds only the slope with
    // temperature.
    heat += T.chain(0, rise * total / typicalLatentHeat);
    return shareOf(j) * heat;
}

double ColumnEquations::temperatureAfterHeater(int j) {
    const ColumnStream& stream = streamAt(j);
    const Leaving& out = leaving(stream.from);
    std::vector<double> z;
    for (const Expression& f : stream.phase == Phase::Liquid ? out.liquid : out.vapour) z.push_back(f.value);
    const double flow = shareOf(j).value * std::accumulate(z.begin(), z.end(), 0.0);
    const double T = stream.phase == Phase::Liquid ? leavingTemperature(stream.from).value
                                                   : unknowns[index(temperature(stream.from))];
    // Without flow there is no molar enthalpy, and without duty the stream keeps the temperature
    // with which it left its stage.
    if (!(flow > 0) || dutyOf(j).value == 0) return T;
    // heatOf() already contains the stream's share, so the divisor must be the stream's flow and
    // not the whole flow of the stage.
    const double h = (heatOf(j).value + dutyOf(j).value) / flow * typicalLatentHeat;
    return flashPH(problem_.model, z, stageAt(stream.from).pressure, h).T;
}

Expression ColumnEquations::factorOf(int source) const {
    const auto free = std::ranges::find(problem_.freeFeeds, source);
    // Feeds with the same source share one factor, so they grow and shrink together.
    if (free == problem_.freeFeeds.end()) return 1.0;
    return variable(feedFactor(static_cast<int>(free - problem_.freeFeeds.begin())));
}

/// Returns the flow of a component in all vapour that enters a stage: from below, in streams, boiling returns and
/// feeds.
Expression ColumnEquations::enteringVapour(int i, int c) {
    Expression entering;
    if (!isBottom(i)) entering = leaving(i + 1).vapourRest * leaving(i + 1).vapour[index(c)];
    for (const int j : streamsInto_[index(i)]) {
        const Leaving& from = leaving(streamAt(j).from);
        if (streamAt(j).phase == Phase::Vapour) entering += shareOf(j) * from.vapour[index(c)];
        // A heated liquid counts with the part that has boiled, which is an unknown of its own.
        if (boiled(j, c) >= 0) entering += shareOf(j) * variable(boiled(j, c)) * from.liquid[index(c)];
    }
    for (std::size_t f = 0; f < feedVapour_.size(); ++f)
        if (problem_.feeds[f].stage == i && !feedVapour_[f].empty())
            entering.add(factorOf(problem_.feeds[f].source), feedVapour_[f][index(c)]);
    return entering;
}

/// Writes the component balances: feeds, liquid from above, vapour from below and entering streams equal the
/// leaving flows.
void ColumnEquations::componentRows() {
    // Each row is what enters minus what leaves. balanceComponents() calls this after splitFlows()
    // alone, so these rows must not use totals or heats from heatFlows(). They must also stay
    // linear in the component flows while the other unknowns are constant.
    for (int i = 0; i < stages(); ++i)
        for (int c = 0; c < components(); ++c) {
            Expression& row = rows_[index(liquid(i, c))];
            const Leaving& out = leaving(i);
            row = Expression();
            row -= variable(liquid(i, c));
            row -= out.vapour[index(c)];
            // The implicit form of a time step: the change since the held state, times the ratio
            // of residence time to step.
            if (holdup_ > 0) row.add(held_[index(liquid(i, c))] - variable(liquid(i, c)), holdup_);
            if (!isTop(i)) row += leaving(i - 1).liquidRest * leaving(i - 1).liquid[index(c)];
            // `liquid` leaves this water out, so it is added separately. Decanted water appears in
            // no row, which is how it leaves the column.
            if (!isTop(i) && c == problem_.model.water()) row += leaving(i - 1).refluxWater;
            if (!isBottom(i)) row += leaving(i + 1).vapourRest * leaving(i + 1).vapour[index(c)];
            for (const int j : streamsInto_[index(i)]) {
                const Leaving& from = leaving(streamAt(j).from);
                row += shareOf(j) * (streamAt(j).phase == Phase::Liquid ? from.liquid : from.vapour)[index(c)];
            }
            if (vapour(i, c) >= 0) {
                // The mean of the equilibrium vapour and the entering vapour (scaled to the same flow), weighted
                // by the efficiency.
                const double efficiency = stageAt(i).efficiency[index(c)];
                Expression& gain = rows_[index(vapour(i, c))];
                // With an efficiency of 0.7, equilibrium vapour of 0.10 and scaled entering vapour
                // of 0.06, the vapour flow becomes 0.07 + 0.018 = 0.088.
                gain = efficiency * (variable(ratio(i)) * out.equilibrium[index(c)]) - out.vapour[index(c)];
                gain += (1 - efficiency) * (variable(vapourGain(i)) * enteringVapour(i, c));
            }
        }
    // The feeds follow in a loop of their own because the loop above resets the rows.
    for (const ColumnFeed& f : problem_.feeds) {
        const Expression factor = factorOf(f.source);
        for (int c = 0; c < components(); ++c)
            rows_[index(liquid(f.stage, c))].add(factor, f.flows[index(c)] / flowScale_);
    }
}

/// Writes the share of each component that has boiled in a heated liquid, which is flashed at the pressure of the
/// stage that it enters. Other liquids don't boil. The flash returns no slopes, so they are calculated from
/// differences.
void ColumnEquations::boilingRows(int j) {
    // Without heating or flow, the row is just the unknown, so the solution sets the boiled share
    // to 0.
    for (int c = 0; c < components(); ++c) rows_[index(boiled(j, c))] = variable(boiled(j, c));
    const std::vector<Expression>& liquid = leaving(streamAt(j).from).liquid;
    const Expression total = sum(liquid), flow = shareOf(j) * total;
    if (!(dutyOf(j).value > 0) || !(flow.value > 0)) return;

    // The variables of the flash: mole fractions, then molar enthalpy.
    std::vector<Expression> state;
    for (const Expression& one : liquid) state.push_back(one / total);
    state.push_back((heatOf(j) + dutyOf(j)) / flow);
    // Flashes the state with one variable moved and returns the part of each component that is
    // vapour. The fractions aren't normalised after the move, so their sum enters the result.
    const auto inVapour = [&](std::size_t moved, double step) {
        std::vector<double> z;
        for (const Expression& e : state) z.push_back(e.value);
        z[moved] += step;
        const double enthalpy = z.back() * typicalLatentHeat;
        z.pop_back();
        const FlashResult found = flashPH(problem_.model, z, stageAt(streamAt(j).to).pressure, enthalpy);
        const double all = std::accumulate(z.begin(), z.end(), 0.0);
        for (std::size_t c = 0; c < z.size(); ++c)
            z[c] = z[c] > 0 ? found.vapourFraction * found.y[c] * all / z[c] : 0;
        return z;
    };
    constexpr double step = 1e-7;
    const std::vector<double> shares = inVapour(0, 0);
    for (int c = 0; c < components(); ++c) rows_[index(boiled(j, c))] -= shares[index(c)];
    // One flash per variable, besides the one for the base state: 12 flashes for 10 components.
    // The chain rule carries the differences to the unknowns behind each variable.
    for (std::size_t k = 0; k < state.size(); ++k) {
        const std::vector<double> moved = inVapour(k, step);
        for (int c = 0; c < components(); ++c)
            rows_[index(boiled(j, c))] -= state[k].chain(0, (moved[index(c)] - shares[index(c)]) / step);
    }
}

/// Mixes the equilibrium vapour of a total condenser with the entering vapour, as a Murphree efficiency does. The
/// vapour has no flow, but determines the temperature at which the liquid would start to boil. With the same
/// efficiency for all components, this is the temperature without an efficiency.
void ColumnEquations::mixVapourOfTotalCondenser() {
    // Applies where the top stage has an efficiency but no vapour unknowns. It needs the liquid
    // total from heatFlows() and must run before otherRows() uses the equilibrium.
    if (!isMurphree(0) || vapour(0, 0) >= 0) return;
    std::vector<Expression> entering;
    for (int c = 0; c < components(); ++c) entering.push_back(enteringVapour(0, c));
    // Scales the entering vapour to the sum that the equilibrium vapour has at the boiling point.
    // The mixture then has the right sum exactly when the equilibrium vapour has it, if the
    // efficiencies are equal.
    const Expression scale = leaving(0).liquidTotal / sum(entering);
    for (int c = 0; c < components(); ++c) {
        const double efficiency = stageAt(0).efficiency[index(c)];
        Expression& y = leaving(0).equilibrium[index(c)];
        y = efficiency * y + (1 - efficiency) * (scale * entering[index(c)]);
    }
}

/// Writes the other equations of each stage, then the conditions.
void ColumnEquations::otherRows() {
    for (int i = 0; i < stages(); ++i) {
        const Leaving& out = leaving(i);
        // Without a Murphree efficiency, the vapour's mole fractions add up to 1. With one, the vapour's flows are
        // unknowns, and their sum determines its ratios to the stage's liquid and to the entering vapour.
        if (vapour(i, 0) < 0) {
            rows_[index(ratio(i))] = log(sum(out.equilibrium)) - log(out.liquidTotal);
        } else {
            rows_[index(ratio(i))] = log(out.vapourTotal) - log(variable(ratio(i)) * out.liquidTotal);
            Expression entering;
            for (int c = 0; c < components(); ++c) entering += enteringVapour(i, c);
            rows_[index(vapourGain(i))] = log(out.vapourTotal) - log(variable(vapourGain(i)) * entering);
        }

        if (stageAt(i).freeWater) {
            const Expression dissolved = out.hydrocarbonLiquid[index(problem_.model.water())];
            // On a wet stage, the dissolved fraction times waterActivity must be 1. On a dry one,
            // the residual is the free part itself, which drives it to 0. separateWater() decides
            // which applies.
            rows_[index(freeWater(i))] =
                wet[index(i)] ? waterActivity * dissolved / out.liquidTotal - 1.0 : variable(freeWater(i));
        }

        Expression& heat = rows_[index(temperature(i))];
        heat = Expression() - out.stageHeat - out.subcooling - out.vapourHeat;
        // For this row, held_ contains the heat of the stage's liquid, not a temperature; see
        // holdLiquid().
        if (holdup_ > 0) heat.add(held_[index(temperature(i))] - out.stageHeat, holdup_);
        heat += stageDuty(i) >= 0 ? variable(stageDuty(i)) : Expression(*stageAt(i).duty / dutyScale_);
        if (!isTop(i))
            heat += leaving(i - 1).liquidRest * leaving(i - 1).liquidHeat + leaving(i - 1).refluxWaterHeat;
        if (!isBottom(i)) heat += leaving(i + 1).vapourRest * leaving(i + 1).vapourHeat;
        for (const int j : streamsInto_[index(i)]) heat += heatOf(j) + dutyOf(j);
        // The boiled shares need the heats of the stage that the stream leaves, which evaluate()
        // has calculated for all stages by now.
        for (const int j : streamsInto_[index(i)])
            if (boiled(j, 0) >= 0) boilingRows(j);
    }
    for (const ColumnFeed& f : problem_.feeds)
        rows_[index(temperature(f.stage))].add(factorOf(f.source), f.enthalpy / dutyScale_);

    std::size_t next = 0;
    // Conditions go in order into the rows of the free quantities. If share_ is {-1, 40}, the
    // first condition goes to row 40. The row only gives it a number: the condition needn't
    // involve that unknown.
    const auto place = [&](int row) {
        if (row >= 0 && next < conditions.size()) rows_[index(row)] = residual(conditions[next++]);
    };
    for (const int row : share_) place(row);
    for (const int row : streamDuty_) place(row);
    for (const int row : stageDuty_) place(row);
    for (std::size_t f = 0; f < problem_.freeFeeds.size(); ++f) place(feedFactor(static_cast<int>(f)));
}

void ColumnEquations::holdLiquid(double share) {
    holdup_ = share;
    // The copy stays fixed while the solver changes the unknowns, so the equations keep referring
    // to the start of the time step.
    held_ = unknowns;
    for (int i = 0; i < stages(); ++i) {
        splitFlows(i);
        heatFlows(i);
        // The energy balance compares heats, so the temperature's entry is replaced by the heat of
        // the liquid.
        held_[index(temperature(i))] = leaving(i).stageHeat.value;
    }
}

// Splitting comes first, because the rows read the flows of neighbours and stream sources, and
// otherRows() comes last, because it needs heats and the mixed equilibrium. The returned rows are
// overwritten by the next evaluation, and the component rows also by balanceComponents().
const std::vector<Expression>& ColumnEquations::evaluate() {
    for (int i = 0; i < stages(); ++i) splitFlows(i);
    for (int i = 0; i < stages(); ++i) heatFlows(i);
    componentRows();
    mixVapourOfTotalCondenser();
    otherRows();
    return rows_;
}

}  // namespace devhost
