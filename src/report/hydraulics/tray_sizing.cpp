// The report on sized trays: the design parameters, and the tray on the stage that needs the largest diameter.
#include "block/words/sizing.h"
#include "block/words/sizing_results.h"
#include "host/hydraulics/szr_report.h"
#include "report/hydraulics/lines.h"
#include "report/hydraulics/names.h"
#include "report/hydraulics/reports.h"

namespace tower {
namespace {

using namespace hydraulics;

/// Returns the number of lines about the open area, which only bubble caps and sieves have.
Int openAreaLines(const SizedSection& trays) {
    // Relies on the sieve's code being the highest of the two kinds. The result is added to the
    // line counts that TSZWRP passes to writeReport.
    return trays.integer(TraySizingType) <= TrayType::Sieve ? 1 : 0;
}

void designParameters(const SizedSection& trays) {
    const Int type = trays.integer(TraySizingType);
    nameLine("FLOODING CALCULATION METHOD", FLDMTH(type, trays.integer(TraySizingFlooding)), 8);
    subHeading("DESIGN PARAMETERS", 30);
    ratioLine("PEAK CAPACITY FACTOR", trays.real(TraySizingOverdesign));
    ratioLine("SYSTEM FOAMING FACTOR", trays.real(TraySizingFoaming));
    ratioLine("FLOODING FACTOR", trays.real(TraySizingApproach));
    lengthLine("MINIMUM COLUMN DIAMETER", trays.real(TraySizingLeastDiameter));
    ratioLine("MINIMUM DC AREA/COLUMN AREA", trays.real(TraySizingLeastDowncomerArea));
    // At most one of these two lines is printed, and it is the one that openAreaLines counts. A
    // change to either condition needs the same change there.
    if (type == TrayType::BubbleCaps) ratioLine("SLOT AREA/ACTIVE AREA", trays.real(TraySizingSlotArea));
    if (type == TrayType::Sieve) ratioLine("HOLE AREA/ACTIVE AREA", trays.real(TraySizingHoleArea));
}

void specifications(const SizedSection& trays) {
    needLines(6);
    subHeading("TRAY SPECIFICATIONS", 27);
    nameLine("TRAY TYPE", TRYTYP(trays.integer(TraySizingType)), 12);
    countLine("NUMBER OF PASSES", trays.integer(TraySizingPasses));
    lengthLine("TRAY SPACING", trays.real(TraySizingSpacing));
}

// The table sets both the order and the wording of the lines. `results` goes through all of it for
// each section, whatever the number of passes.
constexpr struct {
    std::string_view label;
    RealList length;
} dimensions[] = {
    {"FLOW PATH LENGTH", TraySizingPathLength},
    {"SIDE DOWNCOMER WIDTH", TraySizingSideWidth},
    {"SIDE WEIR LENGTH", TraySizingSideWeir},
    {"CENTER DOWNCOMER WIDTH", TraySizingCentreWidth},
    {"CENTER WEIR LENGTH", TraySizingCentreWeir},
    {"OFF-CENTER DOWNCOMER WIDTH", TraySizingOffCentreWidth},
    {"OFF-CENTER SHORT WEIR LENGTH", TraySizingShortWeir},
    {"OFF-CENTER LONG WEIR LENGTH", TraySizingLongWeir},
    {"TRAY CENTER TO OCDC CENTER", TraySizingOffCentrePlace},
};

void results(const SizedSection& trays) {
    needLines(9);
    resultsHeading("***** SIZING RESULTS @ STAGE WITH MAXIMUM DIAMETER *****", 12);
    countLine("STAGE WITH MAXIMUM DIAMETER", trays.integer(TraySizingWidestStage));
    lengthLine("COLUMN DIAMETER", trays.real(TraySizingDiameter));
    ratioLine("DC AREA/COLUMN AREA", trays.real(TraySizingDowncomerArea));
    // A tray with one pass has no centre or off-centre downcomers to tell apart, so the label
    // leaves out the side.
    valueLine(trays.integer(TraySizingPasses) == 1 ? "DOWNCOMER VELOCITY" : "SIDE DOWNCOMER VELOCITY",
              PhysicalType::Velocity, trays.real(TraySizingDowncomerVelocity));
    for (const auto& [label, length] : dimensions) lengthLine(label, trays.real(length));
}

void profile(const SizedSection& trays) {
    constexpr Real circle = 0.7853981625;  // slightly less than pi / 4; reports have always used this value
    // The areas below are calculated from these stored diameters, not from the column `diameter`,
    // which is prepared for printing in the report's units.
    const auto diameters = trays.profile(TraySizingStageDiameter);
    // There are two units, length and area. The three columns of areas share number 2, and so one
    // label.
    ProfileColumns columns(trays, 2);
    const Real* diameter = columns.add(PhysicalType::Length, 1, TraySizingStageDiameter);
    const Real* active = columns.add(PhysicalType::Area, 2, TraySizingStageActiveArea);
    const Real* downcomer = columns.add(PhysicalType::Area, 2, TraySizingStageDowncomerArea);
    const Real* whole = columns.add(PhysicalType::Area, 2, [&](Int stage) {
        // A stage with a diameter of 2 m gets 0.7853981625 * 4 = 3.14159265 m2. Without a diameter
        // the area is marked as missing too, because squaring the marker would give a meaningless
        // number.
        return given(diameters[stage]) ? circle * diameters[stage] * diameters[stage] : missingReal();
    });
    CU_TSZPRF(1, trays.length(), columns.allStages(), trays.integer(TraySizingPasses), trays.start(), trays.end(),
              diameter, active, downcomer, whole, columns.labels());
}

void writeSection(const SizedSection& trays) {
    designParameters(trays);
    specifications(trays);
    results(trays);
    // The table by stage is left out for a section that isn't within the column; the design
    // parameters and results are still printed.
    if (trays.withinColumn()) profile(trays);
}

}  // namespace

void TSZWRP(const ColumnBlock& tower) {
    const auto titleLines = [&](const SectionList& list) {
        // Sections are numbered from 1, and the first decides the count for the title: 24 lines
        // for bubble caps or sieves, 23 for valves. The list must be checked first, since an empty
        // one has no section to ask for its type; it then counts 24.
        return 23 + (entries(tower, list) > 0 ? openAreaLines({tower, list, 1}) : 1);
    };
    writeReport(tower, {.lists = traysSized,
                        .title = "***** TRAY SIZING CALCULATIONS ***** ",
                        .packing = false,
                        .titleLines = titleLines,
                        .sectionLines = [](const SizedSection& trays) { return 19 + openAreaLines(trays); },
                        .body = writeSection});
}

}  // namespace tower
