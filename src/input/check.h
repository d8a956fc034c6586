// The input check: the first thing that a process engineer meets.
//
// The host calls TOWR_ZUDL14 when it takes a block's input in. The steps below read that input across its
// sentences and report every fault as a numbered message; they don't stop at the first one, so that one check
// shows all there is to mend. An input without fault is then completed (defaults.cpp, sections/): defaults, and
// the lists that every run reads. An input with a fault stays as it is.
//
// sections/ checks and completes what is given by ranges of stages, sizing/ what is given about trays and
// packings.
#pragma once

#include <string>
#include <vector>

#include "block/column_block.h"
#include "host/messages.h"

namespace tower {

/// A column, stripper or pumparound as messages name it: by its label, or else by its number. The texts for the
/// two differ in quotes and blanks, so message tables hold both (see Naming).
struct Owner {
    Field name;
    Int variant;
};
enum Naming : Int { ByNumber = 0, ByLabel = 1 };

/// Modes of the free-water option.
namespace Water {
enum : Int { Free = 1, Dirty = 2 };
}

/// The host's arguments that the steps need, by name.
struct InputArguments {
    const Int& handle;
    Int* options;                // the status vector of a run (StatusWord)
    const Int* propertyOptions;  // the block's property option set, six words
    const Int& intLength;
    const Int& inlets;  // material, then heat and work
    const Int* inletList;
    const Int& outlets;
    const Int* outletList;
    const Int& heatInlets;
    const Int& heatOutlets;
};

/// What the steps of one check share.
struct InputCheck {
    InputCheck(const InputArguments& arguments, const BlockInput& input);

    const InputArguments host;
    const BlockInput tower;

    const Int materialInlets;   // NMATIN
    const Int materialOutlets;  // NMATOUT
    const Int strippers;        // never negative
    const Int sections;         // NSEC: main column, strippers, and a furnace with a stage of its own
    bool equationRun = false;   // EORUN
    bool full = false;          // the host wants messages: it asks once quietly before

    /// A fault was found: nothing is written into the block.
    bool failed = false;

    // What the feeds bring, for the steps behind them.
    bool heatEntersTop = false, heatEntersBottom = false;
    std::vector<bool> connected, fed;  // by section, from 0: does it belong to the tower, does anything enter it

    Int freeWaterMode() const { return host.options[static_cast<Int>(StatusWord::FreeWater) - 1]; }
    bool freeWater() const { return freeWaterMode() == Water::Free; }

    /// Prints a message of the check itself; one that would bypass the block makes the check fail.
    void report(const Messages& messages, Int number, std::initializer_list<Field> fields = {}, Int variant = 0);

    Owner mainColumn() const;  // "MAIN COLUMN" without a label
    Owner stripper(Int number) const;
    Owner pumparound(Int number) const;
    Field inletId(Int number) const;  // 8 characters
    Field outletId(Int number) const;
};

// The steps in their order. Each reads one subject's sentences and reports what is wrong with them; where the file
// has another name than the subject, it stands behind.
void checkCondenser(InputCheck&);  // column_specifications.cpp
void checkFeeds(InputCheck&);
void checkProducts(InputCheck&);
void checkColumnSpecifications(InputCheck&);
void checkStrippers(InputCheck&);
void checkFurnace(InputCheck&);  // strippers.cpp
void checkPumparounds(InputCheck&);
void checkPressures(InputCheck&);  // estimates.cpp
void checkVaries(InputCheck&);
void ZUDL14S(InputCheck&);              // sections/: specifications, free water and heating curves
void ZSARFL(InputCheck&);               // sizing/: the strippers' sizing tables as compact lists
void ZSARCK(InputCheck&);               // sizing/: trays and packings
void checkProfiles(InputCheck&);        // options.cpp
void keepObsoleteOptions(InputCheck&);  // options.cpp
void ZUD14D(InputCheck&);               // sections/: thermal efficiencies
void markFreeWater(const InputCheck&);  // host_outlets.cpp

// What completes an input without fault.
void writeDefaults(InputCheck&);  // defaults.cpp
void ZUD14P(InputCheck&);         // sections/: property sections and defaults of tray sections
/// Tells the host which outlets leave a stage together.
void groupOutlets(const InputCheck&);  // host_outlets.cpp

}  // namespace tower
