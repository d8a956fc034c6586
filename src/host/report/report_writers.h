// Host routines that write the report of a block: its heading and balance, tables by component, stage
// properties, plots.
#pragma once

#include "host/report/outw.h"

extern "C" {
// The block as a whole. `blockCount` and `word6` are arguments 4 and 6 of the block's call.
HOST_SYMBOL void OUTW_UOSHDR(const Int* blockCount, const Int* blockId);
HOST_SYMBOL void XPU_WRTOPS(const Int* propertyOptions, const Int& freeWater);
HOST_SYMBOL void KU_SUMERR(const Int& model, const Int& status, const Int& zero, const Int& three,
                           const Int& title, const Int& exitWord, const Int& block);
/// Writes the balance. Mode -1: the totals, also for the open summary table; modes 1 to 3: additional tables.
HOST_SYMBOL void OUTW_RXBAL(const Int& inlets, const Int* inletList, const Int& outlets, const Int* outletList,
                            Real* work1, Real* work2, Real* work3, Real* work4, const Int& mode, const Int& three,
                            Int& reactions, Real* work5, Real* work6, const Int& one1, const Int& one2,
                            const Int& block);
HOST_SYMBOL void CUS_BLRUSR(const Int& block, const Int* inletList, const Int& inlets, const Int* outletList,
                            const Int& outlets, const Int* blockId, Int* blockCount, const Int* propertyOptions,
                            Int* word6);
HOST_SYMBOL void UTL_TOWR_RPRT(const Int& block, const Int& intLength, Int* INT, const Int& realLength,
                               Real* REAL);
/// Closes the message buffer that HDB_MBUFR has opened.
HOST_SYMBOL void OUTW_MBUFS(const Int& messageBuffer);

// Summary records: of the products, and of sized and rated sections.
HOST_SYMBOL void CU_SUMPRD(const Int& block, const Int& products, const Int* outletList, const Int& minusOne,
                           const Int& five);
HOST_SYMBOL void CU_TPSSUM(const Int& five, const Int& block, const Int& intLength, const Int& realLength,
                           Int* INT, Real* REAL, const Int& stages, Real* work1, Real* work2, Real* work3,
                           Real* work1Again);

/// Prints efficiencies of the input. Each row has all components of the flowsheet; those in the list are printed.
HOST_SYMBOL void CU_NCPRT1(const Int& zero, const Int& columnComponents, const Int& components, const Int& rows,
                           const Int* stages, const Real* values, const Int* componentList);
/// Prints values by component for the reported stages, under a title of four words; the component index changes
/// fastest. `stages` are global numbers, `first` is the section's top stage; direction -1 numbers from its bottom.
HOST_SYMBOL void CU_VKPRNT(const Int& sectionStages, const Int& components, const Int& rows, const Real* values,
                           const Int* title, const Int* componentList, const Int& direction, const Int* stages,
                           const Int& first, const Int& componentBasis);
/// Prints K-values like CU_VKPRNT if there are two liquids. The second liquid is water, so its K-values are
/// missing for all other components.
HOST_SYMBOL decltype(CU_VKPRNT) CU_VKPRT3;

// Property sets are given by the handles of their records. Headings have 12 words; the first heading is for the
// stage number.
/// Assumed: the four needs, and the result word of KPK_UPACKI, are integers.
HOST_SYMBOL void KPK_UPPNPT(const Int& sets, const Int* ids, Int& values, Int& need1, Int& need2, Int& need3,
                            Int& need4);
/// Describes each value; names have two words, units four.
HOST_SYMBOL void HTC_UPPLOD(const Int& sets, const Int* ids, Int* names, Int* types, Int* units, Int* notes1,
                            Int* notes2, Int* plotCodes, Int* notes3, Real* reals1, Real* reals2, Real* reals3,
                            Int* notes4);
/// Fills the headings, and two unit codes for each.
HOST_SYMBOL void HTC_TGHEAD(const Int& one1, const Int& width, const Int& zero, Int* text, const Int& one2,
                            const Int& values, const Int& headingCount, const Int* names, const Int* notes2,
                            const Int* plotCodes, const Int* types, const Int* units, const Int& sets,
                            const Int* ids, Int* headings, const Int* notes4, Int* unitCodes);
/// Returns the summary's property code for each heading.
HOST_SYMBOL void HTC_TGSIDS(const Int& one, const Int& zero, const Int& sets, const Int* ids, const Int& values,
                            const Int& headingCount, Int* codes);
/// Evaluates the sets on a stage. `stream` has mole fractions instead of the components' flows. All three liquids
/// are the whole liquid.
HOST_SYMBOL void KPK_UPACKI(const Int& three, const Int& sets, const Int* ids, const Int& need3, const Int& need4,
                            const Int& need1, const Int& need2, const Int& minusOne1, const Int& minusOne2,
                            const Int& count, const Real& temperature, const Real& pressure,
                            const Real& vapourFraction, const Real& liquidFraction, const Real& one,
                            const Real& zero, Real* stream, const Int& zero2, const Int& one2, const Int& one3,
                            const Int& one4, const Int* propertyOptions, const Int& two, const Int& one5,
                            const Int& one6, const Int& iterationLimit, const Real& tolerance, const Int& level,
                            const Int& propertyLevel, const Int& components, const Int* componentList,
                            const Real* mixed, const Real* liquid, const Real* liquid1, const Real* liquid2,
                            const Real* vapour, const Real* mixedAgain, const Real& flowFactor, const Int& one7,
                            Real* values, Int& result, const Int& zero3, Int* ntcmpp);
/// Prints values under their headings: mode 0 a row for each stage, mode 1 the values of one stage; add 100 for
/// the component basis 1.
HOST_SYMBOL void CU_KRVTR(const Int& mode, const Int* headings, const Int& stages, const Int& headingCount,
                          const Real* values, const Int& withStageNumbers);

// Plots: of stage properties, and of a section's profiles.
HOST_SYMBOL void OUTW_PLSAME(const Int& sets, const Int* ids, const Int& one, const Int& values,
                             const Int* plotCodes, const Int* headings, Int* work);
HOST_SYMBOL void CU_TRPLOT(const Int& rows, const Int* labels, const Real* values, const Int* headings,
                           const Int& headingCount, const Int* INT, const Int& intLength, const Int& entry,
                           Int* work, const Int& sectionStages, const Int& direction, const Int& six);
/// Assumed: the numbered arrays are for two liquid phases; the library passes placeholders.
HOST_SYMBOL void CU_RDPLOT(const Int& stages, const Int& components, const Int& one, const Real* temperature,
                           const Real* pressure, const Real* liquid, const Real* liquid1, const Real* liquid2,
                           const Real* vapour, const Real* x, const Real* x1, const Real* x2, const Real* y,
                           const Real* kValues, const Real* kValues2, const Real* kValues3, const Int* INT,
                           const Int& intLength, const Int* componentList, const Int* unitLabels, const Int& six,
                           const Int& block, const Int& section);
}
