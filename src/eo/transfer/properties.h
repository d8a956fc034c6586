// The properties of a section's streams from the host's routines, for start values.
#pragma once

#include "eo/model.h"

namespace tower::transfer {

/// A stream without its flow. The fractions are stored elsewhere, for example in a profile or among the variables.
struct State {
    Real T = 0, P = 0, H = 0, MV = 0;
    List<Real> z;
    Real normalisedH = 0;  // only in a state that the host has calculated
};

class Properties {
  public:
    Properties(const Model& model, const ColumnSection& section);

    /// Water's position among the components; 0 without water.
    Int water() const { return water_; }

    /// Returns the state of the liquid or of the vapour (PhaseCode).
    State state(Int phase, Real T, Real P, List<Real> z) const;
    /// Returns the same state without calculating phase equilibrium.
    State onePhase(Int phase, Real T, Real P, List<Real> z) const;
    /// Returns the state of pure water, without fractions.
    State pureWater(Real T, Real P) const;

    /// Two phases in equilibrium. The fugacity coefficients are valid until the next call.
    struct Pair {
        State liquid, vapour;
        List<Real> liquidFugacity, vapourFugacity;
    };
    Pair pair(Real T, Real P, List<Real> x, List<Real> y) const;

    /// Free water next to a hydrocarbon liquid.
    struct FreeWater {
        State state;
        Real saturation;  // its vapour pressure divided by the pressure
    };
    FreeWater freeWater(Real T, Real P, List<Real> x) const;

    /// Factors from a mole flow to mass and standard-volume flow; the second is 0 in a model without such flows.
    struct PerMole {
        Real mass = 0, standardVolume = 0;
    };
    /// Returns the factors of a mixture. With `components`, the mixture contains only that many of the first
    /// components.
    PerMole perMole(List<Real> z, Int components) const { return perMole(components, list_.data(), z.data()); }
    PerMole perMole(List<Real> z) const { return perMole(z, section_.components()); }
    PerMole perMoleOfWater() const;

    /// The property routines' work arrays.
    enum Result { LiquidResults, VapourResults, LiquidFugacity, VapourFugacity, Work, Scratch };
    List<Real> result(Result which) const { return model_.tower.rwork(work::PropertyResults[which]); }

  private:
    void call(Int phase, Int components, const Int* list, const Real* x, const Real* y, Real T, Real P) const;
    State read(Result results, Real T, Real P, List<Real> z) const;
    PerMole perMole(Int components, const Int* list, const Real* z) const;

    const Model& model_;
    ColumnSection section_;
    List<Int> list_;
    Int water_ = 0;
};

}  // namespace tower::transfer
