// What the orb screen shows.
#include "menu/screens/controls.h"
#include "menu/screens/orb_check.h"
#include "menu/screens/orb_detail.h"
#include "menu/screens/orbs.h"
#include "menu/screens/slot_row.h"
#include "menu/screens/texts.h"
#include "party/equip_change.h"
#include "party/inventory.h"

namespace {

const OrbScreen& screen = orb_screen;

constexpr Area TOP_WINDOW = {0, 0, 640, 146}, HELP_BAR = {0, 146, 640, 51};
constexpr Area LOWER_WINDOW = {{0, 189, 640, 291}, {0, 94, 320, 146}};
constexpr Area ARRANGE_WINDOW = {247, 36, 127, 120}, QUESTION_WINDOW = {93, 26, 373, 109};
// ROW_STEP parts the weapon's row from the armour's, and the hands on the commands and slots move
// by it too.
constexpr Spot HELP = {16, 159}, CHECK_GRID = {47, 214}, ROW_STEP = {0, 52};

void draw_equipment(const MenuPen& pen, CharacterRecord& member) {
    // `slot` serves as line, orb row and command at once, as one command stands beside each piece
    // of equipment.
    for (EquipSlot slot : {EQUIP_WEAPON, EQUIP_ARMOUR}) {
        const MenuPen row = pen.moved(ROW_STEP * slot);
        row.label({267, 32}, words::EQUIPMENT[slot], INK_CYAN);
        row.text({320, 32}, inv_item_name(*equip_worn(member, slot)));
        // Grey matches choose_command, which refuses to arrange while the equipment is locked.
        row.label({280, 59}, words::ORB_COMMANDS[slot], slot == EQUIP_ARMOUR && equip_locked() ? INK_GREY : INK_WHITE);
        orb_slot_row(row.moved({357, 58}), orb_row_of(member, slot));
    }
}

void draw_orb(const MenuPen& pen, OrbSlot orb, int frame) {
    pen.text(HELP, orb_help_text(orb));
    orb_detail_panel(pen, orb, frame);
}

void draw_setting(const MenuPen& pen, CharacterRecord& member, int frame) {
    const ListCursor &grid = screen.cursors[ORB_STATE_SLOTS], &list = screen.cursors[ORB_STATE_PICK];
    bool picking = screen.state == ORB_STATE_PICK;
    // Column 3 of row 1 puts the hand at 314 + 84 = 398 and 62 + 52 = 114.
    pen.hand(Spot(314 + 28 * grid.column, 62) + ROW_STEP * grid.row, !picking, frame);
    // Until picking starts, the help and the panel describe the orb in the slot. After that they
    // follow the hand in the list, so the player sees an orb before it is set.
    if (!picking) return draw_orb(pen, orb_row_of(member, grid.row).orbs[grid.column], frame);
    pen.hand(orb_list_hand(list));
    orb_list_window(pen, list);
    draw_orb(pen, save_record.orbs[list.list_row()], frame);
}

// Also runs while the hand is still on the check command. Then just the grid is drawn, as a
// preview without hand or help.
void draw_check(const MenuPen& pen) {
    const PartyBattleRecord& record = party_battle_records[screen.member];
    const ListCursor &grid = screen.cursors[ORB_STATE_CHECK_COMMANDS], &list = screen.cursors[ORB_STATE_CHECK_LIST];
    command_grid_draw(pen.moved(CHECK_GRID), record);
    if (screen.state == ORB_STATE_CHECK_COMMANDS) {
        // The first column has its own offset: column 0 gives x -37, column 1 gives 73 - 28 = 45,
        // both counted from CHECK_GRID.
        pen.moved(CHECK_GRID).hand({73 * grid.column + (grid.column ? -28 : -37), 15 + 26 * grid.row});
        pen.text(HELP, text_name(TEXT_COMMAND, screen.checked_command().id, TEXT_SET_DESCRIPTIONS));
    } else if (screen.state == ORB_STATE_CHECK_LIST) {
        orb_check_list_draw(pen, record, screen.checked_list, list);
        // The cursor's place has to be turned into the ability's id first, as the descriptions go
        // by id and not by position in the list.
        int id = ability_at(record, screen.checked_list, list_index(list)).id;
        pen.text(HELP, text_name(screen.checked_list, id, TEXT_SET_DESCRIPTIONS));
    }
}

void draw_question(const MenuPen& pen) {
    // Everything inside counts from the window's corner, so moving QUESTION_WINDOW moves the text
    // and the hand with it.
    const MenuPen inside = pen.moved(QUESTION_WINDOW.corner);
    inside.label({17, 13}, words::ORB_DISCARD_QUESTION);
    inside.labels({107, 45}, {0, 26}, words::YES_NO);
    // Steps by 26 like the two answers: 49 for row 0 and 75 for row 1.
    inside.hand({57, 49 + 26 * screen.cursors[ORB_STATE_QUESTION].row});
    pen.window(QUESTION_WINDOW);
}

void draw_arrangements(const MenuPen& pen, int frame) {
    const MenuPen inside = pen.moved(ARRANGE_WINDOW.corner);
    inside.labels({19, 9}, {0, 26}, words::ORB_ARRANGEMENTS);
    // The hand hangs outside the window, at 247 - 30 = 217 on the screen.
    inside.hand({-30, 12 + 26 * screen.cursors[ORB_STATE_ARRANGE].row}, screen.state == ORB_STATE_ARRANGE, frame);
    pen.window(ARRANGE_WINDOW);
}

void draw_arranging(const MenuPen& pen, int frame) {
    const ListCursor& list = screen.cursors[ORB_STATE_DISCARD];
    orb_list_window(pen, list);
    // With the hand still on the command, the list is shown alone as a preview.
    if (screen.state == ORB_STATE_COMMANDS) return;
    const MenuPen popup = pen.at_depth(DEPTH_POPUP);
    // The question takes the place of the arrangements, which otherwise stay up while an orb to
    // discard is being chosen.
    if (screen.state == ORB_STATE_QUESTION)
        draw_question(popup);
    else
        draw_arrangements(popup, frame);
    // No entry is being chosen yet, so there is neither a hand in the list nor an orb to describe.
    if (screen.state == ORB_STATE_ARRANGE) return;

    pen.hand(orb_list_hand(list), screen.state == ORB_STATE_DISCARD, frame);
    orb_detail_panel(pen, save_record.orbs[list.list_row()], frame);
}

}  // namespace

