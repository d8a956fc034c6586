// The tables with the overall results of a section: the state at its ends, the results for its column
// specifications, the furnace, the three duties. The report factor applies only to the column specifications and
// the decanted water.
#include <array>
#include <iterator>

#include "block/furnace.h"
#include "block/phase_properties.h"
#include "block/words/results.h"
#include "host/cu.h"
#include "host/pool.h"
#include "host/report/summary_writers.h"
#include "summary/section.h"
#include "towermod/towermod.h"

// Outlives a call because SUMPRO writes one section at a time. Element 0 keeps the property set
// that the main column creates in writeColumnSpecifications, and a stripper's table refers to the
// same set, so the main column has to be written before the strippers.
int64_t TOWR_SUMSAV[4] = {};

namespace tower::summary {
namespace {

using namespace PhysicalType;

namespace Key {
constexpr std::string_view RefluxRatio = "r*0c3a7388-9e11-44fa-9e88-03aa71436db7",
                           ReboilerDuty = "r*b68d877e-e5db-4d25-baaf-dbca562adc93",
                           CondenserDuty = "r*1ef4a839-7b5b-4f38-b654-3657cd39c78a",
                           SubcoolingDuty = "r*449160e0-3c2c-48a2-b2ee-69a4c98b4df8",
                           DecantedWater = "r*010b0b9b-f6ff-4062-8fd2-3548360595e4",
                           WaterRefluxRatio = "r*c41817ca-44bc-4ba2-a291-be1f6f8b5306",
                           Distillate = "r*a9f02b0b-af69-4fe2-88c7-6179f125a7cb",
                           Reflux = "r*c623f8f1-01a7-4b41-9d04-afec88f44c84",
                           BoilupRatio = "r*539e6838-5cba-4d0a-ac54-b04f260ed1e8";
}

/// The rows are in the order of their lists, from DistillateMoles on.
constexpr struct {
    std::string_view name;
    Int property, type;
    // A row without a key goes only to the table.
    std::string_view key = {};
} columnSpecifications[] = {
    {"MOLE_D", 1137, MoleFlow, Key::Distillate},
    {"MOLE_B", 1138, MoleFlow},
    {"MOLE_RR", 1139, None, Key::RefluxRatio},
    {"MOLE_L1", 1140, MoleFlow, Key::Reflux},
    {"MOLE_BR", 1141, None, Key::BoilupRatio},
    {"MOLE_VN", 1142, MoleFlow},
    {"MASS_D", 1144, MassFlow},
    {"MASS_B", 1145, MassFlow},
    {"MASS_RR", 1146, None},
    {"MASS_L1", 1147, MassFlow},
    {"MASS_BR", 1148, None},
    {"MASS_VN", 1149, MassFlow},
    {"STDV_D", 1151, VolumeFlow},
    {"STDV_B", 1152, VolumeFlow},
    {"STDV_RR", 1153, None},
    {"STDV_L1", 1154, VolumeFlow},
    {"STDV_BR", 1155, None},
    {"STDV_VN", 1156, VolumeFlow},
    {"PRES-STAGE1", 1159, Pressure},
    {"PRES-STAGE2", 1160, Pressure},
    {"DP-STAGE", 1161, PressureDrop},
    {"DP-COL", 1162, PressureDrop},
};

/// A property for each of the three bases.
using OfBases = std::array<Int, 3>;

// Pairs property k with flowBases[k], so the codes must be listed as mole, mass, volume: {54, 648,
// 649} puts the mass flow under 648.
void addFlows(SingleValues& values, const OfBases& properties, const auto& flowOn) {
    for (std::size_t k = 0; k < properties.size(); ++k)
        values.add(properties[k], flowBases[k].type, flowOn(flowBases[k].basis));
}

void addFlows(SingleValues& values, const OfBases& properties, const StageProfiles& stages, FlowKind kind,
              Int stage) {
    addFlows(values, properties, [&](Basis basis) { return stages.flow(basis, kind)[stage]; });
}

// Returns the duty in report units on both paths: a heater's comes from the tower's internal list
// and is converted, while other furnace types read a profile that is converted already. No
// furnace, or one that heats the reboiler, gives 0; a stage number outside the tower gives a
// missing value instead of an access outside the lists.
Real dutyOfFurnace(const SectionRecords& section) {
    const ColumnBlock& tower = section.tower;
    if (!furnaceGiven(tower) || furnaceHeatsReboiler(tower)) return 0;
    const bool onFeedStage = tower.integer(FurnaceType) == Furnace::Heater;
    const Int stage = onFeedStage ? CU_CRUDE2[Crude2::FeedStage] : tower.integer(StoredStages);
    if (stage < 1 || stage > tower.totalStages) return missingReal();
    return onFeedStage ? inReportUnits(Duty, tower.reals(StageDuty)[stage]).value
                       : section.profiles.whole.stages.duty[stage];
}

}  // namespace

void writeInformation(const SectionRecords& section) {
    const ColumnBlock& tower = section.tower;
    const StageProfiles& stages = section.stages;
    const Int number = section.profiles.section, last = stages.stages;
    SingleValues values;
    // Leaves a missing value out of the property set as well as the table, so the set can differ
    // between sections. The keyed result gets the internal value, before conversion.
    const auto addGiven = [&](Int property, Int type, Real internal, std::string_view key = {}) {
        if (given(internal)) values.addInternal(property, type, internal);
        if (!key.empty()) section.scalars.set(key, internal);
    };

    values.add(13, Temperature, stages.temperature[1]);
    values.add(656, Pressure, stages.pressure[1]);
    if (section.isMain() && tower.given(CondenserDuty, 1)) {
        addGiven(8, Duty, tower.reals(CondenserDuty)[1], Key::CondenserDuty);
        addGiven(149, Duty, tower.reals(SubcoolingDuty)[1], Key::SubcoolingDuty);
    }
    addFlows(values, {54, 648, 649}, stages, FlowKind::Liquid, 1);
    addFlows(values, {56, 650, 651}, stages, FlowKind::Vapour, 1);
    if (section.isMain() && isTrue(CU_NTCM13[Ntcm13::DecantOnTop])) {
        const Real water = scaled(CU_NTCM12[Ntcm12::WaterToProduct]);
        addFlows(values, {188, 657, 1157}, [&](Basis basis) {
            // The stored flow is molar, and waterPerMole() brings it to the basis before the units
            // are converted. A missing flow is passed on as it is, since only a given one can be
            // multiplied.
            return given(water) ? inReportUnits(flowType(basis), water * waterPerMole(basis)).value : water;
        });
        section.scalars.set(Key::DecantedWater, water);
        addGiven(1158, None, CU_NTCM12[Ntcm12::WaterRefluxRatio], Key::WaterRefluxRatio);
    }
    if (section.isMain()) addGiven(14, None, tower.reals(RefluxRatioUsed)[1]);
    // Set for strippers too, from the same element. writeColumnSpecifications runs later and
    // replaces it if its own MOLE_RR value is given.
    section.scalars.set(Key::RefluxRatio, tower.reals(RefluxRatioUsed)[1]);
    // In a section of one stage, top and bottom are the same stage, so the bottom's values are
    // left out.
    if (last > 1) {
        values.add(12, Temperature, stages.temperature[last]);
        values.add(32, Pressure, stages.pressure[last]);
        addFlows(values, {55, 652, 653}, stages, FlowKind::Liquid, last);
        addFlows(values, {57, 655, 654}, stages, FlowKind::Vapour, last);
    }
    addGiven(150, None, tower.reals(BoilupRatioUsed)[number]);
    // Without a reboiler, ReboilerDuty is the duty of a heater or of the furnace.
    const bool bottomIsTray = section.isMain() && tower.integer(ReboilerType) != 1;
    const Real bottomDuty = tower.reals(ReboilerDuty)[number];
    // If the main column has no reboiler, a given duty becomes 0 in the table and under the key,
    // but a missing one stays missing and is left out. With a ReboilerType of 0 and a stored 500,
    // both get 0; with type 1, both get the 500, converted in the table.
    addGiven(7, Duty, bottomIsTray && given(bottomDuty) ? 0 : bottomDuty, Key::ReboilerDuty);
    if (section.isMain() && phaseDetailsWanted()) {
        addGiven(90, MolarEnthalpy, section.profiles.whole.topWaterEnthalpy);
        addGiven(996, MolarDensity, section.profiles.whole.topWaterMolarDensity);
    }
    values.write(section, section.named("INFO_M", "INFO_S"), Opens);
    endValues();
}

void writeColumnSpecifications(const SectionRecords& section) {
    Int& properties = TOWR_SUMSAV[0];
    if (section.isMain()) {
        end();
        properties = beginSet("PROPERTIES");
        open();
        for (const auto& row : columnSpecifications) member({row.property, Property::Reals, row.type});
        endValues();
    }
    table(section.block, section.named("TWCSPC_M", "TWCSPC_S"), {properties, section.stripperSet});
    open();

    constexpr std::size_t count = std::size(columnSpecifications), nameWords = 3;
    // Each name takes nameWords words, so row 2 starts at names[6].
    std::array<Int, nameWords * count> names;
    std::array<Int, count> minusOnes, types;
    std::array<Real, count> values, work = {};
    minusOnes.fill(-1);
    for (std::size_t k = 0; k < count; ++k) {
        const auto& row = columnSpecifications[k];
        // The row number is also the offset of the list: MOLE_RR in row 2 is read from
        // DistillateMoles + 2. Inserting a row without a list at the same place would shift the
        // values of the rows after it.
        const Real stored =
            section.tower.reals(RealList{DistillateMoles + static_cast<Int>(k)})[section.profiles.section];
        packText(row.name, &names[nameWords * k], nameWords);
        types[k] = row.type;
        // Flows follow the report factor, but ratios and pressures don't depend on the size of the
        // tower. The values stay in internal units, and their types go to OUTW_SUMVEC with them.
        values[k] = isExtensive(row.type) ? scaled(stored) : stored;
        if (!row.key.empty()) section.scalars.set(row.key, values[k]);
    }
    OUTW_SUMVEC(names.data(), minusOnes.data(), types.data(), work.data(), values.data(), count, 1, 3);
    end();
}

void writeFurnace(const SectionRecords& section) {
    const StageProfiles& stages = section.stages;
    const Int stage = stages.stages;
    SingleValues values;
    values.add(31, Temperature, stages.temperature[stage]);
    values.add(32, Pressure, stages.pressure[stage]);
    values.add(62, Duty, stages.duty[stage]);
    addFlows(values, {65, 642, 643}, [&](Basis basis) {
        const auto fed = [&](FlowKind kind) { return stages.flow(basis, kind)[stage]; };
        const Real mixed = fed(FlowKind::MixedFeed);
        // Without a mixed feed the two phases are added up: 30 liquid and 70 vapour are shown as
        // 100.
        return given(mixed) ? mixed : fed(FlowKind::LiquidFeed) + fed(FlowKind::VapourFeed);
    });
    addFlows(values, {63, 646, 647}, stages, FlowKind::Liquid, stage);
    addFlows(values, {64, 644, 645}, stages, FlowKind::Vapour, stage);
    if (phaseDetailsWanted()) {
        values.addInternal(925, MolarDensity, stages.liquidDetails.molarDensity[1]);
        values.addInternal(926, MolarDensity, stages.vapourDetails.molarDensity[1]);
        values.add(927, None, stages.liquidDetails.molarMass[1]);
        values.add(928, None, stages.vapourDetails.molarMass[1]);
        values.add(88, MolarEnthalpy, stages.vapourEnthalpy[stage]);
        values.add(61, MolarEnthalpy, stages.liquidEnthalpy[stage]);
    }
    values.write(section, "PPL_F", Plain);
    endValues();
}

void writeDuties(const SectionRecords& section) {
    const ColumnBlock& tower = section.tower;
    // Gives 0 for an absent duty, where writeInformation would leave the property out, so this
    // table has the same three properties for each tower.
    const auto dutyOf = [&](RealList list, bool exists) {
        return exists && tower.given(list, 1) ? inReportUnits(Duty, tower.reals(list)[1]).value : 0;
    };
    SingleValues values;
    values.add(8, Duty, dutyOf(CondenserDuty, tower.integer(CondenserType) > 0));
    // ReboilerDuty may hold a heater's duty, which must not appear as a reboiler's, hence the
    // check of the type.
    values.add(7, Duty, dutyOf(ReboilerDuty, tower.integer(ReboilerType) == 1));
    values.add(62, Duty, dutyOfFurnace(section));
    values.write(section, "RES_D", Opens);
    text(")");
    end();
}

}  // namespace tower::summary
