/*
 * Collects every place where the input lets an outlet leave the tower. outletPlaces scans the
 * input's lists, and two helpers turn a matching pumparound or stripper item into a place. Nothing
 * is checked here, so callers must expect missing or excessive stages. Some take the first match,
 * so the order of the scans decides which place wins.
 */
#include "input/outlet_places.h"

#include "block/products.h"
#include "block/words/strippers.h"

namespace tower {
namespace {

// Code -1 means the draw, any other the return. An unknown pumparound number gives a missing stage
// instead of indexing the stage lists.
CandidatePlace pumparoundStream(const BlockInput& tower, Int item) {
    const bool atDraw = tower.ints(PumparoundStreamCode)[item] == -1;
    const Int pumparound = tower.ints(PumparoundStreamNumber)[item];
    const bool known = pumparound >= 1 && pumparound <= tower.count(Pumparounds);
    const Int stage =
        known ? tower.ints(atDraw ? PumparoundDrawStage : PumparoundReturnStage)[pumparound] : missingInt();
    return {atDraw ? CandidatePlace::PumparoundDraw : CandidatePlace::PumparoundReturn, 1, stage, Phase::Liquid};
}

CandidatePlace stripperStream(const BlockInput& tower, Int item, Int stripper) {
    const Int mode = tower.stripperGrid(StripperStreamMode)(stripper, item),
              stage = tower.stripperGrid(StripperStreamStage)(stripper, item),
              phase = tower.stripperGrid(StripperStreamPhase)(stripper, item);
    // Stage 1 and liquid are right for TopLiquid as they stand; the other modes adjust them below.
    CandidatePlace place{
        CandidatePlace::StripperStream, stripper + 1, 1, Phase::Liquid, mode, given(stage), phase};
    switch (mode) {
        case StripperStream::TopVapour:
            place.phase = Phase::Vapour;
            break;
        case StripperStream::TopLiquid:
            break;
        case StripperStream::BottomLiquid:
            place.stage = tower.ints(StripperStages)[stripper];
            break;
        default:
            place.stage = stage;
            if (given(phase)) place.phase = phase;
    }
    return place;
}

}  // namespace

std::vector<CandidatePlace> outletPlaces(const BlockInput& tower, Int outlet) {
    // These two entries are present for every outlet, so callers test whether the stage is given.
    std::vector<CandidatePlace> places = {
        {CandidatePlace::Product, 1, tower.ints(ProductStage)[outlet], tower.ints(ProductPhase)[outlet]},
        {CandidatePlace::StageStream, 1, tower.ints(PseudoStage)[outlet], tower.ints(PseudoPhase)[outlet]}};
    for (Int item = 1; item <= tower.count(PumparoundStreams); ++item)
        if (tower.ints(PumparoundStreamOutlet)[item] == outlet) places.push_back(pumparoundStream(tower, item));
    for (Int stripper = 1; stripper <= tower.count(Strippers); ++stripper)
        if (tower.ints(StripperBottomsOutlet)[stripper] == outlet)
            places.push_back({CandidatePlace::StripperBottoms, stripper + 1, tower.ints(StripperStages)[stripper],
                              Phase::Liquid});
    // An item has a mode, stage and phase per stripper: with 3 strippers, one matching item adds 3
    // places, in sections 2 to 4.
    for (Int item = 1; item <= tower.count(StripperStreamItems); ++item)
        if (tower.ints(StripperStreamOutlet)[item] == outlet)
            for (Int stripper = 1; stripper <= tower.count(Strippers); ++stripper)
                places.push_back(stripperStream(tower, item, stripper));
    return places;
}

}  // namespace tower
