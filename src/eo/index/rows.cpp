// The order of a section's equation rows. It mostly follows the order of the variables, without the quantities
// that are given or follow from others: feed states, draw flows, duties, pressure drops, efficiencies.
#include "eo/index/numbering.h"

namespace tower {

namespace {

// Gives the equations of a section their row numbers, counting up from 1. all() goes through the
// feeds, reflux, draws, pressures, distillate and furnace, stages and rated trays; each step takes
// numbers from the counter in Numbering and stores the first of each run in the index arrays. The
// order of the calls is thus itself the result: moving or skipping one shifts the rows after it.
// What the configuration doesn't call for keeps the 0 of the zeroed arrays.
class RowNumbering : public Numbering<RowArray> {
  public:
    using Numbering::Numbering;

    void all() {
        for (Int i = 1; i <= section.feeds().count(); ++i) feed(i);
        reflux();
        for (Int j = 1; j <= section.vapourDraws().count(); ++j)
            draw(Streams::VapourDraw, j, section.vapourDraws()[j].combined());
        for (Int j = 1; j <= section.liquidDraws().count(); ++j) liquidDraw(j);
        for (Int j = 1; j <= section.waterDraws().count(); ++j) draw(Streams::WaterDraw, j);
        numberAll(IRPRES, section.pressureStages().count() - 1);
        distillateAndFurnace();
        for (Int s = 1; s <= section.stages(); ++s) stage(s);
        forEachRatedTray(section, [&](const RatedTray& tray) { ratedTray(tray); });
    }

  private:
    void feed(Int i) {
        const FeedRecord& record = section.feeds()[i];
        if (record.type == FeedRecord::PumparoundReturn) state(Streams::Feed, i);
        if (record.type == FeedRecord::FurnaceOutlet) {
            // This is the sequence of state() without its P row.
            number({IRFD_M, IRFD_T, IRFD_H, IRFD_MV}, i);
            perComponent(IRFD_Z, i);
        }
        if (record.flashed()) {
            // Other flashes do without these two rows, but their phases and the equilibrium row
            // are numbered alike.
            if (record.flashesOntoStage()) number({IRFDT_H, IRFDT_MV}, i);
            phase(Streams::FeedVapour, i);
            phase(Streams::FeedLiquid, i);
            number(IRFDT_VLE, i);
        }
        if (record.type != FeedRecord::PumparoundReturn) number(IRFD_DP, i);
        feedEnthalpies(i);
    }

    void liquidDraw(Int j) {
        const DrawRecord& record = section.liquidDraws()[j];
        draw(Streams::LiquidDraw, j, record.combined());
        // The conditions nest: an outlet flash gets rows only if there is an exchanger, and a draw
        // without one keeps 0 in its exchanger arrays.
        if (!record.hasExchanger()) return;
        state(Streams::Exchanger, j);
        number(IRLDX_DT, j);
        if (!record.outletFlashed()) return;
        phase(Streams::ExchangerVapour, j);
        phase(Streams::ExchangerLiquid, j);
        number(IRLDX_VLE, j);
    }

    void stage(Int s) {
        const bool wet = section.freeWaterStage(s);
        const Int thermal = section.thermalEfficiency(s).kind;
        if (wet) stageTotal(s);
        stagePhase(Streams::Vapour, Streams::EquilibriumVapour, s, thermal == ThermalCode::Vapour);
        stagePhase(Streams::Liquid, Streams::EquilibriumLiquid, s, thermal == ThermalCode::Liquid);
        number(IRVLE, s);
        if (thermal != ThermalCode::None) number(IRDTVL, s);
        if (wet) freeWater(s);
        if (section.mixesEnteringVapour(s)) enteringVapour(s);
    }

    /// Numbers the rows of a phase on a stage. The leaving phase has separate rows only if it differs from the
    /// equilibrium phase; otherwise both arrays hold the same row numbers.
    void stagePhase(const StreamKind& leavingPhase, const StreamKind& equilibriumPhase, Int s, bool differs) {
        const auto &leaving = leavingPhase.rows, &equilibrium = equilibriumPhase.rows;
        otherFlows(leavingPhase, s);
        number(equilibrium.M, s);
        if (differs) number(leaving.M, s);
        number({leaving.T, leaving.P, equilibrium.H}, s);
        if (differs) number(leaving.H, s);
        number(leaving.MV, s);
        perComponent(equilibrium.Z, s);
        sumAndFugacities(leavingPhase, s);
        // Say the mass and volume flows end at 10 and there are 3 components. If the phases are
        // the same, equilibrium M is 11, T and P are 12 and 13, H is 14, MV 15, Z 16 to 18, SUM 19
        // and FC 20 to 22; the leaving M, H and Z then repeat 11, 14 and 16. If they differ, the
        // leaving phase takes five more numbers and its Z comes last, at 25 to 27.
        if (differs) return perComponent(leaving.Z, s);
        at(leaving.M, s) = at(equilibrium.M, s);
        at(leaving.H, s) = at(equilibrium.H, s);
        at(leaving.Z, s) = at(equilibrium.Z, s);
    }

    void ratedTray(const RatedTray& tray) {
        if (tray.ownVapour) state(Streams::RatedVapour, tray.number);
        if (tray.ownLiquidFlow) number(IRTPLIQ_M, tray.number);
        trayRating(tray);
        // The last stage gets no such row, even where the rated section updates the pressure.
        if (tray.rating.updatesPressure != 0 && tray.stage != section.stages()) number(IRTPCXN, tray.number);
    }
};

}  // namespace

Int numberRows(const ColumnSection& section, std::span<const List<Int>> arrays) {
    RowNumbering numbering(section, arrays);
    numbering.all();
    // Numbers start at 1 and leave no gaps, so the last one is also the count of rows.
    return numbering.last();
}

}  // namespace tower
