// Part of every benchmark: wherever it is started, what it leaves in its current folder (the engine's log, for one)
// lands in the build folder.
#include <filesystem>

[[maybe_unused]] static const bool moved = [] {
    std::filesystem::create_directories(BENCH_FOLDER);
    std::filesystem::current_path(BENCH_FOLDER);
    return true;
}();
