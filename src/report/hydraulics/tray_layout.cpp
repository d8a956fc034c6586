/*
 * Prints the caps or valves of rated trays by panel, and the dimensions of their downcomers. The
 * number of passes, limited to 1 to 4, selects one or two groups of columns from constant tables.
 * Each writer reserves its lines with needGroups; then forEachGroup prints a group's heading and
 * calls the writer's lambda for the lines below it. The values are in arrays of four, and the
 * group tells which one or two of them to print. Defaults for missing input go into local copies.
 */
#include "report/hydraulics/tray_layout.h"

#include <algorithm>
#include <cmath>

#include "block/tray_panels.h"
#include "block/words/sizing.h"
#include "host/hydraulics/szr_report.h"
#include "host/text/packed.h"
#include "report/hydraulics/lines.h"
#include "report/hydraulics/names.h"

namespace tower::hydraulics {
namespace {

/// Panels, or downcomers, that are side by side under one heading. The only one of a one-pass tray is `alone`, and
/// uses the report's ordinary lines.
struct Group {
    Layout heading;
    // `first` counts from zero and is an index into the arrays of values; `count` is 1 or 2,
    // because a line has room for two values.
    std::size_t first, count;
    bool alone = false;
};

// The headings are Fortran formats: a slash starts a new line and T43 moves to column 43. The
// positions must match the value columns in panelValues and panelCounts.
constexpr Group onePanel{"(/4X,'TRAY LAYOUT'/4X,11('-'))", 0, 1, true};
constexpr Group panelsAB{"(/4X,'TRAY LAYOUT',T43,'PANEL A',T64,'PANEL B'/4X,11('-'),T43,7('-'),T64,7('-'))", 0, 2};
constexpr Group panelC{"(/T43,'PANEL C'/T43,7('-'))", 2, 1};
constexpr Group panelsCD{"(/T43,'PANEL C',T64,'PANEL D'/T43,7('-'),T64,7('-'))", 2, 2};

constexpr Group oneDowncomer{"(/4X,'DOWNCOMER DIMENSIONS'/4X,20('-'))", 0, 1, true};
constexpr Group side{"(/4X,'DOWNCOMER DIMENSIONS',T45,'SIDE'/4X,20('-'),T45,4('-'))", 0, 1};
constexpr Group sideAndCentre{
    "(/4X,'DOWNCOMER DIMENSIONS',T45,'SIDE',T66,'CENTER'/4X,20('-'),T45,4('-'),T66,6('-'))", 0, 2};
constexpr Group offCentreOfThree{
    "(/T43,'OFF-CENTER',T66,'OFF-CENTER'/T41,'(NEAR CENTER)',T65,'(NEAR WALL)'/T42,11('-'),T66,10('-'))", 1, 2};
constexpr Group offCentreOfFour{
    "(/T43,'OFF-CENTER',T66,'OFF-CENTER'/T43,'(NEAR WALL)',T64,'(NEAR CENTER)'/T43,11('-'),T65,12('-'))", 2, 2};

/// The groups for each number of passes.
using Groups = const Group* const[4][2];
// The row is the number of passes less one. A row with one group leaves its second pointer null,
// which ends the loop in forEachGroup.
constexpr Groups panelGroups = {{&onePanel}, {&panelsAB}, {&panelsAB, &panelC}, {&panelsAB, &panelsCD}};
// With three passes, value 0 is the side and values 1 and 2 are off-centre. With four, value 1 is
// the centre and values 2 and 3 are off-centre, with the wall and centre headings in the opposite
// order.
constexpr Groups downcomerGroups = {
    {&oneDowncomer}, {&sideAndCentre}, {&side, &offCentreOfThree}, {&sideAndCentre, &offCentreOfFour}};

Int passesOf(const SizedSection& trays) {
    // Keeps the index into the group tables within 0 to 3 whatever the input holds: an entry of 6
    // is laid out as four passes.
    return std::clamp<Int>(trays.integer(TrayRatingPasses), 1, 4);
}

/// Reserves the lines of all groups. With three or more passes there are two groups, which stay on one page.
void needGroups(const SizedSection& trays, Int linesOfGroup) {
    needLines(passesOf(trays) >= 3 ? 2 * linesOfGroup : linesOfGroup);
}

/// Prints the heading and the lines of each group.
template <class Lines>
void forEachGroup(const SizedSection& trays, const Groups& groups, Lines&& writeLines) {
    for (const Group* group : groups[passesOf(trays) - 1]) {
        if (!group) break;
        print(group->heading);
        writeLines(*group);
    }
}

/// Prints the values of a group's panels. Omits the unit if there is no label.
void panelValues(const Group& group, std::string_view label, const ByPanel<Real>& values,
                 Int type = PhysicalType::Length) {
    if (group.alone) return valueLine(label, type, values[0]);
    const Converted left = inReportUnits(type, values[group.first]);
    // The format has a fixed place for the two words of the unit, so a field must be passed for it
    // even when the unit is omitted; otherwise the first value would be printed there.
    std::vector<Field> fields{label, label.empty() ? inWords("", 2) : left.unit(), left.shown()};
    if (group.count == 2) fields.push_back(inReportUnits(type, values[group.first + 1]).shown());
    print("(4X,A,T27,2A4,1X,5A4,1X,5A4)", fields);
}

void panelCounts(const Group& group, std::string_view label, const ByPanel<Int>& counts) {
    if (group.alone) return countLine(label, counts[0]);
    if (group.count == 1) return print("(4X,A,T46,I5)", {label, counts[group.first]});
    print("(4X,A,T44,I5,T66,I5)", {label, counts[group.first], counts[group.first + 1]});
}

ByPanel<Real> onAllPanels(Real value) {
    return {value, value, value, value};
}

/// The numbers of caps, rows or valves. The last number in the input also applies to all later panels.
struct PanelCounts {
    bool entered;
    ByPanel<Int> values;

