// Heat that enters the column: condenser and reboiler duties, heat streams, stage heaters and the furnace.
#include "block/furnace.h"
#include "block/words/strippers.h"
#include "sequential/stages/parts.h"

namespace tower {

namespace {

/// Adds the duty of a heat stream that enters a stage of the main column or the reboiler of a stripper. Heat
/// streams for pumparounds and returning bottoms don't count here.
void addHeatStream(const SetupA& setup, Int inlet, Real duty) {
    const ColumnBlock& tower = setup.tower;
    const Int stage = tower.ints(FeedStage)[inlet];
    if (given(stage)) {
        setup.addHeat(stage, duty);
        return;
    }
    for (Int s = 1; s <= tower.count(Strippers); ++s) {
        if (tower.ints(StripperHeatInlet)[s] != inlet) continue;
        setup.addHeat(setup.sections.last(s + 1), duty);
        tower.reals(BottomDuty)[s + 1] += duty;
    }
}

/// Adds the duty of a furnace without a separate stage. It heats the stage that its feed enters.
void addFurnaceDuty(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    if (!furnaceGiven(tower) || tower.integer(FurnaceType) != Furnace::Heater || !tower.given(FurnaceDuty)) return;
    const Int stage = furnaceStage(tower);
    Real& bottomDuty = tower.reals(BottomDuty)[1];
    if (stage == setup.sections.last(1) && given(bottomDuty))
        bottomDuty += tower.real(FurnaceDuty);
    else
        setup.addHeat(stage, tower.real(FurnaceDuty));
}

}  // namespace

void startSectionDuties(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const auto top = tower.reals(TopDuty), bottom = tower.reals(BottomDuty);
    top[1] = tower.enteredTopDuty();
    bottom[1] = tower.enteredBottomDuty();
    for (Int s = 1; s <= tower.count(Strippers); ++s) {
        top[s + 1] = 0;
        bottom[s + 1] = orZero(tower.reals(StripperDuty)[s]);
    }
    if (setup.sections.hasFurnaceStage()) {
        top[setup.sections.count()] = orZero(tower.real(FurnaceDuty));
        bottom[setup.sections.count()] = missingReal();
    }
}

void addDuties(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const Int materialFeeds = materialFeedCount();
    for (Int i = 1; i <= heatInletCount(); ++i)
        addHeatStream(setup, materialFeeds + i, orZero(tower.rwork(HeatInletDuty)[i]));
    // A heater may be on the same stage as a heat stream, so duties are added.
    for (Int i = 1; i <= tower.count(HeaterEntries); ++i) {
        const Int stage = tower.ints(HeaterStage)[i];
        const Real duty = tower.reals(HeaterDuty)[i];
        if (given(stage) && given(duty)) setup.addHeat(stage, duty);
    }
    addFurnaceDuty(setup);
}

void noticeChangedHeaters(SetupA& setup) {
    ColumnBlock& tower = setup.tower;
    if (tower.freshStart || !tower.inputChanged) return;
    for (Int k = 1; k <= setup.sections.count(); ++k) {
        for (Int stage = setup.sections.first(k) + 1; stage < setup.sections.last(k); ++stage) {
            const bool heated = setup.heat[stage] != 0 || tower.stageKinds()[stage] != StageKind::HeatGiven;
            if (heated != (tower.rwork(StoredDuty)[stage] != 0)) tower.configurationChange = 1;
        }
    }
}

}  // namespace tower
