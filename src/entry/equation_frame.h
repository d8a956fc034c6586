// Sets the host's engine to this block's property methods and to SI units while the block works on its
// equation-oriented model. The destructor restores the host's settings, even after an exception.
#pragma once

#include <array>
#include <vector>

#include "eo/model.h"
#include "eo/transfer/transfer.h"
#include "host/engine/opx_units.h"

namespace tower {

class EquationFrame {
  public:
    /// Prepares the engine for the model. Also sets the components' constants, the form of the names and the unit
    /// numbers for the engine's output.
    explicit EquationFrame(const ColumnBlock& tower);
    EquationFrame(const EquationFrame&) = delete;
    EquationFrame& operator=(const EquationFrame&) = delete;
    ~EquationFrame();

    Model model;
    /// The host's choice for ModelOption::RowOption; may be missing.
    Int rowOption = 0;
    /// Set when the variables are initialised.
    std::vector<ThermalTarget> thermalTargets;

    /// Gives the model the scale vectors of the Newton solve, 1 in every word.
    void provideScales();

  private:
    std::vector<Real> variableScales_, equationScales_;
    static constexpr Int firstUnit = static_cast<Int>(DefaultUnit::First);
    std::array<Int, static_cast<Int>(DefaultUnit::Last) - firstUnit + 1> hostUnits_;
};

}  // namespace tower
