// Distillation curves and the other properties of an oil.
#include "devhost/thermo/oil.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "devhost/host/host.h"
#include "devhost/host/streams.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/tower.h"
#include "tests/common.h"

namespace devhost {
namespace {

// Tests what oilProperty returns for mixtures of water, a light end and three petroleum fractions.
// The first two tests pass lists of amounts, one per component in the order of this model, and
// valueOf unwraps the value. The slope test compares the returned slopes with differences of such
// values. The last test runs a whole crude tower and reads points on the curves of its products,
// with the tower's own model.
const PropertyModel oils({water(), lightEnd("NC5"), petroleumFraction("NAPHTHA", 400, 0.75),
                          petroleumFraction("KEROSENE", 480, 0.81), petroleumFraction("DIESEL", 560, 0.86)});

double valueOf(const char* name, double percent, const std::vector<double>& amounts) {
    return oilProperty(oils, name, percent, amounts).value().value;
}

TEST(Oil, OneFractionBoilsAroundItsBoilingPointHoweverWet) {
    // 5 parts of water and 1 of kerosene. If water counted, it would pull the 50 % point away from
    // 480.
    const std::vector<double> wetKerosene{5, 0, 0, 1, 0};
    EXPECT_NEAR(valueOf("TBPT", 50, wetKerosene), 480, 1e-9);
    // A single fraction has a symmetric curve: its 95 % point lies as far above 480 as its 5 %
    // point lies below.
    EXPECT_NEAR(valueOf("TBPT", 95, wetKerosene) - 480, 480 - valueOf("TBPT", 5, wetKerosene), 1e-9);
    EXPECT_NEAR(valueOf("RHOLSTD", 0, wetKerosene), 0.81 * waterDensity, 1e-9);
    // Water alone leaves no oil to describe, so the result is empty, as it is for an unknown
    // property name.
    EXPECT_FALSE(oilProperty(oils, "TBPT", 50, {1, 0, 0, 0, 0}));
    EXPECT_FALSE(oilProperty(oils, "COLOUR", 50, wetKerosene));
}

TEST(Oil, SlopesAreThoseOfTheValues) {
    const std::vector<double> amounts{0.1, 0.05, 0.3, 0.4, 0.15};
    for (const char* name : {"TBPT", "D86TWT", "VACT", "FLPT-API", "WAT", "REFINDEX", "REIDVP", "MWMX"}) {
        const OilProperty property = oilProperty(oils, name, 95, amounts).value();
        for (std::size_t c = 0; c < amounts.size(); ++c) {
            auto more = amounts, less = amounts;
            // The two amounts lie 2e-6 apart, the divisor below. Stepping to both sides cancels
            // the error that grows linearly with the step.
            more[c] += 1e-6;
            less[c] -= 1e-6;
            EXPECT_NEAR(property.slopes[c], (valueOf(name, 95, more) - valueOf(name, 95, less)) / 2e-6,
                        1e-6 * std::abs(property.value))
                << name << " to component " << c;
        }
    }
}

TEST(Oil, ProductsAreCutWhereTheirCurvesAreSpecified) {
    Tower tower(crudeTower("cut-points"));
    tower.run(Library());
    ASSERT_TRUE(solved(tower));
    const auto point = [&](const char* id, double percent) {
        return oilProperty(model(), "D86T", percent, streams::read(tower.stream(id)).flows).value().value;
    };
    EXPECT_NEAR(point("NAPHTHA", 95), 430, 1e-4);
    EXPECT_NEAR(point("KEROSENE", 5) - point("NAPHTHA", 95), 3, 1e-4);
}

}  // namespace
}  // namespace devhost
