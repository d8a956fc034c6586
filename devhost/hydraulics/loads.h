// What flows onto and off each stage of a solved column, for sizing, rating and targeting.
//
// A tray carries the liquid that leaves it, draws included, and the vapour that reaches it: from the stage below,
// with feeds, and with streams that return to it. That vapour has not passed the tray yet, so it has the pressure
// of the stage below.
#pragma once

#include <span>
#include <vector>

#include "devhost/thermo/flash.h"
#include "host/types.h"

namespace devhost {

/// Lists by stage, feed or connection, from 0. Where they hold a stage, it is numbered through all sections
/// from 1.
struct SolvedColumn {
    struct OfPhase {
        const Real *flow, *draw;
        const Real* fractions;  // component by component; the other two go stream by stream
        const Int* feedStage;
        const Real *feedFractions, *feedEnthalpy, *returnFractions;
    };

    std::span<const Int> sectionStages;
    Int components;
    const Int* componentList;
    const Real *temperature, *pressure;
    Int feeds;
    const Real *feedFlow, *feedVapourShare, *feedTemperature, *feedPressure;
    std::span<const Int> returnStage;
    const Real *returnFlow, *returnVapourShare, *returnTemperature;
    OfPhase liquid, vapour;
};

/// The states in which streams arrive on their stages, as such lists.
struct Arrivals {
    std::vector<Real> vapourShare, temperature, pressure, liquid, vapour;

    void add(const FlashResult& state);
};

/// The lists that describe one stream of each stage or feed.
struct StreamLists {
    Real *mass, *volume, *density, *viscosity, *molarMass, *surfaceTension = nullptr;
};

struct LoadLists {
    StreamLists liquidFrom, liquidTo, vapourFrom, vapourTo, fedLiquid, fedVapour;
    Real *vapourToTemperature, *vapourToMoles, *vapourToFractions, *flowParameter, *reducedVapour;
    Real *fedLiquidMoles, *fedVapourMoles, *fedTemperature, *fedPressure;
};

/// A vapour that is as dense as its liquid is noted in SZR_TPERR.
void findLoads(const SolvedColumn& column, const LoadLists& to);

}  // namespace devhost
