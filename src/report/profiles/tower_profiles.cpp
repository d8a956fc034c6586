/*
 * Sets up the data that a report pass shares and, as the last step, brings the stage profiles into
 * report units. The constructor of Results sizes the arrays and settles two flags, and
 * convertProfiles() goes by these flags when it chooses the profiles to fill or convert. The
 * conversion works in place, so a step that calculates in internal units has to run before it.
 * ReportedSection describes one section for the tables.
 */
#include "report/profiles/tower_profiles.h"

#include "block/requests.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "host/cu.h"
#include "host/pool.h"

namespace tower {
namespace {

/// Whether the solution may include thermal efficiencies. Only the equation-oriented model does, in the host's
/// simultaneous solve or the in-block Newton solve.
bool thermalEfficienciesHold(const BlockInput& tower) {
    return tower.integer(NewtonAllowed) != 0 || equationMode();
}

bool anyThermalEfficiency(const BlockInput& tower) {
    return tower.count(ThermalStageEntries) + tower.count(StripperThermalStageEntries) +
               tower.count(ThermalSectionEntries) + tower.count(StripperThermalSectionEntries) >
           0;
}

}  // namespace

// The initializers run in the order of the declarations in the struct: sections must come before
// products, and products before targeted, because each takes its size from the one before.
Results::Results(const ColumnBlock& block)
    : tower(block),
      sections(block.sections()),
      twoLiquids(block.integer(StageWaterReported) == 1 && block.count(WaterPosition) > 0),
      thermalEfficiencies(anyThermalEfficiency(block) && thermalEfficienciesHold(block)),
      profiles{StageProfiles(block.totalStages, block.columnComponents), EfficiencyShown::None, missingReal(),
               missingReal()},
      products(sections.count()),
      targeted(products.size(), false) {}

void convertProfiles(Results& results) {
    using enum FlowKind;
    const ColumnBlock& tower = results.tower;
    StageProfiles& all = results.profiles.stages;
    ProfileLabels& labels = results.labels;
    const auto take = [&](Int type, RealList stored, Profile& profile) {
        return toReportUnits(type, all.stages, tower.reals(stored).data(), profile.from(1));
    };
    // Source and target are the same array, so a second run of convertProfiles() would convert
    // these values twice. take() reads from the block instead and replaces what the profile held.
    const auto convert = [&](Int type, Profile& profile) {
        return toReportUnits(type, all.stages, profile.from(1), profile.from(1));
    };

    labels.temperature = take(PhysicalType::Temperature, StageTemperature, all.temperature);
    if (results.thermalEfficiencies) {
        take(PhysicalType::Temperature, StageLiquidTemperature, all.liquidTemperature);
        take(PhysicalType::Temperature, StageVapourTemperature, all.vapourTemperature);
    }
    labels.pressure = take(PhysicalType::Pressure, StagePressure, all.pressure);
    labels.enthalpy = convert(PhysicalType::MolarEnthalpy, all.liquidEnthalpy);
    convert(PhysicalType::MolarEnthalpy, all.vapourEnthalpy);
    labels.duty = convert(PhysicalType::Duty, all.duty);
    // The kinds of one basis share a type, so each pass of the inner loop stores the same label
    // for that basis.
    for (const auto& [basis, type] : flowBases)
        for (const FlowKind kind :
             {Liquid, Vapour, LiquidFeed, VapourFeed, LiquidProduct, VapourProduct, MixedFeed})
            labels.flow[basis] = convert(type, all.flow(basis, kind));
    if (!results.twoLiquids) return;

    convert(PhysicalType::MolarEnthalpy, all.firstLiquidEnthalpy);
    convert(PhysicalType::MolarEnthalpy, all.waterEnthalpy);
    for (const auto& [basis, type] : flowBases)
        for (const FlowKind kind : {FirstLiquid, FreeWater}) convert(type, all.flow(basis, kind));
}

// The strippers follow the main column, and a higher number means the furnace: with 2 strippers,
// sections 2 and 3 are strippers, and section 4 is the furnace because 4 > 2 + 1.
ReportedSection::ReportedSection(const ColumnBlock& tower, Int section)
    : number(section),
      first(tower.sections().first(section)),
      last(tower.sections().last(section)),
      isFurnace(section > tower.count(Strippers) + 1) {
    // If the solution can't include thermal efficiencies, the loop ends before its first stage and
    // the flag stays false, even where the input has entries.
    for (Int stage = first; stage <= last && thermalEfficienciesHold(tower); ++stage)
        if (tower.count(tower.ints(StageThermalType)[stage]) > 0) thermalEfficiencies = true;
}

bool reportsHydraulics(const BlockInput& tower) {
    return tower.integer(SizingOption) == 1 || tower.count(PackingSizings) + tower.count(PackingRatings) +
                                                       tower.count(TraySizings) + tower.count(TrayRatings) >
                                                   0;
}

Fractions subcooledLiquid(const ColumnBlock& tower) {
    const Real* const fractions = tower.reals(TopLiquidFraction).data();
    return {fractions, fractions + tower.columnComponents};
}

}  // namespace tower
