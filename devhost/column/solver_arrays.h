// What the block's set-up steps leave for the column solver, and where the results steps look for its answer: one
// view for the 81 arguments and the host blocks beside them. The names of the arrays stand in block/work_arrays.h
// and host/cu.h.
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
    tower::List<Real> feedEnthalpy, pressure, stageDuty, temperature, liquid, vapour;
    tower::List<Real> liquidGoingOn, vapourGoingOn, liquidDraw, vapourDraw;
    tower::List<Real> feedRows;  // component flows of the fed stages, one stage behind the other
    tower::Table<Real> liquidFraction, vapourFraction;
    tower::List<Real> topLiquidFraction;

    /// Arrays that a word of a host block places.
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
