// What the host is asked while an equation-oriented model is checked and configured.
#pragma once

#include <cstddef>

#include "host/types.h"

extern "C" {
/// Resets a record of options (host/engine/model_options.h). Nothing reads the three texts of eight characters.
HOST_SYMBOL void EQX_GENCFG(char* text1, char* text2, char* text3, Int* options, Int& errors, std::size_t length1,
                            std::size_t length2, std::size_t length3);

/// Sorts integers in place, ascending.
HOST_SYMBOL void OPX_COLSORT(Int* list, const Int& count);
/// The positions of the values, from that of the smallest on.
/// Assumed: the order is ascending, and given as positions rather than ranks.
HOST_SYMBOL void OPX_ANLZRSRT(const Real* values, Int* order, const Int& count);

/// Do all these components have a standard liquid volume? The answer is a logical.
HOST_SYMBOL void KNFBLK_CHK_STDVOL(const Int& components, const Int* list, Int& available);
/// What the next routine needs to know of an outlet. Assumed: that is one word, and `outlet` counts from 1.
HOST_SYMBOL void KNFBLK_INQ_SOUT(const Int& block, const Int& outlet, Int& info);
/// Can the block's streams do with these components? The host tells the engineer why not.
HOST_SYMBOL void KNFBLK_CHK_NZC(const Int& block, const Int& info, const Int& zero1, const Int& one,
                                const Int& zero2, const Int& zero3, const Int& zero4, const Int& components,
                                const Int* list, const Int& components2, Int& errors);

/// Ranges of components, by the host's numbers: the dependent ones, and those that distribute between the phases.
/// Assumed: the block's handle comes first, and nothing follows the two answers.
HOST_SYMBOL void KNFBLK_INQ_DEPCMP1(const Int& block, Int& first, Int& last);
HOST_SYMBOL void KNFBLK_INQ_KEYCOMPS(const Int& block, Int& first, Int& last);

/// How much the engineer minds that the host must perturb the block instead of using its equations: 1 not at all,
/// 2 it is worth a warning, 3 an error.
HOST_SYMBOL void KNFBLK_INQ_PERTURB(const Int& block, Int& setting);
/// Pool words of a block's data areas: the second is its status vector, the tenth INT.
HOST_SYMBOL void KNFBLK_LOCATB(const Int& block, Int& area1, Int& status, Int& area3, Int& area4, Int& area5,
                               Int& area6, Int& area7, Int& area8, Int& area9, Int& ints, Int& area11, Int& area12,
                               Int& area13, Int& area14, Int& area15, Int& area16, Int& area17, Int& area18,
                               Int& area19, Int& area20, Int& area21, Int& area22);
}
