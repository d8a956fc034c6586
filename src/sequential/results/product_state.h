// An outlet's stream while the results steps calculate it. writeProduct stores it in the host's stream vector.
#pragma once

#include "sequential/results/portion.h"

namespace tower {

struct ProductState {
    Fractions flows;  // molar, by column component
    Portion matter;
    Real temperature = missingReal();
    Real pressure = missingReal();
    Real vapourFraction = 0;

    static ProductState of(const Fractions& fractions, const Portion& matter, Real temperature, Real pressure,
                           Real vapourFraction);
    void mix(const Fractions& fractions, const Portion& matter);
    /// Multiplies the flow by a factor.
    void scale(Real factor);
};

/// False for Calculation::Full, which doesn't write entropies and densities.
bool wantsEntropy();

void writeProduct(const ColumnBlock& tower, Int outlet, const ProductState& state);
/// Reads the results of a flash from the outlet's stream.
void takeFlashedState(const ColumnBlock& tower, Int outlet, ProductState& state);

/// Stores how the host can repeat the stream's flash. Kinds: 2 temperature and pressure, 3 pressure and vapour
/// fraction. The phase code is the number of phases, 1 or 2, plus 10 with free water (FlashPhases).
void recordFlash(const ColumnBlock& tower, Int outlet, Int kind, Int phaseCode);

}  // namespace tower
