// No exception leaves the library: the host is no C++ program, and would die of it. Every export that allocates
// or prints runs its body through guarded().
//
//     void TOWR_EXAMPLE(Int* status, ...) {
//         guarded("EXAMPL", [&] { ... }, [&] { *status = failed; });
//     }
//
// Whatever the body holds of the host (pool blocks, property brackets) belongs to objects that give it back.
#pragma once

#include <exception>
#include <new>
#include <string_view>

namespace tower {

/// The message of a call that could not go on. It needs no memory.
void tellBrokenOff(std::string_view routine, std::string_view reason) noexcept;

/// When `body` throws, the engineer gets a message and `fail` makes the outcome a failure; it must not allocate.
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
