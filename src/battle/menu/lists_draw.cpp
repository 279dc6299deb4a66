/*
 * Draws the contents of the magic, summon, enemy skill, item and limit windows. The three ability
 * lists share one path: scroll bar, visible entries, then the cost pane for the entry at the
 * cursor. Entries are fetched afresh through bmenu_list_entry on each draw, and nothing here
 * changes the cursors. The item list reuses the entry loop with its own icon and count, while the
 * limits are few enough to be walked directly without a cursor.
 */
#include <algorithm>

#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "battle/menu/draw.h"
#include "battle/menu/lists.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "state/battle_commands.h"
#include "ui/sprites.h"
#include "ui/widgets.h"
#include "ui/window.h"

namespace {

constexpr float DEPTH_LIST = 0.401f, DEPTH_LIMITS = 0.301f;
constexpr WinRect SPRITE_HEADING_LEVEL = {200, 24, 26, 6};
constexpr uint32_t LIMIT_GLOW = 0x90900000;

// Draws the names, and hands over each with its place. A list that scrolls shows one row more.
void draw_entries(const BattleMenuPen& pen, BattleMenuWindowId list, int left, int column_width, auto draw_more) {
    const ListCursor& cursor = bmenu_list_cursor(list);
    // While scroll_counter is not 0 the rows are shifted by 8 units a count, a quarter of the
    // 32-unit row pitch, so a fourth row is needed to fill the gap. With a counter of 2, row 1
    // lies at 360 + 32 + 16 = 408.
    for (int row = 0; row < LIST_VISIBLE_ROWS + (cursor.scroll_counter != 0); row++) {
        for (int column = 0; column < cursor.total_columns; column++) {
            const std::optional<ListEntry> entry = bmenu_list_entry(list, column, cursor.first_row + row);
            // An empty place is skipped but keeps its room, since places are computed from row and
            // column and not from a running count.
            if (!entry) continue;
            const WinPoint place = {left + column_width * column, 360 + 32 * row + 8 * cursor.scroll_counter};
            pen.name(place, bmenu_list_text_kind(list), entry->id, ink_of_entry(entry->usable));
            draw_more(place, *entry);
        }
    }
}

void draw_scroll_bar(const BattleMenuPen& pen, int x, int total_rows, int first_row) {
    win_scrollbar(pen.layout, {LIST_VISIBLE_ROWS, total_rows, first_row, at(pen.layout, WinRect(x, 354, 20, 100))},
                  pen.depth);
}

// The pane on the right: what the entry at the cursor costs, and how often it can still be spread or repeated.
void draw_costs(const BattleMenuPen& pen, BattleMenuWindowId list) {
    auto place = [](int x, int y) { return WinPoint(528 + x, 348 + y); };
    auto uses = [&](int y, int count) {
        if (count == UNLIMITED_USES)
            pen.sprite(place(38, y), SPRITE_ENDLESS, INK_YELLOW);
        else
            pen.number(place(38, y), count, 2);
        pen.sprite(place(70, y), SPRITE_TIMES, INK_WHITE);
    };
    pen.sprite(place(6, 0), SPRITE_MP_LABEL);
    pen.sprite(place(42, 36), SPRITE_SLASH);
    pen.number(place(50, 36), bmenu_member_record().mp, 3);

    const std::optional<ListEntry> entry = bmenu_list_entry_at_cursor(list);
    // With no entry at the cursor the pane still shows its label, the slash and the member's
    // current MP, just without a cost.
    if (!entry) return;
    // The pointer is set for spells, summons and skills only, so this pane must not be drawn for
    // items or limits.
    const PartyAbility& ability = *entry->ability;
    pen.number(place(0, 36), ability.cost, 3);
    // Enemy skills show their cost alone, whatever their use counts say.
    if (list == BMWIN_ENEMY_SKILL) return;
    if (ability.link_uses) {
        pen.name(place(-10, 56), TEXT_COMMAND, COMMAND_VOLLEY_LABEL);
        uses(60, ability.link_uses);
    }
    if (ability.uses) {
        // Only magic names the count. A summon's remaining uses stand there without a label.
        if (list == BMWIN_MAGIC) pen.name(place(-10, 78), TEXT_COMMAND, COMMAND_SPREAD_LABEL);
        uses(84, ability.uses);
    }
}

void draw_abilities(const Layout& layout, BattleMenuWindowId list, int left, int column_width) {
    const BattleMenuPen pen = {layout, DEPTH_LIST};
    draw_scroll_bar(pen, 476, bmenu_list_cursor(list).total_rows, bmenu_list_cursor(list).first_row);
    draw_entries(pen, list, left, column_width, [&](WinPoint place, const ListEntry& entry) {
        if (list == BMWIN_MAGIC && entry.ability->state & ENTRY_TAKES_ALL)
            pen.sprite(place + WinPoint(104, 4), SPRITE_WHOLE_SIDE, INK_RED);
    });
    draw_costs(pen, list);
}

}  // namespace

void bmenu_contents_magic(const Layout& layout) { draw_abilities(layout, BMWIN_MAGIC, 42, 156); }
// A column width of 0 suits a single column; a second one would be drawn on top of the first.
void bmenu_contents_summon(const Layout& layout) { draw_abilities(layout, BMWIN_SUMMON, 112, 0); }
void bmenu_contents_enemy_skill(const Layout& layout) { draw_abilities(layout, BMWIN_ENEMY_SKILL, 48, 240); }

void bmenu_contents_item(const Layout& layout) {
    const BattleMenuPen pen = {layout, DEPTH_LIST};
    if (btl_items.pairs > LIST_VISIBLE_ROWS)
        draw_scroll_bar(pen, 614, 2 * btl_items.pairs, bmenu_list_cursor(BMWIN_ITEM).first_row);
    draw_entries(pen, BMWIN_ITEM, 130, 0, [&](WinPoint place, const ListEntry& entry) {
        const int ink = ink_of_entry(entry.usable);
        win_item_icon(layout, at(layout, WinPoint(94, place.y - 4)), entry.id, pen.depth);
        win_icon(layout, at(layout, WinPoint(366, place.y + 4)), ICON_COLON, ink, pen.depth);
        pen.number({378, place.y + 4}, entry.count, 2, ink);
    });
}

void bmenu_contents_limit(const Layout& layout) {
    const CharacterRecord* character = save_party_member(btlmenu_member);
    if (!character) return;
    const BattleMenuPen pen = {layout, DEPTH_LIMITS};
    // The loop ends at the first empty entry, so a limit behind a gap would not be shown.
    for (int row = 0; const auto entry = bmenu_list_entry(BMWIN_LIMIT, 0, row); row++)
        pen.name({176, 368 + 30 * row}, TEXT_LIMIT, entry->id);
    pen.sprite({170, 356}, SPRITE_HEADING_LIMIT);
    pen.sprite({228, 356}, SPRITE_HEADING_LEVEL);
    // The digits lie side by side, 8 apart: level 1 is cut at x = 64, level 4 at 88. The clamp
    // keeps a level outside 1 to 4 from cutting out some other picture.
    pen.sprite({280, 352}, {56 + 8 * std::clamp<int>(character->limit_level, 1, 4), 16, 8, 8});

    const BattleMenuWindow& window = btlmenu_windows[BMWIN_LIMIT];
    // The pane is stored relative to its window, so it is moved by the window's corner first. The
    // glow takes the larger depth and thus stays behind the limit names.
    win_quad(layout, win_interior(layout, win_rect_move(window.panes[0], window.area.corner())), LIMIT_GLOW, DEPTH_LIST,
             menu_batch_flat_add2);
}
