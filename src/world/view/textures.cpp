/*
 * Loads the batches for a kind of map, picks the current frame of the animated ground textures and
 * hands out ground batches by number. Everything lives in wm_textures: it owns the batches, while
 * terrain_shown holds plain pointers into its terrain and frames lists. On the main world
 * wm_texture_animate has to run after a load and before wm_terrain_texture is asked for an
 * animated number, which has no batch until then.
 */
#include "world/view/textures.h"

#include <algorithm>

#include "engine/context.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "graphics/load_options.h"
#include "state/game_clock.h"
#include "world/errors.h"
#include "world/files.h"

namespace {

// The main world's textures that show one of a run of frames. The first five runs have eight, the others four.
constexpr std::array<int, ANIMATED_TEXTURE_COUNT> ANIMATED_TEXTURES = {
    264, 275, 265, 276, 67, 257, 129, 236, 196, 56, 205, 235, 188, 57, 206, 234, 253, 58, 208, 53, 61, 192};
// Run 4 starts at 8 * 4 = 32 and run 5 at 4 * 5 + 20 = 40, right after its eight frames. Given the
// number of runs, it returns the number of frames in all, which the loader uses as its limit.
constexpr size_t first_frame_of(size_t run) { return run < 5 ? 8 * run : 4 * run + 20; }

constexpr std::pair<int, int> MAIN_WORLD_ORIGINS[] = {{0, 352}, {128, 64}};

int terrain_texture_count(MapKind kind) { return kind == MapKind::Main ? 282 : kind == MapKind::Deep ? 8 : 4; }

RsdLoadOptions options_for(BlendMode blend_mode) {
    RsdLoadOptions options = rsd_options_init_sprite(blend_mode);
    options.file = file_in_archive(LGP_WORLD);
    return options;
}

Batch sprites(const char* file, BlendMode blend_mode) {
    return d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options_for(blend_mode), file, *eng_context_get());
}

Batch plain(BatchKind kind, BlendMode blend_mode) {
    RsdLoadOptions options = options_for(blend_mode);
    options.render_flags |= RENDER_VERTEX_ALPHA;
    return d3d_sfx_batch_create(kind, options, "", *eng_context_get());
}

// A map needn't use all its numbers.
Batch terrain(const std::string& name) {
    // Without this file the number gets a null batch, which wm_terrain_texture later reports if a
    // triangle asks for it.
    if (!lgp_find(name + ".tex", LGP_WORLD)) return nullptr;
    RsdLoadOptions options = options_for(BlendMode::None);
    options.batch_flags |= BATCH_FORWARD_WINDING;
    options.render_flags |= RENDER_EXACT_TEXTURE;
    return d3d_sfx_batch_create(BatchKind::GouraudTexturedTriangle2d, options, name + ".tim", *eng_context_get());
}

void wm_terrain_textures_load(MapKind kind) {
    WmTextures& textures = wm_textures;
    const bool main = kind == MapKind::Main;
    for (int number = 0; number < terrain_texture_count(kind); number++) {
        const bool animated = main && std::ranges::count(ANIMATED_TEXTURES, number);
        // An animated number still takes its place in the list, as a null, so that the index stays
        // equal to the texture's number. Number 7 is written as 007 on the main world and as 7 on
        // the other maps.
        textures.terrain.push_back(animated ? nullptr
                                            : terrain(eng_format("t%d_%0*d", int(kind), main ? 3 : 1, number)));
        textures.terrain_shown.push_back(textures.terrain.back().get());
    }
    for (size_t frame = 0; main && frame < first_frame_of(ANIMATED_TEXTURE_COUNT); frame++) {
        textures.frames.push_back(terrain(eng_format("f_%03zu", frame)));
    }
}

// The ground lists are appended to, so they must be empty here; wm_textures_load frees the old set
// first.
void load_for(MapKind kind) {
    WmTextures& textures = wm_textures;
    textures.kind = kind;
    textures.radar = sprites("radar.tim", BlendMode::Half);
    textures.markers = sprites("map.tim", BlendMode::Half);
    textures.fade = plain(BatchKind::FlatQuad2d, BlendMode::Half);
    textures.view_cone = plain(BatchKind::GouraudTriangle2d, BlendMode::Add);
    if (kind != MapKind::Deep) textures.shadow = sprites("shadow.tim", BlendMode::Half);
    // The index is the blend mode itself, so the array's order must follow the values of
    // BlendMode.
    for (size_t mode = 0; mode < textures.particles.size(); mode++)
        textures.particles[mode] = sprites("dfx.tim", BlendMode(mode));
    if (kind == MapKind::Main) {
        textures.chaser = sprites("farground.tim", BlendMode::None);
        textures.sky = plain(BatchKind::GouraudQuad2d, BlendMode::None);
        textures.sky_band = sprites("wm_kumo.tim", BlendMode::Add);
        textures.sky_sprite = sprites("meteo.tim", BlendMode::Add);
    }
    if (kind == MapKind::Small)
        textures.snow = {sprites("snow4.tim", BlendMode::Add), sprites("snow5.tim", BlendMode::Add)};
    wm_terrain_textures_load(kind);
}

}  // namespace

void wm_textures_load(MapKind kind, bool late_story) {
    if (wm_textures.kind == kind && wm_textures.late_story == late_story) return;
    // When the map stays and just the story has moved on, the large map alone is replaced. The
    // flag is stored after the freeing, which would reset it.
    if (wm_textures.kind != kind) {
        wm_textures_free();
        load_for(kind);
    }
    wm_textures.late_story = late_story;
    wm_textures.large_map = sprites(late_story ? "bigmap2.tim" : "bigmap.tim", BlendMode::Half);
}

// Clears the kind along with the batches, so that the next load starts afresh, and the pointers in
// terrain_shown go together with what they point to.
void wm_textures_free() { wm_textures = {}; }

void wm_texture_animate() {
    if (wm_textures.frames.empty()) return;
    const std::vector<TextureAnimation>& animations = wm_files.texture_animations;
    for (size_t run = 0; run < ANIMATED_TEXTURE_COUNT; run++) {
        const auto [count, ticks] = run < animations.size() ? animations[run] : TextureAnimation{};
        // With 4 frames of 10 ticks, tick 75 gives 75 / 10 = 7 and 7 % 4 = 3, the run's fourth
        // frame. A count or duration of 0, or a run that the file doesn't list, stays on the first
        // frame and avoids dividing by zero.
        const size_t frame = first_frame_of(run) + (count != 0 && ticks != 0 ? app_clock_ticks() / ticks % count : 0);
        wm_textures.terrain_shown[ANIMATED_TEXTURES[run]] =
            wm_textures.frames[std::min(frame, wm_textures.frames.size() - 1)].get();
    }
}

TerrainTexture wm_terrain_texture(int number) {
    TerrainTexture texture;
    // A number past the end leaves the batch null, so callers have to expect that. The number must
    // not be negative.
    if (number < std::ssize(wm_textures.terrain_shown)) texture.batch = wm_textures.terrain_shown[number];
    if (!texture.batch) wm_log_once(eng_format("terrain texture %d is missing", number));
    if (wm_textures.kind == MapKind::Main && number < std::ssize(MAIN_WORLD_ORIGINS)) {
        std::tie(texture.origin_u, texture.origin_v) = MAIN_WORLD_ORIGINS[number];
    }
    return texture;
}
