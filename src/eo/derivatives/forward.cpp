#include "eo/derivatives/forward.h"

#include <cstdio>
#include <cstdlib>

#include "host/text/records.h"

namespace tower {

Forward::Forward(const Pass& pass) : pass_(pass) {
    if (pass.directions <= maxDirections) return;
    // No plan of passes.h comes here. Going on would write behind every Number.
    std::puts(listRecord({"Parameter g_p_ is greater than g_pmax_"}).c_str());
    std::exit(0);
}

}  // namespace tower
