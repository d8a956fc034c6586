// The panels and downcomers of rated trays.
//
// Liquid crosses a tray in one to four passes. One-pass trays have a side downcomer. Two-pass trays have side or
// centre downcomers in turn, three-pass trays have side and off-centre downcomers, and four-pass trays have all
// three kinds. These checks replace missing widths with usual shares of the diameter; the host gets the widths as
// entered.
#include <algorithm>
#include <array>

#include "block/words/sizing.h"
#include "host/hydraulics/szr.h"
#include "input/sizing/trays.h"

namespace tower {
namespace {

// Fields: sentence, section, main column or stripper.
constexpr Message texts[] = {
    {15, InputError,
     "WEIR HEIGHT SPECIFICATION FOR PANEL B OR C OR D\n"
     "IS NOT ALLOWED FOR 1-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {16, InputError,
     "WEIR HEIGHT SPECIFICATION FOR PANEL C OR D IS NOT ALLOWED FOR 2-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {17, InputError,
     "WEIR HEIGHT SPECIFICATION FOR PANEL D IS NOT ALLOWED FOR 3-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {18, InputError,
     "DC CLEARANCE SPECIFICATION FOR CENTER DC OR\n"
     "OFF-CENTER DC IS NOT ALLOWED FOR 1-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {19, InputError,
     "DC CLEARANCE SPECIFICATION FOR OFF-CENTER DC IS NOT ALLOWED FOR 2-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {21, InputError,
     "DC CLEARANCE SPECIFICATION FOR  CENTER DC IS NOT ALLOWED FOR 3-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {22, InputError,
     "DC TOP WIDTH SPECIFICATION FOR CENTER DC OR\n"
     "OFF-CENTER DC IS NOT ALLOWED FOR 1-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {23, InputError,
     "DC TOP WIDTH SPECIFICATION FOR OFF-CENTER DC IS NOT ALLOWED FOR 2-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {24, InputError,
     "DC TOP WIDTH SPECIFICATION FOR CENTER DC IS NOT ALLOWED FOR 3-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {25, InputError,
     "DC BOTTOM WIDTH SPECIFICATION FOR CENTER DC OR\n"
     "OFF-CENTER DC IS NOT ALLOWED FOR 1-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {26, InputError,
     "DC BOTTOM WIDTH SPECIFICATION FOR OFF-CENTER DC IS NOT ALLOWED FOR 2-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {27, InputError,
     "DC BOTTOM WIDTH SPECIFICATION FOR CENTER DC IS NOT ALLOWED FOR 3-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {28, InputError,
     "DC HEIGHT SPECIFICATION FOR CENTER DC OR\n"
     "OFF-CENTER DC IS NOT ALLOWED FOR 1-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {29, InputError,
     "DC HEIGHT SPECIFICATION FOR OFF-CENTER DC IS NOT ALLOWED FOR 2-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {30, InputError,
     "DC HEIGHT SPECIFICATION FOR CENTER DC IS NOT ALLOWED FOR 3-PASS\n"
     "TRAYS.  ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {46, InputError,
     "\"DC-OFC-WALL\" ENTRY IS NOT ALLOWED FOR 1-PASS AND 2-PASS TRAYS.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {47, InputError,
     "THE SUM OF \"DC-OFC-WALL\" AND OFF-CENTER DC WIDTH\n"
     "CAN NOT BE GREATER THAN 50% OF COLUMN DIAMETER.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {48, InputError,
     "DC AREA CALCULATED FROM DC WIDTH SPECIFICATION IS GREATER THAN THE\n"
     "COLUMN CROSS SECTIONAL AREA, OR THE SUM OF DC WIDTH AND \"DC-OFC-WALL\n"
     "IS GREATER THAN THE COLUMN DIAMETER. ERROR ENCOUNTERED IN \"{A}\"\n"
     " SECTION ({I2}) OF {A}."},
    {49, InputError,
     "\"DC-OFC-WALL\" ENTRY MUST BE GREATER THAN BOTTOM  SIDE DC WIDTH\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {50, InputError,
     "OFF-CENTER DC TOP WIDTH ENTRY MAY NOT BE\n"
     "GREATER THAN 50% OF COLUMN DIAMETER.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {51, InputError,
     "OFF-CENTER DC BOTTOM WIDTH ENTRY MAY NOT BE\n"
     "GREATER THAN 50% OF COLUMN DIAMETER.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {52, Warning,
     "DC-CLEARANCE SPECIFICATION FOR CENTER DC IS NOT ALLOWED FOR 3-PASS TRAYS.\n"
     "VALUE ENTERED IS TREATED AS THE OFF-CENTER DC SPECIFICATION.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {53, Warning,
     "DC-WTOP SPECIFICATION FOR CENTER DC IS NOT ALLOWED FOR 3-PASS TRAYS.\n"
     "VALUE ENTERED IS TREATED AS THE OFF-CENTER DC SPECIFICATION.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {54, Warning,
     "DC-WBOT SPECIFICATION FOR CENTER DC IS NOT ALLOWED FOR 3-PASS TRAYS.\n"
     "VALUE ENTERED IS TREATED AS THE OFF-CENTER DC SPECIFICATION.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {55, Warning,
     "DC-HT SPECIFICATION FOR CENTER DC IS NOT ALLOWED FOR 3-PASS TRAYS.\n"
     "VALUE ENTERED IS TREATED AS THE OFF-CENTER DC SPECIFICATION.\n"
     "ERROR ENCOUNTERED IN \"{A}\" SECTION ({I2}) OF {A}."},
    {71, InputError,
     "POSSIBLY DUE TO SMALL COLUMN DIAMETER, THE NUMBER OF CAPS\n"
     "CALCULATED FOR SOME PANEL IS ZERO FOR \"{A}\"\n"
     "SECTION ({I12}) OF {A}."},
};
// The catalogue name ZTSARP is also used by both catalogues in trays.cpp, and numbers overlap: 27
// here is a bottom width message, while 27 in ratingMessages is about DC-EDGE. A number therefore
// has a meaning only together with the catalogue passed to fault or issueFor.
constinit const Messages messages("ZTSARP", Messages::Level::Input, texts);

/// A value for each kind of downcomer.
struct Downcomers {
    // The order side, centre, off-centre is relied on by the positional initialisers in
    // downcomers() and usualWidths. Reordering these members would swap widths without a compile
    // error, because all three are Real.
    Real side, centre, offCentre;
};
constexpr Int centre = 1, offCentre = 2;  // distances from the side downcomer's word

// Values of one attribute for successive downcomers or panels lie in consecutive words, so a
// single named word and a distance reach them all. The weir heights use the same scheme with
// distances 0 to 3 for panels A to D.
template <class Word>
Word behind(Word first, Int words) {
    // The sum is a plain integer, and the cast gives it back the type of its list, so that
    // section.real() and section.place() accept it.
    return static_cast<Word>(first + words);
}

// The attribute must be the side downcomer's word. Starting from another word would read the
// neighbouring values under the wrong names.
Downcomers downcomers(const SizedSection& section, RealList attribute) {
    return {section.real(attribute), section.real(behind(attribute, centre)),
            section.real(behind(attribute, offCentre))};
}

/// The messages for values of a downcomer that trays with one, two or three passes don't have.
struct DowncomerMessages {
    // The word of the side downcomer, from which downcomers() reaches the other two.
    RealList attribute;
    Int onePass, twoPasses;
    Int centreTakenAsOffCentre, threePasses;  // a warning, and an error if both are given
};
// Rows are handled in this order, so messages about clearance come before those about top width,
// bottom width and height.
constexpr DowncomerMessages downcomerMessages[] = {
    {TrayRatingClearance, 18, 19, 52, 21},
    {TrayRatingTopWidth, 22, 23, 53, 24},
    {TrayRatingBottomWidth, 25, 26, 54, 27},
    {TrayRatingDowncomerHeight, 28, 29, 55, 30},
};

/// The usual widths as shares of the diameter, for one to four passes; 0: no such downcomer.
constexpr Downcomers usualWidths[] = {{0.1565, 0, 0}, {0.11, 0.094, 0}, {0.098, 0, 0.085}, {0.098, 0.08, 0.085}};

/// Returns the total width of the downcomers, on the tray where it is largest.
Real totalWidth(Int passes, const Downcomers& top, const Downcomers& bottom, Real wall) {
    // On neighbouring trays the downcomers change places, so the tops of one kind share a tray
    // with the bottoms of another. The caller must have completed the widths that a case reads;
    // the kinds that the passes don't have are left out, because their widths may still be
    // missing.
    switch (passes) {
        case 1:
            return top.side + bottom.side;
        case 2:
            // The first tray has the tops of two side downcomers and the bottom of a centre one,
            // the next tray the reverse. With side widths of 0.2 at the top and 0.1 at the bottom,
            // and centre widths of 0.3 and 0.15, the sums are 0.55 and 0.5, so the result is 0.55.
            return std::max(2 * top.side + bottom.centre, 2 * bottom.side + top.centre);
        case 3:
            // A given wall distance adds the strip between the side and the off-centre downcomer.
            // For a diameter of 2 and the usual widths, the downcomers take 2 * 0.196 + 2 * 0.17 =
            // 0.732; a wall distance of 0.5 adds 0.5 - 0.196 = 0.304, which makes 1.036.
            return top.side + bottom.side + top.offCentre + bottom.offCentre +
                   (given(wall) ? wall - bottom.side : 0);
        default:
            // Four-pass trays are symmetrical, so side downcomers, off-centre downcomers and the
            // strips at the wall count twice, and the centre downcomer once. This case also takes
            // numbers of passes outside 1 to 4, in line with the row of usualWidths that
            // checkPanelSizes picks for them.
            return std::max(
                2 * top.side + top.centre + 2 * bottom.offCentre + (given(wall) ? 2 * (wall - top.side) : 0),
                2 * bottom.side + bottom.centre + 2 * top.offCentre +
                    (given(wall) ? 2 * (wall - bottom.side) : 0));
    }
}

/// Lets the host count the caps on each panel, and reports a panel without caps.
void countCaps(const InputCheck& check, const SizedSection& section) {
    using Reals = std::array<Real, trayPanels>;
    using Ints = std::array<Int, trayPanels>;
    // All arrays start at zero and have room for trayPanels values, whatever the number of passes.
    // The first host call gets every array except capsOfPanels, which only the last call gets.
    Reals topWidths{}, bottomWidths{}, clearances{}, heights{}, weirHeights{};
    Ints edges{}, caps{}, rows{}, valves{}, capsOfPanels{};
    Int passes = section.integer(TrayRatingPasses);

    const BlockInput& tower = check.tower;
    // For widths, clearances and heights the host gets the position one before the word, but for
    // edges, caps, rows and valves the word's own position. The two forms can't be exchanged.
    const auto before = [&](RealList attribute, Int downcomer) {
        return section.place(behind(attribute, downcomer)) - 1;
    };
    const auto weir = [&](Int panel) { return section.real(behind(TrayRatingWeirHeight, panel)); };
    const Downcomers top = downcomers(section, TrayRatingTopWidth),
                     bottom = downcomers(section, TrayRatingBottomWidth),
                     clearance = downcomers(section, TrayRatingClearance),
                     height = downcomers(section, TrayRatingDowncomerHeight);
    // The host completes missing dimensions in these copies for the later calls. The block keeps the input.
    Real diameter = section.real(TrayRatingDiameter), capDiameter = section.real(TrayRatingCapDiameter),
         capSpacing = section.real(TrayRatingCapSpacing), traySpacing = section.real(TrayRatingSpacing),
         wall = section.real(TrayRatingOffCentreToWall);

    // This call has to come first, since it sets up the arrays that the next two calls take. The
    // argument list isn't uniform: top and bottom widths pass positions for both the centre and
    // the off-centre word, clearances and heights only for the off-centre word.
    SZR_SETDOWNCOMERARRAYS(
        section.entry, passes, before(TrayRatingTopWidth, centre), before(TrayRatingTopWidth, offCentre), top.side,
        top.centre, top.offCentre, topWidths.data(), before(TrayRatingBottomWidth, centre),
        before(TrayRatingBottomWidth, offCentre), bottom.side, bottom.centre, bottom.offCentre,
        bottomWidths.data(), before(TrayRatingClearance, offCentre), clearance.side, clearance.centre,
        clearance.offCentre, clearances.data(), before(TrayRatingDowncomerHeight, offCentre), height.side,
        height.centre, height.offCentre, heights.data(), weir(0), weir(1), weir(2), weir(3), weirHeights.data(),
        section.place(TrayRatingDowncomerEdges), edges.data(), section.place(TrayRatingCaps), caps.data(),
        section.place(TrayRatingRows), rows.data(), section.place(TrayRatingValves), valves.data(),
        check.host.intLength, tower.INT().data(), tower.REAL().length(), tower.REAL().data());
    // The tray type is fixed here because checkPanelSizes calls countCaps for bubble-cap trays
    // only.
    SZR_TRAYDIMENSION_DEF(TrayType::BubbleCaps, passes, diameter, capDiameter, weirHeights.data(),
                          clearances.data(), topWidths.data(), edges.data(), caps.data(), rows.data(),
                          valves.data());
    // It takes the diameter, cap diameter and arrays as the previous call left them, so it must
    // stay behind that call.
    SZR_NUMBEROFCAPS(passes, diameter, caps.data(), rows.data(), heights.data(), topWidths.data(),
                     bottomWidths.data(), clearances.data(), weirHeights.data(), traySpacing, capDiameter,
                     capSpacing, wall, capsOfPanels.data(), edges.data());
    // The smaller limit keeps the index inside the array. Each panel without caps issues its own
    // message, and since the text doesn't name the panel, two such panels give the same message
    // twice.
    for (Int panel = 0; panel < std::min(passes, trayPanels); ++panel)
        if (capsOfPanels[panel] <= 0) issueFor(section, messages, 71);
}

}  // namespace

void checkPanelsOfPasses(RatedTrays& trays) {
    const SizedSection& section = trays.section;
    const Int passes = section.integer(TrayRatingPasses);
    // Four-pass trays have every panel and downcomer, so nothing can be superfluous. The test also
    // keeps passes - 1 within the three entries of weirMessages below.
    if (passes < 1 || passes > 3) return;

    // Trays have one panel per pass, from panel A to panel D.
    constexpr Int weirMessages[] = {15, 16, 17};
    // Panels count from 0, so the first panel that the trays lack has the number of passes as its
    // index. Two-pass trays have panels 0 and 1, and a weir height for panel 2 (C) or 3 (D) gives
    // message 16.
    for (Int panel = passes; panel < trayPanels; ++panel)
        if (given(section.real(behind(TrayRatingWeirHeight, panel)))) {
            trays.fault(messages, weirMessages[passes - 1]);
            // One message covers all superfluous panels, so a second weir height adds nothing.
            break;
        }

    for (const DowncomerMessages& row : downcomerMessages) {
        const Downcomers value = downcomers(section, row.attribute);
        const bool hasCentre = given(value.centre), hasOffCentre = given(value.offCentre);
        if (passes == 1 && (hasCentre || hasOffCentre)) trays.fault(messages, row.onePass);
        if (passes == 2 && hasOffCentre) trays.fault(messages, row.twoPasses);
        // The warning goes through issueFor and leaves the trays without a fault, so their caps
        // can still be counted. If the off-centre value is given as well, the next line adds the
        // error: for clearances, 52 is followed by 21.
        if (passes == 3 && hasCentre) issueFor(section, messages, row.centreTakenAsOffCentre);
        if (passes == 3 && hasCentre && hasOffCentre) trays.fault(messages, row.threePasses);
    }
}

// The order of the steps matters. Completion of the widths comes before the total and the limits
// that use them, and the count of the caps comes last because it depends on the faults found so
// far.
void checkPanelSizes(const InputCheck& check, RatedTrays& trays) {
    const SizedSection& section = trays.section;
    const Int passes = section.integer(TrayRatingPasses);
    const Real diameter = section.real(TrayRatingDiameter), wall = section.real(TrayRatingOffCentreToWall);
    // These are local copies. The completion below changes them and not the block, and countCaps
    // reads the section again.
    Downcomers top = downcomers(section, TrayRatingTopWidth), bottom = downcomers(section, TrayRatingBottomWidth);
    // Any number of passes outside 1 to 3 takes the last row, so the index stays in range even for
    // an invalid number.
    const Downcomers& usual = usualWidths[passes >= 1 && passes <= 3 ? passes - 1 : 3];

    if (given(wall) && passes <= 2) trays.fault(messages, 46);
    if (given(wall) && passes > 2) {
        // The sum below needs this width before the general completion is reached. For three
        // passes and a diameter of 2 the usual width is 0.17, so a wall distance of 0.9 gives
        // 1.07, which is more than the radius of 1, and message 47 follows.
        if (!given(top.offCentre)) top.offCentre = usual.offCentre * diameter;
        if (wall + top.offCentre > 0.5 * diameter) trays.fault(messages, 47);
    }

    const auto complete = [&](Real& topWidth, Real& bottomWidth, Real share) {
        // A share of 0 marks a downcomer that these trays don't have. Its widths stay as entered,
        // and totalWidth doesn't read them for this number of passes.
        if (share == 0) return;
        if (!given(topWidth)) topWidth = share * diameter;
        // The top width must be settled first, because a missing bottom width copies it, whether
        // it was entered or is the usual one.
        if (!given(bottomWidth)) bottomWidth = topWidth;
    };
    complete(top.side, bottom.side, usual.side);
    complete(top.centre, bottom.centre, usual.centre);
    complete(top.offCentre, bottom.offCentre, usual.offCentre);
    // The usual widths alone stay far below the limit: for one to four passes they add up to
    // 0.313, 0.314, 0.366 and 0.446 of the diameter. A total equal to the diameter is refused,
    // too.
    if (totalWidth(passes, top, bottom, wall) >= diameter) {
        // The misspelling is intended: the text is fixed.
        messages.issue(48, {section.list.sentence, section.id(), section.owner("STRIPPRE-{I1}")});
        // The message has a special owner text and so can't go through trays.fault(), which would
        // set this flag.
        trays.faulty = true;
    }

    // The off-centre downcomer has to start beyond the side one. The side width is complete by
    // now, so a missing one is compared through its usual share: with three passes and a diameter
    // of 2, a wall distance of 0.15 fails against 0.196.
    if (given(wall) && wall <= bottom.side) trays.fault(messages, 49);
    if (given(top.offCentre) && top.offCentre >= 0.5 * diameter) trays.fault(messages, 50);
    // This message doesn't mark the trays as faulty; the return skips the count of the caps
    // instead. A check added below this line would be skipped as well.
    if (given(bottom.offCentre) && bottom.offCentre >= 0.5 * diameter) return issueFor(section, messages, 51);

    // The flag also carries the faults that checkRated and its other checks found earlier, since
    // they all share one RatedTrays. The host therefore isn't asked to count caps from input
    // already known to be faulty.
    if (section.integer(TrayRatingType) == TrayType::BubbleCaps && !trays.faulty) countCaps(check, section);
}

}  // namespace tower
