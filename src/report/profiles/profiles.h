// PROFILES: a section stage by stage. Each profile entry of the input chooses stages, properties and a form;
// without entries, tables show the significant stages, or all stages if DefaultStageChoice is All.
#pragma once

#include "report/profiles/property_table.h"
#include "report/profiles/tower_profiles.h"
#include "report/reported_stages.h"

namespace tower {

void printProfiles(const Results& results, const ReportedSection& section);

/// Returns the stages that a profile shows. `choice` is a StageChoice.
ReportedStages chooseStages(const Results& results, const ReportedSection& section, Int choice, Int direction);

/// The data of one profile entry for a section.
struct ShownProfile {
    const Results& results;
    const ReportedSection& section;
    const ReportedStages& stages;
    StageProfiles rows;               // of these stages, multiplied by the report factor if it applies
    const PropertyTable* properties;  // null without property sets
    Int componentBasis;               // for the host's table printers: 0 or 1

    Int option(ReportOption word) const { return results.option(word); }
    /// Whether the subcooled liquid follows this row. Only the section's top stage can have one.
    bool subcooledAfter(Int row) const { return stages.fromTop(row) == 1 && section.subcooledLiquid; }
};

/// Returns the rows of these stages, with duties and most flows scaled.
StageProfiles scaledRows(const Results& results, const ReportedStages& stages);

/// The texts for the flows of feeds and products on one basis, in the host's format; row 1 is element 0.
struct FlowTexts {
    FlowTexts(const StageProfiles& rows, Basis basis);
    /// Returns the text as a field for "2A4,A2".
    Field operator()(FlowKind kind, Int row) const {
        return texts[static_cast<std::size_t>(kind)][row - 1].field(3);
    }

    std::array<std::vector<ValueText>, flowKinds> texts;
};

/// Prints a profile in one of two forms: tables over the stages, or a block for each stage.
void PRFWRP(const ShownProfile& shown, bool withPropertyTable);
void printStageBlocks(const ShownProfile& shown);

/// Prints column targeting and hydraulic analysis, and writes them to the summary.
void printTargeting(const Results& results, const ReportedSection& section, const ReportedStages& stages);
/// Prints the host's table of the hydraulic results.
void printHydraulics(const Results& results, const ReportedSection& section, const ReportedStages& stages);

}  // namespace tower
