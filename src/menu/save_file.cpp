#include "menu/save_file.h"

#include <algorithm>
#include <cstring>

#include "engine/config.h"
#include "engine/file.h"
#include "engine/log.h"
#include "party/party.h"
#include "platform/disk.h"
#include "platform/path.h"
#include "state/game_clock.h"
#include "state/save_vars.h"

namespace {

// A file is the magic word, the list's position in two half bytes, the mask of used slots, and the slots.
constexpr uint32_t SAVE_FILE_MAGIC = 0x06277371;
constexpr size_t POSITION_AT = 4, MASK_AT = 5;
constexpr size_t slot_at(int slot) { return 9 + slot * sizeof(SaveSlot); }
constexpr size_t FILE_SIZE = slot_at(SAVE_SLOT_COUNT);
static_assert(FILE_SIZE == 65109);

std::string folder_path() { return app_paths.app_path + "save"; }
std::string file_path(int file) { return folder_path() + eng_format("/save%02d.vmr", file); }

// One that is a little too long may still be loaded from.
DiskContents load_file(int file) { return disk_load(file_path(file), 2 * FILE_SIZE); }

// Only such a file may be made anew: one that can't be read now may still hold games.
bool holds_nothing(const DiskContents& contents) {
    return contents.status == DiskStatus::Missing || (contents.status == DiskStatus::Read && contents.bytes.empty());
}

uint32_t word_at(const Bytes& bytes, size_t offset) {
    uint32_t word = 0;
    if (offset + sizeof word <= bytes.size()) std::memcpy(&word, &bytes[offset], sizeof word);
    return word;
}

template <class Value>
void put_at(Bytes& bytes, size_t offset, const Value& value) {
    std::memcpy(&bytes[offset], &value, sizeof value);
}

bool can_be_saved_into(const DiskContents& contents) {
    return holds_nothing(contents) ||
           (contents.bytes.size() == FILE_SIZE && word_at(contents.bytes, 0) == SAVE_FILE_MAGIC);
}

// For a file that is not on the disk. If it was when it was read, this brings its games back.
Bytes image_of_buffer() {
    Bytes image(FILE_SIZE);
    put_at(image, 0, SAVE_FILE_MAGIC);
    put_at(image, MASK_AT, uint32_t{save_files.used_mask});
    put_at(image, slot_at(0), save_files.buffer->slots);
    return image;
}

// Of a file that is cut short, only the slots that lie whole inside it count.
int whole_slots(const Bytes& bytes) {
    int whole = 0;
    while (whole < SAVE_SLOT_COUNT && slot_at(whole + 1) <= bytes.size()) whole++;
    return whole;
}

uint32_t used_mask_of(const Bytes& bytes) { return word_at(bytes, MASK_AT) & ((1 << whole_slots(bytes)) - 1); }

void take_contents(const Bytes& bytes) {
    for (int slot = 0; slot < whole_slots(bytes); slot++)
        std::memcpy(&save_files.buffer->slots[slot], &bytes[slot_at(slot)], sizeof(SaveSlot));
    save_files.used_mask = used_mask_of(bytes);
    int position = bytes.size() > POSITION_AT ? bytes[POSITION_AT] : 0;
    save_files.position = {std::min(position >> 4, SAVE_SLOT_COUNT - SAVE_LIST_ROWS),
                           std::min(position & 0xF, SAVE_LIST_ROWS - 1)};
}

SaveSlot* buffered_slot(int slot) {
    return save_files.buffer && slot >= 0 && slot < SAVE_SLOT_COUNT ? &save_files.buffer->slots[slot] : nullptr;
}

// Up to and with the end mark, as far as there is room.
void save_copy_text(std::span<uint8_t> out, ByteView text) {
    size_t length = std::ranges::find(text, TEXT_END) - text.begin() + 1;
    std::copy_n(text.begin(), std::min({length, text.size(), out.size()}), out.begin());
}

void preview_leader(SlotPreview& preview) {
    for (int row = 0; row < PARTY_ROWS; row++) {
        const PartyBattleRecord* leader = party_battle_record(row);
        if (!leader) continue;
        save_copy_text(preview.name, party_char_name(save_record.party[row]));
        preview.level = save_party_member(row)->level;
        preview.hp = leader->hp;
        preview.max_hp = leader->max_hp;
        preview.mp = leader->mp;
        preview.max_mp = leader->max_mp;
        return;
    }
}

void save_preview_fill() {
    SlotPreview& preview = save_record.preview;
    preview.party = save_record.party;
    preview_leader(preview);
    preview.money = save_record.money;
    preview.play_time = save_record.play_time;
    save_copy_text(preview.location_name, save_var_bytes(VAR_LOCATION_NAME));
}

// The lock keeps the clock from ticking into the record, and the check word is made from the copy in any case.
SaveSlot slot_of_live_game() {
    SaveSlot slot;
    {
        auto lock = app_clock_lock();
        save_preview_fill();
        slot.record = save_record;
    }
    slot.check_word = save_crc16(save_record_bytes(slot.record));
    return slot;
}

}  // namespace

