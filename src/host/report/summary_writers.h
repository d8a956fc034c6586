// Host routines that write to the summary stream for a block, and the block's result object. Single items
// are written with HDB_SUMOUT (outw.h). Names of tables have two words.
#pragma once

#include <cstddef>

#include "host/types.h"

extern "C" {
/// Writes a whole table of one property over `set`, and over `stripperSet` unless that is 0.
///   - `kind` 1: `count` integers.
///   - `kind` 2: `count` reals in `values`, times `scale`; `convert` 1 means that they are in internal units.
///   - `componentSet` not 0 (-1: all components): `count` components on each of `stages` stages, in `matrix`, in
///     which the component index changes fastest. `matrixStages` and `matrixComponents` are its dimensions.
/// `order` 0: from the top stage down.
HOST_SYMBOL void CU_SUMTID(const Int* name, const Int& property, const Int& kind, const Int& type, const Int& set,
                           const Int& block, const Real& scale, const Real* values, const Int& unitsIndex,
                           const Int& count, const Int& componentSet, const Int& stages, const Real* matrix,
                           const Int& matrixStages, const Int& matrixComponents, const Int& stripperSet,
                           const Int& convert, const Int& order, const Int* integers);
/// Converts values and writes them to the open list; their names have three words. Assumed: it closes the list.
HOST_SYMBOL void OUTW_SUMVEC(const Int* names, const Int* minusOnes, const Int* types, Real* work,
                             const Real* values, const Int& count, const Int& one, const Int& three);
/// Writes a whole table of single values in internal units; a qualifier is one word.
HOST_SYMBOL void KU_SUMSCR(const Int& count, const Int* properties, const Int* qualifiers, const Int* types,
                           const Int& one, const Int& zero1, const Int& zero2, const Int& block, const Int* name,
                           const Int& valueCount, const Int* zeros, const Real* values, const Int* minusOnes,
                           const Int& zero3);
/// Declares the tables of the inlet and outlet ports. The block writes their headers and values.
HOST_SYMBOL void KU_SUMPRT(const Int& block, Int& inlets, Int& materialInlets, Int& outlets, Int& materialOutlets,
                           Int& inletTable, Int& outletTable);
HOST_SYMBOL void UTL_TOWR_SMRY(const Int& block, const Int& intLength, Int* INT, const Int& realLength,
                               Real* REAL);
/// Writes the identifiers of heaters (kind 1), pumparounds (2) or strippers (3). `names` and `identifiers` are the
/// starts of two lists in INT, which have `count` entries.
HOST_SYMBOL void CU_SUMGUID(const Int& block, const Int& intLength, Int* INT, const Int& names,
                            const Int& identifiers, const Int& count, const Int& kind);

/// Converts a number to packed text with this number of characters. With `mode` 1, a word has four characters.
HOST_SYMBOL void HDB_INTCHR(const Int& value, const Int& mode, const Int& characters, const Int* blanks, Int* text,
                            Int& words);

/// Returns the handle of the block's result object, 0 if it has none.
HOST_SYMBOL Int SQHIER_GETACHANDLE(const Int& block);
HOST_SYMBOL void HFSETVAL(const Int& handle, const char* key, const Real& value, const Int& zero,
                          std::size_t keyLength);
HOST_SYMBOL void HFRELEASE(const Int& handle);
}
