// The heating and cooling curves that the library has requested since the last report::clear().
#pragma once

#include <vector>

#include "block/heat_curves.h"

namespace devhost::report {

struct CurvePoint {
    Real T, P, vapourFraction;
    Real enthalpy;  // W, of the whole stream
};

struct Curve {
    tower::Exchanger exchanger;
    Int number, section, pumparound;
    Int phaseCode;
    std::vector<Real> flows;  // kmol/s per component
    Real duty;
    /// As passed by the library. The outlet's enthalpy is calculated from its temperature and pressure.
    CurvePoint inlet, outlet;
    /// The curve's input in the given order, each list as its count and its values. devhost uses only the number
    /// of points.
    std::vector<Real> items = {};
    /// The flash options for the curve.
    const Int* propertyOptions = nullptr;
    Int onePhase = 0, iterationLimit = 0;
    Real tolerance = 0;
    /// In equal steps of duty and pressure, from the inlet to the outlet.
    std::vector<CurvePoint> points = {};
};

HOST_SYMBOL const std::vector<Curve>& curves();

/// The position of the number of points in a curve's input.
constexpr Int curvePoints = 4;

}  // namespace devhost::report
