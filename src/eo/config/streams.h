// The streams of the main column that the input names, as records.
#pragma once

#include "eo/config/configure.h"

namespace tower {

/// Needs the furnace record.
void takeFeeds(const Model& model, const ColumnSection& column);
void takeDraws(const Configuring& run, const ColumnSection& column);
void takePumparounds(const Configuring& run, const ColumnSection& column);
void takeStrippers(const ColumnSection& column);
/// Water that strips the bottom of a column without reboiler is steam, whatever a flash would make of it.
void vaporiseBottomSteam(const Configuring& run, const ColumnSection& column);

}  // namespace tower
