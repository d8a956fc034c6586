/*
 * Checks a tower's data sheet entry by entry and collects a sentence for each contradiction,
 * rather than stopping at the first. The checks share only the input, which they don't change, and
 * the list of refusals, to which they append. Those that need no stage numbers run first. A main
 * column without stages ends the pass there, since the later checks compare against its last
 * stage. The comparison of products with feeds comes last, because it needs input that the other
 * checks accept and feed flows that stay as given.
 */
#include "devhost/tower/input_reader.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <set>
#include <sstream>
#include <tuple>
#include <utility>

#include "block/varies.h"
#include "devhost/vectors/describe.h"

namespace devhost {

namespace {

// Serves for one pass: a second call of read() would append the same sentences again. It keeps a
// reference to the input, which must outlive it.
class InputReader {
  public:
    explicit InputReader(const TowerInput& input) : t(input) {}

    std::vector<std::string> read() {
        ids();
        feeds();
        furnaceFeeds();
        heatStreams();
        manipulatedVariables();
        // With 0 stages, the valid range would be 1 to 0, and each stage number in the sheet would
        // be refused as well. One sentence replaces them all.
        if (t.stages < 1) {
            refuse("stages: the main column needs at least one");
            return refused;
        }
        stagesOfStreams();
        stagesOfEquipment();
        stagesOfValues();
        pressureDrops();
        heatedFlows();
        products();
        // Fractions that don't add up to 1 or negative flows would make the feed totals
        // meaningless, so this waits until nothing is refused. If the solver may change a feed's
        // flow, the given flow sets no limit for the products.
        if (refused.empty() && !feedIsVaried()) productFlows();
        return refused;
    }

  private:
    // Joins the parts as they are, without separators, so callers write the spaces and punctuation
    // themselves.
    void refuse(const auto&... parts) {
        std::ostringstream sentence;
        (sentence << ... << parts);
        refused.push_back(sentence.str());
    }

    // An id of the wrong length is refused for that only and isn't remembered, so its repetition
    // isn't reported as a duplicate. An id used three times gives two sentences, since the first
    // use is accepted.
    void distinct(const char* what, const std::vector<std::string>& ids) {
        constexpr std::size_t longest = 8;
        std::set<std::string> seen;
        for (const std::string& id : ids) {
            if (id.empty() || id.size() > longest)
                refuse(what, " \"", id, "\": an id has 1 to ", longest, " characters");
            else if (!seen.insert(id).second)
                refuse(what, " ", id, ": the id is used twice");
        }
    }

    /// Returns the given ids. Strippers and pumparounds don't need an id, since they have numbers.
    static std::vector<std::string> idsOf(const auto& entries) {
        std::vector<std::string> ids;
        for (const auto& entry : entries)
            if (!entry.id.empty()) ids.push_back(entry.id);
        return ids;
    }

    void ids() {
        // Inlets and outlets go into one list because they share one set of ids: a feed and a
        // product can't have the same one. Components, strippers and pumparounds are each compared
        // among themselves only.
        std::vector<std::string> streams = inletIds(t);
        for (const std::string& id : outletIds(t)) streams.push_back(id);
        distinct("stream", streams);
        distinct("component", idsOf(t.components));
        distinct("stripper", idsOf(t.strippers));
        distinct("pumparound", idsOf(t.pumparounds));
    }

    void feeds() {
        for (const Feed& feed : t.feeds) {
            const auto& z = feed.fractions;
            const double sum = std::accumulate(z.begin(), z.end(), 0.0);
            // The conditions are negated so that NaN is refused too: it fails every comparison. A
            // NaN fraction passes the test for negative parts but makes the sum NaN, which the
            // second condition catches. Fractions of 0.3 and 0.6 are refused with their sum, 0.9.
            // A feed without fractions is accepted; productFlows() counts it as water.
            if (!(feed.total >= 0) || std::ranges::any_of(z, [](double part) { return part < 0; }))
                refuse("feed ", feed.id, ": a flow or fraction is negative");
            else if (!z.empty() && !(std::abs(sum - 1) < 1e-6))
                refuse("feed ", feed.id, ": its fractions add up to ", sum, ", not to 1");
        }
    }

