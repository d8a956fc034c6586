// How costing cuts a column section into segments, and where the records of the size vector stand.
#pragma once

#include <vector>

#include "block/list.h"

namespace tower {

/// The first stages of the costing segments of a body of stages, from the stage numbers that an engineer gave. The
/// body's first stage always starts one; numbers outside the body say nothing.
std::vector<Int> segmentStarts(std::vector<Int> given, Int first, Int last);

/// The size vector: eight regions of records of one length each, every region with room for all that could be.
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

    /// `count` records from number `first` on. Records that the host's vector has no room for go nowhere.
    List<Real> records(Region region, Int first, Int count = 1);

  private:
    List<Real> words_;
    Int capacity_[regions];
    std::vector<Real> nowhere_;
};

}  // namespace tower
