// Replaces operator new in a copy of the library (the linker does this, see tests/CMakeLists.txt).
#include <cstddef>
#include <new>

#include "devhost/host/answers.h"

extern "C" void* REAL_NEW(std::size_t bytes);

extern "C" void* WRAPPED_NEW(std::size_t bytes) {
    if (--devhost::answers().failingAllocation == 0) throw std::bad_alloc();
    return REAL_NEW(bytes);
}

#if defined(_WIN32)
// The runtime is part of the DLL, so its own allocations would also count. A stable sort allocates memory with
// this operator, and correctly continues without it.
void* operator new(std::size_t bytes, const std::nothrow_t&) noexcept {
    return REAL_NEW(bytes);
}
#endif
