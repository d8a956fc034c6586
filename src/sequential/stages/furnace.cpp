// The furnace upstream of the column. Its duty (duties.cpp), its temperature or the overflash is given. The
// overflash is the liquid that flows down to the stage of the furnace feed.
#include "block/furnace.h"

#include "block/words/results.h"
#include "block/words/strippers.h"
#include "sequential/stages/parts.h"

namespace tower {

namespace {

GivenFlow overflashFlow(const BlockInput& tower) {
    return firstGiven(tower, OverflashMoleFlow, OverflashMassFlow, OverflashVolumeFlow);
}
/// Returns the overflash given as a share of the furnace feed. It adds to a flow on the same basis; a flow on
/// another basis replaces it.
GivenFlow overflashShare(const BlockInput& tower) {
    const GivenFlow flow = overflashFlow(tower),
                    share = firstGiven(tower, OverflashMoleShare, OverflashMassShare, OverflashVolumeShare);
    return flow && flow.basis != share.basis ? GivenFlow{missingReal(), Basis::Mole} : share;
}
bool overflashGiven(const BlockInput& tower) {
    return overflashFlow(tower) || overflashShare(tower);
}

RealList flowList(Int basis) {
    return onBasis(basis, ConnectionMoleFlow, ConnectionGivenMassFlow, ConnectionGivenVolumeFlow);
}

/// Sets the overflash, which is the liquid from the stage above the feed. With a bypass, all of it flows to the
/// furnace instead of the feed stage.
void setOverflashTo(const ColumnBlock& tower, GivenFlow flow) {
    const SpecifiedFlows liquid(tower, SpecifiedFlows::stageLiquid);
    const Int above = CU_CRUDE2[Crude2::FeedStage] - 1;
    if (tower.integer(FurnaceType) != Furnace::OwnStageWithBypass) {
        liquid.set(above, flow);
        return;
    }
    liquid.set(above, {0, Basis::Mole});
    if (const Int bypass = CU_CRUDE2[Crude2::BypassConnection])
        tower.reals(flowList(flow.basis))[bypass] = flow.value;
}

Real overflashTo(const ColumnBlock& tower, Int basis) {
    if (tower.integer(FurnaceType) != Furnace::OwnStageWithBypass)
        return SpecifiedFlows(tower, SpecifiedFlows::stageLiquid)[CU_CRUDE2[Crude2::FeedStage] - 1].value;
    const Int bypass = CU_CRUDE2[Crude2::BypassConnection];
    return bypass ? tower.reals(flowList(basis))[bypass] : 0;
}

}  // namespace

Int checkFurnaceFeed(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    if (!furnaceGiven(tower)) return 0;
    const Int stage = CU_CRUDE2[Crude2::FeedStage], feed = CU_CRUDE2[Crude2::Feed];
    if (stage < 1) return bypass(setupAMessages, 14);
    if (stage > setup.sections.stages(1)) return bypass(setupAMessages, 10, {feed});
    if (stage == 1 && (tower.furnaceHasStage() || overflashGiven(tower))) return bypass(setupAMessages, 9, {feed});
    return 0;
}

void setOverflash(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    if (tower.integer(FurnaceType) < Furnace::Heater || !overflashGiven(tower)) return;
    const GivenFlow flow = overflashFlow(tower);
    // For a share, addOverflashOfFeed adds the part of each feed later.
    setOverflashTo(tower, flow ? flow : GivenFlow{0, overflashShare(tower).basis});
    tower.stageKinds()[furnaceStage(tower)] = StageKind::KeepsLiquid;
}

void addOverflashOfFeed(const SetupA& setup, Real moles, Real mass, Real volume) {
    const ColumnBlock& tower = setup.tower;
    const GivenFlow share = overflashShare(tower);
    if (!share || tower.integer(FurnaceType) < Furnace::Heater) return;
    const Real feed = onBasis(share.basis, moles, mass, volume);
    setOverflashTo(tower, {overflashTo(tower, share.basis) + share.value * feed, share.basis});
}

namespace {

/// Makes the solver vary the heat of the stage to meet its temperature. With `fromEstimate`, it starts from the
/// estimated duty, if there is one.
void keepTemperature(const SetupA& setup, Int stage, bool fromEstimate) {
    const ColumnBlock& tower = setup.tower;
    tower.stageKinds()[stage] = fromEstimate ? StageKind::KeepsTemperature : StageKind::KeepsTemperatureOnwards;
    if (fromEstimate && tower.given(FurnaceDutyEstimate)) setup.heat[stage] = tower.real(FurnaceDutyEstimate);
}

void heatTopStage(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const Real liquid = tower.reals(StageLiquid)[1];
    const bool fromEstimate = tower.freshStart && (tower.given(FurnaceDutyEstimate) || !given(liquid));
    const SpecifiedFlows flows(tower, SpecifiedFlows::stageLiquid);
    CU_NTCM22[Ntcm22::FurnaceOnTop] = 1;
    flows.basis[1] = Basis::Mole;
    if (!fromEstimate) flows.value[1] = liquid;
    keepTemperature(setup, 1, fromEstimate);
}

/// Makes the solver meet the temperature of a stage below the top. An additional heater entry after the counted
/// ones has the ratio of vapour to liquid on the stage from the stored solution, or 0.
void heatStageBelowTop(const SetupA& setup, Int stage) {
    const ColumnBlock& tower = setup.tower;
    CU_NTCM22[Ntcm22::FurnaceBelowTop] = 1;
    const Int entry = CU_NTCM20[Ntcm20::HeaterEntries] + 1;
    const struct {
        Ntcm20 list;
        Int value;
    } fields[] = {{Ntcm20::HeaterWord4, 2},
                  {Ntcm20::HeaterWord5, stage},
                  {Ntcm20::HeaterWord6, stage},
                  {Ntcm20::HeaterWord7, 1},
                  {Ntcm20::HeaterWord8, 0}};
    for (const auto& field : fields) tower.iworkAt(CU_NTCM20[field.list])[entry] = field.value;
    const Real liquid = tower.reals(StageLiquid)[stage], vapour = tower.reals(StageVapour)[stage];
    tower.rworkAt(CU_NTCM20[Ntcm20::HeaterValue])[entry] =
        !tower.freshStart && liquid > zeroTolerance() ? vapour / liquid : 0;
    keepTemperature(setup, stage, tower.freshStart);
}

}  // namespace

void FURNSET(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const auto temperature = tower.rworkAt(CU_NTCM22[Ntcm22::StageTemperature]);
    temperature.fill(tower.totalStages, missingReal());
    CU_NTCM22[Ntcm22::Word5] = 1;
    if (!tower.given(FurnaceTemperature) || tower.given(FurnaceDuty) || overflashGiven(tower)) return;

    const Int stage = furnaceStage(tower);
    temperature[stage] = tower.reals(StageTemperature)[stage] = tower.real(FurnaceTemperature);
    CU_NTCM22[Ntcm22::TemperatureGiven] = 1;
    if (stage == 1)
        heatTopStage(setup);
    else
        heatStageBelowTop(setup, stage);
}

}  // namespace tower
