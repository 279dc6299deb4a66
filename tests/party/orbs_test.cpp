// What orbs do for their wearer: {orbs, slots => stats, commands, lists}.
#include "party/orbs.h"

#include <gtest/gtest.h>

#include "party/inventory.h"
#include "party/levels.h"
#include "party/limits.h"
#include "party/party.h"
#include "party/rewards.h"
#include "state/battle_deeds.h"
#include "state/battle_words.h"
#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

using Ints = std::vector<int>;

// An orb for a test to wear: it is entered in the kernel under `id`, or under a free one. Levels are 100 AP apart.
struct Worn {
    int kind_byte;
    Ints data{};
    int level = 1;
    int id = -1;
    int stat_row = 0xFF;
};
using Outfit = std::vector<Worn>;

Worn magic(Ints spells, int level = 1) { return {ORB_KIND_MAGIC, spells, level}; }
Worn command(Ints commands, int level = 1) { return {ORB_KIND_COMMAND, commands, level}; }
Worn summon(int number, int level = 1) { return {ORB_KIND_SUMMON, {56 + number}, level}; }
Worn support(int effect, int level = 1) { return {0x25, {effect, 10, 20, 30, 40, 50}, level}; }
Worn percent(int subject, int amount) { return {0x20, {subject, amount}}; }
const Worn ALL_MAGIC = {ORB_KIND_MAGIC_ALL}, ALL_SUMMONS = {ORB_KIND_SUMMON_ALL},
           ALL_COMMANDS = {ORB_KIND_COMMANDS_ALL};
const Worn BOOST = {ORB_KIND_BOOST, {}, 2};

struct Orbs : testing::Test {
    CharacterRecord& member = save_record.characters[0];
    PartyBattleRecord& record = party_battle_records[0];
    int next_id = 100;

    Orbs() {
        save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
        save_record.orbs.fill(ORB_SLOT_EMPTY);
        kernel_data.weapons[0] = {
            .attack = 20, .status_bit = 0xFF, .ap_growth = 1, .slot_kinds = {6, 7, 2, 3, 3, 2, 5, 5}};
        kernel_data.armours[0] = {.defence = 10, .magic_defence = 7, .status_bit = 0xFF, .slot_kinds = {6, 7}};
        for (int id = 0; id < 96; id++) kernel_data.attacks[id].mp_cost = 20 + id;
        for (int spell = 0; spell < 54; spell++) kernel_data.battle.magic_layout[spell] = spell / 18 << 5 | spell % 18;
    }

    OrbSlot enter(const Worn& worn) {
        int id = worn.id >= 0 ? worn.id : 100 + next_id++ % 150;
        OrbRecord& orb =
            kernel_data.orbs[id] = {{1, 2, 3, 4}, uint8_t(worn.stat_row), {8, 0, 1}, 2, uint8_t(worn.kind_byte)};
        orb.data.fill(0xFF);
        std::ranges::copy(worn.data, orb.data.begin());
        return orb_slot(id, 100 * (worn.level - 1));
    }

    void wear(const Outfit& on_weapon, const Outfit& on_armour = {}, int row = 0) {
        CharacterRecord& wearer = save_record.characters[save_record.party[row] = row];
        wearer = {.base_stats = {50, 40, 30, 20, 10, 200}, .accessory = NO_ACCESSORY, .hp = 1000, .base_max_hp = 1000};
        wearer.mp = wearer.base_max_mp = 600;
        wearer.weapon_orbs.fill(ORB_SLOT_EMPTY);
        wearer.armour_orbs.fill(ORB_SLOT_EMPTY);
        for (size_t slot = 0; slot < on_weapon.size(); slot++) wearer.weapon_orbs[slot] = enter(on_weapon[slot]);
        for (size_t slot = 0; slot < on_armour.size(); slot++) wearer.armour_orbs[slot] = enter(on_armour[slot]);
        party_recompute_all();
    }

