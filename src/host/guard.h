// Exceptions must not leave the library: the host isn't a C++ program, and an exception would end it. Every
// exported routine that allocates or prints runs its body through guarded().
//
//     void TOWR_EXAMPLE(Int* status, ...) {
//         guarded("EXAMPL", [&] { ... }, [&] { *status = failed; });
//     }
//
// Resources of the host that the body uses (pool blocks, property brackets) belong to objects that release them.
#pragma once

#include <exception>
#include <new>
#include <string_view>

namespace tower {

/// Issues the message of a call that ended early, without allocating memory.
void tellBrokenOff(std::string_view routine, std::string_view reason) noexcept;

/// Runs `body`. If it throws, the engineer gets a message, and `fail` reports the failure; `fail` must not
/// allocate.
template <class Body, class Fail>
void guarded(std::string_view routine, Body&& body, Fail&& fail) noexcept {
    try {
        return body();
    } catch (const std::bad_alloc&) {
        tellBrokenOff(routine, "NOT ENOUGH MEMORY.");
    } catch (const std::exception& error) {
        tellBrokenOff(routine, error.what());
    } catch (...) {
        tellBrokenOff(routine, "UNKNOWN ERROR.");
    }
    fail();
}

}  // namespace tower
