// The converged column as equipment, for the host's costing: column segments, condensers, reboilers with their
// pumps, accumulators, and the heaters of stages and connections.
//
// The host's CU_UDLSIZ sizes a segment from the conditions of its first, its last and its controlling stage, the
// one with the largest vapour load. Parts that were sized or rated as trays or packing come from sizing_sections.h
// instead.
#include "sequential/size_vector.h"

#include <algorithm>
#include <cmath>

#include "host/cu.h"
#include "host/ku.h"
#include "host/messages.h"
#include "host/pool.h"
#include "host/properties.h"
#include "sequential/sizing_sections.h"
#include "sequential/steps.h"

namespace tower {
namespace {

// The first number of an entry is the one that issue() is called with, and {I5} takes the count of
// surplus segment starts that segments() drops.
constexpr Message texts[] = {
    {3, Warning,
     "TOO MANY OR OUT-OF-RANGE STAGE NUMBERS FOR SIZE-DATA,\n"
     "EXTRA DATA IGNORED =  {I5}"},
};
constexpr Messages messages("UDL14Q", Messages::Level::Block, texts);

/// What the input says about a column section as equipment.
struct Equipment {
    bool condenser, reboiler;              // the end stages are no trays
    BlockInput::Numbers sizeStages;        // where segments start
    BlockInput::Numbers valuesA, valuesB;  // per segment, for the host
};

// Main column and strippers keep the same facts in different places: the main column, section 1,
// in single words and plain lists, the strippers in lists with one entry for each stripper. The
// result hides the difference from the rest of the code.
Equipment equipment(const BlockInput& tower, Int section) {
    if (section == 1) {
        // The list is fetched only if its count is positive, so that an absent list is never
        // looked up.
        const auto list = [&](IntWord words, IntList pointer) {
            const Int n = tower.count(words);
            return BlockInput::Numbers{n, n > 0 ? tower.ints(pointer) : List<Int>{}};
        };
        // Only the value 1 means that the end stage is costed as equipment. Any other value leaves
        // the stage in the column body.
        return {tower.integer(CostedCondenser) == 1, tower.integer(CostedReboiler) == 1,
                list(SizeDataEntries, SizeDataStage), list(SegmentValuesA, SegmentValueA),
                list(SegmentValuesB, SegmentValueB)};
    }
    // Section 2 is stripper 1, because the main column comes first.
    const Int s = section - 1;
    return {tower.ints(StripperCostedCondenser)[s] == 1, tower.ints(StripperCostedReboiler)[s] == 1,
            tower.numbers(StripperSizeData, s), tower.numbers(StripperSegmentValuesA, s),
            tower.numbers(StripperSegmentValuesB, s)};
}

/// Values beyond the list repeat its last one.
Int segmentValue(const BlockInput::Numbers& values, Int segment) {
    // Lists count from 1. With three values, segment 5 gets values[3]; without values the host
    // gets the missing integer.
    return values.count == 0 ? missingInt() : values[std::min(segment, values.count)];
}

/// A liquid as pumps and vessels see it.
struct Bulk {
    // The molar flow times the molar volume, so its unit follows from those two.
    Real volumeFlow;
    Real density;
};

// Sizes the whole tower in one pass. The profiles are indexed by global stage number, and
// section-relative numbers are made with sections_.offset() just before they go out. The object
// serves for one run: segments_ and heaters_ count up over all sections and are not set back.
class Sizing {
  public:
    // Members are initialised in the order of their declaration, not of this list. decant_ reads
    // toReflux_ and toProduct_, and out_ reads sections_, so those must stay declared before them.
    explicit Sizing(const ColumnBlock& tower)
        : tower_(tower),
          sections_(tower.sections()),
          components_(tower.columnComponents),
          list_(tower.componentList()),
          stageWater_(tower.integer(StageWaterReported) == 1),
          toReflux_(flow(tower.real(DecantToReflux))),
          toProduct_(flow(tower.real(DecantToProduct))),
          decant_(tower.freeWater() && CU_NTCM14[Ntcm14::WaterPosition] > 0 && (toReflux_ > 0 || toProduct_ > 0)),
          temperature_(tower.reals(StageTemperature)),
          pressure_(tower.reals(StagePressure)),
          liquidTemperature_(tower.reals(StageLiquidTemperature)),
          vapourTemperature_(tower.reals(StageVapourTemperature)),
          liquid_(tower.reals(StageLiquid)),
          vapour_(tower.reals(StageVapour)),
          duty_(tower.reals(StageDuty)),
          out_({tower.host.results, tower.host.resultsLength}, tower.count(MaxSegments), sections_.count(),
               sections_.total(), CU_NTCM10[Ntcm10::Connections]) {}

