/*
 * Prints the frame that packing and tray reports share, and collects profiles for the host's
 * printers. writeReport goes through the two section lists, prints the title once, and for each
 * given section calls the report's own functions between the common parts. Those functions print
 * through the line helpers here, which convert each value to report units. ProfileColumns does the
 * same for whole columns and keeps them alive for the host's call.
 */
#include "report/hydraulics/lines.h"

#include <algorithm>

#include "block/names.h"
#include "host/hydraulics/szr_report.h"
#include "host/pool.h"
#include "report/names.h"

namespace tower::hydraulics {
namespace {

// A units label takes four words, so the label of slot 2 starts at element 4 of `labels_`.
constexpr std::size_t labelWords = 4;

void writeTitle(const SectionReport& report, const SectionList& opened) {
    const Int lines = report.titleLines(opened);
    if (2 * linesUsed() > linesPerPage()) {
        needLines(lines, 1);
    } else {
        needLines(lines + 2);
        report.packing ? print("(//)") : print("(/)");
    }
    // The title must not be empty, and its last character should be a blank: the row of asterisks
    // is one shorter than the title and ends with a blank instead.
    const std::string indent(report.packing ? 20 : 17, ' '), row = std::string(report.title.size() - 1, '*') + ' ';
    print("(/3(/2A))", {indent, row, indent, report.title, indent, row});
}

void writeColumnName(const SizedSection& section, bool packing) {
    const BlockInput& tower = section.block();
    const bool stripper = section.list.ofStrippers();
    const std::string_view shift = packing ? "" : " ";
    // The first choice is the id of the stripper or the label of the column. The number, or MAIN
    // COLUMN, is printed only if there is none.
    if (const auto name = stripper ? stripperId(tower, section.stripper) : label(tower.integer(ColumnLabel)))
        print("(4X,'COLUMN NAME',T62,A)", {*name});
    else if (stripper)
        print("(4X,'COLUMN NAME',T58,A,'STRIPPER-',I1)", {shift, section.stripper});
    else
        print("(4X,'COLUMN NAME',T57,A,'MAIN COLUMN')", {shift});
}

void openSection(const SizedSection& section, bool packing) {
    const std::string_view words =
        section.list.ofStrippers() ? "*** STRIPPER SECTION " : "*** MAIN COLUMN SECTION ";
    // The middle line is formatted first, because its length determines that of the rows above and
    // below it.
    const std::string middle = record("(A,I3,' ***')", {words, section.id()}), row(middle.size(), '*');
    print("(//3(4X,A/))", {row, middle, row});
    writeColumnName(section, packing);
    countLine("STARTING STAGE NUMBER", section.start());
    countLine("ENDING STAGE NUMBER", section.end());
}

}  // namespace

std::string_view nameOf(std::span<const std::string_view> table, Int code) {
    return keywordOf(table, code - 1);
}

void valueLine(std::string_view label, Int type, Real value) {
    const Converted converted = inReportUnits(type, value);
    // The unit of this type takes three words instead of two. The value starts in column 54 either
    // way.
    if (type == PhysicalType::PressureDropPerHeight)
        print("(4X,A,T37,3A4,T54,5A4)", {label, converted.unit(3), converted.shown()});
    else
        print("(4X,A,T37,2A4,T54,5A4)", {label, converted.unit(), converted.shown()});
}

void lengthLine(std::string_view label, Real value) {
    valueLine(label, PhysicalType::Length, value);
}

void ratioLine(std::string_view label, Real value) {
    print("(4X,A,T54,5A4)", {label, inReportUnits(PhysicalType::None, value).shown()});
}

void countLine(std::string_view label, Int count) {
    print("(4X,A,T65,I3)", {label, count});
}

void nameLine(std::string_view label, std::string_view name, std::size_t width) {
    print("(4X,A,T63,A)", {label, padded(name, width)});
}

void subHeading(std::string_view text, std::size_t width) {
    print("(/4X,A/4X,A)", {padded(text, width), padded(std::string(text.size(), '-'), width)});
}

void resultsHeading(std::string_view text, std::size_t indent) {
    print("(//2A/)", {std::string(indent, ' '), text});
}

void writeReport(const BlockInput& tower, const SectionReport& report) {
    // The two flags differ: a list with rows brings the title even if none of its sections is
    // given, while `first` changes only when a section is printed.
    bool titled = false, first = true;
    for (const SectionList& list : std::span(report.lists, 2)) {
        if (tower.count(list.rows) == 0) continue;
        if (!titled) writeTitle(report, list);
        titled = true;
        for (Int entry = 1; entry <= tower.count(list.reported); ++entry) {
            const SizedSection section(tower, list, entry);
            if (!section.given()) continue;
            // Must come before the lines are reserved and the body is called, since both may
            // depend on what it sets up.
            if (report.prepare) report.prepare(section);
            // The first section reserves nothing here, because its lines belong to the reservation
            // for the title.
            if (!first) {
                needLines(report.sectionLines(section));
                print("(' ')");
            }
            first = false;
            openSection(section, report.packing);
            report.body(section);
        }
    }
}

// The labels start blank, so a slot that is never filled prints as blanks. The section is kept by
// reference and must outlive the object.
ProfileColumns::ProfileColumns(const SizedSection& section, std::size_t labels)
    : section_(section), labels_(labels * labelWords, packWord("")) {}

// `value` gets stage numbers of the whole tower. For a section from stage 5 to 12 in a tower of
// 20, the column has 20 elements; 5 to 12 are filled and converted in place, and the others stay
// missing. Adding to a deque doesn't move its elements, so pointers returned earlier stay valid.
const Real* ProfileColumns::add(Int type, std::size_t slot, const std::function<Real(Int)>& value) {
    auto& words = columns_.emplace_back(allStages(), missingReal());
    const List<Real> column(words.data(), allStages());
    for (Int stage = section_.start(); stage <= section_.end(); ++stage) column[stage] = value(stage);
    Real* const first = &column[section_.start()];
    const UnitsLabel label = toReportUnits(type, std::max<Int>(section_.length(), 0), first, first);
    // A slot of 0 or beyond the number of labels makes at() throw.
    std::copy_n(label.words.begin(), labelWords, &labels_.at((slot - 1) * labelWords));
    return words.data();
}

const Real* ProfileColumns::add(Int type, std::size_t slot, RealList result) {
    return add(type, slot, [values = section_.profile(result)](Int stage) { return values[stage]; });
}

std::string columnName(const ColumnBlock& tower, const SizedSection& section) {
    if (const Int stripper = section.stripper; stripper > 0)
        return stripperId(tower, stripper).value_or("STRIPPER-" + std::to_string(stripper));
    Int location = 0;
    // The host returns where the id is stored in the pool, not the id itself; it is then read from
    // two words there.
    HDB_BLKID(tower.host.handle, location);
    return unpackText(&poolInt(location), 2);
}

}  // namespace tower::hydraulics
