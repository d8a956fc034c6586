#include "sequential/results/duties.h"

#include <algorithm>
#include <cmath>

#include "block/column_specs.h"
#include "block/vary_list.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/cu.h"
#include "host/pool.h"
#include "sequential/varied_heaters.h"

namespace tower {
namespace {

Real heatOfLiquid(const SolvedColumn& column, Int stage) {
    const TopStage& top = column.top();
    Real heat = column.liquid[stage] * column.liquidEnthalpy[stage];
    if (stage == 1 && top.waterPresent)
        heat += top.waterDissolved * column.liquidEnthalpy[1] +
                (top.waterToReflux + top.waterToProduct - top.waterDissolved) * top.waterEnthalpy;
    return heat;
}

Real heatRunningDown(const SolvedColumn& column, Int stage) {
    const Real heat = column.liquidRest(stage) * column.liquidLeavingEnthalpy(stage);
    return stage == 1 && column.top().waterPresent
               ? heat + column.top().waterToReflux * column.top().waterLeavingEnthalpy
               : heat;
}

/// Returns the heat that must be added to a stage to close its enthalpy balance.
Real missingHeat(const SolvedColumn& column, const SolvedConnections& connections, Int section, Int stage) {
    const Real leaving = heatOfLiquid(column, stage) + column.vapour[stage] * column.vapourEnthalpy[stage];
    Real entering = column.tower.rwork(FeedEnthalpy)[stage] + connections.heatTo(stage);
    if (stage > column.sections.first(section)) entering += heatRunningDown(column, stage - 1);
    if (stage < column.sections.last(section))
        entering += column.vapourRest(stage + 1) * column.vapourEnthalpy[stage + 1];
    return leaving - entering;
}

bool negligible(Real duty) {
    return std::abs(duty) <= zeroTolerance();
}

Real heatInlet(const ColumnBlock& tower, Int inlet) {
    if (!given(inlet) || inlet <= tower.materialFeeds()) return 0;
    return orZero(tower.rwork(HeatInletDuty)[inlet - tower.materialFeeds()]);
}

/// Whether a design specification varies the duty of a connection, directly or by its return temperature.
bool variesHeater(const BlockInput& tower, Int connection) {
    const VaryList varies(tower);
    for (Int i = 1; i <= varies.count; ++i) {
        const VaryKind kind = varies.type(i).kind;
        if (varies.pumparounds[i] == connection &&
            (kind == VaryKind::PumparoundDuty || kind == VaryKind::PumparoundTemperature ||
             kind == VaryKind::PumparoundChange))
            return true;
    }
    return false;
}

/// Whether a connection has taken the duty of its return stage.
bool hasStageDuty(const ColumnBlock& tower, Int connection) {
    return usesStageHeater(tower, connection) && tower.reals(ConnectionDutyResult)[connection] != 0;
}

/// Returns the duty that leaves a main-column stage: the duty of its heat inlets minus the duty used there.
Real leavingDuty(const ColumnBlock& tower, Int stage) {
    Real supplied = 0;
    for (Int i = tower.materialFeeds() + 1; i <= tower.host.inlets; ++i)
        if (tower.ints(FeedStage)[i] == stage) supplied += heatInlet(tower, i);
    return supplied - equipmentDuty(tower, 1, stage);
}

/// Whether the duty of a main-column stage leaves through the heat outlet of a pumparound.
bool leavesWithPumparound(const ColumnBlock& tower, Int stage) {
    for (Int p = 1; p <= tower.count(Pumparounds); ++p)
        if (tower.ints(ToStage)[p] == stage && tower.given(PumparoundHeatOutlet, p) && hasStageDuty(tower, p))
            return true;
    return false;
}

/// Returns the duty of a section's last stage. For a section with one stage, it is in the condenser's list.
Real bottomDuty(const BlockInput& tower, Int section) {
    return equipmentDuty(tower, section, tower.sections().last(section));
}

}  // namespace

void storeDuties(const SolvedColumn& column, const SolvedConnections& connections) {
    const ColumnBlock& tower = column.tower;
    const auto duty = tower.rwork(StageHeat);
    const auto varied = tower.iwork(DutyFlag), kinds = tower.stageKinds(),
               topReturn = tower.iworkAt(CU_NTCM22[Ntcm22::TopReturn]);

    for (Int k = 1; k <= column.sections.count(); ++k) {
        const Int top = column.sections.first(k), bottom = column.sections.last(k);
        const Int code = tower.ints(ColumnSpecCode)[k];
        for (Int stage = top; stage <= bottom; ++stage) {
            // The balance determines the duty of an end stage, unless this duty is specified or a pumparound
            // replaces the condenser. It also determines a duty that the solver varies to meet a temperature, a
            // liquid flow or a design specification.
            if (stage == top && topReturn[k] != 0) continue;
            const bool result = kinds[stage] != StageKind::HeatGiven ||
                                (stage == top && !specifies(code, ColumnSpec::Q1)) ||
                                (stage == bottom && stage != top && !specifies(code, ColumnSpec::QNT));
            if (!result && varied[stage] == 0) continue;
            const Real found = missingHeat(column, connections, k, stage);
            // If only the heater of a pumparound was varied, a difference within the solver's tolerance doesn't
            // change the duty of the stage.
            const Real throughput = std::abs(column.liquid[stage] * column.liquidEnthalpy[stage]) +
                                    std::abs(column.vapour[stage] * column.vapourEnthalpy[stage]);
            if (!result && varied[stage] == VariedDuty::OfPumparound &&
                std::abs(found - duty[stage]) < 1e-7 * throughput)
                continue;
            duty[stage] = found;
        }
        tower.reals(CondenserDuty)[k] = k == 1 && tower.integer(CondenserType) == Condenser::None ? 0 : duty[top];
        tower.reals(ReboilerDuty)[k] = bottom > top ? duty[bottom] : missingReal();
    }
    for (Int stage = 1; stage <= column.stages; ++stage) {
        tower.reals(StageDuty)[stage] = negligible(duty[stage]) ? missingReal() : duty[stage];
        varied[stage] = 0;
    }
}

Real equipmentDuty(const BlockInput& tower, Int section, Int stage) {
    const Sections sections = tower.sections();
    if (stage == sections.first(section))
        return orZero(tower.reals(CondenserDuty)[section]) + orZero(tower.reals(SubcoolingDuty)[section]);
    return orZero(stage == sections.last(section) ? tower.reals(ReboilerDuty)[section]
                                                  : tower.reals(StageDuty)[stage]);
}

bool usesStageHeater(const ColumnBlock& tower, Int connection) {
    return tower.ints(ConnectionSpec)[connection] == ConnectionGiven::Flow &&
           !tower.given(ConnectionDuty, connection) && !tower.given(ConnectionHeatInlet, connection) &&
           !variesHeater(tower, connection);
}

Real STGDUTY(const ColumnBlock& tower, Int outlet) {
    if (const Int stage = tower.ints(ProductStage)[outlet]; given(stage) && stage <= tower.integer(Stages))
        return leavesWithPumparound(tower, stage) ? 0 : leavingDuty(tower, stage);

    const Int strippers = tower.count(Strippers);
    if (const Int s = positionIn(tower.ints(StripperHeatOutlet), strippers, outlet); s != 0)
        return heatInlet(tower, tower.ints(StripperHeatInlet)[s]) - bottomDuty(tower, s + 1);
    if (const Int p = positionIn(tower.ints(PumparoundHeatOutlet), tower.count(Pumparounds), outlet); p != 0) {
        if (hasStageDuty(tower, p)) return leavingDuty(tower, tower.ints(ToStage)[p]);
        return heatInlet(tower, tower.ints(PumparoundHeatInlet)[p]) - orZero(tower.reals(ConnectionDutyResult)[p]);
    }
    if (const Int s = positionIn(tower.ints(StripperReturnHeatOutlet), strippers, outlet); s != 0) {
        const Int connection = stripperConnection(tower, ConnectionKind::StripperBottoms, s);
        return heatInlet(tower, tower.ints(StripperReturnHeatInlet)[s]) -
               (connection > 0 ? orZero(tower.reals(ConnectionDutyResult)[connection]) : 0);
    }
    return 0;
}

void writeHeatOutlets(const ColumnBlock& tower) {
    for (Int o = tower.materialProducts() + 1; o <= tower.host.outlets; ++o)
        poolReal(tower.iwork(OutletVector)[o]) = STGDUTY(tower, o);
}

void writeHeatInlets(const ColumnBlock& tower) {
    const auto duties = tower.rwork(HeatInletDuty);
    for (Int i = 1; i <= tower.host.heatInlets; ++i)
        poolReal(tower.iwork(InletVector)[tower.materialFeeds() + i]) = duties[i];
}

}  // namespace tower
