#include "state/text.h"

#include <string>

#include "state/battle_formation.h"
#include "state/battle_words.h"
#include "state/party_battle_record.h"
#include "state/save_record.h"

namespace {

enum TextCode : uint8_t {
    CODE_CHARACTER = 0xEA,
    CODE_ITEM,
    CODE_NUMBER,
    CODE_ACTOR,
    CODE_ATTACK,
    CODE_LETTER,
    CODE_BATTLE_TEXT,
    CODE_ANY_TEXT,
    CODE_REPEAT = 0xF9,
};

constexpr size_t MAX_BLOCKS = 20;
constexpr int BLOCK_ATTACK_NAMES = 9;
constexpr int BLOCK_BATTLE = 16;
constexpr int BLOCK_SUMMON_ATTACKS = 17;
constexpr std::array<int, 15> BLOCK_OF_KIND = {1, 1, 1, 1, 2, 0, -1, -1, -1, -1, 3, 4, 5, 6, 7};

constexpr int BATTLE_TEXT_BACK_ROW = 113;
constexpr int BATTLE_TEXT_VALUES = 114;
constexpr int BATTLE_TEXT_BEFORE_VALUES = 127;

constexpr int NO_INDEX = 255;
constexpr int ATTACK_ID_COUNT = 224;
constexpr int LETTER_COUNT = 26;
constexpr int INVENTORY_FIRST_ORB = 384;
constexpr int FIRST_RING_MESSAGE = 256;
constexpr int BATTLE_NAME_SIZE = 32;
constexpr uint16_t OPEN_PARAMETER = 0xFFFF;

struct MessageRing {
    std::array<uint8_t, 2048> bytes{};
    std::array<uint16_t, 64> offsets{};
    size_t write_position = 0;
    size_t stored = 0;
};

std::vector<Bytes> blocks;
size_t arena_used = 0;
MessageRing ring;

bool has_parameter(uint8_t code) { return code >= CODE_CHARACTER && code <= CODE_ANY_TEXT; }

uint16_t parameter_of(ByteView code) { return code[1] << 8 | code[2]; }

// The glyph or code at `at` with the bytes that belong to it, which may well be 0xFF. Empty at the text's end.
ByteView code_at(ByteView text, size_t at) {
    if (at >= text.size() || text[at] == TEXT_END) return {};
    size_t size = has_parameter(text[at]) ? 3 : text[at] == CODE_REPEAT ? 2 : 1;
    return size <= text.size() - at ? text.subspan(at, size) : ByteView{};
}

void append(Bytes& out, ByteView more) { out.insert(out.end(), more.begin(), more.end()); }

// The text that `bytes` begin with.
GameText text_at(ByteView bytes) {
    size_t length = 0;
    while (size_t size = code_at(bytes, length).size()) length += size;
    GameText text(bytes.begin(), bytes.begin() + length);
    text.push_back(TEXT_END);
    return text;
}

// Every text that is put together ends here: cut to size, never inside a code, and closed.
GameText finished(ByteView built) { return text_at(built.first(std::min(built.size(), TEXT_MAX_SIZE - 1))); }

GameText empty_text() { return {TEXT_END}; }

void copy_enemy_name(int slot, Bytes& out) {
    if (slot < 0 || slot >= ENEMY_SLOT_COUNT || !btl_text_hooks.enemy_name) return;
    text_copy(out, btl_text_hooks.enemy_name(slot), BATTLE_NAME_SIZE);
}

void copy_actor_name(int actor, Bytes& out) {
    if (actor >= PARTY_ROWS) return copy_enemy_name(actor - FIRST_ENEMY_ROW, out);
    if (btl_text_hooks.party_character) text_copy_character_name(btl_text_hooks.party_character(actor), out);
}

void copy_parameter(uint8_t code, int value, Bytes& out) {
    switch (code) {
    case CODE_CHARACTER: return text_copy_character_name(value, out);
    case CODE_ITEM: return text_copy(out, text_name(TEXT_ITEM, value, TEXT_SET_NAMES));
    case CODE_NUMBER:
        for (char digit : std::to_string(value)) out.push_back(text_digit_base + (digit - '0'));
        return;
    case CODE_ACTOR: return copy_actor_name(value, out);
    case CODE_ATTACK: return text_copy_entry(BLOCK_ATTACK_NAMES, value, out);
    case CODE_LETTER:
        if (value < LETTER_COUNT) out.push_back(text_letter_base + value);
        return;
    case CODE_BATTLE_TEXT: return text_copy_entry(BLOCK_BATTLE, value, out);
    case CODE_ANY_TEXT: return text_copy_entry(value >> 8, value & 0xFF, out);
    }
}

GameText enemy_label(int slot) {
    if (slot >= ENEMY_SLOT_COUNT) return empty_text();
    EnemyTextData enemy = btl_text_hooks.enemy_text_data ? btl_text_hooks.enemy_text_data(slot) : EnemyTextData{};
    Bytes out;
    copy_enemy_name(slot, out);
    if (enemy.suffix_letter != 0xFF) out.push_back(text_letter_base + enemy.suffix_letter);
    if (enemy.in_back_row) text_copy(out, text_block16_expanded(BATTLE_TEXT_BACK_ROW));
    if (enemy.show_values) {
        text_copy(out, text_block16_expanded(BATTLE_TEXT_BEFORE_VALUES));
        text_copy(out, text_format(text_fill_params(text_block16_expanded(BATTLE_TEXT_VALUES), enemy.values)));
    }
    return finished(out);
}

GameText enemy_attack_name(int index) {
    Bytes out;
    if (index < SCENE_ATTACK_COUNT && btl_text_hooks.attack_name) {
        text_copy(out, btl_text_hooks.attack_name(index), BATTLE_NAME_SIZE);
    }
    return finished(out);
}

// Repeats count bytes of the stored text, so they are resolved before the parameters change its length.
GameText battle_message(int id) {
    GameText stored = id < FIRST_RING_MESSAGE ? text_block16_entry(id) : text_msg_get(id - FIRST_RING_MESSAGE);
    return text_format(text_expand(stored));
}

struct KindAndIndex {
    int kind;
    int index;
};

KindAndIndex narrow_inventory_id(int id) {
    if (id < INVENTORY_FIRST_WEAPON || id >= 0xFFFF) return {TEXT_ITEM, id};
    if (id < INVENTORY_FIRST_ARMOUR) return {TEXT_WEAPON, id - INVENTORY_FIRST_WEAPON};
    if (id < INVENTORY_FIRST_ACCESSORY) return {TEXT_ARMOUR, id - INVENTORY_FIRST_ARMOUR};
    if (id < INVENTORY_FIRST_ORB) return {TEXT_ACCESSORY, id - INVENTORY_FIRST_ACCESSORY};
    return {TEXT_ORB, id - INVENTORY_FIRST_ORB};
}

}  // namespace

