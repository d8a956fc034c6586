// The input check finds the faults in a block's input, and completes the input.
//
// The host calls TOWR_ZUDL14 when it reads a block's input. Each step below checks one subject and reports its
// faults as numbered messages. A fault doesn't stop the check, so the engineer sees the faults of all subjects at
// once. The input then gets its defaults and the lists that every run reads, unless a fault bypasses the block.
//
// Each subject has a separate file; sizing/ has the files for trays and packings.
#pragma once

#include <string>
#include <vector>

#include "block/column_block.h"
#include "block/names.h"
#include "host/messages.h"

namespace tower {

/// Modes of the free-water option.
namespace Water {
enum : Int { Free = 1, Dirty = 2 };
}

/// The host's arguments that the steps need, by name.
struct InputArguments {
    const Int& handle;
    const Int* status;           // see StatusWord
    const Int* propertyOptions;  // the block's property option set, six words
    const Int& intLength;
    const Int& inlets;  // material, then heat
    const Int* inletList;
    const Int& outlets;
    const Int* outletList;
    const Int& heatInlets;
    const Int& heatOutlets;
};

/// The data that the steps of one check share.
struct InputCheck {
    InputCheck(const InputArguments& arguments, const BlockInput& input);

    const InputArguments host;
    const BlockInput tower;

    const Int materialInlets;
    const Int materialOutlets;
    const Int strippers;       // never negative
    const Int sections;        // main column, strippers, and the furnace if it has a stage
    bool equationRun = false;  // the host runs the equation-oriented model
    bool full = false;         // the host requests all checks; other passes mainly complete the input

    /// Whether a fault bypasses the block. Its input is then not completed.
    bool failed = false;

    /// Pumparounds whose flow a runback must determine. checkRunbacks requires one for each.
    std::vector<Int> openPumparounds;

    const Int& status(StatusWord word) const { return host.status[static_cast<Int>(word) - 1]; }
    Int freeWaterMode() const { return status(StatusWord::FreeWater); }
    bool freeWater() const { return freeWaterMode() == Water::Free; }

    /// Issues a message; one that would bypass the block makes the check fail.
    void report(const Messages& messages, Int number, std::initializer_list<Field> fields = {}, Int variant = 0);

    Owner mainColumn() const { return mainColumnName(tower); }
    Owner stripper(Int number) const { return stripperName(tower, number); }
    Owner pumparound(Int number) const { return pumparoundName(tower, number); }
    Field inletId(Int number) const { return streamName(host.inletList[number - 1]); }
    Field outletId(Int number) const { return streamName(host.outletList[number - 1]); }
};

// The steps in their order, each in the file of its subject.
void checkCondenser(InputCheck&);  // column_specifications.cpp
void checkFeeds(InputCheck&);
void checkProducts(InputCheck&);
void checkColumnSpecifications(InputCheck&);
void checkStrippers(InputCheck&);
void checkFurnace(InputCheck&);
void checkPumparounds(InputCheck&);
void checkConnections(InputCheck&);
void checkRunbacks(InputCheck&);
void checkStageValues(InputCheck&);
void checkVaries(InputCheck&);
void ZUDL14S(InputCheck&);  // specification_checks.cpp: specifications, heating curves, plots
void ZSARFL(InputCheck&);   // sizing/stripper_lists.cpp: lists of the strippers' trays and packings
void ZSARCK(InputCheck&);   // sizing/trays.cpp: ZPSARP, then the trays
void ZPSARP(InputCheck&);   // sizing/packings.cpp
void ZTSARP(InputCheck&);   // sizing/trays.cpp; also sets missing flooding methods
void checkProfiles(InputCheck&);
void keepObsoleteOptions(InputCheck&);  // equation_options.cpp
void ZUD14D(InputCheck&);               // thermal_limits.cpp: thermal efficiencies
void markFreeWater(const InputCheck&);  // host_outlets.cpp

// The steps that complete the input.
void writeDefaults(InputCheck&);       // defaults.cpp
void ZUD14P(InputCheck&);              // section_defaults.cpp: property options by stage, trays
void groupOutlets(const InputCheck&);  // host_outlets.cpp: which outlets leave a stage together

}  // namespace tower
