// The final values of the manipulated variables, and the errors of the design specifications.
#include <algorithm>

#include "block/names.h"
#include "block/spec_target.h"
#include "block/vary_list.h"
#include "report/names.h"
#include "report/results/results.h"

namespace tower {
namespace {

/// The names in a line before the units and the value.
enum class Names { StageOfColumn, Column, ColumnOrStripper, Pumparound, Feed, Nothing };

// One row of the table that turns a manipulated variable into a printed line. The pair (kind,
// basis) selects the row, and names tells printVary() which fields the layouts expect. Only rows
// with ColumnOrStripper need ofStripper.
struct VaryLine {
    VaryKind kind;
    Names names;
    NamedLine line;
    NamedLine ofStripper = {"", ""};
    Basis basis = Basis::None;  // None: any basis
};

// A kind has one row that fits any basis, except the reflux ratio, which has a row for each basis.
// printVary() relies on finding a row, so a new VaryKind needs one here. The layouts must take the
// fields in the order in which printVary() passes them: a stage number or name, the unit, then the
// value as 5A4. The ratios have no unit.
constexpr VaryLine varyLines[] = {
    {VaryKind::LiquidProduct,
     Names::StageOfColumn,
     {"(3X,' LIQ PROD RATE FOR STAGE ',I3,' OF MAIN COLUMN ',2X,2A4,6X,5A4)",
      "(3X,' LIQ PROD RATE FOR STAGE ',I3,' OF ',3A4,2X,2A4,6X,5A4)"}},
    {VaryKind::VapourProduct,
     Names::StageOfColumn,
     {"(3X,' VAP PROD RATE FOR STAGE ',I3,' OF MAIN COLUMN ',2X,2A4,6X,5A4)",
      "(3X,' VAP PROD RATE FOR STAGE ',I3,' OF ',3A4,2X,2A4,6X,5A4)"}},
    {VaryKind::Runback,
     Names::StageOfColumn,
     {"(3X,' LIQ FLOW RATE FOR STAGE ',I3,' OF MAIN COLUMN ',2X,2A4,6X,5A4)",
      "(3X,' LIQ FLOW RATE FOR STAGE ',I3,' OF ',3A4,2X,2A4,6X,5A4)"}},
    {VaryKind::StageDuty,
     Names::StageOfColumn,
     {"(3X,' EXCH DUTY     FOR STAGE ',I3,' OF MAIN COLUMN ',2X,2A4,6X,5A4)",
      "(3X,' EXCH DUTY     FOR STAGE ',I3,' OF ',3A4,2X,2A4,6X,5A4)"}},
    {VaryKind::Distillate,
     Names::Column,
     {"(3X,' DISTILLATE RATE OF MAIN COLUMN ',2X,2A4,18X,5A4)", "(3X,' DISTILLATE RATE OF ',3A4,2X,2A4,18X,5A4)"}},
    {VaryKind::Reflux,
     Names::Column,
     {"(3X,' REFLUX RATE OF MAIN COLUMN ',6X,2A4,18X,5A4)", "(3X,' STAGE 1 LIQUID RATE OF ',3A4,2X,2A4,14X,5A4)"}},
    {.kind = VaryKind::RefluxRatio,
     .names = Names::Column,
     .line = {"(3X,' MOLAR REFLUX RATIO OF MAIN COLUMN ',25X,5A4)", "(3X,' MOLAR REFLUX RATIO OF ',3A4,25X,5A4)"},
     .basis = Basis::Mole},
    {.kind = VaryKind::RefluxRatio,
     .names = Names::Column,
     .line = {"(3X,' MASS REFLUX RATIO OF MAIN COLUMN ',26X,5A4)", "(3X,' MASS REFLUX RATIO OF ',3A4,26X,5A4)"},
     .basis = Basis::Mass},
    {.kind = VaryKind::RefluxRatio,
     .names = Names::Column,
     .line = {"(3X,' STDVOL REFLUX RATIO OF MAIN COLUMN ',24X,5A4)",
              "(3X,' STDVOL REFLUX RATIO OF ',3A4,24X,5A4)"},
     .basis = Basis::Volume},
    {VaryKind::TopTemperature,
     Names::Column,
     {"(3X,' CONDENSER TEMPERATURE OF MAIN COLUMN ',2X,2A4,12X,5A4)",
      "(3X,' CONDENSER TEMPERATURE OF ',3A4,2X,2A4,12X,5A4)"}},
    {VaryKind::CondenserDuty,
     Names::Column,
     {"(3X,' CONDENSER DUTY OF MAIN COLUMN ',2X,2A4,19X,5A4)", "(3X,' CONDENSER DUTY OF ',3A4,2X,2A4,19X,5A4)"}},
    {VaryKind::Bottoms,
     Names::ColumnOrStripper,
     {"(3X,' BOTTOMS RATE OF MAIN COLUMN    ',2X,2A4,18X,5A4)", "(3X,' BOTTOMS RATE OF ',3A4,2X,2A4,21X,5A4)"},
     {"(3X,' BOTTOMS RATE OF ','STRIPPER-',I1,4X,2A4,21X,5A4)", "(3X,' BOTTOMS RATE OF ',2A4,6X,2A4,21X,5A4)"}},
    {VaryKind::ReboilerDuty,
     Names::ColumnOrStripper,
     {"(3X,' REBOILER DUTY OF MAIN COLUMN ',2X,2A4,20X,5A4)", "(3X,' REBOILER DUTY OF ',3A4,2X,2A4,20X,5A4)"},
     {"(3X,' REBOILER DUTY OF STRIPPER-',I1,4X,2A4,20X,5A4)", "(3X,' REBOILER DUTY OF ',2A4,2X,2A4,20X,5A4)"}},
    {VaryKind::PumparoundFlow,
     Names::Pumparound,
     {"(3X,' FLOW FOR PUMPAROUND  PA-',I2,8X,2A4,17X,5A4)", "(3X,' FLOW FOR PUMPAROUND ',2A4,6X,2A4,17X,5A4)"}},
    {VaryKind::PumparoundDuty,
     Names::Pumparound,
     {"(3X,' DUTY FOR PUMPAROUND  PA-',I2,8X,2A4,17X,5A4)", "(3X,' DUTY FOR PUMPAROUND ',2A4,6X,2A4,17X,5A4)"}},
    {VaryKind::PumparoundTemperature,
     Names::Pumparound,
     {"(3X,' TEMP FOR PUMPAROUND  PA-',I2,8X,2A4,17X,5A4)", "(3X,' TEMP FOR PUMPAROUND ',2A4,6X,2A4,17X,5A4)"}},
    {VaryKind::PumparoundChange,
     Names::Pumparound,
     {"(3X,' DELT FOR PUMPAROUND  PA-',I2,8X,2A4,17X,5A4)", "(3X,' DELT FOR PUMPAROUND ',2A4,6X,2A4,17X,5A4)"}},
    {VaryKind::FurnaceDuty, Names::Nothing, {"(3X,' DUTY FOR FURNACE               ',3X,2A4,17X,5A4)", ""}},
    {VaryKind::FurnaceTemperature, Names::Nothing, {"(3X,' TEMP FOR FURNACE               ',3X,2A4,17X,5A4)", ""}},
    {VaryKind::FeedFlow, Names::Feed, {"(3X,' FLOW FOR FEED STREAM ',2A4,2X,2A4,17X,5A4)", ""}},
};

// Finds the type of variable i, then its row in varyLines, and fills the layout with the name,
// unit and final value.
void printVary(const ColumnBlock& tower, const VaryList& varies, Int i) {
    const Int code = varies.codes[i];
    // A code outside the table of types counts as type 1, so that the index stays in range: 0
    // gives 1, and so does a code one above the size of the table.
    VaryType type = varyType(code >= 1 && code <= std::ssize(varyTypes) ? code : 1);
    // The only stage of a column counts as its bottom.
    if (type.kind == VaryKind::CondenserDuty && tower.integer(Stages) <= 1) type.kind = VaryKind::ReboilerDuty;
    // The search must follow the change of kind above: for a column with one stage, a condenser
    // duty then finds the row for the reboiler duty. The report type, and with it the unit,
    // remains that of the original type.
    const VaryLine& row = *std::ranges::find_if(varyLines, [&](const VaryLine& line) {
        return line.kind == type.kind && (line.basis == Basis::None || line.basis == type.basis);
    });

    const Real value = tower.reals(VaryValue)[i];
    // Only extensive quantities are scaled; a temperature or a ratio is shown as it is. The
    // furnace duty is extensive but is left out of the scaling here.
    const bool scales = isExtensive(type.reportType) && type.kind != VaryKind::FurnaceDuty;
    const Converted converted = inReportUnits(type.reportType, scales ? scaled(value) : value);
    const Field unit = converted.unit(), shown = converted.shown();
    const Name column = Name::ofMainColumn(tower);

    // A quantity without a unit leaves before the switch, because its layout has no place for one.
    // It prints the name of the main column, as the rows for the reflux ratios expect.
    if (type.reportType == PhysicalType::None) return column.print(row.line, {}, {shown});
    switch (row.names) {
        case Names::StageOfColumn:
            // The stage is passed before the name, since the layouts have it first.
            return column.print(row.line, {varies.stages[i]}, {unit, shown});
        case Names::ColumnOrStripper:
            // With a stripper given, the line names that stripper; without one, the variable
            // belongs to the main column, and control falls through to its line.
            if (given(varies.strippers[i]))
                return Name::ofStripper(tower, varies.strippers[i]).print(row.ofStripper, {}, {unit, shown});
            [[fallthrough]];
        case Names::Column:
            return column.print(row.line, {}, {unit, shown});
        case Names::Pumparound:
            return Name::ofPumparound(tower, varies.pumparounds[i]).print(row.line, {}, {unit, shown});
        case Names::Feed:
            // These two cases use only the plain layout; their second layout is empty, as no
            // column name appears in the line.
            return print(row.line.plain, {inWords(portName(tower, varies.feeds[i]), 2), unit, shown});
        case Names::Nothing:
            return print(row.line.plain, {unit, shown});
    }
}

// One design specification, read from the block when the object is created. lines() estimates the
// space and print() writes the lines, so both must follow the same rules about which qualifiers
// appear.
class DesignSpec {
  public:
    DesignSpec(const ColumnBlock& block, Int number) : tower(block), j(number) {}

