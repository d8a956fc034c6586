// Rated trays. Their checks are divided between trays.cpp and tray_geometry.cpp.
#pragma once

#include "block/sized_section.h"
#include "input/check.h"

namespace tower {

/// Issues a message on trays, with the fields sentence, section, main column or stripper.
inline void issueFor(const SizedSection& section, const Messages& messages, Int number) {
    messages.issue(number, {section.list.sentence, section.id(), section.owner()});
}

struct RatedTrays {
    const SizedSection& section;
    bool faulty = false;  // has a fault, so the caps can't be counted

    void fault(const Messages& messages, Int number) {
        issueFor(section, messages, number);
        faulty = true;
    }
};

/// Checks that the input has values only for the downcomers and panels of trays with this number of passes.
void checkPanelsOfPasses(RatedTrays&);
/// Checks that the downcomers fit into the column, and that bubble-cap trays have a cap on each panel.
void checkPanelSizes(const InputCheck&, RatedTrays&);

}  // namespace tower
