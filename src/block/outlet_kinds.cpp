/*
 * Finds the kind of each outlet from the input and stores it as a pair of kind and number, which
 * outletKind reads back. findOutletKinds must therefore run first. The first match decides, in the
 * order stage, pumparound, stripper; an outlet without a match is a product.
 */
#include "block/outlet_kinds.h"

#include "block/words/strippers.h"

namespace tower {
namespace {

Outlet classify(const ColumnBlock& tower, Int outlet) {
    if (given(tower.ints(PseudoStage)[outlet])) return {Outlet::Stage, 0};
    if (const Int l = positionIn(tower.ints(PumparoundStreamOutlet), tower.count(PumparoundStreams), outlet);
        l != 0)
        return {Outlet::Pumparound, tower.ints(PumparoundStreamNumber)[l]};

    const Int strippers = tower.count(Strippers);
    for (Int item = 1; item <= tower.count(StripperStreamItems); ++item) {
        if (tower.ints(StripperStreamOutlet)[item] != outlet) continue;
        for (Int s = 1; s <= strippers; ++s) {
            // An item has one mode per stripper, so the column that is filled in tells which
            // stripper the outlet belongs to.
            const Int mode = tower.stripperGrid(StripperStreamMode)(s, item);
            // The kinds have the order of the modes.
            if (mode >= StripperStream::TopVapour && mode <= StripperStream::BottomLiquid)
                return {Outlet::StripperVapour + mode - StripperStream::TopVapour, s};
            // Without a mode, a given stage marks the outlet as a stream inside the stripper.
            if (!given(mode) && given(tower.stripperGrid(StripperStreamStage)(s, item)))
                return {Outlet::StripperStage, s};
        }
    }
    return {Outlet::Product, 0};
}

}  // namespace

void findOutletKinds(const ColumnBlock& tower) {
    for (Int j = 1; j <= tower.host.outlets; ++j) {
        const Outlet outlet = classify(tower, j);
        // Outlet 3 uses words 5 and 6.
        tower.outletKinds()[2 * j - 1] = outlet.kind;
        tower.outletKinds()[2 * j] = outlet.number;
    }
}

Outlet outletKind(const ColumnBlock& tower, Int outlet) {
    const auto kinds = tower.outletKinds();
    return {kinds[2 * outlet - 1], kinds[2 * outlet]};
}

}  // namespace tower
