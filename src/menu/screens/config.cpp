#include "menu/screens/config.h"

#include "menu/input_config.h"
#include "menu/screens/controls.h"
#include "menu/screens/screens.h"
#include "menu/service.h"
#include "party/party.h"
#include "sound/midi.h"
#include "state/save_record.h"

namespace {

ConfigScreen& screen = config_screen;

constexpr int FULL_VOLUME = 100;
constexpr int CUSTOM_CONTROLS = 1;

// Where a row's value is kept: in some bits of the options word, or in a byte of its own.
struct Setting {
    int shift = 0, mask = 0, most = 0;
    uint8_t SaveRecord::*speed = nullptr;
};
constexpr std::array<Setting, CONFIG_ROWS> SETTINGS = {{
    {},
    {},
    {2, 3, 1},
    {4, 3, 1},
    {6, 3, 2},
    {.speed = &SaveRecord::battle_speed},
    {.speed = &SaveRecord::battle_message_speed},
    {.speed = &SaveRecord::field_message_speed},
    {8, 3, 1},
    {10, 7, 5},
}};

void keymap_restore() { input_button_map() = keymap_backup; }

void change_option(ConfigRow row, int way) {
    const Setting& setting = SETTINGS[row];
    int value = config_value(row) + way;
    if (way == 0 || value < 0 || value > setting.most) return;
    snd_play_effect(MENU_SOUND_CURSOR);
    save_record.options = (save_record.options & ~(setting.mask << setting.shift)) | value << setting.shift;
    if (row == CONFIG_SPELL_ORDER) party_recompute_all();
    if (row != CONFIG_CONTROLS) return;
    if (value == CUSTOM_CONTROLS)
        keymap_restore();
    else
        input_bind_keypad();
}

void open_panel(ConfigRow row) {
    if (row == CONFIG_COLOURS) config_colours_open();
    if (row == CONFIG_VOLUMES) menu_go_on(screen.state, CONFIG_STATE_VOLUME);
    if (row == CONFIG_CONTROLS && config_value(row) == CUSTOM_CONTROLS) keycfg_open();
}

void config_leave_save() {
    app_save_volumes(screen.volumes);
    input_config_write();
}

void choose_row(int frame) {
    win_list_step(screen.cursor());
    auto row = ConfigRow(screen.cursor().row);
    if (confirm_pressed()) {
        open_panel(row);
    } else if (cancel_pressed()) {
        config_leave_save();
        menu_screen_leave();
    } else if (SETTINGS[row].speed) {
        config_slider_step(save_record.*SETTINGS[row].speed, frame);
    } else {
        change_option(row, menu_way_across());
    }
}

void set_volumes() {
    win_list_step(screen.cursor());
    if (cancel_pressed()) return menu_go_back(screen.state, CONFIG_STATE_ROWS);
    bool music = screen.cursor().row == 0;
    int& volume = music ? screen.volumes.music : screen.volumes.effects;
    int way = menu_key_repeat_only(BUTTON_LEFT) ? -1 : menu_key_repeat_only(BUTTON_RIGHT);
    if (way == 0 || volume + way < 0 || volume + way > FULL_VOLUME || (music && !midi_volume_supported())) return;
    volume += way;
    if (music)
        menu_sound_volume_set(volume, screen.volumes.effects);
    else
        snd_set_effects_master(volume);
    snd_play_effect(MENU_SOUND_CURSOR);
}

void config_screen_enter() {
    screen = {.volumes = {snd_get_music_master(), snd_get_effects_master()}, .colours = save_record.window_colours};
    screen.cursors[CONFIG_STATE_ROWS] = list_of_rows(CONFIG_ROWS);
    screen.cursors[CONFIG_STATE_VOLUME] = list_of_rows(2);
}

void config_screen_update(int frame) {
    if (!menu_screen_show(config_screen_draw, frame)) return;
    switch (screen.state) {
    case CONFIG_STATE_ROWS: return choose_row(frame);
    case CONFIG_STATE_VOLUME: return set_volumes();
    case CONFIG_STATE_KEYS: return keycfg_step();
    default: return config_colours_step(frame);
    }
}

}  // namespace

constinit const ScreenCallbacks CONFIG_SCREEN = {config_screen_enter, config_screen_update};

int config_value(ConfigRow row) {
    const Setting& setting = SETTINGS[row];
    return setting.speed ? save_record.*setting.speed
                         : std::min(save_record.options >> setting.shift & setting.mask, setting.most);
}

void config_slider_step(uint8_t& value, int frame) {
    int wanted = value + menu_key_held(BUTTON_RIGHT, MOUSE_FLAG_RIGHT) - menu_key_held(BUTTON_LEFT, MOUSE_FLAG_LEFT);
    if (wanted == value || wanted < 0 || wanted > UINT8_MAX) return;
    value = wanted;
    if (frame & 4) snd_play_effect(MENU_SOUND_CURSOR);
}
