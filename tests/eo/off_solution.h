// A model at a point off its solution, and the comparison of its Jacobian with finite differences of its
// residuals.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>
#include <vector>

#include "tests/eo/towers.h"

namespace tower::test {

using Vector = std::vector<Real>;

inline Vector copyOf(List<Real> words) {
    return {words.data(), words.data() + words.length()};
}
inline Real& at(Vector& words, Int number) {
    return words[number - 1];
}

/// Selects the user's rating method. The model contains it only if the section leaves the pressure update to the
/// block.
inline void rateByUser(devhost::Tower& tower) {
    tower.ints(TrayRatingFlooding)[1] = Flooding::User;
    tower.ints(TrayRatingPressureUpdate)[1] = missingInt();
}

/// A model whose variables all differ a little from the start, so that no term is zero or equal to another.
struct OffSolution : ModelledTower {
    explicit OffSolution(const ModelCase& c, void (*edit)(devhost::Tower&) = nullptr) : ModelledTower(c) {
        if (edit) edit(tower);
        if (!host.initialise()) throw std::runtime_error("no model of " + c.name);
        for (Int v = 1; v <= host.variables(); ++v) {
            Real& x = host.x()[v];
            x = std::abs(x) < 1e-7 ? 1e-3 * between1And2() : x * (0.985 + 0.01 * between1And2());
        }
    }

    Real between1And2() { return 1 + static_cast<Real>(random()) / static_cast<Real>(std::minstd_rand::max()); }

    Vector residualsAt(Vector x) {
        std::swap_ranges(x.begin(), x.end(), host.x().data());
        EXPECT_TRUE(host.residuals());
        std::swap_ranges(x.begin(), x.end(), host.x().data());
        return copyOf(host.r());
    }

    /// Moves all variables of a group at once, by different steps. Each row must change by its entry in that group
    /// times the variable's step, or stay the same. This also shows a dependence outside the declared pattern.
    void expectDerivativesOfResiduals() {
        ASSERT_TRUE(host.jacobian());
        const List<Int> rows = host.rows(), columns = host.columns();
        const List<Int> groupOf = Model(block).columnGroups();
        Vector x = copyOf(host.x()), values = copyOf(host.values());
        Vector size(host.equations());  // size of each row's largest term
        for (Int k = 1; k <= rows.length(); ++k)
            at(size, rows[k]) = std::max(at(size, rows[k]), std::abs(at(values, k) * at(x, columns[k])));

        constexpr Real step = 1e-6;
        for (Int group = 1, faults = 0; group <= host.groups() && faults < 5; ++group) {
            Vector up = x, down = x, expected(size.size());
            std::vector<Int> column(size.size() + 1);
            for (Int v = 1; v <= host.variables(); ++v) {
                const Real h = groupOf[v] == group ? step * between1And2() * at(x, v) : 0;
                at(up, v) += h;
                at(down, v) -= h;
            }
            for (Int k = 1; k <= rows.length(); ++k) {
                if (groupOf[columns[k]] != group) continue;
                at(expected, rows[k]) = at(values, k) * (at(up, columns[k]) - at(down, columns[k]));
                column[rows[k]] = columns[k];
            }
            Vector above = residualsAt(up), below = residualsAt(down);
            for (Int r = 1; r <= host.equations(); ++r) {
                const Real change = at(above, r) - at(below, r), wanted = at(expected, r);
                if (std::abs(change - wanted) <= 1e-6 * std::abs(wanted) + 1e-14 * at(size, r)) continue;
                const Int v = column[r];
                ADD_FAILURE() << host.equationName(r) << " changes by " << change << ", not " << wanted
                              << ", with " << (v != 0 ? host.variableName(v) : "an undeclared variable");
                if (++faults == 5) break;
            }
        }
    }

    std::minstd_rand random;
};

}  // namespace tower::test
