#include "entry/equations.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <new>
#include <vector>

#include "block/words/strippers.h"
#include "entry/driver_messages.h"
#include "entry/kept_model.h"
#include "eo/build/build.h"
#include "eo/config/configure.h"
#include "eo/derivatives/jacobian.h"
#include "eo/residuals/residuals.h"
#include "eo/transfer/transfer.h"
#include "host/engine/model_setup.h"

namespace tower {
namespace {

using namespace configuration;

/// Whether the host makes one of these requests. Always true in the Newton solve, which needs every step of the
/// preparation.
bool asked(const Model& model, std::initializer_list<Request> requests) {
    return model.newtonSolve() || std::ranges::any_of(requests, requested);
}

void tellSize(const BlockInput& tower, const Counts& size) {
    tower.integer(ModelVariables) = size.variables;
    tower.integer(ModelEquations) = size.equations;
    tower.integer(ModelNonzeros) = size.nonzeros;
}

/// Stores the ranges of dependent components and of components in both phases. The host returns its component
/// numbers, the model needs positions in the column's list.
void askComponentRanges(const Model& model) {
    const ColumnBlock& tower = model.tower;
    const Int all = tower.integer(ColumnComponents);
    const auto list = tower.componentList();
    const auto range = [&](auto inquire, Int& first, Int& last) {
        first = 1;
        last = all;
        if (model.newtonSolve()) return;
        Int from = 0, to = 0;
        inquire(tower.host.handle, from, to);
        while (first <= all && list[first] < from) ++first;
        while (last >= 1 && list[last] > to) --last;
    };
    const auto thermo = model.main().thermo();
    range(KNFBLK_INQ_DEPCMP1, thermo[Thermo::FirstDependent], thermo[Thermo::LastDependent]);
    range(KNFBLK_INQ_KEYCOMPS, thermo[Thermo::FirstInLiquid], thermo[Thermo::LastInVapour]);
}

/// Returns the space that the model needs. The Newton solve adds a row with one nonzero for each fixed variable.
Counts roomNeeded(const Model& model) {
    Counts needed = model.total();
    const Int fixed = model.newtonSolve() ? std::max<Int>(needed.variables - needed.equations, 0) : 0;
    return needed += {0, fixed, fixed};
}

bool usable(const Model& model) {
    const Counts needed = roomNeeded(model), room = model.capacity();
    return needed.variables > 0 && needed.equations > 0 && needed.nonzeros > 0 &&
           needed.variables <= room.variables && needed.equations <= room.equations &&
           needed.nonzeros <= room.nonzeros;
}

/// Configures the model. Its size stays 0 unless the whole model could be configured.
void configure(const EquationFrame& frame) {
    const Model& model = frame.model;
    const ColumnBlock& tower = model.tower;
    tellSize(tower, {});
    askComponentRanges(model);
    if (const auto options = model.main().options();
        given(frame.rowOption) && options.length() >= ModelOption::RowOption)
        options[ModelOption::RowOption] = frame.rowOption;
    const Int earlier = tower.count(ConfigureCount);
    tower.integer(ConfigureCount) = earlier + 1;
    const Configuring run(model, earlier == 0 && simulationLevel() != 0);

    EQXCFG(run);
    if (model.error != 0) return;
    model.size().section = 1;
    if (model.strippers() > 0) EQXSSCFG(run);
    if (model.strippers() > 0 && model.error == 0) EQXCXNCF(model);
    if (model.error == 0) DSPCCFG(run);
    if (model.error == 0) tellSize(tower, model.size().model);
    if (usable(model)) model.size().buildInput = hashOfBuildInput(model);
}

/// Restores words of INT at the end of a scope.
class Restored {
  public:
    Restored(List<Int> list, Int count) : list_(list), values_(list.data(), list.data() + count) {}
    ~Restored() { std::ranges::copy(values_, list_.data()); }
    Restored(const Restored&) = delete;
    Restored& operator=(const Restored&) = delete;

