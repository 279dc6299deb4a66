// The betting cards, and what they pay.
#include <gtest/gtest.h>

#include <set>

#include "party/party.h"
#include "state/save_vars.h"
#include "tests/minigames/zandrel/races.h"

namespace {

constexpr size_t PRIZE_BYTE = 0x1C;
constexpr int NO_PRIZE = 0xFF;

TEST(ZandrelCards, ADealHasThreePrizesOnSevenFiveAndThreeCards) {
    const std::set<int> only_for_the_rich = {0, 2, 3, 4, 5, 6, 7, 14, 15, 16, 17};  // in class 2
    for (bool rich : {false, true}) {
        int rich_prizes = 0;
        for (int deal = 0; deal < 50; deal++) {
            const ZanBetting betting = zan_cards_deal(2, rich);
            EXPECT_EQ(std::set(betting.prizes.begin(), betting.prizes.end()).size(), 3u);
            for (int grade = 0; grade < ZAN_PRIZE_GRADES; grade++)
                EXPECT_EQ(std::ranges::count(betting.cards, grade, &ZanCard::grade), 7 - 2 * grade);
            for (int prize : betting.prizes) rich_prizes += only_for_the_rich.contains(prize);
        }
        EXPECT_EQ(rich_prizes > 0, rich);
    }
}

TEST(ZandrelCards, ThreeTicketsAreHeldAtMost) {
    struct Case {
        uint32_t money;
        std::vector<int> chosen;
        std::set<int> held;
    };
    const Case cases[] = {{1000, {4, 7}, {4, 7}},
                          {1000, {4, 7, 4}, {7}},
                          {1000, {1, 2, 3, 9}, {2, 3, 9}},
                          {399, {1, 2}, {1}},
                          {199, {1}, {}}};
    for (const auto& [money, chosen, held] : cases) {
        ZanBetting betting;
        for (int card : chosen) {
            betting.cursor = card;
            zan_ticket_toggle(1, money, betting);
        }
        for (int card = 0; card < ZAN_CARDS; card++)
            EXPECT_EQ(betting.cards[card].wanted == ZanSide::Bought, held.contains(card)) << card;
        EXPECT_EQ(zan_tickets_price(1, betting), 200 * held.size());
    }
}

ZanState bet_on(int card) {
    save_var_bytes(VAR_ZANDREL)[PRIZE_BYTE] = NO_PRIZE;
    ZanState race = sample_race({.short_course = true, .race_class = 3}, 7);
    step(race);
    race.betting.cursor = card;
    step(race, BUTTON_CONFIRM);
    for (int frame = 0; frame < 5000 && race.phase != ZanPhase::Left; frame++)
        step(race, frame % 2 ? +BUTTON_PAUSE : 0);
    EXPECT_EQ(race.phase, ZanPhase::Left);
    return race;
}

TEST(ZandrelCards, OnlyTheCardOfTheFirstTwoWins) {
    party_money_add(10000);
    const uint32_t money = party_money_get();
    const ZanState known = bet_on(0);
    const int winning = zan_card_of_pair(zan_runner_of_place(1, known), zan_runner_of_place(2, known));
    const int code = zan_prize_code(known.betting.prizes[known.betting.cards[winning].grade]);
    for (auto [card, prize] : {std::pair{winning, code}, {(winning + 1) % ZAN_CARDS, NO_PRIZE}}) {
        bet_on(card);
        EXPECT_EQ(save_var_bytes(VAR_ZANDREL)[PRIZE_BYTE], prize);
    }
    EXPECT_EQ(party_money_get(), money - 3 * 500);
}

}  // namespace
