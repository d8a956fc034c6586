/*
 * Passes a stream and the conditions of a stage to the host's flash, with the duty fixed at zero,
 * and hands the host's status back to the caller unchanged.
 */
#include "sequential/stream_flash.h"

#include "block/words/results.h"
#include "host/cu.h"
#include "host/ku.h"
#include "host/streams/properties.h"

namespace tower {

Int flashStream(const ColumnBlock& tower, const Substreams& substreams, const StreamFlash& flash) {
    constexpr Int onePhase = 1, none = 0;
    constexpr Real adiabatic = 0;
    // The phase code is a sum: free water adds its own code to that for two phases.
    const Int phases = FlashPhases::Two + (flash.freeWater ? Int{FlashPhases::WithFreeWater} : 0);
    Int status = 0;
    // Pressure and property options come from the same stage, so flash.stage must be a valid
    // global number.
    VLQ_FLASH(&poolReal(flash.vector), substreams.count, substreams.vectors1.data(), substreams.vectors2.data(),
              tower.stageOptions(flash.stage).data(), FlashKind::PressureAndDuty, phases, onePhase,
              CU_NTCOL2[Ntcol2::FlashIterations], CU_NTCOL3[Ntcol3::FlashTolerance],
              tower.reals(StagePressure)[flash.stage], adiabatic, flash.temperature, simulationLevel() - 2,
              KU_NTCOL6[Ntcol6::PropertyLevel], none, static_cast<Int>(flash.caller),
              streamWorkReals(StreamWork::RetainedReals).data(),
              streamWorkInts(StreamWork::RetainedIntegers).data(), status);
    return status;
}

}  // namespace tower
