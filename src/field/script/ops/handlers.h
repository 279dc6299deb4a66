// Every opcode's handler, file by file. Where several opcodes are one handler with a parameter, the table binds it.
#pragma once

#include "field/globals.h"
#include "field/script/opcodes.h"

struct PadWords;

template <auto HANDLER, auto... ARGUMENTS>
Turn with() {
    return HANDLER(ARGUMENTS...);
}

// Twin opcodes name their target in two ways. Each gives an entity or FIELD_NONE.
using TargetRule = int (*)(int operand);
int named_entity(int operand);
int member_entity(int operand);      // the operand is a slot of the field party
int own_member_entity(int operand);  // the same, but a guest there is nobody

// flow.cpp
enum CallKind { CALL_NO_WAIT, CALL_WAIT_START, CALL_WAIT_END };
Turn fld_op_halt();
Turn fop_return();
Turn fop_return_to();
Turn fop_call(TargetRule rule, CallKind kind);
Turn fop_jump_fwd();
Turn fop_jump_back();
Turn fop_if_unsigned();
Turn fop_if_signed();
Turn fop_if_button(uint32_t PadWords::*mask);
Turn fop_wait();
Turn fop_yield();

// calc.cpp
enum Operation {
    CALC_SET,
    CALC_ADD,
    CALC_ADD_SATURATING,
    CALC_SUB,
    CALC_SUB_SATURATING,
    CALC_MUL,
    CALC_DIV,
    CALC_MOD,
    CALC_AND,
    CALC_OR,
    CALC_XOR,
    CALC_BIT_SET,
    CALC_BIT_CLEAR,
    CALC_BIT_TOGGLE,
};
enum Wave { WAVE_SINE, WAVE_COSINE };
Turn fop_calc(Operation operation);
Turn fop_count(Operation operation);
Turn fop_high_byte();
Turn fop_make_u16();
Turn fop_set_indexed();
Turn fop_get_indexed();
Turn fop_search();
Turn fop_random();
Turn fop_random_step();
Turn fop_wave(Wave wave);

// requests.cpp
Turn fop_map_change();
Turn fop_minigame();
Turn fop_game_over();
Turn fop_battle();
Turn fop_battle_options();
Turn fop_battle_result();
Turn fop_tutorial();
Turn fop_menu();
Turn fop_movie_set();
Turn fop_movie_play();
Turn fop_movie_frame();

// switches.cpp
Turn fop_switch(uint8_t FieldState::*setting);
Turn fop_encounters_off();
Turn fop_movie_camera();
Turn fop_control_lock();
Turn fop_player_set();
Turn fop_triangle_lock();
Turn fop_disc_set();
Turn fop_timer_set();
Turn fop_prev_map_get();
Turn fop_image_change();
Turn fop_nothing();

// sound.cpp
Turn fop_music(int command);
Turn fop_music_command();
Turn fop_battle_music();
Turn fop_field_music();
Turn fop_music_playing();
Turn fop_store_zeros();
Turn fop_sound();
Turn fop_sound_command();

// models.cpp
Turn fop_model_assign();
Turn fop_model_switch(uint8_t FieldModel::*setting);
Turn fop_blink();
Turn fop_anim_speed();
Turn fop_anim_default();
Turn fop_anim_play(AnimState playing);
Turn fop_anim_play_hold(AnimState playing);
Turn fop_anim_range(AnimState playing);
Turn fop_anim_range_hold(AnimState playing);
Turn fop_anim_wait();
Turn fop_anim_stop();
Turn fop_player_anims();
Turn fop_model_fx();
Turn fop_model_fx_wait();

// moves.cpp
enum PlaceForm { PLACE_XYZI, PLACE_XYI, PLACE_XYZ };
enum WalkStyle { WALK_ANIMATED, WALK_PLAIN, WALK_KEEPING_FACING };
Turn fop_place(PlaceForm what);
Turn fop_scaled(uint16_t FieldModel::*setting);
Turn fop_move(WalkStyle style);
Turn fop_move_to(TargetRule rule);
Turn fop_jump();
Turn fop_ladder();
Turn fop_offset_move();
Turn fop_offset_wait();
Turn fop_dir_get(TargetRule rule);
Turn fop_triangle_get();
Turn fop_pos_get();
Turn fop_pos_get_full(TargetRule rule);

// turns.cpp
Turn fop_dir_set();
Turn fop_face(TargetRule rule);
Turn fop_turn();
Turn fop_turn_gen();
Turn fop_turn_to(TargetRule rule);
Turn fop_turn_wait();

// lines.cpp
Turn fop_line();
Turn fop_line_set();
Turn fop_line_on();
Turn fop_line_mode();

// party.cpp
Turn fop_party_join();
Turn fop_party_split();
Turn fop_party_add();
Turn fop_party_remove();
Turn fop_party_set();
Turn fop_party_get_vars();
Turn fop_party_member_get();
Turn fop_party_bind();
Turn fop_if_in_party();
Turn fop_if_available();
Turn fop_available_set();
Turn fop_member_lock();
Turn fop_member_unlock();

// background.cpp
enum GroupChange { GROUP_ON, GROUP_OFF, GROUP_ROLL_UP, GROUP_ROLL_DOWN, GROUP_CLEAR };
enum Tint { TINT_ADD, TINT_MULTIPLY };
Turn fop_bg_group(GroupChange change);
Turn fop_bg_layer_scroll();
Turn fop_bg_layer_depth();
Turn fop_pal_store();
Turn fop_pal_store_n();
Turn fop_pal_load();
Turn fop_pal_load_n();
Turn fop_pal_copy();
Turn fop_pal_copy_n();
Turn fop_pal_rotate();
Turn fop_pal_rotate_n();
Turn fop_pal_tint(Tint tint);
Turn fop_pal_tint_n(Tint tint);

// camera.cpp
Turn fop_scroll_follow();
Turn fop_scroll_to_player();
Turn fop_scroll_to(TargetRule rule);
Turn fop_scroll_to_point(ScrollMode mode);
Turn fop_scroll_wait();
Turn fop_scroll_timed();
Turn fop_shake();
Turn fop_fade();
Turn fop_fade_set();
Turn fop_fade_wait();
Turn fop_fade_hold();

// windows.cpp
Turn fop_message();
Turn fop_ask();
Turn fop_window();
Turn fop_window_close();
Turn fop_window_close_wait();
Turn fop_window_resize();
Turn fop_window_reset();
Turn fop_window_move();
Turn fop_window_flags();
Turn fop_window_rows();
Turn fop_window_mode();
Turn fop_window_number();
Turn fop_msg_var();
Turn fop_window_colour_get();
Turn fop_window_colour_set();
Turn fop_map_name();

// items.cpp
Turn fop_item_add();
Turn fop_item_remove();
Turn fop_item_count();
Turn fop_orb_add();
Turn fop_orb_count();
Turn fop_money_add();
Turn fop_money_sub();
Turn fop_money_get();
Turn fop_points(void (*change)(int row, int amount));
Turn fop_party_restore();
Turn fop_all_restore();

// special.cpp
Turn fop_special();
