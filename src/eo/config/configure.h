// The configuration of the model: the contents of its sections, its size, and the connections between its parts.
//
// Every configure request derives it again from the block's input, in this order:
//   main_column.cpp             the main column's records, with streams.cpp and heat.cpp
//   strippers.cpp               the records of each side stripper
//     for each section: pressures.cpp, efficiency_tables.cpp, then expansion.cpp adds the streams that run inside
//     the tower and sizes.cpp counts variables, equations and nonzeros
//   connections.cpp             the pairs of variables that join the sections
//   specifications.cpp          the design specifications in the model, and their variables
// Each routine counts its errors in Model::error.
#pragma once

#include "eo/model.h"
#include "host/messages.h"

namespace tower {

/// A run of the configuration. Only the first one since the start of the last calculation, or since a reset,
/// issues messages; every one counts its errors.
class Configuring {
  public:
    Configuring(const Model& configured, bool speaks) : model(configured), speaks_(speaks) {}

    const Model& model;

    void tell(const Messages& messages, Int number, std::initializer_list<Field> fields = {}) const {
        if (speaks_) messages.issue(number, fields);
    }
    void fail(const Messages& messages, Int number, std::initializer_list<Field> fields = {}) const {
        ++model.error;
        tell(messages, number, fields);
    }

  private:
    bool speaks_;
};

/// Each configures a part of the model, in this order: the main column, the strippers, their connections, the
/// design specifications.
void EQXCFG(const Configuring& run);
void EQXSSCFG(const Configuring& run);
void EQXCXNCF(const Model& model);
void DSPCCFG(const Configuring& run);

/// Writes the duty list, the only part of the configuration in the work arrays. All blocks share these, so a build
/// in a later call needs the list again.
void listDuties(const Model& model);
/// Returns the sum of the heater entries that the input lists for a stage of the main column.
Real listedDuty(const BlockInput& tower, Int stage);

}  // namespace tower