    // Segments and stage heaters take the next free record whatever their section, whereas
    // condensers, reboilers, pumps and accumulators use the section's number as their slot.
    // Skipping a section therefore leaves a gap in the latter regions but none in the former.
    void run() {
        // A furnace stage is no column to costing: its slots stay as they are.
        for (Int section = 1; section <= sections_.strippers() + 1; ++section) {
            const Equipment parts = equipment(tower_, section);
            segments(section, parts);
            if (parts.condenser) topEquipment(section);
            if (parts.reboiler) bottomEquipment(section);
            stageHeaters(section);
        }
        // Connections are numbered for the whole tower, so they are handled once, outside the loop
        // over sections.
        connectionHeaters();
        if (KU_NTCOL6[Ntcol6::SimulationLevel] >= 5) print();
    }

  private:
    // A missing flow counts as zero, so that the decant flows can be added and compared without
    // further checks.
    static Real flow(Real value) { return given(value) ? value : 0; }

    // Compositions and properties of a stage.

    std::vector<Real> fractions(RealList profile, Int stage) const {
        // Copies the stage's row into a vector without gaps that counts from 0, because the host's
        // property routines take a plain pointer to consecutive fractions.
        const auto composition = tower_.composition(profile);
        std::vector<Real> result(static_cast<std::size_t>(components_));
        for (Int c = 1; c <= components_; ++c) result[static_cast<std::size_t>(c - 1)] = composition(stage, c);
        return result;
    }
    // Each stage has six option words, one stage after the other: those of stage 3 start at word 6
    // * 2 + 1 = 13.
    const Int* options(Int stage) const { return &tower_.ints(StageOptions)[6 * (stage - 1) + 1]; }
    Real molarMass(const std::vector<Real>& x) const { return XPU_AVEMW(components_, list_.data(), x.data()); }

    // Both values are per mole, so that mixed() can weigh two liquids by their molar flows.
    struct Molar {
        Real volume;
        Real mass;
    };
    using VolumeCall = decltype(TDX_VOLL);
    // Liquid and vapour routines have the same signature, so the caller passes the one it needs.
    // The derivative is only there because the call demands it.
    Molar phase(VolumeCall& molarVolume, Real temperature, RealList profile, Int stage) const {
        const auto x = fractions(profile, stage);
        Real volume = 0, derivative = 0;
        Int status = 0;
        molarVolume(temperature, pressure_[stage], x.data(), components_, list_.data(), options(stage),
                    KU_NTCOL6[Ntcol6::PropertyLevel], 1, volume, derivative, status);
        return {volume, molarMass(x)};
    }
    Molar liquidPhase(Int stage) const {
        // If stages carry free water, the liquid's overall composition includes it. The
        // hydrocarbon composition is used then, because stageLiquid() adds the water as a phase of
        // its own.
        return phase(TDX_VOLL, liquidTemperature_[stage], stageWater_ ? HydrocarbonFraction : LiquidFraction,
                     stage);
    }
    Molar vapourPhase(Int stage) const {
        return phase(TDX_VOLV, vapourTemperature_[stage], VapourFraction, stage);
    }
    // Water is evaluated as a mixture of one component with the fraction 1, at the temperature and
    // pressure of the stage's liquid.
    Molar pureWater(Int stage) const {
        constexpr Int waterOptions = 4;  // behind the options of the hydrocarbons
        // WaterPosition is a place in the column's component list. The property routine and the
        // molar mass table need the component number that stands there.
        const Int water = list_[CU_NTCM14[Ntcm14::WaterPosition]];
        const Real one = 1;
        Real volume = 0, derivative = 0;
        Int status = 0;
        TDX_VOLL(liquidTemperature_[stage], pressure_[stage], &one, 1, &water, options(stage) + waterOptions,
                 KU_NTCOL6[Ntcol6::PropertyLevel], 1, volume, derivative, status);
        return {volume, poolReal(HDB_IPOFF1[ComponentTable::MolarMass] + water)};
    }

