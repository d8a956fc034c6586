// Reads the main column's streams from the input into records.
#pragma once

#include "eo/config/configure.h"

namespace tower {

/// Reads the feeds. The furnace record must be set before.
void takeFeeds(const Model& model, const ColumnSection& column);
void takeDraws(const Configuring& run, const ColumnSection& column);
void takePumparounds(const Configuring& run, const ColumnSection& column);
void takeStrippers(const ColumnSection& column);
/// In a column without reboiler, treats pure water that is fed to the bottom as steam, without a flash.
void vaporiseBottomSteam(const Configuring& run, const ColumnSection& column);

}  // namespace tower
