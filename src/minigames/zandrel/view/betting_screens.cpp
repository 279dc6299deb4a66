// The betting screen and the results: cards on the left, the prizes below them, and the birds on the right.
#include "minigames/zandrel/names.h"
#include "minigames/zandrel/phases.h"
#include "minigames/zandrel/view/screens.h"
#include "party/party.h"

namespace {

constexpr float BACKDROP_DEPTH = 0.99f, PANEL_DEPTH = 0.98f, BANNER_DEPTH = 0.9755f, TRIM_DEPTH = 0.97f;
constexpr float WORD_DEPTH = 0.96f, CARD_DEPTH = 0.5f, PRIZE_DEPTH = 0.49f, ICON_DEPTH = 0.222f;

constexpr ZanScreenItem FRAME_ITEMS[] = {
    {ZAN_BACKDROP, {0, 0, ZAN_WIDTH, ZAN_HEIGHT}, BACKDROP_DEPTH},
    {ZAN_PANEL, {6, 165, 172, 65}, PANEL_DEPTH},
    {ZAN_PANEL, {186, 39, 128, 191}, PANEL_DEPTH},
};
constexpr ZanScreenItem BETTING_ITEMS[] = {
    {ZAN_BANNER, {6, 3, 232, 34}, BANNER_DEPTH},
    {ZAN_STAGE, {192, 105, 116, 102}, BANNER_DEPTH},
    {ZAN_SOLID_TRIM, {192, 105, 20, 11}, TRIM_DEPTH},
    {ZAN_SOLID_TRIM, {288, 105, 20, 11}, TRIM_DEPTH},
};
constexpr ZanScreenItem RESULTS_ITEMS[] = {
    {ZAN_RESULTS_BANNER, {6, 3, 172, 34}, BANNER_DEPTH},
    {ZAN_TRIM, {186, 49, 128, 26}, 0.9655f},
};

// The words' picture has 16 lines of 128 x 8. These are their numbers there, and their places here.
struct Word {
    int line;
    WinPoint place;
};
constexpr Word BETTING_WORDS[] = {{0, {193, 47}}, {1, {193, 70}}, {2, {193, 92}}, {3, {193, 218}}, {5, {8, 154}}};
constexpr Word BETTERS_KEYS = {4, {8, 145}}, RIDERS_KEYS = {14, {8, 145}};
constexpr Word LARGE_BETTING_WORD = {6, {244, 16}};
constexpr Word RESULTS_WORD = {7, {8, 150}};
constexpr int FIRST_PLACE_LINE = 8;
constexpr int Y_OF_PLACE[ZAN_RUNNERS] = {56, 89, 120, 149, 179, 209};

void draw_items(std::span<const ZanScreenItem> items, const ZanScreen& screen) {
    for (const ZanScreenItem& item : items) zan_sprite_draw(item, screen);
}

void draw_word(ZanSlot slot, const Word& word, const ZanScreen& screen) {
    zan_sprite_draw({slot, {word.place, {128, 8}}, WORD_DEPTH, zan_cell(0, float(word.line) / 16, 1, 1.0f / 16)},
                    screen);
}

void draw_portrait(int runner, WinPoint place, const ZanScreen& screen) {
    const float unit = (zan_large_pictures() ? 2.0f : 1.0f) / 256;
    zan_sprite_draw(
        {ZAN_FIGURES, {place, {20, 24}}, ICON_DEPTH, zan_cell(float(20 * runner) * unit, 0, 20 * unit, 24 * unit)},
        screen);
}

// A turning card is narrower, and slants: one way with one side up, and the other way with the other.
void draw_card_picture(ZanSlot slot, TexRect picture, float depth, int number, const ZanCard& card, uint32_t colour,
                       const ZanScreen& screen) {
    const int x = 23 + 34 * (number % ZAN_CARD_COLUMNS), y = 41 + 34 * (number / ZAN_CARD_COLUMNS);
    const Reservation quad =
        zan_sprite_draw({slot, {x - card.swing, y, 2 * card.swing, 34}, depth, picture}, screen, colour);
    if (!quad) return;
    const int skew = (ZanCard::FULL_SWING / 4 - card.swing / 4) * (card.face == ZanSide::Bought ? 1 : -1);
    const float pixels = zan_on_screen({0, 0, 0, skew}).height;
    for (int corner = 0; corner < 4; corner++) quad.vertices[corner].y += corner < 2 ? -pixels : pixels;  // left, right
}

void draw_cards(const ZanBetting& betting, bool with_cursor, const ZanScreen& screen) {
    for (int number = 0; number < ZAN_CARDS; number++) {
        const ZanCard& card = betting.cards[number];
        const bool dimmed = with_cursor && number == betting.cursor && !(betting.idle_frames & 8);
        const uint32_t colour = dimmed ? 0xA0A0A0 : COLOUR_WHITE;
        draw_card_picture(card.face == ZanSide::Bought ? ZAN_CARDS_BOUGHT : ZAN_CARDS_ON_OFFER,
                          zan_cell(float(number % 4) / 4, float(number / 4) / 4, 0.25f, 0.25f), CARD_DEPTH, number,
                          card, colour, screen);
        if (betting.prizes_shown)
            draw_card_picture(ZAN_PRIZES, zan_cell(0, float(34 * card.grade) / 128, 1, 34.0f / 128), PRIZE_DEPTH,
                              number, card, colour, screen);
        // The software driver can't dim a picture, so it lights the card up instead. Only it has this slot.
        if (dimmed && card.swing == ZanCard::FULL_SWING)
            zan_quad_flat(ZAN_CARD_SHADOWS,
                          {9 + 34 * (number % ZAN_CARD_COLUMNS), 43 + 34 * (number / ZAN_CARD_COLUMNS), 27, 29},
                          0x80404040, 0.004f, screen);
    }
}

void zan_draw_ticket_pairs(const ZanBetting& betting, const ZanScreen& screen) {
    for (int grade = 0; grade < ZAN_PRIZE_GRADES; grade++) {
        zan_draw_game_text(zan_prize_label(betting.prizes[grade]), {37, 172 + 20 * grade});
        zan_sprite_draw(
            {ZAN_PRIZE_MARKS, {15, 169 + 21 * grade, 16, 16}, WORD_DEPTH, zan_cell(float(grade) / 4, 0, 0.25f, 1)},
            screen);
    }
}

}  // namespace

