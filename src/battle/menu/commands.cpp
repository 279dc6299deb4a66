#include "battle/menu/commands.h"

#include <algorithm>

#include "battle/menu/choice.h"
#include "battle/menu/party_rows.h"
#include "battle/menu/reels.h"
#include "battle/rules/list_states.h"
#include "battle/rules/queues.h"
#include "sound/sound.h"
#include "state/battle_formation.h"
#include "state/save_vars.h"
#include "ui/input.h"
#include "ui/sounds.h"

namespace {

constexpr int SOUND_READY = 2;
constexpr int COMMAND_WIDTHS[] = {120, 218, 314, 394};  // by the number of columns
constexpr int MOST_CELLS_SKIPPED = 20;

ListCursor& command_cursor() { return btlmenu_commands.cursors[btlmenu_member]; }

void chime_once() {
    if (!std::exchange(btlmenu_commands.chimed, true)) snd_play_effect(SOUND_READY);
}

void toggle_switches() {
    if (menu_key_repeat_only(BUTTON_TARGET))
        save_var_set(VAR_BATTLE_FLAGS, save_var(VAR_BATTLE_FLAGS) ^ BATTLE_FLAG_MARKERS);
    if (menu_key_repeat_only(BUTTON_ASSIST)) save_record.options ^= OPTION_CAPTION;
}

void follow_ready_queue() {
    const int head = btl_ready_queue_head();
    const bool for_member = !bmenu_is_closed(BMWIN_COMMAND), for_enemy = !bmenu_is_closed(BMWIN_CONTROLLED);
    if (for_member || for_enemy) {
        if (head != (for_member ? btlmenu_member : FIRST_ENEMY_ROW + btlmenu_controlled_enemy))
            bmenu_turn_windows_close();
    } else if (row_is_member(head)) {
        btlmenu_member = head;
        bmenu_window_focus(BMWIN_COMMAND);
    } else if (row_is_enemy(head)) {
        btlmenu_controlled_enemy = head - FIRST_ENEMY_ROW;
        bmenu_window_focus(BMWIN_CONTROLLED);
    }
}

// A move onto an empty cell goes on the same way.
void step_command_cursor(ListCursor& cursor) {
    const ListCursor before = cursor;
    win_list_step(cursor);
    const int down = cursor.row - before.row, across = cursor.column - before.column;
    for (int i = 0; i < MOST_CELLS_SKIPPED && bmenu_command_at_cursor().id == NO_ABILITY; i++) {
        cursor.row = (cursor.row + down + COMMANDS_OF_A_COLUMN) % COMMANDS_OF_A_COLUMN;
        cursor.column = (cursor.column + across + cursor.total_columns) % cursor.total_columns;
    }
}

// It stands beside the cursor's row. `x` is from the command window's left edge.
void open_side_window(BattleMenuWindowId id, int command, int x) {
    WinRect& area = btlmenu_windows[id].area;
    area.x = int16_t(btlmenu_windows[BMWIN_COMMAND].area.x + x);
    area.y = int16_t(at(menu_layout(), 338 + 24 * command_cursor().row));
    snd_play_effect(MENU_SOUND_CURSOR);
    btlmenu_input_taken = true;
    btlmenu_choice.command = command;
    bmenu_window_focus(id);
}

void begin_command(const PartyCommand& entry) {
    BattleMenuChoice& choice = btlmenu_choice;
    choice.command = entry.id;
    choice.kind = BattleMenuKind(entry.menu_type);
    choice.pick.target.only_reach = choice.kind == BMK_TARGET_REACH;
    choice.pick.target.mask = btl_masks.targetable;
    if (choice.kind == BMK_MONEY_OR_THROW && !bmenu_scatter_shown()) {
        choice.command = COMMAND_HURL;
        choice.kind = BMK_THROW;
    }
    switch (choice.kind) {
    case BMK_TARGET:
    case BMK_TARGET_REACH: return bmenu_target_select(entry.target_flags, BMWIN_COMMAND);
    case BMK_MAGIC:
    case BMK_DOUBLE_MAGIC: return bmenu_window_focus(BMWIN_MAGIC);
    case BMK_SUMMON:
    case BMK_DOUBLE_SUMMON: return bmenu_window_focus(BMWIN_SUMMON);
    case BMK_ITEM:
    case BMK_THROW:
    case BMK_DOUBLE_ITEM: return bmenu_window_focus(BMWIN_ITEM);
    case BMK_ENEMY_SKILL: return bmenu_window_focus(BMWIN_ENEMY_SKILL);
    case BMK_LIMIT: return bmenu_window_focus(bmenu_limit_window_of(btlmenu_member));
    case BMK_MONEY_OR_THROW: return bmenu_window_focus(BMWIN_MONEY);
    }
}

// These two commands need no target: what the last choice left goes with them.
void side_command_update(BattleMenuWindowId id, Button back, bool possible) {
    if (!bmenu_has_input(id)) return;
    if (menu_key_repeat_only(BUTTON_CONFIRM)) {
        if (!bmenu_accept(possible)) return;
        const BattleMenuChoice& choice = btlmenu_choice;
        btl_action_queue_push(btlmenu_member, choice.command, choice.pick.sub_id, choice.pick.target.mask);
        bmenu_turn_windows_close();
    } else if (menu_key_repeat_only(BUTTON_CANCEL | back)) {
        snd_play_effect(MENU_SOUND_CANCEL);
        bmenu_window_leave(id);
    }
}

}  // namespace

