/*
 * Fills, counts, frees from combat and animates the slots of the unit table. Everything new comes
 * through condor_unit_spawn, whether deployed by the player, sent by a wave or created as an
 * effect. Fighters are added to their side's count there and taken off in condor_unit_kill, so the
 * two must stay paired. Animation follows a script of frames, started by condor_anim_start and
 * advanced once a step by condor_unit_animation_step.
 */
#include "minigames/condor/units.h"

#include "minigames/condor/mesh.h"
#include "minigames/condor/movement.h"
#include "minigames/condor/search.h"

namespace {

constexpr int MOST_SERIAL = 99;
constexpr int CLOCK_PER_WAVE_TIME = 60;

// Gives a reference, so that spawning and killing change the same counter.
int& count_of_side(CondorState& state, const CondorUnit& unit) {
    return unit.is_enemy() ? state.enemy_count : state.player_count;
}

CondorUnit new_unit(const CondorData& data, int slot, const CondorSpawnEntry& entry) {
    const CondorType& type = data.types[entry.type];
    // Fields not named here fall back to their defaults, so nothing is left from the slot's former
    // user. The slot goes into the countdown to spread the units' behaviour: with a period of 20,
    // slots 0 and 3 begin at 21 and 24.
    CondorUnit unit = {.in_use = true,
                       .slot = slot,
                       .type = entry.type,
                       .kind = type.kind,
                       .hp = uint8_t(type.hp),
                       .max_hp = uint8_t(type.hp),
                       .attack = type.attack,
                       .damage_class = entry.type,
                       .range = uint8_t(16 * type.range),
                       .width = type.width,
                       .depth = type.depth,
                       .countdown = type.period + slot + 1,
                       .period = type.period,
                       .reload = type.reload_after_search,
                       .target_mode = entry.target_mode,
                       .place = entry.place,
                       .route = entry.route};
    // Has to precede the change to `hold` below, since it sets `hold` itself.
    condor_anim_start(data, unit, CONDOR_ANIM_STAND);
    unit.hold += slot & 7;  // so that those who come together don't move in step
    condor_unit_next_waypoint(data, unit);
    // A route may begin at the very place where the unit appears; the next waypoint is then taken
    // at once.
    if (unit.goal == unit.place) condor_unit_next_waypoint(data, unit);
    return unit;
}

}  // namespace

CondorUnit* condor_unit_spawn(CondorState& state, CondorSlots slots, const CondorSpawnEntry& entry) {
    int slot = slots.first;
    while (slot < slots.end && state.units[slot].in_use) slot++;
    if (slot == slots.end) return nullptr;
    // Projectiles and effects need no ground or room, and have no serial number or place in the
    // counts.
    if (slot >= CONDOR_FIGHTER_SLOTS.end) return &(state.units[slot] = new_unit(*state.data, slot, entry));

    // Both checks come before the slot is written, so a refusal leaves the state untouched and the
    // caller can try again.
    const int region = condor_mesh_find(*state.data, entry.place);
    if (region == CONDOR_NO_REGION || !condor_place_is_clear(state, entry.place)) return nullptr;
    CondorUnit& unit = state.units[slot] = new_unit(*state.data, slot, entry);
    condor_unit_enter_region(*state.data, unit, region);
    // Must come before the counter goes up, as the number is worked out from those already made.
    unit.serial = condor_next_serial(state, unit.type);
    state.bought_or_sent[unit.type]++;
    count_of_side(state, unit)++;
    return &unit;
}

// Null when all the object slots are taken, so callers have to check.
CondorUnit* condor_effect_spawn(CondorState& state, const CondorUnit& source, int type) {
    CondorUnit* object = condor_unit_spawn(state, CONDOR_OBJECT_SLOTS, {type, source.place});
    if (!object) return nullptr;
    object->heading = source.heading;
    object->raised = source.raised;
    return object;
}

// Runs from 1 to 99 and starts over: after 98 units comes 99, after 99 comes 1.
int condor_next_serial(const CondorState& state, int type) { return state.bought_or_sent[type] % MOST_SERIAL + 1; }

void condor_unit_kill(CondorState& state, CondorUnit& unit) {
    // A second blow to a dying unit stops here, so the count falls only once. The slot stays in
    // use and can't be given away while the unit fades.
    if (!unit.alive()) return;
    unit.dying = CONDOR_JUST_KILLED;
    count_of_side(state, unit)--;
}

