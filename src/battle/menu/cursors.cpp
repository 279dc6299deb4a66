// The hand in the focused window, and the pointer at the target.
#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "battle/menu/draw.h"
#include "battle/menu/lists.h"
#include "battle/menu/menu.h"
#include "battle/menu/prompt.h"
#include "battle/menu/series.h"
#include "ui/window.h"

namespace {

constexpr float DEPTH_HAND = 0.009f, DEPTH_POINTER = 0.0101f;
constexpr WinRect SPRITE_HAND_TO_LEFT = {200, 8, 24, 13}, SPRITE_NOT_NOW = {40, 16, 24, 16};
constexpr WinRect COMMAND_AREA = {0, 332, 640, 148};

// From the window's corner, at 640x480.
std::optional<WinPoint> hand_place(const Layout& layout, BattleMenuWindowId window) {
    // bmenu_list_cursor may be asked only about the windows in its table, so the others get a
    // default cursor that their cases do not read.
    const ListCursor list = bmenu_is_list(window) ? bmenu_list_cursor(window) : ListCursor();
    const ListCursor& command = btlmenu_commands.cursors[btlmenu_member];
    // list.row is the row within the visible part, not within the whole list, so the hand stays
    // inside the window however far the list is scrolled.
    const int answer = btlmenu_answer_cursor.column, list_y = 16 + 32 * list.row;
    switch (window) {
    // The first column's hand stands at x -36, left of the window's corner, and the second's at 88
    // - 20 = 68. That is 104 further on, as far apart as the two columns of text.
    case BMWIN_COMMAND: return WinPoint(88 * command.column - (command.column > 0 ? 20 : 36), 14 + 24 * command.row);
    case BMWIN_LEFT_COMMAND:
    case BMWIN_RIGHT_COMMAND: return WinPoint(-36, 16);
    case BMWIN_ENEMY_SKILL: return WinPoint(240 * list.column, list_y);
    case BMWIN_ITEM: return WinPoint(40, list_y);
    case BMWIN_MAGIC: return WinPoint(156 * list.column - 6, list_y);
    case BMWIN_SUMMON: return WinPoint(60, list_y);
    case BMWIN_LIMIT: return WinPoint(-36, 22 + 30 * list.row);
    case BMWIN_CONTROLLED: return WinPoint(-36, 16 + 32 * btlmenu_commands.controlled_cursor.row);
    case BMWIN_MONEY: return WinPoint(-36, at(layout, 14, 16));
    case BMWIN_YES_NO: return WinPoint(20 + bmenu_yes_no_spacing(layout) * answer, 62);
    case BMWIN_SERIES_PROMPT:
        // Outside the choice the prompt has no answers to point at, so there is no hand.
        if (btlmenu_series.phase != SeriesPhase::Choice) return std::nullopt;
        return WinPoint(40 + SERIES_ANSWER_SPACING * answer, 62);
    default: return std::nullopt;
    }
}

// The hand's shadow is copied from the layout and only its texel column replaced, so one shadow
// area serves both directions of the hand.
void draw_sign(const Layout& layout, WinPoint place, WinRect sprite, int ink, int shadow_u) {
    BattleMenuPen{layout, DEPTH_POINTER}.sprite(place, sprite, ink);
    Piece shadow = layout.hand_shadow;
    shadow.texels.x = int16_t(shadow_u);
    win_piece_stretched(layout, win_rect_move(layout.hand_shadow_area, at(layout, place)), shadow,
                        {DEPTH_POINTER, INK_BLUE, 0x80FFFFFF});
}

void draw_refusal(const Layout& layout) {
    constexpr WinPoint PLACE = {64, 268};
    // Bit 3 of the frame count swaps the two pictures every 8 frames: the hand for frames 0 to 7,
    // the sign for 8 to 15.
    if (btlmenu_frame & 8)
        draw_sign(layout, PLACE, SPRITE_NOT_NOW, INK_WHITE, layout.hand_shadow.texels.x);
    else
        win_hand_cursor(layout, at(layout, PLACE), DEPTH_POINTER);
}

}  // namespace

// A refused target is dealt with first: its sign has a fixed place, and pointed_at is not used as
// an index.
void bmenu_target_pointer_draw(const Layout& layout) {
    if (btlmenu_window_selector != FOCUS_TARGET) return;
    if (bmenu_target_refused()) return draw_refusal(layout);

    const BattleMenuView::Actor& actor = bmenu_view.actors[btlmenu_choice.pick.target.pointed_at];
    const WinPoint origin = win_origin(layout);
    // Brings layout pixels to 640x480 and clears the lowest bit, so that halving the place again
    // for the smaller layout loses nothing: 101 becomes 100. The & binds last, after the scaling.
    auto even = [&](int pixels) { return pixels * HI.scale / layout.scale & ~1; };
    // The usual hand stands 48 pixels to the left of the actor's point, and the one for a turned
    // actor starts at the point itself.
    const WinPoint place = {even(actor.x - origin.x) - (actor.turned ? 0 : 48), even(actor.y - origin.y)};
    // A pointer that would leave the picture or reach the command area is left out, not moved to
    // the edge. The limit of 591 leaves 48 pixels up to the right edge at 639.
    if (place.x < 0 || place.x > 591 || place.y < 32 || place.y >= COMMAND_AREA.y) return;
    if (actor.turned)
        draw_sign(layout, place, SPRITE_HAND_TO_LEFT, INK_BLUE, 0);
    else
        win_hand_cursor(layout, at(layout, place), DEPTH_POINTER);
}

void bmenu_hand_cursor_draw(const Layout& layout) {
    // The dimming does not depend on the focus, so it comes before the returns below. The alpha
    // fills the top byte over black: 0x80 gives 0x80000000.
    if (bmenu_view.dimmed)
        win_quad(layout, at(layout, COMMAND_AREA), uint32_t(bmenu_view.dim_alpha) << 24, 0, menu_batch_dim);
    // The focus values up to FOCUS_TARGET are not windows, so they must be turned away before the
    // cast and the index into btlmenu_windows.
    if (btlmenu_window_selector <= FOCUS_TARGET || bmenu_hidden()) return;
    const auto window = BattleMenuWindowId(btlmenu_window_selector);
    const std::optional<WinPoint> place = hand_place(layout, window);
    if (place && bmenu_is_open(window))
        win_hand_cursor(layout, btlmenu_windows[window].area.corner() + at(layout, *place), DEPTH_HAND);
}
