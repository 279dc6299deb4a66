#include "world/terrain/streaming.h"

#include <algorithm>
#include <deque>
#include <list>

#include "world/camera.h"
#include "world/lock.h"
#include "world/mode.h"
#include "world/movement.h"
#include "world/terrain/blocks.h"
#include "world/view/overlays.h"

namespace {

constexpr size_t BLOCK_SLOTS = 8, MESH_SLOTS = 32, MOST_WAITING = 16;
constexpr int READ_INTERVAL = 5 * WM_FRAME_STEP - 1, LONGEST_WAIT = 150;
constexpr int STALL_REQUESTS = 3, STALL_FRAMES = 300;
constexpr int WINDOW_REACH = 2, HALF_WEDGE = 896;

struct LoadedBlock {
    int id = 0;
    Bytes bytes;
};

struct WaitingMesh {
    MeshPlace place;
    int age = 0;
};

struct Streaming {
    // Together these hold the slots.
    std::list<LoadedBlock> loaded;  // the last used first
    std::vector<int> requested;

    std::list<WmMesh> resident;  // likewise
    std::vector<WaitingMesh> waiting;

    std::deque<MeshPlace> jobs;  // waiting meshes whose blocks have come
    int swap_level = 0;
    int read_timer = 0, stall_frames = 0;
} stream;

bool is_waiting(MeshPlace place) { return std::ranges::count(stream.waiting, place, &WaitingMesh::place); }

// Answers whether the block is there already.
bool want_block(int id) {
    if (auto found = std::ranges::find(stream.loaded, id, &LoadedBlock::id); found != stream.loaded.end()) {
        stream.loaded.splice(stream.loaded.begin(), stream.loaded, found);
        return true;
    }
    if (std::ranges::count(stream.requested, id) || stream.requested.size() == BLOCK_SLOTS) return false;
    if (stream.loaded.size() + stream.requested.size() == BLOCK_SLOTS) stream.loaded.pop_back();
    stream.requested.push_back(id);
    return false;
}

void want_blocks_around(const WmVector& point) {
    constexpr int REACH = BLOCK_SIDE / 2;
    for (int dz : {-REACH, REACH}) {
        for (int dx : {-REACH, REACH}) want_block(wm_block_of(wm_mesh_of(point + WmVector{dx, 0, dz})));
    }
}

void want_meshes(const WmVector& player) {
    for (WaitingMesh& mesh : stream.waiting) mesh.age++;
    std::erase_if(stream.waiting, [](const WaitingMesh& mesh) { return mesh.age >= LONGEST_WAIT; });
    std::erase_if(stream.jobs, std::not_fn(is_waiting));
    if (stream.waiting.size() >= MOST_WAITING) return;

    for (MeshPlace place : wm_meshes_in_view(player)) {
        if (is_waiting(place) || wm_mesh_resident(place) || stream.waiting.size() == MESH_SLOTS) continue;
        if (stream.resident.size() + stream.waiting.size() == MESH_SLOTS) stream.resident.pop_back();
        stream.waiting.push_back({place});
        if (want_block(wm_block_of(place))) stream.jobs.push_back(place);
    }
}

void read_nearest_block(MeshPlace ahead) {
    auto distance = [&](int id) {
        return std::abs(modulo_signed(id % BLOCK_COLUMNS * BLOCK_MESHES - ahead.column, MESH_COLUMNS)) +
               std::abs(modulo_signed(id / BLOCK_COLUMNS * BLOCK_MESHES - ahead.row, MESH_ROWS));
    };
    const int id = std::ranges::min(stream.requested, {}, distance);
    std::erase(stream.requested, id);
    stream.loaded.push_front({id, wm_block_read(id, wm_mode.map_kind, stream.swap_level)});
    for (const WaitingMesh& mesh : stream.waiting) {
        if (wm_block_of(mesh.place) == id && !std::ranges::count(stream.jobs, mesh.place))
            stream.jobs.push_back(mesh.place);
    }
}

bool unpack_next() {
    if (stream.jobs.empty()) return false;
    const MeshPlace place = stream.jobs.front();
    const auto block = std::ranges::find(stream.loaded, wm_block_of(place), &LoadedBlock::id);
    if (block == stream.loaded.end()) return false;
    stream.jobs.pop_front();
    std::erase_if(stream.waiting, [&](const WaitingMesh& mesh) { return mesh.place == place; });
    stream.resident.push_front(wm_mesh_unpack(block->bytes, place));
    return true;
}

// When the reading can't keep up for ten seconds, the player waits in the dark.
void guard_against_stall() {
    const bool was_stalled = stream.stall_frames >= STALL_FRAMES;
    stream.stall_frames = std::ssize(stream.requested) >= STALL_REQUESTS ? stream.stall_frames + 1 : 0;
    const bool stalled = stream.stall_frames >= STALL_FRAMES;
    if (stalled == was_stalled) return;
    wm_control_set(!stalled, ControlReason::Stall);
    if (stalled)
        wm_fade_out(4);
    else
        wm_fade_in(16);
}

}  // namespace

