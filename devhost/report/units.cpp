// The units of the report and the texts of its numbers. Missing values aren't converted.
#include <algorithm>
#include <cmath>

#include "devhost/host/text.h"
#include "devhost/report/parts.h"
#include "devhost/report/report.h"
#include "host/physical_types.h"
#include "host/report/outw.h"

namespace devhost::report {

namespace {

using namespace tower::PhysicalType;

constexpr Real hour = 3600;

const struct {
    Int type;
    Unit si, refinery;
} units[] = {
    {Area, {"SQM"}, {"SQM"}},
    {MassFlow, {"KG/SEC"}, {"KG/HR", hour}},
    {MoleFlow, {"KMOL/SEC"}, {"KMOL/HR", hour}},
    {VolumeFlow, {"CUM/SEC"}, {"CUM/HR", hour}},
    {Duty, {"WATT"}, {"MW", 1e-6}},
    {Length, {"METER"}, {"METER"}},
    {Pressure, {"N/SQM"}, {"BAR", 1e-5}},
    {SurfaceTension, {"N/M"}, {"MN/M", 1e3}},
    {Temperature, {"K"}, {"C", 1, -273.15}},
    {Velocity, {"M/SEC"}, {"M/SEC"}},
    {Viscosity, {"PA-SEC"}, {"CP", 1e3}},
    {Volume, {"CUM"}, {"CUM"}},
    {TemperatureDifference, {"K"}, {"K"}},
    {MolarDensity, {"KMOL/CUM"}, {"KMOL/CUM"}},
    {Density, {"KG/CUM"}, {"KG/CUM"}},
    {MolarEnthalpy, {"J/KMOL"}, {"KJ/KMOL", 1e-3}},
    {MolarVolume, {"CUM/KMOL"}, {"CUM/KMOL"}},
    {AreaPerVolume, {"SQM/CUM"}, {"SQM/CUM"}},
    {PressureDropPerHeight, {"N/CUM"}, {"MBAR/METER", 1e-2}},
    {PressureDrop, {"N/SQM"}, {"MBAR", 1e-2}},
    {PackingFactor, {"1/M"}, {"1/M"}},
    {CountPerArea, {"1/SQM"}, {"1/SQM"}},
    {FlowPerLength, {"SQM/SEC"}, {"SQM/HR", hour}},
};

UnitSet inUse = UnitSet::Refinery;

/// The thousands of a units index are the unit set, so an index can't be mistaken for a type.
constexpr Int indexesOfSet = 1000;

Unit unitIn(UnitSet set, Int type) {
    for (const auto& row : units)
        if (row.type == type) return set == UnitSet::SI ? row.si : row.refinery;
    return {};
}

Real converted(const Unit& to, Real value) {
    return tower::given(value) ? value * to.factor + to.offset : value;
}

/// Returns a text without exponent if the value is between these magnitudes.
std::string digitsOf(Real value, int digits, Real smallest, Real largest) {
    if (!tower::given(value)) return "MISSING";
    if (value == 0) return "0.0";
    const Real size = std::abs(value);
    if (size < smallest || !(size < largest)) return formatted("%.*E", digits - 2 - (value < 0 ? 1 : 0), value);
    return formatted("%.*f", std::max(digits - 1 - static_cast<int>(std::floor(std::log10(size))), 0), value);
}

/// Writes the text of a value. A negative precision selects a narrow table column. Otherwise the decimal point is
/// after `width` characters.
void writeText(Real value, Int width, Int precision, Int* words, Int count) {
    if (precision < 0) return packText(formatted("%9s", shortText(value).c_str()), words, count);
    const std::string text = digitsOf(value, 6, 1e-4, 1e9);
    const auto before = static_cast<Int>(std::min(text.find('.'), text.size()));
    packText(std::string(std::max<Int>(width - before, 0), ' ') + text, words, count);
}

}  // namespace

void useUnits(UnitSet set) {
    inUse = set;
    writeUnitsRecord();
}

Unit unit(Int type) {
    return unitIn(inUse, type);
}

Int unitsIndex(Int type) {
    return (inUse == UnitSet::SI ? 1 : 2) * indexesOfSet + type;
}

Unit unitOfIndex(Int index) {
    return unitIn(index / indexesOfSet == 1 ? UnitSet::SI : UnitSet::Refinery, index % indexesOfSet);
}

std::string shortText(Real value) {
    return digitsOf(value, 5, 1e-2, 9e7);
}

}  // namespace devhost::report

using namespace devhost;
using namespace devhost::report;

void OUTW_RCONV1(const Int& type, const Real& value, Real& result, Int* label, const Int& width,
                 const Int& precision, Int* text) {
    result = converted(unit(type), value);
    packText(unit(type).label, label, tower::unitsLabelWords);
    writeText(result, width, precision, text, 5);
}

/// Converts a value of a property set. A units record that starts with a units index gives the property separate
/// units.
void KPK_UPPCON(const Int& type, const Int* unitsRecord, const Real& value, Real& result, Int* label,
                const Int& width, const Int& precision, Int* text) {
    const Unit to =
        *unitsRecord >= indexesOfSet ? unitOfIndex(*unitsRecord - *unitsRecord % indexesOfSet + type) : unit(type);
    result = converted(to, value);
    packText(to.label, label, tower::unitsLabelWords);
    writeText(result, width, precision, text, 5);
}

void OUTW_VCONV1(const Int& type, const Int& count, const Real* values, Real* results, Int* label) {
    const Unit to = unit(type);
    std::transform(values, values + count, results, [&](Real value) { return converted(to, value); });
    packText(to.label, label, tower::unitsLabelWords);
}

/// Writes the texts of values. Zeros are blank, since most stages have no feed, product or duty.
void OUTW_VFMTCV(const Real* values, const Int& count, const Int& width, const Int& precision, const Int&,
                 const Int&, Int* texts) {
    constexpr Int words = tower::valueTextWords;
    for (Int i = 0; i < count; ++i) {
        packText("", texts + i * words, words);
        if (values[i] != 0) writeText(values[i], width, precision, texts + i * words, words);
    }
}

void HDB_FMTCNV(const Real& value, const Int& width, const Int& precision, Int* text) {
    writeText(value, width, precision, text, tower::valueTextWords);
}

void HDB_NUM2CH(const Int& value, const Int&, const Int*, Int* text) {
    packText(std::to_string(value), text, 2);
}

void HDB_MVBYT(const Int* from, const Int& fromPlace, Int* to, const Int& toPlace) {
    const auto byte = [](Int place) { return (place - 1) / 4 * static_cast<Int>(sizeof(Int)) + (place - 1) % 4; };
    reinterpret_cast<char*>(to)[byte(toPlace)] = reinterpret_cast<const char*>(from)[byte(fromPlace)];
}
