/*
 * Finds for each inlet and outlet of the block what kind of port it is, with its stripper and
 * stage where they apply, and writes these as rows. writePorts first asks the host for the counts
 * and table numbers. It then passes inletRow or outletRow to writeRows, which calls it for port
 * after port. Both look at the main column's stage lists first and then search strippers and
 * pumparounds. The last steps hand the block's arrays and the identifiers of its parts to other
 * host routines.
 */
#include "summary/ports.h"

#include <optional>

#include "block/outlet_kinds.h"
#include "block/products.h"
#include "block/words/strippers.h"
#include "host/report/summary_writers.h"
#include "summary/writer.h"

namespace tower::summary {
namespace {

namespace InletPort {
enum : Int { Feed = 0, StripperSteam = 1, StageHeat = 2, StripperHeat = 3, PumparoundHeat = 4 };
}
namespace OutletPort {
enum : Int {
    TopVapour = 0,
    TopLiquid = 1,
    Bottoms = 2,
    SideProduct = 3,
    TopWater = 4,
    StripperBottoms = 5,
    PseudoStream = 6,
    StageHeat = 9,
    StripperHeat = 10,
    PumparoundHeat = 11,
};
}

struct Row {
    Int kind;
    // The default is the missing integer, which numberOrMissing turns into the missing marker for
    // reals.
    Int stripper = missingInt(), stage = missingInt();
};

/// A list with a port for each stripper or pumparound, and the kind of these ports.
struct PortList {
    IntList ports;
    Int kind;
};

// Strippers are searched before pumparounds, and the first match wins. A stripper's stage comes
// from section s + 1, because section 1 is the main column; a pumparound gets neither stripper nor
// stage.
std::optional<Row> ofStripperOrPumparound(const BlockInput& tower, Int port,
                                          std::initializer_list<PortList> strippers, PortList pumparounds) {
    for (Int s = 1; s <= tower.count(Strippers); ++s)
        for (const auto& [ports, kind] : strippers)
            if (tower.ints(ports)[s] == port) return Row{kind, s, tower.ints(SectionStages)[s + 1]};
    if (contains(tower.ints(pumparounds.ports), tower.count(Pumparounds), port)) return Row{pumparounds.kind};
    return std::nullopt;
}

// An inlet that matches nothing has no row, so writeRows passes over it.
std::optional<Row> inletRow(const BlockInput& tower, Int port, bool material) {
    if (const Int stage = tower.ints(FeedStage)[port]; given(stage))
        return Row{.kind = material ? InletPort::Feed : InletPort::StageHeat, .stage = stage};
    return ofStripperOrPumparound(
        tower, port,
        {{StripperSteamInlet, InletPort::StripperSteam}, {StripperHeatInlet, InletPort::StripperHeat}},
        {PumparoundHeatInlet, InletPort::PumparoundHeat});
}

Int productKind(const BlockInput& tower, Int stage, Int phase) {
    // Stage 1 is tested first, so in a column of one stage a product counts as a top product, not
    // bottoms. The phase matters only there.
    if (stage != 1) return stage == tower.integer(Stages) ? OutletPort::Bottoms : OutletPort::SideProduct;
    return phase == Phase::Vapour      ? OutletPort::TopVapour
           : phase == Phase::FreeWater ? OutletPort::TopWater
                                       : OutletPort::TopLiquid;
}

Row outletRow(const ColumnBlock& tower, Int port, bool material) {
    if (const Int stage = tower.ints(ProductStage)[port]; given(stage))
        return {.kind = material ? productKind(tower, stage, drawnPhase(tower.ints(ProductPhase)[port]))
                                 : OutletPort::StageHeat,
                .stage = stage};
    // An outlet always gets a row: what isn't found below becomes a pseudo stream, or has a
    // missing kind if outletKind calls it a product.
    const Row other = {outletKind(tower, port).kind != Outlet::Product ? OutletPort::PseudoStream : missingInt()};
    return ofStripperOrPumparound(tower, port,
                                  {{StripperBottomsOutlet, OutletPort::StripperBottoms},
                                   {StripperHeatOutlet, OutletPort::StripperHeat}},
                                  {PumparoundHeatOutlet, OutletPort::PumparoundHeat})
        .value_or(other);
}

/// Writes the number, or the missing marker for reals if it doesn't apply.
void numberOrMissing(Int number, Code code) {
    if (given(number)) return integer(number, code);
    real(missingReal(), code);
}

/// Writes the values of a table that the host has declared. The first row opens the list, and the row of the last
/// port closes it. If that port has no row, the list stays open.
void writeRows(Int block, Int table, std::string_view name, Int ports, const auto& rowOf) {
    HDB_SUMGLB[SummaryWord::CurrentTable] = table;
    tableHeader(block, name);
    // Changes to Plain only after a row is written, so if port 1 has no row, port 2 opens the
    // list.
    Code first = Opens;
    for (Int port = 1; port <= ports; ++port) {
        const std::optional<Row> row = rowOf(port);
        if (!row) continue;
        integer(row->kind, first);
        numberOrMissing(row->stripper, Plain);
        numberOrMissing(row->stage, port == ports ? Closes : Plain);
        first = Plain;
    }
    end();
}

}  // namespace

void writePorts(const ColumnBlock& tower) {
    const auto& host = tower.host;
    Int inlets = 0, feeds = 0, outlets = 0, products = 0, inletTable = 0, outletTable = 0;
    // The host sets these by reference. Material ports come first: with 5 inlets and 3 feeds,
    // ports 4 and 5 are heat streams.
    KU_SUMPRT(host.handle, inlets, feeds, outlets, products, inletTable, outletTable);
    writeRows(host.handle, inletTable, "IN_PORT", inlets,
              [&](Int port) { return inletRow(tower, port, port <= feeds); });
    writeRows(host.handle, outletTable, "OUT_PORT", outlets,
              [&](Int port) { return outletRow(tower, port, port <= products); });

    UTL_TOWR_SMRY(host.handle, host.intLength, host.ints, host.realLength, host.reals);
    constexpr struct {
        IntList names, identifiers;
        IntWord count;
        Int kind;
    } parts[] = {{HeaterStage, HeaterIdentifier, HeaterEntries, 1},
                 {PumparoundIds, PumparoundIdentifier, PumparoundEntries, 2},
                 {StripperIds, StripperIdentifier, StripperEntries, 3}};
    for (const auto& [names, identifiers, count, kind] : parts)
        CU_SUMGUID(host.handle, host.intLength, host.ints, tower.INT()[names], tower.INT()[identifiers],
                   tower.integer(count), kind);
}

}  // namespace tower::summary
