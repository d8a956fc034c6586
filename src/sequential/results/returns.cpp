/*
 * Finds the state in which each connection's stream leaves its stage and returns to the column,
 * and stores it in the column block's result lists. For each connection, findReturns runs
 * storeDraw before findTemperature, because the heater step divides the duty by the flow that
 * storeDraw may fill in. One list of taken stages is shared by the whole pass, so that a stage
 * heater's duty goes to one connection only. writeConnectionStreams and storeVariedReturns read
 * the stored temperatures, duties and phases, so these must be in place before they run.
 */
#include "sequential/results/returns.h"

#include <cmath>

#include "block/connections.h"
#include "block/furnace.h"
#include "block/products.h"
#include "block/requests.h"
#include "block/vary_list.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "host/cu.h"
#include "host/ku.h"
#include "host/pool.h"
#include "host/streams/flash.h"
#include "host/streams/flash_message.h"
#include "host/streams/properties.h"
#include "sequential/results/duties.h"
#include "sequential/results/outlet_place.h"
#include "sequential/results/product_state.h"
#include "sequential/varied_heaters.h"

namespace tower {
namespace {

/// Phases of a connection's stream.
struct Flashed {
    // flash() overwrites both with the feed, so compositions set by a caller don't serve as
    // estimates.
    Fractions liquid, vapour;
    Real temperature = missingReal();
    Real vapourFraction = missingReal();
    // The default of 1 means no free water, so a stream that skips the flash gets no water portion
    // in molarState.
    Real hydrocarbonShare = 1;  // of the liquid
};

/// Flashes a connection's stream. `found` contains estimates before the flash and results after it. Returns false
/// if the flash fails.
bool flash(const SolvedColumn& column, Int kind, const Fractions& feed, Real pressure, Real enthalpy,
           Flashed& found) {
    // The work arrays grow with the number of components: for 10 components they have 146 and 324
    // elements.
    const auto n = feed.size();
    std::vector<Real> work1(11 * n + 36), work2((n + 8) * (n + 8));
    found.liquid = found.vapour = feed;
    Int status = 0;
    // The kind decides which conditions hold. heat() gives pressure and enthalpy and gets the
    // temperature back; molarState() gives temperature and pressure and passes a missing enthalpy.
    VLQ_XFLASH(kind, column.components, column.tower.componentList().data(), feed.data(), found.liquid.data(),
               found.vapour.data(), work1.data(), work2.data(), CU_NTCOL2[Ntcol2::FlashIterations],
               CU_NTCOL3[Ntcol3::FlashTolerance], CU_NTCM14[Ntcm14::WaterComponent], pressure, enthalpy,
               found.temperature, found.vapourFraction, found.hydrocarbonShare, simulationLevel() - 2, status);
    return !flashFailed(status);
}

// Pumparounds have the lowest connection numbers. With two pumparounds, connection 2 is reported
// as a pumparound and connection 3 as a connecting stream, unless anyConnection asks for the
// general wording.
void reportFailure(const SolvedColumn& column, Int connection, bool anyConnection) {
    const bool pumparound = !anyConnection && connection <= column.tower.count(Pumparounds);
    flashMessage("UDL14B", 3, 4,
                 {pumparound ? "TEMPERATURE DETERMINATION FOR PUMPAROUND"
                             : "TEMPERATURE DETERMINATION FOR CONNECTING STREAM ",
                  connection, " FAILED."});
}

/// Whether standard volumes are meaningful: some component has one, and not all components are gases at 60 F.
bool hasStandardVolume(const ColumnBlock& tower) {
    // 60 F in kelvin: (60 - 32) / 1.8 + 273.15.
    constexpr Real standardTemperature = 288.705556;
    Int gases = 0;
    bool known = false;
    for (Int c = 1; c <= tower.columnComponents; ++c) {
        const Int component = tower.componentList()[c];
        const Real boiling = poolReal(HDB_IPOFF1[ComponentTable::BoilingTemperature] + component);
        // A component without a boiling temperature doesn't count as a gas. If two of three
        // components boil below the limit and the third has no boiling temperature, volumes are
        // still stored, provided that one component has a volume mark.
        gases += given(boiling) && boiling < standardTemperature ? 1 : 0;
        known = known || given(poolReal(HDB_IPOFF1[ComponentTable::VolumeMark] + component));
    }
    return known && gases < tower.columnComponents;
}

/// A connection between the stage that it leaves and the stage where it returns.
class Return {
  public:
    Return(const SolvedColumn& column, Int connection)
        : column_(column),
          tower_(column.tower),
          p_(connection),
          from_(column.sections.global(tower_.ints(FromSection)[p_], tower_.ints(FromStage)[p_])),
          vapour_(tower_.ints(ConnectionPhase)[p_] == Phase::Vapour) {}

