// What the configuration screen shows, but for the panels of colours and keys.
#include "menu/screens/config.h"
#include "menu/screens/texts.h"
#include "sound/midi.h"
#include "state/text.h"
#include "ui/sprites.h"
#include "ui/widgets.h"

namespace {

const ConfigScreen& screen = config_screen;

constexpr int BATTLE_TEXT_FIRST_HELP = 55;
constexpr int KNOB_WIDTH = 13;

// The groups of spells in the order in which each setting lists them.
constexpr int CONFIG_ORDER_TABLE[][3] = {{0, 1, 2}, {0, 2, 1}, {1, 2, 0}, {1, 0, 2}, {2, 0, 1}, {2, 1, 0}};

void draw_choices(const MenuPen& pen, std::span<const words::Label> names, int chosen,
                  std::array<int, 3> xs = {264, 368}) {
    for (int index = 0; index < std::ssize(names); index++)
        pen.label({xs[index], 0}, names[index], index == chosen ? INK_WHITE : INK_GREY);
}

void draw_value(const MenuPen& pen, ConfigRow row) {
    const int value = config_value(row);
    switch (row) {
    case CONFIG_COLOURS: return;
    case CONFIG_VOLUMES: return pen.label({264, 0}, words::VOLUMES);
    case CONFIG_CONTROLS: return draw_choices(pen, words::CONTROL_MODES, value);
    case CONFIG_CURSOR: return draw_choices(pen, words::CURSOR_MODES, value);
    case CONFIG_TIME_MODE: return draw_choices(pen, words::TIME_MODES, value, {264, 352, 540});
    case CONFIG_CAMERA: return draw_choices(pen, words::CAMERA_MODES, value);
    case CONFIG_SPELL_ORDER:
        pen.number({284, 4}, value + 1, 1);
        for (int place = 0; place < 3; place++)
            pen.label({321 + 98 * place, 0}, words::SPELL_GROUPS[CONFIG_ORDER_TABLE[value][place]]);
        return;
    default:
        pen.label({239, 0}, words::FAST);
        config_slider_draw(pen, {294, 0}, value);
        pen.label({570, 0}, words::SLOW);
    }
}

void draw_volume(const MenuPen& pen, WinRect icon, int volume, bool available) {
    constexpr int ICON_PALETTE = 11;
    pen.sprite({274, -5}, icon, ICON_PALETTE);
    if (!available) return pen.label({354, 0}, words::NO_VOLUME, INK_GREY);
    pen.number_zero({313, 4}, volume, 3);
    config_slider_draw(pen, {354, 0}, 2 * volume, 200);
}

void draw_volume_panel(const MenuPen& pen) {
    constexpr Spot FIRST_ROW = {0, 84}, ROW_STEP = {0, 44};
    draw_volume(pen.moved(FIRST_ROW), SPRITE_MUSIC, screen.volumes.music, midi_volume_supported());
    draw_volume(pen.moved(FIRST_ROW + ROW_STEP), SPRITE_SOUNDS, screen.volumes.effects, true);
    pen.hand(FIRST_ROW + Spot(224, 2) + ROW_STEP * screen.cursors[CONFIG_STATE_VOLUME].row);
    pen.window({258, 62, 324, 110});
}

}  // namespace

void config_slider_draw(const MenuPen& pen, Spot spot, int value, int most) {
    win_scroll_knob(pen.layout, pen.rect(area_at(spot + Spot(value, 0), {KNOB_WIDTH, 22})), pen.depth);
    pen.track(area_at(spot, {most + KNOB_WIDTH, 22}));
}

void config_screen_draw(int frame) {
    const MenuPen pen{menu_layout()}, inside = pen.moved(CONFIG_WINDOW.corner);
    pen.windows({CONFIG_HELP_BAR, CONFIG_WINDOW});
    if (screen.state == CONFIG_STATE_KEYS) return keycfg_draw(pen);

    const int chosen = screen.cursors[CONFIG_STATE_ROWS].row;
    if (screen.state == CONFIG_STATE_ROWS) pen.text({16, 13}, text_block16_expanded(BATTLE_TEXT_FIRST_HELP + chosen));
    inside.hand({8, 30 + 40 * chosen}, screen.state == CONFIG_STATE_ROWS, frame);
    static_assert(std::size(words::CONFIG_ROWS) == CONFIG_ROWS, "every row needs its label");
    for (int row = 0; row < CONFIG_ROWS; row++) {
        const MenuPen line = inside.moved({0, 26 + 40 * row});
        line.label({62, 0}, words::CONFIG_ROWS[row], INK_CYAN);
        draw_value(line, ConfigRow(row));
    }
    config_colours_draw(inside.at_depth(DEPTH_POPUP), frame);
    if (screen.state == CONFIG_STATE_VOLUME) draw_volume_panel(inside.at_depth(DEPTH_POPUP));
}
