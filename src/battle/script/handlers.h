// The commands' handlers, by the file that holds them. Their operands are in ScriptRun::args; commands.cpp lists them.
#pragma once

#include "battle/script/commands.h"

// Bytes that other commands look for.
enum : uint8_t { MARK_SMALL = 0xB2, MARK_IDLE = 0xC0, MARK_LOOP = 0xC9, MARK_ENEMY = 0xCD };

// flow_commands.cpp
Flow bas_nop(ScriptRun& run);
Flow bas_end(ScriptRun& run);
Flow bas_halt(ScriptRun& run);
Flow bas_idle_if_next_c0(ScriptRun& run);
Flow bas_wait_set(ScriptRun& run);
Flow bas_wait_set_shared(ScriptRun& run);
Flow bas_shared_wait(ScriptRun& run);
Flow bas_wait(ScriptRun& run);
Flow bas_wait_effects(ScriptRun& run);
Flow bas_loop(ScriptRun& run);
Flow bas_loop_while_loading(ScriptRun& run);
Flow bas_skip_for_enemy(ScriptRun& run);
Flow bas_skip_if_small(ScriptRun& run);
Flow bas_anim_catch_up(ScriptRun& run);
Flow bas_anim_catch_up_freeze(ScriptRun& run);
Flow bas_anim_random_phase(ScriptRun& run);
Flow bas_run_other_script(ScriptRun& run);

// place_commands.cpp
Flow bas_yaw_home(ScriptRun& run);
Flow bas_face_home(ScriptRun& run);
Flow bas_face_home_layout(ScriptRun& run);
Flow bas_face_by_layout(ScriptRun& run);
Flow bas_face_focus(ScriptRun& run);
Flow bas_face_targets(ScriptRun& run);
Flow bas_turn_over(ScriptRun& run);
Flow bas_set_pos(ScriptRun& run);
Flow bas_pos_home(ScriptRun& run);
Flow bas_home_from_attacker(ScriptRun& run);
Flow bas_step(int length, int turn, ScriptRun& run);
Flow bas_place_at_focus(ScriptRun& run);
Flow bas_place_before_focus(ScriptRun& run);
Flow bas_event_row_swap(ScriptRun& run);
Flow bas_event_row_home(ScriptRun& run);
Flow bas_hold_focus(int roll, ScriptRun& run);
Flow bas_release_focus(ScriptRun& run);
Flow bas_move_to_focus(ScriptRun& run);
Flow bas_move_delayed(ScriptRun& run);
Flow bas_move_motion_word(ScriptRun& run);
Flow bas_move_to_centre_x2(ScriptRun& run);
Flow bas_hop_to_focus(ScriptRun& run);
Flow bas_leap_to_focus(ScriptRun& run);
Flow bas_jump_to_focus(ScriptRun& run);
Flow bas_move_home(ScriptRun& run);
Flow bas_slide(ScriptRun& run);
Flow bas_rise(ScriptRun& run);
Flow bas_run_away(ScriptRun& run);

// effect_commands.cpp
Flow bas_hits_over_time(ScriptRun& run);
Flow bas_hits_over_time_quiet(ScriptRun& run);
Flow bas_hit_list_over_time(ScriptRun& run);
Flow bas_hit_target(ScriptRun& run);
Flow bas_reaction_lock(bool locked, ScriptRun& run);
Flow bas_set_magic(ScriptRun& run);
Flow bas_effect_preload(ScriptRun& run);
Flow bas_action_effect(ScriptRun& run);
Flow bas_item_effect(ScriptRun& run);
Flow bas_effect_delayed(ScriptRun& run);
Flow bas_limit_stage(ScriptRun& run);
Flow bas_action_name(ScriptRun& run);
Flow bas_action_name_now(ScriptRun& run);
Flow bas_aura(int look, ScriptRun& run);
Flow bas_flash_after(ScriptRun& run);
Flow bas_blackout(ScriptRun& run);
Flow bas_hitmark_after(ScriptRun& run);
Flow bas_weapon_flash(ScriptRun& run);
Flow bas_splash(ScriptRun& run);
Flow bas_bone_trail(ScriptRun& run);
Flow bas_weapon_offset(ScriptRun& run);
Flow bas_gun_fire(ScriptRun& run);
Flow bas_gun_fire_weapon(ScriptRun& run);
Flow bas_gun_fire_bone(ScriptRun& run);
Flow bas_gun_fire_a(ScriptRun& run);
Flow bas_gun_fire_b(ScriptRun& run);
Flow bas_sound_after(ScriptRun& run);
Flow bas_sound_channel_fade(ScriptRun& run);
Flow bas_sound_channel_restore(ScriptRun& run);
Flow bas_camera_script(ScriptRun& run);
Flow bas_camera_number(ScriptRun& run);
Flow bas_camera_unfreeze(ScriptRun& run);
Flow bas_cursor_hide_once(ScriptRun& run);
Flow bas_cursor_show(ScriptRun& run);
Flow bas_menu_suppress(ScriptRun& run);
Flow bas_hold_flag_set(ScriptRun& run);

// look_commands.cpp
Flow bas_visible(ScriptRun& run);
Flow bas_hide_release(ScriptRun& run);
Flow bas_fade_in(ScriptRun& run);
Flow bas_fade_out(ScriptRun& run);
Flow bas_die(ScriptRun& run);
Flow bas_die_own_way(ScriptRun& run);
Flow bas_die_if_down(ScriptRun& run);
Flow bas_fade_away(ScriptRun& run);
Flow bas_blend_list(ScriptRun& run);
Flow bas_palette_colour(ScriptRun& run);
Flow bas_enemy_model(ScriptRun& run);
Flow bas_swap_model_select(ScriptRun& run);
Flow bas_model_swap(ScriptRun& run);
