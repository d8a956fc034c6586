// The input efficiencies of a section: by component, by stage and by ranges of stages, then the thermal
// efficiencies.

#include <algorithm>
#include <optional>
#include <vector>

#include "block/efficiency_sentences.h"
#include "host/report/report_writers.h"
#include "report/echo/echo.h"
#include "report/names.h"

namespace tower {
namespace {

/// The titles for the values `firstCode` and `firstCode` + 1 of a word of the block; other values have no title.
/// Without a word, the first title always applies.
struct Titles {
    IntWord kind;
    Int firstCode;
    Layout first, second;

    // This method hides the free function of the same name, hence the qualified calls. For the
    // thermal titles, which start at code 1, a word of 2 prints the second title and a word of 0
    // prints none.
    void print(const BlockInput& tower) const {
        if (kind == IntWord{} || tower.integer(kind) == firstCode)
            tower::print(first);
        else if (tower.integer(kind) == firstCode + 1)
            tower::print(second);
    }
};

constexpr Titles componentTitles = {EfficiencyKind, 0, "(/,/,3X,'**** COMPONENT VAPORIZATION EFFICIENCY ****',/)",
                                    "(/,/,3X,'**** COMPONENT MURPHREE EFFICIENCY ****',/)"};

// Describes one kind of efficiency to printGroup(): its titles, the lists for column and
// strippers, and how missing values are treated.
struct Group {
    Titles titles;
    EfficiencySentences sentences;
    bool sparse;  // omits the main column's entries without a value, and the title of a stripper without values
};

// The order of the rows is the order in the report. The last group has no word for its title, so
// its second title stays empty.
constexpr Group groups[] = {
    {{EfficiencyKind, 0, "(/,/,3X,'**** STAGE VAPORIZATION EFFICIENCY ****',/)",
      "(/,/,3X,'**** STAGE MURPHREE EFFICIENCY ****',/)"},
     stageEfficiencies,
     true},
    {{EfficiencyKind, 0, "(/,/,3X,'**** SECTIONAL VAPORIZATION EFFICIENCY ****',/)",
      "(/,/,3X,'**** SECTIONAL MURPHREE EFFICIENCY ****',/)"},
     rangeEfficiencies,
     false},
    {{ThermalEfficiencyType, 1, "(/,/,3X,'**** VAPOR THERMAL EFFICIENCY ****',/)",
      "(/,/,3X,'**** LIQUID THERMAL EFFICIENCY ****',/)"},
     thermalStageEfficiencies,
     false},
    {{IntWord{}, 0, "(/,/,3X,'**** SECTIONAL THERMAL EFFICIENCY ****',/)", ""}, thermalRangeEfficiencies, false},
};

// Prints one of three layouts: a single stage, a range, or a range with its efficiency type. The
// heading depends on the same choice, so it is printed here, together with the first row.
void printRow(const SectionEntries& at, const EfficiencySentence& lists, Int entry, bool withHeading) {
    constexpr std::string_view thermalTypes[] = {"NONE", "VAPOR", "LIQUID"};
    needLines(1);
    const Field value = inReportUnits(PhysicalType::None, at(lists.values, entry), hostsForm()).shown();
    if (!lists.ofRanges()) {
        if (withHeading) print("(3X,' STAGE',15X,'EFFICIENCY')");
        // Reads the stage directly and not through at(), because all strippers share the stage of
        // an entry. Ranges are read through at(), as each stripper has its own.
        print("(4X,I3,11X,5A4)", {at.tower.ints(lists.from)[entry], value});
    } else if (lists.types == IntList{}) {
        if (withHeading) print("(3X,' STAGE1',3X,' STAGE2',8X,'EFFICIENCY')");
        print("(4X,I3,7X,I3,3X,5A4)", {at(lists.from, entry), at(lists.to, entry), value});
    } else {
        if (withHeading) print("(3X,' STAGE1',3X,' STAGE2',8X,'EFFICIENCY',5X,'EFF-TYPE')");
        // The 2 must agree with 2A4 in the layout: two words of four characters, enough for the
        // six of LIQUID.
        print("(4X,I3,7X,I3,3X,5A4,3X,2A4)", {at(lists.from, entry), at(lists.to, entry), value,
                                              inWords(keywordOf(thermalTypes, at(lists.types, entry)), 2)});
    }
}

void printGroup(const SectionEntries& at, const Group& group) {
    const bool ofStripper = at.stripper > 0;
    const EfficiencySentence& lists = group.sentences.of(ofStripper);
    if (at.tower.count(lists.entries) == 0) return;
    // Stage entries without a thermal type have no effect, so they aren't printed.
    if (group.titles.kind == ThermalEfficiencyType && at.tower.integer(ThermalEfficiencyType) <= 0) return;

    // The entries are collected before anything is printed, because the title and the heading
    // depend on which ones remain.
    std::vector<Int> shown;
    for (Int entry = 1; entry <= at.tower.count(lists.entries); ++entry)
        if (given(at(lists.values, entry)) || !(ofStripper || group.sparse)) shown.push_back(entry);
    if (shown.empty() && ofStripper && group.sparse) return;

    needLines(5);
    group.titles.print(at.tower);
    // Entry numbers are distinct, so exactly one row gets the heading. If nothing is shown, the
    // loop doesn't run and front() isn't called on an empty vector.
    for (const Int entry : shown) printRow(at, lists, entry, entry == shown.front());
}

/// A table for the host's printer: for each stage a row with all the flowsheet's components.
class ComponentRows {
  public:
    /// Adds a row unless all its values are missing.
    void add(Int stage, const std::vector<Real>& row) {
        if (std::ranges::none_of(row, [](Real value) { return given(value); })) return;
        stages_.push_back(stage);
        // Rows are stored one after the other, so each must hold exactly one value per host
        // component. With 4 components and rows for stages 3 and 7, the values of stage 7 start at
        // index 4.
        values_.insert(values_.end(), row.begin(), row.end());
    }
    bool empty() const { return stages_.empty(); }

