// What the host answers where a real one would ask its user, its database or its other libraries. A test changes
// the answer and looks at what the tower makes of it; resetHost() restores these.
#pragma once

#include <deque>
#include <optional>

#include "host/types.h"

namespace devhost {

/// What a solution that is copied back may hold. Flows and fractions may lie a little below 0: a total condenser's
/// vapour is 0 but for rounding.
struct SolutionLimits {
    Real lowestTemperature = 50, highestTemperature = 1400;  // K
    Real lowestPressure = 1, highestPressure = 1e8;          // Pa
    Real lowestFraction = -1e-8, lowestFlow = -1e-8;         // kmol/s
};

/// By the host's numbers.
struct ComponentRange {
    Int first = 1, last = 9999;
};

/// One return of the solver for nonlinear systems, which then calculates nothing.
struct ScriptedReturn {
    Int request = 0;
    bool propertyFails = false;  // in the evaluation that follows
};

struct Answers {
    // Of the configuration of an equation-oriented model.
    ComponentRange dependentComponents, keyComponents;
    bool standardVolumes = true;
    bool waterFugacity = false;  // the free-water rows take the fugacity coefficient of steam
    bool blockInNames = false;   // names start with "TOWER.BLK."
    Int perturbation = 2;        // see KNFBLK_INQ_PERTURB

    SolutionLimits limits;

    Int equationOption = 0;          // 1: the block takes part in the equation-oriented run
    Int openFormFlag = 1;            // what the runner of the open form is to be told
    bool ownMainMethod = false;      // the block names a main method of its own
    bool equationRun = false;        // the input check belongs to an equation-oriented run
    bool namesAfterStreams = false;  // the model names its variables after streams, pumparounds and strippers
    Int iteration = 1;               // that the equation-oriented solver is in
    Int groupsInOnePass = 100;       // of the derivatives
    bool groupingFails = false;      // the engine gives up grouping a model's variables
    bool checksStructure = true;     // or it lets every model pass
    Int bubbleCaps = 10;             // on each panel of a tray
    Int sizingError = 0;             // the word of SZR_TPERR in which sizing and rating report one
    Int sizingCode = 0;              // what they leave in their own error word
    Int sectionInError = 0;          // with pressure updating: the section whose record reports an error
    Int sectionOffItsDrop = 0;       // ... and the one whose given pressure drop isn't met
    Int packingMethod = 0;           // not 0: the packing library takes this one, and shows every vendor's data
    bool packingIgnoresEfficiencies = false;
    Int substreams = 1;           // more: the streams could carry solids, though none does
    Int targetingError = 0;       // not 0: column targeting fails, and gives the block this status
    Int goodFlashes = 0;          // so many pass before the next entry counts
    Int failingFlashes = 0;       // so many of the next flashes fail
    bool flashEndsBlock = false;  // ... and in the worse way
    Int failingProperties = 0;    // the same of the property calls of the equation-oriented engine
    Int failingAllocation =
        0;  // the library's allocations count down to the one that fails, see tests/entry/starved
    std::optional<Int> solverCode;             // what the column solver answers; it solves the column all the same
    std::deque<ScriptedReturn> newtonScript;   // when it has run out, the real solver begins
    Real secondsUsed = 0, secondsPerLook = 0;  // the clock goes on with every look at it
    Int interruptAtPoll = 0;                   // counts down to the poll at which the user has stopped the run
};

HOST_SYMBOL Answers& answers();

}  // namespace devhost
