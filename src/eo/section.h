// A column section of the equation-oriented model: the main column (number 0) or a side stripper (number k).
//
// Configuration, index, build, transfer and equations all use this view, so that counts, declared nonzeros and
// equations agree. It finds the section's records (eo/records.h) in INT and returns what enters a stage, what
// leaves it and which efficiency applies. It owns no data and is cheap to copy; eo/config/ fills the records.
#pragma once

#include "block/column_block.h"
#include "block/words/configuration.h"
#include "eo/records.h"
#include "host/engine/model_options.h"
#include "host/engine/opx_thermo.h"

namespace tower {

/// The liquid that runs down from a stage. From a condenser it is the reflux, which has separate variables.
struct LiquidSource {
    enum Kind { None, Stage, Reflux };
    Kind kind = None;
    Int stage = 0;
    explicit operator bool() const { return kind != None; }
};

/// Positions in the section's component list.
struct ComponentRange {
    Int first, last;
    Int count() const { return last - first + 1; }
    bool holds(Int component) const { return component >= first && component <= last; }
};

class ColumnSection {
  public:
    ColumnSection(const BlockInput& tower, Int number) : tower_(&tower), number_(number) {}

    const BlockInput& input() const { return *tower_; }
    Int number() const { return number_; }
    bool isStripper() const { return number_ > 0; }

    // Single words.
    Int& stages() const { return word(configuration::StageCounts); }
    Int& components() const { return word(configuration::ComponentCounts); }
    /// The host's numbers of the components, by position.
    List<Int> componentList() const { return slice(configuration::ComponentListTable.start, hostComponents()); }
    /// Position of water; 0 when the section has no free water.
    Int& water() const { return word(configuration::WaterPositions); }
    /// Position of water, free or dissolved; 0 when it is no component of the section.
    Int waterComponent() const { return thermo()[Thermo::WaterPosition]; }
    /// The phase code of two-phase property calls: always PhaseCode::Both.
    Int& phaseCode() const { return word(configuration::PhaseCodes); }
    bool hasCondenser() const { return word(configuration::CondenserFlags) == 1; }
    bool namesCountFromBottom() const { return word(configuration::NumberingFlags) == 1; }
    bool normalisedEnthalpies() const { return isTrue(word(configuration::NormalisedEnthalpyFlags)); }
    bool standardVolumes() const { return options()[ModelOption::StandardVolumes] == 1; }
    Int diagnosticLevel() const { return options()[ModelOption::DiagnosticLevel]; }
    /// The positions of the first and the last component that distribute between the phases.
    Int firstInLiquid() const { return thermo()[Thermo::FirstInLiquid]; }
    Int lastInVapour() const { return thermo()[Thermo::LastInVapour]; }
    /// The value of Thermo::WaterMethod for a stage with or without free water.
    Int waterMethod(bool freeWater) const {
        return word(freeWater ? configuration::WetStageMethods : configuration::DryStageMethods);
    }
    // Factors from molar quantities to a mass flow, a duty and a volume flow; 1 in SI.
    Real& massFlowFactor() const { return factor(configuration::MassFlowFactors); }
    Real& dutyFactor() const { return factor(configuration::DutyFactors); }
    Real& vapourVolumeFactor() const { return factor(configuration::VapourVolumeFactors); }
    Real& liquidVolumeFactor() const { return factor(configuration::LiquidVolumeFactors); }

