/*
 * Decides whether a furnace is specified and which stage it heats, gives its specification to the
 * solver in CU_CRUDEX and CU_CRUDEY, and copies the solved duty and temperature back. Without a
 * separate furnace stage, the stage comes from CU_CRUDE2, so findFurnaceFeed must run before any
 * function that asks for the stage.
 */
#include "block/furnace.h"

#include "block/design_specs.h"
#include "block/words/results.h"
#include "host/cu.h"
#include "towermod/towermod.h"

int64_t TOWR_CRUDE1[2] = {};

namespace tower {

bool furnaceGiven(const BlockInput& tower) {
    return tower.anyGiven(FurnaceDuty, FurnaceTemperature, OverflashVolumeShare, OverflashMassShare,
                          OverflashMoleShare, OverflashVolumeFlow, OverflashMassFlow, OverflashMoleFlow);
}

Int furnaceStage(const ColumnBlock& tower) {
    // A separate furnace stage has the last global number.
    return tower.furnaceHasStage() ? tower.totalStages : CU_CRUDE2[Crude2::FeedStage];
}

bool furnaceHeatsReboiler(const ColumnBlock& tower) {
    return tower.integer(ReboilerType) == 1 && furnaceStage(tower) == tower.integer(Stages);
}

void takeFurnaceFromSolver(const ColumnBlock& tower) {
    if (!furnaceGiven(tower)) return;
    const Int stage = furnaceStage(tower);
    // Stage 0 means that there is neither a furnace stage nor a furnace feed, so there is no
    // result to store.
    if (stage < 1) return;
    tower.real(FurnaceStageDuty) = tower.rwork(StageHeat)[stage];
    if (tower.furnaceHasStage()) tower.real(FurnaceStageTemperature) = tower.reals(StageTemperature)[stage];
}

void findFurnaceFeed(const ColumnBlock& tower) {
    // Cleared first, so that a feed from an earlier call doesn't remain when the search finds
    // none.
    CU_CRUDE2[Crude2::FeedStage] = 0;
    CU_CRUDE2[Crude2::Feed] = 0;
    for (Int feed = 1; feed <= materialFeedCount(); ++feed) {
        if (tower.ints(FeedConvention)[feed] != FeedEntry::IntoFurnace) continue;
        CU_CRUDE2[Crude2::FeedStage] = orZero(tower.ints(FeedStage)[feed]);
        CU_CRUDE2[Crude2::Feed] = feed;
        return;
    }
}

void CRDSPCF(const BlockInput& tower) {
    const bool specified = furnaceGiven(tower);
    TOWR_CRUDE1[Crude1::FurnaceGiven] = logical(specified);
    if (!specified) {
        // Overwrites what an earlier call may have left in the host's words.
        for (const auto word : {Crudex::Type, Crudex::PrimarySpec, Crudex::OverflashBasis}) CU_CRUDEX[word] = 0;
        for (const auto word : {Crudey::Temperature, Crudey::Pressure, Crudey::Duty, Crudey::Overflash})
            CU_CRUDEY[word] = missingReal();
        return;
    }

    CU_CRUDEX[Crudex::Type] = tower.integer(FurnaceType);
    // Code 3 needs no test: furnaceGiven was true, so without duty and temperature an overflash
    // must be given.
    CU_CRUDEX[Crudex::PrimarySpec] = tower.given(FurnaceDuty) ? 1 : tower.given(FurnaceTemperature) ? 2 : 3;
    CU_CRUDEY[Crudey::Duty] = tower.real(FurnaceDuty);
    CU_CRUDEY[Crudey::Temperature] = tower.real(FurnaceTemperature);
    CU_CRUDEY[Crudey::Pressure] = tower.real(FurnacePressure);

    // The overflash on the first of these bases that is given; a flow has priority over a share of the feed.
    constexpr struct {
        Basis basis;
        RealWord share, flow;
    } overflashes[] = {
        {Basis::Volume, OverflashVolumeShare, OverflashVolumeFlow},
        {Basis::Mass, OverflashMassShare, OverflashMassFlow},
        {Basis::Mole, OverflashMoleShare, OverflashMoleFlow},
    };
    CU_CRUDEX[Crudex::OverflashBasis] = 0;
    CU_CRUDEY[Crudey::Overflash] = missingReal();
    // The basis is chosen before flow or share. With a volume share and a mole flow given, the
    // volume share applies; with a mass share and a mass flow, the flow applies.
    for (const auto& overflash : overflashes) {
        if (!tower.anyGiven(overflash.share, overflash.flow)) continue;
        CU_CRUDEX[Crudex::OverflashBasis] = overflash.basis;
        CU_CRUDEY[Crudey::Overflash] = tower.real(tower.given(overflash.flow) ? overflash.flow : overflash.share);
        break;
    }
}

}  // namespace tower