  private:
    const List<Int> list_;
    const std::vector<Int> values_;
};

/// Configures the model again, without messages and listings, and with the same phases of the feeds. Returns
/// whether the configuration is still the same. If it isn't, the host's variables don't suit the input, and this
/// function returns false until the next configuration.
bool suitsInput(const EquationFrame& frame) {
    const Model& model = frame.model;
    const ColumnBlock& tower = model.tower;
    const Int sections = tower.count(Strippers) + 1;
    const auto wordsOf = [&](const WordTable& table) { return tower.count(table.words) * sections; };
    const Restored switches(tower.intsAt(tower.INT()[ThermoTable.start]), wordsOf(ThermoTable)),
        options(tower.intsAt(tower.INT()[OptionTable.start]), wordsOf(OptionTable)),
        levels(tower.ints(DiagnosticLevels), sections), count(tower.INT().from(ConfigureCount), 1);
    tower.ints(DiagnosticLevels).fill(sections, 0);
    constexpr Int anyButFirst = 2;
    tower.integer(ConfigureCount) = anyButFirst;

    const Shape before = shapeOf(model);
    configure(frame);
    if (shapeOf(model) == before) return true;
    model.size().buildInput = 0;
    return false;
}

/// Whether the model has the tower's current stages and components. An outdated model could exceed the tower's
/// lists.
bool upToDate(const Model& model) {
    const ColumnBlock& tower = model.tower;
    for (Int k = 0; k <= model.strippers(); ++k)
        if (model.section(k).stages() != tower.sections().stages(k + 1)) return false;
    const Int* const list = tower.componentList().data();
    return model.main().components() == tower.columnComponents &&
           std::equal(list, list + tower.columnComponents, model.main().componentList().data());
}

void tellLackOfRoom(const Model& model) {
    const Counts needed = roomNeeded(model), room = model.capacity();
    const bool tooDense = needed.nonzeros > room.nonzeros;
    if (needed.equations > room.equations) driverMessages.issue(20, {needed.equations, room.equations});
    // The last of messages 21 and 22 ends the host's run.
    if (needed.variables > room.variables)
        driverMessages.issue(21, {needed.variables, room.variables},
                             variant(tooDense ? NoRoom::MoreFollows : NoRoom::Last));
    if (tooDense) driverMessages.issue(22, {needed.nonzeros, room.nonzeros});
}

bool refuse(const Model& model) {
    model.tower.status(StatusWord::ModelMissing) = True;
    return false;
}

bool build(EquationFrame& frame) {
    const Model& model = frame.model;
    if (model.newtonSolve()) dropKeptModel(model.tower);
    if (restoreKeptModel(model)) return true;

    // A build that fails or is interrupted must not leave a model.
    struct Unfinished {
        const Model& model;
        bool still = true;
        ~Unfinished() {
            if (!still) return;
            tellSize(model.tower, {});
            refuse(model);
        }
    } unfinished{model};
    if (model.newtonSolve()) frame.provideScales();
    if (!provideGroupBlocks(model)) throw std::bad_alloc();
    if (!asked(model, {Request::Configure, Request::Initialise})) listDuties(model);
    EQXBLD(model);
    if (model.error != 0) return false;
    unfinished.still = false;
    if (!model.newtonSolve()) keepModel(model);
    return true;
}

bool allFinite(List<Real> values, Int count) {
    return std::all_of(values.data(), values.data() + count, [](Real value) { return std::isfinite(value); });
}

/// Fails the run if the start can't be used, and returns whether it can: the stored results may come from a run
/// that diverged, or from a copy-back outside all limits.
bool checkStart(BlockRun& run, const Model& model) {
    const Real* const x = model.x().data();
    if (!requested(Request::Initialise) ||
        std::all_of(x, x + model.total().variables, [](Real value) { return std::abs(value) < missingReal(); }))
        return true;
    run.fail(BlockStatus::NotInitialised);
    driverMessages.issue(31);
    return false;
}

/// Returns false if the request can't be completed, so that the host doesn't use old values as new ones. The
/// limits of a copy-back don't notice values that aren't numbers, so these are refused here.
bool evaluate(const Model& model) {
    if (wantsCopyBack() && !allFinite(model.x(), model.total().variables)) return false;
    if (requested(Request::Residuals)) {
        EQXRES(model);
        return model.error == 0 && allFinite(model.residuals(), model.total().equations);
    }
    if (requested(Request::Jacobian)) {
        if (!locateGroupBlocks(model)) return refuse(model);
        EQXJAC(model);
        return model.error == 0 && allFinite(model.jacobian(), model.total().nonzeros);
    }
    return true;
}

}  // namespace

bool prepareModel(EquationFrame& frame) {
    using enum Request;
    const Model& model = frame.model;
    const bool builds = asked(model, {Build, Initialise, BuildAfterReset, Build2});
    bool configures = asked(model, {Configure, Initialise});
    // The host may have changed the input since its last request, or an in-block Newton solve the configuration.
    const bool configured = model.total().variables > 0;  // even if the work arrays are too small
    if (!configures && configured && needsRecheck(model.tower) && !suitsInput(frame)) {
        if (!builds) return refuse(model);
        configures = true;
    }
    if (configures) {
        const Shape before = shapeOf(model);
        configure(frame);
        if (shapeOf(model) != before) {
            forgetBuild(model);
            if (model.newtonSolve()) model.size().buildInput = 0;  // the host has variables of another model
        }
        tellLackOfRoom(model);
    }
    if (!usable(model) || !upToDate(model)) return refuse(model);
    if (needsRecheck(model.tower)) dropKeptModel(model.tower);
    if (configures) model.heldValues().fill(model.total().variables, missingReal());

    if (asked(model, {BuildAfterReset})) model.tower.integer(ConfigureCount) = 0;
    if (asked(model, {Initialise})) frame.thermalTargets = initialiseVariables(model);
    if (builds && !build(frame)) return false;
    if (requested(BuildAfterReset) || requested(Residuals)) dropKeptModel(model.tower);
    return true;
}

Next copyBack(BlockRun& run, const Model& model) {
    const CopiedBack copied = copySolutionBack(model);
    run.copiedBack = true;
    run.modelRatesTrays = copied.ratesTrays;
    if (copied.code != 0 && (run.result == BlockStatus::Converged || copied.code == BlockStatus::NegativeNetFlow))
        run.fail(copied.code);
    return Next::Results;
}

Next answerEquationRequest(BlockRun& run) {
    EquationFrame frame(run.tower);
    run.modelPrepared = prepareModel(frame) && checkStart(run, frame.model);
    if (!run.modelPrepared || !evaluate(frame.model)) {
        if (requested(Request::Residuals) || requested(Request::Jacobian) || requested(Request::CopyBack)) {
            run.fail(BlockStatus::EquationModelFailed);
            return Next::Store;
        }
        // If a request without a calculation fails here, the block keeps its message, and also its status unless
        // checkStart has failed the run.
        return Next::Exit;
    }
    run.result = BlockStatus::Converged;
    return wantsCopyBack() ? copyBack(run, frame.model) : Next::Results;
}

}  // namespace tower
