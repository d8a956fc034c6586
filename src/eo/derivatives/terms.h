// Arithmetic with derivatives, as expression templates: a row's derivatives cost only a few times as much as its
// value.
//
// An operator calculates its value and its two partial derivatives, and stores its operands; it doesn't loop over
// directions. When the row is written, addTo() applies the chain rule down to the variables. A variable changes in
// only one direction, so it adds to one word; only host results and stored Numbers need a loop.
//
// A term refers to the Numbers and host results in it: don't use it after they have changed or no longer exist.
#pragma once

#include <algorithm>
#include <type_traits>

#include "host/engine/derivative_form.h"

namespace tower::terms {

struct Constant {
    Real value;
    void addTo(Real*, Int, Real) const {}
};

struct Variable {
    Real value;
    Int direction;  // from 0; outside the range if another pass has its group
    void addTo(Real* sum, Int directions, Real weight) const {
        if (direction >= 0 && direction < directions) sum[direction] += weight;
    }
};

/// A value whose derivatives are in memory.
struct Stored {
    Real value;
    const Real* derivatives;
    void addTo(Real* __restrict sum, Int directions, Real weight) const {
        const Real* __restrict own = derivatives;
        for (Int d = 0; d < directions; ++d) sum[d] += weight * own[d];
    }
    void writeTo(Real* __restrict sum, Int directions, Real weight) const {
        const Real* __restrict own = derivatives;
        for (Int d = 0; d < directions; ++d) sum[d] = weight * own[d];
    }
};

/// A term that writes every direction, so the result needn't be cleared before.
template <class T>
concept Dense = requires(const T& term, Real* sum) {
    term.writeTo(sum, Int{}, Real{});
};

template <class A, class B>
struct Operation {
    Real value, byA, byB;
    A a;
    B b;
    void addTo(Real* sum, Int directions, Real weight) const {
        a.addTo(sum, directions, weight * byA);
        b.addTo(sum, directions, weight * byB);
    }
    void writeTo(Real* sum, Int directions, Real weight) const requires(Dense<A> || Dense<B>) {
        if constexpr (Dense<A>) {
            a.writeTo(sum, directions, weight * byA);
            b.addTo(sum, directions, weight * byB);
        } else {
            b.writeTo(sum, directions, weight * byB);
            a.addTo(sum, directions, weight * byA);
        }
    }
};

/// Stores the term's derivatives and returns its value.
template <class T>
Real store(const T& term, Real* derivatives, Int directions) {
    if constexpr (Dense<T>) {
        term.writeTo(derivatives, directions, 1);
    } else {
        std::fill_n(derivatives, directions, 0.0);
        term.addTo(derivatives, directions, 1);
    }
    return term.value;
}

template <class T>
concept Term = requires(const T& term, Real* sum) {
    term.addTo(sum, Int{}, Real{});
};

class Number;
inline Constant termOf(Real value) {
    return {value};
}
inline Stored termOf(const Number& number);
template <Term T>
const T& termOf(const T& term) {
    return term;
}

/// A quantity that several rows use, a running sum, or a result of the host. Words beyond the directions in use
/// are never touched.
class Number {
  public:
    template <class T>
    Number(Int directions, const T& start) : directions_(directions) {
        value = store(termOf(start), derivatives, directions_);
    }
    Number(const Number& other) : value(other.value), directions_(other.directions_) {
        std::copy_n(other.derivatives, directions_, derivatives);
    }
    Number& operator=(const Number&) = delete;

    /// The right side must not contain the number itself.
    void operator+=(const auto& other) { add(termOf(other), 1); }
    void operator-=(const auto& other) { add(termOf(other), -1); }

    Real value = 0;
    Real derivatives[maxDirections];

  private:
    void add(const auto& term, Real sign) {
        value += sign * term.value;
        term.addTo(derivatives, directions_, sign);
    }

    Int directions_;
};

inline Stored termOf(const Number& number) {
    return {number.value, number.derivatives};
}

template <class T>
concept Differentiable = Term<T> || std::is_same_v<T, Number>;
template <class A, class B>
concept Operands = Differentiable<A> || Differentiable<B>;

template <class A, class B>
auto operation(Real value, Real byA, Real byB, const A& a, const B& b) {
    using TermA = std::decay_t<decltype(termOf(a))>;
    using TermB = std::decay_t<decltype(termOf(b))>;
    return Operation<TermA, TermB>{value, byA, byB, termOf(a), termOf(b)};
}

template <class A, class B>
requires Operands<A, B>
auto operator+(const A& a, const B& b) {
    return operation(termOf(a).value + termOf(b).value, 1, 1, a, b);
}
template <class A, class B>
requires Operands<A, B>
auto operator-(const A& a, const B& b) {
    return operation(termOf(a).value - termOf(b).value, 1, -1, a, b);
}
template <class A, class B>
requires Operands<A, B>
auto operator*(const A& a, const B& b) {
    const Real u = termOf(a).value, v = termOf(b).value;
    return operation(u * v, v, u, a, b);
}
template <class A, class B>
requires Operands<A, B>
auto operator/(const A& a, const B& b) {
    const Real v = termOf(b).value, quotient = termOf(a).value / v;
    return operation(quotient, 1 / v, -quotient / v, a, b);
}

}  // namespace tower::terms
