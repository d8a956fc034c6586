// Stands in for operator new in a copy of the library (tests/CMakeLists.txt has the linker do it).
#include <cstddef>
#include <new>

#include "devhost/host/answers.h"

extern "C" void* REAL_NEW(std::size_t bytes);

extern "C" void* WRAPPED_NEW(std::size_t bytes) {
    if (--devhost::answers().failingAllocation == 0) throw std::bad_alloc();
    return REAL_NEW(bytes);
}

#if defined(_WIN32)
// The runtime is part of the DLL, so its own requests would be counted too. A stable sort asks for room in this
// way, and rightly goes on without it.
void* operator new(std::size_t bytes, const std::nothrow_t&) noexcept {
    return REAL_NEW(bytes);
}
#endif
