#include "world/terrain/move_fan.h"

#include <algorithm>

#include "world/entities/boarding.h"
#include "world/entities/placing.h"
#include "world/terrain/streaming.h"
#include "world/track.h"

namespace {

constexpr int CANDIDATES = 8, NARROW_STEP = 160, WIDE_STEP = 320;
constexpr int FRAMES_ON_A_SIDE = 7, SLIDE_FRAMES = 5, HIGHEST_DISMOUNT = 200;

struct Candidate {
    WmVector position;
    int turn = 0;
    WmGround ground;
};

std::optional<WmGround> probe(std::span<WmMesh* const> meshes, const WmVector& point, const WmEntity& player) {
    const auto mesh = std::ranges::find(meshes, wm_mesh_of(point), &WmMesh::place);
    if (mesh == meshes.end()) return {};
    const std::optional<WmGround> ground = wm_ground_lookup(**mesh, point, player.model, nullptr);
    if (!ground || !ground->walkable) return {};
    const bool dismounting = wm_boarding.state == BoardState::TryingGround && BIRDS.has(player.model);
    if (dismounting && std::abs(ground->height - player.position.y) >= HIGHEST_DISMOUNT) return {};
    return ground;
}

std::optional<Candidate> first_fit(std::span<WmMesh* const> meshes, const WmEntity& player, int side) {
    const int radius = player.model == MODEL_PLANE ? 350 : 200;
    const WmVector footprint[] = {{-radius, 0, 0}, {radius, 0, 0}, {0, 0, -radius}, {0, 0, radius}};
    const int step = wm_fan.pushing || wm_fan.slide_frames != 0 ? WIDE_STEP : NARROW_STEP;
    auto stands_firm = [&](const WmVector& centre) {
        return std::ranges::all_of(
            footprint, [&](const WmVector& offset) { return probe(meshes, centre + offset, player).has_value(); });
    };
    // Whom a bridge's edge has caught may get out by any step that has ground.
    const bool wedged = (WALKERS | BIRDS).has(player.model) && player.ground.type != TERRAIN_SWINGING_BRIDGE &&
                        wm_boarding.state != BoardState::TryingGround && !stands_firm(player.previous);
    for (int i = 0; i < CANDIDATES; i++) {
        const int turn = side * i * step;
        const WmVector centre = player.previous + wm_turn_vector(wm_entity_move(player), turn);
        const std::optional<WmGround> ground = probe(meshes, centre, player);
        if (ground && (wedged || stands_firm(centre))) return Candidate{centre, turn, *ground};
    }
    return {};
}

void take(const Candidate& candidate, WmEntity& player) {
    wm_player_ground({candidate.position.x, candidate.ground.height, candidate.position.z}, candidate.ground.word);
    wm_entity_ease_offset(candidate.turn, player);
    wm_fan.ground = candidate.ground.triangle;
    wm_fan.slide_frames = std::max(wm_fan.slide_frames - 1, 0);
    wm_fan.entry_push = 0;
    wm_fan.pushing = false;
    if (wm_track.armed) wm_track_start(candidate.ground.triangle);
}

void refuse(WmEntity& player) {
    if (!wm_fan.pushing) wm_entity_undo_move(player);
    if (player.ground.type == TERRAIN_SWINGING_BRIDGE) wm_fan.slide_frames = SLIDE_FRAMES;
    wm_fan.pushing = wm_fan.entry_push != 0;
}

}  // namespace

void wm_move_fan(std::span<WmMesh* const> meshes, WmEntity& player) {
    std::optional<Candidate> fit = first_fit(meshes, player, wm_fan.side);
    if (!fit && wm_fan.frames > FRAMES_ON_A_SIDE && (fit = first_fit(meshes, player, -wm_fan.side))) {
        wm_fan.side = -wm_fan.side;
        wm_fan.frames = 0;
    }
    if (fit)
        take(*fit, player);
    else
        refuse(player);
    wm_fan.frames = std::min(wm_fan.frames + 1, FRAMES_ON_A_SIDE + 1);
}

WmVector wm_ground_normal() {
    WmVector sum;
    if (const WmMesh* mesh = wm_fan.ground ? wm_mesh_of_triangle(*wm_fan.ground) : nullptr) {
        for (uint8_t vertex : mesh->triangles[wm_fan.ground->number].vertices)
            sum = sum + mesh->vertices[vertex].normal;
    }
    return sum;
}
