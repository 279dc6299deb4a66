// Where the models stand: units and objects on the map, the markers, the unit list, and the ring.
#include "graphics/draw.h"
#include "minigames/condor/cursor.h"
#include "minigames/condor/projectiles.h"
#include "minigames/condor/ring.h"
#include "minigames/condor/units.h"
#include "minigames/condor/view/view.h"

namespace {

// Places models before the camera and hands them to condor_model_draw. Map places go through
// before_eye, and world_of joins the result with angles and scale into one matrix. A picture of
// the map is built in a fixed order: units and objects, what glows, the list's box, the listed
// units, and last the selection marker. The purchase ring has its own call and its own camera.
constexpr int SCALE_DIVISOR = 10;
constexpr CondorPoint UNITS_SEEN = {320, 240};
constexpr CondorSlots DRAWN_OBJECTS = {40, 52};

constexpr int MARKER_RAISED = 10;
// By type, how far up the map the marker is moved from the unit's place.
constexpr int MARKER_ABOVE[CONDOR_TYPES] = {0,  40, 40, 44, 40, 20, 28, 44, 44, 0,  0,  0, 40,
                                            40, 20, 20, 48, 38, 30, 40, 20, 20, 20, 20, 46};
constexpr uint32_t MARKER_TINT = colour_rgb(128, 0, 0), LIST_SHADE = 0xA0000000;
constexpr float LIST_DEPTH = 0.7f;
enum { FRAME_LANE, FRAME_LANDING };  // of the aim marker

constexpr int RING_RADIUS = 140, RING_TILT = 184, RING_RAISED = 280, RING_SCALE = 3;
constexpr int RING_CENTRE_Y = -28;  // so that the one in front stands above the type's panel
constexpr int PREVIEW_DISTANCE = 2010 - 64;

// For the two specialists and the archer: the enemy that each beats, and the one that it fears.
struct Preview {
    int shown_type, enemy;
    CondorPoint place;
};
constexpr Preview PREVIEWS[] = {
    {2, CONDOR_SECOND_SOLDIER, {12, 21}}, {2, CONDOR_THIRD_SOLDIER, {34, 21}}, {3, CONDOR_THIRD_SOLDIER, {12, 21}},
    {3, CONDOR_FIRST_SOLDIER, {34, 24}},  {4, CONDOR_FIRST_SOLDIER, {12, 24}}, {4, CONDOR_SECOND_SOLDIER, {34, 21}},
};

// Holds references only, so it must not outlive the call that made it.
struct Scene {
    const CondorState& state;
    CondorView& view;
    EngineContext& ctx;

    int usual_scale() const { return state.data->ground_height / SCALE_DIVISOR; }

    PsxVector before_eye(CondorPoint place, int raised) const {
        const CondorPoint from_centre = place - state.view - CONDOR_VIEW_CENTRE;
        // The ground lies at ground_height along the line of sight, and a raised thing is that
        // much nearer. The matrix only turns the point, so the camera's translation is added by
        // hand.
        const PsxVector turned =
            psx_apply_matrix(view.camera, psx_short(from_centre.x, from_centre.y, state.data->ground_height - raised));
        return {turned.x + view.camera.t[0], turned.y + view.camera.t[1], turned.z + view.camera.t[2]};
    }

