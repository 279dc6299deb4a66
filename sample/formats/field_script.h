// Writer of a map's scripts. Calls are named after the opcodes and chain; branches and loops take their bodies:
//
//     ScriptBlock block;
//     Script talk = Script().if_u8(temp(0), EQUALS, 0, Script().message(0, block.text("Hello!")).set_u8(temp(0), 1));
//     block.entities.push_back({.start = Script().model_assign(0), .scripts = {{SCRIPT_TALK, talk}}});
//     map.scripts = encode_scripts(block);
//
// It has the opcodes that the sample game uses; raw() writes any other.
#pragma once

#include <map>
#include <string>

#include "sample/formats/bytes.h"

namespace sample {

// A number, or a variable: a byte of one of the banks.
struct Operand {
    int value = 0, bank = 0;
    constexpr Operand(int number, int bank_id = 0) : value(number), bank(bank_id) {}
};

// Cleared whenever a map starts.
constexpr Operand temp(int index) { return {index, 5}; }

// Banks 1 to 5 of the saved game.
constexpr Operand saved(int bank, int index) {
    constexpr int IDS[] = {1, 3, 11, 13, 15};
    return {index, IDS[bank - 1]};
}

// The same place as a variable of 16 bits, for the calls that end in 16.
constexpr Operand wide(Operand variable) { return {variable.value, variable.bank == 15 ? 7 : variable.bank + 1}; }

enum Test { EQUALS = 0, DIFFERS = 1, ABOVE = 2, BELOW = 3, HAS_BIT = 9, LACKS_BIT = 10 };
enum Fade { DARKEN_IN = 1, DARKEN_OUT = 2, BRIGHTEN_IN = 5, BRIGHTEN_OUT = 6 };
enum WindowOption { WINDOW_STAYS_OPEN = 1, WINDOW_AT_ONCE = 2 };
enum WindowExtra { EXTRA_NONE, EXTRA_CLOCK, EXTRA_NUMBER };
enum Heading { SOUTH = 0, EAST = 64, NORTH = 128, WEST = 192 };
constexpr int NOBODY = 254;
enum Button { BUTTON_UP = 0x1000, BUTTON_RIGHT = 0x2000, BUTTON_DOWN = 0x4000, BUTTON_LEFT = 0x8000 };
enum { SCRIPT_TALK = 1, SCRIPT_CONTACT = 2, SCRIPT_LINE_APPROACH = 2, SCRIPT_LINE_ENTER = 5 };

struct Standing {
    int x, y, direction;
};

struct Rgb {
    int red = 0, green = 0, blue = 0;
};

struct Script {
    Writer code;

    Script& raw(std::initializer_list<int> bytes);
    Script& then(const Script& more);

    // Flow
    Script& if_u8(Operand a, Test test, Operand b, const Script& body, const Script& otherwise = {});
    Script& if_u16(Operand a, Test test, Operand b, const Script& body, const Script& otherwise = {});
    Script& if_held(int buttons, const Script& body);  // any of them
    Script& loop(const Script& body);                  // for ever; one round a frame at most
    Script& wait(int frames);
    Script& call_entity(int entity, int level, int script);  // a lower level interrupts a higher; base scripts have 7
    Script& call_entity_wait_end(int entity, int level, int script);

    // Variables
    Script& set_u8(Operand variable, Operand value);
    Script& set_u16(Operand variable, Operand value);
    Script& mul_u16(Operand variable, Operand factor);
    Script& inc_u8_sat(Operand variable);
    Script& bit_set(Operand variable, Operand bit);
    Script& bit_clear(Operand variable, Operand bit);

    // Windows, 0 to 3. Texts are numbered by ScriptBlock::text.
    Script& window(int window, int x, int y, int width, int height);
    Script& window_flags(int window, int style, int options);
    Script& window_mode(int window, WindowExtra kind, int x, int y);
    Script& window_number(int window, Operand number, int digits);
    Script& window_close(int window);
    Script& message(int window, int text);
    Script& ask(int window, int text, int first_row, int last_row, Operand row);
    Script& msg_var8(int window, int slot, Operand variable);
    Script& msg_var16(int window, int slot, Operand variable);
    Script& map_name(int text);

