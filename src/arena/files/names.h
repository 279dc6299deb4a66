// Where the battle's files are, and what they are called.
//
// A model or stage "NAME.DAT" is a family of split files: NAME.D describes it, .B is its data block, .T00 on are its
// textures, .P00 on its parts, .W00 on its weapons and .A00 its animations. In the battle archive each of them lies
// under four letters.
#pragma once

#include <array>
#include <optional>
#include <string>

#include "graphics/load_options.h"

inline std::string b3d_battle_folder;  // models, stages, cameras and the scene's own pictures
inline std::string b3d_effect_folder;  // above the effects' folders
inline std::string b3d_menu_folder;
inline bool btl_use_archives = true;  // for the effects' files
void b3d_folders_set();               // as they are in the installation

// Until the end of the answer's scope. A folder that is not set is not entered.
[[nodiscard]] std::optional<FolderScope> b3d_battle_folder_enter();
[[nodiscard]] std::optional<FolderScope> b3d_effect_folder_enter(const FileOpenOptions& file);

// "folder/name", or without a name the folder alone.
std::string b3d_battle_path(std::string_view name = {});
std::string b3d_effect_path(std::string_view name = {});

constexpr int B3D_ENEMY_COUNT = 370, B3D_STAGE_COUNT = 90;
constexpr int B3D_TEXTURES_MAX = 10, B3D_PARTS_MAX = 50, B3D_WEAPONS_MAX = 16;

std::string b3d_enemy_name(int number);
std::string b3d_stage_name(int number);
std::string b3d_limit_name(std::string_view name);

constexpr std::string_view B3D_FROG_NAME = "FROG.DAT";
constexpr std::array<std::string_view, 17> B3D_PARTY_MODEL_NAMES = {
    "PC00.DAT", "PC01.DAT", "PC02.DAT",  "PC03.DAT",  "PC04.DAT",  "PC05.DAT",  "PC06.DAT",  "PC07.DAT", "PC08.DAT",
    "PC00.DAT", "PC10.DAT", "PC01B.DAT", "PC01C.DAT", "PC01D.DAT", "PC07B.DAT", "PC07C.DAT", "PC16.DAT"};
// What one member can change into: four forms, and back to each of the three models of his own.
constexpr std::array<std::string_view, 7> BAS_SWAP_MODEL_NAMES = {"FRM0.DAT", "FRM1.DAT",  "FRM2.DAT", "FRM3.DAT",
                                                                  "PC07.DAT", "PC07B.DAT", "PC07C.DAT"};

std::string b3d_desc_name(std::string_view stem);
std::string b3d_data_name(std::string_view stem);
std::string b3d_texture_name(int number, std::string_view stem);
std::string b3d_part_name(int number, std::string_view stem);
std::string b3d_weapon_part_name(int number, std::string_view stem);
std::string b3d_anim_file_name(std::string_view stem);

// The four letters of a split file; empty for a name that the archive can't hold.
std::string b3d_archive_name_map(std::string_view path);

// The one line in the log for a file of the battle that can't be used.
void b3d_log_unusable(std::string_view name);

enum B3dModelKind {
    B3D_KIND_ENEMY,
    B3D_KIND_STAGE,
    B3D_KIND_PLAYER,
    B3D_KIND_LIMIT,
    B3D_KIND_EFFECT,  // of the effects that are built in
    B3D_KIND_EXTRA,   // summons and other creatures
};

// All that steers one load.
struct B3dLoadOptions {
    B3dModelKind kind = B3D_KIND_ENEMY;
    bool convert = false;  // read the source container, and write its split files
    bool split_files = true;
    bool negate_y = true;  // of the animations' root

    // For containers
    bool single_bone_animations = false;
    bool no_enemy_weapon = false;
    bool word_offsets = false;

    RsdLoadOptions parts;  // with the archive that is searched
};

B3dLoadOptions btl_model_load_settings(bool force_convert, B3dModelKind kind);

// The folder in which split files of that kind lie.
[[nodiscard]] std::optional<FolderScope> b3d_folder_enter(const B3dLoadOptions& options);
