// What the program itself knows of each of its two courses.
#pragma once

#include <array>
#include <vector>

#include "model/fixed.h"

// The file carries no counts.
struct ZanFileLayout {
    size_t offset;
    int points, draw_entries, triangles, quads, sprites;
};

enum class ZanCameraMode { Follow, FixedEye, Chase, Orbit, WinnerOrbit, Count };

// Lanes go on beyond the track's edges.
struct ZanCameraPlace {
    int point, lane, height;
};

// All points count from where the bird was that set the camera off, so that any track will do.
struct ZanCameraRecord {
    ZanCameraMode mode = ZanCameraMode::Follow;
    int height = 0;  // Chase and Orbit: of the eye

    // FixedEye
    ZanCameraPlace eye = {};
    bool watches_runner = true;
    ZanCameraPlace look = {};  // or else this, with these points drawn
    int first_point = 0, last_point = 0;

    // Chase: the camera runs along from that point, at a multiple of half the runner's speed
    int start_point = 0, half_speeds = 0;

    // Orbit: each swing is 4096 divided by these
    PsxVector divisors = {};
};
extern const std::array<ZanCameraRecord, 19> ZAN_CAMERAS;

struct ZanSoundEvent {
    uint16_t command;
    int first = 0, second = 0;
};

// A piece of moving scenery.
struct ZanObject {
    PsxSVector position;
    bool loops;
    int step;  // frames of its animation each time it is drawn, until a trigger changes that
    int yaw;   // 250 to the turn
    int slot;  // of its model
};
constexpr int ZAN_OBJECTS = 15;

struct ZanCourseTables {
    ZanFileLayout file;
    int sprint_point;  // where the home stretch begins
    std::vector<int> effects;
    std::vector<ZanSoundEvent> sound_events;
    std::array<ZanObject, ZAN_OBJECTS> objects;
};
extern const ZanCourseTables ZAN_LONG_COURSE, ZAN_SHORT_COURSE;
