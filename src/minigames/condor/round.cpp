/*
 * Drives a visit step by step, and changes between its rounds of preparation and battle. Each step
 * reads the pad, runs the current screen, starts a new round if one was asked for, and otherwise
 * advances the field and then the display. A new round wipes the state except for data and visit,
 * so what must outlast a round, such as the money and the stage, belongs in visit. At the end
 * condor_save_result writes the counts and the money back to the saved game.
 */
#include "minigames/condor/round.h"

#include "minigames/condor/behaviour.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/projectiles.h"
#include "minigames/condor/ring.h"
#include "minigames/condor/screens.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/unit_list.h"
#include "minigames/condor/units.h"

namespace {

// Must not be above the lowest price in the data, or a player who can still buy would lose.
constexpr uint32_t CHEAPEST_UNIT = 400;
constexpr uint32_t RESET_COMBINATION =
    BUTTON_CAMERA | BUTTON_TARGET | BUTTON_PAGE_UP | BUTTON_PAGE_DOWN | BUTTON_ASSIST | BUTTON_PAUSE;

void condor_round_reset(CondorState& state) {
    // visit also keeps the buttons that are down, so a momentary button held across the reset
    // doesn't count as going down again.
    state = {.data = state.data, .visit = state.visit};
    condor_deploy_initial(state);
    const bool preparing = state.visit.preparing;
    state.next_message = preparing ? CondorMessage::PlaceUnits : CondorMessage::BattleBegins;
    condor_music(preparing ? CONDOR_MUSIC_PREPARATION : CONDOR_MUSIC_BATTLE);
}

void start_next_round(CondorState& state, CondorPhase reason) {
    condor_music_stop();
    // The units have to be stored before the reset wipes them.
    if (reason == CondorPhase::StartBattle) condor_carry_units_store(state);
    // A restart repeats the same kind of round, preparation or battle.
    if (reason != CondorPhase::Restart) state.visit.preparing = reason == CondorPhase::BackToPreparation;
    condor_round_reset(state);
}

void condor_outcome_start(CondorState& state) {
    const bool won = state.outcome == CondorOutcome::Victory, last_stage = state.visit.stage == CONDOR_STAGES - 1;
    condor_sfx_stop(CONDOR_CHANNEL_SIGNALS, CONDOR_CHANNEL_KEYS);
    condor_music(won ? CONDOR_MUSIC_VICTORY : last_stage ? CONDOR_MUSIC_LAST_DEFEAT : CONDOR_MUSIC_DEFEAT);
    state.selected = CONDOR_NOBODY;
    state.time_stop = true;
    state.panel_timer = 0;
    state.panel_y = CONDOR_PANEL_ABOVE_SCREEN;
    state.slide = CondorSlide::Dimmed;
    state.next_message = won ? CondorMessage::Victory : CondorMessage::Defeat;
    state.screen = won ? CondorScreen::Victory : CondorScreen::Defeat;
}

// With no enemy alive the battle is won, whatever waves are still to come.
void judge(CondorState& state) {
    if (state.outcome == CondorOutcome::Open && !state.visit.preparing) {
        // Victory is tested first, so it also counts when the last enemy and the last unit fall in
        // the same step.
        if (state.enemy_count == 0)
            state.outcome = CondorOutcome::Victory;
        else if (state.player_count == 0 && state.visit.money < CHEAPEST_UNIT)
            state.outcome = CondorOutcome::Defeat;
    }
    if (state.outcome != CondorOutcome::Open) condor_outcome_start(state);
}

bool freezes_the_field(CondorScreen screen) {
    using enum CondorScreen;
    constexpr CondorScreen FREEZING[] = {ScrollToUnit, ScrollBack, Ring, FacingOfNewUnit, Facing, Pause};
    return std::ranges::count(FREEZING, screen) > 0;
}

void condor_clock_step(CondorState& state) {
    // Asked before condor_deploy_open, which may switch to the ring; this check then holds the
    // field only from the next step on.
    const bool frozen = freezes_the_field(state.screen);
    if (state.screen == CondorScreen::Map && !state.time_stop && state.cursor_mode == CondorCursorMode::Free) {
        state.battle_steps++;
        condor_wave_step(state);
        condor_deploy_open(state);
    }
    if (!frozen && !state.alert) {
        if (state.visit.preparing) {
            condor_units_animate(state);
        } else {
            condor_units_step(state);
            condor_objects_step(state);
        }
    }
    // Comes last, to judge the counts that this step leaves behind. An open alert or another
    // screen puts the verdict off.
    if (state.screen == CondorScreen::Map && !state.alert) judge(state);
}

void condor_step_prep(CondorState& state) {
    // The shown message stays until a new one comes. One set by condor_screen_step appears in the
    // same step, one set later on in the next.
    if (state.next_message) state.shown_message = std::exchange(state.next_message, std::nullopt);
    state.blink++;
    condor_panel_slide_step(state);
}

}  // namespace

CondorState condor_game_start(const CondorData& data) {
    const int stage = save_var(VAR_CONDOR_STAGE);
    // A saved stage of CONDOR_STAGES or more falls back to 0. data and visit have to be filled in
    // before the reset, which keeps just these two.
    CondorState state = {.data = &data,
                         .visit = {.stage = stage < CONDOR_STAGES ? stage : 0,
                                   .roster = save_var(VAR_CONDOR_ROSTER),
                                   .money = save_record.money}};
    condor_round_reset(state);
    return state;
}

void condor_step(CondorState& state, const CondorInput& input) {
    if (state.is_over()) return;
    condor_pad_step(state.pad, input, state.visit.buttons_down);
    // Noted before condor_screen_step, which may open the list. The list then takes its first step
    // only in the next one, so the press that opened it doesn't act inside it.
    const bool in_list = state.screen == CondorScreen::UnitList;
    const bool reset = !in_list && (state.pad.held & RESET_COMBINATION) == RESET_COMBINATION;
    // What a screen asks for takes effect in the step after.
    const CondorPhase asked = state.phase == CondorPhase::Playing && reset ? CondorPhase::Restart : state.phase;

    condor_screen_step(state);
    if (asked != CondorPhase::Playing) return start_next_round(state, asked);

    condor_step_prep(state);
    if (state.screen == CondorScreen::UnitList) {
        if (in_list) condor_unit_list_step(state);
        // While the list is open the units are only animated; waves, shots and the verdict wait,
        // as condor_clock_step isn't called.
        condor_units_animate(state);
    } else {
        condor_clock_step(state);
    }
    condor_hud_step(state);
}

void condor_save_result(const CondorState& state) {
    save_var_set(VAR_CONDOR_UNITS_LEFT, uint8_t(state.player_count));
    save_var_set(VAR_CONDOR_ENEMIES_LEFT, uint8_t(state.enemy_count));
    // With next_wave at 30 and 4 enemies alive, 26 are saved as beaten. So next_wave has to count
    // single enemies, not groups.
    save_var_set(VAR_CONDOR_ENEMIES_BEATEN, uint8_t(state.next_wave - state.enemy_count));
    save_var_set(VAR_CONDOR_LOST, state.phase == CondorPhase::Lost);
    // Purchases were paid from the visit's own copy of the money; here the saved game learns of
    // them.
    save_record.money = state.visit.money;
}
