// The parts of ZUD14P (section_defaults.cpp), and their messages.
#pragma once

#include "input/check.h"

namespace tower {

extern const Messages sectionDefaultsMessages;

/// Sets the property options of every stage (property_sections.cpp).
void placePropertyOptions(const InputCheck&);
/// Completes the valves of sized and rated trays, and rounds the deck thickness of rated trays to a standard gauge
/// (sizing/tray_defaults.cpp).
void completeTrays(const InputCheck&);

}  // namespace tower
