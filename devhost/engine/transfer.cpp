// The inlets of a block in column form, and the limits of its solution.
#include "host/engine/transfer.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/streams.h"
#include "host/hdb.h"
#include "host/list.h"

using namespace devhost;
using namespace tower;

namespace {

// Every query for limits passes through this check, so an unknown block raises an exception
// instead of getting plausible numbers. The limits themselves are the same for all blocks.
const SolutionLimits& limitsOf(Int block) {
    if (HDB_LOCATI(block) == 0) throw std::invalid_argument("limits are requested for an unknown block");
    return answers().limits;
}

}  // namespace

/// Writes the state of an inlet. A stream without flow has no state.
void KNFBLK_GET_NTCOLSTRM(const Int& stream, const Int& mode, const Int& zero3, const Int& zero4,
                          const Int& components, Int* list, const Int& hostComponents, const Int& zero8,
                          const Int& zero9, Real* state, Int& status) {
    calls::record("KNFBLK_GET_NTCOLSTRM", stream, mode);
    const List<Real> words(state, ColumnStreamWord::Volume + components);
    // All words start as missing, so each early return below leaves a state that can't be mistaken
    // for a calculated one.
    words.fill(words.length(), missingReal());
    if (zero3 != 0 || zero4 != 0 || zero8 != 0 || zero9 != 0 || hostComponents != model().size()) {
        status = 1;
        return;
    }
    if (!streams::calculated(stream)) return;
    const streams::Material inlet = streams::read(stream);
    // The flow is written before the test, so a stream without flow still reports its flow while
    // the other words stay missing. The negated comparison also stops on NaN, and the divisions by
    // the total below rely on it.
    words[ColumnStreamWord::Flow] = inlet.total;
    if (!(inlet.total > 0)) return;

    words[ColumnStreamWord::Temperature] = inlet.T;
    words[ColumnStreamWord::Pressure] = inlet.P;
    words[ColumnStreamWord::Enthalpy] = inlet.enthalpy / inlet.total;
    // Kilograms per kmol over kilograms per cubic metre gives the molar volume: 18 / 1000 = 0.018
    // m3/kmol.
    words[ColumnStreamWord::Volume] = inlet.molarMass / inlet.density;
    // The list holds the host's component numbers, which start at 1, while the flows are indexed
    // from 0.
    for (Int c = 0; c < components; ++c)
        words[ColumnStreamWord::Fractions + c] = inlet.flows.at(list[c] - 1) / inlet.total;
}

void KNFBLK_INQ_TPBOUNDS(const Int& block, Real& highestTemperature, Real& lowestTemperature,
                         Real& highestPressure, Real& lowestPressure) {
    const SolutionLimits& limits = limitsOf(block);
    highestTemperature = limits.highestTemperature;
    lowestTemperature = limits.lowestTemperature;
    highestPressure = limits.highestPressure;
    lowestPressure = limits.lowestPressure;
}

void KNFBLK_INQ_NEGCHK(const Int& block, Real& lowestFraction, Real& lowestFlow) {
    lowestFraction = limitsOf(block).lowestFraction;
    lowestFlow = limitsOf(block).lowestFlow;
}

void NMX_NORM1(const Int& count, Real* values) {
    // Values of 2, 3 and 5 become 0.2, 0.3 and 0.5. If the sum is 0, the values stay as they are,
    // since dividing would make them NaN or infinite.
    const Real sum = std::accumulate(values, values + count, 0.0);
    if (sum != 0) std::for_each(values, values + count, [&](Real& value) { value /= sum; });
}
