// The rewards screen, opened as the end of a battle opens it.
#include "party/rewards.h"

#include "menu/rewards_screen.h"
#include "party/inventory.h"
#include "sample/content/kernel/kernel.h"
#include "state/modes.h"
#include "tests/road/menu_steps.h"

namespace {

constexpr int PARTY_OF_THREE = 1;
constexpr uint32_t MONEY_BEFORE = 1480, MONEY_WON = 300;

void win_battle(bool spoils) {
    btl_rewards_reset();
    btl_rewards.exp = 700;
    btl_rewards.ap = 12;
    btl_rewards.money = MONEY_WON;
    for (int row = 0; row < PARTY_ROWS; row++) lvl_member_gain_exp(*save_party_member(row), btl_rewards.exp, row);
    if (spoils) {
        btl_rewards.spoils[0] = {sample::ITEM_SALVE, 2};
        btl_rewards.spoils[2] = {sample::ITEM_DEWDROP, 1};
        btl_rewards.spoils[3] = {SPOIL_FIRST_ORB + sample::ORB_SPRING, 1};
        btl_rewards.rows[0].new_limits = 1;
        btl_orb_growth_masks[0] = 0b11;
        inv_orb_news_push(sample::ORB_WINTER);
    }
    app_transition_code = TRANSITION_REWARDS;
    btl_return_mode = MAIN_MODE_FIELD;
    app_leave_module(MAIN_MODE_BATTLE, MAIN_MODE_MENU_DIRECT, *eng_context_get());
}

Road& to_rewards(Road& road, bool spoils) {
    continue_game(road, PARTY_OF_THREE).then([=] { win_battle(spoils); });
    return road.until([] { return rewards_screen.slide == REWARDS_SLIDE_HOME; });
}

bool spoils_shown() { return rewards_screen.phase == RewardsPhase::Spoils; }
int count_of(int item) { return inventory_slot_count(inv_item_find(inventory_slot(item, 0))); }
int spring_orbs() { return std::ranges::count(save_record.orbs, orb_slot(sample::ORB_SPRING, 0)); }

class RewardsPictures : public testing::TestWithParam<GraphicsMode> {};
INSTANTIATE_TEST_SUITE_P(Rewards, RewardsPictures, testing::Values(GRAPHICS_MODE_HIGH, GRAPHICS_MODE_LOW));

TEST_P(RewardsPictures, NoticesComeInTurnAndOnlyKeptSpoilsAreAdded) {
    Road road(GetParam());
    auto picture = [&](const char* name) -> Road& { return road.picture(picture_name(name, GetParam())); };
    auto notices = [] { return rewards_screen.members[0]; };

    to_rewards(road, true).press(Confirm).frames(60);
    picture("rewards-orbs").check([=] { return notices().orb.next == 1 && notices().limit.frames_left == 0; });
    road.frames(80).check([=] { return notices().orb.next == 2 && notices().limit.frames_left == 0; });
    road.until([=] { return notices().limit.frames_left > 0; }).check([] { return btl_orb_growth_masks[0] == 0; });
    picture("rewards-limit").until([=] { return notices().level_up_frames > 0; });
    picture("rewards-level").press(Confirm).frames(6);
    picture("rewards-changing").until(spoils_shown);

    road.press(Down).press(Confirm, 2).press(Down).check([] { return rewards_screen.cursor == 3; }).press(Confirm);
    picture("rewards-spoils").press(Down, 2).press(Confirm);
    until_back_in_field(road).then([] {
        EXPECT_EQ(count_of(sample::ITEM_SALVE), 5);
        EXPECT_EQ(count_of(sample::ITEM_DEWDROP), 3);
        EXPECT_EQ(spring_orbs(), 0);
    });
    road.play();
}

TEST(Rewards, WithoutSpoilsTheMoneyCountsOneAFrame) {
    Road road;
    to_rewards(road, false).press(Confirm, 2).until(spoils_shown).frames(100).picture("rewards-money-hi");
    road.then([] { EXPECT_NEAR(save_record.money, MONEY_BEFORE + 102, 2); }).press(Pause);
    until_back_in_field(road).check([] { return save_record.money == MONEY_BEFORE + MONEY_WON; }).play();
}

TEST(Rewards, EverythingIsAddedOnceAlsoWhenEveryFrameIsLate) {
    for (int prompt_frames : {0, 1}) {  // so that the last step is once a frame's first and once its second
        Road road(GRAPHICS_MODE_LOW);
        to_rewards(road, true).press(Confirm, 2).until(spoils_shown).press(Confirm, 2).frames(1 + prompt_frames);
        road.until([] {
            clock_sleep_ms(40);
            return !menu_running;
        });
        until_back_in_field(road).then([] {
            EXPECT_EQ(save_record.money, MONEY_BEFORE + MONEY_WON);
            EXPECT_EQ(count_of(sample::ITEM_SALVE), 7);
            EXPECT_EQ(spring_orbs(), 1);
        });
        road.play();
    }
}

}  // namespace
