/*
 * Calculates Jacobian values for a run of rows, several column groups at a time. differentiate()
 * lets planPasses() choose a width that fits the workspace, and reports a workspace that is too
 * small or costs extra passes. In each pass, a Passes object sets the directions, the caller's
 * function evaluates the rows through a Forward, and the derivatives move from the dense workspace
 * to the sparse values. All passes reuse the same workspace, so this order is fixed.
 */
#include "eo/derivatives/passes.h"

#include <algorithm>
#include <cmath>

#include "host/engine/model_names.h"
#include "host/engine/opx_settings.h"
#include "host/engine/opx_structure.h"
#include "host/text/records.h"

namespace tower {
namespace {

/// Returns groups / passes, rounded to the nearest integer in single precision.
Int share(Int groups, Int passes) {
    return std::lround(static_cast<float>(groups) / static_cast<float>(passes));
}

void tellFigures(Int unit, Int available, const PassPlan& plan) {
    write(unit,
          "(5X,'          Available: ',I10/5X,'            Minimum: ',I10/5X,'            Optimum: ',I10//"
          "5X,'+--------------------------------------------------+')",
          {available, plan.minimum, plan.optimum});
}

void tellWorkspaceTooSmall(Int unit, std::string_view blockId, Int available, const PassPlan& plan) {
    write(unit,
          "(/5X,'+---------------------- ERROR ---------------------+'/5X,' Error in model \"',A,'\".'//"
          "5X,' The analytical derivative workspace is too small.')",
          {usedText(blockId)});
    tellFigures(unit, available, plan);
}

void tellExtraPasses(Int unit, std::string_view blockId, Int available, const PassPlan& plan) {
    write(unit,
          "(/5X,'+------------------ INFORMATION -------------------+'/5X,' In model \"',A,'\".'//"
          "5X,' ',I2,' calls are required to calculate analytical'/"
          "5X,' derivatives because of limited work space.')",
          {usedText(blockId), plan.passes});
    tellFigures(unit, available, plan);
    writeLine(unit, "");
}

/// The passes for consecutive rows. The workspace contains scratch columns, the variables' directions and the
/// rows' derivatives, in this order.
class Passes {
  public:
    // Each scratch word, variable and row takes `width` reals, one per direction. With width 4, 10
    // scratch words and 20 variables, the directions start at offset 40 and the rows' derivatives
    // at 120. planPasses() must get the same sum of words per direction.
    Passes(const SparseJacobian& jacobian, const RowRun& run, Int width)
        : jacobian_(jacobian),
          run_(run),
          width_(width),
          seeds_(jacobian.workspace.data() + run.scratchWords * width),
          rows_(seeds_ + run.variables * width) {}

    Pass seed(Int pass) {
        groupsBefore_ = (pass - 1) * width_;
        directions_ = std::min(width_, jacobian_.groups - groupsBefore_);
        // Clears the scratch columns and the previous pass's directions but not the rows'
        // derivatives, so the evaluation must store a row before it adds to it.
        std::fill(jacobian_.workspace.data(), rows_, 0.0);
        if (run_.firstRow == 1)
            for (Int v = 1; v <= run_.variables; ++v) seedVariable(run_.variablesBefore + v);
        else  // a few rows with variables from the whole model
            forEachNonzero([&](Int, Int nonzero) { seedVariable(jacobian_.columns[nonzero]); });
        return {directions_,
                groupsBefore_,
                jacobian_.groupOf.from(run_.variablesBefore + 1),
                {jacobian_.variables.from(run_.variablesBefore + 1).data(), seeds_, width_},
                {jacobian_.residuals.from(run_.rowsBefore + 1).data(), rows_, width_},
                jacobian_.workspace.data()};
    }

