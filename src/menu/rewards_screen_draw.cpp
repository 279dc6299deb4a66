// The rewards screen's two pages. The first lies in front of the second, and slides away to all sides.
#include "menu/rewards_screen.h"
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

// Draws from a corner. Each place is given for HI and for LO.
struct Pen {
    const Layout& layout;
    WinPoint corner;
    float depth;
    int ink = INK_WHITE;

    WinPoint place(WinPoint hi, WinPoint lo) const { return corner + at(layout, hi, lo); }
    Pen moved(WinPoint hi, WinPoint lo) const { return {layout, place(hi, lo), depth, ink}; }
    Pen deep(float other) const { return {layout, corner, other, ink}; }
    Pen inked(int other) const { return {layout, corner, depth, other}; }

    void text(WinPoint hi, WinPoint lo, ByteView text) const { win_text(layout, place(hi, lo), text, ink, depth); }
    void label(WinPoint hi, WinPoint lo, Label label) const {
        text(hi, lo, text_name(TEXT_BATTLE_MESSAGE, label, TEXT_SET_NAMES));
    }
    void number(WinPoint hi, WinPoint lo, uint32_t value, int digits) const {
        win_number(layout, place(hi, lo), value, digits, ink, depth);
    }
    void sprite(WinPoint hi, WinPoint lo, WinRect source) const {
        win_sprite(layout, place(hi, lo), source, ink, false, depth);
    }
    void window(WinRect hi, WinRect lo) const { win_frame(layout, win_rect_move(at(layout, hi, lo), corner), depth); }
};

// ---- Notices

void draw_level_up(const Pen& pen) {
    pen.inked(INK_YELLOW).text({13, 13}, {7, 7}, MENU_TEXTS.level_up);
    pen.window({0, 0, 128, 43}, {0, 0, 64, 22});
}

void draw_orb(const Pen& pen, OrbSlot orb) {
    pen.inked(inv_orb_colour(orb)).sprite({13, 11}, {7, 6}, SPRITE_ORB);
    pen.text({40, 11}, {20, 6}, inv_orb_name(orb_slot_id(orb)));
}

void draw_orb_grew(const Pen& pen, const CharacterRecord& member, int slot) {
    draw_orb(pen, (slot < EQUIPMENT_ORB_SLOTS ? member.weapon_orbs : member.armour_orbs)[slot % EQUIPMENT_ORB_SLOTS]);
    pen.inked(INK_YELLOW).text({93, 39}, {47, 20}, MENU_TEXTS.orb_grew);
    pen.window({0, 0, 208, 69}, {0, 0, 104, 35});
}

void draw_new_orb(const Pen& pen, int id) {
    draw_orb(pen, orb_slot(id, 0));
    pen.label({53, 39}, {27, 20}, LABEL_NEW_ORB);
    pen.window({0, 0, 217, 75}, {0, 0, 109, 38});
}

void draw_limit_learned(const Pen& pen, int row, int slot) {
    int limit = btl_char_limit_of(CHARACTER_RECORD_OF_ID[save_record.party[row]], slot);
    pen.inked(INK_YELLOW).text({13, 11}, {7, 6}, text_name(TEXT_LIMIT, limit, TEXT_SET_NAMES));
    pen.label({78, 39}, {39, 20}, LABEL_LIMIT_LEARNED);
    pen.window({0, 0, 217, 75}, {0, 0, 109, 38});
}

void draw_member_notices(const Pen& row_pen, int row, const MemberNotices& notices) {
    if (notices.level_up_frames > 0) draw_level_up(row_pen.moved({58, 64}, {29, 32}));
    Pen pen = row_pen.moved({251, 9}, {125, 4});
    if (notices.orb.frames_left > 0) draw_orb_grew(pen, *save_party_member(row), notices.orb.next - 1);
    if (notices.limit.frames_left > 0) draw_limit_learned(pen, row, notices.limit.next - 1);
}

// ---- Experience

int member_ink(const PartyBattleRecord& member) {
    if (member.hp == 0) return INK_RED;
    return member.hp >= member.max_hp / 4 ? INK_WHITE : INK_YELLOW;
}

void draw_member(const Layout& layout, WinPoint corner, int row) {
    const RewardsRow& rewards = btl_rewards.rows[row];
    Pen pen = {layout, corner, 0.1001f, member_ink(party_battle_records[row])};
    win_portrait(layout, pen.place({35, 9}, {18, 5}), row, 0.1f);
    pen.deep(0).text({141, 24}, {72, 12}, save_party_member(row)->name);
    pen.label({178, 73}, {89, 37}, LABEL_LEVEL);
    pen.number({240, 77}, {120, 39}, rewards.shown_level, 2);

    pen.label({377, 19}, {189, 10}, LABEL_MEMBER_EXP);
    pen.number({450, 26}, {225, 13}, rewards.shown_exp, 10);
    pen.sprite({570, 28}, {285, 14}, SPRITE_POINTS_MARK);

    WinRect bar = at(layout, {448, 52, 2 * rewards.bar, 11}, {224, 26, rewards.bar, 6});
    win_shaded_bar(layout, win_rect_move(bar, corner), EXP_BAR_COLOUR, pen.depth);
    pen.deep(0.1011f).inked(INK_WHITE).sprite({448, 51}, {224, 26}, SPRITE_BAR_FRAME);

    pen.label({307, 73}, {154, 37}, LABEL_NEXT_LEVEL);
    pen.number({450, 77}, {225, 39}, rewards.to_next, 10);
    pen.sprite({570, 79}, {285, 40}, SPRITE_POINTS_MARK);
}

