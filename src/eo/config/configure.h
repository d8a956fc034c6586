// The configuration: what the model's sections hold, how large the model is, and where its parts meet.
//
// It is made anew from the block's input at every configure request, in this order:
//   main_column.cpp, heat.cpp   the main column's records
//   strippers.cpp               those of each side stripper
//     for each section: pressures.cpp, efficiency_tables.cpp, then expansion.cpp adds the streams that run inside
//     the tower and sizes.cpp counts variables, equations and nonzeros
//   connections.cpp             the pairs of variables that join the sections
//   specifications.cpp          the design specifications that the model carries, and their variables
// Each routine counts what goes wrong in Model::error.
#pragma once

#include "eo/model.h"
#include "host/messages.h"

namespace tower {

/// An engineer reads the messages of a block's first configuration only; the errors count in all of them.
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

/// The main column, the strippers, their connections and the design specifications, in this order.
void EQXCFG(const Configuring& run);
void EQXSSCFG(const Configuring& run);
void EQXCXNCF(const Model& model);
void DSPCCFG(const Configuring& run);

/// Of all that is configured, only the duty list stands in the work areas, which serve all blocks. A build that
/// comes in a later call must have it written again.
void listDuties(const Model& model);
/// The sum of the heater entries that the input lists for a stage of the main column.
Real listedDuty(const BlockInput& tower, Int stage);

}  // namespace tower