uint16_t save_crc16(ByteView data) {
    uint16_t crc = 0xFFFF;
    for (uint8_t byte : data) {
        crc ^= byte << 8;
        for (int bit = 0; bit < 8; bit++) crc = crc << 1 ^ (crc & 0x8000 ? 0x1021 : 0);
    }
    return ~crc;
}

bool save_files_scan(bool mark_missing) {
    if (!path_make_folder(folder_path()) || !path_is_writable(folder_path()))
        eng_log("ERROR: GAMES CANNOT BE SAVED IN %s\n", folder_path().c_str());
    SavePresence missing = mark_missing ? SavePresence::OfferedAsNew : SavePresence::None;
    for (int file = 0; file < SAVE_FILE_COUNT; file++)
        save_files.presence[file] = holds_nothing(load_file(file)) ? missing : SavePresence::Exists;
    return std::ranges::count(save_files.presence, SavePresence::None) < SAVE_FILE_COUNT;
}

SaveReadResult save_file_read(SavePurpose purpose, int file) {
    if (file < 0 || file >= SAVE_FILE_COUNT) return SaveReadResult::NoFile;
    std::string path = file_path(file);
    DiskContents contents = load_file(file);
    bool is_new = holds_nothing(contents);
    if (is_new && purpose == SavePurpose::Load) return SaveReadResult::NoFile;
    if (contents.status == DiskStatus::Unreadable) eng_log("ERROR: COULD NOT READ FROM FILE %s\n", path.c_str());
    if (!is_new && word_at(contents.bytes, 0) != SAVE_FILE_MAGIC) return SaveReadResult::Invalid;
    if (purpose == SavePurpose::Save && !can_be_saved_into(contents)) return SaveReadResult::Invalid;

    save_files.buffer.reset(new (std::nothrow) SaveBuffer{file});
    if (!save_files.buffer) return SaveReadResult::NoMemory;
    take_contents(contents.bytes);
    save_files.presence[file] = is_new ? SavePresence::OfferedAsNew : SavePresence::Exists;
    return SaveReadResult::Read;
}

void save_buffer_free() { save_files.buffer.reset(); }

bool save_slot_used(int slot) { return slot >= 0 && slot < SAVE_SLOT_COUNT && save_files.used_mask >> slot & 1; }

void save_slot_preview_copy(int slot) {
    if (const SaveSlot* saved = buffered_slot(slot))
        save_files.heads[slot] = {saved->record.preview, saved->record.window_colours};
}

bool save_file_write(int file, int slot, SlotListPosition position) {
    if (!buffered_slot(slot) || save_files.buffer->file != file) return false;

    // The buffer may be hours old, and a second run of the game may have saved since: start from what is on the disk.
    DiskFile lock = disk_lock_folder(folder_path());
    DiskContents contents = load_file(file);
    if (!can_be_saved_into(contents)) return false;
    Bytes image = holds_nothing(contents) ? image_of_buffer() : std::move(contents.bytes);
    image[POSITION_AT] = position.first_row << 4 | position.cursor_row;
    put_at(image, MASK_AT, used_mask_of(image) | 1 << slot);
    put_at(image, slot_at(slot), slot_of_live_game());
    if (!file_replace(file_path(file), image)) return false;

    take_contents(image);
    for (int each = 0; each < SAVE_SLOT_COUNT; each++) save_slot_preview_copy(each);
    save_files.presence[file] = SavePresence::Exists;
    return true;
}

bool save_slot_restore(int slot) {
    SaveSlot* saved = buffered_slot(slot);
    if (!saved || saved->check_word != save_crc16(save_record_bytes(saved->record))) return false;
    auto lock = app_clock_lock();
    save_record = saved->record;
    return true;
}