    /// Refuses a furnace of type Heater that would heat more than one stage of the main column.
    void furnaceFeeds() {
        if (t.furnace.type != tower::Furnace::Heater) return;
        // The first furnace feed sets the stage, and the others are compared with it. With feeds
        // to stages 20, 20 and 21, only the third is refused.
        const Feed* first = nullptr;
        for (const Feed& feed : t.feeds) {
            if (feed.place != FeedPlace::Furnace) continue;
            if (!first) first = &feed;
            if (feed.stage != first->stage)
                refuse("feed ", feed.id, ": a furnace of type Heater heats one stage only, and feed ", first->id,
                       " enters stage ", first->stage);
        }
    }

    /// Refuses a heat stream with two users: its duty belongs to one stage, stripper or pumparound.
    void heatStreams() {
        // The member pointers select which id of a stripper or pumparound to compare, so that one
        // check serves heat feeds and heat products alike.
        const auto check = [&](const std::string& entry, const auto& stream, std::string Stripper::*ofStripper,
                               std::string Pumparound::*ofPumparound) {
            std::vector<std::string> users;
            // Stage 0 means that the stream names no stage, so it doesn't count as a user.
            if (stream.stage != 0) users.push_back("stage " + std::to_string(stream.stage));
            for (const Stripper& s : t.strippers)
                if (s.*ofStripper == stream.id) users.push_back("stripper of " + s.product);
            for (const Pumparound& p : t.pumparounds)
                if (p.*ofPumparound == stream.id) users.push_back("pumparound " + p.id);
            // Names the first two users only, even if there are more; the order is stage,
            // strippers, pumparounds.
            if (users.size() > 1)
                refuse(entry, " ", stream.id, ": ", users[0], " and ", users[1], " can't both use it");
        };
        for (const HeatFeed& heat : t.heatFeeds)
            check("heat feed", heat, &Stripper::heatFeed, &Pumparound::heatFeed);
        for (const HeatProduct& heat : t.heatProducts)
            check("heat product", heat, &Stripper::heatProduct, &Pumparound::heatProduct);
    }

    /// Refuses two specifications that vary the same quantity, even if their bases differ (mass and moles, for
    /// example).
    void manipulatedVariables() {
        // The key holds the kind of the varied quantity and not its keyword, so two keywords of
        // the same kind collide. The numbers and the feed id keep apart, for example, the duties
        // of two pumparounds.
        std::map<std::tuple<tower::VaryKind, int, int, int, std::string>, int> variedBy;
        int number = 0;
        for (const DesignSpec& s : t.specifications) {
            // Counts before anything is skipped, so the number stays the position in the sheet,
            // from 1.
            ++number;
            const Vary& v = s.vary;
            const auto type = std::ranges::find(tower::varyTypes, v.type, &tower::VaryType::keyword);
            // An unknown keyword has no kind to compare, so it is passed over here.
            if (type == tower::varyTypes.end()) continue;
            // try_emplace leaves an existing entry alone. If specifications 2, 4 and 5 vary the
            // same quantity, both 4 and 5 are reported against 2.
            const auto [first, isNew] =
                variedBy.try_emplace({type->kind, v.stage, v.stripper, v.pumparound, v.feed}, number);
            if (!isNew)
                refuse("specifications ", first->second, " and ", number, ": they vary the same quantity, ",
                       t.specifications[static_cast<std::size_t>(first->second) - 1].vary.type);
        }
    }

