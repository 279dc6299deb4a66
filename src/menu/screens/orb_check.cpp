/*
 * Draws a member's command window and ability lists, and finds the list that belongs to a command.
 * The magic screen uses ability_at as well, so both look abilities up in the same way. A caller
 * takes the kind from ability_list_of, makes a cursor for it with orb_check_cursor and passes both
 * to orb_check_list_draw, which also shows the cost and remaining uses of the entry under the
 * hand.
 */
#include "menu/screens/orb_check.h"

#include "menu/screens/controls.h"
#include "party/spell_casting.h"
#include "state/battle_commands.h"
#include "state/command_menus.h"
#include "ui/sprites.h"

namespace {

constexpr Area LIST_WINDOW = {47, 343, 418, 120}, ENTRY_WINDOW = {465, 343, 115, 120};

struct ListShape {
    int columns, rows;
    int name_x, column_step;
};
// Indexed by the kind of list: spells, summons, enemy skills. Columns times rows give 54, 16 and
// 24 places, as many as the grids of the magic screen have.
constexpr ListShape SHAPES[] = {{3, 18, 35, 130}, {1, 16, 93, 0}, {2, 12, 40, 200}};

// A count of zero draws nothing at all, not even its label. Endless uses get a sprite in place of
// the number, and more than 99 is shown as 99.
void draw_count(const MenuPen& pen, int y, int count, std::optional<int> command) {
    if (count == 0) return;
    if (command) pen.text({0, y - 4}, text_name(TEXT_COMMAND, *command, TEXT_SET_NAMES));
    if (count == UNLIMITED_USES)
        pen.sprite({40, y}, SPRITE_ENDLESS);
    else
        pen.number({46, y}, std::min(count, 99), 2);
    pen.sprite({72, y}, SPRITE_TIMES);
}

void orb_check_detail(const MenuPen& pen, const PartyBattleRecord& member, TextKind list, const PartyAbility& entry) {
    // An empty place leaves the entry window blank.
    if (entry.id == NO_ABILITY) return;
    pen.sprite({5, 0}, SPRITE_MP_LABEL, INK_BLUE);
    pen.number({0, 39}, entry.cost, 3);
    pen.sprite({37, 39}, SPRITE_SLASH, INK_BLUE);
    pen.number({46, 39}, member.mp, 3);
    // Enemy skills show the cost and the member's MP, but no counts.
    if (list == TEXT_ENEMY_SKILL) return;
    draw_count(pen, 62, entry.link_uses, COMMAND_VOLLEY_LABEL);
    // A summon's uses are drawn without a word in front, as the label for spreading fits spells
    // only.
    draw_count(pen, 86, entry.uses, list == TEXT_SPELL ? std::optional<int>(COMMAND_SPREAD_LABEL) : std::nullopt);
}

}  // namespace

std::optional<TextKind> ability_list_of(const PartyCommand& command) {
    // An empty command cell has no list, whatever its menu type says.
    if (command.id == NO_ABILITY) return std::nullopt;
    switch (command.menu_type) {
    case BMK_MAGIC:
    case BMK_DOUBLE_MAGIC: return TEXT_SPELL;
    case BMK_SUMMON:
    case BMK_DOUBLE_SUMMON: return TEXT_SUMMON;
    case BMK_ENEMY_SKILL: return TEXT_ENEMY_SKILL;
    default: return std::nullopt;
    }
}

const PartyAbility& ability_at(const PartyBattleRecord& member, TextKind list, int index) {
    // One array holds all kinds, each starting at its own offset. The index counts within the kind
    // and isn't checked, so one that is too large would run on into the next kind.
    return member.abilities[FIRST_ATTACK_OF_KIND[list] + index];
}

// The clamp keeps the count within the four window widths of command_grid_draw: 0 is treated as 1,
// and 7 as 4.
int command_columns_of(const PartyBattleRecord& member) { return std::clamp<int>(member.command_columns, 1, 4); }

void command_grid_draw(const MenuPen& pen, const PartyBattleRecord& member) {
    constexpr int WIDTHS[] = {100, 173, 253, 320};
    const int columns = command_columns_of(member);
    // Commands run down a column before the next one starts, unlike the abilities, which run
    // across.
    for (int cell = 0; cell < columns * COMMANDS_OF_A_COLUMN; cell++) {
        int column = cell / COMMANDS_OF_A_COLUMN, row = cell % COMMANDS_OF_A_COLUMN;
        pen.text({73 * column + (column ? 21 : 12), 11 + 26 * row},
                 text_name(TEXT_COMMAND, member.commands[cell].id, TEXT_SET_NAMES));
    }
    pen.window({0, 0, WIDTHS[columns - 1], 120});
}

// Three rows are in view at a time. The cursor must be made for the same kind that is later drawn,
// since both take their columns from SHAPES.
ListCursor orb_check_cursor(TextKind list) { return list_scrolling(3, SHAPES[list].rows, SHAPES[list].columns); }

void orb_check_list_draw(const MenuPen& screen, const PartyBattleRecord& member, TextKind list,
                         const ListCursor& cursor) {
    const ListShape& shape = SHAPES[list];
    const MenuPen pen = screen.moved(LIST_WINDOW.corner);
    pen.hand({shape.name_x - 49 + shape.column_step * cursor.column, 17 + 34 * cursor.row});
    pen.scrollbar(cursor, {397, 6, 17, 108});
    pen.rows(cursor, {0, 6, 418, 108}, {0, 34}, {0, 9}, [&](const MenuPen& row, int list_row) {
        for (int column = 0; column < shape.columns; column++) {
            const PartyAbility& entry = ability_at(member, list, list_row * shape.columns + column);
            // An empty place is passed over but not closed up, so the hand's row and column still
            // lead to the right entry.
            if (entry.id == NO_ABILITY) continue;
            row.text({shape.name_x + shape.column_step * column, 13}, text_name(list, entry.id, TEXT_SET_NAMES));
            // The mark for a whole side needs uses left, of its own or through a link, and a spell
            // that can be spread; enemy skills never get it.
            if (list != TEXT_ENEMY_SKILL && (entry.uses || entry.link_uses) && spell_can_be_wide(entry))
                row.sprite({122 + shape.column_step * column, 17}, SPRITE_WHOLE_SIDE, INK_RED);
        }
    });
    // The entry window follows the cursor, not the rows in view, so list_index has to give the
    // same number as row and column do above.
    orb_check_detail(screen.moved(ENTRY_WINDOW.corner + Spot(12, 7)), member, list,
                     ability_at(member, list, list_index(cursor)));
    screen.window(LIST_WINDOW);
    screen.window(ENTRY_WINDOW);
}
