// A calculated tower as an engineer would check it by hand, from its data sheet, the host's streams, the stored
// stage profiles and the property model. It doesn't use the library's geometry or arithmetic.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <numeric>
#include <string>
#include <valarray>
#include <vector>

#include "block/words/results.h"
#include "devhost/host/host.h"
#include "devhost/host/streams.h"
#include "devhost/thermo/flash.h"
#include "devhost/tower/tower.h"
#include "tests/common.h"

namespace whole_tower {

using namespace devhost;
using namespace tower;

using Flows = std::valarray<double>;  // kmol/s by component of the flowsheet

enum class By { Mole, Mass, Volume };

// Adds up the component flows, each weighted by its molar mass or liquid volume, or by 1 for
// moles. The flows need one entry for each component of the model, in the model's order.
inline double amount(const Flows& flows, By by = By::Mole) {
    double sum = 0;
    for (int c = 0; c < model().size(); ++c)
        sum += flows[c] * (by == By::Mass ? model()[c].molarMass : by == By::Volume ? model().liquidVolume(c) : 1);
    return sum;
}
inline std::vector<double> listed(const Flows& flows) {
    return {std::begin(flows), std::end(flows)};
}

// The limit is relative with a small absolute part, so an expected 2 allows about 2e-6. Pass a
// scale where the expected value is a small difference of large ones: an expected 0 with a scale
// of 1000 allows 1e-3 instead of 1e-12.
inline void expectSame(double found, double expected, const std::string& what, double scale = 0,
                       Caller caller = Caller::current()) {
    const auto trace = traceOf(caller, what);
    EXPECT_NEAR(found, expected, 1e-6 * std::max(std::abs(expected), scale) + 1e-12);
}
// Compares the worst component against an absolute limit in kmol/s, whatever the size of the flow.
// Both arrays must have the same length, as valarray subtraction requires.
inline void expectSame(const Flows& found, const Flows& expected, const std::string& what,
                       Caller caller = Caller::current()) {
    const auto trace = traceOf(caller, what);
    EXPECT_LT(std::abs(found - expected).max(), 1e-8);
}

/// A stream between two stages. Stages count through all sections from 1.
struct Connection {
    int from, to;
    bool vapour = false;
    // Counts from 1, because it indexes the block's connection results directly.
    int number = 0;  // among the block's connections
};

// Refers to the solved tower and doesn't copy it, so the tower must outlive this object. Flows and
// heats are read at each call, while the sections and connections are laid out once in the
// constructor.
class SolvedTower {
  public:
    explicit SolvedTower(const Tower& solved) : block(solved), sheet(solved.input()) {
        // Each entry is the last stage of a section. A main column of 20 stages with strippers of
        // 4 and 3 gives 0, 20, 24, 27, and a separate furnace stage adds 28.
        for (const Stripper& s : sheet.strippers) ends_.push_back(ends_.back() + s.stages);
        if (sheet.furnace.type >= Furnace::OwnStage) ends_.push_back(ends_.back() + 1);
        for (const Feed& feed : sheet.feeds)
            if (feed.place == FeedPlace::Furnace) flashZone = feed.stage;

        // The number comes from the position in the list, so the order of the calls below has to
        // match the block's own order of connections. Moving one would pair it with another
        // connection's flow and duty.
        const auto join = [&](int from, int to, bool vapour = false) {
            connections.push_back({from, to, vapour, static_cast<int>(connections.size()) + 1});
        };
        for (const Pumparound& p : sheet.pumparounds) join(p.drawStage, p.returnStage);
        int section = 0;
        for (const Stripper& s : sheet.strippers) {
            // The drawn liquid enters the stripper's top stage, and the vapour that leaves this
            // same stage goes back to the column. The increment here also sets the section for the
            // two joins that follow.
            join(s.drawStage, first(++section));
            join(first(section), s.returnStage, true);
            if (s.bottomsReturn) join(last(section), s.bottomsReturn->stage);
        }
        if (sheet.furnace.type >= Furnace::OwnStage) {
            // Stages count downwards, so the furnace's vapour enters the stage above the flash
            // zone and its liquid enters the flash zone itself.
            join(stages(), flashZone - 1, true);
            join(stages(), flashZone);
        }
        if (sheet.furnace.type == Furnace::OwnStageWithBypass) join(flashZone - 1, stages());
        // The further feeds are numbered after all the connections above, which is why they need a
        // second pass over the strippers.
        section = 0;
        for (const Stripper& s : sheet.strippers) {
            ++section;
            for (const StripperFeed& further : s.furtherFeeds) join(further.stage, first(section));
        }
    }

    const Tower& block;
    const TowerInput& sheet;
    std::vector<Connection> connections;
    int flashZone = 0;  // the main column's stage that the furnace feeds

    /// Section 0 is the main column. The strippers follow, then a furnace with a separate stage.
    int sections() const { return static_cast<int>(ends_.size()) - 1; }
    int first(int section) const { return ends_[section] + 1; }
    // With ends of 0, 20, 24 and 27, section 1 runs from stage 21 to stage 24.
    int last(int section) const { return first(section + 1) - 1; }
    int stages() const { return ends_.back(); }
    // A separate furnace stage is the last stage of all. Otherwise the flash zone stands for the
    // furnace.
    int furnaceStage() const { return sheet.furnace.type >= Furnace::OwnStage ? stages() : flashZone; }

