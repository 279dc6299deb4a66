// arcsmith beside tar on 10,000 files of 20 KB, and its own memory at two sizes of data. Works in $TMPDIR.
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "bench/timing.h"

namespace fs = std::filesystem;

namespace {

// The file count stays the same for both memory measurements; only the size of a file changes.
constexpr int FILE_COUNT = 10'000;
constexpr size_t FILE_SIZE = 20 * 1024;
constexpr int RUNS = 5;

using Command = std::vector<const char*>;

const Command PACK = {ARCSMITH_PROGRAM, "e", "packed", "in"};
const Command DUMP = {ARCSMITH_PROGRAM, "d", "packed", "out"};

// The two commands and a time for each run of them. Both contenders write "packed" and fill "out",
// so clear_output serves either.
struct Contender {
    std::string name;
    Command pack, dump;
    std::vector<double> pack_ms, dump_ms;
};

// Opening a stream empties an existing file, and the names depend only on the number. A second
// call with another size therefore replaces the whole input.
void make_input(size_t file_size) {
    fs::create_directory("in");
    std::string data(file_size, 'x');
    for (int i = 0; i < FILE_COUNT; i++) std::ofstream("in/" + std::to_string(i) + ".bin") << data;
}

// Also waits for the disk, so that no run pays for the one before.
void clear_output() {
    // Neither removal minds a missing path, so the first run needs no special case.
    fs::remove("packed");
    fs::remove_all("out");
    fs::create_directory("out");
    int here = open(".", O_RDONLY);
    syncfs(here);
    close(here);
}

// Takes the command by value because the argument list must end in a null pointer. The child has
// to be collected with has_ended. Only its standard output is silenced; its error messages still
// appear.
pid_t start(Command command) {
    command.push_back(nullptr);
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    posix_spawn_file_actions_addopen(&quiet, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    pid_t child = 0;
    // Looks the program up in PATH, which "tar" needs, and returns the error number instead of
    // setting errno.
    int error = posix_spawnp(&child, command[0], &quiet, nullptr, const_cast<char**>(command.data()), environ);
    posix_spawn_file_actions_destroy(&quiet);
    if (error) throw std::runtime_error(std::string("cannot start ") + command[0]);
    return child;
}

// With 0 as options this blocks until the child ends; with WNOHANG it answers false while the
// child still runs.
bool has_ended(pid_t child, int wait_options) {
    int status = 0;
    if (waitpid(child, &status, wait_options) == 0) return false;
    if (status != 0) throw std::runtime_error("a run failed");
    return true;
}

double time_ms(const Command& command) {
    return bench_time(1, [&] { has_ended(start(command), 0); }).median_ms;
}

// Samples the process every millisecond, so a shorter peak can go unseen. RssAnon leaves out pages
// that are backed by files, such as a mapped archive.
long peak_anonymous_kb(const Command& command) {
    long peak = 0;
    for (pid_t child = start(command); !has_ended(child, WNOHANG); usleep(1000)) {
        std::ifstream status("/proc/" + std::to_string(child) + "/status");
        for (std::string line; std::getline(status, line);) {
            long kb = 0;
            if (std::sscanf(line.c_str(), "RssAnon: %ld", &kb) == 1) peak = std::max(peak, kb);
        }
    }
    return peak;
}

// Sorts its own copy of the times. Of five runs, index 2 is the median and the last is the worst.
double print_median(const std::string& what, std::vector<double> times) {
    std::ranges::sort(times);
    Timing timing{times[times.size() / 2], times.back()};
    bench_print(what.c_str(), timing);
    return timing.median_ms;
}

double print_times(const Contender& contender) {
    double pack = print_median(contender.name + ": pack", contender.pack_ms);
    return pack + print_median(contender.name + ": dump", contender.dump_ms);
}

void compare_with_tar() {
    make_input(FILE_SIZE);
    Contender arcsmith{"arcsmith", PACK, DUMP};
    Contender tar{"tar", {"tar", "cf", "packed", "-C", "in", "."}, {"tar", "xf", "packed", "-C", "out"}};
    // The contenders take turns, so a slow spell of the machine falls on both. Each dump reads
    // what the pack just before it wrote, which is why the output is cleared only once a turn.
    for (int run = 0; run < RUNS; run++) {
        for (Contender* contender : {&arcsmith, &tar}) {
            clear_output();
            contender->pack_ms.push_back(time_ms(contender->pack));
            contender->dump_ms.push_back(time_ms(contender->dump));
        }
    }
    double ours = print_times(arcsmith);
    std::printf("pack and dump take %.2f times tar's time (at most 1.5)\n", ours / print_times(tar));
}

// Ten times the data, about 20 MB and then 200 MB, shows whether the program's memory grows with
// its input.
void measure_memory(size_t file_size) {
    make_input(file_size);
    clear_output();
    long pack = peak_anonymous_kb(PACK);
    long dump = peak_anonymous_kb(DUMP);
    std::printf("own memory with files of %2zu KB: pack %ld KB, dump %ld KB\n", file_size / 1024, pack, dump);
}

}  // namespace

int main() {
    std::string folder = fs::temp_directory_path() / "velmora-bench-XXXXXX";
    // Replaces the X's inside the string itself, so the folder has its real name from here on. All
    // other paths are relative to it.
    if (!mkdtemp(folder.data())) return 1;
    fs::current_path(folder);
    compare_with_tar();
    measure_memory(FILE_SIZE / 10);
    measure_memory(FILE_SIZE);
    fs::remove_all(folder);
}
