/*
 * Looks up an integer setting of the engine by its exact keyword: a fixed output unit or the
 * iteration set in the answers. Unknown keywords throw.
 */
#include "devhost/engine/settings.h"

#include <stdexcept>
#include <string>

#include "devhost/host/answers.h"
#include "host/engine/opx_settings.h"

Int OPX_INT(const char* keyword, std::size_t length) {
    const std::string asked(keyword, length);
    if (asked == "STD") return devhost::engine::standardUnit;
    if (asked == "ERR") return devhost::engine::errorUnit;
    if (asked == "ITER") return devhost::answers().iteration;
    throw std::invalid_argument("the engine has no setting " + asked);
}
