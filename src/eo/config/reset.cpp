// The state of a section before its configuration: no streams, no efficiencies, SI units.
#include <string_view>

#include "eo/config/steps.h"
#include "host/engine/model_setup.h"

namespace tower {
namespace {

constexpr struct {
    std::string_view option, unit;
} siUnits[] = {
    {"TEMPERATURE UNITS", "K"},
    {"PRESSURE UNITS", "PA"},
    {"ENTHALPY UNITS", "J/KMOL"},
    {"MOLAR VOLUME UNITS", "M3/KMOL"},
    {"ENTROPY UNITS", "J/KMOL K"},
    {"VISCOSITY UNITS", "N S/M2"},
    {"THERMAL CONDUCTIVITY UNITS", "W/M K"},
    {"SURFACE TENSION UNITS", "N/M"},
};

// Keeps the list's length and overwrites each entry with a default one.
template <class Item>
void clear(List<Item> list) {
    list.fill(list.length(), Item{});
}

// The fill with -1 must come first, because the later assignments and the host's unit options
// write to the same array.
void resetThermo(const Model& model, const ColumnSection& section) {
    const auto thermo = section.thermo();
    thermo.fill(thermo.length(), -1);
    thermo[Thermo::Form] = 2;
    thermo[Thermo::Mode] = ThermoMode::Equilibrium;
    for (const auto& [option, unit] : siUnits) setThermoOption(model, section, option, unit);
    // With the first liquid component at 1 and the last vapour component at the end, every
    // component starts out in both phases.
    thermo[Thermo::FirstInLiquid] = 1;
    thermo[Thermo::LastInVapour] = section.components();
}

}  // namespace

void setThermoOption(const Model& model, const ColumnSection& section, std::string_view option,
                     std::string_view value) {
    // The texts are passed with their lengths after the other arguments, as Fortran expects, so
    // they need no terminating null. The code is a local that is not read afterwards.
    Int code = 0;
    OPX_THERMOP(model.name.data(), 0, option.data(), code, value.data(), section.thermo().data(), model.error,
                model.name.size(), option.size(), value.size());
}

FeedRecord blankFeed() {
    FeedRecord feed{};
    feed.flash = FlashCode::NotSet;
    // Zero could be taken for a real code or stage, so these fields get explicit markers for
    // values that are not set.
    feed.vapourStage = feed.liquidStage = missingInt();
    return feed;
}

void EQXCFGIN(const Model& model, const ColumnSection& section) {
    using namespace configuration;
    const auto header = section.slice(SectionRecords, sectionRecordWords);
    header[1] = 2;
    header[2] = 1;
    model.error = 0;
    // EQXSECSZ adds to these counts, so anything left from an earlier configuration would be
    // counted again.
    section.size() = {};
    for (const IntList words :
         {NumberingFlags, NormalisedEnthalpyFlags, StageCounts, StageEfficiencyCounts, ComponentEfficiencyCounts,
          ThermalEfficiencyCounts, PhaseCodes, WaterPositions, CondenserFlags})
        section.word(words) = 0;
    clear(section.componentList());

    resetThermo(model, section);
    for (const IntList method : waterMethodWords) section.word(method) = methodNotSet;
    // The routine needs room for three texts of 8 characters; only the options are used here.
    char unread[3][8];
    EQX_GENCFG(unread[0], unread[1], unread[2], section.options().data(), model.error, 8, 8, 8);

    section.feeds().reset(blankFeed());
    section.vapourDraws().reset();
    section.liquidDraws().reset();
    section.waterDraws().reset();
    section.pumparounds().reset();
    section.strippers().reset();
    // configurePressures appends to this list and to the pressure stages, so both have to be reset
    // before it runs.
    section.ratedSections().reset();
    section.pressureStages().reset();
    section.heaters().reset();
    section.coolers().reset();
    section.furnace() = {};
    clear(section.stageEfficiencyTable());
    clear(section.thermalEfficiencyTable());
    for (Int c = 1; c <= ColumnSection::hostComponents(); ++c) clear(section.componentEfficiencyTable(c));
}

}  // namespace tower
