// The report on rated trays: the tray's dimensions, how near it is to its limits and on which stage, and the
// warnings.
#include <cmath>

#include "block/tray_panels.h"
#include "block/words/sizing.h"
#include "block/words/sizing_results.h"
#include "host/hydraulics/szr_report.h"
#include "host/messages.h"
#include "report/hydraulics/lines.h"
#include "report/hydraulics/names.h"
#include "report/hydraulics/reports.h"
#include "report/hydraulics/tray_layout.h"

namespace tower {
namespace {

using namespace hydraulics;

enum : Int { NearJetFlood = 8172, HighBackup = 6213, DowncomersTooWide = 8168 };
// The values passed to messages.issue must be in the order of the braces. The first two texts take
// the percentage, the column and the section; the last takes the section before the column.
constexpr Message texts[] = {
    {NearJetFlood, Information,
     "SZRAT MESSAGE: {F8.2}%  JET FLOOD IN COLUMN {A}, SECTION {I3}\n"
     "                 EXCEEDS 80%."},
    {HighBackup, Information,
     "SZRAT MESSAGE: {F8.2}%  DC BACKUP IN COLUMN {A}, SECTION {I3}\n"
     "                 EXCEEDS 80%."},
    {DowncomersTooWide, Information,
     "SZRAT MESSAGE:   SECTION {I3} IN COLUMN {A}\n"
     "                 IS ABOVE 100% JET FLOOD. HOWEVER, THE DOWNCOMERS \n"
     "                 HAVE SPARE CAPACITY. TRY DECREASING DOWNCOMER WIDTHS."},
};
constinit const Messages messages("TRTWRP", Messages::Level::Input, texts);

bool hasValves(const SizedSection& trays) {
    // Relies on the order of the type codes: trays with valves have codes above the sieve's, and
    // bubble caps are below it. A new type must keep to this.
    return trays.integer(TrayRatingType) > TrayType::Sieve;
}

void designParameters(const SizedSection& trays) {
    nameLine("FLOODING CALCULATION METHOD",
             FLDMTH(trays.integer(TrayRatingType), trays.integer(TrayRatingFlooding)), 8);
    ratioLine("PEAK CAPACITY FACTOR", trays.real(TrayRatingOverdesign));
    ratioLine("SYSTEM FOAMING FACTOR", trays.real(TrayRatingFoaming));
    ratioLine("OVERALL TRAY EFFICIENCY", trays.real(TrayRatingEfficiency));
}

void specifications(const SizedSection& trays) {
    const Int type = trays.integer(TrayRatingType), passes = trays.integer(TrayRatingPasses);
    const Int material = trays.integer(TrayRatingValveMaterial);
    const Real deck = trays.real(TrayRatingDeckThickness), thickness = trays.real(TrayRatingValveThickness),
               lift = trays.real(TrayRatingValveLift);
    // Reserved before the heading is printed, so that the heading stays on the same page as what
    // CU_TRAYDR writes.
    needLines(13);
    subHeading("TRAY SPECIFICATIONS", 27);
    print("()");
    CU_TRAYDR(reportUnit(), passes);

    const Int valveLines = given(material) + given(thickness) + given(lift);
    // Each optional line adds one: a valve tray with four passes, a deck thickness and a valve
    // lift asks for 7 + 1 + 1 + 1 = 10. The valve, cap and downcomer layouts are not included,
    // because they reserve their own lines.
    needLines(7 + given(deck) + (passes >= 3) + (hasValves(trays) ? valveLines : type == TrayType::Sieve ? 2 : 0));
    countLine("NUMBER OF PASSES", passes);
    lengthLine("DIAMETER", trays.real(TrayRatingDiameter));
    lengthLine("TRAY SPACING", trays.real(TrayRatingSpacing));
    if (passes >= 3) lengthLine("DISTANCE FROM COLUMN WALL", trays.real(TrayRatingWallDistance));
    if (given(deck)) lengthLine("DECK THICKNESS", deck);
    nameLine("TRAY TYPE", TRYTYP(type), 12);
    if (type == TrayType::Sieve) {
        valueLine("HOLE AREA/ACTIVE AREA", PhysicalType::None, trays.real(TrayRatingHoleArea));
        lengthLine("HOLE DIAMETER", trays.real(TrayRatingHoleDiameter));
    } else if (hasValves(trays)) {
        nameLine("VALVE TYPE", VLVTYP(trays.integer(TrayRatingValveType)), 4);
        if (given(material)) nameLine("VALVE MATERIAL", VLVMAT(material), 16);
        if (given(thickness)) lengthLine("VALVE THICKNESS", thickness);
        if (given(lift)) lengthLine("VALVE LIFT", lift);
        writeValveLayout(trays);
    } else {
        // Only types below the sieve get here, which are laid out as bubble caps.
        writeCapLayout(trays);
    }
    writeDowncomers(trays);
}

/// The part of a tray where a maximum occurs. The panel of a weir is named even if the tray has only one.
enum class Found { OnPanel, InDowncomer, OnWeir };

std::string placeName(Found found, char panel, Int passes) {
    if (found != Found::InDowncomer) return std::string("(PANEL ") + panel + ')';
    // The names agree with the downcomer headings in tray_layout.cpp. Panel B is the centre with
    // two or four passes, but off-centre with three; C and D are off-centre in either case.
    return panel == 'A' ? "(SIDE)" : panel == 'B' && passes != 3 ? "(CENTER)" : "(OFF-CENTER)";
}

void placeLine(const SizedSection& trays, std::string_view label, IntList result, Found found) {
    const Int code = trays.integer(result), passes = trays.integer(TrayRatingPasses);
    // With one pass the code is the stage itself and is printed as it is. With more passes it
    // combines the stage and the panel, and locateOnTrays has to separate them before anything is
    // printed.
    if (passes < 2 && found != Found::OnWeir) return print("(4X,A,T64,I3)", {label, code});
    // Gets here with one pass only for a weir, whose panel must then be A.
    const TrayPlace place = passes < 2 ? TrayPlace{code, 'A'} : locateOnTrays(code, passes, trays.stages());
    print("(4X,A,T61,I3,1X,A)", {label, place.stage, placeName(found, place.panel, passes)});
}

void results(const SizedSection& trays) {
    const bool valves = hasValves(trays);
    // The additional line for valves is the ratio of the downcomer velocity to the design
    // velocity, printed below under the same condition.
    needLines(valves ? 15 : 14);
    resultsHeading("***** RATING RESULTS *****", 22);
    placeLine(trays, "STAGE-MAX FLOODING FACTOR", TrayRatingFloodPlace, Found::OnPanel);
    ratioLine("FLOODING FACTOR", trays.real(TrayRatingApproach));
    placeLine(trays, "STAGE-MAX DC BACKUP/TRAY SPACE", TrayRatingBackupPlace, Found::InDowncomer);
    lengthLine("DC BACKUP", trays.real(TrayRatingBackup));
    ratioLine("DC BACKUP/TRAY SPACING", trays.real(TrayRatingBackupShare));
    placeLine(trays, valves ? "STAGE-MAX DC VEL/DESIGN VEL" : "STAGE-MAX DC VELOCITY", TrayRatingVelocityPlace,
              Found::InDowncomer);
    valueLine("DC VELOCITY", PhysicalType::Velocity, trays.real(TrayRatingVelocity));
    if (valves) ratioLine("DC VELOCITY/DC DESIGN VELOCITY", trays.real(TrayRatingVelocityShare));
    placeLine(trays, "STAGE-MAX WEIRLOADING", TrayRatingWeirPlace, Found::OnWeir);
    valueLine("WEIR LOADING", PhysicalType::FlowPerLength, trays.real(TrayRatingWeirLoading));
    valueLine("SECTION PRESSURE DROP", PhysicalType::PressureDrop, trays.real(TrayRatingDrop));
    ratioLine("MAX APPROACH TO SYSTEM LIMIT", trays.real(TrayRatingSystemLimit));
    // The marker for a missing real is too large for an integer.
    const Real stage = trays.real(TrayRatingSystemLimitStage);
    // A stage held as 7.0 is printed as 7. A missing one is replaced by the integer marker,
    // because converting a real that doesn't fit into an integer is undefined in C++.
    const bool isStage = std::abs(stage) < static_cast<Real>(missingInt());
    print("(4X,'STAGE-MAX SYSTEM LIMIT',T61,I3)", {isStage ? static_cast<Int>(stage) : missingInt()});
}

void profile(const SizedSection& trays) {
    using namespace PanelProfile;
    // The 3 is the number of different units in the table: velocity, length and pressure drop. The
    // calls of `add` below refer to them as 1, 2 and 3, and the host gets their labels at the end.
    ProfileColumns columns(trays, 3);
    struct Panel {
        const Real *approach, *velocity, *velocityShare, *backup, *backupShare, *drop;
    };
    const auto panel = [&](Int which) {
        // Ratios have no unit, so their values go to the host directly and not through `columns`.
        const auto plain = [&](Int result) { return trays.profile(panelProfile(which, result)).data(); };
        return Panel{plain(Approach),      columns.add(PhysicalType::Velocity, 1, panelProfile(which, Velocity)),
                     plain(VelocityShare), columns.add(PhysicalType::Length, 2, panelProfile(which, Backup)),
                     plain(BackupShare),   columns.add(PhysicalType::PressureDrop, 3, panelProfile(which, Drop))};
    };
    // The arrays of all four panels are passed whatever the number of passes, which the host
    // receives as well.
    const Panel a = panel(0), b = panel(1), c = panel(2), d = panel(3);
    // The arguments are matched by position, and the arrays all have the same type. The compiler
    // wouldn't notice two that were swapped, so each panel must keep the order approach, velocity,
    // its share, backup, its share, drop.
    CU_TRTPRF(trays.length(), columns.allStages(), trays.integer(TrayRatingPasses), trays.start(), trays.end(),
              trays.integer(TrayRatingType),                                             //
              a.approach, a.velocity, a.velocityShare, a.backup, a.backupShare, a.drop,  //
              b.approach, b.velocity, b.velocityShare, b.backup, b.backupShare, b.drop,  //
              c.approach, c.velocity, c.velocityShare, c.backup, c.backupShare, c.drop,  //
              d.approach, d.velocity, d.velocityShare, d.backup, d.backupShare, d.drop, columns.labels());
}

/// Issues the warnings; a missing result causes none.
void warn(const ColumnBlock& tower, const SizedSection& trays) {
    constexpr Real spareBackup = 0.75;
    // `backup` keeps its marker if it is missing, unlike `flood`. As zero it would look like spare
    // capacity in the last test and cause a warning; the test against warningShare needs the zero,
    // and so applies orZero itself.
    const Real flood = orZero(trays.real(TrayRatingApproach)), backup = trays.real(TrayRatingBackupShare);
    const std::string column = columnName(tower, trays);
    // The results are fractions and the texts show percentages. A flooding factor of 1.05 with a
    // backup share of 0.6 is reported as 105% and also causes DowncomersTooWide; with a share of
    // 0.75 or more, that second message is not issued.
    if (flood > warningShare) messages.issue(NearJetFlood, {100 * flood, column, trays.id()});
    if (orZero(backup) > warningShare) messages.issue(HighBackup, {100 * backup, column, trays.id()});
    if (flood >= 1 && backup < spareBackup) messages.issue(DowncomersTooWide, {trays.id(), column});
}

}  // namespace

void TRTWRP(const ColumnBlock& tower) {
    const auto writeSection = [&](const SizedSection& trays) {
        designParameters(trays);
        specifications(trays);
        results(trays);
        // The profile depends on the section being within the column, but the warnings are issued
        // either way, after all the section's results.
        if (trays.withinColumn()) profile(trays);
        warn(tower, trays);
    };
    // The line counts are passed as functions because the report on sized trays, which uses the
    // same writeReport, derives them from the tray type. Here they are constant.
    writeReport(tower, {.lists = traysRated,
                        .title = "***** TRAY RATING CALCULATIONS ***** ",
                        .packing = false,
                        .titleLines = [](const SectionList&) { return 18; },
                        .sectionLines = [](const SizedSection&) { return 14; },
                        .body = writeSection});
}

}  // namespace tower
