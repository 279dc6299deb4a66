/*
 * Serves loose files and files in an archive through one set of calls. file_open picks the branch
 * from the options and stores them in the handle, and later calls look at options.in_archive to go
 * either to the lgp functions or to the disk. A loose file opened as text is read whole at once
 * and then served from memory. file_read, file_read_some and file_write work at the handle's
 * position and move it. The whole-file functions are built on these, except file_replace, which
 * needs no handle. The rest makes and compares names and keys.
 */
#include "engine/file.h"

#include "engine/file_log.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "engine/unpack.h"
#include "platform/disk.h"
#include "platform/path.h"

// Which members count depends on the options: in an archive it is `record`, for loose text it is
// `text`, and for other loose files it is `disk`. The rest keep their defaults.
struct FileHandle {
    std::string path;  // as the caller gave it, for messages
    FileOpenOptions options;
    uint64_t position = 0;
    uint32_t record = 0;        // in an archive
    DiskFile disk;              // loose
    std::optional<Bytes> text;  // loose and read as text: all of it, with plain line ends
};

namespace {

// 64 MiB, the limit handed to disk_load. A load that doesn't come back as Read leaves `text`
// unset, and so the open fails.
constexpr size_t LONGEST_TEXT_FILE = 64 << 20;

void log_read_failure(std::string_view path) {
    eng_log("ERROR: COULD NOT READ FROM FILE %s\n", std::string(path).c_str());
}

void log_write_failure(std::string_view path) {
    eng_log("ERROR: COULD NOT WRITE TO FILE %s\n", std::string(path).c_str());
}

// Drops a '\r' only if '\n' comes right after it. "a\r\nb" becomes "a\nb", while a lone '\r' or
// one at the very end stays, and "\r\r\n" keeps its first '\r'.
Bytes with_plain_line_ends(const Bytes& text) {
    Bytes plain;
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] != '\r' || i + 1 == text.size() || text[i + 1] != '\n') plain.push_back(text[i]);
    }
    return plain;
}

// Write modes are logged and still answer true: the caller gets a handle with record 0, and
// file_write refuses it. In the read modes record 0 means that the name wasn't found, and the open
// fails.
bool open_in_archive(FileHandle& file, const std::string& name) {
    if (file.options.mode == FileMode::Write || file.options.mode == FileMode::Create) {
        eng_log("ERROR: CANT CREATE/WRITE TO FILE %s; FILE SYSTEM IS READ ONLY \n", file.path.c_str());
        return true;
    }
    file.record = lgp_find(name, file.options.slot);
    if (file.record != 0) return true;
    if (file.options.name_hook) {
        eng_log("OFFSET ERROR: %s %s \n", file.path.c_str(), name.c_str());
    } else {
        eng_log("OFFSET ERROR: %s \n", file.path.c_str());
    }
    return false;
}

bool open_loose(FileHandle& file, const std::string& name) {
    switch (file.options.mode) {
    case FileMode::Read: file.disk = disk_open(name, DiskMode::Read); break;
    case FileMode::Write: file.disk = disk_open(name, DiskMode::Write); break;
    case FileMode::Create: file.disk = disk_open(name, DiskMode::Create); break;
    case FileMode::ReadText:
        DiskContents contents = disk_load(name, LONGEST_TEXT_FILE);
        if (contents.status == DiskStatus::Read) file.text = with_plain_line_ends(contents.bytes);
        break;
    }
    // Just one of the two can be set, depending on the mode. `text` is tested for being there, not
    // for having bytes, so an empty text file can count as open.
    return file.disk.is_open() || file.text;
}

int64_t read_loose(const FileHandle& file, uint64_t position, std::span<uint8_t> out) {
    if (!file.text) return disk_read_at(file.disk, position, out);
    // subspan must not start beyond the end, hence the min. With 10 bytes of text, position 8 and
    // room for 4, two bytes are copied and 2 is returned; from position 10 on it is 0.
    ByteView rest = ByteView(*file.text).subspan(std::min(position, file.text->size()));
    size_t count = std::min(out.size(), rest.size());
    std::copy_n(rest.begin(), count, out.begin());
    return count;
}

}  // namespace

// Defined here because FileHandle is an incomplete type in the header, where it couldn't be
// deleted properly.
void FileCloser::operator()(FileHandle* file) const { delete file; }

File file_open(const FileOpenOptions& options, std::string_view path) {
    // Noted before anything is tried, so failed opens are in the log too, under the caller's path
    // and not the hook's name.
    file_open_log_note(options.mode, path);
    File file(new FileHandle{.path = std::string(path), .options = options});
    std::string name = options.name_hook ? options.name_hook(path) : file->path;
    if (options.in_archive ? open_in_archive(*file, name) : open_loose(*file, name)) return file;
    eng_log("ERROR: COULD NOT OPEN FILE %s\n", file->path.c_str());
    return nullptr;
}

// Reads through file_read_at and then moves the position, to the end of the file if the read
// failed. For an archive file_length sets the position to 0 on the way, but the assignment comes
// after it and wins. The max keeps a negative length from turning into a huge unsigned position.
bool file_read(std::span<uint8_t> out, FileHandle& file) {
    if (file_read_at(file.position, out, file)) {
        file.position += out.size();
        return true;
    }
    // A short read uses up what was left.
    file.position = std::max<int64_t>(file_length(file), 0);
    return false;
}

bool file_read_at(uint64_t position, std::span<uint8_t> out, FileHandle& file) {
    if (file.options.in_archive) {
        // A position that doesn't fit 32 bits is capped, not cut down to its low bits, which could
        // point back into the file.
        return lgp_read_at(file.record, file.options.slot, out, std::min<uint64_t>(position, UINT32_MAX));
    }
    int64_t count = read_loose(file, position, out);
    if (count == std::ssize(out)) return true;
    // The caller never sees stale bytes: if 5 of 8 arrive, the last 3 become 0, and after a count
    // of -1 all 8 do. The max is needed because subspan takes an unsigned offset.
    std::ranges::fill(out.subspan(std::max<int64_t>(count, 0)), 0);
    log_read_failure(file.path);
    return false;
}

