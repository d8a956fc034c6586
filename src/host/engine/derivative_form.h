// Declares a routine of the host together with its derivative form.
//
// G_NAME has the number of directions as its first argument, then the arguments of NAME, each active one followed
// by its derivatives and their leading dimension: direction d of element k of `a` is g_a[(k - 1) * ldg_a + d - 1].
// It returns the values of NAME and, for every active result, its derivatives in these directions (forward-mode
// differentiation). So both forms have one argument list, NAME_ARGUMENTS(IN, OUT), in which IN and OUT mark the
// active arguments.
#pragma once

#include "host/types.h"

namespace tower {
/// The maximum number of directions in one call of a derivative form.
constexpr Int maxDirections = 100;
}  // namespace tower

#define HOST_PLAIN(Type, name) Type name
#define HOST_SEEDED(Type, name) Type name, const Real *g_##name, const Int &ldg_##name
#define HOST_DERIVED(Type, name) Type name, Real *g_##name, const Int &ldg_##name

#define HOST_VALUE_FORM(NAME) NAME(NAME##_ARGUMENTS(HOST_PLAIN, HOST_PLAIN))
#define HOST_DERIVATIVE_FORM(NAME) G_##NAME(const Int& directions, NAME##_ARGUMENTS(HOST_SEEDED, HOST_DERIVED))
