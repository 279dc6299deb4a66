// What the application uses of the menu.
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

// Before the menu is entered with TRANSITION_REWARDS, once btl_rewards is filled in.
void menu_rewards_init();

void menu_sound_volume_set(int music, int effects);
void input_config_read();

// The controller mode isn't the played game's but the machine's. Without this, leaving the configuration screen would
// switch the player's own keys off.
void options_controller_from_file();
