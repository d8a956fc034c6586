// The eight lists of sized and rated sections: packings and trays, sized and rated, of the main column and of all
// side strippers (the input check creates the strippers' lists). sized_section.h is the view of one entry.
//
// In INT, the pointers to the attributes and results of a strippers' list have the same order as for the main
// column's list. Each run of these words is a fixed distance after the main column's run (sectionWordRuns). So the
// main column's words are used as names for both.
#pragma once

#include <stdexcept>
#include <string_view>

#include "block/words/sizing.h"
#include "block/words/sizing_results.h"

namespace tower {

struct SectionList {
    std::string_view sentence;
    IntWord rows;  // the list is ignored if this is 0
    IntWord entries;
    IntList stripper;  // the stripper of a section; empty for the main column
    IntList id, start, end;
    IntList pressureUpdate;
    IntWord reported = entries;  // the report has a separate count for the strippers' rated trays

    bool ofStrippers() const { return stripper != IntList{}; }
};

/// Each pair is the main column's list and the strippers' list.
enum Kind { OfMainColumn, OfStrippers };
inline constexpr SectionList packingsSized[2] = {
    {"PACK-SIZE",
     PackingSizings,
     PackingSizings,
     {},
     PackingSizingId,
     PackingSizingStart,
     PackingSizingEnd,
     PackingSizingPressureUpdate},
    {"STR-PACK-SIZE", StripperPackingSizings, StripperPackingSizingItems, StripperPackingSizingNumber,
     PackingSizingId, PackingSizingStart, PackingSizingEnd, PackingSizingPressureUpdate},
};
inline constexpr SectionList packingsRated[2] = {
    {"PACK-RATE",
     PackingRatings,
     PackingRatings,
     {},
     PackingRatingId,
     PackingRatingStart,
     PackingRatingEnd,
     PackingRatingPressureUpdate},
    {"STR-PACK-RATE", StripperPackingRatings, StripperPackingRatingItems, StripperPackingRatingNumber,
     PackingRatingId, PackingRatingStart, PackingRatingEnd, PackingRatingPressureUpdate},
};
inline constexpr SectionList traysSized[2] = {
    {"TRAY-SIZE", TraySizings, TraySizings, {}, TraySizingId, TraySizingStart, TraySizingEnd, {}},
    {"STR-TRAY-SIZ",
     StripperTraySizings,
     StripperTraySizingItems,
     StripperTraySizingNumber,
     TraySizingId,
     TraySizingStart,
     TraySizingEnd,
     {}},
};
inline constexpr SectionList traysRated[2] = {
    {"TRAY-RATE",
     TrayRatings,
     TrayRatings,
     {},
     TrayRatingId,
     TrayRatingStart,
     TrayRatingEnd,
     TrayRatingPressureUpdate},
    {"STR-TRAY-RAT", StripperTrayRatings, StripperTrayRatingItems, StripperTrayRatingNumber, TrayRatingId,
     TrayRatingStart, TrayRatingEnd, TrayRatingPressureUpdate, StripperRatedTraySections},
};

/// Consecutive words of the main column, and the distance to the strippers' words.
struct WordRun {
    Int first, last, shift;
};
inline constexpr WordRun sectionWordRuns[] = {
    // input
    {PackingSizingId, PackingSizingSheetThickness, 667},
    {PackingSizingParameter, PackingSizingParameter + 2, 869},
    {PackingRatingId, PackingRatingSheetThickness, 664},
    {PackingRatingParameter, PackingRatingParameter + 2, 847},
    {TraySizingId, TraySizingFlooding, 631},
    {TrayRatingId, TrayRatingDeckThickness, 632},
    // results
    {PackingSizingDiameter, PackingSizingCapacityFactor, 848},
    {PackingRatingCapacity, PackingRatingStageHeight, 319},
    {PackingSizingHoldup, PackingRatingStageVelocity, 53},
    {PackingSizingLiquidVelocity, PackingRatingLiquidVelocity, 22},
    {TraySizingDiameter, panelProfile(1, PanelProfile::BackupShare), 319},
    {PanelCProfiles, TrayRatingWeirLoading, 304},
    {TraySizingSideWidth, TrayRatingSystemLimitStage, 21},
};

/// Returns the strippers' word for a pointer word of the main column's sections.
constexpr Int strippersWord(Int word) {
    for (const WordRun& run : sectionWordRuns)
        if (word >= run.first && word <= run.last) return word + run.shift;
    throw std::logic_error("the strippers' sections have no such word");
}
static_assert(strippersWord(PackingSizingId) == StripperPackingSizingId &&
              strippersWord(PackingRatingId) == StripperPackingRatingId &&
              strippersWord(TraySizingId) == StripperTraySizingId &&
              strippersWord(TrayRatingId) == StripperTrayRatingId &&
              strippersWord(PackingSizingParameter) == StripperPackingSizingParameter &&
              strippersWord(PackingRatingParameter) == StripperPackingRatingParameter &&
              strippersWord(PackingSizingDiameter) == StripperPackingSizingDiameter &&
              strippersWord(PackingRatingHeight) == StripperPackingRatingHeight &&
              strippersWord(TraySizingDiameter) == StripperTraySizingDiameter);

}  // namespace tower
