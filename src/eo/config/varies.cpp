/*
 * Translates a vary's code, with its stage or pumparound, into the number of the model variable
 * that it adjusts. The code selects a kind and a flow basis; the section's records then give the
 * position of the draw, heater or furnace item, and the index turns that into a variable number.
 * The result is 0 for an unknown code or a kind without a variable.
 */
#include "eo/config/varies.h"

#include <iterator>

#include "block/varies.h"
#include "eo/index/runbacks.h"

namespace tower {

Int DSPCVIDX(const ColumnSection& section, const SectionIndex& index, Int code, Int stage, Int pumparound) {
    if (code < 1 || code > std::ssize(varyTypes)) return 0;
    const VaryType type = varyType(code);
    // The item defaults to 1, which suits variables that occur once and, for stage arrays, means
    // the top stage.
    const auto of = [&](VariableArray array, Int item = 1) { return variableOf(index, array, item); };
    const auto flow = [&](VariableArray mole, VariableArray mass, VariableArray volume, Int item = 1) {
        return of(onBasis(type.basis, mole, mass, volume), item);
    };
    const auto liquidDraw = [&](Int draw) { return flow(IXLD_M, IXLD_W, IXLD_SV, draw); };
    // A reboiler whose duty leaves with a heat stream is a cooler in the model.
    const auto dutyOn = [&](Int j) {
        // If the stage has neither, the cooler's position 0 is passed on.
        return section.heaterOn(j) != 0 ? of(IXHEAT, section.heaterOn(j)) : of(IXCOOL, section.coolerOn(j));
    };
    const auto pumparounds = section.pumparounds();
    // Pumparound variables are stored by liquid draw, so the number is first translated into its
    // draw. A number outside the table gives draw 0 and never indexes a record.
    const Int pumped = pumparound >= 1 && pumparound <= pumparounds.count() ? pumparounds[pumparound].draw : 0;
    const FurnaceRecord& furnace = section.furnace();

    // Variables that the section lacks have the number 0, for example the reflux without a condenser.
    switch (type.kind) {
        case VaryKind::LiquidProduct:
            return liquidDraw(section.liquidProductOn(stage));
        case VaryKind::VapourProduct:
            return flow(IXVD_M, IXVD_W, IXVD_SV, section.vapourProductOn(stage));
        case VaryKind::Distillate:
            return flow(IXD_M, IXD_W, IXD_SV);
        case VaryKind::Reflux:
            return flow(IXRFL_M, IXRFL_W, IXRFL_SV);
        case VaryKind::Bottoms:
            // The stage argument is ignored: bottoms are the liquid product of the last stage.
            return liquidDraw(section.liquidProductOn(section.stages()));
        case VaryKind::RefluxRatio:
            return flow(IXRFL_RR_M, IXRFL_RR_W, IXRFL_RR_SV);
        case VaryKind::Runback:
            return EQXDRWVAR(section, index, stage).variable;
        case VaryKind::PumparoundFlow:
            return liquidDraw(pumped);
        case VaryKind::PumparoundDuty:
            return of(IXLDX_Q, pumped);
        case VaryKind::PumparoundTemperature:
            return of(IXLDX_T, pumped);
        case VaryKind::PumparoundChange:
            return of(IXLDX_DT, pumped);
        case VaryKind::FurnaceDuty:
            return of(IXFRN_Q);
        case VaryKind::FurnaceTemperature:
            // With a plain heater the furnace temperature is that of the vapour on the furnace's
            // stage; other types use the temperature of the furnace's feed.
            return furnace.type == Furnace::Heater ? of(IXVAP_T, furnace.stage) : of(IXFD_T, furnace.feed);
        case VaryKind::TopTemperature:
            return of(IXVAP_T);
        case VaryKind::StageDuty:
            return ownDutyOf(section, index, stage);
        case VaryKind::CondenserDuty:
            return ownDutyOf(section, index, 1);
        case VaryKind::ReboilerDuty:
            return dutyOn(section.stages());
        case VaryKind::FeedFlow:
            // A feed flow has no variable here and ends in the 0 below.
            break;
    }
    return 0;
}

}  // namespace tower
