/*
 * Runs the display beside the battle: the alert with its time stop, the brightness, the blinking
 * alarm, the floating numbers, and the rows of glyphs for the panels. condor_hud_step advances the
 * timers, while condor_panel_slide_step is called separately and moves the brightness. A change of
 * brightness is only a wish in state.slide; last_slide keeps the level reached last, and the two
 * together tell how bright the map is. time_stop is shared: going back to the map clears it, and
 * an open alert sets it again.
 */
#include "minigames/condor/panels.h"

#include "minigames/condor/behaviour.h"
#include "minigames/condor/projectiles.h"
#include "minigames/condor/sounds.h"

namespace {

constexpr int ALERT_STEPS = 480, NUMBER_STEPS = 36;
constexpr int DIMMED_PANEL = 80, DARK_PANEL = 48, SLIDE_STEP = 16;
constexpr int ALARM_CYCLE = 17, ALARM_LIT = 8;
constexpr int PREPARATION_PANEL_Y = 176;

void drop_dead_selection(CondorState& state) {
    const bool watched = state.cursor_mode == CondorCursorMode::Free && state.outcome == CondorOutcome::Open &&
                         state.screen != CondorScreen::Pause && state.screen != CondorScreen::Help;
    const CondorUnit* selected = state.unit(state.selected);
    if (watched && !(selected && selected->alive())) state.selected = CONDOR_NOBODY;
}

void step_alert(CondorState& state) {
    // condor_back_to_map lets time go on even with an alert open, so the stop is set again here.
    if (!state.time_stop) {
        state.time_stop = true;
        state.slide = CondorSlide::Dimmed;
    }
    // The wait doesn't count while the map scrolls to the unit.
    const bool answered = state.screen == CondorScreen::ScrollToUnit;
    if (!answered && ++state.panel_timer >= ALERT_STEPS) condor_alert_close(state);
}

CondorGlyphs operator+(CondorGlyphs line, const CondorGlyphs& more) {
    for (int glyph : more) line.push_back(glyph);
    return line;
}

}  // namespace

void condor_message_start(CondorState& state, CondorMessage message, int slot) {
    state.alert = state.next_message = message;
    state.focus = slot;
    condor_sfx(CONDOR_SFX_ALERT, CONDOR_CHANNEL_SIGNALS);
    condor_sfx_stop(CONDOR_CHANNEL_SHOTS, CONDOR_CHANNEL_KEYS);
    state.time_stop = true;
    // step_alert counts this up to the 480 steps that close the alert, so it has to start from
    // zero.
    state.panel_timer = 0;
    state.panel_y = CONDOR_PANEL_ABOVE_SCREEN;
    state.slide = CondorSlide::Dimmed;
    state.screen = CondorScreen::AlertSlidesIn;
}

void condor_alert_close(CondorState& state) {
    state.alert.reset();
    state.time_stop = false;
    state.slide = CondorSlide::Full;
}

void condor_float_number_start(CondorState& state, int value, CondorPoint place, bool heals) {
    // Age 0 marks a free entry, so a new number starts at 1; condor_hud_step counts it up and
    // frees it at 36.
    const auto number = std::ranges::find(state.numbers, 0, &CondorFloatNumber::age);
    if (number != state.numbers.end()) *number = {1, value, place, heals};
}

void condor_back_to_map(CondorState& state) {
    state.screen = CondorScreen::Map;
    state.time_stop = false;
    state.slide = CondorSlide::Full;
}

void condor_panel_slide_step(CondorState& state) {
    using enum CondorSlide;
    int& position = state.panel_position;
    const bool dims = state.slide == Dimmed;
    // Dimming needs a level to start from. Without one nothing moves, and the wish stays.
    if (state.slide == None || (dims && state.last_slide == None)) return;

    // From 48, the dark level, to Dimmed the position goes 64, 80. The third call finds nothing
    // left to move, records Dimmed as reached and clears the wish.
    if ((state.slide == Full && position < CONDOR_FULL_PANEL) ||
        (dims && state.last_slide == Dark && position < DIMMED_PANEL)) {
        position += SLIDE_STEP;
    } else if ((state.slide == Dark && position > DARK_PANEL) ||
               (dims && state.last_slide == Full && position > DIMMED_PANEL)) {
        position -= SLIDE_STEP;
    } else {
        state.last_slide = std::exchange(state.slide, None);
    }
}

