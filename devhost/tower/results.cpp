#include "devhost/tower/results.h"

#include <algorithm>
#include <cmath>

#include "block/words/results.h"
#include "block/words/strippers.h"
#include "devhost/host/host.h"
#include "devhost/host/streams.h"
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

/// A connection of which only the flow is known runs through the heater of the stage where it returns, and the
/// library shows that heater's duty again as its own.
bool repeatsStageDuty(const Tower& tower, Int connection) {
    if (given(tower.reals(ConnectionDuty)[connection])) return false;
    Int stage = tower.ints(ToStage)[connection];
    for (Int k = 1; k < tower.ints(ToSection)[connection]; ++k) stage += tower.ints(SectionStages)[k];
    const auto orNone = [](Real duty) { return given(duty) ? duty : 0; };
    const Real heater = orNone(tower.reals(StageDuty)[stage]),
               subcooling = stage == 1 ? orNone(tower.reals(SubcoolingDuty)[1]) : 0;
    return heater != 0 && tower.reals(ConnectionDutyResult)[connection] == heater + subcooling;
}

}  // namespace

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
    for (const Stripper& stripper : t.strippers) section(stripper.id, stripper.stages);
    if (tower.integer(FurnaceType) >= Furnace::OwnStage) add("furnace", tower.reals(StageDuty)[++global]);
    // The pumparounds come first among the streams inside the tower; any other that has a heater counts as well.
    const auto pumparounds = static_cast<Int>(t.pumparounds.size());
    for (Int p = 1; p <= CU_NTCM10[Ntcm10::Connections]; ++p)
        if (!repeatsStageDuty(tower, p))
            add(p <= pumparounds ? t.pumparounds[static_cast<std::size_t>(p) - 1].id
                                 : "stream " + std::to_string(p),
                tower.reals(ConnectionDutyResult)[p]);
    return all;
}

BlockBalance balance(const Tower& tower) {
    std::vector<double> imbalance(static_cast<std::size_t>(model().size()), 0.0);
    double enthalpy = 0, feed = 0, feedEnthalpy = 0;
    const auto add = [&](const std::vector<Int>& list, double sign) {
        for (const Int reference : list) {
            if (!streams::isMaterial(reference)) continue;
            const streams::Material stream = streams::read(reference);
            for (std::size_t c = 0; c < imbalance.size(); ++c) imbalance[c] += sign * stream.flows[c];
            enthalpy += sign * stream.enthalpy;
            if (sign > 0) {
                feed += stream.total;
                feedEnthalpy += std::abs(stream.enthalpy);
            }
        }
    };
    add(tower.call.inletList, 1);
    add(tower.call.outletList, -1);
    for (const TowerDuty& duty : duties(tower)) enthalpy += duty.watts;

    BlockBalance result{0, std::abs(enthalpy) / feedEnthalpy};
    for (const double flow : imbalance) result.components = std::max(result.components, std::abs(flow) / feed);
    return result;
}

bool hasProducts(const Tower& tower) {
    return std::all_of(tower.call.outletList.begin(), tower.call.outletList.end(),
                       [](Int outlet) { return streams::calculated(outlet); });
}

}  // namespace devhost
