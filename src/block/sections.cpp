/*
 * Converts between global stage numbers and places within a section by walking the
 * stages-per-section list from section 1. No sums are kept between calls.
 */
#include "block/sections.h"

#include "host/hdb.h"

namespace tower {

// Section 1 gives 0, and a section one past the last gives the total.
Int Sections::offset(Int section) const {
    Int before = 0;
    for (Int k = 1; k < section; ++k) before += stages_[k];
    return before;
}

// Takes off each section's stages until the rest fits. With 10 main stages, one stripper of 4 and
// a furnace stage, 12 is stage 2 of the stripper and 15 is the furnace.
std::optional<StagePlace> Sections::decode(Int global) const {
    Int stage = global;
    for (Int section = 1; section <= strippers_ + 1; ++section) {
        if (stage <= stages(section)) {
            if (section == 1) return StagePlace{StagePlace::MainColumn, 0, stage};
            return StagePlace{StagePlace::Stripper, section - 1, stage};
        }
        stage -= stages(section);
    }
    if (hasFurnaceStage() && stage == 1) return StagePlace{StagePlace::FurnaceStage, 0, 1};
    return std::nullopt;
}

Int Sections::ofStripper(Int stripper) const {
    if (!given(stripper)) return 1;
    return stripper >= 0 && stripper <= strippers_ ? stripper + 1 : 0;
}

void EQXIDXDC(const Sections& sections, Int last, Int stage, Int& kind, Int& section, Int& position) {
    const auto place = sections.decode(stage);
    // A furnace stage is only reported if it is also the highest stage number.
    if (!place || (place->kind == StagePlace::FurnaceStage && stage != last)) return;
    kind = place->kind;
    // In the main column, the position is the global number, which the caller has already stored in `position`.
    if (place->kind == StagePlace::Stripper) section = place->number;
    if (place->kind != StagePlace::MainColumn) position = place->stage;
}

}  // namespace tower
