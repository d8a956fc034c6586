// The layout of the size vector: eight regions, each large enough for all possible records.
#pragma once

#include <vector>

#include "host/list.h"

namespace tower {

class SizeVector {
  public:
    enum Region {
        Segments,
        Condensers,
        RefluxPumps,
        Reboilers,
        ReboilerPumps,
        Accumulators,
        StageHeaters,
        ConnectionHeaters
    };
    static constexpr Int regions = ConnectionHeaters + 1;
    static constexpr Int recordLength[regions] = {22, 6, 6, 6, 6, 8, 9, 9};

    SizeVector(List<Real> words, Int maxSegments, Int sections, Int stages, Int connections);

    /// Returns `count` records from number `first` on. Records that don't fit into the host's vector are
    /// discarded.
    List<Real> records(Region region, Int first, Int count = 1);

    /// Prints the given numbers of segments and stage heaters, and all records of the other regions.
    void print(Int segments, Int stageHeaters);

  private:
    List<Real> words_;
    Int capacity_[regions];
    std::vector<Real> nowhere_;
};

}  // namespace tower
