// The one way to files, loose or inside an archive. Failures are logged and answered, never thrown.
// Paths may use either separator and any letter case.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/bytes.h"

enum class FileMode { Read, ReadText, Write, Create };

// Gives the name to open in place of `path`.
using FileNameHook = std::string (*)(std::string_view path);

struct FileOpenOptions {
    FileMode mode = FileMode::Read;
    bool in_archive = false;
    int slot = 0;
    FileNameHook name_hook = nullptr;
};

constexpr FileOpenOptions file_in_archive(int slot) { return {.in_archive = true, .slot = slot}; }

struct FileHandle;
struct FileCloser {
    void operator()(FileHandle* file) const;
};
using File = std::unique_ptr<FileHandle, FileCloser>;

File file_open(const FileOpenOptions& options, std::string_view path);           // null on failure
bool file_read(std::span<uint8_t> out, FileHandle& file);                        // all of it, or false
bool file_read_at(uint64_t position, std::span<uint8_t> out, FileHandle& file);  // keeps the position; for any thread
int64_t file_read_some(std::span<uint8_t> out, FileHandle& file);                // the count, or -1
bool file_write(ByteView data, FileHandle& file);

// A file in an archive is read straight through: its position is always told as 0, seeking does nothing, and asking
// its length goes back to its start. Use file_read_at there.
int64_t file_length(FileHandle& file);
int64_t file_tell(FileHandle& file);
void file_seek(FileHandle& file, int64_t position);

// Whole files. A file that can't be read gives nothing, and so does an empty one.
std::optional<Bytes> file_load(const FileOpenOptions& options, std::string_view path);
std::optional<Bytes> file_load_whole(std::string_view path);
bool file_save(std::string_view path, ByteView data);

// Whatever happens meanwhile, the file is the old one or the whole new one, and after true the new one is on the disk.
// A write-protected file is refused.
bool file_replace(std::string_view path, ByteView data);

// `length` bytes from `offset` of a loose file; length 0 is the whole file.
std::optional<Bytes> file_cd_read(std::string_view path, uint64_t offset = 0, uint64_t length = 0);
// A loose LZSS file that unpacks to `capacity` bytes at most.
std::optional<Bytes> file_cd_read_lzss(std::string_view path, size_t capacity);

std::string file_strip_ext(std::string_view name);
std::string file_name_with_ext(std::string_view extension, std::string_view name);
std::string file_numbered_name(char letter, int number, std::string_view name);

// ASCII letters compare without regard to case, as all names of the game's data do.
bool names_equal(std::string_view a, std::string_view b);

// Makes `folder` the place where relative names are found, on disk or in an archive, until the end of the scope.
class FolderScope {
public:
    FolderScope(const FileOpenOptions& options, std::string_view folder);
    FolderScope(const FolderScope&) = delete;
    ~FolderScope();

private:
    bool in_archive_;
    std::string saved_;
};

// Names a loaded file, so that its users can share one copy.
struct FileKey {
    uint32_t key_word = 0;
    std::string path;
    std::string folder;
};
FileKey file_key_new(uint32_t key_word, std::string_view path, std::optional<std::string_view> folder = {});
bool file_key_equal(const FileKey& a, const FileKey& b);
