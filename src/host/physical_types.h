// The host's types of physical quantities. Every model variable has a type, and the type of a value determines its
// conversion to the engineer's units.
#pragma once

#include "host/types.h"

namespace tower::PhysicalType {

enum : Int {
    None = 0,
    Area = 1,
    Factor = 2,        // never converted
    EnthalpyFlow = 9,  // Assumed: the meaning of 9 and 19, which a report factor scales like flows and duties
    MassFlow = 10,
    MoleFlow = 11,
    VolumeFlow = 12,  // actual and standard
    Duty = 13,
    Length = 17,
    Power = 19,
    Pressure = 20,
    SurfaceTension = 21,
    Temperature = 22,
    Velocity = 25,
    Viscosity = 26,
    Volume = 27,
    TemperatureDifference = 31,
    MolarDensity = 37,
    Density = 38,
    MolarEnthalpy = 39,
    MolarVolume = 43,
    Dimensionless = 44,
    AreaPerVolume = 67,
    PressureDropPerHeight = 74,
    PressureDrop = 75,
    PackingFactor = 76,
    CountPerArea = 78,
    FlowPerLength = 84,
    ComponentFraction = 85,
};

}  // namespace tower::PhysicalType
