/*
 * Takes an order for the selected unit from the menu to its effect. Opening the menu fills
 * state.orders by the unit's kind, and menu_index points into that list until it is confirmed.
 * Throw and Dismiss act at once, Turn opens the facing screen, and Move only puts the cursor into
 * target mode, so that the order itself follows through condor_order_apply_selected and
 * condor_order_give. All of it relies on state.selected, which condor_order_give clears after use.
 */
#include "minigames/condor/orders.h"

#include "minigames/condor/cursor.h"
#include "minigames/condor/movement.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/search.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/unit_list.h"
#include "minigames/condor/units.h"

namespace {

constexpr int MARKER_STEPS = 30;
constexpr int FACING_AHEAD = 512, FACING_STEP = 32;

// Kinds that fall to the default get an empty list; confirming that just frees the cursor.
std::vector<CondorOrder> orders_for(CondorKind kind) {
    using enum CondorOrder;
    switch (kind) {
    case CondorKind::Idle: return {Dismiss};
    case CondorKind::Fighter:
    case CondorKind::Archer:
    case CondorKind::Healer: return {Move};
    case CondorKind::StraightShooter:
    case CondorKind::Lobber: return {Turn, Dismiss};
    case CondorKind::Bomber: return {Move, Throw};
    default: return {};
    }
}

void order_throw(CondorState& state, CondorUnit& unit) {
    // A refusal leaves the cursor mode alone, so the menu stays open for another choice.
    if (unit.bomb_out) return condor_sfx(CONDOR_SFX_REFUSAL);
    unit.task = CondorTask::Throw;
    unit.heading = CONDOR_HEADING_DOWN;
    condor_unit_halt(unit);
    condor_cursor_free(state);
}

void send_to_target(const CondorState& state, CondorUnit& unit) {
    // action is overwritten, not added to, so flags from an earlier order do not linger.
    auto set_out = [&](CondorTask task, int action, int target) {
        unit.task = task;
        unit.action = CONDOR_MOVING | action;
        unit.target = target;
        condor_unit_head_to_goal(unit, state.target);
    };
    switch (state.target_kind) {
    case CondorTargetKind::Enemy: return set_out(CondorTask::Pursue, CONDOR_ACTING, state.target_unit);
    case CondorTargetKind::Patient: return set_out(CondorTask::GoToHeal, CONDOR_AIMING, state.target_unit);
    case CondorTargetKind::Ground:
        // Walking to open ground gives up a fight in progress; the orders towards an enemy or a
        // patient leave these fields alone.
        unit.engaged = unit.blocked = false;
        unit.opponent = CONDOR_NOBODY;
        unit.strike = CondorStrike::None;
        return set_out(CondorTask::Walk, 0, CONDOR_NOBODY);
    case CondorTargetKind::Itself:
        unit.task = CondorTask::Stand;
        unit.action = 0;
        unit.goal.reset();
        unit.target = CONDOR_NOBODY;
    }
}

}  // namespace

// When it cannot open, for want of a unit, for an enemy or during preparation, it still resets the
// cursor mode and the slide to those of the free map.
bool condor_order_menu_open(CondorState& state) {
    const CondorUnit* unit = state.unit(state.selected);
    const bool opens = unit && !unit->is_enemy() && !state.visit.preparing;
    state.cursor_mode = opens ? CondorCursorMode::OrderMenu : CondorCursorMode::Free;
    state.slide = opens ? CondorSlide::Dimmed : CondorSlide::Full;
    if (!opens) return false;
    state.orders = orders_for(unit->kind);
    state.menu_index = 0;
    return true;
}

void condor_order_menu_step(CondorState& state) {
    // At least 1, because an empty list would otherwise mean a remainder by 0. Up adds count - 1
    // in place of -1, which avoids a negative index: with two orders, 0 goes to (0 + 1) % 2 = 1.
    const int count = std::max(int(state.orders.size()), 1);
    for (auto [button, way] : {std::pair{BUTTON_UP, count - 1}, {BUTTON_DOWN, 1}}) {
        if (!(state.pad.repeat & button)) continue;
        condor_sfx(CONDOR_SFX_CLICK);
        state.menu_index = (state.menu_index + way) % count;
    }
}

void condor_order_confirm(CondorState& state) {
    CondorUnit* unit = state.unit(state.selected);
    if (!unit || state.orders.empty()) return condor_cursor_free(state);
    switch (state.orders[state.menu_index]) {
    case CondorOrder::Throw: return order_throw(state, *unit);
    case CondorOrder::Turn: return condor_facing_start(state, *unit, CondorScreen::Facing);
    case CondorOrder::Dismiss: condor_unit_kill(state, *unit); return condor_cursor_free(state);
    case CondorOrder::Move:
        state.cursor_mode = CondorCursorMode::Target;
        // The target starts out as plain ground under the cursor.
        state.target = state.cursor;
        state.target_kind = CondorTargetKind::Ground;
    }
}

// With several units at the target the list opens first and no order is given yet. For ground or
// the unit itself it makes no difference who else stands there.
void condor_order_apply_selected(CondorState& state) {
    const bool at_unit = state.target_kind == CondorTargetKind::Enemy || state.target_kind == CondorTargetKind::Patient;
    const std::vector<int> there = condor_unit_at_cursor(state, state.target).slots;
    if (at_unit && there.size() > 1)
        condor_unit_list_open(state, there);
    else
        condor_order_give(state);
}

// The unit gets its order before the selection is cleared. If it no longer exists the order is
// dropped, but the screen, the marker and the scroll back to the cursor are set all the same.
void condor_order_give(CondorState& state) {
    if (CondorUnit* unit = state.unit(state.selected)) send_to_target(state, *unit);
    state.selected = CONDOR_NOBODY;
    state.time_stop = true;
    state.marker_countdown = MARKER_STEPS;
    state.screen = CondorScreen::ScrollBack;
    state.cursor_mode = CondorCursorMode::Free;
    condor_scroll_start(state, state.target, state.cursor);
}

void condor_facing_start(CondorState& state, const CondorUnit& unit, CondorScreen screen) {
    state.heading_before = unit.shown_heading;
    // Shifted by 512 so that the allowed arc runs from 0 to 1024 without a wrap in the middle:
    // heading 3840 becomes 256, and condor_facing_turn makes it 3840 again.
    state.facing = condor_wrap_heading(unit.shown_heading + FACING_AHEAD);
    state.screen = screen;
}

void condor_facing_turn(CondorState& state, CondorUnit& unit) {
    if (state.pad.held & BUTTON_LEFT) state.facing = std::min(state.facing + FACING_STEP, 2 * FACING_AHEAD);
    if (state.pad.held & BUTTON_RIGHT) state.facing = std::max(state.facing - FACING_STEP, 0);
    unit.heading = unit.shown_heading = condor_wrap_heading(state.facing - FACING_AHEAD);
}

void condor_facing_step(CondorState& state) {
    // Indexed without a check, so a unit must be selected while this screen is open.
    CondorUnit& unit = state.units[state.selected];
    condor_facing_turn(state, unit);
    if (!(state.pad.pressed & (BUTTON_CONFIRM | BUTTON_CANCEL))) return;
    const bool accepted = state.pad.pressed & BUTTON_CONFIRM;
    // The unit has been turning visibly all along, so cancel has to put both headings back.
    // Confirm wins if both buttons are pressed.
    if (!accepted) unit.heading = unit.shown_heading = state.heading_before;
    condor_sfx(accepted ? CONDOR_SFX_CLICK : CONDOR_SFX_CANCEL);
    condor_back_to_map(state);
    condor_cursor_free(state);
}
