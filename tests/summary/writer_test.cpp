// The items that the writer produces for a set and a table.
#include "summary/writer.h"

#include <gtest/gtest.h>

#include "devhost/host/host.h"
#include "devhost/report/report.h"

namespace tower::summary {
namespace {

// Both counters start away from 1, so the expected lines show that numbers come from HDB_SUMGLB.
// Two sets move NextSet from 7 to 9. The table takes 4, which stays in CurrentTable.
TEST(SummaryWriter, WritesATableOverTwoSetsAndMovesTheCounters) {
    devhost::resetHost();
    HDB_SUMGLB[SummaryWord::NextSet] = 7;
    HDB_SUMGLB[SummaryWord::NextTable] = 4;

    constexpr Property temperature[] = {{31, Property::Reals, PhysicalType::Temperature}};
    const Int stages = numberedSet("TRAY_NO", 2);
    // The stage set was made first and has number 7. The property set gets 8, yet LSET names it
    // first, because LSET follows the order of this list.
    table(1, numberedName("TRAY_", 12, 3), {propertySet(temperature), stages});
    open();
    // 300 K must appear as 26.850, in Celsius, and the missing value as the word MISSING.
    for (const Real kelvin : {300.0, missingReal()}) convertedValue(PhysicalType::Temperature, kelvin);
    close();
    end();

    EXPECT_EQ(devhost::report::summaryLines(), (std::vector<std::string>{
                                                   R"(IDSET 7:ID_ 7 3:TRAY_NO 1:" " 7:# 2:2)",
                                                   R"(IDSET 7:ID_ 8 3:PROPERTIES 1:31 *2 8:22 2:" ")",
                                                   R"(LSET 7:L_ 4 1:" " 7:%ID_ 8 & 7:%ID_ 7 2:" ")",
                                                   R"(= TRAY_12)",
                                                   R"(1:" " 26.850 8:2022 MISSING 8:2022 2:" ")",
                                               }));
    EXPECT_EQ(HDB_SUMGLB[SummaryWord::NextSet], 9);
    EXPECT_EQ(HDB_SUMGLB[SummaryWord::CurrentTable], 4);
    EXPECT_EQ(HDB_SUMGLB[SummaryWord::NextTable], 5);
}

}  // namespace
}  // namespace tower::summary
