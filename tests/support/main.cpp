// Every test program starts here. Wherever it is started, what it leaves in its current folder (the engine's log, for
// one) lands in the build folder.
#include <gtest/gtest.h>

#include <cstdlib>

#include "tests/support/files.h"

// This compiler's leak check misjudges, about once in a thousand runs, where the thread-local data of a library that
// was loaded later (the OpenGL driver) lie, and crashes on them. It finds them by their allocation all the same.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    // The tests run unseen everywhere. With a display named, SDL also loads the message bus, which leaks.
    for (const char* display : {"DISPLAY", "WAYLAND_DISPLAY"}) unsetenv(display);
    std::filesystem::current_path(build_path("tests"));
    return RUN_ALL_TESTS();
}
