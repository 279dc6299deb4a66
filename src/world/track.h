// The track: a path of walkable triangles that leads away from the player, and up to three models that follow it.
// One triangle is searched in each update, for as long as the path stays in view.
#pragma once

#include <optional>
#include <vector>

#include "world/terrain/ground.h"

// The track's models make for this point while the player is near it.
constexpr WmVector TRACK_TARGET = {239233, 0, 137567};

enum class TrackState { Idle, Searching, Found, Failed };

struct TrackEntry {
    TriangleRef triangle;
    WmVector centre;
    uint8_t used_edges = 0;  // bit n: the edge from vertex n to the next
};

// Into a mesh that is yet to be shown.
struct BorderCrossing {
    WmVector point;
    int side = 0;  // by which the old mesh is left
    bool dead_end = false;
};

struct WmTrack {
    TrackState state = TrackState::Idle;
    bool armed = false;    // the search starts at the player's next ground
    bool reports = false;  // its end is to be acted on
    bool toward_target = false;
    std::vector<TrackEntry> path;
    std::vector<TriangleRef> used;
    std::optional<BorderCrossing> crossing;
    std::optional<TriangleRef> highlight;  // the terrain clears it when it shows that triangle
};
inline WmTrack wm_track;

void wm_track_reset();
void wm_track_arm();
void wm_track_start(const TriangleRef& triangle);
void wm_track_mesh_enter(const WmMesh& mesh);  // for each mesh that is shown
void wm_track_step();
bool wm_track_search_over();

// The models, in track_models.cpp.
enum TrackMode { TRACK_NONE, TRACK_ARRIVE, TRACK_DEPART, TRACK_WILD_BIRD };
void wm_track_models_reset();
void wm_track_mode_set(int mode);
void wm_track_place(int mode);  // puts the focus on the path
void wm_track_models_step();
bool wm_track_busy();
