// The numbered messages of the driver, and names for the texts that share a number.
#pragma once

#include "host/messages.h"

namespace tower {

extern const Messages driverMessages;

enum class Feeds : Int { None, OneComponent };
enum class NotConverged : Int { InIterations, WithinTolerance, PropertySpecifications };
enum class Diverging : Int { DryStages, Infeasible };
enum class Infeasible : Int { Specifications, NotChanging };

/// What vanished, by the place where it did; the order is that of the texts.
enum class Vanished : Int {
    Column,  // somewhere
    HydrocarbonPhase,
    FlowByPumparounds,
    FlowByConnection,
    FlowByPumparound,
    Connection,
    Pumparound,
    Furnace,
    // of the main column; the same of a stripper follows each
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
