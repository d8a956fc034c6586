// A tower as the driver passes it to the set-up steps: host blocks filled, connections built, feeds located, no
// stored solution. For tests of a single set-up step.
#pragma once

#include "block/connections.h"
#include "block/furnace.h"
#include "devhost/host/messages.h"
#include "devhost/tower/tower.h"
#include "entry/host_blocks.h"
#include "host/cu.h"
#include "host/streams/xst.h"
#include "sequential/steps.h"
#include "tests/common.h"

namespace tower {

class PreparedTower {
  public:
    explicit PreparedTower(const devhost::TowerInput& input) : host(input), block(host.view()) {
        host.check(library(), false);  // only completes the input, since the set-up must refuse some input itself
        openHostBlocks(block);
        CRDSETUP(block);
        CRDSPCF(block);
        fillCountsAndSwitches(block);
        placeArrays(block);
        CU_NTCOL5[Ntcol5::FreshStart] = True;
        XST_SCPACK(block.materialFeeds(), block.host.inletList, block.columnComponents,
                   block.componentList().data());
        for (Int i = 1; i <= block.host.inlets; ++i) {
            Int descriptor, vector, streamClass, unused;
            XST_LOCATS(block.host.inletList[i - 1], descriptor, vector, streamClass, unused);
            block.iwork(InletVector)[i] = vector;
            if (i > block.materialFeeds())
                block.rwork(HeatInletDuty)[i - block.materialFeeds()] =
                    *reinterpret_cast<Real*>(HDB_PLEX + vector - 1);
        }
        const Int condenser = block.integer(CondenserType);
        Real& vapourFraction = block.rwork(SectionVapourFraction)[1];
        vapourFraction = condenser == Condenser::Total || condenser == Condenser::Subcooled ? 0 : 1;
        if (block.anyGiven(VapourMassFraction, VapourVolumeFraction)) vapourFraction = missingReal();
        devhost::messages::clear();
    }

    devhost::Tower host;
    ColumnBlock block;
};

}  // namespace tower
