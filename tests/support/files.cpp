#include "tests/support/files.h"

#include <cstdlib>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

TempFolder::TempFolder() {
    std::string pattern = fs::temp_directory_path() / "velmora-XXXXXX";
    if (!mkdtemp(pattern.data())) throw std::runtime_error("cannot make " + pattern);
    path_ = pattern;
}

TempFolder::~TempFolder() {
    std::error_code ignored;
    fs::remove_all(path_, ignored);
}

void write_file(const fs::path& path, std::string_view text) {
    if (path.has_parent_path()) fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    if (!file.write(text.data(), std::ssize(text)).flush()) throw std::runtime_error("cannot write " + path.string());
}

void write_file(const fs::path& path, std::span<const uint8_t> bytes) {
    write_file(path, std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
}

std::string read_text(const fs::path& path) {
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
}

sample::Bytes read_file(const fs::path& path) { return sample::bytes_of(read_text(path)); }

fs::path build_path(std::string_view name) { return fs::path(VELMORA_BUILD_DIR) / name; }
