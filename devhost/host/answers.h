// What the host answers where a real one would ask its user, its database or its other libraries. A test changes
// the answer and looks at what the tower makes of it; resetHost() restores these.
#pragma once

#include <optional>
#include <string>

#include "host/types.h"

namespace devhost {

struct Answers {
    Int equationOption = 0;    // 1: the block takes part in the equation-oriented run
    Int runFlag = 1;           // how the host's user-routine runner shall run a block that is handed over
    std::string blockMethod;   // the block's "MAIN" method
    bool equationRun = false;  // the input check belongs to an equation-oriented run

    bool packingIgnoresEfficiency = false;
    Int pressureDropError = 0;  // other than 0: the given pressure drops can't be spread over their ranges
    Int bubbleCaps = 10;        // on each panel of a tray

    bool stopped = false;  // the user stops the run
    Real secondsUsed = 0;
    Int failingFlashes = 0;  // so many of the next flashes fail
    bool flashFailureEndsBlock = false;
    std::optional<Int> solverCode;  // what the column solver answers instead of its own code
};

HOST_SYMBOL Answers& answers();

}  // namespace devhost
