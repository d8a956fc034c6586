/*
 * Computes the weight that a specification's deviation gets in the solver, from the square root of
 * the given weight and either a tolerance that depends on kind and target or, for temperatures and
 * the like, the scale alone.
 */
#include "sequential/specifications/spec_weight.h"

#include <cmath>

#include "host/hdb.h"

namespace tower {

namespace {

/// Returns the tolerance for a fraction: 0.005, and less near 0 and 1.
Real fractionTolerance(Real target) {
    Real tolerance = target >= 0.05 ? 0.005 : 0.1 * target;
    if (target > 0.95) tolerance = 0.1 * (1 - target);
    // A target of exactly 0 or 1 makes the tolerance 0, and a weight of 0 would cancel the
    // specification.
    return tolerance == 0 ? 1e-6 : tolerance;
}

}  // namespace

Real defaultSpecScale(SpecKind kind, Basis basis, Real target) {
    if (std::abs(target) > zeroTolerance()) return std::abs(target);
    return kind == SpecKind::DutyOrFlow && basis == Basis::None ? 1e6 : 1;
}

std::optional<Real> specWeight(DesignSpecType type, Real target, Real scale, Real givenWeight) {
    const Real root = std::sqrt(givenWeight);
    // With the default scale, the target's size cancels: target 250, scale 250 and given weight 4
    // yield 0.01 * 2 = 0.02.
    const Real relative = 0.01 * std::abs(target) * root / scale;
    const bool duty = type.basis == Basis::None;  // duties may be negative
    switch (type.kind) {
        case SpecKind::Fraction:
        case SpecKind::Recovery:
        case SpecKind::Overflash:
            if (target < 0 || target > 1) return std::nullopt;
            // The scale replaces a target of 0, which can't be a divisor.
            return root * fractionTolerance(target) / (target == 0 ? scale : target);
        case SpecKind::DutyOrFlow:
            if (target < 0 && !duty) return std::nullopt;
            return target == 0 ? 0.01 * scale : relative;
        case SpecKind::Ratio:
            if (target < 0 && !duty) return std::nullopt;
            return relative;
        case SpecKind::Property:
            return target == 0 ? 0.01 * root : relative;
        case SpecKind::Temperature:
        case SpecKind::CurvePoint:
        case SpecKind::Assay:
        case SpecKind::Gap:
            break;
    }
    return root / scale;
}

}  // namespace tower