    double temperature(int stage) const { return block.reals(StageTemperature)[stage]; }
    double pressure(int stage) const { return block.reals(StagePressure)[stage]; }
    double duty(int stage) const { return orZero(block.reals(StageDuty)[stage]); }
    Flows fractions(RealList profile, int stage) const {
        Flows x = none();
        // The profile holds all stages of one component, then all of the next. With 28 stages,
        // stage 3 of the third component (c = 2) is at 3 + 2 * 28 = 59.
        for (int c = 0; c < model().size(); ++c) x[c] = block.reals(profile)[stage + c * stages()];
        return x;
    }
    /// Returns the whole flow of a phase from a stage.
    Flows leaving(int stage, bool vapour) const {
        return fractions(vapour ? VapourFraction : LiquidFraction, stage) *
               block.reals(vapour ? StageVapour : StageLiquid)[stage];
    }
    double leavingTemperature(int stage, bool vapour) const {
        // Only the liquid of the top stage can be colder than its stage. Its vapour keeps the
        // stage temperature even with a subcooled condenser.
        const bool subcooled = stage == 1 && !vapour && sheet.condenser == Condenser::Subcooled;
        return subcooled ? block.reals(SubcooledTemperature)[1] : temperature(stage);
    }
    /// Returns the enthalpy of flows that leave a stage, in W.
    double enthalpy(const Flows& flows, int stage, bool vapour) const {
        // Sums pure component enthalpies at the temperature of the leaving phase, without a heat
        // of mixing. The flows may be any part of that phase, such as a draw or a product.
        double sum = 0;
        const double T = leavingTemperature(stage, vapour);
        for (int c = 0; c < model().size(); ++c)
            sum += flows[c] * (vapour ? model().vapourEnthalpy(c, T) : model().liquidEnthalpy(c, T));
        return sum;
    }

    streams::Material state(const std::string& id) const { return streams::read(block.stream(id)); }
    Flows stream(const std::string& id) const {
        const std::vector<double> flows = state(id).flows;
        return {flows.data(), flows.size()};
    }
    double heat(const std::string& id) const { return id.empty() ? 0 : streams::duty(block.stream(id)); }

    // The caller must name a connection that exists, since the search result is dereferenced
    // directly. If two run between the same stages in the same phase, the first is returned.
    const Connection& connection(int from, int to, bool vapour = false) const {
        return *std::find_if(connections.begin(), connections.end(), [&](const Connection& c) {
            return c.from == from && c.to == to && c.vapour == vapour;
        });
    }
    // A connection has the composition of the phase it is drawn from, so the block's total flow is
    // split by the fractions of the stage it leaves.
    Flows flows(const Connection& c) const {
        return fractions(c.vapour ? VapourFraction : LiquidFraction, c.from) *
               block.reals(ConnectionFlow)[c.number];
    }
    double duty(const Connection& c) const { return orZero(block.reals(ConnectionDutyResult)[c.number]); }
    double returnEnthalpy(const Connection& c) const { return enthalpy(flows(c), c.from, c.vapour) + duty(c); }
    // Finds the state after the connection's duty from the enthalpy per mole, at the pressure of
    // the stage it was drawn from. The flow must not be zero, because the enthalpy is divided by
    // it.
    FlashResult returned(const Connection& c) const {
        return flashPH(model(), listed(flows(c)), pressure(c.from), returnEnthalpy(c) / amount(flows(c)));
    }

    /// The top stage's liquid doesn't include the decanted water.
    Flows products(int stage, bool vapour) const {
        Flows sum = none();
        for (const Product& p : sheet.products)
            if (p.stage == stage && (p.phase == StreamPhase::Vapour) == vapour &&
                !(stage == 1 && p.phase == StreamPhase::FreeWater))
                sum += stream(p.id);
        // A stripper's product is the liquid of its last stage and isn't in the list of products.
        // Section s belongs to entry s - 1 of the strippers, as section 0 is the main column.
        for (int s = 1; s <= static_cast<int>(sheet.strippers.size()); ++s)
            if (stage == last(s) && !vapour) sum += stream(sheet.strippers[s - 1].product);
        return sum;
    }
    /// Returns the rest of a phase after products and connections, which flows to the next stage.
    Flows goingOn(int stage, bool vapour) const {
        Flows rest = leaving(stage, vapour) - products(stage, vapour);
        // If 10 leave the stage, products take 3 and a connection takes 2, then 5 go on.
        for (const Connection& c : connections)
            if (c.from == stage && c.vapour == vapour) rest -= flows(c);
        return rest;
    }
    Flows distillate() const { return products(1, false) + products(1, true); }
    Flows furnaceFeed() const {
        Flows sum = none();
        for (const Feed& feed : sheet.feeds)
            if (feed.place == FeedPlace::Furnace) sum += stream(feed.id);
        return sum;
    }
    Flows overflash() const {
        if (sheet.furnace.type == Furnace::OwnStageWithBypass) return flows(connections.back());
        // Without a bypass this is the liquid that runs down from the stage above the flash zone,
        // after its products and draws.
        return goingOn(flashZone - 1, false);
    }

    // The valarray constructor takes the value first and the count second, the reverse of
    // std::vector.
    static Flows none() { return Flows(0.0, model().size()); }

  private:
    // Reads the data sheet, so it has to be declared after that reference: members are initialised
    // in the order of declaration.
    std::vector<int> ends_ = {0, sheet.stages};
};

}  // namespace whole_tower
