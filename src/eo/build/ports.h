// Which ports of the block the streams and duties of a column section pass. The port tables tell the host their
// variables, and in the host's name form the variables are called after the streams on these ports.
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

/// The last is the one whose stream lends its name.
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

    /// By its place among all inlets or outlets, as the input has it; none when the block has no such port.
    Ports at(Port::Side side, Port::Kind kind, Int place) const;

    /// The id of the stream on a port, as the host writes it into so many characters.
    std::string streamOn(const Port& port, std::size_t length) const;

  private:
    Int materialPorts(Port::Side side) const;
    Ports productsOn(Int stage, Int phase) const;
    Ports heatOn(Port::Side side, Int stage) const;
    Ports ofDuty(Port::Side usualSide, Int stage, bool hasCounterpart, IntList stripperPorts) const;

    const ColumnBlock& tower_;
    const ColumnSection& section_;
};

/// Enters the section's first and last variable of each of its ports into the port tables, and tells of the pseudo
/// streams that the model can't show.
void fillPortTables(const Model& model, const ColumnSection& section, const SectionIndex& index);

}  // namespace tower
