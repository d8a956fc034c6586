// A value with its slopes with respect to the unknowns on which it depends (forward-mode differentiation). The
// column's equations are written with these, so the Jacobian follows from the residuals. It is exact unless a
// stream is flashed, which gives approximate slopes. A row depends on some ten of a thousand unknowns, so this
// isn't the fixed-size dual number of the property model.
#pragma once

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>
#include <vector>

namespace devhost {

struct Slope {
    int number;  // of the unknown; it may occur more than once
    double value;
};

/// A list of slopes. Most lists are short and need no allocation: solving a column creates hundreds of thousands
/// of them.
class Slopes {
  public:
    Slopes() = default;
    Slopes(const Slopes& other) { append(other, 1); }
    Slopes(Slopes&& other) noexcept { take(other); }
    Slopes& operator=(const Slopes& other) {
        if (this == &other) return *this;
        size_ = 0;
        append(other, 1);
        return *this;
    }
    Slopes& operator=(Slopes&& other) noexcept {
        if (this != &other) take(other);
        return *this;
    }
    ~Slopes() = default;

    const Slope* begin() const { return first(); }
    const Slope* end() const { return first() + size_; }
    void push(int number, double value) {
        reserve(size_ + 1);
        first()[size_++] = {number, value};
    }
    void append(const Slopes& other, double factor) {
        const int count = other.size_;  // `other` may be this list
        reserve(size_ + count);
        for (int i = 0; i < count; ++i) {
            const Slope slope = other.first()[i];
            first()[size_++] = {slope.number, factor * slope.value};
        }
    }

  private:
    Slope* first() { return far_ ? far_.get() : near_; }
    const Slope* first() const { return far_ ? far_.get() : near_; }
    void reserve(int size) {
        if (size <= room_) return;
        const int room = std::max(size, 2 * room_);
        std::unique_ptr<Slope[]> larger(new Slope[room]);
        std::copy(begin(), end(), larger.get());
        far_ = std::move(larger);
        room_ = room;
    }
    void take(Slopes& other) {
        size_ = std::exchange(other.size_, 0);
        room_ = std::exchange(other.room_, few);
        far_ = std::move(other.far_);
        if (!far_) std::copy(other.near_, other.near_ + size_, near_);
    }

    static constexpr int few = 12;
    Slope near_[few];
    std::unique_ptr<Slope[]> far_;
    int size_ = 0, room_ = few;
};

class Expression {
  public:
    Expression() = default;
    Expression(double constant) : value(constant) {}  // NOLINT: constants mix freely with expressions

    static Expression unknown(int number, double value) {
        Expression e(value);
        e.slopes.push(number, 1);
        return e;
    }

    double value = 0;
    Slopes slopes;

    Expression& add(const Expression& b, double factor = 1) {
        value += factor * b.value;
        slopes.append(b.slopes, factor);
        return *this;
    }
    Expression& operator+=(const Expression& b) { return add(b); }
    Expression& operator-=(const Expression& b) { return add(b, -1); }

    /// Returns a function of this expression, from the function's value and its derivative.
    Expression chain(double functionValue, double derivative) const {
        Expression e(functionValue);
        e.slopes.append(slopes, derivative);
        return e;
    }

    friend Expression operator+(Expression a, const Expression& b) { return a.add(b); }
    friend Expression operator-(Expression a, const Expression& b) { return a.add(b, -1); }
    friend Expression operator*(const Expression& a, const Expression& b) {
        Expression e = a.chain(a.value * b.value, b.value);
        e.slopes.append(b.slopes, a.value);
        return e;
    }
    friend Expression operator/(const Expression& a, const Expression& b) {
        return a * b.chain(1 / b.value, -1 / (b.value * b.value));
    }
    friend Expression log(const Expression& a) { return a.chain(std::log(a.value), 1 / a.value); }
};

inline Expression sum(const std::vector<Expression>& terms) {
    Expression total;
    for (const Expression& e : terms) total += e;
    return total;
}

}  // namespace devhost
