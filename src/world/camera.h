// The camera: behind and above a focus that follows the player, and from there to the screen.
#pragma once

#include "graphics/matrix.h"
#include "world/geometry.h"

enum ViewMode : uint8_t {
    VIEW_ABOVE,   // north is up, and the keys are directions
    VIEW_LOW,     // the same from lower down
    VIEW_BEHIND,  // the keys steer
    VIEW_FLIGHT,
};
enum OrbitMode : int { ORBIT_FREE, ORBIT_SCRIPTED, ORBIT_HELD };

constexpr float WM_NEAR_PLANE = 500, WM_FAR_PLANE = 40000;

struct WmCamera {
    ViewMode view_mode = VIEW_ABOVE, prev_view_mode = VIEW_ABOVE;
    int target_angle = 0, angle = 0;
    int angle_offset = 0;  // of the player's facing, in VIEW_BEHIND
    int pitch = 1500, distance = 10000;
    int bank = 0;

    // The script's
    int orbit_mode = ORBIT_FREE;
    int pitch_override = 0, distance_override = 0;  // 0: the view mode's
    int16_t angle_delta = 0, pitch_delta = 0, distance_delta = 0;
    bool shaking = false;

    int takeoff = 0;  // above 0: taking off; below: landing
    int zoom = 0, zoom_speed = 0;
    int angle_at_takeoff = 0;
    int height_limit = 0;

    int height_follow = 0;
    int screen_centre_y = 160, screen_centre_target = 160;
    int projection_distance = 400;
    int fog_distance = 5000;  // a quarter of the depth at which the ground begins to curve away

    // The camera rises while near ground hides the player.
    bool view_blocked = false, covered = false;
    int cover = 0, covered_frames = 0, dip_hold = 0;
    int height_offset = 0;

    WmVector focus;
    bool focus_placed = false, focus_easing = false;
    int close_up_frames = 0;  // the player looms up instead of a battle that may not start

    // This update's view
    int shift_x = 0, shift_y = 0;  // of the projection's centre, in pixels
    int pitch_angle = 0;
    MATRIX rotation;  // in column form
};
inline WmCamera wm_camera;

struct ViewPreset {
    int pitch, distance;
};
ViewPreset wm_view_preset();

void wm_view_mode_set(ViewMode mode);
void wm_orbit_mode_set(int mode);
void wm_camera_angle_set(int angle);   // at once; setting only the target turns the camera there
void wm_angle_offset_set(int facing);  // so that the player keeps that facing
void wm_height_limit_set();            // for the player's vehicle
void wm_zoom_apply();

// An update calls these in this order.
void wm_projection_set();
void wm_camera_follow_height();
void wm_camera_ease();
void wm_camera_orbit();
void wm_camera_matrix();
void wm_camera_dip();

enum class FocusEase { Stop, AsItIs, Start };
void wm_focus_follow(const WmVector& position, FocusEase ease);

// The way from the focus to a place; its y stays the place's height.
WmVector wm_from_focus(const WmVector& position);

// From such a way into the view: x right, y down, z the depth.
Vec3 wm_view_point(const Vec3& from_focus);

// Pixels, the depth from 0 to 1, and the reciprocal w. All 0 behind the eye.
Vec4 wm_project(const Vec3& view_point);

// How much lower a thing is drawn so that the flat world looks round.
int wm_curvature_drop(const WmVector& from_focus);

// Turns a point of the screen about (0, 0) as the camera banks.
Vec3 wm_banked(const Vec3& point);
MATRIX wm_rotation(Axis axis, int angle);  // in column form