// Clears this unit's side only; an opponent that points back at it keeps its own fields.
void condor_unit_disengage(CondorUnit& unit) {
    unit.engaged = unit.blocked = unit.heal_pending = false;
    unit.stunned = 0;
    unit.opponent = unit.projectile = CONDOR_NOBODY;
    unit.strike = CondorStrike::None;
}

bool condor_kind_fights(const CondorUnit& unit) {
    using enum CondorKind;
    constexpr CondorKind FIGHTING[] = {Fighter, Archer, Healer, Bomber, Marcher};
    return std::ranges::count(FIGHTING, unit.kind) > 0;
}

void condor_deploy_initial(CondorState& state) {
    if (state.visit.preparing) return;
    // The list isn't emptied, so a restarted battle can deploy the same units again. A unit that
    // can't be placed is passed over.
    for (const CondorCarriedUnit& carried : state.visit.carried)
        if (CondorUnit* unit = condor_unit_spawn(state, CONDOR_PLAYER_SLOTS, {carried.type, carried.place}))
            unit->heading = unit->shown_heading = carried.heading;
}

void condor_carry_units_store(CondorState& state) {
    state.visit.carried.clear();
    for (const CondorUnit& unit : condor_units_in(state, CONDOR_PLAYER_SLOTS))
        if (unit.in_use) state.visit.carried.push_back({unit.type, unit.place, unit.heading});
}

// An enemy whose place is taken waits, and so do all behind it.
void condor_wave_step(CondorState& state) {
    const std::vector<CondorSpawnEntry>& waves = state.data->waves[state.visit.stage];
    // The clock stands still too while the enemy side is full, so later entries are put off by
    // that time.
    if (state.visit.preparing || state.next_wave >= std::ssize(waves) || state.enemy_count >= CONDOR_MOST_OF_A_SIDE)
        return;
    state.wave_clock += state.speed;
    const CondorSpawnEntry& entry = waves[state.next_wave];
    // The clock is in 60ths of the table's unit: at speed 2, an entry with time 3 is due after 90
    // steps. The spawn is tried only once it is due, and the index moves on only if it succeeds.
    if (state.wave_clock / CLOCK_PER_WAVE_TIME >= entry.time && condor_unit_spawn(state, CONDOR_ENEMY_SLOTS, entry))
        state.next_wave++;
}

bool condor_anim_start(const CondorData& data, CondorUnit& unit, CondorAnim anim) {
    const std::optional<CondorScript>& script = data.types[unit.type].scripts[anim];
    unit.anim = anim;
    // Points into the shared data, which must therefore outlive the unit.
    unit.script = script ? &*script : nullptr;
    unit.script_position = unit.hold = 0;
    // Any new animation thus breaks off a strike in progress; code that strikes has to set its
    // stage after this call.
    unit.strike = CondorStrike::None;
    unit.projectile = CONDOR_NOBODY;
    // Without a script the new animation is still recorded, but the last frame stays on show.
    if (!script) return false;
    unit.frame = 0;
    condor_anim_script_step(unit);
    return true;
}

// Asking for the current animation doesn't restart it. True means that it changed, even if the new
// one has no script.
bool condor_anim_change(const CondorData& data, CondorUnit& unit, CondorAnim anim) {
    if (unit.anim == anim) return false;
    condor_anim_start(data, unit, anim);
    return true;
}

void condor_anim_script_step(CondorUnit& unit) {
    if (!unit.script) return;
    // At the end a single script keeps its last frame and the ended mark. A looping one goes on to
    // its first frame, whose hold replaces the mark, so it needs at least one frame.
    if (unit.script_position == unit.script->frames.size()) {
        unit.hold = CONDOR_SCRIPT_ENDED;
        if (!unit.script->loops) return;
        unit.script_position = 0;
    }
    const CondorScript::Frame& next = unit.script->frames[unit.script_position++];
    unit.frame = next.model;
    unit.hold = next.hold;
}

void condor_unit_animation_step(CondorUnit& unit) {
    // A frame with hold 3 is shown for four steps: the one that loads it and three that count
    // down. An ended script is left alone.
    if (unit.hold == 0)
        condor_anim_script_step(unit);
    else if (unit.hold != CONDOR_SCRIPT_ENDED)
        unit.hold--;
    unit.shown_heading = unit.heading;
}

void condor_units_animate(CondorState& state) {
    for (CondorUnit& unit : condor_units_in(state, CONDOR_FIGHTER_SLOTS))
        if (unit.in_use) condor_unit_animation_step(unit);
}
