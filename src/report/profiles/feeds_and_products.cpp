// The feeds, products, pumparounds and heat that enter or leave each stage.
#include <algorithm>
#include <cmath>
#include <optional>

#include "block/connections.h"
#include "block/feeds.h"
#include "block/products.h"
#include "block/words/report.h"
#include "block/words/sizing.h"
#include "host/ku.h"
#include "host/streams/flash.h"
#include "host/streams/flash_message.h"
#include "report/profiles/tower_profiles.h"

namespace tower {
namespace {

/// The first substream of a material stream.
class Material {
  public:
    explicit Material(const StreamPlace& stream)
        : vector_(poolReals(stream.vector + XST_LPHASE(stream.streamClass, 1))) {}

    Real total() const { return tail(StreamWord::TotalFlow); }
    Real vapourFraction() const { return tail(StreamWord::VapourFraction); }
    Real molarMass() const { return tail(StreamWord::MolarMass); }
    /// Returns the flows of the column's components.
    Fractions flows(const ColumnBlock& tower, Real divisor = 1) const {
        // The component list translates the column's numbering into positions in the stream. With
        // the total flow as divisor the result is mole fractions, so callers check first that the
        // total isn't zero.
        Fractions result;
        for (Int c = 1; c <= tower.columnComponents; ++c)
            result.push_back(vector_[tower.componentList()[c]] / divisor);
        return result;
    }

  private:
    Real tail(StreamWord word) const { return streamWord(vector_.data(), word); }

    List<Real> vector_;
};

// Adds the streams and duties of one section to the profiles of the whole tower. Section 1 is the
// main column and section n + 1 is stripper n; `offset` turns a stage of the section into a global
// one. The methods add to sums that must have been set to zero, so running one twice would count
// its streams twice.
class SectionTraffic {
  public:
    SectionTraffic(Results& results, Int number)
        : tower(results.tower),
          all(results.profiles.stages),
          products(results.products[number - 1]),
          section(number),
          offset(results.sections.offset(number)),
          stages(results.sections.stages(number)) {}

    void addFeeds() {
        for (Int inlet = 1; inlet <= tower.materialFeeds(); ++inlet) {
            // A feed with a stage belongs to the main column. One without a stage is looked up as
            // stripping steam: section 3 takes the steam of stripper 2.
            if (tower.given(FeedStage, inlet)) {
                if (section == 1) addFeed(inlet, tower.ints(FeedStage)[inlet], tower.ints(FeedConvention)[inlet]);
            } else if (section > 1 && steamedStripper(tower, inlet) == section - 1) {
                // Steam enters below the last stage, so its vapour and its liquid both count for that stage.
                addFeed(inlet, stages + 1, FeedEntry::VapourAbove);
            }
        }
    }

    void addProducts() {
        for (Int outlet = 1; outlet <= tower.materialProducts(); ++outlet) {
            const auto place = productPlace(tower, outlet);
            if (!place || place->section != section) continue;
            const Material product{StreamPlace(tower.host.outletList[outlet - 1])};
            // The negated comparison also skips a flow that is not a number. It has to come before
            // add(), which divides by this total.
            if (!(product.total() > zeroTolerance())) continue;
            add(isVapour(place->phase) ? FlowKind::VapourProduct : FlowKind::LiquidProduct, global(place->stage),
                product);
            noteProduct(place->stage, product.flows(tower));
        }
    }

    /// Adds each pumparound as a product of its draw stage and a feed of its return stage, in the phase that is
    /// drawn.
    void addPumparounds() {
        for (Int p = 1; p <= tower.count(Pumparounds); ++p) {
            const Int arrival = tower.ints(ConnectionClass)[p];
            // This test relies on the order of the Arrival values; connections outside the range
            // add nothing here.
            if (arrival < Arrival::WholeLiquid || arrival > Arrival::Vapour) continue;
            const bool vapour = arrival == Arrival::WholeVapour || arrival == Arrival::Vapour;
            // The stored compositions are of the returning phases, because a heater may have boiled a part.
            const Real found = tower.reals(ConnectionReturnVapour)[p];
            const Real share = given(found) ? found : vapour ? 1 : 0;  // the drawn phase if the flash failed
            const Fractions y = compositionOf(ConnectionVapourFraction, p);
            Fractions z = compositionOf(ConnectionLiquidFraction, p);
            const bool composed = allGiven(y) && allGiven(z);  // false after a run without results
            // A missing flow passes through add() and marks the sums of both end stages as
            // missing, instead of leaving out the pumparound unnoticed.
            const Real flow = composed ? tower.reals(ConnectionFlow)[p] : missingReal();
            // Mixes the two returning phases into one composition. With a share of 0.25, y = 0.8
            // and z = 0.4 the result is 0.2 + 0.3 = 0.5.
            for (std::size_t c = 0; c < z.size(); ++c) z[c] = share * y[c] + (1 - share) * z[c];

            // The two ends are tested separately because a connection may link two sections; each
            // section then adds its own end.
            if (tower.ints(FromSection)[p] == section)
                add(vapour ? FlowKind::VapourProduct : FlowKind::LiquidProduct, global(tower.ints(FromStage)[p]),
                    flow, z);
            if (tower.ints(ToSection)[p] == section)
                add(vapour ? FlowKind::VapourFeed : FlowKind::LiquidFeed, global(tower.ints(ToStage)[p]), flow, z);
        }
    }