    void draw(int type, int frame, const MATRIX& world, std::optional<uint32_t> tint = {}) const {
        condor_model_draw(view.models, type, frame, world, tint, ctx);
    }
};

// The matrix reaches the graphics untransposed, so a model is scaled, then turned by minus `angles` in the order x, y,
// z, and then by minus `about_y`.
MATRIX world_of(const PsxVector& position, const PsxSVector& angles, int about_y, const PsxVector& scale) {
    PsxMatrix matrix, heading;
    // The product ends up in `matrix`. The position is put in after the scaling, so it stays
    // unscaled.
    psx_mul_matrix(psx_rot_matrix_xyz(angles, matrix), psx_rot_matrix_xyz(psx_short(0, about_y, 0), heading));
    return psx_matrix_to_float(psx_trans_matrix(psx_scale_matrix_l(matrix, scale), position));
}

MATRIX world_of(const PsxVector& position, const PsxSVector& angles, int about_y, int scale) {
    return world_of(position, angles, about_y, PsxVector{scale, scale, scale});
}

// All stand equally far from the eye, and would cut into each other. Moving along the line of sight changes nothing but
// that: who is lower on the screen comes in front.
MATRIX in_depth_order(MATRIX world, int y_in_view, int ground_height) {
    // Position and axes grow by the same factor, which leaves the projected picture alone. At a
    // ground height of 2400, y 240 gives 1, y 120 gives 1.05 and y 0 gives 1.1, the farthest.
    // Places outside the view are held to these ends.
    const float factor = 1 + float(std::clamp(UNITS_SEEN.y - y_in_view, 0, UNITS_SEEN.y)) / float(ground_height);
    for (int row = 0; row < 4; row++)
        for (int column = 0; column < 3; column++) world[row][column] *= factor;
    return world;
}

// The sides face each other, and lean in opposite senses.
PsxSVector angles_of(const CondorUnit& unit) {
    if (unit.slot < CONDOR_FIGHTER_SLOTS.end)
        return psx_short(unit.is_enemy() ? unit.rot_x : -unit.rot_x, 0, unit.rot_z);
    // True within a quarter turn of 0 on either side. Only then, and only for the projectile, is
    // rot_y negated.
    const bool flies_down = unit.rot_y <= QUARTER_TURN || unit.rot_y >= 3 * QUARTER_TURN;
    return psx_short(-unit.rot_x, unit.type == CONDOR_PROJECTILE && flies_down ? -unit.rot_y : unit.rot_y, unit.rot_z);
}

// Fighters are raised above the ground while they stand in the unit list, and this is what tells
// them from those on the map. Objects may be raised without being listed.
bool is_listed(const CondorUnit& unit) { return unit.slot < CONDOR_FIGHTER_SLOTS.end && unit.raised > 0; }

void draw_unit(const Scene& scene, const CondorUnit& unit, std::optional<uint32_t> tint = {}) {
    const CondorPoint in_view = unit.place - scene.state.view;
    const bool seen = in_view.x >= 0 && in_view.x <= UNITS_SEEN.x && in_view.y >= 0 && in_view.y <= UNITS_SEEN.y;
    // Only fighters are left out when their place is outside the view. An object is still drawn,
    // with its depth held to the nearest end of the range.
    if (!seen && unit.slot < CONDOR_FIGHTER_SLOTS.end) return;
    const MATRIX world = world_of(scene.before_eye(unit.place + unit.shift, unit.raised), angles_of(unit),
                                  -unit.shown_heading, scene.usual_scale());
    // none
    scene.draw(unit.type, unit.frame,
               is_listed(unit) ? world : in_depth_order(world, in_view.y, scene.state.data->ground_height), tint);
}

// Over the selected unit's head, pointing where it looks.
void draw_selection_marker(const Scene& scene, const CondorUnit& unit) {
    const CondorPoint place = unit.place + unit.shift - CondorPoint{0, MARKER_ABOVE[unit.type]};
    scene.draw(CONDOR_SELECTION_MARKER, 0,
               world_of(scene.before_eye(place, unit.raised + MARKER_RAISED), psx_short(0, 0, -unit.heading), 0,
                        scene.usual_scale()));
}

// The lane of a rolling shot, or where a lobbed one comes down.
void draw_aim_marker(const Scene& scene, const CondorUnit& unit) {
    const int scale = scene.usual_scale();
    if (unit.type == CONDOR_ROLLER || unit.type == CONDOR_TRIPLE_ROLLER) {
        // The triple roller's lane is a third longer: a scale of 150 gives 200.
        const int length = unit.type == CONDOR_TRIPLE_ROLLER ? scale * 100 / 75 : scale;
        const MATRIX world = world_of(scene.before_eye(unit.place, MARKER_RAISED),
                                      psx_short(-QUARTER_TURN, 0, -unit.heading), 0, {scale, scale, length});
        return scene.draw(CONDOR_AIM_MARKER, FRAME_LANE, world, MARKER_TINT);
    }
    // The landing place is `range` away along the shown heading, then moved up the map by the
    // height at which a lob starts.
    const CondorPoint landing =
        unit.place + condor_heading_vector(unit.shown_heading, unit.range) - CondorPoint{0, CONDOR_LOB_START_ABOVE};
    const MATRIX world = world_of(scene.before_eye(landing, MARKER_RAISED), psx_short(-QUARTER_TURN, 0, 0), 0,
                                  {unit.type == CONDOR_WIDE_LOBBER ? 2 * scale : scale, scale, scale});
    scene.draw(CONDOR_AIM_MARKER, FRAME_LANDING, world, MARKER_TINT);
}

// The fading unit and the aim are added to the picture. Only Direct3D would do that without being told.
void draw_what_glows(const Scene& scene) {
    const CondorState& state = scene.state;
    gfx_set_render_pass(RenderPass::Overlay2d, scene.ctx);
    gfx_set_blend_mode(BlendMode::Add, scene.ctx);
    gfx_override_blend_mode(BlendMode::Add, scene.ctx);
    // step_death lowers `dying` from 80, so the red falls from 160 by 4 a step. Since it is added
    // to the picture, the unit melts away towards black. Those still waiting for their turn to
    // fade are drawn as usual.
    if (const CondorUnit* fading = state.unit(state.fading_slot))
        draw_unit(scene, *fading, colour_rgb(2 * fading->dying, 0, 0));
    const CondorUnit* selected = state.unit(state.selected);
    if (selected && (state.screen == CondorScreen::Facing || state.screen == CondorScreen::FacingOfNewUnit))
        draw_aim_marker(scene, *selected);
    // The override has to end here, or the models drawn next would be added to the picture too.
    gfx_end_blend_override(scene.ctx);
}

void draw_list_box(const Scene& scene) {
    const CondorUnitList& list = scene.state.list;
    SfxBatch* shade = scene.view.textures.shade.get();
    // The list's corner is a place on the map, hence the subtraction. The box reaches 20 beyond
    // the list on the left and 10 on the right.
    const FloatRect area =
        scene.view.display.area(list.corner - scene.state.view - CondorPoint{20, 0}, list.size + CondorPoint{30, 15});
    d3d_sfx_batch_add_rect({.area = area, .colour = LIST_SHADE, .z = LIST_DEPTH}, shade);
    d3d_sfx_batch_draw(shade, scene.ctx);
}

}  // namespace