    // Adds volumes and masses, not densities. Flows of 4 and 2 with molar volumes 0.2 and 0.1 give
    // 0.8 + 0.2 = 1 as volume; with molar masses 100 and 18 the mass is 400 + 36, so the density
    // is 436. The total volume must not be zero.
    static Bulk mixed(Molar a, Real flowA, Molar b, Real flowB) {
        const Real volume = a.volume * flowA + b.volume * flowB;
        return {volume, (a.mass * flowA + b.mass * flowB) / volume};
    }

    /// The liquid of a stage at the given flow, with decanted water that the flow doesn't contain.
    Bulk stageLiquid(Int stage, Real molarFlow, Real water) const {
        const Molar hydrocarbon = liquidPhase(stage);
        if (stageWater_) {
            // Here molarFlow includes the water. The mixture is made for one mole, for example 0.9
            // of hydrocarbon and 0.1 of water, and scaled afterwards, so that a flow of zero still
            // has a density.
            const Real share = tower_.reals(HydrocarbonShare)[stage];
            const Bulk mole = mixed(hydrocarbon, share, pureWater(stage), 1 - share);
            return {molarFlow * mole.volumeFlow, mole.density};
        }
        // Decanted water comes on top of molarFlow, so both enter as flows. The callers pass a
        // positive value only where decant_ holds, which also means that the component list has
        // water.
        if (water > 0) return mixed(hydrocarbon, molarFlow, pureWater(stage), water);
        return {molarFlow * hydrocarbon.volume, hydrocarbon.mass / hydrocarbon.volume};
    }

    /// What a pump takes from a stage: its liquid without the side draw, and without free water that is drawn
    /// there.
    Bulk pumped(Int stage, Real water) const {
        // The side draw leaves before the pump, so its flow is taken off in both branches below.
        const Real draw = tower_.reals(LiquidSideDraw)[stage];
        // With a water draw on the stage only hydrocarbon reaches the pump. The flow must then
        // come from the hydrocarbon profile, since liquid_ still includes the water.
        if (stageWater_ && tower_.ints(WaterDrawItem)[stage] > 0) {
            const Molar hydrocarbon = liquidPhase(stage);
            return {(tower_.reals(StageHydrocarbonLiquid)[stage] - draw) * hydrocarbon.volume,
                    hydrocarbon.mass / hydrocarbon.volume};
        }
        return stageLiquid(stage, liquid_[stage] - draw, water);
    }

    // Condenser, reboiler and what stands beside them.

    void put(SizeVector::Region region, Int slot, std::initializer_list<Real> words) {
        // Words are written from 1 in the order given, so the order in the callers is the layout
        // of the record. A list must not be longer than recordLength of its region.
        const auto record = out_.records(region, slot);
        Int i = 0;
        for (Real word : words) record[++i] = word;
    }

    /// Heat exchanger and pump of an end stage; `next` is the column's stage beside it.
    void exchanger(SizeVector::Region region, Int section, Real end, Int stage, Int next) {
        // The neighbour's temperature comes before that of the end stage, and the duty keeps its
        // sign.
        put(region, section,
            {static_cast<Real>(section), end, temperature_[next], temperature_[stage], pressure_[stage],
             duty_[stage]});
    }
    void pump(SizeVector::Region region, Int section, Real end, Int from, Int to, Bulk liquid) {
        put(region, section,
            {static_cast<Real>(section), end, pressure_[from], pressure_[to], liquid.volumeFlow, liquid.density});
    }

