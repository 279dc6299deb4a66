// The panel in which the colours of the windows' four corners are mixed.
#include "menu/screens/config.h"
#include "menu/screens/controls.h"
#include "ui/widgets.h"

namespace {

ConfigScreen& screen = config_screen;

constexpr Area SAMPLE = {264, 9, 102, 51}, SWATCH = {392, 8, 51, 51}, PANEL = {258, 62, 376, 110};

struct Component {
    char letter;
    Ink ink;
};
constexpr Component COMPONENTS[] = {{'R', INK_RED}, {'G', INK_GREEN}, {'B', INK_BLUE}};

CornerColour& chosen_colour() {
    const ListCursor& corners = screen.cursors[CONFIG_STATE_COLOUR_CORNER];
    return screen.colours[2 * corners.row + corners.column];
}

// There is no way to drop the changes.
void close_panel() {
    save_record.window_colours = screen.colours;
    menu_go_back(screen.state, CONFIG_STATE_ROWS);
}

void draw_mixer(const MenuPen& pen) {
    const CornerColour& colour = chosen_colour();
    for (int index = 0; index < std::ssize(COMPONENTS); index++) {
        const MenuPen row = pen.moved({0, 76 + 30 * index});
        row.icon({281, 4}, ICON_LETTER_A + COMPONENTS[index].letter - 'A', COMPONENTS[index].ink);
        row.number({309, 4}, colour[index], 3);
        config_slider_draw(row, {354, 0}, colour[index]);
        row.hand({228, 1}, index == screen.cursor().row);
    }
    pen.window(PANEL);

    uint32_t packed = win_pack_colour(colour);
    win_frame_coloured(pen.layout, pen.rect(SWATCH), pen.depth, {packed, packed, packed, packed}, pen.depth + 0.01f);
}

}  // namespace

void config_colours_open() {
    screen.cursors[CONFIG_STATE_COLOUR_CORNER] = list_grid(2, 2, true);
    screen.cursors[CONFIG_STATE_COLOUR_EDIT] = list_of_rows(std::size(COMPONENTS));
    menu_go_on(screen.state, CONFIG_STATE_COLOUR_CORNER);
}

void config_colours_step(int frame) {
    win_list_step(screen.cursor());
    if (screen.state == CONFIG_STATE_COLOUR_EDIT) {
        config_slider_step(chosen_colour()[screen.cursor().row], frame);
        if (cancel_pressed()) menu_go_back(screen.state, CONFIG_STATE_COLOUR_CORNER);
    } else if (confirm_pressed()) {
        menu_go_on(screen.state, CONFIG_STATE_COLOUR_EDIT);
    } else if (cancel_pressed()) {
        close_panel();
    }
}

void config_colours_draw(const MenuPen& pen, int frame) {
    win_frame_coloured(pen.layout, pen.rect(SAMPLE), pen.depth, win_pack_colours(screen.colours), pen.depth + 0.01f);
    if (screen.state != CONFIG_STATE_COLOUR_CORNER && screen.state != CONFIG_STATE_COLOUR_EDIT) return;
    const ListCursor& corners = screen.cursors[CONFIG_STATE_COLOUR_CORNER];
    bool mixing = screen.state == CONFIG_STATE_COLOUR_EDIT;
    pen.hand({218 + 96 * corners.column, 6 + 40 * corners.row}, !mixing, frame);
    if (mixing) draw_mixer(pen);
}
