// EQXOPT, the options of the equation-oriented model, one record for each column section; and what else the host
// answers when a model is configured.
#pragma once

#include "host/types.h"

namespace tower {

/// Words of EQXOPT. The others are the host's own.
namespace ModelOption {
enum : Int {
    DiagnosticLevel = 3,
    RowOption = 4,         // the host's choice for its flash blocks and fugacity rows
    FlashEfficiency = 7,   // handed to the host's flash blocks
    StandardVolumes = 10,  // 1: every stream has a standard-volume flow
    WaterFugacity = 29,    // 1: the vapour's fugacity coefficient of water enters the free-water rows
    NameForm = 31,         // 1: names are made of the flowsheet's stream and block names
};
}

}  // namespace tower
