// Checks design specifications, heating curves and plots. Their faults are reported, but the input is still
// completed.
#include "input/specification_checks.h"

#include "host/input_check.h"

namespace tower {
namespace {

/// Lets the host check the plot sentence. The host needs the positions of the sentence's words in INT.
void checkPlot(const InputCheck& check) {
    constexpr Int listed[] = {283, 284, 285, 288, 289, 290, 291, 286, 287, 0};
    constexpr Int word302 = 302, word282 = 282, kind = 3, word281 = 281, word292 = 292, zero = 0, two = 2;
    VCK_ZUPLOT(check.tower.INT().data(), check.host.intLength, word302, word282, kind, word281, word292, listed,
               zero, two);
}

}  // namespace

void ZUDL14S(InputCheck& check) {
    checkSpecifications(check);
    checkHeatingCurves(check);
    checkPlot(check);
}

}  // namespace tower
