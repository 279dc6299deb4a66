/*
 * Runs the five list windows, for spells, summons, enemy skills, items and limits, with one set of
 * functions and a table of their differences. Opening a list refreshes its abilities and sets up
 * its cursor; each update then steps the cursor and handles confirm and cancel. Whatever the
 * source, an entry is read as a ListEntry, with nullopt for an empty place. A usable one is put
 * into btlmenu_choice and leads on to the choice of a target. The cursors and abilities are those
 * of btlmenu_member, which must be set first.
 */
#include "battle/menu/lists.h"

#include <algorithm>

#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "sound/sound.h"
#include "state/kernel.h"
#include "ui/input.h"
#include "ui/sounds.h"

namespace {

// rows stays 0 for items and limits, whose length is found when they are opened. Without rules
// there is no command list to refresh.
struct ListKind {
    BattleMenuWindowId window;
    TextKind texts;
    int columns = 1;
    int rows = 0;                      // of abilities
    std::optional<CommandList> rules;  // which of their lists that is
    bool previews = false;
    bool closes_silently = false;
};

// The grid of the spells has no room for the last two of their 56.
constexpr std::array<ListKind, LIST_WINDOWS> LISTS = {{
    {BMWIN_MAGIC, TEXT_SPELL, 3, 18, LIST_MAGIC, true},
    {BMWIN_SUMMON, TEXT_SUMMON, 1, 16, LIST_SUMMONS},
    {BMWIN_ENEMY_SKILL, TEXT_ENEMY_SKILL, 2, 12, LIST_SKILLS, false, true},
    {.window = BMWIN_ITEM, .texts = TEXT_ITEM, .previews = true},
    {BMWIN_LIMIT, TEXT_LIMIT},
}};

// Gives LISTS.end() for a window that is not a list, so bmenu_is_list has to be true before the
// result is read.
const ListKind* kind_of(int window) { return std::ranges::find(LISTS, window, &ListKind::window); }

// At least 1, so a member with no limits still gets a window one row high and a cursor with a row
// to stand on.
int limit_count() { return std::clamp<int>(bmenu_member_record().limits.count, 1, LIMITS_OF_A_LEVEL); }

std::optional<ListEntry> item_entry(int index) {
    if (index >= std::ssize(btl_items.entries) || btl_items.entries[index].empty()) return std::nullopt;
    const BattleItem& item = btl_items.entries[index];
    // Throwing and using are barred by different bits, so the same item can be usable in one list
    // and greyed in the other. A barred item is still returned, as only an empty slot counts as no
    // entry.
    const int barred = btlmenu_choice.kind == BMK_THROW ? ITEM_NOT_THROWN : ITEM_NOT_IN_BATTLE;
    return ListEntry{item.id, item.target_flags, !(item.restrictions & barred), item.count};
}

std::optional<ListEntry> limit_entry(int index) {
    if (index >= limit_count()) return std::nullopt;
    const PartyLimits& limits = bmenu_member_record().limits;
    return ListEntry{limits.ids[index], limits.target_flags[index], true};
}

std::optional<ListEntry> ability_entry(const ListKind& kind, int index) {
    if (index >= kind.columns * kind.rows) return std::nullopt;
    // All the member's abilities share one array, in which each kind has its own first index. In
    // the spells' three columns, row 2 and column 1 make index 7 from there. Gaps are kept, so a
    // missing ability leaves its cell empty and the others in place.
    const PartyAbility& ability = bmenu_member_record().abilities[FIRST_ATTACK_OF_KIND[kind.texts] + index];
    if (ability.id == NO_ABILITY) return std::nullopt;
    return ListEntry{ability.id, ability.attack_flags, !(ability.state & ENTRY_DISABLED), 0, &ability};
}

ListCursor fresh_cursor(const ListKind& kind) {
    if (kind.window == BMWIN_LIMIT) {
        ListCursor cursor = list_of_rows(limit_count());
        if (limit_count() == 1) cursor.vertical_mode = LIST_SCROLL;  // which is silent
        return cursor;
    }
    // The items' length comes from btl_items, two rows to a pair: 5 pairs make 10 rows.
    return {.visible_columns = kind.columns,
            .visible_rows = LIST_VISIBLE_ROWS,
            .total_columns = kind.columns,
            .total_rows = kind.window == BMWIN_ITEM ? 2 * btl_items.pairs : kind.rows,
            .horizontal_mode = LIST_RUN_ON,
            .page_keys = true};
}

void fit_limit_window() {
    BattleMenuWindow& window = btlmenu_windows[BMWIN_LIMIT];
    // Two limits give 24 + 64 = 88 pixels at 640x480, before at() fits it to the layout. The
    // pane's 3 pixels less are taken off after that scaling.
    window.area.height = int16_t(at(menu_layout(), 24 + 32 * limit_count()));
    window.panes[0].height = int16_t(window.area.height - 3);
}

void take_entry(const ListKind& kind, const ListEntry& entry) {
    const ListCursor& cursor = bmenu_list_cursor(kind.window);
    btlmenu_choice.pick.sub_id = entry.id;
    // The place in the whole list and not in the visible part: for spells, list row 4 and column 2
    // give 14.
    btlmenu_choice.pick.list_index = cursor.list_row() * kind.columns + cursor.column;
    bmenu_target_select(entry.target_flags, kind.window);
    // Only spells and items go on from here. Their kernel record names the preview, and with
    // PREVIEW_NONE no window is opened.
    if (!kind.previews) return;
    btlmenu_lists.preview_mode = kernel_record_byte(kind.texts, entry.id);
    if (btlmenu_lists.preview_mode != PREVIEW_NONE) bmenu_window_open(BMWIN_PREVIEW);
}

}  // namespace

