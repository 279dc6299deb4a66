// What the save and load screens show in each of their stages.
#include "menu/save_screens.h"
#include "menu/texts.h"
#include "state/game_clock.h"
#include "ui/text.h"
#include "ui/widgets.h"
#include "ui/window.h"

namespace {

constexpr float DEPTH_QUESTION_HAND = 0.001f, DEPTH_DIALOG = 0.1f, DEPTH_DIALOG_BEHIND = 0.101f;
constexpr float DEPTH_HAND = 0.2f, DEPTH_FILE_NAMES = 0.21f, DEPTH_FILE_GRID = 0.211f;
constexpr float DEPTH_SLOT = 0.4f, DEPTH_SLOT_INSET = 0.5f, DEPTH_SLOT_BOX = 0.51f;

constexpr int LINE_HEIGHT = 26;
constexpr int LO_NAME_GAP = 12;  // LO's glyphs are less than half as wide, and the names must keep up with the hand

// What differs between the two screens.
struct Look {
    const GameText &title, &caption, &working;
    float header_depth, caption_depth;
    WinRect grid;
    int name_gap, hand_step;
};
const Look SAVE_LOOK = {
    MENU_TEXTS.save_title, MENU_TEXTS.save_caption, MENU_TEXTS.saving, 0.2f, 0.1f, {80, 207, 480, 67}, 17, 91};
const Look LOAD_LOOK = {
    MENU_TEXTS.load_title, MENU_TEXTS.load_caption, MENU_TEXTS.loading, 0.201f, 0.101f, {80, 206, 480, 69}, 20, 92};

void save_load_backdrop(const Layout& layout) {
    win_piece_stretched(layout, at(layout, {185, 180, 300, 321}, {93, 90, 150, 161}),
                        {&menu_portrait_batches[PORTRAIT_BACKDROP], {0, 0, 150, 150}},
                        {.depth = DEPTH_SLOT_BOX, .colour = 0xC0C0C0C0});
}

void draw_start(const Layout& layout, const SaveScreen& screen) {
    constexpr WinPoint FIRST = {267, 192};
    win_text(layout, at(layout, FIRST), MENU_TEXTS.new_game, INK_WHITE, DEPTH_HAND);
    win_text(layout, at(layout, FIRST + WinPoint(0, LINE_HEIGHT)), MENU_TEXTS.continue_game,
             screen.any_file ? INK_WHITE : INK_GREY, DEPTH_HAND);
    win_hand_cursor(layout, at(layout, FIRST + WinPoint(-51, 4 + LINE_HEIGHT * screen.start.row)), DEPTH_HAND);
    save_load_backdrop(layout);
}

// `label` and `name` may be empty. In the main menu the command window is the caption.
void draw_header(const Layout& layout, const SaveScreen& screen, const Look& look, ByteView label, ByteView name) {
    win_text(layout, at(layout, {26, 13}), look.title, INK_WHITE, look.header_depth);
    win_text(layout, at(layout, {250, 13}), label, INK_CYAN, look.header_depth);
    win_text(layout, at(layout, {340, 13}), name, INK_WHITE, look.header_depth);
    win_frame(layout, at(layout, {0, 0, 640, 51}), look.header_depth);
    if (screen.in_main_menu) return;
    win_text(layout, at(layout, {503, 13}), look.caption, INK_WHITE, DEPTH_DIALOG);
    win_frame(layout, at(layout, {476, 0, 164, 51}), look.caption_depth);
}

void draw_files(const Layout& layout, const SaveScreen& screen, const Look& look) {
    WinRect window = at(layout, look.grid);
    const ListCursor& cursor = screen.files;
    for (int row = 0; row < cursor.visible_rows; row++) {
        WinPoint pen = window.corner() + at(layout, {20, 11 + LINE_HEIGHT * row});
        for (int column = 0; column < cursor.visible_columns; column++) {
            int file = row * cursor.visible_columns + column;
            bool exists = save_files.presence[file] == SavePresence::Exists;
            win_text(layout, pen, MENU_TEXTS.file_names[file], exists ? INK_WHITE : INK_GREY, DEPTH_FILE_NAMES);
            pen.x += win_text_width(layout, MENU_TEXTS.file_names[file]) + at(layout, look.name_gap, LO_NAME_GAP);
        }
    }
    WinPoint hand(-25 + look.hand_step * cursor.column, 13 + LINE_HEIGHT * cursor.row);
    win_hand_cursor(layout, window.corner() + at(layout, hand), DEPTH_HAND);
    win_frame(layout, window, DEPTH_FILE_GRID);
}

void draw_progress(const Layout& layout, const SaveScreen& screen) {
    if (!screen.bar_shown) return;
    uint32_t colour = screen.stage == SaveStage::Checking ? 0x804020A0 : 0x80E08000;
    win_shaded_bar(layout, at(layout, {203, 255, 13 * screen.progress + 13, 17}), colour, DEPTH_DIALOG);
    win_frame(layout, at(layout, {187, 240, 233, 51}), DEPTH_DIALOG_BEHIND);
}

WinRect slot_box(const Layout& layout, int y) { return at(layout, {0, y, 640, 137}, {0, y, 320, 69}); }

void draw_slot_time_and_money(const Layout& layout, WinPoint top, const SlotPreview& game) {
    auto place = [&](int x, int y) { return top + at(layout, {x, y}); };
    win_text(layout, top + at(layout, {486, 20}, {251, 10}), MENU_TEXTS.time, INK_WHITE, DEPTH_SLOT);
    win_number_zero(layout, place(570, 24), menu_time_hours(game.play_time), 2, INK_WHITE, DEPTH_SLOT);
    win_icon(layout, place(592, 26), ICON_COLON, INK_WHITE, DEPTH_SLOT);
    win_number_zero(layout, place(602, 24), menu_time_minutes(game.play_time), 2, INK_WHITE, DEPTH_SLOT);
    win_text(layout, top + at(layout, {486, 50}, {251, 25}), MENU_TEXTS.money, INK_WHITE, DEPTH_SLOT);
    win_number(layout, place(506, 54), game.money, 10, INK_WHITE, DEPTH_SLOT);
}

// In the colours that the game's windows had.
void draw_slot_windows(const Layout& layout, WinPoint top, const SlotHead& head) {
    win_colours_save();
    win_colours_set(win_pack_colours(head.window_colours));
    win_frame(layout, win_rect_move(at(layout, {476, 9, 164, 77}, {246, 5, 74, 39}), top), DEPTH_SLOT_INSET);
    win_frame(layout, win_rect_move(at(layout, {340, 86, 300, 51}, {170, 43, 150, 26}), top), DEPTH_SLOT_INSET);
    win_frame(layout, slot_box(layout, top.y), DEPTH_SLOT_BOX);
    win_colours_restore();
}

void save_slot_draw(const Layout& layout, int y, const SlotHead& head) {
    WinPoint top(0, y);
    auto place = [&](int x, int down) { return top + at(layout, {x, down}); };
    const SlotPreview& game = head.preview;
    for (int row = 0; row < PARTY_ROWS; row++)
        if (size_t id = game.party[row]; id < CHARACTER_RECORD_OF_ID.size())
            win_portrait_sized(layout, {place(37 + 87 * row, 13), at(layout, {80, 96})}, CHARACTER_RECORD_OF_ID[id],
                               DEPTH_SLOT);
    win_text(layout, place(344, 17), game.name, INK_WHITE, DEPTH_SLOT);
    win_text(layout, place(352, 56), MENU_TEXTS.level, INK_CYAN, DEPTH_SLOT);
    WinPoint level = place(358, 60) + WinPoint(win_text_width(layout, MENU_TEXTS.level), 0);
    win_number(layout, level, game.level, 2, INK_WHITE, DEPTH_SLOT);
    win_text(layout, place(352, 99), game.location_name, INK_WHITE, DEPTH_SLOT);
    draw_slot_time_and_money(layout, top, game);
    draw_slot_windows(layout, top, head);
}

void draw_empty_slot(const Layout& layout, int y) {
    win_text(layout, WinPoint(0, y) + at(layout, {83, 55}), MENU_TEXTS.empty_slot, INK_YELLOW, DEPTH_SLOT);
    win_frame(layout, slot_box(layout, y), DEPTH_SLOT);
}

void draw_slots(const Layout& layout, const ListCursor& list, bool with_hand) {
    WinRect area = at(layout, {0, 51, 640, 411}, {0, 26, 320, 206});
    int height = slot_box(layout, 0).height;
    win_clip_begin(layout, area);
    if (with_hand) win_hand_cursor(layout, at(layout, {8, 120}) + WinPoint(0, height * list.row), DEPTH_HAND);
    int boxes = list.visible_rows + (list.scroll_state != LIST_STILL);
    for (int box = 0; box < boxes; box++) {
        int slot = list.first_row + box;
        int y = area.y + height * box + at(layout, 17, 8) * list.scroll_counter;
        if (save_slot_used(slot))
            save_slot_draw(layout, y, save_files.heads[slot]);
        else
            draw_empty_slot(layout, y);
    }
    menu_draw_portraits();
    win_clip_end(layout);
}

void draw_question(const Layout& layout, const SaveScreen& screen) {
    const bool used = save_slot_used(screen.slots.list_row());
    const GameText& question = used ? MENU_TEXTS.replace_question : MENU_TEXTS.save_question;
    win_text(layout, at(layout, {170, 203}), question, INK_WHITE, DEPTH_DIALOG);
    win_text(layout, at(layout, {233, 231}), MENU_TEXTS.yes, INK_WHITE, DEPTH_DIALOG);
    win_text(layout, at(layout, {233, 256}), MENU_TEXTS.no, INK_WHITE, DEPTH_DIALOG);
    win_hand_cursor(layout, at(layout, {188, 235 + LINE_HEIGHT * screen.question.row}), DEPTH_QUESTION_HAND);
    win_frame(layout, at(layout, {153, 190, 335, 101}), DEPTH_DIALOG);
}

void draw_notice(const Layout& layout, ByteView text) {
    WinPoint size = at(layout, {27, 51}) + WinPoint(win_text_width(layout, text), 0);
    WinPoint corner = at(layout, {320, 240}) + WinPoint(-size.x / 2, 0);
    win_text(layout, corner + at(layout, {13, 13}), text, INK_WHITE, DEPTH_DIALOG);
    win_frame(layout, {corner, size}, DEPTH_DIALOG);
}

}  // namespace

void save_screen_draw(const SaveScreen& screen, int frame) {
    const Layout& layout = menu_layout();
    const Look& look = screen.saving() ? SAVE_LOOK : LOAD_LOOK;
    ByteView label, name;
    switch (screen.stage) {
    case SaveStage::Start: return draw_start(layout, screen);
    case SaveStage::Files: draw_files(layout, screen, look); break;
    case SaveStage::Checking:
    case SaveStage::Checked:
        label = MENU_TEXTS.checking;
        draw_progress(layout, screen);
        break;
    case SaveStage::Slots:
    case SaveStage::Question:
        label = MENU_TEXTS.file_names[screen.file()];
        name = MENU_TEXTS.slot_names[screen.slots.list_row()];
        draw_slots(layout, screen.slots, screen.stage == SaveStage::Slots || frame & 2);
        if (screen.stage == SaveStage::Question) draw_question(layout, screen);
        break;
    case SaveStage::Working: draw_notice(layout, look.working); break;
    }
    draw_header(layout, screen, look, label, name);
}
