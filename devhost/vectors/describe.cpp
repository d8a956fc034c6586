/*
 * Translates a tower's data sheet into the integer and real vectors that the block reads.
 * describe() drives a Writer through one group of words after another and calls further helpers
 * for efficiencies, tray and packed sections and the report. The data sheet names its streams, but
 * the vectors number them; inletIds() and outletIds() fix that numbering for the whole
 * translation. Lists of numbers go into INT from a running position, which passes from the Writer
 * to the tray sections and then to the report. Many optional values aren't written when absent, so
 * their words keep what the vectors held before the call.
 */
#include "devhost/vectors/describe.h"

#include <algorithm>
#include <stdexcept>

#include "block/design_specs.h"
#include "block/varies.h"
#include "block/words/costing.h"
#include "block/words/efficiencies.h"
#include "block/words/model.h"
#include "block/words/newton.h"
#include "block/words/sizing.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/host/text.h"
#include "devhost/report/property_sets.h"
#include "devhost/vectors/describe_efficiencies.h"
#include "devhost/vectors/describe_report.h"
#include "devhost/vectors/describe_sections.h"

namespace devhost {

using namespace tower;

namespace {

/// Returns the number of a name in a list, from 1, or the missing marker for an empty name.
Int numberOf(const std::string& name, const std::vector<std::string>& names, const char* what) {
    // Some names are optional, such as a stripper's steam, so an empty one is no error; only a
    // name that isn't in the list throws. If a name occurs twice in the list, its first place
    // counts.
    if (name.empty()) return missingInt();
    const auto found = std::ranges::find(names, name);
    if (found == names.end()) throw std::invalid_argument("the tower has no " + std::string(what) + " " + name);
    return found - names.begin() + 1;
}

// The code is the type's place in the table, from 1. The order of designSpecTypes and varyTypes is
// thus part of the meaning of the vectors: moving an entry changes the codes written here.
template <class Types>
Int codeOf(const std::string& keyword, const Types& types) {
    const auto found = std::ranges::find_if(types, [&](const auto& t) { return t.keyword == keyword; });
    if (found == types.end()) throw std::invalid_argument("unknown type of specification or vary: " + keyword);
    return found - types.begin() + 1;
}

// True as soon as one part has an id, false for an empty list. The result becomes a single word
// for all strippers or all pumparounds, while id() also runs for the parts without an id.
bool anyId(const auto& parts) {
    return std::ranges::any_of(parts, [](const auto& part) { return !part.id.empty(); });
}

class Writer {
  public:
    Writer(const TowerInput& input, const BlockInput& vectors, Int numbers)
        : t(input), block(vectors), inlets(inletIds(input)), outlets(outletIds(input)), numbers_(numbers) {}

    /// Returns the first word that isn't used by a list of numbers.
    Int nextNumber() const { return numbers_; }

    // values() writes the entries of a list and returns their number, so the counts of pressures
    // and heaters come from the same data as the lists.
    void column() {
        set(Stages, t.stages);
        set(CondenserType, t.condenser);
        set(ReboilerType, t.reboiler ? 1 : 0);
        set(PressureEntries, values(PressureStage, GivenPressure, t.pressures));
        set(ColumnPressureDrop, t.pressureDrop);
        set(StagePressureDrop, t.stagePressureDrop);

        flow({DistillateMoleFlow, DistillateMassFlow, DistillateVolumeFlow}, t.distillate);
        flow({BottomsMoleFlow, BottomsMassFlow, BottomsVolumeFlow}, t.bottoms);
        flow({RefluxMoleFlow, RefluxMassFlow, RefluxVolumeFlow}, t.reflux);
        flow({RefluxMoleRatio, RefluxMassRatio, RefluxVolumeRatio}, t.refluxRatio);
        flow({VapourMoleFraction, VapourMassFraction, VapourVolumeFraction}, t.vapourFraction);
        set(TopDutyGiven, t.condenserDuty);
        set(BottomDutyGiven, t.reboilerDuty);
        set(CondenserTemperature, t.condenserTemperature);
        set(DegreesSubcooled, t.degreesSubcooled);
        set(HeaterEntries, values(HeaterStage, HeaterDuty, t.heaters));
    }

