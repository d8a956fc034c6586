// Rated trays: their checks are shared out between trays.cpp and tray_geometry.cpp.
#pragma once

#include "block/sized_section.h"
#include "input/check.h"

namespace tower {

/// Fields of a message on trays: sentence, section, main column or stripper.
inline void issueFor(const SizedSection& section, const Messages& messages, Int number) {
    messages.issue(number, {section.list.sentence, section.id(), section.owner()});
}

struct RatedTrays {
    const SizedSection& section;
    bool faulty = false;  // the caps of these trays can't be counted

    void fault(const Messages& messages, Int number) {
        issueFor(section, messages, number);
        faulty = true;
    }
};

/// Does the engineer give values only for downcomers and panels that trays with so many passes have?
void checkPanelsOfPasses(RatedTrays&);
/// Do the downcomers fit into the column, and is there a cap on each panel?
void checkPanelSizes(const InputCheck&, RatedTrays&);

}  // namespace tower
