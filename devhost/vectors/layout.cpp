/*
 * Builds the integer and real vectors of a block before anything is described in them. Sizes turns
 * the counts of a data sheet into list lengths; layOut then creates the header words, sets
 * counters and options to 0, and appends the lists, storing the position of each in its pointer
 * word. Explicit rows come first, then the model's lists, then the tables, which only fill words
 * that are still missing. The lengths are upper bounds shared by many lists, so a new kind of
 * entry in the data sheet must also be counted in Sizes.
 */
#include "devhost/vectors/layout.h"

#include <algorithm>

#include "block/section_lists.h"
#include "block/words/costing.h"
#include "block/words/efficiencies.h"
#include "block/words/model.h"
#include "block/words/report.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/sizing_results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "block/words/targeting.h"
#include "devhost/vectors/model_layout.h"
#include "host/hdb.h"

namespace devhost {

using namespace tower;

namespace {

// Words are numbered from 1, so word w is element w - 1 of its vector. Every pointer and counter
// used here must lie within the integer header.
constexpr Int intHeader = 2500, realHeader = 200;  // the lists follow these words

/// Pointer words, from one name to another or a given number of them, whose lists all have this length.
struct Lists {
    // Both ends are included. They have the same type, so one row can't mix integer and real
    // lists, and every word between them gets a list of that type too.
    template <class Word>
    Lists(Word from, Word to, Int Sizes::*size) : first(from), last(to), real(isReal(from)), length(size) {}
    // Serves runs whose last word isn't named: 7 words from word 100 on end at 100 + 7 - 1 = 106.
    template <class Word>
    Lists(Word from, int words, Int Sizes::*size)
        : first(from), last(from + words - 1), real(isReal(from)), length(size) {}
    template <class Word>
    Lists(Word only, Int Sizes::*size) : Lists(only, 1, size) {}

    // Plain numbers, so that layOut can step through the words between two names.
    Int first, last;
    bool real;
    // Names the length instead of holding it. The tables can thus be built once, and layOut reads
    // the number from the Sizes of the tower at hand.
    Int Sizes::*length;

