// The parts of ZUD14P (section_defaults.cpp), and their messages.
#pragma once

#include "input/check.h"

namespace tower {

extern const Messages sectionDefaultsMessages;

/// The property options of every stage (property_sections.cpp).
void placePropertyOptions(const InputCheck&);
/// Valves and deck thickness of the tray sections, sized and rated (sizing/tray_defaults.cpp).
void completeTrays(const InputCheck&);

}  // namespace tower
