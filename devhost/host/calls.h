// What the library asked of the host, in order, for calls whose result nothing reads: a test looks them up here.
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
    std::vector<Real> arguments;  // the scalar ones that go in, as far as someone may ask for them
};

HOST_SYMBOL const std::vector<Call>& all();
HOST_SYMBOL std::vector<std::string> names();
HOST_SYMBOL Int count(std::string_view name);
/// The latest call of that name; throws std::out_of_range when there was none.
HOST_SYMBOL const Call& last(std::string_view name);
HOST_SYMBOL void clear();

void add(Call call);

template <class... Scalars>
void record(const char* name, const Scalars&... scalars) {
    static_assert((std::is_arithmetic_v<Scalars> && ...));
    add({name, {static_cast<Real>(scalars)...}});
}

/// Where the arguments of a call lie, the first one first.
using Places = std::span<const void* const>;

/// While it lives, `look` gets every call of the routine as it comes in, if the routine shows its arguments. For
/// the long lists of which devhost itself needs little. One at a time.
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
