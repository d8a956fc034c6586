// The pressure of every stage, from the few pressures and pressure drops that an engineer gives.
//
// UDL14A enters what is given into the profile and calls PRESPROF to complete it; the host's pressure-drop
// segments refine it afterwards.
#pragma once

#include "block/sections.h"
#include "host/list.h"

namespace tower {

/// What is known about the pressures. Reals that are not given hold the missing marker.
struct PressureInput {
    List<Real> sectionDrop;  // per section: over all its stages; wins over ...
    List<Real> stageDrop;    // ... the drop per stage
    List<Int> returnStages;  // per stripper: the main-column stage that takes its vapour
};

/// Completes the pressures of all stages. A stripper without any pressure starts from that of its return stage,
/// which is noted in `sources`, one word per stripper. Answers 0, or -k when section k has no pressure to start
/// from.
Int PRESPROF(const Sections& sections, List<Real> pressure, const PressureInput& input, List<Int> sources);

}  // namespace tower
