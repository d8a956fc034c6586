/*
 * Calls the host's property routines for one set of components and options. A caller makes a
 * Phases object with ofStage or ofWater and then asks it for values at a temperature, pressure and
 * composition. Entropies, fugacities and the combined states go through calculate; single
 * enthalpies, K-values and volumes have their own routines. The slopes that these routines also
 * return are not used.
 */
#include "block/phase_properties.h"

#include "host/cu.h"
#include "host/ku.h"
#include "host/pool.h"
#include "host/streams/properties.h"

namespace tower {
namespace {

constexpr Int one = 1;

// Read at every call and not kept in Phases, so a change by the host applies from the next call.
Int level() {
    return KU_NTCOL6[Ntcol6::PropertyLevel];
}
Int option() {
    return KU_NTCOL6[Ntcol6::PropertyOption];
}

}  // namespace

// Copies one stage into a contiguous vector, as the host's routines need it. Component c is at
// index c - 1.
Fractions fractionsOn(const ColumnBlock& tower, RealList profile, Int stage) {
    const auto composition = tower.composition(profile);
    Fractions fractions;
    for (Int c = 1; c <= tower.columnComponents; ++c) fractions.push_back(composition(stage, c));
    return fractions;
}

Phases Phases::ofStage(const ColumnBlock& tower, Int stage) {
    // Phases copies the options but keeps only the pointer to the component list, so the list must
    // stay in place as long as the object is used.
    return {tower.columnComponents, tower.componentList().data(), tower.stageOptions(stage).data()};
}

std::array<Int, 6> freeWaterOptions(const BlockInput& tower, Int stage) {
    const auto own = tower.stageOptions(stage);
    // Counted from 1, entries 2 to 5 stay as they are, the first becomes a copy of the fifth, and
    // the last is 3. A set (a, b, c, d, e, f) gives (e, b, c, d, e, 3).
    return {own[5], own[2], own[3], own[4], own[5], 3};
}

Real waterPerMole(Basis basis) {
    if (basis == Basis::Mole) return 1;
    const ComponentTable table = basis == Basis::Mass ? ComponentTable::MolarMass : ComponentTable::StandardVolume;
    // The table's offset is the word before component 1, so the component's number is added
    // without subtracting 1.
    return poolReal(HDB_IPOFF1[table] + CU_NTCM14[Ntcm14::WaterComponent]);
}

Phases Phases::ofWater(const ColumnBlock& tower, Int stage) {
    // The temporary option array lives until the end of this statement, which is enough because
    // the constructor copies it. The component list is the host's own word with the number of
    // water.
    return {1, &CU_NTCM14[Ntcm14::WaterComponent], freeWaterOptions(tower, stage).data()};
}

Real Phases::liquidEnthalpy(Real temperature, Real pressure, const Fractions& x) const {
    Real enthalpy = 0, slope = 0;
    Int status = 0;
    TDX_ENTHL(temperature, pressure, x.data(), components_, list_, options_.data(), level(), option(), one,
              enthalpy, slope, status);
    return enthalpy;
}

Real Phases::vapourEnthalpy(Real temperature, Real pressure, const Fractions& y) const {
    Real enthalpy = 0, slope = 0;
    Int status = 0;
    TDX_ENTHV(temperature, pressure, y.data(), components_, list_, options_.data(), level(), option(), one,
              enthalpy, slope, status);
    return enthalpy;
}

// The result vectors get their size from z, but the host gets components_, so z must have exactly
// that many fractions. For ofWater that is one.
Phases::Answer Phases::calculate(Real temperature, Real pressure, std::span<const Real> z,
                                 const Real* vapourBeside, Requests requests) const {
    const auto flag = [](bool wanted) { return wanted ? Wanted::Yes : Wanted::No; };
    Answer answer{Fractions(z.size()), {}};
    Fractions slopes(z.size());
    // Only `state` is a reference, so the host writes directly into the answer; `slope` is a
    // separate object.
    PhaseState &state = answer.state, slope{};
    Real freeEnergy = 0, freeEnergySlope = 0;
    Int status = 0;
    // The liquid and vapour routines differ only in the number of compositions, so one argument
    // list serves both. Enthalpy is requested at every call and free energy at none.
    const auto ask = [&](auto& routine, auto... compositions) {
        routine(temperature, pressure, compositions..., components_, list_, options_.data(), level(), option(),
                flag(requests.fugacity), flag(true), flag(requests.entropy), flag(false), flag(requests.volume),
                answer.fugacity.data(), state.enthalpy, state.entropy, freeEnergy, state.volume, slopes.data(),
                slope.enthalpy, slope.entropy, freeEnergySlope, slope.volume, status);
    };
    if (vapourBeside)
        ask(TDX_LMTHMY, z.data(), vapourBeside);
    else
        ask(TDX_VMTHRM, z.data());
    return answer;
}

PhaseState Phases::liquid(Real temperature, Real pressure, const Fractions& x) const {
    // There is no vapour here, so the liquid's own composition takes its place. The pointer must
    // be set, because it selects the liquid routine.
    return calculate(temperature, pressure, x, x.data(), {.entropy = true, .volume = true}).state;
}

PhaseState Phases::vapour(Real temperature, Real pressure, const Fractions& y) const {
    // The null pointer selects the vapour routine.
    return calculate(temperature, pressure, y, nullptr, {.entropy = true, .volume = true}).state;
}

PhaseState Phases::liquidWithEntropy(Real temperature, Real pressure, const Fractions& x,
                                     const Fractions& y) const {
    return calculate(temperature, pressure, x, y.data(), {.entropy = true}).state;
}

Fugacities Phases::liquidFugacities(Real temperature, Real pressure, std::span<const Real> x,
                                    std::span<const Real> y) const {
    // Both compositions must list the same components in the same order, since the host gets one
    // component list for them.
    const Answer answer = calculate(temperature, pressure, x, y.data(), {.fugacity = true});
    return {answer.fugacity, answer.state.enthalpy};
}

Fugacities Phases::vapourFugacities(Real temperature, Real pressure, const Fractions& y) const {
    const Answer answer = calculate(temperature, pressure, y, nullptr, {.fugacity = true});
    return {answer.fugacity, answer.state.enthalpy};
}

Fractions Phases::kValues(Real temperature, Real pressure, const Fractions& x, const Fractions& y) const {
    Fractions values(x.size()), slopes(x.size());
    Int status = 0;
    // Unlike the enthalpy routines, this one and the two volume routines take the property level
    // but not the option.
    TDX_KVL(temperature, pressure, x.data(), y.data(), components_, list_, options_.data(), level(), one,
            values.data(), slopes.data(), status);
    return values;
}

Real Phases::liquidVolume(Real temperature, Real pressure, std::span<const Real> x) const {
    Real volume = 0, slope = 0;
    Int status = 0;
    TDX_VOLL(temperature, pressure, x.data(), components_, list_, options_.data(), level(), one, volume, slope,
             status);
    return volume;
}

Real Phases::vapourVolume(Real temperature, Real pressure, const Fractions& y) const {
    Real volume = 0, slope = 0;
    Int status = 0;
    TDX_VOLV(temperature, pressure, y.data(), components_, list_, options_.data(), level(), one, volume, slope,
             status);
    return volume;
}

Real Phases::molarMass(const Fractions& z) const {
    // An average over the composition alone: temperature, pressure and the option set have no part
    // in it.
    return XPU_AVEMW(components_, list_, z.data());
}

Real Phases::standardVolume(const Fractions& z) const {
    return XPU_AVEVL(components_, list_, z.data());
}

}  // namespace tower
