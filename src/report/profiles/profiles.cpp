/*
 * Prints the profiles of one section, entry by entry. printProfiles makes one writer for the
 * section, and entryOf turns each entry of the input, or the defaults, into an Entry. printEntry
 * then chooses the stages, builds the property table, scales the rows and hands them to the table
 * or stage printers. The writer remembers between entries whether the heading has been printed.
 * Plots of the whole section come last.
 */
#include "report/profiles/profiles.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "block/words/report.h"
#include "block/words/results.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "host/report/report_writers.h"
#include "report/page.h"

namespace tower {
namespace {

/// Whether a switch of a profile entry is on: 0 is off, 1 is on, for any other value the run's option applies.
bool entrySwitch(Int value, bool ofRun) {
    return value == 1 || (value != 0 && ofRun);
}

Int runOption(Int word) {
    return poolInt(HDB_LOCATI(globalRecordWord(GlobalRecord::ReportOptions)) + word);
}

// The defaults describe a run without profile entries: tables from the top down, without property
// sets or summary records. Only `choice` has to be set by the caller.
struct Entry {
    Int number = 1;
    Int choice;
    Int direction = 1;
    Int form = ProfileLayout::Tables;
    BlockInput::Numbers propertySets = {0, {}};
    bool propertyTable = false, recorded = false;
};

bool hasEntries(const BlockInput& tower) {
    return tower.given(ProfileEntries) && tower.integer(ProfileEntries) != 0;
}

Entry entryOf(const BlockInput& tower, Int k) {
    if (!hasEntries(tower))
        return {.choice = tower.integer(DefaultStageChoice) == StageChoice::All ? StageChoice::All
                                                                                : StageChoice::Significant};
    const Int level = summaryLevel();
    // A numbering of 1 reverses the direction. At the level Everything the summary gets the entry
    // whatever its own switch says; at None and NoProfiles it gets nothing, and at other levels
    // the switch decides.
    return {.number = k,
            .choice = tower.ints(ProfileStages)[k],
            .direction = tower.ints(ProfileNumbering)[k] == 1 ? -1 : 1,
            .form = tower.ints(ProfileForm)[k],
            .propertySets = tower.numbers(ProfilePropertySets, k),
            .propertyTable =
                entrySwitch(tower.ints(ProfilePropertyTable)[k], runOption(RunReportRecord::PropertyTables) != 0),
            .recorded = level == Summary::Everything || (level != Summary::None && level != Summary::NoProfiles &&
                                                         tower.ints(ProfileSummary)[k] != 0)};
}

Int componentBasis(const BlockInput& tower) {
    // The first entry decides for the whole section, whichever entry is being printed. Without
    // entries the missing value passes the choice on to the run's option.
    const Int ofEntry = hasEntries(tower) ? tower.ints(ProfileComponentBasis)[1] : missingInt();
    return entrySwitch(ofEntry, runOption(RunReportRecord::ComponentBasis) == 1) ? 1 : 0;
}

/// Returns the units for the host's plots, in a table with 27 places of four words.
std::vector<Int> labelTable(const ProfileLabels& labels) {
    constexpr std::size_t places = 27, words = 4;
    const struct {
        const UnitsLabel& label;
        std::vector<std::size_t> places;
    } uses[] = {{labels.temperature, {1}},
                {labels.pressure, {2}},
                {labels.enthalpy, {3, 4, 25}},
                {labels.duty, {5}},
                {labels.flow[Basis::Mole], {6, 8, 10, 24}},
                {labels.flow[Basis::Mass], {12, 14, 16, 26}},
                {labels.flow[Basis::Volume], {18, 20, 22, 27}}};
    // Places count from 1 and take four words each, so place 25 starts at element 96. Places that
    // `uses` doesn't name, such as 7, stay blank.
    std::vector<Int> table(places * words, packWord(""));
    for (const auto& use : uses)
        for (const std::size_t place : use.places)
            std::copy_n(use.label.words.begin(), words, &table[(place - 1) * words]);
    return table;
}

class SectionProfilesWriter {
  public:
    SectionProfilesWriter(const Results& found, const ReportedSection& reported)
        : results(found), section(reported) {}

