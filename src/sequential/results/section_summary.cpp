/*
 * Calculates the products, reflux, boilup and pressure drops of each section from the solved stage
 * flows. summarizeSections first sets its lists to missing, so whatever isn't calculated, such as
 * the values of a one-stage section, stays missing. reflux and boilup return molar flows that the
 * summary converts to each basis, while storeRatios uses them directly for its molar ratios.
 */
#include "sequential/results/section_summary.h"

#include <algorithm>
#include <cmath>

#include "block/words/results.h"
#include "block/words/strippers.h"

namespace tower {
namespace {

// Returns 0 instead of dividing by zero, so a section without distillate shows a reflux ratio of
// 0.
Real ratio(Real flow, Real per) {
    return per == 0 ? 0 : flow / per;
}

// LiquidGoingOn acts as a share of the stage's liquid: 0.6 of a liquid flow of 50 gives a reflux
// of 30.
Real reflux(const SolvedColumn& column, Int top) {
    return column.tower.rwork(LiquidGoingOn)[top] * column.liquid[top];
}
Real boilup(const SolvedColumn& column, Int bottom) {
    return column.tower.rwork(VapourGoingOn)[bottom] * column.vapour[bottom];
}

/// The amount of one mole of a stage's liquid and vapour on a basis.
struct Weights {
    Real liquid, vapour;
};
Weights weights(const SolvedColumn& column, SummaryBasis basis, Int stage) {
    // Moles need no conversion, so this returns before any composition is read.
    if (basis == SummaryBasis::Mole) return {1, 1};
    const Phases phases = Phases::ofStage(column.tower, stage);
    // The flows include all liquid of the stage, so its composition must too, even if water is drawn from it.
    const Fractions x = stage == 1 && !column.drawsFreeWater(1) ? column.top().liquid : column.liquidOf(stage),
                    y = column.vapourOf(stage);
    if (basis == SummaryBasis::Mass) return {phases.molarMass(x), phases.molarMass(y)};
    return {phases.standardVolume(x), phases.standardVolume(y)};
}

void summarizeFlows(const SolvedColumn& column, Int section) {
    const Int top = column.sections.first(section), bottom = column.sections.last(section);
    for (const SummaryBasis basis : {SummaryBasis::Mole, SummaryBasis::Mass, SummaryBasis::Volume}) {
        const auto set = [&](SummaryRow row, Real value) {
            column.tower.reals(summaryList(basis, row))[section] = value;
        };
        const Weights above = weights(column, basis, top), below = weights(column, basis, bottom);
        const Real back = reflux(column, top) * above.liquid;
        // All that leaves the top stage and isn't reflux counts as distillate. In moles, a vapour
        // of 10, a liquid of 50 and a reflux of 30 give a distillate of 30 and a reflux ratio of
        // 1.
        const Real distillate = column.vapour[top] * above.vapour + column.liquid[top] * above.liquid - back;
        const Real up = boilup(column, bottom) * below.vapour, bottoms = column.liquidRest(bottom) * below.liquid;
        set(SummaryRow::Distillate, distillate);
        set(SummaryRow::Reflux, back);
        set(SummaryRow::RefluxRatio, ratio(back, distillate));
        set(SummaryRow::Bottoms, bottoms);
        set(SummaryRow::Boilup, up);
        set(SummaryRow::BoilupRatio, ratio(up, bottoms));
    }
}

void summarizePressures(const SolvedColumn& column, Int section) {
    const ColumnBlock& tower = column.tower;
    const Int top = column.sections.first(section), stages = column.sections.stages(section);
    tower.reals(TopPressure)[section] = column.pressure[top];
    // The second stage exists because summarizeSections skips sections with fewer than two stages.
    tower.reals(SecondPressure)[section] = column.pressure[top + 1];
    // Only the main column and the strippers have pressure drop specifications. Section 1 is the
    // main column and section 3 is stripper 2, hence the index of section - 1 below.
    if (section > tower.count(Strippers) + 1) return;

    // If the pressure of the second stage is given, the pressure drop is for the trays only, without the
    // condenser.
    Int from = top;
    // With only two stages, starting at the second would leave no interval, and the drop per stage
    // would divide by zero.
    if (section == 1 && stages >= 3) {
        // This list hides the function given() inside the block, so missing values can't be tested
        // here.
        const auto given = tower.ints(PressureStage);
        for (Int i = 1; i <= tower.count(PressureEntries); ++i)
            if (given[i] == 2) from = top + 1;
    }
    const Real drop = column.pressure[column.sections.last(section)] - column.pressure[from];
    const bool main = section == 1;
    // Each drop is stored only if its specification is given. The divisor counts intervals, not
    // stages: a drop of 16 from stage 2 to stage 10 is 2 per stage.
    if (given(main ? tower.real(StagePressureDrop) : tower.reals(StripperStagePressureDrop)[section - 1]))
        tower.reals(StagePressureDropResult)[section] =
            drop / static_cast<Real>(column.sections.last(section) - from);
    if (given(main ? tower.real(ColumnPressureDrop) : tower.reals(StripperPressureDrop)[section - 1]))
        tower.reals(SectionPressureDropResult)[section] = drop;
}

}  // namespace

void summarizeSections(const SolvedColumn& column) {
    const Int sections = column.sections.count();
    // Relies on the summary lists having consecutive numbers between these two names.
    for (Int list = DistillateMoles; list <= SectionPressureDropResult; ++list)
        column.tower.reals(static_cast<RealList>(list)).fill(sections, missingReal());
    const PropertyCalls calls;
    for (Int k = 1; k <= sections; ++k) {
        if (column.sections.stages(k) < 2) continue;
        summarizeFlows(column, k);
        summarizePressures(column, k);
    }
}

void storeRatios(const SolvedColumn& column) {
    // A missing duty isn't adiabatic, so an end without a duty specification still gets its ratio.
    const auto adiabatic = [](Real duty) { return given(duty) && std::abs(duty) <= zeroTolerance(); };
    const ColumnBlock& tower = column.tower;
    for (Int k = 1; k <= column.sections.count(); ++k) {
        tower.reals(RefluxRatioUsed)[k] = tower.reals(BoilupRatioUsed)[k] = missingReal();
        if (column.sections.stages(k) < 2) continue;
        const Int top = column.sections.first(k), bottom = column.sections.last(k);
        const Real back = reflux(column, top);
        // The divisor is the molar distillate, calculated as in summarizeFlows.
        if (!adiabatic(tower.reals(TopDuty)[k]))
            tower.reals(RefluxRatioUsed)[k] = ratio(back, column.liquid[top] - back + column.vapour[top]);
        // Without a reboiler, the furnace can still heat the last stage of the main column.
        const bool bottomIsTray = k == 1 && tower.integer(ReboilerType) != 1;
        if (!bottomIsTray && !adiabatic(tower.reals(BottomDuty)[k]))
            tower.reals(BoilupRatioUsed)[k] = ratio(boilup(column, bottom), column.liquidRest(bottom));
    }
}

}  // namespace tower
