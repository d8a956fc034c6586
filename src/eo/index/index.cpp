/*
 * Builds the index of a section when a SectionIndex is constructed. The section's item counts come
 * first, then the arrays get their places in the pool, and only then are the variables and the
 * rows numbered into them. At a high enough diagnostic level, each numbering is followed by its
 * listing.
 */
#include "eo/index/index.h"

#include "eo/index/listings.h"
#include "eo/index/numbering.h"
#include "host/engine/opx_settings.h"

namespace tower {

namespace {

ItemCounts countItems(const ColumnSection& section) {
    // The total over all rated sections: two with 4 and 6 trays give 10.
    Int ratedTrays = 0;
    for (const RatedSectionRecord& rating : section.ratedSections()) ratedTrays += rating.trays();
    return {.stages = section.stages(),
            .feeds = section.feeds().count(),
            .vapourDraws = section.vapourDraws().count(),
            .liquidDraws = section.liquidDraws().count(),
            .waterDraws = section.waterDraws().count(),
            .pressures = section.pressureStages().count(),
            .heaters = section.heaters().count(),
            .coolers = section.coolers().count(),
            .stageEfficiencies = section.stageEfficiencies(),
            .componentEfficiencies = section.componentEfficiencies(),
            .thermalEfficiencies = section.thermalEfficiencies(),
            .ratedSections = section.ratedSections().count(),
            .ratedTrays = ratedTrays};
}

}  // namespace

StreamNumbers SectionIndex::variables(const LiquidSource& liquid) const {
    // The reflux exists once, so its stage isn't used; any other kind is read as the liquid of
    // `liquid.stage`.
    return liquid.kind == LiquidSource::Reflux ? variables(Streams::Reflux)
                                               : variables(Streams::Liquid, liquid.stage);
}

void SectionIndex::EQXNUMB(const ColumnSection& section) {
    const Int level = section.diagnosticLevel();
    const bool listed = level >= listNumbersFrom;
    const Int unit = listed ? OPX_INT("ERR", 3) : 0;
    counts_ = countItems(section);
    // Needs counts_, which holds the arrays' lengths, and must run before the numbering writes to
    // the arrays.
    EQXIDXALC(level, unit);
    variableCount_ = numberVariables(section, variables_);
    // The rows have no numbers yet at this point, so rowCount() is still 0 for this listing.
    if (listed) listVariables(unit, section, *this);
    rowCount_ = numberRows(section, rows_);
    if (listed) listRows(unit, section, *this);
}

}  // namespace tower
