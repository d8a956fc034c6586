/*
 * Divides a section of the column into segments of consecutive stages and fills one size record
 * for each. writeSegments() either leaves the work to TPSIZE, when kinds are given for the sizing
 * sections, or derives segments from the listed starting stages. For these, sizeSegment() gathers
 * the conditions at the stage with the largest vapour load and at both ends, and CU_UDLSIZ gets
 * them with a place in the record. The count of records written goes in and comes back raised, so
 * that sections can follow each other in the same vector.
 */
#include "sequential/costing/column_segments.h"

#include <algorithm>

#include "block/connections.h"
#include "block/words/costing.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/cu.h"
#include "host/ku.h"
#include "host/messages.h"
#include "sequential/costing/sizing_sections.h"

namespace tower {
namespace {

constexpr Message texts[] = {
    {3, Warning,
     "TOO MANY OR OUT-OF-RANGE STAGE NUMBERS FOR SIZE-DATA,\n"
     "EXTRA DATA IGNORED =  {I5}"},
};
constexpr Messages messages("UDL14Q", Messages::Level::Block, texts);

/// Returns the value for a segment. The last value also applies to all segments after the end of the list.
Int segmentValue(const BlockInput::Numbers& values, Int segment) {
    // Values are counted from 1. With two of them, segment 4 takes values[min(4, 2)], the second;
    // an empty list gives the missing marker.
    return values.count == 0 ? missingInt() : values[std::min(segment, values.count)];
}

/// Counts the feeds and connections that enter a segment. Streams above or below the section only count for a
/// segment that includes the section's end stage.
Int arrivals(const CostedColumn& column, Int section, Int first, Int last) {
    // Stages are counted within the section here. In a section of 10 stages, a segment 1 to 4
    // accepts stages 0 to 4, and a segment 5 to 10 accepts 5 to 11.
    const Int from = first == 1 ? 0 : first;
    const Int to = last == column.sections.stages(section) ? last + 1 : last;
    const auto count = [&](Int entries, IntList inSection, IntList onStage) {
        Int n = 0;
        for (Int i = 1; i <= entries; ++i) {
            const Int stage = column.tower.ints(onStage)[i];
            if (column.tower.ints(inSection)[i] == section && stage >= from && stage <= to) ++n;
        }
        return n;
    };
    return count(materialFeedCount(), InletSection, InletStage) +
           count(realConnections(column.tower), ToSection, ToStage);
}

// Finds the stage with the largest vapour load. On a tie the upper stage stays, and if no load
// exceeds 0 the result is the first stage.
Int controllingStage(const CostedColumn& column, Int first, Int last) {
    Int stage = first;
    Real largest = 0;
    for (Int i = first; i <= last; ++i)
        if (const Real load = column.vapourLoad(i); load > largest) {
            largest = load;
            stage = i;
        }
    return stage;
}

/// The conditions of a stage for CU_UDLSIZ.
struct Conditions {
    Real temperature, pressure, liquid, vapour;
    Fractions x, y, hydrocarbon;

