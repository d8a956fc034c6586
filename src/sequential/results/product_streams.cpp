/*
 * Calculates the streams that come from a stage, both products and pseudo streams, and writes them
 * to the host's vectors. writeProducts first collects the outlets that have a place without a
 * connection, then calculates their states, writes them and records their flashes. After that come
 * the flashes of the vectors, the decanted water and the given flows of pseudo streams. The first
 * writing must precede the flashes, because they work on the vectors; a state that the last two
 * steps change is marked and written a second time.
 */
#include "sequential/results/product_streams.h"

#include <algorithm>

#include "block/boundary_streams.h"
#include "block/products.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "host/ku.h"
#include "host/messages.h"
#include "host/pool.h"
#include "host/streams/flash_message.h"
#include "host/streams/properties.h"
#include "host/streams/xst.h"
#include "sequential/results/outlet_place.h"
#include "sequential/results/product_state.h"
#include "sequential/stream_flash.h"

namespace tower {
namespace {

// The misspelling is intended: the text is fixed.
constexpr Message table[] = {
    {1, Warning,
     "A WATER DECANT IS COMPUTED ON THE TOP STAGE, BUT THERE IS \n"
     "NO LIQUID OR WATER DISTILLATE PRODUCT STREAM FROM THE BLOCK.\n"
     "COLUMN RESULTS ARE CORRECT, BUT WATER BALANCE AROUND THE BLOCK\n"
     "IS NOT MAINTAINED.  PLEASE SPECIFY A WATER DISTILLATE PRODUCT\n"
     "STREAM TO AVOID COMPONENT MASS INBALANCE."},
};
constexpr Messages messages("UDL14B", Messages::Level::Block, table);

struct Product {
    Int outlet;
    OutletPlace place;
    ProductState state;
    bool changed = false;  // since its stream was written
};

// WaterPosition counts from 1, but Fractions count from 0.
Fractions onlyWater(const SolvedColumn& column) {
    Fractions water(column.components, 0);
    water[CU_NTCM14[Ntcm14::WaterPosition] - 1] = 1;
    return water;
}

// The property call supplies entropy and volume; its enthalpy is replaced by the column's own
// value. On a decanting top stage without a free water draw, that is the enthalpy of the leaving
// water.
Portion freeWater(const SolvedColumn& column, Int stage, Real flow) {
    const Phases water = Phases::ofWater(column.tower);
    Portion portion{flow, {}, water.molarMass({1.0})};
    if (wantsEntropy())
        portion.molar = water.liquid(column.liquidLeavingTemperature(stage), column.pressure[stage], {1.0});
    portion.molar.enthalpy = stage == 1 && column.top().decants && !column.drawsFreeWater(1)
                                 ? column.top().waterLeavingEnthalpy
                                 : column.freeWaterEnthalpy(stage);
    return portion;
}

/// A phase that leaves a stage.
struct Leaving {
    Fractions fractions;
    // Flow and enthalpy are molar.
    Real flow, enthalpy, temperature;
};

/// Adds the feed parts that bypass the end stage (block/boundary_streams.h).
void joinPassingFeeds(const SolvedColumn& column, const OutletPlace& place, Leaving& product) {
    const bool vapour = isVapour(place.phase);
    const BoundaryStreams streams(column.tower);
    const auto passing = vapour ? streams.vapourFromTop(place.section) : streams.liquidFromBottom(place.section);
    if (passing.flow < zeroTolerance()) return;

    // The tolerance check above keeps a negligible bypass from starting a needless flash.
    const Real total = product.flow + passing.flow;
    for (std::size_t c = 0; c < product.fractions.size(); ++c)
        product.fractions[c] =
            (product.flow * product.fractions[c] + passing.flow * passing.components[static_cast<Int>(c) + 1]) /
            total;
    // The enthalpy of the passing feed is already a total, so it isn't multiplied by its flow. A
    // product of 80 at -10 and a feed of 20 with a total of -300 give (-800 - 300) / 100 = -11.
    product.enthalpy = (product.flow * product.enthalpy + passing.enthalpy) / total;
    product.flow = total;
    // The product is saturated: a vapour at its dew point, a liquid at its bubble point.
    Fractions liquid = product.fractions, gas = product.fractions;
    Int status = 0;
    VLQ_WFLASH(vapour ? 1 : 2, product.temperature, column.pressure[place.stage], column.components,
               column.tower.componentList().data(), liquid.data(), gas.data(), CU_NTCM14[Ntcm14::WaterComponent],
               CU_NTCOL2[Ntcol2::FlashIterations], CU_NTCOL3[Ntcol3::FlashTolerance], status);
}

/// Reads a product from the outlet's stream. In a results-only pass the boundary streams are lost, but this stream
/// still includes them. It also includes the decanted water that the product has taken, which is added again
/// later.
void readBack(const SolvedColumn& column, Int outlet, Real decanted, Leaving& product) {
    const auto stream = poolReals(column.tower.iwork(OutletVector)[outlet]);
    const auto word = [&](StreamWord w) { return streamWord(stream.data(), w); };
    const Real whole = word(StreamWord::TotalFlow), flow = whole - decanted;
    // Without a usable flow and temperature in the vector, the product keeps the values of its
    // stage.
    if (!given(whole) || flow <= zeroTolerance() || !given(word(StreamWord::Temperature))) return;
    // The vector holds component flows with the decanted water, but they are divided by the flow
    // without it. The fractions therefore add up to more than 1 until the water is subtracted
    // below. With a whole flow of 100, 10 of it decanted and 12 of it water, the water fraction is
    // 12/90 - 10/90 = 0.022.
    for (std::size_t c = 0; c < product.fractions.size(); ++c)
        product.fractions[c] = stream[column.tower.componentList()[static_cast<Int>(c) + 1]] / flow;
    product.flow = flow;
    // The host's enthalpy is by mass. The molar mass makes it molar, and whole / flow relates the
    // total to the remaining flow, so the water's share can be subtracted below.
    product.enthalpy = word(StreamWord::Enthalpy) * word(StreamWord::MolarMass) * whole / flow;
    product.temperature = word(StreamWord::Temperature);
    if (decanted == 0) return;
    product.fractions[CU_NTCM14[Ntcm14::WaterPosition] - 1] -= decanted / flow;
    product.enthalpy -= freeWater(column, 1, decanted).molar.enthalpy * decanted / flow;
}

// Vapour leaves a section at its first stage, so a product there gets the rest of the vapour, or
// nothing if a connection takes it whole. On other stages a product is a side draw minus what
// connections take from it: of a draw of 30 with 10 for connections, 20 remain. A pseudo stream
// shows the flow without such deductions.
Real vapourFlow(const SolvedColumn& column, const SolvedConnections& connections, const OutletPlace& place) {
    const Int j = place.stage;
    if (place.shows) return place.phase == Phase::TotalVapour ? column.vapour[j] : column.vapourRest(j);
    if (j != column.sections.first(place.section))
        return column.vapourDraw[j] - connections.drawnFrom(j, Arrival::Vapour);
    return connections.takeRest(j, Arrival::WholeVapour) ? 0 : column.vapourRest(j);
}

// Mirrors vapourFlow, but liquid leaves a section at its last stage. For a pseudo stream,
// TotalLiquid includes the side draw, and other liquid phases show what is left after it.
Real liquidFlow(const SolvedColumn& column, const SolvedConnections& connections, const OutletPlace& place) {
    const Int j = place.stage;
    if (place.shows)
        return place.phase == Phase::TotalLiquid ? column.liquidRest(j) + column.liquidDraw[j]
                                                 : column.liquidRest(j);
    if (j != column.sections.last(place.section))
        return column.liquidDraw[j] - connections.drawnFrom(j, Arrival::Liquid);
    return connections.takeRest(j, Arrival::WholeLiquid) ? 0 : column.liquidRest(j);
}

// A free water draw takes the part of the liquid that isn't hydrocarbon: a liquid of 50 with a
// hydrocarbon share of 0.9 gives 5. Otherwise the top stage gives its decanted water, and other
// stages give an empty state.
ProductState waterProduct(const SolvedColumn& column, Int stage) {
    const Real flow = column.drawsFreeWater(stage) ? (1 - column.hydrocarbonShare(stage)) * column.liquid[stage]
                      : stage == 1                 ? column.top().waterToProduct
                                                   : 0;
    if (flow <= zeroTolerance()) return {};
    return ProductState::of(onlyWater(column), freeWater(column, stage, flow),
                            column.liquidLeavingTemperature(stage), column.pressure[stage], 0);
}

/// Returns the product from the vapour of a stage, or from the liquid that leaves it (see solved_column.h).
/// `decanted` is the flow of free water that joins this product later.
ProductState phaseProduct(const SolvedColumn& column, const SolvedConnections& connections, const Product& of,
                          Real decanted) {
    const OutletPlace& place = of.place;
    const Int j = place.stage;
    const bool vapour = isVapour(place.phase);
    Leaving product = vapour ? Leaving{column.vapourOf(j), vapourFlow(column, connections, place),
                                       column.vapourEnthalpy[j], column.vapourTemperature[j]}
                             : Leaving{column.liquidLeaving(j), liquidFlow(column, connections, place),
                                       column.liquidLeavingEnthalpy(j), column.liquidLeavingTemperature(j)};
    const bool atEnd = j == (vapour ? column.sections.first(place.section) : column.sections.last(place.section));
    // Feed parts that bypass a stage join a real product at the end of a section. Side draws and
    // pseudo streams keep the values of the stage. This must come before the property calls,
    // because it can change composition and temperature.
    if (atEnd && !place.shows) {
        if (column.resultsOnly)
            readBack(column, of.outlet, decanted, product);
        else
            joinPassingFeeds(column, place, product);
    }

    const Phases phases = Phases::ofStage(column.tower, j);
    Portion matter{product.flow, {}, phases.molarMass(product.fractions)};
    if (wantsEntropy())
        matter.molar = vapour ? phases.vapour(product.temperature, column.pressure[j], product.fractions)
                              : phases.liquid(product.temperature, column.pressure[j], product.fractions);
    // Replaces the enthalpy of the property call, or the default 0 if there was no call, so that
    // the stream agrees with the solved column.
    matter.molar.enthalpy = product.enthalpy;
    return ProductState::of(product.fractions, matter, product.temperature, column.pressure[j], vapour ? 1 : 0);
}

/// Returns the product that takes the decanted water of the top stage: the water product, otherwise a distillate,
/// but only one, even if there are several. Returns the end of the list if there is none.
std::vector<Product>::iterator waterTaker(std::vector<Product>& products) {
    // The search looks at places and not at states. So writeProducts can call it before the states
    // exist, and addDecantedWater finds the same product again later.
    const auto find = [&](std::initializer_list<Int> phases) {
        return std::ranges::find_if(products, [&](const Product& p) {
            return !p.place.shows && p.place.stage == 1 &&
                   std::ranges::find(phases, p.place.phase) != phases.end();
        });
    };
    const auto own = find({Phase::FreeWater});
    return own != products.end() ? own : find({Phase::Liquid, Phase::TotalLiquid});
}

/// Adds the free water of the top stage to the products that take it.
void addDecantedWater(const SolvedColumn& column, std::vector<Product>& products) {
    const TopStage& top = column.top();
    if (!top.waterPresent) return;
    const Fractions water = onlyWater(column);
    const auto take = [&](Product& product, Real flow) {
        product.state.mix(water, freeWater(column, 1, flow));
        product.changed = true;
    };
    const auto taker = waterTaker(products);
    if (taker == products.end())
        messages.issue(1);
    else if (taker->place.phase != Phase::FreeWater)  // a water product already has it
        take(*taker, top.waterToProduct);

    // Pseudo streams take nothing out, so several may show the same water. Liquid shows the water
    // that stays in the column, TotalLiquid also the part for the product. With 5 to the product,
    // 3 to the reflux and 1 extra, they get 4 and 9.
    const Real reflux = top.waterToReflux + top.waterExtra;
    for (Product& product : products) {
        if (!product.place.shows || product.place.stage != 1) continue;
        if (product.place.phase == Phase::Liquid) take(product, reflux);
        if (product.place.phase == Phase::TotalLiquid) take(product, top.waterToProduct + reflux);
    }
}

/// Scales a pseudo stream to its given flow, if it has one.
void scaleToGiven(const BlockInput& tower, Product& product) {
    const Portion& matter = product.state.matter;
    if (!product.place.shows || matter.flow <= zeroTolerance()) return;
    const Real moles = tower.reals(PseudoMoleFlow)[product.outlet],
               mass = tower.reals(PseudoMassFlow)[product.outlet];
    product.changed = product.changed || given(moles) || given(mass);
    // A mole flow takes precedence over a mass flow. For a mass flow of 36, a stream of 4 moles
    // with molar mass 18 is scaled by 36 / 72 = 0.5.
    if (given(moles))
        product.state.scale(moles / matter.flow);
    else if (given(mass))
        product.state.scale(mass / (matter.flow * matter.molarMass));
}

// Saturated products are recorded with pressure and vapour fraction. That can't describe a
// subcooled liquid, which is colder than its bubble point, so it is recorded with its temperature,
// as is the free water of the top stage.
void recordProductFlash(const SolvedColumn& column, const Product& product) {
    const bool waterAtTop = product.place.stage == 1 && column.tower.freeWater();
    if (waterAtTop && product.place.phase == Phase::FreeWater)
        recordFlash(column.tower, product.outlet, 2, 11);
    else
        recordFlash(column.tower, product.outlet, isSubcooled(column, product.place) ? 2 : 3, waterAtTop ? 12 : 2);
}

/// Flashes the product with solids, which the column solver ignores, and the products from stages with
/// efficiencies. Does nothing if the streams can't contain solids.
void flashWithSolids(const SolvedColumn& column, std::vector<Product>& products) {
    const Int solids = NTCL_NTCM16[Ntcm16::SolidsProduct];
    if (solids == 0) return;
    const ColumnBlock& tower = column.tower;
    const auto marked = tower.iworkAt(CU_NTCM23[Ntcm23::StageFlag]);
    for (Product& product : products) {
        const Int j = product.place.stage;
        // A flash is needed for the solids product and for products from flagged stages; the
        // others keep their state.
        if (product.outlet != solids && marked[j] == 0) continue;
        const StreamPlace stream(tower.host.outletList[product.outlet - 1]);
        const PropertyCalls bracket;
        const Int status =
            flashStream(tower, Substreams(stream.streamClass),
                        {stream.vector, j, j == 1 && tower.freeWater(),
                         isVapour(product.place.phase) ? column.vapourTemperature[j] : column.liquidTemperature[j],
                         FlashCaller::Products});
        // The state must follow the flashed vector. Otherwise a second writing, after water or a
        // given flow has changed the state, would put the old temperature back.
        takeFlashedState(tower, product.outlet, product.state);
        if (!flashFailed(status)) continue;
        // Misspellings are intended: the texts are fixed.
        if (product.outlet == solids)
            flashMessage("UDL14B", 2, 3, {"FLASH CALCULATIOS WITH SOLIDS FAILED TO CONVERGE. "});
        else
            flashMessage("UDL14B", 2, 4, {"FLASH CALCULATIOS FOR STAGE WITH EFFICIENCY SPEC FAIED TO CONVERGE. "});
    }
}

}  // namespace

void writeProducts(const SolvedColumn& column, const SolvedConnections& connections) {
    std::vector<Product> products;
    for (Int o = 1; o <= column.tower.materialProducts(); ++o) {
        const auto place = outletPlace(column, o);
        // Outlets without a place, and those that show a connection, aren't written here.
        if (place && place->connection == 0) products.push_back({o, *place, {}});
    }
    {
        // The inner block ends the life of this object before flashWithSolids creates its own for
        // its flashes.
        const PropertyCalls calls;
        const auto taker = waterTaker(products);
        // Only the taker is told of the decanted water, because only its stored stream can include
        // it. The list must not grow from here on, or `taker` would become invalid.
        const Real decanted = column.top().waterPresent ? column.top().waterToProduct : 0;
        for (auto p = products.begin(); p != products.end(); ++p)
            p->state = p->place.phase == Phase::FreeWater
                           ? waterProduct(column, p->place.stage)
                           : phaseProduct(column, connections, *p, p == taker ? decanted : 0);
    }
    for (const Product& product : products) {
        writeProduct(column.tower, product.outlet, product.state);
        recordProductFlash(column, product);
    }
    // The decanted water is added after the flashes, because it isn't part of the stage's equilibrium.
    flashWithSolids(column, products);
    const PropertyCalls calls;
    addDecantedWater(column, products);
    for (Product& product : products) {
        // Scaling comes after the water, so that a given flow applies to the stream including its
        // water.
        scaleToGiven(column.tower, product);
        if (product.changed) writeProduct(column.tower, product.outlet, product.state);
    }
}

}  // namespace tower
