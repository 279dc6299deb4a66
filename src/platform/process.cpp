#include "platform/process.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <fstream>
#include <sstream>

std::string process_program_folder() {
    std::error_code error;
    std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", error);
    return error ? "./" : program.remove_filename().string();
}

std::optional<uint64_t> process_free_memory() {
    std::ifstream figures("/proc/meminfo");
    std::optional<uint64_t> available;
    uint64_t swap = 0;
    for (std::string line; std::getline(figures, line);) {
        std::string name;
        uint64_t kilobytes = 0;
        std::istringstream(line) >> name >> kilobytes;
        if (name == "MemAvailable:") available = kilobytes;
        if (name == "SwapFree:") swap = kilobytes;
    }
    if (!available) return std::nullopt;
    return (*available + swap) * 1024;
}

std::optional<int> process_run_and_wait(const std::string& file, const std::vector<std::string>& arguments) {
    std::vector<char*> words{const_cast<char*>(file.c_str())};
    for (const std::string& argument : arguments) words.push_back(const_cast<char*>(argument.c_str()));
    words.push_back(nullptr);

    pid_t child;
    if (posix_spawn(&child, file.c_str(), nullptr, nullptr, words.data(), environ) != 0) return std::nullopt;
    int status;
    while (waitpid(child, &status, 0) < 0)
        if (errno != EINTR) return std::nullopt;
    if (!WIFEXITED(status)) return std::nullopt;
    return WEXITSTATUS(status);
}
