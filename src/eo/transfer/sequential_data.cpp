#include "eo/transfer/sequential_data.h"

#include "block/connections.h"
#include "block/furnace.h"
#include "block/vary_list.h"
#include "block/words/results.h"
#include "eo/config/configure.h"
#include "eo/transfer/properties.h"
#include "host/cu.h"
#include "host/engine/transfer.h"
#include "host/pool.h"
#include "host/streams/xst.h"

namespace tower::transfer {
namespace {

FeedState inletState(const Model& model, Int inlet, Int stage, Int mode) {
    const ColumnBlock& tower = model.tower;
    const Int components = tower.columnComponents;
    std::vector<Int> list(tower.componentList().data(), tower.componentList().data() + components);
    std::vector<Real> words(ColumnStreamWord::Volume + components, missingReal());
    KNFBLK_GET_NTCOLSTRM(tower.host.inletList[inlet - 1], mode, 0, 0, components, list.data(),
                         hostComponentCount(), 0, 0, words.data(), model.error);
    using namespace ColumnStreamWord;
    const List<Real> state(words.data(), std::ssize(words));
    return {stage,
            state[Flow],
            state[Temperature],
            state[Pressure],
            state[Enthalpy],
            state[Volume],
            {words.end() - components, words.end()}};
}

/// Returns the n-th stream from the main column to a stripper.
FeedState drawnState(const Model& model, const ColumnSection& stripper, Int n, Int drawStage) {
    const Profiles column(model, 0);
    const Int connection = stripperDrawConnection(model.tower, stripper.number(), n);
    const State liquid = Properties(model, stripper)
                             .state(PhaseCode::Liquid, column.liquidTemperature[drawStage],
                                    column.pressure[drawStage], column.x[drawStage]);
    return {1,
            model.tower.reals(ConnectionFlow)[connection],
            liquid.T,
            liquid.P,
            liquid.H,
            liquid.MV,
            {liquid.z.data(), liquid.z.data() + stripper.components()}};
}

std::vector<FeedState> feedStates(const Model& model, const ColumnSection& section) {
    std::vector<FeedState> states;
    for (const FeedRecord& feed : section.feeds()) {
        if (feed.type != FeedRecord::External) break;
        if (!section.isStripper())
            states.push_back(inletState(model, feed.inlet, model.tower.ints(FeedStage)[feed.inlet],
                                        model.newtonSolve() ? 0 : 1));
        else if (feed.drawStage == 0)
            states.push_back(inletState(model, feed.inlet, feed.stage, 1));
        else
            states.push_back(drawnState(model, section, std::ssize(states) + 1, feed.drawStage));
    }
    return states;
}

/// Returns the duty of the first heat stream into a stage of the main column; missing if there is none.
Real streamDuty(const ColumnBlock& tower, Int stage) {
    for (Int i = tower.materialFeeds() + 1; i <= tower.host.inlets; ++i)
        if (tower.ints(FeedStage)[i] == stage)
            return orZero(poolReal(StreamPlace(tower.host.inletList[i - 1]).vector));
    return missingReal();
}

bool variesFurnaceDuty(const ColumnBlock& tower) {
    const VaryList varies(tower);
    for (Int i = 1; i <= varies.count; ++i)
        if (varies.type(i).kind == VaryKind::FurnaceDuty) return true;
    return false;
}

/// Returns the furnace's duty without the duty of a heater or cooler on its stage, which the results include. For
/// a varied duty, the input has only the start value.
Real ownFurnaceDuty(const ColumnBlock& tower, const ColumnSection& column) {
    const Int stage = column.furnace().stage;
    const Real whole = tower.real(FurnaceStageDuty);
    if (!column.furnaceHeats(stage) || (column.heaterOn(stage) == 0 && column.coolerOn(stage) == 0)) return whole;
    if (tower.given(FurnaceDuty) && !variesFurnaceDuty(tower)) return tower.real(FurnaceDuty);
    const Real reboiler = stage == column.stages() ? orZero(tower.enteredBottomDuty()) : 0;
    return whole - orZero(streamDuty(tower, stage)) - listedDuty(tower, stage) - reboiler;
}

/// The sequential solution has one duty for a stage of the main column; the model has separate duties for its
/// furnace, heater and cooler. If a stage has heater and cooler, the heater is a heat stream.
class StageDuties {
  public:
    StageDuties(const Model& model, Real furnaceDuty)
        : tower_(model.tower), column_(model.main()), newton_(model.newtonSolve()), furnaceDuty_(furnaceDuty) {}

    Real heater(Int stage) const {
        const Real stream = streamDuty(tower_, stage);
        if (given(stream) && (!isEnd(stage) || column_.coolerOn(stage) != 0)) return stream;
        Real whole = wholeDuty(stage);
        if (newton_ && (!isEnd(stage) || (stage == column_.stages() && !given(whole))))
            whole = tower_.rwork(StageHeat)[stage];
        return lessFurnace(isEnd(stage) ? whole : orZero(whole), stage);
    }

