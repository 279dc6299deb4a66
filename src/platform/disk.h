// Files on the disk, read and written by offset. Every name goes through path_resolve. Nothing here logs.
#pragma once

#include <string_view>
#include <utility>

#include "platform/bytes.h"

enum class DiskMode {
    Read,
    Write,   // also reads; made when missing
    Create,  // as Write, and emptied
};

// Closes with its end.
struct DiskFile {
    int descriptor = -1;

    DiskFile() = default;
    DiskFile(DiskFile&& other) noexcept : descriptor(std::exchange(other.descriptor, -1)) {}
    DiskFile& operator=(DiskFile&& other) noexcept;
    ~DiskFile();

    bool is_open() const { return descriptor >= 0; }
};

DiskFile disk_open(std::string_view path, DiskMode mode);  // only a regular file
bool disk_close(DiskFile& file);                           // false when written data may have been lost
int64_t disk_size(const DiskFile& file);                   // or -1

// The count, which is short only at the file's end, or -1. Any thread may read at any time.
int64_t disk_read_at(const DiskFile& file, uint64_t position, std::span<uint8_t> out);
bool disk_write_at(const DiskFile& file, uint64_t position, ByteView data);

enum class DiskStatus { Read, Missing, Unreadable };
struct DiskContents {
    DiskStatus status = DiskStatus::Unreadable;
    Bytes bytes;
};

// For those to whom it matters why there is nothing: only a missing file may be made anew without loss.
// A file of more than `most_bytes` counts as unreadable.
DiskContents disk_load(std::string_view path, size_t most_bytes);

bool disk_append(std::string_view path, std::string_view text);

// Writes "<path>.tmp", flushes it and renames it over the file as it is spelled on the disk. Refuses a protected file.
bool disk_replace(std::string_view path, ByteView data);

// Waits until no other process holds the folder, and holds it for as long as the result lives. Where there are no such
// locks it does nothing.
[[nodiscard]] DiskFile disk_lock_folder(std::string_view folder);
