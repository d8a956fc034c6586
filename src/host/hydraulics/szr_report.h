// Host routines for the reports on trays and packing: methods and defaults of the sizing library, and
// printers of profiles.
//
// Element k of a profile belongs to stage k of the column section; stages `first` to `last` are printed. `labels`
// contains the units of converted values, four words each.
#pragma once

#include "host/types.h"

extern "C" {
/// Returns the pool word at which the two words of a block's id start.
HOST_SYMBOL void HDB_BLKID(const Int& block, Int& location);

/// Determines the methods of a packing, and whether its vendor's data may be shown. Mode 1: sized, 2: rated. Both
/// pairs of methods are the same two words.
/// Assumed: the two unused outputs are integers.
HOST_SYMBOL void SZR_PACKMETH(const Int& mode, const Int& type, const Int& vendor, Int& dropMethod, Int& method,
                              Int& dropMethodAgain, Int& methodAgain, Int& out1, Int& out2, Int& dataShown);

// These routines set the missing values among the four values of a tray's downcomers.
HOST_SYMBOL void SZR_DC_CLEARANCE_DEF(const Int& passes, Real* clearances, const Real* weirHeights);
HOST_SYMBOL void SZR_TOPDCWIDTH_DEF(const Int& passes, Real* topWidths, const Real& diameter);
HOST_SYMBOL void SZR_BOTTOMDCWIDTH_DEF(const Int& passes, Real* bottomWidths, const Real* topWidths);

/// Draws a tray. Assumed: the unit is passed as a whole word.
HOST_SYMBOL void CU_TRAYDR(const Int& unit, const Int& passes);

/// Prints the profile of a packed section. `heightsFromFirst` are in internal units, and start at the first
/// printed stage.
HOST_SYMBOL void CU_PCKPRF(const Int& one, const Int& count, const Int& allStages, const Int& first,
                           const Int& last, const Real* capacity, const Real* drop, const Real* height,
                           const Real* dropPerHeight, const Real* holdup, const Real* velocity, const Int* labels,
                           const Int& type, const Real* heightsFromFirst);
/// Prints the profile of sized trays. Labels: length, area.
HOST_SYMBOL void CU_TSZPRF(const Int& one, const Int& count, const Int& allStages, const Int& passes,
                           const Int& first, const Int& last, const Real* diameter, const Real* activeArea,
                           const Real* downcomerArea, const Real* area, const Int* labels);
/// Prints the profile of rated trays. Labels: velocity, length, pressure drop.
HOST_SYMBOL void CU_TRTPRF(const Int& count, const Int& allStages, const Int& passes, const Int& first,
                           const Int& last, const Int& trayType, const Real* approachA, const Real* velocityA,
                           const Real* velocityShareA, const Real* backupA, const Real* backupShareA,
                           const Real* dropA, const Real* approachB, const Real* velocityB,
                           const Real* velocityShareB, const Real* backupB, const Real* backupShareB,
                           const Real* dropB, const Real* approachC, const Real* velocityC,
                           const Real* velocityShareC, const Real* backupC, const Real* backupShareC,
                           const Real* dropC, const Real* approachD, const Real* velocityD,
                           const Real* velocityShareD, const Real* backupD, const Real* backupShareD,
                           const Real* dropD, const Int* labels);
}