  private:
    // Chosen by the type of the word alone; its value isn't used.
    static constexpr bool isReal(IntList) { return false; }
    static constexpr bool isReal(RealList) { return true; }
};

// Each word of a row gets a list of its own. A word that appeared in two rows would end up
// pointing to the later list, and the earlier one would be unreachable. The order of the rows only
// decides where the lists lie, but a row's length must cover the highest index that is written
// through any of its words.
const Lists lists[] = {
    // inlets and outlets
    {FeedStage, FeedConvention, &Sizes::inlets},
    {ProductStage, ProductPhase, &Sizes::outlets},
    {ProductVolumeFlow, ProductMassFlow, &Sizes::outlets},
    {PseudoStage, PseudoPhase, &Sizes::outlets},
    {PseudoMoleFlow, PseudoMassFlow, &Sizes::outlets},
    {InletSection, InletStage, &Sizes::inlets},
    {OutletSection, OutletPhase, &Sizes::outlets},
    {FeedPhaseMark, &Sizes::inlets},
    {InletPorts, &Sizes::inletPorts},
    {HeatInletPorts, &Sizes::inletPorts},
    {OutletPorts, &Sizes::outletPorts},
    {HeatOutletPorts, &Sizes::outletPorts},
    {FeedFlashLiquid, 7, &Sizes::feedFractions},
    {FeedFlashLiquidEnthalpy, 8, &Sizes::inlets},
    // pumparounds
    {PumparoundNumber, PumparoundKind, &Sizes::pumparounds},
    {PumparoundVolumeFlow, PumparoundTemperatureChange, &Sizes::pumparounds},
    {PumparoundHeatInlet, PumparoundHeatOutlet, &Sizes::pumparounds},
    {PumparoundStreamNumber, PumparoundStreamCode, &Sizes::outlets},
    {PumparoundIds, &Sizes::ids},
    {PumparoundUtilityNumber, &Sizes::pumparounds},
    // strippers
    {StripperNumber, StripperBottomsOutlet, &Sizes::strippers},
    {StripperBottomsVolumeFlow, StripperBottomsMassFlow, &Sizes::strippers},
    {StripperSteamInlet, &Sizes::strippers},
    {StripperDuty, &Sizes::strippers},
    {StripperBottomsReturnStage, &Sizes::strippers},
    {StripperReturnVolumeFlow, StripperReturnTemperatureChange, &Sizes::strippers},
    {StripperHeatInlet, StripperReturnHeatOutlet, &Sizes::strippers},
    {StripperPressureDrop, StripperStagePressureDrop, &Sizes::strippers},
    {StripperDrawVolumeFlow, StripperFeedRatio, &Sizes::strippers},
    {StripperFeedStage, &Sizes::entries},
    {StripperFeedMoleFlow, StripperFeedVolumeFlow, &Sizes::stripperGrid},
    {StripperStreamOutlet, &Sizes::outlets},
    {StripperStreamMode, StripperStreamState, &Sizes::stripperGrid},
    {StripperIds, &Sizes::ids},
    {StripperUtilityNumber, &Sizes::strippers},
    {StripperPressureSource, &Sizes::strippers},
    // given pressures, estimates, duties, runbacks
    {PressureStage, &Sizes::entries},
    {GivenPressure, &Sizes::entries},
    {TemperatureEstimateStage, &Sizes::entries},
    {TemperatureEstimate, &Sizes::entries},
    {LiquidEstimateStage, &Sizes::entries},
    {LiquidEstimate, &Sizes::entries},
    {VapourEstimateStage, &Sizes::entries},
    {VapourEstimate, &Sizes::entries},
    {StripperPressureStage, &Sizes::entries},
    {StripperGivenPressure, &Sizes::stripperGrid},
    {StripperTemperatureEstimateStage, &Sizes::entries},
    {StripperTemperatureEstimate, &Sizes::stripperGrid},
    {StripperLiquidEstimateStage, &Sizes::entries},
    {StripperLiquidEstimate, &Sizes::stripperGrid},
    {StripperVapourEstimateStage, &Sizes::entries},
    {StripperVapourEstimate, &Sizes::stripperGrid},
    {RunbackStage, &Sizes::entries},
    {RunbackMoleFlow, RunbackVolumeFlow, &Sizes::entries},
    {RunbackPumparound, RunbackDutyStage, &Sizes::entries},
    {HeaterStage, &Sizes::entries},
    {HeaterDuty, &Sizes::entries},
    {HeaterUtilityStage, &Sizes::entries},
    {SecondLiquidFrom, SecondLiquidTo, &Sizes::entries},
    {StripperSecondLiquidFrom, StripperSecondLiquidTo, &Sizes::stripperGrid},
    // design specifications and manipulated variables
    {VaryId, VaryCode, &Sizes::entries},
    {VaryStripper, VaryFeed, &Sizes::entries},
    {SpecId, SpecType, &Sizes::entries},
    {SpecValue, SpecWeight, &Sizes::entries},
    {SpecStripper, SpecBaseStage, &Sizes::entries},
    {SpecStreams, SpecBaseComponents, &Sizes::pairs},
    {SpecPhase, SpecBasePropertySet, &Sizes::entries},
    {SpecFactor, &Sizes::entries},
    {SpecBasis, SpecVaryFeed, &Sizes::entries},
    {VaryLower, VaryStep, &Sizes::entries},
    {VaryValue, &Sizes::entries},
    {SpecResult, &Sizes::entries},
    {StoredVaryCode, StoredVaryPumparound, &Sizes::entries},
    // efficiencies
    {ComponentEfficiencyComponent, &Sizes::entries},
    {ComponentEfficiency, &Sizes::stageFractions},
    {StripperComponentEfficiencyStage, &Sizes::entries},
    {StripperComponentEfficiency, &Sizes::stripperFractions},
    {StageEfficiencyStage, &Sizes::entries},
    {StageEfficiency, &Sizes::entries},
    {StripperStageEfficiencyStage, &Sizes::entries},
    {StripperStageEfficiency, &Sizes::stripperGrid},
    {SectionComponentEfficiencyFrom, SectionComponentEfficiencyTo, &Sizes::stageFractions},
    {SectionComponentEfficiency, &Sizes::stageFractions},
    {StripperSectionComponentEfficiencyFrom, StripperSectionComponentEfficiencyTo, &Sizes::stripperFractions},
    {StripperSectionComponentEfficiency, &Sizes::stripperFractions},
    {SectionEfficiencyId, SectionEfficiencyTo, &Sizes::entries},
    {SectionEfficiency, &Sizes::entries},
    {StripperSectionEfficiencyId, StripperSectionEfficiencyTo, &Sizes::stripperGrid},
    {StripperSectionEfficiency, &Sizes::stripperGrid},
    {ThermalStage, &Sizes::entries},
    {ThermalStageEfficiency, &Sizes::entries},
    {StripperThermalStage, &Sizes::entries},
    {StripperThermalStageEfficiency, &Sizes::stripperGrid},
    {ThermalSectionId, ThermalSectionType, &Sizes::entries},
    {ThermalSectionEfficiency, &Sizes::entries},
    {StripperThermalSectionId, StripperThermalSectionType, &Sizes::stripperGrid},
    {StripperThermalSectionEfficiency, &Sizes::stripperGrid},
    // the stored solution, by stage
    {StageTemperature, StageFreeWater, &Sizes::stages},
    {LiquidFraction, HydrocarbonFraction, &Sizes::stageFractions},
    {StageHydraulics, 13, &Sizes::stages},
    {LiquidSideDraw, VapourSideDraw, &Sizes::stages},
    {StageOptions, &Sizes::stageOptions},
    {StagePressureStart, &Sizes::stages},
    {WaterDrawItem, &Sizes::stages},
    {HydrocarbonShare, &Sizes::stages},
    {WaterDrawStored, &Sizes::stageFractions},
    {WaterDrawFlow, WaterDrawComposition, &Sizes::stageFractions},
    {StoredStageComposition, &Sizes::stageFractions},
    {LiquidByHostComponent, VapourByHostComponent, &Sizes::stageFractions},
    {StageThermalType, &Sizes::stages},
    {StageThermalEfficiency, &Sizes::stages},
    {StageVapourFlow, StageEquilibriumFlow, &Sizes::stages},
    // the stored solution, by section
    {ColumnSpecCode, &Sizes::sections},
    {TopDuty, BottomDuty, &Sizes::sections},
    {SectionStages, &Sizes::sections},
    {StoredSectionStages, &Sizes::sections},
    {RefluxRatioUsed, DistillateVapourFraction, &Sizes::sections},
    {DistillateMoles, SectionPressureDropResult, &Sizes::sections},
    // the stored solution, by connection
    {ConnectionMassFlow, ConnectionBubbleTemperature, &Sizes::connections},
    {StoredFromSection, StoredConnectionPhase, &Sizes::connections},
    {ConnectionLiquidFraction, ConnectionVapourFraction, &Sizes::connectionFractions},
    {FromSection, ConnectionClass, &Sizes::connections},
    {ConnectionMoleFlow, ConnectionDuty, &Sizes::connections},
    {ConnectionHeatInlet, ConnectionHeatOutlet, &Sizes::connections},
    {ConnectionGivenTemperature, ConnectionGivenChange, &Sizes::connections},
    {ConnectionPhase, ConnectionSpec, &Sizes::connections},
    {ConnectionGivenMassFlow, ConnectionGivenVolumeFlow, &Sizes::connections},
    {ConnectionStripper, &Sizes::connections},
    // the stored solution, by component
    {TopLiquidFraction, &Sizes::components},
    {ComponentList, &Sizes::components},
    // profiles for the report
    {ProfilePropertySets, &Sizes::pairs},
    {ProfileStages, ProfileSummary, &Sizes::entries},
    {IncludedFrom, IncludedTo, &Sizes::entries},
    {StripperIncludedNumber, StripperIncludedTo, &Sizes::entries},
    {ColumnTemperature, ColumnFreeWater, &Sizes::mainStages},
    {StripperTemperature, StripperFreeWater, &Sizes::stripperGrid},
    {ColumnLiquidComposition, ColumnHydrocarbonComposition, &Sizes::mainFractions},
    {StripperLiquidComposition, StripperHydrocarbonComposition, &Sizes::stripperFractions},
    {FurnaceLiquidComposition, FurnaceHydrocarbonComposition, &Sizes::components},
    {StripperHydraulics, 13, &Sizes::stripperGrid},
    {ColumnVapourTemperature, ColumnLiquidTemperature, &Sizes::mainStages},
    // the column as equipment
    {SizeDataStage, &Sizes::mainStages},
    {SegmentValueB, &Sizes::mainStages},
    {SegmentValueA, &Sizes::mainStages},
    {StripperSizingSections, StripperSegmentValuesA, &Sizes::ids},
    {StripperSizingSectionKind, 4, &Sizes::strippers},
    {StripperSizingSectionId, 4, &Sizes::strippers},
    {MixingList, &Sizes::outlets},
    // the loads of stages and feeds
    {ExtendedHydraulics, 13, &Sizes::stages},
    {FeedHydraulics, 15, &Sizes::inlets},
    // column targeting
    {StripperKeyMethod, &Sizes::strippers},
    {KeyText1, KeyText3, &Sizes::stageFractions},
    {VapourVolumeToStage, &Sizes::stages},
    {TargetLiquid, ActualLiquidEntropy, &Sizes::stages},
    {TargetLiquidFraction, TargetVapourFraction, &Sizes::stageFractions},
};

/// Results of sized and rated sections whose words aren't in the tables below, or whose lists must be longer.
/// Strippers have the same lists.
const Lists sectionResults[] = {
    {PackingSizingLiquidVelocity, &Sizes::entries},
    {PackingRatingLiquidVelocity, &Sizes::entries},
    {TraySizingSideWidth, TraySizingOffCentrePlace, &Sizes::entries},
    {TrayRatingSystemLimit, TrayRatingSystemLimitStage, &Sizes::entries},
    {PackingSizingStageCapacity, PackingSizingStageHeight, &Sizes::sectionProfiles},
    {PackingSizingStageHoldup, PackingSizingStageVelocity, &Sizes::sectionProfiles},
    {PackingRatingStageCapacity, PackingRatingStageHeight, &Sizes::sectionProfiles},
    {PackingRatingStageHoldup, PackingRatingStageVelocity, &Sizes::sectionProfiles},
    {TraySizingStageDiameter, TraySizingStageDowncomerArea, &Sizes::sectionProfiles},
    {PanelAProfiles, 6, &Sizes::sectionProfiles},
    {PanelBProfiles, 6, &Sizes::sectionProfiles},
    {PanelCProfiles, 6, &Sizes::sectionProfiles},
    {PanelDProfiles, 6, &Sizes::sectionProfiles},
};

/// Tables for sizing and rating, pressure drops, heating curves, property ranges and column targeting: every word
/// between these two gets a list, unless it is set already. Pointers to integers and reals are mixed, so each list
/// has space in both vectors. A few words are options, which describe.cpp sets later.
struct Tables {
    // Both bounds are excluded: the words from `after` + 1 to `before` - 1 get lists.
    Int after, before;
};
// Several bounds are counters, such as CondenserCurves, which ends one range and starts the next
// without getting a list. Where the first word of a range needs a list itself, the bound is one
// less, as with PackingSizingId. Counters inside a range are spared because layOut has set them to
// 0 before.
constexpr Tables tables[] = {
    {IncludedTrays, CondenserCurves},
    {CondenserCurves, ReboilerCurves},
    {ReboilerCurves, PumparoundCurves},
    {PackingSizingId - 1, SizingSections},
    {SecondLiquidRanges, StripperCurves},
    {StripperCurves, StripperSecondLiquidFrom},
    {StripperFreeWater, StripperPropertySections},
    {StripperPressureEntries, PropertySections},
    {StripperPackingSizingItems, ColumnLiquidComposition},
    {PumparoundIds, HydraulicsOption},
    {FeedPhaseMark, PressureDropSegments},
    {ColumnLiquidTemperature, StripperPressureDropSegments},
    {PressureDropKind, SectionComponentEfficiencyFrom},
    {FeedFlashVapourFraction, HeaterUtilityStage},
};

/// Words that are 0 unless the data sheet or a run sets them.
constexpr IntWord none[] = {
    Pumparounds,
    Strippers,
    SizingOption,
    PressureUpdate,
    PressureKept,
    PackingData,
    DampingOption,
    EfficiencyKind,
    ThermalEfficiencyType,
    FurnaceType,
    OutletEntries,
    PressureEntries,
    PumparoundEntries,
    TemperatureEstimates,
    LiquidEstimates,
    VapourEstimates,
    StripperEntries,
    StripperTemperatureEstimates,
    StripperLiquidEstimates,
    StripperVapourEstimates,
    Varies,
    DesignSpecs,
    DecantComputed,
    WaterPosition,
    ProfileEntries,
    IncludedTrays,
    ProfilePlots,
    DefaultStageChoice,
    KeyEntries,
    KeyOption,
    KeyCandidates,
    StripperKeyEntries,
    CondenserCurves,
    ReboilerCurves,
    PumparoundCurves,
    StripperCurves,
    StripperPackingSizingWidth,
    StripperPackingRatingWidth,
    StripperTrayRatingWidth,
    StripperRatedTraySections,
    StripperFeedItems,
    PseudoEntries,
    StoredSections,
    StoredStages,
    StoredConnections,
    StoredVaries,
    StoredInlets,
    StoredHeatInlets,
    StoredProducts,
    StoredHeatOutlets,
    StoredAlgorithm,
    InputChanged,
    FurnaceReported,
    Runbacks,
    PackingSizings,
    PackingRatings,
    TraySizings,
    TrayRatings,
    SizingSections,
    SizeDataEntries,
    CostedCondenser,
    CostedReboiler,
    SegmentValuesB,
    SegmentValuesA,
    StageWaterReported,
    StageWaterCount,
    SecondLiquidRanges,
    StripperPackingSizings,
    StripperPackingRatings,
    StripperTraySizings,
    StripperTrayRatings,
    StripperSecondLiquidRanges,
    StripperPropertySections,
    StripperIncludedTrays,
    StripperPressureEntries,
    PropertySections,
    StripperStreamItems,
    PumparoundStreams,
    StripperPackingSizingItems,
    StripperPackingRatingItems,
    StripperTraySizingItems,
    StripperTrayRatingItems,
    ComponentEfficiencyEntries,
    StripperComponentEfficiencyEntries,
    StageEfficiencyEntries,
    StripperStageEfficiencyEntries,
    StrippersHaveIds,
    PumparoundsHaveIds,
    HydraulicsOption,
    SizingOrder1,
    FlexiMethodOption,
    SizingDensityError,
    SizingLimitError,
    SizingFailedError,
    ModelVariables,
    ModelEquations,
    ModelNonzeros,
    EquationMode,
    ThermalStageEntries,
    PressureDropSegments,
    StripperPressureDropSegments,
    SectionComponentEfficiencyEntries,
    StripperSectionComponentEfficiencyEntries,
    SectionEfficiencyEntries,
    StripperSectionEfficiencyEntries,
    StripperThermalStageEntries,
    ThermalSectionEntries,
    StripperThermalSectionEntries,
    TrayOptionEntries,
    StripperTrayOptionEntries,
    StageHeaterUtilities,
    PumparoundUtilities,
    StripperUtilities,
    HeaterEntries,
};

// Returns the size of the largest of the given lists, or 0 if all are empty. With a single list it
// is simply its size as an Int.
template <class... Entries>
Int longest(const Entries&... entries) {
    return static_cast<Int>(std::max({entries.size()...}));
}

}  // namespace

// Later sizes are computed from earlier ones, so the order of the statements matters. Most basic
// counts are raised to 1, so that lists have at least one word and products don't become 0 when
// the tower has no strippers, for example.
Sizes::Sizes(const TowerInput& t) {
    const auto atLeastOne = [](Int n) { return std::max<Int>(n, 1); };
    const auto count = [](const auto& list) { return static_cast<Int>(list.size()); };

    components = atLeastOne(count(t.components));
    // Material and heat streams share the lists of inlets, and likewise those of outlets below.
    inlets = atLeastOne(count(t.feeds) + count(t.heatFeeds));
    // Each stripper adds an outlet besides the listed products, pseudo streams and heat products.
    outlets = atLeastOne(count(t.products) + count(t.strippers) + count(t.pseudoStreams) + count(t.heatProducts));
    strippers = atLeastOne(count(t.strippers));
    pumparounds = atLeastOne(count(t.pumparounds));
    // Takes the larger of the two, so that the lists have room for `stageLimit` stages even if the
    // tower has fewer now.
    mainStages = atLeastOne(std::max(t.stages, t.stageLimit));
    stripperStages = 0;
    // A negative number of stages counts as 0, so it can't reduce the sum.
    for (const Stripper& s : t.strippers) stripperStages += std::max(s.stages, 0);
    // Relies on the order of the furnace types: OwnStage and those after it add a stage, and below
    // also a section.
    const Int furnaceStages = t.furnace.type >= Furnace::OwnStage ? 1 : 0;
    // A column of 20 stages with strippers of 4 and 3 stages has 27 in all, or 28 with a furnace
    // stage.
    stages = mainStages + stripperStages + furnaceStages;
    sections = 1 + count(t.strippers) + furnaceStages;
    // One length serves the lists of nearly all sentences, so the longest list of the data sheet
    // decides, with one entry to spare. A list that is left out here could overrun its words in
    // the vectors.
    entries = 1 + longest(t.pressures, t.temperatureEstimates, t.liquidEstimates, t.vapourEstimates, t.runbacks,
                          t.heaters, t.efficiencies, t.thermalEfficiencies, t.freeWaterStages, t.specifications,
                          t.trays, t.packings, t.propertySections, t.report.profiles, t.report.listedStages,
                          t.report.curves, t.drops.ranges);
    // These are added up rather than compared, which leaves room for the further feeds and drop
    // ranges of all strippers together. If the longest list has 3 entries and the only stripper
    // has 2 feeds and 1 range, `entries` is 1 + 3 + 2 + 1 = 7.
    for (const Stripper& s : t.strippers) entries += count(s.furtherFeeds) + count(s.drops.ranges);
    // Here `strippers` and `pumparounds` are at least 1, even for a tower without any. With 1 of
    // each and 4 entries, this gives 1 + 3 + 3 + 4 = 11.
    connections = pumparounds + 3 * strippers + 3 + entries * strippers;
    // Two words for each entry: the length of a list of numbers and its first word, as
    // describeProfiles writes them.
    pairs = 2 * entries;
    // Starts at 1 so that the list isn't empty. The loops add the space for every list of numbers:
    // streams and components of specifications, property sets of profiles, and caps or valves of
    // trays.
    numbers = 1;
    for (const DesignSpec& s : t.specifications)
        numbers += longest(s.streams) + longest(s.baseStreams) + longest(s.components) + longest(s.baseComponents);
    for (const ProfileEntry& profile : t.report.profiles) numbers += longest(profile.properties);
    for (const TraySection& trays : t.trays) numbers += count(trays.capsOrValves);
    // Space for a value at each stage for each section. With 30 stages, 4 tray sections and 2
    // packings, it is 30 * (1 + 4) = 150, since trays and packings have separate lists.
    sectionProfiles = stages * (1 + longest(t.trays, t.packings));
    // Two words for each id, and enough for whichever there are more of, because strippers and
    // pumparounds use the same length.
    ids = 2 * std::max(strippers, pumparounds);
    inletPorts = 2 * inlets;
    outletPorts = 2 * outlets;
    stageOptions = 6 * stages;
    // A value for each component at each stage. This also bounds addToProfile, which puts the
    // profiles of different components one after another, each as long as the number of stages.
    stageFractions = stages * components;
    mainFractions = mainStages * components;
    connectionFractions = connections * components;
    feedFractions = inlets * components;
    // All lists of the tables share this length, so it must suit the most demanding use.
    // NewEntry::setPanels writes up to word 2 * `entry_`, and for strippers `entry_` can reach
    // `entries` * `strippers`. Lists by stage need `stages` words.
    tableEntries = std::max(stages, 2 * entries * strippers);
    // Some grids have a row for each stage, others a row for each entry or stream, so the larger
    // number of rows is taken. With 2 strippers of 7 stages together, 5 entries and 4 outlets, it
    // is 2 * max(7, 9) = 18 words.
    stripperGrid = strippers * std::max(atLeastOne(stripperStages), entries + outlets);
    // Leaves room for one value for each component in every cell of the grid, which is how add()
    // in describe_efficiencies.cpp counts its rows.
    stripperFractions = stripperGrid * components;
}

// Every word starts as missing, so whatever is neither set here nor described later reads as not
// given. The header has to come first, since the lists are appended behind it and their pointers
// are written into it.
BlockVectors layOut(const Sizes& sizes) {
    BlockVectors block{std::vector<Int>(intHeader, missingInt()), std::vector<Real>(realHeader, missingReal()), 0};
    // Must precede the loop over `tables`: a counter that was still missing there would be taken
    // for a pointer and receive a list.
    for (const IntWord word : none) block.ints[word - 1] = 0;
    // Appends one list and stores its position, not an address, so the pointer stays valid when
    // the vectors grow later. The right side of the assignment is evaluated first, so the element
    // on the left is looked up after `block.ints` has grown.
    const auto place = [&](const Lists& row, Int pointer) {
        const Int length = sizes.*row.length;
        block.ints[pointer - 1] = row.real ? appendList(block.reals, length, missingReal())
                                           : appendList(block.ints, length, missingInt());
    };
    for (const Lists& row : lists)
        for (Int pointer = row.first; pointer <= row.last; ++pointer) place(row, pointer);
    for (const Lists& row : sectionResults)
        for (Int pointer = row.first; pointer <= row.last; ++pointer) {
            place(row, pointer);
            // The stripper's word gets a separate list of the same length and type.
            place(row, strippersWord(pointer));
        }
    // Comes before the tables, so that words it sets within their ranges are kept.
    layOutModel(sizes, block);
    for (const Tables& table : tables)
        for (Int pointer = table.after + 1; pointer < table.before; ++pointer) {
            // Keeps lists placed by the steps above as well as the counters and options that were
            // set to 0.
            if (given(block.ints[pointer - 1])) continue;
            // Brings both vectors to the same size, so that the two lists appended next start at
            // the same position and one pointer is right for either type. With 9000 integers and
            // 4000 reals, both first grow to 9000; lists of 200 words then end at 9200 in both.
            const std::size_t used = std::max(block.ints.size(), block.reals.size());
            block.ints.resize(used, missingInt());
            block.reals.resize(used, missingReal());
            // The position isn't needed, as it equals that of the integer list below.
            appendList(block.reals, sizes.tableEntries, missingReal());
            const Int first = appendList(block.ints, sizes.tableEntries, missingInt());
            block.ints[pointer - 1] = first;
        }
    // This list has no pointer word. Its position is handed back in `numbers`, as the start of the
    // space for lists whose places are only decided when the data sheet is described.
    block.numbers = appendList(block.ints, sizes.numbers, missingInt());
    return block;
}

}  // namespace devhost
