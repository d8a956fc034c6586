// Completes the input: defaults of the column solver's options, and the stages of each section.
#include "block/section_stages.h"
#include "block/words/model.h"
#include "block/words/strippers.h"
#include "input/check.h"

namespace tower {
namespace {

/// Returns the phase that the equation-oriented model assumes for a feed: 1 vapour, -1 liquid, 0 the phases of its
/// flash.
Int feedPhaseMark(Int convention) {
    return convention == FeedEntry::VapourOnStage ? 1 : convention == FeedEntry::LiquidOnStage ? -1 : 0;
}

/// Removes the flow of each pumparound that a runback varies to set the liquid flow of a stage.
void removeVariedFlows(const BlockInput& tower) {
    for (Int r = 1; r <= tower.count(Runbacks); ++r) {
        const Int pumparound = tower.ints(RunbackPumparound)[r];
        if (pumparound < 1 || pumparound > tower.count(Pumparounds)) continue;
        for (const RealList flow : {PumparoundVolumeFlow, PumparoundMoleFlow, PumparoundMassFlow})
            if (tower.given(flow, pumparound)) tower.reals(flow)[pumparound] = missingReal();
    }
}

}  // namespace

void writeDefaults(InputCheck& check) {
    const BlockInput& tower = check.tower;
    tower.integer(InputChanged) = 1;
    listSectionStages(tower);
    if (check.equationRun)
        for (Int inlet = 1; inlet <= check.host.inlets; ++inlet)
            tower.ints(FeedPhaseMark)[inlet] = feedPhaseMark(tower.ints(FeedConvention)[inlet]);

    // Stages with a second liquid converge slowly and need more iterations.
    const bool secondLiquid = tower.count(SecondLiquidRanges) > 0 || tower.count(StripperSecondLiquidRanges) > 0;
    const struct {
        IntWord word;
        Int value, withSecondLiquid;
    } counts[] = {
        {InsideLoopOption, 0, 2},  {SolverOption18, 1, 2},     {FlashRecordOption, 0, 0},
        {MaxOutsideLoops, 25, 70}, {MaxInsideLoops, 200, 500},
    };
    for (const auto& [word, value, withSecondLiquid] : counts)
        if (!tower.given(word)) tower.integer(word) = secondLiquid ? withSecondLiquid : value;
    tower.integer(SpecMethodOption) = 2;

    const auto otherwise = [&](RealWord word, Real value) {
        if (!tower.given(word)) tower.real(word) = value;
    };
    otherwise(SolverReal17, secondLiquid ? 0.1 : 0.01);
    otherwise(SolverReal31, tower.real(OutsideTolerance));
    const Int damping = tower.integer(DampingOption);
    if (damping >= 0 && damping <= 3) {
        otherwise(DampingFactor, damping == 0 ? 0 : 0.5);
        otherwise(DampingTolerance, damping == 3 ? 1e-4 : 0.01);
    }
    removeVariedFlows(tower);
}

}  // namespace tower
