// The solved column as equipment, for the host's costing: column segments, condensers and reboilers with their
// pumps, accumulators, and the heaters of stages and connections.
#include <algorithm>
#include <cmath>
#include <initializer_list>

#include "block/connections.h"
#include "block/words/costing.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/cu.h"
#include "host/ku.h"
#include "sequential/costing/column_segments.h"
#include "sequential/results/duties.h"
#include "sequential/steps.h"

namespace tower {
namespace {

// The main column keeps these inputs in words of its own, while the strippers share lists with one
// entry each: section 2 reads entry 1.
Equipment equipmentOf(const BlockInput& tower, Int section) {
    if (section == 1) {
        const auto list = [&](IntWord words, IntList pointer) {
            const Int n = tower.count(words);
            // With a count of 0 the pointer isn't followed, and an empty list takes its place.
            return BlockInput::Numbers{n, n > 0 ? tower.ints(pointer) : List<Int>{}};
        };
        return {tower.integer(CostedCondenser) == 1, tower.integer(CostedReboiler) == 1,
                list(SizeDataEntries, SizeDataStage), list(SegmentValuesA, SegmentValueA),
                list(SegmentValuesB, SegmentValueB)};
    }
    const Int s = section - 1;
    return {tower.ints(StripperCostedCondenser)[s] == 1, tower.ints(StripperCostedReboiler)[s] == 1,
            tower.numbers(StripperSizeData, s), tower.numbers(StripperSegmentValuesA, s),
            tower.numbers(StripperSegmentValuesB, s)};
}

// Fills the size vector section by section. `column` must stay declared before `out`, whose
// capacities are taken from the column's sections.
class Costing {
  public:
    explicit Costing(const ColumnBlock& tower)
        : column(tower),
          out({tower.host.results, tower.host.resultsLength}, tower.count(MaxSegments), column.sections.count(),
              column.sections.total(), realConnections(tower)) {}

    void run() {
        Int segments = 0;
        // The furnace stage isn't costed, so the records of its section stay missing.
        for (Int section = 1; section <= column.sections.strippers() + 1; ++section) {
            const Equipment equipment = equipmentOf(column.tower, section);
            // The running total goes in and comes back larger, so the segments of all sections
            // form one unbroken series.
            segments = writeSegments(column, section, equipment, out, segments);
            if (equipment.condenser) top(section);
            if (equipment.reboiler) bottom(section);
            stageHeaters(section);
        }
        connectionHeaters();
        // Printing needs the final numbers of segments and stage heaters, so it comes last.
        if (simulationLevel() >= 5) out.print(segments, heaters);
    }

  private:
    const CostedColumn column;
    SizeVector out;
    // Counts across all sections; it is both the slot of the latest stage heater and the number to
    // print.
    Int heaters = 0;

    // The words must not outnumber the region's record length, as nothing here checks that. The
    // slot of an end stage's equipment is its section, so a section without a condenser leaves its
    // record untouched.
    void put(SizeVector::Region region, Int slot, std::initializer_list<Real> words) {
        std::ranges::copy(words, out.records(region, slot).data());
    }

    /// Writes the heat exchanger of an end stage. `end` is the stage's number in its section, negative for the
    /// bottom stage; `next` is the adjacent stage of the column.
    void exchanger(SizeVector::Region region, Int section, Int end, Int stage, Int next) {
        // The temperature of the adjacent stage comes first: it is where the stream enters from,
        // vapour from below for a condenser and liquid from above for a reboiler.
        put(region, section,
            {static_cast<Real>(section), static_cast<Real>(end), column.temperature[next],
             column.temperature[stage], column.pressure[stage], column.duty[stage]});
    }
    void pump(SizeVector::Region region, Int section, Int end, Int from, Int to, Bulk liquid) {
        put(region, section,
            {static_cast<Real>(section), static_cast<Real>(end), column.pressure[from], column.pressure[to],
             liquid.volumeFlow, liquid.density});
    }

