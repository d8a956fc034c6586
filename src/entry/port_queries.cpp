// Queries of the host's equation-oriented run: the model variables of a tower's inlets and outlets, and the
// positions of block words that the host needs. They don't change the block.
#include "block/column_block.h"
#include "block/words/model.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "host/hdb.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

using namespace BlockRecord;

struct PortTables {
    Word count, inSecond;
    struct {
        IntWord recordLength;
        IntList records;
    } first, second;
};
constexpr PortTables inletTables{
    InletCount, HeatInletCount, {InletPortWords, InletPorts}, {HeatInletPortWords, HeatInletPorts}};
constexpr PortTables outletTables{
    OutletCount, HeatOutletCount, {OutletPortWords, OutletPorts}, {HeatOutletPortWords, HeatOutletPorts}};

/// Returns the first and the last variable of a port, with which its record starts (eo/build/port_tables.cpp).
/// Assumed: the host needs the last one, and not their number.
void portVariables(const PortTables& tables, Int block, Int port, Int& first, Int& last) {
    first = last = 0;
    if (block == 0) return;
    const Int record = recordOf(block);
    const Int ports = poolInt(record + tables.count);
    if (port < 1 || port > ports) return;

    const BlockInput tower(&poolInt(record + poolInt(record + IntegersOffset)), nullptr);
    const Int inFirst = ports - poolInt(record + tables.inSecond);
    const auto& table = port <= inFirst ? tables.first : tables.second;
    const Int place = port <= inFirst ? port : port - inFirst;
    const auto words = tower.ints(table.records).from(1 + (place - 1) * tower.integer(table.recordLength));
    if (!given(words[1])) return;  // a port without variables
    first = words[1];
    last = words[2];
}

}  // namespace
}  // namespace tower

using namespace tower;

/// Returns positions of words in INT, in the order that the host expects.
void TOWR_CRDLOC(Int* count, Int* list) {
    constexpr Int words[] = {StripperHeatInlet, ModelVariables, EquationMode,
                             ComponentList,     SpecQualifier,  ColumnComponents};
    for (Int k = 0; k < *count; ++k) list[k] = 0;
    for (const Int word : words) *list++ = word;
}

void TOWRUTL_SIN_VLOC(Int* block, Int* port, Int* first, Int* last) {
    portVariables(inletTables, *block, *port, *first, *last);
}

void TOWRUTL_SOUT_VLOC(Int* block, Int* port, Int* first, Int* last) {
    portVariables(outletTables, *block, *port, *first, *last);
}

/// Does nothing, but the host needs this routine.
void TOWR_TOWRSP() {}
