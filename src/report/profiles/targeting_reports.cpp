// The reports after the profiles of a section: its column targeting, its flows with their limits, and the host's
// table of its hydraulic results.
#include <algorithm>
#include <array>
#include <tuple>

#include "block/sizing_demand.h"
#include "block/words/hydraulic_loads.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/targeting.h"
#include "host/hydraulics/targeting.h"
#include "report/hydraulics/reports.h"
#include "report/profiles/profiles.h"
#include "summary/summary.h"

namespace tower {
namespace {

/// The section's part of a list by global stage.
struct Part {
    // Both members are references, so the tower and the section must outlive the part.
    const BlockInput& tower;
    const ReportedSection& section;

    // The pointer starts at the section's first stage: if that is global stage 11, element 0
    // belongs to stage 11.
    const Real* operator()(RealList list) const { return tower.reals(list).from(section.first).data(); }
    // A single value that isn't given makes the list incomplete.
    bool complete(RealList list) const {
        return std::all_of((*this)(list), (*this)(list) + section.stages(),
                           [](Real value) { return given(value); });
    }
};

/// Returns the first arguments of the host's writers.
auto rowsOf(const ReportedSection& section, const ReportedStages& stages) {
    // The tuple carries this address out of the function, so the zero must be static. It gives the
    // writers a valid address when the list of stages is empty. The third argument is the number
    // of stages before the section: 10 if its first stage is 11.
    static constexpr Int none = 0;
    return std::tuple(section.number, stages.inSection, section.first - 1, stages.direction, stages.rows(),
                      stages.list.empty() ? &none : stages.list.data());
}

HydraulicAnalysis analysisOf(const Results& results, const ReportedSection& section, bool targeted) {
    const Part part{results.tower, section};
    const auto liquid = [&](Basis basis) {
        return results.profiles.stages.flow(basis, FlowKind::Liquid).from(section.first);
    };
    // Both maxima need a rated section, because findFlowLimits leaves the liquid's maximum
    // uncalculated for others. The lists must also be complete before they count as known.
    const bool rated = isRated(results.tower, section.number);
    // Each group holds minimum, actual flow and maximum, in the order mole, mass, volume. The
    // minimum flows on mass and volume are calculated after a successful targeting, hence
    // minimumKnown.
    return {.section = section.number,
            .stages = section.stages(),
            .vapourTo = {{{part(MinimumVapour), part(VapourToStage), part(MaximumVapour)},
                          {part(MinimumVapourMass), part(VapourMassLoad), part(MaximumVapourMass)},
                          {part(MinimumVapourVolume), part(VapourVolumeToStage), part(MaximumVapourVolume)}}},
            .liquidFrom = {{{part(MinimumLiquid), part(StageLiquid), part(MaximumLiquid)},
                            {part(MinimumLiquidMass), liquid(Basis::Mass), part(MaximumLiquidMass), true},
                            {part(MinimumLiquidVolume), liquid(Basis::Volume), part(MaximumLiquidVolume), true}}},
            .withVolumes = results.option(ReportOption::VolumeFlows) == 1,
            .minimumKnown = targeted,
            .vapourMaximumKnown = rated && part.complete(MaximumVapour),
            .liquidMaximumKnown = rated && part.complete(MaximumLiquid)};
}

/// Returns the lists of a family, whose pointer words are consecutive.
template <std::size_t count>
std::array<const Real*, count> family(RealList first, const auto& place) {
    std::array<const Real*, count> lists;
    // List k is found through the pointer word first + k, so 13 lists from StageHydraulics use
    // that word and the next 12. The words must stay consecutive and in the order of the host's
    // arguments.
    for (std::size_t k = 0; k < count; ++k) lists[k] = place(RealList{first + static_cast<Int>(k)});
    return lists;
}

void printExtendedHydraulics(const Results& results, const ReportedSection& section,
                             const ReportedStages& stages) {
    const ColumnBlock& tower = results.tower;
    const Part part{tower, section};
    // These 26 pointers are passed by position and have one type, so the compiler wouldn't notice
    // two that are exchanged.
    const std::array byStage = {
        part(VapourToTemperature), part(VapourToStage),     part(LiquidMassLoad),      part(LiquidToMass),
        part(VapourFromMass),      part(VapourMassLoad),    part(LiquidVolumeLoad),    part(LiquidToVolume),
        part(VapourFromVolume),    part(VapourVolumeLoad),  part(LiquidFromMolarMass), part(LiquidToMolarMass),
        part(VapourFromMolarMass), part(VapourToMolarMass), part(LiquidFromDensity),   part(LiquidToDensity),
        part(VapourFromDensity),   part(VapourToDensity),   part(LiquidFromViscosity), part(LiquidToViscosity),
        part(VapourFromViscosity), part(VapourToViscosity), part(LiquidFromTension),   part(LiquidToTension),
        part(FlowParameter),       part(ReducedVapourLoad)};
    // These lists are by feed, not by stage, so they are passed from their start instead of
    // through part.
    const auto ofFeeds = family<15>(FeedHydraulics, [&](RealList list) { return tower.reals(list).data(); });
    const Int feeds = tower.materialFeeds();
    // The work arrays have room for stages and feeds together: 12 stages and 3 feeds need 15
    // places. They are in two groups because other arguments stand between them in the call.
    Scratch<19> scratch(section.stages() + feeds);
    Scratch<2> lastScratch(section.stages() + feeds);
    std::apply(CU_HPMEXT, std::tuple_cat(rowsOf(section, stages), byStage, ofFeeds, scratch.arrays(),
                                         std::tuple(feeds, results.profiles.feedStage.data(), tower.host.inlets,
                                                    tower.host.inletList, part(StageTemperature)),
                                         lastScratch.arrays(), std::tuple(results.profiles.feedSection.data())));
}

}  // namespace

void printTargeting(const Results& results, const ReportedSection& section, const ReportedStages& stages) {
    const ColumnBlock& tower = results.tower;
    const bool targeted = results.targeted[section.number - 1];
    // Targeting also runs when just the hydraulic analysis needs it. With NoTargeting at 1 its
    // table is therefore left out, while the minimum flows can still be known.
    const bool shown = targeted && results.option(ReportOption::NoTargeting) != 1;
    if (shown) {
        const Part part{tower, section};
        Scratch<4> scratch(section.stages());
        const std::array profiles = {part(StageTemperature), part(StagePressure), part(EnthalpyDeficit),
                                     part(ExergyLoss), part(CarnotFactor)};
        std::apply(NTCL_CTMWRT, std::tuple_cat(rowsOf(section, stages), profiles, scratch.arrays()));
        SUMTRS(tower, section.number);  // column targeting
    }
    if (results.option(ReportOption::NoHydraulicAnalysis) == 1) return;
    // This takes targeted, not shown, so hiding the targeting table doesn't remove the minimum
    // flows from the analysis.
    const HydraulicAnalysis analysis = analysisOf(results, section, targeted);
    TRGWRP(analysis, stages, !shown);  // report
    SUMTRH(tower, analysis);           // summary
}

void printHydraulics(const Results& results, const ReportedSection& section, const ReportedStages& stages) {
    if (!reportsHydraulics(results.tower) || stages.rows() == 0) return;
    // The extended table replaces the basic one, and the Hydraulics option is then not consulted.
    if (results.option(ReportOption::BasicHydraulics) == 0)
        return printExtendedHydraulics(results, section, stages);
    if (results.option(ReportOption::Hydraulics) <= 0) return;
    const Part part{results.tower, section};
    Scratch<12> scratch(section.stages());
    std::apply(CU_HPMWRT, std::tuple_cat(rowsOf(section, stages), family<13>(StageHydraulics, part),
                                         scratch.arrays(), std::tuple(part(StageTemperature))));
}

}  // namespace tower
