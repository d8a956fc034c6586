/*
 * Builds the state of an outlet's stream and moves it to and from the host's stream vector. States
 * hold molar properties, whereas the vector holds enthalpy, entropy and density by mass, so
 * writeProduct and takeFlashedState convert with the molar mass. A state can be written, flashed
 * in the vector, read back, mixed or scaled, and written again.
 */
#include "sequential/results/product_state.h"

#include "block/requests.h"
#include "host/cu.h"
#include "host/ku.h"
#include "host/pool.h"
#include "host/streams/xst.h"

namespace tower {

ProductState ProductState::of(const Fractions& fractions, const Portion& matter, Real temperature, Real pressure,
                              Real vapourFraction) {
    ProductState state{Fractions(fractions.size()), {}, temperature, pressure, vapourFraction};
    state.mix(fractions, matter);
    return state;
}

// Changes the flows and the molar properties, but not temperature, pressure or vapour fraction.
// `added` stands first in the sum because the sum of two zero flows returns its first operand, so
// an empty state takes the properties of `added`.
void ProductState::mix(const Fractions& fractions, const Portion& added) {
    for (std::size_t c = 0; c < flows.size(); ++c) flows[c] += added.flow * fractions[c];
    matter = added + matter;
}

void ProductState::scale(Real factor) {
    for (Real& flow : flows) flow *= factor;
    matter.flow *= factor;
}

bool wantsEntropy() {
    return calculationMode() != Calculation::Full;
}

void writeProduct(const ColumnBlock& tower, Int outlet, const ProductState& state) {
    const auto stream = poolReals(tower.iwork(OutletVector)[outlet]);
    const Int all = hostComponentCount();
    const auto set = [&](StreamWord word, Real value) { streamWord(stream.data(), word) = value; };
    stream.fill(all, 0);
    // An empty state may have no component flows, as when waterProduct returns {}, so this case
    // must return before the loop that reads them.
    if (state.matter.flow <= zeroTolerance()) {
        set(StreamWord::TotalFlow, 0);
        for (Int word = static_cast<Int>(StreamWord::Temperature); word <= streamTail; ++word)
            stream[all + word] = missingReal();
        return;
    }

    // Host components that the column lacks keep the zero from the fill above.
    for (Int c = 1; c <= tower.columnComponents; ++c) stream[tower.componentList()[c]] = state.flows[c - 1];
    const Real molarMass = state.matter.molarMass;
    set(StreamWord::TotalFlow, state.matter.flow);
    set(StreamWord::Temperature, state.temperature);
    set(StreamWord::Pressure, state.pressure);
    set(StreamWord::Enthalpy, state.matter.molar.enthalpy / molarMass);
    set(StreamWord::VapourFraction, state.vapourFraction);
    set(StreamWord::LiquidFraction, given(state.vapourFraction) ? 1 - state.vapourFraction : missingReal());
    set(StreamWord::MolarMass, molarMass);
    if (!wantsEntropy()) return;
    const bool known = state.matter.molar.volume > 0;  // false after a failed flash
    set(StreamWord::Entropy, known ? state.matter.molar.entropy / molarMass : missingReal());
    set(StreamWord::Density, known ? molarMass / state.matter.molar.volume : missingReal());
}

// Flows and enthalpy stay as they were. Density is mass by volume, so a molar mass of 18 and a
// density of 900 give a molar volume of 0.02.
void takeFlashedState(const ColumnBlock& tower, Int outlet, ProductState& state) {
    const auto stream = poolReals(tower.iwork(OutletVector)[outlet]);
    const auto get = [&](StreamWord word) { return streamWord(stream.data(), word); };
    if (!given(get(StreamWord::Temperature))) return;
    state.temperature = get(StreamWord::Temperature);
    state.vapourFraction = get(StreamWord::VapourFraction);
    if (!wantsEntropy() || !given(get(StreamWord::Density))) return;
    state.matter.molar.entropy = get(StreamWord::Entropy) * state.matter.molarMass;
    state.matter.molar.volume = state.matter.molarMass / get(StreamWord::Density);
}

// If the option is 2, the flash is recorded with temperature and pressure, whatever kind the
// caller asks for.
void recordFlash(const ColumnBlock& tower, Int outlet, Int kind, Int phaseCode) {
    KU_GFLSKD(tower.host.outletList[outlet - 1], CU_NTCOL2[Ntcol2::FlashRecordOption] == 2 ? 2 : kind, phaseCode,
              CU_NTCOL2[Ntcol2::FlashIterations], CU_NTCOL3[Ntcol3::FlashTolerance], tower.SRWORK());
}

}  // namespace tower
