// Checks packed sections. The host's packing library checks the packing; this file checks the stages of a section,
// and that no two sections update the pressure of the same end stage.
#include "block/packings.h"

#include "block/words/efficiencies.h"
#include "block/words/sizing.h"
#include "host/input_check.h"
#include "host/text/packed.h"
#include "input/check.h"

namespace tower {
namespace {

constexpr std::string_view overlap =
    "PRESSURE PROFILE MAY NOT BE UPDATED FOR TWO OVERLAPPING\n"
    "SECTIONS.  ERROR ENCOUNTERED IN {A} SECTION {I2} OF {A}.";
constexpr std::string_view overlapOfRated =
    "PRESSURE PROFILE MAY NOT BE UPDATED FOR TWO OVERLAPPING\n"
    "SECTIONS.  ERROR ENCOUNTERED IN \"{A}\" SECTION {I2} OF {A}.";

// Fields: sentence, section, column or stripper.
constexpr Message texts[] = {
    {10, InputError, overlap},
    {11, InputError, overlap},
    {12, InputError, overlap},
    {17, InputError,
     "SPECIFIED STARTING STAGE NUMBER IS GREATER THAN THE NUMBER OF STAGES \n"
     "IN THE COLUMN.  ERROR ENCOUNTERED IN \"{A}\"\n"
     "SECTION ({I2}) OF {A}."},
    {18, InputError,
     "SPECIFIED ENDING STAGE NUMBER IS GREATER THAN THE NUMBER OF STAGES \n"
     "IN THE COLUMN.  ERROR ENCOUNTERED IN \"{A}\"\n"
     "SECTION ({I2}) OF {A}."},
    {61, InputError, overlapOfRated},
    {62, InputError, overlapOfRated},
    {67, InputError,
     "SPECIFIED STARTING STAGE NUMBER IS GREATER THAN THE NUMBER OF STAGES\n"
     "IN THE COLUMN.  ERROR ENCOUNTERED IN \"{A}\"\n"
     "SECTION ({I2}) OF {A}."},
    {68, InputError,
     "SPECIFIED ENDING STAGE NUMBER IS GREATER THAN THE NUMBER OF STAGES\n"
     "IN THE COLUMN.  ERROR ENCOUNTERED IN \"{A}\"\n"
     "SECTION ({I2}) OF {A}."},
    {81, Warning,
     "PACKING SIZING/RATING CALCULATIONS ARE REQUESTED WITH P-UPDATE=YES\n"
     "WHEN EFFICIENCY IS SPECIFIED. EFFICIENCY SPECIFICATION FOR SOME \n"
     "PACKED SECTIONS MAY BE IGNORED."},
};
constinit const Messages messages("ZPSARP", Messages::Level::Input, texts);

struct Packings : PackingWords {
    struct {
        const SectionList* lists;
        Int message;
    } mayOverlap[3];
    Int startsBelow, endsBelow;  // messages for stages that the column doesn't have
};
constexpr Packings packings[] = {
    {sizedPacking, {{packingsSized, 10}, {packingsRated, 11}, {traysRated, 12}}, 17, 18},
    {ratedPacking, {{packingsRated, 61}, {traysRated, 62}}, 67, 68},
};

/// Only sized sections have targets. The host's checker also needs them for rated sections, and gets the targets
/// of the last sized section.
struct SizingTargets {
    Int approachOffset = 0;
    Real pressureDrop = missingReal(), pressureDropPerHeight = missingReal();
};

void askChecker(const BlockInput& tower, const Packings& kind, const SizedSection& section,
                SizingTargets& targets) {
    if (kind.sized())
        targets = {section.place(PackingSizingApproach) - 1, section.real(PackingSizingPressureDrop),
                   section.real(PackingSizingPressureDropPerHeight)};
    // The checker gets copies of the single values, so it can't change them in the block.
    const auto option = [&](IntList attribute) { return section.integer(attribute); };
    const auto value = [&](RealList attribute) { return section.real(attribute); };
    const auto characteristic = [&](Int k) { return section.real(kind.characteristic, k); };
    const auto parameter = [&](Int k) { return section.real(kind.parameter, k); };

    constexpr std::size_t nameLength = 32;
    const std::string sentence = padded(section.list.sentence, nameLength),
                      owner = padded(section.owner(), nameLength);
    CU_CHKPACK(kind.mode, section.entry, section.id(), sentence.data(), owner.data(), tower.INT().data(),
               tower.REAL().data(), section.place(kind.type) - 1, section.place(kind.material) - 1,
               section.place(kind.vendor) - 1, section.place(kind.size) - 1, targets.approachOffset,
               logical(tower.integer(PressureUpdate) == 1), logical(section.updatesPressure()),
               logical(section.startsOnGivenTopDuty()), logical(section.endsOnGivenBottomDuty()),
               option(kind.method), option(kind.dropMethod), targets.pressureDrop, targets.pressureDropPerHeight,
               value(kind.sheetThickness), value(kind.givenHeight), value(kind.hetp), value(kind.overdesign),
               characteristic(0), characteristic(1), characteristic(2), parameter(0), parameter(1), parameter(2),
               kind.sized() ? missingReal() : value(kind.diameter), Int{tower.integer(PackingData)}, nameLength,
               nameLength);
}

/// Returns the message for the first section that updates the pressure of the same end stage, or 0.
Int findOverlap(const InputCheck& check, const Packings& kind, const SizedSection& section) {
    const Int owners = section.stripper == 0 ? OfMainColumn : OfStrippers;
    for (const auto& [lists, message] : kind.mayOverlap) {
        if (lists == nullptr) break;
        const SectionList& others = lists[owners];
        // Two sections of the same list are reported once, for the first of them.
        for (Int other = &others == &section.list ? section.entry + 1 : 1; other <= entries(check.tower, others);
             ++other)
            if (section.sharesEndWithUpdating({check.tower, others, other})) return message;
    }
    return 0;
}

void checkPlace(const InputCheck& check, const Packings& kind, const SizedSection& section) {
    const std::string name = trimmed(section.owner()), owner = name.empty() ? " " : name;
    const auto report = [&](Int message, std::string_view sentence) {
        messages.issue(message, {sentence, section.id(), owner});
    };
    if (const Int message = section.updatesPressure() ? findOverlap(check, kind, section) : 0)
        // For rated packings the text names the main column's sentence, even if they belong to a stripper.
        report(message, kind.sized() ? section.list.sentence : packingsRated[OfMainColumn].sentence);
    if (section.start() > section.stages()) report(kind.startsBelow, section.list.sentence);
    if (section.end() > section.stages()) report(kind.endsBelow, section.list.sentence);
}

/// Whether the main column has packings and efficiencies, or the strippers have both.
bool packedWithEfficiencies(const BlockInput& tower) {
    const auto any = [&](IntWord one, IntWord other) { return tower.count(one) > 0 || tower.count(other) > 0; };
    return (any(ComponentEfficiencyEntries, StageEfficiencyEntries) && any(PackingSizings, PackingRatings)) ||
           (any(StripperComponentEfficiencyEntries, StripperStageEfficiencyEntries) &&
            any(StripperPackingSizings, StripperPackingRatings));
}

}  // namespace

void ZPSARP(InputCheck& check) {
    SizingTargets targets;
    bool updatesPressure = false;
    for (const Packings& kind : packings)
        for (const Int owners : {OfMainColumn, OfStrippers})
            forEachSection(check.tower, kind.lists[owners], [&](const SizedSection& section) {
                updatesPressure = updatesPressure || section.updatesPressure();
                askChecker(check.tower, kind, section, targets);
                checkPlace(check, kind, section);
            });
    if (updatesPressure && packedWithEfficiencies(check.tower)) messages.issue(81);
}

}  // namespace tower
