// Passes the input's options to the column solver, and sets the level of detail of the history file.
#include <algorithm>

#include "block/words/sizing.h"
#include "host/pool.h"
#include "sequential/stages/parts.h"

namespace tower {

namespace {

// Copies the options of the input into the word arrays of the column solver, then adjusts single
// words for the kind of start, the specifications and free water. setSolverOptions runs the steps;
// the print levels must be set before it asks for the history level, which is read from them. The
// flags for free water and varied quantities are only read here, so they must be set earlier.
constexpr Ntcol2 firstInteger{1}, missingFrom = Ntcol2::FirstUnset, missingTo{29};

/// Converts a real option to a whole number; 7.95 becomes 8.
Int wholeNumber(Real value, Int otherwise) {
    // Adding 0.1 forgives a small shortfall but doesn't round: 7.85 becomes 7.
    return given(value) ? static_cast<Int>(value + 0.1) : otherwise;
}

void setIntegerOptions(const ColumnBlock& tower) {
    Int* options = &CU_NTCOL2[firstInteger];
    const Int taken = static_cast<Int>(missingFrom) - 1;
    // Relies on the input words lying in the solver's order from MaxOutsideLoops on. The words
    // from FirstUnset to 29 become missing, and the assignments below then replace single words,
    // so they must come after.
    std::copy_n(&tower.integer(MaxOutsideLoops), taken, options);
    std::fill(options + taken, options + static_cast<Int>(missingTo), missingInt());
    CU_NTCOL2[Ntcol2::Word30] = tower.integer(SolverOption30);
    CU_NTCOL2[Ntcol2::HomotopySteps] = tower.integer(HomotopySteps);

    Int& insideLoopOption = CU_NTCOL2[Ntcol2::InsideLoopOption];
    // The solver's value is one lower than the input's, but not below 0: 3 becomes 2, and both 1
    // and 0 become 0. A missing option stays missing.
    if (given(insideLoopOption)) insideLoopOption = std::max<Int>(insideLoopOption - 1, 0);
    CU_NTCOL2[Ntcol2::Word6] = 1;
    if (!tower.freshStart) CU_NTCOL2[Ntcol2::StartProfile] = 0;
    CU_NTCOL2[Ntcol2::Word15] = wholeNumber(tower.real(SolverReal28), 10);
    CU_NTCOL2[Ntcol2::Word16] = wholeNumber(tower.real(SolverReal29), missingInt());

    const bool variesWithMethod2 = CU_NTCOL2[Ntcol2::SpecMethod] == 2 && CU_NTCM10[Ntcm10::Varies] > 0;
    if (CU_NTCOL2[Ntcol2::SpecOption] == 1 && (isTrue(CU_NTCM13[Ntcm13::DecantOnTop]) || variesWithMethod2))
        CU_NTCOL2[Ntcol2::FreeWaterOption] = 1;
}

Int stageWaterMode(const ColumnBlock& tower) {
    if (!isTrue(CU_NTCM13[Ntcm13::StageFreeWater])) return 0;
    const Real mode = tower.real(StageWaterMode);
    // Compares with halves because the mode is a real number: 1.4 gives 1, 2 gives 2, and 2.5
    // gives 3.
    return mode < 1.5 ? 1 : mode < 2.5 ? 2 : 3;
}

void setPrintLevels(const ColumnBlock& tower) {
    constexpr Int levels = 24;
    std::copy_n(&tower.integer(SizingPrintLevels), levels, SZR_NTCOL4.words);
    const Int asked = tower.status(StatusWord::PrintLevel);
    const Int blockLevel = given(asked) ? asked : HDB_GLOBAL[Global::PrintLevel];
    Int& level = SZR_NTCOL4[SizingPrint::NewtonLevel];
    // The more detailed level wins: 3 in the input and 5 for the block give 5. The block's own
    // level, if given, takes precedence over the global one.
    level = given(level) ? std::max(level, blockLevel) : blockLevel;
}

}  // namespace

void setSolverOptions(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    constexpr Int realOptions = 31;
    setIntegerOptions(tower);
    std::copy_n(&tower.real(OutsideTolerance), realOptions, CU_NTCOL3.words);
    CU_NCQUEN[Ncquen::Mode] = stageWaterMode(tower);
    setPrintLevels(tower);
    if (historyLevel() > 5) writeHeading("*****SPECIFICATIONS FOR ", " *****", true);
}

void writeHeading(std::string_view before, std::string_view after, bool spaceBelow) {
    const Int unit = HDB_GLOBAL[Global::HistoryUnit];
    for (int line = 0; line < 4; ++line) writeLine(unit, "");
    writeLine(unit, std::string(before) + unpackText(&HDB_GLOBAL[Global::BlockId1], 2) + std::string(after));
    if (!spaceBelow) return;
    writeLine(unit, "");
    writeLine(unit, "");
}

}  // namespace tower
