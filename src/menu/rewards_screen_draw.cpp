// The rewards screen's two pages. The first lies in front of the second, and slides away to all sides.
#include "menu/rewards_screen.h"
#include "menu/screens/pen.h"
#include "menu/texts.h"
#include "party/inventory.h"
#include "party/levels.h"
#include "party/rewards.h"
#include "state/party_battle_record.h"
#include "ui/character_block.h"
#include "ui/sprites.h"
#include "ui/text.h"
#include "ui/widgets.h"
#include "ui/window.h"

namespace {

// Among the battle's texts in the kernel data.
enum Label : int {
    // The values are indices into the battle message texts, so they must match that data and can't
    // be renumbered.
    LABEL_MEMBER_EXP = 9,
    LABEL_EXPERIENCE_HEADING = 16,
    LABEL_EXP = 19,
    LABEL_AP = 20,
    LABEL_SPOILS_HEADING = 21,
    LABEL_MONEY_HEADING = 22,
    LABEL_MONEY_WON = 24,
    LABEL_MONEY = 25,
    LABEL_KEEP_ALL = 26,
    LABEL_DONE = 27,
    LABEL_KEPT = 28,
    LABEL_NO_SPOILS = 29,
    LABEL_LIMIT_LEARNED = 36,
    LABEL_NEW_ORB = 37,
    LABEL_LEVEL = 43,
    LABEL_NEXT_LEVEL = 44,
};

constexpr WinRect SPRITE_MONEY_MARK = {248, 16, 8, 8};

GameText text_of(Label label) { return text_name(TEXT_BATTLE_MESSAGE, label, TEXT_SET_NAMES); }

// The two pages slide over each other, so each window lies at a depth of its own choice.
void draw_window(const MenuPen& pen, Area area) { win_frame(pen.layout, pen.rect(area), pen.depth); }

// ---- Notices

void draw_level_up(const MenuPen& pen) {
    pen.text({13, 13}, MENU_TEXTS.level_up, INK_YELLOW);
    draw_window(pen, {0, 0, 128, 43});
}

void draw_orb(const MenuPen& pen, OrbSlot orb) {
    pen.sprite({13, 11}, SPRITE_ORB, inv_orb_colour(orb));
    pen.text({40, 11}, inv_orb_name(orb_slot_id(orb)));
}

void draw_orb_grew(const MenuPen& pen, const CharacterRecord& member, int slot) {
    // Slots count through the weapon first, then the armour, like the bits of
    // btl_orb_growth_masks: slot EQUIPMENT_ORB_SLOTS + 3 is slot 3 of the armour.
    draw_orb(pen, (slot < EQUIPMENT_ORB_SLOTS ? member.weapon_orbs : member.armour_orbs)[slot % EQUIPMENT_ORB_SLOTS]);
    pen.text({93, 39}, MENU_TEXTS.orb_grew, INK_YELLOW);
    draw_window(pen, {0, 0, 208, 69});
}

void draw_new_orb(const MenuPen& pen, int id) {
    // Only the id is known here, so a slot value is made from it for draw_orb.
    draw_orb(pen, orb_slot(id, 0));
    pen.text({53, 39}, text_of(LABEL_NEW_ORB));
    draw_window(pen, {0, 0, 217, 75});
}

void draw_limit_learned(const MenuPen& pen, int row, int slot) {
    // The party holds character ids, which are turned into record numbers first. The row must be
    // occupied, which rewards_row_shown has checked by then.
    int limit = btl_char_limit_of(CHARACTER_RECORD_OF_ID[save_record.party[row]], slot);
    pen.text({13, 11}, text_name(TEXT_LIMIT, limit, TEXT_SET_NAMES), INK_YELLOW);
    pen.text({78, 39}, text_of(LABEL_LIMIT_LEARNED));
    draw_window(pen, {0, 0, 217, 75});
}

void draw_member_notices(const MenuPen& row_pen, int row, const MemberNotices& notices) {
    if (notices.level_up_frames > 0) draw_level_up(row_pen.moved({58, 64}));
    MenuPen pen = row_pen.moved({{251, 9}, {125, 4}});
    // A notice on show is next - 1, because next has already moved past it. It can't be -1:
    // frames_left is above 0 only after show_next has raised next.
    if (notices.orb.frames_left > 0) draw_orb_grew(pen, *save_party_member(row), notices.orb.next - 1);
    if (notices.limit.frames_left > 0) draw_limit_learned(pen, row, notices.limit.next - 1);
}

// ---- Experience

int member_ink(const PartyBattleRecord& member) {
    if (member.hp == 0) return INK_RED;
    // The quarter is rounded down: with a maximum of 103 the limit is 25, so 25 is still white and
    // 24 is yellow.
    return member.hp >= member.max_hp / 4 ? INK_WHITE : INK_YELLOW;
}

void draw_member(const Layout& layout, WinPoint corner, int row) {
    const RewardsRow& rewards = btl_rewards.rows[row];
    const MenuPen pen = {layout, corner, 0.1001f};
    const int ink = member_ink(party_battle_records[row]);
    win_portrait(layout, pen.place({35, 9}), row, 0.1f);
    pen.at_depth(0).text({{141, 24}, {72, 12}}, save_party_member(row)->name, ink);
    pen.text({178, 73}, text_of(LABEL_LEVEL), ink);
    pen.number({240, 77}, rewards.shown_level, 2, ink);

    pen.text({377, 19}, text_of(LABEL_MEMBER_EXP), ink);
    pen.number({450, 26}, rewards.shown_exp, 10, ink);
    pen.sprite({570, 28}, SPRITE_POINTS_MARK, ink);

    // The bar is two units wide for each step of rewards.bar, so a value of 50 gives 100.
    win_shaded_bar(layout, pen.rect({448, 52, 2 * rewards.bar, 11}), EXP_BAR_COLOUR, pen.depth);
    pen.at_depth(0.1011f).sprite({448, 51}, SPRITE_BAR_FRAME);

    pen.text({307, 73}, text_of(LABEL_NEXT_LEVEL), ink);
    pen.number({450, 77}, rewards.to_next, 10, ink);
    pen.sprite({570, 79}, SPRITE_POINTS_MARK, ink);
}

void draw_total(const MenuPen& pen, uint32_t points) {
    // Where two pairs are given, the first is for the high layout and the second for the low one,
    // so each can be placed by itself.
    pen.number({{173, 86}, {87, 44}}, points, 9);
    pen.sprite({{281, 88}, {141, 45}}, SPRITE_POINTS_MARK);
}

// ---- Spoils

void draw_money(const MenuPen& pen) {
    pen.text({{53, 81}, {27, 42}}, text_of(LABEL_MONEY_WON));
    // The two money windows overlap from 282 to 352, and the smaller depth puts the amount won in
    // front. take_money lowers this number while the party's own goes up.
    MenuPen won = pen.at_depth(0.3f);
    won.number({196, 86}, btl_rewards.money, 7);
    won.sprite({281, 86}, SPRITE_MONEY_MARK);
    draw_window(won, {0, 69, 352, 51});

    pen.text({{378, 81}, {189, 42}}, text_of(LABEL_MONEY));
    MenuPen owned = pen.at_depth(0.4f);
    owned.number({470, 86}, save_record.money, 10);
    owned.sprite({591, 86}, SPRITE_MONEY_MARK);
    draw_window(owned, {282, 69, 358, 51});
}

MenuPen spoil_line(const MenuPen& pen, int spoil) { return pen.moved(Spot(0, 178) + Spot(0, 67) * spoil); }

void draw_spoil(const MenuPen& line, const Spoil& spoil) {
    GameText name = text_name(TEXT_ITEM, spoil.item, TEXT_SET_NAMES);
    // A spoil that is kept stays in the left list in grey and is drawn again on the right, so its
    // line doesn't move when the choice changes.
    const int offered_ink = spoil.present ? INK_GREY : INK_WHITE;
    line.text({95, 0}, name, offered_ink);
    line.number({305, 0}, spoil.count, 2, offered_ink);
    if (!spoil.present) return;
    line.text({418, 0}, name);
    line.at_depth(0.3f).number({{598, 0}, {300, 0}}, spoil.count, 2);
}

WinPoint hand_place(const MenuPen& pen, int cursor) {
    if (cursor == SPOILS_ROW_KEEP_ALL) return pen.place({0, 133});
    if (cursor == SPOILS_ROW_DONE) return pen.place({0, 433});
    // Cursor rows 1 to 4 stand for spoils 0 to 3. Row 2 is spoil 1, whose line lies at 178 + 67 =
    // 245.
    return spoil_line(pen, cursor - 1).place({33, 0});
}

void draw_spoil_lists(const MenuPen& pen, int cursor) {
    win_hand_cursor(pen.layout, hand_place(pen, cursor), 0.201f);
    pen.text({50, 133}, text_of(LABEL_KEEP_ALL));
    pen.text({365, 133}, text_of(LABEL_KEPT));
    pen.text({50, 433}, text_of(LABEL_DONE));
    // An empty spoil leaves its line blank instead of closing the gap, so lines and cursor rows
    // stay matched. move_cursor skips the same rows.
    for (int index = 0; index < std::ssize(btl_rewards.spoils); index++)
        if (btl_rewards.spoils[index].item != NO_SPOIL) draw_spoil(spoil_line(pen, index), btl_rewards.spoils[index]);
    draw_window(pen.at_depth(0.201f), {0, 120, 352, 360});
    draw_window(pen.at_depth(0.301f), {282, 120, 358, 360});
}

}  // namespace