    void harvest() const {
        // Uses a copy, which the compiler needn't read again after every store.
        forEachNonzero([self = *this](Int row, Int nonzero) {
            const Int d = self.direction(self.jacobian_.columns[nonzero]);
            if (self.carries(d)) self.jacobian_.values[nonzero] = self.rows_[(row - 1) * self.width_ + d];
        });
    }

  private:
    Int direction(Int variable) const { return jacobian_.groupOf[variable] - groupsBefore_ - 1; }
    // A negative d becomes a huge unsigned number, so one comparison rejects groups on both sides
    // of the pass. With 4 groups before, group 3 gives d = -2.
    bool carries(Int d) const { return static_cast<std::size_t>(d) < static_cast<std::size_t>(directions_); }

    void seedVariable(Int variable) const {
        const Int d = direction(variable);
        // Sets 1 instead of adding it, because a variable that occurs in several rows can come
        // here repeatedly.
        if (carries(d)) seeds_[(variable - run_.variablesBefore - 1) * width_ + d] = 1;
    }

    void forEachNonzero(auto visit) const {
        const List<Int> starts = jacobian_.rowStarts.from(run_.rowsBefore + 1);
        // This must be the count before firstRow, not before the slice, as the skipped rows don't
        // advance it.
        Int nonzero = run_.nonzerosBefore;
        for (Int row = run_.firstRow; row <= run_.rows; ++row)
            for (Int left = starts[row + 1] - starts[row]; left > 0; --left) visit(row, ++nonzero);
    }

    const SparseJacobian jacobian_;
    const RowRun run_;
    const Int width_;
    Real* const seeds_;
    Real* const rows_;
    Int groupsBefore_ = 0, directions_ = 0;
};

}  // namespace

PassPlan planPasses(Int groups, Int hostLimit, Int wordsPerDirection, Int workspaceWords) {
    const Int limit = std::clamp<Int>(hostLimit, 1, maxDirections);
    Int fewest = 1;
    while (share(groups, fewest) > limit) ++fewest;

    PassPlan plan;
    // The last candidate has width 1, so a plan without passes means that not even one direction
    // fits.
    for (Int passes = fewest; passes < fewest + groups; ++passes) {
        const Int even = share(groups, passes);
        // The last pass takes what the even share leaves over: 10 groups in 3 passes give max(3,
        // 10 - 2 * 3) = 4, if the limit allows it.
        const Int width = std::clamp<Int>(std::max(even, groups - (passes - 1) * even), 1, limit);
        plan.minimum = width * wordsPerDirection;
        if (passes == fewest) plan.optimum = plan.minimum;
        if (plan.minimum > workspaceWords) continue;
        plan.width = width;
        // Counts the passes again, rounded up, because the limit may have cut the width: 10 groups
        // with limit 3 are tried as 3 passes but need 4.
        plan.passes = (groups + width - 1) / width;
        break;
    }
    return plan;
}

void differentiate(const SparseJacobian& jacobian, const RowRun& run,
                   const std::function<void(Forward&)>& evaluate, std::string_view blockId, Int errorUnit,
                   Int& status) {
    const Int available = jacobian.workspace.length();
    const PassPlan plan =
        planPasses(jacobian.groups, OPX_MAXGROUP(), run.scratchWords + run.variables + run.rows, available);
    if (plan.passes == 0) {
        ++status;
        tellWorkspaceTooSmall(errorUnit, blockId, available, plan);
        return;
    }
    // The optimum belongs to the first plan, so passes that only the host's limit requires aren't
    // reported.
    if (plan.passes > 1 && available < plan.optimum && run.level > 0 && OPX_INT("ITER", 4) == 1)
        tellExtraPasses(errorUnit, blockId, available, plan);

    Passes passes(jacobian, run, plan.width);
    for (Int pass = 1; pass <= plan.passes; ++pass) {
        Forward context(passes.seed(pass));
        evaluate(context);
        // A status that was already set on entry also ends the work here, after one evaluation.
        if (status != 0) return;
        passes.harvest();
    }
}

}  // namespace tower
