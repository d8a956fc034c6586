/*
 * Keeps one log of calls for the whole process, and a pointer to at most one active observer. Host
 * routines add to the log, and the queries read it by name in order of arrival. Argument addresses
 * take a separate path through Watch::offer() and are not logged.
 */
#include "devhost/host/calls.h"

#include <algorithm>
#include <stdexcept>

namespace devhost::calls {

namespace {
std::vector<Call>& recorded() {
    static std::vector<Call> calls;
    return calls;
}
Watch* watching = nullptr;
}  // namespace

const std::vector<Call>& all() {
    return recorded();
}

std::vector<std::string> names() {
    std::vector<std::string> result;
    for (const Call& call : recorded()) result.push_back(call.name);
    return result;
}

Int count(std::string_view name) {
    return std::ranges::count(recorded(), name, &Call::name);
}

// The reference points into the log, so a later add() or clear() can invalidate it.
const Call& last(std::string_view name) {
    for (auto call = recorded().rbegin(); call != recorded().rend(); ++call)
        if (call->name == name) return *call;
    throw std::out_of_range(std::string(name) + " was not called");
}

void clear() {
    recorded().clear();
}

void add(Call call) {
    recorded().push_back(std::move(call));
}

Watch::Watch(std::string routine, std::function<void(Places)> look)
    : routine_(std::move(routine)), look_(std::move(look)) {
    watching = this;
}

Watch::~Watch() {
    // Calls offered after this point are ignored, so the callback can't run once its object is
    // gone.
    watching = nullptr;
}

void Watch::offer(std::string_view routine, Places arguments) {
    if (!watching || watching->routine_ != routine) return;
    // The count rises before the callback runs, so seen() is already 1 during the first call.
    ++watching->seen_;
    watching->look_(arguments);
}

}  // namespace devhost::calls