void rewards_draw_experience(const Layout& layout, const RewardsScreen& screen) {
    // Gives the distance itself at home and five times as much when away, since 100 / 20 = 5. The
    // heading's top is therefore 69 - 69 = 0 at home and 69 - 345 = -276 when away, above the
    // picture. The screen starts away, so the same sums also bring the page in.
    auto slid = [&](int hi, int lo) { return at(layout, hi, lo) * screen.slide / REWARDS_SLIDE_HOME; };

    MenuPen heading = {layout, {0, at(layout, 69, 35) - slid(69, 35)}, 0.101f};
    if (screen.new_orb.frames_left > 0)
        draw_new_orb(heading.at_depth(0).moved({216, 26}), inv_orbs_gained[screen.new_orb.next - 1]);
    heading.at_depth(0.1f).text({27, 26}, text_of(LABEL_EXPERIENCE_HEADING));
    draw_window(heading, {0, 0, 640, 69});

    MenuPen exp = {layout, {at(layout, 294, 147) - slid(294, 147), 0}, 0.101f};
    draw_total(exp, btl_rewards.exp);
    exp.at_depth(0.1f).text({{57, 82}, {29, 42}}, text_of(LABEL_EXP));
    draw_window(exp, {0, 69, 352, 51});

    // This window moves out to the right while the one for experience moves left. They overlap at
    // home, and the greater depth keeps this one behind.
    MenuPen ap = {layout, {slid(282, 141), 0}, 0.113f};
    draw_total(ap, btl_rewards.ap);
    ap.at_depth(0.1f).text({{120, 82}, {60, 42}}, text_of(LABEL_AP));
    draw_window(ap, {0, 69, 358, 51});

    for (int row = 0; row < PARTY_ROWS; row++) {
        MenuPen pen = {layout, {0, slid(120 + 120 * row, 60 + 60 * row)}, 0.101f};
        // This check must come before both calls, as they use the row's member without testing for
        // null. A row that isn't shown still gets its empty window, so the page has no hole.
        if (rewards_row_shown(row)) {
            draw_member_notices(pen.at_depth(0), row, screen.members[row]);
            draw_member(layout, pen.origin, row);
        }
        draw_window(pen, {0, 0, 640, 120});
    }
}

void rewards_draw_spoils(const Layout& layout, const RewardsScreen& screen) {
    // Depths here start at 0.2, while the experience page stays below 0.12, so that page covers
    // this one while both are drawn.
    MenuPen pen = {layout, {}, 0.2f};
    pen.text({27, 26}, text_of(screen.has_spoils ? LABEL_SPOILS_HEADING : LABEL_MONEY_HEADING));
    draw_window(pen.at_depth(0.3f), {0, 0, 640, 69});
    draw_money(pen);
    // Without spoils there is neither list nor hand, and one wide window takes the place of the
    // two.
    if (screen.has_spoils) return draw_spoil_lists(pen, screen.cursor);
    pen.text({40, 133}, text_of(LABEL_NO_SPOILS));
    draw_window(pen.at_depth(0.201f), {0, 120, 640, 360});
}
