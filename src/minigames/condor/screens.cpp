/*
 * Advances whichever screen is current by one step: condor_screen_step picks a step function by
 * state.screen, and that function reads the pad or moves a counter. A step hands over by writing
 * state.screen, or leaves the round altogether by writing state.phase. A duel passes from
 * DuelStrike to DuelReply and finishes in condor_duel_end, which relies on state.alert having been
 * emptied at the start of the same step. The opening, the outcomes and the alert share panel_y and
 * panel_timer, so only one of them can run at a time.
 */
#include "minigames/condor/screens.h"

#include "minigames/condor/cursor.h"
#include "minigames/condor/melee.h"
#include "minigames/condor/orders.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/ring.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/units.h"

namespace {

using enum CondorScreen;

constexpr int OPENING_PANEL_END = -24, OPENING_VIEW_END = 328;
// Counted in panel_timer; at 60 steps a second they come to 10 and 6 seconds.
constexpr int DEFEAT_STEPS = 600, VICTORY_STEPS = 360;

// The map brightens; before a battle its announcement rises out of the picture; the view comes down to the mill.
void step_opening(CondorState& state) {
    enum { BRIGHTENING, ANNOUNCING, SCROLLING };
    // Set again on every step, and released only together with the change to the map.
    state.time_stop = true;
    if (state.panel_timer == BRIGHTENING) {
        // The increment itself grows, so the brightness gains 2, 4, 6 and so on. From zero it
        // passes 128 on the 11th step (132); a second opening carries on from 22 and needs only 5
        // steps (24, 50, 78, 108, 140).
        state.visit.opening_step += 2;
        state.panel_position = std::min(state.panel_position + state.visit.opening_step, CONDOR_FULL_PANEL);
        if (state.panel_position < CONDOR_FULL_PANEL) return;
        state.slide = CondorSlide::Full;
        state.panel_timer = ANNOUNCING;
    } else if (state.panel_timer == ANNOUNCING) {
        // While preparing, the first test is enough and panel_y is left alone. Before a battle the
        // panel goes from 96 to -24 by 2 a step, which takes 60 steps.
        if (state.visit.preparing || (state.panel_y -= 2) <= OPENING_PANEL_END) state.panel_timer = SCROLLING;
    } else {
        // The view isn't moved directly: the cursor is pushed down as if by the player, three
        // moves a step, and the stage ends once the view itself has got to 328.
        for (int move = 0; move < 3; move++) condor_point_move(state, state.cursor, BUTTON_DOWN);
        if (state.view.y < OPENING_VIEW_END) return;
        state.screen = Map;
        state.time_stop = false;
    }
}

// With an alert the cursor goes to its unit; without one, a cancelled target point goes back to the cursor.
void step_scroll_to_unit(CondorState& state) {
    // A false answer means that the scroll is still under way, so nothing else happens until the
    // view has arrived.
    if (!condor_scroll_step(state, state.alert ? state.cursor : state.target)) return;
    state.screen = Map;
    if (!state.alert) {
        condor_select_under_cursor(state);
        condor_order_menu_open(state);
        return;
    }
    state.selected = state.focus;
    if (state.alert == CondorMessage::FightBegins) {
        // The alert is left set here; step_duel clears it. The strike must be at Begin before the
        // first duel step, because step_duel takes None as a strike broken off.
        state.screen = DuelStrike;
        state.duel_unit = state.focus;
        state.units[state.duel_unit].strike = CondorStrike::Begin;
        state.cursor_mode = CondorCursorMode::Free;
    } else {
        condor_alert_close(state);
        condor_order_menu_open(state);
    }
}

void step_scroll_back(CondorState& state) {
    if (state.marker_countdown > 0) return;
    // An order aimed at the unit itself has nowhere to scroll to, so the scroll is skipped.
    // Otherwise this runs on each step until condor_scroll_step reports arrival.
    if (state.target_kind != CondorTargetKind::Itself && !condor_scroll_step(state, state.target)) return;
    condor_back_to_map(state);
    condor_select_under_cursor(state);
}

// Here `unit` is the one the duel was opened for, whichever of the two struck last, and `opponent`
// may be null if its slot has been freed.
void condor_duel_end(CondorState& state, CondorUnit& unit, CondorUnit* opponent) {
    condor_back_to_map(state);
    // step_duel emptied the alert at its start, so one found here was raised during this very
    // step. The assignment follows condor_back_to_map so that this screen is the one that stays.
    if (state.alert) state.screen = AlertSlidesIn;  // the duel has ended with a kill
    unit.strike = CondorStrike::None;
    if (opponent) opponent->strike = CondorStrike::None;

    // The exchange also clears the flag, so it suppresses the selection and the menu for one duel
    // only.
    state.selected = std::exchange(state.no_menu_after_duel, false) ? CONDOR_NOBODY : unit.slot;
    if (state.selected == CONDOR_NOBODY || !unit.alive()) return;
    state.reselect_pending = false;
    if (condor_kind_fights(unit)) condor_order_menu_open(state);
}

// A blast may kill one of the two meanwhile, or break the strike off: that ends the duel.
void step_duel(CondorState& state) {
    // Also drops the FightBegins alert that led here, which condor_duel_end would otherwise take
    // for the news of a kill.
    state.alert.reset();
    CondorUnit& unit = state.units[state.duel_unit];
    CondorUnit* opponent = state.unit(unit.opponent);
    if (!unit.alive() || !opponent || !opponent->alive()) return condor_duel_end(state, unit, opponent);

    const bool is_reply = state.screen == DuelReply;
    // The roles swap for the reply while duel_unit stays the same: if unit 3 opened against 21,
    // then 3 strikes 21 in DuelStrike and 21 strikes 3 in DuelReply.
    CondorUnit &attacker = is_reply ? *opponent : unit, &victim = is_reply ? unit : *opponent;
    // condor_anim_start and condor_unit_disengage both reset the strike, so either of them,
    // applied to the attacker, ends the duel here.
    if (attacker.strike == CondorStrike::None) return condor_duel_end(state, unit, opponent);
    const CondorBlow blow = condor_melee_strike(state, attacker, victim);
    if (blow == CondorBlow::GoesOn) return;
    // There is one reply at most, and a killed opponent gives none.
    if (is_reply || blow == CondorBlow::Killed) return condor_duel_end(state, unit, opponent);
    state.screen = DuelReply;
    opponent->strike = CondorStrike::Begin;
}

// The toggle is out of step after a pause that ended the round. Only then does a change of stage restart the battle;
// otherwise the new stage's waves go on where the old one's had got to.
void leave_pause(CondorState& state) {
    if (state.visit.stage != state.pause_stage && !state.visit.pause_toggle) {
        state.phase = CondorPhase::Restart;
        return;
    }
    state.visit.pause_toggle = !state.visit.pause_toggle;
    state.last_slide = state.slide_before_pause;
    // paused_cursor is relative to the view, so the cursor returns to the same spot on the screen
    // even if the map was scrolled meanwhile: a view at (96, 0) and (152, 96) give (248, 96).
    state.cursor = state.view + state.paused_cursor;
    condor_back_to_map(state);
    condor_cursor_free(state);
}

void step_pause(CondorState& state) {
    const CondorPad& pad = state.pad;
    state.time_stop = true;
    for (int move = pad.held & BUTTON_SWITCH ? 8 : 4; move > 0; move--) condor_view_scroll(state, pad.held);
    if (pad.pressed & (BUTTON_PAUSE | BUTTON_MENU | BUTTON_CANCEL)) condor_sfx(CONDOR_SFX_CLICK);
    // The three buttons are tested independently. If pause and menu come together, the menu's
    // phase is written last and wins over a restart; a stage changed by cancel in the same step
    // comes too late for leave_pause.
    if (pad.pressed & BUTTON_PAUSE) leave_pause(state);
    if (pad.pressed & BUTTON_MENU) state.phase = CondorPhase::BackToPreparation;  // and nothing is refunded
    // Wraps round to stage 0. leave_pause compares only the numbers, so going through all the
    // stages back to the first one counts as no change.
    if (pad.pressed & BUTTON_CANCEL) state.visit.stage = (state.visit.stage + 1) % CONDOR_STAGES;
}

void step_preparation_menu(CondorState& state) {
    const uint32_t pressed = state.pad.pressed;
    if (pressed & BUTTON_CONFIRM && state.menu_index == CONDOR_ANSWER_YES) {
        condor_sfx(CONDOR_SFX_CLICK);
        state.phase = CondorPhase::StartBattle;
    } else if (pressed & (BUTTON_CONFIRM | BUTTON_CANCEL)) {
        condor_sfx(CONDOR_SFX_CANCEL);
        condor_back_to_map(state);
        state.next_message = CondorMessage::PlaceUnits;
    } else if (pressed & (BUTTON_UP | BUTTON_DOWN)) {
        condor_sfx(CONDOR_SFX_CLICK);
        // With two rows, up and down both come to the same flip.
        state.menu_index = state.menu_index == CONDOR_ANSWER_YES ? CONDOR_ANSWER_NO : CONDOR_ANSWER_YES;
    }
}

void step_defeat(CondorState& state) {
    state.panel_y = std::min(state.panel_y + 1, CONDOR_OUTCOME_Y);
    // The buttons count only once the panel has come to rest, so a press during the slide doesn't
    // cut it short.
    const bool skipped = state.panel_y == CONDOR_OUTCOME_Y && state.pad.pressed & (BUTTON_CONFIRM | BUTTON_CANCEL);
    if (++state.panel_timer > DEFEAT_STEPS || skipped) state.phase = CondorPhase::Lost;
}

void step_victory(CondorState& state) {
    state.panel_y = std::min(state.panel_y + 1, CONDOR_OUTCOME_Y);
    // Unlike a defeat, this can't be skipped. The old value is compared, so a timer that starts at
    // 0 ends the round on the 361st step.
    if (state.panel_timer++ >= VICTORY_STEPS) state.phase = CondorPhase::Won;
}

void step_help(CondorState& state) {
    // Help lasts as long as the button is held; the step that sees it released also restarts time
    // and returns to the map.
    state.time_stop = !(state.pad.held & BUTTON_ASSIST);
    if (state.time_stop) return;
    condor_sfx(CONDOR_SFX_CLICK);
    state.screen = Map;
}

void step_alert_slide(CondorState& state) {
    // The clamp makes the panel land exactly on its final height, which the equality test below
    // depends on.
    state.panel_y = std::min(state.panel_y + 4, CONDOR_ALERT_Y);
    if (state.panel_y == CONDOR_ALERT_Y) state.screen = Map;
}

}  // namespace

void condor_screen_step(CondorState& state) {
    switch (state.screen) {
    case Map: return condor_map_screen_step(state);
    case ScrollToUnit: return step_scroll_to_unit(state);
    case ScrollBack: return step_scroll_back(state);
    case Opening: return step_opening(state);
    case DuelStrike:
    case DuelReply: return step_duel(state);
    case Ring: return condor_deploy_ring_step(state);
    case FacingOfNewUnit: return condor_facing_after_purchase_step(state);
    case Facing: return condor_facing_step(state);
    case Pause: return step_pause(state);
    case PreparationMenu: return step_preparation_menu(state);
    case Defeat: return step_defeat(state);
    case Victory: return step_victory(state);
    case Help: return step_help(state);
    case UnitList: return;  // it takes the place of the whole step
    case AlertSlidesIn: return step_alert_slide(state);
    }
}
