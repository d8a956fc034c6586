/*
 * Arranges the input of rated trays in four places, one for each panel or downcomer, and decodes
 * result places. The downcomer functions share one reader of three consecutive lists, which also
 * looks up the number of passes, so they need an entry of a rated tray list.
 */
#include "block/tray_panels.h"

#include <algorithm>

#include "block/words/sizing.h"

namespace tower {
namespace {

struct Downcomers {
    Real side, centre, offCentre;
    bool threePasses;

    Downcomers(const SizedSection& trays, RealList first)
        : side(trays.real(first)),
          centre(trays.real(first, 1)),
          offCentre(trays.real(first, 2)),
          threePasses(trays.integer(TrayRatingPasses) == 3) {}

    bool offCentreLeads() const { return threePasses && given(offCentre); }
};

}  // namespace

ByPanel<Real> weirsOfPanels(const SizedSection& trays) {
    const auto weir = [&](Int panel) { return trays.real(TrayRatingWeirHeight, panel); };
    return {weir(0), weir(1), weir(2), weir(weir(3) == missingReal() ? 2 : 3)};
}

// With three passes, side 1 and off-centre 3 give 1, 3, 3, 3. If only the centre has a value, 2,
// the result is 1, 2, 2, 2.
ByPanel<Real> heightsOfDowncomers(const SizedSection& trays, RealList side) {
    const Downcomers d(trays, side);
    const Real second = d.offCentreLeads() ? d.offCentre : d.centre;
    const Real others = d.threePasses ? second : d.offCentre;
    return {d.side, second, others, others};
}

ByPanel<Real> widthsOfDowncomers(const SizedSection& trays, RealList side) {
    const Downcomers d(trays, side);
    // The centre value moves to third place here and isn't dropped.
    if (d.offCentreLeads()) return {d.side, d.offCentre, d.centre, missingReal()};
    return {d.side, d.centre, d.offCentre, missingReal()};
}

ByPanel<Int> byPanel(const SizedSection& trays, IntList pairs, Int absent) {
    ByPanel<Int> values{absent, absent, absent, absent};
    const BlockInput::Numbers entered = trays.numbers(pairs);
    // Values beyond the fourth are ignored.
    std::copy_n(entered.list.data(), std::min<Int>(entered.count, values.size()), values.begin());
    return values;
}

// With 10 stages and four passes, 7 is stage 7 of A, 13 is stage 3 of C, and -13 is stage 3 of D.
// The codes above the stage count must be tested first, or 13 would become stage 13 of A.
TrayPlace locateOnTrays(Int code, Int passes, Int stages) {
    if (code > stages && passes >= 3) return {code - stages, 'C'};
    if (code > 0) return {code, 'A'};
    if (-code > stages && passes >= 4) return {-code - stages, 'D'};
    return {-code, 'B'};
}

}  // namespace tower
