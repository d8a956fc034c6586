// Names the streams that enter and leave a section: feeds, reflux, draws and their exchangers.
//
// A base contains kind and stages (PARET_5_8_: the pumparound that returns to stage 5 from stage 8). With
// `Namer::afterStreams`, the id of the flowsheet's stream, pumparound or stripper replaces it, if there is one.
#include <cstdlib>

#include "eo/build/names/namer.h"

namespace tower {

namespace {

// An empty name passes through unchanged, so callers can append an ending first and still fall
// back with `value_or` when there is no id.
std::optional<std::string> followedBy(std::optional<std::string> name, const std::string& ending) {
    if (name) *name += ending;
    return name;
}

// Builds a feed's name from stage numbers alone, so it needs no id from the flowsheet and has a
// result for every type. Pumparound returns and stripper streams put the receiving stage before
// the stage of origin; the other types show the origin only through `tail`.
std::string feedByStages(const Namer& names, Int i) {
    const FeedRecord& feed = names.section.feeds()[i];
    const std::string stage = names.suffix(feed.stage), origin = names.suffix(feed.drawStage);
    // Further feeds to a stripper's top stage differ only in the stage that they come from.
    const bool further = names.section.isStripper() && feed.stage == 1 && i > 1 &&
                         names.section.feeds().where(&FeedRecord::stage, Int{1}).count() > 1;
    // With feeds 1 and 2 both entering stage 1 of a stripper, from stages 8 and 12, feed 1 has no
    // tail and feed 2 gets the suffix of 12. Without the tail, two plain feeds would share one
    // name.
    const std::string tail = further ? origin : "";
    switch (feed.type) {
        case FeedRecord::PumparoundReturn:
            return Stem::PumparoundReturn + stage + origin + tail;
        case FeedRecord::StripperVapour:
            return Stem::StripperVapour + stage + origin + tail;
        case FeedRecord::StripperLiquid:
            return Stem::StripperLiquid + stage + origin + tail;
        case FeedRecord::FurnaceOutlet:
            return Stem::Furnace + stage + tail;
        default:
            return Stem::Feed + stage + tail;
    }
}

// The result is empty if names don't follow streams or if the lookup finds no id; `nameFeed` then
// takes the name from `feedByStages`.
std::optional<std::string> feedAfterStream(const Namer& names, const FeedRecord& feed) {
    if (!names.afterStreams) return std::nullopt;
    switch (feed.type) {
        case FeedRecord::PumparoundReturn:
            return followedBy(names.ids.pumparound(feed.source), "_RET");
        case FeedRecord::StripperVapour:
            return followedBy(names.ids.stripper(feed.source), "_RET");
        case FeedRecord::StripperLiquid:
            return followedBy(names.ids.stripper(feed.source), "_LRET");
        case FeedRecord::FurnaceOutlet:
            // This case needs no lookup, so the furnace name by stage is used only while
            // `afterStreams` is off.
            return Stem::Furnace + "_" + Stem::Outlet;
        default:
            return names.streamOn(names.ports.of(feed));
    }
}

void nameFeed(const Namer& names, Int i) {
    const FeedRecord& feed = names.section.feeds()[i];
    const SectionIndex& index = names.index;
    const std::string base = feedAfterStream(names, feed).value_or(feedByStages(names, i)) + "_";
    names.stream(Streams::Feed, i, base);
    names.row(index(IRFD_T, i), base + Piece::Temperature, Scale::Enthalpy);  // the furnace outlet's heat balance
    names.both(IXFD_DP, IRFD_DP, i, base + names.pressureDrop(), Measures::PressureDrop);
    if (!feed.flashed()) return;

    // `F_` keeps the names of the flash apart from those of the feed itself. The two phases hang
    // on `base` instead: for the base PARET_5_8_, the flash has PARET_5_8_F_, the vapour
    // PARET_5_8_V_ and the liquid PARET_5_8_L_.
    const std::string flash = base + "F_";
    names.variable(index(IXFDT_T, i), flash + Piece::Temperature, Measures::Temperature);
    names.variable(index(IXFDT_MV, i), flash + Piece::MolarVolume, Measures::MolarVolume);
    names.variable(index(IXFDT_VF, i), flash + Piece::VapourFraction, Measures::Dimensionless);
    names.row(index(IRFDT_H, i), flash + "MOLAR_ENTHALPY", Scale::Enthalpy);
    names.row(index(IRFDT_MV, i), flash + "MOLAR_VOLUME");
    names.row(index(IRFDT_VLE, i), flash + Piece::Equilibrium);
    names.both(IXFD_HN, IRFD_HN, i, flash + Piece::NormalisedEnthalpy, Measures::Enthalpy);
    names.stream(Streams::FeedVapour, i, base + "V_");
    names.stream(Streams::FeedLiquid, i, base + "L_");
}

void nameReflux(const Namer& names) {
    const std::string base = Stem::Reflux + "_";
    names.stream(Streams::Reflux, 1, base);
    names.variable(names.index(IXRFL_SC), base + "SUBCOOLING", Measures::TemperatureDifference);
    names.ratios(Streams::RefluxRatio, Stem::RefluxRatio);
}

// `_MIX` keeps a combined draw's name different from that of a separate draw on the same stage,
// and `abs` gives stages 5 and -5 the same suffix. Neither matters if a stream's name is found.
std::string productBase(const Namer& names, const std::string& stem, const DrawRecord& draw, const Ports& ports) {
    return names.streamOn(ports).value_or(stem + (draw.combined() ? "_MIX" : "") +
                                          names.suffix(std::abs(draw.stage)));
}

// Needs a draw of type `ToPumparound`, because only then is `target` a pumparound's number; both
// callers test the type first. They share this lookup so that a draw and its exchanger follow the
// same id.
std::optional<std::string> idOfPumparound(const Namer& names, const DrawRecord& draw) {
    return names.afterStreams ? names.ids.pumparound(draw.target) : std::nullopt;
}

// The draw stage comes first here, the reverse of the order in `feedByStages`: a pumparound from
// stage 8 to stage 5 gives 8 then 5 for its draw, and 5 then 8 for its return.
std::string pumparoundStages(const Namer& names, const DrawRecord& draw) {
    return names.suffix(draw.stage) + names.suffix(names.section.pumparounds()[draw.target].returnStage);
}

std::string stripperDrawBase(const Namer& names, Int j) {
    const DrawRecord& draw = names.section.liquidDraws()[j];
    const StripperRecord& stripper = names.section.strippers()[draw.target];
    const auto id = names.afterStreams ? names.ids.stripper(draw.target) : std::nullopt;
    if (!id) return Stem::StripperDraw + names.suffix(draw.stage) + names.suffix(stripper.returnStage);
    // All draws to one stripper share its id, so those after the first also need their stage. With
    // `firstDraw` 4 and two draws, draw 4 has the plain name and draw 5 gets its stage's suffix.
    // This relies on the first draw having the lowest number.
    const bool further = stripper.draws > 1 && j > stripper.firstDraw;
    return *id + "_" + Stem::Draw + (further ? names.suffix(draw.stage) : "");
}

std::string liquidDrawBase(const Namer& names, Int j) {
    const DrawRecord& draw = names.section.liquidDraws()[j];
    switch (draw.type) {
        case DrawRecord::ToPumparound:
            return followedBy(idOfPumparound(names, draw), "_" + Stem::Draw)
                .value_or(Stem::PumparoundDraw + pumparoundStages(names, draw));
        case DrawRecord::ToStripper:
            return stripperDrawBase(names, j);
        case DrawRecord::ThroughExchanger:
            // This name has no stage or id, so it is unique only while a section has a single draw
            // of this type.
            return Stem::LiquidReturnDraw;
        default:
            return productBase(names, Stem::LiquidDraw, draw, names.ports.ofLiquid(draw));
    }
}

void nameExchanger(const Namer& names, Int j) {
    const DrawRecord& draw = names.section.liquidDraws()[j];
    // These names serve every exchanger that isn't on a pumparound's draw.
    std::string exchanger = Stem::LiquidReturn, outlet = exchanger + Stem::Outlet + "_";
    if (draw.type == DrawRecord::ToPumparound) {
        const auto id = idOfPumparound(names, draw);
        exchanger = id.value_or(Stem::Pumparound + pumparoundStages(names, draw)) + "_";
        // With an id, the outlet's name extends `exchanger`, which already ends in an underscore,
        // so `exchanger` must be set first. Without an id, the outlet has a stem of its own before
        // the same two stages.
        outlet =
            id ? exchanger + Stem::Outlet + "_" : Stem::PumparoundOutlet + pumparoundStages(names, draw) + "_";
    }
    constexpr std::size_t longestHeatName = 16;
    const auto heatStream = names.streamOn(names.ports.ofExchanger(draw), longestHeatName);
    // The cut comes after the ending is added, so a long stream name loses part of the ending: 14
    // characters leave room for two more. Without a heat stream, direction 1 means that the
    // variable is heat removed, as in `exchangerDuty`, hence the cooler's name.
    const std::string duty = heatStream ? (*heatStream + Piece::HeatStream).substr(0, longestHeatName)
                                        : exchanger + (draw.direction == 1 ? Piece::Cooler : Piece::Heater);
    names.stream(Streams::Exchanger, j, outlet);
    names.variable(names.index(IXLDX_Q, j), duty, Measures::Duty);
    names.both(IXLDX_DT, IRLDX_DT, j, exchanger + Piece::TemperatureChange, Measures::TemperatureDifference);
    names.variable(names.index(IXLDX_VF, j), outlet + Piece::VapourFraction, Measures::Dimensionless);
    names.row(names.index(IRLDX_VLE, j), outlet + Piece::Equilibrium);
    names.stream(Streams::ExchangerVapour, j, outlet + "V_");
    names.stream(Streams::ExchangerLiquid, j, outlet + "L_");
}

/// Names a water draw. Its rows never have the stream's name.
void nameWaterDraw(const Namer& names, Int j) {
    const WaterDrawRecord& draw = names.section.waterDraws()[j];
    const std::string byStage = Stem::WaterDraw + names.suffix(draw.stage);
    // Variables and rows are named in separate calls because their bases differ as soon as the
    // draw has a named stream.
    names.variables(names.index.variables(Streams::WaterDraw, j),
                    names.streamOn(names.ports.of(draw)).value_or(byStage) + "_");
    names.rows(names.index.rows(Streams::WaterDraw, j), byStage + "_");
}

}  // namespace

void nameStreams(const Namer& names) {
    const ColumnSection& section = names.section;
    for (Int i = 1; i <= section.feeds().count(); ++i) nameFeed(names, i);
    nameReflux(names);
    for (Int j = 1; j <= section.vapourDraws().count(); ++j) {
        const DrawRecord& draw = section.vapourDraws()[j];
        names.stream(Streams::VapourDraw, j,
                     productBase(names, Stem::VapourDraw, draw, names.ports.ofVapour(draw)) + "_",
                     Measures::VapourVolume);
    }
    for (Int j = 1; j <= section.liquidDraws().count(); ++j) {
        names.stream(Streams::LiquidDraw, j, liquidDrawBase(names, j) + "_");
        // An exchanger has no number of its own: its variables and rows are indexed by the number
        // of its draw, so draws without one must be skipped here.
        if (section.liquidDraws()[j].hasExchanger()) nameExchanger(names, j);
    }
    for (Int j = 1; j <= section.waterDraws().count(); ++j) nameWaterDraw(names, j);
}

}  // namespace tower
