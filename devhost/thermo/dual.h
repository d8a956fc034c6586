// A number that carries its derivatives along, so that a property written once gives its value and its slope.
#pragma once

#include <array>
#include <cmath>
#include <cstddef>

namespace devhost {

/// A value with its derivatives to N independent variables (forward mode).
template <std::size_t N = 1>
struct Dual {
    double value = 0;
    std::array<double, N> slope{};

    constexpr Dual() = default;
    constexpr Dual(double constant) : value(constant) {}  // NOLINT: constants mix freely with duals

    /// The independent variable number `which` (from 0) at this value.
    static constexpr Dual variable(double value, std::size_t which = 0) {
        Dual x(value);
        x.slope[which] = 1;
        return x;
    }

    Dual& operator+=(const Dual& b) { return *this = *this + b; }
    Dual& operator-=(const Dual& b) { return *this = *this - b; }
    Dual& operator*=(const Dual& b) { return *this = *this * b; }
    Dual& operator/=(const Dual& b) { return *this = *this / b; }

    friend Dual operator+(const Dual& a, const Dual& b) { return combine(a.value + b.value, a, 1, b, 1); }
    friend Dual operator-(const Dual& a, const Dual& b) { return combine(a.value - b.value, a, 1, b, -1); }
    friend Dual operator-(const Dual& a) { return chain(-a.value, a, -1); }
    friend Dual operator*(const Dual& a, const Dual& b) {
        return combine(a.value * b.value, a, b.value, b, a.value);
    }
    friend Dual operator/(const Dual& a, const Dual& b) {
        const double q = a.value / b.value;
        return combine(q, a, 1 / b.value, b, -q / b.value);
    }
    friend bool operator<(const Dual& a, const Dual& b) { return a.value < b.value; }
    friend bool operator>(const Dual& a, const Dual& b) { return a.value > b.value; }

    friend Dual exp(const Dual& a) { return chain(std::exp(a.value), a, std::exp(a.value)); }
    friend Dual log(const Dual& a) { return chain(std::log(a.value), a, 1 / a.value); }
    friend Dual sqrt(const Dual& a) {
        const double root = std::sqrt(a.value);
        return chain(root, a, 0.5 / root);
    }

  private:
    static Dual chain(double value, const Dual& a, double da) {
        Dual r(value);
        for (std::size_t i = 0; i < N; ++i) r.slope[i] = da * a.slope[i];
        return r;
    }
    static Dual combine(double value, const Dual& a, double da, const Dual& b, double db) {
        Dual r(value);
        for (std::size_t i = 0; i < N; ++i) r.slope[i] = da * a.slope[i] + db * b.slope[i];
        return r;
    }
};

/// The plain value, whatever scalar a formula was run with.
constexpr double plain(double x) {
    return x;
}
template <std::size_t N>
constexpr double plain(const Dual<N>& x) {
    return x.value;
}

}  // namespace devhost
