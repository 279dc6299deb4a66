/*
 * Lays out a save file of fixed size: a 9-byte head, then 15 slots of a check word and a 4336-byte
 * record. `encode_save_file` takes one record at a time from `encode_record`, puts its CRC before
 * it and fills up the slots left over. A record's parts are appended in the order of their
 * offsets, with padding between them. The key map is a separate, unpadded file.
 */
#include "sample/formats/save.h"

#include "sample/formats/text.h"

namespace sample {
namespace {

constexpr size_t SLOTS = 15, RECORD_SIZE = 4336;

// `offset` must not lie before the end of `out`, since the unsigned difference would wrap to a
// huge count.
void pad_to(Writer& out, size_t offset) { out.fill(offset - out.size()); }

// CRC-16 with the polynomial 0x1021, highest bit first, begun and ended inverted.
int check_word(const Bytes& bytes) {
    int crc = 0xFFFF;
    for (uint8_t byte : bytes) {
        for (int bit = 7; bit >= 0; bit--) {
            bool feedback = (crc >> 15 ^ byte >> bit) & 1;
            crc = (crc << 1 & 0xFFFF) ^ (feedback ? 0x1021 : 0);
        }
    }
    return crc ^ 0xFFFF;
}

void put_preview(Writer& out, const SavedGame& game) {
    const Character& leader = game.group.characters.at(game.group.party[0]);
    out.u8(leader.level).append(game.group.party).append(encode_text(leader.name, 16));
    out.u16(leader.hp).u16(leader.hp).u16(leader.mp).u16(leader.mp);
    out.u32(game.group.money).u32(game.play_time).append(encode_text(game.location_name, 24)).fill(8);
}

void put_variables(Writer& out, const SavedGame& game) {
    pad_to(out, 0xBBC);
    out.u16(0xFFFF);  // the main menu shows all its commands
    pad_to(out, 0xCA9);
    out.append(game.group.party);  // the field's copy
    pad_to(out, 0xEA0);
    out.u8(1);  // the disc
    pad_to(out, 0xF08);
    out.append(encode_text(game.location_name, 24));
    pad_to(out, 0x10A0);
    // These come last so that they override what was written above. The record ends at 0x10A0
    // here, and `at` throws for an offset from there on.
    for (auto [offset, value] : game.variables) out.bytes.at(offset) = value;
}

Bytes encode_record(const SavedGame& game) {
    constexpr int IN_A_FIELD = 0, FIELD_MODE = 1, MIDDLE_SPEED = 128, USUAL_OPTIONS = 65;
    Writer out;
    put_preview(out, game);
    for (const WindowColour& colour : game.window_colours) out.append(colour);
    out.append(encode_new_game(game.group)).u32(game.play_time);
    pad_to(out, 0xB8C);
    out.u32(IN_A_FIELD).u16(FIELD_MODE).u16(game.map).u16(0).u16(game.x).u16(game.y).u16(game.triangle);
    put_variables(out, game);

    // The party is added to what the caller gave: members 0, 1 and 3 set the bits 1 + 2 + 8 = 11.
    int available = game.available;
    for (int id : game.group.party)
        if (id != NONE) available |= 1 << id;
    out.u16(0).u16(available);
    pad_to(out, 0x10D4);
    out.u8(MIDDLE_SPEED).u8(MIDDLE_SPEED).u16(USUAL_OPTIONS);
    for (int button = 0; button < 16; button++) out.u8(button);
    out.u8(MIDDLE_SPEED);
    pad_to(out, RECORD_SIZE);
    return out.bytes;
}

}  // namespace

Bytes encode_save_file(const std::vector<SavedGame>& games) {
    Writer out;
    // One bit for each slot in use: three games give 7.
    out.u32(0x06277371).u8(0).u32((1 << games.size()) - 1);
    for (const SavedGame& game : games) {
        Bytes record = encode_record(game);
        out.u32(check_word(record)).append(record);
    }
    // With more than 15 games the unsigned difference would wrap. Up to there the file has 9 + 15
    // * 4340 = 65109 bytes.
    return out.fill((SLOTS - games.size()) * (4 + RECORD_SIZE)).bytes;
}

Bytes encode_key_map(const KeyMap& map) {
    Writer out;
    out.u8(1);  // the map is in force
    for (const auto& row : map)
        for (int source : row) out.u32(source);
    return out.bytes;
}

}  // namespace sample
