// The two specifications that determine each section of the column, and the code of their pair.
#include "block/column_specs.h"

#include <algorithm>
#include <cmath>

#include "sequential/stages/parts.h"

namespace tower {

namespace {

/// The specifications of a section; all other quantities are missing.
class SectionSpecs {
  public:
    SectionSpecs() { values_.fill(missingReal()); }

    Real& operator[](ColumnSpec spec) { return values_[static_cast<std::size_t>(spec)]; }
    bool has(ColumnSpec spec) const { return given(values_[static_cast<std::size_t>(spec)]); }
    Int count() const {
        return std::ranges::count_if(values_, [](Real v) { return given(v); });
    }

  private:
    std::array<Real, columnSpecNames.size()> values_;
};

SectionSpecs givenSpecs(const ColumnBlock& tower, Int section) {
    SectionSpecs specs;
    if (section == 1) {
        specs[ColumnSpec::R] = CU_NTCOL7[Ntcol7::RefluxRatio];
        specs[ColumnSpec::L1] = SpecifiedFlows(tower, SpecifiedFlows::reflux)[1].value;
        specs[ColumnSpec::D] = SpecifiedFlows(tower, SpecifiedFlows::distillate)[1].value;
        // From the input, because the solver's bottoms flow may be an estimate.
        specs[ColumnSpec::B] = firstGiven(tower, BottomsMoleFlow, BottomsMassFlow, BottomsVolumeFlow).value;
    }
    specs[ColumnSpec::Q1] = tower.reals(TopDuty)[section];
    specs[ColumnSpec::QNT] = tower.reals(BottomDuty)[section];
    return specs;
}

/// Uses the heat that enters the top or bottom stage as the duty of that end, unless the end already has a duty or
/// the section has two other specifications. Returns whether heat is ignored.
bool specifyEndDuties(const SetupA& setup, Int section, SectionSpecs& specs) {
    const struct {
        ColumnSpec spec;
        Int stage;
        RealList duties;
    } ends[] = {{ColumnSpec::Q1, setup.sections.first(section), TopDuty},
                {ColumnSpec::QNT, setup.sections.last(section), BottomDuty}};
    const auto matters = [](Real duty) { return given(duty) && std::abs(duty) > zeroTolerance(); };
    // A single stage has only a top duty.
    bool dropped = setup.sections.stages(section) == 1 && matters(specs[ColumnSpec::QNT]);
    for (const auto& end : ends) {
        const Real duty = setup.heat[end.stage];
        if (!given(duty)) continue;
        if (specs.has(end.spec)) {
            // The bottom duty of a stripper already includes its heat stream.
            dropped = dropped || (section == 1 && matters(duty));
            continue;
        }
        if (specs.count() >= 2) return true;
        specs[end.spec] = setup.tower.reals(end.duties)[section] = duty;
    }
    return dropped;
}

/// Returns the code of the pair, or 0 if the specifications don't form a pair. The bottom duty of a single stage
/// counts as specified; if that makes three specifications, the order of these lists decides.
Int pairCode(const SectionSpecs& specs, bool singleStage) {
    constexpr ColumnSpec leading[] = {ColumnSpec::D, ColumnSpec::B, ColumnSpec::R, ColumnSpec::L1, ColumnSpec::Q1};
    constexpr ColumnSpec partners[] = {ColumnSpec::QNT, ColumnSpec::Q1, ColumnSpec::L1, ColumnSpec::R};
    const auto known = [&](ColumnSpec spec) {
        return specs.has(spec) || (singleStage && spec == ColumnSpec::QNT);
    };
    const auto first = std::ranges::find_if(leading, known);
    if (first == std::end(leading)) return 0;
    const auto second =
        std::ranges::find_if(partners, [&](ColumnSpec spec) { return spec != *first && known(spec); });
    if (second == std::end(partners)) return 0;
    for (const auto& pair : columnSpecPairs)
        if ((pair.first == *first && pair.second == *second) || (pair.first == *second && pair.second == *first))
            return pair.code;
    return 0;
}

void writeSpecs(const SetupA& setup, Int section, Int code, SectionSpecs& specs) {
    const Int unit = HDB_GLOBAL[Global::HistoryUnit];
    const auto line = [&](std::string_view name, Real value) {
        write(unit, "(6X,A4,' - ',2X,G12.5)", {std::string(name) + std::string(4 - name.size(), ' '), value});
    };
    write(unit, "('*** COLUMN SPECIFICATIONS FOR COLUMN ',I3,' ***')", {section});
    for (const auto& pair : columnSpecPairs) {
        if (pair.code != code) continue;
        for (const ColumnSpec spec : {pair.first, pair.second})
            if (spec != ColumnSpec::QNT || setup.sections.stages(section) > 1)
                line(columnSpecNames[static_cast<std::size_t>(spec)], specs[spec]);
    }
    if (section != 1) return;
    line("RDV", setup.tower.rwork(SectionVapourFraction)[1]);
    if (given(CU_NTCOL7[Ntcol7::TopTemperature])) line("T1", CU_NTCOL7[Ntcol7::TopTemperature]);
}

Int setSectionSpecs(const SetupA& setup, Int section) {
    const ColumnBlock& tower = setup.tower;
    const bool singleStage = setup.sections.stages(section) == 1;
    SectionSpecs specs = givenSpecs(tower, section);
    if (specifyEndDuties(setup, section, specs)) setupAMessages.issue(2, {section});
    if (specs.count() > 2) return bypass(setupAMessages, 4, {section});
    if (specs.count() < 2 && !singleStage) return bypass(setupAMessages, 3, {section});
    if (section == 1 && !given(CU_NTCOL7[Ntcol7::DistillateVapour])) return bypass(setupAMessages, 5);
    const Int code = pairCode(specs, singleStage);
    if (code == 0) return bypass(setupAMessages, 6, {section});

    tower.ints(ColumnSpecCode)[section] = code;
    if (specifies(code, ColumnSpec::Q1)) setup.heat[setup.sections.first(section)] = tower.reals(TopDuty)[section];
    if (specifies(code, ColumnSpec::QNT) && !singleStage)
        setup.heat[setup.sections.last(section)] = tower.reals(BottomDuty)[section];
    if (historyLevel() >= 5) writeSpecs(setup, section, code, specs);
    return 0;
}

}  // namespace

void setFlowSpecifications(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const struct {
        SpecifiedFlows::Home home;
        GivenFlow flow;
    } ends[] = {
        {SpecifiedFlows::bottoms, firstGiven(tower, BottomsMoleFlow, BottomsMassFlow, BottomsVolumeFlow)},
        {SpecifiedFlows::distillate,
         firstGiven(tower, DistillateMoleFlow, DistillateMassFlow, DistillateVolumeFlow)},
        {SpecifiedFlows::reflux, firstGiven(tower, RefluxMoleFlow, RefluxMassFlow, RefluxVolumeFlow)},
    };
    for (const auto& end : ends) {
        const SpecifiedFlows flows(tower, end.home);
        flows.set(1, end.flow);
        for (Int k = 2; k <= setup.sections.count(); ++k) flows.set(k, {missingReal(), Basis::Mole});
    }

    const auto vapourFraction = firstGiven(tower.rwork(SectionVapourFraction)[1], tower.real(VapourMassFraction),
                                           tower.real(VapourVolumeFraction));
    CU_NTCOL7[Ntcol7::DistillateVapour] = vapourFraction.value;
    CU_NTCM17[Ntcm17::VapourFractionBasis] = vapourFraction.basis;
    const auto refluxRatio = firstGiven(tower, RefluxMoleRatio, RefluxMassRatio, RefluxVolumeRatio);
    CU_NTCOL7[Ntcol7::RefluxRatio] = refluxRatio.value;
    CU_NTCM17[Ntcm17::RefluxRatioBasis] = refluxRatio.basis;
}

Int setColumnSpecifications(const SetupA& setup) {
    for (Int section = 1; section <= setup.sections.count(); ++section)
        if (const Int error = setSectionSpecs(setup, section)) return error;
    return 0;
}

void setTopSwitches(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const Real vapour = CU_NTCOL7[Ntcol7::DistillateVapour];
    const bool allVapour = std::abs(1 - vapour) <= zeroTolerance(),
               allLiquid = std::abs(vapour) <= zeroTolerance();
    const GivenFlow topLiquid = SpecifiedFlows(tower, SpecifiedFlows::stageLiquid)[1];

    // A molar vapour fraction counts as fixed, even if it is an estimate. A fraction by mass or volume counts only
    // if it is 0 or 1 and no top temperature is given.
    const bool fixedVapour = given(tower.rwork(SectionVapourFraction)[1]) ||
                             (!given(CU_NTCOL7[Ntcol7::TopTemperature]) && (allVapour || allLiquid));
    const bool reflux = tower.given(RefluxMoleFlow);
    const bool liquid = topLiquid && topLiquid.basis == Basis::Mole;
    CU_NTCM25[Ntcm25::FixedTopVapour] = logical(fixedVapour);
    CU_NTCM25[Ntcm25::DistillateGiven] = logical(tower.given(DistillateMoleFlow));
    CU_NTCM25[Ntcm25::RefluxRatioGiven] = logical(tower.given(RefluxMoleRatio));
    CU_NTCM25[Ntcm25::RefluxGiven] = logical(reflux);
    CU_NTCM25[Ntcm25::TopLiquidGiven] = logical(liquid);
    // Assumed: the host clears this switch between towers.
    if ((fixedVapour && (liquid || reflux)) || allVapour) CU_NTCM25[Ntcm25::TopFixed] = True;
}

}  // namespace tower
