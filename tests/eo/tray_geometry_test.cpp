// How the entries of a rated section become the panels that the host's rating takes.
#include "eo/residuals/tray_geometry.h"

#include <gtest/gtest.h>

#include "tests/eo/towers.h"

namespace tower::test {
namespace {

using Panels = std::array<Real, trayPanels>;

TEST(TrayGeometry, PutsTheOffCentreDowncomerSecondOnThreePasses) {
    for (const Int k : {0, 1}) {
        ModelledTower t(k == 0 ? "rated trays" : "rated stripper");
        ASSERT_TRUE(t.host.configure());
        const ColumnSection section = Model(t.block).section(k);
        const SizedSection input = TrayGeometry(section, section.ratedSections()[1]).input;
        const Real none = missingReal();
        const struct {
            Int passes;
            Real offCentre;
            Panels clearances, widths, weirs;
        } cases[] = {
            {4, 3, {1, 2, 3, 3}, {1, 2, 3, none}, {1, 2, 3, 3}},
            {3, 3, {1, 3, 3, 3}, {1, 3, 2, none}, {1, 2, 3, 3}},
            {3, none, {1, 2, 2, 2}, {1, 2, none, none}, {1, 2, none, none}},
            {2, none, {1, 2, none, none}, {1, 2, none, none}, {1, 2, none, none}},
        };
        for (const auto& c : cases) {
            input.integer(TrayRatingPasses) = c.passes;
            for (const RealList first : {TrayRatingClearance, TrayRatingTopWidth, TrayRatingWeirHeight})
                for (const Int i : {0, 1, 2})
                    input.real(static_cast<RealList>(first + i)) = i == 2 ? c.offCentre : static_cast<Real>(i + 1);
            const TrayGeometry geometry(section, section.ratedSections()[1]);
            EXPECT_EQ(geometry.clearances, c.clearances) << c.passes;
            EXPECT_EQ(geometry.topWidths, c.widths) << c.passes;
            EXPECT_EQ(geometry.weirHeights, c.weirs) << c.passes;
        }
    }
}

}  // namespace
}  // namespace tower::test
