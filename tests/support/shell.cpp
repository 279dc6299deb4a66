#include "tests/support/shell.h"

#include <linux/capability.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <cstdio>

#include "tests/support/files.h"

ShellResult run_shell(const std::filesystem::path& folder, const std::string& script) {
    // By variables, since a name may hold any sign that means something to the shell.
    setenv("TEST_FOLDER", folder.c_str(), true);
    setenv("PROGRAMS", build_path("bin").c_str(), true);
    const std::string setup = R"(cd "$TEST_FOLDER" || exit; PATH="$PROGRAMS:$PATH"; )";
    FILE* pipe = popen((setup + script).c_str(), "r");
    if (!pipe) throw std::runtime_error("cannot run " + script);
    ShellResult result;
    char block[4096];
    while (size_t size = std::fread(block, 1, sizeof block, pipe)) result.output.append(block, size);
    int status = pclose(pipe);
    result.status = WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
    return result;
}

void obey_file_permissions() {
    // Fails for other users, who have nothing to give up.
    prctl(PR_CAPBSET_DROP, CAP_DAC_OVERRIDE);
    prctl(PR_CAPBSET_DROP, CAP_DAC_READ_SEARCH);
}