void wm_terrain_reset() { stream = {}; }

void wm_swap_level_set(int level) { stream.swap_level = level; }

void wm_start_blocks_load(const WmVector& player) {
    for (auto& [id, bytes] : wm_start_blocks_read(player, wm_mode.map_kind, stream.swap_level)) {
        stream.loaded.push_back({id, std::move(bytes)});
    }
}

void wm_streaming_step(const WmVector& player) {
    const WmVector ahead = player + wm_ahead(-MESH_SIZE, -wm_camera.angle);
    want_blocks_around(ahead);
    want_meshes(player);
    if (stream.read_timer == 0 && !stream.requested.empty() && wm_lock_acquire(LOCK_TERRAIN)) {
        read_nearest_block(wm_mesh_of(ahead));
        stream.read_timer = READ_INTERVAL;
        wm_lock_release(LOCK_TERRAIN);
    }
    if (stream.read_timer > 0) stream.read_timer--;

    while (unpack_next()) continue;
    guard_against_stall();
}

std::vector<MeshPlace> wm_meshes_in_view(const WmVector& player) {
    const WmVector left_edge = wm_ahead(-4096, HALF_WEDGE - wm_camera.angle);
    const WmVector right_edge = wm_ahead(-4096, -HALF_WEDGE - wm_camera.angle);
    const WmVector off_centre = wm_local_position(player) - WmVector{MESH_SIZE / 2, 0, MESH_SIZE / 2};
    std::vector<MeshPlace> places = {wm_mesh_of(player)};
    for (int rows = -WINDOW_REACH; rows <= WINDOW_REACH; rows++) {
        for (int columns = -WINDOW_REACH; columns <= WINDOW_REACH; columns++) {
            const WmVector way = WmVector{columns * MESH_SIZE, 0, rows * MESH_SIZE} - off_centre;
            auto side_of = [&](const WmVector& edge) { return edge.z * way.x - edge.x * way.z; };
            const int ring = std::max(std::abs(columns), std::abs(rows));
            if (ring == 1 || (ring == WINDOW_REACH && side_of(left_edge) < 0 && side_of(right_edge) > 0)) {
                places.push_back(wm_mesh_beside(places[0], columns, rows));
            }
        }
    }
    return places;
}

WmMesh* wm_mesh_resident(MeshPlace place) {
    auto found = std::ranges::find(stream.resident, place, &WmMesh::place);
    return found != stream.resident.end() ? &*found : nullptr;
}

WmMesh* wm_mesh_use(MeshPlace place) {
    auto found = std::ranges::find(stream.resident, place, &WmMesh::place);
    if (found == stream.resident.end()) return nullptr;
    stream.resident.splice(stream.resident.begin(), stream.resident, found);
    return &*found;
}

const WmMesh* wm_mesh_of_triangle(const TriangleRef& triangle) {
    const WmMesh* mesh = wm_mesh_resident(triangle.mesh);
    return mesh && triangle.number < std::ssize(mesh->triangles) ? mesh : nullptr;
}
