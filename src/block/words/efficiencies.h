// The words of stage, component and thermal efficiencies.
#pragma once

#include "block/words/kinds.h"

namespace tower {

/// The type of a thermal efficiency: the phase that doesn't reach the stage's temperature.
namespace ThermalCode {
// Plain enumerators convert to the Int that a word holds, while the namespace keeps this None
// apart from the None of Furnace and Condenser. The numbers are values in the host's words, so
// renumbering them would change how stored input is read.
enum : Int { None = 0, Vapour = 1, Liquid = 2 };
}

// Counts, codes and single results in INT.
constexpr IntWord EfficiencyKind{30};         // 0 vaporization, 1 Murphree
constexpr IntWord ThermalEfficiencyType{31};  // see ThermalCode
// A list word gives only the start of its list, not the length, so a loop over the entries needs
// its count from a word such as this one.
constexpr IntWord ComponentEfficiencyEntries{1361};
constexpr IntWord StripperComponentEfficiencyEntries{1366};
constexpr IntWord StageEfficiencyEntries{1369};
constexpr IntWord StripperStageEfficiencyEntries{1373};
constexpr IntWord ThermalStageEntries{1547};
constexpr IntWord SectionComponentEfficiencyEntries{1905};
constexpr IntWord StripperSectionComponentEfficiencyEntries{1912};
constexpr IntWord SectionEfficiencyEntries{1917};
constexpr IntWord StripperSectionEfficiencyEntries{1923};
constexpr IntWord StripperThermalStageEntries{1927};
constexpr IntWord ThermalSectionEntries{1933};
constexpr IntWord StripperThermalSectionEntries{1940};

// The leading dimensions of the tables below: stages, strippers, or components of the host.
constexpr IntWord ComponentEfficiencyStages{1358};
// Stripper first, then entry: with a width of 3, entry 2 of stripper 1 is at (2 - 1) * 3 + 1 = 4.
constexpr IntWord StripperComponentEfficiencyWidth{1362};
// A second leading dimension beside the width, because this table has three indices: stripper,
// component and entry.
constexpr IntWord StripperComponentEfficiencyComponents{1364};
constexpr IntWord StripperStageEfficiencyWidth{1370};
// Here the component changes fastest, whereas in the main column's table by stage,
// ComponentEfficiency, the stage does. The index formula of one can't be reused for the other.
constexpr IntWord SectionComponentEfficiencyComponents{1901};
constexpr IntWord StripperSectionComponentEfficiencyWidth{1906};
constexpr IntWord StripperSectionComponentEfficiencyComponents{1908};
constexpr IntWord StripperSectionEfficiencyWidth{1918};
constexpr IntWord StripperThermalStageWidth{1924};
constexpr IntWord StripperThermalSectionWidth{1934};

// Lists of integers.
constexpr IntList ComponentEfficiencyComponent{1359};
constexpr IntList StripperComponentEfficiencyStage{1363};
// The constant is the place of a pointer, not of the data: if INT word 1367 holds 5000, the third
// stage number is INT word 5002.
constexpr IntList StageEfficiencyStage{1367};
constexpr IntList StripperStageEfficiencyStage{1371};
constexpr IntList ThermalStage{1545};
constexpr IntList StageThermalType{1837};
constexpr IntList SectionComponentEfficiencyFrom{1902};
constexpr IntList SectionComponentEfficiencyTo{1903};
constexpr IntList StripperSectionComponentEfficiencyFrom{1909};
constexpr IntList StripperSectionComponentEfficiencyTo{1910};
constexpr IntList SectionEfficiencyId{1913};
// A section in these names is a range of stages with its own number, not a column section such as
// a stripper.
constexpr IntList SectionEfficiencyFrom{1914};
constexpr IntList SectionEfficiencyTo{1915};
constexpr IntList StripperSectionEfficiencyId{1919};
constexpr IntList StripperSectionEfficiencyFrom{1920};
constexpr IntList StripperSectionEfficiencyTo{1921};
constexpr IntList StripperThermalStage{1925};
constexpr IntList ThermalSectionId{1928};
constexpr IntList ThermalSectionFrom{1929};
constexpr IntList ThermalSectionTo{1930};
constexpr IntList ThermalSectionType{1931};
constexpr IntList StripperThermalSectionId{1935};
constexpr IntList StripperThermalSectionFrom{1936};
constexpr IntList StripperThermalSectionTo{1937};
constexpr IntList StripperThermalSectionType{1938};

// Lists of reals.
constexpr RealList ComponentEfficiency{1360};
constexpr RealList StripperComponentEfficiency{1365};
// The pointer is in INT, but the values that it locates are in REAL.
constexpr RealList StageEfficiency{1368};
constexpr RealList StripperStageEfficiency{1372};
constexpr RealList ThermalStageEfficiency{1546};
// Easily confused with ThermalStageEfficiency, word 1546: both are a RealList, so the compiler
// accepts either name.
constexpr RealList StageThermalEfficiency{1838};
constexpr RealList SectionComponentEfficiency{1904};
constexpr RealList StripperSectionComponentEfficiency{1911};
constexpr RealList SectionEfficiency{1916};
constexpr RealList StripperSectionEfficiency{1922};
constexpr RealList StripperThermalStageEfficiency{1926};
constexpr RealList ThermalSectionEfficiency{1932};
constexpr RealList StripperThermalSectionEfficiency{1939};

}  // namespace tower