    Int from() const { return from_; }
    bool vapour() const { return vapour_; }
    // Uses the liquid leaving the stage, not the liquid on it, so decanted or drawn water isn't
    // included. The temperature and enthalpy below make the same choice, so that all three
    // describe one stream.
    Fractions drawn() const { return vapour_ ? column_.vapourOf(from_) : column_.liquidLeaving(from_); }
    Real drawTemperature() const {
        return vapour_ ? column_.vapourTemperature[from_] : column_.liquidLeavingTemperature(from_);
    }
    Real drawEnthalpy() const {
        return vapour_ ? column_.vapourEnthalpy[from_] : column_.liquidLeavingEnthalpy(from_);
    }

    void storeDraw(bool standardVolume) const;
    void findTemperature(std::vector<bool>& heaterTaken) const;

  private:
    // Returns a reference into the block's list. The const methods of this class therefore still
    // change stored results, and later steps see each assignment at once.
    Real& result(RealList list) const { return tower_.reals(list)[p_]; }
    void setRows(const Fractions& liquid, const Fractions& vapour) const;
    bool setGivenTemperature() const;
    Real takeStageHeater(std::vector<bool>& taken) const;
    Real heat(Real duty) const;

    // Members are initialized in the order of declaration. from_ and vapour_ read the three
    // members above them, so keep them last.
    const SolvedColumn& column_;
    const ColumnBlock& tower_;
    Int p_;
    Int from_;
    bool vapour_;
};

void Return::setRows(const Fractions& liquid, const Fractions& vapour) const {
    // The rows of all connections follow each other in one list that counts from 1. With 5
    // components, connection 3 has elements 11 to 15.
    const Int before = (p_ - 1) * column_.components;
    for (Int c = 1; c <= column_.components; ++c) {
        tower_.reals(ConnectionLiquidFraction)[before + c] = liquid[c - 1];
        tower_.reals(ConnectionVapourFraction)[before + c] = vapour[c - 1];
    }
}

void Return::storeDraw(bool standardVolume) const {
    const Fractions z = drawn(), none(z.size(), 0);
    // The drawn stream has one phase, and the other row is set to zeros. heat() replaces both rows
    // if its flash succeeds.
    setRows(vapour_ ? none : z, vapour_ ? z : none);
    const Phases phases = Phases::ofStage(tower_, from_);
    Real& flow = result(ConnectionFlow);
    // A missing flow means that the connection takes all that the side draws leave. The reference
    // stores this flow in the block, where heat() and connectionState() read it.
    if (!given(flow)) flow = vapour_ ? column_.vapourRest(from_) : column_.liquidRest(from_);
    result(ConnectionDrawPressure) = column_.pressure[from_];
    result(ConnectionReturnVapour) = vapour_ ? 1 : 0;
    result(ConnectionMassFlow) = flow * phases.molarMass(z);
    result(ConnectionVolumeFlow) = standardVolume ? flow * phases.standardVolume(z) : missingReal();
    // Clears a value from an earlier pass, since a connection that isn't flashed gets no new one.
    result(ConnectionBubbleTemperature) = missingReal();
    // A duty of 100 on a flow of 20 adds 5 to the molar enthalpy. Without flow the duty is left
    // out, which avoids a division by zero. findTemperature replaces this value if it flashes the
    // stream or finds no duty.
    result(ConnectionReturnEnthalpy) = drawEnthalpy() + (flow != 0 ? result(ConnectionDutyResult) / flow : 0);
}

/// Sets the return temperature if it or a temperature change is given, and returns whether it is known. A varied
/// temperature keeps its solved value; after the host's simultaneous solve, every temperature does.
bool Return::setGivenTemperature() const {
    const Int varied = tower_.iworkAt(CU_NTCM27[Ntcm27::DutyVaryKind])[p_];
    Real& temperature = result(ConnectionReturnTemperature);
    // Copying the specified value, even a missing one, removes the result of an earlier pass.
    // Otherwise that old temperature would pass the test below as if it were given.
    if (!wantsEquations() && varied != static_cast<Int>(VariedHeater::Temperature))
        temperature = result(ConnectionGivenTemperature);
    if (given(temperature)) return true;
    const Real change = result(ConnectionGivenChange);
    // A change counts from the draw temperature: a draw at 400 with a change of -30 returns at
    // 370. A given temperature has priority over a change.
    if (given(change)) temperature = drawTemperature() + change;
    return given(change);
}

/// Returns the duty of the stage where the connection returns, and marks it as taken: only the first connection to
/// a stage gets it. A furnace heats the feed, so its stage has no duty for a connection.
Real Return::takeStageHeater(std::vector<bool>& taken) const {
    // The block numbers stages within their section, while the taken list and the furnace stage
    // use global numbers.
    const Int section = tower_.ints(ToSection)[p_],
              stage = column_.sections.global(section, tower_.ints(ToStage)[p_]);
    const bool furnace =
        furnaceGiven(tower_) && tower_.integer(FurnaceType) == Furnace::Heater && stage == furnaceStage(tower_);
    // A duty of 0 makes findTemperature return the stream in its drawn state.
    if (taken[stage] || furnace) return 0;
    taken[stage] = true;
    return equipmentDuty(tower_, section, stage);
}

/// Finds the phases after the heater. Returns their temperature, or a missing value if the flash fails.
Real Return::heat(Real duty) const {
    const Real flow = result(ConnectionFlow), pressure = column_.pressure[from_];
    const Real enthalpy = drawEnthalpy() + (flow != 0 ? duty / flow : 0);
    result(ConnectionReturnEnthalpy) = enthalpy;
    Flashed found;
    // The draw temperature is the first estimate, as the heater often changes it only in part.
    found.temperature = drawTemperature();
    if (!flash(column_, FlashKind::PressureAndDuty, drawn(), pressure, enthalpy, found)) {
        // The second attempt drops this estimate and whatever the failed flash left behind. If it
        // fails too, the rows still contain the drawn stream from storeDraw.
        found = {};
        if (!flash(column_, FlashKind::PressureAndDuty, drawn(), pressure, enthalpy, found)) {
            result(ConnectionReturnVapour) = missingReal();
            return missingReal();
        }
    }
    result(ConnectionBubbleTemperature) = found.temperature;
    result(ConnectionReturnVapour) = found.vapourFraction;
    setRows(found.liquid, found.vapour);
    if (found.vapourFraction <= 0) return found.temperature;
    Fractions whole = drawn();  // use the whole stream's bubble point, not the remaining liquid's
    Int status = 0;
    // setRows has already copied the phases, so this call can overwrite found.vapour without
    // changing the stored rows. The function still returns the temperature after the heater, not
    // the bubble point.
    VLQ_WFLASH(2, result(ConnectionBubbleTemperature), pressure, column_.components, tower_.componentList().data(),
               whole.data(), found.vapour.data(), CU_NTCM14[Ntcm14::WaterComponent],
               CU_NTCOL2[Ntcol2::FlashIterations], CU_NTCOL3[Ntcol3::FlashTolerance], status);
    return found.temperature;
}

void Return::findTemperature(std::vector<bool>& heaterTaken) const {
    Real& temperature = result(ConnectionReturnTemperature);
    Real& duty = result(ConnectionDutyResult);
    // With a known temperature, heat() only supplies phases and enthalpy, and its returned
    // temperature is dropped. The sign test selects duties that can form a second phase: a liquid
    // with a duty of 5 or a vapour with -5 is flashed, but a liquid with -5 keeps the single phase
    // from storeDraw.
    if (setGivenTemperature()) {
        // The temperature is known, but the phases must still be found.
        if (given(duty) && (vapour_ ? -duty : duty) > zeroTolerance()) heat(duty);
    } else {
        // This must come before the duty test, because it replaces the stored duty with that of
        // the stage or with 0.
        if (usesStageHeater(tower_, p_)) duty = takeStageHeater(heaterTaken);
        if (std::abs(duty) > zeroTolerance()) {
            temperature = heat(duty);
            if (!given(temperature)) reportFailure(column_, p_, false);
        } else {
            temperature = drawTemperature();
            result(ConnectionReturnEnthalpy) = drawEnthalpy();
        }
    }
    // After a failed flash the temperature is missing, and so is the change.
    result(ConnectionTemperatureChange) = given(temperature) ? temperature - drawTemperature() : missingReal();
}

/// Returns the molar properties of a connection's stream, which may have vapour, hydrocarbon liquid and free
/// water.
PhaseState molarState(const SolvedColumn& column, Int p, const Return& connection, Real temperature, Real vapour) {
    const Phases phases = Phases::ofStage(column.tower, connection.from());
    const Fractions z = connection.drawn();
    const Real pressure = column.pressure[connection.from()];
    const bool hasVapour = vapour > zeroTolerance(), hasLiquid = 1 - vapour > zeroTolerance();
    // Both phases start as the whole stream, so a stream with a single phase needs no flash.
    Flashed found{z, z};
    if (hasVapour && hasLiquid) {
        found.temperature = temperature;
        if (!flash(column, FlashKind::TemperatureAndPressure, z, pressure, missingReal(), found))
            reportFailure(column, p, true);
    }

    Portion all;
    // The portions add up to one mole. With a vapour fraction of 0.4 and a hydrocarbon share of
    // 0.9, they are 0.4 vapour, 0.54 hydrocarbon liquid and 0.06 water. The split uses the vapour
    // argument, not the fraction from the flash, which supplies the compositions and the
    // hydrocarbon share.
    const auto add = [&](Real flow, const PhaseState& state) { all = all + Portion{flow, state, 0}; };
    if (hasVapour) add(vapour, phases.vapour(temperature, pressure, found.vapour));
    if (hasLiquid) {
        const Real liquid = 1 - vapour, water = 1 - found.hydrocarbonShare;
        add(liquid * found.hydrocarbonShare, phases.liquid(temperature, pressure, found.liquid));
        if (water >= zeroTolerance())
            add(liquid * water, Phases::ofWater(column.tower).liquid(temperature, pressure, {1.0}));
    }
    return all.molar;
}

/// Returns the stream of a connection, upstream or downstream of its heater.
ProductState connectionState(const SolvedColumn& column, Int p, bool draw) {
    const ColumnBlock& tower = column.tower;
    const Return connection(column, p);
    const Fractions z = connection.drawn();
    const Real vapour = draw ? (connection.vapour() ? 1 : 0) : tower.reals(ConnectionReturnVapour)[p];
    const Real temperature = draw ? connection.drawTemperature() : tower.reals(ConnectionReturnTemperature)[p];
    Portion matter{tower.reals(ConnectionFlow)[p], {}, Phases::ofStage(tower, connection.from()).molarMass(z)};
    // The full state can need another flash, so it is found only when entropy is wanted and both
    // values are known.
    if (wantsEntropy() && given(temperature) && given(vapour))
        matter.molar = molarState(column, p, connection, temperature, vapour);
    // Replaces the enthalpy from molarState with the stored one, so that the stream agrees with
    // the duty and flow used for the connection.
    matter.molar.enthalpy = draw ? connection.drawEnthalpy() : tower.reals(ConnectionReturnEnthalpy)[p];
    return ProductState::of(z, matter, temperature, column.pressure[connection.from()], vapour);
}

}  // namespace

void findReturns(const SolvedColumn& column) {
    const PropertyCalls calls;
    const bool standardVolume = hasStandardVolume(column.tower);
    // Global stages count from 1, so element 0 is unused. Connections are visited in ascending
    // order, so the lowest number that uses a stage's heater gets its duty.
    std::vector<bool> heaterTaken(column.stages + 1);
    for (Int p = 1; p <= connectionCount(); ++p) {
        const Return connection(column, p);
        connection.storeDraw(standardVolume);
        connection.findTemperature(heaterTaken);
    }
}

void writeConnectionStreams(const SolvedColumn& column) {
    const PropertyCalls calls;
    for (Int o = 1; o <= column.tower.materialProducts(); ++o) {
        const auto place = outletPlace(column, o);
        // Products that don't show a connection are left unchanged.
        if (!place || place->connection == 0) continue;
        writeProduct(column.tower, o, connectionState(column, place->connection, showsDraw(column.tower, o)));
        const Real duty = column.tower.reals(ConnectionDutyResult)[place->connection];
        recordFlash(column.tower, o, std::abs(duty) > zeroTolerance() ? 2 : 3, 2);
    }
}

void storeVariedReturns(const SolvedColumn& column) {
    const ColumnBlock& tower = column.tower;
    const VaryList varies(tower);
    for (Int i = 1; i <= varies.count; ++i) {
        const VaryKind kind = varies.type(i).kind;
        const Int pumparound = varies.pumparounds[i];
        // Both tests read results of findTemperature, and variables of other kinds keep their
        // values.
        if (kind == VaryKind::PumparoundTemperature)
            tower.reals(VaryValue)[i] = tower.reals(ConnectionReturnTemperature)[pumparound];
        if (kind == VaryKind::PumparoundChange)
            tower.reals(VaryValue)[i] = tower.reals(ConnectionTemperatureChange)[pumparound];
    }
}

}  // namespace tower
