// Reads the main column's streams from the input into records.
#pragma once

#include "eo/config/configure.h"

namespace tower {

/// The furnace record must be set before.
void takeFeeds(const Model& model, const ColumnSection& column);
void takeDraws(const Configuring& run, const ColumnSection& column);
void takePumparounds(const Configuring& run, const ColumnSection& column);
void takeStrippers(const ColumnSection& column);
/// Makes feeds of pure water to the bottom of a column without reboiler steam, without a flash.
void vaporiseBottomSteam(const Configuring& run, const ColumnSection& column);

}  // namespace tower
