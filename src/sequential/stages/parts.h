// The first set-up step of a run: from the engineer's column to the stage arrays of the column solver.
//
// udl14a.cpp runs the parts in their order. Below, each part stands under the file that holds it.
//
// Parts that can end the block answer its error code, 0 when all is well.
#pragma once

#include <optional>
#include <vector>

#include "block/column_block.h"
#include "block/flows.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "host/messages.h"
#include "host/streams/flash.h"
#include "sequential/bypass.h"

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

    /// Where feeds are flashed. They all have the class of the first.
    struct FeedStreams {
        ScratchStream scratch;
        Substreams substreams;
    };
    std::optional<FeedStreams> feedStreams;

    bool inMainColumn(Int stage) const { return stage >= 1 && stage <= sections.stages(1); }
    void addHeat(Int stage, Real duty) const { heat[stage] = given(heat[stage]) ? heat[stage] + duty : duty; }
};

// stages.cpp: the stage arrays at the start of a run
void resetStages(SetupA&);

// checks.cpp
/// Stages and connections that the input names must exist. Only feeds may enter above and below the column.
Int checkStages(SetupA&);
/// Ends that rely on a feed must have one.
Int checkFeeds(SetupA&);

// feed_ratios.cpp, water.cpp, options.cpp, pressures.cpp, efficiencies.cpp
void setFeedRatios(SetupA&);
void findWater(SetupA&);
void setSolverOptions(SetupA&);
Int setPressures(SetupA&);
void setEfficiencies(SetupA&);

// duties.cpp: condenser, reboilers, heat streams, stage heaters
void startSectionDuties(SetupA&);
void addDuties(SetupA&);
/// The stored solution is a worse start when a stage has gained or lost its heater.
void noticeChangedHeaters(SetupA&);

// estimates.cpp
void setEstimates(SetupA&);
void setTopTemperature(SetupA&);

// column_specs.cpp: the two specifications that fix each section
void setFlowSpecifications(SetupA&);
Int setColumnSpecifications(SetupA&);
/// Tells the solver which quantities at the top of the column are fixed.
void setTopSwitches(SetupA&);

// stage_flows.cpp: liquid flows given for single stages
void setStageFlows(SetupA&);

// furnace.cpp
/// A furnace needs a feed, and a stage above the feed for its vapour.
Int checkFurnaceFeed(SetupA&);
void setOverflash(SetupA&);
/// Adds what one furnace feed contributes when the overflash is given as a share of it.
void addOverflashOfFeed(const SetupA&, Real moles, Real mass, Real volume);
/// Lets the furnace duty follow from the furnace temperature when nothing else is known of the furnace.
void FURNSET(SetupA&);
// feeds.cpp
Int enterFeeds(SetupA&);

/// How much the history file is to tell about this step.
inline Int historyLevel() {
    const Int level = SZR_NTCOL4[SizingPrint::StepLevel];
    return given(level) ? level : 0;
}
/// A heading with the block's id.
void writeHeading(std::string_view before, std::string_view after, bool spaceBelow);

}  // namespace tower
