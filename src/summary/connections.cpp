// The connections inside the tower: pumparounds, the feeds and returns of each stripper, and the furnace's
// streams.
#include "block/connections.h"

#include <string>
#include <vector>

#include "block/names.h"
#include "summary/ports.h"
#include "summary/summary.h"
#include "summary/writer.h"

namespace tower {
namespace summary {
namespace {

using enum Property::Values;

// Ties a summary property to the list that holds its values, so that the heading and the numbers
// of a column come from one entry.
struct Result {
    Property property;
    RealList list;
};
constexpr Result temperature = {{31, Reals, PhysicalType::Temperature}, ConnectionReturnTemperature},
                 pressure = {{32, Reals, PhysicalType::Pressure}, ConnectionDrawPressure},
                 vapourFraction = {{2}, ConnectionReturnVapour},
                 moleFlow = {{63, Reals, PhysicalType::MoleFlow}, ConnectionFlow},
                 massFlow = {{102, Reals, PhysicalType::MassFlow}, ConnectionMassFlow},
                 volumeFlow = {{19, Reals, PhysicalType::VolumeFlow}, ConnectionVolumeFlow},
                 duty = {{62, Reals, PhysicalType::Duty}, ConnectionDutyResult},
                 temperatureChange = {{173, Reals, PhysicalType::TemperatureDifference},
                                      ConnectionTemperatureChange};

// Extensive quantities such as flows are scaled first, and then each value is converted to report
// units. An intensive quantity such as a temperature must not be scaled, so it skips the first
// step.
void write(const BlockInput& tower, const Result& result, Int connection) {
    const Int type = result.property.type;
    const Real stored = tower.reals(result.list)[connection];
    value(type, inReportUnits(type, isExtensive(type) ? scaled(stored) : stored, columnForm).value);
}

/// Writes a row for each connection. A pumparound also has its stages and its change of temperature.
void writeConditions(const ColumnBlock& tower, std::string_view name, Int set, const Connections& connections,
                     bool pumparounds) {
    // The order here fixes the order of the columns. The property set and the values of each row
    // are both made from this list, so they can't get out of step.
    std::vector<Result> results = {temperature, pressure, vapourFraction, moleFlow, massFlow, volumeFlow, duty};
    std::vector<Property> properties;
    if (pumparounds) {
        // These two properties come first, so each row must also start with its two stages,
        // FromStage and then ToStage.
        properties = {{313, Integers}, {314, Integers}};
        results.push_back(temperatureChange);
    }
    for (const Result& result : results) properties.push_back(result.property);

    table(tower.host.handle, name, {propertySet(properties), set}, ListEnd::LastMember);
    open();
    // Values are written row by row without labels, so their number must fit the sets. A
    // pumparound has 2 stages and 8 results: 3 pumparounds give 30 values.
    for (const Int connection : connections) {
        if (pumparounds)
            for (const IntList stage : {FromStage, ToStage}) integer(tower.ints(stage)[connection]);
        for (const Result& result : results) write(tower, result, connection);
    }
    endValues();
}

// Returns the set that labels the rows: plain numbers, or the ids if the block has them. A
// pumparound without an id gets an empty text, so the set still has one member per row.
Int pumparoundSet(const BlockInput& tower, Int count) {
    if (tower.count(PumparoundsHaveIds) == 0) return numberedSet("PUMPAROUND", count);
    const Int set = beginSet("PUMPAROUND");
    open();
    for (Int p = 1; p <= count; ++p) text(pumparoundId(tower, p).value_or(""), 8, Plain);
    text(")");
    end();
    return set;
}

// Returns before a set is begun if there are no pumparounds, so no empty table is written.
void writePumparounds(const ColumnBlock& tower) {
    const Connections connections = connectionsOf(tower, {ConnectionKind::Pumparound});
    if (connections.empty()) return;
    writeConditions(tower, "PUMPAROUND", pumparoundSet(tower, std::ssize(connections)), connections, true);
}

// Writes the stripper's table by property, not by row as writeConditions does: each SUMPTB call
// goes through all connections in the same order, which must match the members of the STRM_NO set.
void writeStripper(const ColumnBlock& tower, Int stripper) {
    const Connections connections = connectionsOfStripper(tower, stripper);
    const std::string name = numberedName("MSCO_", stripper, 3);
    const Int ofStripper = stripperSet(tower, stripper);
    const Int streams = numberedSet("STRM_NO", std::ssize(connections));
    // Writes one property of all connections.
    const auto SUMPTB = [&](const Property& property, const auto& writeOne) {
        beginValues(tower.host.handle, name, property, {streams, ofStripper});
        for (const Int connection : connections) writeOne(connection);
        endValues();
    };
    // A feed is a connection that ends in the stripper. Stripper 2 is section 3, so its feeds have
    // 3 in ToSection.
    const auto feeds = [&](Int i) { return tower.ints(ToSection)[i] == stripper + 1; };
    const auto isVapour = [&](Int i) { return tower.connectionKinds()[i] == ConnectionKind::StripperVapour; };

    SUMPTB({237, Texts}, [&](Int i) {
        // The test for a feed comes first, so vapour counts as overhead only if it leaves the
        // stripper.
        text(feeds(i) ? "FEED" : isVapour(i) ? "OVERHEAD" : "L-RETURN", TextValue);
    });
    SUMPTB({238, Texts}, [&](Int i) { text(feeds(i) ? "FROM" : "TO", TextValue); });
    SUMPTB({639, Texts}, [](Int) { text("MAIN-COL", TextValue); });
    // Gives the stage at the main column's end: where a feed starts, or where a returning stream
    // arrives.
    SUMPTB({640, Integers}, [&](Int i) { integer(tower.ints(feeds(i) ? FromStage : ToStage)[i]); });
    for (const Result& result : {temperature, pressure, duty, moleFlow, massFlow, volumeFlow, vapourFraction})
        SUMPTB(result.property, [&](Int i) { write(tower, result, i); });
}

// Writes two tables over the same set of streams: first the conditions, then the two ends of each
// stream. Both go through the connections in the same order.
void writeFurnace(const ColumnBlock& tower) {
    const Connections connections = connectionsOfFurnace(tower);
    if (connections.empty()) return;
    const Int streams = numberedSet("M-FCONNECT", std::ssize(connections));
    writeConditions(tower, "M-FCONNECT", streams, connections, false);

    constexpr Property ends[] = {{223, PlainTexts}, {124, PlainTexts}, {314, Integers}};
    table(tower.host.handle, "MF_CON", {propertySet(ends, Qualifier::Whole, ListEnd::LastMember), streams},
          ListEnd::LastMember);
    for (const Int i : connections) {
        const Int kind = tower.connectionKinds()[i];
        // The last value of the last connection closes the list, so no separate closing text is
        // needed before end().
        const Code last = i == connections.back() ? Closes : Plain;
        if (kind == ConnectionKind::FurnaceBypass) {
            text("BYPASS");
            text("FURNACE");
            // A bypass has no stage to show here. The missing value keeps the row at three
            // entries, like the other rows.
            real(missingReal(), last);
        } else {
            text(kind == ConnectionKind::FurnaceVapour ? "VAPOR" : "LIQUID",
                 i == connections.front() ? Opens : Plain);
            text("MAIN COL");
            integer(tower.ints(ToStage)[i], last);
        }
    }
    end();
}

}  // namespace
}  // namespace summary

// Handles the whole tower in the call for section 1; calls for other sections return at once, or
// the tables would be repeated. The ports are written at every summary level, the connections only
// at the fullest.
void SUMCNX(const ColumnBlock& tower, Int section) {
    if (section != 1) return;
    if (summaryLevel() == Summary::Everything) {
        summary::writePumparounds(tower);
        for (Int stripper = 1; stripper <= tower.count(Strippers); ++stripper)
            summary::writeStripper(tower, stripper);
        summary::writeFurnace(tower);
    }
    summary::writePorts(tower);
}

}  // namespace tower
