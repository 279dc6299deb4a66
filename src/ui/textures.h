// The batches through which all menu drawing goes, and the loading of their textures from the menu archive.
// A batch is null while it is absent, also when its file was missing; drawing into it then does nothing.
#pragma once

#include <array>
#include <memory>
#include <span>

#include "graphics/batch.h"

using MenuBatch = std::unique_ptr<SfxBatch>;
using BatchList = std::span<MenuBatch* const>;

// 640x480: the font is two pages, the window sheet four (A, B above C, D).
inline MenuBatch menu_batch_font_a, menu_batch_font_b;
inline MenuBatch menu_batch_win_a, menu_batch_win_b, menu_batch_win_c, menu_batch_win_d;
inline MenuBatch menu_batch_win_a_add, menu_batch_win_b_add, menu_batch_win_c_add, menu_batch_win_d_add;
inline MenuBatch menu_batch_win_a_half;

// 320x240
inline MenuBatch menu_batch_font, menu_batch_win, menu_batch_win_half, menu_batch_win_add;

inline MenuBatch menu_batch_frame;  // the windows' borders, in either layout

// Untextured: four colours a quad, and one.
inline MenuBatch menu_batch_shade, menu_batch_shade_half, menu_batch_shade_add;
inline MenuBatch menu_batch_flat_add;  // holds screen quads: gfx_draw_batch_drawable, d3d_sfx_batch_reset
inline MenuBatch menu_batch_flat_half, menu_batch_flat_add2, menu_batch_dim;

// Slots 0-2 hold the party rows, 3-11 the characters, 12 the load screen's picture.
constexpr int PORTRAIT_FIRST_CHARACTER = 3, PORTRAIT_CHARACTERS = 9, PORTRAIT_BACKDROP = 12;
inline std::array<MenuBatch, PORTRAIT_BACKDROP + 1> menu_portrait_batches;

// Whether the device can shade the alpha across a quad.
inline bool menu_smooth_fade = true;

RsdLoadOptions menu_batch_options(BlendMode blend_mode, uint32_t render_flags);  // for a file of the menu archive

void menu_textures_reset();
void menu_batches_create();
void menu_textures_free();  // also after a start that failed before anything was made

enum class MenuTextureSet { Game, Menu };  // "_l" for fields and battles, "_h" while the menu module runs
void menu_textures_load(MenuTextureSet set);

void menu_portrait_load(int character_id, int slot);  // an unknown id leaves the slot empty
enum class PortraitSet {
    Characters,
    WithCreature,    // the riding bird in place of the last character
    InPlaceOfParty,  // frees the party's first
};
void menu_portraits_load_all(PortraitSet set);
void menu_portraits_free();  // the characters'
void menu_party_portraits_free();
void menu_backdrop_load();

// Empties all batches but the load screen's picture.
void menu_batches_clear();

void menu_batches_draw(BatchList batches, EngineContext& ctx);
void menu_batches_flush(BatchList batches, EngineContext& ctx);  // draws and empties
void menu_batch_flush(MenuBatch& batch, EngineContext& ctx);
// Changes to that pass, with bilinear filtering off.
void menu_pass_begin(RenderPass pass, EngineContext& ctx);
