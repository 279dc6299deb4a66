// What the player sets off by walking and pressing confirm: talks, lines, exits and the background's triggers.
#include "field/walking/contact.h"

#include <gtest/gtest.h>

#include "engine/input.h"
#include "field/file.h"
#include "field/map_settings.h"
#include "field/walking/movement.h"
#include "state/played_game.h"
#include "state/request.h"
#include "tests/field/stage.h"

namespace {

FieldModel &player = fld.models[0], &first = fld.models[1], &second = fld.models[2];

// Across the player's way up; its side above is the positive one.
constexpr FieldSegment ACROSS = {{-128, 48, 0}, {128, 48, 0}};

// The player, 34 wide, starts at the origin, where the others stand too and are not in the way.
void start() {
    stage_start({.model_count = 3, .entities = {{}}});
    played_game.place = {};
    fent_player_place();
    first.passable = second.passable = 1;
}

// '^', 'v' and '>' run 16 units, 'x' is confirm. No script frame takes the flags away.
void press(char key) {
    const std::map<char, uint32_t> buttons = {{'^', BUTTON_UP | BUTTON_CANCEL},
                                              {'v', BUTTON_DOWN | BUTTON_CANCEL},
                                              {'>', BUTTON_RIGHT | BUTTON_CANCEL},
                                              {'x', BUTTON_CONFIRM},
                                              {'.', 0}};
    stage_buttons(buttons.at(key));
    stage_move_people();
}

TEST(Contact, ConfirmTalksToWhoeverStandsMostNearlyAhead) {
    const std::pair<Action, int> cases[] = {
        {DO(), 0},
        {DO(stage_put(first, 0, 113)), 1},
        {DO(stage_put(first, 0, 114)), 0},
        {DO(stage_put(first, 10, 20), stage_put(second, -10, 100)), 2},
        {DO(stage_put(first, 30, 40), stage_put(second, -3, 4)), 1},
        {DO(stage_put(first, 50, 0)), 0},
        {DO(stage_put(first, 50, 0), player.facing = 127), 1},
        {DO(stage_put(first, -3, -50), player.facing = 5), 1},
        {DO(stage_put(first, 0, 50, 255), stage_put(second, 0, 50)), 1},
        {DO(stage_put(first, 0, 50, 256), stage_put(second, 0, 50, -256)), 0},
        {DO(stage_put(first, 0, 50), first.cant_talk = 1), 0},
        {DO(stage_put(first, 0, 50), stage_buttons(BUTTON_CONFIRM)), 0},
    };
    for (const auto& row : cases) {
        start();
        player.facing = 128;
        row.first();
        press('x');
        EXPECT_EQ(first.talk_flag + 2 * second.talk_flag + 4 * player.talk_flag, row.second) << &row - cases;
    }
}

// The flags after each key: Enter, Near, Approach, Cross, Leave, and '!' for confirm.
TEST(Contact, LinesRaiseTheirEvents) {
    static FieldLine& line = fld.lines[31];
    const std::tuple<Action, const char*, const char*> cases[] = {
        {DO(), "^^^^^^^", "EN|NA|NAC|NAC|N|L||"},
        {DO(), "^x^xx.x", "EN|N|NA|N!|N|N|N!|"},
        {DO(), "^^vx", "EN|NA|N|N|"},
        {DO(), "^^^x", "EN|NA|NAC|N!|"},
        {DO(line.segment.to.x = 20), "^>>", "EN|N|L|"},
        {DO(line.segment.to = line.segment.from = {0, 16, 0}), "^^", "||"},
        {DO(line.enabled = 2), "^^", "||"},
        {DO(stage_put(player, 0, 20), fld.control_lock = 1), ".", "EN|"},
        {DO(stage_put(player, 0, 20), fld.control_lock = fld_map_settings.line_lock = 1), ".", "|"},
        {DO(stage_put(player, 0, 20, 20)), ".", "|"},
    };
    for (auto [prepare, keys, expected] : cases) {
        start();
        line = {.segment = ACROSS, .enabled = 1};
        prepare();
        std::string seen;
        for (char key : std::string_view(keys)) {
            press(key);
            const std::pair<bool, char> flags[] = {{line.enter, 'E'}, {line.near, 'N'},  {line.approach, 'A'},
                                                   {line.cross, 'C'}, {line.leave, 'L'}, {line.confirm, '!'}};
            for (auto [raised, letter] : flags) seen.append(raised, letter);
            seen += '|';
            line.enter = line.approach = line.cross = line.leave = line.confirm = false;
        }
        EXPECT_EQ(seen, expected) << keys;
    }
}

TEST(Contact, ExitsAskForTheirMap) {
    static auto& exits = fld_file.triggers.gateways;
    const std::tuple<Action, const char*, int> cases[] = {
        {DO(), "^^", 0},
        {DO(), "^^^", 300},
        {DO(exits[11] = exits[2], exits[11].map = 301), "^^^", 301},
        {DO(exits[2].segment.from.y = exits[2].segment.to.y = 125), "^^^^^^^^", 300},  // with a step that is refused
        {DO(exits[2].segment.to.x = -10), "^^^", 0},
        {DO(exits[2].map = GATEWAY_UNUSED), "^^^", 0},
        {DO(fld.gateways_off = 1), "^^^", 0},
        {DO(app_mode_request = REQ_MOVIE_PLAY), "^^^", 300},
    };
    for (const auto& row : cases) {
        auto [prepare, keys, map] = row;
        SCOPED_TRACE(&row - cases);
        start();
        exits[2] = {ACROSS, -5, 6, 7, 300, 200};
        prepare();
        for (char key : std::string_view(keys)) press(key);
        EXPECT_EQ(std::pair(+app_mode_request, +app_mode_request_arg), std::pair(map ? 1 : 0, map));
        auto [x, y, triangle, direction] = played_game.place;
        EXPECT_EQ((std::array<int, 4>{x, y, triangle, direction} == std::array{-5, 6, 7, 200}), map != 0);
    }
}

// Through the trigger to y = 112 and back to -32; it is judged from where each step begins.
TEST(Contact, TriggersSwitchTheirBitByTheirBehaviour) {
    const char* const bits[] = {"0111111111111111", "1000000000000000", "0111110001111100", "1000001110000011",
                                "0111111111111100", "1000000000000011", "0000000000000000"};
    for (uint8_t behaviour = 0; behaviour < std::size(bits); behaviour++) {
        start();
        uint8_t& state = fld.bg_group_state[9];
        state = behaviour % 2 || behaviour == 6 ? 0x81 : 0x85;
        fld_file.triggers.triggers[11] = {ACROSS, 9, 2, behaviour, 2};
        fent_triggers_init();

        std::string seen;
        size_t changes = 0;
        for (char key : std::string_view("^^^^^^^vvvvvvvvv")) {
            uint8_t before = state;
            press(key);
            changes += state != before;
            seen += state == 0x85 ? '1' : state == 0x81 ? '0' : '?';
        }
        EXPECT_EQ(seen, bits[behaviour]) << +behaviour;
        EXPECT_EQ(stage_sounds, std::vector(changes, SoundRequest{32, {64, 122}}));
    }
}

}  // namespace
