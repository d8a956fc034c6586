// The common part of the patterns of two-phase stages and free-water stages: the streams around the stage, its
// duties and pressure, phase equilibrium with its efficiencies.
#pragma once

#include "eo/build/pattern.h"

namespace tower {

class StagePattern {
  protected:
    StagePattern(SectionPattern& pattern, Int stage);

    SectionPattern& p;
    const ColumnSection& section;
    const SectionIndex& ix;
    const Int s;
    // The streams to the neighbouring stages, and the rows of these two streams.
    const StreamNumbers vapour, liquid, vapourRows, liquidRows;
    // The entering streams, with the enthalpies that the stage's balance needs, and the draws.
    const StreamList below, above, feedVapours, feedLiquids, vapourDraws, liquidDraws;

    /// Returns the vapour or liquid part of a feed, as it enters.
    StreamNumbers feedPart(const StreamKind& part, Int feed) const;

    // Each adds columns to the current row.
    void duties();
    /// Adds the one or two entries of the input that determine an efficiency.
    void efficiency(VariableArray entries, const EfficiencyRecord& record);
    /// Adds the efficiency of one component, with the entering vapour that a Murphree efficiency refers to.
    void componentEfficiency(Int component);

    // Each declares rows.
    void pressureRow(Int row, Int pressure);
    void equilibriumRows(Int firstRow, Int vapourFractions, Int liquidFractions);
    void vapourFugacityRows(Int temperature, Int pressure, Int fractions);
    void liquidFugacityRows(Int temperature, Int pressure, Int fractions);
    void enteringVapourRows();

  private:
    StreamList feedParts(const StreamKind& part, const Matching<FeedRecord>& feeds) const;
    void fugacityRows(Int phase, Int firstRow, const StreamNumbers& state);
};

}  // namespace tower
