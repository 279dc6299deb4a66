/*
 * Draws a character's block from one of two sources: menu_char_block takes everything from a save
 * record, while menu_member_block takes HP and MP from the battle record and the name, level and
 * status from the save. Both hand over to draw_block, which picks one ink for the whole block and
 * calls draw_points once for HP and once for MP. Positions are written in HI's pixels and go
 * through `at` for the layout in use.
 */
#include "ui/character_block.h"

#include "state/party_battle_record.h"
#include "state/text.h"
#include "ui/sprites.h"
#include "ui/text.h"
#include "ui/widgets.h"

namespace {

using IconLabel = std::array<uint8_t, 2>;

// Capitals only: a letter is counted from ICON_LETTER_A, so 'L' gives ICON_LETTER_A + 11 and 'V'
// gives ICON_LETTER_A + 21.
constexpr IconLabel icon_label(char first, char second) {
    return {uint8_t(ICON_LETTER_A + first - 'A'), uint8_t(ICON_LETTER_A + second - 'A')};
}

constexpr IconLabel LEVEL_LABEL = icon_label('L', 'V');

struct Points {
    int16_t value, maximum;
};

struct PointsLine {
    IconLabel label;
    int y;  // of the numbers, in HI
    uint32_t gauge_colour;
};
constexpr PointsLine HP_LINE = {icon_label('H', 'P'), 49, 0x800080FF};
constexpr PointsLine MP_LINE = {icon_label('M', 'P'), 71, 0x8000FF80};

void draw_points(const Layout& layout, WinPoint corner, const PointsLine& line, Points points, int ink, float depth) {
    auto place = [&](int x, int y) { return corner + at(layout, {x, line.y + y}); };
    // The quarter is rounded down: with a maximum of 99 the value is yellow at 24 and white at 25.
    // Red ink stays red, and the maximum never turns yellow.
    bool low = ink == INK_WHITE && points.value <= points.maximum / 4;
    win_gauge(layout,
              {.area = {place(30, 17), at(layout, {105, 2})},
               .value = points.value,
               .maximum = points.maximum,
               .colour = line.gauge_colour},
              depth);
    win_icons(layout, place(0, 2), line.label, INK_CYAN, depth);
    win_number(layout, place(30, 0), points.value, 4, low ? INK_YELLOW : ink, depth);
    win_number(layout, place(87, 0), points.maximum, 4, ink, depth);
    win_sprite(layout, place(79, 0), SPRITE_SLASH, INK_BLUE, false, depth);
}

// `level_y` is in HI.
void draw_block(const Layout& layout, WinPoint corner, const CharacterRecord& record, Points hp, Points mp, int level_y,
                float depth) {
    // Without HP the name and the numbers turn red, those of MP too. The labels, the slash and the
    // status words keep their own colours.
    int ink = hp.value == 0 ? INK_RED : INK_WHITE;
    win_text(layout, corner, record.name, ink, depth);
    win_icons(layout, corner + at(layout, {0, level_y}), LEVEL_LABEL, INK_CYAN, depth);
    win_number(layout, corner + at(layout, {30, level_y}), record.level, 2, ink, depth);
    draw_points(layout, corner, HP_LINE, hp, ink, depth);
    draw_points(layout, corner, MP_LINE, mp, ink, depth);

    WinPoint status = corner + at(layout, {60, level_y - 4});
    if (record.status & CHARACTER_GLOOM) win_text(layout, status, text_from_ascii("Gloom"), INK_PINK, depth);
    if (record.status & CHARACTER_WRATH) win_text(layout, status, text_from_ascii("Wrath"), INK_PINK, depth);
}

}  // namespace

void menu_char_block(const Layout& layout, WinPoint place, int record_index, float depth) {
    if (const CharacterRecord* record = save_character(record_index))
        draw_block(layout, place, *record, {record->hp, int16_t(record->max_hp)}, {record->mp, int16_t(record->max_mp)},
                   28, depth);
}

void menu_member_block(const Layout& layout, WinPoint place, int row, float depth) {
    if (const PartyBattleRecord* member = party_battle_record(row))
        draw_block(layout, place, *save_party_member(row), {member->hp, member->max_hp}, {member->mp, member->max_mp},
                   29, depth);
}
