/*
 * Reserves the space of a tower's equation-oriented model. One part appends lists to the block's
 * two vectors and stores where each begins, together with widths, slot counts and leading
 * dimensions, in words at the front of the integer vector. Those words must therefore exist before
 * the first list is appended. A small helper class holds the number of sections and the vectors,
 * and the functions that list the tables all work through it. The other part changes nothing: it
 * estimates the lengths of separate work arrays from the size of the tower, unless a capacity is
 * given.
 */
#include "devhost/vectors/model_layout.h"

#include <algorithm>

#include "block/model_arrays.h"
#include "block/words/configuration.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/hdb.h"

namespace devhost {

using namespace tower;
using namespace tower::configuration;

namespace {

/// Adds lists to the block's vectors. Like the other lists (layout.cpp), they have space for one stripper even if
/// the tower has none.
class Layout {
  public:
    // Sections are the main column and the strippers, so a tower with two strippers gets three of
    // everything that is kept per section.
    Layout(const Sizes& sizes, BlockVectors& vectors) : sections(sizes.strippers + 1), block(vectors) {}

    // Words are numbered from 1, hence the subtraction. The word must already be inside the
    // vector, because nothing here extends it for a single word.
    void set(Int word, Int value) const { block.ints[word - 1] = value; }

    // The list is appended before its pointer word is written, so the write goes to the vector as
    // it is after any reallocation.
    void list(IntList pointer, Int words, Int filling = missingInt()) const {
        set(pointer, appendList(block.ints, words, filling));
    }
    void perSection(IntList pointer, Int words = 1) const { list(pointer, sections * words); }
    // The list goes into the reals, but its pointer word is still one of the integers.
    void perSection(RealList pointer) const { set(pointer, appendList(block.reals, sections, missingReal())); }
    // The size word contains the length of one block only. A table with several blocks needs their
    // number elsewhere, as ComponentEfficiencyBlocks shows.
    void table(WordTable table, Int words, Int blocks = 1) const {
        set(table.words, words);
        perSection(table.start, words * blocks);
    }
    /// Adds a table, with the additional slot that the library needs.
    void table(RecordTable table, Int width, Int records) const {
        set(table.width, width);
        set(table.slots, records + 1);
        // With two strippers, 20 words a record and 7 records, this makes 8 slots and 3 * 20 * 8 =
        // 480 words.
        perSection(table.start, width * (records + 1));
    }

    const Int sections;

