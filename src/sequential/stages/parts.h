// The parts of the first set-up step, which converts the input to the stage arrays of the column solver.
//
// udl14a.cpp runs the parts in order. Here they are listed by file.
//
// Parts that can end the calculation of the block return its error code, or 0.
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

/// The data that the parts share during one call.
struct SetupA {
    explicit SetupA(ColumnBlock& block) : tower(block), sections(block.sections()) {}

    ColumnBlock& tower;
    const Sections sections;
    /// Heat added to each stage. At the ends of a section it is missing until a duty is known.
    const List<Real> heat = tower.rwork(StageHeat);
    /// Main-column stages with a thermal efficiency (entry 0 is not used). Their feeds must be split into phases.
    std::vector<bool> thermalStages = std::vector<bool>(tower.count(Stages) + 1);

    /// Streams for flashing the feeds. All feeds have the class of the first one.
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
/// Checks that the stages and connections in the input exist. Only feeds may enter above or below the column.
Int checkStages(const SetupA&);
/// Checks that the feeds that replace a condenser or reboiler, and the furnace feed, have a flow.
Int checkFeeds(const SetupA&);

// feed_ratios.cpp, water.cpp, options.cpp, pressures.cpp, efficiencies.cpp
void setFeedRatios(const SetupA&);
void findWater(const SetupA&);
void setSolverOptions(const SetupA&);
Int setPressures(const SetupA&);
void setEfficiencies(const SetupA&);

// duties.cpp: condenser, reboilers, heat streams, stage heaters
void startSectionDuties(const SetupA&);
void addDuties(const SetupA&);
/// Marks the configuration as changed if an inner stage has gained or lost its heater since the stored solution.
void noticeChangedHeaters(SetupA&);

// estimates.cpp
void setEstimates(const SetupA&);
void setTopTemperature(const SetupA&);

// column_specs.cpp: the two specifications that determine each section
void setFlowSpecifications(const SetupA&);
Int setColumnSpecifications(const SetupA&);
/// Sets the solver's switches for the fixed quantities at the top of the column.
void setTopSwitches(const SetupA&);

// stage_flows.cpp: liquid flows given for single stages
void setStageFlows(const SetupA&);

// furnace.cpp
/// Checks that the furnace has a feed, and a stage above the feed if it needs one.
Int checkFurnaceFeed(const SetupA&);
void setOverflash(const SetupA&);
/// Adds the overflash for one furnace feed, if the overflash is given as a share.
void addOverflashOfFeed(const SetupA&, Real moles, Real mass, Real volume);
/// Lets the solver find the furnace duty from the furnace temperature, if only that is given.
void FURNSET(const SetupA&);
// feeds.cpp
Int enterFeeds(SetupA&);

/// Returns the level of detail for this step in the history file.
inline Int historyLevel() {
    return orZero(SZR_NTCOL4[SizingPrint::StepLevel]);
}
/// Writes a heading with the block's id to the history file.
void writeHeading(std::string_view before, std::string_view after, bool spaceBelow);

}  // namespace tower