    Real cooler(Int stage) const {
        const Real whole = wholeDuty(stage);
        // The results omit an inner stage whose duties cancel, so its missing duty is 0. But the Newton solve may
        // run before the first results, and then uses the duty in the input.
        if (!given(whole) && (isEnd(stage) || newton_)) return isEnd(stage) ? whole : listedDuty(tower_, stage);
        return lessFurnace(orZero(whole), stage) - (column_.heaterOn(stage) != 0 ? heater(stage) : 0);
    }

  private:
    bool isEnd(Int stage) const { return stage == column_.stages() || (stage == 1 && column_.hasCondenser()); }

    Real wholeDuty(Int stage) const {
        // The furnace's duty is subtracted later, so both must be from the same run; the results may be older.
        if (!newton_ && stage > 1 && column_.furnaceHeats(stage)) return tower_.real(FurnaceStageDuty);
        if (!isEnd(stage)) return tower_.reals(StageDuty)[stage];
        if (stage > 1) return tower_.reals(newton_ ? BottomDuty : ReboilerDuty)[1];
        if (newton_) return tower_.reals(TopDuty)[1];
        const Real condenser = tower_.reals(CondenserDuty)[1];
        return given(condenser) ? condenser + orZero(tower_.reals(SubcoolingDuty)[1]) : condenser;
    }

    Real lessFurnace(Real duty, Int stage) const {
        return given(duty) && column_.furnaceHeats(stage) ? duty - furnaceDuty_ : duty;
    }

    const ColumnBlock& tower_;
    ColumnSection column_;
    bool newton_;
    Real furnaceDuty_;
};

/// Restores the solution's pressures, which may depend on the trays. The set-up has replaced them by the input's.
void restorePressures(const ColumnBlock& tower) {
    const Sections sections = tower.sections();
    const auto pressure = tower.reals(StagePressure);
    copy(tower.reals(ColumnPressure), pressure, sections.stages(1));
    for (Int s = 1; s <= sections.strippers(); ++s)
        for (Int stage = 1; stage <= sections.stages(s + 1); ++stage)
            pressure[sections.global(s + 1, stage)] = tower.stripperGrid(StripperPressure)(s, stage);
}

/// Returns the reflux temperature before there are results; missing without subcooling.
Real specifiedRefluxTemperature(const ColumnBlock& tower, const Profiles& column) {
    if (tower.integer(CondenserType) != Condenser::Subcooled) return missingReal();
    const Real temperature = tower.rworkAt(CU_NTCM19[Ntcm19::SubcooledTemperature])[1];
    if (given(temperature)) return temperature;
    return column.liquidTemperature[1] - orZero(tower.rworkAt(CU_NTCM19[Ntcm19::DegreesSubcooled])[1]);
}

}  // namespace

SequentialData::SequentialData(const Model& model, const ColumnSection& section)
    : profiles(model, section.number()),
      vapourDrawn(model.tower.reals(VapourSideDraw).from(model.stageOffset(section.number()) + 1)),
      liquidDrawn(model.tower.reals(LiquidSideDraw).from(model.stageOffset(section.number()) + 1)),
      feeds(feedStates(model, section)),
      subcooledTemperature(missingReal()),
      stageEfficiencies(efficiencyEntries(section, EfficiencyOf::Stage)),
      componentEfficiencies(efficiencyEntries(section, EfficiencyOf::Component)),
      thermalEfficiencies(efficiencyEntries(section, EfficiencyOf::Thermal)) {
    const ColumnBlock& tower = model.tower;
    const bool newton = model.newtonSolve();
    if (section.isStripper()) {
        // A stripper's only duty is its reboiler's, as a heater or as a cooler.
        const Real duty = tower.reals(newton ? BottomDuty : ReboilerDuty)[section.number() + 1];
        heaterDuties.assign(section.heaters().count(), duty);
        coolerDuties.assign(section.coolers().count(), duty);
        return;
    }
    decantedWater = orZero(tower.real(DecantToProduct));
    subcooledTemperature =
        newton ? specifiedRefluxTemperature(tower, profiles) : tower.reals(SubcooledTemperature)[1];
    if (section.furnace().type != Furnace::None) furnaceDuty = ownFurnaceDuty(tower, section);
    const StageDuties duties(model, furnaceDuty);
    for (const Int stage : section.heaters()) heaterDuties.push_back(duties.heater(stage));
    for (const Int stage : section.coolers()) coolerDuties.push_back(duties.cooler(stage));
}

void prepareSequentialData(const Model& model) {
    loadCompositions(model.tower, model.newtonSolve() ? CompositionsOf::ThisCall : CompositionsOf::LastRun);
    if (!model.tower.given(FurnaceStageDuty)) takeFurnaceFromSolver(model.tower);
    if (!model.newtonSolve()) restorePressures(model.tower);
}

}  // namespace tower::transfer
