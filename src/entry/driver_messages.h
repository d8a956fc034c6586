// The numbered messages of the driver, and names for the texts that share a number.
#pragma once

#include "host/messages.h"

namespace tower {

extern const Messages driverMessages;

enum class Feeds : Int { None, OneComponent };
enum class NotConverged : Int { InIterations, WithinTolerance, PropertySpecifications };
enum class NoRoom : Int { Last, MoreFollows };
/// Starts at 1, because other messages have these numbers with variant 0.
enum class NewtonText : Int { NoSpace = 1, Singular, Tolerance, Iterations };
enum class Diverging : Int { DryStages, Infeasible };
enum class Infeasible : Int { Specifications, NotChanging };

/// The flow that vanished, and its place.
enum class Vanished : Int {
    Column,  // at an unknown place
    HydrocarbonPhase,
    FlowByPumparounds,
    FlowByConnection,
    FlowByPumparound,
    Connection,
    Pumparound,
    Furnace,
    // In the main column. Each value is followed by the corresponding value for a stripper (see vanishedFlow).
    LiquidByProduct,
    LiquidByProductOfStripper,
    LiquidProduct,
    LiquidProductOfStripper,
    VapourByProduct,
    VapourByProductOfStripper,
    VapourProduct,
    VapourProductOfStripper,
    StageFlow,
    StageFlowOfStripper,
    Count,
};

template <class Variant>
constexpr Int variant(Variant which) {
    return static_cast<Int>(which);
}

}  // namespace tower
