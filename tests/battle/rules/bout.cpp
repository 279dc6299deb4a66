#include "tests/battle/rules/bout.h"

#include "battle/rules/resolve.h"
#include "battle/rules/setup.h"
#include "engine/config.h"
#include "party/orbs.h"
#include "sample/formats/gzip.h"
#include "state/text.h"

namespace {

constexpr int BATTLE_TEXT_BLOCK = 16, BATTLE_TEXT_COUNT = 128;
constexpr int SECTIONS = 16;

int positions_before = 0;

int sum_of_positions() { return std::accumulate(btl_random.positions.begin(), btl_random.positions.end(), 0); }

AttackRecord plain_attack(uint8_t formula, uint8_t power) {
    return {.accuracy = 255,
            .impact_effect = 0xFF,
            .camera_single = 0xFFFF,
            .camera_several = 0xFFFF,
            .effect = {.target_flags = ONE_FOE,
                       .presentation = NO_ACTION_ID,
                       .formula = formula,
                       .power = power,
                       .status_change = 0xFF,
                       .added_effect = 0xFF,
                       .special_flags = 0xFFFF}};
}

// Battle text n is the one glyph n.
void number_the_texts() {
    text_reset();
    sample::Writer block;
    for (int id = 0; id < BATTLE_TEXT_COUNT; id++) block.u16(2 * BATTLE_TEXT_COUNT + 2 * id);
    for (int id = 0; id < BATTLE_TEXT_COUNT; id++) block.u8(id).u8(TEXT_END);
    for (int number = 0; number <= BATTLE_TEXT_BLOCK; number++) text_block_add(block.bytes);
}

void make_kernel() {
    kernel_data = {};
    kernel_data.commands.fill({.target_flags = 0xFF, .camera_single = 0xFFFF, .camera_several = 0xFFFF});
    for (int command : {COMMAND_STUDY, COMMAND_HURL, COMMAND_COAX})
        kernel_data.commands[command].target_flags = ONE_FOE;
    for (int command : {COMMAND_SCATTER, COMMAND_SWEEP, COMMAND_REAP})
        kernel_data.commands[command].target_flags = 0x17;
    kernel_data.attacks.fill(plain_attack(0x26, 5));
    kernel_data.attacks[TEST_SPELL].mp_cost = 4;
    kernel_data.items.fill({.effect = plain_attack(0x26, 5).effect});
    kernel_data.weapons.fill({.target_flags = ONE_FOE | TARGET_SHORT_RANGE,
                              .formula = 0x11,
                              .attack = 32,
                              .status_bit = 0xFF,
                              .ap_growth = 1,
                              .accuracy = 100,
                              .camera = 0xFFFF,
                              .stat_ids = {0xFF, 0xFF, 0xFF, 0xFF},
                              .special_flags = 0xFFFF});
    kernel_data.armours.fill({.defence_kind = 0xFF, .status_bit = 0xFF, .stat_ids = {0xFF, 0xFF, 0xFF, 0xFF}});
    kernel_data.accessories.fill({.stat_ids = {0xFF, 0xFF}, .defence_kind = 0xFF, .auto_status_kind = 0xFF});
    kernel_data.orbs[0] = {.ap_levels = {0xFFFF, 0xFFFF, 0xFFFF, 0xFFFF},
                           .stat_row = 0xFF,
                           .kind_byte = ORB_KIND_MAGIC,
                           .data = {TEST_SPELL, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF}};

    BattleTables& tables = kernel_data.battle;
    for (GrowthRecord& growth : tables.growth) {
        growth.limit_ids.fill(0xFF);
        growth.limit_ids[0] = FIRST_LIMIT;
        growth.kill_thresholds.fill(0xFFFF);
        growth.use_thresholds.fill({0xFFFF, 0xFFFF});
        growth.limit_rates.fill(300);
    }
    tables.curves[0].fill({.gradient = 200});
    tables.character_scripts.fill(0xFF);
    tables.scene_block_index.fill(0xFF);
    tables.scene_block_index[0] = 0;
    std::iota(tables.magic_layout.begin(), tables.magic_layout.begin() + 24, 0);
    std::fill(tables.magic_layout.begin() + 24, tables.magic_layout.end(), 0x60);
    Bout::draws(MIDDLE_DRAW);
    number_the_texts();
}

void make_party() {
    save_record = {.party = {0, 1, 2}, .money = 1000, .battle_speed = 128};
    save_record.items.fill(INVENTORY_SLOT_EMPTY);
    save_record.orbs.fill(ORB_SLOT_EMPTY);
    for (uint8_t id = 0; CharacterRecord & character : save_record.characters) {
        character = {.id = id++,
                     .level = 10,
                     .limit_level = 1,
                     .accessory = NO_ACCESSORY,
                     .flags = CHARACTER_FRONT_ROW,
                     .learned_limits = 1,
                     .hp = 1000,
                     .base_max_hp = 1000,
                     .mp = 100,
                     .base_max_mp = 100};
        character.base_stats.fill(32);
        character.weapon_orbs.fill(ORB_SLOT_EMPTY);
        character.armour_orbs.fill(ORB_SLOT_EMPTY);
        character.weapon_orbs[0] = orb_slot(0, 0);
    }
}

EnemyRecord plain_enemy() {
    EnemyRecord enemy{.level = 10,
                      .strength = 32,
                      .magic = 32,
                      .flags = 0xFFFF,
                      .mp = 100,
                      .ap = 3,
                      .whittled_item = NO_ITEM,
                      .back_blow_eighths = 16,
                      .hp = 5000,
                      .exp = 20,
                      .money = 50,
                      .open_statuses = 0xFFFFFFFF};
    enemy.affinity_ids.fill(0xFF);
    enemy.attack_ids.fill(NO_ATTACK_ID);
    enemy.attack_cameras.fill(-1);
    enemy.items.rates.fill(0xFF);
    enemy.coaxed_attacks = {FOE_ATTACK, NO_ATTACK_ID, NO_ATTACK_ID};
    enemy.attack_ids[0] = FOE_ATTACK;
    enemy.attack_scripts[0] = 3;
    return enemy;
}

// The first owner's block follows the owners' table, and each section has 48 bytes of its own.
void put_section(std::span<uint8_t> area, int section, const Bytes& code) {
    constexpr int BLOCK = 8, SECTION_SIZE = 48;
    ASSERT_LE(code.size(), SECTION_SIZE);
    int offset = 2 * SECTIONS + section * SECTION_SIZE;
    std::ranges::copy(sample::Writer().u16(BLOCK).bytes, area.begin());
    std::ranges::copy(sample::Writer().u16(offset).bytes, area.begin() + BLOCK + 2 * section);
    std::ranges::copy(code, area.begin() + BLOCK + offset);
}

}  // namespace

