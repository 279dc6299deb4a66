// Rows for models, animations, moves, turns and lines.
#include "field/map_settings.h"
#include "field/people/scene.h"
#include "tests/field/opcode_table.h"

namespace opcode_table {
namespace {

void plays(int animation, int speed, int frame, int last, AnimState state) {
    fent_model_anim_set(1, animation);
    me.anim = animation, me.anim_speed = speed, me.anim_frame = frame, me.anim_last = last, me.anim_state = state;
}

void played() { me.anim_state = ANIM_AWAITED_DONE; }
void idles() { me.anim_state = ANIM_IDLE; }
void holds() { me.anim_state = ANIM_HOLD; }

// The effect's operands are the last `count` bytes of the instruction.
void effect_runs(int count) { me.fx_state = FX_RUNNING, me.fx_step = 0, me.fx_data = entity.pc - count; }

void eyes(int blink_mode, int first, int second) {
    me.blink_mode = blink_mode;
    fld_eye_textures_set(1, first, second);
}
void blinks() { eyes(0, EYE_CLOSED, EYE_CLOSED); }

Point32 units(int x, int y, int z = 0) { return {x * 4096, y * 4096, z * 4096}; }

void moves(MoveState state, MoveStatus status = MOVE_STARTING) { me.move_state = state, me.move_status = status; }
void heads_for(int x, int y) { me.target = units(x, y), moves(MOVE_WALK); }
void under_way() { run(), me.move_status = MOVE_RUNNING; }
void arrived() { run(), me.move_status = MOVE_FINISHED; }
void stands() { moves(MOVE_FREE); }

void climbs(MoveState state, int sense) {
    moves(state), plays(2, 8, 0, 29, ANIM_LOOP);
    me.stop_distance = sense, me.target = units(2, -2, 3), me.target_triangle = 5, me.facing = 64;
}

void turns(int to, int frames, FieldCurve curve) {
    me.turn_from = me.facing, me.turn_to = to, me.turn_frames = frames, me.turn_kind = curve;
}
void mid_turn() { run(), me.turn_step = 2, me.facing = 3; }
void turned() { me.turn_kind = CURVE_FINISHED, me.turn_step = me.turn_frames = 8; }
void turn_cleared() { me.turn_kind = CURVE_NONE, me.turn_step = me.turn_frames = 0; }
void faces(int direction) { me.facing = direction, me.turn_kind = CURVE_NONE, me.turn_step = 0; }

void slides(FieldCurve mode) {
    me.offset_mode = mode, me.offset_to = {2, -2, 4}, me.offset_frames = 300, me.offset_step = 0;
}
void read_mate() { temp16(0x10, 100), temp16(0x20, 40), temp(0x30, -9), temp16(0x40, 5); }

FieldLine& line = fld.lines[1];
void own_line() { entity.line = 1, fld.line_count = 2, line.enabled = 1, line.owner = ME; }

// clang-format off
const Row MODELS[] = {
    {"A1 07", AS_IS, DO(entity.model = 3, fld.next_model = 4, fld.model_count++, fld.models[3].model_no = 7,
                        fld.models[3].visible = 1, fld.models[3].entity = ME)},
    {"A1 07", DO(fld.next_model = 4), NOTHING},
    {"A4 00", AS_IS, DO(me.visible = 0)},     {"A4 00", no_model, NOTHING},
    {"7E 02", AS_IS, DO(me.cant_talk = 2)},
    {"C7 02", AS_IS, DO(me.passable = 2)},
    {"DB 02", AS_IS, DO(me.keep_facing = 2)},
    {"26 02", blinks,                             DO(me.blink_mode = 2)},
    {"26 01", blinks,                             DO(eyes(1, EYE_OPEN, EYE_OPEN))},
    {"26 01", DO(eyes(1, EYE_OPEN, EYE_CLOSED)),  NOTHING},
    {"BD 06 07 00", AS_IS, DO(me.anim_speed = me.base_speed = 0x908)},
    {"A2 02 04", holds,    DO(me.idle_anim = 2, me.idle_speed = 4, idles()), REST},
    {"A2 02 00", played,   DO(me.idle_anim = 2),                             REST},
    {"A2 02 04", no_model, NOTHING,                                          REST},
    {"DC 07 09 01", AS_IS, DO(fld.player_anims[1] = 7)}, {"DC 07 01 03", AS_IS, NOTHING},

    {"A3 01 01", AS_IS,    DO(plays(1, 16, 0, 19, ANIM_AWAITED)), AGAIN},
    {"A3 01 00", holds,    DO(plays(1, 16, 0, 19, ANIM_AWAITED)), AGAIN},
    {"A3 01 01", run,      NOTHING, AGAIN},
    {"A3 01 01", DO(me.anim_state = ANIM_THEN_IDLE), NOTHING, AGAIN},
    {"A3 01 01", played,   idles},
    {"A3 01 01", DO(played(), fld_map_settings.animation_hold = true), holds},
    {"A3 01 01", no_model, NOTHING},
    {"BA 02 03", AS_IS,    DO(plays(2, 15, 0, 29, ANIM_AWAITED)), AGAIN},
    {"BA 02 03", played,   holds},
    {"AE 02 02", DO(me.anim_state = ANIM_LOOP), DO(plays(2, 24, 0, 29, ANIM_THEN_IDLE))},
    {"AE 02 02", DO(me.anim_state = ANIM_THEN_HOLD), NOTHING, AGAIN},
    {"AF 01 01", AS_IS,    DO(plays(1, 16, 0, 19, ANIM_THEN_HOLD))},
    {"B0 02 0A 28 02", AS_IS,  DO(plays(2, 8, 80, 20, ANIM_THEN_IDLE))},
    {"B1 01 0A 28 02", AS_IS,  DO(plays(1, 8, 80, 19, ANIM_THEN_HOLD))},
    {"BB 02 03 07 00", AS_IS,  DO(plays(2, 16, 48, 7, ANIM_AWAITED)), AGAIN},
    {"BB 02 03 07 01", DO(played(), fld_map_settings.animation_hold = true), idles},
    {"BC 02 03 07 01", AS_IS,  DO(plays(2, 16, 48, 7, ANIM_AWAITED)), AGAIN},
    {"BC 02 03 07 01", played, holds},
    {"AC", DO(me.anim_state = ANIM_AWAITED),   NOTHING, AGAIN},
    {"AC", DO(me.anim_state = ANIM_THEN_IDLE), NOTHING, AGAIN},
    {"AC", DO(me.anim_state = ANIM_THEN_HOLD), NOTHING, AGAIN},
    {"AC", played, idles}, {"AC", holds, NOTHING},
    {"DD", DO(me.anim_frame = 70), DO(me.anim_last = 4, holds())},

    {"28 05 01 07 08",    DO(me.fx_step = 4), DO(effect_runs(2))},
    {"28 06 00 01 01 00", DO(me.blink_mode = me.blink_timer = 1),
        DO(effect_runs(3), me.blink_mode = me.blink_timer = 0)},
    {"28 06 00 02 01 00", AS_IS,    DO(effect_runs(3), eyes(1, EYE_CLOSED, EYE_OPEN))},
    {"28 06 00 00 01 00", blinks,   DO(effect_runs(3), eyes(1, EYE_OPEN, EYE_OPEN))},
    {"28 06 00 00 01 00", DO(eyes(1, EYE_CLOSED, EYE_CLOSED)), DO(effect_runs(3))},
    {"28 00 01",          no_model, NOTHING},
    {"29", DO(me.fx_state = FX_RUNNING),  NOTHING, AGAIN},
    {"29", DO(me.fx_state = FX_FINISHED), DO(me.fx_state = FX_NONE)},
    {"29", no_model, NOTHING},

    {"D0 01 00 FE FF 03 00 04 00 05 00 06 01", DO(fld.line_count = 1),
        DO(own_line(), line.segment = {{1, -2, 3}, {4, 5, 262}})},
    {"D0 01 00 FE FF 03 00 04 00 05 00 06 01", DO(fld.line_count = 32), NOTHING},
    {"D3 50 05 50 01 00 FE FF 03 00 04 00 06 00 08 00", own_line, DO(line.segment = {{2, -2, 3}, {5, 7, 8}})},
    {"D3 50 05 50 01 00 FE FF 03 00 04 00 06 00 08 00", AS_IS,    NOTHING},
    {"D1 00", DO(own_line(), line.near = true), DO(line.enabled = 0, line.near = false)},
    {"D1 02", DO(own_line(), line.near = true), DO(line.enabled = 2)},
    {"D1 01", AS_IS, NOTHING},
    {"2B 01", own_line, DO(line.mode = 1)}, {"2B 01", AS_IS, NOTHING},
};

const Row MOVES[] = {
    {"A5 50 05 01 00 FE FF 03 00 10 00", AS_IS, DO(me.position = units(2, -2, 3), me.triangle = 17), REST},
    {"A5 50 05 01 00 FE FF 03 00 11 00", AS_IS, DO(me.position = units(2, -2, 3), me.triangle = 18), REST},
    {"A6 00 50 01 00 FE FF 08 00", AS_IS,    DO(me.position = units(1, -2, 7), me.triangle = 9), REST},
    {"A7 05 00 01 00 02 00 00 FF", AS_IS,    DO(me.position = units(1, 3, -256)), REST},
    {"A7 05 00 01 00 02 00 00 FF", no_model, NOTHING, REST},
    {"B2 00 00 03", AS_IS, DO(me.move_speed = 1536)},
    {"C5 05 C7",    AS_IS, DO(me.talk_range = 400)},
    {"C6 00 C8",    AS_IS, DO(me.solid_range = 400)},
    {"D6 00 2C 01", AS_IS, DO(me.talk_range = 600)},
    {"D7 06 00 00", DO(fld.scale = 100), DO(me.solid_range = 100)},

    {"A8 50 01 00 FE FF", DO(me.move_speed = 3072, me.stop_distance = me.keep_facing = 1),
        DO(heads_for(2, -2), plays(1, 16, 0, 19, ANIM_LOOP), me.stop_distance = me.keep_facing = 0), AGAIN},
    {"A8 00 01 00 FE FF", DO(me.move_speed = 3073), DO(heads_for(1, -2), plays(2, 16, 0, 29, ANIM_LOOP)), AGAIN},
    {"A8 00 01 00 FE FF", DO(under_way(), me.anim_frame = 32), NOTHING, AGAIN},
    {"A8 00 01 00 FE FF", arrived,  DO(stands(), idles())},
    {"A8 00 01 00 FE FF", no_model, NOTHING},
    {"A9 05 01 00 02 00", AS_IS,    DO(heads_for(1, 3), me.keep_facing = 1), AGAIN},
    {"A9 05 01 00 02 00", DO(arrived(), holds()), DO(stands(), me.keep_facing = 0)},
    {"AD 50 01 00 FE FF", AS_IS,    DO(heads_for(2, -2)), AGAIN},
    {"AD 50 01 00 FE FF", DO(arrived(), holds()), stands},
    {"AA 03", DO(mate.solid_range = 9, me.move_status = MOVE_FINISHED),
        DO(heads_for(100, 40), me.stop_distance = 9), AGAIN},
    {"AA 03", DO(under_way(), mate.position.x = 0), DO(me.target.x = 0, plays(1, 16, 0, 19, ANIM_LOOP)), AGAIN},
    {"AA 03", DO(arrived(), holds()), DO(me.move_state = MOVE_FREE, idles())},
    {"AA 01", AS_IS, NOTHING}, {"AA 40", AS_IS, NOTHING},
    {"2A 01", AS_IS, DO(heads_for(100, 40), me.stop_distance = 60), AGAIN},
    {"2A 02", AS_IS, NOTHING},

    {"C0 50 50 01 00 FE FF 04 00 2C 01", DO(moves(MOVE_WALK, MOVE_RUNNING)),
        DO(moves(MOVE_JUMP), me.target = units(2, -2), me.target_triangle = 5, me.jump_frames = 300), AGAIN},
    {"C0 50 50 01 00 FE FF 04 00 2C 01", under_way, NOTHING, AGAIN},
    {"C0 50 50 01 00 FE FF 04 00 2C 01", arrived,   stands},
    {"C2 50 05 01 00 FE FF 03 00 04 00 00 02 40 02", holds, DO(climbs(MOVE_CLIMB_UP_DOWN, 0)),  AGAIN},
    {"C2 50 05 01 00 FE FF 03 00 04 00 01 02 40 02", AS_IS, DO(climbs(MOVE_CLIMB_UP_DOWN, 1)),  AGAIN},
    {"C2 50 05 01 00 FE FF 03 00 04 00 02 02 40 02", AS_IS, DO(climbs(MOVE_CLIMB_SIDEWAYS, 0)), AGAIN},
    {"C2 50 05 01 00 FE FF 03 00 04 00 03 02 40 02", AS_IS, DO(climbs(MOVE_CLIMB_SIDEWAYS, 1)), AGAIN},
    {"C2 50 05 01 00 FE FF 03 00 04 00 04 02 40 02", AS_IS, DO(climbs(MOVE_FREE, 0)),           AGAIN},
    {"C2 50 05 01 00 FE FF 03 00 04 00 03 02 40 02", under_way, NOTHING, AGAIN},
    {"C2 50 05 01 00 FE FF 03 00 04 00 00 02 40 02", arrived,   DO(stands(), idles())},

    {"B3 05 3F", turned, DO(faces(64)),  REST}, {"B3 05 3F", no_model, NOTHING},
    {"B6 03",    turned, DO(faces(128)), REST}, {"B6 01",    AS_IS,    NOTHING},
    {"B6 03",    DO(mate.position = me.position), DO(faces(192)), REST},
    {"34 01",    AS_IS,  DO(faces(128)), REST}, {"34 02",    AS_IS,    NOTHING},
    {"B4 05 09 00 08 01", AS_IS, DO(turns(266, 8, CURVE_LINEAR)), AGAIN},
    {"B4 00 0A 01 08 02", AS_IS, DO(turns(10, 8, CURVE_SMOOTH)),  AGAIN},
    {"B4 00 FB 01 08 01", AS_IS, DO(turns(-5, 8, CURVE_LINEAR)),  AGAIN},
    {"B4 00 0A 02 08 01", AS_IS, DO(turns(266, 8, CURVE_LINEAR)), AGAIN},
    {"B4 00 7A 02 08 01", AS_IS, DO(turns(122, 8, CURVE_LINEAR)), AGAIN},
    {"B4 00 FA 02 08 01", DO(me.facing = 10), DO(turns(-6, 8, CURVE_LINEAR)), AGAIN},
    {"B4 00 0A 00 08 01", mid_turn, NOTHING, AGAIN},
    {"B4 00 0A 00 08 01", DO(mid_turn(), me.turn_frames = 9), DO(turns(10, 8, CURVE_LINEAR), me.turn_step = 0), AGAIN},
    {"B4 00 0A 00 08 01", turned,   turn_cleared},
    {"B5 00 00 FE 08 02", AS_IS,    DO(turns(-512, 8, CURVE_SMOOTH)), AGAIN},
    {"B5 00 00 FE 08 02", mid_turn, NOTHING, AGAIN},
    {"B5 00 00 FE 08 02", turned,   turn_cleared},
    {"AB 03 08 00", AS_IS, DO(turns(384, 8, CURVE_SMOOTH)), AGAIN}, {"AB 03 08 00", turned, turn_cleared},
    {"35 01 08 02", AS_IS, DO(turns(128, 8, CURVE_SMOOTH)), AGAIN}, {"35 02 08 02", AS_IS,  NOTHING},
    {"DE", DO(me.turn_kind = CURVE_LINEAR), NOTHING, AGAIN}, {"DE", turned, turn_cleared}, {"DE", AS_IS, NOTHING},

    {"C3 50 50 00 01 00 FE FF 03 00 2C 01", AS_IS, DO(slides(CURVE_NONE), me.offset = {2, -2, 4})},
    {"C3 50 50 02 01 00 FE FF 03 00 2C 01", DO(me.offset = {7, 8, 9}, me.offset_step = 5),
                                            DO(slides(CURVE_SMOOTH), me.offset_from = {7, 8, 9})},
    {"C4", DO(slides(CURVE_LINEAR)), NOTHING, AGAIN},
    {"C4", DO(slides(CURVE_FINISHED), me.offset_step = 300),
        DO(me.offset_mode = CURVE_NONE, me.offset_step = me.offset_frames = 0)},

    {"B7 06 03 10", no_model, DO(temp(0x10, 77))},  {"B7 06 01 10", AS_IS, NOTHING},
    {"73 06 01 10", AS_IS,    DO(temp(0x10, 77))},  {"73 06 03 10", AS_IS, NOTHING},
    {"B9 06 03 10", AS_IS,    DO(temp16(0x10, 5))},
    {"B8 56 02 10 20", DO(me.position.y--), DO(temp(0x10, 100), temp16(0x20, -21))},
    {"C1 66 56 03 10 20 30 40", AS_IS, read_mate},
    {"75 66 56 01 10 20 30 40", AS_IS, read_mate},
    {"75 66 56 01 10 20 30 40", DO(saved(2, 10, {9}), fld.member_entity[9] = MATE), NOTHING},
};
// clang-format on

}  // namespace

const Rows MODEL_ROWS = MODELS, MOVE_ROWS = MOVES;

}  // namespace opcode_table
