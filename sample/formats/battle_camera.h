// Writers of the battle's camera scripts, and the encoder of the "camdat" files that hold them.
//
//     PositionScript().place(ON_ATTACKER, {5000, -1500, 0}).wait(10).move(ON_TARGET, {6000, -2000, 0}, 8).stop()
//     FocusScript().follow(ON_ATTACKER, {}, 10).wait(10).move(ON_TARGET, {}, 8).stop()
//
// Moves, follows and orbits go on by themselves; only a wait, and a place at an actor, take the script's time.
// They have the commands that the sample game uses; raw() writes any other.
#pragma once

#include <array>

#include "sample/formats/polygons.h"

namespace sample {

// Offsets count from an actor's first special part. Several targets count as one, on the ground between them.
enum CameraSubject { ON_ATTACKER, ON_TARGET };

enum class CameraPoint { Position, Focus };

// The two kinds share most commands, but not their bytes.
template <CameraPoint POINT>
struct CameraScript {
    static constexpr bool IS_POSITION = POINT == CameraPoint::Position;
    Writer code;

    CameraScript& raw(std::initializer_list<int> bytes);
    CameraScript& wait(int frames);
    Bytes stop();

    CameraScript& from_view();  // where the camera is now
    CameraScript& place(Point3 point);
    CameraScript& place(CameraSubject subject, Point3 offset);
    CameraScript& move(Point3 point, int frames);
    CameraScript& move(CameraSubject subject, Point3 offset, int frames);
    CameraScript& follow(CameraSubject subject, Point3 offset, int frames);

    // Round the focus, from the height that the point has. Angle 0 lies at +z, 1024 at +x; all steps are a frame's.
    CameraScript& orbit(int angle, int angle_step, int radius, int radius_step, int height_step,
                        int frames) requires IS_POSITION;
};

using PositionScript = CameraScript<CameraPoint::Position>;
using FocusScript = CameraScript<CameraPoint::Focus>;

struct CameraShot {
    Bytes position, focus;
};

// Three ways to show the same thing; the game picks one.
using CameraShots = std::array<CameraShot, 3>;

Bytes encode_camera_file(const std::vector<CameraShots>& by_selector, const CameraShots& victory);

}  // namespace sample
