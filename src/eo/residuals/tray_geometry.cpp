#include "eo/residuals/tray_geometry.h"

#include "block/words/sizing.h"

namespace tower {
namespace {

/// An attribute of the side, the centre and the off-centre downcomer; its three lists follow each other.
struct Downcomers {
    Real side, centre, offCentre;
};

Real listAfter(const SizedSection& input, RealList first, Int steps) {
    return input.real(static_cast<RealList>(first + steps));
}

Downcomers downcomers(const SizedSection& input, RealList side) {
    return {input.real(side), listAfter(input, side, 1), listAfter(input, side, 2)};
}

/// A tray of three passes has no centre downcomer: the off-centre one, where it is given, stands in its place.
bool offCentreLeads(const SizedSection& input, const Downcomers& d) {
    return input.integer(TrayRatingPasses) == 3 && d.offCentre < missingReal();
}

std::array<Real, trayPanels> heights(const SizedSection& input, RealList side) {
    const Downcomers d = downcomers(input, side);
    const Real second = offCentreLeads(input, d) ? d.offCentre : d.centre;
    const Real others = input.integer(TrayRatingPasses) == 3 ? second : d.offCentre;
    return {d.side, second, others, others};
}

std::array<Real, trayPanels> widths(const SizedSection& input, RealList side) {
    const Downcomers d = downcomers(input, side);
    if (offCentreLeads(input, d)) return {d.side, d.offCentre, d.centre, missingReal()};
    return {d.side, d.centre, d.offCentre, missingReal()};
}

std::array<Int, trayPanels> byPanel(const BlockInput& tower, const SizedSection& input, IntList pairs,
                                    Int absent) {
    std::array<Int, trayPanels> values{absent, absent, absent, absent};
    const BlockInput::Numbers entered = tower.numbers(static_cast<IntList>(pairs + input.list.shift), input.entry);
    std::copy_n(entered.list.data(), std::min(entered.count, trayPanels), values.begin());
    return values;
}

}  // namespace

TrayGeometry::TrayGeometry(const ColumnSection& section, const RatedSectionRecord& rated)
    : input(section.input(), traysRated[section.isStripper() ? OfStrippers : OfMainColumn], rated.position) {
    const BlockInput& tower = section.input();
    for (Int panel = 0; panel < trayPanels; ++panel)
        weirHeights[static_cast<std::size_t>(panel)] = listAfter(input, TrayRatingWeirHeight, panel);
    if (weirHeights[3] == missingReal()) weirHeights[3] = weirHeights[2];
    clearances = heights(input, TrayRatingClearance);
    downcomerHeights = heights(input, TrayRatingDowncomerHeight);
    topWidths = widths(input, TrayRatingTopWidth);
    bottomWidths = widths(input, TrayRatingBottomWidth);
    downcomerEdges = byPanel(tower, input, TrayRatingDowncomerEdges, 1);
    valves = byPanel(tower, input, TrayRatingValves, missingInt());
    caps = byPanel(tower, input, TrayRatingCaps, missingInt());
    capRows = byPanel(tower, input, TrayRatingRows, missingInt());

    const bool stripper = section.isStripper();
    for (Int k = 1; k <= tower.count(stripper ? StripperTrayOptionEntries : TrayOptionEntries); ++k) {
        if (tower.ints(stripper ? StripperTrayOptionId : TrayOptionId)[k] != input.id()) continue;
        const auto value = [&](RealList ofMainColumn, RealList ofStrippers) {
            return stripper ? tower.stripperGrid(ofStrippers)(section.number(), k) : tower.reals(ofMainColumn)[k];
        };
        sectionValue1 = value(TrayOptionValue1, StripperTrayOptionValue1);
        sectionValue2 = value(TrayOptionValue2, StripperTrayOptionValue2);
        break;
    }
}

}  // namespace tower
