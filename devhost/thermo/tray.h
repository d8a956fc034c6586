// The hydraulics of a tray, by textbook formulas for sieve trays. devhost uses them for every kind of tray.
#pragma once

#include <cmath>
#include <numbers>

namespace devhost {

/// Flows in kg/s and densities in kg/m3.
template <class S>
struct TrayLoads {
    S liquid, vapour, liquidDensity, vapourDensity;
};

/// The dimensions of a tray that the formulas use, in m.
struct TrayShape {
    double diameter;
    double passes = 1;
    double weirHeight = 0.05;

    double area() const { return std::numbers::pi / 4 * diameter * diameter; }
    double holeArea() const { return 0.1 * area(); }
    double weirLength() const { return 0.75 * diameter * passes; }
};

template <class S>
S flowParameter(const TrayLoads<S>& loads) {
    using std::pow;
    return loads.liquid / loads.vapour * pow(loads.vapourDensity / loads.liquidDensity, 0.5);
}

/// Returns the vapour load in m3/s: the volume flow, corrected for the densities of both phases (Souders and
/// Brown).
template <class S>
S reducedVapour(const S& volumeFlow, const S& liquidDensity, const S& vapourDensity) {
    using std::pow;
    return volumeFlow * pow(vapourDensity / (liquidDensity - vapourDensity), 0.5);
}

/// Returns the vapour load per net area (all but one downcomer), in m/s, at which trays with this spacing (m)
/// flood. It is a fit of Fair's chart, which holds for a surface tension of 0.02 N/m.
inline double floodingCapacity(double flowParameter, double surfaceTension, double spacing) {
    const double chart =
        0.0105 + 0.1496 * std::pow(spacing, 0.755) * std::exp(-1.463 * std::pow(flowParameter, 0.842));
    return chart * std::pow(surfaceTension / 0.02, 0.2);
}

template <class S>
struct TrayDrop {
    S total, dry;  // Pa
    S liquidHead;  // m of clear liquid
};

/// Returns the pressure drop of the vapour in the holes and in the aerated liquid, whose height follows from the
/// weir and the crest over it.
template <class S>
TrayDrop<S> trayDrop(const TrayShape& tray, const TrayLoads<S>& loads, const S& aeration) {
    using std::pow;
    const S massFlux = loads.vapour / tray.holeArea();
    const S dry = 0.9 * massFlux * massFlux / loads.vapourDensity;
    const S overWeir = loads.liquid / (loads.liquidDensity * tray.weirLength());
    const S crest = 0.664 * pow(overWeir * overWeir, 1.0 / 3);
    const S head = 0.6 * aeration * (tray.weirHeight + crest);
    return {dry + 9.80665 * loads.liquidDensity * head, dry, head};
}

}  // namespace devhost