void zan_draw_betting(const ZanState& race, const ZanScreen& screen) {
    draw_items(FRAME_ITEMS, screen);
    draw_items(BETTING_ITEMS, screen);
    const ZanSlot words = zan_large_pictures() ? ZAN_LARGE_WORDS : ZAN_WORDS;
    for (const Word& word : BETTING_WORDS) draw_word(words, word, screen);
    draw_word(words, race.entry.player_rides ? RIDERS_KEYS : BETTERS_KEYS, screen);
    draw_word(ZAN_LARGE_WORDS, LARGE_BETTING_WORD, screen);
    draw_cards(race.betting, !race.entry.player_rides, screen);
    zan_draw_ticket_pairs(race.betting, screen);

    const ZanRunner& runner = race.runners[race.selected_runner];
    draw_portrait(race.selected_runner, {286, 181}, screen);
    zan_draw_number(party_money_get() - zan_tickets_price(race.entry.race_class, race.betting), {276, 214}, screen);
    zan_draw_number(std::max(runner.abilities.dash_speed / 34, 0), {284, 43}, screen);
    zan_draw_number(runner.stamina / 10, {284, 66}, screen);
    zan_draw_game_text(runner.name, {240, 88});
}

void zan_draw_results(const ZanState& race, const ZanScreen& screen) {
    draw_items(FRAME_ITEMS, screen);
    draw_items(RESULTS_ITEMS, screen);
    draw_word(ZAN_WORDS, RESULTS_WORD, screen);
    draw_cards(race.betting, true, screen);
    zan_draw_ticket_pairs(race.betting, screen);

    for (int place = 1; int y : Y_OF_PLACE) {
        const int runner = zan_runner_of_place(place, race);
        if (place <= 2) draw_portrait(runner, {183 + 30 * place, 10}, screen);
        draw_word(ZAN_WORDS, {FIRST_PLACE_LINE + place++ - 1, {192, y + 2}}, screen);
        zan_draw_game_text(race.runners[runner].name, {220, y});
        zan_sprite_draw({ZAN_BIRD_MARKS, {298, y, 16, 16}, WORD_DEPTH, zan_cell(float(runner) / 8, 0, 0.125f, 1)},
                        screen);
    }
}
