// Configures each side stripper as a separate section. It has the main column's components and options; its
// streams follow from its record in the main column.
#include "block/words/strippers.h"

#include "eo/config/steps.h"

namespace tower {
namespace {

void copyAll(List<Int> from, List<Int> to) {
    copy(from, to, from.length());
}

// Must follow EQXCFGIN, which clears the section and would erase what is copied here. Values that
// differ between sections are set after the copies.
void inherit(const ColumnSection& column, const ColumnSection& stripper) {
    using namespace configuration;
    copyAll(column.slice(SectionRecords, sectionRecordWords), stripper.slice(SectionRecords, sectionRecordWords));
    copyAll(column.thermo(), stripper.thermo());
    copyAll(column.options(), stripper.options());
    copyAll(column.componentList(), stripper.componentList());
    for (const IntList words :
         {ComponentCounts, StripperMethods, WetStageMethods, NormalisedEnthalpyFlags, WaterDissolvesFlags})
        stripper.word(words) = column.word(words);
    // All stages of a stripper use the column's method for strippers, so it replaces the dry-stage
    // method and the water method just copied with the thermodynamic data.
    stripper.word(DryStageMethods) = stripper.thermo()[Thermo::WaterMethod] = column.word(StripperMethods);
    stripper.word(DiagnosticLevels) = stripper.diagnosticLevel();
    stripper.massFlowFactor() = column.massFlowFactor();
    stripper.dutyFactor() = column.dutyFactor();
    stripper.vapourVolumeFactor() = column.vapourVolumeFactor();
    stripper.liquidVolumeFactor() = column.liquidVolumeFactor();
    // The main column is section 1, so stripper 1 becomes section 2.
    stripper.size().section = stripper.number() + 1;
    stripper.size().isStripper = 1;
}

void takeFeeds(const ColumnSection& column, const StripperRecord& record, const ColumnSection& stripper) {
    FeedRecord onStage = blankFeed();
    onStage.type = FeedRecord::External;
    onStage.convention = FeedEntry::OnStage;
    // A stripper's draws lie next to each other in the column's liquid draws. With firstDraw 4 and
    // two draws, draws 4 and 5 each become a liquid feed to stage 1; drawStage remembers the
    // column stage it comes from.
    for (Int n = 0; n < record.draws; ++n) {
        FeedRecord liquid = onStage;
        liquid.stage = liquid.liquidStage = 1;
        liquid.flash = FlashCode::Liquid;
        liquid.drawStage = column.liquidDraws()[record.firstDraw + n].stage;
        stripper.feeds().append(liquid);
    }
    if (!record.hasSteam()) return;
    FeedRecord steam = onStage;
    // Steam enters as vapour on the last stage and needs no flash.
    steam.stage = steam.vapourStage = record.stages;
    steam.flash = FlashCode::Vapour;
    steam.inlet = record.steamInlet;
    stripper.feeds().append(steam);
}

void takeDrawsAndReboiler(const ColumnBlock& tower, const StripperRecord& record, const ColumnSection& stripper) {
    // A duty that leaves with a heat stream counts as heat removed.
    if (record.hasReboiler())
        (tower.given(StripperHeatOutlet, record.number) ? stripper.coolers() : stripper.heaters())
            .append(record.stages);
    stripper.vapourDraws().append(drawFrom(1));
    stripper.liquidDraws().append(drawFrom(record.stages));
    // Only bottoms that return to the column need a second liquid draw, which passes through an
    // exchanger. The plain draw above remains in either case.
    if (record.liquidReturnStage == 0) return;
    DrawRecord returned = drawFrom(record.stages, DrawRecord::ThroughExchanger);
    returned.outletPhase = bottomsReturnPhase(tower, record.number);
    returned.direction = tower.given(StripperReturnHeatInlet, record.number) ? -1 : 1;
    stripper.liquidDraws().append(returned);
}

/// Configures a stripper's pressures and efficiencies.
void EQXSCFG(const Configuring& run, const ColumnSection& stripper) {
    configurePressures(stripper);
    configureEfficiencies(run, stripper);
}

/// Sets the first variable of each stream of a stripper, and counts the stripper's size.
void EQXSCFGX(const Model& model, const ColumnSection& stripper) {
    EQXCFGEX(model, stripper);
    // Sizes are counted only for a stripper without errors.
    if (model.error == 0) EQXSECSZ(model, stripper);
}

// The order matters: clearing comes first, then the inherited data, then the streams, because
// efficiencies depend on feeds and draws, and the sizes on all of these. A bad number of stages
// ends the work before any stream refers to a stage.
void configureStripper(const Configuring& run, const StripperRecord& record) {
    const ColumnSection column = run.model.main(), stripper = run.model.section(record.number);
    EQXCFGIN(run.model, stripper);
    inherit(column, stripper);
    stripper.stages() = record.stages;
    if (record.stages < 1 || record.stages > stripper.stageLimit())
        return run.fail(columnConfigurationMessages, 1, {stripper.stageLimit()});
    takeFeeds(column, record, stripper);
    takeDrawsAndReboiler(run.model.tower, record, stripper);
    EQXSCFG(run, stripper);
    EQXSCFGX(run.model, stripper);
}

}  // namespace

// Configures the strippers after the main column, whose own size must be final and whose stripper
// records must have their first draws.
void EQXSSCFG(const Configuring& run) {
    const Model& model = run.model;
    SizeRecord& size = model.size();
    size.firstOfStrippers = {1, 1, 1};
    // The strippers' entries follow the column's own: if it has 100 variables, the first one of
    // the strippers is 101.
    size.firstOfStrippers += size.own;
    Int errors = 0;
    for (const StripperRecord& record : model.main().strippers()) {
        configureStripper(run, record);
        // EQXCFGIN sets the model's count to 0 for each stripper, so the sum is kept apart and
        // stored after the loop. With 2 errors in one stripper and 1 in the next, the model ends
        // with 3.
        errors += model.error;
        size.model += model.section(record.number).size().own;
        size.strippers += model.section(record.number).size().own;
    }
    model.error = errors;
}

}  // namespace tower
