// The solved column by the volumes and densities that its equipment handles.
#pragma once

#include "block/phase_properties.h"
#include "block/words/results.h"

namespace tower {

/// A stream as pumps and vessels see it.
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

    const bool stagesCarryWater;     // stages below the top may hold free water of their own
    const Real toReflux, toProduct;  // water decanted on the top stage; the stage's liquid doesn't count it
    const bool decants;

    Fractions liquidOf(Int stage) const { return fractionsOn(tower, LiquidFraction, stage); }
    Fractions vapourOf(Int stage) const { return fractionsOn(tower, VapourFraction, stage); }
    Fractions hydrocarbonOf(Int stage) const {
        return fractionsOn(tower, holdsFreeWater(stage) ? HydrocarbonFraction : LiquidFraction, stage);
    }

    /// What makes trays flood: the vapour flow weighted with its density.
    Real vapourLoad(Int stage) const;

    Bulk vapourOn(Int stage) const;
    /// All liquid of a stage together with so much decanted water.
    Bulk liquidOn(Int stage, Real water) const { return mixture(stage, liquid[stage], water); }
    /// What a pump takes from a stage: the liquid that isn't drawn.
    Bulk pumpedFrom(Int stage, Real water) const;

  private:
    /// Of one mole.
    struct Molar {
        Real volume;
        Real mass;
    };

    /// A stage whose liquid is all hydrocarbon or all water holds ordinary liquid.
    bool holdsFreeWater(Int stage) const;
    Molar vapourPhase(Int stage) const;
    Molar liquidPhase(Int stage) const;
    Molar pureWater(Int stage) const;
    static Bulk mixed(Molar a, Real flowA, Molar b, Real flowB);
    Bulk mixture(Int stage, Real flow, Real water) const;
};

}  // namespace tower