    /// Sets the solver's options from the data sheet, and the options that a host gives every block by default.
    void solver() {
        set(FullChecks, 1);
        set(Algorithm, 1);
        set(MaxSegments, 10);
        set(HomotopySteps, t.homotopySteps);
        set(NewtonAllowed, 1);
        set(NewtonMethod, 3);
        for (const IntWord word : {NewtonListings, NewtonListedUpTo, NewtonLargestDetail}) set(word, missingInt());
        block.real(StorageFactor) = 1;
        block.real(OutsideTolerance) = t.tolerance;
        block.real(WaterRefluxRatio) = 0;
        set(InsideIterations, 10);
        set(FlashIterations, 50);
        block.real(FlashTolerance) = 1e-4;
        // Without a number in the data sheet, the word keeps its earlier value.
        if (t.iterations) set(MaxOutsideLoops, *t.iterations);
        constexpr Int reportOptions = 24, equationRequests = 9;  // words of each
        // SizingPrintLevels and EquationRequests are the first words of two runs, 24 and 9 words
        // long. The fill goes through a plain pointer, so each run has to stand in one piece in
        // INT, and a change of its length needs a new number here.
        std::fill_n(&block.integer(SizingPrintLevels), reportOptions, 0);
        std::fill_n(&block.integer(EquationRequests), equationRequests, 0);
        for (const IntWord word : {InletPortWords, OutletPortWords, HeatInletPortWords, HeatOutletPortWords})
            set(word, 2);
        set(CheckedPair1, HDB_GLOBAL[Global::PairWord1]);
        set(CheckedPair2, HDB_GLOBAL[Global::PairWord2]);
    }

    void estimates() {
        set(TemperatureEstimates, values(TemperatureEstimateStage, TemperatureEstimate, t.temperatureEstimates));
        set(LiquidEstimates, values(LiquidEstimateStage, LiquidEstimate, t.liquidEstimates));
        set(VapourEstimates, values(VapourEstimateStage, VapourEstimate, t.vapourEstimates));
        set(SecondLiquidRanges, t.freeWaterStages.size());
        each(t.freeWaterStages, [&](Int i, const std::pair<int, int>& range) {
            block.ints(SecondLiquidFrom)[i] = range.first;
            block.ints(SecondLiquidTo)[i] = range.second;
        });
    }

    void feeds() {
        set(InletEntries, inlets.size());
        // All inlets get a convention first, heat inlets included. The next loop overwrites the
        // entries of the material feeds, so OnStage remains for the heat feeds, for which only a
        // stage is written.
        block.ints(FeedConvention).fill(static_cast<Int>(inlets.size()), static_cast<Int>(FeedPlace::OnStage));
        each(t.feeds, [&](Int i, const Feed& feed) {
            block.ints(FeedStage)[i] = orMissing(feed.stage);
            block.ints(FeedConvention)[i] = static_cast<Int>(feed.place);
        });
        // Heat feeds follow the material feeds, as in inletIds(): after two material feeds, the
        // first heat feed is entry 3.
        each(t.heatFeeds, [&](Int i, const HeatFeed& heat) {
            block.ints(FeedStage)[static_cast<Int>(t.feeds.size()) + i] = orMissing(heat.stage);
        });
    }

