/*
 * Opens the shared library of tower routines at run time and looks up its exports by name, through
 * one set of small wrappers for Windows and another for systems with dlfcn. The constructor
 * obtains the handle first; the members that hold routine addresses are then initialised through
 * find(), so handle_ has to stay declared before them. A failed open or lookup becomes a
 * std::runtime_error. The destructor unloads the library, after which the stored addresses must
 * not be called.
 */
#include "devhost/library.h"

#include <filesystem>
#include <stdexcept>

#if defined(_WIN32)
#include <windows.h>
#else
#include <dlfcn.h>
#endif

namespace devhost {

namespace {

#if defined(_WIN32)

std::filesystem::path besideDevhost(const char* name) {
    HMODULE self = nullptr;
    // The function's own address identifies the module that contains it, which need not be the
    // executable. The reference count stays unchanged, so self needs no FreeLibrary.
    GetModuleHandleExA(GET_MODULE_HANDLE_EX_FLAG_FROM_ADDRESS | GET_MODULE_HANDLE_EX_FLAG_UNCHANGED_REFCOUNT,
                       reinterpret_cast<LPCSTR>(&besideDevhost), &self);
    char path[MAX_PATH] = {};
    GetModuleFileNameA(self, path, MAX_PATH);
    return std::filesystem::path(path).parent_path() / name;
}
constexpr const char* libraryName = "towermod.dll";
void* open(const std::string& file) {
    return reinterpret_cast<void*>(LoadLibraryA(file.c_str()));
}
void close(void* handle) {
    FreeLibrary(reinterpret_cast<HMODULE>(handle));
}
void* address(void* handle, const char* name) {
    return reinterpret_cast<void*>(GetProcAddress(reinterpret_cast<HMODULE>(handle), name));
}
std::string reason() {
    return "system error " + std::to_string(GetLastError());
}

#else

std::filesystem::path besideDevhost(const char* name) {
    Dl_info self{};
    dladdr(reinterpret_cast<void*>(&besideDevhost), &self);
    return std::filesystem::path(self.dli_fname ? self.dli_fname : "").parent_path() / name;
}
constexpr const char* libraryName = "libtowermod.so";
void* open(const std::string& file) {
    // RTLD_NOW makes an unresolved function fail here instead of at its first call.
    return dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
}
void close(void* handle) {
    dlclose(handle);
}
void* address(void* handle, const char* name) {
    return dlsym(handle, name);
}
std::string reason() {
    // dlerror() clears its message when it returns it, so a second call could give null.
    const char* text = dlerror();
    return text ? text : "unknown reason";
}

#endif

void* openLibrary(const std::string& file) {
    void* handle = nullptr;
    if (file.empty()) {
        const auto neighbour = besideDevhost(libraryName);
        handle = open(std::filesystem::exists(neighbour) ? neighbour.string() : std::string(libraryName));
    } else {
        handle = open(file);
    }
    if (!handle) throw std::runtime_error("the tower library can't be loaded: " + reason());
    return handle;
}

}  // namespace

Library::Library(const std::string& file) : handle_(openLibrary(file)) {}

Library::~Library() {
    close(handle_);
}

void* Library::find(const char* name) {
    void* found = address(handle_, name);
    if (!found) throw std::runtime_error("the tower library does not export " + std::string(name));
    return found;
}

}  // namespace devhost