// A loose file may give fewer bytes than asked for, and that isn't logged. An archive gives all or
// -1, since it goes through file_read. A failed loose read leaves the position where it was.
int64_t file_read_some(std::span<uint8_t> out, FileHandle& file) {
    if (file.options.in_archive) return file_read(out, file) ? std::ssize(out) : -1;
    int64_t count = read_loose(file, file.position, out);
    if (count < 0) {
        log_read_failure(file.path);
        return -1;
    }
    file.position += count;
    return count;
}

bool file_write(ByteView data, FileHandle& file) {
    // Empty data is refused without a log line, so file_save with nothing to write answers false
    // as well.
    if (data.empty() || file.options.in_archive) return false;
    if (!disk_write_at(file.disk, file.position, data)) {
        log_write_failure(file.path);
        return false;
    }
    file.position += data.size();
    return true;
}

int64_t file_length(FileHandle& file) {
    // For text this is the length after the line ends were changed: "a\r\nb" has 4 bytes on disk
    // and counts as 3 here.
    if (!file.options.in_archive) return file.text ? std::ssize(*file.text) : disk_size(file.disk);
    file.position = 0;
    return lgp_file_size(file.record, file.options.slot);
}

int64_t file_tell(FileHandle& file) { return file.options.in_archive ? 0 : file.position; }

void file_seek(FileHandle& file, int64_t position) {
    if (file.options.in_archive) return;
    // There is no upper limit. A position beyond the end is accepted, and it is the next read that
    // finds nothing there.
    if (position < 0) return eng_log("ERROR: COULD NOT SEEK FILE %s\n", file.path.c_str());
    file.position = position;
}

std::optional<Bytes> file_load(const FileOpenOptions& options, std::string_view path) {
    File file = file_open(options, path);
    // A failed open counts as length 0, so the one test below covers it together with an empty
    // file and a failed size query.
    int64_t length = file ? file_length(*file) : 0;
    if (length <= 0) return std::nullopt;
    Bytes bytes(length);
    if (!file_read(bytes, *file)) return std::nullopt;
    return bytes;
}

std::optional<Bytes> file_load_whole(std::string_view path) { return file_load({}, path); }

bool file_save(std::string_view path, ByteView data) {
    File file = file_open({.mode = FileMode::Create}, path);
    if (!file || !file_write(data, *file)) return false;
    // Closed by hand because an error may show only now, and the handle's deleter has no way to
    // report it.
    if (disk_close(file->disk)) return true;
    log_write_failure(path);
    return false;
}

bool file_replace(std::string_view path, ByteView data) {
    // This doesn't pass through file_open, so it has to make its own note.
    file_open_log_note(FileMode::Create, path);
    if (disk_replace(path, data)) return true;
    log_write_failure(path);
    return false;
}

std::optional<Bytes> file_cd_read(std::string_view path, uint64_t offset, uint64_t length) {
    if (length == 0) return file_load_whole(path);
    File file = file_open({}, path);
    if (!file) return std::nullopt;
    uint64_t size = std::max<int64_t>(file_length(*file), 0);
    // Written as a subtraction because offset + length could wrap around. With size 100, offset 90
    // and length 20, 20 > 10 is refused. The first test keeps size - offset from wrapping, and
    // both come before `length` bytes are allocated.
    if (offset > size || length > size - offset) {
        log_read_failure(path);
        return std::nullopt;
    }
    Bytes bytes(length);
    if (!file_read_at(offset, bytes, *file)) return std::nullopt;
    return bytes;
}

std::optional<Bytes> file_cd_read_lzss(std::string_view path, size_t capacity) {
    std::optional<Bytes> packed = file_load_whole(path);
    // An empty file ends here too, without the unpack message, which is for data that lzss_decode
    // rejects.
    if (!packed) return std::nullopt;
    std::optional<Bytes> bytes = lzss_decode(*packed, capacity);
    if (!bytes) eng_log("ERROR: COULD NOT UNPACK FILE %s\n", std::string(path).c_str());
    return bytes;
}

// Looks for the last dot or separator, and cuts only if it is a dot. "a/b.c.d" becomes "a/b.c",
// while "a.b/c" stays whole because its last hit is the slash.
std::string file_strip_ext(std::string_view name) {
    size_t last = name.find_last_of("./\\");
    return std::string(last != name.npos && name[last] == '.' ? name.substr(0, last) : name);
}

std::string file_name_with_ext(std::string_view extension, std::string_view name) {
    return file_strip_ext(name).append(".").append(extension);
}

// The letter and number become the extension: 'c', 5 and "town.dat" give "town.c05". Two digits
// are the least, so 123 gives "c123".
std::string file_numbered_name(char letter, int number, std::string_view name) {
    return file_name_with_ext(eng_format("%c%02d", letter, number), name);
}

bool names_equal(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, {}, ascii_lower, ascii_lower);
}

// Without a folder the current one is stored, so the same relative path gets different keys in
// different folders. A folder that is given but empty is kept as empty.
FileKey file_key_new(uint32_t key_word, std::string_view path, std::optional<std::string_view> folder) {
    return {key_word, std::string(path), folder ? std::string(*folder) : path_folder()};
}

// Compares names, not files: a relative and a full path to the same file make different keys.
bool file_key_equal(const FileKey& a, const FileKey& b) {
    return a.key_word == b.key_word && names_equal(a.path, b.path) && names_equal(a.folder, b.folder);
}
