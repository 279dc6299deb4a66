#include "world/currents.h"

#include <algorithm>

#include "engine/input.h"
#include "model/fixed.h"
#include "ui/input.h"
#include "world/entities/pool.h"
#include "world/music.h"
#include "world/terrain/mesh.h"
#include "world/terrain/move_fan.h"

namespace {

struct Spot {
    MeshPlace mesh;
    WmVector middle;  // within the mesh
    int angle;        // of the bridge
};
constexpr Spot SPOTS[] = {
    {{5, 18}, {5220, 0, 4250}, 400}, {{4, 17}, {4011, 0, 3005}, 1000}, {{4, 14}, {3731, 0, 3742}, 100}};

constexpr int PIVOT_HEIGHT = 20000;  // a bridge hangs like a pendulum this long
constexpr size_t MOST_VERTICES = 12;
constexpr int FULL_STRENGTH = 100, STRENGTH_OF_A_STEP = 10, REACH = 3500, RESCUING_PUSH = 40;

const Spot* spot_in(MeshPlace mesh) {
    const Spot* spot = std::ranges::find(SPOTS, mesh, &Spot::mesh);
    return spot != std::end(SPOTS) ? spot : nullptr;
}

// x and z are how far the point has moved; y is its new height.
WmVector swung(int height, int swing, const Spot& spot) {
    const int rope = PIVOT_HEIGHT - height;
    return wm_turn_vector({rope * psx_sin(swing) / PSX_ONE, PIVOT_HEIGHT - rope * psx_cos(swing) / PSX_ONE, 0},
                          spot.angle);
}

std::vector<uint8_t> bridge_vertices(const WmMesh& mesh) {
    std::vector<uint8_t> found;
    for (const MeshTriangle& triangle : mesh.triangles) {
        if (triangle.ground.type != TERRAIN_SWINGING_BRIDGE) continue;
        for (uint8_t vertex : triangle.vertices) {
            if (found.size() < MOST_VERTICES && !std::ranges::count(found, vertex)) found.push_back(vertex);
        }
    }
    return found;
}

}  // namespace

void wm_currents_step() {
    const WmEntity* player = wm_entities.player;
    const bool walking = menu_held_mask() & DIRECTION_BUTTONS;
    if (player && player->ground.type == TERRAIN_SWINGING_BRIDGE && walking) {
        const Spot* spot = spot_in(wm_mesh_of(player->position));
        if (spot && wm_currents.strengths[spot - SPOTS] < FULL_STRENGTH) {
            wm_currents.strengths[spot - SPOTS] += STRENGTH_OF_A_STEP;
            wm_engine_start(SOUND_BRIDGE);
        }
    }
    for (uint8_t& strength : wm_currents.strengths) {
        if (strength > 0 && --strength == 1) wm_engine_stop(SOUND_BRIDGE);
    }
}

void wm_currents_apply(WmMesh& mesh, const WmVector& player) {
    wm_currents.push = {};
    const Spot* spot = spot_in(mesh.place);
    const int strength = spot ? wm_currents.strengths[spot - SPOTS] : 0;
    if (strength == 0) return;

    const int wave = wm_currents.phase++ * 64 % PSX_TURN;
    for (uint8_t vertex : bridge_vertices(mesh)) {
        WmVector& at = mesh.vertices[vertex].shown;
        const WmVector swing = swung(at.y, strength * psx_sin(wave) >> 17, *spot);
        at = {at.x + swing.x, swing.y, at.z + swing.z};
    }

    const WmVector to_middle = spot->middle - wm_local_position(player);
    if (wm_fan.slide_frames != 0) {
        // The bridge has swung away from under the player.
        wm_currents.push = wm_ahead(RESCUING_PUSH, wm_atan2(to_middle.x, to_middle.z));
        return;
    }
    const int felt = strength * std::max(0, REACH - wm_flat_length(to_middle)) >> 12;
    const WmVector swing = swung(player.y, psx_cos(wave) * felt >> 16, *spot);
    wm_currents.push = {swing.x >> 4, 0, swing.z >> 4};
}

uint32_t wm_currents_pack() {
    const auto [first, second, third] = wm_currents.strengths;
    return first | second << 8 | third << 16 | uint32_t{wm_currents.phase} << 24;
}

void wm_currents_unpack(uint32_t word) {
    wm_currents = {{uint8_t(word), uint8_t(word >> 8), uint8_t(word >> 16)}, uint8_t(word >> 24)};
}
