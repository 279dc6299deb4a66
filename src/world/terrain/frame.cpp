#include "world/terrain/frame.h"

#include "world/camera.h"
#include "world/chaser.h"
#include "world/currents.h"
#include "world/entities/boarding.h"
#include "world/entities/contact.h"
#include "world/entities/placing.h"
#include "world/terrain/draw.h"
#include "world/terrain/move_fan.h"
#include "world/terrain/streaming.h"
#include "world/track.h"

namespace {

std::vector<WmMesh*> show_meshes(const WmVector& player) {
    std::vector<WmMesh*> shown;
    for (MeshPlace place : wm_meshes_in_view(player)) {
        WmMesh* mesh = wm_mesh_use(place);
        if (!mesh) continue;
        wm_mesh_vertex_pass(*mesh);
        if (place == wm_mesh_of(player)) wm_currents_apply(*mesh, player);
        wm_mesh_triangle_pass(*mesh);
        shown.push_back(mesh);
    }
    return shown;
}

void push_player() {
    if (wm_boarding.state == BoardState::TryingGround) {
        wm_player_push_back(0);
    } else if (wm_fan.pushing) {
        wm_player_push_back(wm_fan.entry_push);
    }
}

}  // namespace

void wm_terrain_frame() {
    WmEntity* player = wm_entities.player;
    const WmVector position = wm_player_position();
    wm_streaming_step(position);
    push_player();
    // The move may yet be refused, so the camera looks at where it began.
    wm_focus_follow(player ? player->previous : position, FocusEase::AsItIs);
    wm_camera.focus_placed = true;

    const std::vector<WmMesh*> shown = show_meshes(position);
    if (player && wm_mesh_resident(wm_mesh_of(position)))
        wm_move_fan(shown, *player);
    else if (player)
        wm_entity_undo_move(*player);  // until the ground has arrived
    for (const WmMesh* mesh : shown) {
        wm_entity_ground_pass(*mesh);
        wm_chaser_probe(*mesh);
        wm_track_mesh_enter(*mesh);
    }
    if (!player) return;
    if (wm_entity_contact(*player)) wm_entity_undo_move(*player);
    player->changed = true;
}