    void products() {
        set(MaterialInletPorts, t.feeds.size());
        set(MaterialOutletPorts, outlets.size() - t.heatProducts.size());
        set(OutletEntries, outlets.size());
        set(ProductRateEntries, outlets.size());
        set(PseudoEntries, outlets.size());
        // Products lead the list of outletIds(), so a product's place in the data sheet is also
        // its outlet number.
        each(t.products, [&](Int i, const Product& product) {
            block.ints(ProductStage)[i] = orMissing(product.stage);
            block.ints(ProductPhase)[i] = static_cast<Int>(product.phase);
            flow({ProductMoleFlow, ProductMassFlow, ProductVolumeFlow}, i, product.flow);
        });
        // Heat products are the last outlets. With two products, one stripper, one pseudo stream
        // and one heat product there are 5 outlets, so the offset is 5 - 1 = 4 and the heat
        // product is entry 5. The same 4 is written as MaterialOutletPorts.
        each(t.heatProducts, [&](Int i, const HeatProduct& heat) {
            block.ints(ProductStage)[static_cast<Int>(outlets.size() - t.heatProducts.size()) + i] =
                orMissing(heat.stage);
        });
    }

    // Has to run after strippers(), since showStripper() checks against the count written there.
    // Pumparound and stripper streams go into lists with their own counters. A stream that shows a
    // stage of the column is entered at its outlet number instead, so PseudoEntries has to cover
    // all outlets.
    void pseudoStreams() {
        for (const PseudoStream& shown : t.pseudoStreams) {
            const Int number = outlet(shown.id);
            if (shown.what == PseudoStream::PumparoundDraw || shown.what == PseudoStream::PumparoundReturn) {
                // The counter in the block gives the next free item. It isn't reset here, so it
                // has to be 0 before the first stream; describing the same vectors again without
                // clearing them would append the streams a second time.
                const Int item = ++block.integer(PumparoundStreams);
                block.ints(PumparoundStreamOutlet)[item] = number;
                block.ints(PumparoundStreamNumber)[item] = shown.pumparound;
                block.ints(PumparoundStreamCode)[item] = shown.what == PseudoStream::PumparoundDraw ? -1 : 1;
            } else if (shown.what == PseudoStream::Stage && shown.stripper == 0) {
                block.ints(PseudoStage)[number] = orMissing(shown.stage);
                block.ints(PseudoPhase)[number] = static_cast<Int>(shown.phase);
            } else {
                showStripper(shown, number);
            }
        }
    }

    void furnace() {
        const FurnaceInput& f = t.furnace;
        set(FurnaceType, f.type);
        set(FurnaceDuty, f.duty);
        set(FurnaceTemperature, f.temperature);
        set(FurnacePressure, f.pressure);
        flow({OverflashMoleFlow, OverflashMassFlow, OverflashVolumeFlow}, f.overflash);
        flow({OverflashMoleShare, OverflashMassShare, OverflashVolumeShare}, f.overflashShare);
    }

