// A feed on its way into the column (feeds.cpp). feed_flash.cpp splits it into the phases it has at its stage.
#pragma once

#include "block/phase_properties.h"
#include "sequential/stages/parts.h"

namespace tower {

/// Global stages; 0 where a portion finds no stage.
struct FeedPlace {
    Int section = 1;
    Int stage = 0;  // whose pressure and property options hold
    Int liquid = 0;
    Int vapour = 0;
};

/// Molar values throughout.
struct Feed {
    Int number;
    Int entry;  // see FeedEntry
    Real flow;
    Real temperature;
    Real pressure;
    Real enthalpy;
    Real vapourFraction;  // as the stream comes, at its own pressure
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

/// Whether the feed must enter as the phases it has at its stage, rather than as a whole with its own enthalpy.
bool mustBeSplit(const SetupA&, const Feed&);
/// Answers the error code of a flash that failed. The block keeps the result for the equation-oriented model,
/// which goes on from it instead of flashing again.
Int splitFeed(const SetupA&, const Feed&, FeedPhases&);
/// Forgets what the block keeps of an earlier flash, unless the equation-oriented model runs on it.
void startFeedFlash(const SetupA&, const Feed&);

/// What the history file tells about a feed.
void writeFeed(const SetupA&, const Feed&, const FeedPhases&);

}  // namespace tower
