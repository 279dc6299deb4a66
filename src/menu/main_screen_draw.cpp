// What the main screen shows. Its windows slide in from three sides.
#include "menu/main_menu.h"
#include "menu/main_screen.h"
#include "menu/screens/limit_gauge.h"
#include "menu/texts.h"
#include "state/game_clock.h"
#include "state/save_vars.h"
#include "ui/character_block.h"
#include "ui/text.h"
#include "ui/widgets.h"
#include "ui/window.h"

namespace {

constexpr float DEPTH_COMMAND_HAND = 0.0001f, DEPTH_MEMBER_HAND = 0.000111f;
constexpr float DEPTH_LOCATION = 0.1f, DEPTH_TIME = 0.2f, DEPTH_MEMBER = 0.3f;
constexpr float DEPTH_PARTY = 0.4f;

constexpr int ROW_HEIGHT = 120;

int slid(int distance) { return main_screen.slide * distance / SLIDE_HOME; }

void draw_hands(const Layout& layout, int frame) {
    int command = main_screen.commands.row;
    if (main_screen.selection == Selection::Command || blink_on(frame))
        win_hand_cursor(layout, at(layout, {454, 18 + 26 * command}, {237, 9 + 13 * command}), DEPTH_COMMAND_HAND);
    if (main_screen.selection == Selection::Command) return;

    int row = (main_screen.selection == Selection::Member ? main_screen.members : main_screen.order).row;
    win_hand_cursor(layout, at(layout, {0, 90 + ROW_HEIGHT * row}), DEPTH_MEMBER_HAND);
    if (main_screen.first_pick != NO_PICK && blink_on(frame))
        win_hand_cursor(layout, at(layout, {-5, 78 + ROW_HEIGHT * main_screen.first_pick}), DEPTH_MEMBER_HAND);
}

void draw_location(const Layout& layout) {
    WinPoint top(0, at(layout, 588 - slid(168), 294 - slid(84)));
    win_text(layout, top + at(layout, {341, 18}, {170, 9}), save_var_bytes(VAR_LOCATION_NAME), INK_WHITE,
             DEPTH_LOCATION);
    win_frame(layout, win_rect_move(at(layout, {325, 0, 315, 58}, {162, 0, 158, 29}), top), DEPTH_LOCATION);
}

void draw_play_time(const Layout& layout, WinPoint left) {
    constexpr uint32_t HALF_A_SECOND = 0x8000;
    auto lock = app_clock_lock();
    uint32_t time = save_record.play_time;
    int colon_ink = save_record.play_fraction < HALF_A_SECOND ? INK_WHITE : INK_GREY;
    lock.unlock();

    auto place = [&](WinPoint hi, WinPoint lo) { return left + at(layout, hi, lo); };
    win_number(layout, place({66, 364}, {27, 182}), menu_time_hours(time), 2, INK_WHITE, DEPTH_TIME);
    win_icon(layout, place({87, 366}, {38, 183}), ICON_COLON, colon_ink, DEPTH_TIME);
    win_number_zero(layout, place({97, 364}, {43, 182}), menu_time_minutes(time), 2, INK_WHITE, DEPTH_TIME);
    win_icon(layout, place({118, 366}, {53, 183}), ICON_COLON, INK_WHITE, DEPTH_TIME);
    win_number_zero(layout, place({128, 364}, {58, 182}), menu_time_seconds(time), 2, INK_WHITE, DEPTH_TIME);
}

void draw_time_and_money(const Layout& layout) {
    WinPoint left(at(layout, 783 - slid(307), 400 - slid(154)), 0);
    win_text(layout, left + at(layout, {2, 360}, {3, 180}), MENU_TEXTS.time, INK_WHITE, DEPTH_TIME);
    draw_play_time(layout, left);
    win_text(layout, left + at(layout, {6, 390}), MENU_TEXTS.money, INK_WHITE, DEPTH_TIME);
    win_number(layout, left + at(layout, {32, 394}, {10, 197}), save_record.money, 10, INK_WHITE, DEPTH_TIME);
    win_frame(layout, win_rect_move(at(layout, {-4, 348, 168, 72}, {-2, 174, 76, 36}), left), DEPTH_TIME);
}

void draw_member(const Layout& layout, WinPoint corner, int row, const CharacterRecord& member, int frame) {
    auto place = [&](int x, int y) { return corner + at(layout, {x, y}); };
    menu_member_block(layout, place(172, 13), row, DEPTH_MEMBER);
    win_portrait(layout, place(member.flags & CHARACTER_FRONT_ROW ? 35 : 83, 11), row, DEPTH_MEMBER);

    win_text(layout, corner + at(layout, {327, 33}, {164, 16}), MENU_TEXTS.next_level, INK_WHITE, DEPTH_MEMBER);
    exp_bar_draw({layout, place(341, 54), DEPTH_MEMBER}, member);

    win_text(layout, place(327, 74), MENU_TEXTS.limit_level, INK_WHITE, DEPTH_MEMBER);
    win_number(layout, place(434, 78), member.limit_level, 1, INK_WHITE, DEPTH_MEMBER);
    limit_gauge_draw({layout, place(341, 95), DEPTH_MEMBER}, member, frame);
}

void draw_party(const Layout& layout, int frame) {
    int x = at(layout, slid(307) - 307, slid(154) - 154);
    for (int row = 0; row < PARTY_ROWS; row++)
        if (const CharacterRecord* member = save_party_member(row))
            draw_member(layout, {x, at(layout, 36 + ROW_HEIGHT * row)}, row, *member, frame);
    win_frame(layout, at(layout, {x, 24, 520, 422}, {x, 12, 260, 211}), DEPTH_PARTY);
}

}  // namespace

void menu_main_draw(int frame) {
    const Layout& layout = menu_layout();
    draw_hands(layout, frame);
    menu_command_window(layout);
    draw_location(layout);
    draw_time_and_money(layout);
    draw_party(layout, frame);
}
