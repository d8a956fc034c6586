// The hydraulic analysis of a section: the flows on each stage, with the ideal minimum and with the maximum for
// its trays or packing.
#include <optional>
#include <vector>

#include "report/hydraulics/reports.h"
#include "report/page.h"

namespace tower {
namespace {

// Prints up to six tables, one for each basis and direction of flow. TRGWRP reserves room for the
// headings and goes through the bases; writeTable converts the columns of one table to report
// units and prints its rows in pieces. Minimum and maximum are optional, and FlowTable chooses
// heading and fields by which of them are present. The titles here share their index with
// flowBases and with the limits of the analysis.
constexpr std::string_view basisTitles[] = {"*** MOLE BASIS ***", "*** MASS BASIS ***", "*** STDVOL BASIS ***"};

struct Column {
    std::vector<Real> values;
    UnitsLabel label;
};

// At least one of `minimum` and `maximum` must be present: the last branch of heading() reads
// `maximum` without testing it. writeTable ensures this by returning early.
struct FlowTable {
    std::string_view basis, direction;
    std::optional<Column> minimum;
    Column actual;
    std::optional<Column> maximum;

    void heading() const {
        print("(/10X,A/)", {basis});
        if (minimum && maximum) {
            print("(1X,'STAGE',20X,A/8X,'IDEAL MINIMUM',8X,'ACTUAL',8X,'HYDRAULIC MAXIMUM'/9X,4A4,4X,4A4,2X,4A4)",
                  {direction, minimum->label.field(4), actual.label.field(4), maximum->label.field(4)});
        } else if (minimum) {
            print("(1X,'STAGE',10X,A/8X,'IDEAL MINIMUM',8X,'ACTUAL'/9X,4A4,4X,4A4)",
                  {direction, minimum->label.field(4), actual.label.field(4)});
        } else {
            print("(1X,'STAGE',10X,A/8X,'ACTUAL',8X,'HYDRAULIC MAXIMUM'/9X,4A4,2X,4A4)",
                  {direction, actual.label.field(4), maximum->label.field(4)});
        }
    }

    // `number` is only printed, while `fromTop`, counted from 1, selects the values. The format
    // has room for three values, and a shorter list of fields simply ends the line.
    void row(Int number, Int fromTop) const {
        const auto stage = fromTop - 1;
        std::vector<Field> fields{number};
        if (minimum) fields.push_back(minimum->values.at(stage));
        fields.push_back(actual.values.at(stage));
        if (maximum) fields.push_back(maximum->values.at(stage));
        print("(2X,I3,2X,3(G11.5,8X))", fields);
    }
};

void writeTable(const HydraulicAnalysis& analysis, const ReportedStages& stages, std::size_t basis, bool vapour) {
    const bool maximumKnown = vapour ? analysis.vapourMaximumKnown : analysis.liquidMaximumKnown;
    if (!analysis.minimumKnown && !maximumKnown) return;
    const HydraulicAnalysis::Limits& flows = (vapour ? analysis.vapourTo : analysis.liquidFrom)[basis];
    const auto converted = [&](const Real* values) {
        Column column{std::vector<Real>(analysis.stages), {}};
        column.label = toReportUnits(flowBases[basis].type, analysis.stages, values, column.values.data());
        return column;
    };
    FlowTable table{basisTitles[basis], vapour ? "VAPOR TO" : "LIQUID FROM", {}, {}, {}};
    if (analysis.minimumKnown) table.minimum = converted(flows.minimum);
    table.actual = converted(flows.actual);
    // Values that are already in report units replace the converted ones, which would otherwise be
    // converted twice. The label from the conversion is kept.
    if (flows.actualConverted) table.actual.values.assign(flows.actual, flows.actual + analysis.stages);
    if (maximumKnown) table.maximum = converted(flows.maximum);

    // The heading is printed again for each piece. `last` is included.
    inPieces(stages.rows(), {.fits = 4, .pageHead = 5, .keptFree = 2, .asked = 2}, [&](Int first, Int last) {
        table.heading();
        for (Int row = first; row <= last; ++row) table.row(stages.number(row), stages.fromTop(row));
    });
}

}  // namespace

void TRGWRP(const HydraulicAnalysis& analysis, const ReportedStages& stages, bool withTitle) {
    if (!analysis.minimumKnown && !analysis.vapourMaximumKnown && !analysis.liquidMaximumKnown) return;
    const Int lines = withTitle ? 8 : 4;
    // In the upper half of a page the block is set off by two empty lines, hence the two extra
    // lines: 10 with the title, 6 without.
    if (linesUsed() < linesPerPage() / 2) {
        needLines(lines + 2);
        print("(/)");
    } else {
        needLines(lines, 1);
    }
    if (withTitle) print("(//4X,'***** COLUMN TARGETING RESULTS *****'/)");
    print("(/6X,'*** HYDRAULIC ANALYSIS ***')");
    // The standard volume basis is the last one, so leaving it out just shortens the loop.
    for (std::size_t basis = 0; basis < (analysis.withVolumes ? 3u : 2u); ++basis)
        for (const bool vapour : {true, false}) writeTable(analysis, stages, basis, vapour);
}

}  // namespace tower
