// The host's flashes, calculated with the property model. The work area keeps the results of the last successful
// VLQ_FLASH or VLQ_XFLASH.
#include <algorithm>

#include "block/words/results.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/parts.h"
#include "devhost/host/strict.h"
#include "host/hdb.h"
#include "host/streams/properties.h"
#include "host/streams/xst.h"

namespace devhost {

namespace {

/// Status codes of a flash. None of them is a value that VLQ_FLSTAT returns.
enum FlashStatus : Int { Good = 70, NotConverged = 71, EndsBlock = 72 };

// Turns the model's result into a status, after the failures that a test may have asked for.
// Planned good flashes are counted down first and keep the model's own result; only then do
// planned failures replace it. With 2 good and 1 failing, the third call fails whatever the model
// found, and the fourth follows the model again.
Int finish(bool converged) {
    strict::require(strict::openBrackets() > 0, "a flash outside a property bracket");
    if (answers().goodFlashes > 0) {
        --answers().goodFlashes;
    } else if (answers().failingFlashes > 0) {
        --answers().failingFlashes;
        return answers().flashEndsBlock ? EndsBlock : NotConverged;
    }
    return converged ? Good : NotConverged;
}

/// Returns the amounts of all the flowsheet's components, which are 0 except for the listed ones.
std::vector<double> spread(const Int* list, Int components, const Real* fractions) {
    // Starts from zeros so that unlisted components take no part in the flash. The listed numbers
    // count from 1 and aren't checked, so they must lie within the model's components; if one is
    // repeated, its last fraction counts.
    std::vector<double> z(model().size(), 0.0);
    for (Int i = 0; i < components; ++i) z[list[i] - 1] = fractions[i];
    return z;
}

// The reverse of spread(): picks the listed components, in the order of the list, from values for
// all components.
void gather(const std::vector<double>& all, const Int* list, Int components, Real* fractions) {
    for (Int i = 0; i < components; ++i) fractions[i] = all[list[i] - 1];
}

/// Returns whether free water is possible. The library passes the number of the water component, or 0 if the
/// column has no water.
FreeWater freeWater(Int water) {
    // Only the range of the number is tested; it isn't compared with the model's own water
    // component.
    return water >= 1 && water <= model().size() ? FreeWater::Yes : FreeWater::No;
}

// Adds the start of the Real work area, which is an offset, and the array's place in it, which
// counts from 1. An offset of 100 and a place of 4 give HDB_PLEX[103]. The pointer is valid only
// after layOutComponents() has laid out the area.
Real* streamWork(tower::StreamWork place) {
    return reinterpret_cast<Real*>(HDB_PLEX + HDB_STWKWK[tower::StreamWorkInt::Reals] + XST_STWORK[place] - 1);
}

/// Stores the results of a flash in the work area, for the listed components.
void publish(const FlashResult& flash, const std::vector<Int>& list) {
    using tower::StreamWork;
    using enum tower::StreamWorkReal;
    const Int n = static_cast<Int>(list.size());
    // The list keeps the library's numbers from 1, whereas the compositions in the result are
    // indexed from 0.
    const auto component = [&](Int i) { return list[i] - 1; };
    HDB_STWKWK[tower::StreamWorkInt::FlashComponents] = n;
    std::ranges::copy(
        list, HDB_PLEX + HDB_STWKWK[tower::StreamWorkInt::Integers] + XST_STWORK[StreamWork::FlashComponents] - 1);
    for (Int i = 0; i < n; ++i) {
        const Real hydrocarbon = flash.x[component(i)];
        const bool isWater = static_cast<int>(component(i)) == model().water();
        streamWork(StreamWork::FlashHydrocarbon)[i] = hydrocarbon;
        streamWork(StreamWork::FlashVapour)[i] = flash.y[component(i)];
        // Composition of both liquids together: the hydrocarbon liquid weighted with its share,
        // plus the free water as the rest. With a share of 0.8 and 0.01 water dissolved in the
        // hydrocarbon, the water entry is 0.8 * 0.01 + 0.2 = 0.208.
        streamWork(StreamWork::FlashLiquid)[i] =
            flash.hydrocarbonLiquid * hydrocarbon + (isWater ? 1 - flash.hydrocarbonLiquid : 0);
    }
    HDB_STWKWK[FlashTemperature] = flash.T;
    HDB_STWKWK[FlashPressure] = flash.P;
    HDB_STWKWK[FlashVapourFraction] = flash.vapourFraction;
    HDB_STWKWK[FlashHydrocarbonShare] = flash.hydrocarbonLiquid;

    // Marked as missing first, so that a phase which doesn't exist now can't show the enthalpy of
    // an earlier flash.
    for (const auto word :
         {FlashLiquidEnthalpy, FlashVapourEnthalpy, FlashHydrocarbonEnthalpy, FlashWaterEnthalpy})
        HDB_STWKWK[word] = tower::missingReal();
    if (flash.vapourFraction > 0) HDB_STWKWK[FlashVapourEnthalpy] = vapourEnthalpy(model(), flash.y, flash.T);
    if (flash.vapourFraction < 1) {
        const Real share = flash.hydrocarbonLiquid;
        const Real hydrocarbon = liquidEnthalpy(model(), flash.x, flash.T);
        // The model is asked for water only if there is free water, because otherwise the
        // flowsheet may have no water component to index.
        const Real water = share < 1 ? model().liquidEnthalpy(model().water(), flash.T) : 0;
        // The mean of the two liquids by share: 0.75 of -200 and 0.25 of -280 give -220. The
        // separate enthalpies below are stored only for a liquid that is present.
        HDB_STWKWK[FlashLiquidEnthalpy] = share * hydrocarbon + (1 - share) * water;
        if (share > 0) HDB_STWKWK[FlashHydrocarbonEnthalpy] = hydrocarbon;
        if (share < 1) HDB_STWKWK[FlashWaterEnthalpy] = water;
    }
}

}  // namespace

}  // namespace devhost

