// What the patterns of a two-phase stage and of a free-water stage have in common: the streams around the stage,
// its duties and pressure, phase equilibrium with its efficiencies.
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
    // What leaves for the neighbouring stages, and the rows of these two streams.
    const StreamNumbers vapour, liquid, vapourRows, liquidRows;
    // What enters, with the enthalpies that the stage's balance takes; and what is drawn.
    const StreamList below, above, feedVapours, feedLiquids, vapourDraws, liquidDraws;

    /// The part of a feed, as it enters.
    StreamNumbers feedPart(const StreamKind& part, Int feed) const;

    // Columns of the current row.
    void duties();
    /// The one or two entries of the input that an efficiency is taken from.
    void efficiency(VariableArray entries, const EfficiencyRecord& record);
    /// The efficiency of one component, with the vapour that a Murphree efficiency starts from.
    void componentEfficiency(Int component);

    // Rows.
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