    // Counts 2 lines for a stage, one for each stream or component, and 1 for a specification
    // without a place. A stage with 2 components and the vapour phase gives 2 + 2 + 1 = 5. The
    // result is an upper limit: if components and a percentage are both given, it counts both, but
    // print() shows only the components.
    Int lines() const {
        const bool placed = given(stage) || streams.count > 0 || given(pumparound);
        return (given(stage) ? 2 : 0) + streams.count + baseStreams.count + components.count +
               baseComponents.count + ofVapour + given(pumparound) + given(percent) + !placed;
    }

    void print() const {
        printFirstLines();
        const auto component = [](Int c) { return inWords(componentName(c), 2); };
        if (components.count > 0) {
            printList("(19X,'COMPS:',6X,2A4)", components, 1, component);
            printList("(19X,'BASE-COMPS:',1X,2A4)", baseComponents, 1, component);
        } else if (given(percent)) {
            // The qualifier tower:: is needed, because within the class the member print() hides
            // the function of the namespace.
            tower::print("(19X,'LVPCT:',6X,G12.5)", {percent});
        }
        if (ofVapour) tower::print("(19X,'PHASE:',6X,A1)", {"V"});
    }

  private:
    /// Prints the first member after the caption, the other members below it.
    static void printList(Layout caption, const BlockInput::Numbers& members, Int from, const auto& name) {
        // Members count from 1, and an empty list prints nothing. The 31X puts later members below
        // the first: 19 blanks, the 6 characters of COMPS: and 6 more blanks also make 31.
        for (Int i = from; i <= members.count; ++i)
            tower::print(i == 1 ? caption : Layout("(31X,2A4)"), {name(members[i])});
    }

