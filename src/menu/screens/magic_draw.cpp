// What the magic screen shows.
#include "menu/screens/magic.h"
#include "menu/screens/orb_check.h"
#include "menu/screens/texts.h"
#include "party/spell_casting.h"
#include "ui/sprites.h"

namespace {

const MagicScreen& screen = magic_screen;

constexpr Area TOP_WINDOW = {0, 0, 640, 163}, HELP_BAR = {0, 163, 640, 51}, LIST_WINDOW = {0, 206, 640, 274};
constexpr Area COMMAND_LIST = {476, 43, 164, 120}, NAME_BOX = {476, 0, 164, 51}, MP_PANEL = {498, 43, 142, 120};
constexpr Area TARGET_WINDOW = {167, 107, 293, 366}, SPELL_BOX = {321, 64, 154, 51};

void draw_commands(const MenuPen& pen) {
    const MenuPen inside = pen.moved(COMMAND_LIST.corner);
    // The hand goes by the command's row alone and may stand on a kind that isn't known yet, where
    // choose_command refuses.
    inside.hand({-20, 19 + 34 * screen.list()});
    // A kind not yet found leaves a gap in place of its word, so the words below keep the rows
    // that the hand counts.
    for (TextKind list : {TEXT_SPELL, TEXT_SUMMON, TEXT_ENEMY_SKILL})
        if (magic_list_known(list)) inside.label({32, 15 + 34 * list}, words::MAGIC_COMMANDS[list]);
    pen.window(COMMAND_LIST);
}

void draw_grid(const MenuPen& pen, int frame) {
    const ListCursor& grid = screen.grid();
    const bool spells = screen.list() == TEXT_SPELL;
    const Spot column_step = spells ? Spot(168, 0) : Spot(300, 0), first = {spells ? 77 : 57, 17};
    // The target window covers x 167 to 460. The hand of the first column, at x 25, stays clear of
    // it and blinks, but those of the other columns, at 193 and 361, would lie under it and are
    // left out.
    const bool under_targets = screen.state == MAGIC_STATE_TARGET && grid.column > 0;
    pen.hand(first + Spot(-52, 5 + 36 * grid.row) + column_step * grid.column,
             screen.state != MAGIC_STATE_TARGET || (blink_on(frame) && !under_targets));
    pen.scrollbar(grid, {618, 9, 17, 259});
    pen.rows(grid, {0, 9, 640, 259}, {0, 36}, {0, 9}, [&](const MenuPen& row, int list_row) {
        for (int column = 0; column < grid.total_columns; column++) {
            // Abilities run across and then down: in the spell grid row 2, column 1 is index 7.
            int index = list_row * grid.total_columns + column;
            int id = ability_at(party_battle_records[screen.caster], screen.list(), index).id;
            // Only spells can be cast from this screen, so only they turn grey when they can't be;
            // the names in the other lists stay white.
            row.text(first + column_step * column, text_name(screen.list(), id, TEXT_SET_NAMES),
                     !spells || spell_castable(id) ? INK_WHITE : INK_GREY);
        }
    });
}

void draw_supports(const MenuPen& pen, const PartyAbility& entry) {
    // These are places in words::SUPPORTS, and the two must stay in step: first two counts, then
    // the flags, then the strength.
    enum Line { WIDE, VOLLEY, FIRST_FLAG, STRENGTH = 7 };
    pen.label({267, 17}, words::SUPPORT_CAPTION, INK_CYAN);

    std::array<int, std::size(words::SUPPORTS)> amounts{};
    // Enemy skills leave every amount at zero and so end at the line for no support.
    if (screen.list() != TEXT_ENEMY_SKILL) {
        // The spreading count is shown for spells alone; a summon's uses are not listed here.
        amounts[WIDE] = screen.list() == TEXT_SPELL ? entry.uses : 0;
        amounts[VOLLEY] = entry.link_uses;
        for (int line = FIRST_FLAG; line < STRENGTH; line++) amounts[line] = entry.flags >> (line - FIRST_FLAG) & 1;
        amounts[STRENGTH] = support_strength(entry.flags);
    }

    int shown = 0;
    for (int line = 0; line < std::ssize(amounts); line++) {
        if (amounts[line] == 0) continue;
        // Supports with nothing to show are skipped and the rest close up, four to a column. The
        // fifth one shown starts the second column, at x 387 and y 45.
        const MenuPen place = pen.moved({267 + 120 * (shown / 4), 45 + 26 * (shown % 4)});
        shown++;
        place.label({}, words::SUPPORTS[line]);
        // Counts get a number and a times sign, the strength a number alone, and a flag just its
        // word.
        if (line < FIRST_FLAG || line == STRENGTH) place.number({59, 4}, amounts[line], 3);
        if (line < FIRST_FLAG) place.sprite({96, 4}, SPRITE_TIMES);
    }
    if (shown == 0) pen.label({267, 45}, words::NO_SUPPORT);
}

void draw_entry(const MenuPen& pen) {
    const PartyAbility& entry = screen.entry();
    // The name box and the MP panel overlap between y 43 and 51, so each has its own depth.
    const MenuPen name = pen.at_depth(DEPTH_QUESTION), panel = pen.at_depth(DEPTH_POPUP);
    name.label(NAME_BOX.corner + Spot(32, 13), words::MAGIC_COMMANDS[screen.list()]);
    name.window(NAME_BOX);
    panel.sprite(MP_PANEL.corner + Spot(31, 24), SPRITE_MP_LABEL, INK_BLUE);
    panel.window(MP_PANEL);
    // On an empty place both boxes remain, but there is no cost, description or support to show.
    if (entry.id == NO_ABILITY) return;

    panel.number_zero(MP_PANEL.corner + Spot(52, 77), entry.cost, 3);
    pen.text(HELP_BAR.corner + Spot(27, 13), text_name(screen.list(), entry.id, TEXT_SET_DESCRIPTIONS));
    draw_supports(pen, entry);
}

void draw_targets(const MenuPen& pen, int frame) {
    // The box with the spell's name hangs over the top edge of the target window, so it needs a
    // depth apart from it.
    const MenuPen name = pen.at_depth(DEPTH_QUESTION);
    name.text_centred({398, 77}, text_name(TEXT_SPELL, screen.entry().id, TEXT_SET_NAMES));
    name.window(SPELL_BOX);
    for (int row = 0; row < PARTY_ROWS; row++)
        if (save_party_member(row)) pen.moved({0, 120 * row}).member(row, {202, 122}, {295, 124});
    pen.window(TARGET_WINDOW);
    // With the whole party as target the hand changes row each frame, as it does on the item
    // screen.
    pen.hand({160, 167 + 120 * (screen.on_all ? frame % PARTY_ROWS : screen.cursors[MAGIC_STATE_TARGET].row)});
}

}  // namespace

// The command window and the entry's boxes share the right side of the screen, so just one of them
// is drawn. The list's window is always there, but stays empty until a list is entered.
void magic_screen_draw(int frame) {
    const MenuPen pen{menu_layout()};
    if (screen.state == MAGIC_STATE_COMMANDS) {
        draw_commands(pen.at_depth(DEPTH_POPUP));
    } else {
        draw_entry(pen);
        draw_grid(pen.moved(LIST_WINDOW.corner), frame);
    }
    if (screen.state == MAGIC_STATE_TARGET) draw_targets(pen.at_depth(DEPTH_POPUP), frame);
    pen.member(screen.caster, {16, 35}, {107, 37});
    pen.windows({TOP_WINDOW, HELP_BAR, LIST_WINDOW});
}
