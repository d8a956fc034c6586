// Completes the pressures of all stages from the pressures and pressure drops in the input.
//
// UDL14A enters the given pressures into the profile and calls PRESPROF to complete it. The host then applies the
// pressure drops that are given for ranges of stages.
#pragma once

#include "block/sections.h"
#include "host/list.h"

namespace tower {

/// Input for the missing pressures. A pressure drop that isn't given has the missing marker. The drops of a
/// section start at stage 2 if the pressure there is given, otherwise at its top.
struct PressureInput {
    List<Real> sectionDrop;  // per section: down to its bottom; overrides stageDrop
    List<Real> stageDrop;    // per section: for each stage
    List<Int> returnStages;  // per stripper: the main-column stage that its vapour enters
};

/// Completes the pressures of all stages. A stripper without pressures starts from the pressure of its return
/// stage, whose number is stored in `sources`, one word per stripper. Returns 0, or -k if section k has no stages
/// or no pressure to start from.
Int PRESPROF(const Sections& sections, List<Real> pressure, const PressureInput& input, List<Int> sources);

}  // namespace tower
