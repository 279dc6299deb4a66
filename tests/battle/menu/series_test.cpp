#include "battle/menu/series.h"

#include "battle/menu/party_rows.h"
#include "battle/rules/host.h"
#include "battle/rules/prompts.h"
#include "engine/input.h"
#include "party/orbs.h"
#include "state/kernel.h"
#include "state/save_vars.h"
#include "tests/battle/menu/desk.h"

namespace {

constexpr size_t TABLE_SIZE = 128 * 21;

void spin(Desk& desk, int steps) {
    btl_host.open_prompt(PROMPT_SERIES);
    desk.keys(". A A");
    desk.steps(1, BUTTON_CONFIRM);
    desk.steps(steps - 1);
    desk.keys("A A A");
    btl_host.series_bout_apply();
}

TEST(Series, ThePlayTimeChoosesTheSetAndTheStopTheCell) {
    save_record.play_time = 128 + 5;
    Desk desk;
    std::vector<uint32_t> table(TABLE_SIZE);
    for (size_t i = 0; i < table.size(); i++) table[i] = SERIES_NO_HANDICAP << 24 | i;
    btl_host.series_table(table);

    spin(desk, 12);  // comes to rest at 16: the second cell
    EXPECT_EQ(save_var(VAR_SERIES_SCORE), 5 * 21 + 7);
    EXPECT_EQ(save_var(VAR_SERIES_STATE), 0);
    EXPECT_EQ(desk.sounds, std::vector({467, 483}));
    EXPECT_EQ(btlmenu_window_selector, FOCUS_NONE);
    spin(desk, 20);
    EXPECT_EQ(save_var(VAR_SERIES_SCORE), (5 * 21 + 7) + (5 * 21 + 14 + 1));

    btl_host.open_prompt(PROMPT_SERIES);
    desk.ready(0);
    desk.keys("A r A");
    EXPECT_EQ(save_var(VAR_SERIES_STATE), 3);
    EXPECT_TRUE(bmenu_is_open(BMWIN_SERIES_PROMPT));
    EXPECT_TRUE(bmenu_is_closed(BMWIN_COMMAND));
}

TEST(Series, AShortTableIsNoneAndTheBoutsHaveAnEnd) {
    Desk desk;
    btl_host.series_table(std::vector<uint32_t>(TABLE_SIZE - 1, 1000));
    for (int bout = 0; bout < 12; bout++) spin(desk, 12);
    EXPECT_EQ(save_var(VAR_SERIES_SCORE), 0);
}

// What a handicap can change.
struct Member {
    int level = 8, hp = 100, mp = 20, max_hp = 200, max_mp = 40, speed = 21, accessory = 1;
    int attack = 30, defence = 20, aim = 101;
    int orbs = 0b11111, flags = 0;

    bool operator==(const Member&) const = default;
};

// In the order of their handicaps.
constexpr uint8_t ORB_KINDS[] = {ORB_KIND_MAGIC, ORB_KIND_SUMMON, ORB_KIND_SUPPORT, ORB_KIND_BONUS, ORB_KIND_COMMAND};

Member after(const std::vector<int>& handicaps) {
    Desk desk(GRAPHICS_MODE_HIGH, {NO_CHARACTER, 4, NO_CHARACTER});
    CharacterRecord& character = save_record.characters[4];
    character = {.id = 4,
                 .level = 8,
                 .base_stats = {30, 20, 0, 0, 21},
                 .accessory = 1,
                 .hp = 100,
                 .base_max_hp = 200,
                 .mp = 20,
                 .base_max_mp = 40};
    character.weapon_orbs.fill(ORB_SLOT_EMPTY);
    character.armour_orbs.fill(ORB_SLOT_EMPTY);
    auto orb = [&](int i) -> OrbSlot& { return (i % 2 ? character.weapon_orbs : character.armour_orbs)[i]; };
    for (int i = 0; i < std::ssize(ORB_KINDS); i++) {
        kernel_data.orbs[20 + i].kind_byte = ORB_KINDS[i];
        orb(i) = orb_slot(20 + i, 0);
    }
    kernel_data.weapons[0].accuracy = 101;
    save_record.play_time = 2 * 3600;

    for (int code : handicaps) {
        btl_host.series_table(std::vector<uint32_t>(TABLE_SIZE, code << 24));
        spin(desk, 12);
    }
    const PartyBattleRecord& member = party_battle_records[1];
    EXPECT_EQ(btlmenu_rolling.rows[1].hp.shown, member.hp * 256);
    int orbs = 0;
    for (int i = 0; i < std::ssize(ORB_KINDS); i++) orbs |= (orb(i) != ORB_SLOT_EMPTY) << i;
    return {character.level,        character.hp,  character.mp,
            member.max_hp,          member.max_mp, character.base_stats[4],
            character.accessory,    member.attack, member.defence,
            member.weapon.accuracy, orbs,          series_handicap_flags};
}

TEST(Series, HandicapsChangeTheMember) {
    const std::pair<std::vector<int>, Member> cases[] = {
        {{0}, {.orbs = 0b11110}},
        {{1}, {.orbs = 0b11101}},
        {{2}, {.orbs = 0b11011}},
        {{3}, {.orbs = 0b10111}},
        {{4}, {.orbs = 0b01111}},
        {{5}, {.orbs = 0}},
        {{6}, {.accessory = 0xFF}},
        {{7, 12}, {.flags = 0x22}},
        {{8, 9, 11}, {.attack = 15, .defence = 10, .aim = 50}},
        {{9, 9}, {.attack = 7}},
        {{10, 22}, {.speed = 10}},
        {{13}, {.flags = 0x04}},
        {{13, 14}, {.flags = 0x08}},
        {{15}, {.hp = 40}},
        {{15, 15}, {.hp = 1}},
        {{16}, {.level = 3}},
        {{17}, {.level = 1}},
        {{18}, {.max_hp = 100}},
        {{19}, {.max_mp = 20}},
        {{20}, {.max_hp = 100, .max_mp = 20}},
        {{21}, {.mp = 0}},
        {{23}, {.flags = 0x10}},
        {{200}, {}},
    };
    for (const auto& [handicaps, member] : cases)
        EXPECT_EQ(after(handicaps), member) << testing::PrintToString(handicaps);
}

}  // namespace
