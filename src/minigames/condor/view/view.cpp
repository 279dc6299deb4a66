/*
 * Prepares the picture once and then draws it frame by frame. The display settles where the view
 * lies and at what scale, and creating the view sets the projection from it before textures and
 * models are loaded. A frame is either the help screen alone or the map, the units, the ring or
 * the deploy line, and at last the sprites.
 */
#include "minigames/condor/view/view.h"

#include "graphics/draw.h"
#include "minigames/condor/cursor.h"
#include "model/projection.h"

namespace {

constexpr float NEAR_PLANE = 100, FAR_PLANE = 32000;
constexpr int MAP_TILT = 70;
constexpr int BORDER = 10;  // above and below the view

// At the ground's distance a unit of space is a unit of the map.
void set_up_projection(const CondorData& data, const PictureArea& port, EngineContext& ctx) {
    ctx.near_plane = NEAR_PLANE;
    ctx.far_plane = FAR_PLANE;
    ctx.aspect_height = ctx.projection_offset_x = ctx.projection_offset_y = 0;
    ctx.sprite_half_texel = false;
    gfx_set_viewport(port.x, port.y, port.width, port.height, ctx);
    mat_model_set(mat_identity(), ctx);
    mat_view_set(mat_identity(), ctx);
    psx_set_fov_reference(CONDOR_VIEW_SIZE.y);
    // The projection scales by this distance divided by the depth, so at a depth of the ground's
    // height the factor is one.
    psx_set_geom_screen(data.ground_height);
    psx_set_column_vector_mode(true);
    gfx_set_render_state(STATE_NO_CULLING, false, ctx);
}

PsxMatrix tilted_camera(PsxMatrix camera) {
    PsxMatrix tilt;
    // With 4096 to a turn, 70 is a tilt of about six degrees.
    return psx_mul_matrix2(psx_rot_matrix_xyz({MAP_TILT, 0, 0}, tilt), camera);
}

}  // namespace

CondorDisplay condor_display_for(bool software, int mode) {
    const int scale = mode == GRAPHICS_MODE_HIGH ? 2 : 1;
    // In the remaining modes the picture keeps its 320x240 and is centred on 640x480: half of what
    // is left over is 160 and 120.
    const CondorPoint origin = mode == GRAPHICS_MODE_LOW || scale == 2 ? CondorPoint{} : CondorPoint{160, 120};
    // The border grows with the scale, so the view starts at row 20 when doubled and at row 130
    // when centred.
    return {
        software, {origin.x, origin.y + BORDER * scale, CONDOR_VIEW_SIZE.x * scale, CONDOR_VIEW_SIZE.y * scale}, scale};
}

std::optional<CondorView> condor_view_create(const CondorData& data, const CondorDisplay& display, EngineContext& ctx) {
    set_up_projection(data, display.port, ctx);
    std::optional<CondorTextures> textures = condor_textures_load(display, ctx);
    // The projection has been changed by now and isn't put back on failure.
    if (!textures) return {};
    return CondorView{display, tilted_camera(data.camera), std::move(*textures), condor_models_load(ctx)};
}

void condor_render_frame(const CondorState& state, CondorView& view, EngineContext& ctx) {
    if (state.screen == CondorScreen::Help) return condor_help_draw(view, ctx);
    condor_map_draw(state, view, ctx);
    condor_units_draw(state, view, ctx);
    if (state.screen == CondorScreen::Ring)
        condor_ring_draw(state, view, ctx);
    else
        condor_deploy_line_draw(state, view, ctx);
    condor_sprites_draw(condor_hud_sprites(state), view, ctx);
}
