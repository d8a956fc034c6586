/*
 * Prints the description, the property options and the balance of a block. printDescription and
 * printPropertyOptions reserve their lines with needLines before they write. printPropertyOptions
 * then runs PSCWRP over a table with one row for the main column and one for the strippers.
 * printBalance sets up a summary table if there is a summary, calls hostBalance for the whole
 * block, and calls it again if the report options ask for it.
 */
#include "report/opening.h"

#include <string>
#include <vector>

#include "block/report_options.h"
#include "block/words/strippers.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "host/report/report_writers.h"
#include "report/page.h"
#include "summary/writer.h"

namespace tower {
namespace {

/// Stage ranges with separate property options, for the main column or for all strippers.
struct PropertyRanges {
    IntWord entries;
    IntList first, last;
    IntList options;  // the first of five consecutive lists, see RangeOption
    bool ofStrippers;
    Layout title, heading1, heading2, row;
};
// These are offsets from PropertyRanges::options, so their order must match that of the five
// lists: Solubility reads list options + 4. RangeOptions is their count and ends the loop over
// them.
enum RangeOption : Int { OptionSet, HenrySet, TrueComponents, WaterOptionSet, Solubility, RangeOptions };

constexpr PropertyRanges propertyRanges[] = {
    {PropertySections, PropertySectionStart, PropertySectionEnd, PropertySectionOptions, false,
     "(/,/,10X,'**** PROP-SECTION SPECIFICATIONS FOR MAIN COLUMN',' ****',/)",
     "(16X,'OPTION',4X,'HENRY',5X,'TRUE/',5X,'FREE',6X,'SOLU-')",
     "(3X,'STG1',1X,'STG2',4X,'SET',7X,'COMP-ID',3X,'APPARENT',2X,'WATER',5X,'WATER')",
     "(3X,I3,2X,I3,5X,2A4,2X,2A4,2X,2A4,2X,2A4,2X,I4)"},
    {StripperPropertySections, StripperPropertySectionStart, StripperPropertySectionEnd,
     StripperPropertySectionOptions, true,
     "(/,/,10X,'****  PROP-SECTION SPECIFICATIONS FOR STRIPPER','   ****',/)",
     "(25X,'OPTION',4X,'HENRY',5X,'TRUE/',5X,'FREE',6X,'SOLU-')",
     "(3X,'STRIPPER',1X,'STG1',1X,'STG2',4X,'SET',7X,'COMP-ID',3X,'APPARENT',2X,'WATER',5X,'WATER')",
     "(6X,I2,4X,I3,2X,I3,5X,2A4,2X,2A4,2X,2A4,2X,2A4,2X,I4)"},
};

// Gives 0 for a missing id or one below 1 without asking the host, so callers test for a position
// above 0 before they read the pool.
Int locate(Int id) {
    return id >= 1 && given(id) ? HDB_LOCATI(id) : 0;
}

std::string optionSetName(Int id) {
    const Int name = locate(id);
    return name > 0 ? unpackText(&poolInt(name), 2) : "";
}

/// Returns the name of a Henry set; blank for a number that isn't in the host's list.
std::string henrySetName(Int number) {
    if (number < 1 || !given(number)) return "";
    const Int list = locate(globalRecordWord(GlobalRecord::HenrySets));
    std::string name;
    // The list starts with its count, followed by three words for each set: two with the name,
    // then the number. The second set thus begins at list + 4. If a number occurs twice, the later
    // name wins.
    for (Int set = 0; list > 0 && set < poolInt(list); ++set) {
        const auto entry = poolInts(list + 1 + 3 * set, 3);
        if (entry[3] == number) name = unpackText(entry.data(), 2);
    }
    return name;
}

/// Prints the ranges of the main column (PSCWRP) or of the strippers (PSSWRP). Ranges without options are omitted.
void PSCWRP(const BlockInput& tower, const PropertyRanges& ranges) {
    const Int owners = ranges.ofStrippers ? tower.count(Strippers) : 1;
    std::vector<std::vector<Field>> rows;
    for (Int owner = 1; owner <= owners; ++owner) {
        for (Int entry = 1; entry <= tower.count(ranges.entries); ++entry) {
            const auto at = [&](Int list) { return Table<Int>(tower.ints(IntList{list}), owners)(owner, entry); };
            const auto option = [&](Int which) { return at(ranges.options + which); };
            bool any = false;
            for (Int which = 0; which < RangeOptions; ++which) any = any || given(option(which));
            if (!any) continue;

            constexpr Int usualSolubility = 3;
            const Int first = tower.ints(ranges.first)[entry], approach = option(TrueComponents);
            // A missing last stage is printed as the first one. The approach is TRUE for 1, blank
            // if missing and APPARENT for other values; a missing solubility prints as 3.
            rows.push_back({first, given(at(ranges.last)) ? at(ranges.last) : first,
                            inWords(optionSetName(option(OptionSet)), 2),
                            inWords(henrySetName(option(HenrySet)), 2),
                            inWords(!given(approach) ? ""
                                    : approach == 1  ? "TRUE"
                                                     : "APPARENT",
                                    2),
                            inWords(optionSetName(option(WaterOptionSet)), 2),
                            given(option(Solubility)) ? option(Solubility) : usualSolubility});
            // The strippers' layout begins with one more number than the main column's, so the
            // owner must come first in the row.
            if (ranges.ofStrippers) rows.back().insert(rows.back().begin(), owner);
        }
    }
    if (rows.empty()) return;
    // The rows are collected beforehand so that their number is known here. The other 6 lines are
    // the title, two blank lines above it and one below, and two headings: 4 rows reserve 10
    // lines.
    needLines(std::ssize(rows) + 6);
    for (const Layout line : {ranges.title, ranges.heading1, ranges.heading2}) print(line);
    for (const auto& row : rows) print(ranges.row, row);
}

/// Calls the host's balance, with scratch arrays at the start of RWORK; the tower has no reactions.
void hostBalance(const ColumnBlock& tower, Int mode) {
    const auto& host = tower.host;
    const Int components = hostComponentCount(), more = HDB_NCOMP[ComponentCount::NonConventional];
    Real* const work = tower.RWORK();
    Int reactions = 0;
    // The scratch areas lie end to end, so their offsets depend on both component counts. With 5
    // components and 2 of the other kind they start at 0, 5, 10, 12 and 14.
    OUTW_RXBAL(host.inlets, host.inletList, host.outlets, host.outletList, work, work + components,
               work + 2 * components, work + 2 * components + more, mode, 3, reactions, work,
               work + 2 * (components + more), 1, 1, host.handle);
}

}  // namespace

void printDescription(const ColumnBlock& tower, Int description) {
    const Int lines = tower.host.inlets + tower.host.outlets + 5 + (description != 0 ? 1 : 0);
    // A new page is forced if fewer than 3 lines would be left over; otherwise the report option
    // decides. With 4 inlets, 3 outlets and a description, 13 lines are needed, so 15 free lines
    // aren't enough.
    needLines(lines, lines + 3 > linesLeft() ? 1 : reportOption(tower, ReportOption::NewPage));
    if (description == 0) return;
    const auto words = HDB_LENTHI(description);
    print("(1X,16A4)", {Field::packed(std::span(&poolInt(HDB_LOCATI(description)), words))});
}

void printPropertyOptions(const ColumnBlock& tower) {
    const Int* const options = tower.host.propertyOptions;
    needLines(3 + (options[1] != 0 ? 1 : 0) + (options[2] != 0 ? 1 : 0));
    XPU_WRTOPS(options, tower.status(StatusWord::FreeWater));
    for (const PropertyRanges& ranges : propertyRanges) PSCWRP(tower, ranges);
    print("(/)");
}

void printBalance(const ColumnBlock& tower) {
    constexpr Int wholeBlock = -1;
    if (summaryLevel() != Summary::None) {
        summary::end();
        summary::beginTable();
        summary::text("%ID_RXBAL", summary::Alone);
        OUTW_SUMBHD(tower.host.handle, packed<4>(std::string("TWRM_RES") + "UDL14R").data(), 1);
    }
    // The summary table has to be open before this call, and at the level Everything it is closed
    // right after, so the second call below stays outside it.
    hostBalance(tower, wholeBlock);
    if (summaryLevel() == Summary::Everything) {
        summary::close();
        summary::end();
    }
    const Int mode =
        reportOption(tower, ReportOption::TotalBalance) + 2 * reportOption(tower, ReportOption::ComponentBalance);
    // The two options combine into one number: 1 for the total balance, 2 for the components, 3
    // for both. With 0 there is no second call.
    if (mode != 0) hostBalance(tower, mode);
}

}  // namespace tower
