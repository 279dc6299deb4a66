#include "app/end_screen.h"

#include <algorithm>

#include "engine/config.h"
#include "engine/input.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "graphics/batch.h"
#include "graphics/draw.h"
#include "sound/sound.h"
#include "state/modes.h"
#include "state/request.h"
#include "ui/textures.h"

namespace {

constexpr int FADE_STEP = 51;
constexpr int MUSIC_FADE_STEPS = 60;
constexpr float PICTURE_DEPTH = 0.01f;
constexpr float TILE_TEXTURE_HEIGHT = 256;

// Each shows its texture's whole width, from the top down.
struct Tile {
    const char* file;
    int x, y, width, height;
};
constexpr Tile LARGE_TILES[] = {
    {"e_over_a.tim", 32, 24, 256, 256},  {"e_over_b.tim", 288, 24, 256, 256},  {"e_over_c.tim", 544, 24, 64, 256},
    {"e_over_d.tim", 32, 280, 256, 176}, {"e_over_e.tim", 288, 280, 256, 176}, {"e_over_f.tim", 544, 280, 64, 176},
};
constexpr Tile SMALL_TILES[] = {{"e_over_la.tim", 16, 12, 256, 216}, {"e_over_lb.tim", 272, 12, 32, 216}};

struct EndScreen {
    PictureArea area;
    std::span<const Tile> tiles;
    std::vector<std::unique_ptr<SfxBatch>> pictures;  // one a tile; null where its file is missing
    std::unique_ptr<SfxBatch> fade;
    bool confirmed = false;
    int fade_in_level = 255, fade_out_level = 0;
} screen;

void app_end_screen_load(EngineContext& ctx) {
    const std::string path = app_paths.data_path + "cd/disc_us.lgp";
    if (!lgp_open(path, LGP_END_SCREEN)) eng_log("Failed to load: %s\n", path.c_str());
    rsd_build_mode_set(false);
    RsdLoadOptions options = rsd_options_init_sprite(BlendMode::None);
    options.file = file_in_archive(LGP_END_SCREEN);
    options.folder = "";
    for (const Tile& tile : screen.tiles)
        screen.pictures.push_back(d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options, tile.file, ctx));

    options.blend_mode = BlendMode::Half;
    options.render_flags |= RENDER_VERTEX_ALPHA;
    screen.fade = d3d_sfx_batch_create(BatchKind::FlatQuad2d, options, "", ctx);
}

void draw_picture(EngineContext& ctx) {
    for (size_t i = 0; i < screen.tiles.size(); i++) {
        const Tile& tile = screen.tiles[i];
        d3d_sfx_batch_add_rect({.area = {screen.area.x + tile.x, screen.area.y + tile.y, tile.width, tile.height},
                                .uv = {0, 0, 1, tile.height / TILE_TEXTURE_HEIGHT},
                                .z = PICTURE_DEPTH},
                               screen.pictures[i].get());
        d3d_sfx_batch_draw(screen.pictures[i].get(), ctx);
    }
}

// Answers how dark this frame is. While both fades run, the darker one counts.
int step_fades(EngineContext& ctx) {
    int level = 0;
    if (screen.confirmed) {
        level = std::min(screen.fade_out_level, 255);
        screen.fade_out_level += FADE_STEP;
        if (level == 255) eng_request_module(app_main_module, ctx);
    }
    if (screen.fade_in_level > FADE_STEP) {
        level = std::max(level, screen.fade_in_level);
        screen.fade_in_level -= FADE_STEP;
    }
    return level;
}

void app_end_fade_quad(int level, EngineContext& ctx) {
    const auto [x, y, width, height] = screen.area;
    d3d_sfx_batch_add_rect({.area = {x, y, width, height}, .colour = colour_argb(level, 0, 0, 0)}, screen.fade.get());
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    d3d_sfx_batch_draw(screen.fade.get(), ctx);
}

}  // namespace

void app_end_screen_begin(EngineContext& ctx) {
    screen = {};
    screen.area = app_picture_area();
    screen.tiles = screen.area.width == 640 ? std::span<const Tile>(LARGE_TILES) : SMALL_TILES;
    app_end_screen_load(ctx);
}

void app_end_screen_frame(EngineContext& ctx) {
    gfx_instances_begin_frame(ctx);
    gfx_sfx_pool_begin_frame(ctx);
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear_all(ctx);
    if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return;
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    draw_picture(ctx);
    input_map_frame(ctx);
    if (input_pressed(~0u)) screen.confirmed = true;
    if (const int level = step_fades(ctx); level > 0) app_end_fade_quad(level, ctx);
    gfx_end_scene(ctx);
}

void app_end_screen_end(EngineContext&) {
    snd_command(SOUND_MUSIC_VOLUME_TRANS, MUSIC_FADE_STEPS, 0);
    menu_textures_free();
    screen = {};
    app_mode_request = REQ_NONE;
    app_next_mode = MAIN_MODE_OPENING_CREDITS;
    app_current_mode = MAIN_MODE_GAME_OVER;
    lgp_close(LGP_END_SCREEN);
}
