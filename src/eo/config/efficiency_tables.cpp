// Finds the efficiency that applies on each stage of a section, from the entries of efficiencies.h.
#include <algorithm>
#include <string_view>
#include <vector>

#include "block/words/efficiencies.h"
#include "eo/config/efficiencies.h"
#include "eo/config/steps.h"

namespace tower {
namespace {

using EfficiencyTable = List<EfficiencyRecord>;

/// A kind of efficiency and the stages where it is valid. An efficiency that compares a leaving with an entering
/// stream needs an entering stream.
struct Window {
    // The range is inclusive at both ends, and kindOn() gives 0 outside it. If first is above
    // last, the window holds no stage.
    Int kind, first, last;
    Int kindOn(Int stage) const { return stage >= first && stage <= last ? kind : 0; }
};

// The bottom stage has no stage below it to send vapour up, so it counts only if it has a vapour
// feed of its own. With 10 stages the result is 10 with such a feed and 9 without.
Int lastWithEnteringVapour(const ColumnSection& section) {
    return section.stages() - (section.vapourFeedsOf(section.stages()).any() ? 0 : 1);
}

// The count is capped at 1 before 1 is added, so a count of 0 gives code 1 and a higher count
// gives code 2. Vaporization compares no entering stream and is therefore valid down to the bottom
// stage.
Window stageWindow(const ColumnSection& section) {
    const Int kind = std::min<Int>(section.input().count(EfficiencyKind), 1) + 1;
    return {kind, 1, kind == EfficiencyCode::Vaporization ? section.stages() : lastWithEnteringVapour(section)};
}

// A vapour efficiency can start on stage 1 only if vapour is drawn there, and a liquid one only if
// liquid enters there from outside; both also need a section without water. Otherwise the window
// starts on stage 2. At the other end, only the vapour window can lose the bottom stage.
Window thermalWindow(const ColumnSection& section, Int code) {
    const bool dry = section.water() == 0;
    if (code == ThermalCode::Vapour)
        return {code, dry && section.vapourDrawsFrom(1).any() ? 1 : 2, lastWithEnteringVapour(section)};
    // Pumparound returns must be looked up on their own, because they become feeds only in the
    // expansion, which runs after the efficiencies are configured. A return to stage 1 counts here
    // whatever its phase.
    bool liquidEnters = section.pumparounds().where(&PumparoundRecord::returnStage, Int{1}).any();
    for (const FeedRecord& feed : section.feeds())
        liquidEnters = liquidEnters || (feed.stage == 1 && (feed.flashed() || feed.flash == FlashCode::Liquid));
    return {code, dry && liquidEnters ? 1 : 2, section.stages()};
}

/// Spreads the entries of single stages: linear between two of them, constant above the first and below the last.
void EQXEFEXP(EfficiencyTable table, Int stages, const Window& window) {
    // The given stages are collected in ascending order before any record is rewritten. The
    // spreading below relies on that order to find neighbours.
    std::vector<Int> givenOn;
    for (Int stage = 1; stage <= stages; ++stage)
        if (table[stage].givenHere != 0) givenOn.push_back(stage);
    // Without an entry on a valid stage the table stays as it was, including its kinds.
    if (givenOn.empty()) return;
    // A span of 0 means a constant value, and then the source stage is stored as 0 too. Otherwise
    // the record holds the distance between the two given stages and the upper one as its source.
    // Each stage keeps its own givenHere, so a source can still be read after its record has been
    // rewritten.
    const auto spread = [&](Int first, Int last, Int source, Int span = 0) {
        for (Int stage = first; stage <= last; ++stage)
            table[stage] = {window.kind, span, span == 0 ? 0 : source, table[source].givenHere,
                            table[stage].givenHere};
    };
    // A single entry covers the whole window, even if its own stage lies outside. That stage then
    // keeps givenHere without a kind, which is what warnOfEnds() looks for.
    if (givenOn.size() == 1) return spread(window.first, window.last, givenOn[0]);

    // Both calls also write the given stage itself; the loop below replaces that record. If the
    // given stage lies outside the window, it still serves as the source for the stages inside.
    spread(window.first, givenOn.front(), givenOn.front());
    spread(givenOn.back(), window.last, givenOn.back());
    for (std::size_t g = 0; g < givenOn.size(); ++g) {
        const Int stage = givenOn[g];
        // Only the given stages need kindOn(). A window leaves out at most stage 1 and the bottom
        // stage, so the stages between two given ones are always inside it.
        table[stage] = {window.kindOn(stage), 0, 0, table[stage].givenHere, table[stage].givenHere};
        // With entries on stages 3 and 7, stages 4 to 6 get span 4 and source 3. For neighbouring
        // stages the range is empty.
        if (g + 1 < givenOn.size()) spread(stage + 1, givenOn[g + 1] - 1, stage, givenOn[g + 1] - stage);
    }
}

class Tables {
  public:
    Tables(const Configuring& run, const ColumnSection& of) : run_(run), section(of), stages(of.stages()) {}

