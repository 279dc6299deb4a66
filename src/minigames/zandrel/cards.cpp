#include "minigames/zandrel/cards.h"

#include <algorithm>
#include <vector>

#include "engine/random.h"

namespace {

constexpr uint32_t TICKET_PRICE_OF_CLASS[] = {100, 200, 300, 500};
constexpr int PRIZE_CODES[] = {0, 1, 2, 3, 8, 10, 11, 9, 12, 13, 19, 20, 21, 22, 4, 5, 6, 7, 14, 15, 17, 18, 23, 16};
constexpr int SWING_SPEED = 2;

enum : int { RICH_ONLY = 1, SPECIAL = 2, BOTH = RICH_ONLY | SPECIAL };
struct Offer {
    int prize;
    int flags = 0;
};

// clang-format off
const std::vector<Offer> OFFERS_OF_CLASS[] = {
    {{23, SPECIAL}, {8, SPECIAL}, {21}, {22}, {20, SPECIAL}, {11, SPECIAL}, {12}, {13}, {20, SPECIAL}},

    {{8}, {10}, {20}, {18, SPECIAL}, {8}, {23}, {21}, {22}, {23}, {11, SPECIAL}, {12}, {13}, {9, SPECIAL}, {5, BOTH},
     {23}},

    {{8}, {10}, {14, RICH_ONLY}, {15, RICH_ONLY}, {12}, {16, RICH_ONLY}, {1, SPECIAL}, {5, BOTH}, {11}, {12}, {13},
     {9, SPECIAL}, {23}, {8}, {0, BOTH}, {9, SPECIAL}, {20}, {12}, {4, BOTH}, {6, BOTH}},

    {{18, RICH_ONLY}, {10}, {9, SPECIAL}, {1, SPECIAL}, {5, BOTH}, {6, BOTH}, {14, RICH_ONLY}, {15, RICH_ONLY}, {11},
     {15, RICH_ONLY}, {20}, {16}, {17, BOTH}, {18}, {0, BOTH}, {14}, {4, BOTH}, {9, SPECIAL}, {7, BOTH},
     {16, RICH_ONLY}, {3, BOTH}, {2, BOTH}},
};
// clang-format on

// Three different ones, of which one at most is special. That one comes last.
std::array<int, ZAN_PRIZE_GRADES> draw_prizes(const std::vector<Offer>& offers, bool rich) {
    std::array<int, ZAN_PRIZE_GRADES> prizes = {-1, -1, -1};
    std::optional<int> special;
    for (size_t count = 0; count < prizes.size();) {
        const auto [prize, flags] = offers[eng_rand() % offers.size()];
        if (std::ranges::count(prizes, prize) || (special && (flags & SPECIAL))) continue;
        // Also one that the player isn't offered shuts the other special ones out.
        if (flags & SPECIAL) special = prize;
        if (rich || !(flags & RICH_ONLY)) prizes[count++] = prize;
    }
    std::ranges::sort(prizes);
    if (const auto found = std::ranges::find(prizes, special); found != prizes.end()) std::swap(*found, prizes.back());
    return prizes;
}

// Goes on round the tickets to the first that holds this, and stays where it was if none does.
bool turn_to_ticket(std::optional<int> card, ZanBetting& betting) {
    for (int tried = 0; tried < ZAN_TICKETS; tried++) {
        betting.last_ticket = (betting.last_ticket + 1) % ZAN_TICKETS;
        if (betting.tickets[betting.last_ticket] == card) return true;
    }
    return false;
}

void give_back_last_ticket(ZanBetting& betting) {
    const int card = *std::exchange(betting.tickets[betting.last_ticket], std::nullopt);
    betting.cards[card].wanted = ZanSide::OnOffer;
}

}  // namespace

int zan_card_of_pair(int runner, int other) {
    constexpr int FIRST_CARD_OF[] = {0, 5, 9, 12, 14};
    const auto [low, high] = std::minmax(runner, other);
    return FIRST_CARD_OF[low] + high - low - 1;
}

int zan_prize_code(int prize) { return PRIZE_CODES[prize]; }

void zan_shuffle(int exchanges, std::span<int> values) {
    while (exchanges-- > 0) {
        int& first = values[eng_rand() % values.size()];
        std::swap(first, values[eng_rand() % values.size()]);
    }
}

ZanBetting zan_cards_deal(int race_class, bool rich) {
    ZanBetting betting = {.prizes = draw_prizes(OFFERS_OF_CLASS[race_class], rich)};
    std::array<int, ZAN_CARDS> grades = {0, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 1, 2, 2, 2};
    zan_shuffle(100, grades);
    for (int card = 0; card < ZAN_CARDS; card++) betting.cards[card].grade = grades[card];
    return betting;
}

void zan_cards_animate(ZanBetting& betting) {
    for (ZanCard& card : betting.cards) {
        if (card.swing == 0) card.face = card.wanted;
        card.swing =
            std::min(card.swing + (card.face == card.wanted ? SWING_SPEED : -SWING_SPEED), ZanCard::FULL_SWING);
    }
}

uint32_t zan_tickets_price(int race_class, const ZanBetting& betting) {
    return TICKET_PRICE_OF_CLASS[race_class] *
           uint32_t(ZAN_TICKETS - std::ranges::count(betting.tickets, std::optional<int>()));
}

void zan_ticket_toggle(int race_class, uint32_t money, ZanBetting& betting) {
    if (turn_to_ticket(betting.cursor, betting)) return give_back_last_ticket(betting);
    if (!turn_to_ticket(std::nullopt, betting)) {
        betting.last_ticket = (betting.last_ticket + 1) % ZAN_TICKETS;
        give_back_last_ticket(betting);
    }
    betting.tickets[betting.last_ticket] = betting.cursor;
    betting.cards[betting.cursor].wanted = ZanSide::Bought;
    if (money < zan_tickets_price(race_class, betting)) give_back_last_ticket(betting);
}