bool bmenu_is_list(int window) { return kind_of(window) != LISTS.end(); }
TextKind bmenu_list_text_kind(BattleMenuWindowId list) { return kind_of(list)->texts; }

ListCursor& bmenu_list_cursor(BattleMenuWindowId list) {
    // The position in LISTS is also the index of the member's cursor, so LISTS needs an entry for
    // the window asked about.
    return btlmenu_lists.cursors[btlmenu_member][kind_of(list) - LISTS.begin()];
}

// Items and limits have one column, so for them the row alone is the index and column is ignored.
std::optional<ListEntry> bmenu_list_entry(BattleMenuWindowId list, int column, int row) {
    if (list == BMWIN_ITEM) return item_entry(row);
    if (list == BMWIN_LIMIT) return limit_entry(row);
    return ability_entry(*kind_of(list), row * kind_of(list)->columns + column);
}

std::optional<ListEntry> bmenu_list_entry_at_cursor(BattleMenuWindowId list) {
    const ListCursor& cursor = bmenu_list_cursor(list);
    return bmenu_list_entry(list, cursor.column, cursor.list_row());
}

void bmw_list_open(BattleMenuWindowId list) {
    const ListKind& kind = *kind_of(list);
    // Done before the list is first shown, so its entries carry their present state.
    if (kind.rules) btl_command_lists_refresh(btlmenu_member, *kind.rules);
    if (list == BMWIN_LIMIT) fit_limit_window();

    ListCursor& cursor = bmenu_list_cursor(list);
    // The old cursor is set aside because the sizes must be new at each opening. With
    // cursor_memory only the position is taken back from it.
    const ListCursor last = std::exchange(cursor, fresh_cursor(kind));
    if (!btlmenu_commands.cursor_memory) return;
    cursor.column = last.column;
    // The list may show fewer rows than last time: with one visible row, a remembered row 1
    // becomes 0.
    cursor.row = std::min(last.row, cursor.visible_rows - 1);
    cursor.first_row = last.first_row;
}

void bmw_list_update(BattleMenuWindowId list) {
    const ListKind& kind = *kind_of(list);
    // Done before the test for input, so the entries stay current while another window has the
    // focus.
    if (kind.rules) btl_command_lists_refresh(btlmenu_member, *kind.rules);
    // Leaving here keeps btl_items.changed set until the item list has the input again, so a
    // change made meanwhile is not missed.
    if (!bmenu_has_input(list)) return;
    // A press in this step was meant for the list as it was.
    if (list == BMWIN_ITEM && std::exchange(btl_items.changed, false)) {
        btlmenu_input_taken = true;
        return;
    }

    ListCursor& cursor = bmenu_list_cursor(list);
    win_list_step(cursor);
    // No press counts while the list is scrolling, as the entry under the hand is still on its
    // way. The step comes first, so a confirm takes the entry the cursor has just reached.
    if (cursor.scroll_state != LIST_STILL) return;
    if (menu_key_repeat_only(BUTTON_CONFIRM)) {
        const std::optional<ListEntry> entry = bmenu_list_entry_at_cursor(list);
        // An empty place is passed on as not usable, like a barred entry. This relies on
        // bmenu_accept answering false to false, since *entry is read right after it.
        if (bmenu_accept(entry && entry->usable)) take_entry(kind, *entry);
    } else if (menu_key_repeat_only(BUTTON_CANCEL)) {
        if (!kind.closes_silently) snd_play_effect(MENU_SOUND_CANCEL);
        // A target picked earlier for this choice goes with the list, so it is dropped before the
        // window is left.
        bmenu_first_pick_drop();
        bmenu_window_leave(list);
    }
}
