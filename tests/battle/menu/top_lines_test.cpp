#include "battle/menu/top_lines.h"

#include "battle/menu/texts.h"
#include "state/kernel.h"
#include "tests/battle/driver/driver.h"
#include "tests/battle/menu/desk.h"
#include "ui/status_names.h"
#include "ui/text.h"

namespace {

GameText name(TextKind kind, int id) { return text_name(kind, id, TEXT_SET_NAMES); }
GameText description(TextKind kind, int id) { return text_name(kind, id, TEXT_SET_DESCRIPTIONS); }

TEST(TopLines, AnActionsNameShowsOnceAndWaitsForAMessage) {
    ASSERT_TRUE(load_sample_new_game());
    bmenu_show_action_name(COMMAND_HURL, 130);
    bmenu_set_info_text(54);
    for (int frame = 0; frame < 2; frame++) EXPECT_EQ(bmenu_top_line_take(), name(TEXT_BATTLE_MESSAGE, 54));
    bmenu_set_info_text(-1);
    EXPECT_EQ(bmenu_top_line_take(), name(TEXT_WEAPON, 2));
    EXPECT_EQ(bmenu_top_line_take(), std::nullopt);

    for (auto [tens, words] : {std::pair{0, "0 cn"}, {12300, "123000 cn"}, {int16_t(60000), "600000 cn"}}) {
        bmenu_show_action_name(COMMAND_SCATTER, tens);
        EXPECT_EQ(bmenu_top_line_take(), text_from_ascii(words));
    }
}

TEST(TopLines, TheCaptionFollowsTheCursor) {
    ASSERT_TRUE(load_sample_new_game());
    const std::pair<const char*, GameText> cases[] = {
        {"d", description(TEXT_COMMAND, COMMAND_MAGIC)},
        {"l", description(TEXT_COMMAND, COMMAND_CHANGE_ROW)},
        {"uA d", description(TEXT_ITEM, 3)},
        {"uA ddd", {TEXT_END}},
        {"rA r", description(TEXT_ENEMY_SKILL, 1)},
        {"A", name(TEXT_ENEMY, 0)},
        {"dA A", text_from_ascii("Tobrik")},
        {"dA A W", name(TEXT_BATTLE_MESSAGE, 5)},
        {"dA A W l", name(TEXT_BATTLE_MESSAGE, 6)},
    };
    for (const auto& [keys, caption] : cases) {
        Desk desk;
        desk.ready(1);
        desk.keys(keys);
        EXPECT_EQ(bmenu_caption(), caption) << keys;
    }
}

TEST(TopLines, TheSamplesTextsFitTheirColumns) {
    ASSERT_TRUE(load_sample_new_game());
    const struct {
        TextKind kind;
        int first, last;
        int room;  // at 640x480
    } columns[] = {{TEXT_COMMAND, 1, 4, 102},  {TEXT_COMMAND, 5, 13, 88},      {TEXT_COMMAND, 14, 15, 62},
                   {TEXT_COMMAND, 17, 19, 88}, {TEXT_COMMAND, 20, 27, 102},    {TEXT_SPELL, 0, 53, 152},
                   {TEXT_SUMMON, 0, 15, 360},  {TEXT_ENEMY_SKILL, 0, 23, 188}, {TEXT_ITEM, 0, 319, 236},
                   {TEXT_LIMIT, 0, 55, 250}};
    constexpr int CAPTION_ROOM = 624, ROOM_BEFORE_MARKER = 106;
    for (auto [kind, first, last, room] : columns) {
        for (int id = first; id <= last; id++) {
            const bool marked = kind == TEXT_SPELL && kernel_attack(id).effect.target_flags & TARGET_ONE_OR_ALL;
            EXPECT_LE(win_text_width(HI, name(kind, id)), marked ? ROOM_BEFORE_MARKER : room) << kind << ' ' << id;
            EXPECT_LE(win_text_width(HI, description(kind, id)), CAPTION_ROOM) << kind << ' ' << id;
        }
    }
    for (auto words : BMENU_TEXTS.handicaps) EXPECT_LE(win_text_width(HI, text_from_ascii(words)), 460) << words;
    for (auto words : STATUS_NAMES) EXPECT_LE(win_text_width(HI, text_from_ascii(words)), 170) << words;
}

}  // namespace
