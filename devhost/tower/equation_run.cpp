/*
 * Drives a tower's equation-oriented model through flags in its integer input and reads the
 * results from its work arrays. ask() switches the equation mode on for a single calculation, and
 * sizes, names, derivatives and residuals are then read from what the tower holds. checkInput()
 * takes another way: it puts a copy of the status vector into the host's pool, and KNFBLK_LOCATB
 * gives the copy's location while the check runs.
 */
#include "devhost/tower/equation_run.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <stdexcept>

#include "block/words/configuration.h"
#include "block/words/model.h"
#include "devhost/host/pool.h"
#include "host/engine/model_setup.h"
#include "host/text/packed.h"

namespace devhost {

using namespace tower;

namespace {

/// A tower's status vector is in the pool only while its input is checked.
struct {
    Int block = 0, status = 0;
} checked;

}  // namespace

bool EquationRun::ask(std::initializer_list<Request> requests) {
    // The flags of the requests lie side by side in the order of the enum: Request::Configure has
    // the word at EquationRequests, the next request the word after it.
    const auto set = [&](Int value) {
        tower_.integer(EquationMode) = value;
        for (const Request request : requests)
            (&tower_.integer(EquationRequests))[static_cast<Int>(request) - static_cast<Int>(Request::Configure)] =
                value;
    };
    Int& noModel = tower_.call.status[static_cast<std::size_t>(StatusWord::ModelMissing) - 1];
    // Cleared first, so that a mark from an earlier calculation can't count for this one. The
    // result tells only whether a model was missing; errors are in tower_.status().
    noModel = 0;
    set(1);
    tower_.calculate(library_);
    set(0);
    return noModel == 0;
}

Int EquationRun::checkInput() {
    std::vector<Int>& status = tower_.call.status;
    const pool::Block copy = pool::allocate(std::ssize(status));
    if (copy.handle == 0) throw std::runtime_error("the host's pool has no space for a status vector");
    std::ranges::copy(status, HDB_PLEX + copy.location - 1);
    checked = {tower_.call.block, copy.location};
    Int result = 0;
    library_.TOWRUTL_CHK_INP(&tower_.call.block, &result);
    checked = {};
    // The check works on the copy, so its changes must be brought back before the block is freed.
    // By then `checked` is zero again, and the location is no longer given out.
    std::copy_n(HDB_PLEX + copy.location - 1, status.size(), status.begin());
    HDB_ATFREE(copy.handle);
    return result;
}

Int EquationRun::variables() const {
    return tower_.integer(ModelVariables);
}
Int EquationRun::equations() const {
    return tower_.integer(ModelEquations);
}
Int EquationRun::nonzeros() const {
    return tower_.integer(ModelNonzeros);
}
Int EquationRun::groups() const {
    return HDB_PLEX[HDB_LOCATI(tower_.integer(configuration::GroupBlockHandle)) - 1];
}

std::string EquationRun::sizeLine() const {
    return "model: " + std::to_string(variables()) + " variables, " + std::to_string(equations()) +
           " equations, " + std::to_string(nonzeros()) + " nonzeros, " + std::to_string(groups()) + " groups";
}

std::vector<EquationRun::Residual> EquationRun::scaledResiduals() {
    if (!jacobian() || tower_.status() != 0 || !residuals() || tower_.status() != 0) return {};
    const List<Real> variable = x(), derivative = values(), residual = r();
    const List<Int> row = rows(), column = columns();
    std::vector<Real> scales(equations());
    const List<Real> scale(scales.data(), equations());
    // A row's scale is its largest product of derivative and variable, where variables below 1
    // count as 1, so that one near zero keeps its weight. Derivatives 2 and -0.5 with variables
    // 0.1 and 40 give 2 and 20: the scale is 20, and a residual of 4 becomes 0.2.
    for (Int k = 1; k <= derivative.length(); ++k)
        scale[row[k]] =
            std::max(scale[row[k]], std::abs(derivative[k]) * std::max(std::abs(variable[column[k]]), 1.0));

    std::vector<Residual> all;
    for (Int i = 1; i <= scale.length(); ++i) {
        // A zero residual skips the division, because a row without derivatives has scale 0 and
        // would give NaN. A NaN residual becomes HUGE_VAL, which sorts it to the front and keeps
        // the order well defined.
        const Real scaled = residual[i] == 0 ? 0 : std::abs(residual[i]) / scale[i];
        all.push_back({std::isnan(scaled) ? HUGE_VAL : scaled, i});
    }
    std::ranges::stable_sort(all, std::ranges::greater{}, &Residual::scaled);
    return all;
}

List<Real> EquationRun::reals(RealWork array, Int length) const {
    return {tower_.view().rwork(array).data(), length};
}
List<Int> EquationRun::ints(IntWork array, Int length) const {
    return {tower_.view().iwork(array).data(), length};
}

std::string EquationRun::name(RealWork names, Int number) const {
    // Names are characters packed into Reals, nameWords for each: number 1 starts at index 1,
    // number 2 at nameWords + 1.
    const Real* words = &tower_.view().rwork(names)[work::nameWords * (number - 1) + 1];
    return tower::trimmed({reinterpret_cast<const char*>(words), work::nameWords * sizeof(Real)});
}

// Compares with trimmed names, so `wanted` must have no padding. Numbers start at 1, which leaves
// 0 for a name that isn't found.
Int EquationRun::variable(std::string_view wanted) const {
    for (Int j = 1; j <= variables(); ++j)
        if (variableName(j) == wanted) return j;
    return 0;
}
Int EquationRun::equation(std::string_view wanted) const {
    for (Int i = 1; i <= equations(); ++i)
        if (equationName(i) == wanted) return i;
    return 0;
}

}  // namespace devhost

void KNFBLK_LOCATB(const Int& block, Int& a1, Int& status, Int& a3, Int& a4, Int& a5, Int& a6, Int& a7, Int& a8,
                   Int& a9, Int& ints, Int& a11, Int& a12, Int& a13, Int& a14, Int& a15, Int& a16, Int& a17,
                   Int& a18, Int& a19, Int& a20, Int& a21, Int& a22) {
    a1 = a3 = a4 = a5 = a6 = a7 = a8 = a9 = a11 = a12 = a13 = a14 = a15 = a16 = a17 = a18 = a19 = a20 = a21 = a22 =
        0;
    status = block == devhost::checked.block ? devhost::checked.status : 0;
    // Locations count from 1, hence the + 1: the first integer of the vector is HDB_PLEX[ints -
    // 1].
    ints = devhost::vectorsOf(block).INT().data() - HDB_PLEX + 1;
}
