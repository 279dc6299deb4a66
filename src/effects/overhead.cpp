/*
 * Draws at most one countdown or status icon over an actor, and a turning marker model for the
 * rows that are choosing. The sprites take a point above the actor, project it to the screen and
 * copy cells of the window picture there, while the marker goes through the scene as a mesh. Icons
 * share one animation counter, and each actor keeps its own marker angle. In a pause the sprites
 * are not drawn anew and the marker stands still.
 */
#include "effects/overhead.h"

#include "arena/actor.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "effects/space.h"
#include "engine/context.h"
#include "model/packet.h"
#include "state/battle_display.h"
#include "ui/layout.h"

namespace {

// On the window picture of the 320x240 layout.
constexpr int ICON_U = 64, ICON_DROWSY_V = 224, ICON_HUSHED_V = 239, ICON_SIDE = 16, ICON_FRAMES = 4;
constexpr int DIGITS_U = 136, DIGIT_SIDE = 8;
constexpr int WINDOW_PICTURE = 5;  // at 640x480 it is the upper right of four pages, and the next is the lower left

// In battle units. Neither is drawn smaller than its picture.
constexpr int ICON_SIZE = 128, DIGIT_SIZE = 64;
constexpr int ICON_FRAME_TIME = 8, MARKER_SPIN = 128;

uint16_t icons_drawn = 0;  // so the more icons there are, the faster they go

// Up and left of `corner`. No Pen: the software driver copies the window picture only in upright rectangles.
void draw_window_cell(const ScreenSpot& corner, int side, int page, WinRect cell) {
    SfxBatch* batch = btl_seffect_texture(page);
    if (!gpu_enabled() || !batch) return;
    const int k = btl_pixel_scale;
    // Spots and sides are in 320x240 units, so a side of 16 covers 32 pixels at scale 2. The
    // texels grow by the same factor, and the remainder makes them relative to their page.
    const int right = btl_screen.x + int(corner.x * float(k)), bottom = btl_screen.y + int(corner.y * float(k));
    const FloatRect texels = {cell.x * k % MENU_PAGE_SIZE, cell.y * k % MENU_PAGE_SIZE, cell.width * k,
                              cell.height * k};
    d3d_sfx_batch_add_rect({.area = {right - side * k, bottom - side * k, side * k, side * k},
                            .uv = d3d_sfx_batch_texels(texels, batch),
                            .colour = COLOUR_WHITE,
                            .z = corner.depth,
                            .palette_row = INK_WHITE},
                           batch);
}

// Empty when the point cannot be projected, so callers must test it before use.
std::optional<ScreenSpot> above(const BattleActor& actor) {
    return eff_project_from_camera(
        mat_transform_row(actor.pose.parent, Xyz(actor.position).with_y(actor.icon_height).floats()));
}

void eff_actor_icon_draw(const BattleActor& actor, int v) {
    // The counter moves once per icon, even for one that then fails to project. One icon changes
    // its picture every 8 frames, two every 4. The counter's wrap at 65536 is a multiple of 32, so
    // the cycle does not jump.
    const int frame = icons_drawn++ / ICON_FRAME_TIME % ICON_FRAMES;
    std::optional<ScreenSpot> corner = above(actor);
    if (!corner) return;
    const float size = corner->zoom * ICON_SIZE;
    // The cell is drawn up and left of its corner, so half the size centres it: at zoom 0.25 the
    // size is 32 and it reaches 16 to each side.
    corner->x += size / 2;
    corner->y += size / 2;
    draw_window_cell(*corner, std::max(int(size), ICON_SIDE), WINDOW_PICTURE + btl_pixel_scale - 1,
                     {ICON_U + frame * ICON_SIDE, v, ICON_SIDE - 1, ICON_SIDE - 1});
}

// Its last two digits.
void eff_actor_number_draw(const BattleActor& actor, int number) {
    std::optional<ScreenSpot> corner = above(actor);
    if (!corner || number == NO_COUNTDOWN) return;
    const int side = std::max(int(corner->zoom * DIGIT_SIZE), DIGIT_SIDE);
    // The tens end at the point and the ones begin there, so the pair is centred. 7 shows as 07,
    // and 123 as 23.
    for (int digit : {number / 10 % 10, number % 10}) {
        draw_window_cell(*corner, side, WINDOW_PICTURE, {DIGITS_U + digit * DIGIT_SIDE, 0, DIGIT_SIDE, DIGIT_SIDE});
        corner->x += float(side);
    }
}

// The order is the priority, and the first match ends the search. A doomed actor without a
// countdown therefore shows nothing, even if it is drowsy.
void draw_status(int row) {
    const BattleActor& actor = btl_actor(row);
    const ActorDisplay& display = btl_displays[row];
    if (display.status & STATUS_DOOMED) return eff_actor_number_draw(actor, display.doom_countdown);
    if (display.status & STATUS_HARDENING) return eff_actor_number_draw(actor, display.stone_countdown);
    if (actor.look.statuses & STATUS_DROWSY) return eff_actor_icon_draw(actor, ICON_DROWSY_V);
    if (actor.look.statuses & STATUS_HUSHED) return eff_actor_icon_draw(actor, ICON_HUSHED_V);
}

void eff_actor_turn_marker_draw(BattleActor& actor) {
    int16_t& spin = actor.marker_angles.y;
    // At 128 a frame a full turn takes 32 frames. It moves on before the test for drawing, so
    // skipped frames do not hold it back.
    if (btl_effects_run) spin = int16_t((spin + MARKER_SPIN) % PSX_TURN);
    if (!gpu_enabled() || !eff_battle_scene) return;
    MATRIX place = mat_rotation_y(psx_degrees(spin));
    mat_set_translation(Xyz(actor.position).with_y(actor.marker_height).floats(), place);
    EngineContext& ctx = *eng_context_get();
    // All actors share this one model, so its matrix must be set just before each draw.
    rsd_set_world_matrix(mat_mul_affine(place, actor.pose.parent), eff_battle_scene->turn_marker.get(), ctx);
    d3d_draw_mesh_ref(eff_battle_scene->turn_marker.get(), ctx);
}

}  // namespace

void eff_actor_overhead_draw(int row) {
    BattleActor& actor = btl_actor(row);
    if (row == SPECIAL_ROW || !row_is_valid(row) || actor.flags.hidden) return;
    // In a pause the last frame's sprites are still there.
    if (btl_effects_run) draw_status(row);
    if (!actor.flags.no_turn_marker && row_in(btl_turn_marker_rows, row)) eff_actor_turn_marker_draw(actor);
}
