/*
 * Writes a readable trace of the data that passes between the sequential solution and the equation
 * model, in both directions. On the way in, listSequentialData prints the start values, the flash
 * functions add lines for a feed, and listEndOfStart closes the trace. On the way back, begin and
 * end functions enclose the listings of the sections. Nothing here tests listsTransfer(), so the
 * callers decide whether to list, and the order of their calls is the order of the text.
 */
#include "eo/transfer/listings.h"

#include <string_view>

#include "block/words/results.h"
#include "block/words/strippers.h"
#include "eo/transfer/copy_back.h"
#include "host/cu.h"
#include "host/text/records.h"

namespace tower::transfer {
namespace {

constexpr Layout numberedValue = "(I3,5X,G12.6)", stageValue = "(I3,5X,I3,5X,G12.6)";
// The groups repeat for three or five numbers after the stage. A row may pass fewer: the last
// table of the copy-back gives fiveValues only three.
constexpr Layout threeValues = "(I3,5X,3(G12.6,3X))", fiveValues = "(I3,5X,5(G12.6,3X))";

void twoEmptyLines(Int unit) {
    writeList(unit, {});
    writeList(unit, {});
}

/// Writes an underlined title after an empty line, and the heading of the columns, if any.
void title(Int unit, std::string_view text, std::string_view heading = {}) {
    writeList(unit, {});
    writeList(unit, {text});
    writeList(unit, {std::string(text.size(), '-')});
    if (!heading.empty()) writeList(unit, {heading});
}

// The start and the copy-back share the values but not the spacing, so both layouts are passed in.
// A row layout must take five integers and then two reals. The heading is a layout of its own
// because it places its words by column, which title() does not do.
void listConnections(const Model& model, Layout heading, Layout row) {
    const ColumnBlock& tower = model.tower;
    title(model.errorUnit, "Connecting Streams");
    write(model.errorUnit, heading, {});
    for (Int n = 1; n <= connectionCount(); ++n)
        write(model.errorUnit, row,
              {n, tower.ints(FromSection)[n], tower.ints(FromStage)[n], tower.ints(ToSection)[n],
               tower.ints(ToStage)[n], tower.reals(ConnectionFlow)[n], tower.reals(ConnectionDutyResult)[n]});
}

// The number in front counts the entries; it is not a tray. An empty list leaves out the title
// too.
void listEfficiencies(Int unit, std::string_view name, const EfficiencyEntries& entries) {
    if (entries.list.empty()) return;
    title(unit, name, " #      Efficiency");
    Int n = 0;
    for (const EfficiencyEntry& entry : entries.list) write(unit, numberedValue, {++n, entry.value});
}

/// Lists each value on the first stage that it is given for, and 0 on the other stages.
void listComponentEfficiencies(Int unit, const ColumnSection& section, const EfficiencyEntries& entries) {
    if (entries.list.empty()) return;
    // Once the list has one entry, a full table follows for each component, even for one that has
    // no entry and shows only zeros.
    for (Int c = 1; c <= section.components(); ++c) {
        writeList(unit, {});
        writeList(unit, {"Component Efficiency for ", c});
        writeList(unit, {"----------------------------"});
        writeList(unit, {" #      Efficiency"});
        for (Int stage = 1; stage <= section.stages(); ++stage) {
            Real value = 0;
            // The search does not stop at a match, so the last of several entries for the same
            // component and stage is printed: 0.7 followed by 0.8 gives 0.8.
            for (const EfficiencyEntry& entry : entries.list)
                if (entry.component == c && entry.first == stage) value = entry.value;
            write(unit, numberedValue, {stage, value});
        }
    }
}

void listDuties(Int unit, std::string_view name, Items<Int> stages, const std::vector<Real>& duties) {
    if (duties.empty()) return;
    title(unit, name, " #      Tray    Duty");
    Int n = 0;
    for (const Real duty : duties) {
        // The stages are counted from 1, so the number is raised before it is used and the first
        // duty goes with stages[1]. There must be a stage for each duty.
        ++n;
        write(unit, stageValue, {n, stages[n], duty});
    }
}

void listProfiles(const Model& model, const ColumnSection& section, const SequentialData& data) {
    const Int unit = model.errorUnit, stages = section.stages();
    const Profiles& p = data.profiles;
    title(unit, "Tray Flows", "Tray    Vapor Flow     Liquid Flow    Eq Flow");
    for (Int s = 1; s <= stages; ++s) write(unit, threeValues, {s, p.vapour[s], p.liquid[s], p.equilibrium[s]});
    title(unit, "Tray Draw Flows", "Tray    Vapor          Liquid         Water");
    for (Int s = 1; s <= stages; ++s)
        write(unit, threeValues, {s, data.vapourDrawn[s], data.liquidDrawn[s], s == 1 ? data.decantedWater : 0.0});
    // No heading is passed because two single temperatures come between the title and the table;
    // the heading is written after them.
    title(unit, "Tray Temps and Pres");
    write(unit, "(/' Top Temp = ',G12.6/' Sub Temp = ',G12.6/)",
          {model.tower.real(TopStageTemperature), data.subcooledTemperature});
    writeList(unit, {"Tray    Vapor Temp     Liquid Temp    Pres"});
    for (Int s = 1; s <= stages; ++s)
        write(unit, threeValues, {s, p.vapourTemperature[s], p.liquidTemperature[s], p.pressure[s]});
}

}  // namespace

void listSequentialData(const Model& model, const ColumnSection& section, const SequentialData& data) {
    const Int unit = model.errorUnit;
    twoEmptyLines(unit);
    write(unit, "(1X,'Block ',A8,' Model TOWERMOD '/' Transferring data from Sqsim SM to EO')", {model.name});
    title(unit, "Feeds", " #      Tray    Molar Flow");
    Int n = 0;
    for (const FeedState& feed : data.feeds) write(unit, stageValue, {++n, feed.stage, feed.flow});
    // The connections belong to the whole block, so they are listed with the main column and not
    // repeated for each stripper.
    if (!section.isStripper())
        listConnections(model, "(T2,'#',T10,'SCol',T20,'STray',T30,'DCol',T40,'DTray',T50,'Flow',T65,'Duty')",
                        "(I3,7X,4(I3,7X),2(G12.6,3X))");
    listEfficiencies(unit, "Stage Efficiency", data.stageEfficiencies);
    listComponentEfficiencies(unit, section, data.componentEfficiencies);
    listEfficiencies(unit, "Thermal Efficiency", data.thermalEfficiencies);
    listDuties(unit, "Coolers", section.coolers(), data.coolerDuties);
    listDuties(unit, "Heaters", section.heaters(), data.heaterDuties);
    listProfiles(model, section, data);
}

// Opens the trace of one flash; the lines for the guess and the result are indented by three
// blanks to stand under it.
void listFeedFlash(const Model& model, const FeedRecord& feed) {
    write(model.errorUnit, "(/' Flash of feed on tray ',I3,' Feed type is ',I3)", {feed.stage, Int{feed.type}});
}

void listFlashGuess(const Model& model, Real temperature) {
    write(model.errorUnit, "('   Temp Guess  = ',G11.5)", {temperature});
}

void listFlashResult(const Model& model, Real temperature) {
    write(model.errorUnit, "('   Temperature = ',G11.5)", {temperature});
}

void listEndOfStart(const Model& model) {
    twoEmptyLines(model.errorUnit);
    write(model.errorUnit, "(1X,'End transferring data from Sqsim SM to EO'/' End Block ',A8,' Model TOWERMOD ')",
          {model.name});
}

void listBeginOfCopyBack(const Model& model) {
    twoEmptyLines(model.errorUnit);
    write(model.errorUnit,
          "(1X,'Begin Block ',A8,' Model TOWERMOD'/1X,'Begin data transfer from EQX-Engine to Sqsim')",
          {model.name});
}

// The main column has the number 0 here, and a stripper its own number.
void listBeginOfSection(const Model& model, const ColumnSection& section) {
    twoEmptyLines(model.errorUnit);
    write(model.errorUnit, "(1X,'Begin data transfer for column ',I3,' Block ',A8)",
          {section.number(), model.name});
}

// The water draws come straight from the variables x. The other values are read from the solution
// and the block, so the listing shows what has been stored there by the time of the call.
void listCopiedSection(const SectionSolution& s, const Variables& x) {
    const Model& model = s.model;
    const ColumnBlock& tower = model.tower;
    const Int unit = model.errorUnit, stages = s.section.stages(), waterDraws = s.section.waterDraws().count();
    if (waterDraws != 0) title(unit, "Water Draws", " #      Molar Flow");
    for (Int i = 1; i <= waterDraws; ++i) write(unit, numberedValue, {i, x(IXWD_M, i)});
    if (!s.section.isStripper())
        listConnections(model,
                        "(T2,'#',T10,'Src Col',T20,'Src Tray',T30,'Dst Col',T40,'Dst Tray',T50,'Flow',T65,'Duty')",
                        "(I3,7X,4(I3,2X),2(G12.6,3X))");
    const Profiles& p = s.profiles;
    title(unit, "Tray Flows", "Tray    Vapor Flow     Liquid Flow    Eq Flow        Vapor Draw     Liquid Draw");
    for (Int j = 1; j <= stages; ++j)
        write(unit, fiveValues,
              {j, p.vapour[j], p.liquid[j], p.equilibrium[j], s.vapour.drawn[j], s.liquid.drawn[j]});
    title(unit, "Tray Temps");
    // These are single values of the block, not of a section. Two of them lie in the real work
    // array, at places that CU_NTCM19 gives.
    write(unit, "(/' Top Temp = ',G12.6/' Sub Temp = ',G12.6/' Sub DT   = ',G12.6/)",
          {tower.real(TopStageTemperature), tower.rworkAt(CU_NTCM19[Ntcm19::SubcooledTemperature])[1],
           tower.rworkAt(CU_NTCM19[Ntcm19::DegreesSubcooled])[1]});
    writeList(unit, {"Tray    Vapor Temp     Liquid Temp    Duty"});
    for (Int j = 1; j <= stages; ++j)
        write(unit, fiveValues, {j, p.vapourTemperature[j], p.liquidTemperature[j], s.duty[j]});
    twoEmptyLines(unit);
    write(unit, "(1X,'End data transfer for column ',I3,' Block ',A8)", {s.section.number(), model.name});
}

void listEndOfCopyBack(const Model& model) {
    twoEmptyLines(model.errorUnit);
    write(model.errorUnit,
          "(1X,'End data transfer from EQX-Engine to Sqsim'/1X,'End Block ',A8,' Model TOWERMOD ')", {model.name});
}

}  // namespace tower::transfer
