// The heating and cooling curves that the host was asked for since the last report::clear().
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
    /// As the tower handed them over. The outlet's enthalpy is that of its temperature and pressure.
    CurvePoint inlet, outlet;
    /// The curve's input in the order in which it came, each list as its count and its values. Only the number of
    /// points means something here.
    std::vector<Real> items = {};
    /// How the host is to flash it.
    const Int* propertyOptions = nullptr;
    Int onePhase = 0, iterationLimit = 0;
    Real tolerance = 0;
    /// In equal steps of duty and pressure, from the inlet on.
    std::vector<CurvePoint> points = {};
};

HOST_SYMBOL const std::vector<Curve>& curves();

/// The item of a curve's input in which this host keeps the number of its points.
constexpr Int curvePoints = 4;

}  // namespace devhost::report
