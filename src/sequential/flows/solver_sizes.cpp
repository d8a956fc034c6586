/*
 * Resets the subcooling words and works out how many unknowns the column solver has and how much
 * array space it needs. UDL14C has to call specifySubcooling before sizeSolver, because the count
 * reads the subcooling unknown and passes on the temperature stored there. Host calls and the code
 * here share the words of CU_NTCOL1: each step overwrites or adds to what the step before it left.
 */
#include "sequential/flows/solver_sizes.h"

#include <algorithm>

#include "block/connections.h"
#include "block/flows.h"
#include "block/sizing_demand.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"

namespace tower {

void specifySubcooling(const ColumnBlock& tower) {
    const auto temperature = tower.rworkAt(CU_NTCM19[Ntcm19::SubcooledTemperature]);
    const auto degrees = tower.rworkAt(CU_NTCM19[Ntcm19::DegreesSubcooled]);
    const Int sections = tower.sections().count();
    // Clears the entries of all sections, although only those of section 1 can be set below, so
    // that no old values remain.
    temperature.fill(sections, 0);
    degrees.fill(sections, 0);
    tower.rworkAt(CU_NTCM19[Ntcm19::SubcoolingDuty]).fill(sections, 0);
    tower.iworkAt(CU_NTCM19[Ntcm19::SubcoolingFlag]).fill(sections, 0);
    const bool subcooled = tower.integer(CondenserType) == Condenser::Subcooled;
    CU_NTCM19[Ntcm19::SubcoolingUnknowns] = subcooled ? 1 : 0;  // also clears another tower's value
    if (!subcooled) return;
    temperature[1] = tower.real(CondenserTemperature);
    // The degrees are 0 only if neither word is given. With a temperature alone, the entry takes
    // DegreesSubcooled as it stands in the input.
    degrees[1] = tower.anyGiven(CondenserTemperature, DegreesSubcooled) ? tower.real(DegreesSubcooled) : 0;
}

namespace {

/// Counts the solver's unknowns. The count starts with the host's analysis of the flow specifications.
void countUnknowns(const ColumnBlock& tower) {
    const Int stages = tower.totalStages, components = tower.columnComponents;
    const Int connections = connectionCount();
    const auto sections = tower.sections();
    const auto subcooledTemperature = tower.rworkAt(CU_NTCM19[Ntcm19::SubcooledTemperature]);
    const bool stageFreeWater = isTrue(CU_NTCM13[Ntcm13::StageFreeWater]);
    const auto rworkAt = [&](Ntcm17 word) { return tower.rworkAt(CU_NTCM17[word]).data(); };
    auto& size = CU_NTCOL1;

    // Needs the source stages that listConnections stores in ConnectionSource, so that step must
    // come earlier.
    CU_ILANAX(CU_NTCM10[Ntcm10::Sections], connections, stages, sections.list().data(),
              rworkAt(Ntcm17::StageLiquid), rworkAt(Ntcm17::StageVapour), tower.iwork(ConnectionSource).data(),
              tower.ints(ConnectionPhase).data(), tower.ints(ConnectionClass).data(),
              rworkAt(Ntcm17::LiquidSideFlow), rworkAt(Ntcm17::VapourSideFlow),
              tower.iworkAt(CU_NTCM26[Ntcm26::Word1]).data(), tower.iworkAt(CU_NTCM26[Ntcm26::Word2]).data(),
              tower.iworkAt(CU_NTCM27[Ntcm27::Word4]).data(), CU_NTCOL7[Ntcol7::DistillateVapour], size.words);

    Int heaters = 0;  // connections whose heater or flow the solver has to find
    for (Int i = 1; i <= connections; ++i) heaters += tower.ints(ConnectionSpec)[i] != ConnectionGiven::Flow;
    // For example, 5 components, 20 stages, a subcooled condenser and 2 counted connections give 8
    // * 20 + 1 + 2 = 163.
    size[Ntcol1::Unknowns2] = (components + 3) * stages + CU_NTCM19[Ntcm19::SubcoolingUnknowns] + heaters;

    CU_CHKT1(2, 2, CU_NTCM13[Ntcm13::DecantOnTop], CU_NTCM13[Ntcm13::StageFreeWater],
             CU_NTCM10[Ntcm10::DesignSpecs], tower.ints(SpecType).data(), tower.ints(SpecStripper).data(),
             tower.ints(SpecStage).data(), CU_NTCOL7[Ntcol7::TopTemperature], subcooledTemperature.data(),
             CU_NTCOL7[Ntcol7::DistillateVapour], CU_NTCMIL[NtcmIl::Word1], CU_NTCMIL[NtcmIl::Word2], size.words);

    if (stageFreeWater) {
        // Replaces the count above instead of adding to it, so subcooling and heaters no longer
        // contribute. With 5 components and 20 stages it is 11 * 20 = 220, or 240 if the pressures
        // follow the sizing.
        size[Ntcol1::Unknowns2] = (2 * components + 1) * stages + (pressuresFollowSizing(tower) ? stages : 0);
        const auto draws = tower.ints(WaterDrawItem);
        // Relies on specifyProducts, which has numbered the draws from 1 and left 0 at the other
        // stages.
        if (CU_NCQUEN[Ncquen::Mode] == 2)
            for (Int stage = 1; stage <= stages; ++stage) size[Ntcol1::Unknowns1] += draws[stage] > 0;
    } else if (isTrue(CU_NTCM13[Ntcm13::DecantOnTop])) {
        size[Ntcol1::Unknowns2] += 4;  // enough for a subcooled condenser, whether there is one or not
    }
    size[Ntcol1::Unknowns1] += CU_NCFMNV[Ncfmnv::FeedsWithRatio];
}

void sizeArrays(const ColumnBlock& tower) {
    const Int stages = tower.totalStages;
    const auto sections = tower.sections();
    auto& size = CU_NTCOL1;
    // The inner limit prevents a division by zero; the outer one keeps the divisor of Size8 at 1
    // or more.
    const Int wordsPerReal = std::max<Int>(
        HDB_GLOBAL[Global::WordsPerReal] / std::max<Int>(HDB_HDB[MachineWord::WordsPerInteger], 1), 1);
    Int singleStages = 0;
    for (Int k = 1; k <= sections.count(); ++k) singleStages += sections.stages(k) == 1;
    size[Ntcol1::Size4] = CU_NTCM18[Ntcm18::VariedConnections] + 2 * stages;
    // For example, one section of 20 stages with 2 connections needs 140 + 20 - 4 + 1 = 157. A
    // section with a single stage contributes 7 - 4 + 2 = 5.
    size[Ntcol1::Size3] = 7 * stages + 10 * connectionCount() - 4 * sections.count() + 1 + 2 * singleStages;
    size[Ntcol1::Size6] = 4 * size[Ntcol1::Size3];
    size[Ntcol1::Size7] = 2 * size[Ntcol1::Size3];
    // Up to 2 words per real the first term decides, from 3 the second. With Size4 = 40 and 2
    // words, it is max(560, 400) / 2 = 280.
    size[Ntcol1::Size8] =
        std::max(14 * size[Ntcol1::Size4], 5 * wordsPerReal * size[Ntcol1::Size4]) / wordsPerReal;
}

}  // namespace

void sizeSolver(const ColumnBlock& tower) {
    countUnknowns(tower);
    sizeArrays(tower);
}

}  // namespace tower
