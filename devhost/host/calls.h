// What the library asked of the host, in order, for calls whose result nothing reads: a test looks them up here.
#pragma once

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

}  // namespace devhost::calls
