// Pressures from pressure drops that are given for ranges of stages. A stage's drop is between it and the stage
// above. The main column's top stage keeps its pressure. If two ranges contain a stage, the later one applies; the
// other stages of a section with ranges have no drop.
#include <algorithm>
#include <vector>

#include "block/words/column.h"
#include "devhost/host/calls.h"
#include "host/cu.h"
#include "host/hdb.h"
#include "host/list.h"

using namespace tower;

namespace {

/// The ranges of one section. Their entries are `stride` words apart.
struct DropRanges {
    const Int *first, *last;
    const Real* drop;
    Int count, stride;
    bool overSegment;  // a drop applies to the whole range, not to each stage
};

void spread(const DropRanges& ranges, List<Real> pressure, Int stages) {
    std::vector<Real> drops(stages, 0.0);
    const List<Real> drop(drops.data(), stages);
    bool any = false;
    for (Int at = 0; at < ranges.count * ranges.stride; at += ranges.stride) {
        if (!given(ranges.drop[at])) continue;
        any = true;
        const Int first = std::max<Int>(ranges.first[at], 2), last = std::min(ranges.last[at], stages);
        for (Int j = first; j <= last; ++j)
            drop[j] = ranges.drop[at] / static_cast<Real>(ranges.overSegment ? last - first + 1 : 1);
    }
    for (Int j = 2; any && j <= stages; ++j) pressure[j] = pressure[j - 1] + drop[j];
}

}  // namespace

/// Missing pressures stay missing, and `result` doesn't change.
void CU_NCPDRP(const Int* firstStages, const Int* lastStages, const Real* drops, const Int& ranges,
               const Int* stripperFirst, const Int* stripperLast, const Real* stripperDrops,
               const Int& stripperRanges, const Int& dropKind, const Int& strippers, const Int&, const Int& stages,
               const Int* sectionStages, Real* pressure, const Int* stripperDropKinds, const Int* stripperReturns,
               const Int*, const Real* givenPressures, const Int& givenCount, Int*, Int& result) {
    devhost::calls::record("CU_NCPDRP", ranges, dropKind, result);
    if (result != 0) return;
    const List<Real> all(pressure, stages);
    spread({firstStages, lastStages, drops, ranges, 1, dropKind == DropOver::Segment}, all, sectionStages[0]);

    Int top = sectionStages[0] + 1;
    for (Int s = 0; s < strippers; top += sectionStages[++s]) {
        const List<Real> own = all.from(top);
        bool hasPressure = false;
        for (Int e = 0; e < givenCount; ++e) hasPressure = hasPressure || given(givenPressures[s + e * strippers]);
        // The top of a stripper without a given pressure has the pressure of the stage that takes its vapour.
        const Real shift = hasPressure ? 0 : all[stripperReturns[s]] - own[1];
        for (Int j = 1; j <= sectionStages[s + 1]; ++j) own[j] += shift;
        spread({stripperFirst + s, stripperLast + s, stripperDrops + s, stripperRanges, strippers,
                stripperDropKinds[s] >= DropOver::StripperSegment},
               own, sectionStages[s + 1]);
    }
}
