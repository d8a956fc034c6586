// The flash block of the equation-oriented engine: it splits a stream into a vapour and a liquid part.
//
// Its rows are written once, as a template over the types of rows and variables. Numbers give the residuals,
// sloped numbers also the Jacobian, and sets of columns the pattern. So a row can't depend on an undeclared
// column.
//
// The block also has a solution with only one phase. The absent part then has no flow, and fractions in
// equilibrium with the other part. They add up to less than 1, so the condition that both parts have the same sum
// is replaced by a vapour fraction of 0 or 1.
#pragma once

#include "devhost/engine/mixture.h"

namespace devhost {

/// The variables of the flashed stream and of each part. Fractions and fugacity coefficients are arrays.
template <class Variable>
struct FlashStream {
    Variable flow, temperature, pressure, enthalpy, volume, fractions;
};
template <class Variable>
struct FlashPart : FlashStream<Variable> {
    Variable sum, fugacities;
};

/// The results of a property call for one part.
template <class Variable>
struct PartProperties {
    Variable enthalpy, volume, fugacities;
};

template <class Variable, class Property = Variable>
struct FlashVariables {
    FlashStream<Variable> stream;
    Variable vapourFraction;
    FlashPart<Variable> vapour, liquid;
    PartProperties<Property> ofVapour, ofLiquid;
};

/// Returns the number of variables of a part, or of the block. The variables are in the order vapour fraction,
/// vapour part, liquid part; the rows are in the order vapour part, liquid part, vapour fraction.
constexpr Int flashPartWords(Int components) {
    return 2 * components + 6;
}
constexpr Int flashBlockWords(Int components) {
    return 2 * flashPartWords(components) + 1;
}

struct FlashRows {
    Int enthalpy, volume;  // of the stream
    Int first;             // of the block
};

/// Writes the rows. `Rows` has set(row, value), add(row, value) and median(a, b, c); a variable gives its value
/// with [k].
template <class Rows, class Variable, class Property>
void flashBlock(Rows& rows, FlashRows at, const Mixture& mixture, const FlashVariables<Variable, Property>& v) {
    const auto vapourShare = v.vapourFraction[0];
    const auto liquidShare = 1.0 - vapourShare;
    const auto& y = v.vapour.fractions;
    const auto& x = v.liquid.fractions;
    Int row = at.first;

    const auto part = [&](const FlashPart<Variable>& p, const PartProperties<Property>& host, Range held,
                          const auto& share, const auto& componentRow) {
        rows.set(row++, p.flow[0] - share * v.stream.flow[0]);
        rows.set(row++, p.temperature[0] - v.stream.temperature[0]);
        rows.set(row++, p.pressure[0] - v.stream.pressure[0]);
        rows.set(row++, p.enthalpy[0] - host.enthalpy[0]);
        rows.set(row++, p.volume[0] - host.volume[0]);
        for (Int k = 0; k < mixture.count; ++k) rows.set(row++, componentRow(k));
        rows.set(row, p.sum[0]);
        for (Int k = held.begin; k < held.end; ++k) rows.add(row, -1.0 * p.fractions[k]);
        ++row;
        for (Int k = 0; k < mixture.count; ++k)
            rows.set(row++,
                     mixture.inBoth().holds(k) ? p.fugacities[k] - host.fugacities[k] : p.fugacities[k] - 1.0);
    };
    part(v.vapour, v.ofVapour, mixture.vapour, vapourShare, [&](Int k) {
        if (!mixture.liquid.holds(k)) return x[k];
        if (!mixture.vapour.holds(k)) return y[k];
        return y[k] * v.vapour.fugacities[k] - x[k] * v.liquid.fugacities[k];
    });
    part(v.liquid, v.ofLiquid, mixture.liquid, liquidShare,
         [&](Int k) { return v.stream.fractions[k] - vapourShare * y[k] - liquidShare * x[k]; });
    rows.set(row, rows.median(vapourShare, v.liquid.sum[0] - v.vapour.sum[0], vapourShare - 1.0));

    rows.set(at.enthalpy,
             v.stream.enthalpy[0] - vapourShare * v.vapour.enthalpy[0] - liquidShare * v.liquid.enthalpy[0]);
    rows.set(at.volume, v.stream.volume[0] - vapourShare * v.vapour.volume[0] - liquidShare * v.liquid.volume[0]);
}

}  // namespace devhost
