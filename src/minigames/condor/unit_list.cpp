/*
 * Lifts a group of units into rows, lets the player pick one, and slides them back.
 * condor_unit_list_open lays out the goals and stops time; condor_unit_list_step then goes through
 * SlidingOut, Choosing and SlidingBack, after which close_list acts on the choice. Only `shift`
 * and `raised` change on the units, never `place`, so the battlefield is the same afterwards. The
 * list must be opened with at least one slot.
 */
#include "minigames/condor/unit_list.h"

#include "minigames/condor/cursor.h"
#include "minigames/condor/orders.h"
#include "minigames/condor/sounds.h"

namespace {

using Stage = CondorUnitList::Stage;

constexpr int PITCH = 32, PER_ROW = 7, LAST_ROW = 2;
constexpr int LIFT = 80, MOVES_PER_STEP = 8;

// Round the point that was asked about, but clear of the view's sides.
void lay_out(CondorUnitList& list, int count, CondorPoint anchor, int view_x) {
    // An even row has no middle unit, so it moves by half a pitch to stay centred: four units
    // stand at -48, -16, 16 and 48 from the anchor, three at -32, 0 and 32.
    const int even = count % 2 == 0 ? PITCH / 2 : 0;
    const bool one_row = count <= PER_ROW;
    list.size = one_row ? CondorPoint{(count + 1) * PITCH - even, 48}
                        : CondorPoint{256, (count / PER_ROW + 1) * PITCH + PITCH / 2};
    int first_x = anchor.x - (one_row ? count / 2 * PITCH - even : 96);
    // The left side is tested first and takes precedence; the right side is looked at only if the
    // left has room.
    if (first_x - view_x <= 64)
        first_x = view_x + 64;
    else if (first_x + list.size.x - view_x >= 272)
        first_x = view_x + CONDOR_VIEW_SIZE.x - list.size.x - 8;
    list.corner = {first_x - PITCH / 2, anchor.y - PITCH / 2};
}

void send(CondorListEntry& entry, const CondorUnit& unit, CondorPoint goal) {
    entry.goal = goal;
    // Starts from where the unit is drawn, not from its place, so the same function serves for the
    // way out and the way back.
    entry.step = condor_step_toward(unit.place + unit.shift, goal);
    entry.fraction = {};
}

// Answers whether all are there.
bool slide_all(CondorState& state) {
    bool there = true;
    for (CondorListEntry& entry : state.list.entries) {
        CondorUnit& unit = state.units[entry.slot];
        // Goals are map points while `shift` is relative to the unit's place, hence the
        // subtraction.
        const CondorPoint goal = entry.goal - unit.place;
        for (int move = 0; move < MOVES_PER_STEP; move++) {
            // Each axis is tested before each move, so one that has arrived stays put while the
            // other goes on.
            if (unit.shift.x != goal.x) condor_add_step(entry.step.x, unit.shift.x, entry.fraction.x);
            if (unit.shift.y != goal.y) condor_add_step(entry.step.y, unit.shift.y, entry.fraction.y);
        }
        there &= unit.shift == goal;
    }
    return there;
}

void choose(CondorState& state) {
    CondorUnitList& list = state.list;
    const int count = int(list.entries.size());
    // Left is written as count - 1 steps to the right, which keeps the remainder from going
    // negative: with five units, 0 goes to (0 + 4) % 5 = 4.
    for (auto [button, way] : {std::pair{BUTTON_RIGHT, 1}, {BUTTON_LEFT, count - 1}}) {
        if (!(state.pad.repeat & button)) continue;
        condor_sfx(CONDOR_SFX_CLICK);
        list.chosen = (list.chosen + way) % count;
        state.selected = list.entries[list.chosen].slot;
    }
    if (!(state.pad.pressed & (BUTTON_CONFIRM | BUTTON_CANCEL))) return;
    list.taken = state.pad.pressed & BUTTON_CONFIRM;
    condor_sfx(list.taken ? CONDOR_SFX_CLICK : CONDOR_SFX_CANCEL);
    // Their own places are the goals now, so every shift ends at zero.
    for (CondorListEntry& entry : list.entries) send(entry, state.units[entry.slot], state.units[entry.slot].place);
    list.stage = Stage::SlidingBack;
}

void close_list(CondorState& state) {
    const CondorUnitList& list = state.list;
    for (const CondorListEntry& entry : list.entries) state.units[entry.slot].raised = 0;
    state.screen = CondorScreen::Map;
    state.time_stop = false;
    // Browsing has overwritten the selection. It must be put back before condor_order_give, as the
    // unit picked in target mode is the target and not the one under orders.
    state.selected = list.kept_selection;

    const int choice = list.entries[list.chosen].slot;
    if (state.cursor_mode == CondorCursorMode::Target) {
        if (!list.taken) return;
        state.target_unit = choice;
        condor_order_give(state);
    } else if (list.taken) {
        state.selected = choice;
        condor_order_menu_open(state);
    } else {
        state.slide = CondorSlide::Full;
    }
}

}  // namespace

void condor_unit_list_open(CondorState& state, const std::vector<int>& slots) {
    // The new value resets stage, entries and choice together, and saves the selection before the
    // last line replaces it.
    CondorUnitList& list = state.list = {.kept_selection = state.selected};
    const CondorPoint anchor = state.cursor_mode == CondorCursorMode::Target ? state.target : state.cursor;
    lay_out(list, int(slots.size()), anchor, state.view.x);
    for (int slot : slots) {
        // Index 9 falls in row 1, column 2. Rows stop at the third, which simply grows to the
        // right from index 21 on.
        const int index = int(list.entries.size()), row = std::min(index / PER_ROW, LAST_ROW);
        if (slot == state.selected) list.chosen = index;
        state.units[slot].raised = LIFT;
        send(list.entries.emplace_back(CondorListEntry{slot}), state.units[slot],
             list.corner + CondorPoint{PITCH / 2 + (index - row * PER_ROW) * PITCH, (row + 1) * PITCH});
    }
    state.screen = CondorScreen::UnitList;
    state.time_stop = true;
    state.slide = CondorSlide::Dimmed;
    state.selected = slots[list.chosen];
}

void condor_unit_list_step(CondorState& state) {
    Stage& stage = state.list.stage;
    // The slides and the choice never share a step: a slide that ends only changes the stage, and
    // the pad is read from the next step on.
    if (stage == Stage::Choosing) return choose(state);
    if (!slide_all(state)) return;
    if (stage == Stage::SlidingOut)
        stage = Stage::Choosing;
    else
        close_list(state);
}
