// Completes the input for ranges of stages: property options and trays.
#include "input/section_defaults.h"

namespace tower {
namespace {

constexpr std::string_view startTooHigh =
    "STARTING STAGE NUMBER ENTERED IN THE\n"
    "\"PROP-SECTIONS\" SENTENCE EXCEEDS THE NUMBER OF STAGES FOR\n"
    "THE COLUMN.";
constexpr std::string_view endTooHigh =
    "ENDING STAGE NUMBER ENTERED IN THE\n"
    "\"PROP-SECTIONS\" SENTENCE EXCEEDS THE NUMBER OF STAGES FOR THE\n"
    "COLUMN.  ENDING STAGE NUMBER IS RESET TO THE NUMBER OF STAGES.";
constexpr std::string_view otherApproach =
    "\"TRUE/APPARENT COMPONENT APPROACH SHOULD BE CONSISTENT WITH MAIN\n"
    "OPTION SET";

constexpr Message texts[] = {
    // Property sections of the main column, then of the strippers.
    {1, Bypassed, startTooHigh},
    {2, Warning, endTooHigh},
    {3, Bypassed, otherApproach},
    {4, Bypassed, startTooHigh},
    {5, Warning, endTooHigh},
    {6, Bypassed, otherApproach},

    {930, Warning,
     "SPECIFIED DECK-THICK ({G11.3}<M>) FOR TRAY-RATE SECTION {I3}\n"
     "IS NOT VALID. DECK-THICK ({G11.3}<M>) IS USED."},
    {940, Warning,
     "SPECIFIED DECK-THICK ({G11.3}<M>) FOR STR-TRAY-RATE SECTION {I3}\n"
     "IS NOT VALID. DECK-THICK ({G11.3}<M>) IS USED."},
};

}  // namespace

constinit const Messages sectionDefaultsMessages("ZUD14P", Messages::Level::Input, texts);

void ZUD14P(InputCheck& check) {
    placePropertyOptions(check);

    // Without a condenser or reboiler, the duty of that end of the column is 0.
    const BlockInput& tower = check.tower;
    if (tower.integer(CondenserType) < Condenser::Total) tower.real(TopDutyGiven) = 0;
    if (tower.integer(ReboilerType) < 1) tower.real(BottomDutyGiven) = 0;

    completeTrays(check);
}

}  // namespace tower
