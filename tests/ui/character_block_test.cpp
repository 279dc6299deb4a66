#include "ui/character_block.h"

#include <gtest/gtest.h>

#include "state/game_clock.h"
#include "state/party_battle_record.h"
#include "tests/ui/canvas.h"

namespace {

// The palette row of the quad whose corner is there.
int row_at(const Quads& quads, const std::string& corner) {
    for (const std::string& quad : quads)
        if (quad.find(" " + corner + " 14x16 ") != quad.npos) return std::stoi(quad.substr(quad.find("row ") + 4));
    return -1;
}

TEST(CharacterBlock, LowAndDefeatedShowInTheNumbersColours) {
    struct Case {
        int16_t hp, mp;
        std::array<int, 3> inks;  // of HP, its maximum and MP
    };
    const Case cases[] = {{251, 25, {INK_WHITE, INK_WHITE, INK_YELLOW}},
                          {250, 26, {INK_YELLOW, INK_WHITE, INK_WHITE}},
                          {0, 10, {INK_RED, INK_RED, INK_RED}}};
    MenuCanvas canvas(GRAPHICS_MODE_HIGH);
    menu_running = true;
    save_record.party = {NO_CHARACTER, 9, NO_CHARACTER};
    CharacterRecord& record = save_record.characters[6];
    auto inks = [](const Quads& quads) {
        return std::array{row_at(quads, "66,49"), row_at(quads, "123,49"), row_at(quads, "66,71")};
    };
    for (auto [hp, mp, expected] : cases) {
        record.hp = 999;  // a row's block doesn't look here
        PartyBattleRecord& member = party_battle_records[1];
        std::tie(member.hp, member.max_hp, member.mp, member.max_mp) = std::tuple(hp, 1000, mp, 100);
        EXPECT_EQ(inks(canvas.quads([] { menu_member_block(HI, {0, 0}, 1, 0); })), expected) << hp;

        std::tie(record.hp, record.max_hp, record.mp, record.max_mp) = std::tuple(hp, 1000, mp, 100);
        member = {};
        EXPECT_EQ(inks(canvas.quads([] { menu_char_block(HI, {0, 0}, 6, 0); })), expected) << hp;
    }
    EXPECT_EQ(canvas.quads([] { menu_member_block(HI, {0, 0}, 0, 0); }), Quads());
}

TEST(MenuTime, StopsAtAHundredHours) {
    auto split = [](uint32_t time) {
        return std::array{menu_time_hours(time), menu_time_minutes(time), menu_time_seconds(time)};
    };
    EXPECT_EQ(split(12 * 3600 + 34 * 60 + 56), (std::array{12, 34, 56}));
    EXPECT_EQ(split(400'000), (std::array{99, 59, 59}));
}

}  // namespace
