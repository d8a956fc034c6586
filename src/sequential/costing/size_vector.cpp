/*
 * Lays regions of fixed-length records end to end over the host's vector and hands out views of
 * them. The constructor sets how many records a region can take, and records() adds up the regions
 * before the wanted one to find its place. print() reads through the same function.
 */
#include "sequential/costing/size_vector.h"

#include "host/hdb.h"
#include "host/text/records.h"

namespace tower {

// The capacities follow the order of Region, as recordLength does; change all three together.
SizeVector::SizeVector(List<Real> words, Int maxSegments, Int sections, Int stages, Int connections)
    : words_(words),
      capacity_{maxSegments * sections, sections, sections, sections, sections, sections, stages, connections} {}

List<Real> SizeVector::records(Region region, Int first, Int count) {
    // With 3 segments per section and 2 sections, the second reflux pump starts after 6 + 6 * 22 +
    // 2 * 6 = 150 words.
    Int start = (first - 1) * recordLength[region];
    for (Int before = 0; before < region; ++before) start += capacity_[before] * recordLength[before];
    const Int length = count * recordLength[region];
    // The first test keeps records out of the next region, the second within the vector.
    if (first + count - 1 <= capacity_[region] && start + length <= words_.length())
        return {words_.data() + start, length};
    // The buffer is shared, so such a view lasts only until the next request that doesn't fit.
    nowhere_.assign(length, missingReal());
    return {nowhere_.data(), length};
}

void SizeVector::print(Int segments, Int stageHeaters) {
    // Misspellings are intended: the texts are fixed.
    const struct {
        Region region;
        std::string_view title, layout;
        Int records;
    } headings[] = {
        {Segments, "** COLUMN SEGMENTS **", "(6X,7G12.5)", segments},
        {Condensers, "** CONDENSER **", "(6X,6G12.5)", capacity_[Condensers]},
        {RefluxPumps, "** CONDENSER REFLUX PUMP **", "(6X,6G12.5)", capacity_[RefluxPumps]},
        {Reboilers, "** REBOILER **", "(6X,6G12.5)", capacity_[Reboilers]},
        {ReboilerPumps, "** REBOILER PUMP **", "(6X,6G12.5)", capacity_[ReboilerPumps]},
        {Accumulators, "** ACUMULATOR **", "(6X,8G12.5)", capacity_[Accumulators]},
        {StageHeaters, "** INTERSTAGED HEATERS **", "(6X,9G12.5)", stageHeaters},
        {ConnectionHeaters, "** INTERCONNECTING STREAMS HEATERS **", "(6X,9G12.5)", capacity_[ConnectionHeaters]},
    };
    const Int unit = HDB_GLOBAL[Global::HistoryUnit];
    write(unit, "(/,6X,' SIZE VECTOR FOLLOWS : SIZE = ',I4)", {words_.length()});
    for (const auto& heading : headings) {
        write(unit, "(6X,A)", {heading.title});
        if (heading.records == 0) continue;
        const auto words = records(heading.region, 1, heading.records);
        write(unit, heading.layout, std::vector<Field>(words.data(), words.data() + words.length()));
    }
}

}  // namespace tower