    void printEntry(const Entry& entry) {
        // The stages are chosen even if none turn out to be shown, because targeting and
        // hydraulics below take them too.
        const ReportedStages stages = chooseStages(results, section, entry.choice, entry.direction);
        std::optional<PropertyTable> properties;
        if (entry.propertySets.count > 0) properties.emplace(results, stages, entry.propertySets);

        if (stages.rows() > 0) {
            printHeading();
            if (properties) properties->plot(tower, stages, entry.number);
            const ShownProfile shown{results,
                                     section,
                                     stages,
                                     scaledRows(results, stages),
                                     properties ? &*properties : nullptr,
                                     componentBasis(tower)};
            // The records are written only once, before the last form.
            if (entry.form == ProfileLayout::Both) PRFWRP(shown, entry.propertyTable);
            if (properties && entry.recorded) properties->record(tower, section);
            // The form Both has printed its tables above and adds the stage blocks here. ByStage
            // prints just the blocks, and other values just the tables.
            if (entry.form == ProfileLayout::ByStage || entry.form == ProfileLayout::Both)
                printStageBlocks(shown);
            else
                PRFWRP(shown, entry.propertyTable);
        }
        if (section.isFurnace) return;
        printTargeting(results, section, stages);
        // Hydraulics are tied to entry 1 so that further entries don't repeat them; the default
        // entry also has number 1. Targeting follows each entry.
        if (entry.number == 1) printHydraulics(results, section, stages);
    }

    void plotAllStages() {
        const ReportedStages stages = chooseStages(results, section, StageChoice::All, 1);
        if (stages.rows() > 0) printHeading();
        const StageProfiles& all = results.profiles.stages;
        // The tower's profiles run through all sections, so each list is passed from the section's
        // first global stage. `none` fills the arguments for which there is no profile here.
        const Int first = section.first;
        const Real* const none = &HDB_INITV[InitialReal::Real];
        CU_RDPLOT(section.stages(), tower.columnComponents, 1, all.temperature.from(first),
                  all.pressure.from(first), tower.reals(StageLiquid).from(first).data(), none, none,
                  tower.reals(StageVapour).from(first).data(), all.liquid.from(first), none, none,
                  all.vapour.from(first), all.kValues.from(first), none, none, tower.host.ints,
                  tower.host.intLength, tower.componentList().data(), labelTable(results.labels).data(), 6,
                  tower.host.handle, section.number);
    }

  private:
    void printHeading() {
        // std::exchange returns the old value while it sets the flag, so the heading appears once
        // per section, before the first entry that has rows or before the plots.
        if (!std::exchange(headed, true)) print("(/,/,3X,' ****  PROFILES  ****',/)");
    }

    const Results& results;
    const ReportedSection& section;
    // Has to stay below `results`, from which it is initialized.
    const ColumnBlock& tower = results.tower;
    bool headed = false;
};

}  // namespace

void printProfiles(const Results& results, const ReportedSection& section) {
    const ColumnBlock& tower = results.tower;
    if (results.option(ReportOption::Profiles) == 0) return;
    // The 4 lines are those of the heading with its blank lines. With 13 lines left a new page
    // starts, so that the heading isn't left at the foot of the page with little below it.
    needLines(4, linesLeft() < 14 ? 1 : 0);
    SectionProfilesWriter writer(results, section);
    // The lower limit of 1 gives a section without entries one pass, for which entryOf supplies
    // the defaults.
    for (Int k = 1; k <= std::max<Int>(tower.count(ProfileEntries), 1); ++k) writer.printEntry(entryOf(tower, k));
    if (tower.integer(ProfilePlots) != 0) writer.plotAllStages();
}

StageProfiles scaledRows(const Results& results, const ReportedStages& stages) {
    using enum FlowKind;
    StageProfiles rows = results.profiles.stages.select(stages.list);
    const auto scale = [](Profile& profile) {
        for (Real& value : profile.all()) value = scaled(value);
    };
    scale(rows.duty);
    for (const FlowBasis& on : flowBases)
        for (const FlowKind kind :
             {Liquid, Vapour, LiquidFeed, VapourFeed, MixedFeed, LiquidProduct, VapourProduct})
            scale(rows.flow(on.basis, kind));
    // For the two liquids, only the molar flows are scaled.
    for (const FlowKind kind : {FirstLiquid, FreeWater}) scale(rows.flow(Basis::Mole, kind));
    return rows;
}

FlowTexts::FlowTexts(const StageProfiles& rows, Basis basis) {
    using enum FlowKind;
    // Texts are made for these five kinds. The vectors of the other kinds stay empty, so
    // operator() must not be called for Liquid or Vapour.
    for (const FlowKind kind : {LiquidFeed, VapourFeed, LiquidProduct, VapourProduct, MixedFeed})
        texts[static_cast<std::size_t>(kind)] = profileTexts(rows.flow(basis, kind).all());
}

}  // namespace tower
