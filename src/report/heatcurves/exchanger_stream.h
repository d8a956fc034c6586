// The stream that passes through an exchanger: all that leaves it, taken together again.
#pragma once

#include "block/heat_curves.h"
#include "host/streams/flash.h"
#include "report/heatcurves/curves.h"

namespace tower {

struct ExchangerPlace {
    Exchanger kind;
    Int section;
    Int stage;       // within it; of a pumparound the draw stage
    Int pumparound;  // missing for the others

    bool operator==(const ExchangerPlace&) const = default;
};

/// Leaves flows and vapour fraction in the scratch stream. False when nothing flows. `withDecant`: the free water
/// that is drawn from the stage is part of it.
bool buildExchangerStream(const CurveCall& call, const ExchangerPlace& place, bool withDecant,
                          const ScratchStream& scratch);

}  // namespace tower
