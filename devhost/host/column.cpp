// The host's column utilities around the column solver: stored results, profiles, connections and feeds.
#include <algorithm>
#include <numeric>
#include <utility>
#include <vector>

#include "block/connections.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "host/cu.h"
#include "host/hdb.h"
#include "host/hydraulics/targeting.h"

namespace {

/// The index that varies fastest in an array of values by row and component: the row in the solver's arrays, the
/// component in tables.
enum class Fastest { Row, Component };

// With 3 rows and 2 components, row 1 and component 1 (both from 0) are at 1 * 3 + 1 = 4 if the
// row varies fastest, and at 1 * 2 + 1 = 3 if the component does.
std::size_t place(Int row, Int component, Int rows, Int components, Fastest fastest) {
    return fastest == Fastest::Row ? component * rows + row : row * components + component;
}

/// Mode 1 copies the column's components (`narrow`) to the positions of the host's component numbers (`wide`),
/// mode 0 copies them back. Both may be the same array.
void repack(Int rows, Int columnComponents, Int components, const Int* list, Real* narrow, Fastest narrowOrder,
            Real* wide, Fastest wideOrder, Int mode) {
    const bool spread = mode == 1;
    // The result is built in a separate array because source and target may overlap: writing in
    // place could destroy values not yet read. It starts at 0, so host components that the column
    // lacks get 0 when values are spread.
    std::vector<Real> result(rows * (spread ? components : columnComponents), 0.0);
    for (Int r = 0; r < rows; ++r) {
        for (Int c = 0; c < columnComponents; ++c) {
            const std::size_t inNarrow = place(r, c, rows, columnComponents, narrowOrder);
            // The list numbers components from 1. With the list 1, 3 and three host components, a
            // row 0.4, 0.6 spreads to 0.4, 0, 0.6, and mode 0 collects 0.4, 0.6 again.
            const std::size_t inWide = place(r, list[c] - 1, rows, components, wideOrder);
            result[spread ? inWide : inNarrow] = spread ? narrow[inNarrow] : wide[inWide];
        }
    }
    // The whole target is overwritten, so in mode 1 it needs room for rows times host components,
    // even when the same array held fewer values before.
    std::ranges::copy(result, spread ? wide : narrow);
}

/// Fills missing values from their given neighbours.
void interpolate(Real* first, Real* last) {
    const auto isGiven = [](Real value) { return tower::given(value); };
    Real* left = std::find_if(first, last, isGiven);
    // A range without any given value stays as it is. CU_NCPROF relies on this to fill such
    // sections in its second pass.
    if (left == last) return;
    // Missing values before the first given one take its value, as there is nothing on their left
    // to interpolate from.
    std::fill(first, left, *left);
    while (left != last) {
        // Each turn fills the gap between two given values: 300, missing, missing, 360 becomes
        // 300, 320, 340, 360. After the last given value the share is 0, so the rest repeats that
        // value and the end of the range is never read.
        Real* const right = std::find_if(left + 1, last, isGiven);
        for (Real* value = left + 1; value < right; ++value) {
            const Real share =
                right == last ? 0 : static_cast<Real>(value - left) / static_cast<Real>(right - left);
            *value = share == 0 ? *left : *left + share * (*right - *left);
        }
        left = right;
    }
}

}  // namespace

void CU_NCPACK(const Int& stages, const Int& columnComponents, const Int& components, const Int* list, Real* work,
               Real* X, Real* Y, const Int& mode) {
    CU_NCPACQ(stages, columnComponents, components, list, work, X, mode);
    CU_NCPACQ(stages, columnComponents, components, list, work, Y, mode);
}
void CU_NCPACQ(const Int& stages, const Int& columnComponents, const Int& components, const Int* list, Real*,
               Real* X, const Int& mode) {
    // Both orders are the solver's, with the row varying fastest, and the array is its own target.
    repack(stages, columnComponents, components, list, X, Fastest::Row, X, Fastest::Row, mode);
}
void CU_NCPAC2(const Int& columnComponents, const Int& components, const Int* list, Real* top, Real*,
               const Int& mode) {
    // A single row has the same layout in either order, so the choice of order has no effect here.
    repack(1, columnComponents, components, list, top, Fastest::Component, top, Fastest::Component, mode);
}
void CU_NCPAC3(const Int& rows, const Int& columnComponents, const Int& components, const Int* list, Real*,
               Real* compositions, const Int& mode) {
    repack(rows, columnComponents, components, list, compositions, Fastest::Component, compositions,
           Fastest::Component, mode);
}
void CU_NCRPAC(const Int& stages, const Int& columnComponents, const Int& components, const Int* list, Real* XT,
               Real* YT, Real* X, Real* Y, const Int& mode) {
    // The solver's arrays X and Y are the narrow side and the tables XT and YT the wide side. Mode
    // 1 thus fills the tables, and mode 0 fills X and Y from them.
    repack(stages, columnComponents, components, list, X, Fastest::Row, XT, Fastest::Component, mode);
    repack(stages, columnComponents, components, list, Y, Fastest::Row, YT, Fastest::Component, mode);
}

