/*
 * Pairs units whose boxes touch and carries a strike through its states: Begin, Swing, Hit,
 * sometimes Recoil, and Settle, where the hit points are taken. condor_unit_engage makes the pair,
 * and condor_unit_melee_step lets a unit begin only while its opponent's strike is None.
 * condor_melee_strike handles one state per call, so a strike needs repeated calls, and the state
 * is kept in the attacker between them. Off the map screen the melee step does not advance a
 * strike that has begun.
 */
#include "minigames/condor/melee.h"

#include "minigames/condor/movement.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/search.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/units.h"

namespace {

CondorEffect strike_sound(int type) {
    switch (type) {
    case CONDOR_ARCHER: return CONDOR_SFX_ARROW;
    case CONDOR_HEALER:
    case CONDOR_BOMBER:
    case CONDOR_SECOND_SOLDIER: return CONDOR_SFX_THUD;
    case CONDOR_FIRST_SOLDIER: return CONDOR_SFX_CLAW;
    case CONDOR_THIRD_SOLDIER: return CONDOR_SFX_CLUB;
    default: return CONDOR_SFX_SLASH;
    }
}

int blow_damage(const CondorState& state, const CondorUnit& attacker, const CondorUnit& victim) {
    return condor_damage_of(*state.data, attacker.attack, attacker.damage_class, victim);
}

// A unit that already has an opponent keeps it, though it turns to face the newcomer. Kinds that
// do not fight are left as they are.
void take_on(CondorUnit& unit, const CondorUnit& other) {
    if (!condor_kind_fights(unit)) return;
    unit.engaged = true;
    condor_unit_face(unit, other.place);
    if (unit.opponent == CONDOR_NOBODY) unit.opponent = other.slot;
}

void begin_strike(CondorState& state, CondorUnit& attacker) {
    attacker.action |= CONDOR_ACTING;
    condor_anim_start(*state.data, attacker, CONDOR_ANIM_STRIKE);
    attacker.strike = CondorStrike::Swing;
    condor_sfx_restart_at(strike_sound(attacker.type), CONDOR_CHANNEL_BLOWS, attacker.place.x);

    // Cleared first, so that a failed spawn or animation start leaves no old slot behind for swing
    // to look up.
    attacker.strike_effect = CONDOR_NOBODY;
    CondorUnit* effect = condor_effect_spawn(state, attacker, attacker.type);
    if (!effect) return;
    effect->owner = attacker.slot;
    // An effect whose animation cannot start is marked unused again at once.
    effect->in_use = condor_anim_start(*state.data, *effect, CONDOR_ANIM_STRIKE_EFFECT);
    if (effect->in_use) attacker.strike_effect = effect->slot;
}

// Objects stand still during a duel, so its first strike sees to its effect by itself.
void swing(CondorState& state, CondorUnit& attacker) {
    CondorUnit* effect = state.screen == CondorScreen::DuelStrike ? state.unit(attacker.strike_effect) : nullptr;
    if (!attacker.anim_is_over()) {
        if (effect) condor_unit_animation_step(*effect);
        return;
    }
    condor_anim_start(*state.data, attacker, CONDOR_ANIM_STAND);
    attacker.strike = CondorStrike::Hit;
    if (effect) effect->in_use = false;
}

// Only shows the damage; settle works it out again and takes it. A victim that is striking or
// being hit skips the recoil, because starting the hit animation would cut off the one it is in.
void hit(CondorState& state, CondorUnit& attacker, CondorUnit& victim) {
    condor_float_number_start(state, blow_damage(state, attacker, victim), victim.place);
    victim.action |= CONDOR_ACTING;
    attacker.strike = victim.strikes_or_is_hit() ? CondorStrike::Settle : CondorStrike::Recoil;
    if (attacker.strike == CondorStrike::Recoil) condor_anim_start(*state.data, victim, CONDOR_ANIM_HIT);
}

void stand_if_idle(const CondorData& data, CondorUnit& unit) {
    if (!unit.strikes_or_is_hit()) condor_anim_start(data, unit, CONDOR_ANIM_STAND);
}

CondorBlow settle(CondorState& state, CondorUnit& attacker, CondorUnit& victim) {
    condor_anim_start(*state.data, attacker, CONDOR_ANIM_STAND);
    // The difference is taken as int and held at 0 before the cast: 5 hit points less 8 give 0,
    // where 8 bits alone would wrap to 253.
    victim.hp = uint8_t(std::max(victim.hp - blow_damage(state, attacker, victim), 0));
    if (victim.hp > 0) {
        stand_if_idle(*state.data, victim);
        return CondorBlow::Survived;
    }
    if (victim.is_enemy()) condor_message_start(state, CondorMessage::EnemyFell, attacker.slot);
    // An attacker whose opponent is someone else keeps that opponent and its movement.
    if (attacker.opponent == victim.slot) {
        attacker.opponent = CONDOR_NOBODY;
        attacker.action &= ~(CONDOR_MOVING | CONDOR_ACTING);
        if (attacker.task != CondorTask::Walk) condor_unit_halt(attacker);  // who was on the way goes on
    }
    // Comes after the lines above, which still read the victim's side and slot.
    condor_unit_kill(state, victim);
    return CondorBlow::Killed;
}

}  // namespace

