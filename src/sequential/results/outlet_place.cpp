/*
 * Finds where the stream of an outlet comes from: the stage and phase of a product, or the stage
 * or connection that a pseudo stream shows. describedPlace tries the products first and then the
 * kind of the outlet, and outletPlace drops a place whose stage lies outside its section. Section
 * 1 is the main column and stripper n is section n + 1, so stage numbers within a section become
 * global ones here; PseudoStage is used as it stands.
 */
#include "sequential/results/outlet_place.h"

#include "block/connections.h"
#include "block/outlet_kinds.h"
#include "block/products.h"
#include "block/words/strippers.h"
#include "host/cu.h"

namespace tower {
namespace {

// The place is where the connection starts, not where it returns. Its number is kept because
// writeProducts skips places that have a connection.
OutletPlace showing(const SolvedColumn& column, Int connection) {
    const ColumnBlock& tower = column.tower;
    const Int section = tower.ints(FromSection)[connection];
    return {section, column.sections.global(section, tower.ints(FromStage)[connection]),
            tower.ints(ConnectionPhase)[connection], true, connection};
}

// The first item that names this outlet and has a stage wins. A missing phase means liquid.
std::optional<OutletPlace> stripperStage(const SolvedColumn& column, Int outlet, Int stripper) {
    const ColumnBlock& tower = column.tower;
    for (Int item = 1; item <= tower.count(StripperStreamItems); ++item) {
        const Int stage = tower.stripperGrid(StripperStreamStage)(stripper, item),
                  phase = tower.stripperGrid(StripperStreamPhase)(stripper, item);
        if (tower.ints(StripperStreamOutlet)[item] != outlet || !given(stage)) continue;
        return OutletPlace{stripper + 1, column.sections.global(stripper + 1, stage),
                           given(phase) ? phase : Phase::Liquid, true};
    }
    return std::nullopt;
}

std::optional<OutletPlace> describedPlace(const SolvedColumn& column, Int outlet) {
    const ColumnBlock& tower = column.tower;
    if (const auto product = productPlace(tower, outlet))
        return OutletPlace{product->section, column.sections.global(product->section, product->stage),
                           product->phase};

    const auto shown = outletKind(tower, outlet);
    const Int number = shown.number;
    // Without such a connection, the place is the end stage of the stripper itself, and its
    // connection stays 0, so that writeProducts handles the outlet. `stage` is already global
    // here.
    const auto end = [&](Int connectionKind, Int stage, Int phase) {
        const Int connection = stripperConnection(tower, connectionKind, number);
        return connection > 0 ? showing(column, connection) : OutletPlace{number + 1, stage, phase, true};
    };
    switch (shown.kind) {
        case Outlet::Stage:
            return OutletPlace{1, tower.ints(PseudoStage)[outlet], tower.ints(PseudoPhase)[outlet], true};
        case Outlet::Pumparound:
            // The number becomes an index into the connection lists, so it must be checked before
            // showing reads them.
            if (number < 1 || number > connectionCount()) return std::nullopt;
            return showing(column, number);
        case Outlet::StripperVapour:
            return end(ConnectionKind::StripperVapour, column.sections.first(number + 1), Phase::Vapour);
        case Outlet::StripperFeed:
            return end(ConnectionKind::StripperDraw, column.sections.first(number + 1), Phase::Liquid);
        case Outlet::StripperStage:
            return stripperStage(column, outlet, number);
        case Outlet::StripperBottoms:
            return end(ConnectionKind::StripperBottoms, column.sections.last(number + 1), Phase::Liquid);
        default:
            return std::nullopt;
    }
}

}  // namespace

std::optional<OutletPlace> outletPlace(const SolvedColumn& column, Int outlet) {
    const auto place = describedPlace(column, outlet);
    // The set-up only checks the stages of products. The stage of a pseudo stream may not exist.
    if (!place || place->stage < column.sections.first(place->section) ||
        place->stage > column.sections.last(place->section))
        return std::nullopt;
    return place;
}

bool isSubcooled(const SolvedColumn& column, const OutletPlace& place) {
    return column.top().subcooled && place.stage == 1 && !isVapour(place.phase);
}

bool showsDraw(const ColumnBlock& tower, Int outlet) {
    const auto [kind, number] = outletKind(tower, outlet);
    if (kind == Outlet::Pumparound) {
        // Position 0 means that the outlet isn't in the list. The answer is then false, which
        // stands for the stream after the heater.
        const Int i = positionIn(tower.ints(PumparoundStreamOutlet), tower.count(PumparoundStreams), outlet);
        return i != 0 && tower.ints(PumparoundStreamCode)[i] == -1;
    }
    if (kind != Outlet::StripperBottoms) return false;
    const Int i = positionIn(tower.ints(StripperStreamOutlet), tower.count(StripperStreamItems), outlet);
    const Int state = i != 0 ? tower.stripperGrid(StripperStreamState)(number, i) : missingInt();
    return given(state) && state != 1;
}

}  // namespace tower
