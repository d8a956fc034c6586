// A profile as tables over its stages: conditions, flows on each basis, thermal efficiencies, compositions.
#include <algorithm>
#include <vector>

#include "block/words/efficiencies.h"
#include "host/pool.h"
#include "host/report/report_writers.h"
#include "report/page.h"
#include "report/profiles/profiles.h"

namespace tower {
namespace {

/// Returns the division of a table with this many heading lines; a subcooled liquid takes one more line.
PageCut cutFor(Int heading, bool subcooled = false) {
    // A heading of 5 lines gives {5, 5, 5, 5}, or {5, 5, 6, 6} when the SUBC row follows row 1.
    const Int beside = heading + (subcooled ? 1 : 0);
    return {heading, heading, beside, beside};
}

// A level of 1 or more turns the enthalpies on, whereas the mass and volume tables need exactly 1.
bool withEnthalpies(const ShownProfile& shown) {
    return shown.option(ReportOption::Enthalpies) >= 1;
}

// Each of the three headings fills five lines, the number that printStageTable gives to cutFor. A
// slash at the start or end of a format adds an empty line, so the last heading counts 2 + 1 + 2.
// If a heading changes its height, the number there must change too.
void printStageHeading(const ShownProfile& shown) {
    const ProfileLabels& labels = shown.results.labels;
    const Field T = labels.temperature.field(2), P = labels.pressure.field(2), duty = labels.duty.field(2),
                enthalpy = labels.enthalpy.field(3);
    if (!withEnthalpies(shown)) {
        print("(/)");
        print("(1X,'STAGE',1X,'TEMPERATURE',7X,'PRESSURE',13X,'HEAT DUTY')");
        print("(7X,2A4,10X,2A4,15X,2A4,/)", {T, P, duty});
    } else if (!shown.section.thermalEfficiencies) {
        print("(/,42X,'ENTHALPY')");
        print("(1X,'STAGE',1X,'TEMPERATURE',3X,'PRESSURE',13X,3A4,7X,'HEAT DUTY')", {enthalpy});
        print("(7X,2A4,6X,2A4,7X,'LIQUID',7X,'VAPOR',8X,2A4,/)", {T, P, duty});
    } else {
        print("(/,1X,'STAGE',5X,'TEMPERATURE',11X,'PRESSURE',6X,4X,'ENTHALPY',12X,'HEAT DUTY')");
        print("(6X,10X,2A4,8X,1X,2A4,6X,4X,3A4,8X,2A4)", {T, P, enthalpy, duty});
        print("(7X,'LIQUID',7X,'VAPOR',21X,'LIQUID',7X,'VAPOR',/)");
    }
}

// Prints the SUBC row in the columns of the stage rows with one temperature. With enthalpies, 15X
// takes the place of the vapour enthalpy (1X, G12.5, 2X), so the duty starts after 60 characters
// in both rows. The pressure is that of row 1.
void printSubcooledState(const ShownProfile& shown) {
    const Real T = CU_NCRRPT[SubcooledReal::Temperature], P = shown.rows.pressure[1];
    const Real duty[] = {scaled(CU_NCRRPT[SubcooledReal::Duty])};
    const Field dutyText = profileTexts(duty).front().field(3);
    if (withEnthalpies(shown))
        print("(1X,'SUBC',G12.5,2(2X,G12.5),15X,2A4,A2)", {T, P, CU_NCRRPT[SubcooledReal::Enthalpy], dutyText});
    else
        print("(1X,'SUBC',G12.5,6X,G12.5,11X,2A4,A2)", {T, P, dutyText});
}

void printStageTable(const ShownProfile& shown) {
    // First index: with enthalpies. Second index: with different temperatures for liquid and vapour.
    constexpr Layout layouts[2][2] = {
        {"(1X,I3,1X,G12.5,6X,G12.5,11X,2A4,A2)", "(1X,I3,2(1X,G12.5),6X,G12.5,11X,2A4,A2)"},
        {"(1X,I3,1X,G12.5,2(2X,G12.5),1X,G12.5,2X,2A4,A2)", "(1X,I3,2(1X,G12.5),2(1X,G12.5),1X,G12.5,1X,2A4,A2)"}};
    const StageProfiles& rows = shown.rows;
    const bool split = shown.section.thermalEfficiencies, enthalpies = withEnthalpies(shown);
    // The duties become texts in one call, before the table is divided, so a new piece doesn't
    // format them again. The result counts from 0: row 1 takes duties[0].
    const auto duties = profileTexts(rows.duty.all());

    inPieces(rows.stages, cutFor(5, shown.subcooledAfter(1)), [&](Int first, Int last) {
        printStageHeading(shown);
        for (Int row = first; row <= last; ++row) {
            // The fields must follow the order of the layout chosen below: stage, one or two
            // temperatures, pressure, two enthalpies if shown, duty. With both options that makes
            // seven fields, the last of which fills 2A4,A2.
            std::vector<Field> fields = {shown.stages.number(row),
                                         split ? rows.liquidTemperature[row] : rows.temperature[row]};
            if (split) fields.emplace_back(rows.vapourTemperature[row]);
            fields.emplace_back(rows.pressure[row]);
            if (enthalpies) fields.insert(fields.end(), {rows.liquidEnthalpy[row], rows.vapourEnthalpy[row]});
            fields.push_back(duties[row - 1].field(3));
            print(layouts[enthalpies][split], fields);
            // The SUBC row is printed inside the loop, so it stays in the same piece as its stage.
            if (shown.subcooledAfter(row)) printSubcooledState(shown);
        }
    });
}

// LIQUID1 is the first liquid and LIQUID2 the free water. If the results have two liquids,
// printFlowTable calls this after its own table, once for each basis it prints.
void printTwoLiquids(const ShownProfile& shown, Basis basis) {
    const StageProfiles& rows = shown.rows;
    const Field label = shown.results.labels.flow[basis].field(2);
    // The enthalpies go with the molar flows, so the mass and volume tables don't repeat them.
    const bool enthalpies = basis == Basis::Mole && withEnthalpies(shown);
    inPieces(rows.stages, cutFor(5), [&](Int first, Int last) {
        if (enthalpies) {
            print("(/,1X,'STAGE',5X,'FLOW RATE',14X,'ENTHALPY')");
            print("(12X,2A4,15X,2A4)", {label, shown.results.labels.enthalpy.field(2)});
            print("(2(7X,'LIQUID1',4X,'LIQUID2'))");
        } else {
            print("(/,1X,'STAGE',5X,'FLOW RATE')");
            print("(12X,2A4)", {label});
            print("(7X,'LIQUID1',4X,'LIQUID2')");
        }
        for (Int row = first; row <= last; ++row) {
            const Int stage = shown.stages.number(row);
            const Real liquid = rows.flow(basis, FlowKind::FirstLiquid)[row],
                       water = rows.flow(basis, FlowKind::FreeWater)[row];
            if (enthalpies)
                print("(1X,I3,2(1X,G10.4),2(1X,G12.5))",
                      {stage, liquid, water, rows.firstLiquidEnthalpy[row], rows.waterEnthalpy[row]});
            else
                print("(1X,I3,2(1X,G10.4))", {stage, liquid, water});
        }
    });
}

/// Prints the molar table, the mass table (PRFMAS) or the volume table (PRFVOL). The liquid top product is drawn
/// from the subcooled liquid, so it is in that liquid's row.
void printFlowTable(const ShownProfile& shown, Basis basis, Layout title) {
    using enum FlowKind;
    // Feeds and products are printed as texts of ten characters (2A4,A2), the liquid and vapour
    // flows between stages as numbers.
    const FlowTexts text(shown.rows, basis);
    const Field label = shown.results.labels.flow[basis].field(2);
    inPieces(shown.rows.stages, cutFor(7, shown.subcooledAfter(1)), [&](Int first, Int last) {
        print(title);
        print("(/,1X,'STAGE',5X,'FLOW RATE',18X,'FEED RATE',15X,'PRODUCT RATE')");
        print("(12X,2A4,19X,2A4,17X,2A4)", {label, label, label});
        print("(7X,'LIQUID',5X,'VAPOR',7X,'LIQUID',4X,'VAPOR',4X,'MIXED',6X,'LIQUID',4X,'VAPOR')");
        for (Int row = first; row <= last; ++row) {
            std::vector<Field> fields = {shown.stages.number(row),
                                         shown.rows.flow(basis, Liquid)[row],
                                         shown.rows.flow(basis, Vapour)[row],
                                         text(LiquidFeed, row),
                                         text(VapourFeed, row),
                                         text(MixedFeed, row)};
            // The row before the SUBC row leaves the liquid product's column empty: 11X replaces
            // 1X and ten characters, so the vapour product keeps its place. In the SUBC row the
            // flow ends at character 15, and 43X leads to character 58, after which the other rows
            // have their liquid product.
            if (shown.subcooledAfter(row)) {
                fields.push_back(text(VapourProduct, row));
                print("(1X,I3,2(1X,G10.4),1X,2A4,A2,2A4,A2,2A4,A2,11X,2A4,A2)", fields);
                print("(1X,'SUBC',G10.4,43X,2A4,A2)",
                      {(*shown.section.subcooledLiquid)[basis], text(LiquidProduct, row)});
            } else {
                fields.insert(fields.end(), {text(LiquidProduct, row), text(VapourProduct, row)});
                print("(1X,I3,2(1X,G10.4),1X,2A4,A2,2A4,A2,2A4,A2,1X,2A4,A2,2A4,A2)", fields);
            }
        }
    });
    if (shown.results.twoLiquids) printTwoLiquids(shown, basis);
}

// The tower's list is by global stage, so the row is translated with global(); number() gives the
// stage number to print.
Int thermalKind(const ShownProfile& shown, Int row) {
    return shown.results.tower.ints(StageThermalType)[shown.stages.global(row)];
}

void printThermalEfficiencies(const ShownProfile& shown) {
    // The division is written out because cutFor can't return one where the last number alone
    // differs.
    inPieces(shown.rows.stages, {5, 5, 5, 7}, [&](Int first, Int last) {
        print("(/,3X,' ****  THERMAL EFFICIENCY PROFILES  ****',/)");
        print("(T2,'STAGE',T10,'EFFICIENCY',T25,'EFFICIENCY',T40,'EQUILIBRIUM')");
        print("(T13,'TYPE',T40,'TEMPERATURE')");
        print("(T40,2A4)", {shown.results.labels.temperature.field(2)});
        for (Int row = first; row <= last; ++row) {
            const Int stage = shown.stages.number(row), kind = thermalKind(shown, row);
            const Real T = shown.rows.temperature[row];
            const Real efficiency = shown.results.tower.reals(StageThermalEfficiency)[shown.stages.global(row)];
            // A kind that is neither None nor Vapour counts as liquid, the same rule as in
            // equilibriumRows. For None the efficiency is left out, but the temperature still goes
            // to column 40.
            if (kind == ThermalCode::None)
                print("(T2,I3,T10,'NONE',T40,G12.5)", {stage, T});
            else if (kind == ThermalCode::Vapour)
                print("(T2,I3,T10,'VAPOR',T25,G12.5,T40,G12.5)", {stage, efficiency, T});
            else
                print("(T2,I3,T10,'LIQUID',T25,G12.5,T40,G12.5)", {stage, efficiency, T});
        }
    });
}

/// Returns the equilibrium composition of a phase. A thermal efficiency acts on one phase; the other phase already
/// has its equilibrium composition.
Profile equilibriumRows(const ShownProfile& shown, bool ofVapour) {
    // This is a copy, so overwriting its rows below doesn't change the profiles in shown.rows.
    Profile rows = ofVapour ? shown.rows.vapour : shown.rows.liquid;
    for (Int row = 1; row <= shown.rows.stages; ++row) {
        const Int kind = thermalKind(shown, row);
        // A stage with a vapour efficiency gets a new row in the Y table and keeps its row in the
        // X table; a liquid efficiency does the reverse. None needs its own test: it isn't Vapour,
        // so it would otherwise match the liquid.
        if (kind != ThermalCode::None && (kind == ThermalCode::Vapour) == ofVapour)
            std::ranges::copy(shown.rows.equilibrium.of(row), rows.from(row));
    }
    return rows;
}

Profile pureWaterRows(const ShownProfile& shown) {
    const ColumnBlock& tower = shown.results.tower;
    Profile water(shown.stages.rows(), 0, tower.columnComponents);
    for (Int row = 1; row <= shown.stages.rows(); ++row) water(row, tower.integer(WaterPosition)) = 1;
    return water;
}

void printCompositions(const ShownProfile& shown) {
    const ColumnBlock& tower = shown.results.tower;
    const StageProfiles& rows = shown.rows;
    // The printer is a reference to the type of CU_VKPRNT, so a replacement such as CU_VKPRT3 must
    // take exactly the same arguments.
    const auto table = [&](const Profile& values, std::string_view title,
                           decltype(CU_VKPRNT)& printer = CU_VKPRNT) {
        // The packed title is a temporary that lives until this call ends, so its pointer is valid
        // for the call alone.
        printer(shown.stages.inSection, tower.columnComponents, rows.stages, values.from(1),
                packed<4>(title).data(), tower.componentList().data(), shown.stages.direction,
                shown.stages.list.data(), shown.stages.first, shown.componentBasis);
    };
    const bool twoLiquids = shown.results.twoLiquids;

    table(rows.liquid, "X-PROFILE");
    if (twoLiquids) {
        table(rows.firstLiquid, "X1-PROFILE");
        table(pureWaterRows(shown), "X2-PROFILE");
    }
    table(rows.vapour, "Y-PROFILE");
    if (shown.section.thermalEfficiencies) {
        table(equilibriumRows(shown, false), "EQUIL. X-PROFILE");
        table(equilibriumRows(shown, true), "EQUIL. Y-PROFILE");
    }
    if (twoLiquids) {
        table(rows.kValues, "K-VALUES: V-L1", CU_VKPRT3);
        table(rows.kVapourOverWater, "K-VALUES: V-L2", CU_VKPRT3);
        table(rows.kWaterOverLiquid, "K-VALUES: L2-L1", CU_VKPRT3);
    } else {
        table(rows.kValues, "K-VALUES");
    }
    // A kind other than None and Murphree gets the vaporization title, so a new kind needs its own
    // case here.
    const Int kind = shown.results.profiles.efficiencyKind;
    if (kind != EfficiencyShown::None)
        table(rows.efficiencies, kind == EfficiencyShown::Murphree ? "MURPHREE EFF" : "VAPORIZATION EFF");
}

}  // namespace

void PRFWRP(const ShownProfile& shown, bool withPropertyTable) {
    printStageTable(shown);
    printFlowTable(shown, Basis::Mole, "(/,3X,' ****  MOLAR FLOW PROFILES  ****')");
    if (shown.option(ReportOption::MassFlows) == 1)
        printFlowTable(shown, Basis::Mass, "(/,3X,' ****  MASS FLOW PROFILES  ****')");
    if (shown.option(ReportOption::VolumeFlows) == 1)
        printFlowTable(shown, Basis::Volume, "(/,3X,' ****  STANDARD LIQUID VOLUME FLOW PROFILES  ****')");
    if (shown.section.thermalEfficiencies) printThermalEfficiencies(shown);
    // This option works the other way round: 1 suppresses the compositions, and other values print
    // them.
    if (shown.option(ReportOption::NoCompositions) != 1) printCompositions(shown);
    if (withPropertyTable && shown.properties) shown.properties->print(shown.componentBasis);
}

}  // namespace tower
