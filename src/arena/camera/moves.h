// What the camera scripts aim at, and the tasks that take a point there. When the camera pool is full nothing starts.
// A new task doesn't end an older one of its stream: both write the point, and the later slot wins.
#pragma once

#include "arena/camera/scripts.h"

// A place by an actor.
struct ActorAim {
    CameraPoint kind = CameraPoint::Eye;
    int row = 0;
    int special_part = 0;
    PsxVector offset = {};
    bool as_target = false;  // the eye's offset turns by the actor's `direction`, not by its facing
};

// An eye's offset is scaled to the model, and turned if the stream says so; a focus's is lifted by the model's height.
PsxSVector bcam_actor_point(const ActorAim& aim, const BattleCameraStream& stream);

// The last frame lands exactly. Fewer than 1 are 1.
void bcam_move_start(BattleCameraStream& stream, const PsxSVector& to, int frames);
// With fewer than 1 frame these two go on until the next shot.
void bcam_follow_start(BattleCameraStream& stream, const ActorAim& aim, int frames);

struct CameraOrbit {
    int16_t angle_step = 0, radius = 0, angle = 0, radius_step = 0, height_step = 0;  // a radius of 1 is 8 units
    int16_t frames = 0;
};
void bcam_orbit_start(BattleCameraStream& eye, const BattleCameraStream& focus, const CameraOrbit& orbit);

// Round the actor from its front, as far off as the attacker's and the target's radius together, doubled so often.
PsxSVector bcam_point_beside(int row, int doublings, int angle, int y);
