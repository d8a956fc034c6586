// The summary of a column section: its products, reflux and boilup by three bases, its pressures and pressure
// drops. The bottoms are what remains of the last stage's liquid after its draws; the distillate is all that
// leaves the top stage but the reflux.
//
// A summary word is a list by section. The lists of a basis follow one another in the order of SummaryRow, those
// of mass behind those of moles, those of standard liquid volume last.
#pragma once

#include "block/words/results.h"
#include "sequential/results/solved_column.h"

namespace tower {

enum class SummaryRow : Int { Distillate, Bottoms, RefluxRatio, Reflux, BoilupRatio, Boilup };
constexpr Int summaryRows = 6;

enum class SummaryBasis : Int { Mole, Mass, Volume };

constexpr RealList summaryList(SummaryBasis basis, SummaryRow row) {
    return static_cast<RealList>(DistillateMoles + static_cast<Int>(basis) * summaryRows + static_cast<Int>(row));
}

void summarizeSections(const SolvedColumn& column);

/// Reflux and boilup ratios that the next run starts from, at the ends that have a condenser or reboiler:
/// whose duty is not given as 0.
void storeRatios(const SolvedColumn& column);

}  // namespace tower
