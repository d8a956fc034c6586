// Calls a routine of the host in its value form or its derivative form, with the same list of arguments.
//
//   e.call(OPX_EUCX, G_OPX_EUCX, from, to, e.active(pressure), e.cell(converted), status);
//
// An Active argument becomes one argument of the value form and three of the derivative form
// (host/engine/derivative_form.h). Every other argument is passed unchanged to both. The compiler compares the
// list with the routine's parameters.
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <type_traits>
#include <utility>

#include "host/engine/derivative_form.h"

namespace tower {

/// Reals with their derivatives, in the host's layout. Without directions there are only the values.
template <class Word>
struct Active {
    Word* values = nullptr;
    Word* derivatives = nullptr;
    Int leading = 0;

    /// Returns the part of the array from word `k` on.
    Active from(Int k) const { return {values + (k - 1), derivatives + (k - 1) * leading, leading}; }
    Word& operator[](Int k) const { return values[k - 1]; }
    operator Active<const Word>() const requires(!std::is_const_v<Word>) { return {values, derivatives, leading}; }
};

/// Constants for an argument that needs derivatives, which are 0: one value, or one for each panel of a tray.
inline Active<const Real> constant(const Real& first) {
    static constexpr std::array<Real, 4 * maxDirections> none{};
    return {&first, none.data(), maxDirections};
}

namespace hostCall {

/// The compared properties of an argument. All arguments are passed by address, so two swapped reals aren't
/// noticed.
struct Kind {
    bool real = false, writable = false;
};

template <class Word>
constexpr Kind kindOfWord() {
    using Plain = std::remove_const_t<Word>;
    static_assert(std::is_same_v<Plain, Real> ||
                  (std::is_convertible_v<Plain, Int> && sizeof(Plain) == sizeof(Int)));
    return {std::is_same_v<Plain, Real>, !std::is_const_v<Word>};
}
template <class Argument>
using WordOf =
    std::conditional_t<std::is_pointer_v<std::decay_t<Argument>>, std::remove_pointer_t<std::decay_t<Argument>>,
                       std::remove_reference_t<Argument>>;

template <class Argument>
constexpr bool isActive = requires(Argument a) {
    a.derivatives;
};

template <bool derivativeForm, class Argument>
constexpr void addKinds(Kind*& next) {
    if constexpr (isActive<Argument>) {
        *next++ = kindOfWord<std::remove_pointer_t<decltype(std::decay_t<Argument>::values)>>();
        if (!derivativeForm) return;
        next[0] = next[-1];
        next[1] = kindOfWord<const Int>();
        next += 2;
    } else {
        *next++ = kindOfWord<WordOf<Argument>>();
    }
}

template <bool derivativeForm, class... Arguments, std::size_t n>
constexpr bool fits(const std::array<Kind, n>& wanted) {
    std::array<Kind, 3 * sizeof...(Arguments)> given{};
    Kind* next = given.data();
    (addKinds<derivativeForm, Arguments>(next), ...);
    return std::equal(wanted.begin(), wanted.end(), given.data(), next,
                      [](Kind w, Kind g) { return w.real == g.real && (g.writable || !w.writable); });
}

template <bool derivativeForm, class Argument>
[[gnu::always_inline]] inline void addAddresses(const void**& next, const Argument& argument) {
    if constexpr (isActive<Argument>) {
        *next++ = argument.values;
        if constexpr (derivativeForm) {
            *next++ = argument.derivatives;
            *next++ = &argument.leading;
        }
    } else if constexpr (std::is_pointer_v<Argument>) {
        *next++ = argument;
    } else {
        *next++ = &argument;
    }
}

template <class Parameter>
[[gnu::always_inline]] inline Parameter at(const void* address) {
    auto* word = static_cast<WordOf<Parameter>*>(const_cast<void*>(address));
    if constexpr (std::is_pointer_v<Parameter>)
        return word;
    else
        return *word;
}

template <bool derivativeForm, class... Parameters, class... Arguments>
void invoke(void (&routine)(Parameters...), Arguments&&... arguments) {
    static_assert(fits<derivativeForm, Arguments...>(std::array{kindOfWord<WordOf<Parameters>>()...}),
                  "the arguments are not those of the host's routine");
    const void* addresses[sizeof...(Parameters)];
    const void** next = addresses;
    (addAddresses<derivativeForm>(next, arguments), ...);
    [&]<std::size_t... i>(std::index_sequence<i...>) {
        routine(at<Parameters>(addresses[i])...);
    }
    (std::index_sequence_for<Parameters...>{});
}

}  // namespace hostCall
}  // namespace tower
