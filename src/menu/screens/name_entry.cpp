/*
 * Lets the player name a character or the bird, picking letters from a grid or typing them. The
 * first frame sets up the visit, the frames while it is running read the buttons and keys, and the
 * last step of the fade hands over to name_entry_finish. The hand is either in the grid or on the
 * commands, and both ways of entering letters work on the same NameEdit. During the visit the
 * keypad replaces the player's own buttons, which are kept in the screen and must be put back at
 * the end.
 */
#include "menu/screens/name_entry.h"

#include "engine/input_device.h"
#include "menu/character_templates.h"
#include "menu/screens/pen.h"
#include "menu/screens/screens.h"
#include "menu/screens/texts.h"
#include "party/levels.h"
#include "party/party.h"
#include "ui/textures.h"
#include "ui/window.h"

namespace {

NameEntryScreen& screen = name_entry_screen;

// The values are the rows of the command list, so they must keep the order of
// words::NAME_COMMANDS.
enum NameCommand { SPACE, DELETE, DONE, DEFAULT };
constexpr int FADE_SPEED = 10, FIRST_BIRD_ARGUMENT = 100, BATTLE_TEXT_TITLE = 10;
constexpr uint32_t KEY_BACKSPACE = 14, KEY_LEFT_SHIFT = 42, KEY_RIGHT_SHIFT = 54, KEY_SPACE = 57;
constexpr uint32_t KEY_LEFT_CONTROL = 29, KEY_RIGHT_CONTROL = 157;

// ---- Drawing

void draw_name(const MenuPen& pen, int frame) {
    const NameEdit& name = screen.name;
    for (int place = 0; place < name.places(); place++) {
        const MenuPen cell = pen.moved({167 + 22 * place, 111});
        // Places beyond the letters entered so far get just their underline.
        if (place < std::ssize(name.glyphs)) cell.text({2, 0}, std::span(&name.glyphs[place], 1));
        // The underline at the cursor changes between bright and dark every four frames; the
        // others stay pale.
        uint32_t colour = place != name.cursor() ? 0xA0FFFFFF : frame & 4 ? 0xA0FFFF00 : 0xA0808000;
        win_fill(pen.layout, cell.rect({0, 30, 18, 2}), colour, pen.depth);
    }
}

void name_entry_draw(int frame) {
    constexpr Spot COLUMN_STEP = {33, 0}, ROW_STEP = {0, 34};
    const MenuPen pen{menu_layout()};
    pen.text({37, 22}, text_block16_expanded(BATTLE_TEXT_TITLE));
    win_portrait_sized(pen.layout, pen.rect({37, 79, 84, 96}), screen.name.owner, pen.depth);
    draw_name(pen, frame);

    for (int row = 0; row < NAME_GRID_ROWS; row++)
        for (int column = 0; column < NAME_GRID_COLUMNS; column++)
            pen.text(Spot(80, 216) + COLUMN_STEP * column + ROW_STEP * row, std::array{name_entry_glyph(column, row)});
    pen.labels({511, 318}, ROW_STEP, words::NAME_COMMANDS);
    // One hand serves both parts and is placed by whichever cursor is in use.
    pen.hand(screen.on_commands ? Spot(462, 321) + ROW_STEP * screen.commands.row
                                : Spot(33, 219) + COLUMN_STEP * screen.grid.column + ROW_STEP * screen.grid.row,
             screen.visit.phase == FadePhase::Running);
    pen.windows({{0, 0, 640, 67},
                 {0, 67, 640, 120},
                 {{0, 187, 473, 293}, {0, 93, 236, 147}},
                 {{467, 187, 173, 293}, {233, 93, 87, 147}}});
}

// ---- Buttons and keys

void add(uint8_t glyph) {
    // The sound comes first and doesn't depend on whether the name takes the glyph.
    snd_play_effect(MENU_SOUND_CURSOR);
    name_entry_add(screen.name, glyph);
}

void add_chosen_glyph() { add(name_entry_glyph(screen.grid.column, screen.grid.row)); }

void rub_out() {
    snd_play_effect(MENU_SOUND_CANCEL);
    name_entry_delete(screen.name);
}

// The hand follows the typing. With Control a key is no letter: Ctrl+Q quits.
void name_entry_type_keys() {
    // Shift and Control are read once, as they are now, and hold for all key presses waiting in
    // this frame.
    bool shift = input_key_down(KEY_LEFT_SHIFT) || input_key_down(KEY_RIGHT_SHIFT);
    bool control = input_key_down(KEY_LEFT_CONTROL) || input_key_down(KEY_RIGHT_CONTROL);
    while (std::optional<DeviceEvent> event = input_keyboard_next_event()) {
        // Key releases, and anything pressed with Control, are still taken off the queue, so they
        // can't turn into letters in a later frame.
        if (!(event->data & DEVICE_DOWN) || control) continue;
        if (event->object == KEY_BACKSPACE) rub_out();
        if (event->object == KEY_SPACE) add(NAME_GLYPH_SPACE);
        // The cell number counts across and then down, so the remainder is the column and the
        // quotient the row. The grid's cursor has to be set before the glyph is added, because
        // add_chosen_glyph reads it from there.
        if (std::optional<int> cell = name_entry_cell_of_key(event->object, shift)) {
            screen.grid.column = *cell % NAME_GRID_COLUMNS;
            screen.grid.row = *cell / NAME_GRID_COLUMNS;
            add_chosen_glyph();
        }
    }
}

void use_grid(bool hand_moved) {
    // A push to the right goes over to the commands only if it didn't move the hand inside the
    // grid, and not while up or down is held too. Without the first test a step within the grid
    // would also leave it.
    bool pushes_right =
        menu_way_across() > 0 && !menu_key_held(BUTTON_UP | BUTTON_DOWN, MOUSE_FLAG_UP | MOUSE_FLAG_DOWN);
    if (pushes_right && !hand_moved)
        menu_go_on(screen.on_commands, true);
    else if (menu_key_repeat_only(BUTTON_CONFIRM))
        add_chosen_glyph();
    else if (menu_key_repeat_only(BUTTON_CANCEL))
        rub_out();
}

void use_commands() {
    if (menu_way_across() < 0) return menu_go_on(screen.on_commands, false);
    if (!menu_key_repeat_only(BUTTON_CONFIRM | BUTTON_ENTER)) return;
    snd_play_effect(MENU_SOUND_CURSOR);
    switch (screen.commands.row) {
    // The sound has been played already, so this calls name_entry_add directly; going through add
    // would play it twice.
    case SPACE: return name_entry_add(screen.name, NAME_GLYPH_SPACE);
    case DELETE: return name_entry_delete(screen.name);
    case DEFAULT: return name_entry_default(screen.name);
    case DONE:
        // A blank name is not accepted: the screen simply stays open.
        if (screen.name.is_blank()) return;
        name_entry_store(screen.name);
        menu_visit_finish(screen.visit);
    }
}

void read_buttons() {
    ListCursor& cursor = screen.on_commands ? screen.commands : screen.grid;
    const ListCursor before = cursor;
    win_list_step(cursor);
    // This is settled before the typed keys are read, since typing moves the grid's cursor too and
    // would otherwise pass for a push of the pad.
    const bool hand_moved = cursor != before;
    name_entry_type_keys();
    if (menu_key_repeat_only(BUTTON_PAGE_UP | BUTTON_PAGE_DOWN)) snd_play_effect(MENU_SOUND_CURSOR);

    if (screen.on_commands)
        use_commands();
    else
        use_grid(hand_moved);
    // A controller's button may be Escape and cancel in one: then it rubs out a letter, and the hand stays.
    if (menu_key_repeat_only(BUTTON_ESCAPE | BUTTON_PAUSE) && !input_held(BUTTON_CONFIRM | BUTTON_CANCEL)) {
        // The hand jumps to the command that ends the entry but doesn't carry it out; that still
        // takes a confirm.
        menu_go_on(screen.on_commands, true);
        screen.commands.row = DONE;
    }
}

// ---- The visit

void name_entry_init(int owner) {
    // The player's buttons are copied here, before input_bind_keypad replaces them further down.
    // After that the copy would hold the keypad's.
    screen = {.name = {.owner = owner},
              .grid = list_grid(NAME_GRID_COLUMNS, NAME_GRID_ROWS, false),
              .commands = list_of_rows(std::size(words::NAME_COMMANDS)),
              .players_keys = input_button_map()};
    name_entry_template(owner);
    name_entry_default(screen.name);
    menu_portraits_load_all(owner == NAME_OWNER_BIRD ? PortraitSet::WithCreature : PortraitSet::Characters);
    // Keys pressed before the screen opened are thrown away, or they would show up as letters in
    // the name.
    input_keyboard_flush();
    input_bind_keypad();
    menu_visit_begin(screen.visit);
}

// Whoever is named, but for the leader, is about to join.
void name_entry_finish() {
    // The buttons are restored before the early return, so that the leader and the bird get them
    // back too.
    input_button_map() = screen.players_keys;
    int owner = screen.name.owner;
    if (owner == 0 || owner == NAME_OWNER_BIRD) return;
    CharacterRecord& character = save_record.characters[owner];
    btl_member_join_level(character);
    character.max_hp = character.base_max_hp;
    character.max_mp = character.base_max_mp;
    party_recompute_all();  // in the party, orbs may raise both
    // HP and MP are filled after the recompute, because it may have changed both maxima. A second
    // recompute then follows the filled values.
    character.hp = character.max_hp;
    character.mp = character.max_mp;
    party_recompute_all();
}

}  // namespace

void name_entry_frame(int argument) {
    if (!screen.visit.entered) {
        // Arguments up to NAME_OWNER_BIRD name their owner directly, and those from 100 on all
        // mean the bird, so 100 becomes NAME_OWNER_BIRD. Negative numbers and those in between are
        // refused before anything is set up.
        if (argument < 0 || (argument > NAME_OWNER_BIRD && argument < FIRST_BIRD_ARGUMENT))
            return menu_visit_refuse("name for", argument);
        name_entry_init(std::min(argument, NAME_OWNER_BIRD));
    }
    // During the fades the screen is still drawn, but buttons and keys are not read.
    if (screen.visit.phase == FadePhase::Running) read_buttons();
    if (menu_draw_enabled()) name_entry_draw(screen.visit.frame);
    if (menu_visit_step(screen.visit, FADE_SPEED)) name_entry_finish();
}
