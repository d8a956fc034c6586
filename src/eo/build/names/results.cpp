/*
 * Turns the two keywords of a result into the name of its variable. A table lists the results
 * under their form keyword, each with a member function of ResultBases for the first part of the
 * name and a piece for its end. resultName finds the entry, chooses the piece for the form of
 * names in use, calls the function on the caller's bases and joins the two. An empty name comes
 * back if the keywords aren't listed, the piece is empty or the base finds no object. Results of
 * utilities have a separate table, in which the position is the answer.
 */
#include "eo/build/names/results.h"

#include <algorithm>
#include <vector>

#include "eo/build/name_pieces.h"

namespace tower {
namespace {

using B = ResultBases;
using BaseOf = B::Base (B::*)() const;

/// A result that isn't listed has no variable.
struct Result {
    std::string_view keyword;
    // A pointer to a member function, so that one table serves every block: resultName calls it on
    // the bases it is given.
    BaseOf base;
    // The end of the name, in the plain forms too unless plainPiece has a value. An empty piece
    // means that the form AfterStreams has no such variable, as for MASS-LFLOW of a stripper.
    std::string piece;
    /// The piece in the plain forms, if it differs; empty: they have no such variable.
    std::optional<std::string> plainPiece = {};
    // What resultName has to add to the name or report with it. Table rows that set a trait write
    // {} for plainPiece, which leaves it without a value, so piece is used in all forms. Writing
    // "" there instead would remove the variable from the plain forms.
    enum Trait { Usual, HeatRemoved, ComponentInId1, ComponentInId2, VapourInForm3 } trait = Usual;
};
using Results = std::vector<Result>;
using enum Result::Trait;

// The keywords are synonyms, such as STRIP and STRIPPER. The results are split into groups so that
// lists made by flows() can stand beside single entries; a lookup goes through the groups in
// order.
struct Form {
    std::vector<std::string_view> keywords;
    std::vector<Results> groups;
};

/// Returns the results for a flow, or for a ratio of flows, on its three bases.
Results flows(std::array<std::string_view, 3> keywords, BaseOf base, const std::string& stem = "") {
    // The order of the keywords decides their basis: mass, moles, standard volume. A list in
    // another order would give names on the wrong basis. The stem goes before the basis, for
    // example "L_" for the liquid of RUNBACK.
    return {{keywords[0], base, stem + Piece::Mass},
            {keywords[1], base, stem + Piece::Moles},
            {keywords[2], base, stem + Piece::StandardVolume}};
}
// The keywords that several forms share for a plain flow, such as PRODUCTS and STR-FEEDS.
Results flows(BaseOf base, const std::string& stem = "") {
    return flows({"MASS-FLOW", "MOLE-FLOW", "STDVOL-FLOW"}, base, stem);
}

Results hydraulics(BaseOf tray) {
    // The "" at the end of these entries is the plain piece: the results have a variable in the
    // form AfterStreams only. The caller chooses between a tray of the main column and one of a
    // stripper.
    return {{"L-MASSFLOW", tray, "L_" + Piece::Mass, ""},     {"V-MASSFLOW", tray, "V_" + Piece::Mass, ""},
            {"RHOL", tray, "L_" + Piece::Density, ""},        {"RHOV", tray, "V_" + Piece::Density, ""},
            {"MUL", tray, "L_" + Piece::Viscosity, ""},       {"MUV", tray, "MUV", ""},
            {"SIGMA", tray, "L_" + Piece::SurfaceTension, ""}};
}

Results pressureDrops(BaseOf tray) {
    // nameRatedTray in stages.cpp ends the names of a tray's variables with the same three pieces,
    // so a change there has to be made here as well. As in hydraulics, the plain forms have none
    // of them.
    return {{"DP", tray, Piece::PressureDrop, ""},
            {"DPDRY", tray, Piece::DryPressureDrop, ""},
            {"LIQ-HEAD", tray, Piece::LiquidHead, ""}};
}

// clang-format off
std::vector<Form> allForms() {
    using namespace Piece;
    // These parts recur in the table. Those ending in an underscore can be followed directly by a
    // basis, as in returnDrawn + Mass, whereas text is joined to returned without a separator.
    const std::string liquid = "L_" + Moles, vapour = "V_" + Moles, reflux = Stem::Reflux + "_",
                      returned = Stem::LiquidReturn, returnDrawn = Stem::LiquidReturnDraw + "_",
                      returnOutlet = returned + Stem::Outlet + "_";
    return {
        {{"RESULTS"}, {{{"COND-DUTY",    &B::topStage,    Cooler, {}, HeatRemoved},
                        {"REB-DUTY",     &B::bottomStage, Heater},
                        {"REFLUX-RATIO", &B::column,      Stem::RefluxRatio + Moles}}}},
        {{"PROFILE"}, {{{"TEMP",  &B::stageState, Temperature},
                        {"PRES",  &B::stageState, Pressure},
                        {"LRATE", &B::stage,      liquid},
                        {"VRATE", &B::stage,      vapour},
                        {"DUTY",  &B::stage,      Heater}}}},
        {{"COMPS"}, {{{"X",  &B::stage, "L", {}, ComponentInId2},
                      {"X1", &B::stage, "W", {}, ComponentInId2},
                      {"Y",  &B::stage, "V", {}, ComponentInId2}}}},
        {{"FURNACE-RES"}, {{{"DUTY",  &B::column,        Piece::FurnaceDuty},
                            {"TEMP",  &B::furnaceOutlet, Temperature},
                            {"PRES",  &B::furnaceOutlet, Pressure, {}, VapourInForm3},
                            {"LRATE", &B::furnaceOutlet, liquid},
                            {"VRATE", &B::furnaceOutlet, vapour}}}},
        {{"FURNACE-COMP"}, {{{"X", &B::furnaceOutlet, "L", {}, ComponentInId1},
                             {"Y", &B::furnaceOutlet, "V", {}, ComponentInId1}}}},
        {{"PA-RESULTS"}, {{{"TEMP", &B::pumparoundOutlet, Temperature},
                           {"PRES", &B::pumparoundOutlet, Pressure},
                           {"DUTY", &B::pumparound,       Cooler, {}, HeatRemoved}},
                          flows(&B::pumparoundDraw)}},
        {{"STR-PROFILE"}, {{{"TEMP",   &B::stripperStageState, Temperature},
                            {"PRES",   &B::stripperStageState, Pressure},
                            {"LRATE",  &B::stripperStage,      liquid},
                            {"L1RATE", &B::stripperStage,      "W_" + Moles, liquid},
                            {"VRATE",  &B::stripperStage,      vapour}}}},
        {{"PRODUCTS"}, {flows(&B::product)}},
        {{"COL-SPECS"}, {{{"T1",       &B::topStage,    "L_" + Temperature},
                          {"Q-COND",   &B::topStage,    Cooler, {}, HeatRemoved},
                          {"Q-REB",    &B::bottomStage, Heater},
                          {"DP-STAGE", &B::topInterval, PressureDrop, PlainPressureDrop}},
                         flows({"MASS-DV:D", "MOLE-DV:D", "STDVOL-DV:D"}, &B::column, Stem::VapourShare),
                         flows({"MASS-D",    "MOLE-D",    "STDVOL-D"},    &B::column, Stem::Distillate),
                         flows({"MASS-L1",   "MOLE-L1",   "STDVOL-L1"},   &B::column, reflux),
                         flows({"MASS-RR",   "MOLE-RR",   "STDVOL-RR"},   &B::column, Stem::RefluxRatio),
                         flows({"MASS-B",    "MOLE-B",    "STDVOL-B"},    &B::bottoms)}},
        {{"FURNACE"}, {{{"DUTY", &B::column,        Piece::FurnaceDuty},
                        {"TEMP", &B::furnaceOutlet, Temperature},
                        {"PRES", &B::furnaceOutlet, Pressure}},
                       flows({"MASS-OVFL", "MOLE-OVFL", "STDVOL-OVFL"}, &B::column, Stem::OverflashShare)}},
        {{"RUNBACK"}, {{{"Q-STAGE", &B::stage, Heater}}, flows(&B::stage, "L_")}},
        {{"HEATERS"}, {{{"DUTY", &B::stage, Heater}}}},
        {{"COMP-EFF"}, {{{"EFF", &B::componentEfficiency, Efficiency}}}},
        {{"PUMPAROUND"}, {{{"TEMP", &B::pumparoundOutlet, Temperature},
                           {"DELT", &B::pumparound,       TemperatureChange},
                           {"DUTY", &B::pumparound,       Cooler, {}, HeatRemoved}},
                          flows(&B::pumparoundDraw)}},
        {{"STRIP", "STRIPPER"}, {{{"Q-REB",        &B::stripperBottomStage, Heater},
                                  {"MASS-LFLOW",   &B::stripper, "",                   returnDrawn + Mass},
                                  {"MOLE-LFLOW",   &B::stripper, returnOutlet + Moles, returnDrawn + Moles},
                                  {"STDVOL-LFLOW", &B::stripper, "",                   returnDrawn + StandardVolume},
                                  {"LR-TEMP",      &B::stripper, returnOutlet + Temperature},
                                  {"LR-DELT",      &B::stripper, returned + TemperatureChange},
                                  {"LR-DUTY",      &B::stripper, returned + Cooler},
                                  {"DP-STAGE",     &B::stripperTopInterval, PressureDrop, PlainPressureDrop}},
                                 flows(&B::stripperProduct),
                                 flows({"MASS-DRAW", "MOLE-DRAW", "STDVOL-DRAW"}, &B::stripperDraw)}},
        {{"STR-FEEDS"},    {flows(&B::stripperFeed)}},
        {{"STR-COMP-EFF"}, {{{"EFF", &B::stripperComponentEfficiency, Efficiency}}}},
        {{"STAGE-EFF"},    {{{"EFF", &B::efficiency, Efficiency}}}},
        {{"STR-STAGE-EF"}, {{{"EFF", &B::stripperEfficiency, Efficiency}}}},
        {{"HYDRAULIC"},    {hydraulics(&B::ratedTray)}},
        {{"STR-HYDRAULI"}, {hydraulics(&B::stripperRatedTray)}},
        {{"TRATE-PROF"},   {pressureDrops(&B::ratedTray)}},
        {{"STR-TR-DP"},    {pressureDrops(&B::stripperTrayOfSection)}},
        {{"TRAY-RATE1"},   {{{"AER-PARAM-M", &B::ratedSection, Aeration, ""}}}},
        {{"STR-TRAY-RA1"}, {{{"AER-PARAM-M", &B::stripperRatedSection, Aeration, ""}}}},
    };
}

/// The results that belong to utilities, in the order in which the host counts them.
constexpr std::pair<std::string_view, std::string_view> utilityResults[] = {
    {"STG-UTL",   "STG-UTL-USAG"}, {"STG-UTL",   "STG-EL-USAGE"}, {"STG-UTL",   "STG-UTL-COST"},
    {"PA-UTL",    "PA-UTL-USAGE"}, {"PA-UTL",    "PA-EL-USAGE"},  {"PA-UTL",    "PA-UTL-COST"},
    {"STRPR-UTL", "ST-UTL-USAGE"}, {"STRPR-UTL", "ST-EL-USAGE"},  {"STRPR-UTL", "ST-UTL-COST"},
    {"UTILITIES", "COND-UTL-USA"}, {"UTILITIES", "COND-EL-USAG"}, {"UTILITIES", "COND-UTL-COS"},
    {"UTILITIES", "REB-UTL-USAG"}, {"UTILITIES", "REB-ELE-USAG"}, {"UTILITIES", "REB-UTL-COST"},
};
// clang-format on

const Result* findResult(std::string_view form, std::string_view variable) {
    // Built at the first call and kept until the program ends, so the pointers returned from it
    // stay valid.
    static const std::vector<Form> forms = allForms();
    for (const Form& listed : forms) {
        if (std::ranges::count(listed.keywords, form) == 0) continue;
        // A result may be in a later group: for FURNACE, TEMP is in the first and MASS-OVFL in the
        // second. The first match is returned.
        for (const Results& group : listed.groups)
            if (const auto found = std::ranges::find(group, variable, &Result::keyword); found != group.end())
                return &*found;
    }
    return nullptr;
}

}  // namespace

ResultName resultName(std::string_view form, std::string_view variable, const ResultBases& bases) {
    // The limit applies to the part after the block's prefix. A longer name is cut at the end, not
    // rejected.
    constexpr std::size_t longestTail = 30;
    const Result* result = findResult(form, variable);
    if (result == nullptr) return {};
    // value_or separates the two cases of plainPiece: without a value the usual piece is taken,
    // while an empty string is kept and means that there is no variable.
    std::string piece =
        bases.form == NameForm::AfterStreams ? result->piece : result->plainPiece.value_or(result->piece);
    // The piece has to be tested before the traits add to it, since a component or phase would
    // make an empty piece look like a name. The base isn't looked up in that case.
    const B::Base base = piece.empty() ? std::nullopt : (bases.*result->base)();
    if (!base) return {};

    // The phase goes between base and piece: FURNACE_6_, V_ and PRES make FURNACE_6_V_PRES.
    if (result->trait == VapourInForm3 && bases.form == NameForm::PlainWithPhase) piece = "V_" + piece;
    // The component follows the phase. For COMPS the first id is the stage, so the component is
    // the second: stage 5, X and the component H2O give TR_5_L_H2O. FURNACE-COMP needs no stage,
    // so there the component comes first.
    if (result->trait == ComponentInId1) piece += "_" + bases.id(1);
    if (result->trait == ComponentInId2) piece += "_" + bases.id(2);
    return {(*base + piece).substr(0, longestTail), result->trait == HeatRemoved};
}

Int utilityResult(std::string_view form, std::string_view variable) {
    // Both keywords must match exactly.
    const auto found = std::ranges::find(utilityResults, std::pair{form, variable});
    // The position counts from 1 to leave 0 for results that aren't listed: PA-UTL with
    // PA-UTL-USAGE is the fourth entry and gives 4. Inserting or moving a row therefore changes
    // the numbers of others.
    return found == std::end(utilityResults) ? 0 : found - utilityResults + 1;
}

}  // namespace tower
