// The host's column solver, as the block calls it. read_column.h turns the block's arrays into a column problem,
// solve.h solves it, and write_column.h writes the solution into the arrays that the results steps read.
#include "devhost/column/host_solver.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <sstream>

#include "block/design_specs.h"
#include "block/words/sizing.h"
#include "devhost/column/solve.h"
#include "devhost/column/write_column.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/hydraulics/in_solver.h"
#include "host/hdb.h"
#include "host/ku.h"
#include "host/messages.h"

namespace devhost {

using namespace tower;

namespace {

/// The block counts and limits outer loops, each of which solves the whole column roughly. Newton's method has no
/// such loops, so this number of Newton steps counts as one loop.
constexpr int stepsPerLoop = 4;

constexpr Int pressuresNotSettled = -3;  // an error code of sizing and rating

std::string why;

using namespace SolverCode;

/// Reports the stage and the phase that vanished. The library reads an index up to Unknowns1 as a liquid flow, and
/// a higher index as a vapour flow.
void nameVanished(const SolverArrays& a, const ColumnSolution& s) {
    const Int index = s.phase == Phase::Liquid ? 1 : 2;
    CU_NTCOL1[Ntcol1::Unknowns1] = 1;
    CU_NTCM27[Ntcm27::HeaterFlows] = 0;
    CU_NTCM27[Ntcm27::VanishingFlow] = index;
    a.iwork(CU_NTCM26[Ntcm26::FlowPlace])[index] = s.stage + 1;
}

Int codeOf(const SolverArrays& a, const ColumnSolution& s) {
    switch (s.outcome) {
        case ColumnOutcome::Converged:
            return std::ranges::find(s.atBound, true) == s.atBound.end() ? Solved : VaryAtBound;
        case ColumnOutcome::IterationLimit:
            return IterationsUsedUp;
        case ColumnOutcome::DriedUp:
            nameVanished(a, s);
            return Dry;
        case ColumnOutcome::Diverging:
            return Diverging;
        case ColumnOutcome::Singular:
        case ColumnOutcome::WrongCount:
            return Singular;
        case ColumnOutcome::Infeasible:
            KU_NTCOL6[Ntcol6::InfeasibleReason] = 1;
            return Infeasible;
        case ColumnOutcome::OutOfTime:
            return OutOfTime;
        case ColumnOutcome::NothingToDo:
            break;
    }
    return CannotStart;
}

bool isFinite(const ColumnSolution& s) {
    const auto finite = [](const std::vector<double>& values) {
        return std::ranges::all_of(values, [](double v) { return std::isfinite(v); });
    };
    return !s.temperature.empty() && finite(s.temperature) && finite(s.liquid) && finite(s.vapour) &&
           finite(s.duty) && finite(s.streamFlow) && finite(s.streamDuty) && std::ranges::all_of(s.x, finite) &&
           std::ranges::all_of(s.y, finite);
}

/// Whether the column fails only because of its given top temperature: it can be solved with a fixed vapour share
/// of the distillate instead.
bool onlyTemperatureFails(const ColumnReading& reading) {
    const int given = reading.conditionOn(Measure::Temperature, 0);
    if (given < 0 || reading.distillate < 0) return false;
    ColumnProblem without = reading.problem;
    without.conditions[given] = {{{Measure::RisingOn, 0}}, 0.5, reading.wholeDistillate()};
    without.specifications.clear();
    without.pressuresOf = {};
    return solve(without).converged();
}

void setLimits(ColumnProblem& problem) {
    const Int loops = CU_NTCOL2[Ntcol2::IterationLimit];
    constexpr Int mostLoops = std::numeric_limits<int>::max() / stepsPerLoop;
    if (given(loops))
        problem.iterationLimit = stepsPerLoop * static_cast<int>(std::clamp<Int>(loops, 0, mostLoops));
    if (const Real available = HDB_RGLOB[GlobalReal::TimeAvailable]; given(available))
        problem.timeLimit = available;
}

/// Warns of the first stage whose liquid contains more water than it dissolves. This happens only on a stage
/// without free water, whose calculated temperature is then far too low.
void warnOfUndissolvedWater(const ColumnProblem& problem, const ColumnSolution& s) {
    constexpr double rounding = 1e-6;
    const int water = problem.model.water();
    if (water < 0 || !s.converged()) return;
    for (int section = 0; section < static_cast<int>(problem.sections.size()); ++section)
        for (int i = problem.firstStage(section); i <= problem.lastStage(section); ++i) {
            if (problem.stages[i].freeWater || s.x[i][water] * waterActivity < 1 + rounding) continue;
            const std::string stage = std::to_string(i - problem.firstStage(section) + 1),
                              of = section == 0 ? "" : " OF SECTION " + std::to_string(section + 1);
            messages::add({"UDL09M",
                           Warning,
                           1,
                           {"STAGE " + stage + of + " HOLDS MORE WATER THAN ITS LIQUID DISSOLVES.",
                            "WITHOUT FREE WATER, THE STAGE IS CALCULATED TOO COLD."}});
            return;
        }
}

/// Returns the stage that the furnace heats, from 1, or 0 without a furnace.
Int furnaceStage(const SolverArrays& a) {
    const Int type = a.block.integer(FurnaceType);
    return type == Furnace::None ? 0 : type == Furnace::Heater ? CU_CRUDE2[Crude2::FeedStage] : a.stages;
}

/// Warns of a furnace that cools, which no real furnace can do. The column's specifications then can't be met with
/// a heating furnace, and other stages may be below the freezing point of oil. `entered` is the duty of heaters
/// and coolers on the furnace's stage.
void warnOfCoolingFurnace(const ColumnSolution& s, Int stage, Real entered) {
    constexpr double rounding = 1;  // W
    if (!s.converged() || s.duty[stage - 1] > std::min(entered, 0.0) - rounding) return;
    messages::add({"UDL09M",
                   Warning,
                   2,
                   {"THE FURNACE COOLS ITS STAGE, AND THE TOWER MAY BE TOO COLD.",
                    "REVIEW THE FURNACE SPECIFICATION, AND THE FEEDS AND DUTIES ABOVE IT."}});
}

/// Returns the results of the design specifications next to their required values, in the units of the input. An
/// entry in a wrong unit then differs from one that is just out of reach.
std::string valuesReached(const SolverArrays& a, const ColumnSolution& s) {
    std::ostringstream text;
    for (Int i = 1; i <= std::ssize(s.specificationValue); ++i)
        text << (i == 1 ? " Without them, " : ", ") << "specification " << i << " ("
             << designSpecType(a.block.intsAt(CU_NTCM11[Ntcm11::SpecType])[i]).keyword << ") has "
             << a.block.realsAt(CU_NTCM11[Ntcm11::SpecResult])[i] << " instead of "
             << a.block.realsAt(CU_NTCM11[Ntcm11::SpecValue])[i];
    return text.str() + ".";
}

/// Solves the column. Writes the profiles also after a failure, because the block calculates results from them
/// after most return codes.
Int run(const SolverArrays& a, bool sizes) {
    ColumnReading reading = readColumn(a);
    ColumnProblem& problem = reading.problem;
    if (reading.unsupportedMeasure) problem.specifications.clear();
    for (const DesignSpecification& specification : problem.specifications) {
        if (specification.varied >= 0) continue;
        why = "The column has no specification for a manipulated variable.";
        return Singular;
    }
    setLimits(problem);
    if (sizes)
        problem.pressuresOf = [&](const ColumnSolution& column) {
            writeColumn(a, reading, column);
            return sizeInSolver(a, problem, column) ? ratedPressures(a, problem) : std::vector<double>{};
        };

    const Int furnace = furnaceStage(a);
    const Real entered = furnace > 0 ? a.stageDuty[furnace] : 0;  // `pressuresOf` writes the result there
    const ColumnSolution solution = solve(problem);
    why = solution.reason;
    CU_NTCOL1[Ntcol1::Iterations] = (solution.iterations + stepsPerLoop - 1) / stepsPerLoop;
    Int code = codeOf(a, solution);
    if ((code == Diverging || code == Dry || code == IterationsUsedUp) && onlyTemperatureFails(reading)) {
        why = "The condenser can't reach its temperature with any share of vapour in the distillate.";
        code = NoVapourFraction;
    }
    if (isFinite(solution)) {
        writeColumn(a, reading, solution);
        if (sizes && sizeInSolver(a, problem, solution) && !solution.pressuresSettled)
            CU_NCSZR[Ncszr::Error] = pressuresNotSettled;
        writeVaries(a, reading, solution);
        if (solution.outcome == ColumnOutcome::Infeasible) why += valuesReached(a, solution);
        warnOfUndissolvedWater(problem, solution);
        if (furnace > 0) warnOfCoolingFurnace(solution, furnace, entered);
    } else if (code == IterationsUsedUp || code == Dry || code == NoVapourFraction) {
        code = Diverging;  // there is no state for which results could be calculated
    }

    if (reading.unsupportedMeasure && code == Solved) {
        why = "A design specification uses a quantity that devhost can't measure.";
        return PropertyFailed;
    }
    return code;
}

}  // namespace

const std::string& whyNotSolved() {
    return why;
}

}  // namespace devhost

