#include "field/picture/streaks.h"

#include "field/picture/camera.h"
#include "field/script/variables.h"
#include "graphics/batch.h"

namespace {

constexpr int SWITCH_BANK = 7, SWITCH_INDEX = 131, SWITCH_BIT = 0x80;
constexpr int FULL_LEVEL = 255;

constexpr int FALL_FRAMES = 7, FALL_PER_FRAME = 128, STREAK_LENGTH = 256;
constexpr int BELOW_PLAYER = 768;
constexpr int SPREAD = 12, REACH = 128 * SPREAD;

constexpr float STREAK_Z = 0.01f;
constexpr uint32_t STREAK_COLOUR = 0x80404040;

std::unique_ptr<SfxBatch> batch;

bool switched_on() { return fld_var_get8(SWITCH_BANK, SWITCH_INDEX) & SWITCH_BIT; }

void respawn(StreakDrop& drop) {
    auto scatter = [](int index) { return FIELD_RANDOM_TABLE[index & 255] * SPREAD - REACH; };
    Point32 player = fld_whole_units(fld_player().position);
    drop.active = true;
    drop.counter = FALL_FRAMES;
    drop.random_index++;
    drop.upper.x = drop.lower.x = player.x + scatter(drop.random_index);
    drop.upper.y = drop.lower.y = player.y + scatter(3 * drop.random_index);
    drop.top = player.z - BELOW_PLAYER;
}

void fld_streak_quad(ScreenPoint upper, ScreenPoint lower) {
    Reservation quad = d3d_sfx_batch_reserve(1, batch.get());
    for (size_t corner = 0; corner < quad.vertices.size(); corner++) {
        ScreenPoint end = corner % 2 ? lower : upper;
        vertex_place({end.x + float(corner / 2), float(end.y), STREAK_Z, 1}, quad.vertices[corner]);
        quad.vertices[corner].colour = STREAK_COLOUR;
    }
}

}  // namespace

void fld_streaks_init(EngineContext& ctx) {
    // Staggered, so that they don't all fall in step.
    for (int i = 0; i < int(fld_streaks.size()); i++) {
        fld_streaks[i] = {};
        fld_streaks[i].counter = i & 7;
        fld_streaks[i].random_index = 4 * i;
    }
    batch = d3d_sfx_batch_create(BatchKind::FlatQuad2d, rsd_options_init_sprite(BlendMode::Half), "", ctx);
}

void fld_streak_level_reset() { fld_streak_level = switched_on() ? FULL_LEVEL : 0; }

void fld_streaks_free() { batch.reset(); }

void fld_streaks_step() {
    fld_streak_level = std::clamp(fld_streak_level + (switched_on() ? 1 : -1), 0, FULL_LEVEL);
    for (int i = 0; i < int(fld_streaks.size()); i++) {
        StreakDrop& drop = fld_streaks[i];
        if (drop.counter == 0 && i < fld_streak_level / 4) {
            respawn(drop);
        } else if (drop.counter == 0) {
            drop.counter = 1;
            drop.active = false;
        }
        drop.lower.z = drop.top + drop.counter * FALL_PER_FRAME;
        drop.upper.z = drop.lower.z + STREAK_LENGTH;
        drop.counter--;
    }
}

void fld_streaks_draw() {
    for (const StreakDrop& drop : fld_streaks) {
        if (drop.active) fld_streak_quad(fld_screen_point(drop.upper), fld_screen_point(drop.lower));
    }
}

void fld_streaks_present(EngineContext& ctx) { d3d_sfx_batch_draw(batch.get(), ctx); }

void fld_streaks_clear() { d3d_sfx_batch_reset(batch.get()); }
