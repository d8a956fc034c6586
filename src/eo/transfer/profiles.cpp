/*
 * Finds where a block keeps its stage values and moves mole fractions between their storage forms.
 * Profiles picks one section's part out of arrays that hold the stages of all sections in a row.
 * Its x, y and equilibriumFractions refer to the work arrays that loadCompositions fills and
 * storeCompositions writes back by component.
 */
#include "eo/transfer/profiles.h"

#include "block/connections.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "host/cu.h"

namespace tower::transfer {
namespace {

struct CompositionHome {
    RealWork byStage;
    RealList byComponent;
    RealList byHostComponent;  // 0: not stored in this form
};
constexpr CompositionHome homes[] = {
    {work::LiquidFractions, LiquidFraction, LiquidByHostComponent},
    {work::VapourFractions, VapourFraction, VapourByHostComponent},
    {work::EfficiencyStreamFractions, StoredStageComposition, RealList{}},
};

// A section counts its own stages from 1: behind an offset of 10, its stage 1 is element 11.
List<Real> stagesOf(const Model& model, Int section, RealList profile) {
    return model.tower.reals(profile).from(model.stageOffset(section) + 1);
}

// The components of a stage lie together, so with 4 components and an offset of 10 stages the
// section starts at element 41.
Compositions stagesOf(const Model& model, Int section, RealWork fractions) {
    const Int components = model.tower.columnComponents;
    return {model.tower.rwork(fractions).from(model.stageOffset(section) * components + 1), components};
}

}  // namespace

Profiles::Profiles(const Model& model, Int section)
    : vapour(stagesOf(model, section, StageVapourFlow)),
      liquid(stagesOf(model, section, StageLiquidFlow)),
      equilibrium(stagesOf(model, section, StageEquilibriumFlow)),
      vapourTemperature(stagesOf(model, section, StageVapourTemperature)),
      liquidTemperature(stagesOf(model, section, StageLiquidTemperature)),
      pressure(stagesOf(model, section, StagePressure)),
      x(stagesOf(model, section, work::LiquidFractions)),
      y(stagesOf(model, section, work::VapourFractions)),
      equilibriumFractions(stagesOf(model, section, work::EfficiencyStreamFractions)) {}

void loadCompositions(const ColumnBlock& tower, CompositionsOf source) {
    const Int components = tower.columnComponents, hostComponents = hostComponentCount();
    for (const CompositionHome& home : homes) {
        const Table<Real> fractions(tower.rwork(home.byStage), components);
        // Equilibrium fractions have no form by host component, so they come from the form by
        // component even for LastRun. For the others, componentList() turns the column's component
        // into the host's number.
        const bool kept = source == CompositionsOf::LastRun && home.byHostComponent != RealList{};
        for (Int stage = 1; stage <= tower.totalStages; ++stage)
            for (Int c = 1; c <= components; ++c)
                fractions(c, stage) = kept ? Table(tower.reals(home.byHostComponent), hostComponents)(
                                                 tower.componentList()[c], stage)
                                           : tower.composition(home.byComponent)(stage, c);
    }
}

// Writes only the form by component; the one by host component is left as it is.
void storeCompositions(const ColumnBlock& tower) {
    for (const CompositionHome& home : homes) {
        const Table<Real> fractions(tower.rwork(home.byStage), tower.columnComponents);
        for (Int stage = 1; stage <= tower.totalStages; ++stage)
            for (Int c = 1; c <= tower.columnComponents; ++c)
                tower.composition(home.byComponent)(stage, c) = fractions(c, stage);
    }
}

/// The connections to a stripper have the same order as its draws in the configuration: the first draw, then the
/// further feeds in the order of the input.
Int stripperDrawConnection(const ColumnBlock& tower, Int stripper, Int n) {
    // Stripper 1 is section 2 here. n is counted down only on a match, so for n = 2 and the
    // sections 2, 3, 2 the result is 3. With too few matches it is 0, which is no connection.
    for (Int i = 1; i <= connectionCount(); ++i)
        if (tower.ints(ToSection)[i] == stripper + 1 && --n == 0) return i;
    return 0;
}

// Null means that the input has no tray option entries for this kind of section, so the caller has
// to test the result. Strippers share one table, indexed by stripper and position.
Real* aerationOf(const ColumnSection& section, const RatedSectionRecord& rated) {
    const BlockInput& tower = section.input();
    if (!section.isStripper())
        return tower.count(TrayOptionEntries) > 0 ? &tower.reals(TrayAeration)[rated.position] : nullptr;
    if (tower.count(StripperTrayOptionEntries) == 0) return nullptr;
    return &Table(tower.reals(StripperTrayAeration), tower.integer(StripperTrayOptionRows))(section.number(),
                                                                                            rated.position);
}

}  // namespace tower::transfer
