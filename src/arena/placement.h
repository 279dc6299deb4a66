// Peopling the battlefield from the rules' records (btl_formation, btl_displays). The first fight of a visit goes:
//
//     btl_scene_create();
//     btl_camera_stage_load();
//     btl_scene_parents_init(random);
//     btl_enemy_models_load();
//     btl_party_models_load();
//     btl_enemy_actors_setup();
//     btl_enemy_place();
//     btl_party_actors_setup();
//
// A follow-on fight takes btl_formation_read and the enemies' three steps. Loading is done when a call returns.
#pragma once

#include <array>
#include <string_view>

#include "model/fixed.h"
#include "state/battle_formation.h"

struct B3dModel;

inline BattleLayout btl_layout = LAYOUT_FACE_TO_FACE;  // the set-up's, if there is such a one

constexpr int LAST_DUEL_STAGE = 78;  // has its own model of the leader, and its own camera work

constexpr int NO_SLOT = -1;

struct EnemyPlacement {
    int model_slot = NO_SLOT;  // NO_SLOT: the row is empty
    PsxSVector position = {};
    bool shown = false;     // it fades in with the entrance
    bool on_field = false;  // else its script has to bring it on
};

EnemyPlacement& btl_enemy_placement(int row);  // an empty one for a row that is no enemy's
bool btl_row_taken(int row);                   // by a member or an enemy

// Layout, intro shot, the enemies' placements, and which model goes into which slot.
void btl_formation_read();
// That, the layout's camera scripts with the camera at its start, and the stage.
void btl_camera_stage_load();

// The models

// The party's models in the order in which they are loaded: by number, empty rows last.
constexpr int NO_PARTY_MODEL = 200;
struct PartyModel {
    int model = NO_PARTY_MODEL, row = 0;
    bool operator==(const PartyModel&) const = default;
};
std::array<PartyModel, 3> eff_party_model_list_build();

void btl_enemy_models_load();
void btl_party_models_load();  // and the frog
// A party model into a slot (scene.h), with the weapon of that row. Whoever had the slot's last model has none now.
B3dModel* btl_model_slot_load(int slot, std::string_view name);
B3dModel* btl_actor_slot_model(int row);  // the one that the row ought to have: its own, the frog's or the creature's

// The actors

// One actor takes its slot's model and that model's measures; also for a change of shape in mid-fight.
void btl_party_actor_setup(int row);
void btl_enemy_actor_setup(int row);
// The actor takes its slot's model, and its script runs for one frame.
void btl_actor_anim_script_start(int row);

void btl_enemy_actors_setup();       // all of them, with their homes and facings
void btl_enemy_place();              // at home, and reset
void btl_party_actors_setup();       // all of that for the party
void btl_enemy_bring_back(int row);  // one who is about to be raised: its death may have carried it off

// Rows `first` to `end` - 1 as they enter: untinted, at full size, about to start script 0.
void btl_actors_reset(int first, int end);
