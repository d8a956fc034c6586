// Results of a tower, derived from the library's output: its duties, and the errors of the block's balances.
#pragma once

#include <string>
#include <vector>

#include "devhost/tower/tower.h"

namespace devhost {

struct TowerDuty {
    std::string name;
    double watts = 0;  // positive when it heats
};
/// Returns the id of a stripper, or "stripper 2" without one. Strippers count from 1.
std::string stripperName(const TowerInput&, Int stripper);

/// Returns the duties of condenser, reboilers, furnace, heaters and pumparounds, where there are any.
HOST_SYMBOL std::vector<TowerDuty> duties(const Tower&);

/// The errors of the block's balances. Both are 1 if a feed or product is missing. Duties in the data sheet have
/// priority over duties that the library reports.
struct BlockBalance {
    double components = 0;  // the largest, relative to the total feed
    double enthalpy = 0;    // relative to the feeds' enthalpy or the largest duty, whichever is larger
};
HOST_SYMBOL BlockBalance balance(const Tower&);

/// Whether every outlet stream of the block has been calculated.
HOST_SYMBOL bool hasProducts(const Tower&);

}  // namespace devhost
