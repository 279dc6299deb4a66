#include "platform/library.h"

#include <dlfcn.h>

#include "platform/path.h"

void LibraryCloser::operator()(void* handle) const { dlclose(handle); }

SharedLibrary library_load(const std::string& path) {
    // The code stays mapped after the handle is closed: objects that the library made may be held until the exit.
    return SharedLibrary(dlopen(path_resolve(path).c_str(), RTLD_NOW | RTLD_LOCAL | RTLD_NODELETE));
}

void* library_symbol(const SharedLibrary& library, const char* name) {
    return library ? dlsym(library.get(), name) : nullptr;
}
