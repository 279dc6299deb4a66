#include "platform/disk.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <filesystem>

#include "platform/path.h"

namespace {

DiskFile open_resolved(const std::string& path, int flags) {
    DiskFile file;
    file.descriptor = open(path.c_str(), flags | O_CLOEXEC, 0666);
    return file;
}

// Makes a rename last. File systems that can't do this say EINVAL, and there is nothing more to be done for them.
bool flush_folder(const std::string& folder) {
    DiskFile file = open_resolved(folder, O_RDONLY | O_DIRECTORY);
    return file.is_open() && (fsync(file.descriptor) == 0 || errno == EINVAL);
}

}  // namespace

DiskFile& DiskFile::operator=(DiskFile&& other) noexcept {
    std::swap(descriptor, other.descriptor);
    return *this;
}

DiskFile::~DiskFile() { disk_close(*this); }

DiskFile disk_open(std::string_view path, DiskMode mode) {
    int flags = mode == DiskMode::Read ? O_RDONLY : O_RDWR | O_CREAT;
    if (mode == DiskMode::Create) flags |= O_TRUNC;
    DiskFile file = open_resolved(path_resolve(path), flags | O_NONBLOCK);  // or a pipe would wait for a writer
    struct stat facts;
    if (file.is_open() && (fstat(file.descriptor, &facts) != 0 || !S_ISREG(facts.st_mode))) return {};
    return file;
}

bool disk_close(DiskFile& file) { return !file.is_open() || close(std::exchange(file.descriptor, -1)) == 0; }

int64_t disk_size(const DiskFile& file) {
    struct stat facts;
    return fstat(file.descriptor, &facts) == 0 ? facts.st_size : -1;
}

int64_t disk_read_at(const DiskFile& file, uint64_t position, std::span<uint8_t> out) {
    size_t done = 0;
    while (done < out.size()) {
        ssize_t count = pread(file.descriptor, out.data() + done, out.size() - done, position + done);
        if (count == 0) break;
        if (count < 0 && errno != EINTR) return -1;
        if (count > 0) done += count;
    }
    return done;
}

bool disk_write_at(const DiskFile& file, uint64_t position, ByteView data) {
    size_t done = 0;
    while (done < data.size()) {
        ssize_t count = pwrite(file.descriptor, data.data() + done, data.size() - done, position + done);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        done += count;
    }
    return true;
}

DiskContents disk_load(std::string_view path, size_t most_bytes) {
    DiskFile file = disk_open(path, DiskMode::Read);
    if (!file.is_open()) {
        struct stat facts;
        bool missing = lstat(path_resolve(path).c_str(), &facts) != 0 && errno == ENOENT;
        return {missing ? DiskStatus::Missing : DiskStatus::Unreadable};
    }
    int64_t size = disk_size(file);
    if (size < 0 || size_t(size) > most_bytes) return {DiskStatus::Unreadable};
    Bytes bytes(size);
    if (disk_read_at(file, 0, bytes) != size) return {DiskStatus::Unreadable};
    return {DiskStatus::Read, std::move(bytes)};
}

bool disk_append(std::string_view path, std::string_view text) {
    DiskFile file = open_resolved(path_resolve(path), O_WRONLY | O_CREAT | O_APPEND);
    return file.is_open() && write(file.descriptor, text.data(), text.size()) == std::ssize(text) && disk_close(file);
}

bool disk_replace(std::string_view path, ByteView data) {
    std::error_code error;
    std::filesystem::path target = std::filesystem::weakly_canonical(path_resolve(path), error);  // a link stays one
    if (error) return false;
    struct stat old;
    bool had_old = stat(target.c_str(), &old) == 0;
    if (had_old && !(S_ISREG(old.st_mode) && path_is_writable(path))) return false;

    std::signal(SIGXFSZ, SIG_IGN);  // a limit on file sizes is to fail the write, not to end the process
    std::string temporary = target.string() + ".tmp";
    unlink(temporary.c_str());  // left by a crash
    DiskFile file = open_resolved(temporary, O_WRONLY | O_CREAT | O_EXCL);
    if (!file.is_open()) return false;
    if (had_old) fchmod(file.descriptor, old.st_mode & 0777);
    bool written = disk_write_at(file, 0, data) && fsync(file.descriptor) == 0 && disk_close(file);
    if (!written || rename(temporary.c_str(), target.c_str()) != 0) {
        unlink(temporary.c_str());
        return false;
    }
    if (!had_old) flush_folder(target.parent_path().parent_path());  // the folder may be as new as the file
    return flush_folder(target.parent_path());
}

DiskFile disk_lock_folder(std::string_view folder) {
    DiskFile file = open_resolved(path_resolve(folder), O_RDONLY | O_DIRECTORY);
    while (file.is_open() && flock(file.descriptor, LOCK_EX) != 0 && errno == EINTR) continue;
    return file;
}
