// Writer of the scripts by which enemies, formations and characters think. Values are expressions, and calls chain:
//
//     AiScript().set(AI_TARGETS, any_of(AI_FOES)).when(one_in(3), AiScript().act(32, BITE), AiScript().say("Grr"))
#pragma once

#include <map>

#include "sample/formats/bytes.h"

namespace sample {

enum AiSize { AI_BIT, AI_BYTE, AI_WORD, AI_LONG };

struct AiVariable {
    AiSize size;
    int address;  // in bits
};

// The running actor's own, 0-127.
constexpr AiVariable ai_local(int byte) { return {AI_BYTE, 8 * byte}; }

// The battle's. All masks have a bit for each row.
constexpr AiVariable AI_STORY_BYTE = {AI_BYTE, 0x2010}, AI_SERIES_INDEX = {AI_BYTE, 0x2018};
constexpr AiVariable AI_SHAPE = {AI_BYTE, 0x2028};  // the variant of a transformation
constexpr AiVariable AI_SELF = {AI_WORD, 0x2060}, AI_TARGETS = {AI_WORD, 0x2070};
constexpr AiVariable AI_FRIENDS = {AI_WORD, 0x2080}, AI_FOES = {AI_WORD, 0x20A0}, AI_FALLEN_FOES = {AI_WORD, 0x20B0};
constexpr AiVariable AI_PARTY = {AI_WORD, 0x20C0}, AI_ENEMIES = {AI_WORD, 0x20D0};
constexpr AiVariable AI_TIME_LIMIT = {AI_WORD, 0x2130}, AI_MODE_FLAGS = {AI_WORD, 0x2160};

// Every actor has these. As a value, each is a list.
constexpr AiVariable ai_status(int bit) { return {AI_BIT, 0x4000 + bit}; }
constexpr AiVariable AI_TARGETABLE = {AI_BIT, 0x4023}, AI_TAKES_TURNS = {AI_BIT, 0x4024};
constexpr AiVariable AI_SIZE = {AI_BYTE, 0x4098};  // in sixteenths
constexpr AiVariable AI_LAST_ATTACKER = {AI_WORD, 0x40D0}, AI_HP = {AI_LONG, 0x4160}, AI_MAX_HP = {AI_LONG, 0x4180};

// Code that leaves one value on the stack.
struct AiValue {
    Bytes code;

    AiValue(int number);
    AiValue(AiVariable variable);
    AiValue(std::initializer_list<AiValue> operands, int opcode);
};

inline AiValue operator+(AiValue a, AiValue b) { return {{a, b}, 0x30}; }
inline AiValue operator-(AiValue a, AiValue b) { return {{a, b}, 0x31}; }
inline AiValue operator*(AiValue a, AiValue b) { return {{a, b}, 0x32}; }
inline AiValue operator%(AiValue a, AiValue b) { return {{a, b}, 0x34}; }
inline AiValue operator&(AiValue a, AiValue b) { return {{a, b}, 0x35}; }
inline AiValue operator|(AiValue a, AiValue b) { return {{a, b}, 0x36}; }
inline AiValue operator~(AiValue a) { return {{a}, 0x37}; }
inline AiValue equal(AiValue a, AiValue b) { return {{a, b}, 0x40}; }
inline AiValue below(AiValue a, AiValue b) { return {{a, b}, 0x45}; }
inline AiValue among(AiValue mask, AiValue list) { return {{mask, list}, 0x80}; }
inline AiValue random_word() { return {{}, 0x81}; }
inline AiValue any_of(AiValue mask) { return {{mask}, 0x82}; }
inline AiValue own(AiVariable field) { return {{among(AI_SELF, field)}, 0x83}; }
inline AiValue lowest_in(AiValue list) { return {{list}, 0x85}; }  // a mask
inline AiValue one_in(int chances) { return equal(random_word() % chances, 0); }

struct AiScript {
    Writer code;
    std::vector<size_t> jumps;  // where the code holds a place in itself

    AiScript& raw(std::initializer_list<int> bytes);
    AiScript& then(const AiScript& more);
    AiScript& when(const AiValue& condition, const AiScript& body, const AiScript& otherwise = {});

    AiScript& set(AiVariable variable, const AiValue& value);
    AiScript& set_for(AiVariable actors, AiVariable field, const AiValue& value);

    // By way of AI_STORY_BYTE. `index` counts through the saved game's banks.
    AiScript& story_read(int index);
    AiScript& story_write(int index);

    AiScript& act(int command, const AiValue& id);  // at AI_TARGETS
    AiScript& say(std::string_view text);
};

enum AiEvent { AI_START, AI_TURN, AI_HIT, AI_FALLS, AI_HIT_BY_BLOW, AI_HIT_BY_SPELL, AI_END, AI_ACTION_BEGINS };
using AiMind = std::map<int, AiScript>;  // by AiEvent; empty: no script at all

Bytes encode_ai_script(const AiScript& script);
// An area of `size` bytes with the minds of its owners. Throws when they don't fit.
Bytes encode_ai_area(const std::vector<AiMind>& owners, size_t size);

}  // namespace sample
