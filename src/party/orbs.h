// What an orb is, how it grows, and what the menus say of it. What it gives its wearer is in stat_work.h.
#pragma once

#include "state/kernel_records.h"

enum OrbKind : int {
    ORB_KIND_BONUS,
    ORB_KIND_RATE,
    ORB_KIND_ATTACK,   // takes the place of the attack command
    ORB_KIND_UPGRADE,  // two spells, summons or items a turn
    ORB_KIND_BOOST,    // lets everything take a whole side
    ORB_KIND_SUPPORT,  // works on the orb that it is linked to
    ORB_KIND_COMMAND,
    ORB_KIND_SKILLS,  // its AP are a bit for each enemy skill learned
    ORB_KIND_COMMANDS_ALL,
    ORB_KIND_MAGIC,
    ORB_KIND_MAGIC_ALL,
    ORB_KIND_SUMMON,
    ORB_KIND_SUMMON_ALL,
};

// The sub-types of the first three kinds and of supports.
enum OrbSubType : int {
    ORB_SUB_FLAG = 0,
    ORB_SUB_COMMAND = 1,
    ORB_SUB_AMOUNT = 2,  // data[level]
    ORB_SUB_LEVEL = 3,
    ORB_SUB_BEST_AMOUNT = 4,  // the last one given up to data[level]
};

// data[0] of a flag orb.
enum : uint8_t { ORB_GIVES_LORE = 12, ORB_GIVES_SWAP = 0x62 };

// data[0] of a support.
enum OrbSupport : uint8_t {
    ORB_SUPPORT_SPREAD = 0x51,
    ORB_SUPPORT_COMMAND_COUNTER = 0x54,
    ORB_SUPPORT_MAGIC_COUNTER = 0x55,
    ORB_SUPPORT_OPENING = 0x56,
    ORB_SUPPORT_LAST_WORD = 0x57,
    ORB_SUPPORT_STRENGTHEN = 0x58,
    ORB_SUPPORT_DRAIN_MP = 0x59,
    ORB_SUPPORT_DRAIN_HP = 0x5A,
    ORB_SUPPORT_ADDED_BLOW = 0x5C,
    ORB_SUPPORT_PILFER = 0x5D,
    ORB_SUPPORT_ELEMENT = 0x5E,
    ORB_SUPPORT_STATUS = 0x5F,
    ORB_SUPPORT_VOLLEY = 0x63,
    ORB_SUPPORT_SPARE = 0x64,  // described, but without effect
};

// Orbs that the rules know by their ids.
enum : int {
    ORB_FEWER_BATTLES = 7,
    ORB_FIRST_STRIKE = 10,
    ORB_LONG_REACH = 11,
    ORB_COUNTER_BLOW = 13,
    ORB_ENEMY_SKILLS = 44,
    ORB_ALL_COMMANDS = 48,  // the three master orbs
    ORB_ALL_SPELLS = 73,
    ORB_ALL_SUMMONS = 90,
};

constexpr int ORB_TOP_LEVEL = 5;
constexpr uint8_t ORB_NO_DATA = 0xFF;

// An orb word with its record looked up.
struct Orb {
    int id;
    uint32_t ap;
    const OrbRecord& record;
    int kind, sub_type;
    int level, level_max;
};
Orb orb_of(OrbSlot word);

// The first of data[from] down to data[to] that is given, or `none`.
int orb_best_data(const Orb& orb, int from, int to, int none = ORB_NO_DATA);

// What wearing it does to the six stats, and in percent to the maxima of HP and MP.
using OrbStatRow = std::array<int16_t, STAT_COUNT + 2>;
OrbStatRow orb_stat_row(const Orb& orb);

// Whether orbs can give that command a number of uses on a whole side.
bool orb_can_spread(int command);

// Only the low 16 bits of `ap` count. Notes in btl_orb_growth_masks which orbs gained a level.
void btl_member_orbs_gain_ap(int row, uint32_t ap);

// The enemy skills on the character's orbs, with ORB_SKILLS_WORN; 0 without an orb that can learn them.
constexpr uint32_t ORB_SKILLS_WORN = 0x80000000;
uint32_t orb_skills_of(const CharacterRecord& character);
void lvl_skills_learn(CharacterRecord& character, uint32_t skills);

// Which description a menu is to show.
enum class OrbDetailKind {
    None,
    Magic,
    Summon,
    Command,
    Percentage,
    AllCommands,
    AllMagic,
    AllSummons,
    Skills,
    BestRate,
    Rate,
    Boost,
    BestPercentage = 13,
    Upgrade,
    Support,
    OtherSupport,
    Flag,
    Knack,
    Attack,
};

struct OrbDetail {
    OrbDetailKind kind = OrbDetailKind::None;
    int level = 0, level_max = 0;  // 0 for the kinds that don't grow
    uint32_t ap_to_next = 0;
    OrbStatRow stat_row_values{};

    // For spells and commands: an id, and whether it is in use. Otherwise what the orb acts on, and by how much.
    struct Shown {
        int value = ORB_NO_DATA, lit = 0;
    };
    std::array<Shown, ORB_TOP_LEVEL> shown;
};
OrbDetail orb_describe(OrbSlot word);
