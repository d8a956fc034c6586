// Host routines for checking and configuring an equation-oriented model.
#pragma once

#include <cstddef>

#include "host/types.h"

extern "C" {
/// Resets a record of options (host/engine/model_options.h). The three texts of eight characters aren't used.
HOST_SYMBOL void EQX_GENCFG(char* text1, char* text2, char* text3, Int* options, Int& errors, std::size_t length1,
                            std::size_t length2, std::size_t length3);

/// Sorts integers in place, ascending.
HOST_SYMBOL void OPX_COLSORT(Int* list, const Int& count);
/// Sorts values and returns their order, which the library doesn't use.
HOST_SYMBOL void OPX_ANLZRSRT(const Real* values, Int* order, const Int& count);

/// Checks whether all these components have a standard liquid volume; `available` is a logical word.
HOST_SYMBOL void KNFBLK_CHK_STDVOL(const Int& components, const Int* list, Int& available);
/// Returns the data of an outlet for KNFBLK_CHK_NZC. Assumed: that is one word, and `outlet` counts from 1.
HOST_SYMBOL void KNFBLK_INQ_SOUT(const Int& block, const Int& outlet, Int& info);
/// Checks whether the block's streams can have these components. If not, the host issues a message.
HOST_SYMBOL void KNFBLK_CHK_NZC(const Int& block, const Int& info, const Int& zero1, const Int& one,
                                const Int& zero2, const Int& zero3, const Int& zero4, const Int& components,
                                const Int* list, const Int& components2, Int& errors);

/// Returns a range of components, by the host's numbers: the dependent ones, or those that are in both phases.
/// Assumed: the first argument is the block's handle, and the last two are the results.
HOST_SYMBOL void KNFBLK_INQ_DEPCMP1(const Int& block, Int& first, Int& last);
HOST_SYMBOL void KNFBLK_INQ_KEYCOMPS(const Int& block, Int& first, Int& last);

/// Returns how severe it is if the host must perturb the block instead of using its equations: 1 information, 2
/// warning, 3 error.
HOST_SYMBOL void KNFBLK_INQ_PERTURB(const Int& block, Int& setting);
/// Returns the pool words of a block's data areas: the second is its status vector, the tenth INT.
HOST_SYMBOL void KNFBLK_LOCATB(const Int& block, Int& area1, Int& status, Int& area3, Int& area4, Int& area5,
                               Int& area6, Int& area7, Int& area8, Int& area9, Int& ints, Int& area11, Int& area12,
                               Int& area13, Int& area14, Int& area15, Int& area16, Int& area17, Int& area18,
                               Int& area19, Int& area20, Int& area21, Int& area22);
}
