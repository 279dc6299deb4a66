#include "engine/config.h"

#include <gtest/gtest.h>

#include "platform/settings.h"
#include "tests/support/files.h"

namespace {

struct Config : testing::Test {
    TempFolder folder;

    void SetUp() override { settings_use_file(folder / "settings.ini"); }
    void set_graphics(uint32_t driver, uint32_t mode, uint32_t options) {
        settings_set_bytes(KEY_GRAPHICS, "DD_GUID", DeviceId{});
        settings_set_number(KEY_GRAPHICS, "Driver", driver);
        settings_set_number(KEY_GRAPHICS, "Mode", mode);
        settings_set_number(KEY_GRAPHICS, "Options", options);
    }
};

TEST_F(Config, PathsAndSwitches) {
    app_paths_init();
    EXPECT_EQ(app_paths.midi_path, "/vmr/data/midi");
    EXPECT_EQ(app_minigame_dir(), "/vmr/data/minigame/");
    EXPECT_TRUE(app_paths.sound_enabled);

    settings_set_text(KEY_PRODUCT, "DataDrive", "/disc");
    settings_set_text(KEY_PRODUCT, "Sound", "on");
    settings_set_text(KEY_PRODUCT, "AppPath", "/my/game");
    app_paths_init();
    EXPECT_EQ(app_paths.app_path, "/my/game/");
    EXPECT_EQ(app_paths.disc_data_path, "/disc/vmr/");
    EXPECT_FALSE(app_paths.sound_enabled);

    settings_set_number(KEY_PRODUCT, "FullInstall", 1);
    app_paths_init();
    EXPECT_EQ(app_paths.disc_data_path, "/vmr/data/");
}

TEST_F(Config, GraphicsSettingsApplyWholeOrNotAtAll) {
    EngineContext ctx;
    EXPECT_EQ(app_graphics_mode(), GRAPHICS_MODE_HIGH);
    set_graphics(3, GRAPHICS_MODE_LOW, 0x10);
    EXPECT_FALSE(app_apply_graphics_settings(ctx));  // a library needs its path
    EXPECT_EQ(ctx.display_width, 640);

    for (auto [setting, driver] : {std::pair{0, DriverType::Software},
                                   {1, DriverType::Direct3D},
                                   {2, DriverType::OpenGL},
                                   {4, DriverType::Software}}) {
        settings_set_number(KEY_GRAPHICS, "Driver", setting);
        ASSERT_TRUE(app_apply_graphics_settings(ctx));
        EXPECT_EQ(ctx.driver_type, driver);
    }
    EXPECT_EQ(ctx.display_width, 320);
    EXPECT_FALSE(ctx.sprite_half_texel || ctx.log_to_file);

    for (uint32_t driver : {0, 2, 1}) {
        set_graphics(driver, GRAPHICS_MODE_CENTRED, 0x12);
        ASSERT_TRUE(app_apply_graphics_settings(ctx));
        EXPECT_EQ(ctx.display_width, 640);
        EXPECT_TRUE(ctx.texture_cache_enabled);
        EXPECT_EQ(ctx.sprite_half_texel, ctx.driver_type == DriverType::Direct3D);
    }
}

TEST_F(Config, OnlyAMissingKeyOrAnUnusableDeviceCallsForTheConfigurationProgram) {
    settings_set_number(KEY_GRAPHICS, "Mode", 2);
    settings_set_number(KEY_SOUND, "Options", 0);
    EXPECT_FALSE(app_settings_present());
    settings_set_number(KEY_MIDI, "Options", 0);
    EXPECT_TRUE(app_settings_present());
    settings_set_number(KEY_MIDI, "MIDI_DeviceID", -1);
    EXPECT_FALSE(app_settings_present());
    settings_set_number(KEY_MIDI, "MIDI_DeviceID", 0);
    settings_set_bytes(KEY_SOUND, "Sound_GUID", {});
    EXPECT_FALSE(app_settings_present());
}

TEST_F(Config, TheDebugSwitchNeedsTheWholeWord) {
    settings_set_text(KEY_PRODUCT, "KVT_DEBUG", "");
    EXPECT_FALSE(app_read_debug_switch());
    settings_set_text(KEY_PRODUCT, "DebugWord", "LANTERN");
    for (auto [given, on] : {std::pair{"Lantern", true}, {"LANTER", false}, {"LANTERNS", false}}) {
        settings_set_text(KEY_PRODUCT, "KVT_DEBUG", given);
        EXPECT_EQ(app_read_debug_switch(), on) << given;
    }
}

TEST_F(Config, VolumesComeBackLimited) {
    settings_set_number(KEY_MIDI, "MusicVolume", 50);
    EXPECT_FALSE(app_read_volumes());
    app_save_volumes({.music = -5, .effects = 300});
    Volumes volumes = app_read_volumes().value();
    EXPECT_EQ(std::pair(volumes.music, volumes.effects), std::pair(0, 100));
}

}  // namespace
