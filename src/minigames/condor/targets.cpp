// How a marching enemy chooses its prey.
#include "minigames/condor/behaviour.h"
#include "minigames/condor/melee.h"
#include "minigames/condor/movement.h"
#include "minigames/condor/search.h"

namespace {

// Compared with the low four bits of a unit's route only.
constexpr int SIDE_ROUTE = 6, ESCAPE_WAYPOINT = 2;

// The answer is a unit type, which favoured_if_any compares with the types of the player's units.
int favoured_type(int type) {
    switch (type) {
    case CONDOR_FIRST_SOLDIER: return 3;
    case CONDOR_SECOND_SOLDIER: return 4;
    case CONDOR_THIRD_SOLDIER: return 2;
    default: return 0;
    }
}

// Each looks at its own interval, so that the searches are spread over the steps.
CondorFound look_ahead(const CondorState& state, CondorUnit& unit) {
    if (unit.reload > 0) {
        unit.reload--;
        return {};
    }
    // Slot 20 gets 40 & 7 = 0 and looks on every step; slot 27 gets 7 and looks on every eighth.
    // The wait is renewed even when an opponent makes the search needless.
    unit.reload = (unit.slot + CONDOR_MOST_OF_A_SIDE) & 7;
    if (unit.opponent != CONDOR_NOBODY) return {};
    // The reach is cut to a byte: a sight of 15 gives 240, but 16 would give 0. The box is shifted
    // up the map, so a sight of 5 covers 100 up and 60 down.
    const int sight = state.type_of(unit).sight, reach = uint8_t(16 * sight);
    return condor_find_in_box(state, {unit.place - CondorPoint{0, 4 * sight}, reach, reach}, CONDOR_PLAYER_SLOTS);
}

// The later of equals; the nearest when nobody is hurt.
int most_damaged(const CondorState& state, const CondorFound& found) {
    // Starting at 1 keeps unhurt units from replacing the nearest. With nothing found, the answer
    // is CONDOR_NOBODY.
    int choice = found.nearest, worst = 1;
    for (int slot : found.slots) {
        const int damage = state.units[slot].max_hp - state.units[slot].hp;
        if (damage < worst) continue;
        worst = damage;
        choice = slot;
    }
    return choice;
}

// Others are dropped only if at least one unit of the type is there. `nearest` isn't recomputed,
// so when none of those kept is hurt, most_damaged answers with the nearest of any type.
CondorFound favoured_if_any(const CondorState& state, CondorFound found, int type) {
    auto is_other = [&](int slot) { return state.units[slot].type != type; };
    if (!std::ranges::all_of(found.slots, is_other)) std::erase_if(found.slots, is_other);
    return found;
}

void run_for_the_mill(const CondorData& data, CondorUnit& unit) {
    unit.target_mode = CondorTargetMode::None;
    unit.action = CONDOR_MOVING;
    unit.target = unit.opponent = CONDOR_NOBODY;
    unit.route = (unit.route & 0xF) == SIDE_ROUTE ? CONDOR_SIDE_ESCAPE_ROUTE : CONDOR_ESCAPE_ROUTE;
    // Route and waypoint have to be set before the call below, which works from them.
    unit.waypoint = ESCAPE_WAYPOINT;
    condor_unit_next_waypoint(data, unit);
}

}  // namespace

// Not a mere query: it counts down the unit's reload, and may engage the unit or send it off on
// another route.
int condor_choose_target(CondorState& state, CondorUnit& unit) {
    switch (unit.target_mode) {
    case CondorTargetMode::Nearest: return look_ahead(state, unit).nearest;
    case CondorTargetMode::MostDamaged: return most_damaged(state, look_ahead(state, unit));
    case CondorTargetMode::Favoured:
        return most_damaged(state, favoured_if_any(state, look_ahead(state, unit), favoured_type(unit.type)));
    case CondorTargetMode::LastOneRuns:
        // condor_unit_kill lowers the count at once, so comrades that are still fading don't hold
        // the last one back.
        if (state.enemy_count == 1) {
            run_for_the_mill(*state.data, unit);
            return CONDOR_NOBODY;
        }
        condor_unit_engage(state, unit);
        return look_ahead(state, unit).nearest;
    default: return CONDOR_NOBODY;
    }
}
