// What a member's orbs add up to while btl_member_stats_recompute runs. For the files of this folder.
#pragma once

#include <vector>

#include "party/orbs.h"
#include "state/party_battle_record.h"

// What a percentage orb can name, after the six stats.
enum Percentage : int {
    PERCENT_ATTACK = STAT_COUNT,
    PERCENT_DEFENCE,
    PERCENT_MAX_HP,
    PERCENT_MAX_MP,
    PERCENT_EXPERIENCE,  // really sixteenths
    PERCENT_COVER,
    PERCENT_COUNT,
};

// What a rate orb can name.
enum Rate : int { RATE_MONEY, RATE_MORE_BATTLES, RATE_SPECIAL, RATE_FIRST_STRIKE, RATE_COUNT };
constexpr int MOST_FIRST_STRIKE = 85;

struct CommandWork {
    uint8_t id, level = 0, flags = 0;
};

// Of the magic command, and of the summon command.
enum class ListState { Absent, Present, Upgraded };

struct StatWork {
    PartyBattleRecord& record;  // the orbs fill its abilities at once, each at its own attack id

    std::array<int, PERCENT_COUNT> percent{};
    std::array<int, STAT_COUNT> flat{};
    std::array<int, RATE_COUNT> rates{};
    int encounter_lower = 0;
    bool first_strike_max = false;

    std::vector<CommandWork> commands{};  // in the order in which they came
    ListState magic = ListState::Absent, summons = ListState::Absent;
    size_t reaction_count = 0;
};

// orb_effects.cpp
void btl_orb_apply(StatWork& work, OrbSlot word);
void orb_reaction_add(StatWork& work, SupportReaction reaction);
void orb_boost_after(StatWork& work, OrbSlot word);  // once the commands are placed

// orb_links.cpp
enum class OrbSide { Weapon, Armour };
void orb_pairs_link(StatWork& work, const OrbSlotKinds& kinds, const EquipmentOrbs& orbs, OrbSide side);

// command_lists.cpp
CommandWork* cmd_work_find(StatWork& work, int id);
CommandWork* cmd_work_add(StatWork& work, int id);  // null without room, and for an id that is no command
void cmd_slot_set(StatWork& work, int id, int slot);
void cmd_list_build(StatWork& work);
void ability_entry_set(StatWork& work, int attack);  // a spell, a summon or an enemy skill
void ability_magic_order(PartyBattleRecord& record);
