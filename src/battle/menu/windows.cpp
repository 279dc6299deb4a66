#include "battle/menu/windows.h"

#include <algorithm>

#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "battle/menu/lists.h"
#include "battle/menu/money.h"
#include "battle/menu/party_rows.h"
#include "battle/menu/prompt.h"
#include "battle/menu/reels.h"
#include "battle/menu/series.h"
#include "battle/rules/queues.h"
#include "sound/sound.h"
#include "state/save_record.h"
#include "ui/input.h"
#include "ui/sounds.h"

namespace {

struct WindowPlace {
    BattleMenuWindowId id;
    WinRect area;  // at 640x480
    float depth;
    int first_pane_width = 0;  // where that isn't all of it
    bool second_pane = false;  // takes the rest
};

constexpr WinRect WIDE = {0, 348, 640, 112}, SIDE = {48, 340, 112, 48};
constexpr WindowPlace PLACES[] = {
    {BMWIN_BASE, {0, 332, 640, 112}, 0.6f, 274, true},
    {BMWIN_COMMAND, {144, 340, 110, 112}, 0.5f},
    {BMWIN_LEFT_COMMAND, SIDE, 0.4f},
    {BMWIN_RIGHT_COMMAND, SIDE, 0.4f},
    {BMWIN_ENEMY_SKILL, WIDE, 0.4f, 502, true},
    {BMWIN_ITEM, WIDE, 0.4f},
    {BMWIN_MAGIC, WIDE, 0.4f, 502, true},
    {BMWIN_SUMMON, WIDE, 0.4f, 502, true},
    {BMWIN_YES_NO, {0, 348, 640, 120}, 0.4f},
    {BMWIN_CONTROLLED, {100, 340, 440, 112}, 0.5f, 240},
    {BMWIN_MONEY, {100, 348, 328, 116}, 0.4f},
    {BMWIN_PREVIEW, {160, 356, 380, 112}, 0.3f},
    {BMWIN_LIMIT, {160, 348, 272, 112}, 0.4f},
    {BMWIN_LIMIT_REELS, WIDE, 0.4f},
    {BMWIN_LIMIT_SLOTS, WIDE, 0.4f},
    {BMWIN_SERIES_PROMPT, WIDE, 0.4f},
};
constexpr int CONTROLLED_X_LO = 40;  // the one number that isn't half

struct WindowHandlers {
    void (*open)() = nullptr;
    void (*update)() = nullptr;  // while it is open
    void (*run)() = nullptr;     // while it is seen
};

template <BattleMenuWindowId ID>
constexpr WindowHandlers LIST_HANDLERS = {[] { bmw_list_open(ID); }, [] { bmw_list_update(ID); }};

constexpr auto HANDLERS = [] {
    std::array<WindowHandlers, BMWIN_IDS> of;
    of[BMWIN_BASE] = {nullptr, bmw_base_update, bmenu_status_names_step};
    of[BMWIN_COMMAND] = {bmw_command_open, bmw_command_update};
    of[BMWIN_LEFT_COMMAND] = {nullptr, bmw_left_command_update};
    of[BMWIN_RIGHT_COMMAND] = {nullptr, bmw_right_command_update};
    of[BMWIN_ENEMY_SKILL] = LIST_HANDLERS<BMWIN_ENEMY_SKILL>;
    of[BMWIN_ITEM] = LIST_HANDLERS<BMWIN_ITEM>;
    of[BMWIN_MAGIC] = LIST_HANDLERS<BMWIN_MAGIC>;
    of[BMWIN_SUMMON] = LIST_HANDLERS<BMWIN_SUMMON>;
    of[BMWIN_YES_NO] = {bmw_yes_no_open, bmw_yes_no_update};
    of[BMWIN_CONTROLLED] = {bmw_controlled_open, bmw_controlled_update};
    of[BMWIN_MONEY] = {bmw_money_open, bmw_money_update};
    of[BMWIN_LIMIT] = LIST_HANDLERS<BMWIN_LIMIT>;
    of[BMWIN_LIMIT_REELS] = {bmenu_reels_start, bmw_reels_update, bmenu_reels_step};
    of[BMWIN_LIMIT_SLOTS] = {bmenu_slots_start, bmw_slots_update, bmenu_slots_step};
    of[BMWIN_SERIES_PROMPT] = {bmw_series_open, bmw_series_update, series_step};
    return of;
}();

void call(void (*handler)()) {
    if (handler) handler();
}

// The base window takes its time, while the fighters come in.
void grow(BattleMenuWindowId id) {
    BattleMenuWindow& window = btlmenu_windows[id];
    const WinPoint full = window.area.size();
    const WinPoint size =
        window.shown_size + (id == BMWIN_BASE ? WinPoint(full.x / 45, 1) : WinPoint(full.x / 5, full.y / 5));
    if (size.x > full.x && size.y > full.y) window.state = BMW_OPEN;
    window.shown_size = {std::min(size.x, full.x), std::min(size.y, full.y)};
}

void shrink(BattleMenuWindow& window) {
    const WinPoint size = window.shown_size + WinPoint(-(window.area.width / 4), -(window.area.height / 4));
    if (size.x < 1 && size.y < 1) window.state = BMW_CLOSED;
    window.shown_size = {std::max(size.x, 1), std::max(size.y, 1)};
}

void close_for_absent_member() {
    if (!bmenu_is_closed(BMWIN_COMMAND) && !save_party_member(btlmenu_member)) bmenu_turn_windows_close();
}

void pass_to_next_member() {
    const bool choosing = bmenu_is_open(BMWIN_COMMAND) || bmenu_is_open(BMWIN_CONTROLLED);
    const bool at_reels = bmenu_is_open(BMWIN_LIMIT_REELS) || bmenu_is_open(BMWIN_LIMIT_SLOTS);
    if (btlmenu_input_taken || !choosing || at_reels || !menu_key_pressed_only(BUTTON_MENU)) return;
    snd_play_effect(MENU_SOUND_CURSOR);
    btl_ready_queue_rotate();
    btlmenu_input_taken = true;
    bmenu_turn_windows_close();
}

bool is_prompt(int id) { return id == BMWIN_YES_NO || id == BMWIN_SERIES_PROMPT; }

}  // namespace

