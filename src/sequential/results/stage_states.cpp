/*
 * Gives the host a two-phase record for the stage or connection behind each material outlet. For
 * every outlet the place is found first, then its temperature, pressure and vapour share, and only
 * then are the phase properties calculated and passed on. If the place or the state can't be
 * found, the outlet is skipped and nothing is recorded for it here.
 */
#include "sequential/results/stage_states.h"

#include <optional>

#include "block/products.h"
#include "block/words/results.h"
#include "host/cu.h"
#include "host/streams/flash.h"
#include "sequential/results/outlet_place.h"

namespace tower {
namespace {

struct State {
    Real temperature;
    Real pressure;
    Real vapourShare;
};

/// Returns the state of the outlet's stage or connection, or nothing if the calculation of the heater has failed.
std::optional<State> sourceState(const SolvedColumn& column, Int outlet, const OutletPlace& place) {
    const ColumnBlock& tower = column.tower;
    const Int stage = place.stage;
    // A trace of vapour counts as none, which also keeps the division below away from a stage
    // without flow. With liquid 60 and vapour 20 the share is 0.25.
    const Real vapour = column.vapour[stage] > zeroTolerance() ? column.vapour[stage] : 0;
    State state{tower.reals(StageTemperature)[stage], column.pressure[stage],
                vapour > 0 ? vapour / (column.liquid[stage] + vapour) : 0};
    // Subcooling replaces the stage temperature by that of the leaving top liquid, which holds no
    // vapour.
    if (isSubcooled(column, place)) {
        state.temperature = column.top().temperature;
        state.vapourShare = 0;
    }

    const Int connection = place.connection;
    if (connection == 0) return state;
    // A shown draw keeps the temperature and pressure of the stage and is a single phase.
    // Otherwise the outlet shows the stream after the connection's heater, so its return condition
    // replaces the stage's.
    if (showsDraw(tower, outlet)) {
        state.vapourShare = isVapour(place.phase) ? 1 : 0;
    } else {
        state.vapourShare = tower.reals(ConnectionReturnVapour)[connection];
        state.temperature = tower.reals(ConnectionReturnTemperature)[connection];
        const Real pressure = tower.reals(ConnectionDrawPressure)[connection];
        // The pressure is optional: without one, that of the stage stays. Temperature and vapour
        // share have no such fallback and are tested below.
        if (given(pressure)) state.pressure = pressure;
    }
    if (!given(state.temperature) || !given(state.vapourShare)) return std::nullopt;
    return state;
}

void record(const SolvedColumn& column, Int outlet, Int stage, const State& state) {
    const auto [temperature, pressure, share] = state;
    const Phases phases = Phases::ofStage(column.tower, stage);
    const Fractions x = column.liquidOf(stage), y = column.vapourOf(stage);
    Real* const mixed = streamWorkReals(StreamWork::MixedComposition).data();
    // The mixture is weighted by the vapour share: with a share of 0.25, y = 0.8 and x = 0.4 it
    // holds 0.25 * 0.8 + 0.75 * 0.4 = 0.5 of the component.
    for (std::size_t c = 0; c < x.size(); ++c) mixed[c] = share * y[c] + (1 - share) * x[c];

    // Liquid first, then vapour. The values of an absent phase are 0.
    Real enthalpy[2] = {}, entropy[2] = {}, volume[2] = {}, molarMass[2] = {};
    const auto set = [&](int phase, const PhaseState& found, Real mass) {
        enthalpy[phase] = found.enthalpy;
        entropy[phase] = found.entropy;
        volume[phase] = found.volume;
        molarMass[phase] = mass;
    };
    // Each phase is calculated only if it is there. A share of 1 leaves the liquid entries at 0,
    // and a share up to the tolerance leaves the vapour entries at 0.
    if (share < 1) set(0, phases.liquid(temperature, pressure, x), phases.molarMass(x));
    if (share > zeroTolerance()) set(1, phases.vapour(temperature, pressure, y), phases.molarMass(y));
    // Outlets count from 1, the host's list from 0.
    const Int& stream = column.tower.host.outletList[outlet - 1];
    QSU_PEQPT4(stream, temperature, pressure, share, x.data(), y.data(), enthalpy, entropy, volume, molarMass,
               mixed);
    // With an efficiency the phases of the stage aren't in equilibrium.
    if (column.tower.iworkAt(CU_NTCM23[Ntcm23::StageFlagKept])[stage] == 1) QSU_PEQNEQ(1, stream, 0, 1);
}

}  // namespace

void recordStageStates(const SolvedColumn& column) {
    const PropertyCalls calls;
    for (Int outlet = 1; outlet <= column.tower.materialProducts(); ++outlet)
        if (const auto place = outletPlace(column, outlet))
            if (const auto state = sourceState(column, outlet, *place))
                record(column, outlet, place->stage, *state);
}

}  // namespace tower
