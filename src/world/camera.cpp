#include "world/camera.h"

#include <algorithm>
#include <cmath>

#include "engine/numbers.h"
#include "model/fixed.h"
#include "world/entities/pool.h"
#include "world/files.h"
#include "world/mode.h"
#include "world/movement.h"
#include "world/random.h"
#include "world/terrain/ground.h"
#include "world/terrain/streaming.h"

namespace {

constexpr ViewPreset VIEW_PRESETS[] = {{1500, 10000}, {1800, 7000}, {1800, 7000}, {1800, 4000}};
constexpr ViewPreset ORBIT_LEAST = {1152, 1000}, ORBIT_MOST = {1920, 15000};
constexpr int FULL_ZOOM = 256;
constexpr int DIP_HOLD_FRAMES = 15, DIP_STEP = 5, DEEPEST_DIP = -350;

WmCamera& camera = wm_camera;

void zoom_step() {
    WmEntity* player = wm_entities.player;
    camera.zoom = std::clamp(camera.zoom + camera.zoom_speed, 0, FULL_ZOOM);
    wm_zoom_apply();
    if (player) {
        const int top = camera.takeoff > 0 ? camera.height_limit : player->previous.y;
        player->position.y = (top - player->ground_y) * camera.zoom / FULL_ZOOM + player->ground_y;
        player->keeps_height = true;
    }
    if (camera.prev_view_mode < VIEW_BEHIND) camera.target_angle = camera.zoom * camera.angle_at_takeoff / FULL_ZOOM;
}

// The zoom gathers speed up to half way and then loses it again, which brings a take-off to rest at 242.
void takeoff_step() {
    if (camera.zoom_speed == 0 && camera.takeoff > 0) {
        wm_view_mode_set(VIEW_FLIGHT);
        wm_height_limit_set();
        camera.angle_at_takeoff = modulo_signed(camera.target_angle, PSX_TURN);
    }
    camera.zoom_speed += camera.zoom < FULL_ZOOM / 2 ? WM_FRAME_STEP : -WM_FRAME_STEP;
    if (camera.zoom_speed != 0) return zoom_step();
    if (camera.takeoff < 0) {
        wm_view_mode_set(camera.prev_view_mode);
        wm_control_set(true, ControlReason::Boarding);
    }
    camera.takeoff = 0;
}

int pitch_step() {
    if (camera.takeoff != 0) takeoff_step();
    const bool landing_from_above = camera.takeoff < 0 && camera.prev_view_mode == VIEW_ABOVE;
    const ViewPreset preset = landing_from_above ? VIEW_PRESETS[VIEW_ABOVE] : wm_view_preset();
    const int pitch = camera.pitch_override ? camera.pitch_override : preset.pitch + camera.height_offset;
    const int distance = camera.distance_override ? camera.distance_override : preset.distance;
    camera.pitch = (pitch + 3 * camera.pitch) >> 2;
    camera.distance = (distance + 3 * camera.distance) >> 2;

    const int flying_pitch = (camera.height_follow >> 5) + 1750;
    return (flying_pitch * camera.zoom + (FULL_ZOOM - camera.zoom) * camera.pitch) >> 8;
}

// How far above the player the camera may aim and still have the player's feet in the picture.
int highest_rise() {
    constexpr int LOWEST_ROW = 225;
    const Vec3 fall = mat_rotate_col(camera.rotation, {0, -1, 0});  // what is lower moves down and away
    const float room = LOWEST_ROW - camera.screen_centre_y;
    return int(room * camera.distance / std::max(camera.projection_distance * fall.y - room * fall.z, 1.0f));
}

// Ground that reaches behind the eye isn't drawn, so beside a mountain the eye rises until none of that is in view.
void rise_above_ground() {
    const int clearance = camera.view_mode == VIEW_FLIGHT ? 1400 : 900;  // flying, one sees more of the ground
    const Vec3 eye = mat_rotate_row(camera.rotation, {0, 0, -float(camera.distance)});
    const WmVector place = camera.focus + WmVector{int(eye.x), 0, int(eye.z)};
    const WmMesh* mesh = wm_mesh_resident(wm_mesh_of(place));
    const auto ground = mesh ? wm_ground_lookup(*mesh, place, MODEL_AIRSHIP, nullptr) : std::nullopt;
    if (!ground) return;
    const int clear = ground->height + clearance - int(eye.y);
    camera.height_follow = std::max(camera.height_follow, std::min(clear, wm_player_position().y + highest_rise()));
}

}  // namespace

