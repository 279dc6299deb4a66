// What the application and the other modules use of the menu.
#pragma once

#include <array>
#include <span>

#include "engine/context.h"
#include "platform/bytes.h"
#include "state/message_window.h"
#include "state/save_record.h"

// The module: the title, and every menu that the field or a battle opens.
void menu_begin(EngineContext& ctx);
void menu_end(EngineContext& ctx);
void menu_frame(EngineContext& ctx);
void menu_on_mouse(const WindowMessage& message, EngineContext& ctx);
void menu_on_key(const WindowMessage& message, EngineContext& ctx);

// Asks whether to quit, in a frame loop of its own, and closes the window on yes.
void menu_quit_dialog_run(EngineContext& ctx);

// For the end of a battle, once btl_rewards is filled in. The screen runs while app_transition_code is this.
constexpr int16_t TRANSITION_REWARDS = 4;
void menu_rewards_init();

// A time as the menus show it: 99:59:59 at most.
int menu_time_hours(uint32_t seconds);
int menu_time_minutes(uint32_t seconds);
int menu_time_seconds(uint32_t seconds);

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

// These two run inside the menu module.
void menu_svc_member_stash(int character);
void menu_svc_member_restore(int character);

// An empty party row is passed over.
void party_hp_add(int row, int amount);
void party_hp_sub(int row, int amount);
void party_mp_add(int row, int amount);
void party_mp_sub(int row, int amount);
void party_regen_step();

void party_money_add(uint32_t amount);
uint32_t party_money_sub(uint32_t amount);  // what was taken

constexpr int INVENTORY_IDS = 320;
constexpr int MOST_OF_AN_ITEM = 99;
InventorySlot inv_item_find(InventorySlot item);  // the slot that holds its id, or an empty one
void inv_item_add(InventorySlot item);
InventorySlot inv_item_remove(InventorySlot item);  // what was removed
OrbSlot inv_orb_add(OrbSlot orb);                   // the orb again when there is no room, else an empty slot

// The windows' live colours. Corners are 0 top left, 1 bottom left, 2 top right, 3 bottom right.
using CornerColour = std::array<uint8_t, 3>;  // red, green, blue
CornerColour win_corner_colour(int corner);
void win_corner_colour_set(int corner, CornerColour colour);

// Chooses the layout for that graphics mode, and switches drawing on.
void win_set_layout(int graphics_mode);

// Message windows. A frame calls win_msg_draw_all, then win_msg_flush, then sets its own viewport again.
// Each open window is laid out as by win_msg_lay_out, also while drawing is off.
void win_msg_draw_all(std::span<MessageWindow> windows);
void win_msg_flush();
void win_msg_lay_out(MessageWindow& window);  // sets text_length, line_count and overflow; needs no graphics
void win_msg_set_y_offset(int pixels);

// Both requests hold for one frame.
void win_msg_set_dim(bool on, int alpha);  // dims the clocks; the alpha serves all dimming
void win_msg_enable_dim(bool on);          // dims the windows without a clock

// The script that the main menu plays when it is opened as a tutorial. It is copied; empty means none.
void menu_tutorial_script_set(ByteView script);

uint32_t menu_held_mask();
