/*
 * Builds scripts as plain bytes: a call appends its command bytes and operands to `code` and
 * returns the same object, so the chain's order is the order of the bytes. The methods that return
 * Bytes append an ending and hand out a copy of all that has gathered, so they belong last.
 * Operands pass through Writer, which throws for a value too big for its field.
 */
#include "sample/formats/battle_script.h"

#include <algorithm>
#include <stdexcept>

namespace sample {
namespace {

// Bytes below this one are animation numbers, so 0x8D is the highest that play() takes.
constexpr int FIRST_COMMAND = 0x8E;
constexpr uint8_t LOOP_MARK = 0xC9, ENEMY_MARK = 0xCD;
constexpr int TRAIL_FADE_FRAMES = 4;

// The game finds a mark by searching bytes, so none may stand in an operand before it.
void check_no_mark(const Bytes& code, uint8_t mark) {
    // Operands count as much as commands: a distance of 201 is stored as C9 00 and would pass for
    // LOOP_MARK.
    if (std::ranges::count(code, mark)) throw std::invalid_argument("a battle script has a mark among its operands");
}

}  // namespace

BattleScript& BattleScript::raw(std::initializer_list<int> bytes) {
    for (int byte : bytes) code.u8(byte);
    return *this;
}

BattleScript& BattleScript::then(const BattleScript& more) {
    code.append(more.code.bytes);
    return *this;
}

BattleScript& BattleScript::play(int animation) {
    if (animation >= FIRST_COMMAND) throw std::invalid_argument("a battle script can't play so high an animation");
    return raw({animation});
}

BattleScript& BattleScript::wait(int frames) { return raw({0xF4, frames, 0xF3}); }
Bytes BattleScript::end() { return raw({0xEE}).code.bytes; }
Bytes BattleScript::idle() { return raw({0xFE, 0xC0}).code.bytes; }

// What was chained before runs once, then the animation repeats between the mark and 0xC1. The
// check has to come before the mark is appended, or it would find that one; so a second repeat()
// on the same object throws.
Bytes BattleScript::repeat(int animation) {
    check_no_mark(code.bytes, LOOP_MARK);
    return raw({LOOP_MARK}).play(animation).raw({0xC1}).code.bytes;
}

// The party's bytes alone lie between 0xCE and the mark, so the enemy's may contain 0xCD. Each
// side brings its own ending, as nothing is appended after them.
Bytes BattleScript::by_side(const Bytes& party, const Bytes& enemy) {
    check_no_mark(party, ENEMY_MARK);
    return code.u8(0xCE).append(party).u8(ENEMY_MARK).append(enemy).bytes;
}

Bytes BattleScript::change_shape(int shape, int its_script) { return raw({0xAC, shape, 0xA2, its_script}).code.bytes; }

BattleScript& BattleScript::face_focus() { return raw({0xFC}); }
BattleScript& BattleScript::face_home() { return raw({0x95}); }
BattleScript& BattleScript::face_by_layout() { return raw({0xE5}); }

// The angle follows a zero word: turn(2048, 8), half a turn, gives 94 00 00 00 08 08.
BattleScript& BattleScript::turn(int angle, int frames) {
    code.u8(0x94).u16(0).u16(angle).u8(frames);
    return *this;
}

BattleScript& BattleScript::step_forward() { return raw({0xED}); }
BattleScript& BattleScript::step_back() { return raw({0xE4}); }
BattleScript& BattleScript::make_home_here() { return raw({0xE3}); }
BattleScript& BattleScript::go_home() { return raw({0xFA}); }
BattleScript& BattleScript::move_home(int delay, int frames) { return raw({0xA8, delay, frames}); }

BattleScript& BattleScript::run_to_focus(int distance, int frames) {
    code.u8(0xD1).u16(distance).u16(0).u8(frames);
    return *this;
}

BattleScript& BattleScript::run_to_focus_after(int delay, int distance, int frames) {
    code.u8(0x99).u8(delay).u16(distance).u16(0).u8(frames);
    return *this;
}

BattleScript& BattleScript::hop_to_focus(int distance, int arc) {
    code.u8(0xD0).u16(distance).u8(arc);
    return *this;
}

// The frames of the fall are stored before those of the rise, against the order of the parameters.
BattleScript& BattleScript::jump_to_focus(int distance, int peak, int rise_frames, int fall_frames) {
    code.u8(0xCF).u16(distance).u16(peak).u16(0).u8(fall_frames).u8(rise_frames);
    return *this;
}

BattleScript& BattleScript::run_away(int speed, int frames) {
    code.u8(0xC4).u16(speed).u8(frames);
    return *this;
}

BattleScript& BattleScript::take_place_of_covered(int distance) {
    code.u8(0xAB).u16(distance).u16(0);
    return *this;
}

BattleScript& BattleScript::send_covered_home() { return raw({0xA6}); }

BattleScript& BattleScript::pick_up(int part) { return raw({0xAF, part}); }
BattleScript& BattleScript::drop() { return raw({0xAE}); }

BattleScript& BattleScript::preload_effect() { return raw({0xE8}); }
BattleScript& BattleScript::start_effect() { return raw({0xEC}); }
BattleScript& BattleScript::start_item_effect() { return raw({0xEB}); }
BattleScript& BattleScript::start_limit_stage(int stage) { return raw({0x9D, stage}); }
BattleScript& BattleScript::hit_after(int frames) { return raw({0xF7, frames}); }
BattleScript& BattleScript::die_if_down() { return raw({0xF6}); }

BattleScript& BattleScript::show_name() { return raw({0xEA}); }
BattleScript& BattleScript::aura(Aura look) { return raw({look}); }

BattleScript& BattleScript::sound_after(int frames, int sound) {
    code.u8(0xD8).u8(frames).u16(sound);
    return *this;
}

// The game packs the three colour operands into 15 bits and reads them as 24, so blue is out of reach.
BattleScript& BattleScript::trail(int part, int length, int red, int green, int frames) {
    // Green loses its lowest two bits, so 200 becomes 50, and comes first; the fixed zero stands
    // between it and red, which is stored whole.
    code.u8(0xCB).u8(part).u16(length).u8(green / 4).u8(0).u8(red).u8(TRAIL_FADE_FRAMES).u8(frames);
    return *this;
}

BattleScript& BattleScript::fade_out() { return raw({0xE2}); }
BattleScript& BattleScript::vanish() { return raw({0xB8}); }
BattleScript& BattleScript::blend_list(int list) { return raw({0xF8, list}); }
BattleScript& BattleScript::camera_shot(int intro) { return raw({0xB9, intro}); }

// Frames are stored less one, so 1 to 256 fit into the byte: {0, 128, 4} gives FD 00 80 03. An
// empty list is the closing 0xFF alone.
Bytes encode_blend_list(const std::vector<BlendStep>& steps) {
    Writer out;
    for (const BlendStep& step : steps) out.u8(0xFD).u8(step.across).u8(step.down).u8(step.frames - 1);
    return out.u8(0xFF).bytes;
}

}  // namespace sample
