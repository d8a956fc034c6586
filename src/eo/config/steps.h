// The steps in the configuration of the main column and of the strippers.
#pragma once

#include <string_view>
#include <vector>

#include "eo/config/configure.h"

namespace tower {

extern const Messages columnConfigurationMessages, stripperConfigurationMessages;

/// Clears a section, sets its thermodynamic interface to SI units and the count of errors to 0.
void EQXCFGIN(const Model& model, const ColumnSection& section);
void setThermoOption(const Model& model, const ColumnSection& section, std::string_view option,
                     std::string_view value);
constexpr IntList waterMethodWords[] = {configuration::DryStageMethods, configuration::StripperMethods,
                                        configuration::WetStageMethods};
constexpr Int methodNotSet = -999;
/// Returns an empty record of the feed table.
FeedRecord blankFeed();
DrawRecord drawFrom(Int stage, DrawRecord::Type type = DrawRecord::Product, Int target = 0);

/// Returns the number of slots in a table that the input may fill: all except one.
template <class Item>
Int limitOf(const Items<Item>& table) {
    return table.slots() - 1;
}

/// Configures the condenser flag, heaters, coolers and duty list of the main column.
void configureHeat(const Configuring& run);
bool hasReboiler(const BlockInput& tower);

/// Configures the rated sections, and selects the stages that have a pressure variable.
void configurePressures(const ColumnSection& section);
/// Fills the tables of stage, component and thermal efficiencies. The feeds, draws and pumparounds from the
/// section's input must be set before.
void configureEfficiencies(const Configuring& run, const ColumnSection& section);

/// Returns the flash code of the bottoms that a stripper returns: two phases if the last solution heated them.
Int bottomsReturnPhase(const ColumnBlock& tower, Int stripper);
/// Returns the stages of the main column that feed a stripper in addition to its draw stage.
std::vector<Int> furtherFeedStages(const BlockInput& tower, Int stripper);
/// Appends the streams that run inside the tower, and gives each stream its first variable.
void EQXCFGEX(const Model& model, const ColumnSection& section);
void listRecords(const ColumnSection& section, Int unit);

/// Adds the section's variables, equations and nonzeros to its size record.
void EQXSECSZ(const Model& model, const ColumnSection& section);
void listSizes(std::string_view title, const Counts& counts, Int unit);

}  // namespace tower
