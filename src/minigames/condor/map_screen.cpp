// The buttons on the map: answering an alert, or cursor, orders, pause, help and speed.
#include "minigames/condor/cursor.h"
#include "minigames/condor/orders.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/screens.h"
#include "minigames/condor/search.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/unit_list.h"

namespace {

using enum CondorCursorMode;

constexpr int LIMIT_HINT_START = 192;
constexpr int SLOWEST = 1, FASTEST = 4;

// Confirm and Switch both scroll to the unit in focus, and which of them it was is kept in
// no_menu_after_duel. If Menu or Cancel is pressed in the same step, the scroll wins.
void answer_alert(CondorState& state) {
    if (state.pad.pressed & (BUTTON_CONFIRM | BUTTON_SWITCH)) {
        state.no_menu_after_duel = state.pad.pressed & BUTTON_SWITCH;
        condor_scroll_start(state, state.cursor, state.units[state.focus].place);
        state.screen = CondorScreen::ScrollToUnit;
    } else if (state.pad.pressed & (BUTTON_MENU | BUTTON_CANCEL)) {
        condor_alert_close(state);
    }
}

// Without a selected unit the press concerns the place itself: a good one asks for the ring, a bad
// one gets the refusal sound, and limit_hint is set in both cases. With a selection, one unit
// there opens the order menu and several open the list.
void confirm_at_cursor(CondorState& state) {
    if (state.selected == CONDOR_NOBODY) {
        state.limit_hint = LIMIT_HINT_START;
        state.ring_wanted = state.place_is_good;
        if (!state.place_is_good) condor_sfx(CONDOR_SFX_REFUSAL);
        return;
    }
    condor_sfx(CONDOR_SFX_CLICK);
    const std::vector<int> there = condor_unit_at_cursor(state, state.cursor).slots;
    if (there.size() == 1) condor_order_menu_open(state);
    if (there.size() > 1) condor_unit_list_open(state, there);
}

void click_and_hush() {
    condor_sfx(CONDOR_SFX_CLICK);
    condor_sfx_stop(CONDOR_CHANNEL_SIGNALS, CONDOR_CHANNEL_BLOWS);
}

// In target mode place_is_good is cleared as it is read, so a judged place serves for one press; a
// second is refused until the flag has been set again.
void confirm(CondorState& state) {
    if (state.cursor_mode == Free) {
        confirm_at_cursor(state);
    } else if (state.cursor_mode == OrderMenu) {
        click_and_hush();
        condor_order_confirm(state);
    } else if (std::exchange(state.place_is_good, false)) {
        condor_sfx(CONDOR_SFX_CLICK);
        condor_order_apply_selected(state);
    } else {
        condor_sfx(CONDOR_SFX_REFUSAL);
    }
}

void open_preparation_menu(CondorState& state) {
    condor_sfx(CONDOR_SFX_CLICK);
    state.screen = CondorScreen::PreparationMenu;
    state.time_stop = true;
    state.selected = CONDOR_NOBODY;
    state.slide = CondorSlide::Dimmed;
    state.menu_index = CONDOR_ANSWER_NO;
    state.shown_message = CondorMessage::StartBattle;
}

// While preparing, cancel opens the menu in whatever mode the cursor is. From target mode it
// scrolls from the target back to the cursor, and cursor_mode is still Target when this returns.
void cancel(CondorState& state) {
    if (state.visit.preparing) return open_preparation_menu(state);
    if (state.cursor_mode == Free) return;
    condor_sfx(CONDOR_SFX_CANCEL);
    if (state.cursor_mode == OrderMenu) {
        state.cursor_mode = Free;
        state.slide = CondorSlide::Full;
    } else {
        state.screen = CondorScreen::ScrollToUnit;
        condor_scroll_start(state, state.target, state.cursor);
    }
}

void step_cursor(CondorState& state) {
    switch (state.cursor_mode) {
    case Free: return condor_free_cursor_step(state);
    case OrderMenu: return condor_order_menu_step(state);
    case Target: return condor_target_point_step(state);
    }
}

void open_pause(CondorState& state) {
    click_and_hush();
    state.screen = CondorScreen::Pause;
    state.slide_before_pause = state.last_slide;
    state.slide = CondorSlide::Dark;
    state.visit.pause_toggle = !state.visit.pause_toggle;
    state.pause_stage = state.visit.stage;
    // Kept relative to the view: cursor {300, 500} with the view at {200, 400} gives {100, 100}.
    state.paused_cursor = state.cursor - state.view;
}

void condor_help_open(CondorState& state) {
    click_and_hush();
    state.screen = CondorScreen::Help;
}

void set_speed(CondorState& state) {
    for (auto [button, change] :
         {std::pair{BUTTON_CAMERA, -1}, {BUTTON_PAGE_UP, -1}, {BUTTON_TARGET, 1}, {BUTTON_PAGE_DOWN, 1}}) {
        if (!(state.pad.pressed & button)) continue;
        condor_sfx(CONDOR_SFX_CLICK);
        // Clamped after each button, in the order of the list: at speed 1, camera and target
        // together give 1 and then 2. The click sounds at the limits as well.
        state.speed = std::clamp(state.speed + change, SLOWEST, FASTEST);
    }
}

}  // namespace

// An open alert takes the whole step. A confirm can change the cursor mode and stay on the map, so
// the cancel and step_cursor after it already go by the new mode. The speed buttons count even
// when another screen has just opened.
void condor_map_screen_step(CondorState& state) {
    if (state.alert) return answer_alert(state);
    // Once a button has opened another screen, the others no longer count.
    auto on_map = [&] { return state.screen == CondorScreen::Map; };
    const uint32_t pressed = state.pad.pressed;
    if (pressed & BUTTON_CONFIRM) confirm(state);
    if (on_map() && pressed & BUTTON_CANCEL) cancel(state);
    if (on_map()) step_cursor(state);
    if (!state.visit.preparing) {
        if (on_map() && pressed & BUTTON_PAUSE) open_pause(state);
        if (on_map() && pressed & BUTTON_ASSIST && state.cursor_mode == Free) condor_help_open(state);
    }
    set_speed(state);
}