    // Writes the number of strippers first, because the index of the further feeds below and the
    // later check in showStripper() read it back from the block.
    void strippers() {
        set(Strippers, t.strippers.size());
        set(StripperEntries, t.strippers.size());
        for (const IntWord width :
             {StripperPackingSizingWidth, StripperPackingRatingWidth, StripperTrayRatingWidth})
            set(width, t.strippers.size());
        // The sum also enters StageLimit. For example, 20 column stages with a stageLimit of 25,
        // strippers of 4 and 3 stages and a furnace on its own stage give 25 + 7 + 1 = 33.
        Int stages = 0;
        each(t.strippers, [&](Int i, const Stripper& s) {
            stages += s.stages;
            block.ints(StripperStages)[i] = s.stages;
            block.ints(StripperDrawStage)[i] = orMissing(s.drawStage);
            block.ints(StripperReturnStage)[i] = orMissing(s.returnStage);
            block.ints(StripperBottomsOutlet)[i] = outlet(s.product);
            flow({StripperDrawMoleFlow, StripperDrawMassFlow, StripperDrawVolumeFlow}, i, s.draw);
            flow({StripperBottomsMoleFlow, StripperBottomsMassFlow, StripperBottomsVolumeFlow}, i, s.bottoms);
            block.ints(StripperSteamInlet)[i] = inlet(s.steam);
            set(StripperFeedRatio, i, s.steamRatio);
            set(StripperDuty, i, s.reboilerDuty);
            block.ints(StripperHeatInlet)[i] = inlet(s.heatFeed);
            block.ints(StripperHeatOutlet)[i] = outlet(s.heatProduct);
            set(StripperPressureDrop, i, s.pressureDrop);
            set(StripperStagePressureDrop, i, s.stagePressureDrop);
            block.ints(StripperNumber)[i] = i;
            id(StripperIds, i, s.id);
            // Without a bottoms return, these lists keep their earlier values for this stripper.
            if (s.bottomsReturn) {
                block.ints(StripperBottomsReturnStage)[i] = s.bottomsReturn->stage;
                flow({StripperReturnMoleFlow, StripperReturnMassFlow, StripperReturnVolumeFlow}, i,
                     s.bottomsReturn->flow);
                set(StripperReturnDuty, i, s.bottomsReturn->duty);
                set(StripperReturnTemperature, i, s.bottomsReturn->temperature);
                set(StripperReturnTemperatureChange, i, s.bottomsReturn->temperatureChange);
            }
            for (const StripperFeed& feed : s.furtherFeeds) {
                // Items are numbered through all strippers, not within each one: if stripper 1 has
                // one further feed, the first of stripper 2 is item 2.
                const Int item = ++block.integer(StripperFeedItems);
                block.ints(StripperFeedStage)[item] = feed.stage;
                // The flows form a grid with one row per stripper and one column per item, stored
                // column by column. With 3 strippers, item 2 of stripper 2 is at 2 + (2 - 1) * 3 =
                // 5.
                flow({StripperFeedMoleFlow, StripperFeedMassFlow, StripperFeedVolumeFlow},
                     i + (item - 1) * block.count(Strippers), feed.flow);
            }
            if (s.topPressure) {
                set(StripperPressureEntries, 1);
                // One entry, for stage 1, serves all strippers; only the pressure is kept per
                // stripper. A stripper without a top pressure leaves its own value unwritten.
                block.ints(StripperPressureStage)[1] = 1;
                block.reals(StripperGivenPressure)[i] = *s.topPressure;
            }
            // Strippers have no costing input.
            for (const IntList word : {StripperSizingSections, StripperCostedCondenser, StripperCostedReboiler})
                block.ints(word)[i] = 0;
            // Stripper i starts at word 2i - 1 of these lists, for example stripper 3 at word 5.
            // Only that word is set to 0, not the one after it.
            for (const IntList word : {StripperSizeData, StripperSegmentValuesB, StripperSegmentValuesA})
                block.ints(word)[2 * i - 1] = 0;
        });
        // Without strippers this word keeps its earlier value, whereas StageLimit is written for
        // every tower.
        if (!t.strippers.empty()) set(StripperStageTotal, stages);
        set(StrippersHaveIds, anyId(t.strippers));
        set(StageLimit, std::max(t.stages, t.stageLimit) + stages + (t.furnace.type >= Furnace::OwnStage ? 1 : 0));
    }

    void pressureDrops() {
        set(PressureDropSegments, t.drops.ranges.size());
        set(PressureDropKind, t.drops.perStage ? DropOver::Stage : DropOver::Segment);
        // The ids are just the running numbers of the ranges, in the order of the data sheet.
        each(t.drops.ranges, [&](Int i, const PressureDrops::Range& range) {
            block.ints(PressureDropId)[i] = i;
            block.ints(PressureDropFrom)[i] = range.from;
            block.ints(PressureDropTo)[i] = range.to;
            block.reals(PressureDropValue)[i] = range.drop;
        });
        each(t.strippers, [&](Int s, const Stripper& stripper) {
            block.ints(StripperPressureDropKind)[s] =
                stripper.drops.perStage ? DropOver::Stage : DropOver::StripperSegment;
            // The number of segments is one word for all strippers, so it grows to the longest
            // list: with 2 ranges for one stripper and 3 for another it ends at 3. The ids are
            // shared as well, and each stripper writes the same numbers into them.
            each(stripper.drops.ranges, [&](Int i, const PressureDrops::Range& range) {
                set(StripperPressureDropSegments, std::max(block.count(StripperPressureDropSegments), i));
                block.ints(StripperPressureDropId)[i] = i;
                block.stripperGrid(StripperPressureDropFrom)(s, i) = range.from;
                block.stripperGrid(StripperPressureDropTo)(s, i) = range.to;
                block.stripperGrid(StripperPressureDropValue)(s, i) = range.drop;
            });
        });
    }

