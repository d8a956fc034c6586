// All rows of one column section, from its feeds to its rated trays.
#include "eo/residuals/row_groups.h"

namespace tower {

template <class Eval>
void sectionRows(const InSection<Eval>& e) {
    feedRows(e);
    drawRows(e);

    // The first pressure point is in the pressure row of the top stage.
    const Items<Int> points = e.section.pressureStages();
    for (Int p = 2; p <= points.count(); ++p) e.row(IRPRES, p - 1, e.x(IXPRES, p) - e.x(IXVAP_P, points[p]));

    furnaceRows(e);
    for (Int stage = 1; stage <= e.section.stages(); ++stage) {
        const bool freeWater = e.section.freeWaterStage(stage);
        // After the loop, both words have the values of the bottom stage, which the flashes of the next evaluation
        // use.
        e.thermo[Thermo::WaterMethod] = e.section.waterMethod(freeWater);
        e.waterDissolves() = logical(dissolvesWater(e.thermo[Thermo::WaterMethod]));
        if (freeWater)
            freeWaterStageRows(e, stage);
        else
            twoPhaseStageRows(e, stage);
    }
    ratingRows(e);
}

template void sectionRows(const InSection<Values>&);
template void sectionRows(const InSection<Forward>&);

}  // namespace tower
