#include "minigames/condor/cursor.h"

#include "minigames/condor/mesh.h"
#include "minigames/condor/search.h"

namespace {

constexpr CondorPoint LAST_IN_VIEW = {320, 204};
constexpr int MOST_PACE = 16, MOST_SCROLL_PER_FRAME = 16;
constexpr int PREPARATION_LIMIT = 672;

struct MapAxis {
    int CondorPoint::*part;
    uint32_t back, forward;
};
constexpr MapAxis AXES[] = {{&CondorPoint::y, BUTTON_UP, BUTTON_DOWN}, {&CondorPoint::x, BUTTON_LEFT, BUTTON_RIGHT}};

// Answers how much of `way` is left where the view meets the map's edge.
int scroll_along(const MapAxis& axis, int way, CondorPoint& view) {
    const int wanted = view.*axis.part + way;
    view.*axis.part = std::clamp(wanted, 0, CONDOR_LAST_VIEW.*axis.part);
    return wanted - view.*axis.part;
}

void snap_to(CondorState& state, const CondorUnit& unit) {
    uint32_t directions = 0;
    for (const MapAxis& axis : AXES) {
        const int way = unit.place.*axis.part - state.last_cursor.*axis.part;
        if (way != 0) directions |= way < 0 ? axis.back : axis.forward;
    }
    state.last_cursor = state.cursor;
    condor_point_move(state, state.cursor, directions);
    state.cursor = unit.place;
}

CondorTargetKind target_kind_of(const CondorState& state, const CondorUnit& target) {
    if (target.slot == state.selected) return CondorTargetKind::Itself;
    if (target.is_enemy()) return CondorTargetKind::Enemy;
    const CondorUnit* selected = state.unit(state.selected);
    return selected && selected->type == CONDOR_HEALER ? CondorTargetKind::Patient : CondorTargetKind::Ground;
}

}  // namespace

void condor_point_move(CondorState& state, CondorPoint& point, uint32_t directions, CondorPoint stride) {
    CondorPoint in_view = point - state.view;
    for (const MapAxis& axis : AXES) {
        int& at = in_view.*axis.part;
        const int centre = CONDOR_VIEW_CENTRE.*axis.part, way = stride.*axis.part;
        if (directions & axis.back) at = std::max(at + (at <= centre ? scroll_along(axis, -way, state.view) : -way), 0);
        if (directions & axis.forward)
            at = std::min(at + (at >= centre ? scroll_along(axis, way, state.view) : way), LAST_IN_VIEW.*axis.part);
    }
    point = in_view + state.view;
}

bool condor_point_steer(CondorState& state, CondorPoint& point) {
    if (!(state.pad.held & CONDOR_DIRECTIONS)) {
        state.cursor_pace = 0;
        return false;
    }
    for (int times = state.pad.held & BUTTON_SWITCH ? 2 : 1; times > 0; times--) {
        state.cursor_pace = std::min(state.cursor_pace + 1, MOST_PACE);
        for (int moves = state.cursor_pace > 3 ? 4 : state.cursor_pace > 2 ? 2 : 1; moves > 0; moves--)
            condor_point_move(state, point, state.pad.held, state.pad.stride);
    }
    return true;
}

void condor_view_scroll(CondorState& state, uint32_t directions) {
    for (const MapAxis& axis : AXES) {
        if (directions & axis.back) scroll_along(axis, -1, state.view);
        if (directions & axis.forward) scroll_along(axis, 1, state.view);
    }
}

void condor_scroll_start(CondorState& state, CondorPoint from, CondorPoint to) {
    state.scroll = {.step = condor_step_toward(from, to),
                    .remaining = {std::abs(to.x - from.x), std::abs(to.y - from.y)},
                    .per_frame = 1};
}

// An axis that is done first still makes one move more.
bool condor_scroll_advance(CondorState& state, CondorPoint& point) {
    CondorScroll& scroll = state.scroll;
    uint32_t directions = 0;
    for (const MapAxis& axis : AXES) {
        int carry = 0;
        condor_add_step(scroll.step.*axis.part, carry, scroll.fraction.*axis.part);
        if (carry == 0) continue;
        directions |= carry < 0 ? axis.back : axis.forward;
        if (scroll.remaining.*axis.part > 0)
            (scroll.remaining.*axis.part)--;
        else
            scroll.step.*axis.part = 0;
    }
    condor_point_move(state, point, directions);
    return scroll.remaining == CondorPoint{};
}

bool condor_scroll_step(CondorState& state, CondorPoint& point) {
    state.scroll.per_frame = std::min(state.scroll.per_frame + 1, MOST_SCROLL_PER_FRAME);
    for (int move = 0; move < state.scroll.per_frame; move++)
        if (condor_scroll_advance(state, point)) return true;
    return false;
}

int condor_deploy_limit(const CondorState& state) {
    return state.visit.preparing ? PREPARATION_LIMIT : state.deploy_limit;
}

bool condor_ground_is_free(const CondorState& state, CondorPoint place) {
    return condor_place_is_clear(state, place) && condor_mesh_find(*state.data, place) != CONDOR_NO_REGION;
}

void condor_free_cursor_step(CondorState& state) {
    const bool moved = condor_point_steer(state, state.cursor);
    if (!moved && state.reselect_pending) {
        condor_select_under_cursor(state);
        state.last_cursor = state.cursor;
        if (const CondorUnit* unit = state.unit(state.selected)) snap_to(state, *unit);
    }
    state.reselect_pending = moved;
    state.place_is_good = state.selected == CONDOR_NOBODY && state.player_count < CONDOR_MOST_OF_A_SIDE &&
                          state.cursor.y < condor_deploy_limit(state) && condor_ground_is_free(state, state.cursor);
    if (moved) state.selected = CONDOR_NOBODY;
    if (const CondorUnit* unit = state.unit(state.selected)) snap_to(state, *unit);
}

void condor_target_point_step(CondorState& state) {
    state.target_kind = CondorTargetKind::Ground;
    if (!condor_point_steer(state, state.target)) {
        state.target_unit = condor_unit_at_cursor(state, state.target).nearest;
        if (const CondorUnit* unit = state.unit(state.target_unit)) {
            state.target = unit->place;
            state.target_kind = target_kind_of(state, *unit);
        }
    }
    state.place_is_good = condor_mesh_find(*state.data, state.target) != CONDOR_NO_REGION;
}

void condor_select_under_cursor(CondorState& state) {
    state.selected = condor_unit_at_cursor(state, state.cursor).nearest;
    state.reselect_pending = true;
}

void condor_cursor_free(CondorState& state) {
    state.cursor_mode = CondorCursorMode::Free;
    state.slide = CondorSlide::Full;
    state.selected = CONDOR_NOBODY;
    state.reselect_pending = true;
}
