// Small towers that together use every entry of the data sheet, each flow on each of its bases. A new entry gets a
// place in one of them, and a line in entered_test.cpp.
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

/// For tests of each tower of the table, solved from a cold start.
class EveryTower : public testing::TestWithParam<DataSheet> {
  protected:
    void SetUp() override;

    devhost::Tower block{GetParam().input()};
};

}  // namespace whole_tower
