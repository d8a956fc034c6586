// The in-block Newton solve: for a tower with thermal efficiencies, the host's solver for nonlinear systems solves
// the equation-oriented model. The efficiencies may change from 1 to their values in several steps, each with a
// separate solve (homotopy). eo/newton/ has the system, its start and its listings.
#include <algorithm>
#include <cmath>

#include "block/words/results.h"
#include "block/words/specifications.h"
#include "entry/driver_messages.h"
#include "entry/equations.h"
#include "entry/kept_model.h"
#include "entry/steps.h"
#include "eo/newton/listings.h"
#include "eo/newton/start.h"
#include "eo/newton/system.h"

namespace tower {
namespace {

enum class Solution { CopiedBack, Dropped };

struct NewtonFailure {
    Int lowestCode, highestCode;
    Int status;
    Int message;
    NewtonText text;
    Solution solution;
};

// clang-format off
constexpr NewtonFailure
    //            codes   status                      message                      solution
    notConverged {-3, -1, BlockStatus::NotConverged,  23, NewtonText::Tolerance,   Solution::CopiedBack},
    singular     {-7, -4, BlockStatus::Singular,      20, NewtonText::Singular,    Solution::Dropped},
    noSpace      {-6, -6, BlockStatus::NoSpaceForLU,  19, NewtonText::NoSpace,     Solution::Dropped},
    unknownCode  { 1,  1, BlockStatus::NotConverged,  23, NewtonText::Iterations,  Solution::Dropped};
// clang-format on

const NewtonFailure& failureOf(Int code) {
    // noSpace must come before singular, whose codes include -6.
    for (const NewtonFailure* row : {&notConverged, &noSpace, &singular})
        if (code >= row->lowestCode && code <= row->highestCode) return *row;
    return unknownCode;
}

void fail(BlockRun& run, Int status, Int code) {
    CU_NCRERR[Ncrerr::NewtonError] = notConvergedError;
    run.fail(status);
    calculationError() = code;
}

Solution fail(BlockRun& run, const NewtonFailure& failure, Int code) {
    fail(run, failure.status, failure.status);
    // The misspelling is intended: the text is fixed.
    if (&failure != &noSpace) writeList(HDB_GLOBAL[Global::HistoryUnit], {"convergence faild. isolve=", code});
    driverMessages.issue(failure.message, {run.tower.integer(MaxOutsideLoops)}, variant(failure.text));
    return failure.solution;
}

/// Ends the solve if the user has stopped the run, or if the time left is only enough to store the results so far.
/// Both checks return whether the solve continues.
class Watch {
  public:
    explicit Watch(BlockRun& run) : run_(run) {}

    bool checkBeforeStep() {
        constexpr Real leastSeconds = 5;
        constexpr Int noTimeToBegin = -98;
        look();
        if (left() <= leastSeconds) fail(run_, BlockStatus::NoTimeLeft, noTimeToBegin);
        return !run_.failed;
    }

    bool checkBeforePass() {
        if (HDB_IAPCBR(HDB_INITV[InitialInt::Integer]) == 1) {
            HDB_MAXWRK[StoppedBlock::Id1] = run_.tower.host.id[0];
            HDB_MAXWRK[StoppedBlock::Id2] = run_.tower.host.id[1];
            fail(run_, BlockStatus::Interrupted, BlockStatus::Interrupted);
            return false;
        }
        const Real before = used_;
        look();
        if (2 * (used_ - before) >= left()) fail(run_, BlockStatus::NoTimeLeft, BlockStatus::NoTimeLeft);
        return !run_.failed;
    }

  private:
    void look() {
        Real sinceLast = 0;
        HDB_TIMINT(1, sinceLast, used_);
    }
    Real left() const { return HDB_RGLOB[GlobalReal::TimeAvailable] - used_; }

