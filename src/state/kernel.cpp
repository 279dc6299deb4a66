#include "state/kernel.h"

#include <ranges>

#include "engine/config.h"
#include "engine/file.h"
#include "engine/log.h"
#include "engine/unpack.h"
#include "state/battle_words.h"
#include "state/game_clock.h"
#include "state/modes.h"
#include "state/text.h"

namespace {

enum KernelSectionId {
    SECTION_COMMANDS,
    SECTION_ATTACKS,
    SECTION_BATTLE,
    SECTION_NEW_GAME,
    SECTION_ITEMS,
    SECTION_WEAPONS,
    SECTION_ARMOURS,
    SECTION_ACCESSORIES,
    SECTION_ORBS,
    SECTION_TEXT,
};
enum WindowSectionId { SECTION_WINDOW_PICTURES, SECTION_GLYPH_WIDTHS };

constexpr const char* TABLES_FILE = "kernel/kernel.bin";
constexpr int TEXT_BLOCKS_IN_FILE = 18;

// A section may end before its table or go on behind it.
void copy_onto(std::span<uint8_t> table, const KernelSection& section) {
    std::copy_n(section.bytes.begin(), std::min(section.bytes.size(), table.size()), table.begin());
}

template <class Table>
void copy_onto(Table& table, const KernelSection& section) {
    copy_onto({reinterpret_cast<uint8_t*>(&table), sizeof table}, section);
}

void take_new_game(const KernelSection& section) {
    auto lock = app_clock_lock();
    // Nothing else empties the inventories, and the section may end before them.
    save_record.items.fill(INVENTORY_SLOT_EMPTY);
    save_record.orbs.fill(ORB_SLOT_EMPTY);
    copy_onto(save_record_bytes().subspan(offsetof(SaveRecord, characters)), section);
    kernel_character_names = {};
    for (const CharacterRecord& character : std::views::reverse(save_record.characters))  // the first of an id counts
        if (character.id < CHARACTER_COUNT) kernel_character_names[character.id] = character.name;
}

void skip_unknown(const KernelSection& section) { eng_log("ERROR: UNKNOWN KERNEL SECTION %d \n", section.id); }

void take_window_section(const KernelSection& section) {
    switch (section.id) {
    case SECTION_WINDOW_PICTURES: return;  // the menu has its own
    case SECTION_GLYPH_WIDTHS: return copy_onto(menu_glyph_widths, section);
    default: return skip_unknown(section);
    }
}

void take_table_section(const KernelSection& section) {
    switch (section.id) {
    case SECTION_COMMANDS: return copy_onto(kernel_data.commands, section);
    case SECTION_ATTACKS: return copy_onto(kernel_data.attacks, section);
    case SECTION_BATTLE: return copy_onto(kernel_data.battle, section);
    case SECTION_NEW_GAME: return take_new_game(section);
    case SECTION_ITEMS: return copy_onto(kernel_data.items, section);
    case SECTION_WEAPONS: return copy_onto(kernel_data.weapons, section);
    case SECTION_ARMOURS: return copy_onto(kernel_data.armours, section);
    case SECTION_ACCESSORIES: return copy_onto(kernel_data.accessories, section);
    case SECTION_ORBS: return copy_onto(kernel_data.orbs, section);
    case SECTION_TEXT: text_block_add(section.bytes); return;  // "kernel2.bin" has them all, so one without room may go
    default: return skip_unknown(section);
    }
}

void take_new_game_only(const KernelSection& section) {
    if (section.id == SECTION_NEW_GAME) take_new_game(section);
}

// These take the place of whatever texts came with the tables.
bool kernel_load_kernel2(const std::string& path) {
    std::optional<Bytes> file = file_cd_read_lzss(path, TEXT_ARENA_SIZE);
    if (!file) return false;

    text_reset();
    ByteReader reader(*file);
    for (int block = 0; block < TEXT_BLOCKS_IN_FILE; block++) {
        ByteView bytes = reader.bytes(reader.u32());
        if (!reader.ok() || !text_block_add(bytes)) {
            eng_log("ERROR: BAD TEXT BLOCK %d IN %s \n", block, path.c_str());
            return false;
        }
    }
    return true;
}

bool fail_to_load(const std::string& path) {
    eng_report_failure("Failed to load: " + path);
    app_next_mode = MAIN_MODE_QUIT;
    return false;
}

}  // namespace

bool kernel_sections_walk(const std::string& path, const SectionTaker& take) {
    std::optional<Bytes> file = file_cd_read(path);
    if (!file) return false;

    bool sound = true;
    ByteReader reader(*file);
    // A 0 closes the chain, or else the end of the file.
    while (size_t packed_length = reader.has(sizeof(uint16_t)) ? reader.u16() : 0) {
        size_t length = reader.u16();
        KernelSection section{reader.u16(), Bytes(length)};
        ByteView packed = reader.bytes(packed_length);
        if (!reader.ok()) break;
        if (gz_unpack_member(packed, section.bytes) == length) {
            take(section);
        } else {
            eng_log("ERROR: BAD KERNEL SECTION %d IN %s \n", section.id, path.c_str());
            sound = false;
        }
    }
    if (!reader.ok()) eng_log("ERROR: KERNEL FILE %s IS CUT SHORT \n", path.c_str());
    return sound && reader.ok();
}

bool kernel_load() {
    app_clear_battle_request();
    text_reset();
    std::string window = app_paths.data_path + "kernel/window.bin";
    std::string tables = app_paths.data_path + TABLES_FILE;
    std::string texts = app_paths.data_path + "kernel/kernel2.bin";
    if (!kernel_sections_walk(window, take_window_section)) return fail_to_load(window);
    if (!kernel_sections_walk(tables, take_table_section)) return fail_to_load(tables);
    if (!kernel_load_kernel2(texts)) return fail_to_load(texts);
    return true;
}

bool kernel_reload_characters() {
    std::string tables = app_paths.data_path + TABLES_FILE;
    return kernel_sections_walk(tables, take_new_game_only) || fail_to_load(tables);
}

int kernel_record_byte(int kind, int index) {
    constexpr uint8_t NONE = 0xFF;
    if (index < 0) return -1;
    uint8_t condition = NONE;
    if (kind >= TEXT_SPELL && kind <= TEXT_ENEMY_SKILL) {
        int first = FIRST_ATTACK_OF_KIND[kind];
        if (index < std::ssize(kernel_data.attacks) - first) condition = kernel_attack(first + index).effect.condition;
    } else if (kind == TEXT_ITEM && index < std::ssize(kernel_data.items)) {
        condition = kernel_item(index).effect.condition;
    }
    return condition == NONE ? -1 : condition;
}