    /// Checks the number of a stage in the main column, or in the stripper with this number.
    void stage(const std::string& entry, int number, int stripper = 0) {
        // Returns before the stripper's stage count is read, since the index would lie outside the
        // list. Stripper 0 stands for the main column.
        if (stripper < 0 || stripper > static_cast<int>(t.strippers.size()))
            return refuse(entry, ": there is no stripper ", stripper);
        // Strippers count from 1, the list from 0. For a stripper with 4 stages, stage 5 is
        // refused as outside 1 to 4.
        const int last = stripper == 0 ? t.stages : t.strippers[stripper - 1].stages;
        if (number < 1 || number > last)
            refuse(entry, ": stage ", number, " is outside the ", stripper == 0 ? "main column" : "stripper",
                   " (1 to ", last, ")");
    }
    /// Checks the number of a stage, if there is one. The library checks whether an entry needs a stage.
    void stageIfAny(const std::string& entry, int number, int stripper = 0) {
        // For stage 0 the stripper number isn't looked at either.
        if (number != 0) stage(entry, number, stripper);
    }
    // Both ends are included. A range of one stage is checked once, so that a wrong number gives
    // one sentence and not two. A range from 5 to 3 in a column of 10 stages passes both stage
    // checks and is refused for its order only.
    void range(const std::string& entry, int from, int to, int stripper = 0) {
        stage(entry, from, stripper);
        if (to != from) stage(entry, to, stripper);
        if (from > to) refuse(entry, ": it ends on stage ", to, ", above its start on stage ", from);
    }

    void stagesOfStreams() {
        for (const Feed& feed : t.feeds) {
            // Vapour may enter from beneath the last stage, which is written as one stage further.
            // In a column of 20 stages, such a feed may name stage 21 but not 22; for other
            // places, 20 is the last.
            const bool belowBottom = feed.place == FeedPlace::VapourAbove && feed.stage == t.stages + 1;
            if (!belowBottom) stageIfAny("feed " + feed.id, feed.stage);
        }
        for (const HeatFeed& heat : t.heatFeeds) stageIfAny("heat feed " + heat.id, heat.stage);
        for (const Product& product : t.products) stageIfAny("product " + product.id, product.stage);
        for (const HeatProduct& heat : t.heatProducts) stageIfAny("heat product " + heat.id, heat.stage);
        for (const PseudoStream& shown : t.pseudoStreams)
            stageIfAny("pseudo stream " + shown.id, shown.stage, shown.stripper);
    }

    void stagesOfEquipment() {
        for (const Stripper& s : t.strippers) {
            const std::string entry = "stripper of " + s.product;
            if (s.stages < 1) refuse(entry, ": it needs at least one stage");
            // Draws, returns and further feeds connect to the main column, so they are checked
            // against its stages and not the stripper's. They must name a stage: 0 is refused.
            stage(entry + ", draw", s.drawStage);
            stage(entry + ", return", s.returnStage);
            for (const StripperFeed& feed : s.furtherFeeds) stage(entry + ", further feed", feed.stage);
            if (s.bottomsReturn) stage(entry + ", bottoms return", s.bottomsReturn->stage);
        }
        for (const Pumparound& p : t.pumparounds) {
            stage("pumparound " + p.id + ", draw", p.drawStage);
            stage("pumparound " + p.id + ", return", p.returnStage);
        }
        for (const Runback& runback : t.runbacks) {
            stage("runback", runback.stage);
            stageIfAny("runback, duty", runback.dutyStage);
            // Pumparound 0 is accepted, as the runback then refers to none. Other numbers count
            // from 1 to the size of the list.
            if (runback.pumparound < 0 || runback.pumparound > static_cast<int>(t.pumparounds.size()))
                refuse("runback: there is no pumparound ", runback.pumparound);
        }
    }

