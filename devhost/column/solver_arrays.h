// The column solver's input from the block's set-up steps and its output for the results steps: one view of the 81
// arguments and the host's data blocks. block/work_arrays.h and host/cu.h have the names of the arrays.
#pragma once

#include "block/column_block.h"
#include "host/cu.h"

namespace devhost {

struct SolverArrays {
    tower::BlockInput block;  // INT and REAL
    Real* RWORK;
    Int* IWORK;

    Int sections, stages, components, connections;
    bool configurationChanged;  // the stored solution belongs to another configuration
    const Int* componentList;
    const Int* sectionStages;

    // By stage, from 1.
    tower::List<const Int> feedMark, stageKinds, freeWaterMark;
    tower::List<Real> stageFeedFlow, feedEnthalpy, pressure, stageDuty, temperature, liquid, vapour;
    tower::List<Real> liquidGoingOn, vapourGoingOn, liquidDraw, vapourDraw;
    tower::List<Real> feedRows;  // component flows of the fed stages, stage by stage
    tower::Table<Real> liquidFraction, vapourFraction;
    tower::List<Real> topLiquidFraction;  // by component

    /// Returns an array whose start is in a word of a data block.
    tower::List<Real> rwork(Int start) const { return {RWORK + start - 1, tower::List<Real>::unknownLength}; }
    tower::List<Int> iwork(Int start) const { return {IWORK + start - 1, tower::List<Int>::unknownLength}; }

    Int firstStage(Int section) const {
        Int first = 1;
        for (Int k = 1; k < section; ++k) first += sectionStages[k - 1];
        return first;
    }
    Int lastStage(Int section) const { return firstStage(section) + sectionStages[section - 1] - 1; }
    Int sectionOf(Int stage) const {
        Int section = 1;
        while (section < sections && lastStage(section) < stage) ++section;
        return section;
    }
};

}  // namespace devhost
