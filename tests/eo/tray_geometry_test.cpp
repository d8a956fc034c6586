// The entries of a rated section and the loads of a tray, as the host's rating receives them.
#include "eo/residuals/tray_geometry.h"

#include <gtest/gtest.h>

#include "devhost/host/calls.h"
#include "eo/residuals/residuals.h"
#include "tests/eo/off_solution.h"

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

TEST(TrayGeometry, TakesTheValuesOfTheFirstEntryWithItsSectionsId) {
    TowerInput input = devhost::defaultCrudeTower();
    input.trays = {{.from = 3, .to = 6, .diameter = 8}, {.stripper = 2, .from = 1, .to = 3, .diameter = 2}};
    const ModelledTower t(input, ModelledTower::OnlyChecked);
    for (const Int k : {0, 2}) {
        // The data sheet has no entries for these lists, so the test appends them to the block's vectors.
        std::vector<Int> ints = t.tower.words();
        Vector reals(reinterpret_cast<const Real*>(ints.data()) + t.tower.call.intLength,
                     reinterpret_cast<const Real*>(ints.data() + ints.size()));
        const auto append = [&](auto& words, Int pointer, const std::decay_t<decltype(words)>& list) {
            ints[pointer - 1] = std::ssize(words) + 1;
            words.insert(words.end(), list.begin(), list.end());
        };
        const Int id = t.tower.ints(k == 0 ? TrayRatingId : StripperTrayRatingId)[1];
        append(ints, k == 0 ? TrayOptionId : StripperTrayOptionId, {id + 1, id + 2, id, id});
        append(reals, k == 0 ? TrayOptionValue1 : StripperTrayOptionValue1, {1, 2, 3, 4, 5, 6, 7, 8});
        append(reals, k == 0 ? TrayOptionValue2 : StripperTrayOptionValue2, {10, 20, 30, 40, 50, 60, 70, 80});
        const BlockInput block(ints.data(), reals.data());
        const auto valuesAmong = [&](Int entries) {
            block.integer(k == 0 ? TrayOptionEntries : StripperTrayOptionEntries) = entries;
            RatedSectionRecord rated{};
            rated.position = 1;
            const TrayGeometry geometry({block, k}, rated);
            return std::pair(geometry.sectionValue1, geometry.sectionValue2);
        };
        EXPECT_EQ(valuesAmong(2), std::pair(0.85, 0.5));
        EXPECT_EQ(valuesAmong(4), k == 0 ? std::pair(3.0, 30.0) : std::pair(6.0, 60.0));
    }
}

/// Every entry contains the number of its list, so the test notices if two are exchanged.
TEST(TrayRating, HandsTheHostEachEntryAndLoadInItsPlace) {
    for (const bool detailed : {false, true}) {
        OffSolution t(modelCase("rated trays"), detailed ? rateByUser : nullptr);
        Vector expected{668, 667, 671, 675, 678, 681, 684, 706, 695, 701,
                        699, 692, 691, 690, 689, 703, 670, 669, 700, 705};
        for (const Real list : expected) t.tower.reals(static_cast<RealList>(static_cast<Int>(list)))[1] = list;
        const ColumnSection section = Model(t.block).main();
        const SectionIndex index(section);
        constexpr Int tray = 2;
        for (const VariableArray load :
             {IXTPLIQ_W, IXTPVAP_W, IXTPLIQ_V, IXTPVAP_V, IXTPLIQ_D, IXTPVAP_D, IXTPLIQ_VS, IXTPVAP_VS, IXTPLIQ_ST,
              IXTPFP, IXTPRVV, IXTPLIQ_P, IXTPLIQ_MW, IXTPVAP_MW})
            expected.push_back(index(load, tray) != 0 ? t.host.x()[index(load, tray)] : missingReal());
        expected.insert(expected.end(), {t.host.x()[index(IXTPA)], 0.85, 0.5});

        EQXTRT(section, index, tray, 1, t.host.x());
        EXPECT_EQ(devhost::calls::last("SZRX_TRAYRT").arguments, expected);
        EXPECT_EQ(std::ranges::count(expected, missingReal()), detailed ? 0 : 7);
    }
}

}  // namespace
}  // namespace tower::test
