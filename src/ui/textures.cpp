/*
 * Fills the global menu batches from tables that give each one its file or kind, its blend mode
 * and its flags. menu_batches_create makes the textured batches and then the untextured ones;
 * menu_textures_load can run again later and replaces the textured ones alone. Portraits go into
 * numbered slots on their own calls. A unique_ptr owns each batch, so resetting it frees the
 * batch, while clearing and flushing only empty it. Creation takes the batch pool from the engine
 * context, so the graphics must exist by then.
 */
#include "ui/textures.h"

#include <string>

#include "engine/config.h"
#include "engine/lgp.h"
#include "graphics/draw.h"
#include "graphics/state.h"
#include "ui/layout.h"

namespace {

constexpr int CHARACTER_PORTRAITS = 11;  // the creature's follows them
constexpr int CREATURE_PORTRAIT = CHARACTER_PORTRAITS;
constexpr uint32_t TIM_FLAGS = 0x01;

// Holds a reference to the global owner, so a table can be constant while the batch behind it
// comes and goes.
struct TexturedBatch {
    MenuBatch& batch;
    const char* file;  // without the set's ending
    BlendMode blend_mode;
    uint32_t render_flags;
};

// A blend mode belongs to a whole batch, so a picture that is drawn both opaque and additive needs
// two batches of the same file.
constexpr TexturedBatch HI_BATCHES[] = {
    {menu_batch_font_a, "usfont_a", BlendMode::None, RENDER_BLIT},
    {menu_batch_font_b, "usfont_b", BlendMode::None, RENDER_BLIT},
    {menu_batch_win_a, "btl_win_a", BlendMode::None, RENDER_BLIT_SCALED},
    {menu_batch_win_a_half, "btl_win_a", BlendMode::Half, RENDER_BLIT_SCALED},
    {menu_batch_win_a_add, "btl_win_a", BlendMode::Add, RENDER_BLIT_SCALED},
    {menu_batch_win_b, "btl_win_b", BlendMode::None, RENDER_BLIT_SCALED},
    {menu_batch_win_b_add, "btl_win_b", BlendMode::Add, RENDER_BLIT_SCALED},
    {menu_batch_win_c, "btl_win_c", BlendMode::None, RENDER_BLIT_SCALED},
    {menu_batch_win_c_add, "btl_win_c", BlendMode::Add, RENDER_BLIT_SCALED},
    {menu_batch_frame, "btl_win_c", BlendMode::None, RENDER_BLIT_SCALED},
    {menu_batch_win_d, "btl_win_d", BlendMode::None, RENDER_BLIT_SCALED},
    {menu_batch_win_d_add, "btl_win_d", BlendMode::Add, RENDER_BLIT_SCALED},
};

constexpr TexturedBatch LO_BATCHES[] = {
    {menu_batch_font, "usfont", BlendMode::None, RENDER_BLIT},
    {menu_batch_win, "btl_win", BlendMode::None, RENDER_BLIT_SCALED},
    {menu_batch_win_half, "btl_win", BlendMode::Half, RENDER_BLIT_SCALED},
    {menu_batch_win_add, "btl_win", BlendMode::Add, RENDER_BLIT_SCALED},
    {menu_batch_frame, "btl_win", BlendMode::None, RENDER_BLIT_SCALED},
};

struct PlainBatch {
    MenuBatch& batch;
    BatchKind kind;
    BlendMode blend_mode;
    uint32_t render_flags = 0;
    // False only for the dimming batch.
    bool clip = true;
};

constexpr PlainBatch PLAIN_BATCHES[] = {
    {menu_batch_shade, BatchKind::GouraudQuad2d, BlendMode::None},
    {menu_batch_shade_half, BatchKind::GouraudQuad2d, BlendMode::Half},
    {menu_batch_shade_add, BatchKind::GouraudQuad2d, BlendMode::Add},
    {menu_batch_flat_add, BatchKind::FlatQuad2d, BlendMode::Add},
    {menu_batch_flat_half, BatchKind::FlatQuad2d, BlendMode::Half, RENDER_VERTEX_ALPHA},
    {menu_batch_flat_add2, BatchKind::FlatQuad2d, BlendMode::Add},
    {menu_batch_dim, BatchKind::FlatQuad2d, BlendMode::Half, RENDER_VERTEX_ALPHA, false},
};

// The files go by the settings, even while a module has chosen another layout for itself.
bool uses_lo_files() { return &menu_layout_of_mode(app_graphics_mode()) == &LO; }

// The untextured batches leave the file name empty.
MenuBatch create_batch(bool clip, BatchKind kind, const RsdLoadOptions& options, std::string_view file = "") {
    return d3d_sfx_batch_create(clip, kind, options, file, *eng_context_get()->gfx->sfx_pool);
}

MenuBatch load_batch(const std::string& file, BlendMode blend_mode, uint32_t render_flags) {
    return create_batch(true, BatchKind::TexturedQuad2d, menu_batch_options(blend_mode, render_flags), file);
}

void load_picture(const std::string& file, int slot) {
    menu_portrait_batches[slot].reset();  // first, so that both textures never need room at once
    menu_portrait_batches[slot] = load_batch(file, BlendMode::None, RENDER_BLIT_SCALED);
}

// Portrait 3 is "face3_l.tim" with the 320x240 files and "face3.tim" otherwise.
void load_portrait(int portrait, int slot) {
    load_picture("face" + std::to_string(portrait) + (uses_lo_files() ? "_l.tim" : ".tim"), slot);
}

void free_portraits(int first, int count) {
    for (MenuBatch& batch : std::span(menu_portrait_batches).subspan(first, count)) batch.reset();
}

// Goes through both tables whatever the settings say, so batches made under the other setting are
// reached too. The frame batch is in both and is visited twice; the action must bear that, and
// must bear null batches.
void for_each_textured(auto action) {
    for (const TexturedBatch& entry : HI_BATCHES) action(entry.batch);
    for (const TexturedBatch& entry : LO_BATCHES) action(entry.batch);
}

// The backdrop has the last slot, so taking the first PORTRAIT_BACKDROP slots leaves out just that
// one.
void for_each_but_backdrop(auto action) {
    for_each_textured(action);
    for (const PlainBatch& entry : PLAIN_BATCHES) action(entry.batch);
    for (MenuBatch& batch : std::span(menu_portrait_batches).first(PORTRAIT_BACKDROP)) action(batch);
}

void free_batch(MenuBatch& batch) { batch.reset(); }

}  // namespace

