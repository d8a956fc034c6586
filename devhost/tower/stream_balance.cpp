// The host's check of a calculated block: its products must contain all that its feeds contain.
#include "devhost/tower/stream_balance.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <string>
#include <vector>

#include "block/status.h"
#include "block/words/strippers.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/messages.h"
#include "devhost/host/streams.h"
#include "devhost/tower/tower.h"
#include "host/ku.h"

namespace devhost {

using namespace tower;

bool isProduct(const BlockInput& block, Int outlet) {
    for (Int s = 1; s <= block.count(Strippers); ++s)
        if (block.ints(StripperBottomsOutlet)[s] == outlet) return true;
    return given(block.ints(ProductStage)[outlet]);
}

std::optional<StreamBalance> streamBalance(Int block, std::span<const Int> inlets, std::span<const Int> outlets) {
    StreamBalance balance;
    std::vector<double> lost(model().size(), 0.0);
    double fed = 0;
    const auto add = [&](Int reference, double sign) {
        if (!streams::isMaterial(reference)) return true;
        if (!streams::calculated(reference)) return false;
        const streams::Material stream = streams::read(reference);
        for (std::size_t c = 0; c < lost.size(); ++c) lost[c] += sign * stream.flows[c];
        balance.enthalpyLost += sign * stream.enthalpy;
        if (sign > 0) {
            fed += stream.total;
            balance.enthalpyFed += std::abs(stream.enthalpy);
        }
        return true;
    };
    for (const Int inlet : inlets)
        if (!add(inlet, 1)) return std::nullopt;
    for (std::size_t o = 0; o < outlets.size(); ++o)
        if (isProduct(vectorsOf(block), static_cast<Int>(o) + 1) && !add(outlets[o], -1)) return std::nullopt;

    for (std::size_t c = 0; c < lost.size() && fed > 0; ++c) {
        const double share = std::abs(lost[c]) / fed;
        if (share <= balance.worstShare) continue;
        balance.worstShare = share;
        balance.worstComponent = static_cast<int>(c);
        if (std::isnan(share)) break;
    }
    return balance;
}

}  // namespace devhost

/// Fails a block whose products don't contain all that its feeds contain. A block that has already failed keeps
/// its status, which is more specific.
void KU_BALMAS(const Int& block, const Int& inlets, const Int* inletList, const Int& outlets,
               const Int* outletList, const Int&, Int* status, const Int& mode) {
    using namespace devhost;
    calls::record("KU_BALMAS", mode);
    constexpr Int wholeBlock = 1, error = 1;
    constexpr double tolerance = 1e-5;
    if (mode != wholeBlock) return;
    const auto balance = streamBalance(block, {inletList, static_cast<std::size_t>(inlets)},
                                       {outletList, static_cast<std::size_t>(outlets)});
    if (!balance || balance->worstShare <= tolerance) return;

    char text[100];
    std::snprintf(text, sizeof text, "THE BLOCK IS NOT IN BALANCE: %s IS OFF BY %.1E OF THE TOTAL FEED.",
                  model()[balance->worstComponent].id.c_str(), balance->worstShare);
    messages::add({"BALMAS", error, 1, {text}});
    Int& word = status[static_cast<Int>(tower::StatusWord::Status) - 1];
    if (word != tower::BlockStatus::Converged && blockStatus().kind == devhost::BlockStatus::Error) return;
    word = tower::BlockStatus::ComponentBalance;
    failBlock(word, "BLOCK IS NOT IN MASS BALANCE");
}
