/*
 * Runs the limit screen, where a member's limit level is set or the learned techniques are read.
 * The state in limit_screen picks the handler, the cursor that the buttons move and what is drawn
 * on top. From the commands one path goes through choosing a level and a yes or no question to a
 * change in the save record, and the other through a level to its techniques. Each state keeps its
 * own cursor, so a later state can still read what was chosen in an earlier one.
 */
#include "menu/screens/limits.h"

#include <bit>

#include "menu/screens/controls.h"
#include "menu/screens/limit_gauge.h"
#include "menu/screens/screens.h"
#include "menu/screens/texts.h"
#include "party/levels.h"
#include "party/limits.h"
#include "state/party_battle_record.h"
#include "state/text.h"
#include "ui/message_box.h"

namespace {

LimitScreen& screen = limit_screen;

constexpr ListCursor LEVEL_GRID = list_grid(2, 2, true);

// This follows the state, so the same call means another cursor as soon as the state changes.
ListCursor& cursor() { return screen.cursors[screen.state]; }

// A bit for each technique of the level, which counts from 0.
unsigned learned_of(int level) {
    // An empty party row counts as having learned nothing. The mask keeps three bits, one for each
    // technique: 0b101 means the first and third are learned.
    const CharacterRecord* member = save_party_member(screen.member);
    return member ? member->learned_limits >> LIMITS_OF_A_LEVEL * level & 7 : 0;
}

// ---- Drawing

constexpr Area TOP_WINDOW = {0, 0, 640, 120}, HELP_BAR = {0, 120, 640, 51}, QUESTION_WINDOW = {163, 62, 315, 178};
constexpr Area LEVELS_WINDOW = {{0, 163, 640, 317}, {0, 81, 320, 159}};
constexpr Spot HELP = {42, 133};

MenuPen at_level(const MenuPen& pen, int level) {
    // Levels fill the two by two grid across and then down: level 3, counted from 0, lands 292
    // right and 137 down.
    return pen.moved(LEVELS_WINDOW.corner + Spot(292 * (level % 2), 137 * (level / 2)));
}

GameText technique_text(int level, int place, TextSet set) {
    // The technique tables go by character record, not by party row, so the row's id is translated
    // first. The party row must hold a member; the drawing makes sure of that before it gets here.
    int record = CHARACTER_RECORD_OF_ID[save_record.party[screen.member]];
    return text_name(TEXT_LIMIT, btl_char_limit_of(record, LIMITS_OF_A_LEVEL * level + place), set);
}

void limit_header(const MenuPen& pen, const CharacterRecord& member, int frame) {
    pen.member(screen.member, {18, 11}, {109, 15});
    pen.label({327, 19}, words::LIMIT_LEVEL);
    // The number is shifted by the label's width, so it follows the label however long the word
    // is.
    pen.shifted(pen.width(words::LIMIT_LEVEL)).number({333, 23}, member.limit_level, 1);
    limit_gauge_draw(pen.moved({337, 47}), member, frame);
    pen.labels({337, 81}, {100, 0}, words::LIMIT_COMMANDS);
    // The hand is steady while a command is being chosen, blinks on the chosen one in the later
    // states, and is left out under the question.
    pen.hand({289 + 100 * screen.cursors[LIMIT_STATE_COMMANDS].column, 84},
             screen.state == LIMIT_STATE_COMMANDS || (blink_on(frame) && screen.state != LIMIT_STATE_QUESTION));
}

void draw_level(const MenuPen& pen, int level) {
    pen.label({56, 26}, words::LIMIT_LEVELS[level], learned_of(level) ? INK_CYAN : INK_GREY);
    // A technique not yet learned leaves its row empty, and those after it keep their places.
    for (int place = 0; place < LIMITS_OF_A_LEVEL; place++)
        if (learned_of(level) >> place & 1)
            pen.text({79, 56 + 34 * place}, technique_text(level, place, TEXT_SET_NAMES));
}

void draw_question(const MenuPen& pen) {
    const MenuPen inside = pen.moved(QUESTION_WINDOW.corner);
    inside.labels({18, 13}, {0, 32}, words::LIMIT_QUESTION);
    inside.labels({134, 114}, {0, 26}, words::YES_NO);
    inside.hand({84, 118 + 26 * cursor().row});
    pen.window(QUESTION_WINDOW);
}

void limit_screen_draw(int frame) {
    const MenuPen pen{menu_layout()};
    pen.windows({TOP_WINDOW, HELP_BAR, LEVELS_WINDOW});
    const CharacterRecord* member = save_party_member(screen.member);
    // The windows are already drawn, so an empty party row shows them bare. What follows needs a
    // member.
    if (!member) return;
    limit_header(pen, *member, frame);
    for (int level = 0; level < LIMIT_LEVEL_COUNT; level++) draw_level(at_level(pen, level), level);

    if (screen.state == LIMIT_STATE_SET || screen.state == LIMIT_STATE_CHECK) {
        at_level(pen, list_index(cursor())).hand({6, 30});
        pen.label(HELP, screen.state == LIMIT_STATE_SET ? words::LIMIT_SET_HELP : words::LIMIT_CHECK_HELP);
    } else if (screen.state == LIMIT_STATE_TECHNIQUES) {
        // The level comes from the cursor of the state before, which still stands where the player
        // confirmed; cursor() now counts techniques.
        int level = list_index(screen.cursors[LIMIT_STATE_CHECK]);
        at_level(pen, level).hand({28, 60 + 34 * cursor().row});
        pen.text(HELP, technique_text(level, cursor().row, TEXT_SET_DESCRIPTIONS));
    } else if (screen.state == LIMIT_STATE_QUESTION) {
        draw_question(pen.at_depth(DEPTH_QUESTION));
    }
}

// ---- Buttons

// Few of this screen's steps make a sound.
void open(LimitScreenState state, const ListCursor& fresh) {
    // The state has to change first, because cursor() then refers to the new state's cursor. The
    // other way round would overwrite the cursor just used.
    screen.state = state;
    cursor() = fresh;
}

void choose_command() {
    if (cancel_pressed())
        menu_screen_leave();
    else if (confirm_pressed())
        open(cursor().column == 0 ? LIMIT_STATE_SET : LIMIT_STATE_CHECK, LEVEL_GRID);
    else if (menu_member_step(screen.member))
        snd_play_effect(MENU_SOUND_CURSOR);
}

void choose_level_to_set() {
    if (cancel_pressed()) {
        screen.state = LIMIT_STATE_COMMANDS;
    } else if (confirm_pressed()) {
        // A level without a learned technique can't be set. This also keeps an empty party row
        // from reaching the question.
        if (!learned_of(list_index(cursor()))) return menu_refuse();
        open(LIMIT_STATE_QUESTION, list_yes_or_no());
    }
}

void answer_question() {
    if (cancel_pressed()) return menu_go_back(screen.state, LIMIT_STATE_SET);
    if (!confirm_pressed()) return;
    // Row 0 is the yes. The other answer returns to the levels and leaves the record as it was.
    if (cursor().row != 0) return menu_go_on(screen.state, LIMIT_STATE_SET);

    // The pointer can't be null here: the question opens only after learned_of has found a
    // technique, which takes a member, and the member can be changed only in the command state.
    CharacterRecord& member = *save_party_member(screen.member);
    // The grid counts from 0 and the record from 1, so cell 2 sets level 3. Setting a level also
    // empties the gauge, even if it is the level already in force.
    member.limit_level = list_index(screen.cursors[LIMIT_STATE_SET]) + 1;
    member.limit_gauge = 0;
    party_limits_rebuild();
    menu_msgbox_show(text_from_ascii(words::LIMIT_IS_SET), INK_WHITE);
    menu_go_on(screen.state, LIMIT_STATE_COMMANDS);
}

// The list has a row for each technique learned, but row n is always the level's nth, learned or not.
void choose_level_to_check() {
    if (confirm_pressed()) {
        int count = std::popcount(learned_of(list_index(cursor())));
        if (count == 0) return menu_refuse();
        open(LIMIT_STATE_TECHNIQUES, list_of_rows(count));
    } else if (cancel_pressed()) {
        menu_go_back(screen.state, LIMIT_STATE_COMMANDS);
    }
}

void read_techniques() {
    if (cancel_pressed()) menu_go_back(screen.state, LIMIT_STATE_CHECK);
}

// The order must be that of LimitScreenState, in which choosing a level to set comes before the
// commands.
constexpr std::array<void (*)(), LIMIT_STATES> HANDLERS = {choose_level_to_set, choose_command, choose_level_to_check,
                                                           read_techniques, answer_question};

void limit_screen_enter() {
    // This puts the state and all cursors back to their defaults, so cursor() on the next line is
    // the one for the commands.
    screen = {.member = menu_state.selected_member};
    cursor() = list_of_columns(std::size(words::LIMIT_COMMANDS));
}

void limit_screen_update(int frame) {
    // Buttons are not read while the screen is not ready or a message is still up, so the press
    // that closes a message can't also choose something.
    if (!menu_screen_show(limit_screen_draw, frame) || menu_msgbox_state() != MSGBOX_IDLE) return;
    // The cursor moves before the handler runs, so a confirm in the same frame acts on the new
    // place.
    win_list_step(cursor());
    HANDLERS[screen.state]();
}

}  // namespace

constinit const ScreenCallbacks LIMITS_SCREEN = {limit_screen_enter, limit_screen_update};
