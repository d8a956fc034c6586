#include "devhost/summary/result_object.h"

#include "devhost/host/strict.h"
#include "host/report/summary_writers.h"

using namespace devhost;

summary::ResultObjects& summary::resultObjects() {
    static ResultObjects objects;
    return objects;
}

namespace {

/// Whether a handle is open. A handle is the negative handle of its block, so that the two can't be confused.
bool isOpen(Int handle) {
    const bool open = handle < 0 && summary::resultObjects().openHandles > 0;
    strict::require(open, "a result object was used without an open handle");
    return open;
}

}  // namespace

Int SQHIER_GETACHANDLE(const Int& block) {
    if (!summary::resultObjects().exist) return 0;
    ++summary::resultObjects().openHandles;
    return -block;
}

void HFSETVAL(const Int& handle, const char* key, const Real& value, const Int&, std::size_t keyLength) {
    if (isOpen(handle)) summary::resultObjects().values[-handle][std::string(key, keyLength)] = value;
}

void HFRELEASE(const Int& handle) {
    if (isOpen(handle)) --summary::resultObjects().openHandles;
}