    void topEquipment(Int section) {
        const Int top = sections_.first(section);
        // In a section of one stage, the stage is its own neighbour. Otherwise the index would run
        // into the next section.
        const Int next = std::min(top + 1, sections_.last(section));
        // Only the main column's top stage decants, so strippers get no extra water.
        const bool decanted = section == 1 && decant_;
        exchanger(SizeVector::Condensers, section, 1, top, next);
        // Of the decanted water only the part that returns as reflux passes the pump. The part
        // that leaves as product counts for the accumulator alone.
        pump(SizeVector::RefluxPumps, section, 1, top, next,
             pumped(top, decanted && toReflux_ > zeroTolerance() ? toReflux_ : 0));

        // The accumulator also holds the water that leaves the block.
        const Real water =
            decanted && std::max(toReflux_, toProduct_) > zeroTolerance() ? toReflux_ + toProduct_ : 0;
        const Molar vapour = vapourPhase(top);
        const Bulk liquid = stageLiquid(top, liquid_[top], water);
        put(SizeVector::Accumulators, section,
            {static_cast<Real>(section), 1, pressure_[top], vapour_[top] * vapour.volume, liquid.volumeFlow,
             vapour.mass / vapour.volume, liquid.density, temperature_[top]});
    }

    void bottomEquipment(Int section) {
        const Int bottom = sections_.last(section);
        // Keeps the neighbour inside the section if that has a single stage.
        const Int above = std::max(bottom - 1, sections_.first(section));
        // The bottom end is marked by the negative number of stages, the top end by 1: a section
        // of 12 stages gives -12 here.
        const Real end = -static_cast<Real>(sections_.stages(section));
        exchanger(SizeVector::Reboilers, section, end, bottom, above);
        // The reboiler pump takes the liquid of the stage above and delivers it at the bottom
        // stage's pressure.
        pump(SizeVector::ReboilerPumps, section, end, above, bottom, pumped(above, 0));
    }

    // Heaters on inner stages and in connections.

    void heater(SizeVector::Region region, Int slot, Real first, Real second, Int stage, Real inlet, Real outlet,
                Real duty) {
        // The same pressure is entered twice, so the heater has no pressure drop.
        const Real pressure = pressure_[stage];
        put(region, slot, {first, second, pressure, pressure, inlet, outlet, missingReal(), missingReal(), duty});
    }

    // First and last stage are left out, because their duties belong to the condenser and the
    // reboiler.
    void stageHeaters(Int section) {
        for (Int i = sections_.first(section) + 1; i < sections_.last(section); ++i) {
            // A stage without a duty takes no record, so the records stay consecutive and heaters_
            // is their number.
            if (!given(duty_[i]) || std::abs(duty_[i]) <= zeroTolerance()) continue;
            // Heated liquid comes from above, cooled vapour from below.
            heater(SizeVector::StageHeaters, ++heaters_, static_cast<Real>(section),
                   static_cast<Real>(i - sections_.offset(section)), i,
                   temperature_[duty_[i] >= 0 ? i - 1 : i + 1], temperature_[i], duty_[i]);
        }
    }

    // Unlike stages, every connection gets its record, even without a duty: record j is connection
    // j.
    void connectionHeaters() {
        for (Int j = 1; j <= CU_NTCM10[Ntcm10::Connections]; ++j) {
            // Pressure and inlet temperature are those of the stage that the connection leaves
            // from.
            const Int stage = sections_.global(tower_.ints(FromSection)[j], tower_.ints(FromStage)[j]);
            heater(SizeVector::ConnectionHeaters, j, static_cast<Real>(j), 0, stage, temperature_[stage],
                   tower_.reals(ConnectionReturnTemperature)[j], tower_.reals(ConnectionDutyResult)[j]);
        }
    }

    // Column segments.