Bout::Bout() {
    make_kernel();
    make_party();
    btl_kept_hp_forget();
    btl_entry_flags = 0;  // the last bout's
    app_paths.data_path = folder / "";
    driver.choose = [](int) { return Turn{}; };

    scene.enemy_ids = {70, 71, 72};
    scene.enemies.fill(plain_enemy());
    scene.setups.fill({.follow_on = NO_BATTLE,
                       .escape_count = 1,
                       .candidates = {NO_BATTLE, NO_BATTLE, NO_BATTLE, NO_BATTLE},
                       .flags = SETUP_ESCAPE_POSSIBLE | SETUP_CHEER | SETUP_FIRST_STRIKE_POSSIBLE});
    for (FormationEntries& formation : scene.formations) {
        formation.fill({.enemy = NO_ENEMY});
        formation[0] = {.enemy = 70, .z = -1700, .flags = 0x1D};
        formation[1] = {.enemy = 71, .z = -1700, .flags = 0x1D};
    }
    scene.attacks[0] = plain_attack(0x16, 5);
    scene.attack_ids.fill(NO_ATTACK_ID);
    scene.attack_ids[0] = FOE_ATTACK;
    scene.formation_scripts.fill(0xFF);
    scene.enemy_scripts.fill(0xFF);
}

void Bout::write_scene() const {
    sample::Writer block;
    block.u32(1).append(sample::encode_gzip({reinterpret_cast<const uint8_t*>(&scene), sizeof scene}));
    write_file(folder / "battle/scene.bin", block.fill(8192 - block.size()).bytes);
}

void Bout::start(uint16_t options) {
    write_scene();
    driver.begin(0, options);
    ASSERT_TRUE(driver.run_until([] { return btl_phase == BTL_PHASE_AFTER_ACTION; }));
}

void Bout::act(int actor, int command, int sub_id, RowMask targets, Priority priority) {
    btl_result_lists_clear();
    positions_before = sum_of_positions();
    btl_action_list_add(actor, priority, command, sub_id, targets);
    btl_action_resolve_step(PRIORITY_COUNT);
    btl_phase = BTL_PHASE_ACTION;
}

void Bout::give(int row, Statuses statuses) {
    btl_record(row).status |= statuses;
    settle();
}

void Bout::script(int section, const Bytes& code) { put_section(scene.enemy_scripts, section, code); }
void Bout::formation_script(int section, const Bytes& code) { put_section(scene.formation_scripts, section, code); }

int Bout::draws_taken() { return (sum_of_positions() - positions_before) & 0xFF; }

std::vector<int> Bout::numbers() {
    std::vector<int> numbers;
    for (const EffectEntry& entry : std::span(btl_results.effects).first(btl_results.effect_count))
        if (entry.damage != NO_DAMAGE_RESULT) numbers.push_back(btl_results.damages[entry.damage].number);
    return numbers;
}

std::vector<int> Bout::targets() {
    std::vector<int> rows;
    for (const EffectEntry& entry : std::span(btl_results.effects).first(btl_results.effect_count))
        if (entry.target != NO_ACTOR) rows.push_back(entry.target);
    return rows;
}

std::vector<int> Bout::messages() const {
    std::vector<int> ids;
    for (const Shown& each : driver.shown)
        if (each.entry.kind == RESULT_MESSAGE) ids.push_back(text_name(TEXT_BATTLE_MESSAGE, each.entry.message, 0)[0]);
    return ids;
}
