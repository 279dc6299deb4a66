#include "tools/arcsmith/files.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/sendfile.h>
#include <sys/stat.h>
#include <unistd.h>

#include <utility>

#include "tools/arcsmith/message.h"

namespace fs = std::filesystem;

namespace {

constexpr mode_t NEW_FILE_PERMISSIONS = 0666;
constexpr size_t FLUSH_STEP = 4 << 20;

// For calls that give -1 and set errno.
template <class Result>
Result checked(Result result) {
    if (result == -1) arc_throw_system_error();
    return result;
}

void check(const std::error_code& error) {
    if (error) arc_throw_system_error(error.value());
}

FileInfo existing_file(const std::string& path) {
    std::optional<FileInfo> info = arc_find_file(path);
    if (!info) arc_throw_system_error(ENOENT);
    return *info;
}

mode_t current_umask() {
    mode_t mask = umask(0);
    umask(mask);
    return mask;
}

// Also for a link whose target does not exist yet. The caller has ruled out a circle of links.
fs::path follow_links(fs::path path) {
    for (;;) {
        std::error_code not_a_link;
        fs::path target = fs::read_symlink(path, not_a_link);
        if (not_a_link) return path;
        path = path.parent_path() / target;
    }
}

struct InputFile {
    int descriptor;

    explicit InputFile(const std::string& path) : descriptor(checked(open(path.c_str(), O_RDONLY))) {}
    InputFile(const InputFile&) = delete;
    ~InputFile() { close(descriptor); }
};

}  // namespace

std::optional<FileInfo> arc_find_file(const std::string& path) {
    struct stat status;
    if (stat(path.c_str(), &status) == -1) {
        if (errno == ENOENT) return std::nullopt;
        arc_throw_system_error();
    }
    if (!S_ISREG(status.st_mode)) arc_throw_system_error(S_ISDIR(status.st_mode) ? EISDIR : EINVAL);
    return FileInfo{{status.st_dev, status.st_ino}, static_cast<uint64_t>(status.st_size), status.st_mode & ALLPERMS};
}

FileInfo arc_readable_file(const std::string& path) {
    checked(access(path.c_str(), R_OK));
    return existing_file(path);
}

void arc_make_folder(const fs::path& path) {
    std::error_code error;
    if (path.has_parent_path()) fs::create_directories(path.parent_path(), error);
    check(error);
}

std::vector<fs::directory_entry> arc_list_folder(const std::string& folder) {
    std::vector<fs::directory_entry> items;
    std::error_code error;
    for (fs::directory_iterator item(folder, error), end; !error && item != end; item.increment(error)) {
        items.push_back(*item);
    }
    check(error);
    std::ranges::sort(
        items, {}, [](const fs::directory_entry& item) -> const auto& { return item.path().native(); });
    return items;
}

MappedFile::MappedFile(const std::string& path) {
    size_t size = existing_file(path).size;
    InputFile file(path);
    void* start = mmap(nullptr, size, PROT_READ, MAP_SHARED, file.descriptor, 0);
    if (start == MAP_FAILED) arc_throw_system_error();
    bytes_ = {static_cast<const uint8_t*>(start), size};
}

MappedFile::~MappedFile() { munmap(const_cast<uint8_t*>(bytes_.data()), bytes_.size()); }

OutputFile::OutputFile(int descriptor, std::string path, std::optional<Replaced> replaced)
    : descriptor_(descriptor), path_(std::move(path)), replaced_(std::move(replaced)) {}

OutputFile OutputFile::create(const std::string& path) {
    arc_make_folder(path);
    return {checked(open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC, NEW_FILE_PERMISSIONS)), path, std::nullopt};
}

OutputFile OutputFile::replace(const std::string& path) {
    std::optional<FileInfo> old = arc_find_file(path);
    mode_t permissions = old ? old->permissions : NEW_FILE_PERMISSIONS & ~current_umask();
    fs::path target = follow_links(path);
    std::string temporary = target.parent_path() / "lgpXXXXXX";
    int descriptor = checked(mkstemp(temporary.data()));
    return {descriptor, temporary, Replaced{target, permissions}};
}

OutputFile::~OutputFile() {
    if (descriptor_ != -1) close(descriptor_);
    if (!finished_) unlink(path_.c_str());
}

void OutputFile::write(ByteView bytes) {
    while (!bytes.empty()) bytes = bytes.subspan(checked(::write(descriptor_, bytes.data(), bytes.size())));
}

// For many small files this is three times as fast as mapping each and writing from the mapping.
void OutputFile::copy(const std::string& source, uint64_t offset, size_t size) {
    InputFile file(source);
    off_t position = static_cast<off_t>(offset);
    while (size > 0) {
        size_t written = checked(sendfile(descriptor_, file.descriptor, &position, size));
        if (written == 0) throw Message(MESSAGE_ERROR_READING, source);  // it has shrunk meanwhile
        size -= written;
        if (replaced_) flush_early(written);
    }
}

// Lets the disk work while we write on, so that finish() has little to wait for. Errors show there.
void OutputFile::flush_early(size_t written) {
    unflushed_ += written;
    if (unflushed_ < FLUSH_STEP) return;
    sync_file_range(descriptor_, 0, 0, SYNC_FILE_RANGE_WRITE);
    unflushed_ = 0;
}

void OutputFile::finish() {
    if (replaced_) {
        fchmod(descriptor_, replaced_->permissions);  // some disks know no rights
        // Without this a power cut could leave the old name on a file whose data never reached the disk.
        checked(fsync(descriptor_));
    }
    checked(close(std::exchange(descriptor_, -1)));
    if (replaced_) checked(rename(path_.c_str(), replaced_->path.c_str()));
    finished_ = true;
}
