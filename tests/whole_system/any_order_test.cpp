// A host may have more than one tower and call them in any order. Each tower of a random pair runs a random series
// of calls and changes twice, once alone and once interleaved with the other tower's series. Its results must be
// identical to the last digit.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <sstream>

#include "block/words/efficiencies.h"
#include "block/words/strippers.h"
#include "devhost/host/host.h"
#include "devhost/host/streams.h"
#include "tests/eo/transfer/cases.h"
#include "tests/whole_system/watched_tower.h"

namespace whole_system {
namespace {

using namespace tower;
using devhost::TowerInput;

/// Gives both towers the same components, as in one flowsheet. Their feeds keep their compositions.
void shareComponents(TowerInput& a, TowerInput& b) {
    std::vector<devhost::Component> all = a.components;
    const auto place = [&](const devhost::Component& c) {
        return static_cast<std::size_t>(std::ranges::find(all, c.id, &devhost::Component::id) - all.begin());
    };
    for (const auto& component : b.components)
        if (place(component) == all.size()) all.push_back(component);
    for (TowerInput* t : {&a, &b}) {
        for (devhost::Feed& feed : t->feeds) {
            std::vector<double> fractions(feed.fractions.empty() ? 0 : all.size());
            for (std::size_t c = 0; c < feed.fractions.size(); ++c)
                fractions[place(t->components[c])] = feed.fractions[c];
            feed.fractions = fractions;
        }
        t->components = all;
    }
}

TowerInput withOptions(const test::ModelCase& c, Dice& dice, std::ostream& story) {
    story << "tower: " << c.name << std::endl;
    TowerInput t = c.input();
    t.stageLimit = t.stages + 1;
    if (dice.oneIn(4) && t.thermalEfficiencies.empty()) t.thermalEfficiencies = {{3, 4, 0.9}};
    t.report.targeting = dice.oneIn(4);
    t.report.hydraulicAnalysis = dice.oneIn(4);
    if (t.condenser > Condenser::None) t.report.curves.push_back({Exchanger::Condenser});
    if (t.reboiler) t.report.curves.push_back({Exchanger::Reboiler});
    if (!t.pumparounds.empty()) t.report.curves.push_back({Exchanger::Pumparound, 1});
    return t;
}

TowerInput someSmallTower(Dice& dice, std::ostream& story) {
    // Uses separate dice, so that a seed keeps its report options and its calls when the list of towers grows.
    for (Dice picking(static_cast<unsigned>(dice.below(1000000)));;) {
        const test::ModelCase& c = picking.oneOf(test::transferCases());
        if (const TowerInput t = c.input(); t.components.size() <= 8 && t.stages <= 14)
            return withOptions(c, dice, story);
    }
}

/// Sets each component's flow in the first feed to a share of the entered flow.
void feed(WatchedTower& t, Real (*share)(std::size_t place)) {
    const devhost::Feed& given = t.input().feeds[0];
    std::vector<Real> flows = given.fractions;
    std::size_t place = 0;
    for (Real& flow : flows)
        if (flow > 0) flow *= given.total * share(++place);
    if (!flows.empty()) devhost::streams::setFlows(t.call.inletList[0], flows, given.temperature, given.pressure);
}

void moveBottom(WatchedTower& t) {
    const Int bottom = t.integer(Stages), next = bottom == t.input().stages ? bottom + 1 : bottom - 1;
    const std::pair<IntList, std::size_t> lists[] = {{FeedStage, t.input().feeds.size()},
                                                     {ProductStage, t.input().products.size()},
                                                     {PressureStage, t.input().pressures.size()}};
    for (const auto& [list, entries] : lists)
        std::replace(t.ints(list).data(), t.ints(list).data() + entries, bottom, next);
    t.integer(Stages) = t.ints(SectionStages)[1] = next;
    t.dutiesAsEntered = false;
}

struct Change {
    const char* name;
    bool ofInput;  // true: the host checks the block again; false: only streams change
    void (*make)(WatchedTower&);
};
constexpr Change changes[] = {
    {"more feed", false, [](WatchedTower& t) { feed(t, [](std::size_t) { return 1.05; }); }},
    {"a component less", false,
     [](WatchedTower& t) { feed(t, [](std::size_t c) { return c == 2 ? 0.0 : 1.0; }); }},
    {"no feed", false, [](WatchedTower& t) { feed(t, [](std::size_t) { return 0.0; }); }},
    {"the first feed again", false, [](WatchedTower& t) { feed(t, [](std::size_t) { return 1.0; }); }},
    {"less distillate", true,
     [](WatchedTower& t) {
         if (given(t.real(DistillateMoleFlow))) t.real(DistillateMoleFlow) *= 0.97;
     }},
    {"reflux for its ratio", true,
     [](WatchedTower& t) { std::swap(t.real(RefluxMoleFlow), t.real(RefluxMoleRatio)); }},
    {"feed moved", true,
     [](WatchedTower& t) {
         Int& stage = t.ints(FeedStage)[1];
         if (stage > 2) stage += stage == t.input().feeds[0].stage ? -1 : 1;
         if (t.input().furnace.type == Furnace::Heater) t.dutiesAsEntered = false;
     }},
    {"draws moved", true,
     [](WatchedTower& t) {
         const TowerInput& first = t.input();
         if (!first.strippers.empty())
             t.ints(StripperDrawStage)[1] += t.ints(StripperDrawStage)[1] == first.strippers[0].drawStage ? 1 : -1;
         if (!first.pumparounds.empty() && first.pumparounds[0].drawStage < first.stages)
             t.ints(PumparoundDrawStage)[1] +=
                 t.ints(PumparoundDrawStage)[1] == first.pumparounds[0].drawStage ? 1 : -1;
     }},
    {"a stage more or less", true, moveBottom},
    {"Newton solve on or off", true,
     [](WatchedTower& t) { t.integer(NewtonAllowed) = t.integer(NewtonAllowed) == 0; }},
};

struct Step {
    std::size_t tower;
    const Change* change;  // null for a call
    Call call = Call::Check;
};

/// Checks both blocks first, as a host does. Calculations and initialisations, which most calls need, are more
/// frequent.
std::vector<Step> someSteps(Dice& dice, int count) {
    std::vector<Step> steps = {{0, nullptr}, {1, nullptr}};
    while (std::ssize(steps) < count) {
        const auto tower = static_cast<std::size_t>(dice.below(2));
        if (dice.oneIn(7)) {
            steps.push_back({tower, &dice.oneOf(changes)});
            if (steps.back().change->ofInput) steps.push_back({tower, nullptr});
        } else {
            steps.push_back(
                {tower, nullptr,
                 dice.oneIn(4) ? dice.oneOf({Call::Calculate, Call::Initialise}) : Call(dice.below(callKinds))});
        }
    }
    return steps;
}

Answer take(WatchedTower& tower, const Step& step, std::ostream& story) {
    story << step.tower << ": " << (step.change ? step.change->name : nameOf(step.call)) << std::flush;
    Answer answer;
    if (step.change)
        step.change->make(tower);
    else if (step.call == Call::Check || tower.accepted())
        answer = tower.take(step.call);
    story << " (" << tower.status() << ")" << (tower.faults.empty() ? "" : " FAULT") << std::endl;
    return answer;
}

Faults inAnyOrder(std::array<TowerInput, 2> inputs, Dice& dice, std::ostream& story) {
    shareComponents(inputs[0], inputs[1]);
    const std::vector<Step> steps = someSteps(dice, 40);

    std::vector<Answer> alone(steps.size());
    constexpr std::size_t both = 2;
    for (const std::size_t called : {std::size_t{0}, std::size_t{1}, both}) {
        WatchedTower towers[] = {WatchedTower(inputs[0]), WatchedTower(inputs[1], devhost::Flowsheet::Running)};
        for (std::size_t k = 0; k < steps.size(); ++k) {
            if (called != both && called != steps[k].tower) continue;
            WatchedTower& tower = towers[steps[k].tower];
            const Answer answer = take(tower, steps[k], story);
            if (!tower.faults.empty()) return tower.faults;
            if (called != both) alone[k] = answer;
            if (answer == alone[k]) continue;
            const auto [is, was] = std::ranges::mismatch(answer, alone[k]);
            return {std::string(nameOf(steps[k].call)) + ": beside the other tower \"" +
                    (is == answer.end() ? "" : *is) + "\", alone \"" + (was == alone[k].end() ? "" : *was) + "\""};
        }
    }
    return {};
}

}  // namespace

Faults twoTowersInAnyOrder(unsigned seed, std::ostream& story) {
    Dice dice(seed);
    return inAnyOrder({someSmallTower(dice, story), someSmallTower(dice, story)}, dice, story);
}

namespace {

TEST(AnyOrder, TwoTowersNeverNoticeEachOther) {
    for (unsigned seed = 1; seed <= 4; ++seed) {
        std::ostringstream story;
        EXPECT_EQ(twoTowersInAnyOrder(seed, story), Faults{}) << "seed " << seed << "\n" << story.str();
    }
}

/// Flow limits depend on a matrix in the work area, at the same place for towers of one size. A random pair seldom
/// consists of two such towers with trays. With these seeds, one reports after the other has been calculated.
TEST(AnyOrder, TowersOfOneSizeKeepTheirFlowLimits) {
    for (const char* name : {"rated trays", "rated stripper"})
        for (const unsigned seed : {4u, 5u, 9u, 11u}) {
            std::ostringstream story;
            Dice dice(seed);
            TowerInput first = withOptions(test::modelCase(name), dice, story);
            first.report.hydraulicAnalysis = true;
            TowerInput twin = first;
            twin.distillate.mole = 1.05 * *first.distillate.mole;
            EXPECT_EQ(inAnyOrder({first, twin}, dice, story), Faults{}) << "seed " << seed << "\n" << story.str();
        }
}

}  // namespace
}  // namespace whole_system
