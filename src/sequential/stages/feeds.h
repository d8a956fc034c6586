// A feed while it is entered into the column (feeds.cpp). feed_flash.cpp splits it into its phases at the pressure
// of its stage.
#pragma once

#include "block/phase_properties.h"
#include "sequential/stages/parts.h"

namespace tower {

/// Global stages; 0 for a phase that enters beyond the end of its section.
struct FeedPlace {
    Int section = 1;
    Int stage = 0;  // the stage whose pressure and property options apply
    Int liquid = 0;
    Int vapour = 0;
};

/// A feed; all values are molar.
struct Feed {
    Int number;
    Int entry;  // see FeedEntry
    Real flow;
    Real temperature;
    Real pressure;
    Real enthalpy;
    Real vapourFraction;  // of the stream, at the stream's pressure
    Real molarMass;
    Fractions fractions;  // of the column's components
    FeedPlace place = {};

    bool flows() const { return flow >= zeroTolerance(); }
};

struct FeedPhases {
    Real vapourFraction;
    Real liquidEnthalpy;
    Real vapourEnthalpy;
    Fractions liquid;
    Fractions vapour;
};

/// Whether the feed must be split into its phases at its stage, instead of entering as a whole.
bool mustBeSplit(const SetupA&, const Feed&);
/// Returns 0 or the error code of a failed flash. The block stores the result for the summary, and for the set-up
/// of later calls that only request the equation-oriented model. The model flashes the feed itself.
Int splitFeed(const SetupA&, const Feed&, FeedPhases&);
/// Clears the stored results of an earlier flash, except in calls whose set-up uses them.
void resetFeedFlash(const SetupA&, const Feed&);

/// Writes a feed to the history file.
void writeFeed(const SetupA&, const Feed&, const FeedPhases&);

}  // namespace tower