    void segments(Int section, const Equipment& parts) {
        const SizingSectionList sized = sizingSections(tower_, section);
        // A section without sizing sections gets no segment, and segments_ stays where it is for
        // the next section.
        if (sized.count == 0) return;
        // If a kind is given for any part, TPSIZE fills the records of the whole section, and the
        // size-data stages of the input aren't used.
        if (sized.anyKindGiven()) {
            const Int count = std::min(sized.count, maxSizingSections);
            // The records follow those of earlier sections. segments_ must grow by the same count,
            // or the next section would overwrite them.
            TPSIZE(tower_, section, sized, out_.records(SizeVector::Segments, segments_ + 1, count));
            segments_ += count;
            return;
        }

        // A costed end stage is equipment and not part of the body. Stages 1 to 10 with both ends
        // costed leave 2 to 9.
        const Int first = sections_.first(section) + (parts.condenser ? 1 : 0);
        const Int last = sections_.last(section) - (parts.reboiler ? 1 : 0);
        std::vector<Int> stages;
        // The input counts stages from the top of the section; the offset turns them into global
        // numbers.
        for (Int i = 1; i <= parts.sizeStages.count; ++i)
            stages.push_back(parts.sizeStages[i] + sections_.offset(section));
        std::vector<Int> starts = segmentStarts(std::move(stages), first, last);
        const auto room = static_cast<std::size_t>(tower_.count(MaxSegments));
        // Surplus starts are cut at the end, and the last segment kept then reaches down to the
        // end of the body. Starts 2, 5, 7 in a body of 2 to 9 with room for two give the segments
        // 2 to 4 and 5 to 9.
        if (starts.size() > room) {
            messages.issue(3, {static_cast<Int>(starts.size() - room)});
            starts.resize(room);
        }
        // An extra start behind the body gives the last segment its end. If the body is empty,
        // this is the only entry and the loop doesn't run.
        starts.push_back(last + 1);
        for (std::size_t j = 0; j + 1 < starts.size(); ++j)
            segment(section, static_cast<Int>(j) + 1, starts[j], starts[j + 1] - 1, parts);
    }

    /// Feeds and connections that arrive on the segment; what enters at an end of the section counts with the
    /// ends.
    Int arrivals(Int section, Int first, Int last) const {
        // Entries at stage 0 or one past the last stage belong to the ends. In a section of 10
        // stages, the segment 1 to 4 counts stages 0 to 4, and 5 to 10 counts 5 to 11. The
        // arguments are section-relative, like the input.
        const Int from = first == 1 ? 0 : first;
        const Int to = last == sections_.stages(section) ? last + 1 : last;
        const auto count = [&](Int entries, IntList inSection, IntList onStage) {
            Int n = 0;
            for (Int i = 1; i <= entries; ++i) {
                const Int stage = tower_.ints(onStage)[i];
                if (tower_.ints(inSection)[i] == section && stage >= from && stage <= to) ++n;
            }
            return n;
        };
        return count(CU_NTCM10[Ntcm10::MaterialFeeds], InletSection, InletStage) +
               count(CU_NTCM10[Ntcm10::Connections], ToSection, ToStage);
    }

    // The load is the volume flow times the square root of the density, which reduces to V *
    // sqrt(volume * mass). A vapour flow of 100 with molar volume 4 and molar mass 100 gives 100 *
    // 20 = 2000. Of equal loads the uppermost stage wins, and without any positive load it is the
    // first.
    Int controllingStage(Int first, Int last) const {
        Int stage = first;
        Real largest = 0;
        for (Int i = first; i <= last; ++i) {
            const Molar vapour = vapourPhase(i);
            const Real load = vapour_[i] * std::sqrt(vapour.volume * vapour.mass);
            if (load > largest) {
                largest = load;
                stage = i;
            }
        }
        return stage;
    }