void bmenu_windows_reset() {
    const Layout& layout = menu_layout();
    for (const WindowPlace& place : PLACES) {
        const WinRect area = at(layout, place.area);
        const int first = place.first_pane_width ? at(layout, place.first_pane_width) : area.width;
        const WinRect second = place.second_pane ? WinRect(first, 0, area.width - first, area.height) : WinRect();
        btlmenu_windows[place.id] = {
            .area = area, .panes = {WinRect(0, 0, first, area.height), second}, .depth = place.depth};
    }
    if (&layout == &LO) btlmenu_windows[BMWIN_CONTROLLED].area.x = CONTROLLED_X_LO;
    btlmenu_window_selector = FOCUS_NONE;
}

void bmenu_window_open(BattleMenuWindowId id) {
    btlmenu_windows[id].state = BMW_OPENING;
    btlmenu_windows[id].shown_size = {2, 2};
    call(HANDLERS[id].open);
}

void bmenu_window_focus(BattleMenuWindowId id) {
    btlmenu_window_selector = id;
    bmenu_window_open(id);
}

void bmenu_window_close(BattleMenuWindowId id) {
    if (!bmenu_is_closed(id)) btlmenu_windows[id].state = BMW_CLOSING;
}

void bmenu_window_leave(BattleMenuWindowId id) {
    btlmenu_input_taken = true;
    btlmenu_window_selector = BMWIN_COMMAND;
    bmenu_window_close(id);
}

void bmenu_turn_windows_close() {
    bmenu_first_pick_drop();
    bmenu_reels_silence();
    for (const WindowPlace& place : PLACES)
        if (place.id != BMWIN_BASE && !is_prompt(place.id)) bmenu_window_close(place.id);
    if (!is_prompt(btlmenu_window_selector)) btlmenu_window_selector = FOCUS_NONE;
}

bool bmenu_accept(bool possible) {
    btlmenu_input_taken = true;
    snd_play_effect(possible ? MENU_SOUND_CURSOR : MENU_SOUND_REFUSE);
    return possible;
}

bool bmenu_hidden() { return input_held(BUTTON_SWITCH); }
bool bmenu_is_seen(BattleMenuWindowId id) { return !bmenu_is_closed(id) && (id == BMWIN_BASE || !bmenu_hidden()); }

bool bmenu_list_open() {
    return std::ranges::any_of(std::array{BMWIN_ENEMY_SKILL, BMWIN_ITEM, BMWIN_MAGIC, BMWIN_SUMMON}, bmenu_is_open);
}

bool bmenu_wide_window_open() {
    return bmenu_list_open() || bmenu_is_open(BMWIN_LIMIT_REELS) || bmenu_is_open(BMWIN_LIMIT_SLOTS);
}

WinRect bmenu_shown_area(BattleMenuWindowId id) {
    const auto& [state, area, size, panes, depth] = btlmenu_windows[id];
    return {area.corner() + WinPoint(area.width / 2 - size.x / 2, area.height / 2 - size.y / 2), size};
}

void bmenu_windows_run() {
    close_for_absent_member();
    for (const WindowPlace& place : PLACES)
        if (bmenu_is_seen(place.id)) call(HANDLERS[place.id].run);
}

void bmenu_windows_update() {
    btlmenu_input_taken = bmenu_hidden();
    pass_to_next_member();
    for (const WindowPlace& place : PLACES) {
        BattleMenuWindow& window = btlmenu_windows[place.id];
        if (window.state == BMW_OPENING)
            grow(place.id);
        else if (window.state == BMW_CLOSING)
            shrink(window);
        else if (window.state == BMW_OPEN && (place.id == BMWIN_SERIES_PROMPT || bmenu_is_closed(BMWIN_SERIES_PROMPT)))
            call(HANDLERS[place.id].update);
    }
    if (btlmenu_window_selector == FOCUS_TARGET) bmenu_choice_target_update();
}
