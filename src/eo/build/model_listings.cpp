// Diagnostic listings of the built model: its variables and equations, and the variables in each equation.
#include <algorithm>
#include <vector>

#include "eo/build/structure.h"
#include "host/text/records.h"

namespace tower {
namespace {
constexpr Int listingLevel = 10;
}

void EQXPRVAR(const Model& model, const ModelTexts& texts, Int level) {
    if (level < listingLevel) return;
    // Under Fortran format rules, A40 shows only the first 40 of a name's 65 characters.
    constexpr Layout line = "(5X,I5,':',A40,5X,I3,5X,I3,5X,I3)";
    const Int unit = model.errorUnit;
    const Counts size = model.size().model;
    write(unit, "(/5X,'NUMBER OF VARIABLES = ',I5)", {size.variables});
    write(unit, "(/5X,'VARIABLES')", {});
    for (Int v = 1; v <= size.variables; ++v)
        write(unit, line,
              {v, texts.variableName(v), model.fixed()[v], model.physicalTypes()[v], model.columnGroups()[v]});
    write(unit, "(/5X,'NUMBER OF EQUATIONS = ',I5)", {size.equations});
    // Equations have no flag, type or group to show, so they fill just the first two fields of the
    // layout.
    for (Int e = 1; e <= size.equations; ++e) write(unit, line, {e, texts.equationName(e)});
}

void EQXPRJAC(const Model& model, const ModelTexts& texts, Int level) {
    if (level < listingLevel) return;
    const Int unit = model.errorUnit;
    const Counts size = model.size().model;
    write(unit, "(/5X,'NUMBER OF VARIABLES = ',I5/5X,'NUMBER OF EQUATIONS = ',I5/5X,'NUMBER OF NONZEROES = ',I5)",
          {size.variables, size.equations, size.nonzeros});
    write(unit, "(/5X,'NONZEROES')", {});
    // The host may have refused the pattern, so any number in it may be wrong.
    const auto known = [](Int number, Int count) { return number >= 1 && number <= count; };
    const List<Int> rows = model.rows(), columns = model.columns();
    // The inner loop advances k. It takes at least one entry, since rows[k] equals row at its
    // start, so the outer loop ends. Only adjacent entries are grouped: rows 1, 1, 2 give groups
    // of two and one, but rows 1, 2, 1 list equation 1 twice.
    for (Int k = 1; k <= size.nonzeros;) {
        const Int row = rows[k];
        std::vector<Int> variables;
        for (; k <= size.nonzeros && rows[k] == row; ++k) variables.push_back(columns[k]);
        // Sorting leaves duplicates in, so a repeated variable is listed and counted each time.
        std::ranges::sort(variables);
        // A number out of range gets an empty name, because looking it up would read outside the
        // name table.
        write(unit, "(/5X,'Equation ',I5,':',A40,2X,I5,' Variables'/5X,72('='))",
              {row, known(row, size.equations) ? texts.equationName(row) : "", variables.size()});
        for (Int v : variables)
            write(unit, "(5X,I5,':',A40)", {v, known(v, size.variables) ? texts.variableName(v) : ""});
    }
}

}  // namespace tower
