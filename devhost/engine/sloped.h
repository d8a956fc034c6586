// Gives the engine's routines their derivative forms (forward-mode differentiation): each routine is a template,
// evaluated with plain numbers or with Sloped ones.
//
// A Sloped number has a slope for each of the few arguments from which it was calculated, not for each direction.
// Its derivatives in all directions are calculated only when it is stored, from these slopes and the arguments'
// derivatives (seeds). So a formula goes through the directions once for each argument, not for each operation.
#pragma once

#include <algorithm>
#include <cassert>
#include <cmath>
#include <cstring>

#include "devhost/thermo/dual.h"
#include "host/engine/derivative_form.h"

namespace devhost {

class Sloped {
  public:
    Sloped(double constant = 0) : value(constant) {}  // NOLINT: constants mix freely
    /// An argument, with its seeds for all directions.
    Sloped(double argument, const Real* seeds) : value(argument), count_(1) { terms_[0] = {seeds, 1}; }

    double value;

    friend Sloped operator+(const Sloped& a, const Sloped& b) { return {a.value + b.value, a, 1, b, 1}; }
    friend Sloped operator-(const Sloped& a, const Sloped& b) { return {a.value - b.value, a, 1, b, -1}; }
    friend Sloped operator*(const Sloped& a, const Sloped& b) {
        return {a.value * b.value, a, b.value, b, a.value};
    }
    friend Sloped operator/(const Sloped& a, const Sloped& b) {
        const double quotient = a.value / b.value;
        return {quotient, a, 1 / b.value, b, -quotient / b.value};
    }
    /// Returns a function of one argument, from its value and slope there.
    friend Sloped chain(Dual f, const Sloped& a) { return {f.value, a, f.slope, 0.0, 0}; }
    friend Sloped pow(const Sloped& a, double power) {
        const double result = std::pow(a.value, power);
        return chain(Dual(result, a.value == 0 ? 0 : power * result / a.value), a);
    }

    /// Returns the seeds of an argument. Calculated numbers have none.
    const Real* seeds() const {
        assert(count_ == 1 && terms_[0].slope == 1);
        return terms_[0].seeds;
    }

    void addSlopes(Real* __restrict to, Int directions, double weight = 1) const {
        for (int t = 0; t < count_; ++t) {
            const Real* __restrict from = terms_[t].seeds;
            const double slope = weight * terms_[t].slope;
            for (Int d = 0; d < directions; ++d) to[d] += slope * from[d];
        }
    }

  private:
    Sloped(double result, const Sloped& a, double toA, const Sloped& b, double toB)
        : value(result), count_(a.count_) {
        for (int t = 0; t < a.count_; ++t) terms_[t] = {a.terms_[t].seeds, toA * a.terms_[t].slope};
        for (int t = 0; t < b.count_; ++t) {
            int place = 0;
            while (place < count_ && terms_[place].seeds != b.terms_[t].seeds) ++place;
            assert(place < mostArguments);
            if (place == count_) terms_[count_++] = {b.terms_[t].seeds, 0};
            terms_[place].slope += toB * b.terms_[t].slope;
        }
    }

    static constexpr int mostArguments = 8;
    int count_ = 0;
    struct {
        const Real* seeds;
        double slope;
    } terms_[mostArguments];
};

inline double valueOf(double number) {
    return number;
}
inline double valueOf(const Sloped& number) {
    return number.value;
}

/// An active argument of a routine: a single number or an array. Elements count from 0.
template <class S>
struct Active;

template <>
struct Active<double> {
    Real* values;

    double operator[](Int k) const { return values[k]; }
    void set(Int k, double number) const { values[k] = number; }
    void add(Int k, double number) const { values[k] += number; }
};

template <>
struct Active<Sloped> {
    Real* values;
    Real* slopes;
    Int stride, directions;

    Sloped operator[](Int k) const { return {values[k], slopes + k * stride}; }
    void set(Int k, const Sloped& number) const {
        values[k] = 0;
        std::fill_n(slopes + k * stride, directions, 0.0);
        add(k, number);
    }
    void add(Int k, const Sloped& number) const {
        values[k] += number.value;
        number.addSlopes(slopes + k * stride, directions);
    }

    // The next three functions are for the properties of a phase, which every stage needs. They write known slopes
    // directly, without a Sloped number for the result.
    /// Sets element k to a function of two arguments.
    void set(Int k, double value, double toA, const Sloped& a, double toB, const Sloped& b) const {
        values[k] = value;
        Real* __restrict to = slopes + k * stride;
        const Real *ofA = a.seeds(), *ofB = b.seeds();
        for (Int d = 0, count = directions; d < count; ++d) to[d] = toA * ofA[d] + toB * ofB[d];
    }
    /// Sets element k to a function of `count` elements of an array, from `first` on, with a slope for each.
    void set(Int k, double value, const double* toEach, const Active& run, Int first, Int count) const {
        values[k] = value;
        const Real* seeds = run.slopes + first * run.stride;
        Real* to = slopes + k * stride;
        Int d = 0;
        for (; d + 24 <= directions; d += 24) combine<Pair, 12>(to + d, seeds + d, run.stride, toEach, count);
        for (; d + 8 <= directions; d += 8) combine<Pair, 4>(to + d, seeds + d, run.stride, toEach, count);
        for (; d < directions; ++d) combine<double, 1>(to + d, seeds + d, run.stride, toEach, count);
    }
    /// Adds a slope with respect to another argument to element k.
    void addSlope(Int k, double slope, const Sloped& argument) const {
        argument.addSlopes(slopes + k * stride, directions, slope);
    }

  private:
    /// Two directions in one register. Without this type, the compiler would pair elements of the array instead.
    using Pair [[gnu::vector_size(2 * sizeof(double))]] = double;

    /// Handles so few directions that their sums stay in registers.
    template <class Register, int registers>
    static void combine(Real* to, const Real* seeds, Int step, const double* weights, Int count) {
        constexpr int width = sizeof(Register) / sizeof(double);
        Register sum[registers] = {}, seed;
        for (Int j = 0; j < count; ++j, seeds += step)
            for (int r = 0; r < registers; ++r) {
                std::memcpy(&seed, seeds + r * width, sizeof seed);
                sum[r] += weights[j] * seed;
            }
        for (int r = 0; r < registers; ++r) std::memcpy(to + r * width, &sum[r], sizeof seed);
    }
};

/// Removes const from inputs, which are still only read.
inline Real* wordsOf(const Real& number) {
    return const_cast<Real*>(&number);
}
inline Real* wordsOf(const Real* run) {
    return const_cast<Real*>(run);
}

}  // namespace devhost

/// DEVHOST_BOTH_FORMS defines the value form and the derivative form of a host routine. BODY is a macro with the
/// routine's code. Its parameter is the macro that wraps each active argument: DEVHOST_PLAIN or DEVHOST_SLOPED.
#define DEVHOST_PLAIN(name)    \
    devhost::Active<double> {  \
        devhost::wordsOf(name) \
    }
#define DEVHOST_SLOPED(name)                                                       \
    devhost::Active<devhost::Sloped> {                                             \
        devhost::wordsOf(name), devhost::wordsOf(g_##name), ldg_##name, directions \
    }
#define DEVHOST_BOTH_FORMS(NAME, BODY) \
    void HOST_VALUE_FORM(NAME) {       \
        BODY(DEVHOST_PLAIN);           \
    }                                  \
    void HOST_DERIVATIVE_FORM(NAME) {  \
        BODY(DEVHOST_SLOPED);          \
    }
