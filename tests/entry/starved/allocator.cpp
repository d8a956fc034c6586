// Stands in for operator new in a copy of the library (tests/CMakeLists.txt has the linker do it).
#include <cstddef>
#include <new>

#include "devhost/host/answers.h"

extern "C" void* REAL_NEW(std::size_t bytes);

extern "C" void* WRAPPED_NEW(std::size_t bytes) {
    if (--devhost::answers().failingAllocation == 0) throw std::bad_alloc();
    return REAL_NEW(bytes);
}
