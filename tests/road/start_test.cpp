// Starting and quitting, and what a person is told when the game can't start.
#include "platform/settings.h"
#include "tests/road/road.h"
#include "tests/support/shell.h"

namespace {

namespace fs = std::filesystem;

void drop_settings_key(Road& road, const std::string& last_part) {
    std::string settings = read_text(road.path("settings.ini"));
    size_t start = settings.rfind('[', settings.find(last_part + "]"));
    write_file(road.path("settings.ini"), settings.erase(start, settings.find("\n[", start) - start));
    settings_reload();
}

TEST(Start, ReachesTheTitleAndQuitsWhenTheWindowIsClosed) {
    Road road;
    road.log("Entering MAIN").log("Exiting MAIN").to_title().log("Entering MAIN").frames(10);
    road.then([] { window_post({WM_CLOSE}); }).ends();
    RoadRun run = road.play();
    EXPECT_TRUE(contains(run.log, "WM_CLOSE \n"));
    EXPECT_EQ(run.errors, "");
}

TEST(Start, CtrlQQuitsThroughTheDialog) {
    Road road;
    road.to_title().frames(10).ctrl_q().frames(2).press(Left).press(Confirm).ends();
    EXPECT_TRUE(contains(road.play().log, "WM_CLOSE \n"));
}

TEST(Start, KeysReachTheButtonMask) {
    Road road;
    road.to_title().frames(10).hold_until(Up | Switch, [] { return input_pressed(~0u) != 0; });
    road.check([] { return input_held(0xFFFF) == 0; });
    road.hold_until(Left, [] { return input_held(0xFFFF) == BUTTON_LEFT; });
    road.play();
}

TEST(Start, TheGraphicsModeSetsThePictureSize) {
    for (auto [mode, width] : {std::pair{GRAPHICS_MODE_LOW, 320}, {GRAPHICS_MODE_CENTRED, 640}}) {
        Road road(mode);
        road.to_title().look([width](const Picture& picture) { EXPECT_EQ(picture.width, width); }).play();
    }
}

TEST(Start, AnOutsideDriverThatCantBeLoadedGivesWayToTheSoftwareOne) {
    Road road(GRAPHICS_MODE_HIGH, DriverType::Library);
    settings_set_text(KEY_GRAPHICS, "DriverPath", "/no/such/driver.so");
    road.to_title().check([] { return eng_context_get()->driver_type == DriverType::Software; });
    EXPECT_EQ(road.play().errors, "");
}

TEST(Start, AMissingFileIsNamedAndTheStatusSaysSo) {
    struct Case {
        const char* removed;
        const char* named = removed;
        const char* opening = "Failed to load: ";
    };
    const Case cases[] = {{"data/menu/menu_us.lgp"},
                          {"data/battle/magic.lgp"},
                          {"data/field/flevel.lgp"},
                          {"data/minigame/condor.lgp"},
                          {"data/cd/moviecam.lgp"},
                          {"data/cd/cr_us.lgp"},
                          {"data/kernel/window.bin"},
                          {"data/kernel/kernel.bin"},
                          {"data/kernel/kernel2.bin"},
                          {"data/wm", "data/wm/world_us.lgp"},
                          {"data", "data/ is missing", "The game's data folder "}};
    for (const Case& missing : cases) {
        SCOPED_TRACE(missing.removed);
        Road road;
        RoadRun run = road.remove(missing.removed).ends().play(EXIT_FAILURE);
        EXPECT_TRUE(contains(run.errors, missing.opening + road.path(missing.named).string())) << run.errors;
    }
}

TEST(Start, VmrconfigFillsInWhatIsMissingAndKeepsTheRest) {
    Road road(GRAPHICS_MODE_LOW);
    settings_set_number(KEY_MIDI, "MusicVolume", 0);
    settings_set_number(KEY_MIDI, "MIDI_DeviceID", -1);
    settings_set_bytes(KEY_GRAPHICS, "DD_GUID", {});
    drop_settings_key(road, "Sound");
    ASSERT_FALSE(settings_key_exists(KEY_SOUND));

    road.to_title().check([] { return eng_context_get()->display_width == 320; }).play();
    EXPECT_TRUE(app_settings_present());
    EXPECT_EQ(app_reg_sound_guid(), DeviceId{});
    EXPECT_EQ(app_reg_midi_device(), 0);
    EXPECT_EQ(settings_number(KEY_SOUND, "SFXVolume"), 100u);
    EXPECT_EQ(settings_number(KEY_MIDI, "MusicVolume"), 0u);
}

TEST(Start, AMissingGraphicsValueLeavesTheDefaults) {
    Road road;
    settings_set_text(KEY_GRAPHICS, "Options", "not a number");
    road.frames(2).check([] { return eng_context_get()->display_width == 640; }).play();
}

// The real program, in a folder with a blank in its name and without a working vmrconfig beside it.
TEST(Start, IncompleteSettingsThatCantBeFilledInEndTheProgram) {
    Road road;
    drop_settings_key(road, "Graphics");
    fs::path folder = road.path("my programs");
    fs::create_directory(folder);
    fs::copy_file(build_path("bin/velmora"), folder / "velmora");
    auto expect_sentence = [&](const std::string& sentence) {
        ShellResult result = run_shell(folder, "./velmora 2>&1 >/dev/null");
        EXPECT_EQ(result.status, EXIT_FAILURE);
        EXPECT_TRUE(contains(result.output, sentence)) << result.output;
    };
    expect_sentence("my programs/vmrconfig could not be run.");

    write_file(folder / "vmrconfig", "#!/bin/sh\nexit 3\n");
    fs::permissions(folder / "vmrconfig", fs::perms::owner_all);
    expect_sentence("my programs/vmrconfig failed to fill them in.");
}

}  // namespace
