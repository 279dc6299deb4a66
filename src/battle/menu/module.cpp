/*
 * Runs the battle menu as a whole: setting up and clearing its state, its step, and pausing. Each
 * step runs and draws the windows, then reads the buttons, lets the windows answer them and ticks
 * the gauges. At the end of a step the results the battlefield needs are published in shared
 * variables. The rules reach the menu through the callbacks put into BattleHost. Loading comes
 * before bmenu_start, which sets the opening values and opens the base window.
 */
#include "battle/menu/module.h"

#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "battle/menu/draw.h"
#include "battle/menu/lists.h"
#include "battle/menu/menu.h"
#include "battle/menu/party_rows.h"
#include "battle/menu/series.h"
#include "battle/menu/textures.h"
#include "battle/menu/top_lines.h"
#include "battle/rules/gauges.h"
#include "battle/rules/host.h"
#include "battle/rules/prompts.h"
#include "battle/rules/queues.h"
#include "battle/rules/state.h"
#include "engine/context.h"
#include "graphics/state.h"
#include "sound/sound.h"
#include "state/battle_display.h"
#include "state/game_clock.h"
#include "state/save_vars.h"
#include "ui/input.h"

namespace {

constexpr uint16_t OPTION_CURSOR_MEMORY = 0x0030;
constexpr uint32_t ESCAPE_BUTTONS = BUTTON_PAGE_UP | BUTTON_PAGE_DOWN;

bool parity_seen = false;

void set_paused(bool paused) {
    // The exchange makes a repeated request do nothing, so the sound commands go out only on a
    // real change.
    if (app_paused.exchange(paused) == paused) return;
    const SoundCommand command = paused ? SOUND_PAUSE_ALL : SOUND_RESUME_ALL;
    snd_command(command, command, command);
}

void tell_battlefield() {
    btl_turn_marker_rows = (bmenu_is_open(BMWIN_COMMAND) ? row_bit(btlmenu_member) : 0) |
                           (bmenu_is_open(BMWIN_CONTROLLED) ? row_bit(FIRST_ENEMY_ROW + btlmenu_controlled_enemy) : 0);
    bmenu_char0_hp_share = bmenu_hp_share_of(0);
}

}  // namespace

void bmenu_state_clear() {
    btlmenu_choice = {};
    btlmenu_member = btlmenu_controlled_enemy = 0;
    btlmenu_commands = {};
    btlmenu_lists = {};
    btlmenu_rolling = {};
    btlmenu_reels = {};
    btlmenu_series = {};
    btlmenu_top_lines = {};
    series_handicap_flags = 0;
    bmenu_windows_reset();
    tell_battlefield();
}

void bmenu_textures_load() {
    menu_layout_from_mode();
    menu_set_draw_enabled(true);
    menu_smooth_fade = eng_context_get()->gfx->render_caps & RENDER_CAPS_GOURAUD_ALPHA;
    bmenu_pictures_load();
    bmenu_state_clear();
}

void bmenu_textures_free() {
    bmenu_unpause();
    // The series is emptied here too, so its table does not outlive the visit.
    btlmenu_series = {};
    bmenu_pictures_free();
}

void bmenu_start() {
    btlmenu_series.bout = 0;
    {
        // The play time is read under the clock's lock, since it is shared with whatever advances
        // it.
        const auto lock = app_clock_lock();
        btlmenu_series.set = save_record.play_time % SERIES_SETS;
    }
    // Without this the bars would roll up from 0 at the start of the battle.
    for (int row = 0; row < PARTY_ROWS; row++) bmenu_rolling_settle(row);
    btlmenu_commands.limits_seen_ready = btl_turns.limit_ready;
    btlmenu_commands.cursor_memory = save_record.options & OPTION_CURSOR_MEMORY;
    btl_paused = app_paused = false;
    bmenu_windows_reset();
    bmenu_window_open(BMWIN_BASE);
}

void bmenu_host_fill(BattleHost& host) {
    host.focused_window = [] { return btlmenu_window_selector; };
    // Both buttons must be down: one alone leaves a bit of the mask unset and the comparison
    // fails.
    host.escape_held = [] { return input_held(ESCAPE_BUTTONS) == ESCAPE_BUTTONS; };
    host.info_text = bmenu_set_info_text;
    // The cast relies on each BattlePrompt having the same number as its window.
    host.open_prompt = [](BattlePrompt prompt) { bmenu_window_focus(BattleMenuWindowId(prompt)); };
    host.series_table = [](std::vector<uint32_t> cells) { btlmenu_series.table = std::move(cells); };
    host.series_bout_apply = series_bout_apply;
}

void bmenu_step(void (*read_buttons)()) {
    // True only in the first step after the parity has flipped. btl_paused therefore changes at a
    // frame's start, and a pause pressed in the second step reaches it with the next frame.
    const bool first_of_its_frame = std::exchange(parity_seen, btl_frame_parity) != btl_frame_parity;
    if (first_of_its_frame) btl_paused = app_paused.load();
    bmenu_windows_run();
    if (menu_draw_enabled()) bmenu_draw(menu_layout());

    read_buttons();
    if (!app_paused) bmenu_windows_update();
    if (btl_state.over_flags) bmenu_first_pick_drop();  // before the rules put the items away
    if (bmenu_view.may_pause && menu_key_pressed_only(BUTTON_PAUSE)) set_paused(!app_paused);
    // Tested again because the line above may just have changed it: the step that pauses has
    // updated the windows but no longer ticks the gauges.
    if (!app_paused) btl_atb_tick();
    tell_battlefield();
    btlmenu_frame++;
}

void bmenu_frame() {
    bmenu_step([] { input_map_frame(*eng_context_get()); });
}

void bmenu_unpause() { set_paused(false); }

uint16_t bmenu_marked_actors() {
    return save_var(VAR_BATTLE_FLAGS) & BATTLE_FLAG_MARKERS ? btl_masks.targetable & ENEMY_SIDE : 0;
}

bool bmenu_choosing_target() { return btlmenu_window_selector == FOCUS_TARGET; }
