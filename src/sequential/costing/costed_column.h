// The volume flows and densities of the solved column that its equipment handles.
#pragma once

#include "block/phase_properties.h"
#include "block/words/results.h"

namespace tower {

/// The properties of a stream that pumps and vessels depend on.
struct Bulk {
    Real volumeFlow;
    Real density;
};

class CostedColumn {
  public:
    explicit CostedColumn(const ColumnBlock& tower);

    const ColumnBlock& tower;
    const Sections sections;
    const List<Real> temperature, pressure, liquid, vapour, duty;  // by global stage
    const List<Real> liquidTemperature, vapourTemperature;

    const bool stagesCarryWater;     // stages below the top may have free water
    const Real toReflux, toProduct;  // water decanted on the top stage; not included in its liquid
    const bool decants;

    Fractions liquidOf(Int stage) const { return fractionsOn(tower, LiquidFraction, stage); }
    Fractions vapourOf(Int stage) const { return fractionsOn(tower, VapourFraction, stage); }
    Fractions hydrocarbonOf(Int stage) const {
        return fractionsOn(tower, holdsFreeWater(stage) ? HydrocarbonFraction : LiquidFraction, stage);
    }

    /// Returns the measure for flooding: the vapour's volume flow times the square root of its density.
    Real vapourLoad(Int stage) const;

    Bulk vapourOn(Int stage) const;
    /// Returns all liquid of a stage plus the given flow of decanted water.
    Bulk liquidOn(Int stage, Real water) const { return mixture(stage, liquid[stage], water); }
    /// Returns the liquid that a pump takes from a stage: all that isn't drawn.
    Bulk pumpedFrom(Int stage, Real water) const;

  private:
    /// The properties of one mole.
    struct Molar {
        Real volume;
        Real mass;
    };

    /// Whether the stage has both hydrocarbon liquid and free water.
    bool holdsFreeWater(Int stage) const;
    Molar vapourPhase(Int stage) const;
    Molar liquidPhase(Int stage) const;
    Molar pureWater(Int stage) const;
    static Bulk mixed(Molar a, Real flowA, Molar b, Real flowB);
    Bulk mixture(Int stage, Real flow, Real water) const;
};

}  // namespace tower
