// EQXOPT: the options of the equation-oriented model, one record for each column section.
#pragma once

#include "host/types.h"

namespace tower {

/// Words of EQXOPT that the library uses. The other words are for the host.
namespace ModelOption {
enum : Int {
    DiagnosticLevel = 3,
    RowOption = 4,         // the host's choice for its flash blocks and fugacity rows
    FlashEfficiency = 7,   // passed to the host's flash blocks
    StandardVolumes = 10,  // 1: the model has standard-volume flows
    WaterFugacity = 29,    // 1: the free-water rows include the vapour's fugacity coefficient of water
    NameForm = 31,         // 1: names contain the ids of streams, pumparounds and strippers
};
}

}  // namespace tower
