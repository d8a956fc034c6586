#include "devhost/tower/print_equations.h"

#include <cstdio>

#include "devhost/tower/simultaneous.h"

namespace devhost {

namespace {

/// Solves the model from a start beside the sequential solution. Both ways must lead to the same tower.
bool printSolve(const Tower& tower, EquationRun& model) {
    constexpr Real disturbance = 0.02, same = 1e-6;
    const Outlets sequential(tower);
    disturb(model, disturbance);
    const ModelSolution solution = solveModel(model);
    std::printf("\nNewton step   Largest residual   (from a start disturbed by up to %g %%)\n", 100 * disturbance);
    for (std::size_t step = 0; step < solution.errors.size(); ++step)
        std::printf("%11zu %18.1e\n", step, solution.errors[step]);
    if (!solution.converged || !model.copyBack() || model.status() != 0) {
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
    return printSolve(tower, model);
}

}  // namespace devhost
