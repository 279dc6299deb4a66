// "battle/scene.bin": four battles to a scene, which share their enemies, attacks and scripts.
#pragma once

#include "party/rewards.h"
#include "state/battle_formation.h"
#include "state/battle_statuses.h"
#include "state/kernel_records.h"

constexpr int SCENE_BATTLES = 4;
constexpr uint16_t NO_ATTACK_ID = 0xFFFF;

using SceneName = std::array<uint8_t, 32>;  // game text

constexpr uint16_t ENEMY_THINKS_WHEN_HUSHED = 0x01;

struct EnemyRecord {
    SceneName name;
    uint8_t level, dexterity, luck, evade;
    uint8_t strength, defence, magic, magic_defence;
    std::array<uint8_t, 8> affinity_ids;  // an element's bit, 32 + a status's bit, or 0xFF
    std::array<uint8_t, 8> affinities;

    // How it shows the attacks that it knows.
    std::array<uint8_t, 16> attack_scripts;
    std::array<uint16_t, 16> attack_ids;
    std::array<int16_t, 16> attack_cameras;

    EnemyItems items;
    std::array<uint16_t, 3> coaxed_attacks;  // it also uses the first when it can't think
    uint16_t flags;
    uint16_t mp;
    uint16_t ap;
    uint16_t whittled_item;
    uint8_t back_blow_eighths;
    uint8_t spare_1;
    uint32_t hp, exp, money;
    Statuses open_statuses;
    uint32_t spare_2;
};

struct BattleScene {
    std::array<uint16_t, SCENE_ENEMY_KINDS> enemy_ids;
    uint16_t spare;
    std::array<SceneSetup, SCENE_BATTLES> setups;
    std::array<CameraPlacements, SCENE_BATTLES> cameras;
    std::array<FormationEntries, SCENE_BATTLES> formations;
    std::array<EnemyRecord, SCENE_ENEMY_KINDS> enemies;
    std::array<AttackRecord, SCENE_ATTACK_COUNT> attacks;
    std::array<uint16_t, SCENE_ATTACK_COUNT> attack_ids;
    std::array<SceneName, SCENE_ATTACK_COUNT> attack_names;
    std::array<uint8_t, 512> formation_scripts;
    std::array<uint8_t, 4096> enemy_scripts;
};

static_assert(sizeof(EnemyRecord) == 184 && offsetof(EnemyRecord, attack_scripts) == 0x38);
static_assert(offsetof(EnemyRecord, items) == 0x88 && offsetof(EnemyRecord, hp) == 0xA4);
static_assert(offsetof(BattleScene, enemies) == 0x298 && offsetof(BattleScene, attack_ids) == 0x840);
static_assert(sizeof(BattleScene) == 7808 && offsetof(BattleScene, enemy_scripts) == 0xE80);

inline BattleScene btl_scene{};  // of the battle under way

int btl_scene_block_find(int scene);

// Fills `btl_scene` and `btl_formation`, as the battle's options change them. A scene that is missing or damaged is
// reported to the player here, and the next main mode becomes QUIT.
bool btl_scene_read(int battle_id);

// The attack's place among the scene's, or SCENE_ATTACK_COUNT.
int btl_scene_attack_index(int attack_id);

// Null for a row without an enemy.
const EnemyRecord* btl_enemy_record(int row);

// The layouts that differ for the rules.
BattleLayout btl_layout_class();
bool btl_layout_near();  // the party has a front and a back row
