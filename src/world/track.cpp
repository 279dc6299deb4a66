// The track's search.
#include "world/track.h"

#include <algorithm>
#include <cstdlib>

#include "world/camera.h"
#include "world/entities/pool.h"
#include "world/errors.h"
#include "world/movement.h"
#include "world/script/calls.h"
#include "world/terrain/streaming.h"

namespace {

constexpr size_t LONGEST_PATH = 40;
constexpr uint8_t ALL_EDGES = 7;
constexpr int BORDER = 10;  // nearer than this to a mesh's side is on it

struct Side {
    int32_t WmVector::*axis;
    int outward;
};
constexpr Side SIDES[] = {{&WmVector::x, -1}, {&WmVector::z, -1}, {&WmVector::x, 1}, {&WmVector::z, 1}};

WmTrack& track = wm_track;

struct Edge {
    uint8_t from, to;
};

Edge edge_of(const MeshTriangle& triangle, int edge) {
    return {triangle.vertices[edge], triangle.vertices[(edge + 1) % 3]};
}

WmVector middle_of(const WmMesh& mesh, Edge edge) {
    const WmVector sum = mesh.vertices[edge.from].position + mesh.vertices[edge.to].position;
    return wm_mesh_origin(mesh.place) + WmVector{sum.x / 2, sum.y / 2, sum.z / 2};
}

bool lies_on(const Side& side, const WmMesh& mesh, Edge edge) {
    auto near = [&](uint8_t vertex) {
        const int along = mesh.vertices[vertex].position.*side.axis;
        return (side.outward < 0 ? along : MESH_SIZE - along) < BORDER;
    };
    return near(edge.from) && near(edge.to);
}

bool can_enter(const WmMesh& mesh, int triangle) {
    const TerrainWord& ground = mesh.triangles[triangle].ground;
    return ground.trigger != TRIGGER_BARRIER && BIRD_GROUND.has(ground.type) &&
           !std::ranges::count(track.used, TriangleRef{mesh.place, triangle});
}

void push(const WmMesh& mesh, int triangle, uint8_t used_edges) {
    WmVector sum;
    for (uint8_t vertex : mesh.triangles[triangle].vertices) sum = sum + mesh.vertices[vertex].position;
    track.used.push_back({mesh.place, triangle});
    track.path.push_back(
        {track.used.back(), wm_mesh_origin(mesh.place) + WmVector{sum.x / 3, sum.y / 3, sum.z / 3}, used_edges});
}

void pop() {
    track.path.pop_back();
    if (track.path.empty()) track.state = TrackState::Failed;
}

void leave_mesh(const WmMesh& mesh, Edge edge) {
    const Side* side = std::ranges::find_if(SIDES, [&](const Side& each) { return lies_on(each, mesh, edge); });
    if (side == std::end(SIDES)) return;
    WmVector point = middle_of(mesh, edge);
    point.*side->axis = wm_mesh_origin(mesh.place).*side->axis + (side->outward < 0 ? -BORDER : MESH_SIZE + BORDER);
    track.crossing = BorderCrossing{wm_wrap_position(point), static_cast<int>(side - SIDES)};
}

void cross(const WmMesh& mesh, int from_triangle, Edge edge) {
    for (int triangle = 0; triangle < std::ssize(mesh.triangles); triangle++) {
        for (int number = 0; number < 3 && triangle != from_triangle; number++) {
            const Edge other = edge_of(mesh.triangles[triangle], number);
            if (std::minmax(other.from, other.to) != std::minmax(edge.from, edge.to)) continue;
            if (!can_enter(mesh, triangle)) return;
            if (track.path.size() < LONGEST_PATH) return push(mesh, triangle, 1 << number);
            track.state = TrackState::Found;
            return;
        }
    }
    leave_mesh(mesh, edge);
}

// The lower, the sooner an edge with that middle is tried.
int cost_of(const WmVector& middle, const TrackEntry& entry) {
    if (entry.used_edges == 0) {
        const int wanted = track.toward_target ? wm_direction_to(entry.centre, TRACK_TARGET) : wm_camera.angle;
        return std::abs(modulo_signed(wm_direction_to(entry.centre, middle) - wanted, PSX_TURN));
    }
    if (track.toward_target) return wm_flat_length(TRACK_TARGET - middle);
    return wm_entities.player ? -wm_flat_length(wm_way(wm_entities.player->position, middle)) : 0;
}

void work_on(TrackEntry& entry, const WmMesh& mesh) {
    track.highlight = entry.triangle;
    if (entry.used_edges == ALL_EDGES) return pop();
    const MeshTriangle& triangle = mesh.triangles[entry.triangle.number];
    std::vector<int> unused;
    for (int edge = 0; edge < 3; edge++) {
        if (!(entry.used_edges >> edge & 1)) unused.push_back(edge);
    }
    const int best = std::ranges::min(
        unused, {}, [&](int edge) { return cost_of(middle_of(mesh, edge_of(triangle, edge)), entry); });
    entry.used_edges |= 1 << best;
    cross(mesh, entry.triangle.number, edge_of(triangle, best));
}

void search_step() {
    if (track.crossing && track.crossing->dead_end) {
        track.crossing.reset();
        return pop();
    }
    TrackEntry& entry = track.path.back();
    const WmMesh* mesh = wm_mesh_of_triangle(entry.triangle);
    const bool out_of_view = !mesh || track.crossing || (track.highlight && !track.toward_target);
    if (!out_of_view) return work_on(entry, *mesh);
    track.state = TrackState::Found;
    track.crossing.reset();
}

void report() {
    track.reports = false;
    if (track.state == TrackState::Failed) {
        track.state = TrackState::Idle;
        return wm_control_set(true, ControlReason::Track);
    }
    wm_orbit_mode_set(ORBIT_SCRIPTED);
    wm_camera.distance_override = 6000;
    wm_camera.pitch_override = 1500;
    wm_call_system(SYSTEM_TRACK_FOUND);
}

}  // namespace

