// The connections whose flow the column solver varies, because another quantity is specified instead: a liquid
// flow between stages, a stripper's product or a return temperature.
#pragma once

#include "block/column_block.h"
#include "host/cu.h"

namespace tower {

class VariedConnections {
  public:
    explicit VariedConnections(const ColumnBlock& tower)
        : numbers_(tower.iworkAt(CU_NTCM18[Ntcm18::VariedList])) {}

    static Int count() { return CU_NTCM18[Ntcm18::VariedConnections]; }
    Int operator[](Int i) const { return numbers_[i]; }
    bool contains(Int connection) const { return tower::contains(numbers_, count(), connection); }
    void add(Int connection) const {
        if (!contains(connection)) numbers_[++CU_NTCM18[Ntcm18::VariedConnections]] = connection;
    }

  private:
    List<Int> numbers_;
};

}  // namespace tower