    // Component 0 selects the entries for all components. The number of variables is the length of
    // the list, so it includes entries that fill() places on no stage.
    void ofStages() const {
        const auto entries = efficiencyEntries(section, EfficiencyOf::Stage);
        const auto table = section.stageEfficiencyTable();
        section.stageEfficiencies() = std::ssize(entries.list);
        fill(table, entries, 0, stageWindow(section));
        if (!entries.list.empty()) list(table, "Stage Efficiencies");
        warnOfEnds(table, 19, 1);
    }

    // Needs the stage table finished, because it overwrites kinds there. Without entries it
    // returns early and the stage kinds stay as ofStages() left them.
    void ofComponents() const {
        const auto entries = efficiencyEntries(section, EfficiencyOf::Component);
        section.componentEfficiencies() = std::ssize(entries.list);
        if (entries.list.empty()) return;
        const Window window = stageWindow(section);
        for (Int c = 1; c <= section.components(); ++c) {
            const auto table = section.componentEfficiencyTable(c);
            fill(table, entries, c, window);
            bool any = false;
            for (Int stage = 1; stage <= stages; ++stage) {
                if (table[stage].kind == EfficiencyCode::None) continue;
                // Codes 1 and 2 become 3 and 4, which marks a stage that has an efficiency for at
                // least one component. Only the kind changes; the entry numbers of the stage table
                // remain.
                section.stageEfficiencyTable()[stage].kind = window.kind + 2;
                any = true;
            }
            if (any) list(table, "Component Efficiencies for ", c);
        }
        // The stage table was listed before its kinds changed, so the flags are listed again.
        listFlags();
        for (Int c = 1; c <= section.components(); ++c) warnOfEnds(section.componentEfficiencyTable(c), 21, 3);
    }

    void thermal() const {
        const auto entries = efficiencyEntries(section, EfficiencyOf::Thermal);
        const auto table = section.thermalEfficiencyTable();
        section.thermalEfficiencies() = std::ssize(entries.list);
        fill(table, entries, 0,
             thermalWindow(section, thermalCodeOf(section.input().integer(ThermalEfficiencyType))));
        // The equations of a free-water stage have only one temperature.
        for (Int stage = 1; stage <= stages; ++stage)
            if (section.freeWaterStage(stage)) table[stage].kind = ThermalCode::None;
        if (!entries.list.empty()) list(table, "Thermal Efficiencies");
        warnOfEnds(table, 23, 6);
    }

  private:
    void fill(EfficiencyTable table, const EfficiencyEntries& entries, Int component, const Window& window) const {
        if (entries.ranges) return fillRanges(table, entries.list, component, window);
        // The number counts skipped entries too, because it must stay the position in the list and
        // so the variable's number. If two entries name the same stage, the later one in the list
        // replaces the earlier.
        Int number = 0;
        for (const EfficiencyEntry& entry : entries.list) {
            ++number;
            if (entry.component == component && entry.first >= 1 && entry.first <= stages)
                table[entry.first].givenHere = number;
        }
        EQXEFEXP(table, stages, window);
    }

