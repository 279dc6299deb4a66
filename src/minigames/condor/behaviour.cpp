// The seven kinds of behaviour.
#include "minigames/condor/behaviour.h"

#include "minigames/condor/melee.h"
#include "minigames/condor/movement.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/projectiles.h"
#include "minigames/condor/search.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/units.h"

namespace {

using enum CondorTask;

constexpr CondorSlots PATIENT_SLOTS = {0, 19};  // the last of the player's can't be healed
constexpr int FIRST_MILL_REGION = 204, LAST_MILL_REGION = 207;
constexpr CondorPoint MILL = {304, 416};
constexpr int BOMB_TILT = 384;

void move_and_engage(CondorState& state, CondorUnit& unit) {
    condor_unit_move(state, unit);
    condor_unit_engage(state, unit);
}

// False when the target is gone: then the unit has stopped.
bool follow_target(CondorState& state, CondorUnit& unit) {
    if (unit.target == CONDOR_NOBODY) return true;
    if (const CondorUnit* target = state.unit(unit.target)) {
        condor_unit_head_to_goal(unit, target->place);
        return true;
    }
    condor_unit_disengage(unit);
    unit.task = Stand;
    unit.action = unit.reload = 0;
    unit.goal.reset();
    unit.target = CONDOR_NOBODY;
    return false;
}

void obey(CondorState& state, CondorUnit& unit) {
    const CondorData& data = *state.data;
    if (unit.task == Stand && condor_anim_change(data, unit, CONDOR_ANIM_STAND)) {
        unit.action = 0;
        condor_unit_halt(unit);
    } else if (unit.task == Walk || unit.task == Pursue || unit.task == GoToHeal) {
        if (condor_anim_change(data, unit, CONDOR_ANIM_WALK)) unit.action |= CONDOR_MOVING;
        if (unit.task != Walk) follow_target(state, unit);
    } else if (unit.task == Heal && condor_anim_change(data, unit, CONDOR_ANIM_WORK)) {
        unit.action |= CONDOR_AIMING;
    }
    move_and_engage(state, unit);
}

bool shoot_at(CondorState& state, CondorUnit& unit, int slot) {
    CondorUnit* arrow = condor_projectile_spawn(state, unit, CONDOR_PROJECTILE);
    if (!arrow) return false;
    condor_unit_face(unit, state.units[slot].place);
    arrow->step = unit.step;
    arrow->rot_x = QUARTER_TURN;
    arrow->rot_y = unit.heading;
    condor_unit_halt(unit);
    unit.action |= CONDOR_HAS_SHOT;
    unit.reload = state.type_of(unit).reload_after_shot;
    condor_anim_start(*state.data, unit, CONDOR_ANIM_STRIKE);
    return true;
}

// Answers whether shooting took the whole turn.
bool step_shot(CondorState& state, CondorUnit& unit) {
    const bool has_shot = unit.action & CONDOR_HAS_SHOT, has_target = unit.target != CONDOR_NOBODY;
    if (unit.reload > 0) {
        unit.reload--;
        return has_shot;
    }
    if (has_shot) {
        unit.action &= ~CONDOR_HAS_SHOT;
        condor_unit_reaim(*state.data, unit);
        return true;
    }
    if (!has_target && !unit.is_enemy() && unit.task != Stand) return false;

    const CondorSlots others = unit.is_enemy() ? CONDOR_PLAYER_SLOTS : CONDOR_ENEMY_SLOTS;
    for (int slot : condor_find_in_box(state, {unit.place, unit.range, unit.range}, others).slots)
        if ((!has_target || slot == unit.target) && shoot_at(state, unit, slot)) return true;

    unit.reload = state.type_of(unit).reload_after_search;
    if (has_target) {
        unit.goal = state.units[unit.target].place;
        condor_unit_reaim(*state.data, unit);
    }
    return false;
}

void step_archer(CondorState& state, CondorUnit& unit) {
    if (!step_shot(state, unit)) obey(state, unit);
}

// It fires whether or not anybody is in its line.
void step_fixed_shooter(CondorState& state, CondorUnit& unit) {
    auto go_on_to = [&](CondorTask task, CondorAnim anim, int reload) {
        unit.task = task;
        unit.reload = reload;
        unit.action = task == Fire ? unit.action | CONDOR_ACTING : unit.action & ~CONDOR_ACTING;
        condor_anim_start(*state.data, unit, anim);
    };
    if (unit.task == Fire) {
        if (!unit.anim_is_over()) return;
        if (unit.projectile == CONDOR_NOBODY) {
            if (CondorUnit* shot = condor_projectile_spawn(state, unit, CONDOR_PROJECTILE))
                unit.projectile = shot->slot;
        } else if (!state.unit(unit.projectile)) {
            go_on_to(Reload, CONDOR_ANIM_RELOAD, state.type_of(unit).reload_after_shot);
        }
    } else if (unit.reload > 0) {
        unit.reload--;
    } else if (unit.task == Reload) {
        go_on_to(Stand, CONDOR_ANIM_STAND, state.type_of(unit).reload_after_search);
    } else {
        go_on_to(Fire, CONDOR_ANIM_STRIKE, 0);
    }
}

void tend_patient(CondorState& state, CondorUnit& healer) {
    CondorUnit* patient = state.unit(healer.target);
    const bool in_reach =
        patient && patient != &healer &&
        std::ranges::count(condor_find_contacts(state, condor_box_of(healer), PATIENT_SLOTS).slots, healer.target);
    if (patient && !in_reach && healer.action & CONDOR_MOVING) return;
    if (!patient || in_reach) condor_unit_halt(healer);

    if (in_reach && patient->hp < patient->max_hp) {
        healer.action &= ~CONDOR_MOVING;
        healer.task = Heal;
        healer.countdown = healer.period * state.type_of(healer).reload_after_shot;
        patient->heal_pending = true;
        return;
    }
    healer.action = 0;
    healer.task = Stand;
    condor_anim_start(*state.data, healer, healer.anim);
}

void step_healer(CondorState& state, CondorUnit& unit) {
    if (unit.action & CONDOR_AIMING) tend_patient(state, unit);
    obey(state, unit);
}

void step_bomber(CondorState& state, CondorUnit& unit) {
    if (unit.task != Throw) return obey(state, unit);
    if (condor_anim_change(*state.data, unit, CONDOR_ANIM_WORK) || !unit.anim_is_over()) return;
    condor_anim_start(*state.data, unit, CONDOR_ANIM_STAND);
    unit.task = Stand;
    CondorUnit* bomb = condor_projectile_spawn(state, unit, CONDOR_BOMB);
    if (!bomb) return;
    unit.bomb_out = true;
    bomb->rot_x = BOMB_TILT;
    bomb->owner = unit.slot;
}

// Answers the animation that goes with what it does now.
CondorAnim march_or_look_for_prey(CondorState& state, CondorUnit& unit) {
    int prey = CONDOR_NOBODY;
    if (unit.wait > 0)
        unit.wait--;
    else
        prey = condor_choose_target(state, unit);

    if (prey == CONDOR_NOBODY) {
        if (unit.anim != CONDOR_ANIM_WALK) unit.action |= CONDOR_MOVING;
        return CONDOR_ANIM_WALK;
    }
    unit.target = prey;
    unit.action |= CONDOR_ACTING;
    unit.task = Pursue;
    condor_unit_head_to_goal(unit, state.units[prey].place);
    return unit.anim;
}

void chase(CondorState& state, CondorUnit& unit) {
    if (!unit.blocked) {
        if (!follow_target(state, unit)) condor_unit_route_fallback(*state.data, unit);
    } else if (unit.target != CONDOR_NOBODY) {
        unit.target = CONDOR_NOBODY;
        unit.wait = unit.period;
        unit.task = Walk;
        condor_unit_route_fallback(*state.data, unit);
    }
}

void step_marcher(CondorState& state, CondorUnit& unit) {
    if (unit.type == CONDOR_THIRD_SOLDIER && step_shot(state, unit)) return;
    if (unit.task == Stand) {
        unit.task = Walk;
        unit.action = condor_anim_change(*state.data, unit, CONDOR_ANIM_STAND) ? 0 : CONDOR_MOVING;
    } else if (unit.task == Walk) {
        condor_anim_change(*state.data, unit, march_or_look_for_prey(state, unit));
    } else {
        chase(state, unit);
    }
    move_and_engage(state, unit);

    const bool at_mill = (unit.region >= FIRST_MILL_REGION && unit.region <= LAST_MILL_REGION) || unit.place == MILL;
    if (at_mill && state.outcome == CondorOutcome::Open) state.outcome = CondorOutcome::Defeat;
}

// By CondorKind.
constexpr void (*BEHAVIOURS[])(CondorState&, CondorUnit&) = {
    nullptr, obey, step_archer, step_fixed_shooter, step_fixed_shooter, step_healer, step_bomber, step_marcher,
};

void be_healed(CondorState& state, CondorUnit& unit) {
    unit.heal_pending = false;
    condor_float_number_start(state, state.data->heal_amount, unit.place, true);
    condor_sfx(CONDOR_SFX_CLICK);
    unit.hp = uint8_t(std::min<int>(unit.hp + state.data->heal_amount, unit.max_hp));
}

}  // namespace

void condor_behaviour_step(CondorState& state, CondorUnit& unit) {
    if (unit.heal_pending) return be_healed(state, unit);
    if (unit.stunned) return;
    if (unit.opponent != CONDOR_NOBODY)
        unit.action &= ~CONDOR_ACTING;
    else if (size_t kind = size_t(unit.kind); kind < std::size(BEHAVIOURS) && BEHAVIOURS[kind])
        BEHAVIOURS[kind](state, unit);
}