    PanelCounts(const SizedSection& trays, IntList pairs) {
        const BlockInput::Numbers numbers = trays.numbers(pairs);
        // The numbers are indexed from 1, so this is the last one entered. The 0 used without
        // input isn't printed, because the writers test `entered` first.
        entered = numbers.count > 0;
        values = byPanel(trays, pairs, entered ? numbers[numbers.count] : 0);
    }
};

// Caps of three and four inches diameter, m.
constexpr Real smallCap = 0.0762, largeCap = 0.1016;

Real capDiameter(const SizedSection& trays) {
    constexpr Real narrowColumn = 1.2192;
    if (given(trays.real(TrayRatingCapDiameter))) return trays.real(TrayRatingCapDiameter);
    // A column of exactly 1.2192 m still gets the small cap.
    return trays.real(TrayRatingDiameter) <= narrowColumn ? smallCap : largeCap;
}

Real usualWeir(const SizedSection& trays) {
    if (trays.integer(TrayRatingType) != TrayType::BubbleCaps) return 0.0508;
    // The margin of 1 mm absorbs rounding in a converted diameter. A cap of 0.077 m counts as
    // small and gives a weir of 0.06985 m; 0.09 m gives 0.0762 m, and 0.11 m gives 0.08255 m.
    const auto upTo = [cap = capDiameter(trays)](Real size) { return cap - size < 0.001; };
    return upTo(smallCap) ? 0.06985 : upTo(largeCap) ? 0.0762 : 0.08255;
}

bool anyGiven(const ByPanel<Real>& values) {
    return std::ranges::any_of(values, [](Real value) { return given(value); });
}

struct Downcomers {
    ByPanel<Real> weirs, clearances, topWidths, bottomWidths, heights;
    // Members are initialized in the order of their declaration, before the constructor's body
    // runs. This one must therefore stay below bottomWidths, and the call that fills in the widths
    // must stay in the body.
    bool sloped = anyGiven(bottomWidths);  // from the input, because the host sets a width for all downcomers