const PartyBattleRecord& bmenu_member_record() { return party_battle_records[btlmenu_member]; }
int bmenu_command_columns() {
    return std::clamp<int>(bmenu_member_record().command_columns, 1, std::ssize(COMMAND_WIDTHS));
}

const PartyCommand& bmenu_command_at_cursor() {
    return bmenu_member_record().commands[command_cursor().column * COMMANDS_OF_A_COLUMN + command_cursor().row];
}

bool bmenu_scatter_shown() { return btlmenu_frame & 0x40; }
bool bmenu_row_change_barred() { return btl_formation.setup.layout >= LAYOUT_SURROUNDING; }

void bmw_base_update() {
    const RowMask seen = std::exchange(btlmenu_commands.limits_seen_ready, btl_turns.limit_ready);
    if (btl_turns.limit_ready & ~seen) snd_play_effect(SOUND_READY);
    toggle_switches();
    bmenu_rolling_step();
    if (bmenu_is_closed(BMWIN_YES_NO)) follow_ready_queue();
}

void bmw_command_open() {
    btlmenu_commands.chimed = false;
    btl_command_lists_refresh(btlmenu_member, LIST_COMMANDS);
    const int columns = bmenu_command_columns();
    BattleMenuWindow& window = btlmenu_windows[BMWIN_COMMAND];
    window.area.width = window.panes[0].width = int16_t(at(menu_layout(), COMMAND_WIDTHS[columns - 1]));

    const ListCursor last = btlmenu_commands.cursor_memory ? command_cursor() : ListCursor();
    ListCursor& cursor = command_cursor() = list_of_rows(COMMANDS_OF_A_COLUMN);
    cursor.visible_columns = cursor.total_columns = columns;
    cursor.column = std::min(last.column, columns - 1);
    cursor.row = last.row;
}

void bmw_command_update() {
    btl_command_lists_refresh(btlmenu_member, LIST_COMMANDS);
    chime_once();
    if (!bmenu_has_input(BMWIN_COMMAND)) return;

    const int column = command_cursor().column;
    step_command_cursor(command_cursor());
    const bool at_edge = command_cursor().column == column;
    const Layout& layout = menu_layout();
    if (at_edge && menu_key_repeat_only(BUTTON_LEFT)) {
        open_side_window(BMWIN_LEFT_COMMAND, COMMAND_CHANGE_ROW, -at(layout, 96));
    } else if (at_edge && menu_key_repeat_only(BUTTON_RIGHT)) {
        open_side_window(BMWIN_RIGHT_COMMAND, COMMAND_DEFEND,
                         btlmenu_windows[BMWIN_COMMAND].area.width - at(layout, 16));
    } else if (menu_key_repeat_only(BUTTON_CONFIRM)) {
        const PartyCommand& entry = bmenu_command_at_cursor();
        if (bmenu_accept(entry.id != NO_ABILITY && !(entry.unplaced & ENTRY_DISABLED))) begin_command(entry);
    }
}

void bmw_left_command_update() { side_command_update(BMWIN_LEFT_COMMAND, BUTTON_RIGHT, !bmenu_row_change_barred()); }
void bmw_right_command_update() { side_command_update(BMWIN_RIGHT_COMMAND, BUTTON_LEFT, true); }

void bmw_controlled_open() {
    btlmenu_choice.kind = BMK_TARGET;
    btlmenu_choice.pick.target.only_reach = false;
    btlmenu_commands.chimed = false;
    btlmenu_commands.controlled_cursor = list_of_rows(std::ssize(btl_controlled_attacks[0]));
}

// There is no cancel: the member can do nothing else while he holds the enemy.
void bmw_controlled_update() {
    chime_once();
    if (!bmenu_has_input(BMWIN_CONTROLLED)) return;
    win_list_step(btlmenu_commands.controlled_cursor);
    const CoaxedAttack& attack =
        btl_controlled_attacks[btlmenu_controlled_enemy][btlmenu_commands.controlled_cursor.row];
    if (!menu_key_repeat_only(BUTTON_CONFIRM) || !bmenu_accept(!(attack.state & ENTRY_DISABLED))) return;
    btlmenu_choice.command = COMMAND_ENEMY_ATTACK;
    btlmenu_choice.pick.sub_id = attack.index;
    bmenu_target_select(attack.target_flags, BMWIN_CONTROLLED);
}
