// What is specified about the connections between stages, and how each of them arrives at the column solver.
//
// A connection needs a flow: its own, that of the section's end that it leaves by itself, or one that a
// manipulated variable finds. A heater on its way may fix the flow instead, when its duty and the return
// temperature are both given. connections.h explains the table and the codes; udl14c.cpp runs this step.
#pragma once

#include "block/connections.h"

namespace tower {

/// What is known about one connection before it has its codes.
struct ConnectionInput {
    // Given by the input:
    bool flow = false;
    bool duty = false;
    bool temperature = false;
    bool change = false;
    // Where it comes from:
    bool vapour = false;
    bool sectionEnd = false;  // the vapour of a section's top or the liquid of its bottom: it leaves in any case
    bool varied = false;      // a manipulated variable finds the flow
};

/// The ConnectionGiven code.
Int connectionGiven(const ConnectionInput& connection);
/// The Arrival code of a connection with that ConnectionGiven code.
Int connectionArrival(const ConnectionInput& connection, Int specified);

/// Flows, codes and the heater of every connection. Answers the first connection that isn't determined, or 0.
Int specifyConnections(ColumnBlock& tower);
/// Tells the host's hydraulics and targeting which stage each connection leaves. Never after a solve: the solver
/// may have its own use for the array.
void tellSourceStages(const ColumnBlock& tower);
/// Tells the solver where connections leave and arrive.
void listConnections(ColumnBlock& tower);
/// Tells the solver which of the varied connections leave each stage.
void listVariedConnections(ColumnBlock& tower);

}  // namespace tower