    void pumparounds() {
        set(Pumparounds, t.pumparounds.size());
        set(PumparoundEntries, t.pumparounds.size());
        set(PumparoundsHaveIds, anyId(t.pumparounds));
        each(t.pumparounds, [&](Int i, const Pumparound& p) {
            block.ints(PumparoundDrawStage)[i] = p.drawStage;
            block.ints(PumparoundReturnStage)[i] = p.returnStage;
            // Other pumparounds leave the kind as it was.
            if (p.wholeLiquid) block.ints(PumparoundKind)[i] = PumparoundDraw::WholeLiquid;
            flow({PumparoundMoleFlow, PumparoundMassFlow, PumparoundVolumeFlow}, i, p.flow);
            set(PumparoundDuty, i, p.duty);
            set(PumparoundTemperature, i, p.temperature);
            set(PumparoundTemperatureChange, i, p.temperatureChange);
            block.ints(PumparoundHeatInlet)[i] = inlet(p.heatFeed);
            block.ints(PumparoundHeatOutlet)[i] = outlet(p.heatProduct);
            block.ints(PumparoundNumber)[i] = i;
            id(PumparoundIds, i, p.id);
        });
        set(Runbacks, t.runbacks.size());
        each(t.runbacks, [&](Int i, const Runback& r) {
            block.ints(RunbackStage)[i] = r.stage;
            flow({RunbackMoleFlow, RunbackMassFlow, RunbackVolumeFlow}, i, r.flow);
            block.ints(RunbackPumparound)[i] = orMissing(r.pumparound);
            block.ints(RunbackDutyStage)[i] = orMissing(r.dutyStage);
        });
    }

    void specifications() {
        // Specifications count inlets and outlets in one list, inlets first. With 3 inlets, outlet
        // 2 is stream 5, so these numbers differ from those of outlet(). An id found among both
        // gets its number as an inlet.
        std::vector<std::string> components, streams = inlets;
        for (const Component& c : t.components) components.push_back(c.id);
        streams.insert(streams.end(), outlets.begin(), outlets.end());

        set(DesignSpecs, t.specifications.size());
        each(t.specifications, [&](Int i, const DesignSpec& s) {
            block.ints(SpecId)[i] = i;
            block.ints(SpecType)[i] = codeOf(s.type, designSpecTypes);
            block.reals(SpecValue)[i] = s.value;
            set(SpecScale, i, s.scale);
            // The weight and, below, the phases get a default here, 1 and liquid, while an absent
            // scale or percentage leaves its word unwritten.
            block.reals(SpecWeight)[i] = s.weight.value_or(1);
            set(SpecFactor, i, s.percent);
            block.ints(SpecStage)[i] = orMissing(s.stage);
            block.ints(SpecStripper)[i] = orMissing(s.stripper);
            block.ints(SpecBaseStage)[i] = orMissing(s.baseStage);
            block.ints(SpecBaseStripper)[i] = orMissing(s.baseStripper);
            names(SpecStreams, i, s.streams, streams, "stream");
            names(SpecBaseStreams, i, s.baseStreams, streams, "stream");
            names(SpecComponents, i, s.components, components, "component");
            names(SpecBaseComponents, i, s.baseComponents, components, "component");
            block.ints(SpecPhase)[i] = static_cast<Int>(s.phase.value_or(StreamPhase::Liquid));
            block.ints(SpecBasePhase)[i] = static_cast<Int>(s.basePhase.value_or(StreamPhase::Liquid));
            // A property set is made only for a specification that uses a property, and the number
            // returned for it is stored.
            if (s.property) block.ints(SpecPropertySet)[i] = report::makePropertySet(*s.property);
            if (s.baseProperty) block.ints(SpecBasePropertySet)[i] = report::makePropertySet(*s.baseProperty);

            // Checked before codeOf(), whose message for an empty keyword couldn't tell which
            // specification lacks its vary.
            if (s.vary.type.empty())
                throw std::invalid_argument("specification " + s.type +
                                            ": its vary, the manipulated variable, is missing");
            block.ints(SpecVaryCode)[i] = codeOf(s.vary.type, varyTypes);
            block.ints(SpecVaryStage)[i] = orMissing(s.vary.stage);
            block.ints(SpecVaryStripper)[i] = orMissing(s.vary.stripper);
            block.ints(SpecVaryPumparound)[i] = orMissing(s.vary.pumparound);
            // The vary counts feeds among the inlets alone, not in the joint list of streams
            // above.
            block.ints(SpecVaryFeed)[i] = inlet(s.vary.feed);
            set(VaryLower, i, s.vary.lower);
            set(VaryUpper, i, s.vary.upper);
            set(VaryStep, i, s.vary.step);
        });
    }

