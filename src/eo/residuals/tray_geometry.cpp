/*
 * Gathers the tray dimensions of one rated section from the block input: first a value per panel,
 * then two values for the whole section from the tray options.
 */
#include "eo/residuals/tray_geometry.h"

#include "block/tray_panels.h"
#include "block/words/sizing.h"

namespace tower {

// The position of the rated record selects the entry, among the strippers' or the main column's
// ratings. `input` must be built first, as the body reads through it.
TrayGeometry::TrayGeometry(const ColumnSection& section, const RatedSectionRecord& rated)
    : input(section.input(), traysRated[section.isStripper() ? OfStrippers : OfMainColumn], rated.position) {
    const BlockInput& tower = section.input();
    weirHeights = weirsOfPanels(input);
    clearances = heightsOfDowncomers(input, TrayRatingClearance);
    downcomerHeights = heightsOfDowncomers(input, TrayRatingDowncomerHeight);
    topWidths = widthsOfDowncomers(input, TrayRatingTopWidth);
    bottomWidths = widthsOfDowncomers(input, TrayRatingBottomWidth);
    downcomerEdges = byPanel(input, TrayRatingDowncomerEdges, 1);
    valves = byPanel(input, TrayRatingValves, missingInt());
    caps = byPanel(input, TrayRatingCaps, missingInt());
    capRows = byPanel(input, TrayRatingRows, missingInt());

    const bool stripper = section.isStripper();
    for (Int k = 1; k <= tower.count(stripper ? StripperTrayOptionEntries : TrayOptionEntries); ++k) {
        if (tower.ints(stripper ? StripperTrayOptionId : TrayOptionId)[k] != input.id()) continue;
        // A stripper's values are looked up by section number and entry, the main column's by
        // entry alone.
        const auto value = [&](RealList ofMainColumn, RealList ofStrippers) {
            return stripper ? tower.stripperGrid(ofStrippers)(section.number(), k) : tower.reals(ofMainColumn)[k];
        };
        sectionValue1 = value(TrayOptionValue1, StripperTrayOptionValue1);
        sectionValue2 = value(TrayOptionValue2, StripperTrayOptionValue2);
        // The first entry with this id wins. Without one, 0.85 and 0.5 remain.
        break;
    }
}

}  // namespace tower
