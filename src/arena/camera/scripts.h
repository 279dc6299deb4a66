// Camera scripts: short byte codes that each move one point, the eye ("position") or the focus. A stream is a pair of
// them. They come from the layout's camera file, but for the intros, which the program has itself.
//
// A script that is missing, runs off its end or loops without ending a frame is logged once, and stops.
#pragma once

#include <array>
#include <set>
#include <vector>

#include "arena/camera/view.h"
#include "platform/bytes.h"

enum class CameraPoint { Eye, Focus };

struct BattleCameraStream {
    PsxSVector point = {};  // outlasts the scripts
    bool restart = true;
    size_t cursor = 0;
    uint16_t wait = 0;
    bool rotate = false;  // the eye's offsets from an actor turn with that
    bool linear = false;  // else moves ease in and out
    bool broken = false;
};

// The last of each is BCAM_HOME_STREAM.
using CameraStreams = std::array<BattleCameraStream, BCAM_STREAM_COUNT + 1>;
inline CameraStreams bcam_position_streams, bcam_focus_streams;

inline bool bcam_ground_focus = false;  // the focus moves to an actor's feet

// The camera file, with the offsets of its scripts: three for each selector, one after the other.
struct CameraScriptFile {
    struct Tables {
        std::vector<uint32_t> actions, victory;
    };
    std::string name;
    Bytes bytes;
    Tables eye, focus;
    std::set<int> reported;  // the selectors whose fault has been logged
};
inline CameraScriptFile btl_camera_script_data;

CameraScriptFile bcam_scripts_parse(Bytes bytes, std::string_view name);
void bcam_scripts_load(int layout);

// From its first byte on, as far as a cursor reaches. Empty where there is none.
ByteView bcam_script(CameraPoint kind, int stream, int selector);

// One frame of one script.
void bcam_position_script_run(int stream, int selector);
void bcam_focus_script_run(int stream, int selector);

// The placement in use.
PsxSVector bcam_placement_point(CameraPoint kind);
