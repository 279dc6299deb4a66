#include "tests/field/opcode_table.h"

#include <gtest/gtest.h>

#include <numeric>

#include "field/file.h"
#include "field/people/model_fx/player.h"
#include "field/people/scene.h"
#include "field/script/script.h"
#include "state/battle_words.h"
#include "state/field_words.h"
#include "state/party_battle_record.h"
#include "state/played_game.h"
#include "ui/window.h"

namespace opcode_table {

void run() { fld_script_step(); }

void saved(int bank, int index, std::initializer_list<uint8_t> bytes) {
    std::ranges::copy(bytes, &save_record.banks[(bank - 1) * 256 + index]);
}

namespace {

const std::pair<const char*, const Rows*> TABLES[] = {
    {"Flow", &FLOW_ROWS},     {"Variables", &VARIABLE_ROWS},    {"Models", &MODEL_ROWS},
    {"Moves", &MOVE_ROWS},    {"Party", &PARTY_MEMBER_ROWS},    {"Items", &ITEM_ROWS},
    {"Sound", &SOUND_ROWS},   {"Requests", &REQUEST_ROWS},      {"Windows", &WINDOW_ROWS},
    {"Camera", &CAMERA_ROWS}, {"Background", &BACKGROUND_ROWS},
};

void set_scene(const Row& row) {
    const sample::Script yield = byte_code("5F"), assign = byte_code("A1 00");
    const std::map<int, sample::Script> scripts = {{1, yield}, {2, yield}, {18, yield}};
    stage_start({.scale = 1024,
                 .model_count = 1,  // of four
                 .entities = {{assign, yield, scripts},
                              {{}, yield, scripts},
                              {assign, byte_code(row.code), scripts},
                              {assign, yield, scripts}},
                 .texts = {"Inn", "A{E2}{EA}{E3}{E4}", "Twenty-two glyphs long{E2}", "This one is 24 glyphs..!"},
                 .songs = {5, 10}});
    fld.current_entity = ME;
    fld.windows_reset_pending = false;
    fld.member_entity[0] = 0;
    fld.member_entity[4] = MATE;
    std::iota(fld.temp_vars.begin(), fld.temp_vars.end(), 1);
    stage_put(me, 100, -20, 7);
    stage_put(mate, 100, 40, -9);
    me.triangle = 3, me.facing = 250;
    mate.triangle = 5, mate.facing = 77;

    save_record.party = {4, 0, 255};
    saved(2, 9, {0, 4, 255});
    save_record.available_mask = 0x11;
    party_battle_records = {};
    btl_flags = played_game.encounters_off = 0;
    for (int corner = 0; corner < 4; corner++) win_corner_colour(corner) = {};
    fld_file.palettes = {.row_length = 256, .row_count = 2, .colours = std::vector<uint16_t>(1024)};
    std::iota(fld_file.palettes.colours.begin(), fld_file.palettes.colours.end(), 0x1000);
    if (row.before) row.before();
}

struct Snapshot {
    FieldState field = fld;
    SaveRecord save = save_record;
    PlayedGame game = played_game;
    decltype(MessageWindows) windows = MessageWindows;
    decltype(msgwin_print_states) prints = msgwin_print_states;
    std::vector<SoundRequest> sounds = stage_sounds;
    std::vector<uint16_t> palettes = fld_file.palettes.colours;
    std::vector<int> words;

    Snapshot() {
        words = {app_mode_request, app_mode_request_arg, fld_request_state, fld_current_map_id, btl_flags};
        for (int n = 0; n < 4; n++) {
            words.push_back(fent_model_current_anim(n));
            for (int eye : fent_effects[n].eyes) words.push_back(eye);
        }
    }
};

// Names what differs; empty when nothing does.
std::string differences(Snapshot a, Snapshot b) {
    std::string found;
    auto compare = [&](const char* name, const auto& first, const auto& second) {
        for (size_t i = 0; i < first.size(); i++) {
            if (first[i] != second[i]) found += std::string(name) + "[" + std::to_string(i) + "] ";
        }
    };
    compare("entities", a.field.entities, b.field.entities);
    compare("models", a.field.models, b.field.models);
    compare("temp_vars", a.field.temp_vars, b.field.temp_vars);
    compare("palette_slots", a.field.palette_slots, b.field.palette_slots);
    if (found.empty() && a.field != b.field) found += "fld ";
    compare("save_record", save_record_bytes(a.save), save_record_bytes(b.save));
    if (a.game != b.game) found += "played_game ";
    compare("windows", a.windows, b.windows);
    compare("print states", a.prints, b.prints);
    compare("palettes", a.palettes, b.palettes);
    compare("shared words", a.words, b.words);
    return a.sounds == b.sounds ? found : found + "sounds";
}

class Opcodes : public testing::TestWithParam<std::pair<const char*, const Rows*>> {};
INSTANTIATE_TEST_SUITE_P(Table, Opcodes, testing::ValuesIn(TABLES), [](auto info) { return info.param.first; });

TEST_P(Opcodes, DoWhatTheirRowsSayAndNothingElse) {
    StagePeople people;
    for (const Row& row : *GetParam().second) {
        SCOPED_TRACE("row " + std::to_string(&row - GetParam().second->data()) + ": " + row.code);
        set_scene(row);
        if (row.ending != AGAIN) entity.pc += byte_code(row.code).code.size();
        const Snapshot unchanged;
        if (row.change) row.change();
        const Snapshot expected;
        EXPECT_EQ(differences(unchanged, expected).empty(), row.change == NOTHING) << "the row's change is none";

        set_scene(row);
        EXPECT_EQ(fld_script_step() == Turn::GoesOn, row.ending == NEXT);
        EXPECT_EQ(differences(expected, {}), "");
    }
}

// Only a row that moves on shows the instruction's length.
TEST(OpcodeTable, EveryCodeHasARowAndEveryOneThatCanMoveOnDoes) {
    std::array<int, 256> rows{}, moving{};
    for (auto [name, table] : TABLES) {
        for (const Row& row : *table) {
            int code = byte_code(row.code).code.bytes[0];
            rows[code]++;
            moving[code] += row.ending != AGAIN;
        }
    }
    const sample::Bytes staying = byte_code("0C 0D 1A 1B 1C 1D 1E 1F 44 46 4C 4E BE FF").code.bytes;
    for (int code = 0; code < 256; code++) {
        EXPECT_GT(std::ranges::count(staying, code) ? rows[code] : moving[code], 0) << std::hex << code;
    }
}

}  // namespace
}  // namespace opcode_table
