// Calculates only the heating and cooling curves of a block, if the host requests them separately.
#include "host/guard.h"
#include "report/heatcurves/curves.h"
#include "towermod/towermod.h"

using namespace tower;

void TOWR_UDL14H(Int*, Int* inletList, Int* outlets, Int* outletList, Int* intLength, Int* ints, Int* realLength,
                 Real* reals, Int*, Int* stageOptions, Int*, Int* id, Int*, Int* status, Int* components, Int*,
                 Int* heatOutlets, Int*, Int* locations, Int* waterOnStages, Int* word21, Int* word22) {
    const CurveCall call{{ints, reals, *intLength, *realLength},
                         inletList,
                         *outlets - *heatOutlets,
                         outletList,
                         stageOptions,
                         id,
                         status,
                         *components,
                         locations,
                         isTrue(*waterOnStages),
                         *word21,
                         *word22};
    // If the curves fail, there is a message, and the column's status doesn't change.
    guarded(
        "UDL14H", [&] { UDL14H(call); }, [] {});
}