    /// Prints the values, and the place of the specification: a stage, streams or a pumparound.
    void printFirstLines() const {
        const auto [specified, calculated] = specTarget(tower, j);
        const Field keyword = inWords(type.keyword, 3), unit = specified.unit();
        const Real value = specified.value;
        // The difference keeps its sign: 100 specified and 99.5 calculated give 0.5, the reverse
        // gives -0.5. It is formed only if a result is stored for this specification.
        const Field error = tower.given(SpecResult, j) ? Field(value - calculated.value) : Field("");
        const auto port = [&](Int position) { return inWords(portName(tower, position), 2); };

        // The first place that is given wins, in the order stage, streams, pumparound. The first
        // line always carries the unit, the value and the error; further lines hold the rest of
        // the qualifiers.
        if (given(stage)) {
            if (const Int stripper = tower.ints(SpecStripper)[j]; given(stripper))
                Name::ofStripper(tower, stripper)
                    .print({"(1X,I2,2X,3A4,2X,'COLUMN:',5X,'STRIPPER-',I1,4X,2A4,1X,G12.5,1X,G12.5)",
                            "(1X,I2,2X,3A4,2X,'COLUMN:',5X,2A4,6X,2A4,1X,G12.5,1X,G12.5)"},
                           {j, keyword}, {unit, value, error});
            else
                Name::ofMainColumn(tower).print(
                    {"(1X,I2,2X,3A4,2X,'COLUMN:',5X,'MAIN COLUMN',3X,2A4,1X,G12.5,1X,G12.5)",
                     "(1X,I2,2X,3A4,2X,'COLUMN:',5X,3A4,2X,2A4,1X,G12.5,1X,G12.5)"},
                    {j, keyword}, {unit, value, error});
            tower::print("(19X,'STAGE:',6X,I3)", {stage});
        } else if (streams.count > 0) {
            tower::print("(1X,I2,2X,3A4,2X,'STREAM:',5X,2A4,6X,2A4,1X,G12.5,1X,G12.5)",
                         {j, keyword, port(streams[1]), unit, value, error});
            // The first stream is already on the line with the values, so the list starts at
            // member 2 and its caption isn't used. With 3 streams, this prints two lines.
            printList("", streams, 2, port);
            printList("(19X,'BASE-STREAM:',2A4)", baseStreams, 1, port);
        } else if (given(pumparound)) {
            Name::ofPumparound(tower, pumparound)
                .print({"(1X,I2,2X,3A4,2X,'PUMPAROUND:',1X,'PA-',I2,9X,2A4,1X,G12.5,1X,G12.5)",
                        "(1X,I2,2X,3A4,2X,'PUMPAROUND:',1X,2A4,6X,2A4,1X,G12.5,1X,G12.5)"},
                       {j, keyword}, {unit, value, error});
        } else {
            // The 28X keeps the unit in its column: on the line for the main column, the same
            // width is 2 + 7 + 5 + 11 + 3.
            tower::print("(1X,I2,2X,3A4,28X,2A4,1X,G12.5,1X,G12.5)", {j, keyword, unit, value, error});
        }
    }

