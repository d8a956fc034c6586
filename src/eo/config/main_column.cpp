// Configures the main column: its components, feeds, draws, pumparounds and strippers, from the input.
#include <algorithm>
#include <string_view>

#include "block/furnace.h"
#include "block/words/results.h"
#include "eo/config/steps.h"
#include "eo/config/streams.h"
#include "host/cu.h"
#include "host/engine/model_setup.h"
#include "host/engine/opx_units.h"

namespace tower {
namespace {

const Messages& messages = columnConfigurationMessages;

/// Resets the section, but keeps the host's component ranges and its option for the rows, which the driver has put
/// into the records.
void reset(const Model& model, const ColumnSection& column) {
    // The values to keep are copied out, EQXCFGIN() resets the section, and then they are put
    // back. The ranges are copied as one block, so the words from FirstDependent to LastInVapour
    // must stay next to each other.
    const auto thermo = column.thermo();
    constexpr Int rangeWords = Thermo::LastInVapour - Thermo::FirstDependent + 1;
    Int ranges[rangeWords];
    std::copy_n(&thermo[Thermo::FirstDependent], rangeWords, ranges);
    Int& rowOption = column.options()[ModelOption::RowOption];
    // A copy is needed because rowOption refers to the word that the reset overwrites.
    const Int chosen = rowOption;

    column.components() = model.tower.integer(ColumnComponents);
    EQXCFGIN(model, column);

    std::copy_n(ranges, rangeWords, &thermo[Thermo::FirstDependent]);
    // Only an option that the host really set is restored; otherwise the value from the reset
    // stays. The line below copies the result, so that both records agree.
    if (given(chosen)) rowOption = chosen;
    thermo[Thermo::RowOption] = rowOption;
    column.options()[ModelOption::DiagnosticLevel] = column.word(configuration::DiagnosticLevels);
    model.dutyCount() = 0;
}

void takeComponents(const Model& model, const ColumnSection& column) {
    const Int components = column.components();
    const auto list = column.componentList();
    copy(model.tower.componentList(), list, components);
    Int standardVolumes = False, outlet = 0;
    KNFBLK_CHK_STDVOL(components, list.data(), standardVolumes);
    column.options()[ModelOption::StandardVolumes] = isTrue(standardVolumes) ? 1 : 0;
    OPX_WATERNDX(components, list.data(), column.thermo()[Thermo::WaterPosition]);
    const Int block = model.tower.host.handle;
    KNFBLK_INQ_SOUT(block, 1, outlet);
    KNFBLK_CHK_NZC(block, outlet, 0, 1, 0, 0, 0, components, list.data(), components, model.error);
}

void takeFurnace(const ColumnBlock& tower, FurnaceRecord& furnace) {
    if (!furnaceGiven(tower)) return;
    // An invalid code means no furnace if it is negative, and otherwise a separate stage without a bypass.
    const Int type = tower.integer(FurnaceType);
    furnace.type =
        type > Furnace::OwnStageWithBypass ? Int{Furnace::OwnStage} : std::max<Int>(type, Furnace::None);
    furnace.stage = CU_CRUDE2[Crude2::FeedStage];
}

/// Corrects the component ranges. Unless all components are dependent, all of them distribute between the phases.
void settleComponentRanges(const ColumnSection& column) {
    // With 10 components, a range of 0 to 0 becomes 1 to 10, and so does one of 7 to 3. A first
    // position of 12 becomes 1 for the dependent components, but 10 for the range of the phases.
    const Int all = column.components();
    const auto thermo = column.thermo();
    const auto settle = [&](Int& first, Int& last, Int firstWhenBeyond) {
        if (first < 1)
            first = 1;
        else if (first > all)
            first = firstWhenBeyond;
        if (last < 1 || last > all) last = all;
        if (first <= last) return;
        first = 1;
        last = all;
    };
    settle(thermo[Thermo::FirstDependent], thermo[Thermo::LastDependent], 1);
    settle(thermo[Thermo::FirstInLiquid], thermo[Thermo::LastInVapour], all);
    if (thermo[Thermo::FirstDependent] != 1 || thermo[Thermo::LastDependent] != all) {
        thermo[Thermo::FirstInLiquid] = 1;
        thermo[Thermo::LastInVapour] = all;
    }
    // Negative codes mean that nothing was chosen, and are replaced by the defaults.
    if (thermo[Thermo::Mode] < 0) thermo[Thermo::Mode] = ThermoMode::Equilibrium;
    if (thermo[Thermo::FugacityOption] < 0) thermo[Thermo::FugacityOption] = 1;
}

// Needs the ranges from settleComponentRanges(), because it compares the water's position with
// them.
void settleFreeWater(const Configuring& run, const ColumnSection& column) {
    Int& water = column.water();
    OPX_WATERNDX(column.components(), column.componentList().data(), water);

    Int& method = column.thermo()[Thermo::WaterMethod];
    // The option call below can change the method, so the earlier choice is kept for comparison. A
    // valid choice that differs is put back; if none was made, the new method stays.
    const Int chosen = method;
    setThermoOption(run.model, column, "WATER KVALUE METHOD", "HC SOLUBILITY");
    if (method == chosen || chosen < 0)
        column.word(configuration::WaterDissolvesFlags) = -1;
    else
        method = chosen;

    if (water == 0) run.fail(messages, 25);
    if (water > column.lastInVapour()) run.fail(messages, 26);
    // Water at or after the first component in the liquid can condense, and nothing more is
    // needed. A position of 0 also gets past this line, since the first position is at least 1 by
    // now.
    if (water >= column.firstInLiquid()) return;
    // Water that never condenses can't be drawn.
    water = 0;
    column.waterDraws().reset();
    // Without this, appendDraws() would still append combined draws for the liquid draws that were
    // to be mixed with water.
    for (DrawRecord& draw : column.liquidDraws()) draw.mixCode = 0;
}

/// Returns the factor that converts a product of quantities in the other units to the first unit. Each name
/// selects the engine's unit for its kind of quantity.
Real unitFactor(const Model& model, std::initializer_list<std::string_view> names) {
    // There is room for three names, the target unit and at most two factors. The first flag
    // differs from the others because the first unit is the target.
    Int units[3] = {}, flags[3] = {0, 1, 1}, count = 0, status = 0;
    char held[16];
    for (const std::string_view name : names)
        OPX_EUCDEF(name.data(), held, units[count++], model.error, name.size(), sizeof held);
    Real factor = 0;
    OPX_EUCCONV(units, flags, count, factor, status, model.standardUnit, model.errorUnit, model.error);
    return factor;
}

// The error is tested twice because the expansion can itself fail when a list overflows. Sizes
// must be counted after it, since the appended streams add variables.
void countModel(const Model& model, const ColumnSection& column) {
    if (model.error == 0) EQXCFGEX(model, column);
    if (model.error != 0) return;
    EQXSECSZ(model, column);
    column.size().model = column.size().own;
    column.massFlowFactor() = unitFactor(model, {"KG/H", "LBMOL/H"});
    // In the named units, 1000 lbmol/h times 5000 Btu/lbmol is 5,000,000 Btu/h or 5 MM Btu/h,
    // which is a factor of 0.000001.
    column.dutyFactor() = unitFactor(model, {"MM BTU/H", "LBMOL/H", "BTU/LBMOL"});
    column.vapourVolumeFactor() = column.liquidVolumeFactor() =
        unitFactor(model, {"M3/S", "LBMOL/H", "FT3/LBMOL"});
}

}  // namespace

// Feeds, draws and pumparounds must be read before the efficiencies, whose valid stages depend on
// them. The expansion comes last, so the steps before it see only the streams from the input.
void EQXCFG(const Configuring& run) {
    const Model& model = run.model;
    const ColumnSection column = model.main();
    OPX_KTSINIT(model.error);
    reset(model, column);
    column.stages() = model.tower.integer(Stages);
    if (column.stages() < 2 || column.stages() > column.stageLimit()) run.fail(messages, 1, {column.stageLimit()});
    takeComponents(model, column);
    if (model.error != 0) return;

    takeFurnace(model.tower, column.furnace());
    takeFeeds(model, column);
    takeDraws(run, column);
    configureHeat(run);
    takePumparounds(run, column);
    takeStrippers(column);
    configurePressures(column);
    configureEfficiencies(run, column);

    settleComponentRanges(column);
    if (column.waterDraws().count() > 0) settleFreeWater(run, column);
    // Must follow settleFreeWater(), which can still change the method that the unset words take
    // over.
    for (const IntList method : waterMethodWords)
        if (column.word(method) == methodNotSet) column.word(method) = column.thermo()[Thermo::WaterMethod];
    for (const Items<Int> stages : {column.heaters(), column.coolers()})
        OPX_COLSORT(stages.list().data(), stages.stored());
    // Has to come before the count, because the number of variables of a feed depends on whether
    // it is flashed.
    vaporiseBottomSteam(run, column);
    countModel(model, column);
}

}  // namespace tower
