// The battle's view: an eye, a focus and the matrix that is made of them.
//
// The scripts (scripts.h) run three shots of the action side by side. In each logic step bcam_frame advances them and
// bcam_select chooses between one of them, the fight's fixed placement and a glide back to that. An effect's own camera
// path runs later in the step, and simply writes the two points.
#pragma once

#include "model/fixed_matrix.h"
#include "state/battle_results.h"

inline PsxSVector bcam_eye, bcam_focus;

// From battle space to camera space. It is built before each logic step, and so is a step behind the points.
inline PsxMatrix btl_camera_matrix = psx_matrix_identity();
// For effects, who put them back to 0: a move across the view, in battle units, and a turn of the camera itself.
inline PsxPoint btl_shake_offset;
inline PsxSVector btl_camera_angles;
void btl_special_parent_update();  // builds the matrix

constexpr PsxVector BCAM_UP = {0, -PSX_ONE, 0};
// An eye that is on its target looks along z.
PsxMatrix bcam_look_at_matrix(const PsxSVector& eye, const PsxSVector& target, const PsxVector& up = BCAM_UP);

// A selector from 0 on names three shots of the camera file. CAMERA_DEFAULT runs no script.
constexpr int CAMERA_INTRO = CAMERA_FOLLOW_ON;
inline int bcam_selector = CAMERA_DEFAULT;

constexpr int BCAM_STREAM_COUNT = 3;
constexpr int BCAM_HOME_STREAM = 3;  // no script runs on it, and no restart leaves it
inline int bcam_stream = 0;          // the shot that is shown

inline int bcam_placement = 0;  // which of the fight's four is home
inline int bcam_intro_id = 0;
inline bool bcam_home_return = true;    // the view has yet to glide home
inline bool btl_camera_frozen = false;  // scripts and their moves stand still

// Before a fight: everything above afresh, and the view at placement 0. The intro's id stays.
void bcam_reset();
// A new shot, unless the selector is CAMERA_KEEP: the scripts start over, and the frame's number picks one of the
// three.
void bcam_restart(int selector);

void bcam_frame(int selector);
void bcam_select(int selector, bool choosing_target);

void bcam_show_stream(int stream);
void bcam_show_placement();
void bcam_show_home();  // half of the way that is left
