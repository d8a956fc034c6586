// The connections inside the tower: the furnace's streams, the pumparounds, and the streams of each stripper.
// Every group has a table of conditions and one of flows.
#include "block/connections.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "host/cu.h"
#include "report/names.h"
#include "report/results/results.h"

namespace tower {
namespace {

// The converted conditions of one connection. Temperature and vapour fraction come from the lists
// for the return, the pressure from the list for the draw.
struct Conditions {
    Conditions(const BlockInput& tower, Int i)
        : temperature(
              inReportUnits(PhysicalType::Temperature, tower.reals(ConnectionReturnTemperature)[i], columnForm)),
          pressure(inReportUnits(PhysicalType::Pressure, tower.reals(ConnectionDrawPressure)[i], columnForm)),
          vapour(inReportUnits(PhysicalType::None, tower.reals(ConnectionReturnVapour)[i], columnForm)) {}

    Converted temperature, pressure, vapour;
};

/// Prints the units, then a row for each stream; the layout of a row depends on the kind of stream.
void printConditions(const ColumnBlock& tower, const Connections& streams, Layout units) {
    // Counts the rows from 1 within this group; it is the number in the NO. column, not the index
    // i in the table of connections.
    Int row = 0;
    for (const Int i : streams) {
        const Conditions at(tower, i);
        // The units are known only after a conversion, so the first stream supplies them for the
        // whole table. An empty list would print no units, but the callers leave before that.
        if (++row == 1) print(units, {at.temperature.unit(), at.pressure.unit()});
        // Three words each, to match the 3A4 of the row layouts below.
        const Field T = at.temperature.shown(3), P = at.pressure.shown(3), vapour = at.vapour.shown(3);
        const Int from = tower.ints(FromStage)[i], to = tower.ints(ToStage)[i];
        switch (tower.connectionKinds()[i]) {
            case ConnectionKind::Pumparound:
                // The row also serves as the number of the pumparound. This holds because
                // printPumparounds() passes a list of pumparounds alone; in a mixed list the names
                // would shift. The first layout is for a pumparound without a name, the second
                // takes its name as 2A4.
                Name::ofPumparound(tower, row)
                    .print({"(1X,I3,5X,'PA-',I1,8X,I3,4X,I3,2X,3A4,2X,3A4,1X,3A4)",
                            "(1X,I3,3X,2A4,6X,I3,4X,I3,2X,3A4,2X,3A4,1X,3A4)"},
                           {row}, {from, to, T, P, vapour});
                break;
            case ConnectionKind::FurnaceVapour:
                print("(1X,I3,2X,'FURNACE VAPOR',5X,I3,6X,3A4,2X,3A4,1X,3A4)", {row, to, T, P, vapour});
                break;
            case ConnectionKind::FurnaceLiquid:
                print("(1X,I3,2X,'FURNACE LIQUID',4X,I3,6X,3A4,2X,3A4,1X,3A4)", {row, to, T, P, vapour});
                break;
            // The bypass has no stage in its row; 11X fills the place of the stage number and its
            // margins, so that the temperature stays in its column.
            case ConnectionKind::FurnaceBypass:
                print("(1X,I3,2X,'OVERFLASH BYPASS',11X,3A4,2X,3A4,1X,3A4)", {row, T, P, vapour});
                break;
            case ConnectionKind::StripperVapour:
                print("(1X,I3,2X,'VAPOR OVERHEAD',4X,I3,6X,3A4,2X,3A4,1X,3A4)", {row, to, T, P, vapour});
                break;
            case ConnectionKind::StripperBottoms:
                print("(1X,I3,2X,'LIQUID BOTTOMS',4X,I3,6X,3A4,2X,3A4,1X,3A4)", {row, to, T, P, vapour});
                break;
            default:
                // A stripper feed shows the stage that it leaves, whereas the other streams of
                // furnace and strippers show the stage that they enter. A kind without a case of
                // its own also ends here.
                print("(1X,I3,2X,'STRIPPER FEED',5X,I3,6X,3A4,2X,3A4,1X,3A4)", {row, from, T, P, vapour});
        }
    }
}

// Builds each row from the table of columns, so that units and values keep the same order. The
// layout has to match: three columns without volumes, four with them.
void printFlows(const BlockInput& tower, const Connections& streams, bool withVolumes) {
    constexpr struct {
        RealList list;
        Int type;
    } columns[] = {{ConnectionFlow, PhysicalType::MoleFlow},
                   {ConnectionMassFlow, PhysicalType::MassFlow},
                   {ConnectionVolumeFlow, PhysicalType::VolumeFlow},
                   {ConnectionDutyResult, PhysicalType::Duty}};
    constexpr struct {
        Layout heading, row;
    } forms[] = {
        {"(/,/,'  NO.   MOLE FLOW    MASS FLOW    DUTY ',/,8X,2A4,5X,2A4,5X,2A4)", "(1X,I3,3X,3A4,1X,3A4,1X,3A4)"},
        {"(/,/,'  NO.   MOLE FLOW    MASS FLOW    STDVOL FLOW    DUTY ',/,8X,2A4,5X,2A4,5X,2A4,7X,2A4)",
         "(1X,I3,3X,3A4,1X,3A4,1X,3A4,2X,3A4)"}};
    const auto& form = forms[withVolumes ? 1 : 0];

    Int row = 0;
    for (const Int i : streams) {
        std::vector<Field> units, values = {++row};
        for (const auto& [list, type] : columns) {
            // Skips the unit together with the value; otherwise the units of the later columns
            // would move one place to the left.
            if (list == ConnectionVolumeFlow && !withVolumes) continue;
            const Real value = scaled(tower.reals(list)[i]);
            const Converted converted = inReportUnits(type, value, columnForm);
            units.push_back(converted.unit());
            // A duty within the tolerance of zero is left blank, while its unit stays in the
            // heading. This works because the duty is the last column: the row's format ends where
            // the values run out, and nothing moves. The test uses the value before its
            // conversion.
            if (list != ConnectionDutyResult || std::abs(value) > zeroTolerance())
                values.push_back(converted.shown(3));
        }
        if (row == 1) print(form.heading, units);
        print(form.row, values);
    }
}

// The callers ask this for one or two connections and apply the answer to a whole table.
bool hasVolume(const BlockInput& tower, Int connection) {
    return tower.given(ConnectionVolumeFlow, connection);
}

void printFurnace(const ColumnBlock& tower) {
    const Connections streams = connectionsOfFurnace(tower);
    if (streams.empty()) return;
    // Asks for the rows of the table plus its heading: 2 streams ask for 9 lines. printFlows()
    // gets a larger allowance below, since its heading is separate.
    needLines(std::ssize(streams) + 7);
    Name::ofMainColumn(tower).print(
        {"(/,/,'   ****   CONNECTING STREAM BETWEEN FURNACE/MAIN COLUMN   ','**** ',/,/,'  NO.     TYPE       "
         "FEED STAGE  TEMPERATURE  ','  PRESSURE       VFRAC ')",
         "(/,/,'   ****   CONNECTING STREAM BETWEEN FURNACE/',3A4,'**** ',/,/,'  NO.     TYPE       FEED STAGE  "
         "TEMPERATURE  ','  PRESSURE       VFRAC ')"});
    printConditions(tower, streams, "(34X,2A4,7X,2A4)");
    needLines(std::ssize(streams) + 14);
    printFlows(tower, streams, hasVolume(tower, streams.front()));
    print("(/)");
}

void printPumparounds(const ColumnBlock& tower) {
    const Connections streams = connectionsOf(tower, {ConnectionKind::Pumparound});
    if (streams.empty()) return;
    needLines(std::ssize(streams) + 7);
    print(
        "(/,/,'   ****   PUMPAROUND CONDITIONS (AT COOLER OUTLET)   ****',/,/,'  NO.     NAME          STAGE     "
        "TEMPERATURE  ','  PRESSURE       VFRAC ')");
    printConditions(tower, streams, "(21X,'DRAW  RETURN',1X,2A4,7X,2A4)");
    needLines(std::ssize(streams) + 14);
    printFlows(tower, streams, hasVolume(tower, streams.front()));
}

// Either name can be missing, which gives four titles. The name of the main column goes in as a
// leading field, because print() itself adds the name or number of the stripper, which comes later
// in the line.
void printStripperTitle(const BlockInput& tower, Int stripper) {
    const Name name = Name::ofStripper(tower, stripper);
    if (const auto column = Name::ofMainColumn(tower).id)
        name.print({"(/,/,'   ****   CONNECTING STREAMS BETWEEN ',3A4,' / STRIPPER-',I1,'   ****',/)",
                    "(/,/,'   ****   CONNECTING STREAMS BETWEEN ',3A4,' / ',2A4,4X,'   ****',/)"},
                   {inWords(*column, 3)});
    else
        name.print({"(/,/,'   ****   CONNECTING STREAMS BETWEEN MAIN COLUMN / STRIPPER-',I1,'   ****',/)",
                    "(/,/,'   ****   CONNECTING STREAMS BETWEEN MAIN COLUMN / ',2A4,'   ****',/)"});
}

void printStrippers(const ColumnBlock& tower) {
    using namespace ConnectionKind;
    if (tower.count(Strippers) == 0) return;
    // The additional feeds of the strippers are last in the table of connections.
    const Int lastRegular = realConnections(tower) - std::ssize(connectionsOf(tower, {StripperFeed}));
    // Strippers count from 1, but sections count from the main column, so stripper s is section s
    // + 1.
    for (Int s = 1; s <= tower.count(Strippers); ++s) {
        const Connections streams = connectionsOfStripper(tower, s);
        if (streams.empty()) continue;
        needLines(9 + std::ssize(connectionsOf(tower, {StripperFeed}, s + 1)));
        printStripperTitle(tower, s);
        print("(1X,' NO.    TYPE       FROM/TO STAGE TEMPERATURE  ','  PRESSURE       VFRAC ')");
        printConditions(tower, streams, "(20X,'(MAIN COLUMN)',1X,2A4,7X,2A4)");
        needLines(tower.count(StripperFeedItems) + 8);
        // The first stream speaks for the stripper's own connections. The second test looks at the
        // last connection before the additional feeds: of 12 connections with 2 such feeds, that
        // is number 10.
        const bool withVolumes = hasVolume(tower, streams.front()) || hasVolume(tower, lastRegular);
        printFlows(tower, streams, withVolumes);
        if (withVolumes) print("(/)");
    }
    print("(/)");
}

}  // namespace

// Prints the three groups in a fixed order. A furnace or pumparound group without streams prints
// nothing, and neither does a tower without strippers in the last step.
void CNXWRP(const ColumnBlock& tower) {
    printFurnace(tower);
    printPumparounds(tower);
    printStrippers(tower);
}

}  // namespace tower
