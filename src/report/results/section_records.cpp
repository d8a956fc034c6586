// Passes a section to the summary writers. A subcooled top stage has two states: the summary's profiles show only
// the temperature and enthalpy after subcooling, the printed profiles show both states.
#include <numeric>
#include <vector>

#include "block/feeds.h"
#include "block/phase_properties.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/cu.h"
#include "host/pool.h"
#include "host/report/report_writers.h"
#include "report/results/results.h"
#include "summary/summary.h"
#include "summary/writer.h"

namespace tower {
namespace {

bool decants(const ReportedSection& section) {
    return section.number == 1 && isTrue(CU_NTCM13[Ntcm13::DecantOnTop]);
}

/// Calculates the subcooled state and stores it in CU_NCRRPT.
void findSubcooledState(const ColumnBlock& tower, const ReportedSection& section) {
    const Fractions liquid = decants(section) ? subcooledLiquid(tower) : fractionsOn(tower, LiquidFraction, 1);
    const Real temperature = tower.reals(SubcooledTemperature)[section.number];
    const Real enthalpy =
        Phases::ofStage(tower, 1).liquidEnthalpy(temperature, tower.reals(StagePressure)[1], liquid);
    CU_NCRRPT[SubcooledReal::Temperature] = inReportUnits(PhysicalType::Temperature, temperature).value;
    CU_NCRRPT[SubcooledReal::Duty] =
        inReportUnits(PhysicalType::Duty, tower.reals(SubcoolingDuty)[section.number]).value;
    CU_NCRRPT[SubcooledReal::Enthalpy] = inReportUnits(PhysicalType::MolarEnthalpy, enthalpy).value;
}

SectionProfiles forSummary(const TowerProfiles& whole, const ReportedSection& section, bool subcooled) {
    std::vector<Int> stages(section.stages());
    std::iota(stages.begin(), stages.end(), section.first);
    SectionProfiles shown{whole, section.number, section.first, section.thermalEfficiencies,
                          whole.stages.select(stages)};
    if (subcooled) {
        shown.stages.temperature[1] = CU_NCRRPT[SubcooledReal::Temperature];
        shown.stages.liquidEnthalpy[1] = CU_NCRRPT[SubcooledReal::Enthalpy];
        shown.stages.vapourEnthalpy[1] = missingReal();
        shown.stages.duty[1] += CU_NCRRPT[SubcooledReal::Duty];
    }
    return shown;
}

void writeRecords(const Results& results, const ReportedSection& section, bool subcooled) {
    const ColumnBlock& tower = results.tower;
    if (summaryLevel() == Summary::Ports) {
        // Unlike in all other items, the unused real of these two is the missing marker.
        HDB_SUMOUT(summary::Opens, 4, packed<1>("COL ").data(), missingReal());
        HDB_SUMOUT(summary::Plain, 0, &section.number, missingReal());
        SUMCNX(tower, section.number);  // connections
    } else if (summaryLevel() == Summary::Everything) {
        const SectionProfiles shown = forSummary(results.profiles, section, subcooled);
        SUMCNX(tower, section.number);  // connections
        SUMPRO(tower, shown);           // results and profiles
        if (section.number == results.sections.count())
            CU_SUMPRD(tower.host.handle, tower.materialProducts(), tower.host.outletList, -1, 5);
        if (reportsHydraulics(tower) && !section.isFurnace) SUMSTG(tower, shown);  // hydraulics
    }
}

/// Stores the flow of the subcooled top liquid in `section`. With a decant, the flow in the profiles then also
/// includes the water that separates only on subcooling.
void storeSubcooledFlow(Results& results, ReportedSection& section) {
    const ColumnBlock& tower = results.tower;
    CU_NCRRPT[SubcooledInt::WaterAdded] = decants(section) ? 1 : 0;
    section.subcooledLiquid.emplace();
    for (const auto& [basis, type] : flowBases) {
        Real& liquid = results.profiles.stages.flow(basis, FlowKind::Liquid)[1];
        (*section.subcooledLiquid)[basis] = liquid;
        if (decants(section))
            liquid += inReportUnits(type, tower.real(DecantDissolved) * waterPerMole(basis)).value;
    }
}

}  // namespace

void placeInlets(const ColumnBlock& tower, TowerProfiles& profiles) {
    storeInletPlaces(tower);
    const auto sectionOf = tower.ints(InletSection), stageOf = tower.ints(InletStage);
    const Sections sections = tower.sections();
    for (Int feed = 1; feed <= tower.materialFeeds(); ++feed) {
        const bool placed = given(stageOf[feed]) && sectionOf[feed] <= sections.count();
        profiles.feedSection.push_back(placed ? sectionOf[feed] : 0);
        profiles.feedStage.push_back(placed ? sections.global(sectionOf[feed], stageOf[feed]) : 0);
    }
}

void recordSection(Results& results, ReportedSection& section) {
    for (const auto word : {SubcooledReal::Temperature, SubcooledReal::Duty, SubcooledReal::Enthalpy})
        CU_NCRRPT[word] = missingReal();
    const bool subcooled = results.tower.given(SubcoolingDuty, section.number);
    if (subcooled) findSubcooledState(results.tower, section);
    writeRecords(results, section, subcooled);
    if (subcooled) storeSubcooledFlow(results, section);
}

}  // namespace tower