    void addDuties() const {
        for (Int stage = 1; stage <= stages; ++stage) {
            // Condenser and reboiler duties are stored by section, the others by global stage.
            // Stage 1 is tested first, so a section with a single stage takes the condenser duty.
            const Real duty = stage == 1        ? tower.reals(CondenserDuty)[section]
                              : stage == stages ? tower.reals(ReboilerDuty)[section]
                                                : tower.reals(StageDuty)[offset + stage];
            // This assigns, so it must run before the loop below adds the pumparound duties. It
            // also overwrites TargetDuty in the block, though the method is const; missing duties
            // leave both lists as they were.
            if (given(duty)) all.duty[offset + stage] = tower.reals(TargetDuty)[offset + stage] = duty;
        }
        for (Int p = 1; p <= tower.count(Pumparounds); ++p) {
            const bool hasCooler = tower.ints(ConnectionSpec)[p] != ConnectionGiven::Flow ||
                                   given(std::abs(tower.reals(ConnectionDuty)[p])) ||
                                   tower.given(ConnectionHeatInlet, p);
            if (hasCooler && tower.ints(ToSection)[p] == section)
                all.duty[global(tower.ints(ToStage)[p])] += orZero(tower.reals(ConnectionDutyResult)[p]);
        }
    }

  private:
    /// Returns the global number of a stage. A stage beyond an end of the section counts as the end stage.
    Int global(Int stage) const { return offset + std::clamp<Int>(stage, 1, stages); }

    static bool allGiven(const Fractions& fractions) {
        return std::ranges::all_of(fractions, [](Real fraction) { return given(fraction); });
    }
    Fractions compositionOf(RealList list, Int connection) const {
        // The fractions of a connection lie together: with 5 components, connection 3 starts at
        // element 11.
        const Real* const row = tower.reals(list).from((connection - 1) * tower.columnComponents + 1).data();
        return {row, row + tower.columnComponents};
    }

    /// Adds a stream to the sums of its stage. A missing flow makes these sums missing.
    void add(FlowKind kind, Int stage, Real moles, const Fractions& z, std::optional<Real> molarMass = {}) const {
        // Once a sum is missing it stays so, whatever is added later. `perMole` converts the molar
        // flow to the basis: 10 moles at a molar mass of 18 add 180 to the mass sum.
        const auto count = [&](Basis basis, Real perMole) {
            Real& sum = all.flow(basis, kind)[stage];
            sum = given(moles) && given(sum) ? sum + moles * perMole : missingReal();
        };
        count(Basis::Mole, 1);
        // A stream brings its own molar mass; for pumparounds, which pass none, it is calculated
        // from the composition.
        count(Basis::Mass, molarMass ? *molarMass : components.molarMass(z));
        count(Basis::Volume, components.standardVolume(z));
    }
    void add(FlowKind kind, Int stage, const Material& stream) const {
        add(kind, stage, stream.total(), stream.flows(tower, stream.total()), stream.molarMass());
    }

    // Both lists grow together: one stage here goes with one run of component flows, so product n
    // starts at (n - 1) times the number of components. The stage is counted within the section,
    // unlike in the sums.
    void noteProduct(Int stage, const Fractions& flows) const {
        products.stages.push_back(stage);
        products.flows.insert(products.flows.end(), flows.begin(), flows.end());
    }

