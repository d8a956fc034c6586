// The column solver meets a design specification by changing a manipulated variable. The input must identify this
// variable and have a value for it, the initial guess. For a feed's flow, this is the flow of the inlet stream.
#include "block/varies.h"

#include "block/products.h"
#include "block/vary_list.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "input/check.h"
#include "input/outlet_places.h"

namespace tower {
namespace {

// Compares the number of manipulated variables with the number of design specifications, then
// checks each variable for a place and an initial guess. The kind of a variable selects the words
// to look in, and its basis selects among mole, mass and volume flows. Helpers then find the
// stage, pumparound, stripper or product concerned, and most of them end in one shared test that
// reports a missing value. Feeds differ: they need a valid inlet number, and no value is looked up
// for them.
constexpr std::string_view noInitialGuess =
    "INITIAL GUESS OF MANIPULATED VARIABLE IS NOT SPECIFIED\n"
    "FOR \"DESIGN-SPEC - NO. ={I4}\"";

// Messages 79, 80 and 81 share a text, so their number tells the cases apart: 79 for values at the
// column's top, 80 for a pumparound variable without a pumparound, 81 for other missing values.
constexpr Message texts[] = {
    {75, Bypassed,
     "NUMBER OF DESIGN SPECIFICATIONS MUST BE EQUAL TO THE NUMBER\n"
     "OF MANIPULATED VARIABLES."},
    {77, Bypassed, "\"STAGE\" IS NOT SPECIFIED FOR \"VARY (OR DESIGN-SPEC) - NO. ={I4}\"."},
    {79, Bypassed, noInitialGuess},
    {80, Bypassed, noInitialGuess},
    {81, Bypassed, noInitialGuess},
    {84, Bypassed, "\"STREAM\" IS NOT SPECIFIED FOR \"VARY-NO={I4}\""},
    {85, Bypassed,
     "\"STREAM\" SPECIFIED FOR \"VARY-NO={I4}\" MUST BE AN INLET \n"
     "MATERIAL STREAM."},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

// Checks one entry of the list. It refers to the list instead of copying it, so the list must
// outlive it.
class VaryCheck {
  public:
    VaryCheck(InputCheck& c, const VaryList& list, Int entry)
        : check(c), tower(c.tower), varies(list), j(entry), type(list.type(entry)) {}

    void run() const {
        // There is no default case: a kind without a case would pass with no message, so a new
        // kind needs its own case here.
        switch (type.kind) {
            case VaryKind::FeedFlow:
                return feed();
            case VaryKind::StageDuty:
                return onStage(HeaterEntries, HeaterStage, HeaterDuty);
            case VaryKind::Runback:
                return onStage(Runbacks, RunbackStage,
                               onBasis(type.basis, RunbackMoleFlow, RunbackMassFlow, RunbackVolumeFlow));
            case VaryKind::PumparoundFlow:
                return ofPumparound(
                    onBasis(type.basis, PumparoundMoleFlow, PumparoundMassFlow, PumparoundVolumeFlow));
            case VaryKind::PumparoundDuty:
                return ofPumparound(PumparoundDuty);
            case VaryKind::PumparoundTemperature:
                return ofPumparound(PumparoundTemperature);
            case VaryKind::PumparoundChange:
                return ofPumparound(PumparoundTemperatureChange);
            case VaryKind::FurnaceDuty:
                return requireGuess(tower.given(FurnaceDuty), 81);
            case VaryKind::FurnaceTemperature:
                return requireGuess(tower.given(FurnaceTemperature), 81);
            case VaryKind::Distillate:
                return ofColumn(onBasis(type.basis, DistillateMoleFlow, DistillateMassFlow, DistillateVolumeFlow));
            case VaryKind::Reflux:
                return ofColumn(onBasis(type.basis, RefluxMoleFlow, RefluxMassFlow, RefluxVolumeFlow));
            case VaryKind::RefluxRatio:
                return ofColumn(onBasis(type.basis, RefluxMoleRatio, RefluxMassRatio, RefluxVolumeRatio));
            case VaryKind::TopTemperature:
                return requireGuess(tower.given(CondenserTemperature), 79);
            case VaryKind::CondenserDuty:
                // Either of the two words is enough.
                return requireGuess(tower.anyGiven(TopDutyGiven, CondenserDutyGiven), 79);
            case VaryKind::Bottoms:
                return atBottom(
                    tower.given(onBasis(type.basis, BottomsMoleFlow, BottomsMassFlow, BottomsVolumeFlow)),
                    onBasis(type.basis, StripperBottomsMoleFlow, StripperBottomsMassFlow,
                            StripperBottomsVolumeFlow));
            case VaryKind::ReboilerDuty:
                return atBottom(tower.anyGiven(BottomDutyGiven, ReboilerDutyGiven), StripperDuty);
            case VaryKind::LiquidProduct:
            case VaryKind::VapourProduct:
                return ofProduct();
        }
    }

  private:
    // Messages show the entry's id from the list, not its position j.
    void report(Int number) const { check.report(messages, number, {varies.ids[j]}); }
    void requireGuess(bool valueGiven, Int message) const {
        if (!valueGiven) report(message);
    }

    void feed() const {
        const Int inlet = varies.feeds[j];
        if (!given(inlet)) {
            report(84);
        } else if (inlet > check.materialInlets) {
            report(85);
        }
    }

    // Returns the number even if it is missing. The callers then go on searching with it, so
    // message 77 can be followed by 81 for the same variable.
    Int requireStage() const {
        const Int number = varies.stages[j];
        if (!given(number)) report(77);
        return number;
    }

    /// Requires a value on the variable's stage. If the stage has several entries, the first one counts.
    void onStage(IntWord entries, IntList stages, RealList values) const {
        const Int entry = positionIn(tower.ints(stages), tower.count(entries), requireStage());
        // Position 0 means that no entry has this stage. It must be excluded first, because
        // entries are numbered from 1.
        requireGuess(entry != 0 && tower.given(values, entry), 81);
    }

    void ofPumparound(RealList values) const {
        const Int pumparound = varies.pumparounds[j];
        // Returns at once, so a missing pumparound gives 80 without an additional 81.
        if (!given(pumparound)) return report(80);
        // Keeps the lookup inside the list. With 2 pumparounds, number 3 counts as having no guess
        // and gives 81.
        const bool known = pumparound >= 1 && pumparound <= tower.count(PumparoundEntries);
        requireGuess(known && tower.given(values, pumparound), 81);
    }

    void ofColumn(RealWord word) const { requireGuess(tower.given(word), 79); }

    /// Requires a value at the bottom. The main column's value is enough, even if the entry names a stripper.
    void atBottom(bool givenForColumn, RealList values) const {
        if (givenForColumn) return;
        const Int stripper = varies.strippers[j];
        const bool known = stripper >= 1 && stripper <= check.strippers;
        // Without a value for the column, a missing stripper number gives 81 and a known stripper
        // needs its own value. A number out of range passes here without a lookup: with 2
        // strippers, number 2 is looked up and number 5 is not.
        requireGuess(given(stripper) && (!known || tower.given(values, stripper)), 81);
    }

    void ofProduct() const {
        const Int wanted = requireStage();
        // Only the two product kinds reach this method, so a kind other than liquid means vapour.
        const Int phase = type.kind == VaryKind::LiquidProduct ? Phase::Liquid : Phase::Vapour;
        const RealList flow = onBasis(type.basis, ProductMoleFlow, ProductMassFlow, ProductVolumeFlow);
        for (Int k = 1; k <= tower.count(OutletEntries); ++k)
            if (tower.ints(ProductStage)[k] == wanted && drawnPhase(tower.ints(ProductPhase)[k]) == phase)
                return requireGuess(tower.given(flow, k), 81);
        // Reached if no outlet matches: a variable for a product that doesn't exist has no guess
        // either.
        report(81);
    }

    InputCheck& check;
    const BlockInput& tower;
    const VaryList& varies;
    const Int j;
    const VaryType type;
};

}  // namespace

void checkVaries(InputCheck& check) {
    const BlockInput& tower = check.tower;
    const Int separate = tower.integer(Varies);
    // A mismatch doesn't end the check: 3 variables for 2 specifications give message 75, and then
    // each variable is still examined. With a count of 0, the comparison is skipped.
    if (separate != 0 && separate != tower.integer(DesignSpecs)) check.report(messages, 75);
    if (separate != 0 && tower.count(Varies) == 0) return;  // the count is invalid

    const VaryList varies(tower);
    for (Int entry = 1; entry <= varies.count; ++entry) VaryCheck(check, varies, entry).run();
}

}  // namespace tower
