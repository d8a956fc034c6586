// The streams of the flowsheet. The library uses a stream's reference, the handle of its pool record. The record
// has a descriptor with the stream's id and marks, then its vector (host/streams/xst.h).
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost::streams {

/// Creates a material stream in equilibrium at T (K) and P (Pa); flows in kmol/s in the order of the components.
HOST_SYMBOL Int material(const std::string& id, const std::vector<Real>& flows, Real T, Real P);
/// Creates a material stream without values, for an outlet.
HOST_SYMBOL Int material(const std::string& id);
/// Creates a heat stream. Without a duty, its value is missing, for the library to calculate.
HOST_SYMBOL Int heat(const std::string& id, Real duty);
HOST_SYMBOL Int heat(const std::string& id);

HOST_SYMBOL std::string id(Int stream);
HOST_SYMBOL bool isMaterial(Int stream);
/// Whether the values of a stream are known, not missing.
HOST_SYMBOL bool calculated(Int stream);

struct Material {
    std::vector<Real> flows;  // kmol/s per component
    Real total = 0, T = 0, P = 0;
    Real enthalpy = 0;  // W, of the whole stream
    Real vapourFraction = 0;
    Real entropy = 0, density = 0, molarMass = 0;  // J/(kg K), kg/m3, kg/kmol
    Real massFlow() const { return total * molarMass; }
};
HOST_SYMBOL Material read(Int stream);
HOST_SYMBOL Real duty(Int stream);
HOST_SYMBOL void setFlows(Int stream, const std::vector<Real>& flows, Real T, Real P);
HOST_SYMBOL void setDuty(Int stream, Real duty);

}  // namespace devhost::streams
