/*
 * Moves what the units let loose, from launch to burst, and deals its damage. A projectile gets
 * its frame by the shooter's type, and the frame then decides whether it rolls straight on through
 * enemies, bursts at the end of an arc, or strikes one target as an arrow. Lobs and bombs end in a
 * blast, which has its own list and strikes at a set frame. Flying objects halt while time is
 * stopped or the cursor isn't free, but the step of the blasts has no such check. Damage goes
 * through strike_down, which also stuns, and the stun keeps a lasting contact from striking in
 * every step.
 */
#include "minigames/condor/projectiles.h"

#include "minigames/condor/melee.h"
#include "minigames/condor/movement.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/search.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/units.h"

namespace {

constexpr int STUN_STEPS = 40;
constexpr int SHOT_RAISED = 20, ARROW_START_ABOVE = 16, SIDE_SHOT_APART = 16, STRAIGHT_AIM = 100;
constexpr int ARC_GROWTH = 20;
constexpr int ARROW_SPENT = 3;  // with so few steps left it hits nobody

using enum CondorBlastFrame::Look;
// A large blast strikes at frame 10, the others at 12, right after the last picture. The entry
// stays taken until 64, so no new burst can use it before.
constexpr int BLAST_FRAMES = 12, LARGE_BLAST_HITS = 10, BLAST_COOLED = 64;
// The second row is for large blasts. The number after the look is how many steps the frame stays.
constexpr CondorBlastFrame BLASTS[2][BLAST_FRAMES] = {
    // clang-format off
    {{Faint, 1, 0}, {Glowing, 1, 0}, {Solid, 1, 0}, {Solid, 2, 1}, {Solid, 2, 2}, {Solid, 2, 3},
     {Solid, 4, 4}, {Solid, 6, 5}, {Solid, 6, 6}, {Glowing, 6, 7}, {Faint, 6, 7}, {Faint, 1, 7}},
    {{Faint, 1, 0}, {Solid, 1, 0}, {Solid, 1, 0}, {Solid, 2, 1}, {Faint, 2, 2}, {Faint, 2, 3},
     {Faint, 4, 4}, {Faint, 6, 5}, {Faint, 6, 6}, {Faint, 3, 7}, {Faint, 2, 7}, {Faint, 1, 7}},
    // clang-format on
};

struct Hit {
    CondorBox box;
    int attack, damage_class;
};

Hit hit_of(const CondorUnit& object) { return {condor_box_of(object), object.attack, object.damage_class}; }

void strike_down(CondorState& state, const Hit& hit, CondorUnit& unit) {
    const int damage = condor_damage_of(*state.data, hit.attack, hit.damage_class, unit);
    // A blow during a stun doesn't start the stun anew.
    if (unit.stunned == 0) unit.stunned = STUN_STEPS;
    unit.countdown = 0;
    if (!unit.strikes_or_is_hit()) condor_anim_start(*state.data, unit, CONDOR_ANIM_HIT);
    condor_float_number_start(state, damage, unit.place);
    // The cast keeps 8 bits, so the loss has to stop at 0 first: 5 - 8 would otherwise come back
    // as 253. The floating number still shows the full 8.
    unit.hp = uint8_t(std::max(unit.hp - damage, 0));
    if (unit.hp > 0)
        condor_sfx_restart_at(CONDOR_SFX_THUD, CONDOR_CHANNEL_BLOWS, unit.place.x);
    else
        condor_unit_kill(state, unit);
}

// Who is still stunned is spared.
void hit_all_enemies(CondorState& state, const Hit& hit) {
    for (int slot : condor_find_contacts(state, hit.box, CONDOR_ENEMY_SLOTS).slots)
        if (!state.units[slot].stunned) strike_down(state, hit, state.units[slot]);
}

// Strikes the first contact that it may, and no other. An enemy's arrow passes over stunned units,
// while a player's arrow hits a stunned enemy too.
bool arrow_hits(CondorState& state, const CondorUnit& arrow) {
    const bool at_players = arrow.frame == CONDOR_SHOT_ENEMY_ARROW;
    const Hit hit = hit_of(arrow);
    for (int slot : condor_find_contacts(state, hit.box, at_players ? CONDOR_PLAYER_SLOTS : CONDOR_ENEMY_SLOTS).slots) {
        if (at_players && state.units[slot].stunned) continue;
        strike_down(state, hit, state.units[slot]);
        return true;
    }
    return false;
}

// The object goes even when no blast entry is free; then there is neither a blast nor a sound.
void burst(CondorState& state, CondorUnit& object) {
    object.in_use = false;
    const auto blast = std::ranges::find(state.blasts, false, &CondorBlast::busy);
    if (blast == state.blasts.end()) return;
    *blast = {true, object.place + object.shift, object.attack, object.damage_class};
    condor_sfx_restart_at(CONDOR_SFX_BLAST, CONDOR_CHANNEL_SHOTS, object.place.x);
}

bool is_lob(const CondorUnit& shot) { return shot.frame == CONDOR_SHOT_LOB || shot.frame == CONDOR_SHOT_WIDE_LOB; }

CondorUnit* launch(CondorState& state, const CondorUnit& source, int type) {
    CondorUnit* shot = condor_effect_spawn(state, source, type);
    if (!shot) return nullptr;
    shot->raised += SHOT_RAISED;
    shot->attack = source.attack;
    shot->damage_class = source.damage_class;
    // The hp of a shot is its remaining life in steps: fly_straight and fly_as_arrow count it
    // down. A lob takes the range as a distance instead.
    shot->hp = shot->max_hp = shot->range = source.range;
    return shot;
}

// Reads the frame and the starting place, so both have to be final. A lob aims as far as its
// range, the others 100 along the heading, whatever their range.
void set_course(CondorUnit& shot) {
    const CondorPoint way = condor_heading_vector(shot.heading, is_lob(shot) ? shot.range : STRAIGHT_AIM);
    shot.goal = shot.place + way;
    shot.step = condor_step_toward(shot.place, *shot.goal);
    if (!is_lob(shot)) return;
    // Only a shot to the right measures its way across.
    const int distance = std::abs(shot.step.x == CONDOR_WHOLE_STEP ? way.x : way.y);
    // In 256ths, and negative is up. A distance of 100 gives 200 - 1000 = -800; with 20 added per
    // step the shot is lifted for 40 steps before it stops rising.
    shot.arc = 2 * distance - ARC_GROWTH * (distance / 2);
}

void add_side_shots(CondorState& state, const CondorUnit& middle) {
    for (int apart : {-SIDE_SHOT_APART, SIDE_SHOT_APART}) {
        CondorUnit* shot = launch(state, middle, CONDOR_PROJECTILE);
        if (!shot) return;
        shot->frame = CONDOR_SHOT_STRAIGHT;
        // Moved before the course is set, so that the goal shifts by the same 16.
        // condor_projectile_spawn sets only the middle shot's course.
        shot->place.x += apart;
        set_course(*shot);
    }
}

void set_up_by_shooter(CondorState& state, const CondorUnit& source, CondorUnit& shot) {
    switch (source.type) {
    case CONDOR_ARCHER:
    case CONDOR_THIRD_SOLDIER:  // whose arrow is thus the player's kind, and can hit only its own side
        shot.frame = CONDOR_SHOT_ARROW;
        shot.place.y -= ARROW_START_ABOVE;
        shot.width = shot.depth = 2;
        return condor_sfx_restart_at(CONDOR_SFX_ARROW, CONDOR_CHANNEL_BLOWS, source.place.x);
    case CONDOR_ROLLER:
        shot.frame = CONDOR_SHOT_STRAIGHT;
        return condor_sfx_at(CONDOR_SFX_ROLL, CONDOR_CHANNEL_SHOTS, source.place.x);
    case CONDOR_TRIPLE_ROLLER:
        shot.frame = CONDOR_SHOT_STRAIGHT;
        add_side_shots(state, shot);
        return condor_sfx_at(CONDOR_SFX_TRIPLE_ROLL, CONDOR_CHANNEL_SHOTS, source.place.x);
    case CONDOR_LOBBER:
    case CONDOR_WIDE_LOBBER:
        shot.frame = source.type == CONDOR_LOBBER ? CONDOR_SHOT_LOB : CONDOR_SHOT_WIDE_LOB;
        shot.place.y -= CONDOR_LOB_START_ABOVE;
        return condor_sfx_at(CONDOR_SFX_LOB, CONDOR_CHANNEL_SHOTS, source.place.x);
    }
}

void fly_straight(CondorState& state, CondorUnit& shot) {
    shot.rot_x += 128;
    // It isn't used up by a hit. With a range of 3 it lives for three steps and tests for hits in
    // each, the last one too.
    hit_all_enemies(state, hit_of(shot));
    if (--shot.hp > 0) return;
    shot.in_use = false;
    condor_sfx_stop(CONDOR_CHANNEL_SHOTS);
}

// Its place keeps to the straight line; it is drawn, and bursts, on the arc.
void fly_lobbed(CondorState& state, CondorUnit& shot) {
    shot.rot_x += 512;
    shot.shift.y += shot.arc >> 8;
    shot.arc += ARC_GROWTH;
    // Each axis stops by itself when it reaches the goal. The shot bursts once both have stopped,
    // or as soon as its drawn point is lower than the goal.
    if (shot.place.x == shot.goal->x) shot.step.x = 0;
    if (shot.place.y == shot.goal->y) shot.step.y = 0;
    if (shot.place.y + shot.shift.y > shot.goal->y || shot.step == CondorPoint{}) burst(state, shot);
}

void fly_as_arrow(CondorState& state, CondorUnit& arrow) {
    // With the advance in step_projectile this makes three per step, and the hit is tested only
    // after the third.
    condor_unit_advance(arrow);
    condor_unit_advance(arrow);
    arrow.rot_x = 512;
    // After a hit the 2 drops to 1 at once, so the arrow flies for one more step and can't strike
    // again, as that needs more than 3.
    if (arrow.hp > ARROW_SPENT && arrow_hits(state, arrow)) arrow.hp = 2;
    if (--arrow.hp == 0) arrow.in_use = false;
}

void step_projectile(CondorState& state, CondorUnit& shot) {
    condor_unit_advance(shot);
    if (shot.frame >= CONDOR_SHOT_ARROW)
        fly_as_arrow(state, shot);
    else if (is_lob(shot))
        fly_lobbed(state, shot);
    else
        fly_straight(state, shot);
}

void step_effect(CondorState& state, CondorUnit& object) {
    CondorUnit* owner = state.unit(object.owner);
    // The effect of a strike ends as soon as its owner dies, is gone or has left the strike
    // animation.
    if (object.anim == CONDOR_ANIM_STRIKE_EFFECT && !(owner && owner->alive() && owner->anim == CONDOR_ANIM_STRIKE))
        object.in_use = false;
    if (object.type == CONDOR_BOMB &&
        !condor_find_contacts(state, condor_box_of(object), CONDOR_ENEMY_SLOTS).slots.empty()) {
        burst(state, object);
        if (owner) owner->bomb_out = false;
    }
    condor_unit_animation_step(object);
    if (object.hold == CONDOR_SCRIPT_ENDED) object.in_use = false;
}

void step_blast(CondorState& state, CondorBlast& blast) {
    if (blast.frame >= BLAST_COOLED) {
        blast = {};
    } else if (blast.frame >= BLAST_FRAMES - 1) {
        blast.frame++;
    } else if (blast.hold-- == 0) {
        // The step that changes the frame is already the first of its hold, so one is taken off.
        blast.hold = BLASTS[blast.is_large()][++blast.frame].hold - 1;
    }
    // Frame 10 of a large blast stays for two steps, so it strikes twice, and the second time
    // spares whoever the first left stunned. Frame 12 lasts a single step.
    if (blast.frame != (blast.is_large() ? LARGE_BLAST_HITS : BLAST_FRAMES)) return;
    const CondorBox reach = {blast.place + CondorPoint{0, 16}, blast.is_large() ? 32 : 64, 32};
    hit_all_enemies(state, {reach, blast.power, blast.damage_class});
}

}  // namespace

