// What of a built model outlasts the call, in the host's pool.
//
// The column groups and row starts stay for every Jacobian. And as the work areas belong to whichever block runs,
// a copy of what the build wrote there is kept, so that the next build request needn't build again.
#pragma once

#include <cstddef>
#include <vector>

#include "eo/model.h"

namespace tower {

/// Locates the blocks of the groups and the row starts, and makes them anew when the model has outgrown them.
/// False when the pool has no room.
bool provideGroupBlocks(const Model& model);
/// Only locates them. False when no build has made them for this model.
bool locateGroupBlocks(const Model& model);

/// Without room in the pool nothing is kept.
void keepModel(const Model& model);
/// False when none is kept, or one of another size, which is then dropped.
bool restoreKeptModel(const Model& model);
void dropKeptModel(const BlockInput& tower);

/// Hash values of the block's integers: comparing these takes far less time than copying all integers.
using Shape = std::vector<std::size_t>;
/// Equal before and after a configuration that has found the same tower again. Equal sizes don't say so: a feed on
/// another stage needs just as many variables.
Shape shapeOf(const Model& model);
/// What was built for another shape serves neither the next build nor a Jacobian.
void forgetBuild(const Model& model);

}  // namespace tower
