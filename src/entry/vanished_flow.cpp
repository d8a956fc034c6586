#include "entry/vanished_flow.h"

#include <cstdlib>

#include "block/connections.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/cu.h"

namespace tower {
namespace {

/// An index above this number is this number plus a stage.
constexpr Int stageIndex = 1000000;

VanishedFlow connectionFlow(const ColumnBlock& tower, Int connection) {
    const bool pumparound = tower.connectionKinds()[connection] == ConnectionKind::Pumparound;
    // Either the connection has no flow, or it takes the whole flow of its draw stage.
    if (tower.reals(ConnectionFlow)[connection] <= zeroTolerance())
        return {pumparound ? Vanished::Pumparound : Vanished::Connection, connection};
    return {pumparound ? Vanished::FlowByPumparound : Vanished::FlowByConnection,
            tower.ints(FromStage)[connection], connection};
}

/// Returns the flow that vanished on a stage. `item` is the stage, negative for the flow of a side product.
VanishedFlow stageFlow(const ColumnBlock& tower, Int item, bool liquid) {
    const Int stage = std::abs(item);
    Int kind = 0, stripper = 0, position = stage;
    EQXIDXDC(tower.sections(), tower.totalStages, stage, kind, stripper, position);
    if (kind == 0) return {Vanished::Column};
    if (kind == StagePlace::FurnaceStage) return {Vanished::Furnace};

    const bool drawn = tower.rwork(liquid ? LiquidDraw : VapourDraw)[stage] > zeroTolerance();
    Vanished ofColumn = Vanished::StageFlow;
    if (item < 0)
        ofColumn = liquid ? Vanished::LiquidProduct : Vanished::VapourProduct;
    else if (drawn)
        ofColumn = liquid ? Vanished::LiquidByProduct : Vanished::VapourByProduct;
    const bool inStripper = kind == StagePlace::Stripper;
    return {Vanished(variant(ofColumn) + (inStripper ? 1 : 0)), position, stripper};
}

}  // namespace

VanishedFlow vanishedFlow(const ColumnBlock& tower) {
    const Int index = std::abs(CU_NTCM27[Ntcm27::VanishingFlow]);
    if (index == 0) return {Vanished::Column};
    if (index > stageIndex) {
        const bool freeWater = isTrue(CU_NTCM13[Ntcm13::StageFreeWater]);
        return {freeWater ? Vanished::HydrocarbonPhase : Vanished::FlowByPumparounds, index - stageIndex};
    }
    if (index <= CU_NTCM27[Ntcm27::HeaterFlows] && index <= connectionCount()) return connectionFlow(tower, index);
    const Int item = tower.iworkAt(CU_NTCM26[Ntcm26::FlowPlace])[index];
    return stageFlow(tower, item, index <= CU_NTCOL1[Ntcol1::Unknowns1]);
}

}  // namespace tower
