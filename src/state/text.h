// The kernel's texts: names, descriptions and the battle's messages. Main thread only.
//
// Game text is one byte a glyph (ASCII - 32), and three kinds of code: 0xFF ends it; 0xF9 b repeats earlier bytes;
// 0xEA-0xF1 and a parameter, high byte first, stand for a name, a number or another text.
// What is passed in may lack its end mark. What comes out never does, and a bad index gives the empty text.
#pragma once

#include <array>
#include <string_view>

#include "platform/bytes.h"

using GameText = Bytes;

constexpr uint8_t TEXT_END = 0xFF;
constexpr size_t TEXT_MAX_SIZE = 256;  // of an expanded, filled or formatted text, with its end mark
constexpr size_t TEXT_ARENA_SIZE = 27648;

enum TextKind : int {
    TEXT_SPELL,
    TEXT_SUMMON,
    TEXT_ENEMY_SKILL,
    TEXT_LIMIT,
    TEXT_ITEM,  // by inventory id, so also equipment, and orbs from 384
    TEXT_COMMAND,
    TEXT_SUMMON_ATTACK,
    TEXT_ENEMY,           // by enemy slot
    TEXT_BATTLE_MESSAGE,  // from 256: a slot of the message ring
    TEXT_ENEMY_ATTACK,
    TEXT_WEAPON,
    TEXT_ARMOUR,
    TEXT_ACCESSORY,
    TEXT_ORB,
    TEXT_KEY_ITEM,
};

// The first four kinds share one range of attack ids.
constexpr std::array<int, 4> FIRST_ATTACK_OF_KIND = {0, 56, 72, 128};

enum TextSet : int { TEXT_SET_DESCRIPTIONS = 0, TEXT_SET_NAMES = 8 };

// The glyphs of the digit 0 and of the first letter; the battle sets them from its text 126.
inline uint8_t text_digit_base = 0;
inline uint8_t text_letter_base = 0;

void text_reset();
bool text_block_add(ByteView block);  // {u16 offsets, texts}; false when there is no room

GameText text_lookup(int block, int index, int block_offset = 0);
GameText text_block16_entry(int index);  // the battle's texts
GameText text_block16_expanded(int index);
GameText text_name(int kind, int index, int set);

GameText text_expand(ByteView text);  // resolves the repeats
GameText text_format(ByteView text);  // resolves the codes with a parameter

// Puts `values` into the parameters that are 0xFFFF, in order. Those for which none is left become 0.
GameText text_fill_params(ByteView text, std::span<const uint16_t> values);

// These append glyphs and no end mark.
void text_copy(Bytes& out, ByteView text, int limit = -1);
void text_copy_entry(int block, int index, Bytes& out);
void text_copy_character_name(int character_id, Bytes& out);

// The ring keeps a filled-in message until 64 more, or 2,048 bytes, have been stored. Answers its slot.
int text_msg_store(ByteView text, std::span<const uint16_t> values);
GameText text_msg_get(int slot);

// For the program's own texts: printable ASCII only.
GameText text_from_ascii(std::string_view ascii);
