// The towers for tests of the transfer to the model and back: those of the model's and the data sheet's tests, and
// some that are difficult only for the transfer.
#pragma once

#include <gtest/gtest.h>

#include <optional>

#include "tests/eo/towers.h"

namespace tower::test {

const std::vector<ModelCase>& transferCases();

/// An expected difference between the sequential solution and the model's.
struct Difference {
    const char* rows;  // a regular expression for the names of the rows that may show it
    const char* reason;
};
std::optional<Difference> differenceOf(const ModelCase& c);

bool drawsWaterBelowTop(const TowerInput& t);
bool narrowsComponents(const ModelCase& c);

class EveryTransfer : public testing::TestWithParam<ModelCase> {
  protected:
    const ModelCase& tested = GetParam();
};

}  // namespace tower::test
