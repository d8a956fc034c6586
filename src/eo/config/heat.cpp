// The heaters and coolers of the main column: condenser, reboiler, heat streams, stage duties and runbacks. Known
// and estimated duties also go into the duty list, for the build to fix.
#include <algorithm>
#include <optional>
#include <vector>

#include "block/words/strippers.h"
#include "eo/config/steps.h"
#include "host/engine/model_names.h"

namespace tower {
namespace {

using Duty = std::optional<Real>;

// Collects the heated and cooled stages in three passes. Their order matters: addUnlessThere()
// skips a stage that an earlier pass has taken, so heat streams come before duties from the input.
// An entry without a duty still makes a heater or cooler, but its duty is unknown.
class HeatedStages {
  public:
    enum Kind { Heater, Cooler };
    struct Entry {
        Kind kind;
        Int stage;
        Duty duty;
    };

    // The bottom is read from the column, so the member column must stay declared before bottom.
    explicit HeatedStages(const Model& model) : tower(model.tower), column(model.main()), bottom(column.stages()) {
        takeHeatOutlets();
        takeHeatInlets();
        takeOthers();
    }
    const std::vector<Entry>& all() const { return all_; }

  private:
    void takeHeatOutlets() {
        // Heat outlets are numbered after the material products, and heat inlets likewise after
        // the material feeds. Ports without a stage are skipped.
        for (Int outlet = tower.materialProducts() + 1; outlet <= tower.host.outlets; ++outlet)
            if (const Int stage = tower.ints(ProductStage)[outlet]; given(stage))
                add(Cooler, stage, dutyOfHeatOutlet(stage));
    }

    /// Adds a heater for each heat inlet. The host connects a heat stream to the variable on its port, so any
    /// other duty on an inner stage becomes the stage's cooler.
    void takeHeatInlets() {
        for (Int inlet = tower.materialFeeds() + 1; inlet <= tower.host.inlets; ++inlet) {
            const Int stage = tower.ints(FeedStage)[inlet];
            if (!given(stage)) continue;
            const bool hasOwnDuty = contains(tower.ints(HeaterStage), tower.count(HeaterEntries), stage) ||
                                    contains(tower.ints(RunbackDutyStage), tower.count(Runbacks), stage);
            // Must come before the heater is added. In the reverse order addUnlessThere() would
            // find that heater on the stage and drop the cooler, and with it the stage's own duty.
            if (hasOwnDuty && stage > 1 && stage < bottom) addUnlessThere(Cooler, stage, listedDuty(tower, stage));
            add(Heater, stage, heatStreamDuty(inlet));
        }
    }

    void takeOthers() {
        // Several entries on one stage give one heater, because the first adds the sum from
        // listedDuty() and the rest find the stage taken.
        for (Int i = 1; i <= tower.count(HeaterEntries); ++i)
            addUnlessThere(Heater, tower.ints(HeaterStage)[i], listedDuty(tower, tower.ints(HeaterStage)[i]));
        if (column.hasCondenser()) addUnlessThere(Cooler, 1, condenserDuty());
        if (hasReboiler(tower)) addUnlessThere(Heater, bottom, reboilerDuty());
        // Comes last, so that a runback stage gets the duty 0 only if nothing else heats or cools
        // it.
        for (Int r = 1; r <= tower.count(Runbacks); ++r)
            if (tower.given(RunbackDutyStage, r)) addUnlessThere(Heater, tower.ints(RunbackDutyStage)[r], 0.0);
    }

    // The first word wins if both are given. If neither is, the duty is empty, which is different
    // from a known duty of 0.
    Duty endDuty(RealWord first, RealWord otherwise) const {
        if (tower.given(first)) return tower.real(first);
        return tower.given(otherwise) ? Duty(tower.real(otherwise)) : std::nullopt;
    }
    Duty condenserDuty() const { return endDuty(CondenserDutyGiven, TopDutyGiven); }
    Duty reboilerDuty() const { return endDuty(ReboilerDutyGiven, BottomDutyGiven); }

    Duty dutyOfHeatOutlet(Int stage) const {
        if (stage == 1 && column.hasCondenser()) return condenserDuty();
        if (stage == bottom) return hasReboiler(tower) ? reboilerDuty() : std::nullopt;
        return listedDuty(tower, stage);
    }

    void add(Kind kind, Int stage, Duty duty) { all_.push_back({kind, stage, duty}); }
    // Looks at the stage alone, so an existing cooler also blocks a heater and the reverse.
    void addUnlessThere(Kind kind, Int stage, Duty duty) {
        if (std::ranges::count(all_, stage, &Entry::stage) == 0) add(kind, stage, duty);
    }

    const ColumnBlock& tower;
    const ColumnSection column;
    const Int bottom;
    std::vector<Entry> all_;
};

// Each pair of equal stages is looked at, so a stage that appears three times is found three
// times. The three numbers select the messages for heaters or for coolers.
void check(const Configuring& run, Items<Int> stages, Int tooMany, Int badStage, Int twice) {
    const Messages& messages = columnConfigurationMessages;
    const Int bottom = run.model.main().stages();
    if (stages.count() > limitOf(stages)) run.fail(messages, tooMany, {limitOf(stages)});
    for (const Int stage : stages)
        if (stage > bottom) run.fail(messages, badStage, {bottom});
    for (Int i = 1; i <= stages.stored(); ++i)
        for (Int j = i + 1; j <= stages.stored(); ++j)
            if (stages[i] == stages[j]) run.fail(messages, twice, {stages[i]});
}

}  // namespace

// Adds up all entries for the stage, counting a missing duty as 0: entries of 3 and 4 give 7. A
// stage without entries also gives 0, not an unknown duty.
Real listedDuty(const BlockInput& tower, Int stage) {
    Real duty = 0;
    for (Int i = 1; i <= tower.count(HeaterEntries); ++i)
        if (tower.ints(HeaterStage)[i] == stage) duty += orZero(tower.reals(HeaterDuty)[i]);
    return duty;
}

bool hasReboiler(const BlockInput& tower) {
    return tower.integer(ReboilerType) == 1 || tower.given(ReboilerDutyGiven);
}

void configureHeat(const Configuring& run) {
    const ColumnSection column = run.model.main();
    const Int condenser = column.input().integer(CondenserType);
    if ((condenser >= Condenser::Total && condenser <= Condenser::PartialBoth) ||
        column.input().given(CondenserDutyGiven))
        column.word(configuration::CondenserFlags) = 1;

    const HeatedStages heat(run.model);
    for (const auto& entry : heat.all())
        (entry.kind == HeatedStages::Cooler ? column.coolers() : column.heaters()).append(entry.stage);
    check(run, column.coolers(), 11, 12, 13);
    check(run, column.heaters(), 14, 15, 16);
    if (run.model.error == 0) listDuties(run.model);
}

// Can be repeated, since it collects the stages again and starts the count from 0. Stages with
// unknown duties are left out, so the list can be shorter than the heaters and coolers together.
void listDuties(const Model& model) {
    const HeatedStages heat(model);
    // The reference is to the model's own count, which therefore grows with each entry below.
    Int& count = model.dutyCount() = 0;
    for (const auto& entry : heat.all()) {
        if (!entry.duty) continue;
        model.dutyStages()[++count] = entry.stage;
        // The stages are listed in every case, but the values are written only for the Newton
        // solve.
        if (model.newtonSolve()) model.duties()[count] = *entry.duty;
    }
}

}  // namespace tower
