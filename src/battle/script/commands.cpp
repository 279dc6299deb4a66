// The table of the script commands. A byte that isn't here names an animation.
#include "battle/script/commands.h"

#include "battle/script/handlers.h"

namespace {

constexpr int HALF_STEP = 258, STEP = 516;

// For commands that differ only in a value.
template <auto HANDLER, auto... VALUES>
Flow with(ScriptRun& run) {
    return HANDLER(VALUES..., run);
}

constexpr ScriptCommand COMMANDS[] = {
    {0x8E, "", bas_cursor_hide_once},
    {0x8F, "", bas_cursor_show},
    {0x90, "bw", bas_palette_colour},  // entry, 15-bit colour
    {0x91, "b", bas_flash_after},      // delay
    {0x92, "", bas_menu_suppress},
    {0x93, "", bas_blackout},
    {0x94, "wwb", bas_turn_over},  // from, to, frames
    {0x95, "", bas_face_home},
    {0x96, "bb", bas_gun_fire_weapon},  // first frame, frames (+ MGUN_NO_CASE)
    {0x97, "bb", bas_die},              // death type, with sound
    {0x98, "b", bas_action_name},       // delay
    {0x99, "bwwb", bas_move_delayed},   // delay, distance, -, frames
    {0x9A, "ww", bas_place_at_focus},   // distance, height
    {0x9B, "", with<bas_reaction_lock, true>},
    {0x9C, "", bas_sound_channel_restore},
    {0x9D, "b", bas_limit_stage},  // 0-6
    {0x9E, "", bas_wait_effects},
    {0x9F, "", with<bas_reaction_lock, false>},
    {0xA0, "b", with<bas_hold_focus, HALF_TURN>},  // bone; upside down
    {0xA1, "bb", bas_hit_list_over_time},          // first frame, interval
    {0xA2, "b", bas_model_swap},                   // the new model's script
    {0xA3, "b", bas_sound_channel_fade},           // sixtieths of a second
    {0xA4, "", with<bas_aura, 2>},
    {0xA5, "", with<bas_aura, 3>},
    {0xA6, "", bas_event_row_home},
    {0xA7, "b", bas_anim_catch_up},       // animation
    {0xA8, "bb", bas_move_home},          // delay, frames
    {0xA9, "bb", bas_anim_random_phase},  // -, animation
    {0xAA, "", bas_camera_unfreeze},
    {0xAB, "ww", bas_event_row_swap},    // distance, -
    {0xAC, "b", bas_swap_model_select},  // shape
    {0xAD, "bwbb", bas_gun_fire_bone},   // special part, length, first frame, frames (+ MGUN_NO_CASE)
    {0xAE, "", bas_release_focus},
    {0xAF, "b", with<bas_hold_focus, 0>},  // bone
    {0xB0, "", with<bas_step, HALF_STEP, HALF_TURN>},
    {0xB1, "", with<bas_step, HALF_STEP, 0>},
    {MARK_SMALL, "", bas_nop},
    {0xB3, "", bas_skip_if_small},
    {0xB4, "", bas_face_home_layout},
    {0xB5, "wwwbww", bas_splash},           // x, y, z, delay, width, height
    {0xB6, "b", bas_anim_catch_up_freeze},  // animation
    {0xB7, "", bas_die_own_way},
    {0xB8, "", bas_hide_release},
    {0xB9, "b", bas_camera_script},         // intro
    {0xBA, "w", bas_face_home_layout},      // a turn from home, which the facing then undoes
    {0xBC, "b", bas_camera_number},         // placement
    {0xBD, "ww", bas_place_before_focus},   // distance, height
    {0xBE, "b", bas_hits_over_time_quiet},  // first frame
    {0xBF, "bb", bas_hold_flag_set},        // index, value
    {0xC1, "", bas_loop},
    {0xC2, "b", bas_hit_target},  // delay
    {0xC3, "", bas_fade_away},
    {0xC4, "wb", bas_run_away},  // speed, frames
    {0xC5, "", bas_wait_set_shared},
    {0xC6, "b", bas_shared_wait},        // frames
    {0xC7, "wb", bas_run_other_script},  // rows further on, script
    {0xC8, "wwb", bas_slide},            // x and z a frame, frames
    {MARK_LOOP, "", bas_nop},
    {0xCA, "", bas_loop_while_loading},
    {0xCB, "bwbbbbb", bas_bone_trail},   // bone, length, three of colour, fade divisor, frames
    {0xCC, "b", bas_move_to_centre_x2},  // frames
    {0xCE, "", bas_skip_for_enemy},
    {0xCF, "wwwbb", bas_jump_to_focus},  // distance, peak, landing height, frames of the fall and of the way
    {0xD0, "wb", bas_hop_to_focus},      // distance, arc
    {0xD1, "wwb", bas_move_to_focus},    // distance, -, frames
    {0xD4, "wb", bas_rise},              // in all, frames
    {0xD5, "wwwbb", bas_leap_to_focus},  // distance, rise a frame, landing height, frames of the rise and of the way
    {0xD6, "b", bas_effect_delayed},     // delay
    {0xD7, "bb", bas_hitmark_after},     // delay, kind
    {0xD8, "bw", bas_sound_after},       // delay, sound
    {0xDA, "b", bas_set_magic},          // spell
    {0xDB, "wbb", bas_gun_fire},         // length, first frame, frames (+ MGUN_NO_CASE)
    {0xDC, "bw", bas_weapon_offset},     // which, length
    {0xDD, "bb", bas_gun_fire_b},        // first frame, frames (+ MGUN_NO_CASE)
    {0xDE, "bb", bas_gun_fire_a},
    {0xDF, "", bas_face_targets},
    {0xE0, "", with<bas_aura, 1>},
    {0xE1, "", bas_fade_in},
    {0xE2, "", bas_fade_out},
    {0xE3, "", bas_home_from_attacker},
    {0xE4, "", with<bas_step, STEP, HALF_TURN>},
    {0xE5, "", bas_face_by_layout},
    {0xE6, "", with<bas_aura, 0>},
    {0xE7, "b", bas_visible},
    {0xE8, "", bas_effect_preload},
    {0xE9, "wb", bas_move_motion_word},  // distance, frames
    {0xEA, "", bas_action_name_now},
    {0xEB, "", bas_item_effect},
    {0xEC, "", bas_action_effect},
    {0xED, "", with<bas_step, STEP, 0>},
    {0xEE, "", bas_end},
    {0xF0, "", bas_weapon_flash},
    {0xF1, "", bas_halt},
    {0xF2, "", bas_nop},
    {0xF3, "", bas_wait},
    {0xF4, "b", bas_wait_set},     // frames
    {0xF5, "b", bas_enemy_model},  // which of the scene's
    {0xF6, "", bas_die_if_down},
    {0xF7, "b", bas_hits_over_time},  // first frame
    {0xF8, "b", bas_blend_list},      // which of the model's
    {0xF9, "", bas_yaw_home},
    {0xFA, "", bas_pos_home},
    {0xFB, "ww", bas_place_at_focus},  // distance, height
    {0xFC, "", bas_face_focus},
    {0xFD, "www", bas_set_pos},
    {0xFE, "", bas_idle_if_next_c0},
    {0xFF, "", bas_end},
};
static_assert(std::ranges::is_sorted(COMMANDS, {}, &ScriptCommand::code));

}  // namespace

const ScriptCommand* bas_command(uint8_t code) {
    const ScriptCommand* found = std::ranges::lower_bound(COMMANDS, code, {}, &ScriptCommand::code);
    return found->code == code ? found : nullptr;  // the table ends with the highest byte
}
