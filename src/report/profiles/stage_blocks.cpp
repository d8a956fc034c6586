// A profile as one block for each stage: its conditions, flows, compositions and properties together.
#include <functional>
#include <vector>

#include "block/names.h"
#include "report/page.h"
#include "report/profiles/profiles.h"

namespace tower {
namespace {

/// The layouts of a row in the flow block: without the phase's enthalpy, and with it as the first field.
struct FlowRow {
    Layout plain, withEnthalpy;
};

// Prints the block of one stage; printStageBlocks calls its public methods in the order in which
// the parts appear on the page. It keeps references, so the profile and the flow texts must
// outlive it.
class StageBlock {
  public:
    StageBlock(const ShownProfile& profile, const FlowTexts& texts, Int number)
        : shown(profile), text(texts), row(number) {}

    void printConditions() const {
        const Field temperatureUnit = labels.temperature.field(1);
        needLines(subcooled ? 7 : 6);
        print(
            "(/,' ****    STAGE =',I4,'    ****',/,/,' TEMP =',G12.5,1X,A4,1X,' PRES =',G12.5,1X,2A4,1X,' DUTY "
            "=',G12.5,1X,2A4)",
            {shown.stages.number(row), rows.temperature[row], temperatureUnit, rows.pressure[row],
             labels.pressure.field(2), rows.duty[row], labels.duty.field(2)});
        if (subcooled)
            print("(' SUBCOOLED TEMP = ',G12.5,1X,A4)", {CU_NCRRPT[SubcooledReal::Temperature], temperatureUnit});
        print("(/)");
    }

    void printFlows() const {
        using enum FlowKind;
        const bool mixed = flow(MixedFeed) > zeroTolerance();
        const Field unit = labels.flow[Basis::Mole].field(3);
        // Each flag adds one line: two liquids and subcooling without a mixed feed need 9 + 1 + 0
        // = 10.
        needLines((shown.results.twoLiquids ? 9 : 6) + subcooled + mixed);
        printRow({"(16X,'FLOW RATE ',5X,'FEED RATE ',5X,'PRODUCT RATE',/,16X,3(2A4,A2,5X),/)",
                  "(10X,'ENTHALPY  ',5X,'FLOW RATE ',5X,'FEED RATE ',5X,'PRODUCT RATE',/,10X,4(2A4,A2,5X),/)"},
                 labels.enthalpy.field(3), {unit, unit, unit});
        // This row has no enthalpy, so it doesn't go through printRow. Its two layouts only change
        // the gap: 1 + 5 + 25 = 31 characters, or 1 + 5 + 34 = 40, come before the text, which
        // puts it under FEED RATE in either heading.
        if (mixed)
            print(enthalpies ? Layout("(1X,'MIXED',34X,2A4,A2)") : Layout("(1X,'MIXED',25X,2A4,A2)"),
                  {text(MixedFeed, row)});
        printRow({"(1X,'VAPOR',10X,G12.5,3X,2(2A4,A2,3X))", "(1X,'VAPOR',4X,2(G12.5,3X),2(2A4,A2,3X))"},
                 rows.vapourEnthalpy[row], {flow(Vapour), text(VapourFeed, row), text(VapourProduct, row)});
        if (subcooled) {
            printRow({"(1X,'LIQUID',9X,G12.5,3X,2A4,A2)", "(1X,'LIQUID',3X,2(G12.5,3X),2A4,A2)"},
                     rows.liquidEnthalpy[row], {flow(Liquid), text(LiquidFeed, row)});
            // With subcooling the product moves from the liquid's row to this one. The 13X passes
            // over the feed column, whose width is 8 + 2 + 3. The section must have a subcooled
            // liquid here, because it is dereferenced without a test.
            printRow({"(1X,'SUBC  ',9X,G12.5,3X,13X,2A4,A2)", "(1X,'SUBC  ',3X,2(G12.5,3X),13X,2A4,A2)"},
                     CU_NCRRPT[SubcooledReal::Enthalpy],
                     {(*shown.section.subcooledLiquid)[Basis::Mole], text(LiquidProduct, row)});
        } else {
            printRow({"(1X,'LIQUID',9X,G12.5,3X,2(2A4,A2,3X))", "(1X,'LIQUID',3X,2(G12.5,3X),2(2A4,A2,3X))"},
                     rows.liquidEnthalpy[row], {flow(Liquid), text(LiquidFeed, row), text(LiquidProduct, row)});
        }
        if (!shown.results.twoLiquids) return;
        print("(/)");
        printRow({"(1X,'LIQUID1',8X,G12.5,3X,2(2A4,A2,3X))", "(1X,'LIQUID1',2X,2(G12.5,3X),2(2A4,A2,3X))"},
                 rows.firstLiquidEnthalpy[row], {flow(FirstLiquid)});
        printRow({"(1X,'LIQUID2',8X,G12.5,16X,2A4,A2,3X)", "(1X,'LIQUID2',2X,2(G12.5,3X),13X,2A4,A2,3X)"},
                 rows.waterEnthalpy[row], {flow(FreeWater)});
    }