    // tower and j must stay the first members, because the initializers of the members below read
    // the block through them, and members are initialized in the order of declaration.
    const ColumnBlock& tower;
    const Int j;
    const DesignSpecType type = designSpecType(tower.ints(SpecType)[j]);
    const Int stage = tower.ints(SpecStage)[j], pumparound = tower.ints(SpecHeatStream)[j];
    const Real percent = tower.reals(SpecFactor)[j];
    const bool ofVapour = tower.ints(SpecPhase)[j] == 1;
    const BlockInput::Numbers streams = tower.numbers(SpecStreams, j),
                              baseStreams = tower.numbers(SpecBaseStreams, j),
                              components = tower.numbers(SpecComponents, j),
                              baseComponents = tower.numbers(SpecBaseComponents, j);
};

}  // namespace

// Prints the variables first, then the specifications; without specifications, it prints neither.
void DSPWRP(const ColumnBlock& tower) {
    const Int count = tower.count(DesignSpecs);
    if (count == 0) return;

    needLines(count + 5);
    print("(/,'   ****   MANIPULATED VARIABLES   ****',/)");
    const VaryList varies(tower);
    // The list of variables can differ in length from the specifications, so the shorter of the
    // two sets the end.
    for (Int i = 1; i <= std::min(count, varies.count); ++i) printVary(tower, varies, i);
    print("(/)");

    // Adds up the lines of all specifications before the heading is printed, to ask for the whole
    // table at once: two specifications with 5 lines and 1 line ask for 5 + 5 + 1 = 11.
    Int lines = 5;
    for (Int j = 1; j <= count; ++j) lines += DesignSpec(tower, j).lines();
    needLines(lines);
    print("(/,'   ****   DESIGN SPECIFICATIONS   ****  ',/)");
    print(
        "(1X,'NO',2X,'SPEC-TYPE',5X,'QUALIFIERS',16X,'UNIT',6X,'SPECIFIED',3X,'ABSOLUTE',/"
        ",57X,'VALUE',6X,'ERROR')");
    for (Int j = 1; j <= count; ++j) DesignSpec(tower, j).print();
}

}  // namespace tower