ViewPreset wm_view_preset() { return VIEW_PRESETS[camera.view_mode]; }

void wm_view_mode_set(ViewMode mode) {
    camera.prev_view_mode = camera.view_mode;
    camera.view_mode = mode;
    if (mode < VIEW_BEHIND && !wm_on(MapKind::Small)) camera.target_angle = 0;
    camera.screen_centre_target = mode == VIEW_ABOVE ? 120 : 160;
}

void wm_orbit_mode_set(int mode) {
    camera.orbit_mode = mode;
    if (mode != ORBIT_SCRIPTED) return;
    camera.pitch_override = wm_view_preset().pitch;
    camera.distance_override = wm_view_preset().distance;
}

void wm_camera_angle_set(int angle) { camera.angle = camera.target_angle = angle; }

void wm_angle_offset_set(int facing) { camera.angle_offset = facing + camera.target_angle - HALF_TURN; }

void wm_height_limit_set() { camera.height_limit = wm_player_model() == MODEL_AIRSHIP ? 4000 : 2000; }

void wm_zoom_apply() {
    auto zoomed = [](int from, int less) { return from - (less * camera.zoom >> 8); };
    camera.screen_centre_y = camera.prev_view_mode == VIEW_ABOVE ? zoomed(120, 30) : zoomed(160, 70);
    camera.projection_distance = zoomed(400, 200);
    camera.distance = zoomed(10000, 6000);
    camera.fog_distance = zoomed(5000, 2500);
}

void wm_projection_set() {
    auto jitter = [] { return camera.shaking ? (wm_random() >> 6) - 2 : 0; };
    camera.shift_x = jitter() * wm_display.scale;
    camera.shift_y = (camera.screen_centre_y - 120 + jitter()) * wm_display.scale;
    camera.view_blocked = false;
}

void wm_camera_follow_height() {
    const WmEntity* player = wm_entities.player;
    if (!player || camera.orbit_mode == ORBIT_HELD) return;
    const int gap = player->position.y - camera.height_follow;
    if (player->moved || std::abs(gap) > 200) {
        camera.height_follow = (7 * camera.height_follow + player->position.y) >> 3;
    } else {
        camera.height_follow += std::clamp(gap, -50, 50);
    }
}

void wm_camera_ease() {
    if (camera.view_mode != VIEW_FLIGHT) {
        camera.screen_centre_y = (3 * camera.screen_centre_y + camera.screen_centre_target) >> 2;
    }
    camera.angle = camera.target_angle + modulo_signed(camera.angle - camera.target_angle, PSX_TURN);
    camera.angle = (camera.target_angle + 15 * camera.angle) >> 4;
}

void wm_camera_orbit() {
    if (camera.orbit_mode != ORBIT_FREE && camera.orbit_mode != ORBIT_SCRIPTED) return;
    camera.target_angle = modulo(camera.target_angle + camera.angle_delta, PSX_TURN);
    if (camera.orbit_mode == ORBIT_FREE) {
        camera.pitch_override = camera.distance_override = 0;
        return;
    }
    camera.pitch_override = std::clamp(camera.pitch_override + camera.pitch_delta, ORBIT_LEAST.pitch, ORBIT_MOST.pitch);
    camera.distance_override =
        std::clamp(camera.distance_override + camera.distance_delta, ORBIT_LEAST.distance, ORBIT_MOST.distance);
}

