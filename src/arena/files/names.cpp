#include "arena/files/names.h"

#include <charconv>

#include "engine/config.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "model/loading.h"

namespace {

constexpr size_t MATCHED_LETTERS = 4;
constexpr int ALPHABET = 26;

// The archive numbers its models through these rows, one after the other.
struct ArchiveRow {
    std::string_view stem;
    bool exact = false;  // else the first four letters decide
    int count = 1;
    size_t digits = 0;  // of the number behind the stem
};

constexpr ArchiveRow B3D_ARCHIVE_NAMES[] = {
    {"ENEMY", false, B3D_ENEMY_COUNT, 3},
    {"STAGE", false, B3D_STAGE_COUNT, 2},
    {"FROG"},
    {"PC00"},
    {"PC02"},
    {"PC03"},
    {"PC04"},
    {"PC05"},
    {"PC06"},
    {"PC08"},
    {"PC10"},
    {"PC01", true},
    {"PC01B", true},
    {"PC01C", true},
    {"PC01D"},
    {"PC07", true},
    {"PC07B", true},
    {"PC07C"},
    {"PC16"},
    {"FRM0"},
    {"FRM1"},
    {"FRM2"},
    {"FRM3"},
};

// ... and a model's files through these.
struct ExtensionRow {
    char letter;
    int count = 1;  // above 1: two digits follow the letter
};

constexpr ExtensionRow EXTENSIONS[] = {
    {'D'}, {'B'}, {'T', B3D_TEXTURES_MAX}, {'P', B3D_PARTS_MAX}, {'W', B3D_WEAPONS_MAX}, {'A'}};

// Nothing unless the digits are there and give less than `count`.
std::optional<int> number_at(std::string_view text, size_t position, size_t digits, int count) {
    if (digits == 0) return 0;
    if (text.size() < position + digits) return {};
    unsigned number = 0;
    const char* end = text.data() + position + digits;
    if (std::from_chars(text.data() + position, end, number).ptr != end || number >= unsigned(count)) return {};
    return number;
}

std::optional<int> model_number_of(std::string_view path) {
    int base = 0;
    for (const ArchiveRow& row : B3D_ARCHIVE_NAMES) {
        if (row.exact ? row.stem == file_strip_ext(path) : path.starts_with(row.stem.substr(0, MATCHED_LETTERS))) {
            const std::optional<int> number = number_at(path, row.stem.size(), row.digits, row.count);
            return number ? std::optional(base + *number) : std::nullopt;
        }
        base += row.count;
    }
    return {};
}

std::optional<int> extension_code_of(std::string_view path) {
    const size_t dot = path.rfind('.');
    const std::string_view extension = dot == path.npos ? "" : path.substr(dot + 1);
    int base = 0;
    for (const ExtensionRow& row : EXTENSIONS) {
        if (extension.starts_with(row.letter)) {
            const std::optional<int> number = number_at(extension, 1, row.count > 1 ? 2 : 0, row.count);
            return number ? std::optional(base + *number) : std::nullopt;
        }
        base += row.count;
    }
    eng_log("ERROR: EXTENSION NOT SUPPORTED %s \n", std::string(path).c_str());
    return 0;
}

std::string two_letters(int number) { return {char('A' + number / ALPHABET), char('A' + number % ALPHABET)}; }

std::string path_in(const std::string& folder, std::string_view name) {
    return name.empty() ? folder : folder + "/" + std::string(name);
}

bool lies_with_the_effects(B3dModelKind kind) { return kind >= B3D_KIND_LIMIT; }

}  // namespace

void b3d_folders_set() {
    b3d_battle_folder = app_paths.data_path + "BATTLE";
    b3d_effect_folder = "/VMR/DATA/BATTLE";
    b3d_menu_folder = app_paths.data_path + "GRAPHICS/MENU";
}

std::optional<FolderScope> b3d_battle_folder_enter() { return folder_enter({}, b3d_battle_folder); }

std::optional<FolderScope> b3d_effect_folder_enter(const FileOpenOptions& file) {
    return folder_enter(file, b3d_effect_folder);
}

std::optional<FolderScope> b3d_folder_enter(const B3dLoadOptions& options) {
    if (lies_with_the_effects(options.kind)) return b3d_effect_folder_enter(options.parts.file);
    return b3d_battle_folder_enter();
}

std::string b3d_battle_path(std::string_view name) { return path_in(b3d_battle_folder, name); }
std::string b3d_effect_path(std::string_view name) { return path_in(b3d_effect_folder, name); }

std::string b3d_enemy_name(int number) { return eng_format("ENEMY%03d.DAT", number); }
std::string b3d_stage_name(int number) { return eng_format("STAGE%02d.DAT", number); }
std::string b3d_limit_name(std::string_view name) { return path_in("LIMIT", name); }

std::string b3d_desc_name(std::string_view stem) { return file_name_with_ext("D", stem); }
std::string b3d_data_name(std::string_view stem) { return file_name_with_ext("B", stem); }
std::string b3d_texture_name(int number, std::string_view stem) { return file_numbered_name('T', number, stem); }
std::string b3d_part_name(int number, std::string_view stem) { return file_numbered_name('P', number, stem); }
std::string b3d_weapon_part_name(int number, std::string_view stem) { return file_numbered_name('W', number, stem); }
std::string b3d_anim_file_name(std::string_view stem) { return file_numbered_name('A', 0, stem); }

std::string b3d_archive_name_map(std::string_view path) {
    const std::optional<int> number = model_number_of(path);
    const std::optional<int> code = number ? extension_code_of(path) : std::nullopt;
    return code ? two_letters(*number) + two_letters(*code) : "";
}

void b3d_log_unusable(std::string_view name) {
    eng_log("ERROR: BATTLE DATA FILE %s IS MISSING OR DAMAGED\n", std::string(name).c_str());
}

B3dLoadOptions btl_model_load_settings(bool force_convert, B3dModelKind kind) {
    B3dLoadOptions options = {.kind = kind, .convert = force_convert, .parts = rsd_options_init()};
    options.parts.file =
        lies_with_the_effects(kind)
            ? FileOpenOptions{.in_archive = btl_use_archives, .slot = LGP_MAGIC}
            : FileOpenOptions{.in_archive = true, .slot = LGP_BATTLE, .name_hook = b3d_archive_name_map};
    return options;
}
