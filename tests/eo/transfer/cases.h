// The towers whose solution goes to the equation-oriented model and back: those of the model's and of the data
// sheet's tests, and some that only the transfer finds difficult.
#pragma once

#include <gtest/gtest.h>

#include <optional>

#include "tests/eo/towers.h"

namespace tower::test {

const std::vector<ModelCase>& transferCases();

/// Where the sequential solution is not that of the model.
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