    Conditions(const CostedColumn& column, Int stage)
        : temperature(column.temperature[stage]),
          pressure(column.pressure[stage]),
          liquid(column.liquid[stage]),
          vapour(column.vapour[stage]),
          x(column.liquidOf(stage)),
          y(column.vapourOf(stage)),
          hydrocarbon(column.hydrocarbonOf(stage)) {
        // For CU_UDLSIZ, the liquid of the top stage includes the decanted water.
        if (stage == 1 && column.tower.freeWater() && !column.stagesCarryWater)
            liquid += column.toReflux + column.toProduct;
    }
};

void sizeSegment(const CostedColumn& column, Int section, Int number, Int first, Int last,
                 const Equipment& equipment, List<Real> record) {
    const ColumnBlock& tower = column.tower;
    const Sections& sections = column.sections;
    // Stages here are those of the whole tower. Subtracting the offset gives the number within the
    // section: with an offset of 10, stage 13 becomes 3.
    const Int offset = sections.offset(section);
    const Int controlling = controllingStage(column, first, last);
    const Conditions c(column, controlling), top(column, first), bottom(column, last);

    // Both maxima run over the whole section rather than the segment, so its segments share the
    // same values.
    Real highestTemperature = 0, highestPressure = 0;
    for (Int i = sections.first(section); i <= sections.last(section); ++i) {
        highestTemperature =
            std::max({highestTemperature, column.vapourTemperature[i], column.liquidTemperature[i]});
        highestPressure = std::max(highestPressure, column.pressure[i]);
    }

    Fractions water(c.x.size()), scratch(c.x.size());
    // The position counts from 1 and the vector from 0. The result stands for pure water and
    // serves the controlling, top and bottom stages alike.
    if (const Int position = CU_NTCM14[Ntcm14::WaterPosition]; position > 0) water[position - 1] = 1;

    record[1] = static_cast<Real>(section);
    const Int* options = tower.stageOptions(controlling).data();
    const Real unset = HDB_INITV[InitialReal::Real];
    // Mind the two ways of counting: arrivals() and the controlling stage take numbers within the
    // section, first and last those of the tower. Reflux and product water are passed for section
    // 1 and are 0 elsewhere.
    CU_UDLSIZ(number, arrivals(column, section, first - offset, last - offset), c.temperature, c.pressure,
              c.x.data(), c.y.data(), tower.columnComponents, tower.componentList().data(), options,
              KU_NTCOL6[Ntcol6::PropertyLevel], &record[2], c.liquid, c.vapour,
              segmentValue(equipment.valuesA, number), segmentValue(equipment.valuesB, number), first, last,
              top.temperature, top.pressure, top.x.data(), top.y.data(), bottom.temperature, bottom.pressure,
              bottom.x.data(), bottom.y.data(), simulationLevel(), tower.host.id, scratch.data(),
              c.hydrocarbon.data(), water.data(), top.hydrocarbon.data(), water.data(), bottom.hydrocarbon.data(),
              water.data(), column.stagesCarryWater ? 3 : 1, tower.reals(StageHydrocarbonLiquid)[controlling],
              tower.reals(StageFreeWater)[controlling], column.decants || column.stagesCarryWater ? 1 : 0,
              CU_NTCM14.words, section == 1 ? column.toReflux : 0, section == 1 ? column.toProduct : 0,
              controlling - offset, highestTemperature, highestPressure, last - first + 1, top.liquid, top.vapour,
              bottom.liquid, bottom.vapour, HDB_INITV[InitialInt::Integer], unset, unset, unset, unset, unset,
              unset, unset, unset, unset, options, 0, 0);
}

}  // namespace

// The first stage is added whether listed or not, so that the segments leave no gap at the top.
// Stages 8, 3, 8 and 20 with limits 2 and 10 give 2, 3, 8. An empty range gives no starts.
std::vector<Int> segmentStarts(std::vector<Int> stages, Int first, Int last) {
    if (last < first) return {};
    std::erase_if(stages, [&](Int s) { return s < first || s > last; });
    stages.push_back(first);
    std::ranges::sort(stages);
    stages.erase(std::unique(stages.begin(), stages.end()), stages.end());
    return stages;
}

Int writeSegments(const CostedColumn& column, Int section, const Equipment& equipment, SizeVector& out,
                  Int written) {
    const SizingSectionList sized = sizingSections(column.tower, section);
    if (sized.count == 0) return written;
    if (sized.anyKindGiven()) {
        // Sizing sections beyond the limit get no record, and the returned count leaves them out
        // too.
        const Int count = std::min(sized.count, maxSizingSections);
        TPSIZE(column.tower, section, sized, out.records(SizeVector::Segments, written + 1, count));
        return written + count;
    }

    // Condenser and reboiler stages belong to no segment: stages 11 to 20 with both leave 12 to
    // 19.
    const Int first = column.sections.first(section) + (equipment.condenser ? 1 : 0);
    const Int last = column.sections.last(section) - (equipment.reboiler ? 1 : 0);
    std::vector<Int> stages;
    for (Int i = 1; i <= equipment.segmentStages.count; ++i)
        stages.push_back(column.sections.global(section, equipment.segmentStages[i]));
    std::vector<Int> starts = segmentStarts(std::move(stages), first, last);
    const auto room = static_cast<std::size_t>(column.tower.count(MaxSegments));
    if (starts.size() > room) {
        // The message gives the number of starts dropped. With 5 starts and room for 3 it says 2,
        // and the third segment then runs on to the last stage.
        messages.issue(3, {static_cast<Int>(starts.size() - room)});
        starts.resize(room);
    }
    // This end mark closes the last segment: starts 2, 3, 8 and a last stage of 10 add 11, which
    // gives 2 to 2, 3 to 7 and 8 to 10. Without starts the mark stands alone and the loop writes
    // nothing.
    starts.push_back(last + 1);
    for (std::size_t j = 0; j + 1 < starts.size(); ++j)
        sizeSegment(column, section, static_cast<Int>(j) + 1, starts[j], starts[j + 1] - 1, equipment,
                    out.records(SizeVector::Segments, ++written));
    return written;
}

}  // namespace tower