void CU_UDL09M(const Int& sections, const Int& stages, const Int& components, const Int& fedStages,
               const Int& connections, const Int* componentList, const Int* a7, Real* RWORK, Int* IWORK,
               Real* REAL, Int* INT, Int* feedMark, Int* a13, const Int* sectionStages, Int* a15,
               Real* liquidGoingOn, Real* vapourGoingOn, Real* liquidDraw, Real* vapourDraw, Real* feedEnthalpy,
               Real* stageFeedFlow, Real* fedStageComponents, Real* a23, Real* pressure, Real* stageDuty,
               Real* a26, Real* a27, Real* a28, Real* a29, Real* a30, Real* a31, Real* liquid, Real* vapour,
               Real* temperature, Real* a35, Real* a36, Real* liquidFraction, Real* vapourFraction, Real* a39,
               Real* a40, Real* a41, Real* a42, Real* a43, Real* a44, Real* a45, Real* a46, Real* a47, Real* a48,
               Real* a49, Real* a50, Real* a51, Real* a52, Real* a53, Real* a54, Real* a55, Real* a56, Real* a57,
               Real* a58, Int* stageFlags, Real* a60, Real* a61, Real* a62, Real* topLiquidFraction,
               Int& configurationChange, const Int* a65, Int* a66, Int* a67, Real* a68, Real* a69,
               Int* freeWaterMark, const Int* a71, const Int* a72, Real* a73, Real* a74, Real* a75, Real* a76,
               Real* a77, Real* a78, Real* a79, Real& a80, const Int& sizedAfterwards) {
    devhost::calls::show("CU_UDL09M", sections, stages, components, fedStages, connections, componentList, a7,
                         RWORK, IWORK, REAL, INT, feedMark, a13, sectionStages, a15, liquidGoingOn, vapourGoingOn,
                         liquidDraw, vapourDraw, feedEnthalpy, stageFeedFlow, fedStageComponents, a23, pressure,
                         stageDuty, a26, a27, a28, a29, a30, a31, liquid, vapour, temperature, a35, a36,
                         liquidFraction, vapourFraction, a39, a40, a41, a42, a43, a44, a45, a46, a47, a48, a49,
                         a50, a51, a52, a53, a54, a55, a56, a57, a58, stageFlags, a60, a61, a62, topLiquidFraction,
                         configurationChange, a65, a66, a67, a68, a69, freeWaterMark, a71, a72, a73, a74, a75, a76,
                         a77, a78, a79, a80, sizedAfterwards);
    using devhost::SolverArrays;
    const auto reals = [](Real* first, Int length) { return tower::List<Real>(first, length); };
    const auto integers = [](const Int* first, Int length) { return tower::List<const Int>(first, length); };
    const SolverArrays arrays{.block = {INT, REAL},
                              .RWORK = RWORK,
                              .IWORK = IWORK,
                              .sections = sections,
                              .stages = stages,
                              .components = components,
                              .connections = connections,
                              .configurationChanged = configurationChange != 0,
                              .componentList = componentList,
                              .sectionStages = sectionStages,
                              .feedMark = integers(feedMark, stages),
                              .stageKinds = integers(stageFlags + 2 * stages, stages),
                              .freeWaterMark = integers(freeWaterMark, stages),
                              .stageFeedFlow = reals(stageFeedFlow, stages),
                              .feedEnthalpy = reals(feedEnthalpy, stages),
                              .pressure = reals(pressure, stages),
                              .stageDuty = reals(stageDuty, stages),
                              .temperature = reals(temperature, stages),
                              .liquid = reals(liquid, stages),
                              .vapour = reals(vapour, stages),
                              .liquidGoingOn = reals(liquidGoingOn, stages),
                              .vapourGoingOn = reals(vapourGoingOn, stages),
                              .liquidDraw = reals(liquidDraw, stages),
                              .vapourDraw = reals(vapourDraw, stages),
                              .feedRows = reals(fedStageComponents, fedStages * components),
                              .liquidFraction = {reals(liquidFraction, stages * components), stages},
                              .vapourFraction = {reals(vapourFraction, stages * components), stages},
                              .topLiquidFraction = reals(topLiquidFraction, components)};
    Int& code = tower::calculationError();
    KU_NTCOL6[tower::Ntcol6::InfeasibleReason] = 0;
    code =
        devhost::run(arrays, arrays.block.integer(tower::PressureUpdate) == 1 && !tower::isTrue(sizedAfterwards));
    const bool converged = code == devhost::Solved || code == devhost::VaryAtBound;
    CU_NCRERR[tower::Ncrerr::Word2] = converged ? 0 : tower::notConvergedError;
    if (devhost::answers().solverCode) code = *devhost::answers().solverCode;
}
