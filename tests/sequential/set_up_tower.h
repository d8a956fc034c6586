// A described tower as the set-up steps find it: with its host blocks filled and the first step behind it.
#pragma once

#include <stdexcept>

#include "devhost/host/messages.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/tower.h"
#include "entry/host_blocks.h"
#include "entry/steps.h"
#include "host/cu.h"
#include "sequential/steps.h"

namespace devhost {

class SetUpTower : public Tower {
  public:
    explicit SetUpTower(const TowerInput& input) : Tower(input), block(view()) {}

    /// A first run up to and including its first set-up step. Answers the step's error code.
    Int start() {
        tower::openHostBlocks(block);
        tower::CRDSETUP(block);
        tower::CRDSPCF(block);
        tower::fillCountsAndSwitches(block);
        tower::BlockRun run{block, 0};
        for (const auto step : {tower::begin, tower::chooseStart, tower::takeFeeds, tower::takeStoredSolution})
            if (step(run) != tower::Next::InOrder) throw std::logic_error("the tower doesn't start");
        messages::clear();
        return tower::UDL14A(block);
    }

    tower::ColumnBlock block;
};

/// The numbers of the messages since the start, in order.
inline std::vector<Int> messageNumbers() {
    std::vector<Int> numbers;
    for (const auto& message : messages::all()) numbers.push_back(message.number);
    return numbers;
}

}  // namespace devhost
