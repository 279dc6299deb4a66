#include "arena/camera/view.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/camera/scripts.h"
#include "arena/placement.h"
#include "arena/screen.h"
#include "arena/tasks.h"
#include "state/save_record.h"

namespace {

constexpr uint16_t OPTIONS_CAMERA_BITS = 0x0300, OPTIONS_CAMERA_FIXED = 0x0100;

// Actions that can't be followed from the placement.
constexpr int SHOWN_WHEN_FIXED[] = {59, 60, 69, 89, 109, 119, 203};

enum class View { Stream, Placement, Home };

// The last duel is all camera work: the player's setting doesn't count there, and the view never glides home.
View view_for(int selector, bool choosing_target) {
    const bool last_duel = btl_formation.setup.stage == LAST_DUEL_STAGE;
    const bool fixed = !last_duel && (save_record.options & OPTIONS_CAMERA_BITS) == OPTIONS_CAMERA_FIXED;
    if (btl_battle_over) return fixed ? View::Placement : View::Stream;
    if (choosing_target && !btl_effect_sequence) return View::Home;
    if (selector == CAMERA_INTRO) return View::Stream;
    if (fixed && std::ranges::count(SHOWN_WHEN_FIXED, selector) == 0) return View::Placement;
    return selector == CAMERA_DEFAULT || (btl_idle && !last_duel) ? View::Home : View::Stream;
}

// Answers whether it has moved.
bool halve_distance(const PsxSVector& to, PsxSVector& point) {
    const PsxSVector from = point;
    point = psx_short(from.x + (to.x - from.x) / 2, from.y + (to.y - from.y) / 2, from.z + (to.z - from.z) / 2);
    return point != from;
}

void bcam_home_step() {
    PsxSVector& eye = bcam_position_streams[BCAM_HOME_STREAM].point = bcam_eye;
    PsxSVector& focus = bcam_focus_streams[BCAM_HOME_STREAM].point = bcam_focus;
    if (!bcam_home_return) return;
    const bool eye_moved = halve_distance(bcam_placement_point(CameraPoint::Eye), eye);
    const bool focus_moved = halve_distance(bcam_placement_point(CameraPoint::Focus), focus);
    bcam_home_return = eye_moved || focus_moved;
}

PsxVector unit(PsxVector v) {
    psx_vector_normal(v, v);
    return v;
}

}  // namespace

PsxMatrix bcam_look_at_matrix(const PsxSVector& eye, const PsxSVector& target, const PsxVector& up) {
    PsxVector forward = unit({target.x - eye.x, target.y - eye.y, target.z - eye.z});
    if (forward == PsxVector{}) forward.z = PSX_ONE;
    if (forward.z == up.z) forward.z++;  // so that it is never along `up`
    const PsxVector right = unit(psx_outer_product12(forward, up));
    const PsxVector down = unit(psx_outer_product12(forward, right));

    PsxMatrix view;
    for (int i = 0; const PsxVector& row : {right, down, forward})
        for (int value : {row.x, row.y, row.z}) view.m[i++] = int16_t(value);
    const PsxVector turned_eye = psx_truncate(mat_rotate_col(psx_matrix_to_float_col(view), psx_floats(eye)));
    return psx_trans_matrix(view, {-turned_eye.x, -turned_eye.y, -turned_eye.z});
}

void btl_special_parent_update() {
    PsxMatrix own;
    psx_rot_matrix_yxz(btl_camera_angles, own);
    psx_trans_matrix(own, {btl_shake_offset.x, btl_shake_offset.y, 0});
    btl_camera_matrix = psx_comp_matrix(own, bcam_look_at_matrix(bcam_eye, bcam_focus));
}

void bcam_reset() {
    bcam_tasks_reset();
    bcam_selector = CAMERA_DEFAULT;
    bcam_stream = bcam_placement = 0;
    bcam_home_return = true;
    btl_camera_frozen = bcam_ground_focus = false;
    btl_shake_offset = {};
    btl_camera_angles = {};
    bcam_show_placement();
    bcam_position_streams.fill({.point = bcam_eye});
    bcam_focus_streams.fill({.point = bcam_focus});
    btl_special_parent_update();
}

void bcam_restart(int selector) {
    if (selector == CAMERA_KEEP) return;
    bcam_selector = selector;
    btl_camera_frozen = false;
    for (CameraStreams* streams : {&bcam_position_streams, &bcam_focus_streams})
        for (BattleCameraStream& stream : *streams) stream.restart = true;
    bcam_tasks_reset();

    const int pick = btl_frame_tick % (BCAM_STREAM_COUNT + 1);
    if (bcam_stream != BCAM_HOME_STREAM && pick != BCAM_HOME_STREAM) bcam_stream = pick;
}

void bcam_frame(int selector) {
    if (btl_camera_frozen) return;
    for (int stream = 0; stream < BCAM_STREAM_COUNT; stream++) {
        bcam_focus_script_run(stream, selector);
        bcam_position_script_run(stream, selector);
    }
    bcam_tasks_run();
}

void bcam_select(int selector, bool choosing_target) {
    switch (view_for(selector, choosing_target)) {
    case View::Placement: return bcam_show_placement();
    case View::Home: return bcam_show_home();
    case View::Stream: bcam_home_return = true; return bcam_show_stream(bcam_stream);
    }
}

void bcam_show_stream(int stream) {
    bcam_eye = entry_or_first(bcam_position_streams, stream).point;
    bcam_focus = entry_or_first(bcam_focus_streams, stream).point;
}

void bcam_show_placement() {
    bcam_eye = bcam_placement_point(CameraPoint::Eye);
    bcam_focus = bcam_placement_point(CameraPoint::Focus);
}

void bcam_show_home() {
    bcam_home_step();
    bcam_show_stream(BCAM_HOME_STREAM);
}