    // Up to the last place that is taken; -1 for an empty one.
    static Ints ids_of(const auto& list) {
        Ints ids;
        for (const auto& entry : list) ids.push_back(entry.id == NO_ABILITY ? -1 : entry.id);
        while (!ids.empty() && ids.back() < 0) ids.pop_back();
        return ids;
    }
    Ints spells() const { return ids_of(std::span(record.abilities).first(SPELL_COUNT)); }
    const PartyAbility& ability(int attack) const {
        return attack < SPELL_COUNT ? *std::ranges::find(record.abilities, attack, &PartyAbility::id)
                                    : record.abilities[attack];
    }
};

TEST_F(Orbs, ChangeTheNumbers) {
    const Worn swap = {0x00, {0x62}};
    // Attack, defence, magic attack, magic defence, luck, max HP, max MP, experience rate, cover
    const std::pair<Outfit, Ints> cases[] = {
        {{}, {70, 50, 30, 20, 200, 1000, 600, 0, 0}},
        {{{.kind_byte = 15, .stat_row = 2}}, {66, 48, 34, 22, 200, 900, 660, 0, 0}},
        {{percent(0, 50), percent(6, 50), percent(7, 10), percent(5, 90)}, {105, 51, 30, 20, 255, 1000, 600, 0, 0}},
        {{percent(8, 80), percent(8, 80), percent(9, 90)}, {70, 50, 30, 20, 200, 2000, 999, 0, 0}},
        {{percent(8, 50), swap}, {70, 50, 30, 20, 200, 600, 1500, 0, 0}},
        {{{0x40, {10, 24, 40}, 4}, percent(11, 60), percent(12, 9)}, {70, 50, 30, 20, 200, 1000, 600, 32, 60}},
        {{{0x20, {8, 50}, 1, ORB_COUNTER_BLOW}}, {70, 50, 30, 20, 200, 1000, 600, 0, 0}},
    };
    for (const auto& [outfit, numbers] : cases) {
        wear(outfit);
        EXPECT_EQ((Ints{record.attack, record.defence, record.magic_attack, record.magic_defence, record.stats[5],
                        record.max_hp, record.max_mp, record.exp_rate, record.cover_chance}),
                  numbers);
        EXPECT_EQ(std::tuple(member.max_hp, member.hp), std::tuple(numbers[5], std::min(1000, numbers[5])));
    }
}

TEST_F(Orbs, PlaceTheCommands) {
    const Worn duet = {ORB_KIND_UPGRADE, {21}}, delve = {ORB_KIND_UPGRADE, {23}};
    const std::tuple<Outfit, Ints, int> cases[] = {
        {{}, {1, -1, -1, 4}, 1},
        {{command({5})}, {1, 5, -1, 4}, 1},
        {{command({6}), magic({0}), command({9}), summon(1)}, {1, 2, 3, 4, 6, 9}, 2},
        {{command({5, 17}), command({5, 17}, 3)}, {1, 17, -1, 4}, 1},
        {{magic({0}), duet, {ORB_KIND_UPGRADE, {22}}, delve, delve}, {1, 21, 22, 23}, 1},
        {{ALL_COMMANDS, {ORB_KIND_SKILLS}}, {1, 5, 6, 4, 7, 9, 10, 11, 12, 13}, 3},
        {{{0x12, {25, 27}, 1}}, {25, -1, -1, 4}, 1},
        {{{0x12, {25, 27}, 3}, BOOST}, {24, -1, -1, 4}, 1},
        {{{0x12, {24, 26}, 2}, BOOST}, {26, -1, -1, 4}, 1},
        {{command({200}), command({})}, {1, -1, -1, 4}, 1},
    };
    for (const auto& [outfit, commands, columns] : cases) {
        wear(outfit);
        EXPECT_EQ(ids_of(record.commands), commands);
        EXPECT_EQ(record.command_columns, columns);
    }
}

