// The rows for streams of any kind: flows on other bases, the state of another stream, mixtures, properties and
// flashes. `rows` contains the numbers of a stream's equations, `stream` the numbers of its variables.
#pragma once

#include "eo/residuals/in_section.h"

namespace tower {

/// Determines the mass flow, volume flow (if the stream has one) and standard-volume flow from the molar flow.
template <class Eval>
void flowRows(const InSection<Eval>& e, const StreamNumbers& rows, const StreamNumbers& stream, Real volumeFactor,
              auto&& perMole) {
    const auto flow = e.x(stream.M);
    e.row(rows.W, e.x(stream.W) - perMole(Basis::Mass) * e.section.massFlowFactor() * flow);
    if (stream.V != 0) e.row(rows.V, e.x(stream.V) - volumeFactor * e.x(stream.MV) * flow);
    if (e.standardVolumes) e.row(rows.SV, e.x(stream.SV) - perMole(Basis::Volume) * volumeFactor * flow);
}

template <class Eval>
void flowRows(const InSection<Eval>& e, const StreamNumbers& rows, const StreamNumbers& stream, Int phase) {
    const bool vapour = phase == PhaseCode::Vapour;
    flowRows(e, rows, stream, vapour ? e.section.vapourVolumeFactor() : e.section.liquidVolumeFactor(),
             [&](Basis basis) { return e.perMole(basis, stream.Z, vapour ? e.inVapour : e.inLiquid); });
}

/// Makes these quantities of a stream equal to its source's.
template <class Eval>
void sameAs(const InSection<Eval>& e, const StreamNumbers& rows, const StreamNumbers& stream,
            const StreamNumbers& source, std::initializer_list<Quantity> quantities) {
    for (const Quantity q : quantities) {
        const Int count = q == &StreamNumbers::Z ? e.components : 1;
        for (Int i = 0; i < count; ++i) e.row(rows.*q + i, e.x(stream.*q + i) - e.x(source.*q + i));
    }
}

/// The balances of a mixer: the mixture's flows minus the flows of each part. An enthalpy or volume row of 0 means
/// no such balance.
template <class Eval>
class Mixer {
  public:
    struct Rows {
        Int flow, enthalpy, components, volume = 0;
    };

    Mixer(const InSection<Eval>& e, Rows rows, const StreamNumbers& mixture) : e_(e), rows_(rows) {
        balance(mixture, [&](Int row, const auto& carried) { e_.row(row, carried); });
    }
    void takes(const StreamNumbers& part) const {
        balance(part, [&](Int row, const auto& brought) { e_.subtract(row, brought); });
    }

  private:
    void balance(const StreamNumbers& stream, auto&& enter) const {
        const auto flow = e_.x(stream.M);
        enter(rows_.flow, flow);
        if (rows_.enthalpy != 0) enter(rows_.enthalpy, e_.x(stream.H) * flow);
        if (rows_.volume != 0) enter(rows_.volume, e_.x(stream.MV) * flow);
        for (Int i = 0; i < e_.components; ++i) enter(rows_.components + i, e_.x(stream.Z + i) * flow);
    }

    const InSection<Eval>& e_;
    const Rows rows_;
};

/// Makes the stream's enthalpy and molar volume equal to the results of the last property call.
template <class Eval>
void propertyRows(const InSection<Eval>& e, Int enthalpyRow, Int volumeRow, const StreamNumbers& stream,
                  Int phase) {
    e.row(enthalpyRow, e.x(stream.H) - e.computed(phase, ThermoResult::Enthalpy));
    e.row(volumeRow, e.x(stream.MV) - e.computed(phase, ThermoResult::MolarVolume));
}

/// Determines the stream's normalised enthalpy from the results of the last property call.
template <class Eval>
void normalisedRow(const InSection<Eval>& e, const StreamNumbers& rows, const StreamNumbers& stream, Int phase) {
    e.row(rows.HN, e.computed(phase, ThermoResult::EnthalpyOffset) + e.x(stream.HN) - e.x(stream.H));
}

/// A stream that the host splits into a vapour and a liquid.
struct FlashBlock {
    StreamNumbers stream, vapour, liquid;
    Int vapourFraction;
    Int enthalpyRow, volumeRow, firstRow;
    Int waterPhase;
};

template <class Eval>
void flashRows(const InSection<Eval>& e, FlashBlock block) {
    const StreamNumbers &s = block.stream, &v = block.vapour, &l = block.liquid;
    e.properties(e.section.phaseCode(), l.Z, v.Z, s.T, s.P);

    const auto a = [&](Int variable) { return e.active(variable); };
    auto efficiency = e.number(1.0), unused = e.number();
    const Active<Real> spare = e.cell(unused);
    const List<Int> options = e.section.options();
    // clang-format off
    e.call(OPX_FLASH, G_OPX_FLASH, e.components, e.inBoth.first, e.inBoth.last, block.waterPhase,
           block.enthalpyRow, block.volumeRow, block.firstRow, e.waterDissolves(), Int{-1}, e.rows(),
           a(s.M), a(s.T), a(s.P), a(s.H), a(s.MV), a(s.Z), a(block.vapourFraction),
           a(v.M), a(v.T), a(v.P), a(v.H), a(v.MV), a(v.Z), a(v.SUM), a(v.FC),
           a(l.M), a(l.T), a(l.P), a(l.H), a(l.MV), a(l.Z), a(l.SUM), a(l.FC),
           spare, spare, spare, spare, spare, spare, spare, spare, spare,
           e.liquidResults.from(ThermoResult::MolarVolume), e.vapourResults.from(ThermoResult::MolarVolume),
           e.liquidResults.from(ThermoResult::Enthalpy), e.vapourResults.from(ThermoResult::Enthalpy),
           e.liquidFugacity, e.vapourFugacity, spare, spare, spare,
           options[ModelOption::FlashEfficiency], options[ModelOption::WaterFugacity], e.cell(efficiency),
           spare[1], e.model.errorUnit, e.model.error);
    // clang-format on
}

}  // namespace tower