void condor_units_draw(const CondorState& state, CondorView& view, EngineContext& ctx) {
    const Scene scene = {state, view, ctx};
    const auto units = condor_units_in(state, {0, DRAWN_OBJECTS.end});
    gfx_set_render_pass(RenderPass::Scene3d, ctx);
    // The fading unit is left to draw_what_glows, and the listed ones wait until the box is drawn,
    // so that they appear over it.
    for (const CondorUnit& unit : units)
        if (unit.in_use && unit.slot != state.fading_slot && !is_listed(unit)) draw_unit(scene, unit);

    draw_what_glows(scene);
    if (state.screen == CondorScreen::UnitList) draw_list_box(scene);

    gfx_set_render_pass(RenderPass::Scene3d, ctx);
    for (const CondorUnit& unit : units)
        if (unit.in_use && is_listed(unit)) draw_unit(scene, unit);
    if (const CondorUnit* selected = state.unit(state.selected)) draw_selection_marker(scene, *selected);
}

void condor_ring_draw(const CondorState& state, CondorView& view, EngineContext& ctx) {
    const Scene scene = {state, view, ctx};
    const CondorRing& ring = state.ring;
    const int ground = state.data->ground_height, scale = scene.usual_scale();
    PsxMatrix camera;
    // Turning the camera by ring.angle moves the whole ring, so the entries keep their fixed
    // places on the circle.
    psx_rot_matrix_xyz(psx_short(RING_TILT, ring.angle, 0), camera);

    for (int entry = 0; int type : condor_ring_types(state)) {
        // Entry 0 stands at heading 0 and each further one a step back from it. `entry` is raised
        // only in the draw below, after this use.
        const CondorPoint on_ring = condor_heading_vector(-condor_ring_angle_step(state) * entry, RING_RADIUS);
        const PsxVector turned = psx_apply_matrix(camera, psx_short(on_ring.x, 0, -on_ring.y));
        const PsxVector position = {turned.x, turned.y + RING_CENTRE_Y, turned.z + ground - RING_RAISED};
        scene.draw(type, 0,
                   mat_mul(world_of({}, {}, -ring.spins[entry++], scale),
                           world_of(position, psx_short(-RING_TILT, 0, 0), 0, RING_SCALE * ground)));
    }
    for (const auto& [shown_type, enemy, place] : PREVIEWS) {
        // The previews show only while the ring is not being steered. For type 3 that is the third
        // soldier at the left and the first at the right.
        if (ring.steered || shown_type != condor_ring_shown_type(state)) continue;
        scene.draw(enemy, 0,
                   world_of({2 * place.x, 2 * place.y + 10, PREVIEW_DISTANCE}, {}, -ring.preview_spin, scale / 2));
    }
}