    // People
    Script& model_assign(int number);  // takes the next model of the map's list, whatever the number
    Script& party_bind(int character);
    Script& player_set(int entity);
    Script& place_xyi(Operand x, Operand y, Operand triangle);  // at the height that it has
    Script& dir_set(Operand direction);
    Script& turn_to_member(int slot, int frames);
    Script& move(Operand x, Operand y);
    Script& move_to_member(int slot);
    Script& ladder(int x, int y, int z, int triangle, bool upwards, int animation, int direction);
    Script& glow();
    Script& light(Rgb ambient, Rgb from_above);  // in place of the map's, for a camera that looks down by 45 degrees
    Script& visible(bool on);
    Script& solid(bool on);
    Script& cant_talk();
    Script& control_lock(bool on);
    Script& menu_lock(bool on);
    Script& line(int from_x, int from_y, int to_x, int to_y, int height = 0);  // makes this entity its owner

    // The party
    Script& party_add(int character);
    Script& available_set(int character, bool available);
    Script& member_lock(int character);  // to where they are, in the party or outside it
    Script& party_join(int frames);      // the others walk into the leader
    Script& party_split(const Standing& second, const Standing& third, int frames);  // out of the leader, to there
    Script& party_set(Operand first, Operand second, Operand third);  // NOBODY empties a place, 255 lets others stay
    Script& party_get(Operand first, Operand second, Operand third);
    Script& party_restore();
    Script& all_restore();  // also those who aren't in the party
    Script& orb_add(Operand orb, int ap = 0);
    Script& item_add(Operand item, Operand count);
    Script& money_add(Operand amount);             // a number may have 32 bits
    Script& money_add(Operand low, Operand high);  // the amount's two words
    Script& money_sub(Operand low, Operand high);
    Script& money_get(Operand low, Operand high);
    Script& timer_set(Operand hours, Operand minutes, Operand seconds);

    // Picture and sound
    Script& fade(Fade type, int red, int green, int blue, int speed, int start);
    Script& fade_wait();
    Script& scroll_smooth(int x, int y, int frames);  // of the picture, from its middle
    Script& scroll_to_player(int frames);
    Script& scroll_wait();
    Script& scroll_follow();
    Script& shake(int x_reach, int y_reach, int swing_frames);  // a reach of 0 stops that way
    Script& bg_on(Operand group, Operand bit);
    Script& bg_off(Operand group, Operand bit);
    Script& bg_layer_scroll(int layer, Operand x, Operand y);
    Script& pal_store(int row, int copy);  // of the picture's palettes; there is room for the copies 0 to 3
    Script& pal_mul(int from_copy, int to_copy, int red, int green, int blue);  // 64 changes nothing
    Script& pal_load(int copy, int row);
    Script& music(int block);  // numbered by ScriptBlock::song
    Script& battle_music(int block);
    Script& sound_command(int command, int value);
    Script& sound(Operand effect, Operand pan = 64);

    // Requests
    Script& map_change(int map, int x, int y, int triangle, int direction);
    Script& minigame(int type, int map, int x = 0, int y = 0, int triangle = 0,
                     int direction = 0);  // and where to come back
    Script& battle(Operand formation);
    Script& battle_result(Operand variable);                 // of the last one, in bits
    Script& battle_options(int options, bool no_game_over);  // for all battles from now on
    Script& menu(int type, Operand argument);
    Script& tutorial(int number);  // from 1
    Script& movie_set(int movie);
    Script& movie_play();
    Script& hand(bool shown);  // over the leader; a movie hides it
};

// The returns at the scripts' ends are added.
struct ScriptEntity {
    Script start = {};                   // runs while the map starts, and must not wait
    Script base = {};                    // runs from the first frame on, whenever no other script does
    std::map<int, Script> scripts = {};  // 1 to 31, for events and calls
};

struct ScriptBlock {
    int scale = 512;
    int model_count = 0;
    std::vector<ScriptEntity> entities;
    std::vector<std::string> texts;
    std::vector<int> songs;

    // Each adds one and answers its number. Texts are as for encode_text, and "\n" begins a new line.
    int text(const std::string& words);
    int song(int music_id);
};

Bytes encode_window_text(std::string words);  // one of ScriptBlock::texts
Bytes encode_scripts(const ScriptBlock& block);

}  // namespace sample
