// The eight lists of sized and rated sections: packings and trays, sized and rated, of the main column and of all
// side strippers (the input check makes the latter). sized_section.h is the view of one entry.
//
// The pointers to the attributes and results of a strippers' list stand in INT in the same order as those of the
// main column's list, a fixed number of words later. So they are named by the main column's words throughout.
#pragma once

#include <stdexcept>
#include <string_view>

#include "block/words/sizing.h"
#include "block/words/sizing_results.h"

namespace tower {

struct SectionList {
    std::string_view sentence;
    IntWord rows;  // without any the list doesn't count
    IntWord entries;
    IntList stripper;  // whose the section is; none in the lists of the main column
    IntList id, start, end;
    IntList pressureUpdate;
    IntWord reported = entries;  // the report counts the strippers' rated trays by a word of its own

    bool ofStrippers() const { return stripper != IntList{}; }
};

/// Each pair is the main column's list and that of the strippers.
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

/// Runs of the main column's words, and how much later those of the strippers stand.
struct WordRun {
    Int first, last, shift;
};
inline constexpr WordRun sectionWordRuns[] = {
    // as entered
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

/// The strippers' counterpart of a pointer word of the main column's sections.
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