    void stagesOfValues() {
        // The pairs refer to the input's lists instead of copying them. All these entries belong
        // to the main column, so no stripper number is passed.
        const std::pair<const char*, const std::vector<StageValue>&> lists[] = {
            {"pressure", t.pressures},
            {"heater", t.heaters},
            {"temperature estimate", t.temperatureEstimates},
            {"liquid estimate", t.liquidEstimates},
            {"vapour estimate", t.vapourEstimates}};
        for (const auto& [name, values] : lists)
            for (const StageValue& entry : values) stage(name, entry.stage);
        // An end of 0 means a single stage: from 4 to 0 is checked as 4 to 4, which would
        // otherwise be refused for its order.
        for (const auto* efficiencies : {&t.efficiencies, &t.thermalEfficiencies})
            for (const EfficiencyRange& e : *efficiencies)
                range("efficiency", e.from, e.to == 0 ? e.from : e.to, e.stripper);
        for (const auto& [from, to] : t.freeWaterStages) range("free water", from, to);
        // The measured stage, the base stage and the varied stage each come with their own
        // stripper number, so they may lie in different sections.
        for (const DesignSpec& s : t.specifications) {
            stageIfAny("specification " + s.type, s.stage, s.stripper);
            stageIfAny("specification " + s.type + ", base", s.baseStage, s.baseStripper);
            stageIfAny("vary " + s.vary.type, s.vary.stage, s.vary.stripper);
        }
    }

    void pressureDrops() {
        // The section is the tower input or a stripper; both have the same members for pressure
        // drops, which is all the lambda needs.
        const auto check = [&](const auto& section, int stripper, bool furtherPressures) {
            for (const PressureDrops::Range& r : section.drops.ranges)
                range("pressure drop", r.from, r.to, stripper);
            // Ranges and an overall or per-stage drop would describe the same pressures twice, so
            // only one of the two forms is accepted.
            if (!section.drops.ranges.empty() &&
                (furtherPressures || section.pressureDrop || section.stagePressureDrop))
                refuse("pressure drop: with ranges, give only the pressure of the top stage");
        };
        // For the main column, a pressure given below stage 1 conflicts with ranges as well.
        // Strippers have no such list to check, so they pass false.
        check(t, 0, std::ranges::any_of(t.pressures, [](const StageValue& p) { return p.stage != 1; }));
        int number = 0;
        for (const Stripper& s : t.strippers) check(s, ++number, false);
    }

    /// Refuses a duty for a flow of 0. The solver would apply the duty to the return stage even without a flow.
    void heatedFlows() {
        // A flow that isn't given differs from 0 and is accepted, because it is still to be
        // determined. A duty that isn't given counts as 0.
        const auto check = [&](const std::string& entry, const Flow& flow, std::optional<double> duty) {
            if (duty.value_or(0) != 0 && (flow.mole == 0 || flow.mass == 0 || flow.volume == 0))
                refuse(entry, ": a flow of 0 can't carry its duty");
        };
        for (const Pumparound& p : t.pumparounds) {
            const auto heat = std::ranges::find(t.heatFeeds, p.heatFeed, &HeatFeed::id);
            // The heat feed's duty counts only if the pumparound has no duty, temperature or
            // temperature change of its own; otherwise its own duty is checked, if there is one.
            const bool byStream = heat != t.heatFeeds.end() && !p.duty && !p.temperature && !p.temperatureChange;
            check("pumparound " + p.id, p.flow, byStream ? heat->duty : p.duty);
        }
        for (const Stripper& s : t.strippers)
            if (s.bottomsReturn)
                check("stripper of " + s.product + ", bottoms return", s.bottomsReturn->flow,
                      s.bottomsReturn->duty);
    }

