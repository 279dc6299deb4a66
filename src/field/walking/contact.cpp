#include "field/walking/contact.h"

#include "engine/input.h"
#include "engine/numbers.h"
#include "field/map_settings.h"
#include "field/request.h"
#include "field/walking/geometry.h"
#include "sound/sound.h"
#include "state/field_words.h"
#include "state/played_game.h"

namespace {

constexpr int FLD_TRIGGER_SOUNDS[] = {0, 54, 122, 298};

// Even behaviours set their bit on approach, odd ones clear it.
enum TriggerBehaviour { TRIGGER_FOR_GOOD = 0, TRIGGER_WHILE_NEAR = 2, TRIGGER_ONE_SIDED = 4, TRIGGER_BEHAVIOURS = 6 };

Point32 player_place() { return fld_whole_units(fld_player().position); }

bool same_spot(Point32 a, Point32 b) { return a.x == b.x && a.y == b.y; }

bool confirm_went_down() { return fld_pads[1].current & ~fld_pads[1].previous & BUTTON_CONFIRM; }

// The segment's point next to the player, when that is within the player's solid range.
std::optional<Point32> point_in_range(const FieldSegment& segment) {
    auto [point, squared] = fld_segment_closest(segment, player_place());
    int64_t range = fld_player().solid_range;
    return squared >= 0 && squared < range * range ? std::optional(point) : std::nullopt;
}

// -1, 0 or 1.
int side_of(const FieldSegment& segment, Point32 point) {
    Wide3 along = wide(segment.to) - wide(segment.from), to_point = wide(point) - wide(segment.from);
    int64_t side = along.x * to_point.y - to_point.x * along.y;
    return sign_of(side);
}

bool step_crosses(const FieldSegment& segment, Point32 wanted) {
    return side_of(segment, player_place()) != side_of(segment, fld_whole_units(wanted));
}

bool player_heads(int direction, int tolerance) {
    return ((direction - fld_player().move_direction + tolerance) & 255) < 2 * tolerance;
}

bool player_approaches(Point32 point) {
    return same_spot(player_place(), point) || player_heads(fent_direction_to(player_place(), point).direction, 64);
}

void note_nearness(FieldLine& line, bool near) {
    line.enter |= near && !line.near;
    line.leave |= !near && line.near;
    line.near = near;
}

// Answers whether the bit changed.
bool fent_trigger_bit_set(const FieldTrigger& trigger, bool on) {
    if (trigger.parameter >= fld.bg_group_state.size() || trigger.behaviour >= TRIGGER_BEHAVIOURS) return false;
    uint8_t& state = fld.bg_group_state[trigger.parameter];
    uint8_t before = state, bit = trigger.bit < 8 ? 1 << trigger.bit : 0;
    state = on ? state | bit : state & ~bit;
    return state != before;
}

void fent_door_sound_play(size_t slot) {
    if (slot > 0 && slot < std::size(FLD_TRIGGER_SOUNDS))  // effect 0 would stop a room's loop
        snd_command(SOUND_EFFECT_PLAY_1, SOUND_PAN_CENTRE, FLD_TRIGGER_SOUNDS[slot]);
}

}  // namespace

void fent_talk_check() {
    if (!confirm_went_down()) return;
    const FieldModel& player = fld_player();
    FieldModel* best = nullptr;
    int best_angle = 64;
    for (FieldModel& model : fld_models()) {
        Point32 here = player_place(), there = fld_whole_units(model.position);
        if (model.cant_talk || same_spot(here, there) || std::abs(here.z - there.z) >= 256) continue;
        auto [direction, distance] = fent_direction_to(here, there);
        int angle = std::abs(static_cast<int8_t>(player.facing - direction));
        if (distance < model.talk_range + player.solid_range && angle < best_angle) {
            best = &model;
            best_angle = angle;
        }
    }
    if (best) best->talk_flag = true;
}

void fent_lines_frame_check() {
    if (fld_map_settings.line_lock && fld.control_lock) return;
    for (FieldLine& line : fld.lines) {
        if (line.enabled != 1) continue;
        note_nearness(line, point_in_range(line.segment).has_value());
        line.confirm |= line.facing && player_heads(line.direction, 32) && confirm_went_down();
    }
}

bool fent_lines_move_check(Point32 wanted) {
    bool near_holding_line = false;
    for (FieldLine& line : fld.lines) {
        if (line.enabled != 1) continue;
        std::optional<Point32> point = point_in_range(line.segment);
        note_nearness(line, point.has_value());
        line.facing = point && player_approaches(*point);
        if (!point) continue;
        near_holding_line |= line.mode == 1;
        line.cross |= step_crosses(line.segment, wanted);
        line.approach |= line.facing;
        if (!same_spot(player_place(), *point)) line.direction = fent_direction_to(player_place(), *point).direction;
    }
    return near_holding_line;
}

void fent_lines_touch_clear() {
    for (FieldLine& line : fld.lines) line.facing = false;
}

void fent_gateways_check(Point32 wanted) {
    for (const FieldGateway& gateway : fld_file.triggers.gateways) {
        if (gateway.map == GATEWAY_UNUSED || !point_in_range(gateway.segment)) continue;
        if (!step_crosses(gateway.segment, wanted)) continue;
        fld_request_raise(REQ_MAP_JUMP, gateway.map);
        played_game.place = {gateway.x, gateway.y, static_cast<int16_t>(gateway.triangle), gateway.direction};
    }
}

void fent_triggers_check() {
    for (const FieldTrigger& trigger : fld_file.triggers.triggers) {
        if (trigger.parameter == TRIGGER_UNUSED) continue;
        std::optional<Point32> point = point_in_range(trigger.segment);
        bool comes = point && player_approaches(*point);
        bool has_left = !point && trigger.behaviour >= TRIGGER_WHILE_NEAR &&
                        (trigger.behaviour < TRIGGER_ONE_SIDED || side_of(trigger.segment, player_place()) <= 0);
        bool set_on_approach = trigger.behaviour % 2 == 0;
        if ((comes || has_left) && fent_trigger_bit_set(trigger, comes == set_on_approach)) {
            fent_door_sound_play(trigger.sound);
        }
    }
}

void fent_triggers_init() {
    for (const FieldTrigger& trigger : fld_file.triggers.triggers) fent_trigger_bit_set(trigger, trigger.behaviour % 2);
}