void CU_NCPAC4(const Int& stages, const Int& components, Real* X, Real* Y, Real* XT, Real* YT, const Int& mode) {
    std::vector<Int> all(components);
    std::iota(all.begin(), all.end(), 1);
    // The list 1, 2, 3 and so on keeps every component in its place, so only the order of the
    // array changes. The mode is reversed: here 0 copies X and Y to the tables, and 1 copies them
    // back.
    CU_NCRPAC(stages, components, components, all.data(), XT, YT, X, Y, 1 - mode);
}

void CU_NCPROF(const Int& sections, const Int& stages, const Int* sectionStages, Real* profile, Real*) {
    Real* first = profile;
    for (Int k = 0; k < sections; ++k) {
        // Each section is first filled from its own values, so that a gap at its edge doesn't
        // blend with the next section.
        interpolate(first, first + sectionStages[k]);
        first += sectionStages[k];
    }
    // A section without any value takes the values of its neighbours.
    if (std::none_of(profile, profile + stages, [](Real value) { return tower::given(value); }))
        std::fill_n(profile, stages, 0.0);
    // Only sections without any value still have gaps here. With three sections of two stages and
    // the values 300 in the first and 360 in the last, the first pass gives 300, 300, missing,
    // missing, 360, 360, and this one puts 320 and 340 in the middle.
    interpolate(profile, profile + stages);
}

// Finds the connection that is the given occurrence of its class among the arrivals at a stage,
// then the stage it is drawn from and its share of that draw. Stage and occurrence are inputs that
// are overwritten.
void CU_GETPA(const Int& connections, const Int& stages, const Int& connectionClass, Int& stage, Int& occurrence,
              const Int* wholeLiquidCounts, const Int* wholeVapourCounts, const Int* liquidCounts,
              const Int* vapourCounts, const Int* pointerTable, const Int* lists, const Int* sourceStages,
              const Real* connectionFlow, const Real* liquidDraw, const Real* vapourDraw, Int& drawStage,
              Real& fraction, Int& connection) {
    using namespace tower::Arrival;
    // The order has to match the numbers of the connection classes, which start at 1.
    const Int* const counts[] = {wholeLiquidCounts, wholeVapourCounts, liquidCounts, vapourCounts};
    // A real host changes these two arguments, so devhost sets them to 0.
    const Int to = std::exchange(stage, 0), which = std::exchange(occurrence, 0);
    connection = 0;
    drawStage = 0;
    fraction = 0;
    // Beyond the last arrival, the connection, draw stage and fraction all stay 0.
    if (which < 1 || which > counts[connectionClass - 1][to - 1]) return;
    // Each class has its own stretch of the list and its own row of the pointer table. Pointer and
    // occurrence both count from 1, hence the 2 subtracted. With 4 connections, 10 stages, class 2
    // and stage 3, the pointer is entry 12. If it is 2, the first occurrence is at 4 + 2 + 1 - 2 =
    // 5, the second place in the stretch of class 2.
    connection = lists[(connectionClass - 1) * connections +
                       pointerTable[(connectionClass - 1) * stages + to - 1] + which - 2];
    drawStage = sourceStages[connection - 1];
    fraction = 1;
    // A connection of these classes takes the whole draw, so its fraction stays 1 and its flow
    // isn't needed.
    if (connectionClass == WholeLiquid || connectionClass == WholeVapour) return;
    const Real draw = (connectionClass == Vapour ? vapourDraw : liquidDraw)[drawStage - 1];
    const Real flow = connectionFlow[connection - 1];
    // A flow of 20 from a draw of 80 gives 0.25. Without a draw or with a missing flow, the
    // fraction is 0, which avoids a division by 0.
    fraction = draw > 0 && tower::given(flow) ? flow / draw : 0;
}

/// Leaves the efficiencies of packing as they are, even if it reports that they are ignored.
void CU_EFFPCK(const Int&, const Int&, const Int&, const Int&, const Int*, const Int*, Real*, const Real&,
               Int& ignored, const Int*, const Int&) {
    ignored = tower::logical(devhost::answers().packingIgnoresEfficiencies);
}

