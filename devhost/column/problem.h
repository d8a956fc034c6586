// The input and output of the column solver (solve.h): a distillation column, independent of the block.
//
// A column has one or more sections of stages (main column, side strippers, a furnace of one stage). Stages are
// numbered from 0 through all sections: the main column from its top, then the next section from its top. Inside a
// section, liquid runs down and vapour rises. Streams take a share of either to another stage or out of the
// column. The rest at a section's top (vapour) and bottom (liquid) is a product, unless a stream takes it.
//
// The duty of a stage or stream and the flow of a feed are free or fixed. The share that a stream draws is free,
// unless the stream takes the rest. Each free quantity needs one condition: a measured quantity and its required
// value. So a column with a condenser, a reboiler and a liquid distillate has three free quantities (two duties,
// the distillate's share) and three conditions, for example: no vapour distillate, a reflux ratio, a distillate
// flow.
//
// Flows are in kmol/s (kg/s or m3/s for the other bases), duties in W and positive for heating, and the rest in K
// and Pa.
#pragma once

#include <algorithm>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "devhost/thermo/stream_property.h"

namespace devhost {

/// Returns the list index for the number of a stage, stream, component or unknown. Numbers are ints, since -1
/// means none.
inline std::size_t index(int i) {
    return i;
}

enum class Phase { Liquid, Vapour };
enum class Basis { Mass = 1, Mole = 2, LiquidVolume = 3 };

struct ColumnStage {
    double pressure = atmosphere;
    std::optional<double> duty = 0.0;  // empty: free
    /// Whether water beyond its solubility forms a separate phase. A decanter takes the share `decanted` of it out
    /// of the column, and the rest runs down to the next stage. 0 means no decanter: the water stays with the
    /// liquid.
    bool freeWater = false;
    double decanted = 1;
    /// The liquid is subcooled to this temperature, or by this number of degrees. The stage's duty includes the
    /// subcooling wherever it is given or measured; only the solution separates the two.
    std::optional<double> subcooledTo, subcooledBy;
    /// Per component; empty: equilibrium. Vaporization efficiencies multiply the K-values. Murphree efficiencies
    /// are the real change of the vapour's composition divided by the change to equilibrium.
    std::vector<double> efficiency;
    bool murphree = false;
};

struct ColumnFeed {
    int stage = 0;
    std::vector<double> flows;  // per component of the model
    double enthalpy = 0;        // W, of the whole feed
    int source = -1;            // the same for all parts of a stream that enter different stages
};

struct ColumnStream {
    int from = 0;
    Phase phase = Phase::Liquid;
    int to = -1;                       // -1: leaves the column
    bool rest = false;                 // takes the rest of a bottom stage's liquid or of a top stage's vapour
    std::optional<double> duty = 0.0;  // of the stream's heater; empty if it is free
};

/// A quantity that is measured in the column.
struct Measure {
    enum What {
        StreamFlow,         // number of the stream
        RunningOn,          // liquid to the next stage, or the liquid product of a bottom stage
        RisingOn,           // vapour to the next stage, or the vapour product of a top stage
        LiquidLeaving,      // all hydrocarbon liquid leaving a stage
        VapourLeaving,      // all vapour leaving a stage
        FeedFlow,           // number of the source
        Temperature,        // of a stage
        StageDuty,          // of a stage
        StreamDuty,         // number of the stream
        StreamTemperature,  // after the stream's heater
        StreamHeating       // temperature change in the stream's heater
    } what = StreamFlow;
    int which = 0;
    Basis basis = Basis::Mole;
    std::vector<int> components = {};  // empty: all

    /// If this has a name, the property of the flow is measured, multiplied by `sign`, not the flow itself.
    PropertyName property = {};
    double sign = 1;
};

/// The sum of `of` must be `value` times the sum of `per`, or `value` if `per` is empty.
struct Condition {
    std::vector<Measure> of;
    double value = 0;
    std::vector<Measure> per = {};
};

/// A condition that replaces another one, whose value may vary between two bounds.
struct DesignSpecification {
    Condition target;
    int varied = 0;  // number of the replaced condition
    double lower = -std::numeric_limits<double>::infinity(), upper = std::numeric_limits<double>::infinity();
};

/// A start profile, from an earlier solution or estimates. Unknown values are NaN.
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
    std::vector<ColumnFeed> passing;  // parts of feeds that leave the column without touching a stage
    std::vector<ColumnStream> streams;
    std::vector<int> freeFeeds;  // sources whose flow may change
    std::vector<Condition> conditions;
    std::vector<DesignSpecification> specifications;
    /// Returns the pressures of all stages from the trays and packings of a solved column, or an empty list if
    /// they can't be rated. Only set if the pressures depend on the flows.
    std::function<std::vector<double>(const ColumnSolution&)> pressuresOf;
    ColumnProfile start;
    int iterationLimit = 100;
    double tolerance = 1e-9;  // largest relative error of any equation
    double timeLimit = 60;    // s

    int firstStage(int section) const {
        int first = 0;
        for (int k = 0; k < section; ++k) first += sections[k];
        return first;
    }
    int lastStage(int section) const { return firstStage(section) + sections[section] - 1; }

    /// Whether a condition excludes vapour from the top stage, which is then a total condenser.
    bool condensesAll() const {
        return std::ranges::any_of(conditions, [](const Condition& c) {
            return c.value == 0 && c.of.size() == 1 && c.of[0].what == Measure::RisingOn && c.of[0].which == 0;
        });
    }
};

enum class ColumnOutcome {
    Converged,
    IterationLimit,
    DriedUp,  // a stage (`stage`) runs out of liquid or vapour (`phase`)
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
    int stage = -1;  // where it failed, if the solver finds that
    Phase phase = Phase::Liquid;
    bool pressuresSettled = true;  // false: the pressures don't agree with the flows

    // Per stage. `liquid` is the hydrocarbon liquid with its dissolved water. `freeWater` is all free water,
    // including the decanted water.
    std::vector<double> pressure, temperature, liquid, vapour, duty, freeWater, decantedWater;
    std::vector<double> liquidTemperature;       // of the liquid that leaves (subcooled)
    std::vector<double> subcoolingDuty;          // W, negative for cooling; `duty` is without it
    std::vector<std::vector<double>> x, y;       // per stage and component, mole fractions
    std::vector<double> streamFlow, streamDuty;  // per stream
    std::vector<double> feedFactor;              // per source in freeFeeds: calculated flow divided by given flow
    std::vector<double> specificationValue, variedValue;
    std::vector<bool> atBound;  // per design specification: it isn't met, since its variable is at a bound

    bool converged() const { return outcome == ColumnOutcome::Converged; }
};

}  // namespace devhost
