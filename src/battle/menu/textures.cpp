/*
 * Loads, draws and frees the menu's own pictures, and fills the batches that a scene lends for
 * windows of the same look. The tables tie each batch to its file for either layout, and
 * menu_layout_lo chooses between them at loading, so another layout needs another load.
 * bmenu_picture_draw only adds rectangles to the batches, which bmenu_pictures_flush then passes
 * on.
 */
#include "battle/menu/textures.h"

#include <algorithm>

#include "battle/menu/reels.h"
#include "engine/context.h"
#include "graphics/state.h"
#include "state/save_record.h"

namespace {

// `batch` refers to a part of the global pictures, so loading through a constexpr table still
// fills those. A null name means that the layout has no such page.
struct PictureFile {
    MenuBatch& batch;
    const char *hi, *lo;
    uint32_t render_flags = RENDER_BLIT;
};
constexpr PictureFile REEL_FILES[] = {{bmenu_reel_picture.main, "pomfy2a.tim", "pomfy2.tim"},
                                      {bmenu_reel_picture.below, "pomfy2b.tim", nullptr}};
constexpr PictureFile OTHER_FILES[] = {{bmenu_money_picture.main, "zeni_h.tim", "zeni.tim", 0},
                                       {bmenu_series_picture.main, "coloa.tim", "colo.tim"},
                                       {bmenu_series_picture.right, "colob.tim", nullptr},
                                       {bmenu_series_picture.below, "coloc.tim", nullptr}};

struct SceneFile {
    const char *hi, *lo;
    BlendMode blend_mode;
    uint32_t render_flags;
};
// An entry's position is its index in the scene's batches, so the order must agree with the SCENE_
// numbers.
constexpr SceneFile SCENE_FILES[] = {
    {"btl_win_a_l.tim", "btl_win_l.tim", BlendMode::Half, RENDER_BLIT_SCALED},
    {"btl_win_b_l.tim", "btl_win_l.tim", BlendMode::None, RENDER_BLIT_SCALED},
    {"btl_win_c_l.tim", nullptr, BlendMode::None, RENDER_BLIT_SCALED},
    {"btl_win_d_l.tim", nullptr, BlendMode::None, RENDER_BLIT_SCALED},
    {"usfont_a_l.tim", "usfont_l.tim", BlendMode::None, RENDER_BLIT},
    {"usfont_b_l.tim", nullptr, BlendMode::None, RENDER_BLIT},
};

void load(const PictureFile& file) {
    if (const char* name = menu_layout_lo ? file.lo : file.hi)
        file.batch =
            d3d_sfx_batch_create(BatchKind::TexturedQuad2d, menu_batch_options(BlendMode::None, file.render_flags),
                                 name, *eng_context_get());
}

void for_each_file(auto action) {
    std::ranges::for_each(REEL_FILES, action);
    std::ranges::for_each(OTHER_FILES, action);
}

bool party_has_reels() {
    return std::ranges::any_of(save_record.party, [](int id) { return id == CHARACTER_OF_REELS; });
}

void draw_part(const Layout& layout, WinPoint place, const MenuBatch& batch, WinRect texels, int palette, float depth) {
    // Pages that weren't loaded end here, and so does the empty half of a picture that needed no
    // cut.
    if (!batch || texels.height <= 0) return;
    d3d_sfx_batch_add_rect({.area = win_on_screen(layout, {place, texels.size()}),
                            .uv = d3d_sfx_batch_texels({texels.x, texels.y, texels.width, texels.height}, batch.get()),
                            .z = depth,
                            .palette_row = palette},
                           batch.get());
}

}  // namespace

void bmenu_pictures_load() {
    // Batches that the present layout or party doesn't use would otherwise keep their old picture.
    bmenu_pictures_free();
    if (party_has_reels()) std::ranges::for_each(REEL_FILES, load);
    std::ranges::for_each(OTHER_FILES, load);
}

void bmenu_pictures_free() {
    // Goes over the reels' files whoever is in the party now, since they may have been loaded for
    // an earlier one.
    for_each_file([](const PictureFile& file) { file.batch.reset(); });
}

void bmenu_pictures_flush(EngineContext& ctx) {
    for_each_file([&](const PictureFile& file) { menu_batch_flush(file.batch, ctx); });
}

void bmenu_picture_draw(const Layout& layout, WinPoint place, MenuPicture& picture, WinRect texels, int palette,
                        float depth) {
    const auto [u, v, width, height] = texels;
    if (u >= MENU_PAGE_SIZE)
        return draw_part(layout, place, picture.right, {u - MENU_PAGE_SIZE, v, width, height}, palette, depth);
    // With pages of 256 texels, a piece at v 192 that is 96 high takes 64 from `main` and 32 from
    // the top of `below`. At v 256 `upper` is 0, and all of it comes from `below`.
    const int upper = std::clamp<int>(MENU_PAGE_SIZE - v, 0, height);
    draw_part(layout, place, picture.main, {u, v, width, upper}, palette, depth);
    draw_part(layout, place + WinPoint(0, upper), picture.below, {u, v + upper - MENU_PAGE_SIZE, width, height - upper},
              palette, depth);
}

void bmenu_scene_textures_load(SceneWindowBatches batches, InstancePool* instances, SfxPool& pool) {
    auto create = [&](BatchKind kind, BlendMode blend_mode, uint32_t render_flags = 0, const char* file = "") {
        RsdLoadOptions options = menu_batch_options(blend_mode, render_flags);
        options.instance_pool = instances;
        return d3d_sfx_batch_create(true, kind, options, file, pool);
    };
    for (int slot = 0; slot < std::ssize(SCENE_FILES); slot++) {
        const SceneFile& file = SCENE_FILES[slot];
        // A slot without a file for this layout is left as it was.
        if (const char* name = menu_layout_lo ? file.lo : file.hi)
            batches[slot] = create(BatchKind::TexturedQuad2d, file.blend_mode, file.render_flags, name);
    }
    batches[SCENE_INTERIOR] = create(BatchKind::GouraudQuad2d, BlendMode::Half);
    batches[SCENE_HIGHLIGHT] = create(BatchKind::FlatQuad2d, BlendMode::Add);
}

Layout bmenu_scene_layout(SceneWindowBatches batches) {
    // Static, so that the list outlives this call and the returned layout may refer to it. A
    // further call overwrites the same two entries.
    static std::array<MenuBatch*, 2> font_pages;
    font_pages = {&batches[SCENE_FONT_A], &batches[SCENE_FONT_B]};

    Layout layout = menu_layout();
    layout.font_pages = font_pages;
    layout.clock_digit.batch = layout.clock_colon.batch = &batches[SCENE_SHEET_B];
    auto& frame = layout.frame;
    // btl_win_c_l.tim has no 320x240 counterpart, so in that layout the frame is taken from sheet
    // B.
    for (Piece* piece : {&frame.top, &frame.bottom, &frame.left, &frame.right, &frame.top_left, &frame.top_right,
                         &frame.bottom_left, &frame.bottom_right})
        piece->batch = &batches[menu_layout_lo ? SCENE_SHEET_B : SCENE_SHEET_C];
    return layout;
}