using namespace devhost;

// Flashes a stream in place. Its first n words are the component flows, which are copied before
// anything is written. If the flash fails, only the status is set: the stream and the work area
// keep their former contents.
void VLQ_FLASH(Real* stream, const Int&, const Int*, const Int*, const Int* options, const Int& kind,
               const Int& phaseCode, const Int& onePhase, const Int& iterationLimit, const Real& tolerance,
               const Real& first, const Real& second, const Real&, const Int&, const Int&, const Int&, const Int&,
               Real*, Int*, Int& status) {
    using enum tower::StreamWord;
    const Int n = model().size();
    const auto tail = [&](tower::StreamWord word) { return streamWord(stream, word); };
    const std::vector<double> flows(stream, stream + n);
    const FreeWater water = phaseCode >= tower::FlashPhases::WithFreeWater ? FreeWater::Yes : FreeWater::No;
    // Recorded before the calculation, so the calls of failing flashes are noted too.
    calls::record("VLQ_FLASH", kind, phaseCode, first, second, onePhase, iterationLimit, tolerance, options[0]);
    FlashResult flash;
    // A stream without flow isn't flashed, which also keeps the division by the total flow below
    // from dividing by 0. Its status then comes from a FlashResult as constructed, as for a kind
    // that none of the branches handles.
    if (tail(TotalFlow) > 0) {
        if (kind == tower::FlashKind::PressureAndDuty) {
            // The product with the molar mass turns the enthalpy from a mass basis into a molar
            // one, and the duty is spread over the total flow. For example, -50 * 20 + 3000 / 10 =
            // -700.
            const Real enthalpy = tail(Enthalpy) * tail(MolarMass) + second / tail(TotalFlow);
            flash = flashPH(model(), flows, first, enthalpy, water);
        } else if (kind == tower::FlashKind::TemperatureAndPressure) {
            // For this kind first is the temperature and second the pressure; for the other two
            // kinds first is the pressure.
            flash = flashTP(model(), flows, first, second, water);
        } else if (kind == tower::FlashKind::PressureAndVapourFraction) {
            flash = flashPV(model(), flows, first, second, water);
        }
    }
    status = finish(flash.converged);
    if (status != Good) return;
    describeState(stream, flash);
    // Only components that are present are published, so flows of 2, 0 and 5 give the list 1, 3.
    std::vector<Int> list;
    for (Int c = 1; c <= n; ++c)
        if (stream[c - 1] > 0) list.push_back(c);
    publish(flash, list);
}

Int VLQ_FLSTAT(const Int& mode, const Int& status) {
    strict::require(strict::openBrackets() > 0, "VLQ_FLSTAT outside a property bracket");
    // The results of this function, 0 and 1, lie outside 70 to 72, so a caller that passes one of
    // them back instead of a status is noticed.
    strict::require(status >= Good && status <= EndsBlock, "VLQ_FLSTAT: not the status of a flash");
    // Mode 3 asks whether the block must end, any other mode whether the flash failed.
    // NotConverged gives 0 in mode 3 and 1 otherwise; EndsBlock gives 1 in both.
    return mode == 3 ? status == EndsBlock : status != Good;
}

// Finds the temperature at which a phase just starts to form. At the dew point the vapour is given
// and the liquid is returned; for any other kind the liquid is given and the vapour is returned. A
// failed flash leaves the temperature and both compositions alone, and even a successful one
// doesn't touch the work area.
void VLQ_WFLASH(const Int& kind, Real& temperature, const Real& pressure, const Int& components, const Int* list,
                Real* liquid, Real* vapour, const Int& water, const Int&, const Real&, Int& status) {
    constexpr Int dew = 1;
    const std::vector<double> z = spread(list, components, kind == dew ? vapour : liquid);
    // A vapour fraction of 1 stands for the dew point and 0 for the bubble point.
    const FlashResult flash = flashPV(model(), z, pressure, kind == dew ? 1 : 0, freeWater(water));
    status = finish(flash.converged);
    if (status != Good) return;
    temperature = flash.T;
    if (kind == dew)
        gather(flash.x, list, components, liquid);
    else
        gather(flash.y, list, components, vapour);
}

// Flashes a feed given as a component list. In mode 2 the temperature is an input; in any other
// mode the enthalpy is used instead and the temperature is only a result. The results are written
// only after a good flash.
void VLQ_XFLASH(const Int& mode, const Int& components, const Int* list, const Real* feed, Real* liquid,
                Real* vapour, Real*, Real*, const Int&, const Real&, const Int& water, const Real& pressure,
                const Real& enthalpy, Real& temperature, Real& vapourFraction, Real& hydrocarbonFraction,
                const Int&, Int& status) {
    constexpr Int temperatureAndPressure = 2;
    const std::vector<double> z = spread(list, components, feed);
    const FlashResult flash = mode == temperatureAndPressure
                                  ? flashTP(model(), z, temperature, pressure, freeWater(water))
                                  : flashPH(model(), z, pressure, enthalpy, freeWater(water));
    status = finish(flash.converged);
    if (status != Good) return;
    temperature = flash.T;
    vapourFraction = flash.vapourFraction;
    hydrocarbonFraction = flash.hydrocarbonLiquid;
    gather(flash.x, list, components, liquid);
    gather(flash.y, list, components, vapour);
    // The whole list is published, including components with no feed, so the work area has the
    // caller's order and length. VLQ_FLASH leaves such components out.
    publish(flash, {list, list + components});
}
