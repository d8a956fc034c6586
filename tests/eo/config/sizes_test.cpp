// The closed-form counts and the start indices against the index, which numbers the same things one by one.
#include <gtest/gtest.h>

#include "eo/index/index.h"
#include "tests/eo/towers.h"

namespace {

using namespace tower;
using namespace tower::test;

void expectCountsAreNumbers(const ColumnSection& section) {
    SCOPED_TRACE(section.number());
    const SectionIndex index(section);
    EXPECT_EQ(section.size().own.variables, index.variableCount());
    EXPECT_EQ(section.size().own.equations, index.rowCount());
    for (Int f = 1; f <= section.feeds().count(); ++f) EXPECT_EQ(section.feeds()[f].start, index(IXFD_M, f));
    for (Int d = 1; d <= section.vapourDraws().count(); ++d)
        EXPECT_EQ(section.vapourDraws()[d].start, index(IXVD_W, d));
    for (Int d = 1; d <= section.liquidDraws().count(); ++d) {
        EXPECT_EQ(section.liquidDraws()[d].start, index(IXLD_W, d));
        EXPECT_EQ(section.liquidDraws()[d].outletStart, index(IXLDX_M, d));
    }
}

TEST(ModelSizes, CountsAreNumbers) {
    for (const ModelCase& c : modelCases()) {
        SCOPED_TRACE(c.name);
        ModelledTower t(c);
        ASSERT_TRUE(t.host.configure());
        const Model model(t.block);
        for (Int k = 0; k <= model.strippers(); ++k) expectCountsAreNumbers(model.section(k));
        EXPECT_EQ(model.activeSpecifications(), std::ssize(t.tower.input().specifications));
        EXPECT_EQ(model.total(), model.specificationOffset() += model.size().specifications);
    }
}

}  // namespace