  private:
    // A reference, so the const methods can still extend the vectors, which must outlive this
    // object.
    BlockVectors& block;
};

void wordsOfSections(const Layout& layout) {
    for (const IntList words : {ComponentCounts,
                                FeedCounts,
                                VapourDrawCounts,
                                LiquidDrawCounts,
                                WaterDrawCounts,
                                HeaterCounts,
                                CoolerCounts,
                                PumparoundCounts,
                                StripperCounts,
                                PressureStageCounts,
                                StageEfficiencyCounts,
                                ThermalEfficiencyCounts,
                                StageCounts,
                                DryStageMethods,
                                StripperMethods,
                                WetStageMethods,
                                PhaseCodes,
                                WaterPositions,
                                RatedSectionCounts,
                                NumberingFlags,
                                DutyCounts,
                                CondenserFlags,
                                ComponentEfficiencyCounts,
                                WaterDissolvesFlags,
                                NormalisedEnthalpyFlags})
        layout.perSection(words);
    // These start at 0, whereas the lists above start as missing.
    layout.list(DiagnosticLevels, layout.sections, 0);
    for (const RealList factors : {MassFlowFactors, DutyFactors, VapourVolumeFactors, LiquidVolumeFactors})
        layout.perSection(factors);
}

void tablesOfSections(const Layout& layout, const Sizes& sizes) {
    // All sections share one width per table, so it must suit the longest section, be it the main
    // column or a stripper.
    const Int stages = std::max(sizes.mainStages, sizes.stripperStages);
    layout.table(FeedTable, 20, sizes.inlets + sizes.connections);
    layout.table(VapourDrawTable, 10, sizes.outlets + 1);
    layout.table(LiquidDrawTable, 10, sizes.outlets + 2 + sizes.connections);
    layout.table(WaterDrawTable, 6, sizes.outlets + 1);
    layout.table(PumparoundTable, 15, sizes.pumparounds);
    layout.table(StripperTable, 20, sizes.strippers);
    layout.table(RatedSectionTable, 20, sizes.entries);
    layout.table(HeaterTable, sizes.inlets + 2 * sizes.entries + 2);
    layout.table(CoolerTable, sizes.inlets + sizes.outlets + 2);
    layout.table(PressureStageTable, stages + 2);
    layout.table(StageEfficiencyTable, 5 * stages);
    layout.table(ThermalEfficiencyTable, 5 * stages);
    layout.table(ComponentEfficiencyTable, 5 * stages, sizes.components);
    layout.set(ComponentEfficiencyBlocks, sizes.components);
    layout.table(ComponentListTable, sizes.components);
    layout.table(ThermoTable, 80);
    layout.table(OptionTable, modelOptionWords);
    layout.table(SizeTable, 60);
    layout.perSection(FurnaceRecords, 5);
    layout.perSection(SectionRecords, sectionRecordWords);
    layout.set(FeedPartStages, stages);
    layout.perSection(VapourPartCounts, stages);
    layout.perSection(LiquidPartCounts, stages);
}

void tablesOfModel(const Layout& layout, const Sizes& sizes) {
    const Int streams = sizes.connections, pairs = sizes.components + 5;
    layout.list(FirstConnectionBlocks, sizes.strippers + 2);
    // The limit and the length of the next list both come from `streams + 1`; change them
    // together.
    layout.set(ConnectionBlockLimit, streams + 1);
    layout.list(ConnectionBlocks, 5 * (streams + 1));
    layout.set(PairsPerBlock, pairs);
    layout.set(PairBlocks, streams);
    // With 5 components there are 10 pairs per block, so 2 connections take 4 * 10 * 2 = 80 words.
    layout.list(ConnectionPairs, 4 * pairs * streams);

    layout.list(SpecSlots, sizes.entries);
    layout.list(SpecVariables, 2 * sizes.entries);
    layout.list(SpecEquations, sizes.entries);
    for (const IntList table : {SpecStreamVariables, SpecBaseVariables})
        layout.list(table, sizes.entries * (sizes.inlets + sizes.outlets));
    layout.list(KeptFlashCodes, sizes.inlets);
    // Set explicitly to 0, so that these words don't depend on what the vector contained before.
    for (const IntWord word : {ActiveSpecs, KeptModel, ConfigureCount}) layout.set(word, 0);
}

// Sets only dimension words and appends no list. The widths are the plain number of strippers,
// without the main column.
void leadingDimensions(const Layout& layout, const Sizes& sizes) {
    for (const IntWord width :
         {StripperProfileWidth, StripperPressureWidth, StripperPressureDropWidth, StripperStageEfficiencyWidth,
          StripperSectionEfficiencyWidth, StripperComponentEfficiencyWidth,
          StripperSectionComponentEfficiencyWidth, StripperThermalStageWidth, StripperThermalSectionWidth})
        layout.set(width, sizes.strippers);
    for (const IntWord components : {SectionComponentEfficiencyComponents, StripperComponentEfficiencyComponents,
                                     StripperSectionComponentEfficiencyComponents})
        layout.set(components, sizes.components);
}

}  // namespace

void layOutModel(const Sizes& sizes, BlockVectors& block) {
    const Layout layout(sizes, block);
    wordsOfSections(layout);
    tablesOfSections(layout, sizes);
    tablesOfModel(layout, sizes);
    leadingDimensions(layout, sizes);
}

// Lengths count entries of the work array, not positions in the block's vectors.
Int modelArrayWords(const Sizes& sizes, const ModelCapacity& capacity, Int array) {
    // Enough for a stage with efficiencies and a rated tray, or for a stream that is flashed.
    const Int items = sizes.stages + sizes.connections + sizes.inlets + sizes.outlets;
    // For example, 10 items and 5 components give 10 * (30 + 45) = 750 variables and 10 * (275 +
    // 200) = 4750 nonzeros.
    const Int variables = capacity.variables.value_or(items * (6 * sizes.components + 45));
    // Without its own capacity, the number of equations follows the variables, also where their
    // number was given.
    const Int equations = capacity.equations.value_or(variables);
    const Int nonzeros = capacity.nonzeros.value_or(items * (55 * sizes.components + 200));
    switch (array) {
        case work::NewtonWork:
        case work::Variables:
        case work::LowerBounds:
        case work::UpperBounds:
        case work::StepLimits:
        case work::FixedFlags:
        case work::PhysicalTypes:
        case work::UnitScales:
        case work::HeldValues:
            return variables;
        // A name takes several words, so the name arrays are longer than the arrays of values by
        // that factor.
        case work::VariableNames:
            return work::nameWords * variables;
        case work::Residuals:
            return equations;
        case work::EquationNames:
            return work::nameWords * equations;
        case work::NonzeroRows:
        case work::NonzeroColumns:
        case work::JacobianValues:
            return nonzeros;
        default:
            return 0;
    }
}

}  // namespace devhost