    void print(const ColumnBlock& tower) const {
        needLines(3);
        componentTitles.print(tower);
        CU_NCPRT1(0, tower.columnComponents, hostComponentCount(), std::ssize(stages_), stages_.data(),
                  values_.data(), tower.componentList().data());
    }

  private:
    std::vector<Int> stages_;
    std::vector<Real> values_;
};

void printColumnComponents(const ColumnBlock& tower) {
    const Int entries = tower.count(ComponentEfficiencyEntries), stages = tower.integer(Stages);
    if (entries == 0) return;
    const Int components = hostComponentCount();
    const Table<Real> values(tower.reals(ComponentEfficiency), stages);
    ComponentRows table;
    for (Int stage = 1; stage <= stages; ++stage) {
        // Starts with all values missing, so components without an entry stay missing in a row
        // that is printed.
        std::vector<Real> row(components, missingReal());
        for (Int entry = 1; entry <= entries; ++entry) {
            const Int c = tower.ints(ComponentEfficiencyComponent)[entry];
            // The range test protects the index into the row. If two entries name the same
            // component, the later given value replaces the earlier, but a missing one doesn't.
            if (given(values(stage, entry)) && c >= 1 && c <= components) row[c - 1] = values(stage, entry);
        }
        table.add(stage, row);
    }
    // Unlike a stripper's table, this one is printed even if no stage had a value.
    table.print(tower);
}

void printStripperComponents(const ColumnBlock& tower, Int stripper) {
    const Int components = hostComponentCount();
    ComponentRows table;
    for (Int entry = 1; entry <= tower.count(StripperComponentEfficiencyEntries); ++entry) {
        std::vector<Real> row;
        for (Int c = 1; c <= components; ++c)
            row.push_back(tower.stripperGrid(StripperComponentEfficiency)(stripper, (entry - 1) * components + c));
        table.add(tower.ints(StripperComponentEfficiencyStage)[entry], row);
    }
    if (!table.empty()) table.print(tower);
}

}  // namespace

// Component efficiencies come first because they have their own storage and table; the other kinds
// share printGroup().
void EFFWRP(const ColumnBlock& tower, Int stripper) {
    if (stripper > 0)
        printStripperComponents(tower, stripper);
    else
        printColumnComponents(tower);
    for (const Group& group : groups) printGroup({tower, stripper}, group);
}

}  // namespace tower
