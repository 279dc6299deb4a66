#include "sample/formats/field_script.h"

#include <stdexcept>

#include "sample/formats/text.h"

namespace sample {
namespace {

constexpr int RETURN = 0x00;
constexpr int SCRIPTS_PER_ENTITY = 32;
constexpr int SHORTEST_WAY = 2;
constexpr int SLOTS_OF_ROW = 16;

int banks(Operand high, Operand low) { return high.bank << 4 | low.bank; }
int low(Operand word) { return word.value & 0xFF; }
int high(Operand word) { return word.value >> 8 & 0xFF; }

// What follows a test. Skips count from their own first byte.
Script branches(Script taken, const Script& otherwise) {
    if (otherwise.code.size() > 0) taken.code.u8(0x11).u16(2 + otherwise.code.size());
    return Script{Writer().u16(2 + taken.code.size())}.then(taken).then(otherwise);
}

// Answers where each of the entity's scripts starts. Those that it lacks point at a return.
std::vector<size_t> put_scripts(Writer& out, const ScriptEntity& entity) {
    size_t start = out.size();
    out.append(entity.start.code.bytes).u8(RETURN).append(entity.base.code.bytes).u8(RETURN);
    std::vector<size_t> starts(SCRIPTS_PER_ENTITY, out.size() - 1);
    starts[0] = start;
    for (const auto& [number, script] : entity.scripts) {
        starts.at(number) = out.size();
        out.append(script.code.bytes).u8(RETURN);
    }
    return starts;
}

void put_texts(Writer& out, const std::vector<std::string>& texts) {
    size_t table = out.size();
    out.u16(texts.size()).fill(2 * texts.size());
    for (size_t text = 0; text < texts.size(); text++) {
        put_u16(out.bytes, table + 2 + 2 * text, out.size() - table);
        out.append(encode_window_text(texts[text]));
    }
}

}  // namespace

Script& Script::raw(std::initializer_list<int> bytes) {
    for (int byte : bytes) code.u8(byte);
    return *this;
}

Script& Script::then(const Script& more) {
    code.append(more.code.bytes);
    return *this;
}

Script& Script::if_u8(Operand a, Test test, Operand b, const Script& body, const Script& otherwise) {
    return raw({0x15, banks(a, b), a.value, b.value, test}).then(branches(body, otherwise));
}

Script& Script::if_u16(Operand a, Test test, Operand b, const Script& body, const Script& otherwise) {
    return raw({0x19, banks(a, b), low(a), high(a), low(b), high(b), test}).then(branches(body, otherwise));
}

Script& Script::if_held(int buttons, const Script& body) {
    return raw({0x30, low(buttons), high(buttons), 1 + static_cast<int>(body.code.size())}).then(body);
}

Script& Script::loop(const Script& body) {
    then(body).code.u8(0x13).u16(body.code.size());
    return *this;
}

Script& Script::wait(int frames) { return raw({0x24, low(frames), high(frames)}); }
Script& Script::call_entity(int entity, int level, int script) { return raw({0x01, entity, level << 5 | script}); }
Script& Script::call_entity_wait_end(int entity, int level, int script) {
    return raw({0x03, entity, level << 5 | script});
}

Script& Script::set_u8(Operand variable, Operand value) {
    return raw({0x80, banks(variable, value), variable.value, value.value});
}
Script& Script::set_u16(Operand variable, Operand value) {
    return raw({0x81, banks(variable, value), variable.value, low(value), high(value)});
}
Script& Script::mul_u16(Operand variable, Operand factor) {
    return raw({0x8A, banks(variable, factor), variable.value, low(factor), high(factor)});
}
Script& Script::inc_u8_sat(Operand variable) { return raw({0x7A, variable.bank, variable.value}); }
Script& Script::bit_set(Operand variable, Operand bit) {
    return raw({0x82, banks(variable, bit), variable.value, bit.value});
}
Script& Script::bit_clear(Operand variable, Operand bit) {
    return raw({0x83, banks(variable, bit), variable.value, bit.value});
}

Script& Script::window(int window, int x, int y, int width, int height) {
    raw({0x50, window}).code.u16(x).u16(y).u16(width).u16(height);
    return *this;
}
Script& Script::window_flags(int window, int style, int options) { return raw({0x52, window, style, options}); }
Script& Script::window_mode(int window, WindowExtra kind, int x, int y) { return raw({0x36, window, kind, x, y}); }
Script& Script::window_number(int window, Operand number, int digits) {
    return raw({0x37, banks(number, 0), window, low(number), high(number), 0, 0, digits});
}
Script& Script::window_close(int window) { return raw({0x2E, window}); }
Script& Script::message(int window, int text) { return raw({0x40, window, text}); }
Script& Script::ask(int window, int text, int first_row, int last_row, Operand row) {
    return raw({0x48, row.bank, window, text, first_row, last_row, row.value});
}
Script& Script::msg_var8(int window, int slot, Operand variable) {
    return raw({0x41, variable.bank, window, slot, variable.value});
}
Script& Script::msg_var16(int window, int slot, Operand variable) {
    return raw({0x42, variable.bank, window, slot, low(variable), high(variable)});
}
Script& Script::map_name(int text) { return raw({0x43, text}); }

Script& Script::model_assign(int number) { return raw({0xA1, number}); }
Script& Script::party_bind(int character) { return raw({0xA0, character}); }
Script& Script::player_set(int entity) { return raw({0xBF, entity}); }
Script& Script::place_xyi(Operand x, Operand y, Operand triangle) {
    return raw(
        {0xA6, banks(x, y), banks(triangle, 0), low(x), high(x), low(y), high(y), low(triangle), high(triangle)});
}
Script& Script::dir_set(Operand direction) { return raw({0xB3, direction.bank, direction.value}); }
Script& Script::turn_to_member(int slot, int frames) { return raw({0x35, slot, frames, SHORTEST_WAY}); }
Script& Script::move(Operand x, Operand y) { return raw({0xA8, banks(x, y), low(x), high(x), low(y), high(y)}); }
Script& Script::move_to_member(int slot) { return raw({0x2A, slot}); }
Script& Script::ladder(int x, int y, int z, int triangle, bool upwards, int animation, int direction) {
    raw({0xC2, 0, 0}).code.u16(x).u16(y).u16(z).u16(triangle).u8(upwards).u8(animation).u8(direction).u8(1);
    return *this;
}
Script& Script::light(Rgb ambient, Rgb from_above) {
    constexpr int LENGTH = 33, LIGHTS = 3;
    raw({0x28, LENGTH, LIGHTS});
    for (Rgb colour : {ambient, from_above, Rgb{}, Rgb{}}) raw({colour.red, colour.green, colour.blue});
    for (int way : {0, -2896, -2896, 0, 0, 4096, 0, 0, 4096}) code.u16(way);
    return *this;
}
Script& Script::glow() { return raw({0x28, 4, 13, 1}); }
Script& Script::visible(bool on) { return raw({0xA4, on}); }
Script& Script::solid(bool on) { return raw({0xC7, !on}); }
Script& Script::cant_talk() { return raw({0x7E, 1}); }
Script& Script::control_lock(bool on) { return raw({0x33, on}); }
Script& Script::menu_lock(bool on) { return raw({0x4A, on}); }

Script& Script::line(int from_x, int from_y, int to_x, int to_y, int height) {
    code.u8(0xD0).u16(from_x).u16(from_y).u16(height).u16(to_x).u16(to_y).u16(height);
    return *this;
}

Script& Script::party_add(int character) { return raw({0xC8, character}); }
Script& Script::available_set(int character, bool available) { return raw({0xCD, available, character}); }
Script& Script::member_lock(int character) { return raw({0xCE, character}); }
Script& Script::party_join(int frames) { return raw({0x08, frames}); }
Script& Script::party_split(const Standing& second, const Standing& third, int frames) {
    raw({0x09, 0, 0, 0});
    for (const Standing& place : {second, third}) code.u16(place.x).u16(place.y).u8(place.direction);
    return raw({frames});
}
Script& Script::party_set(Operand first, Operand second, Operand third) {
    return raw({0x0A, banks(first, second), banks(third, 0), first.value, second.value, third.value});
}
Script& Script::party_get(Operand first, Operand second, Operand third) {
    return raw({0x0B, banks(first, second), banks(third, 0), first.value, second.value, third.value});
}
Script& Script::party_restore() { return raw({0x3C}); }
Script& Script::all_restore() { return raw({0x3E}); }
Script& Script::orb_add(Operand orb, int ap) {
    return raw({0x5B, banks(orb, 0), 0, orb.value, low(ap), high(ap), ap >> 16});
}
Script& Script::item_add(Operand item, Operand count) {
    return raw({0x58, banks(item, count), low(item), high(item), count.value});
}
Script& Script::money_add(Operand amount) {
    code.u8(0x39).u8(banks(amount, 0)).u32(amount.value);
    return *this;
}
Script& Script::money_add(Operand low, Operand high) {
    code.u8(0x39).u8(banks(low, high)).u16(low.value).u16(high.value);
    return *this;
}
Script& Script::money_sub(Operand low, Operand high) {
    code.u8(0x3A).u8(banks(low, high)).u16(low.value).u16(high.value);
    return *this;
}
Script& Script::money_get(Operand low, Operand high) { return raw({0x3B, banks(low, high), low.value, high.value}); }
Script& Script::timer_set(Operand hours, Operand minutes, Operand seconds) {
    return raw({0x38, banks(hours, minutes), seconds.bank, hours.value, minutes.value, seconds.value});
}

Script& Script::fade(Fade type, int red, int green, int blue, int speed, int start) {
    return raw({0x6B, 0, 0, red, green, blue, speed, type, start});
}
Script& Script::fade_wait() { return raw({0x6C}); }
Script& Script::scroll_smooth(int x, int y, int frames) {
    return raw({0x66, 0, 0, low(-x), high(-x), low(-y), high(-y), low(frames), high(frames)});
}
Script& Script::scroll_to_player(int frames) { return raw({0x62, 0, low(frames), high(frames), 3}); }
Script& Script::scroll_wait() { return raw({0x67}); }
Script& Script::scroll_follow() { return raw({0x65}); }
Script& Script::pal_store(int row, int copy) { return raw({0xE5, 0, row, SLOTS_OF_ROW * copy, 255}); }
Script& Script::pal_mul(int from_copy, int to_copy, int red, int green, int blue) {
    return raw({0xEA, 0, 0, 0, SLOTS_OF_ROW * from_copy, SLOTS_OF_ROW * to_copy, blue, green, red, 255});
}
Script& Script::pal_load(int copy, int row) { return raw({0xE6, 0, SLOTS_OF_ROW * copy, row, 255}); }
Script& Script::shake(int x_reach, int y_reach, int swing_frames) {
    return raw({0x5E, 0, 0, (x_reach ? 1 : 0) | (y_reach ? 2 : 0), x_reach, swing_frames, y_reach, swing_frames});
}
Script& Script::bg_on(Operand group, Operand bit) { return raw({0xE0, banks(group, bit), group.value, bit.value}); }
Script& Script::bg_off(Operand group, Operand bit) { return raw({0xE1, banks(group, bit), group.value, bit.value}); }
Script& Script::bg_layer_scroll(int layer, Operand x, Operand y) {
    return raw({0x2D, banks(x, y), layer, low(x), high(x), low(y), high(y)});
}
Script& Script::music(int block) { return raw({0xF0, block}); }
Script& Script::sound_command(int command, int value) {
    return raw({0xF2, 0, 0, 0, command, value, 0, 0, 0, 0, 0, 0, 0, 0});
}
Script& Script::battle_music(int block) { return raw({0xF6, block}); }
Script& Script::sound(Operand effect, Operand pan) {
    return raw({0xF1, banks(effect, pan), low(effect), high(effect), pan.value});
}

Script& Script::map_change(int map, int x, int y, int triangle, int direction) {
    code.u8(0x60).u16(map).u16(x).u16(y).u16(triangle).u8(direction);
    return *this;
}
Script& Script::minigame(int type, int map, int x, int y, int triangle, int direction) {
    code.u8(0x20).u16(map).u16(x).u16(y).u16(triangle).u8(direction).u8(type);
    return *this;
}
Script& Script::battle_result(Operand variable) { return raw({0x23, variable.bank, variable.value}); }
Script& Script::battle_options(int options, bool no_game_over) {
    return raw({0x22, low(options), high(options), no_game_over, 0});
}
Script& Script::battle(Operand formation) { return raw({0x70, formation.bank, low(formation), high(formation)}); }
Script& Script::menu(int type, Operand argument) { return raw({0x49, argument.bank, type, argument.value}); }
Script& Script::tutorial(int number) { return raw({0x21, number}); }
Script& Script::movie_set(int movie) { return raw({0xF8, movie}); }
Script& Script::movie_play() { return raw({0xF9}); }
Script& Script::hand(bool shown) { return raw({0x0F, 0xF5, !shown}); }

Bytes encode_window_text(std::string words) {
    for (size_t at; (at = words.find('\n')) != words.npos;) words.replace(at, 1, "{E7}");
    return encode_text(words);
}

int ScriptBlock::text(const std::string& words) {
    texts.push_back(words);
    return static_cast<int>(texts.size()) - 1;
}

int ScriptBlock::song(int music_id) {
    songs.push_back(music_id);
    return static_cast<int>(songs.size()) - 1;
}

Bytes encode_scripts(const ScriptBlock& block) {
    constexpr size_t TEXT_TABLE_PLACE = 4;
    size_t entities = block.entities.size();
    Writer out;
    out.u16(0).u8(entities).u8(block.model_count).u16(0).u16(block.songs.size()).u16(block.scale).fill(22);
    out.fill(8 * entities);
    size_t song_place = out.size(), script_place = song_place + 4 * block.songs.size();
    out.fill(4 * block.songs.size() + 2 * SCRIPTS_PER_ENTITY * entities);

    for (const ScriptEntity& entity : block.entities)
        for (size_t start : put_scripts(out, entity)) {
            put_u16(out.bytes, script_place, start);
            script_place += 2;
        }
    if (out.size() > UINT16_MAX) throw std::length_error("too many scripts for one map");
    put_u16(out.bytes, TEXT_TABLE_PLACE, out.size());
    put_texts(out, block.texts);
    for (int music_id : block.songs) {
        put_u32(out.bytes, song_place, out.size());
        song_place += 4;
        out.u32(0).u8(music_id + 1);
    }
    return out.bytes;
}

}  // namespace sample
