// The solved column as the results steps read it: what the solver left, and the enthalpies that belong to it.
//
// Two things make the liquid that leaves a stage differ from the liquid that stands on it. On the top stage free
// water is decanted and the rest may be subcooled (top_stage.h). On stages that may hold free water a water draw
// takes that water out, and only hydrocarbon liquid is drawn or runs on. Everything that leaves is asked for by
// the functions named "leaving", so that products, connections, stage duties and the stage below agree.
#pragma once

#include <vector>

#include "block/words/results.h"
#include "sequential/results/top_stage.h"

namespace tower {

class SolvedColumn {
  public:
    /// In a results-only pass the column was solved in an earlier call: the block's stored solution is read.
    SolvedColumn(const ColumnBlock& tower, bool resultsOnly);

    const ColumnBlock& tower;
    const bool resultsOnly;
    const Sections sections;
    const Int stages;
    const Int components;

    const List<Real> pressure, liquid, vapour;  // by global stage
    const List<Real> liquidTemperature, vapourTemperature;
    const List<Real> liquidDraw, vapourDraw;
    const List<Real> liquidEnthalpy, vapourEnthalpy;  // molar, of all liquid and all vapour

    const TopStage& top() const { return top_; }
    Fractions liquidOf(Int stage) const { return fractionsOn(tower, LiquidFraction, stage); }
    Fractions vapourOf(Int stage) const { return fractionsOn(tower, VapourFraction, stage); }

    /// Hydrocarbon liquid and free water stand on the stage side by side. A share that the solver left at 0 or 1
    /// means ordinary liquid.
    bool holdsFreeWater(Int stage) const;
    bool drawsFreeWater(Int stage) const { return holdsFreeWater(stage) && tower.ints(WaterDrawItem)[stage] > 0; }
    Real hydrocarbonShare(Int stage) const {
        return holdsFreeWater(stage) ? tower.reals(HydrocarbonShare)[stage] : 1;
    }
    Fractions hydrocarbonOf(Int stage) const;
    Real freeWaterEnthalpy(Int stage) const;

    Fractions liquidLeaving(Int stage) const;
    Real liquidLeavingEnthalpy(Int stage) const { return leavingEnthalpy_[static_cast<std::size_t>(stage) - 1]; }
    Real liquidLeavingTemperature(Int stage) const {
        return stage == 1 ? top_.temperature : liquidTemperature[stage];
    }
    /// What no product or connection draws: it runs on to the stage below, or leaves at the bottom of the section.
    Real liquidRest(Int stage) const;
    Real vapourRest(Int stage) const { return vapour[stage] - vapourDraw[stage]; }

  private:
    void findEnthalpies();

    TopStage top_;
    std::vector<Real> leavingEnthalpy_;
};

}  // namespace tower
