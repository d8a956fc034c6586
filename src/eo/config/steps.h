// The steps that the configurations of the main column and of the strippers are made of.
#pragma once

#include <string_view>
#include <vector>

#include "eo/config/configure.h"

namespace tower {

extern const Messages columnConfigurationMessages, stripperConfigurationMessages;

/// Empties a section and sets its thermodynamic interface to SI units. The count of errors starts at 0.
void EQXCFGIN(const Model& model, const ColumnSection& section);
void setThermoOption(const Model& model, const ColumnSection& section, std::string_view option,
                     std::string_view value);
constexpr IntList waterMethodWords[] = {configuration::DryStageMethods, configuration::StripperMethods,
                                        configuration::WetStageMethods};
constexpr Int methodNotSet = -999;
/// A slot of the feed table that nothing has been said of.
FeedRecord blankFeed();
DrawRecord drawFrom(Int stage, DrawRecord::Type type = DrawRecord::Product, Int target = 0);

/// The input may fill all slots of a table but one.
template <class Item>
Int limitOf(const Items<Item>& table) {
    return table.slots() - 1;
}

/// Condenser flag, heaters, coolers and the duty list of the main column.
void configureHeat(const Configuring& run);
bool hasReboiler(const BlockInput& tower);

/// The pressure stages and the rated sections that split them.
void configurePressures(const ColumnSection& section);
/// The three tables; needs the feeds, draws and pumparounds of the section's input.
void configureEfficiencies(const Configuring& run, const ColumnSection& section);

/// The flash code of the bottoms that a stripper returns: they may boil where the last solution heated them.
Int bottomsReturnPhase(const ColumnBlock& tower, Int stripper);
/// The stages of the main column that feed a stripper beside its draw stage.
std::vector<Int> furtherFeedStages(const BlockInput& tower, Int stripper);
/// Appends the streams that run inside the tower, and gives each stream its first variable.
void EQXCFGEX(const Model& model, const ColumnSection& section);
void listRecords(const ColumnSection& section, Int unit);

/// Adds the section's variables, equations and nonzeros to its size record.
void EQXSECSZ(const Model& model, const ColumnSection& section);
void listSizes(std::string_view title, const Counts& counts, Int unit);

}  // namespace tower
