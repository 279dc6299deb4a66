// Where the library meets its host: the run at load time, and the beep at the first thread.
#include <dlfcn.h>
#include <link.h>
#include <pthread.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>

#include "tools/quillon/run.h"
#include "tools/quillon/text.h"

namespace fs = std::filesystem;

namespace {

enum AttachReason { PROCESS_ATTACH = 1, THREAD_ATTACH = 2 };

std::atomic<bool> beeped = false;

void patch_dll_proc(AttachReason reason) {
    if (reason != THREAD_ATTACH || beeped.exchange(true) || !isatty(STDERR_FILENO)) return;
    [[maybe_unused]] ssize_t written = write(STDERR_FILENO, "\a", 1);
}

// 0 for a host linked at fixed addresses.
uintptr_t host_load_base() {
    uintptr_t base = 0;
    auto take_first = [](dl_phdr_info* program, size_t, void* out) {
        *static_cast<uintptr_t*>(out) = program->dlpi_addr;
        return 1;
    };
    dl_iterate_phdr(take_first, &base);
    return base;
}

// An entry without a folder was looked for along the library path.
bool names_library(const fs::path& entry, const fs::path& library) {
    std::error_code missing;
    return entry == library.filename() || fs::equivalent(entry, library, missing);
}

// The batch is meant for this host, not for the programs that it starts.
void leave_preload_list() {
    const char* variable = std::getenv("LD_PRELOAD");
    Dl_info self;
    if (!variable || !dladdr(&beeped, &self)) return;
    std::string list = variable;
    std::ranges::replace(list, ' ', ':');
    std::string others;
    for (const std::string& entry : patch_split(':', list)) {
        if (entry.empty() || names_library(entry, self.dli_fname)) continue;
        others += others.empty() ? entry : ':' + entry;
    }
    if (others.empty()) {
        unsetenv("LD_PRELOAD");
    } else {
        setenv("LD_PRELOAD", others.c_str(), 1);
    }
}

[[gnu::constructor]] void on_load() {
    int host_errno = errno;
    try {
        patch_dll_proc(PROCESS_ATTACH);
        leave_preload_list();
        patch_main(fs::read_symlink("/proc/self/exe").parent_path(), host_load_base());
    } catch (...) {
        // There is no log to tell, and the host must start all the same.
    }
    errno = host_errno;
}

}  // namespace

// Stands in front of the system's own when the library is preloaded.
extern "C" [[gnu::visibility("default")]] int pthread_create(pthread_t* thread, const pthread_attr_t* attributes,
                                                             void* (*start)(void*), void* argument) noexcept {
    static const auto next = reinterpret_cast<decltype(&pthread_create)>(dlsym(RTLD_NEXT, "pthread_create"));
    int error = next(thread, attributes, start, argument);
    if (error == 0) patch_dll_proc(THREAD_ATTACH);
    return error;
}
