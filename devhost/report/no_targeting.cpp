// The small host has no column targeting yet: it says so for every section, and knows no flow at which trays
// flood.
#include <algorithm>

#include "devhost/host/calls.h"
#include "host/hdb.h"
#include "host/targeting.h"

// Writes nothing to its last array; the call leaves only its record with the number of products.
void CU_SPFTAR(const Int&, const Int& products, const Int*, const Real*, Real*) {
    devhost::calls::record("CU_SPFTAR", products);
}

// Leaves each output as the caller set it, so nothing in them may be taken for a selection of
// keys.
void TGT_KEYSEL(const Int&, const Int&, const Int&, const Int*, const Real*, const Real*, const Real*, const Real*,
                const Real*, const Real*, const Real&, const Real&, const Int*, Real*, const Int&, const Int*,
                const Int*, const Int&, const Int&, const Int*, const Int&, const Int&, Int*, Int*, Int*, Int*,
                Int*, Int&, Int&, Int&, Int&, const Int&, const Int*, const Int*, const Real&, Int*, Int*, Int*,
                const Int&, Real*) {}

// The status is the only output written. The arrays keep their old contents, so a caller has to
// test the status before it reads them.
void TGT_TGTAR(const Int&, const Int&, const Real*, const Real*, const Real*, const Real*, const Real*,
               const Real*, const Real*, const Real*, const Real*, const Real*, const Real*, const Real*,
               const Real*, const Real*, const Real*, const Real*, const Real*, Real*, Real*, const Int*, Real*,
               Real*, Real*, Real*, Int*, Int& status, Real*, const Real&, const Real&) {
    status = 1;
}

// Both integers that it could change keep the caller's values.
void TGT_KEYERR(const Int&, const Int&, const Int*, const Int*, const Int*, const Int*, const Int&, const Int&,
                const Int&, Int&, const Int&, const Int*, const Int*, Int&, const Int&) {}

// The two arrays it could fill stay unchanged.
void TGT_VMINCV(const Int&, const Int&, const Int*, const Real*, const Real*, const Int&, Real*, const Int&,
                Real*) {}

// Fills the first entries of all three arrays, one per stage, with the missing value, because a 0
// would read as a calculated flow.
void SZR_VFLOOD(const Int& stages, const Int&, const Int*, const Real*, const Real*, const Real*, Real* moles,
                Real* mass, const Int&, Real* volume) {
    for (Real* flows : {moles, mass, volume}) std::fill_n(flows, stages, tower::missingReal());
}
