// Every material outlet must leave a stage or be a pseudo stream; a heat outlet may also belong to an exchanger. A
// product's phase must suit the condenser and the free-water option. Side products need a flow; water decants and
// products at the ends of a section must not have one.
#include "block/products.h"

#include <algorithm>

#include "block/words/strippers.h"
#include "input/check.h"
#include "input/outlet_places.h"

namespace tower {
namespace {

enum Sentence : Int { OfNumberedStripper = ByNumber, OfLabelledStripper = ByLabel, OfMainColumn };

constexpr Message texts[] = {
    {5, Bypassed,
     "\"STAGE={I4}\" IN \"PSEUDO-STREAM\" SENTENCE FOR STREAM \"{A8}\"\n"
     "IS OUT OF RANGE FOR \"{A}\".",
     OfMainColumn},
    {5, Bypassed,
     "\"STAGE={I4}\" IN \"STR-PSEUDO-S\" SENTENCE FOR STREAM \"{A8}\"\n"
     "IS OUT OF RANGE FOR \" STRIPPER-{I2}\".",
     OfNumberedStripper},
    {5, Bypassed,
     "\"STAGE={I4}\" IN \"STR-PSEUDO-S\" SENTENCE FOR STREAM \"{A8}\"\n"
     "IS OUT OF RANGE FOR \"{A12}\".",
     OfLabelledStripper},
    {6, Bypassed,
     "\"COLUMN\" OR \"STAGE\" FOR STREAM \"{A8}\" IS NOT \n"
     "SPECIFIED IN THE \"PRODUCTS\" OR \"PSEUDO-STREAM\" SENTENCE."},

    // Phases of products: from the top stage by condenser type, then from all other stages.
    {7, Bypassed,
     "PHASE SPECIFICATION FOR MAIN COLUMN DISTILLATE STREAM \"{A8}\"\n"
     "IS NOT CONSISTENT WITH SPECIFIED CONDENSER TYPE."},
    {8, Bypassed,
     "INVALID PHASE SPECIFICATION FOR MAIN COLUMN DISTILLATE STREAM \"{A8}\";\n"
     "\"PHASE=L1,L2 OR W\" IS ONLY ALLOWED FOR \"FREE-WATER=YES\"."},
    {9, Bypassed,
     "PHASE SPECIFICATION FOR MAIN COLUMN DISTILLATE STREAM \"{A8}\"\n"
     "IS NOT CONSISTENT WITH SPECIFIED CONDENSER TYPE."},
    {10, Bypassed,
     "INVALID PHASE SPECIFICATION FOR MAIN COLUMN DISTILLATE STREAM \"{A8}\";\n"
     "\"PHASE=L2 OR W\" IS ONLY ALLOWED FOR \"FREE-WATER=YES\"."},
    {11, Bypassed,
     "INVALID PHASE SPECIFICATION FOR MAIN COLUMN DISTILLATE STREAM \"{A8}\";\n"
     "\"PHASE=L1,L2 OR W\" IS ONLY ALLOWED FOR \"FREE-WATER=YES\"."},
    {90, Bypassed,
     "INVALID PHASE SPECIFICATION FOR PRODUCT STREAM \"{A8}\";\n"
     "\"PHASE=L1,L2 OR W\" ARE ONLY ALLOWED IF \"FREE-WATER=YES\"."},

    {12, Bypassed,
     "THE FLOWRATE OF WATER DECANT STREAM {A8}\n"
     "MAY NOT BE SPECIFIED IN THE \"PRODUCTS\" SENTENCE."},
    {13, Bypassed,
     "THE FLOWRATE OF COLUMN OVERHEAD OR BOTTOM (STREAM {A8})\n"
     "MAY NOT BE SPECIFIED IN THE \"PRODUCTS\" SENTENCE."},
    {14, Bypassed,
     "THE FLOWRATE OF PRODUCT STREAM \"{A8}\" IS\n"
     "NOT SPECIFIED IN THE \"PRODUCTS\" SENTENCE."},

    {15, Bypassed,
     "A LIQUID PRODUCT STREAM FROM THE TOP STAGE OF MAIN-COLUMN IS REQUIRED\n"
     "IF \"CONDENSER=TOTAL OR SUBCOOLED\" IS SPECIFIED IN \"COL-SPECS\" SENTENCE."},
    {16, Bypassed,
     "A VAPOR PRODUCT STREAM FROM THE TOP STAGE OF MAIN COLUMN IS REQUIRED\n"
     "IF \"CONDENSER=PARTIAL-V\" IS SPECIFIED IN \"COL-SPECS\" SENTENCE."},
    {17, Bypassed,
     "ONE VAPOR AND AT LEAST ONE LIQUID PRODUCT STREAMS FROM THE TOP\n"
     "STAGE OF THE MAIN COLUMN IS REQUIRED WHEN \"CONDENSER=PARTIAL-VL\"\n"
     "IS SPECIFIED IN \"COL-SPECS\" SENTENCE."},
    {95, InputError, "STREAM \"{A8}\" IS NOT CONNECTED."},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

/// The phases that must leave the top stage.
enum class Top { Liquid, Vapour, Both };

Top topOf(Int condenser) {
    if (condenser == Condenser::Total || condenser == Condenser::Subcooled) return Top::Liquid;
    return condenser <= Condenser::PartialVapour ? Top::Vapour : Top::Both;
}

/// Returns the message for a product of this phase from the top stage, or 0 if the phase is allowed.
Int topPhaseMessage(Top top, Int phase, bool freeWater) {
    const bool hydrocarbon = phase == Phase::FirstLiquid, water = phase == Phase::FreeWater;
    switch (top) {
        case Top::Liquid:
            if (phase == Phase::Vapour) return 7;
            return (hydrocarbon || water) && !freeWater ? 8 : 0;
        case Top::Vapour:
            if (phase == Phase::Liquid || hydrocarbon) return 9;
            return water && !freeWater ? 10 : 0;
        default:
            return (hydrocarbon || water) && !freeWater ? 11 : 0;
    }
}

class ProductCheck {
  public:
    explicit ProductCheck(InputCheck& c) : check(c), tower(c.tower), top(topOf(c.tower.integer(CondenserType))) {}

    void outlet(Int number) {
        const auto places = outletPlaces(tower, number);
        if (const auto place = asProduct(places)) {
            if (number <= check.materialOutlets) product(number, *place);
        } else if (const auto shown = asPseudoStream(places)) {
            inRange(number, *shown);
        } else if (!shows(number)) {
            notPlaced(number);
        }
    }

    /// Checks that the phases that the condenser type requires leave the top stage.
    void topStage() const {
        if (top == Top::Liquid && !liquidAtTop) check.report(messages, 15);
        if (top == Top::Vapour && !vapourAtTop) check.report(messages, 16);
        if (top == Top::Both && !(liquidAtTop && vapourAtTop)) check.report(messages, 17);
    }

  private:
    using Place = CandidatePlace;
    using Places = std::vector<Place>;

    /// Returns the outlet's place as a product. If several strippers name it as their bottoms, the last one
    /// counts.
    static std::optional<Place> asProduct(const Places& places) {
        std::optional<Place> found;
        for (const Place& place : places) {
            if (place.sentence == Place::Product && given(place.stage)) return place;
            if (place.sentence == Place::StripperBottoms) found = place;
        }
        return found && given(found->stage) ? found : std::nullopt;
    }

    /// Returns the outlet's place as a pseudo stream. The first sentence that names the outlet counts, even if its
    /// stage is missing.
    static std::optional<Place> asPseudoStream(const Places& places) {
        const auto named = std::ranges::find_if(places, [](const Place& place) {
            if (place.sentence == Place::StageStream) return given(place.stage);
            if (place.sentence == Place::StripperStream) return place.mode <= StripperStream::BottomLiquid;
            return place.sentence == Place::PumparoundDraw || place.sentence == Place::PumparoundReturn;
        });
        if (named == places.end() || !given(named->stage)) return std::nullopt;
        return *named;
    }

    Int lastStage(Int section) const {
        return section == 1 ? tower.integer(Stages) : tower.ints(StripperStages)[section - 1];
    }

    void report(Int message, Int number) const {
        if (message != 0) check.report(messages, message, {check.outletId(number)});
    }

    void product(Int number, const Place& place) {
        const Int written = tower.ints(ProductPhase)[number];
        const Int phase = drawnPhase(given(written) ? written : place.phase);
        const bool water = phase == Phase::FreeWater, liquid = phase == Phase::Liquid;
        if (place.section == 1 && place.stage == 1) {
            liquidAtTop |= liquid || phase == Phase::FirstLiquid;
            vapourAtTop |= phase == Phase::Vapour;
            report(topPhaseMessage(top, phase, check.freeWater()), number);
        } else if ((water || phase == Phase::FirstLiquid) && !check.freeWater()) {
            report(90, number);
        }

        // The column's specifications fix the flows at its ends; a water decant takes all the free water.
        const bool flowGiven = tower.anyGiven({ProductVolumeFlow, ProductMoleFlow, ProductMassFlow}, number);
        const bool end = place.stage == 1 || (place.stage == lastStage(place.section) && liquid);
        if (end || water) {
            if (flowGiven) report(end ? 13 : 12, number);
        } else if (!flowGiven) {
            report(14, number);
        }
    }

    void inRange(Int number, const Place& place) const {
        if (place.stage <= lastStage(place.section)) return;
        const bool main = place.section == 1;
        const Owner owner = main ? check.mainColumn() : check.stripper(place.section - 1);
        check.report(messages, 5, {place.stage, check.outletId(number), owner.name},
                     main ? OfMainColumn : owner.variant);
    }

    /// Whether the outlet is a pseudo stream of an existing pumparound or of a stripper, even without a stage.
    bool shows(Int number) const {
        const Int item = positionIn(tower.ints(PumparoundStreamOutlet), tower.count(PumparoundStreams), number);
        if (item != 0) {
            const Int pumparound = tower.ints(PumparoundStreamNumber)[item];
            return pumparound >= 1 && pumparound <= tower.count(Pumparounds);
        }
        return contains(tower.ints(StripperStreamOutlet), tower.count(StripperStreamItems), number);
    }

    void notPlaced(Int number) const {
        if (number <= check.materialOutlets) return report(95, number);
        const bool takesHeat = number == tower.integer(FurnaceHeatOutlet) ||
                               contains(tower.ints(StripperHeatOutlet), check.strippers, number) ||
                               contains(tower.ints(StripperReturnHeatOutlet), check.strippers, number) ||
                               contains(tower.ints(PumparoundHeatOutlet), tower.count(Pumparounds), number);
        if (!takesHeat) report(6, number);
    }

    InputCheck& check;
    const BlockInput& tower;
    const Top top;
    bool liquidAtTop = false, vapourAtTop = false;
};

}  // namespace

void checkProducts(InputCheck& check) {
    ProductCheck products(check);
    for (Int outlet = 1; outlet <= check.host.outlets; ++outlet) products.outlet(outlet);
    products.topStage();
}

}  // namespace tower