RsdLoadOptions menu_batch_options(BlendMode blend_mode, uint32_t render_flags) {
    RsdLoadOptions options = rsd_options_init_sprite(blend_mode);
    options.build_mode = false;
    options.flags |= LOAD_KEEP_PALETTE_ORDER;
    options.tim_flags = TIM_FLAGS;
    options.file = file_in_archive(LGP_MENU);
    options.render_flags = render_flags;
    return options;
}

// Besides freeing the batches, this puts the viewport and the fade switch back to their starting
// values.
void menu_textures_reset() {
    menu_textures_free();
    menu_viewport = {};
    menu_smooth_fade = true;
}

// All old textured batches go before the first new one is made. The ending is joined to the
// table's name: "usfont_a" becomes "usfont_a_h.tim" for the menu and "usfont_a_l.tim" for the
// game.
void menu_textures_load(MenuTextureSet set) {
    for_each_textured(free_batch);
    const std::string ending = set == MenuTextureSet::Menu ? "_h.tim" : "_l.tim";
    using Table = std::span<const TexturedBatch>;
    for (const TexturedBatch& entry : uses_lo_files() ? Table(LO_BATCHES) : Table(HI_BATCHES))
        entry.batch = load_batch(entry.file + ending, entry.blend_mode, entry.render_flags);
}

// The untextured batches are made only here, so they stay as they are when menu_textures_load
// swaps the set.
void menu_batches_create() {
    menu_textures_load(MenuTextureSet::Game);
    for (const PlainBatch& entry : PLAIN_BATCHES)
        entry.batch = create_batch(entry.clip, entry.kind, menu_batch_options(entry.blend_mode, entry.render_flags));
}

// No batch may outlive the graphics, so the load screen's picture goes too.
void menu_textures_free() {
    for_each_but_backdrop(free_batch);
    free_portraits(PORTRAIT_BACKDROP, 1);
}

// Accepts ids 0-10. The creature's portrait, 11, counts as unknown here and is loaded only by
// menu_portraits_load_all.
void menu_portrait_load(int character_id, int slot) {
    if (character_id >= 0 && character_id < CHARACTER_PORTRAITS)
        load_portrait(character_id, slot);
    else
        free_portraits(slot, 1);
}

void menu_portraits_load_all(PortraitSet set) {
    if (set == PortraitSet::InPlaceOfParty) menu_party_portraits_free();
    for (int character = 0; character < PORTRAIT_CHARACTERS; character++) {
        // With the creature, the last round has character 8 and loads portrait 11 into slot 3 + 8
        // = 11. The other slots get the portrait of their own number less 3.
        bool creature = set == PortraitSet::WithCreature && character == PORTRAIT_CHARACTERS - 1;
        load_portrait(creature ? CREATURE_PORTRAIT : character, PORTRAIT_FIRST_CHARACTER + character);
    }
}

void menu_portraits_free() { free_portraits(PORTRAIT_FIRST_CHARACTER, PORTRAIT_CHARACTERS); }
void menu_party_portraits_free() { free_portraits(0, PORTRAIT_FIRST_CHARACTER); }
void menu_backdrop_load() { load_picture("loadpic.tim", PORTRAIT_BACKDROP); }

// Works on the batch behind the pointer, not on the pointer, so each batch stays owned and can be
// filled again.
void menu_batches_clear() {
    for_each_but_backdrop([](MenuBatch& batch) { d3d_sfx_batch_reset(batch.get()); });
}

// Draws in the order of the list and leaves the contents in place, so a second call can draw them
// again.
void menu_batches_draw(BatchList batches, EngineContext& ctx) {
    for (MenuBatch* batch : batches) d3d_sfx_batch_draw(batch->get(), ctx);
}

void menu_batches_flush(BatchList batches, EngineContext& ctx) {
    for (MenuBatch* batch : batches) menu_batch_flush(*batch, ctx);
}

// Drawing has to come first, since clearing drops what was queued.
void menu_batch_flush(MenuBatch& batch, EngineContext& ctx) {
    d3d_sfx_batch_draw(batch.get(), ctx);
    d3d_sfx_batch_clear(batch.get());
}

void menu_pass_begin(RenderPass pass, EngineContext& ctx) {
    gfx_set_render_pass(pass, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
}
