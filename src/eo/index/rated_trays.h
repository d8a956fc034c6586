// The rated trays of a column section. They are counted through all its rated sections, and the index arrays of
// the rating are read by that count.
#pragma once

#include "eo/section.h"

namespace tower {

struct RatedTray {
    Int number;
    Int stage;
    Int ratedSection;
    const RatedSectionRecord& rating;
    /// The vapour that enters has variables of its own; otherwise it is that of the stage below.
    bool ownVapour;
    /// A draw makes the liquid that crosses the tray more than what runs down.
    bool ownLiquidFlow;
    /// The stage whose pressure a vapour of its own has.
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

/// Visits all of them.
template <class Visit>
void forEachRatedTray(const ColumnSection& section, Visit visit) {
    for (Int r = 1; r <= section.ratedSections().count(); ++r) forEachRatedTray(section, r, visit);
}

}  // namespace tower