// Changes the flow of one feed and carries only the difference into the totals: going from 10 to
// 12 adds 2 everywhere. The stored flow therefore has to match what the totals already contain,
// and a second call with the same flow changes nothing. The feed's stages, vapour fraction,
// enthalpies and compositions have to be those of the earlier contribution, since that part isn't
// recalculated.
void CU_FFINNC(const Int& components, const Int& stages, const Int* feedMark, const Int& feed,
               const Real& molarFlow, Real& totalFeed, Real* stageFeedFlow, Real* stageFeedEnthalpy,
               Real* stageFeedComponents, const Int* liquidStage, const Int* vapourStage,
               const Real* vapourFraction, const Real* liquidEnthalpy, const Real* vapourEnthalpy,
               const Real* liquidComposition, const Real* vapourComposition, Real* feedFlow, const Int*,
               Real* boundaryStreams, const Int& boundaryLength) {
    const Int f = feed - 1;
    const Real change = molarFlow - feedFlow[f];
    feedFlow[f] = molarFlow;
    totalFeed += change;

    // A part without a stage leaves the main column at once, in one of these streams.
    Real* const vapourFromTop = boundaryStreams;
    // The array holds one stretch of boundaryLength words per section for vapour, followed by the
    // liquid, so the number of sections has to be set in CU_NTCM10 before this call.
    Real* const liquidFromBottom = boundaryStreams + CU_NTCM10[tower::Ntcm10::Sections] * boundaryLength;
    // A stream has its component fractions first, then its flow, then its flow of enthalpy.
    const auto pass = [&](Real* stream, Real amount, Real enthalpy, const Real* composition) {
        const Real flow = stream[components] += amount;
        stream[components + 1] += amount * enthalpy;
        // Updates the fractions as a weighted mean without storing component flows. Adding 1 at
        // 0.6 to a flow of 3 at 0.2 gives 0.2 + 1/4 * (0.6 - 0.2) = 0.3. If no flow is left, the
        // old fractions stay, as there is nothing to divide by.
        for (Int c = 0; flow > 0 && c < components; ++c) stream[c] += amount / flow * (composition[c] - stream[c]);
    };
    const auto add = [&](Int stage, Real* passing, Real amount, Real enthalpy, const Real* composition) {
        // A stage number above the last stage adds nothing to the stages or to the passing stream.
        if (stage > stages || amount == 0) return;
        if (stage < 1) return pass(passing, amount, enthalpy, composition);
        stageFeedFlow[stage - 1] += amount;
        stageFeedEnthalpy[stage - 1] += amount * enthalpy;
        // Only fed stages have a row of components.
        const Int row = std::count_if(feedMark, feedMark + stage - 1, [](Int mark) { return mark == 0; });
        // With marks 0, 1, 0, one fed stage comes before stage 3, so its components go to the
        // second row. These are component flows, unlike the fractions in the boundary streams.
        for (Int c = 0; c < components; ++c) stageFeedComponents[row * components + c] += amount * composition[c];
    };
    // A change of 2 with a vapour fraction of 0.25 adds 0.5 as vapour. The liquid gets the
    // remainder, 1.5, so the two parts add up to the change.
    const Real vapour = change * vapourFraction[f];
    add(vapourStage[f], vapourFromTop, vapour, vapourEnthalpy[f], vapourComposition + f * components);
    add(liquidStage[f], liquidFromBottom, change - vapour, liquidEnthalpy[f], liquidComposition + f * components);
}

// devhost doesn't size column segments: the record has the segment's stages, flows, temperature and pressure, and
// is otherwise 0.
void CU_UDLSIZ(const Int& segment, const Int& feeds, const Real& temperature, const Real& pressure, const Real* a5,
               const Real* a6, const Int& a7, const Int* a8, const Int* a9, const Int& a10, Real* sizes,
               const Real& liquid, const Real& vapour, const Int& a14, const Int& a15, const Int& firstStage,
               const Int& lastStage, const Real& a18, const Real& a19, const Real* a20, const Real* a21,
               const Real& a22, const Real& a23, const Real* a24, const Real* a25, const Int& a26, const Int* a27,
               Real* a28, const Real* a29, const Real* a30, const Real* a31, const Real* a32, const Real* a33,
               const Real* a34, const Int& a35, const Real& a36, const Real& a37, const Int& a38, const Int* a39,
               const Real& a40, const Real& a41, const Int& a42, const Real& a43, const Real& a44, const Int& a45,
               const Real& a46, const Real& a47, const Real& a48, const Real& a49, const Int& a50, const Real& a51,
               const Real& a52, const Real& a53, const Real& a54, const Real& a55, const Real& a56,
               const Real& a57, const Real& a58, const Real& a59, const Int* a60, const Int& a61, const Int& a62) {
    // The arguments have to stay in the order of the signature, because a Watch receives only
    // addresses and finds each by its position. It runs before the record is filled, so it sees
    // the caller's contents of sizes.
    devhost::calls::show("CU_UDLSIZ", segment, feeds, temperature, pressure, a5, a6, a7, a8, a9, a10, sizes,
                         liquid, vapour, a14, a15, firstStage, lastStage, a18, a19, a20, a21, a22, a23, a24, a25,
                         a26, a27, a28, a29, a30, a31, a32, a33, a34, a35, a36, a37, a38, a39, a40, a41, a42, a43,
                         a44, a45, a46, a47, a48, a49, a50, a51, a52, a53, a54, a55, a56, a57, a58, a59, a60, a61,
                         a62);
    constexpr Int words = 21;
    devhost::calls::record("CU_UDLSIZ", segment, firstStage, lastStage, feeds);
    // All 21 words are cleared first, so nothing from an earlier segment remains behind the six
    // known values.
    std::fill_n(sizes, words, 0.0);
    const Real known[] = {
        static_cast<Real>(firstStage), static_cast<Real>(lastStage), liquid, vapour, temperature, pressure};
    std::ranges::copy(known, sizes);
}
