// The small windows: commands, a coaxed enemy's attacks, coins, and the question.
#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "battle/menu/draw.h"
#include "battle/menu/money.h"
#include "battle/menu/texts.h"
#include "battle/menu/textures.h"
#include "battle/rules/list_states.h"
#include "party/party.h"
#include "state/battle_commands.h"
#include "ui/sprites.h"
#include "ui/text.h"

namespace {

constexpr float DEPTH_COMMANDS = 0.501f, DEPTH_CONTENTS = 0.401f, DEPTH_PATTERN = 0.402f;

// Only the name is exchanged here: while the scatter command is not shown, its entry bears
// COMMAND_HURL's name but keeps its own flags. The ink and the side mark below still come from the
// entry itself.
void draw_command(const BattleMenuPen& pen, WinPoint place, const PartyCommand& entry) {
    const int shown = entry.id == COMMAND_SCATTER && !bmenu_scatter_shown() ? int(COMMAND_HURL) : entry.id;
    const GameText name = text_name(TEXT_COMMAND, shown, TEXT_SET_NAMES);
    // The limit command runs in all inks whatever its disabled flag says. Halving the frame count
    // moves the colours by one step every two frames.
    if (entry.id == COMMAND_LIMIT)
        pen.rainbow(place, name, btlmenu_frame / 2);
    else
        pen.text(place, name, ink_of_entry(!(entry.unplaced & ENTRY_DISABLED)));
    // The mark starts 4 pixels before the measured end of the name. pen.width answers at 640x480,
    // as place does, so the two can be added before the pen scales them.
    if (entry.unplaced & ENTRY_TAKES_ALL)
        pen.sprite(place + WinPoint(pen.width(name) - 4, 4), SPRITE_WHOLE_SIDE, INK_RED);
}

// The window's corner is already in the layout's own pixels, so only the indent and the 14 pixels
// down go through at(). Scaling the sum would move the text out of its window in the smaller
// layout.
void draw_side_command(const Layout& layout, BattleMenuWindowId window, int indent, int command, bool usable) {
    win_text(layout, btlmenu_windows[window].area.corner() + at(layout, WinPoint(indent, 14)),
             text_name(TEXT_COMMAND, command, TEXT_SET_NAMES), ink_of_entry(usable), DEPTH_CONTENTS);
}

// It drifts, and repeats across the window.
void draw_coin_pattern(const Layout& layout) {
    constexpr WinRect AREA = {106, 354, 316, 104};
    constexpr float WIDTH = 128, HEIGHT = 64;
    // Each frame moves u by 2/64 and v by 1/32, so both are back where they began after 32 frames
    // and no jump is seen. At frame 0 they are 3/64 and 3/32. The area spans 316/128, about 2.5
    // widths of the picture, and 104/64, about 1.6 heights, so the coordinates run past 1 and rely
    // on the texture repeating.
    const float u = float((2 * btlmenu_frame + 3) % 64) / 64, v = float((3 - btlmenu_frame) % 32) / 32;
    d3d_sfx_batch_add_rect({.area = win_on_screen(layout, at(layout, AREA)),
                            .uv = {u, v, u + AREA.width / WIDTH, v + AREA.height / HEIGHT},
                            .z = DEPTH_PATTERN},
                           bmenu_money_picture.main.get());
}

}  // namespace

// The commands are stored column by column, so cell COMMANDS_OF_A_COLUMN is the top of the second
// column. The columns begin at x 156, 260 and 348: the 16 extra pixels after the first are matched
// by the hand's offsets in hand_place, and both must change together.
void bmenu_contents_command(const Layout& layout) {
    if (bmenu_wide_window_open()) return;
    for (int cell = 0; cell < bmenu_command_columns() * COMMANDS_OF_A_COLUMN; cell++) {
        const PartyCommand& entry = bmenu_member_record().commands[cell];
        const int column = cell / COMMANDS_OF_A_COLUMN, row = cell % COMMANDS_OF_A_COLUMN;
        if (entry.id != NO_ABILITY)
            draw_command({layout, DEPTH_COMMANDS}, {156 + 88 * column + (column > 0 ? 16 : 0), 350 + 24 * row}, entry);
    }
}

// Greyed by the same test that bars the change of row, so it is asked again at each drawing.
void bmenu_contents_left_command(const Layout& layout) {
    draw_side_command(layout, BMWIN_LEFT_COMMAND, 16, COMMAND_CHANGE_ROW, !bmenu_row_change_barred());
}

void bmenu_contents_right_command(const Layout& layout) {
    draw_side_command(layout, BMWIN_RIGHT_COMMAND, 18, COMMAND_DEFEND, true);
}

// The rows are 32 pixels apart, the same step by which hand_place moves the hand for
// BMWIN_CONTROLLED.
void bmenu_contents_controlled(const Layout& layout) {
    int y = 352;
    for (const CoaxedAttack& attack : btl_controlled_attacks[btlmenu_controlled_enemy]) {
        BattleMenuPen{layout, DEPTH_COMMANDS}.name({116, y}, TEXT_ENEMY_ATTACK, attack.index);
        y += 32;
    }
}

void bmenu_contents_money(const Layout& layout) {
    const BattleMenuPen pen = {layout, DEPTH_CONTENTS};
    // The figures sit 4 pixels below their label's top. Ten digits are enough for the largest
    // uint32_t, 4294967295.
    auto line = [&](int y, std::string_view label, uint32_t coins) {
        pen.text({144, y}, label, INK_CYAN);
        pen.number({264, y + 4}, coins, 10);
    };
    const uint32_t owned = party_money_get(), thrown = bmenu_money_amount;
    pen.text({120, 360}, BMENU_TEXTS.money_title);
    line(386, BMENU_TEXTS.money_thrown, thrown);
    // Both are unsigned, so the smaller is taken off: with 300 owned and 500 chosen this shows 0,
    // where a plain subtraction would wrap to a huge sum.
    line(410, BMENU_TEXTS.money_left, owned - std::min(thrown, owned));  // a thief may have been since
    line(434, BMENU_TEXTS.money_owned, owned);
    draw_coin_pattern(layout);
}

// Measured from the first answer's text, so a longer word pushes the second answer away. The hand
// uses this same distance and stays beside the answer it points at. The pen only measures here, so
// its depth does not matter.
int bmenu_yes_no_spacing(const Layout& layout) {
    return 64 + BattleMenuPen{layout, 0}.width(text_from_ascii(BMENU_TEXTS.fall_back_answers[0]));
}

void bmenu_contents_yes_no(const Layout& layout) {
    const BattleMenuPen pen = {layout, DEPTH_CONTENTS};
    pen.text({32, 364}, BMENU_TEXTS.fall_back);
    for (int answer : {0, 1})
        pen.text({88 + answer * bmenu_yes_no_spacing(layout), 404}, BMENU_TEXTS.fall_back_answers[answer]);
}
