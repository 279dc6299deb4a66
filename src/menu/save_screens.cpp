#include "menu/save_screens.h"

#include <utility>

#include "menu/main_menu.h"
#include "menu/texts.h"
#include "sound/sound.h"
#include "ui/input.h"
#include "ui/message_box.h"
#include "ui/window.h"

namespace {

constexpr int FADE_SPEED = 15;
constexpr int SHORT_DELAY = 10, SAVE_CHECK_DELAY = 60;
constexpr int ANSWER_YES = 0;
constexpr PackedColours TITLE_COLOURS = {0x800000B0, 0x80000080, 0x80000050, 0x80000020};

constexpr ListCursor FILE_GRID = {
    .visible_columns = 5, .visible_rows = 2, .total_columns = 5, .total_rows = 2, .vertical_mode = LIST_WRAP_ROWS};
constexpr ListCursor SLOT_LIST = {.visible_rows = SAVE_LIST_ROWS, .total_rows = SAVE_SLOT_COUNT, .page_keys = true};

SaveScreen& screen = save_screen;

// Of a screen that runs on its own.
bool initialised = false;
int frame_counter = 0;

bool confirmed() { return menu_key_pressed_only(BUTTON_CONFIRM); }
bool cancelled() { return menu_key_pressed_only(BUTTON_CANCEL); }

void go_to(SaveStage stage, MenuSound sound, int delay = 0) {
    snd_play_effect(sound);
    screen.stage = stage;
    screen.delay = delay;
}

void refuse(ByteView message, int ink = INK_WHITE) {
    snd_play_effect(MENU_SOUND_REFUSE);
    menu_msgbox_show(message, ink);
}

void fade_out(MenuSound sound) {
    snd_play_effect(sound);
    screen.fade = FadePhase::Out;
    menu_set_frame_skip(false);
}

void save_screen_exit() {
    menu_portraits_free();
    save_buffer_free();
    menu_state.portraits_all = false;
}

void step_start() {
    if (!confirmed()) return win_list_step(screen.start);
    if (screen.start.row == START_NEW_GAME) {
        screen.new_game = true;
        fade_out(MENU_SOUND_ACCEPTED);
    } else if (screen.any_file) {
        screen.files = FILE_GRID;
        go_to(SaveStage::Files, MENU_SOUND_CURSOR);
    } else {
        snd_play_effect(MENU_SOUND_REFUSE);
    }
}

void open_file() {
    if (save_files.presence[screen.file()] == SavePresence::None) return refuse(MENU_TEXTS.no_file);
    if (screen.saving()) snd_play_effect(MENU_SOUND_CURSOR);
    switch (save_file_read(screen.purpose, screen.file())) {
    case SaveReadResult::NoFile: return refuse(MENU_TEXTS.no_file);
    case SaveReadResult::NoMemory: return refuse(MENU_TEXTS.no_memory);
    case SaveReadResult::Invalid: return refuse(MENU_TEXTS.invalid_file);
    case SaveReadResult::Read: break;
    }
    screen.stage = SaveStage::Checking;
    screen.delay = screen.saving() ? SAVE_CHECK_DELAY : SHORT_DELAY;
    screen.progress = 0;
    screen.bar_shown = false;
    screen.slots = SLOT_LIST;
    if (screen.saving()) return;
    screen.slots.first_row = save_files.position.first_row;
    screen.slots.row = save_files.position.cursor_row;
}

void leave_files() {
    if (!screen.saving()) return go_to(SaveStage::Start, MENU_SOUND_CANCEL);
    if (!screen.in_main_menu) return fade_out(MENU_SOUND_CANCEL);
    snd_play_effect(MENU_SOUND_CANCEL);
    save_screen_exit();
    menu_party_portraits_load();
    menu_screen_close();
}

void step_files() {
    if (confirmed())
        open_file();
    else if (cancelled())
        leave_files();
    else
        win_list_step(screen.files);
}

void step_checking() {
    if (!std::exchange(screen.bar_shown, true)) return;
    if (save_slot_used(screen.progress)) save_slot_preview_copy(screen.progress);
    if (screen.progress < SAVE_SLOT_COUNT - 1)
        screen.progress++;
    else
        go_to(SaveStage::Checked, MENU_SOUND_CHECKED, SHORT_DELAY);
}

void choose_slot() {
    if (screen.saving()) {
        screen.question = list_of_rows(2);
        go_to(SaveStage::Question, MENU_SOUND_CURSOR);
    } else if (save_slot_used(screen.slots.list_row())) {
        go_to(SaveStage::Working, MENU_SOUND_CURSOR, SHORT_DELAY);
    } else {
        snd_play_effect(MENU_SOUND_REFUSE);
    }
}

void step_slots() {
    bool was_still = screen.slots.scroll_state == LIST_STILL;
    save_slot_list_step(screen.slots);
    if (!was_still || screen.slots.scroll_state != LIST_STILL) return;
    if (confirmed()) {
        choose_slot();
    } else if (cancelled()) {
        save_buffer_free();
        go_to(SaveStage::Files, MENU_SOUND_CANCEL);
    }
}

void step_question() {
    if (confirmed() && screen.question.row == ANSWER_YES)
        go_to(SaveStage::Working, MENU_SOUND_CURSOR, SHORT_DELAY);
    else if (confirmed() || cancelled())
        go_to(SaveStage::Slots, MENU_SOUND_CANCEL);
    else
        win_list_step(screen.question);
}

void write_game() {
    screen.stage = SaveStage::Slots;
    if (!save_file_write(screen.file(), screen.slots.list_row(), {screen.slots.first_row, screen.slots.row})) {
        snd_play_effect(MENU_SOUND_REFUSE);
        return menu_msgbox_show(MENU_TEXTS.write_failed, INK_YELLOW, true);  // or it would pass for that of a success
    }
    snd_play_effect(MENU_SOUND_ACCEPTED);
    menu_msgbox_show(MENU_TEXTS.saved, INK_WHITE);
}

void load_game() {
    if (save_slot_restore(screen.slots.list_row())) return fade_out(MENU_SOUND_ACCEPTED);
    screen.stage = SaveStage::Slots;
    refuse(MENU_TEXTS.damaged_data, INK_GREY);
}

void step_stage() {
    if (screen.delay > 0) {
        screen.delay--;
        return;
    }
    switch (screen.stage) {
    case SaveStage::Start: return step_start();
    case SaveStage::Files: return step_files();
    case SaveStage::Checking: return step_checking();
    case SaveStage::Checked: screen.stage = SaveStage::Slots; return;
    case SaveStage::Slots: return step_slots();
    case SaveStage::Question: return step_question();
    case SaveStage::Working: return screen.saving() ? write_game() : load_game();
    }
}

bool has_input() {
    if (menu_msgbox_state() != MSGBOX_IDLE) return false;
    return screen.in_main_menu ? menu_command_state() == COMMAND_COLLAPSED : screen.fade == FadePhase::Running;
}

void save_load_screen_enter() {
    screen = {.start = list_of_rows(2)};
    screen.start.row = START_CONTINUE;
    win_colours_set(TITLE_COLOURS);
    menu_portraits_load_all(PortraitSet::Characters);
    menu_backdrop_load();
    screen.any_file = save_files_scan(false);
    menu_state.portraits_all = true;
}

// True when the screen has faded out and is closed.
bool step_on_its_own(void (*enter)()) {
    if (!std::exchange(initialised, true)) {
        frame_counter = 0;
        enter();
        menu_input_repeat_set();
    }
    menu_msgbox_draw(menu_layout());
    save_screen_update(frame_counter++);
    if (screen.fade != FadePhase::Finished) return false;
    initialised = false;
    save_screen_exit();
    menu_state.leave_request = true;
    return true;
}

}  // namespace

void save_screen_enter(bool from_field) {
    screen = {.purpose = SavePurpose::Save, .in_main_menu = !from_field, .stage = SaveStage::Files, .files = FILE_GRID};
    menu_portraits_load_all(from_field ? PortraitSet::Characters : PortraitSet::InPlaceOfParty);
    save_files_scan(true);
    menu_state.portraits_all = true;
}

void save_screen_update(int frame) {
    if (screen.in_main_menu)
        menu_command_window(menu_layout());
    else
        screen.fade = menu_fade_phase_step(screen.fade, FADE_SPEED);
    save_screen_draw(screen, frame);
    if (has_input()) step_stage();
}

void save_screen_frame() {
    step_on_its_own([] { save_screen_enter(true); });
}

bool save_load_screen_frame() {
    if (step_on_its_own(save_load_screen_enter)) win_colours_of_game();
    return screen.new_game;
}

void save_screens_reset() { initialised = false; }
