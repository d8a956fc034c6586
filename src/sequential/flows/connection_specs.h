// Determines the specifications of the connections between stages, and their classes for the column solver.
//
// The flow of a connection is given, or implied by the section end that it leaves, or varied. A heater with a
// given duty and return temperature also determines the flow. connections.h explains the table and the codes;
// udl14c.cpp runs this step.
#pragma once

#include "block/connections.h"

namespace tower {

/// The known properties of a connection, from which its codes follow.
struct ConnectionInput {
    // Given by the input:
    bool flow = false;
    bool duty = false;
    bool temperature = false;
    bool change = false;
    // The source of the connection:
    bool vapour = false;
    /// Vapour from a section's top or liquid from its bottom, so the flow needn't be given.
    bool sectionEnd = false;
    bool varied = false;  // the solver varies the flow
};

/// Returns the ConnectionGiven code.
Int connectionGiven(const ConnectionInput& connection);
/// Returns the Arrival code of a connection with this ConnectionGiven code.
Int connectionArrival(const ConnectionInput& connection, Int specified);

/// Sets flow, codes and heater duty of every connection. Returns the first connection that isn't determined, or 0.
Int specifyConnections(const ColumnBlock& tower);
/// Stores the source stage of each connection for the host's hydraulics and targeting. Don't call it after a solve
/// in the same run, because the solver may use the array differently.
void tellSourceStages(const ColumnBlock& tower);
/// Lists the connections by destination stage for the solver, and stores their source stages.
void listConnections(const ColumnBlock& tower);
/// Lists the varied connections by source stage for the solver.
void listVariedConnections(const ColumnBlock& tower);

}  // namespace tower