  private:
    /// The words or lists of one quantity on its three bases: mole, mass, standard liquid volume.
    template <class Word>
    struct Bases {
        // Callers fill these by position, so a new order here would need the same change in all
        // their brace lists.
        Word mole, mass, volume;
    };

    template <class Entries, class Write>
    static void each(const Entries& entries, Write write) {
        // The number is raised before write() gets it, so entries count from 1, like the block's
        // lists. For an empty list, write() isn't called at all.
        Int i = 0;
        for (const auto& entry : entries) write(++i, entry);
    }

    // The cast lets enumerators, truth values and container sizes share this overload. Unlike
    // those for reals, it writes unconditionally.
    void set(IntWord word, auto value) const { block.integer(word) = static_cast<Int>(value); }
    // An empty optional leaves the word alone, so whatever the vectors were prepared with stays in
    // force.
    void set(RealWord word, const std::optional<double>& value) const {
        if (value) block.real(word) = *value;
    }
    void set(RealList list, Int i, const std::optional<double>& value) const {
        if (value) block.reals(list)[i] = *value;
    }
    void flow(const Bases<RealWord>& to, const Flow& flow) const {
        set(to.mole, flow.mole);
        set(to.mass, flow.mass);
        set(to.volume, flow.volume);
    }
    // Each basis is handled by itself: a flow given only by mass writes the mass entry and leaves
    // those for mole and volume as they were.
    void flow(const Bases<RealList>& to, Int i, const Flow& flow) const {
        set(to.mole, i, flow.mole);
        set(to.mass, i, flow.mass);
        set(to.volume, i, flow.volume);
    }

    std::size_t values(IntList stage, RealList value, const std::vector<StageValue>& given) const {
        each(given, [&](Int i, const StageValue& entry) {
            block.ints(stage)[i] = entry.stage;
            block.reals(value)[i] = entry.value;
        });
        return given.size();
    }

    void showStripper(const PseudoStream& shown, Int number) const {
        // Stripper 0 stands for the column, but only when a stage is shown. For the other kinds it
        // ends up here and is refused like a number above the count.
        if (shown.stripper < 1 || shown.stripper > block.count(Strippers))
            throw std::invalid_argument("stream " + shown.id + " is to show an unknown stripper");
        const Int item = ++block.integer(StripperStreamItems);
        block.ints(StripperStreamOutlet)[item] = number;
        // The reference stays bound to the grid's word, so the lines below replace the mode in the
        // block itself. GivenStage remains for a stream that shows a stage of the stripper.
        Int& mode = block.stripperGrid(StripperStreamMode)(shown.stripper, item) = StripperStream::GivenStage;
        if (shown.what == PseudoStream::StripperFeed) mode = StripperStream::TopLiquid;
        if (shown.what == PseudoStream::StripperVapour) mode = StripperStream::TopVapour;
        if (shown.what == PseudoStream::StripperBottoms) mode = StripperStream::BottomLiquid;
        // For the other kinds the mode alone tells the place, so their stage and phase aren't
        // written.
        if (shown.what != PseudoStream::Stage) return;
        block.stripperGrid(StripperStreamStage)(shown.stripper, item) = orMissing(shown.stage);
        block.stripperGrid(StripperStreamPhase)(shown.stripper, item) = static_cast<Int>(shown.phase);
    }

