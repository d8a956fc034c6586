#include "entry/stored_solution.h"

#include "entry/run.h"
#include "host/cu.h"

namespace tower {
namespace {

/// The arguments that all of the host's packing routines share.
struct Packing {
    const ColumnBlock& tower;
    const Int mode;
    const Int& columnComponents = tower.columnComponents;
    const Int& components = HDB_NCOMP[ComponentCount::Components];
    const Int* list = tower.componentList().data();
    Real* work = tower.rworkAt(CU_NTCOL1[Ntcol1::Scratch]).data();

    Real* array(RealList pointer) const { return tower.reals(pointer).data(); }

    void profiles(Int stages) const {
        CU_NCPACK(stages, columnComponents, components, list, work, array(LiquidFraction), array(VapourFraction),
                  mode);
    }
    void profilesByStage(Int stages) const {
        CU_NCRPAC(stages, columnComponents, components, list, array(LiquidByHostComponent),
                  array(VapourByHostComponent), array(LiquidFraction), array(VapourFraction), mode);
    }
    void profile(RealList composition, Int stages) const {
        CU_NCPACQ(stages, columnComponents, components, list, work, array(composition), mode);
    }
    void topLiquid() const { CU_NCPAC2(columnComponents, components, list, array(TopLiquidFraction), work, mode); }
    void freeWaterDraws() const {
        const Int& items = CU_NCQUEN[Ncquen::Items];
        if (items < 1) return;
        CU_NCPAC3(items, columnComponents, components, list, work,
                  tower.realsAt(CU_NCQUEN[Ncquen::ItemStored]).data(), mode);
    }
};

}  // namespace

void restoreSolution(ColumnBlock& tower) {
    const Packing gather{tower, 0};
    const Int stages = tower.freshStart ? tower.totalStages : tower.count(StoredStages);
    if (!tower.freshStart && tower.inputChanged)
        gather.profilesByStage(stages);
    else
        gather.profiles(stages);
    gather.topLiquid();
    gather.profile(HydrocarbonFraction, stages);
    gather.profile(StoredStageComposition, tower.totalStages);
}

void storeSolution(ColumnBlock& tower) {
    const Packing spread{tower, 1};
    const Int stages = tower.totalStages;
    spread.profilesByStage(stages);
    spread.profiles(stages);
    spread.profile(HydrocarbonFraction, stages);
    spread.topLiquid();
    // Nothing gathers these again, so that only a solve has new ones to spread.
    if (!resultsOnly()) spread.freeWaterDraws();
    spread.profile(StoredStageComposition, stages);
}

}  // namespace tower
