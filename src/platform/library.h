// A shared library that is loaded while the program runs.
#pragma once

#include <memory>
#include <string>

struct LibraryCloser {
    void operator()(void* handle) const;
};
using SharedLibrary = std::unique_ptr<void, LibraryCloser>;

SharedLibrary library_load(const std::string& path);                   // null on failure
void* library_symbol(const SharedLibrary& library, const char* name);  // null when it isn't exported
