/*
 * Calculates stream properties with the host's routines and reads them back from the tower's
 * shared work arrays. The methods that return a State run one calculation through the same arrays
 * and then pick out the words of the phase they want. Enthalpy and molar volume are copied at
 * once, but fractions and fugacity coefficients are handed out as views. A value still needed
 * after another calculation must therefore be saved first.
 */
#include "eo/transfer/properties.h"

#include <utility>

#include "host/engine/opx_properties.h"

namespace tower::transfer {
namespace {

// The routines take fractions by address, so a pure component needs a stored 1 to point to.
constexpr Real pure = 1;

}  // namespace

Properties::Properties(const Model& model, const ColumnSection& section)
    : model_(model), section_(section), list_(section.componentList()) {
    OPX_WATERNDX(section.components(), list_.data(), water_);
}

void Properties::call(Int phase, Int components, const Int* list, const Real* x, const Real* y, Real T,
                      Real P) const {
    OPX_THERMO(section_.thermo().data(), phase, components, list, x, y, T, P, result(LiquidResults).data(),
               result(VapourResults).data(), result(LiquidFugacity).data(), result(VapourFugacity).data(),
               result(Work).data(), result(Scratch).data(), model_.error);
}

State Properties::read(Result results, Real T, Real P, List<Real> z) const {
    const List<Real> words = result(results);
    const Real enthalpy = words[ThermoResult::Enthalpy];
    return {T, P, enthalpy, words[ThermoResult::MolarVolume], z, enthalpy - words[ThermoResult::EnthalpyOffset]};
}

// The fractions go in as both liquid and vapour, since just one phase is read afterwards.
State Properties::state(Int phase, Real T, Real P, List<Real> z) const {
    call(phase, section_.components(), list_.data(), z.data(), z.data(), T, P);
    return read(phase == PhaseCode::Vapour ? VapourResults : LiquidResults, T, P, z);
}

State Properties::onePhase(Int phase, Real T, Real P, List<Real> z) const {
    Int& mode = section_.thermo()[Thermo::Mode];
    // The mode is part of the section's settings, which later calls read too, so it is put back
    // before returning.
    const Int usual = std::exchange(mode, ThermoMode::OnePhase);
    const State found = state(phase, T, P, z);
    mode = usual;
    return found;
}

State Properties::pureWater(Real T, Real P) const {
    // A list of one component that starts at water's entry; the section must contain water.
    call(PhaseCode::Liquid, 1, &list_[water_], &pure, &pure, T, P);
    return read(LiquidResults, T, P, {});
}

Properties::Pair Properties::pair(Real T, Real P, List<Real> x, List<Real> y) const {
    call(section_.phaseCode(), section_.components(), list_.data(), x.data(), y.data(), T, P);
    return {read(LiquidResults, T, P, x), read(VapourResults, T, P, y), result(LiquidFugacity),
            result(VapourFugacity)};
}

Properties::FreeWater Properties::freeWater(Real T, Real P, List<Real> x) const {
    state(PhaseCode::Liquid, T, P, x);
    // Saved before pureWater reuses the array, which then holds water's own coefficient for the
    // solubility check.
    const Real dissolved = result(LiquidFugacity)[water_];
    const State water = pureWater(T, P);
    OPX_MAXSOL_CHECK(section_.thermo().data(), T, dissolved, result(LiquidFugacity).data(), result(Work).data());
    return {water, result(Work)[1]};
}

Properties::PerMole Properties::perMole(Int components, const Int* list, const Real* z) const {
    PerMole found;
    OPX_STREAMMW(components, list, z, found.mass);
    if (section_.standardVolumes()) OPX_STDMVOL(components, list, z, found.standardVolume);
    return found;
}

Properties::PerMole Properties::perMoleOfWater() const {
    return perMole(1, &list_[water_], &pure);
}

}  // namespace tower::transfer
