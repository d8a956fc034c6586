// The solved column for the results steps: the solver's results, and their enthalpies.
//
// The liquid that leaves a stage can differ from the liquid on the stage. On the top stage, free water is decanted
// and the remaining liquid may be subcooled (top_stage.h). On stages with free water, a water draw removes this
// water, and only hydrocarbon liquid is drawn or flows down. The functions named "leaving" are for the leaving
// liquid, so that products, connections, stage duties and the stage below agree.
#pragma once

#include <vector>

#include "block/words/results.h"
#include "sequential/results/top_stage.h"

namespace tower {

class SolvedColumn {
  public:
    /// In a results-only pass, the column was solved in an earlier call, so this reads the block's stored
    /// solution.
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

    /// Whether the stage has both hydrocarbon liquid and free water. A hydrocarbon share of 0 or 1 means ordinary
    /// liquid.
    bool holdsFreeWater(Int stage) const;
    bool drawsFreeWater(Int stage) const { return holdsFreeWater(stage) && tower.ints(WaterDrawItem)[stage] > 0; }
    Real hydrocarbonShare(Int stage) const {
        return holdsFreeWater(stage) ? tower.reals(HydrocarbonShare)[stage] : 1;
    }
    Fractions hydrocarbonOf(Int stage) const;
    Real freeWaterEnthalpy(Int stage) const;

    Fractions liquidLeaving(Int stage) const;
    Real liquidLeavingEnthalpy(Int stage) const { return leavingEnthalpy_[stage - 1]; }
    Real liquidLeavingTemperature(Int stage) const {
        return stage == 1 ? top_.temperature : liquidTemperature[stage];
    }
    /// Returns the liquid that isn't drawn. It flows to the stage below, or leaves the bottom of the section.
    Real liquidRest(Int stage) const;
    Real vapourRest(Int stage) const { return vapour[stage] - vapourDraw[stage]; }

  private:
    void findEnthalpies();

    TopStage top_;
    std::vector<Real> leavingEnthalpy_;
};

}  // namespace tower
