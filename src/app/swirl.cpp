#include "app/swirl.h"

#include <algorithm>
#include <utility>

#include "app/main_module.h"
#include "engine/config.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "model/fixed_matrix.h"
#include "model/offscreen.h"
#include "model/packet.h"
#include "model/render_flags.h"
#include "state/modes.h"

namespace {

// The picture is captured in two halves, each of 160 x 240 texels whatever the size of the screen.
constexpr int HALF_WIDTH = 160, HALF_HEIGHT = 240;
constexpr int COLUMNS = 10, ROWS = 8, HALF_COLUMNS = COLUMNS / 2;
constexpr int TILE_TEXELS = 32;
constexpr int CENTRE_OFFSET = 25;  // it turns about a point right of and below the middle

constexpr int STILL_FRAMES = 3;
constexpr int FADE_AFTER_STEP = 46, LAST_STEP = 79, FADE_SPEED = 4;
constexpr int SMEAR_ALPHA = 64;

// Each half is captured twice: to be blended while it moves, and to be drawn as it is while it stands.
enum SwirlSlot { LEFT_MOVING, LEFT_STILL, RIGHT_MOVING, RIGHT_STILL, SLOT_COUNT };

struct Swirl {
    PictureArea area;
    int factor = 1;  // pixels for each texel
    int phase = 0;
    bool captured = false;
    std::array<OffscreenSlot, SLOT_COUNT> slots;

    int step_count = 0;
    int angle = 0;
    int scale = 4160, scale_step = 4;
    int brightness = 128;

    bool advancing() const { return phase >= STILL_FRAMES; }
    bool done() const { return step_count >= LAST_STEP; }
} swirl;

using Grid = std::array<std::array<PsxPoint, COLUMNS + 1>, ROWS + 1>;

void app_swirl_capture() {
    for (int index = 0; index < SLOT_COUNT; index++) {
        OffscreenScene& scene = gfx_offscreen_slot_take(swirl.slots)->scene;
        const bool right = index >= RIGHT_MOVING, still = index == LEFT_STILL || index == RIGHT_STILL;
        scene.area = {swirl.area.x + (right ? swirl.area.width / 2 : 0), swirl.area.y, HALF_WIDTH, HALF_HEIGHT};
        scene.step_x = scene.step_y = swirl.factor;
        scene.batch_kind = BatchKind::TexturedQuad2d;
        scene.blend_mode = still ? BlendMode::None : BlendMode::Half;
    }
}

Grid project_grid() {
    PsxMatrix fixed;
    psx_scale_matrix(psx_rot_matrix_xyz(psx_short(0, 0, swirl.angle), fixed), {swirl.scale, swirl.scale, PSX_ONE});
    const MATRIX matrix = psx_matrix_to_float_col(fixed);

    const int tile = TILE_TEXELS * swirl.factor;
    const int centre_x = swirl.area.width / 2 + CENTRE_OFFSET * swirl.factor;
    const int centre_y = swirl.area.height / 2 + CENTRE_OFFSET * swirl.factor;
    Grid grid;
    for (int row = 0; row <= ROWS; row++) {
        for (int column = 0; column <= COLUMNS; column++) {
            const PsxVector from = {column * tile - centre_x, row * tile - centre_y, 0};
            const PsxVector to = psx_truncate(mat_rotate_col(matrix, psx_floats(from)));
            grid[row][column] = {int16_t(to.x + centre_x + swirl.area.x), int16_t(to.y + centre_y + swirl.area.y)};
        }
    }
    return grid;
}

void app_swirl_quad_draw(int row, int column, const Grid& grid) {
    const int left = column % HALF_COLUMNS * TILE_TEXELS, top = row * TILE_TEXELS;
    POLY_FT4 quad;
    gpu_packet_set_texels(left + (column == HALF_COLUMNS), top, left + TILE_TEXELS - 1, top + TILE_TEXELS - 1, quad);
    for (int corner = 0; corner < 4; corner++) quad.corners[corner].at = grid[row + corner / 2][column + corner % 2];

    const int slot = (column < HALF_COLUMNS ? LEFT_MOVING : RIGHT_MOVING) + (swirl.advancing() ? 0 : 1);
    const uint32_t colour = gpu_color_to_device(swirl.brightness, swirl.brightness, swirl.brightness, SMEAR_ALPHA);
    gpu_emit_poly_ft4_screen(colour, quad.corners, 0, 0, 1, swirl.slots[slot].batch.get());
}

void app_swirl_step(EngineContext& ctx) {
    if (swirl.advancing()) swirl.step_count++;
    if (swirl.step_count > FADE_AFTER_STEP) swirl.brightness = std::max(swirl.brightness - FADE_SPEED, 0);
    if (swirl.done()) eng_request_module(app_main_module, ctx);

    const Grid grid = project_grid();
    if (swirl.advancing()) {
        swirl.angle -= swirl.step_count * 3 / 4 + 5;
        swirl.scale += swirl.scale_step;
        swirl.scale_step += swirl.step_count / 10 + 8;
    }
    for (int slot : {LEFT_MOVING, RIGHT_MOVING})
        gfx_batch_set_flags(RENDER_QUARTER_BLEND, swirl.slots[slot].batch.get());
    for (int row = 0; row < ROWS; row++)
        for (int column = 0; column < COLUMNS; column++) app_swirl_quad_draw(row, column, grid);
}

void draw_scene(EngineContext& ctx) {
    if (swirl.phase == STILL_FRAMES) {
        d3d_log_line("Swirl sound_effect1\n");
        app_swirl_sound(SWIRL_EFFECT);
        d3d_log_line("End of Swirl sound_effect1\n");
    }
    gpu_set_enabled(true);
    app_swirl_step(ctx);
    if (!swirl.advancing()) gfx_offscreen_slots_draw(RenderPass::Scene3d, swirl.slots, ctx);
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    gfx_deferred_draw(ctx);
    gfx_depth_sort_end_frame(ctx);
    gfx_offscreen_slots_draw(RenderPass::Overlay2d, swirl.slots, ctx);
    swirl.phase++;
}

}  // namespace

void app_swirl_begin(EngineContext& ctx) {
    d3d_log_line("Entering FRAME_INITIALIZE SWIRL\n");
    swirl = {};
    swirl.area = app_picture_area();
    swirl.factor = swirl.area.height / HALF_HEIGHT;
    psx_set_column_vector_mode(true);
    gfx_clear(false, true, false, ctx);
    d3d_log_line("Exitting FRAME_INITIALIZE SWIRL\n");
}

void app_swirl_frame(EngineContext& ctx) {
    gfx_frame_pools_reset(ctx);
    if (!std::exchange(swirl.captured, true)) app_swirl_capture();
    gfx_offscreen_slots_update(swirl.slots, ctx);
    if (gfx_begin_scene(RenderPass::Scene3d, ctx)) {
        draw_scene(ctx);
        gfx_end_scene(ctx);
    }
    if (swirl.done()) {
        gfx_set_viewport(swirl.area.x, swirl.area.y, swirl.area.width, swirl.area.height, ctx);
        gfx_set_background_color({.alpha = 1}, ctx);
        gfx_clear(true, true, true, ctx);
    }
}

void app_swirl_end(EngineContext&) {
    d3d_log_line("Entering FRAME_QUIT SWIRL\n");
    gfx_offscreen_slots_release(swirl.slots);
    app_next_mode = MAIN_MODE_BATTLE;
    d3d_log_line("Exitting FRAME_QUIT SWIRL\n");
}
