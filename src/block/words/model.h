// The words of the equation-oriented model: its size, the requests of the host, ports and utilities.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord ModelVariables{1520};  // the equation-oriented model's size
constexpr IntWord ModelEquations{1521};
constexpr IntWord ModelNonzeros{1522};
constexpr IntWord EquationMode{1530};      // not 0: the host requests the equation-oriented model
constexpr IntWord EquationRequests{1531};  // 1531 to 1539: the host's requests
/// The Obsolete words are values of two sentences that the equation-oriented options have replaced.
constexpr IntWord ObsoleteOption1{1548};
constexpr IntWord ObsoleteOption2{1549};
constexpr IntWord ObsoleteOption3{1550};
constexpr IntWord HandOverMark{1551};  // see HandOver
constexpr IntWord ObsoleteOption4{1552};
constexpr IntWord InletPortWords{1727};  // words of a record in the port tables of the equation-oriented model
constexpr IntWord MaterialInletPorts{1728};
constexpr IntWord OutletPortWords{1731};
constexpr IntWord MaterialOutletPorts{1732};
constexpr IntWord HeatInletPortWords{1735};  // heat ports are the last ones of the block
constexpr IntWord HeatOutletPortWords{1739};
constexpr IntWord ObsoleteThermal1{1744};
constexpr IntWord ObsoleteThermal2{1745};
constexpr IntWord CheckedPair1{1750};  // copies of two host words, which the input check compares
constexpr IntWord CheckedPair2{1751};
/// For each kind of utility: three words with the offsets of the duty variables (the first variable in the host's
/// usual mode, the same in mode 6, the second variable), then the number of utilities.
constexpr IntWord HeaterUtilityOffsets{2145};
constexpr IntWord StageHeaterUtilities{2148};
constexpr IntWord PumparoundUtilityOffsets{2151};
constexpr IntWord PumparoundUtilities{2154};
constexpr IntWord StripperUtilityOffsets{2158};
constexpr IntWord StripperUtilities{2161};

// Lists of integers.
constexpr IntList InletPorts{1729};  // records of ports: first and last model variable
constexpr IntList OutletPorts{1733};
constexpr IntList HeatInletPorts{1737};
constexpr IntList HeatOutletPorts{1741};
constexpr IntList FeedPhaseMark{1760};  // per inlet, for the equation-oriented model
constexpr IntList HeaterUtilityStage{2143};
constexpr IntList PumparoundUtilityNumber{2149};
constexpr IntList StripperUtilityNumber{2155};

// Single reals.
constexpr RealWord NewtonScales{174};  // 174 to 181: NWTSCL, see eo/build/scales.h

/// HandOverMark: Due if the next calculation continues in the host's equation-oriented run, Done if the last one
/// did.
namespace HandOver {
enum : Int { Done = 1, Due = 1001 };
}

}  // namespace tower
