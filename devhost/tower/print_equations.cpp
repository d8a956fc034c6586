#include "devhost/tower/print_equations.h"

#include <cstdio>

#include "devhost/tower/equation_run.h"

namespace devhost {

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
    return true;
}

}  // namespace devhost