TEST_F(Orbs, SpellsKeepTheirColumnsAndFollowTheSetting) {
    const std::pair<int, Ints> cases[] = {{0, {-1, 4, -1, 18, -1, 20, -1, -1, 53}},
                                          {2, {18, -1, 20, -1, -1, 53, -1, 4}},
                                          {7, {-1, -1, 53, 18, -1, 20, -1, 4}}};
    for (const auto& [setting, list] : cases) {
        save_record.options = setting << 10;
        wear({magic({20, 4, 54, 7}, 3), magic({53, 18}, 2)});
        EXPECT_EQ(spells(), list) << setting;
    }
}

TEST_F(Orbs, SupportsWorkOnTheLinkedAbility) {
    struct Case {
        Outfit outfit;
        int attack;
        Ints entry;  // cost, level, volleys and their uses, flags
    };
    const Case cases[] = {
        {{support(0x51, 3), magic({5}), BOOST}, 5, {25, 5, 0, 0, 0}},
        {{magic({5, 6}), support(0x51), magic({6})}, 6, {26, 0, 0, 0, 0}},  // beyond the linked orb's level
        {{support(0x51), support(0x51), magic({5}), BOOST, support(0x51), magic({5})}, 5, {25, 2, 0, 0, 0}},
        {{magic({5}), support(0x58, 4), support(0x58, 4), ALL_MAGIC}, 5, {38, 0, 0, 0, 5 << 5}},
        {{summon(2, 3), support(0x5A), support(0x63, 2), summon(2)}, 58, {78, 4, 1, 2, SUPPORT_DRAIN_HP}},
        {{ALL_SUMMONS, support(0x63, 2), support(0x5C), ALL_SUMMONS}, 71, {91, 255, 1, 0, SUPPORT_ADDED_BLOW}},
        {{ALL_MAGIC, support(0x63, 2), support(0x59), ALL_MAGIC}, 25, {45, 0, 1, 0, SUPPORT_DRAIN_MP}},
    };
    for (const Case& test : cases) {
        wear(test.outfit);
        const PartyAbility& entry = ability(test.attack);
        EXPECT_EQ((Ints{entry.cost, entry.uses, entry.link_count, entry.link_uses, entry.flags}), test.entry)
            << &test - cases;
    }

    wear({command({5, 17}, 2), support(0x5D), command({6}), BOOST});
    EXPECT_EQ(
        (Ints{record.commands[1].id, record.commands[1].flags, record.commands[1].level, record.commands[2].flags}),
        (Ints{17, SUPPORT_PILFER, 2, 0}));
}

TEST_F(Orbs, SupportsMakeReactions) {
    const std::pair<Outfit, Ints> cases[] = {
        {{support(0x57, 2), magic({1, 2, 0xFF, 4}, 3)}, {1, 2, 20}},
        {{support(0x56), summon(3), ALL_COMMANDS, support(0x57)}, {4, 59, 10, 2, 253, 10}},
        {{support(0x55), ALL_MAGIC, ALL_SUMMONS, support(0x55)}, {7, 254, 10, 7, 255, 10}},
        {{support(0x54), command({8, 7}, 2), command({8}), support(0x55)}, {8, 8, 10, 8, 7, 10}},
        {{support(0x54), magic({1}), command({7}), support(0x54)}, {}},
        {{{0x20, {0, 30, 60}, 2, ORB_COUNTER_BLOW}}, {9, 9, 60}},
    };
    for (const auto& [outfit, expected] : cases) {
        wear(outfit);
        Ints found;
        for (SupportReaction reaction : record.support_reactions)
            if (reaction.code) found.insert(found.end(), {reaction.code, reaction.target, reaction.value});
        EXPECT_EQ(found, expected);
    }
}

