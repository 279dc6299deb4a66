// Opcodes for who is in the party, and the two little scenes in which its members walk into the leader or out again.
#include "field/script/party.h"

#include "field/script/animation.h"
#include "field/script/ops/op.h"
#include "field/script/ops/turns.h"
#include "field/walking/geometry.h"

namespace {

constexpr int TURN_FRAMES = 16;
constexpr int FASTEST_WALK = 1536;

void set_out_of_play(FieldModel& model, bool out) { model.passable = model.cant_talk = out; }

void put_away(FieldModel& model) {
    set_out_of_play(model, true);
    model.visible = 0;
}

void start_turn(FieldModel& model, int direction) {
    fld_turn_start(model, direction, TURN_SHORTEST, TURN_FRAMES, CURVE_SMOOTH);
}

void put_on_target(FieldModel& model) {
    Point32 place = {model.target.x, model.target.y, fld_whole_units(model.position).z};
    fwalk_locate(model.triangle, place, {});
    model.position = {place.x, place.y, place.z << FIELD_UNIT_SHIFT};
}

// `goal` is in whole units.
void start_walk(FieldModel& model, Point32 goal, int frames) {
    model.visible = 1;
    set_out_of_play(model, true);
    model.stop_distance = 0;
    model.target.x = goal.x << FIELD_UNIT_SHIFT;
    model.target.y = goal.y << FIELD_UNIT_SHIFT;
    if (frames == 0) put_on_target(model);

    int distance = fent_direction_to(fld_whole_units(model.position), goal).distance;
    model.saved_speed = model.move_speed;
    model.move_speed = distance * 256 / std::max(frames, 1);
    fld_anim_walk(model, model.move_speed > FASTEST_WALK);
    model.move_state = MOVE_WALK;
    model.move_status = MOVE_STARTING;
}

bool walk_arrived(FieldModel& model) {
    if (model.move_status != MOVE_FINISHED) return false;
    model.move_state = MOVE_FREE;
    model.move_status = MOVE_STARTING;
    model.anim_state = ANIM_IDLE;
    model.move_speed = model.saved_speed;
    return true;
}

// Each answers the member's next stage.
using WalkStep = PartyWalkStage (*)(PartyWalkStage stage, FieldModel& member, const FieldModel& leader, int slot);

PartyWalkStage join_step(PartyWalkStage stage, FieldModel& member, const FieldModel& leader, int) {
    Point32 goal = fld_whole_units(leader.position);
    if (stage == STAGE_NONE) {
        start_turn(member, fent_direction_to(fld_whole_units(member.position), goal).direction);
        return STAGE_TURNING;
    }
    if (stage == STAGE_TURNING && fld_turn_done(member)) {
        start_walk(member, goal, arg(0));
        return STAGE_WALKING;
    }
    if (stage == STAGE_WALKING && walk_arrived(member)) {
        put_away(member);
        return STAGE_DONE;
    }
    return stage;
}

PartyWalkStage split_step(PartyWalkStage stage, FieldModel& member, const FieldModel& leader, int slot) {
    int x = (slot - 1) * 3, y = x + 1, direction = x + 2;  // the member's operands
    if (stage == STAGE_NONE) {
        member.position = leader.position;
        member.triangle = leader.triangle;
        start_walk(member, {signed_arg(x), signed_arg(y)}, arg(6));
        return STAGE_WALKING;
    }
    if (stage == STAGE_WALKING && walk_arrived(member)) {
        set_out_of_play(member, false);
        start_turn(member, arg(direction));
        return STAGE_TURNING;
    }
    return stage == STAGE_TURNING && fld_turn_done(member) ? STAGE_DONE : stage;
}

// While they walk, the members' own scripts pause and the player can't move.
Turn walk_members(WalkStep step) {
    FieldModel* leader = fld_entity_model(fld_party_entity(0));
    bool done = true;
    for (int slot = 1; leader && slot < PARTY_ROWS; slot++) {
        int entity = fld_party_entity(slot);
        if (FieldModel* member = fld_entity_model(entity)) {
            PartyWalkStage& stage = fld.entities[entity].disabled;
            stage = step(stage, *member, *leader, slot);
            done &= stage == STAGE_DONE;
        }
    }
    if (leader) leader->passable = !done;
    fld.always_run_entity = done ? FIELD_NONE : fld.current_entity;
    fld.control_lock = done ? fld.control_lock_saved : 1;

    if (!done) {
        fld.entities[fld_party_entity(0)].disabled = STAGE_WALKING;
        leader->move_state = MOVE_FREE;
        leader->move_status = MOVE_STARTING;
        return again();
    }
    for (int slot = 0; slot < PARTY_ROWS; slot++) {
        if (FieldEntityState* entity = element(fld.entities, fld_party_entity(slot))) entity->disabled = STAGE_NONE;
    }
    return next();
}

}  // namespace

Turn fop_party_join() { return walk_members(join_step); }

Turn fop_party_split() { return walk_members(split_step); }

Turn fop_party_add() {
    fld_party_add(arg(0));
    return next();
}

Turn fop_party_remove() {
    fld_party_remove(arg(0));
    return next();
}

Turn fop_party_set() {
    Party party;
    for (int slot = 0; slot < PARTY_ROWS; slot++) party[slot] = arg(slot);
    fld_party_set(party);
    return next();
}

Turn fop_party_get_vars() {
    for (int slot = 0; slot < PARTY_ROWS; slot++) store(slot, fld_party()[slot]);
    return next();
}

Turn fop_party_member_get() {
    if (const uint8_t* character = element(save_record.party, arg(0))) store(1, *character);
    return next();
}

Turn fop_party_bind() {
    uint8_t* entity = element(fld.member_entity, arg(0));
    if (!entity) return next();
    *entity = fld.current_entity;
    if (FieldModel* model = this_model()) {
        if (arg(0) == fld_party()[0]) {
            fld.player_model = fld_model_index(*model);
        } else {
            put_away(*model);
        }
    }
    return next();
}

Turn fop_if_in_party() { return next_or_skip(std::ranges::count(fld_party(), arg(0)) > 0, 1); }

Turn fop_if_available() { return next_or_skip(save_record.available_mask & fld_character_bit(arg(0)), 1); }

Turn fop_available_set() {
    fld_available_set(arg(1), arg(0));
    return next();
}

Turn fop_member_lock() {
    save_record.locked_mask |= fld_character_bit(arg(0));
    return next();
}

Turn fop_member_unlock() {
    save_record.locked_mask &= ~fld_character_bit(arg(0));
    return next();
}
