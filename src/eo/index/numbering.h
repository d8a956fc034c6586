// Numbers a section's variables and rows. They are counted separately but mostly in the same order; this header
// has the common part, variables.cpp and rows.cpp have the rest.
//
// The order is part of the model's interface: the host's flash blocks and property rows expect a stream's
// quantities one after another, and the configuration assumes the same order.
#pragma once

#include <initializer_list>
#include <span>
#include <type_traits>

#include "eo/index/rated_trays.h"
#include "eo/index/streams.h"
#include "eo/section.h"

namespace tower {

template <class Array>
class Numbering {
  public:
    Numbering(const ColumnSection& columnSection, std::span<const List<Int>> arrays)
        : section(columnSection),
          normalisedEnthalpies(section.normalisedEnthalpies()),
          arrays_(arrays),
          components_(section.components()),
          standardVolumes_(section.standardVolumes()) {}

    Int last() const { return next_ - 1; }

  protected:
    const ColumnSection& section;
    const bool normalisedEnthalpies;

    static constexpr bool ofVariables = std::is_same_v<Array, VariableArray>;
    static const StreamQuantities<Array>& of(const StreamKind& kind) {
        if constexpr (ofVariables)
            return kind.variables;
        else
            return kind.rows;
    }
    static constexpr Array pick(VariableArray variable, RowArray row) {
        if constexpr (ofVariables)
            return variable;
        else
            return row;
    }

    Int& at(Array array, Int item) const { return arrays_[array][item]; }

    /// Assigns consecutive numbers; the array holds the first.
    void run(Array array, Int item, Int length) {
        at(array, item) = next_;
        next_ += length;
    }
    void perComponent(Array array, Int item) { run(array, item, components_); }
    void number(Array array, Int item) { run(array, item, 1); }
    void number(std::initializer_list<Array> arrays, Int item) {
        for (const Array array : arrays) number(array, item);
    }
    void numberAll(Array array, Int items) {
        for (Int item = 1; item <= items; ++item) number(array, item);
    }

    /// Numbers mass, volume and standard-volume flow, if the stream has them.
    void otherFlows(const StreamKind& kind, Int item) {
        const auto& stream = of(kind);
        number(stream.W, item);
        if (stream.V) number(stream.V, item);
        if (standardVolumes_) number(stream.SV, item);
    }
    /// Numbers a flow, or a ratio of flows, on every basis.
    void flows(const StreamKind& kind) {
        otherFlows(kind, 1);
        number(of(kind).M, 1);
    }
    /// Numbers a stream's state without its flow.
    void intensive(const StreamKind& kind, Int item) {
        const auto& stream = of(kind);
        number({stream.T, stream.P, stream.H, stream.MV}, item);
        perComponent(stream.Z, item);
    }
    void state(const StreamKind& kind, Int item) {
        number(of(kind).M, item);
        intensive(kind, item);
    }
    void sumAndFugacities(const StreamKind& kind, Int item) {
        number(of(kind).SUM, item);
        perComponent(of(kind).FC, item);
    }
    /// Numbers one side of a phase equilibrium.
    void phase(const StreamKind& kind, Int item) {
        state(kind, item);
        sumAndFugacities(kind, item);
    }
    void normalisedEnthalpy(const StreamKind& kind, Int item) {
        if (normalisedEnthalpies) number(of(kind).HN, item);
    }

    void feedEnthalpies(Int feed) {
        normalisedEnthalpy(Streams::Feed, feed);
        if (!section.feeds()[feed].flashed()) return;
        normalisedEnthalpy(Streams::FeedVapour, feed);
        normalisedEnthalpy(Streams::FeedLiquid, feed);
    }

    void reflux() {
        if (!section.hasCondenser()) return;
        otherFlows(Streams::Reflux, 1);
        state(Streams::Reflux, 1);
        if constexpr (ofVariables) number(IXRFL_SC, 1);
        flows(Streams::RefluxRatio);
        normalisedEnthalpy(Streams::Reflux, 1);
    }

    void draw(const StreamKind& kind, Int item, bool withMoleFlow = true) {
        otherFlows(kind, item);
        if (withMoleFlow) number(of(kind).M, item);
        intensive(kind, item);
        normalisedEnthalpy(kind, item);
    }

    void distillateAndFurnace() {
        flows(Streams::Distillate);
        flows(Streams::DistillateVapourShare);
        if (section.furnace().type == Furnace::None) return;
        if constexpr (ofVariables) number(IXFRN_Q, 1);
        flows(Streams::FurnaceFeed);
        if (section.furnace().type == Furnace::Heater) perComponent(of(Streams::FurnaceFeed).Z, 1);
        flows(Streams::Overflash);
        flows(Streams::OverflashShare);
    }

    void stageTotal(Int stage) {
        state(Streams::StageTotal, stage);
        number({pick(IXTOTL_V, IRTOTL_V), pick(IXTOTL_L, IRTOTL_L)}, stage);
    }

    void freeWater(Int stage) {
        const auto& water = of(Streams::Water);
        number({water.M, water.T, water.P, water.H, water.MV, water.Z}, stage);
        number({pick(IXWAT_WF, IRWAT_WF), pick(IXWAT_VP, IRWAT_VP), pick(IXWAT_MVF, IRWAT_MVF)}, stage);
    }

    /// Numbers only the components that distribute between the phases.
    void enteringVapour(Int stage) {
        run(pick(IXTRAY_EFFY, IRTRAY_EFFY), stage, section.lastInVapour() - section.firstInLiquid() + 1);
    }

    void trayRating(const RatedTray& tray) {
        const auto always = [&](VariableArray variable, RowArray row) {
            number(pick(variable, row), tray.number);
        };
        const auto detailed = [&](VariableArray variable, RowArray row) {
            if (tray.rating.detailed()) always(variable, row);
        };
        always(IXTPVAP_W, IRTPVAP_W);
        detailed(IXTPVAP_V, IRTPVAP_V);
        detailed(IXTPVAP_MW, IRTPVAP_MW);
        always(IXTPVAP_D, IRTPVAP_D);
        detailed(IXTPVAP_VS, IRTPVAP_VS);
        always(IXTPLIQ_W, IRTPLIQ_W);
        detailed(IXTPLIQ_V, IRTPLIQ_V);
        detailed(IXTPLIQ_MW, IRTPLIQ_MW);
        always(IXTPLIQ_D, IRTPLIQ_D);
        always(IXTPLIQ_VS, IRTPLIQ_VS);
        always(IXTPLIQ_ST, IRTPLIQ_ST);
        detailed(IXTPFP, IRTPFP);
        detailed(IXTPRVV, IRTPRVV);
        always(IXTPDP, IRTPDP);
        always(IXTPDPD, IRTPDPD);
        always(IXTPLH, IRTPLH);
    }

  private:
    std::span<const List<Int>> arrays_;
    Int components_;
    bool standardVolumes_;
    Int next_ = 1;
};

/// Fills the zeroed arrays and returns the last assigned number.
Int numberVariables(const ColumnSection& section, std::span<const List<Int>> arrays);
Int numberRows(const ColumnSection& section, std::span<const List<Int>> arrays);

}  // namespace tower