void wm_camera_matrix() {
    const int pitch = pitch_step();
    const int64_t down = int64_t{camera.distance * psx_sin(pitch) / PSX_ONE} * 16 + camera.height_follow;
    const int64_t along = int64_t{camera.distance * -psx_cos(pitch) / PSX_ONE} * 16;
    const int64_t steepest = std::ssize(wm_files.arctangents) - 1;
    const int64_t tangent = along == 0 ? steepest : std::clamp<int64_t>(down * TANGENT_ONE / along, 0, steepest);
    camera.pitch_angle = wm_files.arctangents[tangent] + HALF_TURN;
    camera.rotation = mat_mul(mat_mul(wm_rotation(Axis::Z, camera.bank), wm_rotation(Axis::X, camera.pitch_angle)),
                              wm_rotation(Axis::Y, camera.angle));
    if (camera.view_mode >= VIEW_BEHIND && camera.orbit_mode == ORBIT_FREE) rise_above_ground();
}

void wm_camera_dip() {
    if (wm_mode.step != STEP_PLAY || wm_on(MapKind::Deep)) return;
    camera.cover = (7 * camera.cover + 256 * camera.view_blocked) / 8;
    if (const bool covered = camera.cover > 128; covered != camera.covered) {
        camera.covered = covered;
        camera.covered_frames = 0;
        camera.dip_hold = DIP_HOLD_FRAMES;
    }
    if (camera.covered && camera.covered_frames < DIP_HOLD_FRAMES) camera.covered_frames++;

    const bool moved = wm_entities.player && wm_entities.player->moved;
    if (camera.dip_hold >= 0 && (moved || camera.covered_frames == DIP_HOLD_FRAMES)) camera.dip_hold--;
    if (camera.dip_hold >= 0) return;
    camera.height_offset = std::clamp(camera.height_offset + (camera.covered ? -DIP_STEP : DIP_STEP), DEEPEST_DIP, 0);
}

void wm_focus_follow(const WmVector& position, FocusEase ease) {
    if (camera.orbit_mode == ORBIT_HELD) return;
    if (ease == FocusEase::Stop) camera.focus_easing = false;
    if (ease == FocusEase::Start && camera.focus_placed) camera.focus_easing = true;
    if (!camera.focus_easing) {
        camera.focus = position;
        return;
    }
    const WmVector way = wm_way(camera.focus, position);
    camera.focus = wm_wrap_position(camera.focus + WmVector{way.x / 4, way.y, way.z / 4});
    camera.focus_easing = wm_flat_length(way) > 10;
}

WmVector wm_from_focus(const WmVector& position) { return wm_way({camera.focus.x, 0, camera.focus.z}, position); }

Vec3 wm_view_point(const Vec3& from_focus) {
    const Vec3 turned = mat_rotate_col(camera.rotation, from_focus - Vec3{0, float(camera.height_follow), 0});
    return turned + Vec3{0, 0, float(camera.distance)};
}

Vec4 wm_project(const Vec3& point) {
    if (point.z < 1) return {};
    const float pixels = float(camera.projection_distance * wm_display.scale) / point.z;
    return {float(wm_display.centre_x() + camera.shift_x) + point.x * pixels,
            float(wm_display.y + wm_display.height / 2 + camera.shift_y) + point.y * pixels,
            WM_FAR_PLANE / (WM_FAR_PLANE - WM_NEAR_PLANE) * (1 - WM_NEAR_PLANE / point.z), 1 / point.z};
}

int wm_curvature_drop(const WmVector& from_focus) {
    const Vec3 point = wm_view_point({float(from_focus.x), 0, float(from_focus.z)});
    const int64_t beyond = float_to_int(point.z) / 4 - camera.fog_distance;
    if (beyond < 1) return 0;
    const int64_t aside = float_to_int(wm_project(point).x) - wm_display.centre_x();
    return static_cast<int>(((beyond * beyond >> 12) + (aside * aside >> 10)) >> 2);
}

Vec3 wm_banked(const Vec3& point) { return mat_rotate_col(wm_rotation(Axis::Z, camera.bank), point); }

MATRIX wm_rotation(Axis axis, int angle) { return mat_transpose(mat_rotation(axis, psx_degrees(angle))); }
