// Checks sized and rated trays: stages, types, flooding methods and valves. Also sets missing flooding methods.
#include "input/sizing/trays.h"

#include <cmath>

#include "block/words/sizing.h"

namespace tower {
namespace {

// Texts for sizing and rating. Misspellings are intended: the texts are fixed. All messages in this file have the
// fields sentence, section, main column or stripper.
constexpr std::string_view startsBelowColumn =
    "SPECIFIED STARTING STAGE NUMBER IS GREATER THAN THE NUMBER OF\n"
    "STAGES IN THE COLUMN.  ERROR ENCOUNTERED IN \"{A}\"\n"
    "SECTION ({I2}) OF {A}.";
// Sizing and rating share this text under different numbers, 5 and 9. The same holds for the next
// three texts: 6 and 13, 7 and 67, 8 and 68. A change to one of them changes both catalogues.
constexpr std::string_view endsBeforeStart =
    "ENDING STAGE NUMBER FOR A SECTION MAY NOT BE LESS THAN\n"
    "THE STARTING STAGE NUMBER.  ERROR ENCOUNTERD IN \"{A}\"\n"
    "SECTION ({I2}) OF {A}.";
constexpr std::string_view tooManyPasses =
    "\"NPASS\" MAY NOT BE GREATER THAN 4.  ERROR ENCOUNTERED IN\n"
    "\"{A}\" SECTION ({I2}) OF {A}.";
constexpr std::string_view flexiNeedsB960 =
    "SPECIFIED FLOODING METHOD IS NOT COMPATIBLE WITH TRAY TYPE.\n"
    "FLOODING METHOD \"B960\" OR \"B960-1\" SHOULD BE USED FOR FLEXI\n"
    "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I12})\n"
    "OF {A}.";
constexpr std::string_view onlyFlexiTakesB960 =
    "SPECIFIED FLOODING METHOD IS NOT COMPATIBLE WITH TRAY TYPE.\n"
    "FLOODING METHOD \"B960\" AND \"B960-1\" ARE ALLOWED ONLY FOR FLEXI\n"
    "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I12})\n"
    "OF {A}.";

constexpr Message sizingTexts[] = {
    {1, InputError,
     "SIZING CALCULATIONS MAY NOT BE PERFORMED FOR THE CONDENSER.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {2, InputError,
     "SIZING CALCULATIONS MAY NOT BE PERFORMED FOR THE REBOILER.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {3, InputError, startsBelowColumn},
    {4, InputError,
     "SPECIFIED ENDING STAGE NUMBER IS GREATER THAN THE NUMBER OF\n"
     "STAGES IN THE COLUMN.  ERROR ENCOUNTERED IN {A}\n"
     "SECTION ({I2}) OF {A}."},
    {5, InputError, endsBeforeStart},
    {6, InputError, tooManyPasses},
    {7, InputError, flexiNeedsB960},
    {8, InputError, onlyFlexiTakesB960},
};
// Separate from ratingMessages because the numbers collide: 7 is a flooding method here, but the
// condenser there.
constinit const Messages sizingMessages("ZTSARP", Messages::Level::Input, sizingTexts);

constexpr Message ratingTexts[] = {
    {7, InputError,
     "RATING CALCULATIONS MAY NOT BE PERFORMED FOR THE CONDENSER.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {8, InputError,
     "RATING CALCULATIONS MAY NOT BE PERFORMED FOR THE REBOILER.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {9, InputError, endsBeforeStart},
    {10, InputError, startsBelowColumn},
    {11, InputError,
     "SPECIFIED ENDING STAGE NUMBER IS GREATER THAN THE NUMBER OF\n"
     "STAGES IN THE COLUMN.  ERROR ENCOUNTERED IN \"{A}\"\n"
     "SECTION ({I2}) OF {A}."},
    {12, InputError,
     "\"TRAYTYPE\" MUST BE SPECIFIED.  REQUIRED INPUT IS MISSING IN\n"
     "\"{A}\" SECTION ({I2}) OF {A}."},
    {13, InputError, tooManyPasses},
    {14, InputError,
     "\"DIAM\" MUST BE SPECIFIED.  REQUIRED INPUT IS MISSING IN\n"
     "\"{A}\" SECTION ({I2}) OF {A}."},
    {27, InputError,
     "NUMBER OF ENTRIES FOR \"DC-EDGE\" IS GREATER THAN \"NPASS\".\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {31, InputError,
     "\"DECK-THICK\" IS REQUIRED FOR BALLAST AND FLOAT VALVE\n"
     "TRAYS.  REQUIRED INPUT IS MISSING IN \"{A}\"\n"
     "SECTION ({I2}) OF {A}."},
    // The next three messages have an additional first field, the valve.
    {32, InputError,
     "\"VALVE-TYPE={A} IS NOT ALLOWED FOR BALLAST TRAYS.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {33, InputError,
     "\"VALVE-TYPE={A} IS NOT ALLOWED FOR FLEXI TRAYS.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {34, InputError,
     "\"VALVE-TYPE={A} IS NOT ALLOWED FOR FLOAT VALVE TRAYS.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {35, InputError,
     "\"VALVE-THICK\" IS REQUIRED FOR BALLAST TRAYS. REQUIRED INPUT\n"
     "IS MISSING IN \"{A}\" SECTION ({I2}) OF {A}."},
    {36, InputError,
     "\"VALVE-MAT\" IS REQUIRED FOR BALLAST TRAYS. REQUIRED INPUT\n"
     "IS MISSING IN \"{A}\" SECTION ({I2}) OF {A}."},
    {38, InputError,
     "\"VALVE-LIFT\" IS REQUIRED FOR FLOAT VALVE TRAYS. REQUIRED\n"
     "INPUT IS MISSING IN \"{A}\" SECTION ({I2}) OF {A}."},
    {39, InputError,
     "OVER-DESIGN FACTOR MAY NOT BE SPECIFIED IF PRESSURE PROFILE\n"
     "IS TO BE UPDATED.  ERROR ENCOUNTERED IN \"{A}\"\n"
     "SECTION ({I2}) OF {A}."},
    {40, InputError,
     "PRESSURE UPDATING MAY BE SPECIFIED FOR AN INDIVIDUAL RATING\n"
     "SECTION ONLY IF \"P-UPDATE=YES\" IS SPECIFIED IN THE \"PARAM\"\n"
     "STATEMENT.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2})\n"
     " OF {A}."},
    {41, InputError,
     "PRESSURE UPDATING MAY NOT BE UPDATED FOR TWO OVERLAPPING SECTIONS.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {42, InputError,
     "NUMBER OF ENTRIES FOR \"NCAPS\" IS GREATER THAN \"NPASS\".\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {43, InputError,
     "NUMBER OF ENTRIES FOR \"NROWS\" IS GREATER THAN \"NPASS\".\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {44, InputError,
     "NUMBER OF ENTRIES FOR \"NVALVES\" IS GREATER THAN \"NPASS\".\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {45, InputError,
     "\"NVALVES\" AND \"VALVE-DEN\" MAY NOT BE GIVEN TOGETHER.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {67, InputError, flexiNeedsB960},
    {68, InputError, onlyFlexiTakesB960},
    {69, InputError,
     "SPECIFIED FLOODING METHOD IS NOT COMPATIBLE WITH VALVE TYPE.\n"
     "FLOODING METHOD \"B960-1\" SHOULD BE USED WHEN WHEN VALVE-TYPE IS \"S\",\n"
     "\"AO\" OR \"TO\".  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I12})\n"
     "OF {A}."},
};
// Used for all rated sections. Its numbers must not be passed with sizingMessages, which has other
// texts for 7 and 8.
constinit const Messages ratingMessages("ZTSARP", Messages::Level::Input, ratingTexts);

constexpr Int maxPasses = 4;

/// Valve types by their codes, from 1.
struct Valve {
    // Names are padded with blanks to four characters, and the padding is kept when a name goes
    // into a message.
    std::string_view name;
    // The one tray type that takes this valve.
    Int trayType;
    bool needsB960_1 = false;
};
// The position is the code, so A-14 has code 3 and S has code 12. A new valve has to go at the
// end, or the codes of those after it would shift.
constexpr Valve valves[] = {
    {"V-1 ", TrayType::Ballast},     {"V-4 ", TrayType::Ballast},     {"A-14", TrayType::Flexi},
    {"A-16", TrayType::Flexi},       {"T-14", TrayType::Flexi},       {"T-16", TrayType::Flexi},
    {"A-18", TrayType::Flexi},       {"T-18", TrayType::Flexi},       {"K-8 ", TrayType::Flexi},
    {"BDP ", TrayType::FloatValve},  {"BDH ", TrayType::FloatValve},  {"S   ", TrayType::Flexi, true},
    {"AO  ", TrayType::Flexi, true}, {"TO  ", TrayType::Flexi, true},
};
/// Returns the valve with this code; null for an unknown code.
const Valve* findValve(Int type) {
    // Codes run from 1 to 14, and the index is one less. Callers have to test for null, as the
    // code comes from the input unchecked.
    return type >= 1 && type <= std::ssize(valves) ? &valves[type - 1] : nullptr;
}

/// Sets a missing flooding method to the usual one, and checks whether a given method suits the trays. Returns 0
/// or the message for an unsuitable method: `notForFlexi` for Flexi trays, `onlyForFlexi` for all others.
Int settleFlooding(const BlockInput& tower, Int trayType, const Valve* valve, Int& method, Int notForFlexi,
                   Int onlyForFlexi) {
    // The method is a reference into the block, so the default set below becomes part of the input
    // that later steps see.
    const bool flexi = trayType == TrayType::Flexi;
    if (!given(method)) {
        // Option 1 selects B960 for Flexi trays, except with a valve that needs B960-1. With
        // option 1, valve A-14 leads to B960 and valve S to B960-1. Without a known valve, the
        // option alone decides.
        const bool simple = tower.integer(FlexiMethodOption) == 1 && !(valve && valve->needsB960_1);
        method = !flexi ? Flooding::Glitsch : simple ? Flooding::B960 : Flooding::B960_1;
        return 0;
    }
    // This relies on the order of the method codes: for Flexi trays, each code below B960 is
    // unsuitable and each from B960 up is accepted. Other trays are refused just the two B960
    // methods by name.
    if (flexi) return method < Flooding::B960 ? notForFlexi : 0;
    return method == Flooding::B960 || method == Flooding::B960_1 ? onlyForFlexi : 0;
}

// The checks don't depend on each other, so one section can give several messages. In a column of
// 10 stages, a section from 12 to 11 gives 3, 4 and 5.
void checkSized(const BlockInput& tower, const SizedSection& trays) {
    const auto report = [&](Int number) { issueFor(trays, sizingMessages, number); };
    const Int stages = trays.stages();
    // A column with a single stage is exempt from this check and the next one.
    if (stages > 1 && trays.startsOnGivenTopDuty()) report(1);
    if (stages > 1 && trays.endsOnGivenBottomDuty()) report(2);
    if (trays.start() > stages) report(3);
    if (trays.end() > stages) report(4);
    if (trays.end() < trays.start()) report(5);
    if (trays.integer(TraySizingPasses) > maxPasses) report(6);
    // Sized trays pass no valve, so for Flexi trays the option alone picks the default method.
    if (const Int fault =
            settleFlooding(tower, trays.integer(TraySizingType), nullptr, trays.integer(TraySizingFlooding), 7, 8))
        report(fault);
}

// Faults of the stages are issued without marking the trays as faulty, so they don't prevent the
// count of the caps. The limits match those in checkSized, but the numbers and the order of the
// messages differ.
void checkStages(const SizedSection& trays) {
    const auto report = [&](Int number) { issueFor(trays, ratingMessages, number); };
    const Int stages = trays.stages();
    if (stages > 1 && trays.startsOnGivenTopDuty()) report(7);
    if (stages > 1 && trays.endsOnGivenBottomDuty()) report(8);
    if (trays.end() < trays.start()) report(9);
    if (trays.start() > stages) report(10);
    if (trays.end() > stages) report(11);
}

// It has to run after settleFlooding, because the test for message 69 reads the flooding method
// and would otherwise meet a missing one.
void checkValves(RatedTrays& trays) {
    const SizedSection& section = trays.section;
    const Int type = section.integer(TrayRatingType), valveType = section.integer(TrayRatingValveType);
    const Valve* valve = findValve(valveType);
    constexpr struct {
        Int trayType, message;
    } wrongValve[] = {{TrayType::Ballast, 32}, {TrayType::Flexi, 33}, {TrayType::FloatValve, 34}};
    for (const auto& [trayType, message] : wrongValve) {
        // A row applies only to its own tray type, so at most one message results. An unknown code
        // has no valve and is refused like a valve of another tray type: code 3 (A-14) on ballast
        // trays gives 32, and code 20 on Flexi trays gives 33.
        if (!given(valveType) || type != trayType || (valve && valve->trayType == trayType)) continue;
        // For ballast trays, a code below 1 means no valve.
        if (type == TrayType::Ballast && valveType < 1) continue;
        // An unknown valve is shown by its code, as it has no name. The additional first field is
        // the reason why trays.fault() can't be used and the flag is set by hand.
        ratingMessages.issue(message, {valve ? std::string(valve->name) : std::to_string(valveType),
                                       section.list.sentence, section.id(), section.owner()});
        trays.faulty = true;
    }
    // A default method never fails here, since settleFlooding chooses B960-1 for these valves. An
    // entered method below B960 gets this message in addition to 67.
    if (type == TrayType::Flexi && valve && valve->needsB960_1 &&
        section.integer(TrayRatingFlooding) != Flooding::B960_1)
        trays.fault(ratingMessages, 69);

    if (type != TrayType::Ballast) return;
    if (!given(section.real(TrayRatingValveThickness))) trays.fault(ratingMessages, 35);
    if (!given(section.integer(TrayRatingValveMaterial))) trays.fault(ratingMessages, 36);
}

/// Returns false if a later section of the list has the same first or last stage and may update pressures, too.
/// The remaining checks of this section are then skipped.
bool checkPressureUpdate(const InputCheck& check, RatedTrays& trays) {
    const SizedSection& section = trays.section;
    if (!section.updatesPressure()) return true;
    // The design factor is looked at only if the column as a whole may update pressures, so a
    // section gets 40 or 39, but not both.
    if (check.tower.integer(PressureUpdate) != 1)
        trays.fault(ratingMessages, 40);
    else if (std::abs(section.real(TrayRatingOverdesign) - 1) > zeroTolerance())
        trays.fault(ratingMessages, 39);
    // Only later sections are compared, so each pair is reported once, at the earlier section. If
    // sections 1, 2 and 3 all update pressures and share a last stage, 1 and 2 get the message and
    // 3 doesn't.
    for (Int other = section.entry + 1; other <= entries(check.tower, section.list); ++other)
        if (section.sharesEndWithUpdating({check.tower, section.list, other})) {
            trays.fault(ratingMessages, 41);
            return false;
        }
    return true;
}

// One RatedTrays goes through all the checks and collects their faults, so checkPanelSizes has to
// be the last. A missing type, diameter or deck thickness doesn't end the checks; the section
// still gets its other messages.
void checkRated(const InputCheck& check, const SizedSection& section) {
    RatedTrays trays{section};
    const auto fault = [&](Int number) { trays.fault(ratingMessages, number); };
    const Int type = section.integer(TrayRatingType), passes = section.integer(TrayRatingPasses);

    checkStages(section);
    if (!given(type)) fault(12);
    if (passes > maxPasses) fault(13);
    if (!given(section.real(TrayRatingDiameter))) fault(14);
    // Must come before checkPanelSizes, so that values for downcomers the trays don't have are
    // already marked as faults when the caps are to be counted.
    checkPanelsOfPasses(trays);
    if ((type == TrayType::Ballast || type == TrayType::FloatValve) &&
        !given(section.real(TrayRatingDeckThickness)))
        fault(31);
    // A missing method is filled in here, ahead of checkValves, which compares it with the valve.
    if (const Int flooding = settleFlooding(check.tower, type, findValve(section.integer(TrayRatingValveType)),
                                            section.integer(TrayRatingFlooding), 67, 68))
        fault(flooding);
    checkValves(trays);
    // There may be fewer values than passes, but not more: three edges on two-pass trays give 27.
    if (section.panelValues(TrayRatingDowncomerEdges) > passes) fault(27);
    if (type == TrayType::FloatValve && !given(section.real(TrayRatingValveLift))) fault(38);
    // The return also skips checkPanelSizes, so such a section gets no messages on widths or caps.
    if (!checkPressureUpdate(check, trays)) return;
    if (section.panelValues(TrayRatingCaps) > passes) fault(42);
    if (section.panelValues(TrayRatingRows) > passes) fault(43);
    if (section.panelValues(TrayRatingValves) > passes) fault(44);
    // A single number of valves is enough to conflict with the density, whichever panel it belongs
    // to.
    if (section.panelValues(TrayRatingValves) > 0 && given(section.real(TrayRatingValveDensity))) fault(45);
    checkPanelSizes(check, trays);
}

}  // namespace

// All sized sections are handled before the rated ones, and the messages come in that order. The
// run also changes the input, as missing flooding methods are filled in for both kinds.
void ZTSARP(InputCheck& check) {
    for (const SectionList& list : traysSized)
        forEachSection(check.tower, list, [&](const SizedSection& trays) { checkSized(check.tower, trays); });
    for (const SectionList& list : traysRated)
        forEachSection(check.tower, list, [&](const SizedSection& trays) { checkRated(check, trays); });
}

void ZSARCK(InputCheck& check) {
    ZPSARP(check);  // packings
    ZTSARP(check);  // trays
}

}  // namespace tower
