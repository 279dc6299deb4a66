/*
 * Appends three lines for each noted open: the mode, the current folder and the path. A note is
 * written only while the switch is on and a log file has been started; the mutex guards the file's
 * name and keeps notes from mixing.
 */
#include "engine/file_log.h"

#include <atomic>
#include <mutex>

#include "engine/log.h"
#include "platform/disk.h"
#include "platform/path.h"

namespace {

// Indexed by the value of FileMode, so the order must match the enum.
constexpr const char* MODE_WORDS[] = {"READ", "READ TEXT", "WRITE", "CREATE"};

std::atomic<bool> enabled = false;
std::mutex log_mutex;
std::string log_file;  // empty: not started

}  // namespace

bool file_open_log_start(std::string_view log_path) {
    std::lock_guard lock(log_mutex);
    enabled = disk_open(log_path, DiskMode::Create).is_open();
    // Resolved once at the start, since the current folder may change between notes.
    log_file = enabled ? path_resolve(log_path) : "";
    return enabled;
}

void file_open_log_stop() {
    std::lock_guard lock(log_mutex);
    enabled = false;
    log_file.clear();
}

bool file_open_log_enabled() { return enabled; }

void file_open_log_set_enabled(bool on) { enabled = on; }

void file_open_log_note(FileMode mode, std::string_view path) {
    // Tested before locking, so that opens don't wait for the mutex while the log is off.
    if (!enabled) return;
    std::lock_guard lock(log_mutex);
    // file_open_log_set_enabled can switch the log on without a start, or after a stop.
    if (log_file.empty()) return;
    disk_append(log_file, eng_format("%s \n%s \n%s \n", MODE_WORDS[static_cast<int>(mode)], path_folder().c_str(),
                                     std::string(path).c_str()));
}