    /// A stage as CU_UDLSIZ wants it.
    struct Conditions {
        Real temperature, pressure, liquid, vapour;
        std::vector<Real> x, y, hydrocarbon;
    };
    Conditions conditions(Int stage) const {
        // Water decanted on the top stage has run down its trays as well.
        const Real decanted = stage == 1 && tower_.freeWater() && !stageWater_ ? toReflux_ + toProduct_ : 0;
        // Without free water on the stages, the hydrocarbon composition is a vector of zeros in
        // full length, so that the host still gets a valid pointer.
        return {temperature_[stage],
                pressure_[stage],
                liquid_[stage] + decanted,
                vapour_[stage],
                fractions(LiquidFraction, stage),
                fractions(VapourFraction, stage),
                stageWater_ ? fractions(HydrocarbonFraction, stage)
                            : std::vector<Real>(static_cast<std::size_t>(components_))};
    }

    void segment(Int section, Int number, Int first, Int last, const Equipment& parts) {
        // `first` and `last` are global, `number` counts within the section. Both numberings go to
        // the host, so each argument below must keep its own.
        const Int offset = sections_.offset(section);
        const Int controlling = controllingStage(first, last);
        const Conditions c = conditions(controlling), top = conditions(first), bottom = conditions(last);

        // These maxima cover the whole section, including end stages that are costed as equipment
        // and so lie outside the body.
        Real highestTemperature = 0, highestPressure = 0;
        for (Int i = sections_.first(section); i <= sections_.last(section); ++i) {
            highestTemperature = std::max({highestTemperature, vapourTemperature_[i], liquidTemperature_[i]});
            highestPressure = std::max(highestPressure, pressure_[i]);
        }

        // The composition of pure water: zeros with a 1 at water's position. `scratch` is copied
        // before that 1 is set and stays all zeros until the call.
        std::vector<Real> water(static_cast<std::size_t>(components_)), scratch(water);
        if (const Int position = CU_NTCM14[Ntcm14::WaterPosition]; stageWater_ && position > 0)
            water[static_cast<std::size_t>(position - 1)] = 1;

        const auto record = out_.records(SizeVector::Segments, ++segments_);
        // Word 1 is set here, and the host gets the address of word 2 for the rest of the record.
        record[1] = static_cast<Real>(section);
        const Real unset = HDB_INITV[InitialReal::Real];
        CU_UDLSIZ(number, arrivals(section, first - offset, last - offset), c.temperature, c.pressure, c.x.data(),
                  c.y.data(), components_, list_.data(), options(controlling), KU_NTCOL6[Ntcol6::PropertyLevel],
                  &record[2], c.liquid, c.vapour, segmentValue(parts.valuesA, number),
                  segmentValue(parts.valuesB, number), first, last, top.temperature, top.pressure, top.x.data(),
                  top.y.data(), bottom.temperature, bottom.pressure, bottom.x.data(), bottom.y.data(),
                  KU_NTCOL6[Ntcol6::SimulationLevel], tower_.host.id, scratch.data(), c.hydrocarbon.data(),
                  water.data(), top.hydrocarbon.data(), water.data(), bottom.hydrocarbon.data(), water.data(),
                  stageWater_ ? 3 : 1, tower_.reals(StageHydrocarbonLiquid)[controlling],
                  tower_.reals(StageFreeWater)[controlling], decant_ || stageWater_ ? 1 : 0, CU_NTCM14.words,
                  section == 1 ? toReflux_ : 0, section == 1 ? toProduct_ : 0, controlling - offset,
                  highestTemperature, highestPressure, last - first + 1, top.liquid, top.vapour, bottom.liquid,
                  bottom.vapour, HDB_INITV[InitialInt::Integer], unset, unset, unset, unset, unset, unset, unset,
                  unset, unset, options(controlling), 0, 0);
    }

