#include "block/efficiencies.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "block/efficiency_sentences.h"
#include "block/requests.h"
#include "host/cu.h"
#include "host/ku.h"

namespace tower {
namespace {

// Later kinds overwrite earlier ones: ranges override single stages. Within each of these, values for one
// component override values for all components.
constexpr EfficiencySentence stageKinds[] = {stageEfficiencies.column, stageEfficiencies.strippers};
// The main column's profiles by component (componentProfiles) are applied between these two lists.
constexpr EfficiencySentence componentKinds[] = {componentStageEfficiencies.strippers, rangeEfficiencies.column,
                                                 rangeEfficiencies.strippers, componentRangeEfficiencies.column,
                                                 componentRangeEfficiencies.strippers};
constexpr EfficiencySentence thermalKinds[] = {thermalStageEfficiencies.column, thermalStageEfficiencies.strippers,
                                               thermalRangeEfficiencies.column,
                                               thermalRangeEfficiencies.strippers};

/// Values at some stages of a section, with linear interpolation between them.
class StageValues {
  public:
    void add(Int stage, Real value) {
        stages_.push_back(stage);
        values_.push_back(value);
    }

    /// Calls set(stage, value) for each stage from first to last.
    template <class Set>
    void fill(Int first, Int last, Set set) {
        Int count = static_cast<Int>(stages_.size());
        if (count == 0) return;
        if (count >= 2) KU_RIDSRT(1, count, stages_.data(), values_.data());
        const List<Int> stage(stages_.data(), count);
        const List<Real> value(values_.data(), count);
        for (Int j = 1; j <= count; ++j) {
            const Int begin = j == 1 ? first : std::max(first, stage[j]);
            const Int end = j == count ? last : std::min(last, stage[j + 1] - 1);
            for (Int s = begin; s <= end; ++s) {
                Real v = value[j];
                if (s > stage[j] && j < count)
                    v += static_cast<Real>(s - stage[j]) * (value[j + 1] - value[j]) /
                         static_cast<Real>(stage[j + 1] - stage[j]);
                set(s, v);
            }
        }
    }

