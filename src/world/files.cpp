#include "world/files.h"

#include "engine/config.h"
#include "engine/file.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "platform/path.h"
#include "world/errors.h"

namespace {

constexpr size_t ANIMATIONS_SIZE = 57344, SCRIPT_SIZE = 28672, TEXTS_SIZE = 4096;
constexpr size_t FIELD_ENTRIES_SIZE = 1536, ARCTANGENTS_SIZE = 1024, ENCOUNTERS_SIZE = 2208;
constexpr int LOCATION_COUNT = 64;

std::string wm_archive_name(MapKind kind, const char* extension) {
    return eng_format("WM%d%s", static_cast<int>(kind), extension);
}

// At most `size` bytes; none when the file is missing.
Bytes wm_read_file(const std::string& name, size_t size) {
    std::optional<Bytes> bytes = lgp_load(name, LGP_WORLD);
    if (!bytes) return {};
    bytes->resize(std::min(size, bytes->size()));
    return *bytes;
}

Bytes read_optional(const std::string& name, size_t size) {
    Bytes bytes = wm_read_file(name, size);
    if (bytes.empty()) wm_log_once(name + " is missing");
    return bytes;
}

bool report_missing(const std::string& name) {
    eng_report_failure("The world map could not be loaded: the file \"" + name + "\" is missing.");
    return false;
}

bool read_required(const std::string& name, size_t size, Bytes& out) {
    out = wm_read_file(name, size);
    return !out.empty() || report_missing(name);
}

// The file has pixels too, but the frames are textures of their own.
std::vector<TextureAnimation> parse_animations(ByteView file) {
    ByteReader in(file);
    std::vector<TextureAnimation> animations(std::min<size_t>(in.u32(), ANIMATED_TEXTURE_COUNT));
    for (TextureAnimation& animation : animations) {
        in.skip(6);
        animation = {in.u8(), in.u8()};
    }
    return animations;
}

void parse_field_entries(ByteView file) {
    ByteReader in(file);
    for (FieldEntry& entry : wm_files.field_entries) {
        entry.place = {in.s16(), in.s16(), in.s16()};
        entry.map = in.s16();
        entry.place.direction = in.u8();
        in.skip(3);
    }
}

}  // namespace

bool wm_files_load(MapKind kind) {
    wm_files = {};
    if (std::string blocks = wm_disk_path(kind, ".MAP"); !file_open({}, blocks)) return report_missing(blocks);
    Bytes field_entries, arctangents;
    if (!read_required(wm_archive_name(kind, ".EV"), SCRIPT_SIZE, wm_files.script) ||
        !read_required("field.tbl", FIELD_ENTRIES_SIZE, field_entries) ||
        !read_required("atn.tbl", ARCTANGENTS_SIZE, arctangents)) {
        return false;
    }
    parse_field_entries(field_entries);
    ByteReader angles(arctangents);
    for (int16_t& angle : wm_files.arctangents) angle = angles.s16();

    if (kind == MapKind::Main) wm_files.texture_animations = parse_animations(read_optional("wm.ta", ANIMATIONS_SIZE));
    wm_files.texts = read_optional("mes", TEXTS_SIZE);
    wm_files.encounters = read_optional("enc_w.bin", ENCOUNTERS_SIZE);
    return true;
}

std::string wm_disk_path(MapKind kind, const char* extension) {
    return app_paths.data_path + "wm/" + wm_archive_name(kind, extension);
}

Bytes wm_read_disk(const std::string& path, size_t offset, size_t length) {
    // Start records are often left out, and opening what isn't there would be logged.
    File file = path_is_file(path) ? file_open({}, path) : nullptr;
    if (!file) return {};
    Bytes bytes(std::clamp<int64_t>(file_length(*file) - static_cast<int64_t>(offset), 0, length));
    return !bytes.empty() && file_read_at(offset, bytes, *file) ? bytes : Bytes();
}

std::optional<uint32_t> wm_mes_text(int text) {
    if (text < 0) return {};
    ByteReader in(wm_files.texts, 2 + 2 * text);
    const uint32_t place = in.u16();
    if (!in.ok() || place < in.position()) return {};  // no text begins within the table
    return place;
}

const FieldEntry* wm_field_entry(int entry) {
    const int location = entry >> 8;
    if (location < 1 || location > LOCATION_COUNT) return nullptr;
    return &wm_files.field_entries[2 * (location - 1) + (entry & 1)];
}