    void print() {
        struct Heading {
            SizeVector::Region region;
            std::string_view title;
            std::string_view layout;
            Int records;
        };
        // Regions with a slot for each section are printed in full, so slots that this run didn't
        // fill show what they held before.
        const Int all = sections_.count();
        // Six, eight or nine values a line match the record length, so each record has its own
        // line. Segments have 22 words at seven a line, so their records don't start at line
        // beginnings.
        const Heading headings[] = {
            {SizeVector::Segments, "** COLUMN SEGMENTS **", "(6X,7G12.5)", segments_},
            {SizeVector::Condensers, "** CONDENSER **", "(6X,6G12.5)", all},
            {SizeVector::RefluxPumps, "** CONDENSER REFLUX PUMP **", "(6X,6G12.5)", all},
            {SizeVector::Reboilers, "** REBOILER **", "(6X,6G12.5)", all},
            {SizeVector::ReboilerPumps, "** REBOILER PUMP **", "(6X,6G12.5)", all},
            {SizeVector::Accumulators, "** ACUMULATOR **", "(6X,8G12.5)", all},
            {SizeVector::StageHeaters, "** INTERSTAGED HEATERS **", "(6X,9G12.5)", heaters_},
            {SizeVector::ConnectionHeaters, "** INTERCONNECTING STREAMS HEATERS **", "(6X,9G12.5)",
             CU_NTCM10[Ntcm10::Connections]},
        };
        const Int unit = HDB_GLOBAL[Global::HistoryUnit];
        write(unit, "(/,6X,' SIZE VECTOR FOLLOWS : SIZE = ',I4)", {tower_.host.resultsLength});
        for (const Heading& heading : headings) {
            write(unit, "(6X,A)", {heading.title});
            // The title still appears if a region has no records.
            if (heading.records == 0) continue;
            const auto words = out_.records(heading.region, 1, heading.records);
            write(unit, heading.layout, std::vector<Field>(words.data(), words.data() + words.length()));
        }
    }

    // Only a reference, so the block must outlive this object.
    const ColumnBlock& tower_;
    const Sections sections_;
    const Int components_;
    const List<Int> list_;
    const bool stageWater_;            // stages carry free water of their own
    const Real toReflux_, toProduct_;  // water decanted on the top stage
    const bool decant_;
    const List<Real> temperature_, pressure_, liquidTemperature_, vapourTemperature_, liquid_, vapour_, duty_;
    SizeVector out_;
    // The last records in use. They are raised before a record is written, because records count
    // from 1.
    Int segments_ = 0, heaters_ = 0;
};

}  // namespace

// With 5, 20 and 5 given for the body 2 to 9, 20 is dropped, 2 is added and one 5 goes, which
// leaves 2 and 5. An empty body has no starts.
std::vector<Int> segmentStarts(std::vector<Int> stages, Int first, Int last) {
    if (last < first) return {};
    stages.erase(std::remove_if(stages.begin(), stages.end(), [&](Int s) { return s < first || s > last; }),
                 stages.end());
    stages.push_back(first);
    // Sorting must come first, because std::unique removes only neighbouring duplicates, such as a
    // given number equal to `first`.
    std::sort(stages.begin(), stages.end());
    stages.erase(std::unique(stages.begin(), stages.end()), stages.end());
    return stages;
}

// The capacities must stand in the order of Region, because records() adds them up by index.
SizeVector::SizeVector(List<Real> words, Int maxSegments, Int sections, Int stages, Int connections)
    : words_(words),
      capacity_{maxSegments * sections, sections, sections, sections, sections, sections, stages, connections} {}

// With two sections and room for three segments each, the segments fill 6 * 22 = 132 words. The
// second condenser then starts 132 + 6 = 138 words into the vector.
List<Real> SizeVector::records(Region region, Int first, Int count) {
    Int start = (first - 1) * recordLength[region];
    for (Int before = 0; before < region; ++before) start += capacity_[before] * recordLength[before];
    const Int length = count * recordLength[region];
    // The first test keeps a record from running into the next region, the second from running
    // past the host's vector.
    if (first + count - 1 <= capacity_[region] && start + length <= words_.length())
        return {words_.data() + start, length};
    // The spare buffer is filled afresh on each such call, so a list that points into it holds
    // only until the next one. Reading it gives missing values.
    nowhere_.assign(static_cast<std::size_t>(length), missingReal());
    return {nowhere_.data(), length};
}

void UDL14Q(ColumnBlock& tower) {
    Sizing(tower).run();
}

}  // namespace tower