    /// Fills a table from ranges. If ranges overlap, the one that was entered later applies, as in the column
    /// solver.
    void fillRanges(EfficiencyTable table, const std::vector<EfficiencyEntry>& entries, Int component,
                    const Window& usual) const {
        // Pointers are sorted instead of copies, so that each range still shows its position in
        // the original list. The third entry gets number 3 wherever the sort puts it.
        std::vector<const EfficiencyEntry*> ranges;
        for (const EfficiencyEntry& entry : entries)
            if (entry.component == component) ranges.push_back(&entry);
        std::ranges::sort(ranges, {}, &EfficiencyEntry::inputOrder);

        for (const EfficiencyEntry* range : ranges) {
            const Int number = range - entries.data() + 1;
            // Ranges of thermal efficiencies can differ in phase, so each one with a code gets its
            // own window. The others use the section's.
            const Window window = range->thermalCode == 0 ? usual : thermalWindow(section, range->thermalCode);
            // Relies on ranges that lie within the section, since the stages aren't checked here.
            // Outside the window the entry's number is stored but the kind is left alone, so a
            // range can't erase the kind that an earlier one set.
            for (Int stage = range->first; stage <= range->last; ++stage)
                table[stage] = {window.kindOn(stage) != 0 ? window.kind : table[stage].kind, 0, 0, number, number};
        }
    }

    /// Warns of efficiencies that the top or the bottom stage can't have. The bottom stage's message has the
    /// number after the top stage's.
    void warnOfEnds(EfficiencyTable table, Int ofColumn, Int ofStripper) const {
        // For stage efficiencies of the main column this gives message 19 for the top and 20 for
        // the bottom; for a stripper 1 and 2. The number must advance even if the top stage has no
        // message.
        Int number = section.isStripper() ? ofStripper : ofColumn;
        for (const Int stage : {Int{1}, stages}) {
            if (table[stage].kind == 0 && table[stage].givenHere != 0)
                run_.tell(section.isStripper() ? stripperConfigurationMessages : columnConfigurationMessages,
                          number);
            ++number;
        }
    }

    bool listed() const { return section.word(configuration::DiagnosticLevels) >= 5; }
    Int unit() const { return run_.model.errorUnit; }

    void heading(std::string_view title, Int component = 0) const {
        writeList(unit(), {});
        if (component != 0)
            writeList(unit(), {title, component});
        else if (section.isStripper())
            writeList(unit(), {title, " for stripper ", section.number()});
        else
            writeList(unit(), {title});
        writeList(unit(), {});
    }

    void list(EfficiencyTable table, std::string_view title, Int component = 0) const {
        if (!listed()) return;
        heading(title, component);
        writeList(unit(), {"             No    Start Eff   Entry"});
        writeList(unit(), {" Tray  Flag  Trays Tray  Index #"});
        for (Int stage = 1; stage <= stages; ++stage) {
            const EfficiencyRecord& e = table[stage];
            write(unit(), "6(I4,2X)", {stage, e.kind, e.span, e.from, e.entry, e.givenHere});
        }
    }

    void listFlags() const {
        if (!listed()) return;
        heading("Stage Efficiency Flags");
        writeList(unit(), {" Tray  Flag"});
        for (Int stage = 1; stage <= stages; ++stage)
            write(unit(), "2(I4,2X)", {stage, section.stageEfficiency(stage).kind});
    }

    const Configuring& run_;
    const ColumnSection& section;
    const Int stages;
};

}  // namespace

void configureEfficiencies(const Configuring& run, const ColumnSection& section) {
    // All three tables are indexed by stage, so the shortest one sets the limit. The check must
    // come before the first table is written.
    const Int room = std::min({section.stageEfficiencyTable().length(), section.thermalEfficiencyTable().length(),
                               section.componentEfficiencyTable(1).length()});
    if (section.stages() > room) return run.fail(columnConfigurationMessages, 1, {room});
    const Tables tables(run, section);
    tables.ofStages();
    tables.ofComponents();
    tables.thermal();
}

}  // namespace tower