  private:
    std::vector<Int> stages_;
    std::vector<Real> values_;
};

/// Applies one kind of input to one section and, for kinds by component, one host component. Calls set(global
/// stage, value, entry); `entry` is the position of a range's value in the kind's lists, and 0 for single stages.
template <class Set>
void applyTo(const BlockInput& tower, const EfficiencySentence& input, Int section, Int component, Set set) {
    const Sections sections = tower.sections();
    const Int stages = sections.stages(section);
    const Int offset = sections.offset(section);
    const bool stripper = input.ofStrippers();
    const Int perComponent = stripper ? sections.strippers() : 1;
    const Int perEntry = perComponent * (input.byComponent() ? hostComponentCount() : 1);
    const Int first = (component - 1) * perComponent + (stripper ? section - 1 : 1);
    if (stages < 1) return;

    StageValues singles;
    for (Int m = 1; m <= tower.count(input.entries); ++m) {
        const Int entry = (m - 1) * perEntry + first;
        const Real value = tower.reals(input.values)[entry];
        if (!given(value)) continue;
        if (input.ofRanges()) {
            const Int from = std::clamp<Int>(tower.ints(input.from)[entry], 1, stages);
            const Int to = std::clamp<Int>(tower.ints(input.to)[entry], 1, stages);
            for (Int s = from; s <= to; ++s) set(offset + s, value, entry);
        } else {
            // All strippers share one list of stages, and a short stripper may not have all of them.
            const Int stage = tower.ints(input.from)[m];
            if (!stripper || stage <= stages) singles.add(offset + stage, value);
        }
    }
    singles.fill(offset + 1, offset + stages, [&](Int stage, Real value) { set(stage, value, 0); });
}

/// Applies one kind of input to all its sections: the main column, or the strippers.
template <class Set>
void apply(const BlockInput& tower, const EfficiencySentence& input, Int component, Set set) {
    if (tower.count(input.entries) == 0) return;
    const bool stripper = input.ofStrippers();
    const Int last = stripper ? tower.count(Strippers) + 1 : 1;
    for (Int section = stripper ? 2 : 1; section <= last; ++section)
        applyTo(tower, input, section, component, set);
}

void applyComponents(const ColumnBlock& tower, const EfficiencySentence& input, Table<Real> values) {
    const Int components = tower.columnComponents;
    if (input.byComponent()) {
        for (Int c = 1; c <= components; ++c)
            apply(tower, input, tower.componentList()[c],
                  [&](Int stage, Real value, Int) { values(c, stage) = value; });
    } else {
        apply(tower, input, 1, [&](Int stage, Real value, Int) {
            for (Int c = 1; c <= components; ++c) values(c, stage) = value;
        });
    }
}

/// Applies the main column's efficiencies by component: a profile over its stages for each listed component.
void componentProfiles(const ColumnBlock& tower, Table<Real> values) {
    const Int stages = tower.integer(Stages);
    for (Int m = 1; m <= tower.count(ComponentEfficiencyEntries); ++m) {
        const Int c =
            positionIn(tower.componentList(), tower.columnComponents, tower.ints(ComponentEfficiencyComponent)[m]);
        if (c == 0) continue;

        StageValues profile;
        for (Int s = 1; s <= stages; ++s) {
            const Real value = tower.reals(ComponentEfficiency)[(m - 1) * stages + s];
            if (given(value)) profile.add(s, value);
        }
        profile.fill(1, stages, [&](Int stage, Real value) { values(c, stage) = value; });
    }
}

template <class Kinds>
bool anyEntries(const BlockInput& tower, const Kinds& kinds) {
    return std::ranges::any_of(kinds,
                               [&](const EfficiencySentence& input) { return tower.count(input.entries) > 0; });
}

bool differsFromOne(Real efficiency) {
    return std::abs(efficiency - 1) > zeroTolerance();
}

}  // namespace

ComponentEfficiencies solverEfficiencies(const ColumnBlock& tower) {
    return {{tower.rworkAt(CU_NTCM23[Ntcm23::Efficiency]), tower.columnComponents},
            tower.iworkAt(CU_NTCM23[Ntcm23::StageFlag]),
            CU_NTCM23[Ntcm23::Vaporization],
            CU_NTCM23[Ntcm23::Murphree]};
}

void COMPEFF(const ColumnBlock& tower, const ComponentEfficiencies& result) {
    const Int stages = tower.totalStages;
    const Int components = tower.columnComponents;
    for (Int i = 1; i <= stages; ++i)
        for (Int c = 1; c <= components; ++c) result.values(c, i) = 1;
    result.stageFlags.fill(stages, 0);
    result.vaporization = False;
    result.murphree = False;
    if (!anyEntries(tower, stageKinds) && !anyEntries(tower, componentKinds) &&
        tower.count(ComponentEfficiencyEntries) == 0)
        return;

    for (const auto& kind : stageKinds) applyComponents(tower, kind, result.values);
    componentProfiles(tower, result.values);
    for (const auto& kind : componentKinds) applyComponents(tower, kind, result.values);

    bool any = false;
    for (Int i = 1; i <= stages; ++i) {
        for (Int c = 1; c <= components; ++c)
            if (differsFromOne(result.values(c, i))) result.stageFlags[i] = 1;
        any = any || result.stageFlags[i] == 1;
    }
    result.vaporization = logical(any && tower.integer(EfficiencyKind) == 0);
    result.murphree = logical(any && tower.integer(EfficiencyKind) == 1);
}

void STGEFF(const ColumnBlock& tower, List<Int> stageFlags) {
    const Int stages = tower.totalStages;
    const auto types = tower.ints(StageThermalType);
    const auto values = tower.reals(StageThermalEfficiency);
    const bool anyInput = anyEntries(tower, thermalKinds);
    types.fill(stages, anyInput ? tower.integer(ThermalEfficiencyType) : 0);
    values.fill(stages, 1);
    if (!anyInput) return;

    for (const auto& kind : thermalKinds)
        apply(tower, kind, 1, [&](Int stage, Real value, Int entry) {
            values[stage] = value;
            if (kind.types != IntList{}) types[stage] = tower.ints(kind.types)[entry];
        });

    // The type decides, not the value: even a thermal efficiency of 1 needs the additional equations.
    bool any = false;
    for (Int i = 1; i <= stages; ++i) {
        if (differsFromOne(values[i])) stageFlags[i] = 1;
        any = any || types[i] > 0;
    }
    CU_NTCM23[Ntcm23::ThermalInEquationMode] = logical(any && equationMode());
    CU_NTCM23[Ntcm23::NewtonSolve] = logical(any && !equationMode() && tower.integer(NewtonAllowed) != 0);
}

}  // namespace tower
