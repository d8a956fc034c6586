// Start values for a dynamic simulation: the phases of each main-column feed at the pressure of its stage, and the
// liquid of the top stage.
#include <array>
#include <span>
#include <vector>

#include "block/feeds.h"
#include "block/names.h"
#include "block/phase_properties.h"
#include "block/words/results.h"
#include "host/pool.h"
#include "host/report/summary_writers.h"
#include "summary/summary.h"
#include "summary/writer.h"

namespace tower {
namespace summary {
namespace {

using namespace PhysicalType;
using enum Property::Values;

// Ties a property of the host to the list with its values. The same arrays serve to declare the
// sets and to write the numbers, so the two orders can't drift apart.
struct Result {
    Property property;
    RealList list;
};
constexpr Result ofFlash[] = {{{7003}, FeedFlashVapourFraction},
                              {{7005}, FeedFlashHydrocarbonShare},
                              {{7001, Reals, Temperature}, FeedFlashTemperature},
                              {{61, Reals, MolarEnthalpy}, FeedFlashLiquidEnthalpy},
                              {{89, Reals, MolarEnthalpy}, FeedFlashHydrocarbonEnthalpy},
                              {{90, Reals, MolarEnthalpy}, FeedFlashWaterEnthalpy},
                              {{88, Reals, MolarEnthalpy}, FeedFlashVapourEnthalpy}};
constexpr Result ofComponent[] = {{{36}, FeedFlashLiquid}, {{37}, FeedFlashHydrocarbon}, {{39}, FeedFlashVapour}};

Int setOf(std::span<const Result> results, ListEnd listEnd) {
    std::vector<Property> properties;
    for (const Result& result : results) properties.push_back(result.property);
    return propertySet(properties, Qualifier::Whole, listEnd);
}

/// Returns the material feeds without the strippers' steam, which may be anywhere among them.
std::vector<Int> mainColumnFeeds(const ColumnBlock& tower) {
    std::vector<Int> feeds;
    // Feeds keep their own numbers: if feed 2 of 3 is stripper steam, the result is 1 and 3. Names
    // and values are looked up with these numbers.
    for (Int feed = 1; feed <= tower.materialFeeds(); ++feed)
        if (steamedStripper(tower, feed) == 0) feeds.push_back(feed);
    return feeds;
}

/// Declares the table: for each flash its results, then the results for each component.
void declareFlashes(const ColumnBlock& tower, const std::vector<Int>& feeds) {
    end();
    const Int flashes = beginSet("FLASH-ID");
    for (const Int f : feeds) text(portName(tower, f), f == feeds.front() ? Opens : Plain);
    endValues();
    const Int flashResults = setOf(ofFlash, ListEnd::Blank);
    const Int componentResults = setOf(ofComponent, ListEnd::LastMember);
    const Int components = beginSet("COMPONENTS");
    open();
    for (Int c = 1; c <= tower.columnComponents; ++c) text(componentName(tower.componentList()[c]));
    endValues();

    // The nesting fixes the order of the numbers in writeFlashes: for each flash the seven flash
    // results, then for each component its three results. Changing one side without the other
    // would put numbers under the wrong headings.
    beginTable();
    open();
    open();
    setReference(flashResults);
    open();
    setReference(componentResults);
    text("&");
    setReference(components, Closes);
    close();
    text("&");
    setReference(flashes, Closes);
    end();
}

void writeFlashes(const ColumnBlock& tower) {
    const std::vector<Int> feeds = mainColumnFeeds(tower);
    declareFlashes(tower, feeds);
    tableHeader(tower.host.handle, "R4_DPLS");
    open();
    for (const Int f : feeds) {
        for (const auto& [property, list] : ofFlash) convertedValue(property.type, tower.reals(list)[f]);
        // The component results have one row for each feed, as wide as the host's component list,
        // not the column's. With 10 host components, feed 3 starts after 20 values, and a
        // component at host position 4 is value 24.
        const Int row = (f - 1) * hostComponentCount();
        for (Int c = 1; c <= tower.columnComponents; ++c)
            for (const Result& result : ofComponent)
                real(tower.reals(result.list)[row + tower.componentList()[c]]);
    }
    endValues();
}

constexpr Int topValues = 7;

/// Returns the temperature of the top liquid, then density and enthalpy: of the only liquid, or of hydrocarbon
/// liquid and free water.
std::array<Real, topValues> topLiquid(const ColumnBlock& tower) {
    const Real T = tower.reals(StageLiquidTemperature)[1], P = tower.reals(StagePressure)[1], none = missingReal();
    const Fractions x = fractionsOn(tower, LiquidFraction, 1), pure = {1.0};
    // Exists until the function returns, so the property calls below all fall within its lifetime.
    const PropertyCalls bracket;
    const Phases liquid = Phases::ofStage(tower, 1);
    const Real enthalpy = liquid.liquidEnthalpy(T, P, x), density = molarDensity(liquid.liquidVolume(T, P, x));
    // Without free water, or without water among the components, the only liquid fills places 2
    // and 5, and the places for the two separate liquids are missing.
    if (tower.status(StatusWord::FreeWater) < 1 || tower.count(WaterPosition) == 0)
        return {T, density, none, none, enthalpy, none, none};

    const Phases water = Phases::ofWater(tower);
    const Real waterEnthalpy = water.liquidFugacities(T, P, pure, pure).enthalpy;
    // With free water it is the other way round: the places for a single liquid hold zero, and
    // hydrocarbon liquid and water have their own density and enthalpy.
    return {T, 0, density, molarDensity(water.liquidVolume(T, P, pure)), 0, enthalpy, waterEnthalpy};
}

void writeTopLiquid(const ColumnBlock& tower) {
    // The arrays run in parallel, and topLiquid returns its values in the same order: temperature,
    // three densities, three enthalpies.
    constexpr std::array<Int, topValues> properties = {7001, 11006, 995, 996, 61, 89, 90}, zeros = {},
                                         types = {Temperature,   MolarDensity,  MolarDensity, MolarDensity,
                                                  MolarEnthalpy, MolarEnthalpy, MolarEnthalpy};
    std::array<Int, topValues> qualifiers, minusOnes;
    qualifiers.fill(packWord("*2"));
    minusOnes.fill(-1);
    // The temporary arrays from packed and topLiquid last until the end of this call, so their
    // pointers are valid within it.
    KU_SUMSCR(topValues, properties.data(), qualifiers.data(), types.data(), 1, 0, 0, tower.host.handle,
              packed<2>("DPLS_SC").data(), topValues, zeros.data(), topLiquid(tower).data(), minusOnes.data(), 0);
}

}  // namespace
}  // namespace summary

void SUMFLS(const ColumnBlock& tower) {
    summary::writeFlashes(tower);
    summary::writeTopLiquid(tower);
}

}  // namespace tower