    BlockRun& run_;
    Real used_ = 0;
};

/// Returns the number of homotopy steps. The last Newton solution already includes the efficiencies, so only a
/// start from the column solver's solution needs more than one.
Int neededSteps(const BlockRun& run, const EquationFrame& frame) {
    const bool leads = !frame.thermalTargets.empty() && run.newtonStartsFromSolver;
    return leads ? homotopySteps() : 1;
}

void holdEfficiencies(const EquationFrame& frame, Int step, Int steps) {
    const Real toGo = static_cast<Real>(steps - step) / static_cast<Real>(steps);
    for (const auto& [variable, target] : frame.thermalTargets)
        frame.model.x()[variable] = frame.model.heldValues()[variable] = target + toGo * (1 - target);
}

Solution solve(BlockRun& run, EquationFrame& frame) {
    NewtonSystem system(frame.model);
    Watch watch(run);
    const Int steps = neededSteps(run, frame);
    for (Int step = 1; step <= steps; ++step) {
        if (steps > 1) holdEfficiencies(frame, step, steps);
        if (!watch.checkBeforeStep()) return Solution::CopiedBack;
        NewtonProgress progress(step, steps);
        Int request = SolverRequest::Begin;
        do {
            if (!watch.checkBeforePass()) return Solution::CopiedBack;
            system.answer(request);
            listAsAsked(system, request);
            system.advance(request);
            progress.note(system, request);
        } while (request >= SolverRequest::Residuals);

        if (request != SolverRequest::Converged) return fail(run, failureOf(request), request);
        if (system.stale()) return fail(run, notConverged, request);
    }
    calculationError() = 0;
    CU_NCRERR[Ncrerr::NewtonError] = system.error;
    CU_NCRERR[Ncrerr::Word2] = 0;
    return Solution::CopiedBack;
}

/// Whether a stage has no flow. Any composition then solves its equations, so every purity would be met.
bool hasDryStage(const ColumnBlock& tower) {
    Real least = HUGE_VAL, largest = 0;
    for (Int stage = 1; stage <= tower.totalStages; ++stage) {
        const Real flow = tower.reals(StageLiquid)[stage] + tower.reals(StageVapour)[stage];
        least = std::min(least, flow);
        largest = std::max(largest, flow);
    }
    return least < 1e-8 * largest;
}

/// Checks the specifications after the solve: the model ignores the bounds of manipulated variables, and leaves
/// out specifications that it can't include.
void judgeSpecifications(BlockRun& run, const Model& model) {
    const ColumnBlock& tower = run.tower;
    const auto failOnce = [&](Int status) {
        if (!run.failed) run.fail(status);
    };
    for (Int n = 1; n <= model.specifications(); ++n) {
        const ModelSpec spec = model.specification(n);
        if (!spec.active()) tower.reals(SpecResult)[n] = missingReal();  // drops the column solver's value
        if (!spec.active() || model.fixed()[spec.variable()] != 1) {
            driverMessages.issue(32, {tower.ints(SpecId)[n]});
            failOnce(BlockStatus::EquationModelFailed);
            continue;
        }
        const Real value = tower.reals(VaryValue)[n], rounding = 1e-6 * std::abs(value);
        const Real lower = tower.reals(VaryLower)[n], upper = tower.reals(VaryUpper)[n];
        const bool below = given(lower) && value < lower - rounding;
        if (below || (given(upper) && value > upper + rounding)) {
            driverMessages.issue(33, {tower.ints(SpecId)[n], value, below ? lower : upper});
            failOnce(BlockStatus::VaryOutsideBounds);
        }
    }
}

}  // namespace

/// Solves the tower with its thermal efficiencies. The column solver ignores them, so without a solution to copy
/// back, the products stay missing, and the next run is a fresh start.
Next solveByNewton(BlockRun& run) {
    run.result = BlockStatus::Converged;
    EquationFrame frame(run.tower);
    // The host doesn't have the pattern of this model, so the host's next Jacobian needs a new build. The
    // other requests must find out whether this configuration suits the host's variables.
    const struct Borrowed {
        const Model& model;
        ~Borrowed() {
            forgetBuild(model);
            requireRecheck(model.tower);
        }
    } borrowed{frame.model};
    if (!prepareModel(frame)) {
        run.fail(BlockStatus::NotInitialised);
        driverMessages.issue(4);
        return Next::Store;
    }
    const Solution solution =
        isSquare(frame.model) ? solve(run, frame) : fail(run, singular, SolverRequest::BadStructure);
    if (solution == Solution::Dropped) return Next::Store;
    const bool converged = !run.failed;
    const Next next = copyBack(run, frame.model);
    if (converged && run.result != BlockStatus::NegativeNetFlow && hasDryStage(run.tower)) {
        fail(run, BlockStatus::ColumnDry, BlockStatus::ColumnDry);
        driverMessages.issue(8, {}, variant(Vanished::Column));
    }
    if (!run.failed) judgeSpecifications(run, frame.model);
    return next;
}

}  // namespace tower
