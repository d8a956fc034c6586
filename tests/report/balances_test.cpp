// The printed profiles and totals: the balances of every stage and of the block close to the printed digits.
#include <cmath>
#include <cstdlib>
#include <map>

#include "../whole_tower/data_sheets.h"
#include "block/connections.h"
#include "devhost/host/host.h"
#include "devhost/host/streams.h"
#include "devhost/host/strict.h"
#include "host/cu.h"
#include "printed.h"

namespace printed {
namespace {

// Columns count from 0. A line that ends before the column gives 0, as does a blank field, so
// empty cells of a table add nothing to the sums.
double numberAt(const std::string& line, std::size_t column, std::size_t width) {
    return column < line.size() ? std::atof(line.substr(column, width).c_str()) : 0;
}

/// Returns the rows below each heading of a kind, for all sections in order. A subcooled liquid also has a row.
Lines rowsUnder(const Lines& lines, const std::string& heading) {
    Lines rows;
    bool inside = false;
    for (const std::string& line : lines) {
        // The order of these tests matters: a line with both asterisks and the heading closes the
        // table before and opens the next one.
        if (holds(line, "****")) inside = false;
        if (holds(line, heading) && !holds(line, "FOR STAGE")) inside = true;
        if (holds(line, "LIQUID1")) inside = false;
        if (inside && (numberAt(line, 0, 4) > 0 || line.starts_with(" SUBC"))) rows.push_back(line);
    }
    return rows;
}

// The flows of one stage as printed, per hour. Liquid and vapour are the whole flows that leave
// the stage, including the parts drawn as products.
struct StageFlows {
    double liquid, vapour, fed, liquidProduct, vapourProduct;
};

std::vector<StageFlows> flowTable(const Lines& lines, const std::string& title) {
    std::vector<StageFlows> stages;
    for (const std::string& row : rowsUnder(lines, title)) {
        // The subcooled liquid has a row of its own below its stage. It replaces that stage's
        // liquid and liquid product instead of adding a stage, so the list keeps one entry per
        // stage. Such a row must follow a stage's row.
        if (row.starts_with(" SUBC")) {
            stages.back().liquid = numberAt(row, 5, 10);
            stages.back().liquidProduct = numberAt(row, 58, 10);
            continue;
        }
        stages.push_back({numberAt(row, 4, 11), numberAt(row, 15, 11),
                          numberAt(row, 27, 10) + numberAt(row, 37, 10) + numberAt(row, 47, 10),
                          numberAt(row, 58, 10), numberAt(row, 68, 10)});
    }
    return stages;
}

/// Includes flows that the profiles don't show: the streams of strippers and furnace, and the top stage's decant.
void expectStagesToClose(Tower& tower, const std::vector<StageFlows>& rows, RealList connectionFlow,
                         double perWater) {
    // The block holds flows per second, the report prints them per hour.
    constexpr double hour = 3600;
    const ColumnBlock block = tower.view();
    const Sections sections = block.sections();
    // The rows are looked up by global stage number below, so a missing row would shift all later
    // stages or lead past the end.
    ASSERT_EQ(std::ssize(rows), sections.total());
    std::map<Int, double> arrives, liquidDrawn, vapourDrawn;
    // The pumparounds come first among the connections and are left out, since the printed feeds
    // and products already contain them. Counting them here would take them twice.
    for (Int i = block.count(Pumparounds) + 1; i <= connectionCount(); ++i) {
        const Int from = sections.global(block.ints(FromSection)[i], block.ints(FromStage)[i]);
        const double flow = hour * orZero(block.reals(connectionFlow)[i]);
        (block.ints(ConnectionPhase)[i] == 1 ? vapourDrawn : liquidDrawn)[from] += flow;
        arrives[sections.global(block.ints(ToSection)[i], block.ints(ToStage)[i])] += flow;
    }
    if (block.integer(DecantComputed) == 1) {
        // The printed liquid of stage 1 leaves out the decanted water, so that water is taken off
        // what arrives there. Taking it off the drawn liquid adds it back for stage 2: with 5
        // decanted, stage 2 receives the printed liquid less its product plus 5.
        const double decanted = hour * perWater * (block.real(DecantToProduct) + block.real(DecantToReflux));
        arrives[1] -= decanted;
        liquidDrawn[1] -= decanted;
    }

    const auto at = [&](Int stage) { return rows[stage - 1]; };
    for (Int section = 1; section <= sections.count(); ++section) {
        for (Int g = sections.first(section); g <= sections.last(section); ++g) {
            // The scale sums the sizes of the flows, so the tolerance follows the printed digits
            // of large flows even where the balance itself is a small difference.
            double in = at(g).fed + arrives[g], scale = std::abs(arrives[g]) + at(g).liquid + at(g).vapour;
            // Neighbours exchange liquid and vapour only within a section. Flows between sections
            // come from the connections alone.
            if (g > sections.first(section)) {
                in += at(g - 1).liquid - at(g - 1).liquidProduct - liquidDrawn[g - 1];
                scale += at(g - 1).liquid;
            }
            if (g < sections.last(section)) {
                in += at(g + 1).vapour - at(g + 1).vapourProduct - vapourDrawn[g + 1];
                scale += at(g + 1).vapour;
            }
            // Liquid that is fed below the bottom stage joins the product, not the stage's liquid.
            const bool isBottom = g == sections.last(1) && g > 1;
            EXPECT_NEAR(in, (isBottom ? at(g).liquidProduct + liquidDrawn[g] : at(g).liquid) + at(g).vapour,
                        5e-4 * scale)
                << "global stage " << g;
        }
    }
}

void expectReportToClose(Tower& tower) {
    // Every stage has to be printed, or the rows would not match the stages of the block.
    tower.integer(DefaultStageChoice) = StageChoice::All;
    const Lines lines = reportOf(tower);
    EXPECT_EQ(strict::complaints(), Lines{});

    // The host calculates this balance from the streams.
    const Lines balance = between(lines, "ENERGY BALANCE", "***");
    // A model without water gives a negative index. Using 0 instead keeps the lookups below within
    // the list.
    const int water = std::max(model().water(), 0);
    // The last item converts a mole of decanted water to the unit of the table: 1 for moles, the
    // molar mass for mass and the liquid volume for volume.
    const struct {
        const char *title, *total;
        RealList connections;
        double perWater;
    } bases[] = {{"MOLAR FLOW P", "MOLE", ConnectionFlow, 1},
                 {"MASS FLOW P", "MASS  ", ConnectionMassFlow, model()[water].molarMass},
                 {"VOLUME FLOW P", "STDVOL", ConnectionVolumeFlow, model().liquidVolume(water)}};
    for (const auto& basis : bases) {
        SCOPED_TRACE(basis.title);
        const auto rows = flowTable(lines, basis.title);
        expectStagesToClose(tower, rows, basis.connections, basis.perWater);

        double fed = 0, drawn = 0, pumped = 0;
        for (const StageFlows& row : rows) {
            fed += row.fed;
            drawn += row.liquidProduct + row.vapourProduct;
        }
        // Pumparounds leave and enter the column again, so the tables count them on both sides,
        // but the host's balance doesn't. With 1200 fed and 200 pumped around, the balance should
        // show 1000.
        for (Int p = 1; p <= tower.integer(Pumparounds); ++p) pumped += 3600 * tower.reals(basis.connections)[p];
        const std::string total = linesWith(balance, basis.total).at(0);
        EXPECT_NEAR(fed - pumped, numberAt(total, 24, 14), 1e-4 * fed);
        EXPECT_NEAR(drawn - pumped, numberAt(total, 38, 14), 1e-4 * fed);
    }

    double duties = 0, scale = 0;
    for (const std::string& row : rowsUnder(lines, "HEAT DUTY")) {
        const double duty = numberAt(row, row.starts_with(" SUBC") ? 58 : 60, 12);
        duties += duty;
        // Heating and cooling nearly cancel in the sum, so the tolerance is taken from their
        // absolute values.
        scale += std::abs(duty);
    }
    // Duties of strippers and furnace are missing from the profile and are added in its unit, a
    // millionth of the block's.
    for (Int i = tower.integer(Pumparounds) + 1; i <= connectionCount(); ++i)
        duties += 1e-6 * orZero(tower.reals(ConnectionDutyResult)[i]);
    double gained = 0;
    for (const auto& product : tower.input().products) gained += streams::read(tower.stream(product.id)).enthalpy;
    for (const auto& stripper : tower.input().strippers)
        gained += streams::read(tower.stream(stripper.product)).enthalpy;
    // What leaves less what enters is the heat that the block has gained, which must equal the sum
    // of all duties.
    for (const auto& feed : tower.input().feeds) gained -= streams::read(tower.stream(feed.id)).enthalpy;
    EXPECT_NEAR(duties, 1e-6 * gained, 1e-4 * scale);
}

TEST(ReportBalances, CloseForEveryDataSheet) {
    for (const auto& sheet : whole_tower::dataSheets()) {
        SCOPED_TRACE(sheet.name);
        Reported tower(sheet.input());
        expectReportToClose(tower);
    }
}

TEST(ReportBalances, CloseWhereFeedsEnterInUnusualWays) {
    const struct {
        const char* name;
        void (*change)(TowerInput&);
    } cases[] = {
        {"steam on a stage beside a furnace section", [](TowerInput&) {}},
        {"steam for a stripper of one stage", [](TowerInput& t) { t.strippers[0].stages = 1; }},
        {"steam below the bottom",
         [](TowerInput& t) {
             t.feeds[1].stage = 9;
             t.feeds[1].place = FeedPlace::VapourAbove;
         }},
        {"free water on the upper stages",
         [](TowerInput& t) {
             t.freeWaterStages = {{2, 3}};
         }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // Each case starts from a new input, so changes don't pile up, and the change has to be
        // made before the tower is built from it. The first case changes nothing because the small
        // tower already has such steam.
        TowerInput t = smallCrudeTower();
        c.change(t);
        Reported tower(t);
        expectReportToClose(tower);
    }
}

}  // namespace
}  // namespace printed
