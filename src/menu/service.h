// What the application and the other modules use of the menu.
#pragma once

#include "engine/context.h"

// The module: the title, and every menu that the field or a battle opens.
void menu_begin(EngineContext& ctx);
void menu_end(EngineContext& ctx);
void menu_frame(EngineContext& ctx);
void menu_on_mouse(const WindowMessage& message, EngineContext& ctx);
void menu_on_key(const WindowMessage& message, EngineContext& ctx);

// Asks whether to quit, in a frame loop of its own, and closes the window on yes.
void menu_quit_dialog_run(EngineContext& ctx);

void menu_textures_reset();
void menu_batches_create();
void menu_textures_free();  // also after a start that failed before anything was made

void menu_sound_volume_set(int music, int effects);
void input_config_read();

void party_new_game_setup();
void party_recompute_all();
void party_levels_to_vars();
void menu_svc_limits_rebuild();
void menu_svc_orbs_stash_all();
void menu_svc_orbs_return_all();
void menu_svc_member_unequip(int character);
void menu_svc_scale_hp();
void menu_svc_orb_set_check(int set);
void menu_svc_orb_set_exchange(int set);

// Runs the service above that the pending request names, if it names one.
void menu_svc_run_request();
