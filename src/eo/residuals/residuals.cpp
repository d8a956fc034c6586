/*
 * Fills the model's residuals from its variables. Each section gets its own slice of both lists,
 * so its rows and variables are numbered from 1. The connections and then the specifications
 * follow, with the numbers of the whole model.
 */
#include "eo/residuals/residuals.h"

#include "eo/residuals/row_groups.h"

namespace tower {
namespace {

/// Makes the variables at both ends of each stream between two sections equal.
void EQXCON(const Model& model) {
    const List<Real> x = model.x(), rows = model.residuals().from(model.connectionOffset().equations + 1);
    for (Int p = 1; p <= model.size().connections; ++p) {
        const ConnectionPair& pair = model.pairs()[p];
        rows[p] = x[pair.source] - x[pair.target];
    }
}

}  // namespace

void EQXRES(const Model& model) {
    for (Int k = 0; k <= model.strippers(); ++k) {
        const ColumnSection section = model.section(k);
        const SectionIndex index(section);
        // With 40 equations before a section, its row 1 is row 41 of the model.
        const Counts before = model.offset(k), own = section.size().own;
        const Values slice({model.x().from(before.variables + 1).data(), own.variables},
                           {model.residuals().from(before.equations + 1).data(), own.equations});
        EQXSEC({slice, model, section, index});
        if (model.error != 0) return;
    }
    EQXCON(model);
    EQXPSP({model.x(), model.residuals()}, model);
}

}  // namespace tower
