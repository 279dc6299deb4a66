// What a program is given, and what it brings: the cast, and the files of its folder.
//
//     enum Entry { SNOW, ICE, ICE_FADING };
//     EffectFiles ice_files("MAGIC/FREEZE", {sprites("FREEZE02.TIM", "SNOW_1.SPT"), solid_model("ICE_1.RSD", 400),
//                                            glow_model("ICE_1.RSD", 400)});
//
// A list may be freed under a running task. So tasks keep looks, which are only a folder and an entry's number.
#pragma once

#include <optional>
#include <vector>

#include "effects/sounds.h"
#include "state/battle_commands.h"

struct RenderList;

struct Cast {
    RowMask targets = 0;
    int attacker = 0;
    int kind = COMMAND_NOTHING, id = 0;  // what the program was started for

    int first_target() const { return targets & ALL_ROWS ? *RowsOf{targets} : NO_ACTOR; }
};
using EffectStart = void(const Cast& cast);

int eff_mask_count(RowMask mask);

// ---- Entries. The numbers in brackets are their flag words (model/render_list.h).

struct FolderEntry {
    uint16_t flags = 0;
    int scale = 1;  // multiplies a model as it loads
    const char* name = nullptr;
    const char* second_name = nullptr;
    std::vector<int> pages = {};  // of a sprite table with several: the entries whose pictures they are
    int sheet = 0;                // of a sprite table without a picture: the shared sheet that it is cut from

    FolderEntry two_sided() const;                            // [+0x4000] only models need it
    FolderEntry with_second_texture(const char* name) const;  // [+0x0100] for a model
    FolderEntry for_triangles() const;                        // [+0x0400] a packet picture; either takes both kinds
    FolderEntry shaded() const;                               // [+0x0040] a packet picture whose corners' tints differ
    FolderEntry darkened() const;                             // [+0x8000] a picture's darkest colours become black
};

FolderEntry glow_model(const char* name, int scale = 25);   // [0x00B1] added to the picture
FolderEntry solid_model(const char* name, int scale = 25);  // [0x00B4]
FolderEntry mixed_model(const char* name, int scale = 25);  // [0x00B6] each group as its file says

// A picture and its sprite table. Without a table it serves strips and quads, or as another table's page.
FolderEntry sprites(const char* picture, const char* table, std::vector<int> pages = {});        // [0x2A39]
FolderEntry dark_sprites(const char* picture, const char* table, std::vector<int> pages = {});   // [0x2A38]
FolderEntry solid_sprites(const char* picture, const char* table, std::vector<int> pages = {});  // [0x2A3C]
inline FolderEntry picture(const char* name) { return sprites(name, nullptr); }
FolderEntry sheet_sprites(int sheet, const char* table);

// For pens and meshes.
FolderEntry packet_picture(const char* name);        // [0x3839]
FolderEntry dark_packet_picture(const char* name);   // [0x3838]
FolderEntry solid_packet_picture(const char* name);  // [0x383C]

// ---- Looks

struct EffectFiles;

struct EffectTexture {
    enum class Source { None, Entry, Sheet, Capture };
    Source source = Source::None;
    int number = 0;
    EffectFiles* files = nullptr;

    explicit operator bool() const { return source != Source::None; }
};
// The shared sheets are 1 to 3, and added to the picture; 4 to 7 are the battle's window pictures.
constexpr EffectTexture shared_sheet(int number) { return {EffectTexture::Source::Sheet, number}; }
constexpr EffectTexture captured(int slot) { return {EffectTexture::Source::Capture, slot}; }

// A rectangle of a texture, drawn 8 units to the texel. In a strip, frame n lies n cells further right, and texel
// columns wrap at 256.
struct TextureCell {
    int x = -16, y = -16;  // of its corner from the sprite's place, in texels
    int u = 0, v = 0, width = 31, height = 31;
    int palette = 0;  // a palette word of video memory: 0x7800 is the texture's row 0, and each 64 more the next
    int step = 32, frames = 8;
};

// A sprite table, or a strip.
struct SpriteLook {
    EffectFiles* files = nullptr;
    int entry = 0;
    EffectTexture texture = {};  // of a strip; for a table, one in place of its own
    TextureCell cell = {};
    std::optional<int> palette = {};  // for all of a table's parts: the texture's row x 64

    SpriteLook with_palette(int word) const { return {files, entry, texture, cell, word}; }
    SpriteLook on(EffectTexture other) const { return {files, entry, other, cell, palette}; }
    int frames() const;  // a missing table counts as one
};
constexpr SpriteLook strip(EffectTexture texture, TextureCell cell) { return {.texture = texture, .cell = cell}; }

struct ModelLook {
    EffectFiles* files = nullptr;
    int entry = -1;

    explicit operator bool() const { return entry >= 0; }
};
// The round shadow that every battle has loaded, of radius 300.
constexpr ModelLook SHADOW_MODEL = {nullptr, 0};

// ---- A folder. It is a global of its program; the dispatch loads it.

struct EffectFiles {
    EffectFiles(const char* folder, std::vector<FolderEntry> entries, std::vector<SoundList> sounds = {});
    EffectFiles(const EffectFiles&) = delete;

    ModelLook model(int entry) { return {this, entry}; }
    SpriteLook sprite(int entry) { return {this, entry}; }
    EffectTexture texture(int entry) { return {EffectTexture::Source::Entry, entry, this}; }

    const char* folder;
    std::vector<FolderEntry> entries;
    std::vector<SoundList> sounds;
    RenderList* list = nullptr;  // null while it is not loaded
    bool loss_reported = false;
};

// Nothing outside a fight, or when it is loaded already. What is missing is logged once, and then simply not drawn.
enum class FilesKept { UntilNextPreload, ForTheFight };
void eff_files_load(EffectFiles& files, FilesKept kept = FilesKept::UntilNextPreload);
