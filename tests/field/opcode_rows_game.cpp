// Rows for the party, what it owns, the special functions, requests, switches and sound.
#include "field/people/scene.h"
#include "field/request.h"
#include "party/inventory.h"
#include "sample/formats/text.h"
#include "state/battle_words.h"
#include "state/field_words.h"
#include "state/played_game.h"
#include "tests/field/opcode_table.h"

namespace opcode_table {
namespace {

void parties(Party field, Party saved_party) {
    saved(2, 9, {field[0], field[1], field[2]});
    save_record.party = saved_party;
}
void changed(Party field, Party saved_party, int available) {
    parties(field, saved_party);
    save_record.available_mask = available;
}
void full_party() { parties({0, 1, 2}, {2, 1, 0}); }
void put_away(FieldModel& model) { model.visible = 0, model.passable = model.cant_talk = 1; }

void party_walks(PartyWalkStage stage) {
    fld.always_run_entity = ME, fld.control_lock = 1;
    fld.entities[0].disabled = STAGE_WALKING, leader.passable = 1;
    fld.entities[MATE].disabled = stage;
}
void party_has_walked() {
    fld.always_run_entity = FIELD_NONE, fld.control_lock = 0;
    fld.entities[0].disabled = fld.entities[MATE].disabled = STAGE_NONE, leader.passable = 0;
}
void mate_turns(int to) {
    mate.turn_from = 77, mate.turn_to = to, mate.turn_kind = CURVE_SMOOTH, mate.turn_frames = 16;
}
void mate_walks(int x, int y, int speed, int animation) {
    mate.passable = mate.cant_talk = 1;
    mate.target = {x * 4096, y * 4096}, mate.move_state = MOVE_WALK;
    mate.saved_speed = 2048, mate.move_speed = speed;
    fent_model_anim_set(2, animation);
    mate.anim = animation, mate.anim_last = animation * 10 + 9, mate.anim_state = ANIM_LOOP;
}
void mate_arrives() { party_walks(STAGE_WALKING), mate_walks(0, 0, 9, 1), mate.move_status = MOVE_FINISHED; }
void mate_stops() {
    mate.move_state = MOVE_FREE, mate.move_status = MOVE_STARTING, mate.anim_state = ANIM_IDLE, mate.move_speed = 2048;
}
void mate_has_turned() { party_walks(STAGE_TURNING), mate.turn_kind = CURVE_FINISHED; }
void mate_steps_out(int x, int y, int speed) {
    party_walks(STAGE_WALKING), mate_walks(x, y, speed, 1);
    mate.position = {}, mate.triangle = 0;
}

auto& items = save_record.items;
auto& characters = save_record.characters;
void holds_42() { items[3] = inventory_slot(300, 42); }
void heal(int id) { characters[id].hp = 200, characters[id].mp = 50; }
void named(int id, const char* name) { std::ranges::copy(sample::encode_text(name), characters[id].name.begin()); }

void old_game() {
    save_record.banks.fill(7);
    save_record.play_time = save_record.countdown_time = 9;
    fld.music_lock = fld.movie_skip = played_game.movie_camera = played_game.keep_music = true;
    fld.fade.colour = {1, 2, 3};
    played_game.place = {1, 2, 3, 4};
}
void new_game() {
    save_record.banks = {};
    saved(1, 0x1C, {255, 255}), saved(4, 0x68, {255});
    parties({0, 255, 255}, {0, 255, 255});
    save_record.available_mask = 1;
    save_record.play_time = save_record.countdown_time = 0;
    fld.music_lock = fld.movie_skip = played_game.movie_camera = played_game.keep_music = false;
    fld.fade.colour = {};
    played_game.place = {0x7FFF, 0x7FFF, 0, 0};
}

void pending(int code, int argument = 0) { app_mode_request = ModeRequest(code), app_mode_request_arg = argument; }
void raised(int code, int argument = 0) { pending(code, argument), fld.request_waiter = {ME, 7}; }
void menu_raised(int code, int argument) { raised(code, argument), fld.windows_reset_pending = true; }
void busy() { pending(REQ_SHOP); }
void served() { run(), fld_request_state = REQUEST_SERVED, fld_request_collect(); }
void answered() { entity.levels[7].request_served = false; }
void movie_loops() { pending(REQ_MOVIE_PLAY), fld_request_state = REQUEST_BEING_SERVED, fld.request_waiter = {1, 7}; }

void heard(uint16_t command, std::array<int, 5> arguments) { stage_sounds.push_back({command, arguments}); }
void music(int id) { fld.field_music = played_game.room_music = id; }
void music_locked() { fld.music_lock = 1, played_game.battle_music = 3; }

// clang-format off
const Row MEMBERS[] = {
    {"C8 06", AS_IS,      DO(changed({0, 4, 6}, {4, 0, 6}, 0x51))},
    {"C8 06", full_party, DO(changed({0, 1, 6}, {6, 1, 0}, 0x51))},
    {"C8 04", DO(save_record.party[0] = 255), DO(changed({0, 4, 255}, {4, 0, 255}, 0x11))},
    {"C8 04", DO(parties({255, 0, 255}, {0, 255, 255})),
        DO(changed({4, 0, 255}, {0, 4, 255}, 0x11), fld.player_model = 2)},
    {"C9 04", AS_IS,      DO(changed({0, 255, 255}, {255, 0, 255}, 0x11))},
    {"CA 03 FF FF", full_party, DO(changed({3, 0, 1}, {3, 1, 0}, 0x1B))},
    {"CA 03 FE FE", full_party, DO(changed({3, 255, 255}, {3, 255, 255}, 0x19))},
    {"CA FF FF FF", full_party, DO(changed({0, 1, 2}, {2, 1, 0}, 0x17))},
    {"CA FF FF 00", full_party, DO(changed({1, 2, 0}, {2, 1, 0}, 0x17))},
    {"0A 50 50 03 00 01", AS_IS, DO(changed({4, 0, 2}, {4, 0, 2}, 0x15), fld.player_model = 2)},
    {"0B 61 50 10 20 30", DO(saved(2, 9, {3})), DO(temp(0x10, 3), saved(1, 0x20, {4}), temp(0x30, 255))},
    {"74 06 00 10", AS_IS, DO(temp(0x10, 4))}, {"74 06 03 10", AS_IS, NOTHING},
    {"A0 00", AS_IS,    DO(fld.member_entity[0] = ME, fld.player_model = 1)},
    {"A0 0A", AS_IS,    DO(fld.member_entity[10] = ME, put_away(me))},
    {"A0 00", no_model, DO(fld.member_entity[0] = ME)},
    {"A0 0B", AS_IS,    NOTHING},
    {"CB 04 05", AS_IS, NOTHING}, {"CB 03 05", AS_IS, DO(entity.pc += 4)},
    {"CC 08 05", DO(save_record.available_mask = 0x100), NOTHING}, {"CC 20 05", AS_IS, DO(entity.pc += 4)},
    {"CD 02 08", AS_IS, DO(save_record.available_mask = 0x111)},
    {"CD 00 04", AS_IS, DO(save_record.available_mask = 0x01, saved(2, 10, {255}))},
    {"CE 08", DO(save_record.locked_mask = 1), DO(save_record.locked_mask = 0x101)}, {"CE 20", AS_IS, NOTHING},
    {"CF 01", DO(save_record.locked_mask = 3), DO(save_record.locked_mask = 1)},

    // Stage by stage: the mate turns to the leader, walks there and vanishes; or steps out and turns.
    {"08 0A", DO(stage_put(mate, 0, 40), leader.move_state = MOVE_WALK),
              DO(party_walks(STAGE_TURNING), mate_turns(0), leader.move_state = MOVE_FREE), AGAIN},
    {"08 0A", run, NOTHING, AGAIN},
    {"08 0A", DO(mate_has_turned(), stage_put(mate, 90, 120)),
              DO(party_walks(STAGE_WALKING), mate.turn_kind = CURVE_NONE, mate_walks(0, 0, 3840, 2)), AGAIN},
    {"08 0A", mate_arrives, DO(mate_stops(), put_away(mate), party_has_walked())},
    {"08 0A", DO(saved(2, 10, {255}), fld.control_lock_saved = 2), DO(fld.control_lock = 2)},
    {"09 50 00 00 23 00 D0 FF FA 00 00 00 00 00 14", AS_IS, DO(mate_steps_out(36, -48, 768)), AGAIN},
    {"09 00 00 50 00 00 00 00 00 DC FF 2F 00 00 14", DO(saved(2, 10, {255, 4})),
        DO(mate_steps_out(-36, 48, 768)), AGAIN},
    {"09 00 00 00 28 00 00 00 00 00 00 00 00 00 00", AS_IS,
        DO(mate_steps_out(40, 0, 0), stage_put(mate, 40, 0)), AGAIN},
    {"09 00 50 00 00 00 00 00 F9 00 00 00 00 00 14", mate_arrives,
        DO(party_walks(STAGE_TURNING), mate_stops(), mate.passable = mate.cant_talk = 0, mate_turns(-6)), AGAIN},
    {"09 00 00 00 00 00 00 00 FA 00 00 00 00 00 14", mate_has_turned,
        DO(party_has_walked(), mate.turn_kind = CURVE_NONE)},
};

const Row ITEMS[] = {
    {"58 05 2C 01 02", AS_IS,    DO(items[0] = inventory_slot(300, 3))},
    {"58 00 2C 01 80", AS_IS,    DO(items[0] = inventory_slot(300, 99))},
    {"58 00 40 01 01", AS_IS,    NOTHING},
    {"59 00 2C 01 02", holds_42, DO(items[3] = inventory_slot(300, 40))},
    {"59 00 2C 01 80", holds_42, DO(items[3] = INVENTORY_SLOT_EMPTY)},
    {"59 00 2C 03 01", holds_42, NOTHING},
    {"5A 06 2C 01 10", holds_42, DO(temp(0x10, 42))},
    {"5A 06 2D 01 10", holds_42, DO(temp(0x10, 0))},
    {"5B 50 05 06 01 02 F3", DO(saved(4, 31, {1})), DO(save_record.orbs[0] = 0xF4020107, saved(4, 31, {0}))},
    {"5B 50 05 06 01 02 F3", DO(save_record.orbs.fill(7)), DO(saved(4, 31, {1}))},
    {"5C 00 00 07 00 00 00 01",       DO(save_record.orbs[0] = 7), NOTHING},
    {"5D 00 00 06 07 00 00 00 00 10", DO(save_record.orbs[0] = 7), DO(temp(0x10, 0))},
    {"39 05 A0 86 00 00", DO(save_record.money = 5),      DO(save_record.money = 100'005)},
    {"3A 00 A0 86 01 00", DO(save_record.money = 100'005), DO(save_record.money = 5)},
    {"3B 66 10 20",       DO(save_record.money = 100'000), DO(temp16(0x10, 0x86A0), temp16(0x20, 1))},
    {"4D 05 01 1D 00", AS_IS, DO(characters[4].hp = 130)},
    {"4F 00 00 1E 00", AS_IS, DO(characters[0].hp = 70)},
    {"45 00 01 00 01", AS_IS, DO(characters[4].mp = 50)},
    {"47 00 01 03 00", AS_IS, DO(characters[4].mp = 7)},
    {"4D 00 02 1E 00", AS_IS, NOTHING}, {"4D 00 03 1E 00", AS_IS, NOTHING},
    {"4D 00 01 1E 00", DO(saved(2, 10, {5})), NOTHING},
    {"3C", DO(characters[0].status = 0x10), DO(heal(0), heal(4))},
    {"3D", AS_IS, DO(heal(0), heal(4))},
    {"3F", AS_IS, DO(heal(0), heal(4))},
    {"3E", DO(characters[8].status = 0x10), DO(for (int id = 0; id < 9; id++) heal(id); characters[8].status = 0)},

    {"0F F4",    AS_IS, NOTHING},
    {"0F F5 02", AS_IS, DO(fld.pointer_off = 2)},
    {"0F F6 5D 03 00 03", AS_IS, DO(saved(4, 0, {'W' - 32, 'o' - 32, 'l' - 32, 255}))},
    {"0F F6 04 00 00 01", AS_IS, DO(saved(1, 0, {'R' - 32, 255}))},
    {"0F F6 0F 04 00 FF", AS_IS, DO(std::ranges::copy(sample::encode_text("Wolframstein"), &save_record.banks[1024]))},
    {"0F F6 0F 20 00 03", AS_IS, NOTHING},
    {"0F F7 06 10", AS_IS, DO(temp(0x10, 127))},
    {"0F F8 05 FE", AS_IS, DO(save_record.field_message_speed = 0)},
    {"0F F9", AS_IS,    DO(for (int id = 0; id < 80; id++) inv_orb_add(id))},
    {"0F FA", AS_IS,    DO(for (int id = 0; id < 320; id++) items[id] = inventory_slot(id, 99))},
    {"0F FF", holds_42, DO(items[3] = INVENTORY_SLOT_EMPTY)},
    {"0F FB 02", AS_IS, DO(played_game.keep_music = true)},
    {"0F FC 02", AS_IS, DO(fld.movie_skip = 2)},
    {"0F FD 04 00", AS_IS, DO(named(4, "Inn"))},
    {"0F FD 04 03", AS_IS, DO(named(4, "This one is"))},
    {"0F FD 20 00", AS_IS, NOTHING},
    {"0F FE", old_game, new_game},
};

const Row REQUESTS[] = {
    {"60 2C 01 FE FF 02 00 03 01 40", AS_IS,  DO(raised(1, 300), played_game.place = {-2, 2, 259, 64}), AGAIN},
    {"60 13 03 FE FF 02 00 03 01 40", AS_IS,  DO(raised(1, 345), played_game.place = {-2, 2, 259, 64}), AGAIN},
    {"60 2C 01 FE FF 02 00 03 01 40", busy,   NOTHING, AGAIN},
    {"60 2C 01 FE FF 02 00 03 01 40", served, answered},
    {"20 13 03 FE FF 02 00 03 01 40 06", AS_IS,
        DO(raised(12, 787), played_game.place = {-2, 2, 259, 64}, fld.bg_group_state[0] = 6), AGAIN},
    {"20 13 03 FE FF 02 00 03 01 40 06", served, answered},
    {"70 06 00 00", DO(MessageWindows[1].state = MESSAGE_ENDED, msgwin_print_states[1].owner = 0),
        DO(menu_raised(2, 0x201), MessageWindows[1].state = MESSAGE_IDLE, msgwin_print_states[1].owner = 255), AGAIN},
    {"70 00 04 00", run, NOTHING, AGAIN},          {"70 00 04 00", served, answered},
    {"21 03", AS_IS, DO(menu_raised(9, 1)), AGAIN}, {"21 03",       served, answered},
    {"FF", AS_IS, DO(pending(26)), AGAIN},          {"FF",          busy,   DO(pending(26)), AGAIN},
    {"49 05 08 02", AS_IS, DO(menu_raised(8, 3)), AGAIN},
    {"49 00 09 00", AS_IS, DO(pending(9), fld.windows_reset_pending = true), REST},
    {"49 00 09 00", busy,  NOTHING, AGAIN},
    {"49 00 09 01", AS_IS, DO(menu_raised(9, 1)), AGAIN},
    {"49 00 07 00", served, answered},
    {"49 00 14 00", movie_loops,
        DO(raised(20), fld_request_state = REQUEST_RAISED, fld.entities[1].levels[7].request_served = true), AGAIN},
    {"49 00 14 00", DO(served(), movie_loops()), answered},
    {"F8 07", AS_IS, DO(raised(3, 7)), AGAIN}, {"F8 07", served, answered}, {"F8 07", DO(fld.movie_skip = 1), NOTHING},
    {"F9", AS_IS,  DO(raised(4), fld.pointer_off = 1), AGAIN},
    {"F9", busy,   DO(fld.pointer_off = 1), AGAIN},
    {"F9", served, answered},
    {"F9", DO(pending(20)), DO(fld.pointer_off = 1)},
    {"F9", DO(fld.movie_skip = fld.movie_fake_frame = 1), DO(fld.pointer_off = 1, fld.movie_fake_frame = 0)},
    {"FA 06 10", DO(fld.movie_frame = 300), DO(temp16(0x10, 300))},
    {"FA 06 10", DO(fld.movie_skip = fld.movie_fake_frame = 1), DO(temp16(0x10, 1), fld.movie_fake_frame = 2)},

    {"22 10 02 01 09", AS_IS, DO(played_game.battle_options = 0x210, played_game.battle_no_game_over = true)},
    {"72 10 02", DO(played_game.battle_options = 0x300),
        DO(played_game.battle_options = 0x10, played_game.battle_no_game_over = true)},
    {"23 06 10", DO(btl_flags = 0x208),             DO(temp16(0x10, 0x208))},
    {"6E 06 10", DO(played_game.previous_map = 300), DO(temp16(0x10, 300))},
    {"F7 66 10 20", AS_IS, DO(temp16(0x10, 0), temp(0x20, 0))},
    {"0E 02", AS_IS, DO(saved(4, 0, {2}))},
    {"33 02", DO(leader.anim_state = ANIM_HOLD), DO(fld.control_lock = fld.control_lock_saved = 2)},
    {"33 00", DO(leader.anim_state = ANIM_HOLD, fld.control_lock = fld.control_lock_saved = 1),
              DO(leader.anim_state = ANIM_IDLE, fld.control_lock = fld.control_lock_saved = 0)},
    {"BF 03", AS_IS, DO(fld.player_model = 2)}, {"BF 01", AS_IS, NOTHING},
    {"27 02", AS_IS, DO(fld.run_speed = 2)},
    {"4A 02", AS_IS, DO(fld.menu_lock = 2)},
    {"4B 02", AS_IS, DO(fld.encounter_table = 2)},
    {"61 02", AS_IS, DO(fld.no_cull = 2)},
    {"69 02", AS_IS, DO(fld.fade.hold = 2)},
    {"71 02", AS_IS, DO(played_game.encounters_off = 2)},
    {"D2 02", AS_IS, DO(fld.gateways_off = 2)},
    {"FB 02", AS_IS, DO(played_game.movie_camera = 2)},
    {"D8 2C 01", AS_IS, DO(fld.wanted_image = 300)},
    {"D9", AS_IS, NOTHING},
    {"38 50 05 00 02 02", AS_IS, DO(save_record.countdown_time = 3723)},
    {"6D 09 00 02", AS_IS, DO(fld.triangle_blocks[1] = 2)},
    {"6D FF 01 00", DO(fld.triangle_blocks[63] = 0xFF), DO(fld.triangle_blocks[63] = 0x7F)},
    {"6D 00 02 01", AS_IS, NOTHING},
};

const Row SOUND[] = {
    {"F0 01", AS_IS, DO(music(10), heard(16, {10}))},
    {"F0 02", AS_IS, NOTHING},
    {"F0 01", music_locked, NOTHING},
    {"F0 00", DO(fld_current_map_id = 116), DO(music(5))},
    {"F0 01", DO(fld_current_map_id = 778), DO(music(10))},
    {"F3 00", DO(fld_current_map_id = 778), DO(music(5), heard(20, {5}))},
    {"F4 00", AS_IS, DO(music(5), heard(21, {5}))},
    {"FD 01 50 18 1D 00 FE FF", AS_IS, DO(music(10), heard(24, {10, 30, -2}))},
    {"F1 05 2C 01 C7", AS_IS, DO(heard(32, {200, 300}))},
    {"F2 50 50 05 77 C7 FE FF 02 00 2C 01 04 00",    AS_IS, DO(heard(0x77, {200, -2, 3, 300, 5}))},
    {"DA 05 05 50 77 FE FF 02 00 2C 01 04 00 00 80", AS_IS, DO(heard(0x77, {-2, 3, 300, 5, -32768}))},
    {"F5 02", AS_IS, DO(fld.music_lock = 2)},
    {"F6 01", AS_IS, DO(played_game.battle_music = 10)}, {"F6 01", music_locked, DO(played_game.battle_music = 0)},
    {"FC 01", AS_IS, DO(music(10))},
    {"FC 01", DO(music(3), music_locked()), DO(fld.field_music = 0)},
    {"FC 02", AS_IS, NOTHING},
    {"FE 06 10", AS_IS, DO(temp(0x10, 0))},
};
// clang-format on

}  // namespace

const Rows PARTY_MEMBER_ROWS = MEMBERS, ITEM_ROWS = ITEMS, REQUEST_ROWS = REQUESTS, SOUND_ROWS = SOUND;

}  // namespace opcode_table
