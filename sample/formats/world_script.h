// Writer of the world map's scripts.
//
//     script.model(BUGGY, CONFIRMED) = Code().when(special(PLAYER_MODEL) <= 2, Code().run(Op::Board));
#pragma once

#include <map>

#include "sample/formats/bytes.h"

namespace sample::world {

using Words = std::vector<uint16_t>;

// What pushes one value. The machine holds four at most, a statement's earlier operands included.
struct Value {
    Words words;

    Value(int number);
    explicit Value(Words pushes) : words(std::move(pushes)) {}
};

// Variables of the saved game, and of 64 bytes that last until the next set-up.
Value saved_bit(int offset, int bit);
Value saved_byte(int offset);
Value saved_word(int offset);
Value scratch_byte(int offset);

enum Special {
    MESH_COLUMN,
    MESH_ROW,
    LOCAL_X,
    LOCAL_Z,
    FACING,      // of the focus
    ENTRY_KIND,  // 0: from a field
    ENTRY,
    VIEW,
    PLAYER_MODEL,
    LURE_VALUE,
    ANSWER = 12,
    PARTY_MODEL = 14,
    RANDOM = 16,
};
Value special(int which);

Value operate(int word, const std::vector<Value>& operands);
inline Value operator!(const Value& a) { return operate(0x17, {a}); }
inline Value distance_to(const Value& model) { return operate(0x19, {model}); }  // in sixteens
inline Value operator+(const Value& a, const Value& b) { return operate(0x40, {a, b}); }
inline Value operator<(const Value& a, const Value& b) { return operate(0x60, {a, b}); }
inline Value operator<=(const Value& a, const Value& b) { return operate(0x62, {a, b}); }
inline Value operator>=(const Value& a, const Value& b) { return operate(0x63, {a, b}); }
inline Value equal(const Value& a, const Value& b) { return operate(0x70, {a, b}); }
inline Value both(const Value& a, const Value& b) { return operate(0xB0, {a, b}); }

// The statements that the sample uses. Most act on the focus, which at the start of each turn is the running entity.
enum class Op {
    Create = 0x300,  // model; it becomes the focus
    MakePlayer = 0x302,
    Speed = 0x303,
    Face = 0x304,  // 0 is south, 64 east
    WaitCount = 0x305,
    MoveAndWait = 0x306,
    Control = 0x307,
    Mesh = 0x308,   // column, row
    Local = 0x309,  // x, z
    Board = 0x30C,
    Animate = 0x30E,  // animation (0: by its movement), loop
    Zone = 0x310,     // number, active
    ZoneMesh = 0x311,
    ZoneLocal = 0x312,
    ZoneLight = 0x313,
    ZoneSize = 0x314,  // fading width, radius
    ZoneSkyTop = 0x315,
    ZoneSkyHorizon = 0x316,
    Battle = 0x317,
    Leave = 0x318,  // location, row
    View = 0x319,
    Orbit = 0x31C,
    Sound = 0x31D,
    CameraTurnTo = 0x31E,
    Chaser = 0x320,
    Window = 0x324,  // x, y, width, height
    Show = 0x325,
    Ask = 0x326,  // text, first row, last row
    WaitForWindow = 0x32E,
    CameraAngle = 0x32F,
    Focus = 0x330,
    RunOff = 0x332,
    PlaneSwitch = 0x337,
    FadeOut = 0x33B,  // speed, 0
    Reenter = 0x33D,
    TrackPlace = 0x340,
    WaitForSearch = 0x341,
    WaitForTrack = 0x342,
    FadeIn = 0x348,
    SwapLevel = 0x349,
    Effect = 0x34A,
    BirdLevel = 0x34B,
    SubmarineTint = 0x34C,
    Emitter = 0x34D,  // slot, effect, period
    Height = 0x34F,
    SkySprite = 0x350,
    Shake = 0x352,
    Alight = 0x353,
    AcceptCalls = 0x354,
};

// Calls chain.
struct Code {
    Words words;
    std::vector<size_t> targets;  // the words that are places in this code

    Code& raw(const Words& more);
    Code& run(Op op, const std::vector<Value>& operands = {});
    Code& set(const Value& variable, const Value& value);
    Code& call(int model, int function);
    Code& wait(int frames);  // the focus moves meanwhile, at its speed
    Code& then(const Code& more);
    Code& when(const Value& condition, const Code& body, const Code& otherwise = {});
};

enum ModelFunction { START, EXIT, IDLE, TOUCHED, CONFIRMED, LEFT };
enum SystemFunction { AIRSHIP_MENU = 6, CAUGHT, TRACK_FOUND, OVER_THE_CRATER };

// Each function returns at its end.
struct Script {
    std::map<int, Code> functions;  // by key

    Code& system(int function) { return functions[function]; }
    Code& model(int id, int function) { return functions[0x4000 | id << 8 | function]; }
    Code& mesh(int column, int row, int trigger) {
        return functions[0x8000 | (row * 36 + column) << 4 | (trigger - 3)];
    }
};

Bytes encode_script(const Script& script);

}  // namespace sample::world
