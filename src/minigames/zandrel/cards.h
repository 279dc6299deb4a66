// The fifteen betting cards, one for each pair of birds, and the three tickets that can be held on them.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>

constexpr int ZAN_CARD_COLUMNS = 5, ZAN_CARD_ROWS = 3, ZAN_CARDS = ZAN_CARD_COLUMNS * ZAN_CARD_ROWS;
constexpr int ZAN_TICKETS = 3, ZAN_PRIZE_GRADES = 3;

enum class ZanSide { Bought, OnOffer };

struct ZanCard {
    static constexpr int FULL_SWING = 16;
    ZanSide face = ZanSide::Bought;     // the one that is seen
    ZanSide wanted = ZanSide::OnOffer;  // it turns until it lies that way
    int swing = 0;                      // half of its width; 0 is edge on
    int grade = 0;                      // which of the three prizes it hides
};

struct ZanBetting {
    std::array<ZanCard, ZAN_CARDS> cards;  // row by row
    std::array<int, ZAN_PRIZE_GRADES> prizes = {};
    bool prizes_shown = false;
    std::array<std::optional<int>, ZAN_TICKETS> tickets;  // their cards
    int last_ticket = 0;                                  // they are used in rotation
    int cursor = 0;
    int idle_frames = 0;  // the cursor blinks by these
    int turntable = 0;    // on which the selected bird is shown
};

int zan_card_of_pair(int runner, int other);
int zan_prize_code(int prize);  // what the scripts know it by

ZanBetting zan_cards_deal(int race_class, bool rich);
void zan_cards_animate(ZanBetting& betting);

// Buys the card under the cursor, or gives it back. A fourth takes the place of another; one too dear is refused.
void zan_ticket_toggle(int race_class, uint32_t money, ZanBetting& betting);
uint32_t zan_tickets_price(int race_class, const ZanBetting& betting);

void zan_shuffle(int exchanges, std::span<int> values);