    explicit Downcomers(const SizedSection& trays)
        : weirs(weirsOfPanels(trays)),
          clearances(heightsOfDowncomers(trays, TrayRatingClearance)),
          topWidths(widthsOfDowncomers(trays, TrayRatingTopWidth)),
          bottomWidths(widthsOfDowncomers(trays, TrayRatingBottomWidth)),
          heights(heightsOfDowncomers(trays, TrayRatingDowncomerHeight)) {
        const Int passes = passesOf(trays);
        // The first weir must have its value before the loop, which copies it to the other missing
        // weirs. Only the weirs in use are filled; the limit on the passes keeps the span within
        // the array.
        if (!given(weirs[0])) weirs[0] = usualWeir(trays);
        for (Real& weir : std::span(weirs).first(passes))
            if (!given(weir)) weir = weirs[0];
        // The order matters: the clearances are derived with the completed weirs, and the bottom
        // widths with the completed top widths.
        SZR_DC_CLEARANCE_DEF(passes, clearances.data(), weirs.data());
        SZR_TOPDCWIDTH_DEF(passes, topWidths.data(), trays.real(TrayRatingDiameter));
        SZR_BOTTOMDCWIDTH_DEF(passes, bottomWidths.data(), topWidths.data());
    }
};

void writeEdges(const SizedSection& trays) {
    constexpr Int notEntered = 3;
    const ByPanel<Int> edges = byPanel(trays, TrayRatingDowncomerEdges, notEntered);
    const auto name = [&](std::size_t downcomer) { return padded(DCEDGE(edges[downcomer]), 8); };
    if (passesOf(trays) == 1)
        print("(4X,'DC EDGE TYPE',T54,A)", {name(0)});
    else
        print("(4X,'DC EDGE TYPE',T45,A,T66,A)", {name(0), name(1)});
}

}  // namespace

void writeCapLayout(const SizedSection& trays) {
    const PanelCounts caps(trays, TrayRatingCaps), rows(trays, TrayRatingRows);
    const Real spacing = trays.real(TrayRatingCapSpacing);
    // Five lines are a blank line, the heading, its underline, the cap diameter and the skirt
    // height. With cap spacing and the number of caps also given, a group needs 7 lines, and a
    // tray of three passes 14.
    needGroups(trays, 5 + given(spacing) + caps.entered + rows.entered);
    forEachGroup(trays, panelGroups, [&](const Group& group) {
        if (caps.entered) panelCounts(group, "NUMBER OF CAPS", caps.values);
        if (rows.entered) panelCounts(group, "NUMBER OF ROWS", rows.values);
        panelValues(group, "CAP DIAMETER", onAllPanels(capDiameter(trays)));
        if (given(spacing)) panelValues(group, "CAP SPACING", onAllPanels(spacing));
        panelValues(group, "SKIRT HEIGHT", onAllPanels(trays.real(TrayRatingSkirtHeight)));
    });
}

void writeValveLayout(const SizedSection& trays) {
    const PanelCounts valves(trays, TrayRatingValves);
    const Real density = trays.real(TrayRatingValveDensity);
    needGroups(trays, 3 + given(density) + valves.entered);
    forEachGroup(trays, panelGroups, [&](const Group& group) {
        // The second group repeats the density without its label and unit; `first` is 0 only for
        // the group that starts with the first panel.
        if (given(density))
            panelValues(group, group.first == 0 ? "VALVE DENSITY" : "", onAllPanels(density),
                        PhysicalType::CountPerArea);
        // This leaves only the lambda, so forEachGroup still goes on to the next group.
        if (!valves.entered) return;
        // Compares addresses, which works because forEachGroup passes on the object from the table
        // itself, not a copy.
        if (&group == &panelC)  // its valves, unlike its caps, are printed in the ordinary column
            countLine("NUMBER OF VALVES", valves.values[group.first]);
        else
            panelCounts(group, "NUMBER OF VALVES", valves.values);
    });
}

void writeDowncomers(const SizedSection& trays) {
    const bool withEdges = trays.panelValues(TrayRatingDowncomerEdges) > 0;
    needGroups(trays, 8 + withEdges);
    const Downcomers d(trays);
    forEachGroup(trays, downcomerGroups, [&](const Group& group) {
        // The two off-centre columns are the two sides of one downcomer.
        Group widths = group;
        // With four passes, weir heights and clearances show values 2 and 3, but the widths show
        // value 2 alone.
        if (group.first > 0) widths.count = 1;
        panelValues(group, "WEIR HEIGHT", d.weirs);
        panelValues(group, "DC CLEARANCE", d.clearances);
        panelValues(widths, "TOP DC WIDTH", d.topWidths);
        if (d.sloped) panelValues(widths, "BOTTOM DC WIDTH", d.bottomWidths);
        // The heights get no defaults, so the line appears only if at least one was entered.
        if (anyGiven(d.heights)) panelValues(group, "DC HEIGHT ABOVE SLOPE", d.heights);
    });
    if (withEdges) writeEdges(trays);
}

}  // namespace tower::hydraulics
