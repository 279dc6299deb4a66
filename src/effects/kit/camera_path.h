// Hand-made camera moves: one list of commands for two tracks, the eye and the focus.
//
//     using namespace camera_tracks;
//     const CameraPath SWEEP = {focus.set({0, -1000, 0}), eye.set({0, -2000, 6000}),
//                               focus.wait(40),           eye.ease(40, 511, {4000, -2000, 3000})};
//     eff_camscript_start(SWEEP, {.frame = matrix, .actor = cast.attacker});
//
// In each frame commands are read until both tracks have frames to run, so their order matters: one for a track that is
// still busy replaces what it was doing. The path ends, writing nothing, in the frame in which it needs one more.
#pragma once

#include <functional>

#include "arena/tasks.h"
#include "effects/space.h"

enum PathOpcode {
    CPS_WAIT,
    CPS_SET,
    CPS_MOVE,
    CPS_MOVE_RELATIVE,
    CPS_ACCEL,
    CPS_EASE,
    CPS_ARC,
    CPS_ARC_REVERSE,
    CPS_ATTACH,
    CPS_DETACH,
    CPS_SET_PROJECTION,
    CPS_WAIT_HIDDEN,
};

struct PathCommand {
    bool for_eye = false;
    PathOpcode opcode = CPS_WAIT;
    int count = 0;  // frames; below 0: a variable
    Xyz to = {};
    int first = 0, second = 0;  // ease and amplitude, actor and part, or the projection distance
};
using CameraPath = std::vector<PathCommand>;

constexpr int DEFAULT_ACTOR = 0, ACTOR_BASE = -1;

struct CameraTrackWriter {
    bool is_eye;

    constexpr PathCommand wait(int frames) const { return {is_eye, CPS_WAIT, frames}; }
    // ... and leaves this point to the battle's own camera
    constexpr PathCommand wait_hidden(int frames) const { return {is_eye, CPS_WAIT_HIDDEN, frames}; }
    constexpr PathCommand set(Xyz to) const { return {is_eye, CPS_SET, 0, to}; }
    constexpr PathCommand move(int frames, Xyz to) const { return {is_eye, CPS_MOVE, frames, to}; }
    // Its distance from the other track changes evenly, so it swings round that.
    constexpr PathCommand move_relative(int frames, Xyz to) const { return {is_eye, CPS_MOVE_RELATIVE, frames, to}; }
    // From the speed that it has.
    constexpr PathCommand accel(int frames, Xyz to) const { return {is_eye, CPS_ACCEL, frames, to}; }
    constexpr PathCommand ease(int frames, int ease, Xyz to) const { return {is_eye, CPS_EASE, frames, to, ease}; }
    // An eased move that bows aside by `amplitude` 4096ths of its length.
    constexpr PathCommand arc(int frames, int ease, int amplitude, Xyz to) const {
        return {is_eye, CPS_ARC, frames, to, ease, amplitude};
    }
    constexpr PathCommand arc_reverse(int frames, int ease, int amplitude, Xyz to) const {
        return {is_eye, CPS_ARC_REVERSE, frames, to, ease, amplitude};
    }
    // From now on its points count from a part of an actor.
    constexpr PathCommand attach(int actor = DEFAULT_ACTOR, int part = ACTOR_BASE) const {
        return {is_eye, CPS_ATTACH, 0, {}, actor, part};
    }
    constexpr PathCommand detach() const { return {is_eye, CPS_DETACH}; }
    constexpr PathCommand projection(int distance) const { return {is_eye, CPS_SET_PROJECTION, 0, {}, distance}; }
};

namespace camera_tracks {
constexpr CameraTrackWriter eye = {true}, focus = {false};
constexpr int variable(int number) { return -number; }  // for a count; from 1
}  // namespace camera_tracks

// The ease curves take the progress from 0 to 4096 and a command's `ease`.
// Above 0 it starts fast, below 0 slowly. The high byte is how often the curve is bent, the low one how much that
// counts.
int eff_camscript_ease_a(int progress, int ease);
int eff_camscript_ease_c(int progress, int ease);        // the bytes are those of the signed number
int eff_camscript_ease_counted(int progress, int ease);  // bent `ease` times
int eff_camscript_ease_fixed(int progress, int ease);    // bent twice

struct CameraPathOptions {
    std::optional<PsxMatrix> frame = {};  // from the path's points to battle space; without it nothing is attached
    int actor = 0;                        // the default one
    int (*ease)(int progress, int ease) = eff_camscript_ease_a;
    bool anchored = false;  // attaching and detaching leave the camera where it is
    // A swing aims at where the other track is after the swing's frames, not after its own.
    bool swings_by_own_count = false;
    // In place of the actors' parts: where what a track is attached to stands in battle space.
    std::function<Xyz(int actor, int part)> anchor = {};
    std::array<int, 8> variables = {};
};

struct CameraPathTrack {
    PathCommand command = {};  // the last one for this track
    int frames = 0;
    Xyz at = {}, velocity = {};
    Xyz from = {};  // where an ease began, where a swing would be on a straight line, or the acceleration
    int progress = 0, progress_step = 0;               // of an ease; for a swing, the distance
    std::optional<std::pair<int, int>> attached = {};  // actor and part
};

// A task for the main or the second pool. Its options may be changed through a handle while it runs.
struct CameraPathRun {
    CameraPath path;
    CameraPathOptions options = {};
    size_t next = 0;
    CameraPathTrack eye = {}, focus = {};

    bool run(int frame);
};

TaskHandle<CameraPathRun> eff_camscript_start(CameraPath path, CameraPathOptions options = {});
