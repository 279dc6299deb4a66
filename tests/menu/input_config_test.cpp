#include "menu/input_config.h"

#include <gtest/gtest.h>

#include "engine/config.h"
#include "menu/service.h"
#include "party/party.h"
#include "sample/content/content.h"
#include "sample/game.h"
#include "tests/support/files.h"

namespace {

constexpr int CONFIRM_BIT = 5, ENTER = 0x1C, KEYPAD_ENTER = 0x9C;

struct InputConfig : testing::Test {
    TempFolder folder;
    std::string path = folder / "vmrinput.cfg";
    Bytes custom = sample::Writer().u8(1).fill(300, 2).bytes;
    ButtonMap defaults;

    InputConfig() {
        app_paths.app_path = folder / "";
        input_bind_defaults();
        defaults = input_button_map();
    }
};

TEST_F(InputConfig, OnlyAWholeFileOfMode1Counts) {
    input_config_read();
    EXPECT_EQ(input_button_map(), defaults);
    for (const Bytes& file : {sample::Writer().u8(2).fill(300, 2).bytes, Bytes(custom.begin(), custom.end() - 1)}) {
        write_file(path, file);
        input_config_read();
        EXPECT_EQ(input_button_map(), defaults);
        EXPECT_EQ(keymap_backup, defaults);
        save_record.options = 0xFFFF;
        options_controller_from_file();
        EXPECT_EQ(save_record.options, 0xFFF3);
    }
}

TEST_F(InputConfig, ACustomMapOutlivesANewGame) {
    write_file(path, custom);
    input_config_read();
    party_new_game_setup();
    options_controller_from_file();
    EXPECT_EQ(save_record.options, 65 | 4);
    std::filesystem::remove(path);
    input_config_write();
    EXPECT_EQ(read_file(path), custom);
}

TEST_F(InputConfig, AMapChosenInThisRunOutlivesALoadedGame) {
    input_config_read();
    save_record.options = OPTIONS_CONTROLLER_CUSTOM;
    input_config_write();
    save_record.options = 0;
    options_controller_from_file();
    EXPECT_EQ(save_record.options, OPTIONS_CONTROLLER_CUSTOM);
}

TEST_F(InputConfig, TheSamplesMapAddsKeysAndLosesNone) {
    sample::Game game;
    sample::add_player_files(game);
    write_file(path, game.player_files.at("vmrinput.cfg"));
    input_config_read();
    const ButtonMap& map = input_button_map();
    EXPECT_EQ(std::pair(map[0][CONFIRM_BIT], map[2][CONFIRM_BIT]),
              (std::pair<uint32_t, uint32_t>(ENTER, KEYPAD_ENTER)));
    EXPECT_EQ(map[1], defaults[1]);
    for (int bit = 0; bit < 25; bit++) EXPECT_EQ(map[bit < 16 ? 2 : 0][bit], defaults[0][bit]) << bit;
}

}  // namespace
