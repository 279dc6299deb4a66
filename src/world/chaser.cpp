#include "world/chaser.h"

#include <cstdlib>

#include "world/camera.h"
#include "world/entities/pool.h"
#include "world/entities/shadows.h"
#include "world/random.h"
#include "world/script/calls.h"
#include "world/terrain/streaming.h"
#include "world/view/textures.h"

namespace {

// Its points are counted from the corner.
constexpr WmVector CORNER = {0x34000, 0, 0x20000}, HOME = {10000, 0, 15000};
constexpr WmVector NORTH_START = {7500, 0, 4600}, SOUTH_START = {8200, 0, 25400};
constexpr WmVector RANGE_START = {0x30000, 0, 0x1C000};
constexpr int RANGE_SIZE = 0x10000, MIDDLE_X = 0x36000, MIDDLE_Z = 146071;
constexpr int STRIDE = 100, REACH = 200;

// Its body is drawn on every fourth of the points that it has passed, from the tail to the head.
constexpr int RING_SIZE = 48, POINTS_PER_PIECE = 4;
constexpr int PIECE_ROWS[] = {7, 6, 5, 4, 3, 3, 3, 3, 3, 2, 1, 0};
constexpr int PIECE_TEXELS = 16, PIECE_HALF_SIZE = 300, SIGHT = 30000;

struct PathPoint {
    WmVector at;  // y is the ground's height
    int direction = 0;
};

struct WmChaser {
    bool started = false, placed = false;
    std::array<PathPoint, RING_SIZE> ring;
    int head = 0;
    int direction = 0;
    int wander_turn = 0, wander_frames = 0;
    bool on_ground = false;
    WmGroundCache cache;

    int player_type = 0, player_model = -1;  // in the last update
    bool east_entry = false;
} chaser;

void turn_home(PathPoint& head) {
    head.at.x = (63 * head.at.x + HOME.x) >> 6;
    head.at.z = (63 * head.at.z + HOME.z) >> 6;
    chaser.direction = head.direction + HALF_TURN;
}

// The nearer it is, the sharper it may turn.
void steer(const WmVector& from, const WmVector& prey) {
    auto gap_after = [&](int direction) { return wm_flat_length(prey - (from + wm_ahead(STRIDE, direction))); };
    const int straight = chaser.direction, gap = gap_after(straight);
    const int turn = gap <= 300 ? 0 : 300000 / gap;
    for (int direction : {straight + turn, straight - turn}) {
        if (gap_after(direction) < gap) chaser.direction = direction;
    }
}

void wander() {
    if (chaser.wander_frames-- >= 1) return;
    chaser.wander_frames = (wm_random() + 64) >> 2;
    chaser.wander_turn = (wm_random() - 128) >> 2;
}

void move(const WmEntity& player) {
    PathPoint& head = chaser.ring[chaser.head];
    if (!std::exchange(chaser.on_ground, false)) turn_home(head);
    const WmVector prey = player.position - CORNER;
    const bool edible = (WALKERS | BIRDS).has(player.model);
    if (edible && wm_flat_length(prey - head.at) <= REACH) return wm_call_system(SYSTEM_CAUGHT);

    if (edible && player.ground.type == TERRAIN_MARSH)
        steer(head.at, prey);
    else
        wander();
    chaser.head = (chaser.head + 1) % RING_SIZE;
    chaser.ring[chaser.head] = {head.at + wm_ahead(STRIDE, chaser.direction), chaser.direction};
    chaser.direction = modulo(chaser.direction + chaser.wander_turn, PSX_TURN);
}

void draw_body() {
    for (int piece = 0; piece < std::ssize(PIECE_ROWS); piece++) {
        const PathPoint& point = chaser.ring[(chaser.head + (piece + 1) * POINTS_PER_PIECE - 1) % RING_SIZE];
        WmVector middle = wm_from_focus(CORNER + point.at);
        if (!wm_mesh_resident(wm_mesh_of(CORNER + point.at))) continue;
        if (std::abs(middle.x) > SIGHT || std::abs(middle.z) > SIGHT) continue;
        middle.y -= 4 * wm_curvature_drop(middle);
        wm_ground_quad(
            middle, PIECE_HALF_SIZE, PIECE_HALF_SIZE, point.direction + HALF_TURN,
            {wm_textures.chaser.get(), {0, PIECE_ROWS[piece] * PIECE_TEXELS, PIECE_TEXELS - 1, PIECE_TEXELS - 1}});
    }
}

void watch_the_edge(const WmEntity& player) {
    const bool waded_in = player.ground.type == TERRAIN_MARSH && chaser.player_type == TERRAIN_MEADOW;
    if (waded_in && player.model == chaser.player_model) chaser.east_entry = player.position.x > MIDDLE_X;
    chaser.player_type = player.ground.type;
    chaser.player_model = player.model;
}

}  // namespace

// The side is still asked for after the battle in which the serpent has caught the player.
void wm_chaser_reset() { chaser = {.east_entry = chaser.east_entry}; }

void wm_chaser_start() { chaser.started = true; }

bool wm_chaser_active() {
    if (!chaser.started || !wm_entities.player) return false;
    const WmVector within = wm_entities.player->position - RANGE_START;
    return within.x >= 0 && within.x < RANGE_SIZE && within.z >= 0 && within.z < RANGE_SIZE;
}

WmVector wm_chaser_head() { return CORNER + chaser.ring[chaser.head].at; }

void wm_chaser_probe(const WmMesh& mesh) {
    if (!wm_chaser_active() || wm_mesh_of(wm_chaser_head()) != mesh.place) return;
    const std::optional<WmGround> ground = wm_ground_lookup(mesh, wm_chaser_head(), MODEL_CHASER, &chaser.cache);
    chaser.on_ground = ground && ground->walkable;
    chaser.ring[chaser.head].at.y = chaser.on_ground ? ground->height : 0;
}

void wm_chaser_step() {
    const WmEntity* player = wm_entities.player;
    if (!player) return;
    if (chaser.started && !std::exchange(chaser.placed, true)) {  // only now is a rider in the saddle again
        chaser.ring.fill({player->position.z > MIDDLE_Z ? NORTH_START : SOUTH_START});
        chaser.direction = QUARTER_TURN;
    }
    if (wm_chaser_active()) {
        move(*player);
        draw_body();
    }
    watch_the_edge(*player);
}

bool wm_chaser_east_entry() { return chaser.east_entry; }
