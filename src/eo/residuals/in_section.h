// The context for the rows of one column section: an evaluation (values.h, or eo/derivatives/forward.h) with the
// section, its index and the host's property calls.
#pragma once

#include "eo/derivatives/forward.h"
#include "eo/index/index.h"
#include "eo/model.h"
#include "eo/residuals/values.h"
#include "host/engine/opx_properties.h"

namespace tower {

/// Returns the molar mass or the standard volume of a mixture; 1 on the mole basis.
template <class Eval>
auto perMole(const Eval& e, Basis basis, Int components, const Int* list, Active<const Real> fractions) {
    auto result = e.number(1.0);
    if (basis == Basis::Mass) e.call(OPX_STREAMMW, G_OPX_STREAMMW, components, list, fractions, e.cell(result));
    if (basis == Basis::Volume) e.call(OPX_STDMVOL, G_OPX_STDMVOL, components, list, fractions, e.cell(result));
    return result;
}

/// Returns the number of words per direction that a section's property calls need in the scratch area of a pass.
inline Int propertyWords(Int components) {
    return 2 * ThermoResult::Length + 3 * components;
}

template <class Eval>
class InSection : public Eval {
  public:
    InSection(const Eval& evaluation, const Model& ofModel, const ColumnSection& ofSection,
              const SectionIndex& numbers)
        : Eval(evaluation), model(ofModel), section(ofSection), index(numbers) {}

    const Model& model;
    const ColumnSection& section;
    const SectionIndex& index;

    const Int components = section.components();
    const ComponentRange all{1, components};
    const ComponentRange inVapour{1, section.lastInVapour()};
    const ComponentRange inLiquid{section.firstInLiquid(), components};
    const ComponentRange inBoth{inLiquid.first, inVapour.last};
    const bool normalised = section.normalisedEnthalpies();
    const bool standardVolumes = section.standardVolumes();
    const List<Int> thermo = section.thermo();
    const List<Int> componentList = section.componentList();

    // The results of the last property call.
    const Active<Real> liquidResults = output(0, ThermoResult::Length);
    const Active<Real> vapourResults = output(1, ThermoResult::Length);
    const Active<Real> liquidFugacity = output(2, components);
    const Active<Real> vapourFugacity = output(3, components);
    const Active<Real> propertyWork = output(4, components);

    using Eval::row;
    using Eval::x;
    auto x(VariableArray array, Int item = 1) const { return x(index(array, item)); }
    void row(RowArray array, Int item, const auto& residual) const { row(index(array, item), residual); }

    auto perMole(Basis basis, Int fractions, ComponentRange range) const {
        return tower::perMole<Eval>(*this, basis, range.count(), componentList.from(range.first).data(),
                                    this->active(fractions + range.first - 1));
    }

    /// Gets the properties of a liquid and a vapour, or of one of them, from the host.
    void properties(Int phase, Int liquid, Int vapour, Int temperature, Int pressure) const {
        properties(phase, all, liquid, vapour, temperature, pressure);
    }
    /// Gets the properties for a range of components. `liquid` and `vapour` are the fractions of the first of
    /// them.
    void properties(Int phase, ComponentRange range, Int liquid, Int vapour, Int temperature, Int pressure) const {
        this->call(OPX_THERMO, G_OPX_THERMO, thermo.data(), phase, range.count(),
                   componentList.from(range.first).data(), this->active(liquid), this->active(vapour),
                   this->active(temperature), this->active(pressure), liquidResults, vapourResults, liquidFugacity,
                   vapourFugacity, propertyWork, secondWork_, model.error);
    }
    /// Calculates the properties of a single stream, without phase equilibrium.
    void streamProperties(Int phase, const StreamNumbers& stream) const {
        inMode(ThermoMode::OnePhase, [&] { properties(phase, stream.Z, stream.Z, stream.T, stream.P); });
    }
    void inMode(Int mode, auto&& calls) const {
        const Int before = std::exchange(thermo[Thermo::Mode], mode);
        calls();
        thermo[Thermo::Mode] = before;
    }

    /// Returns a word of the last call's results, see ThermoResult.
    auto computed(Int phase, Int word) const {
        return this->read(phase == PhaseCode::Vapour ? vapourResults : liquidResults, word);
    }

    /// The flag word for the host's flashes: whether water dissolves in the hydrocarbon liquid of the last
    /// evaluated stage.
    Int& waterDissolves() const { return section.word(configuration::WaterDissolvesFlags); }

  private:
    Real* workArray(int which) const { return model.tower.rwork(work::PropertyResults[which]).data(); }
    Active<Real> output(int which, Int words) { return this->withDerivatives(workArray(which), words); }

    Real* const secondWork_ = workArray(5);
};

}  // namespace tower
