// What the choice of the party shows.
#include "menu/screens/formation.h"
#include "menu/screens/limit_gauge.h"
#include "menu/screens/slot_row.h"
#include "menu/screens/texts.h"
#include "state/text.h"
#include "ui/character_block.h"
#include "ui/text.h"
#include "ui/window.h"

namespace {

// Not const, because at() is a non-const method that hands out a writable reference.
FormationScreen& screen = formation_screen;

constexpr Area MESSAGE_BAR = {0, 0, 640, 51}, TITLE_BOX = {476, 0, 164, 51};
constexpr Area PARTY_WINDOW = {{0, 51, 307, 429}, {0, 26, 153, 214}};
constexpr Area CHARACTER_BOX = {{307, 51, 333, 120}, {153, 26, 167, 60}};
constexpr Area RESERVE_WINDOW = {{307, 163, 333, 317}, {153, 82, 167, 158}};
constexpr Spot ROW_STEP = {0, 137};

// Cells run left to right, then down. Cell 4 is column 1 of row 1, so its corner is (307 + 45 +
// 87, 163 + 17 + 99) = (439, 279).
Spot cell_corner(int cell) {
    return RESERVE_WINDOW.corner + Spot(45, 17) + Spot(87, 0) * (cell % RESERVE_COLUMNS) +
           Spot(0, 99) * (cell / RESERVE_COLUMNS);
}

Spot hand_at(FormationPlace place) {
    // The reserve's hand is set off from its cell's corner, the party's from the screen's: row 2
    // gives y = 120 + 274 = 394.
    return place.in_reserve ? cell_corner(place.index) + Spot(-34, 44) : Spot(0, 120) + ROW_STEP * place.index;
}

// At a field's request the count takes turns with a word of help.
words::Label message(int frame) {
    constexpr int LAST_MODE_OF_THREE = 5;
    // Bit 0x80 flips every 128 frames: a visit shows help in frames 0 to 127 and the count in 128
    // to 255. From the main menu the count stays.
    if (!screen.from_field || frame & 0x80) return words::FORMATION_COUNTS[screen.required];
    // Modes 4 and 5 take the first text and higher ones the second; mode 0 means no split and
    // gives the general help.
    return screen.special_mode ? words::FORMATION_SPLITS[screen.special_mode > LAST_MODE_OF_THREE]
                               : words::FORMATION_HELP;
}

// Only the nine characters have portraits here.
void draw_portrait(const MenuPen& pen, Area area, int id) {
    win_portrait_sized(pen.layout, pen.rect(area), id, pen.depth);
}

void draw_detail(const MenuPen& pen, CharacterRecord& character) {
    auto line = [&](int y, int battle_text, uint32_t points) {
        GameText label = text_block16_expanded(battle_text);
        // Shifting left by the label's own width makes it end at x = 470, whatever its length,
        // just before the number at 474.
        pen.shifted(-win_text_width(pen.layout, label)).text({470, y}, label, INK_CYAN);
        exp_number_draw(pen, {474, y + 4}, points);
    };
    line(186, BATTLE_TEXT_EXP, character.exp);
    exp_bar_draw(pen.moved({470, 219}), character);
    line(240, BATTLE_TEXT_NEXT_LEVEL, character.exp_to_next);
    equip_block_draw(pen.moved({316, 296}), character, {0, 34});
}

}  // namespace

void formation_screen_draw(int frame) {
    const MenuPen pen{menu_layout()};
    pen.label({26, 13}, message(frame));
    if (screen.from_field) {
        pen.label(TITLE_BOX.corner + Spot(32, 13), words::FORMATION_TITLE);
        pen.window(TITLE_BOX);
    }

    for (int row = 0; row < PARTY_ROWS; row++) {
        const MenuPen place = pen.moved(PARTY_WINDOW.corner + ROW_STEP * row);
        draw_portrait(place, {36, 21, 84, 96}, save_record.party[row]);
        menu_member_block(pen.layout, place.place({134, 24}), row, pen.depth);
    }

    const int id = screen.at(screen.hand());
    // A party member already has a block in its row, so the box is filled just for the reserve.
    if (screen.in_reserve) {
        const MenuPen box = pen.moved(CHARACTER_BOX.corner);
        draw_portrait(box, {38, 12, 84, 96}, id);
        menu_char_block(pen.layout, box.place({135, 15}), id, pen.depth);
    }

    if (screen.showing_detail) {
        // The dereference holds because showing_detail is set only over somebody, and read_buttons
        // does not move the hand until the details are closed.
        draw_detail(pen, *save_character(id));
        // The details take the place of the grid, so a hand in the reserve would have no cell to
        // point at.
        pen.hand(hand_at(screen.hand()), !screen.in_reserve && blink_on(frame));
    } else {
        for (int cell = 0; cell < CHARACTER_COUNT; cell++)
            draw_portrait(pen, area_at(cell_corner(cell), {70, 80}), screen.reserve[cell]);
        pen.hand(hand_at(screen.hand()));
    }
    // The offset keeps the mark of the pick apart from the hand when both are on the same place.
    if (screen.picked) pen.hand(hand_at(*screen.picked) + Spot(-5, -7), blink_on(frame));
    pen.windows({MESSAGE_BAR, PARTY_WINDOW, CHARACTER_BOX, RESERVE_WINDOW});
}
