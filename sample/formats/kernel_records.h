// Encoder of the tables in "kernel.bin". Zero is a trap in many of their fields, so a record starts out harmless.
#pragma once

#include "sample/formats/ai_script.h"
#include "sample/formats/kernel.h"

namespace sample {

constexpr int NONE = 0xFF;
constexpr int NEVER = 0xFFFF;
constexpr int EVERYBODY = 0x7FF;  // as a mask of characters

struct Command {
    int menu_type = 0;
    int targets = 0;
    int camera = 0xFFFF;
};

// What an attack or an item does.
struct Effect {
    int targets = 0;
    int presentation = 0;
    int formula = 0;
    int power = 0;
    int condition = NONE;
    int status_change = NONE;
    int added_effect = NONE;
    int added_effect_parameter = 0;
    int32_t statuses = 0;
    int elements = 0;
    int special_flags = 0xFFFF;  // a clear bit switches its feature on
};

struct Attack {
    int accuracy = 255;
    int impact_effect = NONE;
    int hurt_reaction = 0;
    int mp_cost = 0;
    int impact_presentation = 0xFFFF;
    int camera = 0xFFFF;
    int camera_for_several = camera;
    Effect effect;
};

struct Item {
    int camera = 0xFFFF;
    int restrictions = 0;
    Effect effect;
};

struct StatBonus {
    int stat = NONE;
    int amount = 0;
};

using SlotKinds = std::array<uint8_t, 8>;

struct Weapon {
    int targets = 0x23;
    int formula = 0x11;
    int attack = 0;
    int status_bit = NONE;
    int ap_growth = 1;
    int critical_bonus = 0;
    int accuracy = 100;
    int model = 0;  // among those of its bearer
    int camera = 0xFFFF;
    int characters = 0;
    int elements = 0;
    StatBonus bonus;
    SlotKinds slots{};
    std::array<int, 3> impact_presentations{};  // hit, critical, miss
    int impact_effect = 0;
    int restrictions = 0;
};

struct Armour {
    int defence_kind = NONE;
    int defence = 0;
    int magic_defence = 0;
    int evade = 0;
    int magic_evade = 0;
    int status_bit = NONE;
    SlotKinds slots{};
    int ap_growth = 1;
    int characters = 0;
    int elements = 0;
    StatBonus bonus;
    int restrictions = 0;
};

struct Accessory {
    StatBonus bonus;
    int defence_kind = NONE;
    int auto_status_kind = NONE;
    int elements = 0;
    uint32_t statuses = 0;
    int characters = 0;
    int restrictions = 0;
};

struct Orb {
    std::array<int, 4> ap_levels = {NEVER, NEVER, NEVER, NEVER};  // in hundreds
    int stat_row = NONE;
    int statuses = 0;
    int element = NONE;
    int kind = 0x0F;  // does nothing
    std::array<uint8_t, 6> data = {NONE, NONE, NONE, NONE, NONE, NONE};
};

struct Growth {
    std::array<uint8_t, 9> curves{};  // the six stats, HP, MP, experience
    int join_rule = 0;
    std::array<uint8_t, 12> limits = {NONE, NONE, NONE, NONE, NONE, NONE, NONE, NONE, NONE, NONE, NONE, NONE};
    std::array<int, 2> kill_thresholds = {NEVER, NEVER};
    std::array<int, 6> use_thresholds = {NEVER, NEVER, NEVER, NEVER, NEVER, NEVER};
    std::array<int, 4> limit_rates = {140, 320, 430, 500};
};

// The same in all eight bands of levels.
struct Curve {
    int gradient = 1;
    int base = 0;
};

struct Character {
    std::string name;
    int level = 1;
    std::array<uint8_t, 6> stats{};
    int hp = 0;
    int mp = 0;
    int exp = 0;
    int exp_to_next = 0;
    int weapon = 0;
    int armour = 0;
    int accessory = NONE;
    int flags = 0xFF;
    int limit_level = 1;
    int learned_limits = 0;
    std::vector<uint32_t> weapon_orbs, armour_orbs;  // id + 256 * AP
};

struct Stock {
    int id;
    int count;
};

struct NewGame {
    std::array<Character, 9> characters;
    std::array<uint8_t, 3> party = {0, NONE, NONE};
    std::vector<Stock> items;
    std::vector<uint32_t> orbs;
    int money = 0;
};

struct Kernel {
    std::array<Command, 32> commands;
    std::array<Attack, 256> attacks;
    std::array<Growth, 9> growth;
    std::array<uint8_t, 12> stat_gains{}, hp_gains{}, mp_gains{};
    std::array<Curve, 64> curves;
    std::vector<AiMind> character_minds = std::vector<AiMind>(16);
    std::array<uint8_t, 54> magic_layout{};  // 32 x the spell's group + its place there
    std::vector<uint8_t> first_scene_of_block = {0};
    NewGame new_game;
    std::array<Item, 128> items;
    std::array<Weapon, 128> weapons;
    std::array<Armour, 32> armours;
    std::array<Accessory, 32> accessories;
    std::array<Orb, 256> orbs;
    TextBlocks texts;
};

Bytes encode_attack(const Attack& attack);   // 28 bytes; the battle's scenes hold the same records
Bytes encode_new_game(const NewGame& game);  // 2,860 bytes: a saved game from its characters to its money

// Sections 0-8, in that order.
std::vector<KernelSection> kernel_sections(const Kernel& kernel);

}  // namespace sample
