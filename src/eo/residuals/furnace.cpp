// The flows of the furnace's feed and of the overflash, which is the liquid that runs down to the furnace's stage,
// on every basis. These rows require unit factors of 1, as in SI. The furnace's duty is in the heat balance of its
// outlet (feeds.cpp) or of its stage.
#include "eo/residuals/row_groups.h"
#include "eo/residuals/streams.h"

namespace tower {

template <class Eval>
void furnaceRows(const InSection<Eval>& e) {
    using S = StreamNumbers;
    const FurnaceRecord& furnace = e.section.furnace();
    if (furnace.type == Furnace::None) return;

    // A furnace that only heats its stage has no outlet stream, so its feed is mixed here.
    const S rows = e.index.rows(Streams::FurnaceFeed), charge = e.index.variables(Streams::FurnaceFeed);
    const bool mixedHere = furnace.type == Furnace::Heater;
    const S measured = mixedHere ? charge : e.index.variables(Streams::Feed, furnace.feed);
    if (mixedHere) {
        const Mixer mixer(e, {.flow = rows.M, .enthalpy = 0, .components = rows.Z}, charge);
        for (Int f : e.section.feedsEnteredForFurnace()) mixer.takes(e.index.variables(Streams::Feed, f));
    }

    const S overflashRows = e.index.rows(Streams::Overflash), overflash = e.index.variables(Streams::Overflash);
    const S shareRows = e.index.rows(Streams::OverflashShare), share = e.index.variables(Streams::OverflashShare);
    const LiquidSource above = e.section.liquidAboveFurnace();
    const S liquid = above ? e.index.variables(Streams::Liquid, above.stage) : S{};

    for (const auto& [q, basis] : {std::pair{&S::W, Basis::Mass}, {&S::SV, Basis::Volume}, {&S::M, Basis::Mole}}) {
        if (basis == Basis::Volume && !e.standardVolumes) continue;
        if (basis != Basis::Mole || !mixedHere)
            e.row(rows.*q, e.x(charge.*q) - e.perMole(basis, measured.Z, e.all) * e.x(measured.M));
        // Overflash that runs through the furnace is in the outlet, but doesn't count as feed.
        if (e.section.liquidIntoFurnace()) e.add(rows.*q, e.x(liquid.*q));

        e.row(overflashRows.*q, e.x(overflash.*q));
        if (above) e.subtract(overflashRows.*q, e.x(liquid.*q));
        e.row(shareRows.*q, e.x(share.*q) * e.x(charge.*q) - e.x(overflash.*q));
    }
}

template void furnaceRows(const InSection<Values>&);
template void furnaceRows(const InSection<Forward>&);

}  // namespace tower
