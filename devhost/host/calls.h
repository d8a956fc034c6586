// Records the library's calls to the host, in order, so that tests can check calls without visible results. Only
// routines that call record() or add() are included: for the others, count() is always 0.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "host/types.h"

namespace devhost::calls {

struct Call {
    std::string name;
    std::vector<Real> arguments;  // the scalar inputs that a test may need
};

HOST_SYMBOL const std::vector<Call>& all();
HOST_SYMBOL std::vector<std::string> names();
HOST_SYMBOL Int count(std::string_view name);
/// Returns the latest call of that name. Throws std::out_of_range if there was none.
HOST_SYMBOL const Call& last(std::string_view name);
HOST_SYMBOL void clear();

void add(Call call);

template <class... Scalars>
void record(const char* name, const Scalars&... scalars) {
    static_assert((std::is_arithmetic_v<Scalars> && ...));
    add({name, {static_cast<Real>(scalars)...}});
}

/// The addresses of a call's arguments, in order.
using Places = std::span<const void* const>;

/// Passes the arguments of every call of a routine to `look`, as long as this object exists. It works for routines
/// that call show(): those with long argument lists of which devhost needs little. Only one Watch can exist at a
/// time.
class HOST_SYMBOL Watch {
  public:
    Watch(std::string routine, std::function<void(Places)> look);
    Watch(const Watch&) = delete;
    Watch& operator=(const Watch&) = delete;
    ~Watch();

    Int seen() const { return seen_; }
    static void offer(std::string_view routine, Places arguments);

  private:
    std::string routine_;
    std::function<void(Places)> look_;
    Int seen_ = 0;
};

template <class... Arguments>
void show(const char* name, const Arguments&... arguments) {
    const auto place = []<class T>(const T& argument) -> const void* {
        if constexpr (std::is_pointer_v<T>)
            return argument;
        else
            return &argument;
    };
    const void* const places[] = {place(arguments)...};
    Watch::offer(name, places);
}

}  // namespace devhost::calls
