// Runs the project's programs the way a person does: from a shell.
#pragma once

#include <filesystem>
#include <string>

struct ShellResult {
    int status = 0;      // 128 + the signal for a program that was killed
    std::string output;  // standard output only
};

// The script runs in `folder` and finds the programs of the build by name.
ShellResult run_shell(const std::filesystem::path& folder, const std::string& script);

// From here on, file permissions hold for the programs that this test starts, even when it runs as root.
void obey_file_permissions();
