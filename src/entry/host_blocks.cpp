/*
 * Fills the host's shared blocks with one tower's data, so that the host's routines can find its
 * arrays, counts and switches. The blocks serve one tower after another, so values that this tower
 * doesn't set must be cleared, or those of the tower before would remain. openHostBlocks and
 * fillCountsAndSwitches store single values and reset errors, while placeArrays stores where the
 * arrays begin. Those positions come from two sources, the host's location table and the tower's
 * INT, and tables of Copy entries say which word goes where. The blocks receive copies, so a later
 * change of the source doesn't reach them.
 */
#include "entry/host_blocks.h"

#include <algorithm>

#include "block/sizing_demand.h"
#include "block/words/hydraulic_loads.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "entry/hydraulics.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "host/ku.h"
#include "host/pool.h"
#include "host/pool_records.h"

namespace tower {
namespace {

/// Words of a host block, and where they are copied from: successive words of the location table or of INT,
/// starting at `source`. Words without a name are only passed to the host's routines.
struct Copy {
    // Points straight into the host block, so copying to it changes what the host's routines see.
    Int* words;
    // Counts from 1 in the location table.
    Int source;
    Int count;

    // Both ends are included. Words 23 to 27 with source 62 give a count of 5 and receive the
    // entries 62 to 66.
    template <class Word, std::size_t length>
    Copy(DataBlock<Word, Int, length>& block, Word first, Word last, Int from)
        : words(&block[first]), source(from), count(static_cast<Int>(last) - static_cast<Int>(first) + 1) {}
    // A single word is a range that starts and ends at the same word, so the count is 1.
    template <class Word, std::size_t length>
    Copy(DataBlock<Word, Int, length>& block, Word word, Int from) : Copy(block, word, word, from) {}
    // Takes plain numbers for words that have no name, and converts them to the word type of the
    // block.
    template <class Word, std::size_t length>
    Copy(DataBlock<Word, Int, length>& block, Int first, Int last, Int from)
        : Copy(block, Word(first), Word(last), from) {}
    template <class Word, std::size_t length>
    Copy(DataBlock<Word, Int, length>& block, Int word, Int from) : Copy(block, Word(word), from) {}
};

// Copies entries of the host's location table. They are positions of arrays, not the arrays'
// contents. One entry may serve several words: 156 goes to word 13 of CU_NCQUEN and also to the
// first word of its range 9 to 11.
void copyLocations(const ColumnBlock& tower) {
    const Copy copies[] = {
        {CU_NTCM11, Ntcm11::SpecStage, Ntcm11::SpecBase, 52},
        {CU_NTCM11, 13, 57},
        {CU_NTCM11, Ntcm11::RestoredVary, 56},
        {CU_NTCM11, Ntcm11::SpecWeight, 58},
        {CU_NTCM11, 19, 71},
        {CU_NTCM11, 20, 21, 59},
        {CU_NTCM11, Ntcm11::VaryStep, 61},
        {CU_NTCM11, 23, 27, 62},
        {CU_NTCM11, 28, 39},
        {CU_NTCM11, 29, 31, 68},
        {CU_NTCM11, Ntcm11::VarySection, Ntcm11::VaryItem, 50},
        {CU_NTCM11, Ntcm11::HeatInletDuty, HeatInletDuty},
        {CU_NTCM11, 45, 46, 72},
        {CU_NTCM11, Ntcm11::StageDutyFlag, DutyFlag},
        {CU_NTCM11, 48, 50, 75},
        {CU_NTCM11, 59, 67},
        {CU_NTCM11, Ntcm11::PropertyRecords, Ntcm11::BoundaryStreams, 97},
        {CU_NTCOL1, Ntcol1::Scratch, ScratchReals},
        {CU_NTCOL1, Ntcol1::OutletVector, OutletVector},
        {NTCL_NTCM16, Ntcm16::Word2, 78},
        {CU_NTCM17, Ntcm17::Bottoms, Ntcm17::ConnectionBasis, 79},
        {CU_NTCM17, Ntcm17::Distillate, 106},
        {CU_NTCM17, Ntcm17::DistillateBasis, 105},
        {CU_NTCM17, 19, 104},
        {CU_NTCM17, 20, 107},
        {CU_NTCM18, Ntcm18::LiquidCount, Ntcm18::LiquidList, 93},
        {CU_NTCM18, Ntcm18::VapourCount, Ntcm18::VapourList, 93},  // after the arrays of the liquid, see below
        {CU_NTCM18, Ntcm18::VariedList, 96},
        {CU_NTCM19, Ntcm19::SubcooledTemperature, Ntcm19::SubcoolingFlag, 108},
        {CU_NTCM20, Ntcm20::HeaterValue, Ntcm20::HeaterWord8, 113},
        {CU_NTCM21, Ntcm21::ScaledLiquid, Ntcm21::ScaledVapour, 120},
        {CU_NTCM22, 1, 2, 122},
        {CU_NTCM22, Ntcm22::StageTemperature, 124},
        {CU_NTCM22, Ntcm22::TopReturn, 127},
        {CU_NTCM23, Ntcm23::Efficiency, Ntcm23::StageFlag, 125},
        {CU_NTCM23, Ntcm23::StageFlagKept, 243},
        {CU_NTCM24, Ntcm24::Word2, Ntcm24::Word3, 128},
        {CU_NTCM26, Ntcm26::Word1, Ntcm26::Word2, 130},
        {CU_NTCM26, Ntcm26::Word3, Ntcm26::Word4, 135},
        {CU_NTCM26, Ntcm26::FlowPlace, 137},
        {CU_NTCM27, Ntcm27::Word4, 132},
        {CU_NTCM27, Ntcm27::DutyVaryKind, Ntcm27::HeaterVary, 133},
        {CU_NTCM28, Ntcm28::LiquidStage, Ntcm28::TargetingMatrix, 138},
        {CU_NTCM28, Ntcm28::Word10, 228},
        {CU_NTCM28, Ntcm28::Word11, Ntcm28::Word12, 238},
        {CU_NTCM28, Ntcm28::Temperature, FeedTemperature},
        {CU_NTCM28, Ntcm28::Pressure, FeedPressure},
        {CU_NTCM28, Ntcm28::Word15, 240},
        {CU_NTCM28, Ntcm28::Word16, Ntcm28::Word17, 236},
        {CU_NCSZR, Ncszr::Word5, Ncszr::Word7, 148},
        {CU_NCQUEN, Ncquen::ItemHydrocarbonEnthalpy, Ncquen::ItemWaterEnthalpy, 153},
        {CU_NCQUEN, 8, 155},
        {CU_NCQUEN, 9, 11, 156},
        {CU_NCQUEN, 13, 156},
        {CU_NCQUEN, 15, 17, 159},
        {CU_NCQUEN, Ncquen::StageMark, FreeWaterMark},
        {CU_CRDSTR, Crdstr::Word5, Crdstr::Word6, 163},
        {CU_NCFMNV, Ncfmnv::FeedMark, Ncfmnv::Word7, 176},
    };
    // Entry 1 of the table is at offset 0, so source 52 is read from offset 51.
    for (const auto& copy : copies) std::copy_n(tower.host.locations + copy.source - 1, copy.count, copy.words);

    // The vapour's arrays directly follow those of the liquid in the same space. With 30 stages in
    // total, a liquid count array at 1001 puts the vapour's at 1031. The additions rely on the
    // fresh copies made above; repeated without these, they would shift the positions twice.
    CU_NTCM18[Ntcm18::VapourCount] += tower.totalStages;
    CU_NTCM18[Ntcm18::VapourStart] += tower.totalStages;
    // The lists have a word for each connection instead of each stage, so the shift differs. The
    // number of connections must be known by now.
    CU_NTCM18[Ntcm18::VapourList] += connectionCount();
}

// Copies words of INT that tell where the tower's own lists begin.
void copyPointers(const ColumnBlock& tower) {
    // Design specifications may include their manipulated variables, but a separate list of variables overrides
    // these.
    const bool separate = tower.count(Varies) > 0;
    // The table can't be constant, because two of its rows depend on `separate`. The code and the
    // pumparound of a manipulated variable must come from the same group of lists, so both rows
    // test the same switch.
    const Copy copies[] = {
        {CU_NTCM11, Ntcm11::VaryCode, separate ? VaryCode : SpecVaryCode},
        {CU_NTCM11, Ntcm11::SpecValue, SpecValue},
        {CU_NTCM11, Ntcm11::SpecScale, SpecScale},
        {CU_NTCM11, Ntcm11::SpecWeightGiven, SpecWeight},
        {CU_NTCM11, Ntcm11::SpecPhase, SpecPhase},
        {CU_NTCM11, Ntcm11::SpecBasis, SpecBasis},
        {CU_NTCM11, Ntcm11::VaryValue, VaryValue},
        // Other lists than VaryLower and VaryUpper, which the library reads. The difference is intended.
        {CU_NTCM11, Ntcm11::VaryLowerBound, Ntcm11::VaryUpperBound, 148},
        {CU_NTCM11, Ntcm11::SpecType, SpecType},
        {CU_NTCM11, Ntcm11::ColumnSpecCode, ColumnSpecCode},
        {CU_NTCM11, Ntcm11::ConnectionFlow, ConnectionFlow},
        {CU_NTCM11, Ntcm11::VaryPumparound, separate ? VaryPumparound : SpecVaryPumparound},
        {CU_NTCM11, Ntcm11::ConnectionClass, ConnectionClass},
        {CU_NTCM11, Ntcm11::ConnectionPhase, ConnectionPhase},
        {CU_NTCM11, Ntcm11::ConnectionSpec, ConnectionSpec},
        {CU_NTCM11, Ntcm11::ConnectionDuty, ConnectionDutyResult},
        {CU_NTCM11, Ntcm11::ConnectionReturnTemperature, ConnectionReturnTemperature},
        {CU_NTCM11, Ntcm11::ConnectionGivenChange, ConnectionGivenChange},
        {CU_NTCM11, Ntcm11::SpecResult, SpecResult},
        {CU_NTCM11, Ntcm11::SpecBasePhase, SpecBasePhase},
        {CU_NTCM11, Ntcm11::ToSection, ToSection},
        {CU_NTCM11, Ntcm11::ToStage, ToStage},
        {CU_NTCM11, Ntcm11::ConnectionDrawPressure, ConnectionDrawPressure},
        {CU_NTCM11, Ntcm11::ConnectionReturnVapour, ConnectionReturnVapour},
        {CU_NTCM11, Ntcm11::ConnectionLiquid, ConnectionLiquidFraction},
        {CU_NTCM11, Ntcm11::ConnectionVapour, ConnectionVapourFraction},
        {CU_NTCM11, Ntcm11::ConnectionGivenDuty, ConnectionDuty},
        {CU_NTCM11, Ntcm11::SubcooledTemperature, SubcooledTemperature},
        {CU_NTCM11, Ntcm11::SubcoolingDuty, SubcoolingDuty},
        {CU_NTCM11, Ntcm11::SpecFactor, SpecFactor},
        {CU_NTCM27, Ntcm27::Word1, 407},
        {CU_NTCM27, Ntcm27::Word2, Ntcm27::Word3, 403},
        {CU_NCSZR, 8, 20, StageHydraulics},
        {CU_NCSZR, 22, LiquidFromMolarMass},
        {CU_NCSZR, 23, LiquidToMolarMass},
        {CU_NCSZR, 24, VapourFromMolarMass},
        {CU_NCSZR, 25, VapourToMolarMass},
        {CU_NCSZR, 26, 27, LiquidToMass},
        {CU_NCSZR, 28, 29, VapourFromMass},
        {CU_NCSZR, 30, LiquidToDensity},
        {CU_NCSZR, 31, VapourFromDensity},
        {CU_NCSZR, 32, LiquidToViscosity},
        {CU_NCSZR, 33, VapourFromViscosity},
        {CU_NCSZR, 34, LiquidToTension},
        {CU_NCSZR, 35, 49, FeedHydraulics},
        {CU_NCSZR, 50, 486},
        {CU_NCSZR, Ncszr::InletStage, InletStage},
        {CU_NCSZR, Ncszr::FeedConvention, FeedConvention},
        {CU_NCSZR, Ncszr::InletSection, InletSection},
        {CU_NCQUEN, Ncquen::DrawItem, WaterDrawItem},
        {CU_NCQUEN, Ncquen::HydrocarbonShare, HydrocarbonShare},
        {CU_NCQUEN, Ncquen::ItemStored, WaterDrawStored},
        {CU_NCQUEN, Ncquen::ItemFlow, Ncquen::ItemComposition, WaterDrawFlow},
        {CU_NCQUEN, Ncquen::HydrocarbonFraction, HydrocarbonFraction},
    };
    // A range reads successive words of INT: words 8 to 20 of CU_NCSZR take 13 words, starting at
    // StageHydraulics.
    for (const auto& copy : copies) std::copy_n(&tower.INT()[copy.source], copy.count, copy.words);
}

/// Stores the two positions of the host object that scales properties, if the block's property options need it.
void placePropertyScalers(const ColumnBlock& tower) {
    Int& first = NMX_PPSCLR[Ppsclr::PropertyScaler1];
    Int& second = NMX_PPSCLR[Ppsclr::PropertyScaler2];
    // Cleared before the test, so that a tower that doesn't need the object has 0 here and not the
    // positions of an earlier tower.
    first = second = 0;
    // The object is located only if the option at index 2 is set and the one at index 3 is 0.
    if (tower.host.propertyOptions[2] == 0 || tower.host.propertyOptions[3] != 0) return;
    Int unused = 0;
    HDB_LOCATM(globalRecordWord(GlobalRecord::PropertyScalers), first, second, unused);
}

}  // namespace

// Stores the tower's sizing options and numbers of material streams, and resets the errors and
// switches that an earlier tower may have left.
void openHostBlocks(const ColumnBlock& tower) {
    SZR_ISZRO[SizingOrder::First] = tower.integer(SizingOrder1);
    SZR_ISZRO[SizingOrder::FlexiMethod] = tower.integer(FlexiMethodOption);
    // These functions return references to the host's own words, so the assignments store the
    // counts there.
    materialFeedCount() = tower.materialFeeds();
    materialProductCount() = tower.materialProducts();
    // Clear the errors of other towers.
    for (const auto error : {SizingError::VapourDensity, SizingError::CorrelationLimit, SizingError::SizingFailed})
        SZR_TPERR[error] = 0;
    CU_NCSZR[Ncszr::Error] = 0;
    // Only option value 1 turns this on; `logical` converts the result to the host's form of a
    // truth value.
    CU_LHYDRA[OneWord::Word] = logical(tower.integer(HydraulicsOption) == 1);
    // Both switches start as False for each tower, so a step that needs one must set it after this
    // call.
    CU_NTCM23[Ntcm23::NewtonSolve] = CU_NTCM23[Ntcm23::ThermalInEquationMode] = False;
    // These two positions are stored here already, apart from the tables that placeArrays uses.
    CU_NTCM11[Ntcm11::FeedFlow] = tower.location(FeedFlow);
    CU_NTCM11[Ntcm11::Word2] = tower.location(46);
}

// Stores the sizes of the tower's input and sets the switches, error words and levels to their
// values for the start of a run.
void fillCountsAndSwitches(const ColumnBlock& tower) {
    const Int specs = tower.count(DesignSpecs), varies = tower.count(Varies);
    CU_NTCM10[Ntcm10::Sections] = tower.sectionCount();
    CU_NTCM10[Ntcm10::DesignSpecs] = specs;
    // Without a separate list, each specification brings its own manipulated variable: 3
    // specifications and no list give 3, but a list of 2 gives 2. This must agree with `separate`
    // in copyPointers, which chooses the lists that the count refers to.
    CU_NTCM10[Ntcm10::Varies] = specs != 0 && varies == 0 ? specs : varies;
    heatInletCount() = tower.host.heatInlets;
    CU_NTCM10[Ntcm10::IntLength] = tower.host.intLength;
    CU_NTCM10[Ntcm10::RealLength] = tower.host.realLength;
    CU_NTCM10[Ntcm10::BlockCount] = *tower.host.blockCount;

    CU_NCCRDR[OneWord::Word] = 2;
    CU_NCRERR[Ncrerr::NewtonError] = CU_NCRERR[Ncrerr::Word2] = 0;
    CU_NTCM28[Ntcm28::FlashFeeds] = wantsHydraulics(tower) ? 1 : 0;
    NTCL_NTCM16[Ntcm16::SolidsProduct] = 0;
    // If a run ends before the set-up has counted its free-water draws, it must not store another tower's draws.
    CU_NCQUEN[Ncquen::Items] = 0;
    // This word is in the tower's status vector and not in a shared block. At the end of the run,
    // tellStatus passes it to the host, so a value from an earlier run must not remain.
    tower.status(StatusWord::ExitWord) = 0;

    // Each pointer addresses four successive words of its block. Their order must be the order of
    // the kinds in columnSizingCounts and stripperSizingCounts.
    Int* const columnSections = &CU_NCSZR[Ncszr::PackingSizings];
    Int* const stripperSections = &CU_CRDSTR[Crdstr::PackingSizings];
    for (std::size_t kind = 0; kind < 4; ++kind) {
        columnSections[kind] = tower.integer(columnSizingCounts[kind]);
        stripperSections[kind] = tower.integer(stripperSizingCounts[kind]);
    }
    // The numbers have gaps, but the values are stored without gaps: word 1397 of INT goes to
    // index 0, 1398 to index 1 and 1400 to index 2.
    constexpr Int userWords[] = {1397, 1398, 1400, 1402, 1403, 1404, 1406, 1408};
    for (std::size_t k = 0; k < std::size(userWords); ++k) SZR_RDUSER.words[k] = tower.INT()[userWords[k]];
    placePropertyScalers(tower);

    // The configuration of the equation-oriented model reads this level, so it must be set before
    // that step.
    simulationLevel() = tower.status(StatusWord::SimulationLevel);
    KU_NTCOL6[Ntcol6::PropertyLevel] = tower.status(StatusWord::PropertyLevel);
    // Starts the run without an error from an earlier calculation.
    calculationError() = 0;
    KU_NTCOL6[Ntcol6::PropertyOption] = 1;
    KU_NTCOL6[Ntcol6::Warning] = 0;
}

// Needs the final number of stages and connections and the final starts of the lists in INT. If
// any of these change, the host's blocks keep the old positions until this function runs again.
void placeArrays(const ColumnBlock& tower) {
    copyLocations(tower);
    copyPointers(tower);
}

}  // namespace tower
