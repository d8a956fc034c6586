// The evaluation of rows with plain numbers, which gives their residuals. README.md lists the functions that a row
// may call. eo/derivatives/forward.h is the evaluation with derivatives.
#pragma once

#include "eo/residuals/host_call.h"
#include "host/list.h"

namespace tower {

class Values {
  public:
    using Number = Real;

    Values(List<Real> variables, List<Real> residuals) : variables_(variables), residuals_(residuals) {}

    Real x(Int variable) const { return variables_[variable]; }
    Real value(Int variable) const { return variables_[variable]; }
    Real read(Active<const Real> array, Int word = 1) const { return array[word]; }
    Number number(Real value = 0) const { return value; }
    static Real valueOf(Real number) { return number; }

    void row(Int row, Real residual) const { residuals_[row] = residual; }
    void add(Int row, Real term) const { residuals_[row] += term; }
    void subtract(Int row, Real term) const { residuals_[row] -= term; }

    Active<const Real> active(Int variable) const { return {&variables_[variable]}; }
    const Real& passive(Int variable) const { return variables_[variable]; }
    static Active<Real> cell(Number& number) { return {&number}; }
    Active<Real> rows() const { return {residuals_.data()}; }
    /// Returns an array of the property calls, which has no derivatives here.
    Active<Real> withDerivatives(Real* values, Int) { return {values}; }

    template <class ValueForm, class DerivativeForm, class... Arguments>
    void call(ValueForm& routine, DerivativeForm&, Arguments&&... arguments) const {
        hostCall::invoke<false>(routine, std::forward<Arguments>(arguments)...);
    }

  private:
    List<Real> variables_, residuals_;
};

}  // namespace tower
