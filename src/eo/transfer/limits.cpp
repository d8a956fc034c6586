/*
 * Compares the temperatures, pressures, flows and mole fractions of a section, and the connecting
 * streams, with bounds that the constructor fetches from the host. Each check hands a message
 * number to report(), which looks up the wording in one table, records the block's error and
 * issues the text. The checks work on references into the solution, so a correction counts for
 * whatever reads the value next. Calls and table are tied by position: a row inserted in the table
 * shifts the meaning of the numbers after it.
 */
#include "eo/transfer/limits.h"

#include <cmath>
#include <string>

#include "block/status.h"
#include "block/words/results.h"
#include "host/cu.h"
#include "host/engine/transfer.h"
#include "host/ku.h"
#include "host/messages.h"

namespace tower::transfer {
namespace {

// Selects the wording of the place, whether a value and a limit are printed, and which closing
// line describes a correction.
enum class Of { Stage, Fractions, Connection, NetFlow };

struct Breach {
    Of of;
    std::string_view what;
    std::string_view symbol = {};
};

// clang-format off
/// Message n has the index n - 1.
constexpr Breach breaches[] = {
    {Of::Stage,      "TEMPERATURE IS LESS THAN ITS LOWER LIMIT ",               "T = "},
    {Of::Stage,      "TEMPERATURE IS GREATER THAN ITS UPPER LIMIT ",            "T = "},
    {Of::Stage,      "PRESSURE IS LESS THAN ITS LOWER LIMIT ",                  "P = "},
    {Of::Stage,      "PRESSURE IS GREATER THAN ITS UPPER LIMIT ",               "P = "},
    {Of::Stage,      "LIQUID FLOW IS LESS THAN ITS LOWER LIMIT ",               "L = "},
    {Of::Stage,      "VAPOR FLOW IS LESS THAN ITS LOWER LIMIT ",                "V = "},
    {Of::Stage,      "WATER FLOW IS LESS THAN ITS LOWER LIMIT ",                "W = "},
    {Of::Stage,      "EQUILIBRIUM FLOW IS LESS THAN ITS LOWER LIMIT ",          "F = "},
    {Of::Fractions,  "LIQUID MOLE FRACTION IS LESS THAN ITS LOWER LIMIT "},
    {Of::Fractions,  "VAPOR MOLE FRACTION IS LESS THAN ITS LOWER LIMIT "},
    {Of::Fractions,  "EQUILIBRIUM MOLE FRACTION IS LESS THAN ITS LOWER LIMIT "},
    {Of::Connection, "TEMPERATURE IS LESS THAN ITS LOWER LIMIT FOR ",           "T = "},
    {Of::Connection, "TEMPERATURE IS GREATER THAN ITS UPPER LIMIT FOR ",        "T = "},
    {Of::Connection, "FLOW IS LESS THAN ITS LOWER LIMIT FOR ",                  "F = "},
    {Of::NetFlow,    "NET LIQUID FLOW IS NEGATIVE "},
    {Of::NetFlow,    "NET VAPOR FLOW IS NEGATIVE "},
};
// clang-format on

constexpr Messages messages("EQX2SQ1", Messages::Level::Block, {});

// Builds four lines: the breach, the place, the numbers and the correction. Number 12 for
// connection 3 gives 'TEMPERATURE IS LESS THAN ITS LOWER LIMIT FOR' and then 'CONNECTING STREAM (
// 3).' For a net flow, the place follows on the first line and a hint about the specs ends the
// text.
std::string describe(const Breach& breach, Int stripper, Int place, Real value, Real limit, bool reset) {
    const std::string where = breach.of == Of::Connection ? record("('CONNECTING STREAM (',I4,').')", {place})
                              : stripper == 0
                                  ? record("('ON TRAY (',I4,') OF MAIN COLUMN.')", {place})
                                  : record("('ON TRAY (',I4,') OF STRIPPER (',I4,').')", {place, stripper});
    const std::string what(breach.what);
    if (breach.of == Of::NetFlow) return what + where + "\nONE OF THE COLUMN SPECS MIGHT BE INFEASIBLE.";

    const bool fractions = breach.of == Of::Fractions;
    const std::string values = fractions ? record("('LIMIT = ',G11.4)", {limit})
                                         : record("(A,G11.4,' LIMIT = ',G11.4)", {breach.symbol, value, limit});
    const char* done = !reset      ? " "
                       : fractions ? "RESET TO ABSOLUTE VALUE AND RENORMALIZED."
                                   : "RESET TO LIMIT VALUE.";
    return what + '\n' + where + '\n' + values + '\n' + done;
}

}  // namespace

Limits::Limits(const SectionSolution& solution) : solution_(solution), resets_(solution.model.newtonSolve()) {
    const Int& block = solution.model.tower.host.handle;
    KNFBLK_INQ_TPBOUNDS(block, highestTemperature_, lowestTemperature_, highestPressure_, lowestPressure_);
    KNFBLK_INQ_NEGCHK(block, lowestFraction_, lowestFlow_);
}

void Limits::report(Int number, Int place, Real value, Real limit) const {
    const Breach& breach = breaches[number - 1];
    Int& error = calculationError();
    // The first breach decides the status: a negative net flow found before a low temperature
    // leaves NegativeNetFlow in place. Later breaches still issue their messages.
    if (error == 0)
        error = breach.of == Of::NetFlow ? BlockStatus::NegativeNetFlow : BlockStatus::EquationModelFailed;
    const std::string text = describe(breach, solution_.section.number(), place, value, limit, resets_);
    messages.issue(Message{number, Bypassed, text}, {});
}

void Limits::holdAbove(Int number, Int place, Real& value, Real limit) const {
    // A value equal to the limit passes, and so does one that is not a number, since its
    // comparison is false.
    if (!(value < limit)) return;
    // Reported before the assignment, so that the message shows the value as found.
    report(number, place, value, limit);
    if (resets_) value = limit;
}

void Limits::holdBelow(Int number, Int place, Real& value, Real limit) const {
    if (!(value > limit)) return;
    report(number, place, value, limit);
    if (resets_) value = limit;
}

/// Checks a flow. If it is set to its limit, the stage's draws are too.
void Limits::holdFlows(Int number, Int stage, const SectionSolution::Flows& flows) const {
    if (!(flows.total[stage] < lowestFlow_)) return;
    report(number, stage, flows.total[stage], lowestFlow_);
    if (!resets_) return;
    flows.set(stage, lowestFlow_);
    // Without this, a flow raised from -2 to a limit of 0 would keep its old draw of, say, 1 and
    // give out more than it has.
    flows.drawn[stage] = lowestFlow_;
}

/// Checks mole fractions. After the in-block Newton solve, fractions that are negative only by rounding are also
/// corrected, without a message.
void Limits::holdFractions(Int number, Int stage, List<Real> fractions) const {
    // There are two thresholds: with a limit of, say, -1E-6, a fraction of -1E-9 is negative but
    // not below, while -1E-3 is both and is reported.
    bool below = false, negative = false;
    for (Int c = 1; c <= fractions.length(); ++c) {
        below = below || fractions[c] < lowestFraction_;
        negative = negative || fractions[c] < 0;
        // The sign is dropped only after both tests have seen it.
        if (resets_) fractions[c] = std::abs(fractions[c]);
    }
    // Absolute values need not add up to 1 any more: 0.6, 0.5 and -0.1 do, but 0.6, 0.5 and 0.1
    // make 1.2.
    if (resets_ && negative) NMX_NORM1(fractions.length(), fractions.data());
    if (below) report(number, stage, 0, lowestFraction_);
}

void Limits::checkNetFlows() const {
    const auto check = [&](Int number, Int stage, const SectionSolution::Flows& flows) {
        // With a lower limit of 0, a total of 10 and a draw of 12 leave -2 and are reported. A
        // total of exactly 0 is passed over, whatever its draw.
        if (flows.total[stage] == 0 || !(flows.total[stage] - flows.drawn[stage] < lowestFlow_)) return;
        report(number, stage);
        if (resets_) flows.goingOn[stage] = 0;
    };
    for (Int stage = 1; stage <= solution_.section.stages(); ++stage) {
        check(16, stage, solution_.vapour);
        check(15, stage, solution_.liquid);
    }
}

void Limits::checkStages() const {
    const SectionSolution& s = solution_;
    const Profiles& p = s.profiles;
    for (Int j = 1; j <= s.section.stages(); ++j) {
        // The equilibrium flow and its fractions are checked only on stages with a thermal
        // efficiency.
        const bool thermal = s.section.thermalEfficiency(j).kind != ThermalCode::None;
        p.liquidTemperature[j] = std::abs(p.liquidTemperature[j]);
        p.vapourTemperature[j] = std::abs(p.vapourTemperature[j]);
        holdAbove(1, j, s.temperature[j], lowestTemperature_);
        holdBelow(2, j, s.temperature[j], highestTemperature_);
        holdAbove(3, j, p.pressure[j], lowestPressure_);
        holdBelow(4, j, p.pressure[j], highestPressure_);
        holdFlows(5, j, s.liquid);
        holdFlows(6, j, s.vapour);
        if (s.section.freeWaterStage(j)) holdAbove(7, j, s.freeWater[j], lowestFlow_);
        if (thermal && p.equilibrium[j] < lowestFlow_) {
            report(8, j, p.equilibrium[j], lowestFlow_);
            if (resets_) p.equilibrium[j] = 0;
        }
        holdFractions(9, j, p.x[j]);
        holdFractions(10, j, p.y[j]);
        if (thermal) holdFractions(11, j, p.equilibriumFractions[j]);
    }
}

void Limits::checkConnections() const {
    const ColumnBlock& tower = solution_.model.tower;
    for (Int n = 1; n <= connectionCount(); ++n) {
        Real& temperature = tower.reals(ConnectionReturnTemperature)[n];
        // A connection without a given temperature is skipped altogether, so its flow is not
        // checked either.
        if (!given(temperature)) continue;
        holdAbove(12, n, temperature, lowestTemperature_);
        holdBelow(13, n, temperature, highestTemperature_);
        holdAbove(14, n, tower.reals(ConnectionFlow)[n], lowestFlow_);
    }
}

}  // namespace tower::transfer
