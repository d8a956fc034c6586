// A distillation column in neutral words: what the column solver (solve.h) is told and what it answers.
//
// A column is one or more sections of stages (main column, side strippers, a one-stage furnace), numbered through
// from 0: the main column from its top, then the next section from its top. Liquid runs down and vapour up inside
// a section; streams carry a share of either to another stage or out of the column. What is left at a section's
// top (vapour) and bottom (liquid) is a product, unless a stream takes the rest.
//
// Whatever can be adjusted is free or fixed: the duty of a stage or stream, the share a stream draws, the flow of
// a feed. For every free one there is one condition: a measured quantity and the value it must have. So a column
// with a condenser, a reboiler and a liquid distillate has three free quantities (two duties, the distillate's
// share) and three conditions, for example: no vapour distillate, this reflux ratio, this distillate flow.
//
// Flows are kmol/s (kg/s, m3/s where a basis says so), duties W and positive when they heat, K, Pa.
#pragma once

#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "devhost/thermo/stream_property.h"

namespace devhost {

/// Stages, streams, components and unknowns are ints, because -1 stands for none; lists want this.
inline std::size_t index(int i) {
    return static_cast<std::size_t>(i);
}

enum class Phase { Liquid, Vapour };
enum class Basis { Mass = 1, Mole = 2, LiquidVolume = 3 };

struct ColumnStage {
    double pressure = atmosphere;
    std::optional<double> duty = 0.0;  // empty: free
    /// Water beyond its solubility forms a phase of its own here. A decanter leads `decanted` of it out of the
    /// column and the rest down to the next stage; where that is 0 there is no decanter, and the water goes
    /// wherever the liquid goes.
    bool freeWater = false;
    double decanted = 1;
    /// The liquid leaves colder than it boils: at this temperature, or by so many degrees. The cooling it takes is
    /// part of the stage's duty wherever that is given or measured; only the solution tells the two apart.
    std::optional<double> subcooledTo, subcooledBy;
    /// Per component; empty: equilibrium. Vaporization efficiencies multiply the K-values; Murphree efficiencies
    /// are the share of the way from the composition of the vapour that enters to equilibrium.
    std::vector<double> efficiency;
    bool murphree = false;
};

struct ColumnFeed {
    int stage = 0;
    std::vector<double> flows;  // per component of the model
    double enthalpy = 0;        // W, of the whole feed
    int source = -1;            // parts of one stream that enter different stages carry the same number
};

struct ColumnStream {
    int from = 0;
    Phase phase = Phase::Liquid;
    int to = -1;        // -1: leaves the column
    bool rest = false;  // takes what other streams leave: liquid of a bottom stage or vapour of a top stage
    std::optional<double> duty = 0.0;  // heats the stream on its way; empty: free
};

/// Something to be measured in the column.
struct Measure {
    enum What {
        StreamFlow,         // number of the stream
        RunningOn,          // liquid that runs on to the next stage, or the liquid product of a bottom stage
        RisingOn,           // vapour that rises to the next stage, or the vapour product of a top stage
        LiquidLeaving,      // all hydrocarbon liquid leaving a stage
        VapourLeaving,      // all vapour leaving a stage
        FeedFlow,           // number of the source
        Temperature,        // of a stage
        StageDuty,          // of a stage
        StreamDuty,         // number of the stream
        StreamTemperature,  // behind the stream's heater
        StreamHeating       // temperature change in the stream's heater
    } what = StreamFlow;
    int which = 0;
    Basis basis = Basis::Mole;
    std::vector<int> components = {};  // empty: all

    /// Of what leaves a stage, in place of its flow: one of its properties, times a sign.
    PropertyName property = {};
    double sign = 1;
};

/// The sum of `of` shall be `value` times the sum of `per` (1 when there is none).
struct Condition {
    std::vector<Measure> of;
    double value = 0;
    std::vector<Measure> per = {};
};

/// A condition that is met by giving up another one, whose value may move between two bounds.
struct DesignSpecification {
    Condition target;
    int varied = 0;  // number of the condition given up
    double lower = -std::numeric_limits<double>::infinity(), upper = std::numeric_limits<double>::infinity();
};

/// Where to start from: an earlier solution or estimates; NaN where unknown.
struct ColumnProfile {
    std::vector<double> temperature, liquid, vapour;  // per stage
    std::vector<double> streamFlow;                   // per stream, may be empty
    bool empty() const { return temperature.empty(); }
};

struct ColumnSolution;

struct ColumnProblem {
    PropertyModel model;
    std::vector<int> sections;  // stages of each
    std::vector<ColumnStage> stages;
    std::vector<ColumnFeed> feeds;
    std::vector<ColumnStream> streams;
    std::vector<int> freeFeeds;  // sources whose flow may change
    std::vector<Condition> conditions;
    std::vector<DesignSpecification> specifications;
    /// Where the pressures follow the flows: those of all stages that the trays and packings of a solved column
    /// lead to. None, if they can't be rated.
    std::function<std::vector<double>(const ColumnSolution&)> pressuresOf;
    ColumnProfile start;
    int iterationLimit = 100;
    double tolerance = 1e-9;  // largest relative error of any equation
    double timeLimit = 60;    // s

    int firstStage(int section) const {
        int first = 0;
        for (int k = 0; k < section; ++k) first += sections[static_cast<std::size_t>(k)];
        return first;
    }
    int lastStage(int section) const {
        return firstStage(section) + sections[static_cast<std::size_t>(section)] - 1;
    }
};

enum class ColumnOutcome {
    Converged,
    IterationLimit,
    DriedUp,  // a stage runs out of liquid or vapour: `stage` and `phase` tell which
    Diverging,
    Singular,    // the conditions don't determine the column
    WrongCount,  // more or fewer conditions than free quantities
    Infeasible,  // converges without the design specifications but not with them
    OutOfTime,
    NothingToDo  // no feed, or a description that contradicts itself (`reason`)
};

struct ColumnSolution {
    ColumnOutcome outcome = ColumnOutcome::NothingToDo;
    std::string reason;  // one sentence when not converged
    int iterations = 0;
    int stage = -1;  // where it failed, if the solver can tell
    Phase phase = Phase::Liquid;
    bool pressuresSettled = true;  // otherwise the column is solved at other pressures than its flows lead to

    // Per stage. The liquid is the hydrocarbon liquid with what water it holds; free water that runs on with it is
    // counted in `freeWater`, as is the water decanted.
    std::vector<double> pressure, temperature, liquid, vapour, duty, freeWater, decantedWater;
    std::vector<double> liquidTemperature;       // of the liquid that leaves (subcooled)
    std::vector<double> subcoolingDuty;          // W, not positive; `duty` is without it
    std::vector<std::vector<double>> x, y;       // per stage and component, mole fractions
    std::vector<double> streamFlow, streamDuty;  // per stream
    std::vector<double> feedFactor;              // per source in freeFeeds: flow found over flow given
    std::vector<double> specificationValue, variedValue;
    std::vector<bool> atBound;  // per design specification: its vary ended at a bound, target unmet

    bool converged() const { return outcome == ColumnOutcome::Converged; }
};

}  // namespace devhost
