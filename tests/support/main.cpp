// Every test program starts here. Wherever it is started, what it leaves in its current folder (the engine's log, for
// one) lands in the build folder.
#include <gtest/gtest.h>

#include "tests/support/files.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    std::filesystem::current_path(build_path("tests"));
    return RUN_ALL_TESTS();
}
