// The stream through an exchanger: the sum of all streams that leave it.
#pragma once

#include "block/heat_curves.h"
#include "host/streams/flash.h"
#include "report/heatcurves/curves.h"

namespace tower {

struct ExchangerPlace {
    Exchanger kind;
    Int section;
    Int stage;       // within the section; for a pumparound the draw stage
    Int pumparound;  // missing for other exchangers

    bool operator==(const ExchangerPlace&) const = default;
};

/// Stores flows and vapour fraction in the scratch stream. Returns false if there is no flow. `withDecant`: the
/// stream includes the free water that is drawn from the stage.
bool buildExchangerStream(const CurveCall& call, const ExchangerPlace& place, bool withDecant,
                          const ScratchStream& scratch);

}  // namespace tower