    /// Checks that each liquid, vapour or free water of a stage is only one product, and that the liquid of the
    /// bottom stage has an outlet.
    void products() {
        // Maps each stage and phase to the id of the first product that takes it, for use in the
        // refusal.
        std::map<std::pair<int, StreamPhase>, std::string> taken;
        for (const Product& product : t.products) {
            if (product.stage == 0) continue;
            // Hydrocarbon liquid and liquid are treated as the same flow, so a stage can't give
            // both. Free water stays separate and may be drawn beside either.
            const StreamPhase phase =
                product.phase == StreamPhase::HydrocarbonLiquid ? StreamPhase::Liquid : product.phase;
            const auto [first, fresh] = taken.try_emplace({product.stage, phase}, product.id);
            if (!fresh)
                refuse("product ", product.id, ": ", first->second, " already takes this flow of stage ",
                       product.stage);
        }
        // A pumparound from the bottom stage counts as the outlet only if neither its flow nor its
        // duty is given. Even a given flow of 0 rules it out.
        const bool pumpedAway = std::ranges::any_of(t.pumparounds, [&](const Pumparound& p) {
            return p.drawStage == t.stages && !p.flow.mole && !p.flow.mass && !p.flow.volume && !p.duty;
        });
        if (!taken.contains({t.stages, StreamPhase::Liquid}) && !pumpedAway)
            refuse("products: no product takes the liquid of the bottom stage ", t.stages);
    }

    /// Whether a feed's given flow is only a start value.
    bool feedIsVaried() const {
        // Looks the keyword up in the table, since several keywords can belong to the same kind. A
        // stripper with a steam ratio has the same effect as a varied feed flow.
        for (const DesignSpec& s : t.specifications)
            for (const tower::VaryType& type : tower::varyTypes)
                if (type.keyword == s.vary.type && type.kind == tower::VaryKind::FeedFlow) return true;
        return std::ranges::any_of(t.strippers, [](const Stripper& s) { return s.steamRatio.has_value(); });
    }

    /// Finds products that exceed the feeds, usually because their flows were entered per hour. The solver would
    /// only report that it diverges.
    void productFlows() {
        double moles = 0, mass = 0, volume = 0;
        // Molar flow times molar mass gives kg/s, and division by the density gives m3/s. With a
        // water density of 1000 kg/m3, 0.1 kmol/s at 200 kg/kmol and a gravity of 0.8 is 20 kg/s
        // or 0.025 m3/s.
        const auto add = [&](const Component& c, double flow) {
            moles += flow;
            mass += flow * c.molarMass;
            volume += flow * c.molarMass / (waterDensity * c.gravity);
        };
        for (const Feed& feed : t.feeds) {
            if (feed.fractions.empty()) add(water(), feed.total);
            // The shorter list sets the limit, so a feed with more or fewer fractions than there
            // are components can't lead to an index outside either.
            for (std::size_t c = 0; c < std::min(feed.fractions.size(), t.components.size()); ++c)
                add(t.components[c], feed.total * feed.fractions[c]);
        }
        // Compares each basis that is given with the same basis of the feeds. A product of 360
        // kmol/s against feeds of 0.1 kmol/s is refused. Each product is compared alone; their sum
        // isn't checked.
        const auto check = [&](const std::string& entry, const Flow& flow) {
            constexpr double rounding = 1e-6;  // the tolerance for the sum of a feed's fractions
            for (const auto& [taken, fed, unit] : {std::tuple{flow.mole, moles, " kmol/s"},
                                                   {flow.mass, mass, " kg/s"},
                                                   {flow.volume, volume, " m3/s"}})
                if (taken && *taken > fed * (1 + rounding))
                    refuse(entry, ": ", *taken, unit, " is more than all feeds contain, ", fed, unit);
        };
        check("distillate", t.distillate);
        check("bottoms", t.bottoms);
        for (const Product& product : t.products) check("product " + product.id, product.flow);
        // A stripper's bottoms flow is the product that the sheet names there, so the sentence
        // uses that name.
        for (const Stripper& s : t.strippers) check("product " + s.product, s.bottoms);
    }

    const TowerInput& t;
    std::vector<std::string> refused;
};

}  // namespace

// The sentences come in the order of the checks, not in the order of the data sheet.
std::vector<std::string> refusals(const TowerInput& input) {
    return InputReader(input).read();
}

}  // namespace devhost
