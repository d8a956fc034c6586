/*
 * Builds a ColumnReading from the solver arrays: stages, feeds, streams, conditions and starting
 * values. readColumn runs a Reader once and hands the result to readSpecifications, which looks up
 * and changes conditions that are already there. The reading steps share r_ and mostly append to
 * its lists. Streams and conditions are known by their position, so the order of the steps is part
 * of the result. A duty is either a number stored in its stage or stream, or it's free, and then a
 * condition may fix it.
 */
#include "devhost/column/read_column.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>

#include "block/column_specs.h"
#include "block/connections.h"
#include "block/flows.h"
#include "block/products.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "devhost/host/host.h"
#include "host/hdb.h"

namespace devhost {

using namespace tower;

namespace {

constexpr Int heaterVaried = -1;  // Ntcm11::StageDutyFlag

class Reader {
  public:
    explicit Reader(const SolverArrays& arrays) : a_(arrays) {}

    // readConnections must precede readProducts, because connection i has to be stream i - 1.
    // wholeDistillate searches the stream list, so readEndsOfMainColumn needs that list complete.
    // readHeat clears duties that readStages has stored, and readStart sizes its flows by the
    // final number of streams.
    ColumnReading read() {
        readStages();
        readFeeds();
        readConnections();
        readProducts();
        readEndsOfMainColumn();
        readHeat();
        readStageFlows();
        readStart();
        return r_;
    }

  private:
    using Home = SpecifiedFlows::Home;

    Real flow(Home home, Int i) const { return a_.rwork(CU_NTCM17[home.value])[i]; }
    Basis basis(Home home, Int i) const { return basisOf(a_.iwork(CU_NTCM17[home.basis])[i]); }
    Int pair() const { return a_.block.ints(ColumnSpecCode)[1]; }
    bool singleStage() const { return a_.sectionStages[0] == 1; }

    // With per, value is the ratio of the sum of of to the sum of per; without it, value is the
    // sum itself. Conditions are only appended, since conditionOn and DesignSpecification::varied
    // refer to them by position.
    void addCondition(std::vector<Measure> of, double value, std::vector<Measure> per = {}) {
        r_.problem.conditions.push_back({std::move(of), value, std::move(per)});
    }

    void readStages();
    void readFeeds();
    void freeFeed(Int feed);
    void readConnections();
    void readProducts();
    void addSideProduct(Int stage, Int phase);
    void readEndsOfMainColumn();
    void readHeat();
    void readStageFlows();
    void readStart();

