// The input for ranges of stages, or for single stages, with its results: pressure drops, efficiencies, thermal
// efficiencies. Each kind has an index set of its entries and a table for each quantity.
#include <algorithm>
#include <vector>

#include "block/efficiency_sentences.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "summary/section.h"

namespace tower::summary {
namespace {

/// The lists for the entries of one kind. All strippers share the list of ids; their other lists are grids.
struct Lists {
    IntWord count;
    IntList ids;
    IntList from = {}, to = {};  // not for single stages, whose id is the stage number
    IntList types = {};
    RealList stripperValues = {};  // show which single stages belong to a stripper
};

struct Kind {
    std::string_view set;
    Lists ofMain, ofStrippers;
};

constexpr Kind pressureDrops = {
    "PDROP_SEC",
    {PressureDropSegments, PressureDropId, PressureDropFrom, PressureDropTo},
    {StripperPressureDropSegments, StripperPressureDropId, StripperPressureDropFrom, StripperPressureDropTo}};

constexpr Lists listsOf(const EfficiencySentence& sentence) {
    if (sentence.ofRanges()) return {sentence.entries, sentence.ids, sentence.from, sentence.to, sentence.types};
    return {.count = sentence.entries, .ids = sentence.from, .stripperValues = sentence.values};
}
constexpr Kind kindOf(std::string_view set, const EfficiencySentences& sentences) {
    return {set, listsOf(sentences.column), listsOf(sentences.strippers)};
}
constexpr Kind efficiencyRanges = kindOf("EFF_SEC", rangeEfficiencies);
constexpr Kind thermalStages = kindOf("THEFF_STG", thermalStageEfficiencies);
constexpr Kind thermalRanges = kindOf("THEFF_SEC", thermalRangeEfficiencies);

struct Entry {
    Int id, from, to, type;
};

std::vector<Entry> entriesOf(const SectionRecords& section, const Kind& kind) {
    const ColumnBlock& tower = section.tower;
    const Lists& lists = section.isMain() ? kind.ofMain : kind.ofStrippers;
    std::vector<Entry> entries;
    for (Int j = 1; j <= tower.count(lists.count); ++j) {
        const Int id = tower.ints(lists.ids)[j];
        const auto word = [&](IntList list) {
            if (list == IntList{}) return id;
            return section.isMain() ? tower.ints(list)[j] : tower.stripperGrid(list)(section.stripper(), j);
        };
        const bool present =
            section.isMain() || (lists.stripperValues == RealList{}
                                     ? given(word(lists.from))
                                     : given(tower.stripperGrid(lists.stripperValues)(section.stripper(), j)));
        if (present) entries.push_back({id, word(lists.from), word(lists.to), word(lists.types)});
    }
    return entries;
}

/// The set of a section's entries, and tables over this set. Without entries nothing is written.
class EntryTables {
  public:
    EntryTables(const SectionRecords& section, const Kind& kind, const std::string& name)
        : main_(section.isMain()),
          entries_(entriesOf(section, kind)),
          tables_{section.block, name, noSet, std::ssize(entries_), section.stripperSet} {
        if (entries_.empty()) return;
        tables_.set = beginSet(kind.set);
        if (!main_) open();
        Int written = 0;
        for (const Entry& entry : entries_) integer(entry.id, main_ ? counted(++written, tables_.members) : Plain);
        if (!main_) close();
        end();
    }

    void each(const Property& property, const auto& write) const {
        if (entries_.empty()) return;
        beginValues(tables_.block, tables_.name, property, {tables_.set, tables_.stripperSet});
        for (const Entry& entry : entries_) write(entry);
        endValues();
    }

    /// Writes a table of integers; the host's routine does it for the main column.
    void integers(Int property, Int Entry::*word) const {
        if (!main_ || entries_.empty())
            return each({property, Property::Integers}, [&](const Entry& entry) { integer(entry.*word); });
        std::vector<Int> values;
        for (const Entry& entry : entries_) values.push_back(entry.*word);
        tables_.integers(property, values.data());
    }

    void ranges() const {
        integers(220, &Entry::id);
        integers(313, &Entry::from);
        integers(314, &Entry::to);
    }

  private:
    bool main_;
    std::vector<Entry> entries_;
    HostTables tables_;
};

bool hasStage(const SectionRecords& section, Int stage) {
    return stage >= 1 && stage <= section.stages.stages;
}

/// Returns a value of a list by global stage; missing if the section doesn't have the stage.
Real onStage(const SectionRecords& section, RealList list, Int stage) {
    return hasStage(section, stage) ? section.tower.reals(list)[section.profiles.first + stage - 1]
                                    : missingReal();
}

void writeEfficiencyKind(const SectionRecords& section) {
    constexpr Property kind = {810, Property::PlainTexts};
    const std::string_view name = section.named("TRAYEFFM", "TRAYEFFS");
    table(section.block, name, {propertySet({&kind, 1}), section.stripperSet});
    open();
    text(section.profiles.whole.efficiencyKind == EfficiencyShown::Vaporization ? "VAPOR" : "MURPHREE", 8, Plain);
    endValues();
    writeByComponent(section, name, 1178, section.stages.efficiencies);
}

void writeThermalEfficiencies(const SectionRecords& section, const std::string& name) {
    const auto efficiency = [&](const Entry& entry) {
        real(onStage(section, StageThermalEfficiency, entry.from));
    };
    const EntryTables stages(section, thermalStages, name);
    stages.each({1178}, efficiency);
    stages.integers(58, &Entry::id);

    const EntryTables ranges(section, thermalRanges, name);
    ranges.each({212}, efficiency);
    ranges.ranges();
    ranges.each({810, Property::PlainTexts}, [](const Entry& entry) {
        constexpr std::string_view types[] = {"NONE", "VAPOR   ", "LIQUID  "};
        // A range with an unknown type needs an item, too, or it would be shown with the type of the next range.
        if (entry.type < 0 || entry.type >= std::ssize(types)) return real(missingReal());
        text(types[entry.type]);
    });
}

}  // namespace

void writePressureDrops(const SectionRecords& section) {
    const EntryTables tables(section, pressureDrops, section.numbered("PPL_M", "PPLS_"));
    // Pressure drops have different units, so they can't be calculated from the converted pressures.
    tables.each({298, Property::Reals, PhysicalType::PressureDrop}, [&](const Entry& entry) {
        const Real above = onStage(section, StagePressure, std::max<Int>(entry.from - 1, 1));
        const Real below = onStage(section, StagePressure, entry.to);
        convertedValue(PhysicalType::PressureDrop, given(above) && given(below) ? below - above : missingReal());
    });
    tables.ranges();
}

void writeEfficiencies(const SectionRecords& section, const std::string& name) {
    writeEfficiencyKind(section);
    const EntryTables ranges(section, efficiencyRanges, name);
    ranges.each({212}, [&](const Entry& entry) {
        real(hasStage(section, entry.from) ? section.stages.efficiencies(entry.from, 1) : missingReal());
    });
    ranges.ranges();
    if (section.profiles.thermalEfficiencies) writeThermalEfficiencies(section, name);
}

}  // namespace tower::summary
