// The summary of a column section: products, reflux and boilup on three bases, pressures and pressure drops. The
// bottoms are the last stage's liquid without its draws; the distillate is the total flow out of the top stage
// without the reflux.
//
// Each summary value is a list by section. The lists are in the order of SummaryRow, first for moles, then for
// mass, then for standard liquid volume.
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

/// Stores the molar reflux and boilup ratios for the report and the results browser. They are missing for an end
/// whose duty is specified as 0, and for a section with one stage.
void storeRatios(const SolvedColumn& column);

}  // namespace tower