// A pair of classes beyond the table does no damage. The result wraps at 256: attack 200 at 150
// percent is 300 and comes out as 44.
uint8_t condor_damage_of(const CondorData& data, int attack, int damage_class, const CondorUnit& target) {
    const size_t entry = damage_class * CONDOR_DAMAGE_COLUMNS + target.damage_class;
    return entry < data.damage_percents.size() ? uint8_t(attack * data.damage_percents[entry] / 100) : 0;
}

void condor_unit_engage(CondorState& state, CondorUnit& unit) {
    const CondorSlots others = unit.is_enemy() ? CONDOR_PLAYER_SLOTS : CONDOR_ENEMY_SLOTS;
    CondorUnit* other = state.unit(condor_find_contacts(state, condor_box_of(unit), others).nearest);
    if (!other) return;
    // Must be read before take_on, which sets engaged on both. If either was fighting already
    // there is no message, but the focus still moves to the player's unit of the pair.
    const bool is_new_fight = !unit.engaged && !other->engaged;
    take_on(unit, *other);
    take_on(*other, unit);
    state.focus = unit.is_enemy() ? other->slot : unit.slot;
    if (is_new_fight) condor_message_start(state, CondorMessage::FightBegins, state.focus);
}

// Losing the opponent or the contact ends the fight and turns the unit back to its goal. Begin is
// only set here; the strike itself starts with the next call.
void condor_unit_melee_step(CondorState& state, CondorUnit& unit) {
    CondorUnit* opponent = state.unit(unit.opponent);
    if (!opponent || !condor_in_contact(condor_box_of(unit), *opponent)) {
        condor_unit_disengage(unit);
        condor_unit_reaim(*state.data, unit);
    } else if (unit.strike == CondorStrike::None) {
        if (opponent->strike == CondorStrike::None) unit.strike = CondorStrike::Begin;
    } else if (state.screen == CondorScreen::Map) {
        condor_melee_strike(state, unit, *opponent);
    }
}

CondorBlow condor_melee_strike(CondorState& state, CondorUnit& attacker, CondorUnit& victim) {
    switch (attacker.strike) {
    case CondorStrike::None: break;
    case CondorStrike::Begin: begin_strike(state, attacker); break;
    case CondorStrike::Swing: swing(state, attacker); break;
    case CondorStrike::Hit: hit(state, attacker, victim); break;
    case CondorStrike::Recoil:
        // Waits only while the victim plays its hit animation. If that has been replaced by
        // another, the strike goes on at once.
        if (victim.anim == CONDOR_ANIM_HIT && !victim.anim_is_over()) break;
        stand_if_idle(*state.data, victim);
        attacker.strike = CondorStrike::Settle;
        break;
    case CondorStrike::Settle: return settle(state, attacker, victim);
    }
    return CondorBlow::GoesOn;
}
