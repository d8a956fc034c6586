// The host's report of a block as a whole: heading, property options, status, balance.
#include <array>
#include <cmath>

#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/messages.h"
#include "devhost/host/streams.h"
#include "devhost/host/text.h"
#include "devhost/report/report.h"
#include "devhost/tower/stream_balance.h"
#include "devhost/tower/tower.h"
#include "host/physical_types.h"
#include "host/pool.h"
#include "host/report/report_writers.h"

using namespace devhost;
using namespace devhost::report;
using namespace tower;

namespace {

/// The sums of the streams on one side of the block.
struct Side {
    void add(Int stream) {
        known = known && streams::calculated(stream);
        if (!known) return;
        if (!streams::isMaterial(stream)) {
            totals[3] += streams::duty(stream);
            return;
        }
        const streams::Material material = streams::read(stream);
        for (int c = 0; c < model().size(); ++c) {
            const Real flow = material.flows[c];
            components[c] += flow;
            totals[0] += flow;
            totals[1] += flow * model()[c].molarMass;
            totals[2] += flow * model().liquidVolume(c);
        }
        totals[3] += material.enthalpy;
    }

    Real shown(Int type, Real value) const {
        return known ? value * HDB_RPTGLB[ReportReal::ReportFactor] * unit(type).factor : missingReal();
    }

    bool known = true;
    std::array<Real, 4> totals = {};
    std::vector<Real> components = std::vector<Real>(model().size(), 0.0);
};

constexpr struct {
    const char* name;
    Int type;
} totals[] = {{"MOLE", PhysicalType::MoleFlow},
              {"MASS", PhysicalType::MassFlow},
              {"STDVOL", PhysicalType::VolumeFlow},
              {"ENTHALPY", PhysicalType::Duty}};

/// Returns a line of the balance. Differences below a millionth of the inflow are shown as 0.
std::string balanceLine(const std::string& name, Int type, Real in, Real out) {
    const Real gained = !given(in) || !given(out)                  ? missingReal()
                        : std::abs(out - in) < 1e-6 * std::abs(in) ? 0
                                                                   : out - in;
    return formatted("    %-10s%-10s%14s%14s%14s", name.c_str(), unit(type).label, shortText(in).c_str(),
                     shortText(out).c_str(), shortText(gained).c_str());
}

/// Writes the values of the balance table: in and out for each total, as in the host's set %ID_RXBAL. At the level
/// Summary::Everything, the library closes the table.
void recordBalance(const Side& in, const Side& out) {
    const Int blank = 0x2020202020202020, none = 0;
    HDB_SUMOUT(1, 1, &blank, 0);
    for (std::size_t k = 0; k < std::size(totals); ++k) {
        for (const Side* side : {&in, &out}) {
            const Int index = unitsIndex(totals[k].type);
            HDB_SUMOUT(0, -1, &none, side->shown(totals[k].type, side->totals[k]));
            HDB_SUMOUT(8, 0, &index, 0);
        }
    }
    if (summaryLevel() == Summary::Everything) return;
    HDB_SUMOUT(2, 1, &blank, 0);
    HDB_SUMOUT(missingInt(), 0, &none, 0);
}

}  // namespace

void OUTW_UOSHDR(const Int*, const Int* blockId) {
    calls::record("OUTW_UOSHDR");
    const std::string heading = "BLOCK: " + devhost::unpackTrimmed(blockId, 2) + "   MODEL: TOWERMOD";
    printGroup({"", ' ' + heading, ' ' + std::string(heading.size(), '-')});
}

void XPU_WRTOPS(const Int* propertyOptions, const Int& freeWater) {
    printLine("   PROPERTY OPTION SET:   " + devhost::unpackTrimmed(&poolInt(HDB_LOCATI(propertyOptions[0])), 2));
    if (freeWater == 1) printLine("   FREE WATER:            PURE");
}

void KU_SUMERR(const Int&, const Int& status, const Int&, const Int&, const Int&, const Int&, const Int&) {
    calls::record("KU_SUMERR", status);
    if (status == 0) return;
    const std::string text = blockStatus().code == status ? blockStatusText() : "";
    printGroup({formatted("   *** BLOCK STATUS %lld  %s", static_cast<long long>(status), text.c_str()), ""});
}

/// Prints the balance. The block's enthalpy gain is the sum of its duties without heat streams.
void OUTW_RXBAL(const Int& inlets, const Int* inletList, const Int& outlets, const Int* outletList, Real*, Real*,
                Real*, Real*, const Int& mode, const Int&, Int&, Real*, Real*, const Int&, const Int&,
                const Int& block) {
    calls::record("OUTW_RXBAL", mode);
    Side in, out;
    for (Int i = 0; i < inlets; ++i) in.add(inletList[i]);
    for (Int o = 0; o < outlets; ++o)
        if (!streams::isMaterial(outletList[o]) || isProduct(vectorsOf(block), o + 1)) out.add(outletList[o]);

    std::vector<std::string> table = {
        "", mode < 0 ? "   ***  MASS AND ENERGY BALANCE  ***" : "   ***  COMPONENT BALANCE  ***",
        formatted("%38s%14s%14s", "IN", "OUT", "OUT - IN")};
    for (std::size_t k = 0; mode < 0 && k < std::size(totals); ++k) {
        const Int type = totals[k].type;
        table.push_back(
            balanceLine(totals[k].name, type, in.shown(type, in.totals[k]), out.shown(type, out.totals[k])));
    }
    for (std::size_t c = 0; mode > 0 && c < in.components.size(); ++c) {
        constexpr Int type = PhysicalType::MoleFlow;
        table.push_back(balanceLine(model()[static_cast<int>(c)].id, type, in.shown(type, in.components[c]),
                                    out.shown(type, out.components[c])));
    }
    printGroup(table);
    if (mode < 0 && summaryLevel() != Summary::None) recordBalance(in, out);
}

// devhost only records these calls: it has no reports by user routines or extensions, and no message buffer.
void CUS_BLRUSR(const Int& block, const Int*, const Int& inlets, const Int*, const Int& outlets, const Int*, Int*,
                const Int*, Int*) {
    calls::record("CUS_BLRUSR", block, inlets, outlets);
}
void UTL_TOWR_RPRT(const Int& block, const Int&, Int*, const Int&, Real*) {
    calls::record("UTL_TOWR_RPRT", block);
}
void OUTW_MBUFS(const Int& messageBuffer) {
    calls::record("OUTW_MBUFS", messageBuffer);
}

// devhost has no separate summary of products and of sized sections.
void CU_SUMPRD(const Int& block, const Int& products, const Int*, const Int&, const Int&) {
    calls::record("CU_SUMPRD", block, products);
}
void CU_TPSSUM(const Int&, const Int& block, const Int&, const Int&, Int*, Real*, const Int& stages, Real*, Real*,
               Real*, Real*) {
    calls::record("CU_TPSSUM", block, stages);
}