    // Records.
    /// EQXTHM, see Thermo.
    List<Int> thermo() const { return slice(configuration::ThermoTable); }
    /// EQXOPT, see ModelOption.
    List<Int> options() const { return slice(configuration::OptionTable); }
    SizeRecord& size() const { return single<SizeRecord>(configuration::SizeTable.start); }
    FurnaceRecord& furnace() const { return single<FurnaceRecord>(configuration::FurnaceRecords); }
    Items<FeedRecord> feeds() const {
        return table<FeedRecord>(configuration::FeedTable, configuration::FeedCounts);
    }
    Items<DrawRecord> vapourDraws() const {
        return table<DrawRecord>(configuration::VapourDrawTable, configuration::VapourDrawCounts);
    }
    Items<DrawRecord> liquidDraws() const {
        return table<DrawRecord>(configuration::LiquidDrawTable, configuration::LiquidDrawCounts);
    }
    Items<WaterDrawRecord> waterDraws() const {
        return table<WaterDrawRecord>(configuration::WaterDrawTable, configuration::WaterDrawCounts);
    }
    Items<PumparoundRecord> pumparounds() const {
        return table<PumparoundRecord>(configuration::PumparoundTable, configuration::PumparoundCounts);
    }
    Items<StripperRecord> strippers() const {
        return table<StripperRecord>(configuration::StripperTable, configuration::StripperCounts);
    }
    Items<RatedSectionRecord> ratedSections() const {
        return table<RatedSectionRecord>(configuration::RatedSectionTable, configuration::RatedSectionCounts);
    }

    // Lists of stages, ascending and without repeats.
    Items<Int> heaters() const { return {slice(configuration::HeaterTable), word(configuration::HeaterCounts)}; }
    Items<Int> coolers() const { return {slice(configuration::CoolerTable), word(configuration::CoolerCounts)}; }
    /// The stages that have a pressure variable; the first is the top stage, the last the bottom stage.
    Items<Int> pressureStages() const {
        return {slice(configuration::PressureStageTable), word(configuration::PressureStageCounts)};
    }

    // Properties of a stage.
    bool freeWaterStage(Int stage) const { return waterDrawsFrom(stage).any(); }
    /// The number of the stage's heater or cooler; 0 when it has none.
    Int heaterOn(Int stage) const;
    Int coolerOn(Int stage) const;
    /// Whether a furnace without a separate stage heats this stage.
    bool furnaceHeats(Int stage) const { return furnace().type == Furnace::Heater && furnace().stage == stage; }
    /// The first pressure point on or below the stage. The stage is in the interval that ends there.
    Int pressurePointOf(Int stage) const;

    // Streams into a stage.
    /// The stage whose vapour rises into this one; 0 at the bottom.
    Int vapourFromBelow(Int stage) const { return stage < stages() ? stage + 1 : 0; }
    /// The liquid from the stage above. None for the top stage, or if that liquid goes through the furnace.
    LiquidSource liquidFromAbove(Int stage) const;
    /// The liquid from a stage, to the next stage or to the furnace; none for stage 0.
    LiquidSource liquidLeaving(Int stage) const;
    /// The overflash: the liquid from the stage above the furnace's stage.
    LiquidSource liquidAboveFurnace() const { return liquidLeaving(furnace().stage - 1); }
    /// The overflash if it runs through the furnace, else none.
    LiquidSource liquidIntoFurnace() const;
    /// The feeds whose vapour enters a stage. For stage 0, the feeds whose vapour leaves with the top product.
    Matching<FeedRecord> vapourFeedsOf(Int stage) const { return feeds().where(&FeedRecord::vapourStage, stage); }
    /// The feeds whose liquid enters a stage. For the stage after the last, those whose liquid leaves with the
    /// bottoms.
    Matching<FeedRecord> liquidFeedsOf(Int stage) const { return feeds().where(&FeedRecord::liquidStage, stage); }
    /// The counts of these feeds, stored for the stages 1 to stages().
    List<Int> vapourFeedCounts() const { return slice(configuration::VapourPartCounts, stageLimit()); }
    List<Int> liquidFeedCounts() const { return slice(configuration::LiquidPartCounts, stageLimit()); }
    /// The feeds that are mixed in a furnace with a separate stage.
    Matching<FeedRecord> feedsIntoFurnace() const {
        return feeds().where(&FeedRecord::convention, Int{FeedEntry::IntoFurnace});
    }
    /// The feeds that the input sends to a furnace of any type.
    Matching<FeedRecord> feedsEnteredForFurnace() const {
        return feeds().where(&FeedRecord::enteredConvention, Int{FeedEntry::IntoFurnace});
    }

