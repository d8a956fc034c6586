// Start values of the rated trays: the vapour and liquid loads of each, and the host's rating for these loads.
#include "eo/index/rated_trays.h"
#include "eo/residuals/residuals.h"
#include "eo/transfer/start.h"
#include "host/engine/kts.h"
#include "host/hydraulics/szr_rating.h"

namespace tower::transfer {
namespace {

/// Mixes the vapour from below with the vapour of the stage's feeds.
void mixVapour(const Start& start, const RatedTray& tray) {
    const StreamNumbers vapour = start.stream(Streams::RatedVapour, tray.number);
    start.mix(vapour, start.enteringVapours(tray.stage),
              start.portion(Streams::Vapour, tray.vapourPressureStage).state);
    // This works on the mixed stream, so it has to follow the mixing.
    start.findTemperature(vapour, PhaseCode::Vapour);
}

/// Sets the flow of the liquid across a tray, which includes the draws from its stage.
void addDraws(const Start& start, const RatedTray& tray) {
    // IXLIQ_M holds only the liquid that runs on to the next stage, because setLeavingPhases
    // subtracts the draws. They are added back here: 90 running on and a draw of 10 load the tray
    // with 100.
    Real flow = start.x(IXLIQ_M, tray.stage);
    for (const Int draw : start.section.liquidDrawsFrom(tray.stage)) flow += start.x(IXLD_M, draw);
    start.x(IXTPLIQ_M, tray.number) = flow;
}

// Results of the host's property call for one phase. They start at 0 and are filled through the
// argument list.
struct Transport {
    Real molarMass = 0, density = 0, viscosity = 0, volumeFlow = 0, surfaceTension = 0;
};

/// Sets a tray's loads and properties. Mass and volume flows have no unit factors here.
void setLoads(const Start& start, const RatedSectionRecord& rated, Int t) {
    const Variables& x = start.x;
    const ColumnSection& section = start.section;
    Int mode = 0;
    KTS_GET_VQMOD(section.thermo()[Thermo::PropertyMethod], mode);
    Transport liquid, vapour;
    Real a = 0, b = 0, c = 0, d = 0;
    // Takes the results that aren't needed here. Many arguments share this buffer, so its contents
    // mean nothing after the call.
    Real* const s = start.properties.result(Properties::Scratch).data();
    SZR_HPTRAN(section.components(), section.componentList().data(), mode, mode, 0, 1, -1, 0, 0, -1, 0,
               x(IXTPLIQ_T, t), x(IXTPLIQ_P, t), &x(IXTPLIQ_X, t), x(IXTPLIQ_M, t), &x(IXTPLIQ_X, t), 0,
               x(IXTPVAP_T, t), x(IXTPVAP_P, t), &x(IXTPVAP_X, t), x(IXTPVAP_M, t), liquid.molarMass, a,
               liquid.viscosity, b, liquid.volumeFlow, liquid.surfaceTension, s, s, s, s, s, s, liquid.molarMass,
               a, liquid.density, liquid.viscosity, b, liquid.volumeFlow, liquid.surfaceTension, vapour.molarMass,
               c, vapour.density, vapour.viscosity, s, d, vapour.volumeFlow, s, s, s, s, s, s, s, s, s, s, s, s, s,
               s, s, s, s, s, s, s, s, s, s, s, s, s, s, s, 1);

    // Molar flow times molar mass, so 10 moles of molar mass 44 give 440.
    x(IXTPVAP_W, t) = x(IXTPVAP_M, t) * vapour.molarMass;
    x(IXTPVAP_D, t) = vapour.density;
    x(IXTPLIQ_W, t) = x(IXTPLIQ_M, t) * liquid.molarMass;
    x(IXTPLIQ_D, t) = liquid.density;
    x(IXTPLIQ_VS, t) = liquid.viscosity;
    x(IXTPLIQ_ST, t) = liquid.surfaceTension;
    // Only detailed ratings go on to the volume flows, molar masses and vapour viscosity below.
    if (!rated.detailed()) return;
    x(IXTPVAP_V, t) = vapour.volumeFlow;
    x(IXTPVAP_MW, t) = vapour.molarMass;
    x(IXTPVAP_VS, t) = vapour.viscosity;
    x(IXTPLIQ_V, t) = liquid.volumeFlow;
    x(IXTPLIQ_MW, t) = liquid.molarMass;
    // Reads the two mass flows from the variables, so they must be set first.
    SZR_HPARAM(liquid.density, vapour.density, x(IXTPLIQ_W, t), x(IXTPVAP_W, t), vapour.volumeFlow, x(IXTPFP, t),
               x(IXTPRVV, t));
}

}  // namespace

void startRatedTrays(const Start& start) {
    const Variables& x = start.x;
    const auto sections = start.section.ratedSections();
    for (Int s = 1; s <= sections.count(); ++s) {
        const Real* aeration = aerationOf(start.section, sections[s]);
        // The factor is 1 if the section has no aeration entry or its entry isn't given.
        x(IXTPA, s) = aeration && given(*aeration) ? *aeration : 1;
    }
    // A tray without its own vapour or liquid flow skips that step, but its loads and rating are
    // still calculated. The mixing and the draws come first because setLoads reads the
    // temperature, pressure, composition and flow of both phases.
    forEachRatedTray(start.section, [&](const RatedTray& tray) {
        if (tray.ownVapour) mixVapour(start, tray);
        if (tray.ownLiquidFlow) addDraws(start, tray);
        setLoads(start, tray.rating, tray.number);
        // The rating gets the whole vector of variables, not single loads, so the aeration factors
        // and this tray's loads must already be in it.
        const TrayRating<Real> rating = EQXTRT(start.section, x.index, tray.number, tray.ratedSection, x.all);
        x(IXTPDP, tray.number) = rating.pressureDrop;
        x(IXTPDPD, tray.number) = rating.dryPressureDrop;
        x(IXTPLH, tray.number) = rating.liquidHead;
    });
}

}  // namespace tower::transfer