    void printCompositions() const {
        constexpr Layout numbers = "(1X,2A4,4(5X,G12.5))";
        if (!shown.results.twoLiquids)
            return byComponent("(/,18X,'X',17X,'Y',12X,'K-VALUES',/)", [&](Int c, const Field& id) {
                print(numbers, {id, rows.liquid(row, c), rows.vapour(row, c), rows.kValues(row, c)});
            });

        // The second liquid is pure water, so X2 is 1 for the water and 0 for the others.
        const Int water = shown.results.tower.integer(WaterPosition);
        byComponent("(/,16X,'X',17X,'Y',17X,'X1',16X,'X2')", [&](Int c, const Field& id) {
            print(numbers, {id, rows.liquid(row, c), rows.vapour(row, c), rows.firstLiquid(row, c),
                            c == water ? 1.0 : 0.0});
        });
        byComponent("(/,15X,'KVL1',15X,'KVL2',15X,'KLL')", [&](Int c, const Field& id) {
            // Of these K-values, findWithFreeWater sets the two that involve the water phase only
            // for the water itself. The columns take texts from columnText, so their layout has
            // three words instead of a number.
            const auto k = [&](const Profile& values) { return columnText(values(row, c)).field(3); };
            print("(1X,2A4,4(7X,2A4,A2))",
                  {id, k(rows.kValues), k(rows.kVapourOverWater), k(rows.kWaterOverLiquid)});
        });
    }

  private:
    Real flow(FlowKind kind) const { return rows.flow(Basis::Mole, kind)[row]; }

    // The fields are a copy, because the enthalpy may be inserted at the front. The insertion and
    // the choice of layout depend on the same flag and must stay together, as the layouts differ
    // by this one field.
    void printRow(const FlowRow& layouts, const Field& enthalpy, std::vector<Field> fields) const {
        if (enthalpies) fields.insert(fields.begin(), enthalpy);
        print(enthalpies ? layouts.withEnthalpy : layouts.plain, fields);
    }

    void byComponent(Layout heading, const std::function<void(Int, const Field&)>& printComponent) const {
        const ColumnBlock& tower = shown.results.tower;
        // The heading is repeated for each piece. Here c is the position in the column, which the
        // profiles use; componentList turns it into the flowsheet number for the name.
        inPieces(tower.columnComponents, {4, 6, 4, 4}, [&](Int first, Int last) {
            print(heading);
            for (Int c = first; c <= last; ++c)
                printComponent(c, inWords(componentName(tower.componentList()[c]), 2));
        });
    }

    // Members are initialized in the order of declaration, and the later ones read shown and row,
    // so these must stay ahead of them.
    const ShownProfile& shown;
    const FlowTexts& text;
    const Int row;
    const StageProfiles& rows = shown.rows;
    const ProfileLabels& labels = shown.results.labels;
    const bool subcooled = shown.subcooledAfter(row), enthalpies = shown.option(ReportOption::Enthalpies) >= 1;
};

}  // namespace

void printStageBlocks(const ShownProfile& shown) {
    const FlowTexts texts(shown.rows, Basis::Mole);
    for (Int row = 1; row <= shown.stages.rows(); ++row) {
        const StageBlock block(shown, texts, row);
        block.printConditions();
        block.printFlows();
        if (shown.option(ReportOption::NoCompositions) != 1) block.printCompositions();
        // The property table is optional. It is asked for a row, not a stage, so it must have been
        // made for the same list of stages.
        if (shown.properties) shown.properties->printStage(row, shown.componentBasis);
    }
}

}  // namespace tower
