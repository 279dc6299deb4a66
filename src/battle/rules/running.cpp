#include "battle/rules/running.h"

#include "battle/rules/actors.h"
#include "battle/rules/host.h"
#include "battle/rules/results.h"
#include "battle/rules/scene_file.h"
#include "state/battle_display.h"

namespace {

constexpr int PERIOD_UNITS = 0x2000;
constexpr int ONE_IN_FOUR = 0x4000;

struct Running {
    int steps_left = 0;
    bool step_made = false;  // no time counts until a frame has taken note of it
    int units = 0;
    int ticks = 0, held_ticks = 0;
};
Running running;

bool party_has_upper_hand() {
    return btl_layout_class() == LAYOUT_FIRST_STRIKE || btl_layout_class() == LAYOUT_SURROUNDING;
}

bool anybody_can_move() {
    for (int row : RowsOf{btl_state.party_present & MEMBER_ROWS})
        if (btl_timing(row).gauge_speed != 0) return true;
    return false;
}

}  // namespace

void btl_running_clear() { running = {}; }

void btl_running_begin() {
    running.steps_left = party_has_upper_hand() ? 1 : btl_formation.setup.escape_count;
    running.step_made = false;
}

void btl_running_tick() {
    if (running.steps_left == 0 || running.step_made) return;
    running.ticks++;
    running.held_ticks += btl_host.escape_held();
    running.units += btl_data.gauge_unit;
    if (running.units <= PERIOD_UNITS) return;

    running.units -= PERIOD_UNITS;
    bool lucky = btl_data.random_word < ONE_IN_FOUR || party_has_upper_hand();
    running.step_made = lucky && running.ticks < 2 * running.held_ticks;
    running.steps_left -= running.step_made;
    running.ticks = running.held_ticks = 0;
}

void btl_running_frame() {
    if (btl_entry_flags & BATTLE_NO_ESCAPE || !anybody_can_move() || btl_masks.closed_flanks == 2)
        return btl_host.info_text(MESSAGE_NO_ESCAPE);
    if (!std::exchange(running.step_made, false) || running.steps_left > 0) return;
    btl_state.over_flags |= BTL_OVER_ESCAPED;
    for (int row : RowsOf{MEMBER_ROWS}) btl_record(row).forced_pose = POSE_RUNNING;
}
