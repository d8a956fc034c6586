// An outlet's stream while the results steps put it together; it is written into the host's stream vector at the
// end.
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
    /// The same stream in another amount.
    void scale(Real factor);
};

/// A plain calculation leaves entropies and densities alone.
bool wantsEntropy();

void writeProduct(const ColumnBlock& tower, Int outlet, const ProductState& state);
/// Takes over what a flash has made of the outlet's stream.
void takeFlashedState(const ColumnBlock& tower, Int outlet, ProductState& state);

/// Tells the host how to flash the stream again. Kinds: 2 temperature and pressure, 3 pressure and vapour
/// fraction; the phase code counts the phases, with 10 added when free water may be one.
void recordFlash(const ColumnBlock& tower, Int outlet, Int kind, Int phaseCode);

}  // namespace tower
