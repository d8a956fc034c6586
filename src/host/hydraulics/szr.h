// The host's tray and packing sizing and rating (SZR_), and blocks of its numerical and multi-column libraries.
#pragma once

#include "host/types.h"

namespace tower {
/// The maximum number of panels on a tray; the host's arrays have a value for each.
constexpr Int trayPanels = 4;

enum class SizingError { VapourDensity = 1, CorrelationLimit = 2, SizingFailed = 3 };  // negative after that error
/// An error record. Assumed: it has six words, and any value but 0 in Error reports an error.
enum class SizingRecord { Error = 1, PressureDrop = 6 /* -1: the iterations to meet the pressure drop failed */ };
enum class SizingPrint { StepLevel = 7, NewtonLevel = 9 };
enum class Ppsclr { PropertyScaler1 = 61, PropertyScaler2 = 62 };
enum class Ntcm16 {
    SolidsProduct = 1,  // the main column's bottom product if streams contain solids
    Word2 = 2
};
enum class SizingOrder { First = 1, FlexiMethod = 2 };
enum class SizingUser { First = 1 };
}  // namespace tower

extern "C" {
extern HOST_SYMBOL tower::DataBlock<tower::SizingError, Int, 3> SZR_TPERR;
extern HOST_SYMBOL tower::DataBlock<tower::SizingPrint, Int, 24> SZR_NTCOL4;
extern HOST_SYMBOL tower::DataBlock<tower::SizingOrder, Int, 2> SZR_ISZRO;
extern HOST_SYMBOL tower::DataBlock<tower::SizingUser, Int, 8> SZR_RDUSER;
extern HOST_SYMBOL tower::DataBlock<tower::Ppsclr, Int, 62> NMX_PPSCLR;
extern HOST_SYMBOL tower::DataBlock<tower::Ntcm16, Int, 2> NTCL_NTCM16;

HOST_SYMBOL void SZR_DBVER(const Int& one, const Int& database);
/// Returns the error record (six words, see SizingRecord) of a tray or packing section whose pressures were
/// updated during the solve. Sections are numbered in this order: packing sized, packing rated, trays sized, trays
/// rated; main column, then strippers.
/// Assumed: the list of the arguments, and that order.
HOST_SYMBOL void SZR_SZRER(const Int& section, Int* record);
/// Sizes and rates trays and packing. Errors are in SZR_TPERR.
/// Assumed: arguments 30 and 31 are each stage's molar masses, first of the liquid and then of the vapour.
HOST_SYMBOL void SZR_SZRATP(const Int& sections, const Int& stages, const Int* sectionStages, Real* pressure,
                            Real* hydraulics3 /* 3 to 13: located by CU_NCSZR 10 to 20 */, Real* hydraulics4,
                            Real* hydraulics5, Real* hydraulics6, Real* hydraulics7, Real* hydraulics8,
                            Real* hydraulics9, Real* hydraulics10, Real* hydraulics11, Real* hydraulics12,
                            Real* hydraulics13, Real* stageDuty, const Int& intLength, Int* INT,
                            const Int& realLength, Real* REAL, Int* sizingWork7, const Int& zero,
                            const Int* levels, Int& error, const Int& zero2, Int* sizingWork5, Int* sizingWork6,
                            Int* stripperWork5, Int* stripperWork6, Real* liquidMolarMass, Real* vapourMolarMass);

// A rated bubble-cap tray, one value per panel: the host assigns the panels, completes the dimensions and counts
// the caps. Real lists are given by the position before their first element, integer lists by their start.
// Assumed: the results of SZR_SETDOWNCOMERARRAYS. devhost only records the call.
HOST_SYMBOL void SZR_SETDOWNCOMERARRAYS(
    const Int& entry, Int& passes, const Int& centreTopList, const Int& offCentreTopList, const Real& sideTop,
    const Real& centreTop, const Real& offCentreTop, Real* topWidths, const Int& centreBottomList,
    const Int& offCentreBottomList, const Real& sideBottom, const Real& centreBottom, const Real& offCentreBottom,
    Real* bottomWidths, const Int& offCentreClearanceList, const Real& sideClearance, const Real& centreClearance,
    const Real& offCentreClearance, Real* clearances, const Int& offCentreHeightList, const Real& sideHeight,
    const Real& centreHeight, const Real& offCentreHeight, Real* heights, const Real& weirA, const Real& weirB,
    const Real& weirC, const Real& weirD, Real* weirHeights, const Int& edgeList, Int* edges, const Int& capsList,
    Int* caps, const Int& rowsList, Int* rows, const Int& valvesList, Int* valves, const Int& intLength,
    const Int* INT, const Int& realLength, const Real* REAL);
HOST_SYMBOL void SZR_TRAYDIMENSION_DEF(const Int& trayType, Int& passes, Real& diameter, Real& capDiameter,
                                       Real* weirHeights, Real* clearances, Real* topWidths, Int* edges, Int* caps,
                                       Int* rows, Int* valves);
HOST_SYMBOL void SZR_NUMBEROFCAPS(Int& passes, Real& diameter, Int* caps, Int* rows, Real* heights,
                                  Real* topWidths, Real* bottomWidths, Real* clearances, Real* weirHeights,
                                  Real& traySpacing, Real& capDiameter, Real& capSpacing, Real& offCentreToWall,
                                  Int* capsOfPanels, Int* edges);

HOST_SYMBOL void NMX_MA28BK();
HOST_SYMBOL void NMX_MA30BK();
}
