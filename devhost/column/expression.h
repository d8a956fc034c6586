// A value with its slopes to the few unknowns it depends on: the rows of the column's equations are built from
// these, so that residual and Jacobian can't drift apart. A column has a thousand unknowns and a row depends on
// ten of them; that is why this is not the fixed-size dual number of the property model.
#pragma once

#include <cmath>
#include <utility>
#include <vector>

namespace devhost {

class Expression {
  public:
    using Slope = std::pair<int, double>;  // unknown, derivative; an unknown may occur more than once

    Expression() = default;
    Expression(double constant) : value(constant) {}  // NOLINT: constants mix freely with expressions

    static Expression unknown(int number, double value) {
        Expression e(value);
        e.slopes.emplace_back(number, 1.0);
        return e;
    }

    double value = 0;
    std::vector<Slope> slopes;

    Expression& add(const Expression& b, double factor = 1) {
        value += factor * b.value;
        slopes.reserve(slopes.size() + b.slopes.size());
        for (const auto& [number, slope] : b.slopes) slopes.emplace_back(number, factor * slope);
        return *this;
    }
    Expression& operator+=(const Expression& b) { return add(b); }
    Expression& operator-=(const Expression& b) { return add(b, -1); }

    /// Of a function of this value: its value and its derivative.
    Expression chain(double functionValue, double derivative) const {
        Expression e(functionValue);
        e.slopes.reserve(slopes.size());
        for (const auto& [number, slope] : slopes) e.slopes.emplace_back(number, derivative * slope);
        return e;
    }

    friend Expression operator+(Expression a, const Expression& b) { return a.add(b); }
    friend Expression operator-(Expression a, const Expression& b) { return a.add(b, -1); }
    friend Expression operator*(const Expression& a, const Expression& b) {
        Expression e = a.chain(a.value * b.value, b.value);
        for (const auto& [number, slope] : b.slopes) e.slopes.emplace_back(number, a.value * slope);
        return e;
    }
    friend Expression operator/(const Expression& a, const Expression& b) {
        return a * b.chain(1 / b.value, -1 / (b.value * b.value));
    }
    friend Expression log(const Expression& a) { return a.chain(std::log(a.value), 1 / a.value); }
};

}  // namespace devhost
