#include "devhost/tower/print_equations.h"

#include <cstdio>

#include "devhost/host/messages.h"
#include "devhost/tower/simultaneous.h"

namespace devhost {

namespace {

/// Solves the model from a start near the sequential solution. Further messages aren't printed: they are about the
/// solver's trial points, which the model can't always calculate, or repeat the messages of this start.
bool printSolve(EquationRun& model, Real disturbance) {
    if (!model.initialise()) return false;
    disturb(model, disturbance);
    messages::echo(false);
    const ModelSolution solution = solveModel(model);
    std::printf("\nNewton step   Largest residual   (from a start disturbed by up to %g %%)\n", 100 * disturbance);
    for (std::size_t step = 0; step < solution.errors.size(); ++step)
        std::printf("%11zu %18.1e\n", step, solution.errors[step]);
    return solution.converged;
}

/// Compares the sequential with the equation-oriented solution. Reduces the start's disturbance until the model is
/// solved: some kelvins are too much for a column whose stages differ by tenths of a kelvin.
bool printComparison(const Tower& tower, EquationRun& model) {
    constexpr Real same = 1e-6;
    const Outlets sequential(tower);
    const bool solved = printSolve(model, 0.02) || printSolve(model, 0.002) || printSolve(model, 0.0002);
    messages::echo(true);
    if (!solved || !model.copyBack() || model.status() != 0) {
        std::printf("the equation-oriented model is not solved\n");
        return false;
    }
    const Real difference = sequential.differenceTo(Outlets(tower));
    std::printf("largest difference between the two solutions: %.2g\n", difference);
    return difference < same;
}

}  // namespace

bool printEquations(Tower& tower, const Library& library) {
    std::printf("\n");
    EquationRun model(tower, library);
    if (!model.configure() || !model.build()) {
        std::printf("the library returned no equation-oriented model\n");
        return false;
    }
    std::printf("%s\n", model.sizeLine().c_str());

    const auto residuals = model.initialise() ? model.scaledResiduals() : std::vector<EquationRun::Residual>{};
    if (residuals.empty()) {
        std::printf("the library could not evaluate the model at the sequential solution\n");
        return false;
    }
    std::printf("largest start residual: %.2g in %s\n", residuals.front().scaled,
                model.equationName(residuals.front().equation).c_str());
    return printComparison(tower, model);
}

}  // namespace devhost
