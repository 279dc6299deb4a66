// The file system as arcsmith needs it. Whatever fails throws a Message with the system's error.
#pragma once

#include <sys/types.h>

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "platform/bytes.h"

// Equal for all names and links of one file.
struct FileId {
    dev_t device = 0;
    ino_t inode = 0;

    bool operator==(const FileId&) const = default;
};

struct FileInfo {
    FileId id;
    uint64_t size = 0;
    mode_t permissions = 0;
};

// Follows links. None when nothing has that name; throws for anything but a regular file.
std::optional<FileInfo> arc_find_file(const std::string& path);

// As arc_find_file, for a file that must be there and be readable.
FileInfo arc_readable_file(const std::string& path);

// Makes the folder that `path` lies in, with its parents. A path that ends in '/' is that folder itself.
void arc_make_folder(const std::filesystem::path& path);

// Sorted by name.
std::vector<std::filesystem::directory_entry> arc_list_folder(const std::string& folder);

// A whole regular file, mapped for reading. An empty file can't be mapped.
class MappedFile {
public:
    explicit MappedFile(const std::string& path);
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;
    ~MappedFile();

    ByteView bytes() const { return bytes_; }

private:
    ByteView bytes_;
};

// A file being written. It is removed again unless finish() succeeds.
class OutputFile {
public:
    // Creates or empties the file, after making the folders on its way.
    static OutputFile create(const std::string& path);
    // Writes under a temporary name beside `path`; finish() swaps the complete file in, in one step.
    static OutputFile replace(const std::string& path);

    OutputFile(const OutputFile&) = delete;
    OutputFile& operator=(const OutputFile&) = delete;
    ~OutputFile();

    void write(ByteView bytes);
    // Appends a part of another file, which never passes through our own memory.
    void copy(const std::string& source, uint64_t offset, size_t size);
    void finish();

private:
    struct Replaced {
        std::string path;
        mode_t permissions = 0;
    };

    OutputFile(int descriptor, std::string path, std::optional<Replaced> replaced);
    void flush_early(size_t written);

    int descriptor_;
    std::string path_;
    std::optional<Replaced> replaced_;
    size_t unflushed_ = 0;
    bool finished_ = false;
};
