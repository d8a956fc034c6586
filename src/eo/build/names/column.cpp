// Names the quantities of the whole section: pressures, duties, distillate, furnace and efficiencies.
#include "block/words/efficiencies.h"
#include "eo/build/names/namer.h"

namespace tower {

namespace {

// There is one drop and one row fewer than there are pressures, hence k - 1 for both. With
// pressure points at stages 1 and 5, counted from the top, k = 2 names pressure 2 TR_5_PRES, drop
// 1 TR_1_5_DP (or TR_1_5_PDROP if names contain streams) and row 1 TR_5_PRES_EQN.
void namePressures(const Namer& names) {
    const Items<Int> stages = names.section.pressureStages();
    for (Int k = 1; k <= stages.count(); ++k) {
        const std::string pressure = Stem::Stage + names.suffix(stages[k]) + "_" + Piece::Pressure;
        names.variable(names.index(IXPRES, k), pressure, Measures::Pressure);
        if (k == 1) continue;
        // The drop from the point above, and the row that gives this point its pressure.
        names.variable(
            names.index(IXDP, k - 1),
            Stem::Stage + names.suffix(stages[k - 1]) + names.suffix(stages[k]) + "_" + names.pressureDrop(),
            Measures::PressureDrop);
        names.row(names.index(IRPRES, k - 1), pressure, Scale::Pressure);
    }
}

void nameDuties(const Namer& names) {
    const auto duty = [&](Int variable, Int stage, const std::string& piece, const Ports& ports) {
        // Without a stream name, the duty is named after its stage, as in TR_3_COOLER. With one,
        // the piece is dropped, so a heater and a cooler both end in _HEAT.
        const auto stream = names.streamOn(ports);
        names.variable(variable,
                       stream ? *stream + Piece::HeatStream : Stem::Stage + names.suffix(stage) + "_" + piece,
                       Measures::Duty);
    };
    const Items<Int> coolers = names.section.coolers(), heaters = names.section.heaters();
    for (Int k = 1; k <= coolers.count(); ++k)
        duty(names.index(IXCOOL, k), coolers[k], Piece::Cooler, names.ports.ofCooler(coolers[k]));
    for (Int k = 1; k <= heaters.count(); ++k)
        duty(names.index(IXHEAT, k), heaters[k], Piece::Heater, names.ports.ofHeater(heaters[k]));
}

void nameDistillateAndFurnace(const Namer& names) {
    names.stream(Streams::Distillate, 1, Stem::Distillate);
    names.ratios(Streams::DistillateVapourShare, Stem::VapourShare);
    names.variable(names.index(IXFRN_Q), Piece::FurnaceDuty, Measures::Duty);
    names.stream(Streams::FurnaceFeed, 1, "FURNACE_IN_");
    names.stream(Streams::Overflash, 1, "OVERFLASH_");
    const std::string& share = Stem::OverflashShare;
    // Names the shares and their rows but gives the rows no scale. The call of rows() below
    // repeats the same row names and adds the scale of each basis.
    names.ratios(Streams::OverflashShare, share);
    names.rows(names.index.rows(Streams::OverflashShare), share);  // the rows are flow balances, scaled as flows
}

/// Stage, component or thermal efficiencies.
struct EfficiencyFamily {
    VariableArray variables;
    IntWord ranges, stripperRanges;  // not 0: given for ranges of stages, so names have the first and last stage
    bool thermal = false;

    // Kind 1 gives VAPOR_EFF or, if thermal, VAP_THERM_EFF; kind 2 gives MURPH_EFF or
    // LIQ_THERM_EFF. Another kind gives plain EFF or THERM_EFF.
    std::string piece(Int kind) const {
        std::string type;
        if (kind == 1) type = thermal ? "VAP_" : Piece::Vaporization + "_";
        if (kind == 2) type = thermal ? "LIQ_" : Piece::Murphree + "_";
        return type + (thermal ? "THERM_" : "") + Piece::Efficiency;
    }
};
constexpr EfficiencyFamily stageFamily{IXEFF, SectionEfficiencyEntries, StripperSectionEfficiencyEntries};
constexpr EfficiencyFamily componentFamily{IXCEFF, SectionComponentEfficiencyEntries,
                                           StripperSectionComponentEfficiencyEntries};
constexpr EfficiencyFamily thermalFamily{IXTHEFF, ThermalSectionEntries, StripperThermalSectionEntries, true};

/// The first and the last stage for which an entry is given; 0 if there is none.
struct StageRange {
    Int first = 0, last = 0;
};
// Gaps are not noticed: an entry given on stages 3, 4 and 7 yields 3 to 7.
StageRange stagesOf(Int entry, List<EfficiencyRecord> table, Int stages) {
    StageRange range;
    for (Int stage = 1; stage <= stages; ++stage) {
        if (table[stage].givenHere != entry) continue;
        if (range.first == 0) range.first = stage;
        range.last = stage;
    }
    return range;
}

void nameEfficiency(const Namer& names, const EfficiencyFamily& family, Int entry, List<EfficiencyRecord> table,
                    const std::string& component = "") {
    StageRange range = stagesOf(entry, table, names.section.stages());
    // An entry found on no stage is named after stage 1, since stage 0 has no record from which to
    // read the kind below.
    if (range.first == 0) range = {1, 1};
    // Strippers have their own count of ranges. If it isn't 0, an entry on stages 3 to 7 becomes
    // TR_3_7_VAPOR_EFF, otherwise TR_3_VAPOR_EFF. An entry on a single stage then has that stage
    // twice, as in TR_3_3_VAPOR_EFF.
    const bool byRanges =
        names.tower.count(names.section.isStripper() ? family.stripperRanges : family.ranges) != 0;
    // The kind of the first stage names the whole range.
    const Int kind = table[range.first].kind;
    names.variable(names.index(family.variables, entry),
                   Stem::Stage + names.suffix(range.first) + (byRanges ? names.suffix(range.last) : "") + "_" +
                       component + family.piece(kind),
                   Measures::Dimensionless);
}

/// Returns the component of an entry: the first that has it, from the top stage down.
Int componentOf(const ColumnSection& section, Int entry) {
    for (Int stage = 1; stage <= section.stages(); ++stage)
        for (Int c = 1; c <= section.components(); ++c)
            if (section.componentEfficiency(stage, c).givenHere == entry) return c;
    // Falls back to component 1, so that the caller still has a valid position for the table and
    // the name.
    return 1;
}

void nameEfficiencies(const Namer& names) {
    const ColumnSection& section = names.section;
    for (Int k = 1; k <= section.stageEfficiencies(); ++k)
        nameEfficiency(names, stageFamily, k, section.stageEfficiencyTable());
    for (Int k = 1; k <= section.componentEfficiencies(); ++k) {
        // Each component has its own efficiency table, so the component must be known before the
        // entry's stages can be searched.
        const Int c = componentOf(section, k);
        nameEfficiency(names, componentFamily, k, section.componentEfficiencyTable(c), names.component(c) + "_");
    }
    for (Int k = 1; k <= section.thermalEfficiencies(); ++k)
        nameEfficiency(names, thermalFamily, k, section.thermalEfficiencyTable());
}

}  // namespace

void nameColumn(const Namer& names) {
    namePressures(names);
    nameDuties(names);
    nameDistillateAndFurnace(names);
    nameEfficiencies(names);
}

}  // namespace tower
