// The host's column targeting (TGT_), its flooding limits, and its writers for both. Arrays by stage start at the
// top stage of a section, but in CU_NCPAC4 at the top of the tower. Compositions are by stage, and the component
// index changes fastest.
#pragma once

#include "host/types.h"

extern "C" {
/// Mode 0 copies the stored compositions X and Y, in which the stage index changes fastest, to XT and YT.
HOST_SYMBOL void CU_NCPAC4(const Int& stages, const Int& components, Real* X, Real* Y, Real* XT, Real* YT,
                           const Int& mode);
/// Calculates the split of each component among a section's products.
HOST_SYMBOL void CU_SPFTAR(const Int& components, const Int& products, const Int* productStages,
                           const Real* productFlows, Real* splits);

/// Chooses the key components of each stage. `candidates` is a count, followed by the components; the pair lists
/// of given keys start at two words of `groups`. Marks and notes are for the next two routines.
HOST_SYMBOL void TGT_KEYSEL(const Int& stages, const Int& components, const Int& method, const Int* componentList,
                            const Real* kValues, const Real* otherK1, const Real* otherK2, const Real* otherK3,
                            const Real* liquid, const Real* targetVapour, const Real& tolerance1,
                            const Real& tolerance2, const Int* productStages, Real* splits, const Int& keyEntries,
                            const Int* keyFrom, const Int* keyTo, const Int& firstGroups, const Int& secondGroups,
                            const Int* groups, const Int& products, const Int& option, Int* work, Int* keyMarks,
                            Int* stageNotes1, Int* stageNotes2, Int* stageNotes3, Int& note1, Int& note2,
                            Int& note3, Int& note4, const Int& zero1, const Int* ntcm13, const Int* candidates,
                            const Real& tolerance3, Int* keyText1, Int* keyText2, Int* keyText3, const Int& zero2,
                            Real* splitsAgain);
/// Calculates the targets; `status` is 0 after success. `work` has three words for each stage.
HOST_SYMBOL void TGT_TGTAR(const Int& stages, const Int& components, const Real* targetVapour, const Real* vapour,
                           const Real* targetVapourFraction, const Real* vapourFraction, const Real* targetLiquid,
                           const Real* liquid, const Real* liquidFraction, const Real* temperature,
                           const Real* targetVapourEnthalpy, const Real* vapourEnthalpy,
                           const Real* targetLiquidEnthalpy, const Real* liquidEnthalpy,
                           const Real* targetVapourEntropy, const Real* vapourEntropy,
                           const Real* targetLiquidEntropy, const Real* liquidEntropy, const Real* duty,
                           Real* enthalpyDeficit, Real* work, const Int* keyMarks, Real* minimumLiquid,
                           Real* minimumVapour, Real* exergyLoss, Real* carnotFactor, Int* stageNotes4,
                           Int& status, Real* actualEnthalpyProfile, const Real& subcoolingDuty,
                           const Real& ambientTemperature);
/// Issues the messages of the two preceding routines; may set the block status to -39 or -40.
HOST_SYMBOL void TGT_KEYERR(const Int& section, const Int& stages, const Int* stageNotes1, const Int* stageNotes2,
                            const Int* stageNotes3, const Int* stageNotes4, const Int& note1, const Int& note2,
                            const Int& note3, Int& status, const Int& note4, const Int* ntcol6, const Int* ntcm13,
                            Int& blockStatus, const Int& zero);
/// Converts molar flows to mass flows and, on request, standard liquid volume flows. Assumed: mode 0 omits the
/// mass.
HOST_SYMBOL void TGT_VMINCV(const Int& stages, const Int& components, const Int* componentList,
                            const Real* fractions, const Real* moles, const Int& mode, Real* mass,
                            const Int& wantVolume, Real* volume);
/// Calculates the flows at which the stages flood. Assumed: from their approach to flood and their mass load.
HOST_SYMBOL void SZR_VFLOOD(const Int& stages, const Int& components, const Int* componentList,
                            const Real* approach, const Real* massLoad, const Real* fractions, Real* moles,
                            Real* mass, const Int& wantVolume, Real* volume);

// Writers. `rowStages` are global numbers, `offset` is the number of stages before the section; direction -1
// numbers from its bottom. The work arrays have a word for each stage, and for the last routine also for each
// feed.
HOST_SYMBOL void NTCL_CTMWRT(const Int& section, const Int& stages, const Int& offset, const Int& direction,
                             const Int& rows, const Int* rowStages, const Real* temperature, const Real* pressure,
                             const Real* enthalpyDeficit, const Real* exergyLoss, const Real* carnotFactor,
                             Real* work1, Real* work2, Real* work3, Real* work4);
HOST_SYMBOL void CU_HPMWRT(const Int& section, const Int& stages, const Int& offset, const Int& direction,
                           const Int& rows, const Int* rowStages, const Real* result1, const Real* result2,
                           const Real* result3, const Real* result4, const Real* result5, const Real* result6,
                           const Real* result7, const Real* result8, const Real* result9, const Real* result10,
                           const Real* result11, const Real* result12, const Real* result13, Real* work1,
                           Real* work2, Real* work3, Real* work4, Real* work5, Real* work6, Real* work7,
                           Real* work8, Real* work9, Real* work10, Real* work11, Real* work12,
                           const Real* temperature);
HOST_SYMBOL void CU_HPMEXT(const Int& section, const Int& stages, const Int& offset, const Int& direction,
                           const Int& rows, const Int* rowStages, const Real* result1, const Real* result2,
                           const Real* result3, const Real* result4, const Real* result5, const Real* result6,
                           const Real* result7, const Real* result8, const Real* result9, const Real* result10,
                           const Real* result11, const Real* result12, const Real* result13, const Real* result14,
                           const Real* result15, const Real* result16, const Real* result17, const Real* result18,
                           const Real* result19, const Real* result20, const Real* result21, const Real* result22,
                           const Real* result23, const Real* result24, const Real* result25, const Real* result26,
                           const Real* ofFeed1, const Real* ofFeed2, const Real* ofFeed3, const Real* ofFeed4,
                           const Real* ofFeed5, const Real* ofFeed6, const Real* ofFeed7, const Real* ofFeed8,
                           const Real* ofFeed9, const Real* ofFeed10, const Real* ofFeed11, const Real* ofFeed12,
                           const Real* ofFeed13, const Real* ofFeed14, const Real* ofFeed15, Real* work1,
                           Real* work2, Real* work3, Real* work4, Real* work5, Real* work6, Real* work7,
                           Real* work8, Real* work9, Real* work10, Real* work11, Real* work12, Real* work13,
                           Real* work14, Real* work15, Real* work16, Real* work17, Real* work18, Real* work19,
                           const Int& feeds, const Int* feedStages, const Int& inlets, const Int* inletList,
                           const Real* temperature, Real* work20, Real* work21, const Int* feedSections);
}
