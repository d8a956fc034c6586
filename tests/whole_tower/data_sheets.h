// Small towers that together use each flow on each basis, and most other entries of the data sheet, but not trays,
// packing, thermal efficiencies, estimates, property sections or report options. Add a new entry to one of them,
// and a check of it to entered_test.cpp.
#pragma once

#include <gtest/gtest.h>

#include <ostream>
#include <vector>

#include "devhost/tower/tower.h"

namespace whole_tower {

struct DataSheet {
    const char* name;
    devhost::TowerInput (*tower)();
    void (*change)(devhost::TowerInput&);

    devhost::TowerInput input() const {
        devhost::TowerInput t = tower();
        change(t);
        return t;
    }
    friend void PrintTo(const DataSheet& sheet, std::ostream* out) { *out << sheet.name; }
};

const std::vector<DataSheet>& dataSheets();

/// Runs a test for each tower of the table, solved from a cold start.
class EveryTower : public testing::TestWithParam<DataSheet> {
  protected:
    void SetUp() override;

    devhost::Tower block{GetParam().input()};
};

}  // namespace whole_tower
