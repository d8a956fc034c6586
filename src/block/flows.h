// Specified flows, in the input and in the column solver's arrays.
//
// A flow may be given in moles, mass or standard liquid volume. The first one given, in that order, applies, and a
// basis code identifies it for the solver. All set-up steps choose specified flows with these functions. Only
// CRDSPCF uses the opposite order, for the overflash.
#pragma once

#include "block/column_block.h"
#include "block/design_specs.h"
#include "host/cu.h"

namespace tower {

struct GivenFlow {
    Real value;
    Int basis;

    /// Whether any of the three is given.
    explicit operator bool() const { return given(value); }
};

inline GivenFlow firstGiven(Real mole, Real mass, Real volume) {
    if (given(mole)) return {mole, Basis::Mole};
    if (given(mass)) return {mass, Basis::Mass};
    if (given(volume)) return {volume, Basis::Volume};
    return {missingReal(), Basis::Mole};
}

/// Returns the first given value of three words, or of entry i in three lists.
inline GivenFlow firstGiven(const BlockInput& tower, RealWord mole, RealWord mass, RealWord volume) {
    return firstGiven(tower.real(mole), tower.real(mass), tower.real(volume));
}
inline GivenFlow firstGiven(const BlockInput& tower, RealList mole, RealList mass, RealList volume, Int i) {
    return firstGiven(tower.reals(mole)[i], tower.reals(mass)[i], tower.reals(volume)[i]);
}

/// One of the solver's vectors of specified flows with the vector of its basis codes, for example
/// `SpecifiedFlows(tower, SpecifiedFlows::stageLiquid).set(stage, flow)`.
class SpecifiedFlows {
  public:
    struct Home {
        Ntcm17 value, basis;
    };
    // By section.
    static constexpr Home bottoms = {Ntcm17::Bottoms, Ntcm17::BottomsBasis};
    static constexpr Home reflux = {Ntcm17::Reflux, Ntcm17::RefluxBasis};
    static constexpr Home distillate = {Ntcm17::Distillate, Ntcm17::DistillateBasis};
    // By stage: product flows, and flows that leave the stage inside the column.
    static constexpr Home liquidProduct = {Ntcm17::LiquidSideFlow, Ntcm17::LiquidSideBasis};
    static constexpr Home vapourProduct = {Ntcm17::VapourSideFlow, Ntcm17::VapourSideBasis};
    static constexpr Home stageLiquid = {Ntcm17::StageLiquid, Ntcm17::StageLiquidBasis};
    static constexpr Home stageVapour = {Ntcm17::StageVapour, Ntcm17::StageVapourBasis};
    // By connection.
    static constexpr Home connection = {Ntcm17::ConnectionFlow, Ntcm17::ConnectionBasis};

    SpecifiedFlows(const ColumnBlock& tower, Home home)
        : value(tower.rworkAt(CU_NTCM17[home.value])), basis(tower.iworkAt(CU_NTCM17[home.basis])) {}

    void set(Int i, GivenFlow flow) const {
        value[i] = flow.value;
        basis[i] = flow.basis;
    }
    GivenFlow operator[](Int i) const { return {value[i], basis[i]}; }

    List<Real> value;
    List<Int> basis;
};

}  // namespace tower