void text_reset() {
    blocks.clear();
    arena_used = 0;
}

bool text_block_add(ByteView block) {
    if (blocks.size() == MAX_BLOCKS || block.size() > TEXT_ARENA_SIZE - arena_used) return false;
    blocks.emplace_back(block.begin(), block.end());
    arena_used += block.size();
    return true;
}

GameText text_lookup(int block, int index, int block_offset) {
    int64_t number = int64_t{block} + block_offset;
    if (number < 0 || number >= std::ssize(blocks) || index < 0) return empty_text();
    ByteView bytes = blocks[number];
    // The count of texts isn't stored, but each lies behind the table of offsets, and so behind its own place there.
    ByteReader table(bytes, size_t(index) * 2);
    const size_t offset = table.u16();
    const bool is_text = table.ok() && offset >= table.position() && offset < bytes.size();
    return is_text ? text_at(bytes.subspan(offset)) : empty_text();
}

GameText text_block16_entry(int index) { return text_lookup(BLOCK_BATTLE, index); }

GameText text_block16_expanded(int index) { return text_expand(text_block16_entry(index)); }

GameText text_name(int kind, int index, int set) {
    if (kind == TEXT_ITEM) {
        KindAndIndex narrowed = narrow_inventory_id(index);
        kind = narrowed.kind;
        index = narrowed.index;
    }
    if (kind < 0 || kind >= std::ssize(BLOCK_OF_KIND) || index < 0) return empty_text();
    if (index == NO_INDEX || (kind == TEXT_LIMIT && index == NO_LIMIT)) return empty_text();

    switch (kind) {
    case TEXT_SUMMON_ATTACK:
        return text_lookup(index < SUMMON_COUNT ? BLOCK_SUMMON_ATTACKS : BLOCK_ATTACK_NAMES, index);
    case TEXT_ENEMY: return enemy_label(index);
    case TEXT_BATTLE_MESSAGE: return battle_message(index);
    case TEXT_ENEMY_ATTACK: return enemy_attack_name(index);
    }
    if (kind <= TEXT_LIMIT && index < ATTACK_ID_COUNT - FIRST_ATTACK_OF_KIND[kind]) index += FIRST_ATTACK_OF_KIND[kind];
    GameText text = text_lookup(BLOCK_OF_KIND[kind], index, set);
    return set == TEXT_SET_DESCRIPTIONS ? text_expand(text) : text;
}

