// The sparsity pattern of the equations, which the host's equation-oriented engine checks and uses to group the
// variables.
//
// The pattern is a list of nonzeros: entry k of `rows` and `columns` is an equation and a variable in it. The
// caller counts them. The routines of opx_rows.h add the rows that only the host can define (flashes, fugacities,
// properties).
#pragma once

#include <cstddef>

#include "host/types.h"

extern "C" {
/// Appends the nonzero (`row`, `column`) and advances `count`. The host defines the four codes; the library passes
/// -1, then -1 or 0, then 1 or 3, then 0.
HOST_SYMBOL void OPX_NEXT_NZ(const Int& code1, const Int& code2, const Int& code3, const Int& code4,
                             const Int& row, Int& count, Int* rows, Int* columns, const Int& column);

/// Compares the rows or nonzeros that a section has registered with their count; `two` is 2.
/// Assumed: the length of the block's id is the last argument, the two units are the engine's, and a difference is
/// written to `errorUnit` and increases `errors`.
HOST_SYMBOL void OPX_MEQNCHK(const char* blockId, const Int& two, const Int& lastRow, const Int& equations,
                             const Int& standardUnit, const Int& errorUnit, Int& errors, std::size_t idLength);
HOST_SYMBOL void OPX_NZCHK(const char* blockId, const Int& two, const Int& registered, const Int& nonzeros,
                           const Int& standardUnit, const Int& errorUnit, Int& errors, std::size_t idLength);

/// Sorts the nonzeros by row and column, keeping duplicates, and divides the variables into `groups` groups so
/// that a row contains at most one variable of each group (column colouring). `rowStarts` needs equations + 1
/// words, `columnWork` variables + 2, `work` the larger of 6 x variables and equations. `status` is 1 after
/// success. The library doesn't use `fewestGroups`.
HOST_SYMBOL void OPX_GROUP(const Int& equations, const Int& variables, const Int& nonzeros, Int* rows,
                           Int* columns, Int* groupOfVariable, Int& groups, Int& fewestGroups, Int& status,
                           Int* rowStarts, Int* columnWork, Int* work, const Int& workLength);

/// Checks whether the model can be solved for the variables with the flag 'B' (`status` 0: yes), after OPX_GROUP
/// has sorted it. `flags` has a character for each variable, `work` 30, `equationNames` 65 for each equation; the
/// three lengths are 1.
HOST_SYMBOL void OPX_SPSCHK(const Int& variables, const Int& equations, const Int* rowStarts,
                            const Int* columnWork, const char* flags, char* work, const char* equationNames,
                            Int& status, std::size_t flagLength, std::size_t workLength, std::size_t nameLength);

/// Returns the maximum number of groups in one pass of derivatives.
HOST_SYMBOL Int OPX_MAXGROUP();
}
