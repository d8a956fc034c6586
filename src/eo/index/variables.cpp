// The order of a section's variables: feeds, reflux, draws, pressures, duties, distillate, furnace, efficiencies,
// stages, rated trays.
#include "eo/index/numbering.h"

namespace tower {

namespace {

class VariableNumbering : public Numbering<VariableArray> {
  public:
    using Numbering::Numbering;

    void all() {
        for (Int i = 1; i <= section.feeds().count(); ++i) feed(i);
        reflux();
        for (Int j = 1; j <= section.vapourDraws().count(); ++j) draw(Streams::VapourDraw, j);
        for (Int j = 1; j <= section.liquidDraws().count(); ++j) liquidDraw(j);
        for (Int j = 1; j <= section.waterDraws().count(); ++j) draw(Streams::WaterDraw, j);
        numberAll(IXPRES, section.pressureStages().count());
        numberAll(IXDP, section.pressureStages().count() - 1);
        numberAll(IXCOOL, section.coolers().count());
        numberAll(IXHEAT, section.heaters().count());
        distillateAndFurnace();
        numberAll(IXEFF, section.stageEfficiencies());
        numberAll(IXCEFF, section.componentEfficiencies());
        numberAll(IXTHEFF, section.thermalEfficiencies());
        for (Int s = 1; s <= section.stages(); ++s) stage(s);
        for (Int s = 1; s <= section.stages(); ++s) borrowEnteringVapour(s);
        for (Int r = 1; r <= section.ratedSections().count(); ++r) {
            number(IXTPA, r);
            forEachRatedTray(section, r, [&](const RatedTray& tray) { ratedTray(tray); });
        }
    }

  private:
    /// Gives a stream the state variables of another stream that it equals.
    void sameState(const StreamKind& kind, Int item, const StreamKind& original, Int originalItem) {
        using Quantities = StreamQuantities<VariableArray>;
        for (const auto quantity :
             {&Quantities::M, &Quantities::T, &Quantities::P, &Quantities::H, &Quantities::MV, &Quantities::Z})
            if (const VariableArray array = kind.variables.*quantity)
                at(array, item) = at(original.variables.*quantity, originalItem);
    }

    void feed(Int i) {
        const FeedRecord& record = section.feeds()[i];
        state(Streams::Feed, i);
        if (record.type != FeedRecord::PumparoundReturn) number(IXFD_DP, i);
        if (record.flashed()) {
            if (record.flashesOntoStage()) number({IXFDT_T, IXFDT_MV}, i);
            number(IXFDT_VF, i);
            phase(Streams::FeedVapour, i);
            phase(Streams::FeedLiquid, i);
        }
        if (record.flash == FlashCode::Vapour) sameState(Streams::FeedVapour, i, Streams::Feed, i);
        if (record.flash == FlashCode::Liquid) sameState(Streams::FeedLiquid, i, Streams::Feed, i);
        feedEnthalpies(i);
    }

    void liquidDraw(Int j) {
        const DrawRecord& record = section.liquidDraws()[j];
        draw(Streams::LiquidDraw, j);
        if (!record.hasExchanger()) return;
        state(Streams::Exchanger, j);
        number({IXLDX_Q, IXLDX_DT}, j);
        if (!record.outletFlashed()) return;
        number(IXLDX_VF, j);
        phase(Streams::ExchangerVapour, j);
        phase(Streams::ExchangerLiquid, j);
    }

    void stage(Int s) {
        const bool wet = section.freeWaterStage(s);
        if (wet) stageTotal(s);
        number(IXTRAY_VF, s);
        for (const StreamKind* leaving : {&Streams::Vapour, &Streams::Liquid}) {
            otherFlows(*leaving, s);
            phase(*leaving, s);
        }
        const Int thermal = section.thermalEfficiency(s).kind;
        equilibriumPhase(Streams::EquilibriumVapour, Streams::Vapour, s, thermal == ThermalCode::Vapour);
        equilibriumPhase(Streams::EquilibriumLiquid, Streams::Liquid, s, thermal == ThermalCode::Liquid);
        if (thermal != ThermalCode::None) number(IXDTVL, s);
        if (wet) {
            freeWater(s);
        } else {
            at(IXTRAY_T, s) = at(IXVAP_T, s);
            at(IXTRAY_P, s) = at(IXVAP_P, s);
        }
        if (section.mixesEnteringVapour(s)) enteringVapour(s);
    }

    void equilibriumPhase(const StreamKind& kind, const StreamKind& leaving, Int s, bool differs) {
        if (!differs) return sameState(kind, s, leaving, s);
        number({kind.variables.M, kind.variables.H}, s);
        perComponent(kind.variables.Z, s);
    }

    /// Finds the vapour that a Murphree efficiency refers to on a stage without feed vapour: the vapour from the
    /// stage below, and on the bottom stage the stage's own vapour.
    void borrowEnteringVapour(Int s) {
        const Int kind = section.stageEfficiency(s).kind;
        if (kind != EfficiencyCode::Murphree && kind != EfficiencyCode::ComponentMurphree) return;
        if (section.mixesEnteringVapour(s)) return;
        at(IXTRAY_EFFY, s) = at(IXVAP_Y, s < section.stages() ? s + 1 : s) + section.firstInLiquid() - 1;
    }

    void ratedTray(const RatedTray& tray) {
        if (tray.ownVapour)
            state(Streams::RatedVapour, tray.number);
        else
            sameState(Streams::RatedVapour, tray.number, Streams::Vapour, tray.stage + 1);
        sameState(Streams::RatedLiquid, tray.number, Streams::Liquid, tray.stage);
        if (tray.ownLiquidFlow) number(IXTPLIQ_M, tray.number);
        trayRating(tray);
    }
};

}  // namespace

Int numberVariables(const ColumnSection& section, std::span<const List<Int>> arrays) {
    VariableNumbering numbering(section, arrays);
    numbering.all();
    return numbering.last();
}

}  // namespace tower
