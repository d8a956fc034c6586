#include "devhost/tower/results.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include "block/connections.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "devhost/host/streams.h"
#include "devhost/tower/stream_balance.h"
#include "host/cu.h"
#include "host/hdb.h"

namespace devhost {

using namespace tower;

namespace {

std::string stageDutyName(const TowerInput& t, const std::string& section, Int stage, Int stages) {
    if (section.empty()) {
        if (stage == 1 && t.condenser > Condenser::None) return "condenser";
        if (stage == stages && t.reboiler) return "reboiler";
        for (const Feed& feed : t.feeds)
            if (feed.place == FeedPlace::Furnace && feed.stage == stage) return "furnace";
        return "stage " + std::to_string(stage);
    }
    return stage == stages ? section + " reboiler" : section + " stage " + std::to_string(stage);
}

/// Returns a stage's duty with the subcooling of the top stage, which the library reports separately.
Real wholeDuty(const Tower& tower, Int stage) {
    return orZero(tower.reals(StageDuty)[stage]) + (stage == 1 ? orZero(tower.reals(SubcoolingDuty)[1]) : 0);
}

/// Whether the library repeats a stage's duty as the duty of a connection. If only the flow of a connection is
/// given, it runs through the heater of its return stage, and has this heater's duty. After a copy-back, this is
/// still the duty of the last sequential run. A heat stream's duty is known only during a calculation.
bool repeatsStageDuty(const Tower& tower, Int connection) {
    return tower.ints(ConnectionSpec)[connection] == ConnectionGiven::Flow &&
           !given(tower.reals(ConnectionDuty)[connection]) && !given(tower.ints(ConnectionHeatInlet)[connection]);
}

/// Returns the name of a connection with a heater. The first connections are the pumparounds, and the only other
/// heaters are in the bottoms returns of strippers.
std::string connectionName(const Tower& tower, Int connection) {
    const TowerInput& t = tower.input();
    if (connection > std::ssize(t.pumparounds))
        return stripperName(t, tower.ints(FromSection)[connection] - 1) + " return";
    const std::string& id = t.pumparounds[static_cast<std::size_t>(connection) - 1].id;
    return id.empty() ? "pumparound " + std::to_string(connection) : id;
}

/// Returns the duties that only the data sheet determines, minus the values that the library reports for them.
double heatLeftOut(const Tower& tower) {
    const TowerInput& t = tower.input();
    const auto varied = [&](const char* type, int Vary::*place = nullptr, Int number = 0) {
        return std::ranges::any_of(t.specifications, [&](const DesignSpec& s) {
            return s.vary.type == type && (!place || s.vary.*place == number);
        });
    };
    const auto stream = [&](const std::string& id) { return id.empty() ? 0 : streams::duty(tower.stream(id)); };

    // By global stage. std::nullopt means that the duty is a result.
    std::map<Int, std::optional<double>> entered;
    const auto add = [&](Int stage, std::optional<double> duty) {
        auto& sum = entered.try_emplace(stage, 0.0).first->second;
        sum = sum && duty ? std::optional(*sum + *duty) : std::nullopt;
    };
    const auto unless = [](bool free, std::optional<double> duty) { return free ? std::nullopt : duty; };
    const Int bottom = tower.integer(Stages);
    if (t.condenser > Condenser::None) add(1, unless(varied("Q-COND"), t.condenserDuty));
    if (t.reboiler) add(bottom, unless(varied("Q-REB", &Vary::stripper, 0), t.reboilerDuty));
    for (const StageValue& h : t.heaters) add(h.stage, unless(varied("DUTY", &Vary::stage, h.stage), h.value));
    for (const HeatFeed& heat : t.heatFeeds)
        if (heat.stage != 0) add(heat.stage, stream(heat.id));
    for (const Runback& runback : t.runbacks)
        if (runback.dutyStage != 0) add(runback.dutyStage, std::nullopt);
    Int last = bottom, number = 0;
    for (const Stripper& s : t.strippers)
        add(last += s.stages,
            unless(varied("Q-REB", &Vary::stripper, ++number), s.reboilerDuty.value_or(0) + stream(s.heatFeed)));
    const auto furnaceFeed =
        std::ranges::find_if(t.feeds, [](const Feed& f) { return f.place == FeedPlace::Furnace; });
    if (t.furnace.type != Furnace::None && furnaceFeed != t.feeds.end())
        add(t.furnace.type == Furnace::Heater ? furnaceFeed->stage : last + 1,
            unless(varied("FURN-DUTY"), t.furnace.duty));

    double leftOut = 0;
    for (const auto& [stage, duty] : entered)
        if (duty) leftOut += *duty - wholeDuty(tower, stage);
    number = 0;
    for (const Pumparound& p : t.pumparounds)
        if (!varied("PA-DUTY", &Vary::pumparound, ++number) && p.duty && p.heatFeed.empty())
            leftOut += *p.duty - orZero(tower.reals(ConnectionDutyResult)[number]);
    return leftOut;
}

}  // namespace

std::string stripperName(const TowerInput& t, Int stripper) {
    const std::string& id = t.strippers[static_cast<std::size_t>(stripper) - 1].id;
    return id.empty() ? "stripper " + std::to_string(stripper) : id;
}

std::vector<TowerDuty> duties(const Tower& tower) {
    std::vector<TowerDuty> all;
    const auto add = [&](const std::string& name, Real watts) {
        if (given(watts) && watts != 0) all.push_back({name, watts});
    };
    const TowerInput& t = tower.input();
    Int global = 0;
    const auto section = [&](const std::string& name, Int stages) {
        for (Int stage = 1; stage <= stages; ++stage)
            add(stageDutyName(t, name, stage, stages), tower.reals(StageDuty)[++global]);
    };
    section("", tower.integer(Stages));
    add("subcooling", tower.reals(SubcoolingDuty)[1]);
    Int number = 0;
    for (const Stripper& stripper : t.strippers) section(stripperName(t, ++number), stripper.stages);
    if (tower.integer(FurnaceType) >= Furnace::OwnStage) add("furnace", tower.reals(StageDuty)[++global]);
    for (Int c = 1; c <= connectionCount(); ++c) {
        const Real duty = tower.reals(ConnectionDutyResult)[c];
        if (given(duty) && duty != 0 && !repeatsStageDuty(tower, c))
            all.push_back({connectionName(tower, c), duty});
    }
    return all;
}

BlockBalance balance(const Tower& tower) {
    const auto streams = streamBalance(tower.call.block, tower.call.inletList, tower.call.outletList);
    if (!streams) return {1, 1};
    double enthalpy = streams->enthalpyLost + heatLeftOut(tower);
    double largestDuty = 0;
    for (const TowerDuty& duty : duties(tower)) {
        enthalpy += duty.watts;
        largestDuty = std::max(largestDuty, std::abs(duty.watts));
    }
    return {streams->worstShare, std::abs(enthalpy) / std::max(streams->enthalpyFed, largestDuty)};
}

bool hasProducts(const Tower& tower) {
    return std::ranges::all_of(tower.call.outletList, [](Int outlet) { return streams::calculated(outlet); });
}

}  // namespace devhost
