#include "sequential/pressures.h"

#include "host/hdb.h"

namespace tower {
namespace {

/// Calculates the bottom pressure from a pressure drop. The drop starts at stage 2 if the pressure there is given,
/// so that a condenser can have a different pressure.
void bottomFromDrop(List<Real> pressure, Int stages, Real sectionDrop, Real stageDrop) {
    if (stages < 2) return;
    const Int start = given(pressure[2]) ? 2 : 1;
    if (!given(pressure[start])) return;
    if (given(sectionDrop))
        pressure[stages] = pressure[start] + sectionDrop;
    else if (given(stageDrop))
        pressure[stages] = pressure[start] + static_cast<Real>(stages - start) * stageDrop;
}

/// Interpolates linearly between the given pressures; the stages above the first and below the last get constant
/// values.
bool fillBetweenGiven(List<Real> pressure, Int stages) {
    Int last = 0;
    for (Int b = 1; b <= stages; ++b) {
        if (!given(pressure[b])) continue;
        if (last == 0) {
            pressure.fill(b - 1, pressure[b]);
        } else {
            const Real step = (pressure[b] - pressure[last]) / static_cast<Real>(b - last);
            for (Int j = last + 1; j < b; ++j) pressure[j] = pressure[j - 1] + step;
        }
        last = b;
    }
    if (last == 0) return false;
    for (Int j = last + 1; j <= stages; ++j) pressure[j] = pressure[last];
    return true;
}

bool anyGiven(List<Real> pressure, Int stages) {
    for (Int j = 1; j <= stages; ++j)
        if (given(pressure[j])) return true;
    return false;
}

}  // namespace

Int PRESPROF(const Sections& sections, List<Real> pressure, const PressureInput& input, List<Int> sources) {
    for (Int k = 1; k <= sections.count(); ++k)
        if (sections.stages(k) >= 2)
            bottomFromDrop(pressure.from(sections.first(k)), sections.stages(k), input.sectionDrop[k],
                           input.stageDrop[k]);

    for (Int k = 1; k <= sections.count(); ++k) {
        const Int stages = sections.stages(k);
        if (stages < 1) return -k;
        const auto own = pressure.from(sections.first(k));

        // The main column is complete here, so a stripper can start from its pressures. A furnace stage needs a
        // given pressure.
        const Int stripper = k - 1;
        if (stripper >= 1 && stripper <= sections.strippers() && !anyGiven(own, stages)) {
            const Int source = input.returnStages[stripper];
            if (source < 1 || source > sections.stages(1)) return -k;
            sources[stripper] = source;
            own[1] = pressure[source];
            bottomFromDrop(own, stages, input.sectionDrop[k], input.stageDrop[k]);
        }
        if (!fillBetweenGiven(own, stages)) return -k;
    }
    return 0;
}

}  // namespace tower