// Only in the preparation, with the panel timer at 0, does the map follow the slide itself.
// Otherwise it jumps at once to the level wished for, or without a wish to the one reached last.
int condor_map_brightness(const CondorState& state) {
    if (state.visit.preparing && state.panel_timer == 0) return state.panel_position;
    const CondorSlide slide = state.slide != CondorSlide::None ? state.slide : state.last_slide;
    return slide == CondorSlide::Dimmed ? DIMMED_PANEL : slide == CondorSlide::Dark ? DARK_PANEL : CONDOR_FULL_PANEL;
}

// The cycle runs from 0 to 16, and the bit of ALARM_LIT is set from 8 to 15: lit for 8 steps out
// of 17.
bool condor_alarm_is_lit(const CondorState& state) {
    return !state.visit.preparing && state.screen != CondorScreen::Help && state.alarm >= CONDOR_ALARMING &&
           state.outcome == CondorOutcome::Open && state.alarm_cycle & ALARM_LIT;
}

void condor_hud_step(CondorState& state) {
    if (state.limit_hint > 0) state.limit_hint -= 2;
    state.alarm_cycle = (state.alarm_cycle + 1) % ALARM_CYCLE;
    if (state.marker_countdown > 0) state.marker_countdown--;
    drop_dead_selection(state);

    // 8 is the first lit step, so the sound comes once in a cycle.
    if (condor_alarm_is_lit(state) && state.alarm_cycle == ALARM_LIT)
        condor_sfx(CONDOR_SFX_ALARM, CONDOR_CHANNEL_SIGNALS);
    if (state.alert) step_alert(state);
    if (state.visit.preparing)
        state.panel_y = state.screen == CondorScreen::PreparationMenu ? CONDOR_ALERT_Y : PREPARATION_PANEL_Y;

    for (CondorFloatNumber& number : state.numbers)
        if (number.age > 0 && ++number.age == NUMBER_STEPS) number = {};
    condor_blasts_step(state);  // even during the pause
}

// 42 in three places becomes blank, 4, 2, and 0 still gets one digit. What is left of the value
// after the last place didn't fit: 1234 leaves 1, hence 9, 9, 9.
CondorGlyphs condor_digits(uint32_t value, int places) {
    CondorGlyphs glyphs(places, CONDOR_GLYPH_BLANK);
    for (int place = places - 1; place >= 0 && (value > 0 || place == places - 1); place--, value /= 10)
        glyphs[place] = int(value % 10);
    return value == 0 ? glyphs : CondorGlyphs(places, 9);
}

CondorGlyphs condor_money_glyphs(uint32_t money) {
    return condor_digits(money, 7) + CondorGlyphs{CONDOR_GLYPH_COINS, CONDOR_GLYPH_COINS + 1, CONDOR_GLYPH_COINS + 2};
}

// 6 + 1 + 3 glyphs make ten, as long as the line of money with its 7 + 3.
CondorGlyphs condor_hp_glyphs(const CondorUnit& unit) {
    return condor_digits(unit.hp, 6) + CondorGlyphs{CONDOR_GLYPH_SLASH} + condor_digits(unit.max_hp, 3);
}

CondorGlyphs condor_attack_glyphs(const CondorType& type) {
    return type.attack ? condor_digits(type.attack, 3) : CondorGlyphs{CONDOR_GLYPH_BLANK, CONDOR_GLYPH_NONE};
}

// The range goes in as a glyph number, which reads as a digit only up to 9; 12 would show the
// slash.
CondorGlyphs condor_range_glyphs(const CondorType& type) {
    if (type.range > 1) return {1, CONDOR_GLYPH_UP_TO, type.range};
    return {CONDOR_GLYPH_BLANK, CONDOR_GLYPH_BLANK, type.range == 1 ? 1 : CONDOR_GLYPH_NONE};
}
