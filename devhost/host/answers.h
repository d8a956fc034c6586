// Results that a real host would get from its user, its database or its other libraries. Tests change them to
// check how the library reacts; resetHost() restores these defaults.
#pragma once

#include <deque>
#include <optional>

#include "host/types.h"

namespace devhost {

/// The valid range of a solution that is copied back. Flows and fractions may be slightly below 0, since a total
/// condenser's vapour is 0 only within rounding.
struct SolutionLimits {
    Real lowestTemperature = 50, highestTemperature = 1400;  // K
    Real lowestPressure = 1, highestPressure = 1e8;          // Pa
    Real lowestFraction = -1e-8, lowestFlow = -1e-8;         // kmol/s
};

/// A range of the host's component numbers.
struct ComponentRange {
    Int first = 1, last = 9999;
};

/// A return of the solver for nonlinear systems that a test has set, without any calculation.
struct ScriptedReturn {
    Int request = 0;
    bool propertyFails = false;  // in the evaluation that follows
};

struct Answers {
    // The configuration of an equation-oriented model.
    ComponentRange dependentComponents, keyComponents;
    bool standardVolumes = true;
    bool waterFugacity = false;  // the free-water rows use the fugacity coefficient of steam
    bool blockInNames = false;   // names start with "TOWER.BLK."
    Int perturbation = 2;        // see KNFBLK_INQ_PERTURB

    SolutionLimits limits;

    Int equationOption = 0;      // 1: the block takes part in the equation-oriented run
    Int runFlag = 1;             // for KU_USER3RT, which continues a converged tower in the equation-oriented run
    bool ownMainMethod = false;  // the block selects its own main method
    bool equationRun = false;    // the input check belongs to an equation-oriented run
    bool namesAfterStreams = false;  // the model names its variables after streams, pumparounds and strippers
    Int iteration = 1;               // the equation-oriented solver's current iteration
    Int groupsInOnePass = 100;       // limit for one pass of derivatives
    bool groupingFails = false;      // the engine can't group a model's variables
    bool checksStructure = true;     // false: the engine accepts every model
    Int bubbleCaps = 10;             // on each panel of a tray
    Int sizingError = 0;             // the word of SZR_TPERR in which sizing and rating report an error
    Int sizingCode = 0;              // the error code that sizing and rating return
    Int sectionInError = 0;          // with pressure updating: the section whose record reports an error
    Int sectionOffItsDrop = 0;       // with pressure updating: the section whose given pressure drop isn't met
    Int packingMethod = 0;           // not 0: the packing library selects this method, and shows all vendors' data
    bool packingIgnoresEfficiencies = false;
    Int substreams = 1;           // above 1: the streams could contain solids, though none does
    Int targetingError = 0;       // not 0: column targeting fails, and sets this block status
    Int goodFlashes = 0;          // number of flashes that succeed before failingFlashes applies
    Int failingFlashes = 0;       // number of the next flashes that fail
    bool flashEndsBlock = false;  // a failing flash also ends the block
    Int failingProperties = 0;    // number of the engine's next property calls that fail
    Int failingAllocation =
        0;  // counts down with each allocation of the library; the one that reaches 0 fails (tests/entry/starved)
    std::optional<Int> solverCode;             // the column solver's return code; it still solves the column
    std::deque<ScriptedReturn> newtonScript;   // when it is empty, the real solver starts
    Real secondsUsed = 0, secondsPerLook = 0;  // each query advances the clock
    Int interruptAtPoll = 0;                   // counts down to the query that reports an interrupt by the user
};

HOST_SYMBOL Answers& answers();

}  // namespace devhost
