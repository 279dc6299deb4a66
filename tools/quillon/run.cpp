#include "tools/quillon/run.h"

#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <optional>

#include "tools/quillon/line.h"
#include "tools/quillon/text.h"

namespace fs = std::filesystem;

namespace {

bool passes_filter(std::string_view name, std::string_view filter) {
    if (filter == "*.*") return true;
    size_t dot = name.rfind('.');
    return dot != name.npos && filter.find(name.substr(dot)) != filter.npos;
}

std::optional<std::vector<std::string>> read_lines(const fs::path& path) try {
    // Throws for all but regular files: opening a pipe would hold the host up for ever.
    std::string text(fs::file_size(path), '\0');
    if (!std::ifstream(path, std::ios::binary).read(text.data(), std::ssize(text))) return std::nullopt;
    return patch_split_lines(text);
} catch (const std::exception&) {
    return std::nullopt;
}

void apply_file(PatchRun& run, const fs::path& path) {
    run.file_name = path.filename();
    std::optional<std::vector<std::string>> lines = read_lines(path);
    if (!lines) return patch_log("Could not read batch file \"" + run.file_name + "\".", run.log_path);
    run.lines = std::move(*lines);
    run.offset = 0;
    for (size_t index = 0; index < run.lines.size(); index++) patch_apply_line(run, index);
}

}  // namespace

void patch_main(const fs::path& base_folder, uintptr_t load_base) {
    PatchRun run{load_base, base_folder / "Quillon.log"};
    fs::path batch_folder = base_folder / "Quillon_in";
    std::error_code ignored;
    fs::create_directory(batch_folder, ignored);
    unlink(run.log_path.c_str());

    std::vector<std::string> files;
    patch_find_files(batch_folder, ".txt", files);
    std::ranges::sort(files, {}, [](const std::string& path) { return std::pair(patch_lower(path), path); });
    if (files.empty()) patch_log("No batch files detected. Check \"Quillon_in\" folder.", run.log_path);
    for (const std::string& path : files) apply_file(run, path);
}

void patch_find_files(const fs::path& folder, std::string_view filter, std::vector<std::string>& files) {
    std::vector<fs::path> subfolders;
    std::error_code error;
    for (fs::directory_iterator item(folder, error), end; !error && item != end; item.increment(error)) {
        std::string name = item->path().filename();
        std::error_code unreadable;  // shows when the file is read
        if (!item->is_directory(unreadable)) {
            if (passes_filter(name, filter)) files.push_back(item->path());
        } else if (!name.starts_with('.') && !item->is_symlink(unreadable)) {
            subfolders.push_back(item->path());
        }
    }
    for (const fs::path& subfolder : subfolders) patch_find_files(subfolder, filter, files);
}

void patch_log(const std::string& text, const fs::path& log_path) {
    std::ofstream log(log_path, std::ios::binary | std::ios::app);
    log << text << "\r\n";
    log.close();
    if (!log) throw std::runtime_error("can't write " + log_path.string());
}
