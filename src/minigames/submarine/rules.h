// The parts of a step, by the files that hold them. step.cpp has their order.
#pragma once

#include "minigames/submarine/step.h"

// player.cpp
void submarine_player_input(SubState& state, const SubInput& input);
void submarine_player_move(SubState& state);

// camera.cpp
void submarine_camera_init(SubCamera& camera);                 // with the opening sweep
void submarine_camera_follow(SubState& state, uint32_t held);  // after the craft has turned
void submarine_camera_choose(SubCamera& camera, uint32_t pressed);
void submarine_start_end_camera(SubCamera& camera);
void submarine_camera_transition_step(SubState& state);
void submarine_camera_update(SubState& state);
void submarine_shake_step(SubShake& shake);

// enemies.cpp
void submarine_place_enemies(SubState& state, const SubMission& mission);
void submarine_enemies_steer(SubState& state);
void submarine_enemies_update(SubState& state);

// sonar.cpp
void submarine_ping_start(SubState& state);
void submarine_ping_spread(SubState& state);
bool submarine_ping_covers(const SubPing& ping, int range);
SubBearing submarine_bearing(const SubPlayer& player, const PsxVector& place);
void submarine_take_bearing(const SubPlayer& player, SubEnemy& enemy);
void submarine_sonar_update(const SubState& state, SubEnemy& enemy);
void submarine_select_target(SubState& state);

// torpedoes.cpp
void submarine_tubes_reload(SubTubes& tubes);
void submarine_torpedo_fire(SubState& state);
void submarine_enemy_fire(SubState& state, SubEnemy& enemy);
void submarine_torpedoes_update(SubState& state);

// mines.cpp
void submarine_mines_place(SubState& state);
bool submarine_mine_is_at(const SubCell& cell, const PsxVector& place);
bool submarine_mine_set_off(SubCell& cell, const PsxVector& place);  // false: there is none at that depth
void submarine_mines_clear_away(SubState& state);

// threats.cpp
void submarine_torpedo_sound(SubState& state);
void submarine_enemy_sound(SubState& state);
void submarine_warnings(SubState& state);