TEST_F(Orbs, ElementsAndStatusesGoToWeaponOrArmour) {
    wear({support(0x5E), magic({}), magic({}), support(0x5F)}, {support(0x5E, 4), magic({})});
    EXPECT_EQ(std::tuple(record.attack_elements, record.attack_statuses, record.guard_statuses),
              std::tuple(4, 0x10008u, 0u));
    EXPECT_EQ(record.guard_elements, (std::array<uint16_t, 3>{0, 0, 4}));
    wear({}, {magic({}), support(0x5F)});
    EXPECT_EQ(std::tuple(record.attack_statuses, record.guard_statuses), std::tuple(0u, 0x10008u));
}

TEST_F(Orbs, ChangeThePartysRates) {
    const Worn fewer = {0x41, {1, 20}, 1, ORB_FEWER_BATTLES}, more = {0x41, {1, 90}}, money = {0x41, {0, 8}, 3};
    const Worn first = {0x21, {3, 20, 40, 60, 80, 100}, 5, ORB_FIRST_STRIKE}, lure = {0x21, {2, 30}};
    struct Case {
        std::array<Outfit, 3> rows;
        Ints rates;  // money, encounters, special, first strike
    };
    const Case cases[] = {
        {{}, {16, 16, 0, 16}},
        {{{{fewer}, {money}, {lure}}}, {24, 2, 30, 16}},
        {{{{more, lure}, {more, lure}, {more}}}, {16, 32, 32, 16}},  // 286 would wrap to 30
        {{{{first}, {first}, {first}}}, {16, 16, 0, 85 + 128}},      // and 271 to 15
        {{{{first}, {}, {}}}, {16, 16, 0, 85}},
    };
    for (const Case& test : cases) {
        for (int row = 0; row < PARTY_ROWS; row++) wear(test.rows[row], {}, row);
        const PartyRates& rates = btl_party_rates;
        EXPECT_EQ((Ints{rates.money, rates.encounter, rates.special, rates.preemptive}), test.rates);
    }

    save_var_set(VAR_BATTLE_FLAGS, 0x40);
    wear({{0x00, {12}}});
    EXPECT_EQ(save_var(VAR_BATTLE_FLAGS), 0xC0);
    wear({});
    EXPECT_EQ(save_var(VAR_BATTLE_FLAGS), 0x40);
}

TEST_F(Orbs, GrowAndLeaveAYoungOneWhenMastered) {
    kernel_data.weapons[0].ap_growth = 2;
    wear({magic({}, 1), magic({}, 4), {ORB_KIND_SKILLS, {}, 1, ORB_ENEMY_SKILLS}}, {magic({})});
    CharacterRecord before = member;
    btl_member_orbs_gain_ap(0, 0x10000 + 60);
    EXPECT_EQ(orb_slot_ap(member.weapon_orbs[0]), 120u);
    EXPECT_TRUE(orb_slot_mastered(member.weapon_orbs[1]));
    EXPECT_EQ(member.weapon_orbs[2], before.weapon_orbs[2]);
    EXPECT_EQ(member.armour_orbs, before.armour_orbs);  // its growth is 0
    EXPECT_EQ(btl_orb_growth_masks[0], 0b11);

    kernel_data.armours[0].ap_growth = 9;
    btl_member_orbs_gain_ap(0, 100);
    EXPECT_EQ(btl_orb_growth_masks[0], 0x101);
    EXPECT_EQ(std::tuple(save_record.orbs[0], save_record.orbs[1]),
              std::tuple(orb_slot(orb_slot_id(member.weapon_orbs[1]), 0), ORB_SLOT_EMPTY));
}

TEST_F(Orbs, SkillsAreLearnedByEverySkillOrb) {
    wear({magic({})});
    EXPECT_EQ(orb_skills_of(member), 0u);
    wear({magic({}), {ORB_KIND_SKILLS}}, {{ORB_KIND_SKILLS}});
    lvl_skills_learn(member, ORB_SKILLS_WORN | 0x800002);
    party_recompute_all();
    EXPECT_EQ(orb_skills_of(member), ORB_SKILLS_WORN | 0x800002);
    EXPECT_EQ((Ints{int(orb_slot_ap(member.weapon_orbs[0])), int(orb_slot_ap(member.armour_orbs[0])), ability(72).id,
                    ability(73).id, ability(95).id, ability(95).cost}),
              (Ints{0, 0x800002, NO_ABILITY, 1, 23, 115}));
}

