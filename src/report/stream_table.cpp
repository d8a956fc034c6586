// The table of inlets and outlets, with the section, stage and type of each stream.
#include <initializer_list>
#include <optional>
#include <string>

#include "block/names.h"
#include "block/outlet_kinds.h"
#include "block/words/strippers.h"
#include "report/names.h"
#include "report/opening.h"
#include "summary/writer.h"

namespace tower {
namespace {

constexpr std::string_view material = "MATERIAL", heat = "HEAT", shownStage = "PSEUDO (STAGE)";

// Where a stream meets the tower. The type is a view that owns no text; the functions below fill
// it from string literals, and a temporary string would dangle.
struct Port {
    std::string_view type;
    Int section = 0;  // 0: the stream isn't connected to a section
    Int stage = missingInt();
};

/// The lists in which strippers and pumparounds name their inlets, or their outlets.
struct PortLists {
    IntList stripperBottom, stripperReboiler, stripperReturn, pumparound;
};
// The values follow the member order of PortLists, so the steam inlet takes the place that the
// bottoms outlet has in the other set.
constexpr PortLists inletLists = {StripperSteamInlet, StripperHeatInlet, StripperReturnHeatInlet,
                                  PumparoundHeatInlet};
constexpr PortLists outletLists = {StripperBottomsOutlet, StripperHeatOutlet, StripperReturnHeatOutlet,
                                   PumparoundHeatOutlet};

// Returns the first stripper that names the port, or nothing. Stripper s is section s + 1, and
// each match is placed on its bottom stage, whose number equals the stripper's count of stages.
// The given type is used just for the steam or bottoms entry, as the heat entries bring their own.
std::optional<Port> atStripper(const BlockInput& tower, const PortLists& lists, Int port, std::string_view type) {
    for (Int s = 1; s <= tower.count(Strippers); ++s) {
        const auto named = [&](IntList list) { return tower.ints(list)[s] == port; };
        const Int bottom = tower.ints(StripperStages)[s];
        if (named(lists.stripperReboiler)) return Port{"HEAT (REBOILER)", s + 1, bottom};
        if (named(lists.stripperReturn)) return Port{"HEAT (L-RETURN)", s + 1, bottom};
        if (named(lists.stripperBottom)) return Port{type, s + 1, bottom};
    }
    return std::nullopt;
}

// A pumparound's heat stream is shown in the main column, section 1, at the draw stage. Position 0
// means that no pumparound names the port.
std::optional<Port> atPumparound(const BlockInput& tower, const PortLists& lists, Int port) {
    const Int p = positionIn(tower.ints(lists.pumparound), tower.count(Pumparounds), port);
    if (p == 0) return std::nullopt;
    return Port{"HEAT (PA)", 1, tower.ints(PumparoundDrawStage)[p]};
}

Port inletPort(const ColumnBlock& tower, Int inlet) {
    // Material ports are numbered before heat ports: with 3 material feeds, inlet 4 is the first
    // heat inlet.
    const bool isHeat = inlet > tower.materialFeeds();
    const Int stage = tower.ints(FeedStage)[inlet];
    const Port plain{isHeat ? heat : material, given(stage) ? 1 : 0, stage};
    // Strippers are searched only for an inlet without a feed stage. The pumparounds are searched
    // for any heat inlet that gets past this, and a match replaces even a given stage.
    if (!given(stage))
        if (const auto port = atStripper(tower, inletLists, inlet, plain.type)) return *port;
    return isHeat ? atPumparound(tower, inletLists, inlet).value_or(plain) : plain;
}

/// Returns the place of a pseudo stream: an outlet that shows an internal stream.
Port shownPort(const ColumnBlock& tower, Int outlet) {
    const auto [kind, number] = outletKind(tower, outlet);
    switch (kind) {
        case Outlet::Stage:
            return {shownStage, 1, tower.ints(PseudoStage)[outlet]};
        case Outlet::Pumparound:
            if (number < 1 || number > tower.count(Pumparounds)) break;
            return {"PSEUDO (PA)", 1, tower.ints(PumparoundDrawStage)[number]};
        // Stages of strippers are counted from 1 at their own top, so the overhead vapour and the
        // feed both show stage 1.
        case Outlet::StripperVapour:
            return {"PSEUDO (OVHD)", number + 1, 1};
        case Outlet::StripperFeed:
            return {"PSEUDO (FEED)", number + 1, 1};
        case Outlet::StripperBottoms:
            return {"PSEUDO (LRETURN)", number + 1, tower.ints(StripperStages)[number]};
        case Outlet::StripperStage:
            // The item is the outlet's position in the list of stripper streams, and together with
            // the stripper's number it selects the stage in the grid.
            if (const Int item =
                    positionIn(tower.ints(StripperStreamOutlet), tower.count(StripperStreamItems), outlet);
                item != 0)
                return {shownStage, number + 1, tower.stripperGrid(StripperStreamStage)(number, item)};
    }
    // Reached by other kinds, by a pumparound number out of range and by a stripper stream that
    // isn't listed. The port then has section 0 and prints without a column.
    return {material};
}

Port outletPort(const ColumnBlock& tower, Int outlet) {
    const bool isHeat = outlet > tower.materialProducts();
    const std::string_view type = isHeat ? heat : material;
    // A given product stage settles the place at once, for heat as well. After that come the
    // strippers, and last the pumparounds for heat or the pseudo streams for material.
    if (const Int stage = tower.ints(ProductStage)[outlet]; given(stage)) return {type, 1, stage};
    if (const auto port = atStripper(tower, outletLists, outlet, type)) return *port;
    return isHeat ? atPumparound(tower, outletLists, outlet).value_or(Port{heat}) : shownPort(tower, outlet);
}

/// Prints the line of a stream, unless the stream has a column but no stage. Returns the column's name for the
/// summary.
std::string printPort(const BlockInput& tower, const std::string& stream, const Port& port) {
    const Field id = inWords(stream, 2), type = inWords(port.type, 4);
    // The 29 blanks stand for the column and stage fields: 4 + 11 + 3 + 3 + 8 with MAIN COLUMN.
    // The other layouts keep the same sum, so the types line up.
    if (port.section == 0) print("(15X,2A4,29X,4A4)", {id, type});
    if (port.section == 0 || !given(port.stage)) return "MISSING";

    if (port.section == 1) {
        const Name column = Name::ofMainColumn(tower);
        column.print({"(15X,2A4,4X,'MAIN COLUMN',3X,I3,8X,4A4)", "(15X,2A4,4X,3A4,2X,I3,8X,4A4)"}, {id},
                     {port.stage, type});
        return column.id.value_or("MAIN COLUMN");
    }
    const Name stripper = Name::ofStripper(tower, port.section - 1);
    stripper.print({"(15X,2A4,4X,'STRIPPER-',I1,4X,I3,8X,4A4)", "(15X,2A4,4X,2A4,6X,I3,8X,4A4)"}, {id},
                   {port.stage, type});
    return stripper.id ? *stripper.id : numberedName("STRIPPER-", port.section - 1, 3);
}

// One side of the table. The function in place turns a port number, counted from 1, into its Port,
// while streams is a plain array counted from 0.
struct Side {
    Int ports;
    const Int* streams;
    Port (*place)(const ColumnBlock&, Int);
    Layout heading;
    std::string_view set, table;
};

/// Prints the inlets or the outlets. In the summary, each stream has a table of one row.
void printSide(const ColumnBlock& tower, const Side& side, std::optional<Int> properties) {
    using namespace summary;
    for (Int i = 1; i <= side.ports; ++i) {
        const Port port = side.place(tower, i);
        if (properties) table(tower.host.handle, side.table, {*properties, setOfOne(side.set, i)});
        const std::string stream = portName(side.streams[i - 1]);
        // Tied to the first port, so a side without ports prints no heading.
        if (i == 1) print(side.heading);
        const std::string column = printPort(tower, stream, port);
        if (!properties) continue;
        // The four values must keep the order and kinds of the property set built in
        // printStreamTable(): text, text, integer, text.
        open();
        text(stream, TextValue);
        text(column, 12, TextValue);
        integer(port.stage);
        text(port.type, 16, TextValue);
        close();
        end();
    }
}

}  // namespace

void printStreamTable(const ColumnBlock& tower) {
    using summary::Property;
    constexpr Property streamColumnStageType[] = {
        {263, Property::Texts}, {850, Property::Texts}, {313, Property::Integers}, {223, Property::Texts}};
    std::optional<Int> properties;
    // One property set serves both sides. Without a summary it stays empty, and printSide() then
    // just prints.
    if (summaryLevel() != Summary::None) properties = summary::propertySet(streamColumnStageType);

    CU_SBOBJP[SubObjects::HaveIds] = tower.integer(StrippersHaveIds);
    if (tower.count(StrippersHaveIds) > 0) CU_SBOBJP[SubObjects::Ids] = tower.INT()[StripperIds];

    const auto& host = tower.host;
    printSide(tower,
              {host.inlets, host.inletList, inletPort,
               "(15X,'STREAM',6X,'COLUMN',8X,'STAGE',5X,'STREAM "
               "TYPE',/,15X,'------',6X,'------',8X,'-----',5X,'-----------',/,3X,'INLETS:')",
               "IN_STR", "INLETS"},
              properties);
    // The titles of the columns are part of the inlets' heading, so the outlets come second and
    // bring only their own label.
    printSide(tower, {host.outlets, host.outletList, outletPort, "(3X,'OUTLETS:')", "OUT_STR", "OUTLETS"},
              properties);
    print("(/)");
}

}  // namespace tower
