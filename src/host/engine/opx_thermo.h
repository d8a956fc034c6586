// The thermodynamic interface of the host's equation-oriented engine: the record with its calculation options
// (EQXTHM, one for each column section), and its data of components.
#pragma once

#include "host/types.h"

namespace tower {

/// Words of EQXTHM that the library uses. The other words are for the host. If a word is -1, the host chooses the
/// option.
namespace Thermo {
enum : Int {
    Form = 1,
    Mode = 2,             // see ThermoMode
    FirstDependent = 11,  // 11 to 14: positions in the component list
    LastDependent = 12,
    FirstInLiquid = 13,   // components before it never condense
    LastInVapour = 14,    // components after it never boil
    WaterMethod = 27,     // of water's K-value: see dissolvesWater
    FugacityOption = 29,  // 1 unless the host changes it
    Viscosity = 56,       // 56 and 58: 1 if a property call also calculates this property; always set together
    SurfaceTension = 58,
    PropertyMethod = 61,  // for KTS_GET_VQMOD
    WaterPosition = 62,
    RowOption = 65,  // a copy of the model's option of the same name
};
}

/// How much a property call calculates.
namespace ThermoMode {
enum : Int { Transport = 1, OnePhase = 2, Equilibrium = 4 };
}

/// The phases in a property call or a flash.
namespace PhaseCode {
enum : Int { VapourOfFreeWater = -2, Liquid = -1, Both = 0, Vapour = 1 };
}

/// The water method "HC SOLUBILITY". With any other given method, no water dissolves in the hydrocarbon liquid.
constexpr Int solubilityMethod = 3;
constexpr bool dissolvesWater(Int method) {
    return method == solubilityMethod || method < 0;
}

}  // namespace tower

// A routine that fails increases `errors`.
extern "C" {
HOST_SYMBOL void OPX_KTSINIT(Int& errors);

/// Sets an option of the record by its keywords, for example "PRESSURE UNITS" to "PA".
HOST_SYMBOL void OPX_THERMOP(const char* handle, const Int& zero, const char* option, Int& code, const char* value,
                             Int* thermo, Int& errors, std::size_t handleLength, std::size_t optionLength,
                             std::size_t valueLength);

/// Returns the position of water in a list of components, 0 without water.
HOST_SYMBOL void OPX_WATERNDX(const Int& components, const Int* list, Int& position);

/// Returns the molar mass, standard specific gravity or normal boiling point of each component of a list.
HOST_SYMBOL void OPX_COMPMW(const Int& components, const Int* list, Real* values, Int& errors);
HOST_SYMBOL void OPX_COMPSPGR(const Int& components, const Int* list, Real* values, Int& errors);
HOST_SYMBOL void OPX_COMPNBP(const Int& components, const Int* list, Real* values, Int& errors);
}
