// A dual number for forward-mode differentiation: a property that is written once gives its value and its slope.
#pragma once

#include <cmath>

namespace devhost {

/// A value with its derivative with respect to one variable.
struct Dual {
    double value, slope;

    constexpr Dual(double v, double s = 0) : value(v), slope(s) {}  // NOLINT: constants mix freely with duals
    /// Returns the variable itself, with slope 1.
    static constexpr Dual variable(double value) { return {value, 1}; }

    friend Dual operator+(Dual a, Dual b) { return {a.value + b.value, a.slope + b.slope}; }
    friend Dual operator-(Dual a, Dual b) { return {a.value - b.value, a.slope - b.slope}; }
    friend Dual operator*(Dual a, Dual b) { return {a.value * b.value, a.slope * b.value + a.value * b.slope}; }
    friend Dual operator/(Dual a, Dual b) {
        const double q = a.value / b.value;
        return {q, (a.slope - q * b.slope) / b.value};
    }
    friend Dual exp(Dual a) { return {std::exp(a.value), a.slope * std::exp(a.value)}; }
    friend Dual log(Dual a) { return {std::log(a.value), a.slope / a.value}; }
};

}  // namespace devhost
