// How the menu's windows get onto the screen. Nothing here changes the menu.
#pragma once

#include <string_view>

#include "battle/menu/windows.h"
#include "state/text.h"

// The pointer, the windows, the hand. Each window is drawn at once, under its own clip; bmenu_draw_layers does the
// rest.
void bmenu_draw(const Layout& layout);

// Draws at one depth. Its places are those of 640x480, and are halved for the other layout.
struct BattleMenuPen {
    const Layout& layout;
    float depth;

    void text(WinPoint place, ByteView text, int ink = INK_WHITE) const;
    void text(WinPoint place, std::string_view ascii, int ink = INK_WHITE) const;
    void name(WinPoint place, TextKind kind, int id, int ink = INK_WHITE) const;
    void rainbow(WinPoint place, ByteView text, uint32_t phase) const;  // the inks run along it
    void number(WinPoint place, uint32_t value, int digits, int ink = INK_WHITE) const;
    void sprite(WinPoint place, WinRect source, int ink = INK_BLUE) const;
    int width(ByteView text) const;  // at 640x480
};

constexpr int ink_of_entry(bool usable) { return usable ? INK_WHITE : INK_GREY; }

// What the windows hold.
void bmenu_contents_base(const Layout& layout);
void bmenu_contents_preview(const Layout& layout);
void bmenu_contents_command(const Layout& layout);
void bmenu_contents_left_command(const Layout& layout);
void bmenu_contents_right_command(const Layout& layout);
void bmenu_contents_controlled(const Layout& layout);
void bmenu_contents_money(const Layout& layout);
void bmenu_contents_yes_no(const Layout& layout);
void bmenu_contents_magic(const Layout& layout);
void bmenu_contents_summon(const Layout& layout);
void bmenu_contents_enemy_skill(const Layout& layout);
void bmenu_contents_item(const Layout& layout);
void bmenu_contents_limit(const Layout& layout);
void bmenu_contents_reels(const Layout& layout);
void bmenu_contents_slots(const Layout& layout);
void bmenu_contents_series(const Layout& layout);

// From a prompt's first answer to its second, at 640x480.
int bmenu_yes_no_spacing(const Layout& layout);
constexpr int SERIES_ANSWER_SPACING = 144;

constexpr WinRect SPRITE_HEADING_LIMIT = {56, 0, 24, 5};

void bmenu_target_pointer_draw(const Layout& layout);
void bmenu_hand_cursor_draw(const Layout& layout);
