/*
 * Draws one orb's particulars, the rows of the orb list, and the name lines and stars that other
 * orb screens borrow. orb_detail_panel unpacks the slot word, draws the name and element, and
 * stops there for an orb that doesn't grow. For the others orb_describe supplies the levels, gifts
 * and changes, which the helpers lay out. Nothing is kept between calls, so movement comes from
 * the frame number passed in.
 */
#include "menu/screens/orb_detail.h"

#include <algorithm>

#include "menu/screens/slot_row.h"
#include "menu/screens/texts.h"
#include "party/inventory.h"
#include "party/orbs.h"
#include "state/party_battle_record.h"
#include "ui/sprites.h"

namespace {

constexpr int STAR_STEP = 25;
constexpr Spot FIRST_GIFT = {40, 326}, GIFT_STEP = {0, 26};

// These orbs have no levels to show, so the panel and the stars both leave before asking
// orb_describe.
bool never_grows(int id) {
    return id == ORB_ENEMY_SKILLS || id == ORB_ALL_COMMANDS || id == ORB_ALL_SPELLS || id == ORB_ALL_SUMMONS;
}

void draw_star(const MenuPen& pen, Spot spot, bool filled) {
    pen.sprite(spot, filled ? SPRITE_STAR : SPRITE_STAR_EMPTY);
}

// The names go by in two columns, a pixel a frame, and begin again after the last.
void draw_skills(const MenuPen& pen, uint32_t learned, int frame) {
    constexpr int LINE = 26, LINES = SKILL_COUNT / 2;
    // Each skill has one bit of `learned`, counted from the lowest. The stars stand in two rows of
    // LINES, so skill LINES begins the second row.
    for (int skill = 0; skill < SKILL_COUNT; skill++)
        draw_star(pen, {40 + STAR_STEP * (skill % LINES), 246 + 29 * (skill / LINES)}, learned >> skill & 1);
    pen.track({40, 304, 300, 161});

    // The area is 156 high and holds six lines of 26. The seventh fills the gap at the bottom
    // while the first slides out at the top.
    const ListCursor lines = {.visible_rows = 7, .total_rows = 7};
    pen.rows(lines, {40, 306, 300, 156}, {0, LINE}, {}, [&](const MenuPen& row, int line) {
        for (int column = 0; column < 2; column++)
            if (int skill = (column + 2 * (line + frame / LINE)) % SKILL_COUNT; learned >> skill & 1)
                row.text({48 + 155 * column, 309 - frame % LINE}, text_name(TEXT_ENEMY_SKILL, skill, TEXT_SET_NAMES));
    });
}

// `line` advances only for an entry that is drawn, so a missing one leaves no gap.
void draw_listed_gifts(const MenuPen& pen, const OrbDetail& detail, TextKind kind) {
    int line = 0;
    for (auto [id, lit] : detail.shown)
        if (id != ORB_NO_DATA)
            pen.text(FIRST_GIFT + GIFT_STEP * line++, text_name(kind, id, TEXT_SET_NAMES), lit ? INK_WHITE : INK_GREY);
}

void draw_percentage(const MenuPen& pen, int id, int percent) {
    struct Line {
        int id, plus_x, digits;
    };
    constexpr Line LINES[] = {{0, 127, 2}, {1, 127, 2}, {2, 130, 2}, {3, 100, 2}, {4, 87, 2}, {16, 102, 3}};
    const Line* line = std::ranges::find(LINES, id, &Line::id);
    if (line == std::end(LINES)) return;
    // A third digit pushes the percent sign along: for id 0 it stands at 127 + 12 + 24 = 163 with
    // 50, and at 175 with 100.
    int digits = percent > 99 ? 3 : line->digits;
    pen.icon({line->plus_x, 330}, ICON_PLUS);
    pen.number_zero({line->plus_x + 13, 330}, percent, digits, INK_YELLOW);
    pen.icon({line->plus_x + 12 + 12 * digits, 330}, ICON_PERCENT);
}

void draw_gifts(const MenuPen& pen, int id, const OrbDetail& detail) {
    switch (detail.kind) {
    case OrbDetailKind::Magic: return draw_listed_gifts(pen, detail, TEXT_SPELL);
    case OrbDetailKind::Command:
    case OrbDetailKind::Attack: return draw_listed_gifts(pen, detail, TEXT_COMMAND);
    case OrbDetailKind::Summon:
        return pen.text({33, 326}, text_name(TEXT_SUMMON, detail.shown[0].value, TEXT_SET_NAMES));
    default:
        if (id >= std::ssize(words::ORB_GIFTS)) return pen.text({30, 326}, inv_orb_name(id));
        pen.label({id == 4 ? 18 : 30, 326}, words::ORB_GIFTS[id]);
        // For these kinds the first entry's `lit` carries the percentage itself, not a flag.
        draw_percentage(pen, id, detail.shown[0].lit);
    }
}

void orb_detail_stats(const MenuPen& pen, const OrbStatRow& changes) {
    int line = 0;
    for (int stat = 0; stat < std::ssize(changes); stat++) {
        if (changes[stat] == 0) continue;
        const MenuPen row = pen.moved({0, 24 * line++});
        row.label({200, 326}, words::STATS[stat]);
        row.icon({300, 330}, changes[stat] < 0 ? ICON_MINUS : ICON_PLUS);
        row.number_zero({313, 330}, std::abs(changes[stat]), 2, ink_of_change(0, changes[stat]));
        if (stat >= STAT_COUNT) row.icon({337, 330}, ICON_PERCENT);
    }
}

}  // namespace

