// Moving and turning entities, and standing them on the ground.
#pragma once

#include "world/entities/pool.h"

// The position's y is the ground's height, which what is airborne only takes note of.
void wm_entity_set_position(const WmVector& position, WmEntity& entity);
void wm_player_place(const WmVector& position);  // as if it had always been there
void wm_player_ground(const WmVector& position, const TerrainWord& ground);
void wm_entity_ground_pass(const WmMesh& mesh);  // for all others

WmVector wm_entity_move(const WmEntity& entity);  // in this update
void wm_entity_move_by(const WmVector& way, WmEntity& entity);
void wm_entity_undo_move(WmEntity& entity);

// In place of the player's move: ahead by the distance, or with 0 to where a rider would alight.
void wm_player_push_back(int distance);

void wm_entity_face(int direction, WmEntity& entity);
void wm_entity_turn_at_once(int direction, WmEntity& entity);
void wm_entity_ease_dir(int target, WmEntity& entity);
void wm_entity_ease_offset(int target, WmEntity& entity);
