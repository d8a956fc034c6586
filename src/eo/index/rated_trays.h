// The rated trays of a column section. They are numbered through all its rated sections; their index arrays use
// these numbers.
#pragma once

#include "eo/section.h"

namespace tower {

struct RatedTray {
    Int number;
    Int stage;
    Int ratedSection;
    const RatedSectionRecord& rating;
    /// Whether the entering vapour has separate variables; otherwise it is the vapour from the stage below.
    bool ownVapour;
    /// Whether the liquid across the tray has a separate flow, because a draw takes part of it.
    bool ownLiquidFlow;
    /// The stage that gives a separate vapour its pressure.
    Int vapourPressureStage;
};

/// Visits the trays of one rated section.
template <class Visit>
void forEachRatedTray(const ColumnSection& section, Int ratedSection, Visit visit) {
    Int number = 0;
    for (Int r = 1; r < ratedSection; ++r) number += section.ratedSections()[r].trays();
    const RatedSectionRecord& rating = section.ratedSections()[ratedSection];
    for (Int stage = rating.first; stage <= rating.last; ++stage) {
        const Int below = section.vapourFromBelow(stage);
        const bool fromBelow = below != 0 && rating.pressureOption == RatedSectionRecord::pressureOfStageBelow;
        visit(RatedTray{++number, stage, ratedSection, rating,
                        section.vapourFeedCounts()[stage] != 0 || stage == section.stages(),
                        section.liquidDrawsFrom(stage).any(), fromBelow ? below : stage});
    }
}

/// Visits the trays of all rated sections.
template <class Visit>
void forEachRatedTray(const ColumnSection& section, Visit visit) {
    for (Int r = 1; r <= section.ratedSections().count(); ++r) forEachRatedTray(section, r, visit);
}

}  // namespace tower