    void addFeed(Int inlet, Int stage, Int convention) {
        const StreamPlace stream(tower.host.inletList[inlet - 1]);
        // These are made for the first feed that gets here and reused for the later ones, so the
        // feeds of a section are taken to share one stream class. The flash works on the copy, and
        // the feed's own vector is still read afterwards.
        if (!substreams) substreams.emplace(stream.streamClass);
        if (!scratch) scratch.emplace(stream.streamClass);
        scratch->copy(stream);
        const Material feed(stream);
        const Real total = feed.total();
        // A feed without a flow, or with a missing one, is left out and doesn't make the sums
        // missing.
        if (!(total > zeroTolerance()) || !given(total)) return;

        if (convention != FeedEntry::VapourAbove) {
            // A furnace feed goes to the last stage of the whole tower, which is already a global
            // number and so bypasses global().
            const bool intoFurnace = convention == FeedEntry::IntoFurnace && tower.furnaceHasStage();
            return add(FlowKind::MixedFeed, intoFurnace ? tower.totalStages : global(stage), feed);
        }
        // Reset these words, because a flash that fails at once may leave another block's values in them.
        HDB_STWKWK[StreamWorkInt::FlashComponents] = 0;
        HDB_STWKWK[StreamWorkReal::FlashVapourFraction] = orZero(feed.vapourFraction());
        flashScratch(global(stage));
        const FlashedPhases found;
        // The start value set above remains if the flash stores no fraction. A total of 100 with
        // fraction 0.3 gives 30 to the stage above and 70 to the stage itself. For steam under a
        // section of 4 stages these are stages 4 and 5, and global() brings the 5 back to 4.
        const Real vapour = total * HDB_STWKWK[StreamWorkReal::FlashVapourFraction];
        add(FlowKind::VapourFeed, global(stage - 1), vapour, ofColumn(found, found.vapour));
        add(FlowKind::LiquidFeed, global(stage), total - vapour, ofColumn(found, found.liquid));
    }

    /// Flashes the copy of a feed at the pressure of its stage. After a failure the report continues with the
    /// results so far.
    void flashScratch(Int stage) const {
        constexpr Int forFeeds = -1;
        const Int phaseCode = FlashPhases::Two + FlashPhases::WithFreeWater * tower.status(StatusWord::FreeWater);
        const Real pressure =
            tower.reals(tower.integer(PressureUpdate) == 0 ? StagePressure : StagePressureStart)[stage];
        // Lives until the method returns, so both the flash and the message for a failure run
        // within it.
        const PropertyCalls bracket;
        Int status = 0;
        VLQ_FLASH(&poolReal(scratch->vector), substreams->count, substreams->vectors1.data(),
                  substreams->vectors2.data(), tower.stageOptions(stage).data(), FlashKind::PressureAndDuty,
                  phaseCode, 1, tower.integer(FlashIterations), tower.real(FlashTolerance), pressure, 0.0,
                  tower.reals(StageTemperature)[stage], simulationLevel() - 2, KU_NTCOL6[Ntcol6::PropertyLevel], 0,
                  forFeeds, streamWorkReals(StreamWork::RetainedReals).data(),
                  streamWorkInts(StreamWork::RetainedIntegers).data(), status);
        calculationError() = flashError(status);
        if (calculationError() != 0)
            flashMessage("UDL14R", 2, 1,
                         {"FEED FLASH CALCULATIONS FAILED TO CONVERGE; FEED PROFILE IN REPORT MAY BE IN ERROR. "});
    }

    Fractions ofColumn(const FlashedPhases& found, List<Real> phase) const {
        Fractions result(tower.columnComponents, 0.0);
        // Matches by component number, because the flash may list fewer components or another
        // order. With column components 2, 5, 7 and flashed components 5, 7, the result is 0,
        // phase[1], phase[2].
        for (Int c = 1; c <= tower.columnComponents; ++c)
            for (Int i = 1; i <= found.components; ++i)
                if (found.list[i] == tower.componentList()[c]) result[c - 1] = phase[i];
        return result;
    }

    const ColumnBlock& tower;
    StageProfiles& all;
    SectionProducts& products;
    const Int section, offset, stages;
    // Must be declared after `tower`, which its initializer reads. The properties of stage 1 serve
    // for the streams of the other stages too.
    const Phases components = Phases::ofStage(tower, 1);
    std::optional<Substreams> substreams;
    std::optional<ScratchStream> scratch;
};

}  // namespace

void addFeedsProductsAndDuties(Results& results) {
    using enum FlowKind;
    StageProfiles& all = results.profiles.stages;
    // The profiles start from zero here because the passes below add to them.
    all.duty = Profile(all.stages, 0);
    for (const FlowBasis& on : flowBases)
        for (const FlowKind kind : {LiquidFeed, VapourFeed, MixedFeed, LiquidProduct, VapourProduct})
            all.flow(on.basis, kind) = Profile(all.stages, 0);

    for (Int section = 1; section <= results.sections.count(); ++section) {
        // An empty section is skipped before its traffic is built; global() would otherwise clamp
        // to a range from 1 to 0, which std::clamp doesn't allow.
        if (results.sections.stages(section) < 1) continue;
        SectionTraffic traffic(results, section);
        traffic.addFeeds();
        traffic.addProducts();
        traffic.addPumparounds();
        traffic.addDuties();
    }
}

}  // namespace tower
