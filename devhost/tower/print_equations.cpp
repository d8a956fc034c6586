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
    return true;
}

}  // namespace devhost
