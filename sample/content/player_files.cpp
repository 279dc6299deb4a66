// What a player's folder starts out with: three games to continue, and keys for a keyboard without a keypad.
#include <algorithm>

#include "sample/content/content.h"
#include "sample/content/kernel/kernel.h"
#include "sample/content/rooms/pedlar.h"
#include "sample/content/rooms/rooms.h"
#include "sample/formats/save.h"

namespace sample {
namespace {

// All nine, with something of everything in the pack.
SavedGame well_filled(SavedGame game) {
    constexpr int KEY_ITEM_FLAGS = 0xBE0, ORBS_FOUND = 0xBEB;
    NewGame& group = game.group;
    group.party = {MAREN, CORVIN, ODILE};
    group.money = 48250;
    group.items = hamper_things();
    for (int id = 0; id < BATTLE_ITEM_COUNT; id++)
        if (!std::ranges::count(group.items, id, &Stock::id)) group.items.push_back({id, 1 + id * 7 % 12});
    for (int weapon : WEAPONS_TO_THROW) group.items.push_back({FIRST_WEAPON + weapon, 1});
    group.orbs = hamper_orbs();
    for (int id : orb_ids()) group.orbs.push_back(id);

    game.play_time = (11 * 60 + 27) * 60;
    game.available = (1 << group.characters.size()) - 1;
    game.variables = {{KEY_ITEM_FLAGS, 0x1F}, {ORBS_FOUND, 3}};
    game.window_colours = {{{0x70, 0x38, 0x78}, {0x38, 0x18, 0x58}, {0x48, 0x20, 0x50}, {0x14, 0x08, 0x28}}};
    return game;
}

std::vector<SavedGame> saved_games() {
    SavedGame alone = {.group = make_kernel().new_game,
                       .map = MAP_SQUARE,
                       .location_name = "Tallow Green",
                       .play_time = 4 * 60,
                       .window_colours = {{{0, 0x58, 0xB0}, {0, 0, 0x50}, {0, 0, 0x80}, {0, 0, 0x20}}}};
    alone.group.party = {MAREN, NONE, NONE};

    SavedGame together = alone;
    together.group.party = {MAREN, TOBRIK, ILSA};
    together.group.money = 1480;
    together.play_time = 83 * 60;
    together.window_colours = {{{0x10, 0x78, 0x60}, {0x08, 0x40, 0x48}, {0x08, 0x50, 0x38}, {0, 0x18, 0x20}}};
    return {alone, together, well_filled(together)};
}

constexpr int joystick(int button) { return 234 + button; }
constexpr int STICK_UP = 227, STICK_DOWN = 228, STICK_LEFT = 229, STICK_RIGHT = 230, MOUSE_1 = 223, MOUSE_2 = 224;

// The three sources of each button bit. Keys are scan codes; the last column is the keypad.
constexpr std::array<int, 3> SOURCES[] = {
    {0x2E, joystick(7), 0x47},   // camera: C
    {0x14, joystick(8), 0x4F},   // target: T
    {0xC9, joystick(5), 0x49},   // Page Up
    {0xD1, joystick(6), 0x51},   // Page Down
    {0x39, joystick(4), 0x4E},   // menu: Space
    {0x1C, joystick(3), 0x9C},   // confirm: Enter
    {0x0E, joystick(2), 0x52},   // cancel: Backspace
    {0x0F, joystick(1), 0x53},   // switch: Tab
    {0x23, joystick(9), 0x4A},   // assist: H
    {},                          // no button
    {},                          // no button
    {0x19, joystick(10), 0x4C},  // pause: P
    {0xC8, STICK_UP, 0x48},      // up
    {0xCD, STICK_RIGHT, 0x4D},   // right
    {0xD0, STICK_DOWN, 0x50},    // down
    {0xCB, STICK_LEFT, 0x4B},    // left

    // The program's own keys. The file replaces these too, so it repeats them.
    {0x01, joystick(2)},
    {0xC8, STICK_UP},
    {0xD0, STICK_DOWN},
    {0xCB, STICK_LEFT},
    {0xCD, STICK_RIGHT},
    {0x1C},
    {MOUSE_1, MOUSE_2},
    {joystick(1)},
    {joystick(3)},
};

KeyMap key_map() {
    KeyMap map{};
    for (size_t bit = 0; bit < std::size(SOURCES); bit++)
        for (size_t row = 0; row < map.size(); row++) map[row][bit] = SOURCES[bit][row];
    return map;
}

}  // namespace

void add_player_files(Game& game) {
    game.player_files["save/save00.vmr"] = encode_save_file(saved_games());
    game.player_files["vmrinput.cfg"] = encode_key_map(key_map());
}

}  // namespace sample
