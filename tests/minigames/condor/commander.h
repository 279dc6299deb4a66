// A player of the sample's pass who uses buttons only: he buys a line, starts the battle and answers its alerts.
#pragma once

#include "minigames/condor/ring.h"
#include "minigames/condor/screens.h"

struct Purchase {
    int type;
    CondorPoint place;
};

inline const std::vector<Purchase> MIXED_LINE = {
    {3, {216, 654}}, {2, {190, 654}}, {1, {200, 628}}, {4, {176, 604}}, {5, {204, 590}}, {7, {210, 566}},
    {1, {358, 650}}, {2, {384, 650}}, {4, {376, 622}}, {4, {380, 596}}, {8, {372, 570}},
};
constexpr int MIXED_LINE_PRICE = 5860;

// Far away he holds the key, and near the place he taps it.
inline uint32_t steer_to(const CondorState& state, CondorPoint from, CondorPoint to) {
    const CondorPoint way = to - from;
    const int near = std::max(std::abs(way.x), std::abs(way.y)) > 8 ? 8 : 0;
    if (!near && state.pad.held) return 0;
    return (way.x < -near ? BUTTON_LEFT : 0u) | (way.x > near ? BUTTON_RIGHT : 0u) | (way.y < -near ? BUTTON_UP : 0u) |
           (way.y > near ? BUTTON_DOWN : 0u);
}

inline uint32_t commander_buttons(const CondorState& state, const std::vector<Purchase>& line) {
    auto tap = [&](uint32_t button) { return state.visit.buttons_down ? 0 : button; };
    const Purchase* next =
        state.visit.preparing && state.player_count < std::ssize(line) ? &line[state.player_count] : nullptr;
    switch (state.screen) {
    case CondorScreen::Map:
        if (state.alert) return tap(state.alert == CondorMessage::FightBegins ? BUTTON_CONFIRM : BUTTON_CANCEL);
        if (next) return state.cursor == next->place ? tap(BUTTON_CONFIRM) : steer_to(state, state.cursor, next->place);
        return state.visit.preparing || state.cursor_mode != CondorCursorMode::Free ? tap(BUTTON_CANCEL) : 0;
    case CondorScreen::Ring:
        if (!next) return tap(BUTTON_CANCEL);
        return state.ring.speed ? 0 : tap(condor_ring_shown_type(state) == next->type ? BUTTON_CONFIRM : BUTTON_RIGHT);
    case CondorScreen::FacingOfNewUnit: return tap(BUTTON_CONFIRM);
    case CondorScreen::PreparationMenu: return tap(state.menu_index == CONDOR_ANSWER_YES ? BUTTON_CONFIRM : BUTTON_UP);
    default: return 0;
    }
}
