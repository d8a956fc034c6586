// The evaluation of rows together with their derivatives in the directions of one pass (forward-mode
// differentiation). It has the same functions as eo/residuals/values.h; the arithmetic is in terms.h.
#pragma once

#include "eo/derivatives/terms.h"
#include "eo/residuals/host_call.h"
#include "host/list.h"

namespace tower {

/// One pass: direction d, from 0, changes every variable of group `groupsBefore` + d + 1 by 1.
struct Pass {
    Int directions;
    Int groupsBefore;
    List<Int> groupOf;             // by variable
    Active<const Real> variables;  // with the directions as derivatives, for the host's routines
    Active<Real> rows;
    Real* scratch;  // for the derivatives of the property calls' arrays
};

class Forward {
  public:
    using Number = terms::Number;

    /// Throws std::length_error at more than maxDirections.
    explicit Forward(const Pass& pass);

    terms::Variable x(Int variable) const {
        return {value(variable), pass_.groupOf[variable] - pass_.groupsBefore - 1};
    }
    Real value(Int variable) const { return pass_.variables[variable]; }
    terms::Stored read(Active<const Real> array, Int word = 1) const {
        return {array[word], array.from(word).derivatives};
    }
    Number number() const { return number(0.0); }
    Number number(const auto& start) const { return {pass_.directions, start}; }
    static Real valueOf(const auto& term) { return terms::termOf(term).value; }

    void row(Int row, const auto& residual) const {
        const Active<Real> target = pass_.rows.from(row);
        target[1] = terms::store(terms::termOf(residual), target.derivatives, pass_.directions);
    }
    void add(Int row, const auto& term) const { change(row, terms::termOf(term), 1); }
    void subtract(Int row, const auto& term) const { change(row, terms::termOf(term), -1); }

    Active<const Real> active(Int variable) const { return pass_.variables.from(variable); }
    const Real& passive(Int variable) const { return pass_.variables[variable]; }
    static Active<Real> cell(Number& number) { return {&number.value, number.derivatives, maxDirections}; }
    Active<Real> rows() const { return pass_.rows; }
    /// Returns an array with space for its derivatives in the pass's scratch area.
    Active<Real> withDerivatives(Real* values, Int words) {
        const Int leading = pass_.rows.leading;
        return {values, std::exchange(pass_.scratch, pass_.scratch + words * leading), leading};
    }

    template <class ValueForm, class DerivativeForm, class... Arguments>
    void call(ValueForm&, DerivativeForm& routine, Arguments&&... arguments) const {
        hostCall::invoke<true>(routine, pass_.directions, std::forward<Arguments>(arguments)...);
    }

  private:
    void change(Int row, const auto& term, Real sign) const {
        const Active<Real> target = pass_.rows.from(row);
        target[1] += sign * term.value;
        term.addTo(target.derivatives, pass_.directions, sign);
    }

    Pass pass_;
};

}  // namespace tower