    // Draws of every type from a stage, except combined draws, which belong to no stage.
    Matching<DrawRecord> vapourDrawsFrom(Int stage) const {
        return vapourDraws().where(&DrawRecord::stage, stage);
    }
    Matching<DrawRecord> liquidDrawsFrom(Int stage) const {
        return liquidDraws().where(&DrawRecord::stage, stage);
    }
    Matching<WaterDrawRecord> waterDrawsFrom(Int stage) const {
        return waterDraws().where(&WaterDrawRecord::stage, stage);
    }
    /// The last product draw on a stage (DSPCFVD, DSPCFLD); 0 when there is none.
    Int vapourProductOn(Int stage) const;
    Int liquidProductOn(Int stage) const;
    /// The partner of a combined draw. Without one (0), the draw contains only the feed parts or the free water,
    /// at the stage's pressure.
    Int vapourPartnerOf(const DrawRecord& combined) const { return vapourProductOn(-combined.stage); }
    Int liquidPartnerOf(const DrawRecord& combined) const { return liquidProductOn(-combined.stage); }

    // Efficiencies. The counts are numbers of entries in the input; each entry is one variable
    // (eo/config/efficiencies.h).
    Int& stageEfficiencies() const { return word(configuration::StageEfficiencyCounts); }
    Int& componentEfficiencies() const { return word(configuration::ComponentEfficiencyCounts); }
    Int& thermalEfficiencies() const { return word(configuration::ThermalEfficiencyCounts); }
    List<EfficiencyRecord> stageEfficiencyTable() const {
        return efficiencies(configuration::StageEfficiencyTable, number_);
    }
    List<EfficiencyRecord> thermalEfficiencyTable() const {
        return efficiencies(configuration::ThermalEfficiencyTable, number_);
    }
    List<EfficiencyRecord> componentEfficiencyTable(Int component) const {
        return efficiencies(configuration::ComponentEfficiencyTable, number_ * hostComponents() + component - 1);
    }
    const EfficiencyRecord& stageEfficiency(Int stage) const { return stageEfficiencyTable()[stage]; }
    const EfficiencyRecord& thermalEfficiency(Int stage) const { return thermalEfficiencyTable()[stage]; }
    const EfficiencyRecord& componentEfficiency(Int stage, Int component) const {
        return componentEfficiencyTable(component)[stage];
    }
    /// Whether the stage has separate efficiencies for its components.
    bool efficiencyByComponent(Int stage) const {
        return stageEfficiency(stage).kind >= EfficiencyCode::ComponentVaporization;
    }
    /// The record that applies to a component on a stage, from either table: kind None, Vaporization or Murphree.
    const EfficiencyRecord& efficiency(Int stage, Int component) const {
        return efficiencyByComponent(stage) ? componentEfficiency(stage, component) : stageEfficiency(stage);
    }
    /// Whether the mixture of the entering vapours has separate variables: on a stage with feed vapour and a
    /// Murphree efficiency.
    bool mixesEnteringVapour(Int stage) const;

    // For the configuration.
    static Int hostComponents();
    Int stageLimit() const { return tower_->integer(configuration::PressureStageTable.words) - 2; }
    Int& word(IntList perSection) const { return tower_->ints(perSection)[number_ + 1]; }
    List<Int> slice(IntList start, Int words) const {
        return {tower_->ints(start).from(number_ * words + 1).data(), words};
    }
    List<Int> slice(configuration::WordTable table) const {
        return slice(table.start, tower_->integer(table.words));
    }

  private:
    Real& factor(RealList perSection) const { return tower_->reals(perSection)[number_ + 1]; }
    template <class Record>
    Record& single(IntList start) const {
        return recordsAt<Record>(tower_->ints(start), number_, 1)[1];
    }
    template <class Record>
    Items<Record> table(configuration::RecordTable words, IntList counts) const {
        const Int slots = tower_->integer(words.slots);
        return {recordsAt<Record>(tower_->ints(words.start), number_ * slots, slots), word(counts)};
    }
    List<EfficiencyRecord> efficiencies(configuration::WordTable table, Int blocksBefore) const {
        const Int entries = tower_->integer(table.words) / wordsOf<EfficiencyRecord>;
        return recordsAt<EfficiencyRecord>(tower_->ints(table.start), blocksBefore * entries, entries);
    }

    const BlockInput* tower_;
    Int number_;
};

}  // namespace tower
