// The flows to and from each stage of a solved column, for sizing, rating and targeting.
//
// The loads of a tray are the liquid that leaves it, draws included, and the vapour that enters it: from the stage
// below, with feeds, and with returning streams. This vapour hasn't passed the tray yet, so it has the pressure of
// the stage below.
#pragma once

#include <span>
#include <vector>

#include "devhost/thermo/flash.h"
#include "host/types.h"

namespace devhost {

/// Lists by stage, feed or connection, from 0. Stage numbers in the lists run through all sections, from 1.
struct SolvedColumn {
    struct OfPhase {
        const Real *flow, *draw;
        const Real* fractions;  // the stage index changes fastest; in the fractions below, the component index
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

/// Lists with the states in which streams enter their stages.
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

/// Calculates the loads. SZR_TPERR reports an error if a vapour isn't lighter than its liquid.
void findLoads(const SolvedColumn& column, const LoadLists& to);

}  // namespace devhost
