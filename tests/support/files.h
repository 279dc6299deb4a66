// Real files for tests: a folder that goes away by itself, and whole-file reads and writes.
#pragma once

#include <filesystem>
#include <span>
#include <string>

#include "sample/formats/bytes.h"

class TempFolder {
public:
    TempFolder();
    TempFolder(const TempFolder&) = delete;
    ~TempFolder();

    const std::filesystem::path& path() const { return path_; }
    std::string operator/(std::string_view name) const { return path_ / name; }

private:
    std::filesystem::path path_;
};

// Makes the folders on the way.
void write_file(const std::filesystem::path& path, std::span<const uint8_t> bytes);
void write_file(const std::filesystem::path& path, std::string_view text);

// Empty when the file is missing.
sample::Bytes read_file(const std::filesystem::path& path);
std::string read_text(const std::filesystem::path& path);

// A place below the build folder, such as "bin/arcsmith".
std::filesystem::path build_path(std::string_view name);