void wm_track_reset() {
    track = {};
    wm_track_models_reset();
}

void wm_track_arm() { track.armed = track.reports = true; }

void wm_track_start(const TriangleRef& triangle) {
    track.armed = false;
    const WmMesh* mesh = wm_mesh_of_triangle(triangle);
    if (!mesh || track.state == TrackState::Searching) return;
    const WmVector at = wm_entities.player->position;
    track = {.state = TrackState::Searching,
             .reports = track.reports,
             .toward_target = at.x >= 0x36000 && at.x < 0x40000 && at.z >= 0x1C000 && at.z < 0x26000};
    push(*mesh, triangle.number, 0);
}

void wm_track_mesh_enter(const WmMesh& mesh) {
    if (!track.crossing || track.crossing->dead_end || wm_mesh_of(track.crossing->point) != mesh.place) return;
    const std::optional<WmGround> ground = wm_ground_lookup(mesh, track.crossing->point, MODEL_TRACK_LEADER, nullptr);
    if (!ground || !can_enter(mesh, ground->triangle.number)) {
        track.crossing->dead_end = true;
        return;
    }
    if (track.path.size() >= LONGEST_PATH) return wm_error(WM_ERR_TRACK_FULL);

    const Side& entered_by = SIDES[(track.crossing->side + 2) % std::size(SIDES)];
    uint8_t edges = 0;
    for (int edge = 0; edge < 3 && edges == 0; edge++) {
        if (lies_on(entered_by, mesh, edge_of(mesh.triangles[ground->triangle.number], edge))) edges = 1 << edge;
    }
    if (edges == 0) wm_error(WM_ERR_NO_BORDER_EDGE);
    push(mesh, ground->triangle.number, edges);
    track.crossing.reset();
}

// The end of a search is acted on one update later, so that a script that waits for it sees a failure too.
void wm_track_step() {
    if (track.state == TrackState::Searching) {
        search_step();
    } else if (track.reports && wm_track_search_over()) {
        report();
    }
    wm_track_models_step();
}

bool wm_track_search_over() {
    return !track.armed && (track.state == TrackState::Found || track.state == TrackState::Failed);
}
