// Finds the block's ports for the streams and duties of a column section. The port tables give the host the
// variables of each port. If ModelOption::NameForm is 1, variables have the names of the streams on their ports.
#pragma once

#include <string>
#include <vector>

#include "eo/index/index.h"
#include "eo/model.h"

namespace tower {

struct Port {
    enum Side : Int { Inlet = 1, Outlet = -1 };
    enum Kind : Int { Material = 1, Heat = 2 };
    Side side;
    Kind kind;
    Int number;  // among the ports of its side and kind
};

/// Ports of one stream or duty. The stream on the last port gives the name.
using Ports = std::vector<Port>;

class SectionPorts {
  public:
    SectionPorts(const ColumnBlock& tower, const ColumnSection& section) : tower_(tower), section_(section) {}

    Ports of(const FeedRecord& feed) const;
    Ports ofVapour(const DrawRecord& draw) const;
    Ports ofLiquid(const DrawRecord& draw) const;
    Ports of(const WaterDrawRecord& draw) const;
    Ports ofExchanger(const DrawRecord& draw) const;
    Ports ofHeater(Int stage) const;
    Ports ofCooler(Int stage) const;

    /// Returns the port at a place among all inlets or outlets, as in the input; none if the block has no such
    /// port.
    Ports at(Port::Side side, Port::Kind kind, Int place) const;

    /// Returns the id of the stream on a port, as the host writes it into `length` characters.
    std::string streamOn(const Port& port, std::size_t length) const;

  private:
    Int materialPorts(Port::Side side) const;
    Ports productsOn(Int stage, Int phase) const;
    Ports heatOn(Port::Side side, Int stage) const;
    Ports ofDuty(Port::Side usualSide, Int stage, bool hasCounterpart, IntList stripperPorts) const;

    const ColumnBlock& tower_;
    const ColumnSection& section_;
};

/// Enters the first and last variable of each of the section's ports into the port tables, and warns about pseudo
/// streams that the model can't show.
void fillPortTables(const Model& model, const ColumnSection& section, const SectionIndex& index);

}  // namespace tower
