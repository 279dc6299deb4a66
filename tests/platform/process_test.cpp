/*
 * Checks that a child process gets its arguments unchanged and that a library's exports are found
 * by name.
 */
#include "platform/process.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <zlib.h>

#include "platform/library.h"

TEST(Process, ArgumentsArriveAsTheyAreAndOnlyAnExitGivesACode) {
    // The shell takes "name" as $0, so $# is 2 unless the argument with spaces is split.
    EXPECT_EQ(process_run_and_wait("/bin/sh", {"-c", "exit $#", "name", "one; still one", "two"}), 2);
    EXPECT_FALSE(process_run_and_wait("/bin/sh", {"-c", "kill -9 $$"}));
    EXPECT_FALSE(process_run_and_wait("true"));  // no search
}

TEST(Library, GivesItsExports) {
    Dl_info zlib;
    // Finds the file of the zlib already loaded, so both addresses must agree.
    ASSERT_TRUE(dladdr(zlibVersion(), &zlib));
    SharedLibrary library = library_load(zlib.dli_fname);
    EXPECT_EQ(library_symbol(library, "zlibVersion"), reinterpret_cast<void*>(zlibVersion));
    EXPECT_EQ(library_symbol(library, "no_such_export"), nullptr);
    EXPECT_FALSE(library_load("/no/such/library.so"));
}
