// Splits feeds into their phases at the pressure of their stage, if the phases matter.

#include "block/requests.h"
#include "block/sizing_demand.h"
#include "block/words/results.h"
#include "host/ku.h"
#include "host/streams/flash.h"
#include "host/streams/flash_message.h"
#include "host/streams/properties.h"
#include "sequential/stages/feeds.h"
#include "sequential/stream_flash.h"

namespace tower {

namespace {

/// The results of one feed's flash that the block stores. Compositions have a row of all host components per feed.
class KeptFlash {
  public:
    KeptFlash(const ColumnBlock& tower, const Feed& feed) : tower_(tower), feed_(feed) {}

    Real& value(RealList list) const { return tower_.reals(list)[feed_.number]; }
    List<Real> fractions(RealList list) const {
        return tower_.reals(list).from((feed_.number - 1) * components_ + 1);
    }

    void reset() const {
        for (const auto list : {FeedFlashLiquid, FeedFlashVapour, FeedFlashWater, FeedFlashHydrocarbon})
            fractions(list).fill(components_, 0);
        for (const auto list : {FeedFlashLiquidEnthalpy, FeedFlashVapourEnthalpy, FeedFlashVapourFraction,
                                FeedFlashHydrocarbonShare, FeedFlashHydrocarbonEnthalpy, FeedFlashWaterEnthalpy})
            value(list) = 0;
        value(FeedFlashTemperature) = feed_.temperature;
        value(FeedFlashPressure) = tower_.reals(StagePressure)[feed_.place.stage];
    }

    bool exists() const {
        for (Int c = 1; c <= components_; ++c)
            if (fractions(FeedFlashLiquid)[c] > 0 || fractions(FeedFlashVapour)[c] > 0) return true;
        return false;
    }

    /// Stores the results of the host's last flash.
    void store() const {
        const FlashedPhases found;
        for (Int i = 1; i <= found.components; ++i) {
            const Int component = found.list[i];
            fractions(FeedFlashLiquid)[component] = found.liquid[i];
            fractions(FeedFlashVapour)[component] = found.vapour[i];
            fractions(FeedFlashHydrocarbon)[component] = found.hydrocarbon[i];
        }
        constexpr struct {
            RealList list;
            StreamWorkReal word;
        } values[] = {{FeedFlashTemperature, StreamWorkReal::FlashTemperature},
                      {FeedFlashVapourFraction, StreamWorkReal::FlashVapourFraction},
                      {FeedFlashHydrocarbonShare, StreamWorkReal::FlashHydrocarbonShare},
                      {FeedFlashLiquidEnthalpy, StreamWorkReal::FlashLiquidEnthalpy},
                      {FeedFlashVapourEnthalpy, StreamWorkReal::FlashVapourEnthalpy},
                      {FeedFlashHydrocarbonEnthalpy, StreamWorkReal::FlashHydrocarbonEnthalpy},
                      {FeedFlashWaterEnthalpy, StreamWorkReal::FlashWaterEnthalpy}};
        for (const auto& [list, word] : values) value(list) = orZero(HDB_STWKWK[word]);
    }

    FeedPhases phases() const {
        return {value(FeedFlashVapourFraction), value(FeedFlashLiquidEnthalpy), value(FeedFlashVapourEnthalpy),
                ofColumn(FeedFlashLiquid), ofColumn(FeedFlashVapour)};
    }

  private:
    Fractions ofColumn(RealList list) const {
        Fractions result;
        for (Int c = 1; c <= tower_.columnComponents; ++c)
            result.push_back(fractions(list)[tower_.componentList()[c]]);
        return result;
    }

    const ColumnBlock& tower_;
    const Feed& feed_;
    const Int components_ = hostComponentCount();
};

/// Whether the request is only for the equation-oriented model, so that stored flashes are enough for the set-up.
/// A solve or a copy-back needs new ones.
bool runsOnKeptFlashes() {
    return wantsEquations() && !requested(Request::CopyBack);
}

/// Flashes a copy of the feed adiabatically to the pressure of its stage.
Int flash(const SetupA& setup, const Feed& feed) {
    const ColumnBlock& tower = setup.tower;
    const auto& [scratch, substreams] = *setup.feedStreams;
    scratch.copy(StreamPlace(tower.host.inletList[feed.number - 1]));
    const PropertyCalls bracket;
    return flashError(
        flashStream(tower, substreams,
                    {scratch.vector, feed.place.stage, tower.freeWater(), feed.temperature, FlashCaller::Feeds}));
}

}  // namespace

void resetFeedFlash(const SetupA& setup, const Feed& feed) {
    if (!runsOnKeptFlashes()) KeptFlash(setup.tower, feed).reset();
}

bool mustBeSplit(const SetupA& setup, const Feed& feed) {
    const ColumnBlock& tower = setup.tower;
    if (!feed.flows()) return false;
    if (feed.entry == FeedEntry::VapourAbove) return true;

    const Int stage = tower.ints(FeedStage)[feed.number];
    const bool thermal = setup.inMainColumn(stage) && setup.thermalStages[stage];
    // Tray and packing calculations need the phases of every feed.
    const bool phasesMatter = thermal || isTrue(CU_NTCM23[Ntcm23::Murphree]) || sizingWanted(tower) ||
                              CU_NTCM28[Ntcm28::FlashFeeds] == 1;
    if (!phasesMatter) return false;
    if (!given(feed.vapourFraction)) return true;

    // A liquid may boil at a lower pressure, a vapour condense at a higher one.
    const Real pressure = tower.reals(StagePressure)[feed.place.stage];
    const bool liquid = feed.vapourFraction <= zeroTolerance(),
               vapour = 1 - feed.vapourFraction <= zeroTolerance();
    if (liquid) return pressure < feed.pressure;
    if (vapour) return pressure > feed.pressure;
    return true;
}

Int splitFeed(const SetupA& setup, const Feed& feed, FeedPhases& phases) {
    const KeptFlash kept(setup.tower, feed);
    if (!runsOnKeptFlashes() || !kept.exists()) {
        if (const Int error = flash(setup, feed)) {
            calculationError() = error;
            flashMessage("UDL14A", 1, 8, {"FEED FLASH CALCULATIONS FAILED TO CONVERGE. "});
            return error;
        }
        kept.reset();
        kept.store();
    }
    phases = kept.phases();
    if (phases.vapourFraction < zeroTolerance()) phases.vapourFraction = 0;
    if (1 - phases.vapourFraction < zeroTolerance()) phases.vapourFraction = 1;
    return 0;
}

}  // namespace tower