void orb_detail_panel(const MenuPen& pen, OrbSlot word, int frame) {
    if (word == ORB_SLOT_EMPTY) return;
    const Orb orb = orb_of(word);
    orb_line_draw(pen.moved({13, 214}), word);
    // For this orb `ap` holds the bits of the learned skills, not points. It must not reach the AP
    // figures below, and never_grows ends the panel before them.
    if (orb.id == ORB_ENEMY_SKILLS) draw_skills(pen, orb.ap, frame);
    if (orb.record.element < std::size(words::ELEMENTS))
        pen.label({40, 244}, words::ELEMENTS[orb.record.element], INK_YELLOW);
    if (never_grows(orb.id)) return;

    const OrbDetail detail = orb_describe(word);
    orb_stars_draw(pen, {207, 212}, word);
    pen.label({207, 244}, words::ORB_AP, INK_CYAN);
    if (orb.ap == ORB_AP_MASTERED)
        pen.label({250, 244}, words::ORB_MASTERED);
    else
        pen.number({238, 248}, orb.ap, 8);
    pen.label({108, 270}, words::ORB_NEXT_LEVEL, INK_CYAN);
    pen.number({250, 274}, detail.ap_to_next, 7);

    pen.label({16, 300}, words::ORB_GIVES, INK_CYAN);
    draw_gifts(pen, orb.id, detail);
    pen.label({187, 300}, words::ORB_CHANGES, INK_CYAN);
    orb_detail_stats(pen, detail.stat_row_values);
}

void orb_list_window(const MenuPen& pen, const ListCursor& list) {
    pen.scrollbar(list, {618, 197, 17, 277});
    pen.rows(list, {0, 197, 640, 277}, {0, 26}, {0, 6}, [](const MenuPen& row, int index) {
        orb_line_draw(row.moved({403, 210}), save_record.orbs[index]);
    });
}

// Level 2 of 5 gives filled stars at 0 and 25, then empty ones at 50, 75 and 100. The exchange
// passes whatever the hand points at, so empty slots are turned away here.
void orb_stars_draw(const MenuPen& pen, Spot first, OrbSlot orb) {
    if (orb == ORB_SLOT_EMPTY || never_grows(orb_slot_id(orb))) return;
    const OrbDetail detail = orb_describe(orb);
    for (int level = 0; level < detail.level_max; level++)
        draw_star(pen, first + Spot(STAR_STEP * level, 0), level < detail.level);
}

void orb_line_draw(const MenuPen& pen, OrbSlot orb) {
    if (orb == ORB_SLOT_EMPTY) return;
    orb_icon_draw(pen, {0, -2}, orb);
    pen.text({31, 0}, inv_orb_name(orb_slot_id(orb)));
}

GameText orb_help_text(OrbSlot orb) { return text_name(TEXT_ORB, orb_slot_id(orb), TEXT_SET_DESCRIPTIONS); }