    void top(Int section) {
        const Int stage = column.sections.first(section);
        // In a section with a single stage, the stage is its own neighbour, so no stage of another
        // section is read.
        const Int below = std::min(stage + 1, column.sections.last(section));
        // Decanted water exists only at the top of the main column. The pump gets the part that
        // returns as reflux, the accumulator both parts.
        const bool water = section == 1 && column.decants;
        exchanger(SizeVector::Condensers, section, 1, stage, below);
        pump(SizeVector::RefluxPumps, section, 1, stage, below,
             column.pumpedFrom(stage, water ? column.toReflux : 0));

        // The accumulator also holds the water that leaves the block.
        const Bulk vapour = column.vapourOn(stage);
        const Bulk liquid = column.liquidOn(stage, water ? column.toReflux + column.toProduct : 0);
        put(SizeVector::Accumulators, section,
            {static_cast<Real>(section), 1, column.pressure[stage], vapour.volumeFlow, liquid.volumeFlow,
             vapour.density, liquid.density, column.temperature[stage]});
    }

    void bottom(Int section) {
        const Int stage = column.sections.last(section);
        const Int above = std::max(stage - 1, column.sections.first(section));
        // A section of 12 stages gives -12, which tells the bottom from the top stage, whose
        // number is 1.
        const Int end = -column.sections.stages(section);
        exchanger(SizeVector::Reboilers, section, end, stage, above);
        // The pump moves the liquid of the stage above into the last stage, so flow and density
        // are taken from above.
        pump(SizeVector::ReboilerPumps, section, end, above, stage, column.pumpedFrom(above, 0));
    }

    void heater(SizeVector::Region region, Int slot, Int first, Int second, Int stage, Real inlet, Real outlet,
                Real duty) {
        // The same pressure is written for inlet and outlet, so the record shows no pressure drop.
        const Real pressure = column.pressure[stage];
        put(region, slot,
            {static_cast<Real>(first), static_cast<Real>(second), pressure, pressure, inlet, outlet, missingReal(),
             missingReal(), duty});
    }

    /// Returns the duty of the pumparounds that run through a stage's heater, which is already in their records.
    Real dutyOfPumparounds(Int stage) const {
        const ColumnBlock& tower = column.tower;
        Real duty = 0;
        // Counts only pumparounds that return to this stage and use its heater. A missing duty
        // adds 0.
        for (const Int p : connectionsOf(tower, {ConnectionKind::Pumparound}))
            if (tower.ints(ToStage)[p] == stage && usesStageHeater(tower, p))
                duty += orZero(tower.reals(ConnectionDutyResult)[p]);
        return duty;
    }

    void stageHeaters(Int section) {
        // The end stages are left out; top() and bottom() write the exchangers there. This also
        // keeps i - 1 and i + 1 inside the section.
        for (Int i = column.sections.first(section) + 1; i < column.sections.last(section); ++i) {
            if (!given(column.duty[i])) continue;
            // A stage duty of 5 with a pumparound duty of 3 leaves 2 for the stage's own heater.
            // If nothing is left, no record is written and no slot is used up.
            const Real duty = column.duty[i] - dutyOfPumparounds(i);
            if (std::abs(duty) <= zeroTolerance()) continue;
            // Heated liquid comes from above, cooled vapour from below.
            heater(SizeVector::StageHeaters, ++heaters, section, i - column.sections.offset(section), i,
                   column.temperature[duty >= 0 ? i - 1 : i + 1], column.temperature[i], duty);
        }
    }

    void connectionHeaters() {
        const ColumnBlock& tower = column.tower;
        const Int connections = realConnections(tower);
        for (Int j = 1; j <= connections; ++j) {
            const Int stage = column.sections.global(tower.ints(FromSection)[j], tower.ints(FromStage)[j]);
            // The slot is the connection's number, so each connection has a record even without a
            // duty. The stream enters the heater at the temperature of its source stage.
            heater(SizeVector::ConnectionHeaters, j, j, 0, stage, column.temperature[stage],
                   tower.reals(ConnectionReturnTemperature)[j], tower.reals(ConnectionDutyResult)[j]);
        }
    }
};

}  // namespace

void UDL14Q(const ColumnBlock& tower) {
    Costing(tower).run();
}

}  // namespace tower