GameText text_expand(ByteView text) {
    Bytes out;
    ByteView code;
    for (size_t at = 0; !(code = code_at(text, at)).empty(); at += code.size()) {
        if (code[0] != CODE_REPEAT) {
            append(out, code);
            continue;
        }
        size_t distance = (code[1] & 0x3F) + 1;
        size_t length = (code[1] >> 6) * 2 + 4;
        if (distance > at) break;
        ByteView source = text.subspan(at - distance);
        append(out, source.first(std::min(length, source.size())));
        if (out.back() == TEXT_END) break;
    }
    return finished(out);
}

GameText text_format(ByteView text) {
    Bytes out;
    ByteView code;
    for (size_t at = 0; !(code = code_at(text, at)).empty(); at += code.size()) {
        if (has_parameter(code[0])) {
            copy_parameter(code[0], parameter_of(code), out);
        } else {
            append(out, code);
        }
    }
    return finished(out);
}

GameText text_fill_params(ByteView text, std::span<const uint16_t> values) {
    Bytes out;
    ByteView code;
    size_t used = 0;
    for (size_t at = 0; !(code = code_at(text, at)).empty(); at += code.size()) {
        if (has_parameter(code[0]) && parameter_of(code) == OPEN_PARAMETER) {
            uint16_t value = used < values.size() ? values[used++] : 0;
            append(out, std::array{code[0], static_cast<uint8_t>(value >> 8), static_cast<uint8_t>(value)});
        } else {
            append(out, code);
        }
    }
    return finished(out);
}

void text_copy(Bytes& out, ByteView text, int limit) {
    if (limit >= 0 && limit < std::ssize(text)) text = text.first(limit);
    out.insert(out.end(), text.begin(), std::ranges::find(text, TEXT_END));
}

void text_copy_entry(int block, int index, Bytes& out) { text_copy(out, text_lookup(block, index)); }

void text_copy_character_name(int character_id, Bytes& out) {
    for (const CharacterRecord& character : save_record.characters) {
        if (character.id == character_id) return text_copy(out, character.name);
    }
}

int text_msg_store(ByteView text, std::span<const uint16_t> values) {
    GameText filled = text_fill_params(text, values);
    if (ring.write_position + filled.size() > ring.bytes.size()) ring.write_position = 0;
    int slot = ring.stored++ % ring.offsets.size();
    ring.offsets[slot] = ring.write_position;
    std::ranges::copy(filled, ring.bytes.begin() + ring.write_position);
    ring.write_position += filled.size();
    return slot;
}

GameText text_msg_get(int slot) {
    if (slot < 0 || static_cast<size_t>(slot) >= std::min(ring.stored, ring.offsets.size())) return empty_text();
    return finished(ByteView(ring.bytes).subspan(ring.offsets[slot]));
}

GameText text_from_ascii(std::string_view ascii) {
    GameText glyphs;
    for (char letter : ascii) glyphs.push_back(letter - ' ');
    glyphs.push_back(TEXT_END);
    return glyphs;
}