TEST_F(Orbs, AreDescribed) {
    using enum OrbDetailKind;
    // Level, AP to go, and the first two pairs
    const std::tuple<Worn, OrbDetailKind, Ints> cases[] = {
        {magic({7, 8}, 1), Magic, {1, 100, 7, 1, 8, 0}},
        {command({5, 17}, 2), Command, {2, 100, 5, 0, 17, 1}},
        {summon(3, 5), Summon, {5, 0, 3, 5, 255, 0}},
        {{0x20, {8, 10, 20}, 2}, Percentage, {2, 100, 8, 20, 255, 0}},
        {support(0x55, 3), Support, {3, 100, 0x55, 30, 255, 0}},
        {ALL_MAGIC, AllMagic, {0, 0, 255, 0, 255, 0}},
    };
    for (const auto& [worn, kind, numbers] : cases) {
        OrbDetail detail = orb_describe(enter(worn));
        EXPECT_EQ(detail.kind, kind);
        const auto& shown = detail.shown;
        EXPECT_EQ(
            (Ints{detail.level, int(detail.ap_to_next), shown[0].value, shown[0].lit, shown[1].value, shown[1].lit}),
            numbers);
    }
}

TEST_F(Orbs, TheLimitLevelChoosesTheTechniques) {
    kernel_data.battle.growth[0].limit_ids = {128, 129, 0xFF, 131, 0xFF, 5};
    wear({});
    for (auto [level, ids] :
         {std::pair{1, Ints{0, 1, NO_LIMIT}}, {2, {3, NO_LIMIT, NO_LIMIT}}, {0, Ints(3, NO_LIMIT)}}) {
        member.limit_level = level;
        party_limits_rebuild();
        EXPECT_EQ(Ints(record.limits.ids.begin(), record.limits.ids.end()), ids);
        EXPECT_EQ(record.limits.records[0].effect.presentation, level ? ids[0] : 0xFF);
    }
}

TEST_F(Orbs, ALimitEndsWithTheAbilityThatShowsItsSecondHalf) {
    constexpr int RICOCHET = 79, FALL = 77, SPELL = 20, ABILITY = 126;
    kernel_data.battle.growth[0].limit_ids = {130, 133};
    kernel_data.attacks[ABILITY].effect.presentation = RICOCHET;
    kernel_data.attacks[SPELL].effect.presentation = FALL;  // a spell's programs are others
    member.limit_level = 1;
    party_limits_rebuild();
    const ActionEffect &found = record.limits.records[0].effect, &missing = record.limits.records[1].effect;
    EXPECT_EQ((Ints{found.added_effect, found.added_effect_parameter, missing.added_effect}),
              (Ints{THEN_THE_OTHERS, ABILITY, 0xFF}));
}

TEST_F(Orbs, ABattleIsWrittenBack) {
    kernel_data.battle.growth[0].limit_ids.fill(0xFF);
    kernel_data.battle.growth[0].limit_ids[4] = 130;
    btl_rewards.ap = 7;
    btl_party_write_back({{{0, 7777, 5, 200, 0xFF}, {}, {9, 40, 6, 100, 0x20}}}, true);
    const CharacterRecord& guest = save_record.characters[6];
    EXPECT_EQ(
        (Ints{member.hp, member.mp, member.status, member.limit_gauge, member.limit_level, member.learned_limits}),
        (Ints{1, 5, 0x30, 0, 4, 1 << 4}));
    EXPECT_EQ((Ints{guest.hp, guest.status, guest.limit_gauge, guest.limit_level}), (Ints{40, 0x20, 100, 0}));
    EXPECT_EQ(save_var(VAR_AP_TOTAL), 7u);
}

}  // namespace
