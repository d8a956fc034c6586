// What a process engineer wants to see of a tower, on standard output.
#pragma once

#include "devhost/tower/description.h"

namespace devhost {

/// Loads the library, checks and calculates the tower and prints messages, stages, streams, duties and how well
/// the whole block closes. Answers the exit status of a program: 0 only for a converged tower whose balances close
/// to 1e-6.
HOST_SYMBOL int runAndPrint(const TowerInput&);

}  // namespace devhost
