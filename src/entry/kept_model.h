// The parts of a built model that are stored in the host's pool between calls.
//
// Every Jacobian needs the column groups and the row starts. The other results of a build are in the work areas,
// which all blocks share. A copy of them saves another build at the next request.
#pragma once

#include <cstddef>
#include <vector>

#include "eo/model.h"

namespace tower {

/// Locates the pool blocks of the groups and the row starts, and replaces blocks that are too small for the model.
/// Returns false if the pool is full.
bool provideGroupBlocks(const Model& model);
/// Locates existing blocks without creating any. Returns false if no build has created them for this model.
bool locateGroupBlocks(const Model& model);

/// Stores the model, unless the pool is full.
void keepModel(const Model& model);
/// Returns false if there is no stored model, or one of another size, which is then deleted.
bool restoreKeptModel(const Model& model);
void dropKeptModel(const BlockInput& tower);

/// Drops the kept model, and makes the next request compare the configuration with the input. The mark remains
/// until keepModel() or dropKeptModel().
void requireRecheck(const BlockInput& tower);
bool needsRecheck(const BlockInput& tower);

/// Hash values of the block's integers: comparing these takes far less time than copying all integers.
using Shape = std::vector<std::size_t>;
/// Returns the shape, which a configuration leaves unchanged if the tower hasn't changed. An equal size isn't
/// enough: after a feed moves to another stage, the model needs just as many variables.
Shape shapeOf(const Model& model);
/// Deletes the last build, so that neither the next build nor a Jacobian uses it.
void forgetBuild(const Model& model);

}  // namespace tower