void draw_total(const Pen& pen, uint32_t points) {
    pen.number({173, 86}, {87, 44}, points, 9);
    pen.sprite({281, 88}, {141, 45}, SPRITE_POINTS_MARK);
}

// ---- Spoils

void draw_money(const Pen& pen) {
    pen.label({53, 81}, {27, 42}, LABEL_MONEY_WON);
    Pen won = pen.deep(0.3f);
    won.number({196, 86}, {98, 43}, btl_rewards.money, 7);
    won.sprite({281, 86}, {141, 43}, SPRITE_MONEY_MARK);
    won.window({0, 69, 352, 51}, {0, 35, 176, 26});

    pen.label({378, 81}, {189, 42}, LABEL_MONEY);
    Pen owned = pen.deep(0.4f);
    owned.number({470, 86}, {235, 43}, save_record.money, 10);
    owned.sprite({591, 86}, {296, 43}, SPRITE_MONEY_MARK);
    owned.window({282, 69, 358, 51}, {141, 35, 179, 26});
}

Pen spoil_line(const Pen& pen, int spoil) { return pen.moved({0, 178 + 67 * spoil}, {0, 89 + 34 * spoil}); }

void draw_spoil(const Pen& line, const Spoil& spoil) {
    GameText name = text_name(TEXT_ITEM, spoil.item, TEXT_SET_NAMES);
    Pen offered = line.inked(spoil.present ? INK_GREY : INK_WHITE);
    offered.text({95, 0}, {48, 0}, name);
    offered.number({305, 0}, {153, 0}, spoil.count, 2);
    if (!spoil.present) return;
    line.text({418, 0}, {209, 0}, name);
    line.deep(0.3f).number({598, 0}, {300, 0}, spoil.count, 2);
}

WinPoint hand_place(const Pen& pen, int cursor) {
    if (cursor == SPOILS_ROW_KEEP_ALL) return pen.place({0, 133}, {0, 67});
    if (cursor == SPOILS_ROW_DONE) return pen.place({0, 433}, {0, 217});
    return spoil_line(pen, cursor - 1).place({33, 0}, {17, 0});
}

void draw_spoil_lists(const Pen& pen, int cursor) {
    win_hand_cursor(pen.layout, hand_place(pen, cursor), 0.201f);
    pen.label({50, 133}, {25, 67}, LABEL_KEEP_ALL);
    pen.label({365, 133}, {183, 67}, LABEL_KEPT);
    pen.label({50, 433}, {25, 217}, LABEL_DONE);
    for (int index = 0; index < std::ssize(btl_rewards.spoils); index++)
        if (btl_rewards.spoils[index].item != NO_SPOIL) draw_spoil(spoil_line(pen, index), btl_rewards.spoils[index]);
    pen.deep(0.201f).window({0, 120, 352, 360}, {0, 60, 176, 180});
    pen.deep(0.301f).window({282, 120, 358, 360}, {141, 60, 179, 180});
}

}  // namespace

void rewards_draw_experience(const Layout& layout, const RewardsScreen& screen) {
    auto slid = [&](int hi, int lo) { return at(layout, hi, lo) * screen.slide / REWARDS_SLIDE_HOME; };

    Pen heading = {layout, {0, at(layout, 69, 35) - slid(69, 35)}, 0.101f};
    if (screen.new_orb.frames_left > 0)
        draw_new_orb(heading.deep(0).moved({216, 26}, {108, 13}), inv_orbs_gained[screen.new_orb.next - 1]);
    heading.deep(0.1f).label({27, 26}, {14, 13}, LABEL_EXPERIENCE_HEADING);
    heading.window({0, 0, 640, 69}, {0, 0, 320, 35});

    Pen exp = {layout, {at(layout, 294, 147) - slid(294, 147), 0}, 0.101f};
    draw_total(exp, btl_rewards.exp);
    exp.deep(0.1f).label({57, 82}, {29, 42}, LABEL_EXP);
    exp.window({0, 69, 352, 51}, {0, 35, 176, 26});

    Pen ap = {layout, {slid(282, 141), 0}, 0.113f};
    draw_total(ap, btl_rewards.ap);
    ap.deep(0.1f).label({120, 82}, {60, 42}, LABEL_AP);
    ap.window({0, 69, 358, 51}, {0, 35, 179, 26});

    for (int row = 0; row < PARTY_ROWS; row++) {
        Pen pen = {layout, {0, slid(120 + 120 * row, 60 + 60 * row)}, 0.101f};
        if (rewards_row_shown(row)) {
            draw_member_notices(pen.deep(0), row, screen.members[row]);
            draw_member(layout, pen.corner, row);
        }
        pen.window({0, 0, 640, 120}, {0, 0, 320, 60});
    }
}

void rewards_draw_spoils(const Layout& layout, const RewardsScreen& screen) {
    Pen pen = {layout, {}, 0.2f};
    pen.label({27, 26}, {14, 13}, screen.has_spoils ? LABEL_SPOILS_HEADING : LABEL_MONEY_HEADING);
    pen.deep(0.3f).window({0, 0, 640, 69}, {0, 0, 320, 35});
    draw_money(pen);
    if (screen.has_spoils) return draw_spoil_lists(pen, screen.cursor);
    pen.label({40, 133}, {20, 67}, LABEL_NO_SPOILS);
    pen.deep(0.201f).window({0, 120, 640, 360}, {0, 60, 320, 180});
}
