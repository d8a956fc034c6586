// How the host's equation-oriented engine is told which variables each equation holds, and what it makes of that.
//
// The pattern is a list of nonzeros: entry k of `rows` and `columns` names an equation and a variable in it. The
// caller counts them. Whole blocks of rows that only the host knows (flashes, fugacities, properties) are added to
// the same list by the routines of opx_rows.h.
#pragma once

#include <cstddef>

#include "host/types.h"

extern "C" {
/// Appends the nonzero (`row`, `column`) and advances `count`. What the four codes mean is the host's; the tower
/// passes -1, then -1 or 0, then 1 or 3, then 0.
HOST_SYMBOL void OPX_NEXT_NZ(const Int& code1, const Int& code2, const Int& code3, const Int& code4,
                             const Int& row, Int& count, Int* rows, Int* columns, const Int& column);

/// Compare what a section has registered with what was counted for it; `two` is 2.
/// Assumed: the length of the block's id follows, the two units are the engine's, and a difference is told on
/// `errorUnit` and raises `errors`.
HOST_SYMBOL void OPX_MEQNCHK(const char* blockId, const Int& two, const Int& lastRow, const Int& equations,
                             const Int& standardUnit, const Int& errorUnit, Int& errors, std::size_t idLength);
HOST_SYMBOL void OPX_NZCHK(const char* blockId, const Int& two, const Int& registered, const Int& nonzeros,
                           const Int& standardUnit, const Int& errorUnit, Int& errors, std::size_t idLength);

/// Sorts the nonzeros by row and column, duplicates kept, and gives each variable one of `groups` groups so that
/// no two of a group meet in a row. `rowStarts` takes equations + 1 words, `columnWork` variables + 2, `work` the
/// larger of 6 x variables and equations. `status` is 1 afterwards when all went well.
/// Assumed: `fewestGroups` is a bound that no grouping can beat.
HOST_SYMBOL void OPX_GROUP(const Int& equations, const Int& variables, const Int& nonzeros, Int* rows,
                           Int* columns, Int* groupOfVariable, Int& groups, Int& fewestGroups, Int& status,
                           Int* rowStarts, Int* columnWork, Int* work, const Int& workLength);

/// Can the model that OPX_GROUP has just sorted be solved for the variables flagged 'B'? `status` 0: yes. `flags`
/// has a character for each variable, `work` 30, `equationNames` 65 for each equation; the three lengths are 1.
HOST_SYMBOL void OPX_SPSCHK(const Int& variables, const Int& equations, const Int* rowStarts,
                            const Int* columnWork, const char* flags, char* work, const char* equationNames,
                            Int& status, std::size_t flagLength, std::size_t workLength, std::size_t nameLength);

/// The most groups that one pass of derivatives may carry.
HOST_SYMBOL Int OPX_MAXGROUP();
}