void orb_screen_draw(int frame) {
    const MenuPen pen{menu_layout()};
    CharacterRecord& member = *save_party_member(screen.member);
    pen.member(screen.member, {17, 23}, {{103, 26}, {51, 13}});
    draw_equipment(pen, member);

    int command = screen.cursors[ORB_STATE_COMMANDS].row;
    // The slots and the picking share one layout. In the other states the command's row decides
    // between checking and arranging, so that cursor must keep its row while they last.
    bool setting = screen.state == ORB_STATE_SLOTS || screen.state == ORB_STATE_PICK;
    // Steady while a command is being chosen. Afterwards it blinks on during a check, and is not
    // shown at all while arranging.
    if (!setting)
        pen.hand(Spot({234, 62}, {118, 31}) + ROW_STEP * command,
                 screen.state == ORB_STATE_COMMANDS || (command == ORB_COMMAND_CHECK && blink_on(frame)));
    if (!setting && command == ORB_COMMAND_CHECK) {
        draw_check(pen);
        // A check takes the whole width below, so it has one window in place of the panel and
        // list, and returns before those are drawn.
        return pen.windows({TOP_WINDOW, HELP_BAR, LOWER_WINDOW});
    }
    if (setting)
        draw_setting(pen, member, frame);
    else
        draw_arranging(pen, frame);
    // The list's frame is drawn even while a slot is being chosen, when nothing has filled it.
    pen.windows({TOP_WINDOW, HELP_BAR, ORB_DETAIL_WINDOW, ORB_LIST_WINDOW});
}