    // An id takes two words of INT, so the id of part 3 is packed into words 5 and 6 of the list.
    void id(IntList list, Int i, const std::string& text) const {
        packText(text, &block.ints(list)[2 * i - 1], 2);
    }

    void names(IntList pairs, Int i, const std::vector<std::string>& wanted, const std::vector<std::string>& all,
               const char* what) {
        // The pair holds the length of the list and the index in INT where it starts. If numbers_
        // is 500 and two components are wanted, the pair becomes 2 and 500, their numbers go to
        // INT[500] and INT[501], and the next list starts at 502. An empty list gets length 0 and
        // takes no words. INT must have room for all these lists.
        block.ints(pairs)[2 * i - 1] = static_cast<Int>(wanted.size());
        block.ints(pairs)[2 * i] = numbers_;
        for (const std::string& name : wanted) block.INT()[numbers_++] = numberOf(name, all, what);
    }

    Int inlet(const std::string& id) const { return numberOf(id, inlets, "inlet"); }
    Int outlet(const std::string& id) const { return numberOf(id, outlets, "outlet"); }

    // Both are references, so the data sheet and the vectors have to outlive the Writer.
    const TowerInput& t;
    const BlockInput& block;
    const std::vector<std::string> inlets, outlets;
    // Index in INT of the next free word for lists of numbers; only names() moves it.
    Int numbers_;
};

}  // namespace

// The order defines the inlet numbers. feeds() computes its entries from the same order without
// searching for ids, so the two have to change together.
std::vector<std::string> inletIds(const TowerInput& t) {
    std::vector<std::string> ids;
    for (const Feed& feed : t.feeds) ids.push_back(feed.id);
    for (const HeatFeed& heat : t.heatFeeds) ids.push_back(heat.id);
    return ids;
}

// The order defines the outlet numbers, and products() relies on it twice: products have to come
// first and heat products last. Each stripper adds its product, even if that id is empty.
std::vector<std::string> outletIds(const TowerInput& t) {
    std::vector<std::string> ids;
    for (const Product& product : t.products) ids.push_back(product.id);
    for (const Stripper& stripper : t.strippers) ids.push_back(stripper.product);
    for (const PseudoStream& shown : t.pseudoStreams) ids.push_back(shown.id);
    for (const HeatProduct& heat : t.heatProducts) ids.push_back(heat.id);
    return ids;
}

void describe(const TowerInput& input, const BlockInput& block, Int numbers) {
    Writer writer(input, block, numbers);
    writer.column();
    writer.solver();
    writer.estimates();
    describeEfficiencies(input, block);
    writer.feeds();
    writer.products();
    writer.furnace();
    writer.strippers();
    writer.pressureDrops();
    writer.pumparounds();
    writer.pseudoStreams();
    writer.specifications();
    // Read only after specifications(), the one step that takes words for lists; an earlier value
    // would let the tray sections overwrite them.
    numbers = writer.nextNumber();
    for (const TraySection& trays : input.trays) {
        addSection(block, trays, numbers);
        // The next section starts behind this one's entries: with numbers at 510 and 3 entries in
        // capsOrValves, it starts at 513. The report gets what is left after the last section.
        numbers += std::ssize(trays.capsOrValves);
    }
    for (const PackedSection& packing : input.packings) addSection(block, packing);
    describeReport(input, block, numbers);
}

}  // namespace devhost
