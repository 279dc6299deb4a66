/*
 * Keeps 256 drops in a fixed array and moves and draws them once a frame. A drop falls as a streak
 * until it is below the ground, then shows its splash frames, then starts again at a new height
 * over the same spot. eff_rain_init has to come first: it hands over the random function, without
 * which eff_rain_frame does nothing.
 */
#include "arena/rain.h"

#include "arena/scene.h"
#include "arena/stage_motion.h"
#include "graphics/draw.h"
#include "model/projection.h"
#include "model/render_sets.h"
#include "state/game_clock.h"

namespace {

constexpr int FIELD_SIDE = 0x4000;
constexpr int LOWEST_START = -10000;
constexpr int FALL_SPEED = 400, STREAK_LENGTH = 600;
constexpr int SPLASH_FRAMES = 7, SPLASH_TEXELS = 32, SPLASH_RADIUS = 128, SPLASH_HEIGHT = -2;

struct BattleRainDrop {
    PsxSVector position;
    std::optional<int> splash;  // the frames that it has shown since it landed
};

std::array<BattleRainDrop, 256> drops;
RandomFunction draw_number = nullptr;

// From -8192 to 8191: 20000 leaves 3616 after the division and gives -4576.
int16_t random_place() { return int16_t(draw_number() % FIELD_SIDE - FIELD_SIDE / 2); }
// Between -10000 and -42767 before the clamp, which keeps the highest starts within 16 bits.
int16_t random_height() { return int16_t(std::max(LOWEST_START - draw_number() / 2, INT16_MIN)); }

// A pause holds up the fall, but neither the landing nor the new start.
void move(BattleRainDrop& drop, bool running) {
    // The counter goes from 0 to 7, and frames 0 to 6 have been drawn by then. An optional that
    // holds 0 counts as set, so a drop that has just landed takes the next branch.
    if (drop.splash == SPLASH_FRAMES) {
        drop.splash.reset();
        drop.position.y = random_height();
    } else if (drop.splash) {
        if (running) drop.position.y = SPLASH_HEIGHT;
    } else if (drop.position.y > 0) {
        drop.splash = 0;
    } else if (running) {
        drop.position.y += FALL_SPEED;
    }
}

void eff_rain_splash_draw(int frame) {
    constexpr int16_t R = SPLASH_RADIUS;
    POLY_FT4 splash = {.colour = {128, 128, 128, GPU_SEMI_TRANSPARENT}};
    const int u = frame * SPLASH_TEXELS;
    gpu_packet_set_texels(u + 1, 1, u + SPLASH_TEXELS - 2, SPLASH_TEXELS - 1, splash);
    psx_rot_average4_slots({-R, 0, R}, {R, 0, R}, {-R, 0, -R}, {R, 0, -R});
    gpu_draw_primitive(splash);
}

void eff_rain_streak_draw() {
    const LINE_G2 streak = {.corners = {{{.colour = {1, 1, 1, GPU_SEMI_TRANSPARENT}}, {.colour = {128, 128, 128}}}}};
    psx_rot_trans_pers_slot0({0, -STREAK_LENGTH, 0});
    psx_rot_trans_pers_slot1({});
    gpu_draw_primitive(streak);
}

void draw(const BattleRainDrop& drop, SfxBatch* picture) {
    psx_geom_matrix() = btl_object_matrix({.position = drop.position});
    psx_gte_set_transform();
    if (!drop.splash)
        eff_rain_streak_draw();
    else if (picture)
        eff_rain_splash_draw(*drop.splash);
}

}  // namespace

void eff_rain_init(RandomFunction random) {
    draw_number = random;
    for (BattleRainDrop& drop : drops) drop = {{random_place(), random_height(), random_place()}};
    // A second call scatters the drops anew but keeps the picture.
    if (!eff_battle_scene || eff_battle_scene->rain) return;
    eff_battle_scene->rain = btl_scene_glow_batch(BatchKind::TexturedQuad2d, "RAIN7.TIM", *eff_battle_scene);
}

void eff_rain_frame() {
    if (!draw_number) return;
    const bool running = !btl_paused;
    SfxBatch* picture = eff_battle_scene ? eff_battle_scene->rain.get() : nullptr;
    gpu_bind_texture(POLY_FT4::KIND, GPU_SET_ADD, picture);
    for (BattleRainDrop& drop : drops) {
        move(drop, running);
        if (!running) continue;
        if (gpu_enabled()) draw(drop, picture);
        // Counted after drawing, so that frame 0 is seen.
        if (drop.splash) ++*drop.splash;
    }
}