CondorUnit* condor_projectile_spawn(CondorState& state, const CondorUnit& source, int type) {
    CondorUnit* shot = launch(state, source, type);
    if (!shot) return nullptr;
    // This chooses the frame and moves the starting place, and set_course reads both, so it has to
    // come first.
    set_up_by_shooter(state, source, *shot);
    condor_anim_script_step(*shot);
    set_course(*shot);
    return shot;
}

void condor_objects_step(CondorState& state) {
    if (state.cursor_mode != CondorCursorMode::Free || state.time_stop) return;
    for (CondorUnit& object : condor_units_in(state, CONDOR_OBJECT_SLOTS)) {
        if (!object.in_use) continue;
        // Only a projectile with a goal flies. Bombs and the effects of strikes take the other
        // way.
        if (object.type == CONDOR_PROJECTILE && object.goal)
            step_projectile(state, object);
        else
            step_effect(state, object);
    }
}

const CondorBlastFrame* condor_blast_frame(const CondorBlast& blast) {
    // A blast stays busy after its last picture, so the frame has to be checked before the table
    // is read.
    return blast.busy && blast.frame < BLAST_FRAMES ? &BLASTS[blast.is_large()][blast.frame] : nullptr;
}

void condor_blasts_step(CondorState& state) {
    for (CondorBlast& blast : state.blasts)
        if (blast.busy) step_blast(state, blast);
}
