// The first set-up step of a run: from the engineer's column to the stage arrays of the column solver.
//
// udl14a.cpp runs the parts in their order. Each part has a file: stages.cpp empties the arrays, duties.cpp,
// pressures.cpp, estimates.cpp and efficiencies.cpp fill them, water.cpp finds the free water, options.cpp hands
// over the solver's options, column_specs.cpp decides which two specifications fix each section, stage_flows.cpp
// and furnace.cpp what is told about single stages, feeds.cpp and its neighbours bring in the
// feeds.
//
// Parts that can end the block answer its error code, 0 when all is well.
#pragma once

#include <vector>

#include "block/column_block.h"
#include "host/cu.h"
#include "host/messages.h"
#include "host/szr.h"
#include "sequential/bypass.h"
#include "sequential/flows.h"

namespace tower {

extern const Messages setupAMessages;

/// What the parts share for the length of one call.
struct SetupA {
    explicit SetupA(ColumnBlock& block) : tower(block), sections(block.sections()) {}

    ColumnBlock& tower;
    const Sections sections;
    /// Heat added to each stage. At the ends of a section it is missing until something is known about it.
    const List<Real> heat = tower.rwork(StageHeat);
    /// Main-column stages with a thermal efficiency (entry 0 is not used). Their feeds have to be split exactly.
    std::vector<bool> thermalStages = std::vector<bool>(static_cast<std::size_t>(tower.count(Stages)) + 1);

    bool inMainColumn(Int stage) const { return stage >= 1 && stage <= sections.stages(1); }
    void addHeat(Int stage, Real duty) const { heat[stage] = given(heat[stage]) ? heat[stage] + duty : duty; }
};

/// What the input names must exist in the main column. Feeds may enter above and below it (feeds.cpp).
Int checkStages(SetupA&);
void resetStages(SetupA&);
void startSectionDuties(SetupA&);

void setFeedRatios(SetupA&);
void findWater(SetupA&);

void setFlowSpecifications(SetupA&);
void addDuties(SetupA&);
void setSolverOptions(SetupA&);
Int setPressures(SetupA&);
void setEstimates(SetupA&);
void setEfficiencies(SetupA&);
void setTopTemperature(SetupA&);
Int setColumnSpecifications(SetupA&);

void setStageFlows(SetupA&);
void setConvergenceSwitches(SetupA&);

/// A furnace needs a feed, and a stage above for what it drives up.
Int checkFurnaceFeed(SetupA&);
void setOverflash(SetupA&);
/// Adds what one furnace feed contributes when the overflash is given as a share of it.
void addOverflashOfFeed(const SetupA&, Real moles, Real mass, Real volume);
/// Lets the furnace duty follow from the furnace temperature when nothing else is known of the furnace.
void FURNSET(SetupA&);
Int enterFeeds(SetupA&);
Int checkFeeds(SetupA&);
void noticeChangedHeaters(SetupA&);

/// How much the history file is to tell about this step.
inline Int historyLevel() {
    const Int level = SZR_NTCOL4[SizingPrint::StepLevel];
    return given(level) ? level : 0;
}
/// A heading with the block's id.
void writeHeading(std::string_view before, std::string_view after, bool spaceBelow);

}  // namespace tower
