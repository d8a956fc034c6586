#include "sequential/stream_flash.h"

#include "block/phase_properties.h"
#include "block/words/results.h"
#include "host/cu.h"
#include "host/flash.h"
#include "host/ku.h"
#include "host/properties.h"

namespace tower {

Int flashStream(const ColumnBlock& tower, const StreamFlash& flash) {
    constexpr Int pressureAndDuty = 1, onePhase = 1, none = 0;
    constexpr Real adiabatic = 0;
    const Int substreams = XST_NPHASE(flash.streamClass);
    const auto vectors = streamWorkInts(StreamWork::SubstreamVectors), further = vectors.from(substreams + 1);
    XST_STRVEC(flash.streamClass, substreams, vectors.data(), further.data());

    const PropertyCalls bracket;
    Int status = 0;
    VLQ_FLASH(&poolReal(flash.vector), substreams, vectors.data(), further.data(),
              tower.stageOptions(flash.stage).data(), pressureAndDuty, flash.freeWater ? 12 : 2, onePhase,
              CU_NTCOL2[Ntcol2::FlashIterations], CU_NTCOL3[Ntcol3::FlashTolerance],
              tower.reals(StagePressure)[flash.stage], adiabatic, flash.temperature,
              KU_NTCOL6[Ntcol6::SimulationLevel] - 2, KU_NTCOL6[Ntcol6::PropertyLevel], none,
              static_cast<Int>(flash.caller), streamWorkInts(StreamWork::Retention1).data(),
              reinterpret_cast<Int*>(streamWorkReals(StreamWork::Retention2).data()), status);
    return status;
}

}  // namespace tower
