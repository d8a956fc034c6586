#include "eo/derivatives/jacobian.h"

#include "eo/derivatives/passes.h"
#include "eo/residuals/row_groups.h"
#include "host/engine/eqx.h"
#include "host/pool.h"

namespace tower {
namespace {

/// Calculates the derivatives of one section's rows.
void EQXJSC(const Model& model, const SparseJacobian& jacobian, Int number) {
    const ColumnSection section = model.section(number);
    const SectionIndex index(section);
    const Counts before = model.offset(number), own = section.size().own;
    const RowRun run{.variablesBefore = before.variables,
                     .variables = own.variables,
                     .rowsBefore = before.equations,
                     .rows = own.equations,
                     .nonzerosBefore = before.nonzeros,
                     .scratchWords = propertyWords(section.components()),
                     .level = section.diagnosticLevel()};
    const auto evaluate = [&](const Forward& pass) { G_EQXSEC({pass, model, section, index}); };
    differentiate(jacobian, run, evaluate, model.name, model.errorUnit, model.error);
}

/// Sets the derivatives of the connections. Each row is source minus target; its two nonzeros are in ascending
/// order of their columns.
void EQXJCN(const Model& model) {
    const List<Real> values = model.jacobian().from(model.connectionOffset().nonzeros + 1);
    for (Int p = 1; p <= model.size().connections; ++p) {
        const ConnectionPair& pair = model.pairs()[p];
        values[2 * p - 1] = pair.source < pair.target ? 1 : -1;
        values[2 * p] = -values[2 * p - 1];
    }
}

/// Calculates the derivatives of the design specifications. They use variables of all sections, so they have the
/// numbers of the whole model.
void EQXJPS(const Model& model, const SparseJacobian& jacobian) {
    if (model.activeSpecifications() < 1) return;
    const Counts before = model.specificationOffset(), own = model.size().specifications;
    const RowRun run{.variablesBefore = 0,
                     .variables = before.variables + own.variables,
                     .rowsBefore = 0,
                     .rows = before.equations + own.equations,
                     .firstRow = before.equations + 1,
                     .nonzerosBefore = before.nonzeros,
                     .level = model.main().diagnosticLevel()};
    const auto evaluate = [&](const Forward& pass) { G_EQXPSP(pass, model); };
    differentiate(jacobian, run, evaluate, model.name, model.errorUnit, model.error);
}

/// Reals from the engine's allocator; an empty list if it has no memory left.
class EngineReals {
  public:
    explicit EngineReals(Int words) : words_(words), location_(EQX_DMALLOC(words)) {}
    EngineReals(const EngineReals&) = delete;
    EngineReals& operator=(const EngineReals&) = delete;
    ~EngineReals() {
        if (location_ != 0) EQX_DFREE(location_);
    }
    List<Real> list() const { return location_ != 0 ? poolReals(location_, words_) : List<Real>{}; }

  private:
    Int words_, location_;
};

}  // namespace

Int jacobianWorkspace(const Model& model) {
    const Counts size = model.total();
    return (size.variables + size.equations + 3 * model.main().components() + 150) * model.groupCount() + 100;
}

void EQXJAC(const Model& model, List<Real> workspace) {
    const SparseJacobian jacobian{model.x(),       model.residuals(),  model.jacobian(),     model.rowStarts(),
                                  model.columns(), model.groupCount(), model.columnGroups(), workspace};
    for (Int k = 0; k <= model.strippers(); ++k) {
        EQXJSC(model, jacobian, k);
        if (model.error != 0) return;
    }
    EQXJCN(model);
    EQXJPS(model, jacobian);
}

void EQXJAC(const Model& model) {
    const EngineReals workspace(jacobianWorkspace(model));
    EQXJAC(model, workspace.list());
}

}  // namespace tower
