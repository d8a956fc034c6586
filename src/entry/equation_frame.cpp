/*
 * Switches the host's engine to a tower's settings for as long as an EquationFrame lives. The
 * constructor saves the host's units before it writes SI units over them, selects the property
 * options and fetches the components' constants into the tower's work arrays. The destructor
 * undoes the units and the property options, but the constants stay. Scale vectors are added only
 * on request and belong to the frame.
 */
#include "entry/equation_frame.h"

#include <algorithm>
#include <string_view>

#include "block/furnace.h"
#include "host/engine/kts.h"
#include "host/engine/model_setup.h"
#include "host/engine/opx_settings.h"
#include "host/ku.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

/// In the order of OPX_UNITSDEF, whose last word keeps the host's unit.
constexpr std::string_view siUnits[] = {
    "K",        "PA",     "KG",   "M",   "S",         "SPGR",      "J/KMOL", "J/KG",   "J",     "W",
    "J/KMOL K", "J/KG K", "M2",   "M/S", "M3/KMOL",   "J/M3**0.5", "RPS",    "M3",     "M3/S",  "KJ/S M2 K",
    "KMOL",     "KMOL/S", "KG/S", "W",   "M KGF/KGM", "N M",       "KG/M3",  "N S/M2", "W/M K", "N/M",
};

void noteComponents(const Model& model) {
    const ColumnBlock& tower = model.tower;
    const Int& components = tower.integer(ColumnComponents);
    const Int* list = tower.componentList().data();
    OPX_COMPMW(components, list, tower.rwork(work::MolarMasses).data(), model.error);
    OPX_COMPSPGR(components, list, tower.rwork(work::SpecificGravities).data(), model.error);
    OPX_COMPNBP(components, list, tower.rwork(work::BoilingPoints).data(), model.error);
    // Must come last, because it sorts by the boiling points that the call above stores.
    OPX_ANLZRSRT(tower.rwork(work::BoilingPoints).data(), tower.iwork(work::BoilingOrder).data(), components);
}

}  // namespace

// Nothing may throw after the construction of `model`, because the destructor wouldn't run.
EquationFrame::EquationFrame(const ColumnBlock& tower) : model(tower) {
    constexpr Int resultWords = 20;
    tower.rwork(work::PropertyResults[0]).fill(resultWords, 0.0);
    tower.rwork(work::PropertyResults[1]).fill(resultWords, 0.0);
    OPX_KTSINIT(model.error);
    KTS_SET_VQMOD(1, tower.host.propertyOptions);

    Int* unit = &OPX_UNITSDEF[DefaultUnit::First];
    std::copy_n(unit, hostUnits_.size(), hostUnits_.begin());
    // Writes over the host's table and moves `unit` along it, so the copy above must come first.
    // Otherwise the destructor would restore SI units.
    for (const std::string_view name : siUnits) OPX_EUCINDEX(name.data(), *unit++, model.error, name.size());
    noteComponents(model);

    Int other[9] = {};
    KU_GETEOO(tower.host.handle, other[0], TOWR_CRUDE1[Crude1::BlockInNames], other[1], other[2], other[3],
              other[4], rowOption, other[5], other[6], other[7], other[8]);
    model.standardUnit = OPX_INT("STD", 3);
    model.errorUnit = OPX_INT("ERR", 3);
}

void EquationFrame::provideScales() {
    const Int variables = model.total().variables;
    // Both vectors get a word for each variable, because the Newton solve adds an equation for
    // each fixed variable: with 500 variables and 480 equations, 20 more rows make 500.
    variableScales_.assign(variables, 1.0);
    equationScales_ = variableScales_;
    // The model gets pointers into the vectors, so these must not be resized while it uses them.
    model.variableScales = {variableScales_.data(), variables};
    model.equationScales = {equationScales_.data(), variables};
}

EquationFrame::~EquationFrame() {
    KTS_RESET_VQMOD();
    std::ranges::copy(hostUnits_, &OPX_UNITSDEF[DefaultUnit::First]);
}

}  // namespace tower
