// The listing of the index block: its size, and the pool words at which its arrays start.
#include <algorithm>
#include <span>
#include <string>

#include "eo/index/listings.h"
#include "eo/index/table.h"
#include "host/text/records.h"
#include "towermod/towermod.h"

namespace tower {

namespace {

// Writes how large the index block is and at which pool words its arrays start. listLayout()
// prints the sizes under a banner, then has listStarts() walk the variable table and the row
// table, looking up each array in the matching list of headings. The starts aren't computed again
// but read from the exported data blocks, which must therefore be filled beforehand.
enum Spacing { SetOff, RunsOn };

struct Heading {
    int before;  // the first array under it
    std::string_view text;
    // An entry that names no spacing gets an empty line above it.
    Spacing spacing = SetOff;
};

// The order here has no effect on the listing: listStarts() follows the table and searches this
// list for each array. A heading whose array isn't in the table is not written.
constexpr Heading variableHeadings[] = {
    {IXFD_M, "Feeds:", RunsOn},
    {IXFDT_T, "Feed total stream:", RunsOn},
    {IXFDV_M, "Feed vapor stream:", RunsOn},
    {IXFDL_M, "Feed liquid stream:", RunsOn},
    {IXRFL_W, "Reflux  Stream:"},
    {IXVD_W, "Vapor Draws:"},
    {IXLD_W, "Liquid Draws:"},
    {IXLDX_M, "Liquid draw exchanger outlet:", RunsOn},
    {IXLDXV_M, "Liquid draw exchanger vapor outlet:", RunsOn},
    {IXLDXL_M, "Liquid draw exchanger liquid outlet:", RunsOn},
    {IXWD_W, "Water Draws:"},
    {IXPRES, "Pressures:"},
    {IXDP, "Pressure drops:"},
    {IXCOOL, "Coolers:"},
    {IXHEAT, "Heaters:"},
    {IXD_W, "Total distillate:"},
    {IXDVD_W, "Vapor distillate to total distillate:"},
    {IXFRN_W, "Furnace feed:"},
    {IXOFL_W, "Overflash:"},
    {IXFOFL_W, "Fractional overflash:"},
    {IXEFF, "Stage Efficiencies:"},
    {IXCEFF, "Component Efficiencies:"},
    {IXTHEFF, "Vapor thermal efficiencies:"},
    {IXTRAY_M, "Tray total quantities:"},
    {IXTRAY_VF, "Tray vapor quantities:"},
    {IXLIQ_W, "Tray liquid quantities:"},
    {IXWAT_M, "Tray water quantities:"},
    {IXTRAY_EFFY, "Tray efficiencies:"},
    {IXTPA, "SZRAT section variables:"},
    {IXTPVAP_M, "SZRAT vapor quantities:"},
    {IXTPLIQ_M, "SZRAT liquid quantities:"},
    {IXTPVAP_W, "SZRAT vapor properties:"},
    {IXTPLIQ_W, "SZRAT liquid properties:"},
    {IXTPFP, "SZRAT parameters:"},
};

constexpr Heading rowHeadings[] = {
    {IRFD_DP, "Feeds:", RunsOn},
    {IRFD_M, "Feed mix:", RunsOn},
    {IRFDT_MV, "Feed total stream:", RunsOn},
    {IRFDV_M, "Feed vapor stream:", RunsOn},
    {IRFDL_M, "Feed liquid stream:", RunsOn},
    {IRRFL_W, "Reflux  Stream:"},
    {IRVD_W, "Vapor draws:"},
    {IRLD_W, "Liquid draws:"},
    {IRLDX_M, "Liquid draw exchanger outlet:", RunsOn},
    {IRLDXV_M, "Liquid draw exchanger vapor outlet:", RunsOn},
    {IRLDXL_M, "Liquid draw exchanger liquid outlet:", RunsOn},
    {IRWD_W, "Water draws:"},
    {IRPRES, "Pressures:"},
    {IRD_W, "Total distillate:"},
    {IRDVD_W, "Vapor distillate to total distillate:"},
    {IRFRN_W, "Furnace feed:"},
    {IROFL_W, "Overflash:"},
    {IRFOFL_W, "Fractional overflash:"},
    {IRTRAY_M, "Tray total quantities:"},
    {IRVAP_W, "Tray vapor quantities:"},
    {IRLIQ_W, "Tray liquid quantities:"},
    {IRWAT_M, "Tray water quantities:"},
    {IRTRAY_EFFY, "Efficiency equations "},
    {IRTPVAP_M, "SZRAT vapor quantities:"},
    {IRTPLIQ_M, "SZRAT liquid quantities:"},
    {IRTPVAP_W, "SZRAT vapor properties:"},
    {IRTPLIQ_W, "SZRAT liquid properties:"},
    {IRTPFP, "SZRAT parameters:"},
    {IRTPCXN, "SZRAT pressure updating:"},
};

void listStarts(Int unit, const auto& table, std::span<const Heading> headings, const Int* starts) {
    for (const auto& entry : table) {
        // The conversion to int lets one Heading type serve both enumerations of arrays. The
        // search comes before the label test below, so a heading is written even if its first
        // array has no label.
        if (const auto heading = std::ranges::find(headings, int{entry.array}, &Heading::before);
            heading != headings.end()) {
            if (heading->spacing == SetOff) writeList(unit, {});
            writeList(unit, {heading->text});
        }
        // Arrays count from 1 and starts from 0, so array 5 has its start in starts[4]. The value
        // is a pool index, not an offset in the block.
        if (!entry.label.empty()) writeList(unit, {entry.label, starts[entry.array - 1]});
    }
}

}  // namespace

void listBanner(Int unit, std::string_view title) {
    // The parentheses ask for as many dashes as the title has characters, 16 for "PLEX INDEX
    // DEBUG"; braces would mean a list of characters.
    const std::string rule(title.size(), '-');
    writeList(unit, {});
    writeList(unit, {rule});
    writeList(unit, {title});
    writeList(unit, {rule});
    writeList(unit, {});
}

// With 500 variable words, 420 row words and a start of 1001, the total is 920 and the first row
// array starts at word 1501. The row words include the spare words at the end of the block, which
// belong to no array.
void listLayout(Int unit, Int variableWords, Int rowWords) {
    listBanner(unit, "PLEX INDEX DEBUG");
    writeList(unit, {"Variable plex required    = ", variableWords});
    writeList(unit, {"Equation plex required    = ", rowWords});
    writeList(unit, {"Total    plex required    = ", variableWords + rowWords});
    writeList(unit, {"Plex starting index       = ", TOWR_EQXIDX[0]});
    writeList(unit, {});
    listBanner(unit, "VARIABLE PLEX INDEX DEBUG");
    listStarts(unit, variableTable, variableHeadings, TOWR_EQXXIDX);
    listBanner(unit, "EQUATION PLEX INDEX DEBUG");
    listStarts(unit, rowTable, rowHeadings, TOWR_EQXRIDX);
}

}  // namespace tower
