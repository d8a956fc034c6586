#include "eo/build/ports.h"

#include <algorithm>
#include <cstdlib>

#include "block/products.h"
#include "block/words/strippers.h"
#include "host/engine/model_names.h"

namespace tower {

namespace {

Ports operator+(Ports first, const Ports& second) {
    for (const Port& port : second) first.push_back(port);
    return first;
}

/// Whether a draw may leave the block. A combined draw leaves it instead of its partner.
bool leavesBlock(const DrawRecord& draw) {
    return draw.type == DrawRecord::Product && draw.mixCode == 0;
}

}  // namespace

Int SectionPorts::materialPorts(Port::Side side) const {
    return side == Port::Inlet ? tower_.materialFeeds() : tower_.materialProducts();
}

Ports SectionPorts::at(Port::Side side, Port::Kind kind, Int place) const {
    const Int material = materialPorts(side);
    const Int all = side == Port::Inlet ? tower_.host.inlets : tower_.host.outlets;
    const Int before = kind == Port::Heat ? material : 0, last = kind == Port::Heat ? all : material;
    if (place <= before || place > last) return {};
    return {{side, kind, place - before}};
}

std::string SectionPorts::streamOn(const Port& port, std::size_t length) const {
    std::string name(length, ' ');
    KNFBLK_INQ_STRMNAME(tower_.host.handle, port.side, port.number, port.kind, name.data(), name.size());
    return usedText(name);
}

Ports SectionPorts::productsOn(Int stage, Int phase) const {
    if (section_.isStripper()) {
        if (phase != Phase::Liquid || stage != section_.stages()) return {};
        const Int outlet = tower_.ints(StripperBottomsOutlet)[section_.number()];
        const Ports bottoms = at(Port::Outlet, Port::Material, outlet);
        // The input may omit the phase of bottoms: they are liquid.
        if (bottoms.empty() || !tower_.given(ProductPhase, outlet)) return bottoms;
        return drawnPhase(tower_.ints(ProductPhase)[outlet]) == phase ? bottoms : Ports{};
    }
    Ports ports;
    for (Int q = 1; q <= tower_.materialProducts(); ++q)
        if (tower_.ints(ProductStage)[q] == stage && drawnPhase(plainPhase(tower_, q)) == phase)
            ports.push_back({Port::Outlet, Port::Material, q});
    return ports;
}

Ports SectionPorts::heatOn(Port::Side side, Int stage) const {
    const List<Int> stages = tower_.ints(side == Port::Inlet ? FeedStage : ProductStage);
    const Int count = side == Port::Inlet ? tower_.host.heatInlets : tower_.host.heatOutlets;
    Ports ports;
    for (Int k = 1; k <= count; ++k)
        if (stages[materialPorts(side) + k] == stage) ports.push_back({side, Port::Heat, k});
    return ports;
}

/// Of a stripper's feeds, only the steam has a port.
Ports SectionPorts::of(const FeedRecord& feed) const {
    return feed.type == FeedRecord::External ? at(Port::Inlet, Port::Material, feed.inlet) : Ports{};
}

Ports SectionPorts::ofVapour(const DrawRecord& draw) const {
    return leavesBlock(draw) ? productsOn(std::abs(draw.stage), Phase::Vapour) : Ports{};
}

Ports SectionPorts::ofLiquid(const DrawRecord& draw) const {
    return leavesBlock(draw) ? productsOn(std::abs(draw.stage), Phase::Liquid) : Ports{};
}

Ports SectionPorts::of(const WaterDrawRecord& draw) const {
    return productsOn(draw.stage, Phase::FreeWater);
}

Ports SectionPorts::ofExchanger(const DrawRecord& draw) const {
    const auto heat = [&](Port::Side side, IntList list, Int entry) {
        return at(side, Port::Heat, tower_.ints(list)[entry]);
    };
    if (draw.type == DrawRecord::ToPumparound) {
        const Ports inlet = heat(Port::Inlet, PumparoundHeatInlet, draw.target);
        return inlet.empty() ? heat(Port::Outlet, PumparoundHeatOutlet, draw.target) : inlet;
    }
    if (!section_.isStripper()) return {};
    return heat(Port::Outlet, StripperReturnHeatOutlet, section_.number()) +
           heat(Port::Inlet, StripperReturnHeatInlet, section_.number());
}

/// Returns the ports of a heater's or cooler's heat streams. Heat inlets belong to heaters and heat outlets to
/// coolers. If a stage of the main column has only a heater or only a cooler, all its heat streams belong to it.
Ports SectionPorts::ofDuty(Port::Side usualSide, Int stage, bool hasCounterpart, IntList stripperPorts) const {
    if (section_.isStripper())
        return stage == section_.stages()
                   ? at(usualSide, Port::Heat, tower_.ints(stripperPorts)[section_.number()])
                   : Ports{};
    Ports usual = heatOn(usualSide, stage);
    std::ranges::reverse(usual);  // the stage's first heat stream is now the last one, which names the duty
    return hasCounterpart ? usual : heatOn(usualSide == Port::Inlet ? Port::Outlet : Port::Inlet, stage) + usual;
}

Ports SectionPorts::ofHeater(Int stage) const {
    return ofDuty(Port::Inlet, stage, section_.coolerOn(stage) != 0, StripperHeatInlet);
}

Ports SectionPorts::ofCooler(Int stage) const {
    return ofDuty(Port::Outlet, stage, section_.heaterOn(stage) != 0, StripperHeatOutlet);
}

}  // namespace tower