    const SolverArrays& a_;
    ColumnReading r_;
};

void Reader::readStages() {
    ColumnProblem& p = r_.problem;
    std::vector<Component> components;
    for (Int c = 0; c < a_.components; ++c) components.push_back(model()[fromZero(a_.componentList[c])]);
    p.model = PropertyModel(std::move(components));
    for (Int k = 0; k < a_.sections; ++k) p.sections.push_back(static_cast<int>(a_.sectionStages[k]));

    const bool waterOnStages = isTrue(CU_NTCM13[Ntcm13::StageFreeWater]) && p.model.water() >= 0;
    const bool efficiencies = isTrue(CU_NTCM23[Ntcm23::Vaporization]) || isTrue(CU_NTCM23[Ntcm23::Murphree]);
    const auto efficiency = a_.rwork(CU_NTCM23[Ntcm23::Efficiency]);
    for (Int i = 1; i <= a_.stages; ++i) {
        ColumnStage stage;
        stage.pressure = a_.pressure[i];
        stage.duty = orZero(a_.stageDuty[i]);
        if (waterOnStages && a_.freeWaterMark[i] == 1) {
            stage.freeWater = true;
            stage.decanted = a_.block.ints(WaterDrawItem)[i] > 0 ? 1 : 0;
        }
        if (efficiencies && a_.iwork(CU_NTCM23[Ntcm23::StageFlag])[i] != 0) {
            // The table lists the components of one stage before those of the next: with 5
            // components, stage 3 starts at (3 - 1) * 5 + 1 = 11.
            for (Int c = 1; c <= a_.components; ++c)
                stage.efficiency.push_back(efficiency[(i - 1) * a_.components + c]);
            stage.murphree = isTrue(CU_NTCM23[Ntcm23::Murphree]);
        }
        p.stages.push_back(std::move(stage));
    }

    ColumnStage& top = p.stages.front();
    if (isTrue(CU_NTCM13[Ntcm13::DecantOnTop]) && p.model.water() >= 0) {
        const Real refluxed = CU_NTCM12[Ntcm12::WaterRefluxRatio];
        top.freeWater = true;
        // A ratio of 3 means that 3 parts return for 1 part that leaves, so the decanted share is
        // 1 / (1 + 3) = 0.25. If the ratio is absent, zero or negative, the share is 1. This
        // replaces what the loop has set for the top stage.
        top.decanted = given(refluxed) && refluxed > 0 ? 1 / (1 + refluxed) : 1;
    }
    if (a_.block.integer(CondenserType) == Condenser::Subcooled) {
        const Real temperature = a_.rwork(CU_NTCM19[Ntcm19::SubcooledTemperature])[1],
                   degrees = a_.rwork(CU_NTCM19[Ntcm19::DegreesSubcooled])[1];
        if (given(temperature))
            top.subcooledTo = temperature;
        else if (given(degrees))
            top.subcooledBy = degrees;
    }
}

/// Reads the feeds. The part of a feed that enters a stage remains a separate feed, so that its flow can be varied
/// or compared. Other flows that the set-up steps have added to a stage are one feed of that stage.
void Reader::readFeeds() {
    const std::size_t n = a_.components;
    // What the arrays say enters one stage. take subtracts the named feeds from flows and
    // enthalpy, while total keeps the original sum as the scale for tolerances.
    struct Arriving {
        std::vector<double> flows;
        double enthalpy = 0, total = 0;
    };
    std::vector<Arriving> stages(a_.stages);
    // Rows exist only for stages whose mark is 0, so the row advances separately from the stage.
    // With marks 0, 1, 0 and 3 components, stage 3 reads entries 4 to 6.
    Int row = 0;
    for (Int i = 1; i <= a_.stages; ++i) {
        Arriving& stage = stages[i - 1];
        stage.flows.assign(n, 0);
        if (a_.feedMark[i] != 0) continue;
        for (std::size_t c = 0; c < n; ++c)
            stage.total += stage.flows[c] = a_.feedRows[row * a_.components + static_cast<Int>(c) + 1];
        stage.enthalpy = a_.feedEnthalpy[i];
        ++row;
    }

    // Separates one phase of a named feed from the flows of its stage. What it takes is subtracted
    // there, so that the remainder collected afterwards doesn't count it twice.
    const auto take = [&](Int feed, Ntcm28 place, Ntcm28 composition, Ntcm28 molarEnthalpy, Real flow) {
        const Int i = a_.iwork(CU_NTCM28[place])[feed];
        if (i > a_.stages || !(flow > 0)) return;
        const auto z = a_.rwork(CU_NTCM28[composition]).from((feed - 1) * a_.components + 1);
        ColumnFeed part{fromZero(i), std::vector<double>(n), flow * a_.rwork(CU_NTCM28[molarEnthalpy])[feed],
                        fromZero(feed)};
        for (std::size_t c = 0; c < n; ++c) part.flows[c] = flow * z[static_cast<Int>(c) + 1];
        // A stage number below 1 means that this part bypasses the stages. It's kept apart for
        // productTakesPartOf, and nothing is subtracted from a stage.
        if (i < 1) return r_.problem.passing.push_back(std::move(part));
        Arriving& stage = stages[i - 1];
        // If the stage receives less of a component than this part would bring, the part isn't
        // separated, and its flow stays in the stage's remainder. The tolerance absorbs rounding:
        // with a total of 1000 it's 1e-6.
        for (std::size_t c = 0; c < n; ++c)
            if (part.flows[c] > stage.flows[c] + 1e-9 * stage.total) return;  // changed since it was flashed
        for (std::size_t c = 0; c < n; ++c) stage.flows[c] -= part.flows[c];
        stage.enthalpy -= part.enthalpy;
        std::vector<ColumnFeed>& feeds = r_.problem.feeds;
        // Comparing with the last feed is enough, because the two phases of a feed are taken one
        // after the other.
        if (feeds.empty() || feeds.back().source != part.source || feeds.back().stage != part.stage)
            return feeds.push_back(std::move(part));
        // Two phases that enter the same stage are one feed, since at the stage's pressure they split differently.
        for (std::size_t c = 0; c < n; ++c) feeds.back().flows[c] += part.flows[c];
        feeds.back().enthalpy += part.enthalpy;
    };
    for (Int f = 1; f <= materialFeedCount(); ++f) {
        // A flow of 100 with a vapour fraction of 0.3 gives 30 of vapour and leaves 70 of liquid.
        // A feed of one phase gives a zero flow for the other, which take drops.
        const Real flow = a_.rwork(CU_NTCM11[Ntcm11::FeedFlow])[f],
                   vapour = flow * a_.rwork(CU_NTCM28[Ntcm28::VapourFraction])[f];
        take(f, Ntcm28::VapourStage, Ntcm28::VapourComposition, Ntcm28::VapourEnthalpy, vapour);
        take(f, Ntcm28::LiquidStage, Ntcm28::LiquidComposition, Ntcm28::LiquidEnthalpy, flow - vapour);
        if (CU_NCFMNV[Ncfmnv::ChangedFeeds] > 0 && a_.iwork(CU_NCFMNV[Ncfmnv::FeedMark])[f] == 1) freeFeed(f);
    }
    // Collects what no named feed has claimed. Negative residues of the subtraction become zero,
    // and a sum within the tolerance is dropped, so a fully claimed stage adds no feed here.
    // Source -1 marks a feed without a number of its own.
    for (Int i = 1; i <= a_.stages; ++i) {
        Arriving& stage = stages[i - 1];
        double left = 0;
        for (double& component : stage.flows) left += component = std::max(component, 0.0);
        if (left > 1e-9 * stage.total) r_.problem.feeds.push_back({fromZero(i), stage.flows, stage.enthalpy, -1});
    }
}

// Makes a feed's flow a variable and adds the condition that fixes it. The plain form measures the
// flow alone, so conditionOn can find it for a design specification; the form with a ratio has a
// divisor and isn't found.
void Reader::freeFeed(Int feed) {
    r_.problem.freeFeeds.push_back(fromZero(feed));
    const Real ratio = a_.rwork(CU_NCFMNV[Ncfmnv::Ratio])[feed];
    if (!given(ratio)) {
        addCondition({{Measure::FeedFlow, fromZero(feed)}}, a_.rwork(CU_NTCM11[Ntcm11::FeedFlow])[feed]);
        return;
    }
    // Liquid that bypasses the stages has a number below 1 and is treated as entering stage 1, so
    // that sectionOf gets the number of a stage.
    const Int stage = std::max<Int>(a_.iwork(CU_NTCM28[Ntcm28::LiquidStage])[feed], 1);
    const Int bottom = a_.lastStage(a_.sectionOf(stage));
    addCondition({{Measure::FeedFlow, fromZero(feed), Basis::Mass}}, ratio,
                 {{Measure::RunningOn, fromZero(bottom), Basis::LiquidVolume}});
}

void Reader::readConnections() {
    const auto& block = a_.block;
    const auto varied = a_.iwork(CU_NTCM18[Ntcm18::VariedList]);
    const Int variedCount = CU_NTCM18[Ntcm18::VariedConnections];
    // The only connection of a plain column isn't part of the tower. This solver doesn't need its small flow.
    const bool placeholder = a_.sections == 1 && block.count(Pumparounds) == 0;
    for (Int i = 1; i <= a_.connections; ++i) {
        const int j = fromZero(i);
        // Converts stage numbers within a section to numbers in the whole column: if a section
        // starts at stage 21, its stage 3 is 21 + 3 - 1 = 23.
        const Int from = a_.firstStage(block.ints(FromSection)[i]) + block.ints(FromStage)[i] - 1,
                  to = a_.firstStage(block.ints(ToSection)[i]) + block.ints(ToStage)[i] - 1;
        const Int arrival = block.ints(ConnectionClass)[i], known = block.ints(ConnectionSpec)[i];
        const Int variedHeater =
            a_.iwork(CU_NTCM27[Ntcm27::DutyVaryKind])[i] == 1 || a_.iwork(CU_NTCM27[Ntcm27::HeaterVary])[i] == 1;
        ColumnStream stream{fromZero(from), block.ints(ConnectionPhase)[i] == 1 ? Phase::Vapour : Phase::Liquid,
                            fromZero(to), arrival == Arrival::WholeLiquid || arrival == Arrival::WholeVapour,
                            orZero(block.reals(ConnectionDuty)[i])};

        // A stream that takes the whole phase gets no flow condition, since its flow is whatever
        // is there. The comparison relies on the order of the ConnectionGiven values: those with a
        // given flow lie below DutyAndTemperature.
        const bool hasFlow =
            !stream.rest && known < ConnectionGiven::DutyAndTemperature &&
            std::find(varied.data(), varied.data() + variedCount, i) == varied.data() + variedCount;
        if (hasFlow)
            addCondition({{Measure::StreamFlow, j, basis(SpecifiedFlows::connection, i)}},
                         placeholder ? 0 : flow(SpecifiedFlows::connection, i));

        const bool byTemperature =
            known == ConnectionGiven::FlowAndTemperature || known == ConnectionGiven::DutyAndTemperature;
        const bool byChange = known == ConnectionGiven::FlowAndChange || known == ConnectionGiven::DutyAndChange;
        if (byTemperature)
            addCondition({{Measure::StreamTemperature, j}}, block.reals(ConnectionGivenTemperature)[i]);
        if (byChange) addCondition({{Measure::StreamHeating, j}}, block.reals(ConnectionGivenChange)[i]);
        // With a flow and a temperature or change given, the duty is a result and must be free.
        // With a duty given, the number stays in the stream, and the temperature or change
        // determines the flow.
        const bool heaterFollows =
            known == ConnectionGiven::FlowAndTemperature || known == ConnectionGiven::FlowAndChange;
        if (heaterFollows) {
            stream.duty.reset();
        } else if (variedHeater) {
            // The value must be copied into the condition before the reset. variedCondition can
            // find a duty only as a condition, not as a number in the stream.
            addCondition({{Measure::StreamDuty, j}}, *stream.duty);
            stream.duty.reset();
        }
        if (i == CU_CRUDE2[Crude2::BypassConnection]) r_.overflash = j;
        r_.problem.streams.push_back(stream);
    }
}

// Adds one stream for a stage and phase, however many products are listed there. Either the draw
// itself is fixed, or the flow that goes on past it; if that flow is given, readStageFlows adds
// the condition.
void Reader::addSideProduct(Int stage, Int phase) {
    const bool vapour = phase == tower::Phase::Vapour || phase == tower::Phase::TotalVapour;
    auto& products = vapour ? r_.vapourProducts : r_.liquidProducts;
    if (products.contains(stage)) return;
    const int j = static_cast<int>(r_.problem.streams.size());
    products[stage] = j;
    r_.problem.streams.push_back({fromZero(stage), vapour ? Phase::Vapour : Phase::Liquid});

    const Home home = vapour ? SpecifiedFlows::vapourProduct : SpecifiedFlows::liquidProduct;
    const bool whole = phase == tower::Phase::TotalLiquid || phase == tower::Phase::TotalVapour;
    if (given(flow(home, stage)) && !whole) {
        addCondition({{Measure::StreamFlow, j, basis(home, stage)}}, flow(home, stage));
        return;
    }
    // The flow to the next stage may be given instead.
    if (!given(flow(vapour ? SpecifiedFlows::stageVapour : SpecifiedFlows::stageLiquid, stage)))
        addCondition({{vapour ? Measure::RisingOn : Measure::RunningOn, fromZero(stage)}}, 0);
}

void Reader::readProducts() {
    const Int bottom = a_.lastStage(1);
    for (Int p = 1; p <= materialProductCount(); ++p) {
        const Int stage = a_.block.ints(ProductStage)[p], phase = plainPhase(a_.block, p);
        if (!given(stage) || stage < 1 || stage > bottom || phase == tower::Phase::FreeWater) continue;
        const bool vapour = phase == tower::Phase::Vapour || phase == tower::Phase::TotalVapour;
        // These products aren't side draws: vapour from stage 1 is RisingOn there, liquid from the
        // bottom is RunningOn there, and liquid from stage 1 is the distillate added below. Vapour
        // from the bottom stage is an ordinary side product.
        const bool end = stage == 1 || (stage == bottom && !vapour);
        if (!end) addSideProduct(stage, phase);
    }
    if (singleStage()) return;
    r_.distillate = static_cast<int>(r_.problem.streams.size());
    r_.problem.streams.push_back({0, Phase::Liquid});
}

/// Reads the conditions at both ends of the main column: the flows and the reflux ratio in its pair of
/// specifications, and the split of the distillate. readHeat reads the duties of the pair.
void Reader::readEndsOfMainColumn() {
    const auto distillate = [&](Basis by) { return r_.wholeDistillate(by); };
    if (r_.distillate >= 0) {
        const Real vapour = CU_NTCOL7[Ntcol7::DistillateVapour], temperature = CU_NTCOL7[Ntcol7::TopTemperature];
        const Basis by = basisOf(CU_NTCM17[Ntcm17::VapourFractionBasis]);
        // Exactly one condition splits the top product into vapour and liquid. A missing share
        // counts as all vapour. With a share of 0.4 and a whole distillate of 50, RisingOn is 20.
        if (given(temperature))
            addCondition({{Measure::Temperature, 0}}, temperature);
        else if (!given(vapour) || vapour >= 1)
            addCondition({{Measure::StreamFlow, r_.distillate}}, 0);
        else if (vapour <= 0)
            addCondition({{Measure::RisingOn, 0}}, 0);
        else
            addCondition({{Measure::RisingOn, 0, by}}, vapour, distillate(by));
    }

    const int bottom = fromZero(a_.lastStage(1));
    // With a ratio of 2 and a whole distillate of 50, the reflux is 100. Both sides use the same
    // basis.
    if (specifies(pair(), ColumnSpec::R))
        addCondition({{Measure::RunningOn, 0, basisOf(CU_NTCM17[Ntcm17::RefluxRatioBasis])}},
                     CU_NTCOL7[Ntcol7::RefluxRatio], distillate(basisOf(CU_NTCM17[Ntcm17::RefluxRatioBasis])));
    if (specifies(pair(), ColumnSpec::L1))
        addCondition({{Measure::RunningOn, 0, basis(SpecifiedFlows::reflux, 1)}}, flow(SpecifiedFlows::reflux, 1));
    if (specifies(pair(), ColumnSpec::D))
        addCondition(distillate(basis(SpecifiedFlows::distillate, 1)), flow(SpecifiedFlows::distillate, 1));
    if (specifies(pair(), ColumnSpec::B))
        addCondition({{Measure::RunningOn, bottom, basis(SpecifiedFlows::bottoms, 1)}},
                     flow(SpecifiedFlows::bottoms, 1));
}

/// Determines which stage duties are given, and which are free.
void Reader::readHeat() {
    const bool topReturn = a_.iwork(CU_NTCM22[Ntcm22::TopReturn])[1] != 0;
    for (Int i = 1; i <= a_.stages; ++i) {
        // The duties at the ends result from the other specifications unless the pair names them.
        // With R and D as the pair and no top return, both are free; with Q1 in the pair, the top
        // duty is held. A main column of one stage uses only the rule for the top.
        const bool topFollows = i == 1 && !specifies(pair(), ColumnSpec::Q1) && !topReturn;
        const bool bottomFollows = i == a_.lastStage(1) && !singleStage() && !specifies(pair(), ColumnSpec::QNT);
        const bool follows = topFollows || bottomFollows;
        const Int kind = a_.stageKinds[i];
        const bool varied = a_.iwork(CU_NTCM11[Ntcm11::StageDutyFlag])[i] == heaterVaried;
        // The solver converges best if a condenser duty is a condition.
        const bool condenser = i == 1 && !topReturn && !singleStage();
        // Only a plain given duty stays a number in the stage. Otherwise it's cleared below, after
        // a temperature or duty condition has taken its place where one applies.
        if (!follows && kind == StageKind::HeatGiven && !varied && !condenser) continue;

        std::optional<double>& duty = r_.problem.stages[i - 1].duty;
        if (kind == StageKind::KeepsTemperature || kind == StageKind::KeepsTemperatureOnwards)
            addCondition({{Measure::Temperature, fromZero(i)}}, a_.rwork(CU_NTCM22[Ntcm22::StageTemperature])[i]);
        else if (!follows && kind == StageKind::HeatGiven)
            addCondition({{Measure::StageDuty, fromZero(i)}}, *duty);
        // Clearing comes last because the duty condition reads the value. A duty that follows from
        // the pair gets no duty condition, since that would fix the column twice.
        duty.reset();
    }
}

void Reader::readStageFlows() {
    for (Int i = 1; i <= a_.stages; ++i) {
        // With a furnace on the top stage, this value is an estimate.
        const bool estimate = i == 1 && CU_NTCM22[Ntcm22::FurnaceOnTop] == 1;
        if (given(flow(SpecifiedFlows::stageLiquid, i)) && !estimate)
            addCondition({{Measure::RunningOn, fromZero(i), basis(SpecifiedFlows::stageLiquid, i)}},
                         flow(SpecifiedFlows::stageLiquid, i));
        if (given(flow(SpecifiedFlows::stageVapour, i)))
            addCondition({{Measure::RisingOn, fromZero(i), basis(SpecifiedFlows::stageVapour, i)}},
                         flow(SpecifiedFlows::stageVapour, i));
    }
}

void Reader::readStart() {
    constexpr double unknown = std::numeric_limits<double>::quiet_NaN();
    ColumnProfile& start = r_.problem.start;
    const auto known = [](Real value) { return given(value) ? value : unknown; };
    for (Int i = 1; i <= a_.stages; ++i) {
        start.temperature.push_back(known(a_.temperature[i]));
        start.liquid.push_back(known(a_.liquid[i]));
        start.vapour.push_back(known(a_.vapour[i]));
    }
    const bool fresh = isTrue(CU_NTCOL5[Ntcol5::FreshStart]);
    if (fresh || a_.configurationChanged) {
        // An estimate replaces only the calculated temperature of its stage. A single estimate is ignored.
        const auto estimates = std::ranges::count_if(start.temperature, [](double T) { return std::isfinite(T); });
        if (estimates < 2) std::ranges::fill(start.temperature, unknown);
        return;
    }
    start.streamFlow.assign(r_.problem.streams.size(), unknown);
    // LiquidSideDraw is taken to include the liquid that connections draw from the stage, so their
    // flows are subtracted: a draw of 30 with 20 to a stripper leaves 10 for the product.
    std::vector<double> drawn(a_.stages, 0);
    for (Int i = 1; i <= a_.connections; ++i) {
        const ColumnStream& stream = r_.problem.streams[i - 1];
        const Real flow = a_.block.reals(ConnectionFlow)[i];
        start.streamFlow[i - 1] = known(flow);
        if (stream.phase == Phase::Liquid && !stream.rest && given(flow)) drawn[stream.from] += flow;
    }
    const auto product = [&](Int stage, int j) {
        // An unknown draw stays NaN through the subtraction. Vapour products aren't set here and
        // keep NaN.
        start.streamFlow[j] = known(a_.block.reals(LiquidSideDraw)[stage]) - drawn[stage - 1];
    };
    if (r_.distillate >= 0) product(1, r_.distillate);
    for (const auto& [stage, j] : r_.liquidProducts) product(stage, j);
}

}  // namespace

Basis basisOf(Int code) {
    switch (std::abs(code)) {
        case codes::Mass:
            return Basis::Mass;
        case codes::Volume:
            return Basis::LiquidVolume;
        default:
            return Basis::Mole;
    }
}

// The vapour must stay first: variedCondition recognises a condition on the distillate by this
// first measure and by its having more than one.
std::vector<Measure> ColumnReading::wholeDistillate(Basis by) const {
    std::vector<Measure> all{{Measure::RisingOn, 0, by}};
    if (distillate < 0) return all;
    for (int j = 0; j < std::ssize(problem.streams); ++j)
        if (problem.streams[index(j)].from == 0 && j != overflash) all.push_back({Measure::StreamFlow, j, by});
    return all;
}

// Considers only conditions on one measure without a divisor, and returns the first match. A
// reflux ratio and a reflux flow both measure RunningOn at stage 0, but only the flow matches.
int ColumnReading::conditionOn(Measure::What what, int which) const {
    for (std::size_t k = 0; k < problem.conditions.size(); ++k) {
        const Condition& c = problem.conditions[k];
        if (c.of.size() == 1 && c.per.empty() && c.of[0].what == what && c.of[0].which == which)
            return static_cast<int>(k);
    }
    return -1;
}

// The reading must be complete before readSpecifications, which refers to its streams and
// conditions by number.
ColumnReading readColumn(const SolverArrays& arrays) {
    ColumnReading reading = Reader(arrays).read();
    readSpecifications(arrays, reading);
    return reading;
}

}  // namespace devhost
